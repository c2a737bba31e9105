// The museum, and what the player's trains have achieved.
#include "panel/AchieveTrainPanel.h"
#include "panel/MuseumPanel.h"
#include "panel/TrainGarageListUI.h"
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

int roomOf(int slot) { return slot / 100000; }

}  // namespace

void GamePlayer::ReqMuseum() {
    if (pending<CGMuseumReq>()) return panel::MuseumPanel::open();  // the answer fills in what is missing
    ask(CGMuseumReq{}, [this](const CGMuseumRes& reply) {
        for (const CGMuseumListElement& slot : reply.Mle) museum_[roomOf(slot.Msoid)] = slot;
        changes.report(Change::Museum);
        panel::MuseumPanel::open();
    });
}

void GamePlayer::ReqMuseumPut(int slot) {
    constexpr int kNoSuchTrain = 2;
    Ask how{.texts = {{kNoSuchTrain, text::nothingToExhibit}}};
    how.always = [this] { changes.report(Change::Museum); };
    const bool sent = ask(
        CGMuseumPutReq{.Msoid = slot},
        [=, this](auto&) {
            if (const auto room = museum_.find(roomOf(slot)); room != museum_.end()) ++room->second.Num;
            const int type = trainTypeOf(slot);
            ui::tell(text::exhibited(Func::GetTrainPartToken(type)));
        },
        std::move(how));
    if (sent) panel::TrainGarageListUI::close();
}

/// Only the server knows which train it takes for the museum; never one that is in service.
void GamePlayer::on(CGConsumeItemNotice& notice) {
    if (putOff(notice)) return;
    if (notice.BagID == BagType_Train && railway.GetBackupTrainDataByID(notice.InBagID))
        railway_.DelTrain(notice.InBagID);
}

void GamePlayer::ReqMuseumOpen(int slot, int money) {
    constexpr int kOutOfTurn = 2;
    ask(CGMuseumOpenReq{.Msoid = slot, .MoneyType = money},
        [=, this](auto&) {
            museum_[roomOf(slot)] = {.Msoid = slot};
            changes.report(Change::Museum);
        },
        {.texts = {{kOutOfTurn, text::fillEarlierStand}}});
}

// --- Achievements

void GamePlayer::reqAchieveInfo(int room, bool open) {
    const auto show = [=] {
        if (open) panel::AchieveTrainPanel::open({.room = room, .own = true});
    };
    if (railway.achieve.getAchieveMap()) return show();
    ask(CGAchieveInfoReq{}, [=, this](const CGAchieveInfoRes& reply) {
        railway_.achieve.onMsgAchieveInfoRes(reply);
        changes.report(Change::Achieve);
        show();
    });
}

void GamePlayer::reqAchieveLvUp(int trainType) {
    const CGAchieveLvUpReq request{.TrainTypeId = trainType};
    ask(request, [=, this](auto&) {
        if (railway_.achieve.OnMsgAchieveLvUpRes(request)) changes.report(Change::Achieve);
    });
}

void GamePlayer::reqAchieveAttention(int trainType) {
    const CGAchieveAttentionReq request{.TrainTypeId = trainType};
    ask(request, [=, this](auto&) {
        if (railway_.achieve.OnMsgAchieveAttentionRes(request)) changes.report(Change::Achieve);
    });
}
