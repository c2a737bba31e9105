#include "ui/zone/WorksLvUpPanel.h"

#include "staticdata/FuncZoneCargo.h"
#include "text/NaFactoryLvUpPanel.h"

namespace {
int prosperityNeeded(int building, int level) {
    if (const auto* needs = StaticMgr::GetStaticNaBuildingLevelNeedBeanVec(building, level))
        for (const StaticNaBuildingLevelNeedBean* need : *needs)
            if (need->kind == 0) return need->amount;
    return 0;
}
}  // namespace

std::optional<int> WorksLvUpPanel::levelToRaise(int building, const std::string& atHighest) {
    const ZoneCargoData::Works* works = hub().zoneCargo.worksOf(building);
    if (!works) return {};
    if (StaticMgr::GetStaticNaBuildingLevelCostBeanVec(0, works->level + 1)) return works->level;
    ui::tell(atHighest);
    return {};
}

void WorksLvUpPanel::open(int building, int level) {
    building_ = building;
    level_ = level;
    OnShow();
}

WorksLvUpPanel::Words WorksLvUpPanel::words() const {
    return words(Func::getNaCapacity(building_, level_), prosperityNeeded(building_, level_), level_);
}

void WorksLvUpPanel::build() {
    buildSheet(words().upgrade, [this] {
        ui::ask(words().askUpgrade, weakly(this, [this] {
                    hub().reqNaBuildingLvUp(building_);
                    close();
                }));
    });
    refreshOn({Change::Zone, Change::ZoneCargo});
}

void WorksLvUpPanel::refresh() {
    const Words said = words();
    Sheet sheet{building_,
                {said.levels, said.capacity, said.needsProsperity},
                texts::NaFactoryLvUpPanel::needs(),
                {}};
    if (const auto* costs = StaticMgr::GetStaticNaBuildingLevelCostBeanVec(0, level_ + 1)) {
        for (const StaticNaBuildingLevelCostBean* cost : *costs) {
            const int have = cost->kind == NaNeed_Drawings ? hub().zone.getNaBuildingDrawingNum(building_)
                                                           : hub().zoneCargo.getHaveNaCargoNum(cost->cargo);
            sheet.costs.push_back(
                {.Cid = cost->cargo, .Type = cost->kind, .Curr = have, .Need = cost->amount});
        }
    }
    showSheet(sheet);
}
