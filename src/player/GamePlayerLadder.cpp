// The ladder match: a duel of incomes each day.
#include "panel/LadderMatchMain.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "text/GamePlayer.h"
#include "widgets/Ui.h"

namespace text = texts::GamePlayer;

// Signs the player up for the ladder match and keeps the records of him and his opponents in
// ladder_. Both kinds of player record end in the same handler, which stores them and, after the
// player's own, asks for today's opponent if he is not yet known. That opponent is found through
// the log, which reqOwnLadder therefore requests first.
void GamePlayer::ReqFGSignUpLadderMatch() {
    ask(
        CGFGSignUpLadderMatchReq{},
        [this](auto&) {
            ui::tell(text::ladderJoined());
            auto* own = ladder_.GetPlayerLadderInfo(info.PlayerID);
            // Without a stored record, or if it already says joined, there is nothing to change
            // and the panel stays open.
            if (!own || own->IsJoin) return;
            own->IsJoin = 1;
            changes.report(Change::Ladder);
            panel::LadderMatchMain::close();
        },
        everyTime());
}

void GamePlayer::ReqAutoSignUp(bool on) {
    const auto set = [this](int state) {
        ladder_.autoSignUpState = state;
        changes.report(Change::Ladder);
    };
    Ask how = everyTime();
    // The state is copied before the new one is set, so a refusal can restore it. With 0 stored,
    // switching on shows 1 at once and goes back to 0 on an error.
    how.onError = [set, before = ladder.autoSignUpState](int) {
        set(before);
        ui::tell(text::autoJoinFailed());
    };
    // If nothing was sent, the present state is set again; the report that goes with it redraws
    // the box.
    const bool sent = ask(CGAutoSignUpReq{.IsAutoSign = on}, [](auto&) {}, std::move(how));
    set(sent ? on : ladder.autoSignUpState);
}

void GamePlayer::ReqLadderClassUpgrade(int coinType) {
    Ask how = everyTime();
    how.repeat = Repeat::Ignored;
    ask(
        CGLadderClassUpgradeReq{.CoinType = coinType},
        [this](auto&) {
            // The answer is not read, so the class is counted up by one.
            if (auto* own = ladder_.GetPlayerLadderInfo(info.PlayerID)) ++own->MatchClass;
            changes.report(Change::Ladder);
        },
        std::move(how));
}

void GamePlayer::ReqFGUserLadderMatchInfo(int player, std::function<void()> then) {
    ask(CGFGUserLadderMatchInfoReq{.CheckUserID = player},
        [this, then = std::move(then)](CGFGUserLadderMatchInfoRes& reply) {
            // Stored before then runs, so the caller finds the new record in place.
            on(reply);
            if (then) then();
        },
        {.wait = kNoWaitBox, .repeat = Repeat::Sent, .answers = [player](const AnyMessage& reply) {
             // Records of several players can be awaited at once; the id makes sure that a reply
             // is matched to the request for the same player.
             return reply.as<CGFGUserLadderMatchInfoRes>()->CheckUserID == player;
         }});
}

void GamePlayer::reqOwnLadder() {
    ReqFGUserLadderMatchInfoLog();
    ReqFGUserLadderMatchInfo(info.PlayerID);
}

void GamePlayer::on(CGFGUserLadderMatchInfoRes& reply) {
    // Only the player's own record may set this, or looking at an opponent would overwrite the
    // player's choice.
    if (reply.CheckUserID == info.PlayerID) ladder_.autoSignUpState = reply.IsAutoSign;
    // Brought into the shape of an opponent's record so that one handler stores both.
    CGFGOppLadderMatchInfoRes record{.CheckUserID = reply.CheckUserID,
                                     .WinCount = reply.WinCount,
                                     .LoseCount = reply.LoseCount,
                                     .DrawCount = reply.DrawCount,
                                     .Income = reply.Income,
                                     .MatchClass = reply.MatchClass,
                                     .IsJoin = reply.IsJoin,
                                     .IsJoinNext = reply.IsJoinNext};
    on(record);
}

void GamePlayer::on(CGFGOppLadderMatchInfoRes& record) {
    ladder_.setInfo(record);
    changes.report(Change::Ladder);
    // A new day brings a new opponent, also while he is on the screen. Nobody is asked for twice at a time,
    // or a server that answers with the player's own record would be asked for ever.
    if (record.CheckUserID != info.PlayerID || pending<CGFGUserLadderMatchInfoReq>()) return;
    const LadderLog* today = ladder.today();
    // 0 stands for no opponent today and, like any id below 1, is not asked for.
    const int opponent = today ? today->opp.CheckUserID : 0;
    if (opponent >= 1 && !ladder.GetPlayerLadderInfo(opponent)) ReqFGUserLadderMatchInfo(opponent);
}

void GamePlayer::on(CGFGUserLadderMatchInfoLogRes& reply) {
    ladder_.setLog(reply.MatchInfoList, info.PlayerID);
    changes.report(Change::Ladder);
}
