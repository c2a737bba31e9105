// What trains are turned into and made of, their carriages, and their idle runs.
#include "foundation/Errors.h"
#include "panel/WayPointPanel.h"
#include "player/FuncPlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "staticdata/FuncPrices.h"
#include "widgets/Ui.h"

namespace {

// Sends the player's requests about trains, carriages, equipment and idle runs, and brings the
// local copy in line once the server agrees. A method hands ask() a request and a lambda. The
// lambda runs when the answer comes, edits railway_ or info_ and reports a Change. Both overload
// requests that bring new levels store them through takeChaoZai. No train is altered at the moment
// of sending, so a refusal leaves nothing to undo.
constexpr int kMostCarriages = 255;  // that the server can tell of

}  // namespace

// --- Prices that have their times

bool GamePlayer::IsInHalfActivityTm() const {
    return Func::isWithin(info.HalfOpenStartTm, static_cast<double>(GetSvrTm()), info.HalfOpenEndTm);
}

// The result depends on the player's info and on the moment, so ask again when a price is shown
// and do not keep an old one.
int64_t GamePlayer::getThirdBuyPrice(int commodity, int64_t basePrice) const {
    return Func::getThirdBuyPrice(commodity, basePrice, info, static_cast<double>(GetSvrTm()));
}

void GamePlayer::ReqThirdBuy(int commodity, int count) {
    ask(CGThirdBuyReq{.Coid = commodity, .Num = count},
        [=, this](auto&) {
            // Looked up when the answer comes. A commodity without a row gives an empty name
            // instead of a null pointer being followed.
            const StaticCommodityBean* row = StaticMgr::GetCommodity(commodity);
            const std::string name = row ? row->name : "";
            ui::tell(count == 1 ? text::boughtThing(name) : text::boughtThings(name, count));
            changes.report(Change::Market);
        },
        {.wait = text::working});
}

// --- Trains and materials. The server pushes the new number of a material before it answers.

void GamePlayer::reqTrainToMaterial(int trainId) {
    // The id is captured by value because the lambda runs after this method has returned. Only the
    // train is removed here, as the materials have already been pushed.
    ask(CGTrainToMaterialReq{.TrainID = trainId}, [=, this](auto&) {
        ui::notice(text::dismantled());
        railway_.DelTrain(trainId);
    });
}

void GamePlayer::reqTrainToMaterialAll() {
    ask(CGTrainToMaterialAllReq{}, [this](const CGTrainToMaterialAllRes& reply) {
        // The server decides which trains go, and only those it lists are deleted. With three in
        // the list, three are removed and the notice says 3; an empty list is told as nothing to
        // dismantle.
        if (reply.List.empty()) return ui::notice(text::nothingToDismantle());
        for (const CGTrainToMaterialAllListElement& train : reply.List) railway_.DelTrain(train.TrainID);
        ui::notice(text::dismantledAll(reply.List.size()));
    });
}

void GamePlayer::reqMaterialToTrain(int trainType) {
    if (!railway.GetCurSrcStationData()) return ui::tell(text::stationNotOpen());
    // Must stand before the reset below: a second tap during the wait would otherwise wipe a train
    // id that the first request is about to use.
    if (pending<CGMaterialToTrainReq>()) return;
    // Emptied before sending, so that a train left over from earlier is not taken for the new one
    // when the answer reads received_.train.
    received_ = {};
    ask(CGMaterialToTrainReq{.TrainTypeID = trainType, .StationID = railway.curSrcStation}, [this](auto&) {
        ui::notice(text::trainMade());
        // Switches only to a train that the railway already knows. If none was noted in the
        // meantime, the current train stays.
        if (railway.GetTrainDataByID(received_.train)) SwitchTrain(received_.train);
    });
}

// Nothing is subtracted here because the new number has been pushed before the answer; the lambda
// only has the parts drawn again.
void GamePlayer::reqSellMaterial(int trainType, int count) {
    ask(CGSellMaterialReq{.TrainTypeID = trainType, .Num = count},
        [this](auto&) { changes.report(Change::Parts); });
}

