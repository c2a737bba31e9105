#include "ui/train/ZoneEquipPropShowPanel.h"

#include "ui/train/TrainZonePage.h"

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
            (cost->i(1) ? crystals : material) = text(cost->i(1) ? 2 : 1, cost->i(2));
    const auto effects = equipEffects(equip);
    write(text(0, equip.Lv), {effects[0], effects[1], "", material, crystals});
    button_->setEnabled(costs);
}

void ZoneEquipPropShowPanel::act() {
    ui::ask(text(4), [id = equip_] {
        g_pGamePlayer->ask(CGNaEquipLvUpReq{.Gid = static_cast<double>(id)},
                           [id](const CGNaEquipLvUpRes& reply) {
                               auto& equips = g_pGamePlayer->railway.equips;
                               const auto equip = equips.find(id);
                               if (equip == equips.end()) return;
                               equip->second.Lv = reply.Lv;
                               equip->second.Value1 = reply.Value1;
                               equip->second.Value2 = reply.Value2;
                               g_pGamePlayer->changes.report(Change::Zone);
                               ui::notice(lang("GamePlayer", 164));
                           });
    });
}
