// The hub's fight group and task event.
#include <algorithm>

#include "panel/FightGroupPanel.h"
#include "panel/FightGroupTopListPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "staticdata/StaticMgr.h"
#include "text/MyMsgBox.h"
#include "widgets/Ui.h"

namespace {

// Keeps the local copy of the player's fight group and of the task event. Requests go out through
// ask(), and their answers fill fightGroup_ and taskEvent_ and report a Change so that panels
// redraw. Who belongs to the group is learnt from the notices, not from the answers to kick or
// leave. Purchases are booked here from the static price tables once the server has agreed.
constexpr int kSeasonBeginsAfterMs = 2 * 3'600'000;  // the time that the server names
// Sent as the round as long as no task event has been received.
constexpr int kNoRound = -100;

// For requests whose effect arrives as a notice of its own, such as a kick or leaving.
const auto kNothingMore = [](auto&) {};

// Num is a total and replaces the old count; entries that the list does not name stay. Counts {5:
// 2} with a list of 5: 3 and 7: 1 become {5: 3, 7: 1}.
void takeCounts(std::map<int, int>& counts, const std::vector<CGTaskBuyNumistElement>& list) {
    for (const CGTaskBuyNumistElement& one : list) counts[one.Idx] = one.Num;
}

}  // namespace

// --- Fight group

void GamePlayer::reqFightGroupInfo() {
    ask(
        CGFightGroupInfoReq{},
        [this](CGFightGroupInfoRes& reply) {
            // Shifted by 7,200,000 ms in the reply itself, before it is stored, so that readers of
            // the stored copy get the real beginning and need not add the two hours again.
            reply.StartTm += kSeasonBeginsAfterMs;
            fightGroup_.setFightGroupInfoRes(reply);
            // A result other than 0 leaves the player without a group here, and the last line then
            // opens the list of groups instead of his own.
            if (reply.Res) fightGroup_.info.reset();
            changes.report(Change::FightGroup);
            reply.Res ? panel::FightGroupTopListPanel::open() : panel::FightGroupPanel::open();
        },
        anyResult(Repeat::Sent));
}

void GamePlayer::reqFightGroupCreate(const std::string& name) {
    ask(CGFightGroupCreateReq{.Fname = name}, [](auto&) { panel::FightGroupPanel::open(); },
        {.repeat = Repeat::Sent});
}

// Shared by the lists that come in pages; the page number is stored beside the reply. The target
// is captured by reference and written when the answer comes, so it must outlive the request. The
// callers pass members of fightGroup_, never a local.
template <class Req, class Pages>
void GamePlayer::askFightGroupPage(Pages& pages, int page, Ask how) {
    ask(
        Req{.Page = page},
        [=, this, &pages](const typename Req::Reply& reply) {
            pages = {reply, page};
            changes.report(Change::FightGroup);
        },
        std::move(how));
}

void GamePlayer::reqFightGroupGetList(int page) {
    askFightGroupPage<CGFightGroupGetListReq>(fightGroup_.topList, page, {});
}

void GamePlayer::reqFightGroupWinList(int page) {
    askFightGroupPage<CGFightGroupWinListReq>(fightGroup_.winList, page, {});
}

void GamePlayer::reqFightGroupOpp(int page) {
    // Pages below 1 are raised to 1: 0 and -3 both ask for page 1, while 3 stays 3.
    askFightGroupPage<CGFightGroupOppReq>(fightGroup_.opponents, std::max(page, 1),
                                          {.repeat = Repeat::Sent, .evenIfRefused = true});
}

void GamePlayer::reqFightGroupInvite(int playerId) {
    ask(CGFightGroupInviteReq{.BeInvitePlayer = playerId}, [](auto&) { ui::tell(text::teamInviteSent()); },
        {.repeat = Repeat::Sent});
}

void GamePlayer::reqFightGroupAnswer(int inviter, bool join) {
    Ask how = everyTime();
    // Runs whatever the result is, since the next waiting invitation must get its turn even if
    // this answer was refused.
    how.always = [] { ui::box().nextInvitation(MyMsgBox::Invitation::FightGroup); };
    ask(CGFightGroupAnswerReq{.IsJoin = join, .WhoInvite = inviter}, [](auto&) {}, std::move(how));
}

void GamePlayer::on(CGFightGroupInviteNotice& notice) {
    // Copied out because the name may be found later, when the notice is no longer there.
    const int inviter = notice.WhoInvite;
    const auto ask = [inviter](const std::string& name) {
        ui::box().Invite(MyMsgBox::Invitation::FightGroup, inviter, texts::MyMsgBox::askJoinTeam(name),
                         [inviter](bool join) {
                             // The player may answer long after the question was put, when the hub
                             // may be gone. That is why the lambda looks it up anew and does not
                             // capture this.
                             if (hasHub()) hub().reqFightGroupAnswer(inviter, join);
                         });
    };
    byName(inviter, ask, Said::AsNews);
}

void GamePlayer::on(CGFightGroupInfoNotice& notice) {
    fightGroup_.info = notice;
    // Worked out again with each notice, so a change of leader is followed.
    fightGroup_.isLeader = notice.LeaderID == info.PlayerID;
    changes.report(Change::FightGroup);
}

void GamePlayer::reqFightGroupKick(int playerId) {
    ask(CGFightGroupKickReq{.KickPlayer = playerId}, kNothingMore, {.repeat = Repeat::Sent});
}

void GamePlayer::reqFightGroupLeave() { ask(CGFightGroupLeaveReq{}, kNothingMore, {.repeat = Repeat::Sent}); }

