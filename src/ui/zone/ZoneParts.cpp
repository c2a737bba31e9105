#include "ui/zone/ZoneParts.h"

#include "scenes/SceneTrain.h"
#include "staticdata/StaticMgr.h"
#include "ui/zone/NaCargoIcon.h"
#include "widgets/Icons.h"
#include "widgets/TrainPopup.h"

namespace {

class ZoneCardCell : public BoardCell<ZoneCard> {
 public:
    ZoneCardCell(Popup* buildingSheet, Popup* trainSheet)
        : buildingSheet_(buildingSheet), trainSheet_(trainSheet) {}

    void show(int, const ZoneCard* card) override {
        if (!card) return picture({}, kGround)->setOpacity(110);
        button({}, make<MyButton>(kGround, kGround, "", [this, card] { showSheet(*card); }), 0);
        showPicture(*card);
        const Text look{.size = 16};
        line({-78, 76}, card->topLeft, 100, look);
        line({78, 76}, card->topRight, 100, {.size = 16, .align = Align::Right});
        label({0, -32}, card->name, {.size = 17, .fit = 164});
        float x = card->buttons.size() > 1 ? -43 : 0;
        for (const auto& [look, text, action] : card->buttons)
            button({std::exchange(x, 43), -68}, look, text, action, {.scale = 0.7f})
                ->setEnabled(bool(action));
    }

 private:
    static constexpr const char* kGround = "na_item_bg.png";

    void showPicture(const ZoneCard& card) {
        const Vec2 at{0, 24};
        const Size box{110, 88};
        const auto put = [this](Sprite* sprite) { sprite ? add(sprite, 5) : void(); };
        if (card.building) {
            put(Func::newNaBuildingImg(card.building, at, box));
            const int quality = orEmpty(StaticMgr::GetStaticZoneBuildShowBean(card.building)).quality;
            put(Func::newNaBuildingQualityImg(quality, {-60, 66}, {}));
        } else if (card.equipSlot) {
            put(Func::newNaEquipImg(card.equipSlot, at, box));
        } else if (StaticMgr::GetTrain(card.train)) {
            Board::put(SceneTrain::icon(card.train, {160, 75}), {0, -8}, 5);
        } else if (!card.picture.empty()) {
            put(Func::newIcon(card.picture, at, {64, 64}));
        }
    }

    void showSheet(const ZoneCard& card) {
        if (card.building) {
            Func::createBuildInfoPop(buildingSheet_, card.building);
            buildingSheet_->showBeside(this);
        } else if (const StaticTrainBean* train = StaticMgr::GetTrain(card.train); train && trainSheet_) {
            Func::createTranInfoPop(trainSheet_, train);
            trainSheet_->showBeside(this);
        }
    }

    Popup *buildingSheet_, *trainSheet_;
};

}  // namespace

void barButton(Board& on, bool chosen, std::function<void()> action) {
    const std::string green = "companytask_green_bar.png", face = chosen ? green : "companytask_blue_bar.png";
    if (action) on.button({}, make<MyButton>(face, green, "", std::move(action)), 0);
    else on.picture({}, face, {.z = 0})->setOpacity(110);
}

void CargoSlotCell::show(int, const CargoSlot* slot) {
    if (!slot) return picture({}, "na_icon_bg.png")->setOpacity(110);
    button({}, "na_icon_bg.png", "", slot->action, {.z = 0});
    put(make<NaCargoIcon>(), {}, 2)
        ->initIcon(slot->cargo, orEmpty(StaticMgr::GetStaticNaCargoBean(slot->cargo)).name, slot->figure);
}

MyPageList<ZoneCard>* zoneCards(Board& on, int counterDigits, bool trainSheets) {
    Popup* building = on.put(make<Popup>("shuxing_build.png"), {}, 70);
    Popup* train = trainSheets ? on.put(make<Popup>("shuxing.png"), {}, 70) : nullptr;
    return on.pagedList(
        {480, 280}, 2, 4, {187, 194}, [=] { return make<ZoneCardCell>(building, train); },
        widePager(counterDigits));
}

Tabs* zoneCardTabs(Board& on, const std::vector<std::string>& names, std::function<void(int)> chosen) {
    std::vector<std::pair<Vec2, std::string>> faces;
    for (const std::string& name : names)
        faces.emplace_back(Vec2{156 + 98.f * static_cast<float>(faces.size()), 494}, name);
    return on.tabs(faces, std::move(chosen));
}
