/*
 * Works out what a train can pull and how much of its cargo a run uses up, in whole numbers with
 * shares in 1/10000. The load and the equipment set weight and rates, traction and drag give the
 * overload, and the overload with the event gives the cost.
 */
#include "staticdata/FuncZoneCargo.h"

#include <algorithm>

#include "foundation/Constants.h"
#include "staticdata/FuncFormulas.h"

namespace {
constexpr int64_t kWhole = 10000;
}

void ZoneHaul::load(int cargo, int units) {
    units_ += units;
    weight_ += int64_t{orEmpty(StaticMgr::GetStaticNaCargoBean(cargo)).weight} * units;
}

int ZoneHaul::room() const {
    return zoneCarriages_ *
           (Func::getPersionSit(&type_) + Func::getCargoSit(&type_) + static_cast<int>(moreRoom_));
}

int ZoneHaul::traction() const {
    // Dividing before the carriages multiply drops the fraction for each of them: traction 55 with
    // 1000 more gives 60, and 240 with 3 carriages.
    return static_cast<int>(type_.traction * (moreTraction_ + kWhole) / kWhole * (carriages_ + 1));
}

int ZoneHaul::drag(bool withCargo) const {
    // The cap keeps the carriages' part from going below 0; the last drag is not reduced.
    int64_t drag = (kWhole - std::min(lessDrag_, kWhole)) * type_.drag * zoneCarriages_ / kWhole + type_.drag;
    if (withCargo && lessWeight_ < kWhole) drag += weight_ - weight_ * lessWeight_ / kWhole;
    return static_cast<int>(drag);
}

int64_t ZoneHaul::overload(int64_t traction, int64_t drag) const {
    if (drag <= traction || traction == 0 || lessOverload_ >= kWhole) return 0;
    // Drag 150 on traction 100 is 5000 too much, and 4000 once equipment takes off 2000.
    return (drag - traction) * kWhole / traction * (kWhole - lessOverload_) / kWhole;
}

int64_t ZoneHaul::costShare(bool withCargo, const StaticNaEventBean* event) const {
    if (withCargo && units_ == 0) return 0;
    int64_t share = Func::getNaEventGoodsCostMut(event);
    if (type_.traction >= 1 && zoneCarriages_ != 0)
        share += overload(traction(), drag(withCargo)) + type_.cargoCostRate - lessCost_;
    // Equipment can save more than the run costs, so the sum may be negative here.
    return std::clamp<int64_t>(share, 0, kWhole);
}

int64_t ZoneHaul::cost(const StaticNaEventBean* event) const {
    // Rounds up: 10 units at a share of 1500 cost 2.
    return (units_ * costShare(true, event) + kWhole - 1) / kWhole;
}

int Func::getNaEventRunTimeMut(const StaticNaEventBean* event) {
    return event && event->id == NaEventID_RunTime_Add ? event->percent * 100 : 0;
}

int Func::getNaCapacity(int building, int level) {
    const bool factory =
        orEmpty(StaticMgr::GetStaticZoneBuildShowBean(building)).type == NaBuilding_Type_Factory;
    const int effect = factory ? NaBuildingEff_Landscape_Pruduce : NaBuildingEff_Landscape_CangKu;
    return orEmpty(StaticMgr::GetStaticNaBuildingLevelEffBean(building, level, effect)).value;
}