void GamePlayer::reqFightGroupBuy(int goodsId) {
    ask(CGFightGroupBuyReq{.GoodID = goodsId}, [=, this](auto&) {
        // The group may have been left before the answer came; then there is no score to lower.
        if (!fightGroup_.info) return;
        // Takes the price from the shop table, as the answer is not read: a score of 120 and a
        // price of 50 leave 70. The score never drops below 0.
        for (const StaticFightGroupShopBean* row : StaticMgr::GetFightGroupShopKV()->m_vec)
            if (row->id == goodsId)
                fightGroup_.info->MyScore = std::max(fightGroup_.info->MyScore - row->price, 0);
        fightGroup_.addBuyCount(goodsId);
        changes.report(Change::FightGroup);
    });
}

void GamePlayer::reqFightGroupBuyLog() {
    ask(CGFightGroupBuyLogReq{},
        [this](const CGFightGroupBuyLogRes& reply) {
            fightGroup_.setBuyLog(reply);
            changes.report(Change::FightGroup);
        },
        {.repeat = Repeat::Sent, .evenIfRefused = true});
}

// The common end for a disbanded group and for the player's own leaving; only the farewell
// differs. The group is forgotten first, so that whoever hears the Change no longer finds it.
void GamePlayer::leftFightGroup(const std::string& farewell) {
    fightGroup_.forgetGroup();
    panel::FightGroupPanel::close();
    changes.report(Change::FightGroup);
    ui::tell(farewell);
}

void GamePlayer::on(CGFightGroupDismissNotice&) { leftFightGroup(text::teamDisbanded()); }

void GamePlayer::on(CGFightGroupLeaveNotice& notice) {
    const int player = notice.LeavePlayer;
    // The player's own leaving ends the whole group here, so the slots of the mates need no care.
    if (player == info.PlayerID) return leftFightGroup(text::teamLeft());
    tellOf(player, text::mateLeft, Said::AsNews);
    if (auto& group = fightGroup_.info) {
        // Closes the gap: with 7 and 9 in the slots, 7 leaving moves 9 to the second slot and sets
        // the third to 0. If 9 leaves, only the third slot is cleared.
        if (group->PlayerID2 == player) group->PlayerID2 = std::exchange(group->PlayerID3, 0);
        else if (group->PlayerID3 == player) group->PlayerID3 = 0;
    }
    changes.report(Change::FightGroup);
}

void GamePlayer::on(CGFightGroupJoinNotice& notice) {
    const int player = notice.JoinPlayer;
    if (player == info.PlayerID) return;
    tellOf(player, text::mateJoined, Said::AsNews);
    // A mate already in the third slot is left there; otherwise an empty second slot would take
    // him too and he would be listed twice.
    if (auto& group = fightGroup_.info; group && group->PlayerID3 != player) {
        // The second slot is filled before the third. A repeated notice for the second mate
        // changes nothing, and with both slots taken the newcomer is not entered.
        if (group->PlayerID2 == player || group->PlayerID2 == 0) group->PlayerID2 = player;
        else if (group->PlayerID3 == 0) group->PlayerID3 = player;
    }
    changes.report(Change::FightGroup);
    panel::FightGroupTopListPanel::close();
}

// --- Task event

void GamePlayer::reqTaskTls() {
    ask(
        CGTaskTlsReq{.Round = taskEvent.taskTls ? taskEvent.taskTls->Round : kNoRound},
        [this](const CGTaskTlsRes& reply) {
            taskEvent_.taskTls = reply;
            changes.report(Change::TaskEvent);
        },
        anyResult(Repeat::Sent));
}

// The answer is merged into the counts, see takeCounts, so goods that it leaves out keep theirs.
void GamePlayer::reqTaskBuyNum() {
    ask(
        CGTaskBuyNumReq{},
        [this](const CGTaskBuyNumRes& reply) {
            takeCounts(taskEvent_.bought, reply.List);
            changes.report(Change::TaskEvent);
        },
        anyResult(Repeat::Sent));
}

void GamePlayer::reqTaskGiftBuyNum() {
    ask(CGTaskGiftBuyNumReq{}, [this](const CGTaskGiftBuyNumRes& reply) {
        takeCounts(taskEvent_.giftsBought, reply.List);
        changes.report(Change::TaskEvent);
    });
}

void GamePlayer::reqTaskBuy(int goods) {
    ask(CGTaskBuyReq{.GoodsID = goods}, [=, this](auto&) {
        // Without a stored event neither the scores nor the count are touched.
        if (!taskEvent.taskTls) return;
        const StaticTaskShopBean& row = orEmpty(StaticMgr::GetTaskShopBean(goods));
        // A price of 120 and a gift score of 12 turn a score of 500 into 380 and raise the gift
        // score by 12. orEmpty covers goods that have no row.
        taskEvent_.taskTls->Score -= static_cast<double>(row.price);
        taskEvent_.taskTls->Giftscore += static_cast<double>(row.giftScore);
        ++taskEvent_.bought[goods];
        changes.report(Change::TaskEvent);
    });
}

// Gifts are paid from the gift score that reqTaskBuy earns, and counted apart from the player's
// own purchases. The count rises even when no event is stored.
void GamePlayer::reqTaskGiftBuy(int goods, int receiver) {
    ask(CGTaskGiftBuyReq{.GoodsId = goods, .ToPlayer = receiver}, [=, this](auto&) {
        ui::tell(text::giftSent());
        ++taskEvent_.giftsBought[goods];
        if (taskEvent.taskTls)
            taskEvent_.taskTls->Giftscore -=
                static_cast<double>(orEmpty(StaticMgr::GetTaskGiftShopBean(goods)).price);
        changes.report(Change::TaskEvent);
    });
}