// The train grows is lengthened by using up material, which is the id of a second train if isTrain
// is set. An empty then is allowed.
void GamePlayer::ReqAddCarriage(int grows, int material, bool isTrain, std::function<void()> then) {
    // Counted now: the second train may be gone before the answer.
    const TrainData* second = isTrain ? railway.GetBackupTrainDataByID(material) : nullptr;
    // A second train with 3 carriages brings 3 + 1 = 4, anything else brings 1. Added to a train
    // of 253 that makes 257, which is cut to 255 below.
    const int carriages = second ? second->train.CarriageNum + 1 : 1;
    ask(CGAddCarriageReq{.TrainID0 = grows, .TrainID1 = material, .IsTrain = isTrain}, [=, this](auto&) {
        // The train may have gone while the request was under way, so it is looked up again and
        // not kept as a pointer.
        if (TrainData* train = railway_.GetTrainDataByID(grows))
            train->train.CarriageNum = std::min(train->train.CarriageNum + carriages, kMostCarriages);
        if (isTrain) railway_.DelTrain(material);
        changes.report(Change::Train, grows);
        SwitchTrain(grows);
        ui::tell(text::strengthened());
        if (then) then();
    });
}

// --- Overload, evolution, batteries

template <class Levels>
void GamePlayer::takeChaoZai(int trainId, const Levels& levels) {
    // Serves both the answer for one train and an element of the answer for all, since each has
    // Lv1 to Lv4 and EndDt. The automatic flags in the entry are left alone, so a new level does
    // not undo what reqTrainChaoZaiSet has stored.
    CGTrainChaoZaiListElement& overload = railway_.chaoZai[trainId];
    overload.TrainID = trainId;
    overload.Lv1 = levels.Lv1, overload.Lv2 = levels.Lv2, overload.Lv3 = levels.Lv3,
    overload.Lv4 = levels.Lv4;
    overload.EndDt = levels.EndDt;
    changes.report(Change::Train, trainId);
}

void GamePlayer::reqTrainChaoZaiLvUp(int trainId, int step) {
    ask(CGTrainChaoZaiLvUpReq{.TrainID = trainId, .Type = step},
        [=, this](const CGTrainChaoZaiLvUpRes& reply) {
            ui::notice(text::overloaded(BigNum::toGameStr(reply.Gold)));
            takeChaoZai(trainId, reply);
        });
}

void GamePlayer::reqTrainChaoZaiSet(int trainId, int kind, bool on) {
    using Overload = CGTrainChaoZaiListElement;
    // The order is that of the Type sent to the server: 0 is AutoMax and 1 to 4 are Auto1 to
    // Auto4, so kind 2 sets Auto2. Reordering the table would store a different flag from the one
    // asked for.
    static constexpr int Overload::* kFlags[] = {&Overload::AutoMax, &Overload::Auto1, &Overload::Auto2,
                                                 &Overload::Auto3, &Overload::Auto4};
    // Keeps kind inside the table, which the answer indexes without a further check.
    if (kind < 0 || kind >= static_cast<int>(std::size(kFlags))) return;
    const auto settle = [=, this] { changes.report(Change::Train, trainId); };  // the box waits ticked
    const bool sent = ask(CGTrainChaoZaiSetReq{.TrainID = trainId, .Type = kind, .IsAuto = on},
                          [=, this](auto&) {
                              Overload& overload = railway_.chaoZai[trainId];
                              overload.TrainID = trainId;
                              overload.*kFlags[kind] = on;
                          },
                          {.always = settle});
    // Without a request there is no answer to run settle, so it is called by hand; the box then
    // returns to the stored flag.
    if (!sent) settle();
}

void GamePlayer::reqTrainJinHuaLvUp(int trainId, int step) {
    ask(CGTrainJinHuaLvUpReq{.TrainID = trainId, .Type = step}, [=, this](const CGTrainJinHuaLvUpRes& reply) {
        ui::notice(text::evolved());
        // The level is taken from the answer and not counted up, so it stays right whatever the
        // step was worth.
        if (TrainData* train = railway_.GetTrainDataByID(trainId)) train->train.JinHuaLv = reply.Lv;
        changes.report(Change::Train, trainId);
    });
}

void GamePlayer::reqTrainChaoZaiAll() {
    CGTrainChaoZaiAllReq request;
    for (const int id : Func::trainsToOverload()) request.List.push_back({id});
    // With no train to overload the player is told at once and no request is made.
    if (request.List.empty()) return ui::tell(text::nothingToOverload());
    ask(std::move(request), [this](const CGTrainChaoZaiAllRes& reply) {
        // The answer may name fewer trains than were asked for; only those it names get new
        // levels. Each goes through takeChaoZai, which also reports that train.
        for (const CGTrainChaoZaiAllResListElement& done : reply.List) takeChaoZai(done.TrainID, done);
        ui::tell(reply.List.empty() ? text::nothingToOverload()
                                    : text::overloadedAll(BigNum::toGameStr(reply.Gold)));
    });
}

