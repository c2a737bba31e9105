// The player's zone cargo outside the trains, and what the server last said of the places that hold, make and
// ask for it. No push keeps these fresh: each dialog asks for its share when it opens.
#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "net/Messages.h"
#include "staticdata/FuncZoneCargo.h"

/// The tasks of the day, or of the week.
struct TradeTasks {
    int num = 0, most = 0;  // the counter falls with each award
    std::vector<CGZoneTradeTaskElement> tasks;

    const CGZoneTradeTaskElement* find(int taskId) const;
    /// Finished ones, then accepted, new and collected ones.
    std::vector<CGZoneTradeTaskElement> sortData() const;
    /// Whether one more may be accepted. Collected ones still count.
    bool checkAcceptNum() const;
};

struct ZoneCargoData {
    // --- The warehouses' stock
    std::map<int, int> stock;  // by cargo; never 0
    int getHaveNaCargoNum(int cargo) const;
    void onNaCargoChgOne(int cargo, int count);
    void onNaCargoChg(const std::vector<CGNaCargoListElement>& counts, bool clearFirst = false);
    int storedIn(int warehouse) const;  // of all its cargo together

    // --- Where trains are loaded
    std::optional<std::vector<CGNaCangKuCargoInfoListElement>> warehouses;
    std::map<int, CGNaStationCargoRes> offers;  // by station
    std::map<int, CGNaXkzListElement> permits;  // by station
    /// The new counts after a train has taken or left some.
    void chgZmqCargo(int cargo, int count);
    void chgStationCargo(int station, int cargo, int count);

    // --- Warehouses and factories
    struct Works {
        int level = 1, extra = 0;  // extra: capacity that landscapes add
        // Of a factory: today's output, and the warehouse that takes it
        int produced = 0, stored = 0, room = 0;
    };
    std::map<int, Works> works;                // by building
    const Works* worksOf(int building) const;  // null until the server has told
    void raised(int building);                 // by one level
    /// What a warehouse holds, or a factory makes in a day.
    int capacity(int building) const;
    /// How many of a product the stock and its factory's day allow.
    int mostToProduce(int product) const;
    void onProduceOk(int product, int amount, const std::vector<CGNaCargoListElement>& counts);

    // --- The bag: buildings that don't stand, and drawings of trains
    std::vector<CGZoneBuildUIElement> storedBuildings;
    std::vector<CGZoneDrawingUIElement> trainDrawings;

    // --- The trade centre
    int tradeLevel = 0;
    TradeTasks dayTasks, weekTasks;
    void acceptOrDrop(int taskId, int state);
    void onAwardSuccess(int taskId);
};

/// Scores of the sell match travel as doubles.
int64_t wholeScore(double score);
