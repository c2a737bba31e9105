// Captains as cards: who waits for work, and who has it.
#pragma once

#include <functional>

#include "foundation/Constants.h"
#include "staticdata/StaticMgr.h"
#include "widgets/MyPageList.h"

/// What a captain of a kind is paid each day.
int64_t captainWage(const StaticCaptainBean* kind);
void askForCaptainPlace();

/// For a captain's id.
Cell<int>* freeCaptainCell();

struct WorkPlace {
    enum Kind { Captain, Free, New } kind;
    int captain = InvalidID;
};
/// With `choose` a captain is only chosen, by his whole card.
Cell<WorkPlace>* workPlaceCell(std::function<void(int captain)> choose);
