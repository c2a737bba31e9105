#include "ui/shop/GoodsCard.h"

#include "foundation/media/AniMgr.h"
#include "player/FuncPlayer.h"
#include "scenes/SceneTrain.h"
#include "widgets/Icons.h"

Offer Offer::ofTrainOrPart(int bagType, int item) {
    Offer offer;
    if (bagType == BagType_Train) offer.train = item;
    if (bagType == BagType_Part) offer.takePart(item);
    return offer;
}

void Offer::take(int awardGroup) {
    const auto* awards = StaticMgr::GetAwardVecByGroupId(awardGroup);
    const StaticAwardBean* first = awards && !awards->m_vec.empty() ? awards->m_vec[0] : nullptr;
    if (!first) return;
    if (first->itemType == BagType_Train || first->itemType == BagType_Na_TrainDrawing) train = first->item;
    if (first->itemType == BagType_Na_BuildingDrawing) building = first->item;
    if (first->itemType == BagType_Part) takePart(first->item);
}

void Offer::takePart(int type) {
    const StaticPartBean* row = StaticMgr::GetPart(type);
    part = type;
    train = row ? row->train : 0;
}

std::string Offer::trainName() const {
    const StaticTrainBean* row = StaticMgr::GetTrain(train);
    return row ? row->name : "";
}

void GoodsCard::show(int, const Offer* offer) {
    const char* ground = offer && offer->golden ? "trainshopcard_market.png" : "traingaragecellmarket1.png";
    AniMgr::NewAniRF(this, 0, 23.5f, "marketstar", "marketstar0001.png")->setZ(2);
    if (!offer || offer->blank) {
        picture({}, ground, {.z = 0});
        label({0, 15}, words_.empty(), {.size = 16, .font = FN_HAIBAO});
        return;
    }
    const bool hasTrain = StaticMgr::GetTrain(offer->train) != nullptr;
    if (hasTrain || offer->building)
        button({}, make<MyButton>(ground, ground, "", [this, offer] { showSheet(*offer); }), 0);
    else picture({}, ground, {.z = 0});
    line({-118, -39}, offer->note, 150, {.size = 15, .color = kCardNote});
    if (hasTrain)
        line({122, -21}, words_.hint(), 90, {.size = 14, .align = Align::Right, .color = kCardNote});
    if (offer->soldOut) picture({}, "blackmarket_soldout.png", {.z = 99});
    picture({0, 56}, "traingaragecellmarket1_slip.png", {.z = 3});
    line({-112, 56}, offer->name, offer->stock.empty() ? 224 : 140,
         {.size = 20, .color = kGold, .stroke = 2, .font = FN_HAIBAO});
    if (!offer->stock.empty())
        line({116, 56}, offer->stock, 84,
             {.size = 18, .align = Align::Right, .color = offer->soldOut ? kLightRed : kWhite, .stroke = 1});
    if (offer->part) showPart(*offer);
    else if (offer->train) put(SceneTrain::icon(offer->train, {236, 54}), {0, -13}, 5);
    else if (!offer->picture.empty()) picture({0, 8}, offer->picture, {.z = 5, .fit = {120, 62}});
    line({-118, offer->note.empty() ? -49.f : -57.f}, offer->price, offer->priceRoom, {.size = 20});
    button({84, -49}, "restart", words_.buy(), offer->buy, {.size = 22, .scale = 0.85f})
        ->setEnabled(bool(offer->buy));
}

void GoodsCard::showSheet(const Offer& offer) {
    sheet_->setFrame(offer.building ? "shuxing_build.png" : "shuxing.png");
    if (offer.building) Func::createBuildInfoPop(sheet_, offer.building);
    else Func::createTranInfoPop(sheet_, StaticMgr::GetTrain(offer.train));
    sheet_->showBeside(this);
}

void GoodsCard::showPart(const Offer& offer) {
    picture({words_.counts[0] ? 70.f : 0.f, 14}, Func::GetPartRes(offer.part), {.z = 5, .fit = {90, 56}});
    if (!words_.counts[0]) return;
    const TrainInstallData own = hub().railway.depot.GetTrainInstallDataByTrainTypeID(offer.train);
    auto counted = words_.counts.begin();
    Vec2 at{-118, 26};
    for (const int kind : {PART_CLASS_HEAD, PART_CLASS_BODY, PART_CLASS_ENGINE, PART_CLASS_BLUEPRINTS}) {
        const int count = own.slots[kind].num;
        line(at, (*counted++)(count), 70, {.size = 16, .color = count ? kGreen : kInk});
        at = at.x < -60 ? Vec2{-44, at.y} : Vec2{-118, at.y - 24};
    }
}
