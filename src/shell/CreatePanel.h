// A new player chooses the province to begin in.
#pragma once

#include <functional>

#include "engine/Node.h"

class MyLabelTTF;
class MyMenu;
template <class T>
class MyPageList;

class CreatePanel : public Layer {
 public:
    explicit CreatePanel(std::function<void(int provinceId)> confirmed);
    void OnShow();
    void onEnter() override;
    void onExit() override;

 private:
    void OnCreateRole(int provinceId);
    void choose(bool confirming);

    std::function<void(int)> confirmed_;
    Layer *provinces_, *confirm_;
    MyPageList<int>* list_;
    MyMenu* answers_;
    MyLabelTTF* question_;
    int province_ = -1;
};
