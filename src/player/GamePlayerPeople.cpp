// Other people: their names and garages, rankings, chat, and what the player does together with them.
#include <algorithm>

#include "foundation/Func.h"
#include "panel/FriendGarage.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "text/ChatData.h"
#include "text/DailyNewsData.h"
#include "text/MyMsgBox.h"
#include "text/PHIManager.h"
#include "widgets/Board.h"
#include "widgets/Ui.h"

namespace {

/// The answer may come after another login.
template <class F>
auto toHub(F answer) {
    return [answer](bool join) {
        if (g_pGamePlayer) answer(*g_pGamePlayer, join);
    };
}

}  // namespace

void GamePlayer::byName(int player, std::function<void(const std::string&)> say, Said why) {
    const auto waits = std::make_shared<decltype(say)>(std::move(say));
    const auto once = [waits](const std::string& name) {
        if (const auto say = std::exchange(*waits, nullptr)) say(name);
    };
    lookUpPlayer(player, [once](const std::string& name, int) { once(name); });
    if (!*waits) return;
    nameless_.push_back([=] { once(texts::PHIManager::player(player)); });
    nameAwaited_ |= why == Said::OnRequest;
}

void GamePlayer::tellOf(int player, Phrase<'s'> text, Said why) {
    byName(player, [text](const std::string& name) { ui::tell(text(name)); }, why);
}

void GamePlayer::ShowPlayerGarage(int player) {
    if (GetPlayerData(player)) return panel::FriendGarage::open({.player = player});
    ReqPlayerTrainList(player, false, [player](auto&) { panel::FriendGarage::open({.player = player}); });
}

void GamePlayer::ReqPlayerTrainList(int player, bool byRunScene,
                                    std::function<void(const CGPlayerTrainListRes&)> then) {
    std::weak_ptr<int>& waiting = trainListsAsked_[byRunScene];
    if (!waiting.expired() && pending<CGPlayerTrainListReq>()) return;
    const auto asked = std::make_shared<int>(player);
    waiting = asked;
    Ask how = everyTime();
    how.answers = [asked](const AnyMessage& reply) {
        return reply.as<CGPlayerTrainListRes>()->PlayerID == *asked;
    };
    if (byRunScene) how.wait = kNoWaitBox, how.onError = [](int) {};
    ask(
        CGPlayerTrainListReq{.PlayerID = player},
        [this, then = std::move(then)](const CGPlayerTrainListRes& reply) {
            then(playerTrains_[reply.PlayerID] = reply);
        },
        std::move(how));
}

const CGPlayerTrainListRes* GamePlayer::GetPlayerData(int player) const {
    const auto known = playerTrains_.find(player);
    return known == playerTrains_.end() ? nullptr : &known->second;
}

// --- Weekly rankings

template <class Req, class Row, class Reply>
void GamePlayer::askRanking(int page, std::map<int, Row>& ranking, std::vector<Row> Reply::* rows) {
    ask(
        Req{.Page = std::max(page, 0)},
        [this, &ranking, rows](const Reply& reply) {
            for (const Row& row : reply.*rows)
                if (row.WeekRank >= 1 && row.WeekRank <= kWeeklyRanks) ranking[row.WeekRank] = row;
            changes.report(Change::Toplists);
        },
        everyTime());
}

void GamePlayer::ReqWeeklyIncomeToplist(int page) {
    askRanking<CGWeeklyIncomeToplistReq>(page, weeklyIncome_, &CGWeeklyIncomeToplistRes::WeeklyIncomeToplist);
}
void GamePlayer::ReqWeeklyIncomePerDepartToplist(int page) {
    askRanking<CGWeeklyIncomePerDepartToplistReq>(
        page, weeklyIncomePerDepart_, &CGWeeklyIncomePerDepartToplistRes::WeeklyIncomePerDepartToplist);
}
void GamePlayer::ReqWeeklyCashToplist(int page) {
    askRanking<CGWeeklyCashToplistReq>(page, weeklyCash_, &CGWeeklyCashToplistRes::WeeklyCashToplist);
}

void GamePlayer::clearTopListCache() {
    weeklyIncome_.clear();
    weeklyIncomePerDepart_.clear();
    weeklyCash_.clear();
}

