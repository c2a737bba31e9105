// What a dialog or a message box draws on. Scripts know it by the class of its owner.
#pragma once

#include "engine/Script.h"

class Sheet : public Node {
 public:
    Description describe() const override {
        return {script::kDialog, parent() ? script::className(*parent()) : ""};
    }
};
