#include "ui/train/ZoneEquipPropShowPanel.h"

#include "text/ZoneEquipPropShowPanel.h"
#include "ui/train/TrainZonePage.h"

namespace text = texts::ZoneEquipPropShowPanel;

void ZoneEquipPropShowPanel::refresh() {
    const auto found = hub().railway.equips.find(given().piece);
    if (found == hub().railway.equips.end()) return gone();
    const CGTrainEquipListElement& equip = found->second;
    std::string material, crystals;
    const auto* costs = StaticMgr::GetNaEquipLvupCostVec(equip.Lv + 1);
    if (costs)
        for (const auto* cost : *costs)
            (cost->kind ? crystals : material) =
                (cost->kind ? text::needsGreenCrystals : text::needsMaterial)(cost->amount);
    const auto effects = equipEffects(equip);
    write(text::level(equip.Lv), {effects[0], effects[1], "", material, crystals});
    button_->setEnabled(costs);
}

void ZoneEquipPropShowPanel::act() {
    ui::ask(text::askUpgrade(), [id = given().piece] { hub().reqNaEquipLvUp(id); });
}
