// The rules of a feature: titled pages of text, with arrows when there are several. Opened with the rules'
// numbers.
#pragma once

#include "player/GameDialog.h"

/// The text of a rule's first page; empty when there is none.
std::string ruleText(int rule);

class RulePanel : public GameDialog {
 public:
    /// A page that always shows the same rules names them here.
    explicit RulePanel(std::initializer_list<int64_t> rules = {})
        : GameDialog(Entry::Appears), rules_(rules) {}
    void open(const PanelArgs& args) override;

 protected:
    void build() override;
    void refresh() override;

    int titleRule_ = 0;  // whose title stands above them; 0: the first one's

 private:
    std::vector<int64_t> rules_;
    int page_ = 0;
    Title* title_ = nullptr;
    MyLabelTTF* text_ = nullptr;
    Arrows arrows_{};
};
