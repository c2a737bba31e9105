// The id of a Change::Alliance by which the hub says that what it knows of the station fight is out of date.
// The fight's tab asks again, if it is the chosen one.
#pragma once

inline constexpr int kStationFightOutdated = 1;
