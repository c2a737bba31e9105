#include "ui/shop/InvestPanel.h"

#include "text/InvestPanel.h"
#include "ui/shop/PriceTag.h"

namespace text = texts::InvestPanel;

namespace {

/// Where the rows of a plan's picture stand.
constexpr struct {
    Phrase<> name;
    int commodity;
    float firstRow, apart;
} kPlans[] = {{text::beginnerPlan, 226, 380, 45},
              {text::advancedPlan, 227, 370, 68},
              {text::mainLinePlan, 261, 380, 45},
              {text::highSpeedPlan, 262, 380, 45},
              {text::maglevPlan, 263, 370, 68}};

}  // namespace

void InvestPanel::build() {
    tabbedFrame(text::title());
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> pages;
    for (const auto& look : kPlans) {
        const int plan = static_cast<int>(faces.size()) + 1;
        faces.push_back({{158 + 92 * static_cast<float>(plan), 477}, look.name()});
        pages.push_back(page());
        pages.back().picture({480, 280}, "pic/invest_" + std::to_string(plan) + ".png");
        priceTag(pages.back(), {560, 70}, look.commodity);
        const auto* rewards = StaticMgr::GetInvest(plan);
        if (!rewards) continue;
        float y = look.firstRow;
        for (const StaticInvestBean* row : rewards->m_vec) {
            marks_.push_back({plan, row->level, pages.back().picture({520, y}, "invest_get.png", {.z = 20})});
            y -= look.apart;
        }
    }
    tabs_ = tabs(faces, [this](int) { refresh(); });
    tabs_->setPages(pages);
    buy_ = button({722, 70}, Look::Blue, text::buy(),
                  [this] { hub().ReqThirdBuyTip(kPlans[tabs_->current()].commodity); });
    refreshOn({Change::Market, Change::Level});
}

void InvestPanel::refresh() {
    const auto bought = [](int plan) { return hub().invests.contains(plan * 100); };
    buy_->setEnabled(!bought(tabs_->current() + 1));
    for (const Mark& mark : marks_)
        mark.node->setVisible(bought(mark.plan) && mark.level <= hub().info.Level);
}
