// The rules of a feature: titled pages of text, with arrows when there are several. Opened with the rules'
// numbers.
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
    std::vector<int64_t> rules_;
    int page_ = 0;
    Title* title_ = nullptr;
    MyLabelTTF* text_ = nullptr;
    Arrows arrows_{};
};
