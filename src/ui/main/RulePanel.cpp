#include "ui/main/RulePanel.h"

#include "staticdata/StaticMgr.h"

void RulePanel::build() {
    title_ = frame("", {.innerAt = {480, 280}, .closeAt = {793, 535}, .innerSize = {576, 432}});
    text_ = label({485, 280}, "", {.size = 18, .box = {554, 402}, .valign = VAlign::Top, .z = 5});
    arrows_ = arrows({168, 280.5f}, {792, 280.5f}, [this](int step) {
        page_ += step;
        refresh();
    });
}

void RulePanel::open(const PanelArgs& args) {
    ruleId_ = args[0];
    page_ = 0;
    OnShow();
}

void RulePanel::refresh() {
    const auto* pages = StaticMgr::GetActiveRulesVec(ruleId_);
    title_->SetString(pages ? pages->front()->s(1) : "");
    text_->SetString(pages ? pages->at(page_)->s(2) : "");
    arrows_.show(page_, pages ? pages->size() : 0);
}