void GamePlayer::forgetOldTopLists() {
    const int round = Func::GetCurLadderMatchRoundID();
    if (std::exchange(topListRound_, round) != round) clearTopListCache();
}

void GamePlayer::on(CGTopListSelfNotice& notice) {
    topListSelf_ = notice;
    changes.report(Change::Toplists);
}

// --- Chat

void GamePlayer::reqSendChat(int channel, const std::string& content) {
    Ask how{.wait = texts::ChatData::sending};
    if (channel == ChatData::TAG_ALLI) how.onError = [](int) { ui::tell(texts::ChatData::needsAlliance()); };
    ask(CGSendChatReq{.Channel = channel, .Content = content}, [](auto&) {}, std::move(how));
}

void GamePlayer::reqBuySpeaker(int count) {
    ask(CGBuySpeakerReq{.Count = count}, [](auto&) { ui::notice(texts::ChatData::speakersBought()); },
        {.wait = texts::ChatData::sending});
}

void GamePlayer::on(CGChatNotice& notice) {
    chat_.onMsgChatNotice(notice);
    changes.report(Change::Chat, notice.Channel);
}

void GamePlayer::on(CGChatRecordNotice& notice) {
    chat_.onMsgChatRecordNotice(notice);
    changes.report(Change::Chat);
}

// --- Daily city

void GamePlayer::reqDailyInvite(int player, int kind) {
    ask(CGDailyCityInviteReq{.PlayerID = player, .Dctype = kind},
        [](auto&) { ui::notice(texts::DailyNewsData::invited()); },
        {.wait = texts::DailyNewsData::pleaseWait});
}

void GamePlayer::reqAnswerInvite(bool join, int inviter, int kind) {
    Ask how{.wait = texts::DailyNewsData::pleaseWait};
    how.onError = [this](int code) { ShowErrorFlyMsg(code); };
    how.always = [] { ui::box().nextInvitation(MyMsgBox::Invitation::DailyCity); };
    ask(
        CGAnswerDailyCityReq{.IsJoin = join, .PlayerID = inviter, .Dctype = kind},
        [join](auto&) {
            if (join) ui::box().clearInvitations(MyMsgBox::Invitation::DailyCity);
            ui::notice(join ? texts::DailyNewsData::joined() : texts::DailyNewsData::declined());
        },
        std::move(how));
}

void GamePlayer::reqGetDailyCityAward(int kind) {
    ask(CGGetDailyCityAwardReq{.Dctype = kind},
        [=, this](const CGGetDailyCityAwardRes& reply) {
            dailyNews_.onAwardGetted(kind, reply.Awardnum);
            changes.report(Change::DailyCity);
        },
        {.wait = texts::DailyNewsData::pleaseWait});
}

void GamePlayer::on(CGDailyCityInviteNotice& notice) {
    const int inviter = notice.PlayerID, kind = notice.Dctype;
    const auto ask = [=](const std::string& name) {
        ui::box().Invite(
            MyMsgBox::Invitation::DailyCity, static_cast<int>(int64_t{inviter} * 10 + kind),
            (kind == DAILY_CITY_TYPE1 ? texts::MyMsgBox::askJoinOneCity
                                      : texts::MyMsgBox::askJoinTwoCities)(name),
            toHub([=](GamePlayer& hub, bool join) { hub.reqAnswerInvite(join, inviter, kind); }));
    };
    byName(inviter, ask, Said::AsNews);
}

void GamePlayer::on(CGDailyCityNotice& notice) {
    dailyNews_.onMsgDailyCityNotice(notice);
    changes.report(Change::DailyCity);
}

void GamePlayer::on(CGDailyCityNumNotice& notice) {
    dailyNews_.onMsgDailyCityNumNotice(notice);
    changes.report(Change::DailyCity);
}

void GamePlayer::on(CGDailyCityStationChgNotice& notice) {
    dailyNews_.onMsgDailyCityStationChgNotice(notice);
    changes.report(Change::DailyCity);
}

// --- Alliance

void GamePlayer::on(CGAllianceStationFightWinLastNotice& notice) {
    auto& winners = alliance_.stationWinners;
    for (const auto& winner : notice.List) {
        std::erase_if(winners, [&](const auto& before) { return before.StationID == winner.StationID; });
        winners.push_back(winner);
    }
    changes.report(Change::Alliance);
}
