// What alliances compete in: the league, the station fight and the common task. Most replies open the dialog
// that shows them.
#include "panel/AllianceOvoMemberPanel.h"
#include "panel/AllianceOvoMyPanel.h"
#include "panel/AllianceOvosingleMyPanel.h"
#include "panel/AllianceOvosingleShopPanel.h"
#include "panel/AllianceStationFightMemberScorePanel.h"
#include "panel/AllianceStationFightSendAwardPanel.h"
#include "panel/AllianceStationFightTeamPanel.h"
#include "panel/AllianceTaskPanel.h"
#include "panel/AllianceTaskShopPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/StationFightNews.h"
#include "widgets/Ui.h"

namespace {

// Results that mean something of their own in these answers
constexpr int kNoAwards = 1, kNotTakingPart = 2, kNotForThisPlayer = 2;

RequestRoad::Ask afterSettlement(RequestRoad::ErrorTexts texts = {}) {
    return {.settlementWindow = true, .texts = std::move(texts)};
}

}  // namespace

// --- League

void GamePlayer::reqAllianceOvoInfo() {
    ask(
        CGAllianceOvoInfoReq{},
        [this](const CGAllianceOvoInfoRes& reply) {
            alliance_.league.info = reply;
            changes.report(Change::Alliance);
        },
        afterSettlement());
}

void GamePlayer::reqAllianceOvoMember() {
    ask(
        CGAllianceOvoMemberReq{},
        [](const auto& reply) { panel::AllianceOvoMemberPanel::open({.members = reply}); },
        afterSettlement({{kNotTakingPart, text::allianceNotInLeague}}));
}

void GamePlayer::reqAllianceOvoMy() {
    ask(
        CGAllianceOvoMyReq{}, [](const auto& reply) { panel::AllianceOvoMyPanel::open({.matches = reply}); },
        afterSettlement({{kNotTakingPart, text::allianceNotInLeague}}));
}

void GamePlayer::reqAllianceOvosingleInfo() {
    ask(
        CGAllianceOvosingleInfoReq{},
        [](const auto& reply) { panel::AllianceOvosingleMyPanel::open({.matches = reply}); },
        afterSettlement({{kNotTakingPart, text::notInSingleLeague}}));
}

void GamePlayer::reqOvosingleBuyNum() {
    ask(
        CGOvosingleBuyNumReq{},
        [](const auto& reply) { panel::AllianceOvosingleShopPanel::open({.bought = reply}); },
        afterSettlement());
}

// --- Station fight

void GamePlayer::reqAllianceStationFightMyInfo() {
    ask(
        CGAllianceStationFightMyInfoReq{},
        [this](const CGAllianceStationFightMyInfoRes& reply) {
            alliance_.stationFight.take(reply);
            changes.report(Change::Alliance);
        },
        afterSettlement());
}

void GamePlayer::checkFreshAsf() { changes.report(Change::Alliance, kStationFightOutdated); }

void GamePlayer::reqAllianceMemberStationFightSign(int idx) {
    ask(
        CGAllianceMemberStationFightSignReq{.Idx = idx},
        [this](auto&) {
            ui::tell(text::fightJoined());
            checkFreshAsf();
        },
        afterSettlement());
}

void GamePlayer::reqAllianceStationFightMemberInfo(int page, int stationId) {
    if (!alliance.ain) return;
    ask(
        CGAllianceStationFightMemberInfoReq{
            .Page = page, .AlliedId = alliance.ain->AlliedID, .StationId = stationId},
        [=](const auto& reply) {
            panel::AllianceStationFightMemberScorePanel::open({.station = stationId, .members = reply});
        },
        afterSettlement());
}

void GamePlayer::reqAllianceStationFightGroup() {
    ask(
        CGAllianceStationFightGroupReq{},
        [](const auto& reply) { panel::AllianceStationFightTeamPanel::open({.own = reply}); },
        afterSettlement());
}

void GamePlayer::reqAllianceStationFightInvite(int leaderId) {
    ask(
        CGAllianceStationFightInviteReq{.BeInviteLeader = leaderId},
        [](auto&) { ui::tell(text::fightInviteSent()); }, afterSettlement());
}

void GamePlayer::on(CGAllianceStationFightInviteNotice& notice) {
    if (!allianceTalk_.fightInviter.expired()) return;
    const auto inviter = std::make_shared<const int>(notice.Inviter);
    allianceTalk_.fightInviter = inviter;
    const auto answer = [inviter](bool agree) {
        return [inviter, agree] {
            if (!hasHub()) return;  // the answer may come after another login
            hub().allianceTalk_.fightInviter.reset();
            if (*inviter > 0) hub().reqAllianceStationFightAnswer(*inviter, agree);
        };
    };
    ui::box().YesOrNo(text::askHelpInFight(notice.RaName), answer(true), answer(false),
                      {.yes = text::join(), .no = text::refuse()});
}

void GamePlayer::reqAllianceStationFightAnswer(int inviter, bool agree) {
    ask(
        CGAllianceStationFightAnswerReq{.Inviter = inviter, .IsAgree = agree},
        [=, this](auto&) {
            if (agree) checkFreshAsf();
        },
        afterSettlement());
}

void GamePlayer::reqAllianceStationFightQuitHelp() {
    ask(
        CGAllianceStationFightQuitHelpReq{},
        [this](auto&) {
            panel::AllianceStationFightTeamPanel::close();
            checkFreshAsf();
        },
        afterSettlement());
}

void GamePlayer::reqAllianceStationFightKickHelp(int alliedId) {
    ask(
        CGAllianceStationFightKickHelpReq{.AlliedId = alliedId},
        [this](auto&) { reqAllianceStationFightGroup(); }, afterSettlement());
}

void GamePlayer::reqAllianceStationFightAward() {
    ask(
        CGAllianceStationFightAwardReq{},
        [](const auto& reply) { panel::AllianceStationFightSendAwardPanel::open({.won = reply}); },
        afterSettlement({{kNoAwards, kNoError}}));
}

void GamePlayer::reqAllianceStationFightSendAward(int typeId, int playerId) {
    ask(
        CGAllianceStationFightSendAwardReq{.TypeID = typeId, .PlayerID = playerId},
        [this](auto&) {
            ui::notice(text::fightAwardGiven());
            reqAllianceStationFightAward();
        },
        afterSettlement({{kNotForThisPlayer, text::fightAwardRefused}}));
}

// --- Task

void GamePlayer::reqAllianceTaskInfo() {
    Ask how = afterSettlement();
    how.onError = [this](int) { reqAllianceTaskTrainShopTlsNum(); };  // what is left of a task that is over
    ask(
        CGAllianceTaskInfoReq{}, [](const auto& reply) { panel::AllianceTaskPanel::open({.task = reply}); },
        std::move(how));
}

void GamePlayer::reqAllianceTaskTrainShopNum() {
    ask(
        CGAllianceTaskTrainShopNumReq{},
        [](const auto& reply) { panel::AllianceTaskShopPanel::open({.bought = reply.Num}); },
        afterSettlement());
}

void GamePlayer::reqAllianceTaskTrainShopTlsNum() {
    ask(
        CGAllianceTaskTrainShopTlsNumReq{},
        [](const auto& reply) {
            panel::AllianceTaskShopPanel::open({.bought = reply.Num, .rank = reply.Rank});
        },
        afterSettlement());
}
