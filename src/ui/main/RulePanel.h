// The rules of a feature: a titled page of text, with arrows when there are more.
#pragma once

#include "player/GameDialog.h"

class RulePanel : public GameDialog {
public:
    RulePanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

protected:
    void build() override;
    void refresh() override;

private:
    int ruleId_ = 0, page_ = 0;
    Title* title_ = nullptr;
    MyLabelTTF* text_ = nullptr;
    Arrows arrows_{};
};
