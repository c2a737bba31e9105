// The rules of a feature: a titled page of text, with arrows when there are more.
#pragma once

#include "widgets/Dialog.h"

class RulePanel : public Dialog {
 public:
    RulePanel() : Dialog(Entry::Appears) {}
    void OnShow(int ruleId);

 protected:
    void build() override;
    void refresh() override;

 private:
    int ruleId_ = 0, page_ = 0;
    Title* title_ = nullptr;
    MyLabelTTF* text_ = nullptr;
    Arrows arrows_{};
};
