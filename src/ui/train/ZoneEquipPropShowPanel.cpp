#include "ui/train/ZoneEquipPropShowPanel.h"

#include "text/GamePlayer.h"
#include "text/ZoneEquipPropShowPanel.h"
#include "ui/train/TrainZonePage.h"

namespace text = texts::ZoneEquipPropShowPanel;

void ZoneEquipPropShowPanel::open(const PanelArgs& args) {
    if (const auto* equip = args.as<CGTrainEquipListElement>()) equip_ = static_cast<int64_t>(equip->Gid);
    OnShow();
}

void ZoneEquipPropShowPanel::refresh() {
    const auto found = hub().railway.equips.find(equip_);
    if (found == hub().railway.equips.end()) return close();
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
    ui::ask(text::askUpgrade(), [id = equip_] {
        g_pGamePlayer->ask(CGNaEquipLvUpReq{.Gid = static_cast<double>(id)},
                           [id](const CGNaEquipLvUpRes& reply) {
                               auto& equips = g_pGamePlayer->railway.equips;
                               const auto equip = equips.find(id);
                               if (equip == equips.end()) return;
                               equip->second.Lv = reply.Lv;
                               equip->second.Value1 = reply.Value1;
                               equip->second.Value2 = reply.Value2;
                               g_pGamePlayer->changes.report(Change::Zone);
                               ui::notice(texts::GamePlayer::upgraded());
                           });
    });
}
