// What the zone's cargo and equipment do to a train, and what warehouses and factories can take.
#pragma once

#include <cstdint>
#include <map>

#include "staticdata/StaticMgr.h"

inline constexpr int ZiMaoQu_StationID = 138;  // where the zone's warehouses stand
inline constexpr int kEquipSlots = 3;

enum {
    NA_TASK_Trade_STATE_New = 1,
    NA_TASK_Trade_STATE_RECEIVE,
    NA_TASK_Trade_STATE_FINISH,
    NA_TASK_Trade_STATE_AWARD
};

/// A train as a hauler. Rates and shares are in 1/10000.
class ZoneHaul {
 public:
    ZoneHaul(const StaticTrainBean& type, int carriages, int zoneCarriages)
        : type_(type), carriages_(carriages), zoneCarriages_(zoneCarriages) {}
    void load(int cargo, int units);
    /// A piece of equipment. Each of its two effects acts only on trains for its kind of cargo.
    void fit(const auto& piece) {
        if (piece.Eid < 1 || piece.Eid > kEquipSlots) return;
        int64_t* const effects[][2] = {
            {&lessWeight_, &moreTraction_}, {&lessOverload_, &lessCost_}, {&lessDrag_, &moreRoom_}};
        *effects[piece.Eid - 1][0] = piece.Ctype1 == type_.cargoType ? piece.Value1 : 0;
        *effects[piece.Eid - 1][1] = piece.Ctype2 == type_.cargoType ? piece.Value2 : 0;
    }

    int units() const { return units_; }
    int room() const;  // for units, when empty
    int traction() const;
    int drag(bool withCargo) const;
    /// By as much the range is shorter, and a run longer.
    int64_t overload(int64_t traction, int64_t drag) const;
    int64_t overload() const { return overload(traction(), drag(true)); }
    /// The share of its cargo that a run uses up, and that in units. `event`: of the station where it begins.
    int64_t costShare(bool withCargo, const StaticNaEventBean* event) const;
    int64_t cost(const StaticNaEventBean* event) const;

 private:
    const StaticTrainBean& type_;
    int carriages_, zoneCarriages_, units_ = 0;
    int64_t weight_ = 0;
    int64_t lessWeight_ = 0, moreTraction_ = 0, lessOverload_ = 0, lessCost_ = 0, lessDrag_ = 0,
            moreRoom_ = 0;
};

namespace Func {

/// What an event adds to the time of a run, in 1/10000.
int getNaEventRunTimeMut(const StaticNaEventBean* event);
/// What a warehouse holds, or a factory makes in a day, without the landscapes' help.
int getNaCapacity(int building, int level);

}  // namespace Func
