#include "ui/ladder/LadderMatchCurRoundPanel.h"

#include "foundation/Func.h"
#include "panel/LadderRulePanel.h"
#include "text/LadderMatchCurRoundPanel.h"

namespace text = texts::LadderMatchCurRoundPanel;

void LadderMatchCurRoundPanel::build() {
    page({text::title(), text::tip(), text::hint(), text::thisWeek(), text::higherWins(), text::points});
    picture({480, 308}, "gongsibaobiao_background.png");
    picture({480, 297}, "baobiao.png");
    picture({480, 320}, "vs.png");
    build(own_);
    build(opponent_);
    button({722, 69}, Look::Blue, text::rules(), [] { panel::LadderRulePanel::open(); });
}

void LadderMatchCurRoundPanel::build(Side& side) {
    const std::string captions[] = {text::won(), text::lost(), text::drawn()};
    for (size_t i = 0; i < side.counts.size(); ++i) {
        const float x = side.x - 90 + 76 * static_cast<float>(i);
        label({x, 415}, captions[i], {.size = 18, .font = FN_HAIBAO});
        side.counts[i] = line({x + 14, 415}, "", 46, {.size = 18});
    }
    side.name = label({side.x, 372}, text::loading(), {.size = 18, .fit = 220});
    label({side.x, 220}, text::incomeToday(), {.size = 26, .font = FN_HAIBAO});
    side.income = label({side.x, 186}, "", {.size = 26, .color = kBrown, .font = FN_HAIBAO, .fit = 220});
}

void LadderMatchCurRoundPanel::showHead(Side& side, int player) {
    const std::pair wanted{player, Func::GetCurLadderMatchRoundID()};
    if (std::exchange(side.shown, wanted) == wanted) return;
    if (side.head) side.head->removeFromParent();
    side.name->SetString(text::loading());
    side.head = ladderHead(*this, {side.x, 314}, player, wanted.second, side.name);
}

void LadderMatchCurRoundPanel::showFigures(Side& side, const std::array<int, 3>& counts,
                                           const BigNum& income) {
    for (size_t i = 0; i < counts.size(); ++i) side.counts[i]->SetString(std::to_string(counts[i]));
    side.income->SetString(BigNum::toGameStr(income));
}

void LadderMatchCurRoundPanel::refresh() {
    LadderPage::refresh();
    const LadderData& ladder = hub().ladder;
    showHead(own_, hub().info.PlayerID);
    const auto* own = ladder.GetPlayerLadderInfo(hub().info.PlayerID);
    const LadderLog* today = ladder.today();
    if (!own || !today) return;
    showFigures(own_, {own->WinCount, own->LoseCount, own->DrawCount}, today->my.Income);

    const int opponent = today->opp.CheckUserID;
    if (opponent == LadderLog::kRobot) {
        showFigures(opponent_, {own->WinCount + 1, own->LoseCount + 3, own->DrawCount + 1},
                    today->shownOppIncome());
    } else if (opponent >= 1) {
        const auto* other = ladder.GetPlayerLadderInfo(opponent);
        if (!other) return;
        showFigures(opponent_, {other->WinCount, other->LoseCount, other->DrawCount}, today->opp.Income);
    }
    showHead(opponent_, opponent);
}
