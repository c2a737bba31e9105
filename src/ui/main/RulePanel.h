// The rules of one feature, by their number.
#pragma once

#include "panel/RulePanel.h"
#include "ui/main/RulePages.h"

class RulePanel : public GameDialogWith<panel::RulePanel, RulePages> {
    void open() override {
        rules_ = {given().rule};
        RulePages::open();
    }
};
