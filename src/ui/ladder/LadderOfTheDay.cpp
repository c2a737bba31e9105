#include "ui/ladder/LadderOfTheDay.h"

#include "engine/Files.h"
#include "panel/LadderMatchCurRoundPanel.h"
#include "panel/LadderMatchTodayOpponentPanel.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"

namespace {

/// Others may play on the same phone.
std::string shownRound() { return "CurrLadderMatchRoundID." + std::to_string(hub().info.PlayerID); }

void present() {
    const LadderLog* today = hub().ladder.today();
    if (!today || !hub().ladder.GetPlayerLadderInfo(today->opp.CheckUserID)) return;
    if (store::integer(shownRound()) < today->my.RoundID) {
        store::setInteger(shownRound(), today->my.RoundID);
        panel::LadderMatchTodayOpponentPanel::open();
    } else if (today->opp.Income > today->my.Income) {
        panel::LadderMatchCurRoundPanel::open();
    }
}

}  // namespace

void OnShowTodayOpponentOrTodayMatch() {
    const LadderData& ladder = hub().ladder;
    const LadderLog* today = ladder.today();
    if (hub().info.Level < kLadderLevel || !ladder.GetPlayerLadderInfo(hub().info.PlayerID) || !today) return;
    const int opponent = today->opp.CheckUserID;
    if (opponent < 1) return;
    ladder.GetPlayerLadderInfo(opponent) ? present() : hub().ReqFGUserLadderMatchInfo(opponent, present);
}
