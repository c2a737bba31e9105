// Where the player stands in a room of the museum. Its slots are numbered by room, star and position, and are
// opened and filled in their order.
#pragma once

#include <map>
#include <vector>

#include "net/Messages.h"
#include "staticdata/StaticMgr.h"

struct MuseumSlot {
    enum State { Done, Filling, Openable, Locked } state;
    int id, trainType, trains, wanted;
};

/// The slots of one star; `progress` holds the slot of each room that was opened last.
std::vector<MuseumSlot> museumSlots(const std::map<int, CGMuseumListElement>& progress, int room, int star,
                                    bool withDone);
