#include "ui/ladder/LadderClassUpgradePanel.h"

#include "foundation/Func.h"
#include "staticdata/FuncFormulas.h"
#include "text/LadderClassUpgradePanel.h"

namespace text = texts::LadderClassUpgradePanel;

void LadderClassUpgradePanel::build() {
    ground({480, 320}, "msgboxbg.png");
    button({718, 430}, Look::Close, "", [this] { close(); });
    const Text figure{.size = 24, .color = kBrown, .fit = 76};
    line({270, 374}, text::needs(), 110, {.size = 24});
    price_ = label({409, 374}, "", figure);
    line({452, 374}, text::tokens(), 60, {.size = 24});
    label({481, 318}, text::nextClass(), {.size = 24, .box = {423, 64}, .valign = VAlign::Top});
    nextClass_ = label({558, 334}, "", figure);
    button({655, 245}, Look::Blue, text::upgrade(),
           [this] {
               hub().ReqLadderClassUpgrade(LADDER_CLASS_UPGRADE_COIN_TYPE_TOKEN);
               close();
           },
           {.scale = 0.83f});
    refreshOn({Change::Ladder});
}

void LadderClassUpgradePanel::refresh() {
    const auto* own = hub().ladder.GetPlayerLadderInfo(hub().info.PlayerID);
    if (!own) return;
    price_->SetString(Func::fmtNumber(Func::ladderClassPrice(own->MatchClass)));
    nextClass_->SetString(std::to_string(own->MatchClass + 1));
}
