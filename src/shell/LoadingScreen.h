// Stands over the game while a connection is being made: a train, a line that says what happens, a tip.
#pragma once

#include <string>

#include "engine/Node.h"

class MyLabelTTF;

class LoadingScreen : public Node {
 public:
    LoadingScreen();
    void setStatus(const std::string& text);
    void setTip(const std::string& text);

 private:
    MyLabelTTF *status_, *tip_;
};
