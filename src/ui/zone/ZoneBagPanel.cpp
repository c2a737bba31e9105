#include "ui/zone/ZoneBagPanel.h"

#include "panel/InputNumPanel.h"
#include "panel/ZoneEquipPropShowPanel.h"
#include "staticdata/FuncNames.h"
#include "text/ZoneBagCell.h"
#include "text/ZoneBagPanel.h"

namespace text = texts::ZoneBagPanel;
namespace word = texts::ZoneBagCell;

namespace {

enum Tab { Buildings, BuildingDrawings, Equipment, TrainDrawings };

ZoneCard buildingCard(int building, std::string figure) {
    return {.building = building,
            .name = orEmpty(StaticMgr::GetStaticZoneBuildShowBean(building)).name,
            .topRight = std::move(figure)};
}
std::string level(int level) { return fmt("LV.%d", level); }
std::string amount(int count) { return fmt("%s×%d", word::amount(), count); }
ZoneCard::Button sellButton(int purpose, int what, int most) {
    return {Look::Recharge, word::sellDrawing(),
            [=] { panel::InputNumPanel::open({.purpose = purpose, .id = what, .most = most}); }};
}

std::vector<ZoneCard> buildings() {
    std::vector<ZoneCard> cards;
    for (const CGZoneBuildUIElement& stored : hub().zoneCargo.storedBuildings) {
        const auto id = static_cast<int64_t>(stored.DataId);
        const bool landscape = stored.Landscape == 1;
        cards.emplace_back(buildingCard(stored.Bid, level(stored.Lv))).buttons = {
            {Look::Recharge, word::demolish(),
             [=] { ui::ask(word::askDemolish(), [=] { hub().reqNaBuildUIDel(id, landscape); }); }},
            {Look::Blue, word::place(), [=, building = stored.Bid] {
                 if (auto* zone = views().GetZoneScene()) zone->onUIBuild(id, building, landscape);
             }}};
    }
    return cards;
}

std::vector<ZoneCard> buildingDrawings() {
    std::vector<ZoneCard> cards;
    for (const auto& [building, count] : hub().zone.getNabuildingDrawingMap()) {
        cards.emplace_back(buildingCard(building, amount(count))).buttons = {
            sellButton(InputNum_Type_SellBuildingDrawing, building, count),
            {Look::Blue, word::build(), [id = building] { hub().reqNaBuildDrawingCheck(id); }}};
    }
    return cards;
}

std::vector<ZoneCard> trainDrawings() {
    std::vector<ZoneCard> cards;
    for (const auto& [train, count] : hub().zoneCargo.trainDrawings) {
        if (count < 1) continue;
        cards.push_back({.train = train,
                         .name = orEmpty(StaticMgr::GetTrain(train)).name,
                         .topRight = amount(count),
                         .buttons = {sellButton(InputNum_Type_SellTrainDrawing, train, count)}});
    }
    return cards;
}

}  // namespace

void ZoneBagPanel::build() {
    largeFrame(text::title());
    tabs_ = zoneCardTabs(
        *this,
        {text::tabBuildings(), text::tabBuildingDrawings(), text::tabEquipment(), text::tabTrainDrawings()},
        [this](int) {
            list_->Clear();
            refresh();
        });
    list_ = zoneCards(*this, 3, false);
    material_ = line({110, 66}, "", 300, {});
    refreshOn({Change::Zone, Change::ZoneCargo, Change::Money, Change::Player});
}

void ZoneBagPanel::refresh() {
    tabs_->setVisible(given().slot < 1);
    const int tab = given().slot < 1 ? tabs_->current() : Equipment;
    material_->SetString(tab == Equipment ? text::material(hub().info.EquipMaterial) : "");
    list_->SetDataCurPage(tab == Buildings          ? buildings()
                          : tab == BuildingDrawings ? buildingDrawings()
                          : tab == Equipment        ? equipment()
                                                    : trainDrawings());
}

std::vector<ZoneCard> ZoneBagPanel::equipment() {
    std::vector<ZoneCard> cards;
    for (const auto& [gid, piece] : hub().railway.equips) {
        const bool fitted = hub().railway.isFitted(piece);
        if (given().slot > 0 && (piece.Eid != given().slot || fitted)) continue;
        ZoneCard& card = cards.emplace_back(ZoneCard{.equipSlot = piece.Eid,
                                                     .name = Func::getEquipName(piece.Eid),
                                                     .topLeft = fitted ? word::fitted() : "",
                                                     .topRight = level(piece.Lv)});
        if (given().slot > 0) {
            card.buttons.push_back({Look::Blue, word::fit(), [this, id = gid] {
                                        hub().reqNaEquipOnTrain(id, given().train);
                                        close();
                                    }});
        } else if (!fitted) {
            card.buttons.push_back({Look::Recharge, word::sellEquip(), [id = gid] {
                                        ui::ask(word::askSellEquip(), [id] { hub().reqNaEquipSell(id); });
                                    }});
        }
        card.buttons.push_back({Look::Yellow, word::details(),
                                [id = gid] { panel::ZoneEquipPropShowPanel::open({.piece = id}); }});
    }
    return cards;
}
