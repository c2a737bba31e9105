// The museum, and what the player's trains have achieved.
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "staticdata/FuncFormulas.h"
#include "widgets/Ui.h"

namespace {

int trainTypeOf(int slot) {
    const auto* room = StaticMgr::GetMuseumElement(slot / 1000);
    const auto row = room ? room->m_map.find(slot % 1000) : decltype(room->m_map.end()){};
    return room && row != room->m_map.end() ? row->second->train : 0;
}

/// The stored train of a type that the server takes for the museum; it doesn't name it.
int plainestTrain(const Railway& railway, int type) {
    std::map<std::pair<int, int>, int> byWorth;
    for (const TrainData& train : railway.backupTrains())
        if (train.train.TrainTypeID == type)
            byWorth[{(train.train.CarriageNum + 1) << train.train.GroupNum, train.id()}] = train.id();
    return byWorth.empty() ? InvalidID : byWorth.begin()->second;
}

int roomOf(int slot) { return slot / 100000; }

}  // namespace

void GamePlayer::ReqMuseum() {
    if (pending<CGMuseumReq>())
        return panels().open(Panel::MuseumPanel);  // the answer fills in what is missing
    ask(CGMuseumReq{}, [this](const CGMuseumRes& reply) {
        for (const CGMuseumListElement& slot : reply.Mle) museum[roomOf(slot.Msoid)] = slot;
        changes.report(Change::Museum);
        panels().open(Panel::MuseumPanel);
    });
}

void GamePlayer::ReqMuseumPut(int slot) {
    constexpr int kNoSuchTrain = 2;
    Ask how{.pass = true, .texts = {{kNoSuchTrain, text::nothingToExhibit}}};
    how.always = [this] { changes.report(Change::Museum); };
    const bool sent = ask(
        CGMuseumPutReq{.Msoid = slot},
        [=, this](auto&) {
            if (const auto room = museum.find(roomOf(slot)); room != museum.end()) ++room->second.Num;
            const int type = trainTypeOf(slot);
            railway.DelTrain(plainestTrain(railway, type));
            ui::tell(text::exhibited(Func::GetTrainPartToken(type)));
        },
        std::move(how));
    if (sent) panels().close(Panel::TrainGarageListUI);
}

void GamePlayer::ReqMuseumOpen(int slot, int money) {
    constexpr int kOutOfTurn = 2;
    ask(CGMuseumOpenReq{.Msoid = slot, .MoneyType = money},
        [=, this](auto&) {
            museum[roomOf(slot)] = {.Msoid = slot};
            changes.report(Change::Museum);
        },
        {.texts = {{kOutOfTurn, text::fillEarlierStand}}});
}

// --- Achievements

void GamePlayer::reqAchieveInfo(int room, bool open) {
    const auto show = [=] {
        if (open) panels().open(Panel::AchieveTrainPanel, room, true);
    };
    if (railway.achieve.getAchieveMap()) return show();
    ask(CGAchieveInfoReq{}, [=, this](const CGAchieveInfoRes& reply) {
        railway.achieve.onMsgAchieveInfoRes(reply);
        changes.report(Change::Achieve);
        show();
    });
}

void GamePlayer::reqAchieveLvUp(int trainType) {
    const CGAchieveLvUpReq request{.TrainTypeId = trainType};
    ask(request, [=, this](auto&) {
        if (railway.achieve.OnMsgAchieveLvUpRes(request)) changes.report(Change::Achieve);
    });
}

void GamePlayer::reqAchieveAttention(int trainType) {
    const CGAchieveAttentionReq request{.TrainTypeId = trainType};
    ask(request, [=, this](auto&) {
        if (railway.achieve.OnMsgAchieveAttentionRes(request)) changes.report(Change::Achieve);
    });
}
