#include "ui/train/GjBuyTimePanel.h"

#include "panel/RulePanel.h"
#include "text/GjBuyTimePanel.h"

namespace {

constexpr int kRules = 19, kDurations = 20, kPrices = 24, kOffers = 4;

std::string ruleText(int group) {
    const auto* row = StaticMgr::GetActiveRules(group);
    return row ? row->text : "";
}
namespace text = texts::GjBuyTimePanel;

}  // namespace

void GjBuyTimePanel::build() {
    frame(text::title(), {.innerAt = {480, 293}, .innerSize = {580, 415}});
    picture({480, 293}, "pic/gj_BuyTime.png", {.z = 2});
    left_ = line({480, 469}, "", 270, {.size = 26});
    std::vector<std::pair<Vec2, std::string>> offers;
    for (int i = 0; i < kOffers; ++i) {
        const float y = 369 - 76.0f * i;
        offers.push_back({{260, y}, ruleText(kDurations + i)});
        label({560, y}, ruleText(kPrices + i), {.color = kBrown});
    }
    offers_ = radio(offers, {});
    button({722, 65}, Look::WideBlue, text::buy(), [this] { buy(); }, {.scale = 0.76f});
    button({620, 65}, Look::Blue, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); },
           {.scale = 0.76f});
    refreshOn({Change::Player});
}

void GjBuyTimePanel::refresh() {
    const auto end = static_cast<int64_t>(hub().info.GjEndTm);
    if (end > hub().GetSvrTm()) return countdown_.init(1, end, left_);
    countdown_.stop();
    left_->SetString(text::noTime());
}

void GjBuyTimePanel::update(float seconds) {
    GameDialog::update(seconds);
    if (!countdown_.MyUpdate(seconds)) refresh();
}

void GjBuyTimePanel::buy() {
    const int offer = offers_->current();
    ui::ask(text::askBuy(ruleText(kDurations + offer), ruleText(kPrices + offer)),
            [offer] { hub().reqGjTimeBuy(offer + 1); });
}
