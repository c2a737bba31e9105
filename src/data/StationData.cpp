#include "data/StationData.h"

#include <cmath>

int EventData::eventClass() const {
    const StaticEventBean* row = StaticMgr::GetEvent(en.EventTypeID);
    return row ? row->i(1) : EVENT_CLASS_UNKNOWN;
}

int StationData::GetMaxTransit() const {
    const StaticStationBean* row = GetSs();
    const float base = row ? static_cast<float>(row->i(7)) / 100.0f : 0;
    return static_cast<int>(std::floor(base * static_cast<float>((station.Level - 1) * 2 + 1)));
}
