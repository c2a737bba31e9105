#include "ui/main/RulePages.h"

#include "staticdata/StaticMgr.h"

std::string ruleText(int rule) {
    const auto* pages = StaticMgr::GetActiveRulesVec(rule);
    return pages && !pages->empty() ? pages->front()->text : "";
}

void RulePages::build() {
    title_ = frame("", {.innerAt = {480, 280}, .closeAt = {793, 535}, .innerSize = {576, 432}});
    picture({660, 164}, "watermark.png");
    text_ = label({480, 280}, "", {.size = 18, .box = {544, 402}, .valign = VAlign::Top, .z = 5});
    arrows_ = arrows({168, 280.5f}, {792, 280.5f}, [this](int step) {
        page_ += step;
        refresh();
    });
}

void RulePages::open() {
    page_ = 0;
    OnShow();
}

void RulePages::refresh() {
    std::vector<const StaticActiveRulesBean*> pages;
    for (const int rule : rules_)
        if (const auto* group = StaticMgr::GetActiveRulesVec(rule))
            pages.insert(pages.end(), group->begin(), group->end());
    const auto* titled = titleRule_ ? StaticMgr::GetActiveRulesVec(titleRule_) : nullptr;
    const auto* first = titled && !titled->empty() ? titled->front()
                        : pages.empty()            ? nullptr
                                                   : pages.front();
    title_->SetString(orEmpty(first).title);
    text_->SetString(pages.empty() ? "" : pages.at(page_)->text);
    arrows_.show(page_, static_cast<int>(pages.size()));
}
