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
#include "widgets/Ui.h"

namespace {

// Results that mean something of their own in these answers
constexpr int kNoAwards = 1, kNotTakingPart = 2, kNotForThisPlayer = 2;

}  // namespace

// --- League

void GamePlayer::reqAllianceOvoInfo() {
    askAlliance(CGAllianceOvoInfoReq{}, [this](const CGAllianceOvoInfoRes& reply) {
        alliance_.league.info = reply;
        changes.report(Change::Alliance);
    });
}

void GamePlayer::reqAllianceOvoMember() {
    askAlliance(CGAllianceOvoMemberReq{},
                [](const auto& reply) { panel::AllianceOvoMemberPanel::open({.members = reply}); },
                {.texts = {{kNotTakingPart, text::allianceNotInLeague}}});
}

void GamePlayer::reqAllianceOvoMy() {
    askAlliance(CGAllianceOvoMyReq{},
                [](const auto& reply) { panel::AllianceOvoMyPanel::open({.matches = reply}); },
                {.texts = {{kNotTakingPart, text::allianceNotInLeague}}});
}

void GamePlayer::reqAllianceOvosingleInfo() {
    askAlliance(CGAllianceOvosingleInfoReq{},
                [](const auto& reply) { panel::AllianceOvosingleMyPanel::open({.matches = reply}); },
                {.texts = {{kNotTakingPart, text::notInSingleLeague}}});
}

void GamePlayer::reqOvosingleBuyNum() {
    askAlliance(CGOvosingleBuyNumReq{},
                [](const auto& reply) { panel::AllianceOvosingleShopPanel::open({.bought = reply}); });
}

// --- Station fight

void GamePlayer::reqAllianceStationFightMyInfo() {
    askAlliance(CGAllianceStationFightMyInfoReq{}, [this](const CGAllianceStationFightMyInfoRes& reply) {
        alliance_.stationFight.take(reply);
        changes.report(Change::Alliance);
    });
}

void GamePlayer::checkFreshAsf() { changes.report(Change::StationFight); }

void GamePlayer::reqAllianceMemberStationFightSign(int idx) {
    askAlliance(CGAllianceMemberStationFightSignReq{.Idx = idx}, [this](auto&) {
        ui::tell(text::fightJoined());
        checkFreshAsf();
    });
}

void GamePlayer::reqAllianceStationFightMemberInfo(int page, int stationId) {
    if (!alliance.ain) return;
    askAlliance(
        CGAllianceStationFightMemberInfoReq{
            .Page = page, .AlliedId = alliance.ain->AlliedID, .StationId = stationId},
        [=](const auto& reply) {
            panel::AllianceStationFightMemberScorePanel::open({.station = stationId, .members = reply});
        });
}

void GamePlayer::reqAllianceStationFightGroup() {
    askAlliance(CGAllianceStationFightGroupReq{},
                [](const auto& reply) { panel::AllianceStationFightTeamPanel::open({.own = reply}); });
}

void GamePlayer::reqAllianceStationFightInvite(int leaderId) {
    askAlliance(CGAllianceStationFightInviteReq{.BeInviteLeader = leaderId},
                [](auto&) { ui::tell(text::fightInviteSent()); });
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
                      {.yes = text::join(), .no = text::refuse(), .unasked = true});
}

void GamePlayer::reqAllianceStationFightAnswer(int inviter, bool agree) {
    askAlliance(CGAllianceStationFightAnswerReq{.Inviter = inviter, .IsAgree = agree}, [=, this](auto&) {
        if (agree) checkFreshAsf();
    });
}

void GamePlayer::reqAllianceStationFightQuitHelp() {
    askAlliance(CGAllianceStationFightQuitHelpReq{}, [this](auto&) {
        panel::AllianceStationFightTeamPanel::close();
        checkFreshAsf();
    });
}

void GamePlayer::reqAllianceStationFightKickHelp(int alliedId) {
    askAlliance(CGAllianceStationFightKickHelpReq{.AlliedId = alliedId},
                [this](auto&) { reqAllianceStationFightGroup(); });
}

void GamePlayer::reqAllianceStationFightAward() {
    askAlliance(CGAllianceStationFightAwardReq{},
                [](const auto& reply) { panel::AllianceStationFightSendAwardPanel::open({.won = reply}); },
                {.texts = {{kNoAwards, kNoError}}});
}

void GamePlayer::reqAllianceStationFightSendAward(int typeId, int playerId) {
    askAlliance(CGAllianceStationFightSendAwardReq{.TypeID = typeId, .PlayerID = playerId},
                [this](auto&) {
                    ui::notice(text::fightAwardGiven());
                    reqAllianceStationFightAward();
                },
                {.texts = {{kNotForThisPlayer, text::fightAwardRefused}}});
}

// --- Task

void GamePlayer::reqAllianceTaskInfo() {
    const auto showWhatIsLeft = [this](int) { reqAllianceTaskTrainShopTlsNum(); };  // the task is over
    askAlliance(CGAllianceTaskInfoReq{},
                [](const auto& reply) { panel::AllianceTaskPanel::open({.task = reply}); },
                {.onError = showWhatIsLeft});
}

void GamePlayer::reqAllianceTaskTrainShopNum() {
    askAlliance(CGAllianceTaskTrainShopNumReq{},
                [](const auto& reply) { panel::AllianceTaskShopPanel::open({.buysLeft = reply.Num}); });
}

void GamePlayer::reqAllianceTaskTrainShopTlsNum() {
    askAlliance(CGAllianceTaskTrainShopTlsNumReq{}, [](const auto& reply) {
        panel::AllianceTaskShopPanel::open({.buysLeft = reply.Num, .rank = reply.Rank});
    });
}
