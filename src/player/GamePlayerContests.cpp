// What alliances compete in: the league, the station fight and the common task. Most replies open the dialog
// that shows them.
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/StationFightNews.h"
#include "widgets/Ui.h"

namespace {

// Results that mean something of their own in these answers
constexpr int kNoAwards = 1, kNotTakingPart = 2, kNotForThisPlayer = 2;
constexpr int kTeamOfOwnAlliance = 0;

RequestRoad::Ask afterSettlement(RequestRoad::ErrorTexts texts = {}) {
    return {.settlementWindow = true, .texts = std::move(texts)};
}

auto opens(Panel panel) {
    return [panel](const auto& reply) { panels().open(panel, reply); };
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
    ask(CGAllianceOvoMemberReq{}, opens(Panel::AllianceOvoMemberPanel),
        afterSettlement({{kNotTakingPart, text::allianceNotInLeague}}));
}

void GamePlayer::reqAllianceOvoMy() {
    ask(CGAllianceOvoMyReq{}, opens(Panel::AllianceOvoMyPanel),
        afterSettlement({{kNotTakingPart, text::allianceNotInLeague}}));
}

void GamePlayer::reqAllianceOvosingleInfo() {
    ask(CGAllianceOvosingleInfoReq{}, opens(Panel::AllianceOvosingleMyPanel),
        afterSettlement({{kNotTakingPart, text::notInSingleLeague}}));
}

void GamePlayer::reqOvosingleBuyNum() {
    ask(CGOvosingleBuyNumReq{}, opens(Panel::AllianceOvosingleShopPanel), afterSettlement());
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
            panels().open(Panel::AllianceStationFightMemberScorePanel, stationId, reply);
        },
        afterSettlement());
}

void GamePlayer::reqAllianceStationFightGroup() {
    ask(
        CGAllianceStationFightGroupReq{},
        [](const auto& reply) {
            panels().open(Panel::AllianceStationFightTeamPanel, kTeamOfOwnAlliance, reply);
        },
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
            panels().close(Panel::AllianceStationFightTeamPanel);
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
    ask(CGAllianceStationFightAwardReq{}, opens(Panel::AllianceStationFightSendAwardPanel),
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
    ask(CGAllianceTaskInfoReq{}, opens(Panel::AllianceTaskPanel), std::move(how));
}

void GamePlayer::reqAllianceTaskTrainShopNum() {
    ask(CGAllianceTaskTrainShopNumReq{}, opens(Panel::AllianceTaskShopPanel), afterSettlement());
}

void GamePlayer::reqAllianceTaskTrainShopTlsNum() {
    ask(CGAllianceTaskTrainShopTlsNumReq{}, opens(Panel::AllianceTaskShopPanel), afterSettlement());
}
