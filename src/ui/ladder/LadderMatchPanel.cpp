#include "ui/ladder/LadderMatchPanel.h"

#include "foundation/Func.h"
#include "panel/LadderRulePanel.h"
#include "text/LadderMatchCellRenderer.h"
#include "text/LadderMatchPanel.h"

namespace text = texts::LadderMatchPanel;
namespace cardText = texts::LadderMatchCellRenderer;

namespace {

struct LadderMatchCellRenderer : BoardCell<LadderLog> {
    void show(int, const LadderLog* log) override {
        auto* ground = picture({}, "matchcard.png", {.z = 0});
        if (!log) return ground->setOpacity(110);
        const int round = log->my.RoundID;
        label({0, -3}, "VS", {.size = 24, .font = FN_HAIBAO});
        label({0, -26}, Func::FmtDtD(Func::GetRoundDate(round)), {.size = 16, .font = FN_HAIBAO});
        side(-1, log->my.CheckUserID, round, BigNum::toGameStr(log->my.Income));
        const bool over = round != Func::GetCurLadderMatchRoundID();
        const BigNum theirs = log->shownOppIncome();
        const bool inFull = over && log->opp.CheckUserID == LadderLog::kSkipped;
        side(1, log->opp.CheckUserID, round, inFull ? theirs.toBigIntStr() : BigNum::toGameStr(theirs));
        if (over) result(log->result());
    }

    /// `way`: -1 to the left, 1 to the right.
    void side(float way, int player, int round, const std::string& income) {
        const Align align = way < 0 ? Align::Left : Align::Right;
        auto* name = line({192 * way, 18}, cardText::player(player), 130, {.size = 18, .align = align});
        line({192 * way, -20}, income, 110, {.size = 18, .align = align, .color = kBrown});
        ladderHead(*this, {229 * way, 1}, player, round, name);
    }

    /// The marker stands on the winner's side, after a draw on the player's.
    void result(LadderLog::Result result) {
        struct Style {
            std::string word;
            Color color;
            float markerX;
        };
        const Style style = result == LadderLog::Result::Won ? Style{cardText::won(), kGreen, -52}
                            : result == LadderLog::Result::Drawn
                                ? Style{cardText::drawn(), {110, 110, 110}, -56}
                                : Style{cardText::lost(), kRed, 52};
        label({0, 24}, style.word, {.size = 22, .color = style.color, .font = FN_HAIBAO});
        label({style.markerX, -3}, cardText::scores(), {.size = 18, .color = kBrown, .font = FN_HAIBAO});
    }
};

}  // namespace

void LadderMatchPanel::build() {
    page({text::title(), text::tip(), text::hint(), text::thisWeek(), text::higherWins(), text::points});
    list_ = pagedList(
        {480, 316}, 3, 1, {532, 88}, [] { return make<LadderMatchCellRenderer>(); },
        {.previous = {170, 305}, .next = {792, 305}, .counter = {480, 168}, .drawEmptyCells = true});
    button({722, 69}, Look::Blue, text::rules(), [] { panel::LadderRulePanel::open(); });
}

void LadderMatchPanel::refresh() {
    LadderPage::refresh();
    list_->SetDataCurPage(hub().ladder.GetMatchLogVec());
}