// Works like reqTrainChaoZaiSet: the flag changes only on success, while settle has the box
// redrawn after a refusal or when nothing was sent.
void GamePlayer::reqTrainAutoRechange(int trainId, bool on) {
    const auto settle = [=, this] { changes.report(Change::Train, trainId); };  // the box waits ticked
    const bool sent = ask(CGTrainAutoRechangeReq{.TrainID = trainId, .IsAuto = on},
                          [=, this](auto&) {
                              if (TrainData* train = railway_.GetTrainDataByID(trainId))
                                  train->train.IsAutoRecharge = on;
                          },
                          {.always = settle});
    if (!sent) settle();
}

// --- Zone carriages and equipment

void GamePlayer::reqNaCarriageLvUp(int trainId) {
    ask(CGNaCarriageLvUpReq{.TrainID = trainId}, [=, this](auto&) {
        // The answer's content is not read here, so the number is counted up by one for each
        // success.
        if (TrainData* train = railway_.GetTrainDataByID(trainId)) ++train->train.NaCarriageNum;
        changes.report(Change::Train, trainId);
        ui::notice(text::upgraded());
    });
}

void GamePlayer::reqNaEquipLvUp(int64_t gid) {
    // The id travels as a double, which is exact for whole numbers up to 2^53. The lookup below
    // uses the original integer, not a value converted back.
    ask(CGNaEquipLvUpReq{.Gid = static_cast<double>(gid)},
        [=, this](const CGNaEquipLvUpRes& reply) {
            // find() and not [], so that equipment that has gone in the meantime is not brought
            // back as an empty entry.
            if (const auto equip = railway_.equips.find(gid); equip != railway_.equips.end()) {
                equip->second.Lv = reply.Lv;
                equip->second.Value1 = reply.Value1;
                equip->second.Value2 = reply.Value2;
            }
            changes.report(Change::Zone);
            ui::notice(text::upgraded());
        },
        {.texts = {{Error::material, text::tooLittleEquipMaterial}}});
}

void GamePlayer::reqNaEquipOffTrain(int trainId, int eid) {
    ask(CGNaEquipOffTrainReq{.Trainid = trainId, .Eid = eid}, [=, this](auto&) {
        railway_.naEquipOff(trainId, eid);
        ui::notice(text::equipRemoved());
    });
}

// --- Idle runs

void GamePlayer::reqPutTrainPlace(int trainId, int place) {
    ask(CGPutTrainPlaceReq{.TrainID = trainId, .Type = place}, [=, this](auto&) {
        TrainData* train = railway_.GetTrainDataByID(trainId);
        if (!train) return;
        train->train.TrainPlace = place;
        // Comes after TrainPlace is written, so that it works with the new place.
        railway_.parkStandingTrains();
        changes.report(Change::Train, trainId);
        // True only if the station screen is open, shows this very train and stands at the train's
        // own source station. A player who looks at something else is not taken away from it.
        const bool watched = views().current() == CUR_PANEL_STATION && railway.curTrain == trainId &&
                             railway.curSrcStation == train->train.SrcStationID;
        if (place == 1 && watched) views().showMap();
    });
}

void GamePlayer::reqGjStart(int trainId, int savedRoute) {
    ask(CGGjStartReq{.TrainID = trainId, .Wpid = savedRoute}, [this](const CGGjStartRes& reply) {
        // Power comes from the answer as it is; the gold in the answer is only shown.
        powerRecharge_ = reply.Power;
        changes.report(Change::Player);
        ui::tell(text::idleStarted(BigNum::toGameStr(reply.ChgGold)));
        panel::WayPointPanel::close();
        OnGoBackStation();
    });
}

void GamePlayer::reqGjTimeBuy(int offer) {
    ask(CGGjTimeBuyReq{.Type = offer}, [this](const CGGjTimeBuyRes& reply) {
        // The server names the new end itself, so no duration has to be added here.
        info_.GjEndTm = reply.GjEndTm;
        changes.report(Change::Player);
    });
}

void GamePlayer::reqGjStartAll(const std::vector<int>& trains) {
    CGGjStartAllReq request;
    // An empty vector is sent as well; whether any train started is judged by the list in the
    // answer, whose size is the number shown.
    for (const int train : trains) request.List.push_back({train});
    ask(std::move(request), [this](const CGGjStartAllRes& reply) {
        ui::tell(reply.List.empty()
                     ? text::noTrainToIdle()
                     : text::idleStartedAll(reply.List.size(), BigNum::toGameStr(reply.ChgGold)));
        changes.report(Change::Trains);
    });
}
