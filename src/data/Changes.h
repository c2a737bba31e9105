// The news of the player's data: what changed, never to whom it matters. Whoever shows it listens and
// redraws.
#pragma once

#include "data/Listeners.h"

struct Change {
    enum What {
        Player,    // name, limits, marks: the player's own record
        Money,     // gold, tokens, gems, crystals, ...
        Level,     // level and experience
        Trains,    // which trains there are
        Train,     // one train: id
        Stations,  // which stations are open
        Station,   // one station, its trains or its events: id
        Goods,     // what waits at a station or is aboard there: id
        Captains,
        Parts,
        Achieve,  // achievements and their effects
        Museum,
        Selection,  // current train, station or destination
        Provinces,
        Zone,       // zone events, drawings, equipment
        ZoneCargo,  // stock, permits, warehouses, factories, bag, trade tasks
        Missions,
        Market,
        Alliance,
        StationFight,  // what is known of it is out of date: ask again
        Awards,
        Welfare,   // cards, daily sign-in, recharges
        Toplists,  // the weekly rankings
        Ladder,
        Chat,  // id: channel
        DailyCity,
        FightGroup,
        TaskEvent,
        Lottery,
        Orders,
        Guide,  // a step of the guide is to be shown, or is over
    };
    What what;
    int id = -1;
    bool operator==(const Change&) const = default;
};

class Changes : public Listeners<Change> {
 public:
    void report(Change::What what, int id = -1) { tell({what, id}); }
};
