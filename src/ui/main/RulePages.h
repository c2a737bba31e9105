// The rules of a feature: titled pages of text, with arrows when there are several.
#pragma once

#include "player/GameDialog.h"

/// The text of a rule's first page; empty when there is none.
std::string ruleText(int rule);

class RulePages : public GameDialog {
 public:
    /// Whoever always shows the same rules names them here.
    explicit RulePages(std::initializer_list<int> rules = {}) : GameDialog(Entry::Appears), rules_(rules) {}
    void open() override;

 protected:
    void build() override;
    void refresh() override;

    std::vector<int> rules_;
    int titleRule_ = 0;  // whose title stands above them; 0: the first one's

 private:
    int page_ = 0;
    Title* title_ = nullptr;
    MyLabelTTF* text_ = nullptr;
    Arrows arrows_{};
};
