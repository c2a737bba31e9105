/*
 * Looks up in the static tables what a station or event holds only by id.
 */
#include "data/StationData.h"

#include "staticdata/FuncFormulas.h"

int EventData::eventClass() const {
    const StaticEventBean* row = StaticMgr::GetEvent(en.EventTypeID);
    // An event type without a row counts as unknown.
    return row ? row->eventClass : EVENT_CLASS_UNKNOWN;
}

int StationData::GetMaxTransit() const { return Func::GetMaxTransit(station.StationID, station.Level); }
