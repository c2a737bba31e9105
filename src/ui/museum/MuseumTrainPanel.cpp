#include "ui/museum/MuseumTrainPanel.h"

#include "panel/MuseumAwardPanel.h"
#include "panel/MuseumTrainSetPanel.h"
#include "scenes/SceneTrain.h"
#include "text/MuseumTrainCellRenderer.h"
#include "text/MuseumTrainPanel.h"
#include "ui/museum/MuseumSlots.h"
#include "ui/train/DepotCard.h"
#include "ui/train/OptionsPanel.h"

namespace {

constexpr int kStars = 5;

namespace text = texts::MuseumTrainCellRenderer;

struct SlotCell : BoardCell<MuseumSlot> {
    void show(int, const MuseumSlot* slot) override {
        depotCard(*this, {}, "");
        if (!slot) return;
        const StaticTrainBean* type = StaticMgr::GetTrain(slot->trainType);
        put(SceneTrain::icon(slot->trainType, {230, 72}), {0, -13}, 5);
        line({-126, -41}, type ? type->name : "", 165, {.size = 17, .font = FN_HAIBAO});
        line({-126, -58}, fmt("%d/%d", slot->trains, slot->wanted), 118, {.size = 16, .font = FN_HAIBAO});
        if (slot->state == MuseumSlot::Openable || slot->state == MuseumSlot::Locked)
            picture({0, 20}, "museum_train_lock.png", {.z = 8});
        if (slot->state == MuseumSlot::Openable)
            button({86, -50}, "a_goumai", text::openStand(), [id = slot->id] { askHowToPay(id); },
                   {.size = 18});
        if (slot->state == MuseumSlot::Filling)
            button({86, -50}, "sold", text::exhibit(),
                   [id = slot->id] { ui::askGuarded(text::askExhibit(), [id] { hub().ReqMuseumPut(id); }); },
                   {.size = 18});
    }

    static void askHowToPay(int slot) {
        const auto pay = [slot](int money) { return [=] { hub().ReqMuseumOpen(slot, money); }; };
        const Func::MuseumPrice price = Func::GetMuseumSlotPrice(slot);
        ui::box().YesOrNo(text::askOpenStand(price.gold, price.tokens), pay(0), pay(1),
                          {.yes = text::gold(), .no = text::tokens(), .closeIsNo = false});
    }
};

}  // namespace

void MuseumTrainPanel::build() {
    namespace text = texts::MuseumTrainPanel;
    name_ = frame(text::title(), {.at = {480, 320}, .innerAt = {480, 270}, .innerSize = {584, 358}});
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> pages;
    static constexpr Phrase<> kTabs[] = {text::star1, text::star2, text::star3, text::star4, text::star5};
    for (int star = 0; star < kStars; ++star) {
        faces.push_back({{255 + 94.0f * star, 470}, kTabs[star]()});
        pages.push_back(page(10));
        lists_.push_back(pages.back().pagedList({482, 293}, 2, 2, {268, 147}, [] { return make<SlotCell>(); },
                                                {.previous = {181, 291.5f},
                                                 .next = {780, 291.5f},
                                                 .counter = {480, 128},
                                                 .drawEmptyCells = true}));
    }
    stars_ = tabs(faces, [this](int) { refresh(); });
    stars_->setPages(pages);
    button({722, 60}, Look::Blue, text::awards(),
           [this] { panel::MuseumAwardPanel::open({.room = given().room}); });
    button({480, 58.5f}, "trainshopcard_garage_btn.png", text::options(),
           [this] {
               panel::MuseumTrainSetPanel::open(
                   {.on = {hideDone_}, .changed = weakly(this, [this](const std::vector<bool>& on) {
                                           hideDone_ = on[0];
                                           refresh();
                                           lists_[stars_->current()]->GotoPage(1);
                                       })});
           },
           {.size = 16, .scale = 0.95f});
    refreshOn({Change::Museum});
}

void MuseumTrainPanel::refresh() {
    for (const auto* room : *StaticMgr::GetMuseumClient())
        if (room->id == given().room) name_->SetString(room->name);
    const int star = stars_->current();
    lists_[star]->SetDataCurPage(museumSlots(hub().museum, given().room, star + 1, !hideDone_));
}
