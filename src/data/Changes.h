// The news of the player's data: what changed, never to whom it matters. Whoever shows it listens and
// redraws.
#pragma once

#include <functional>
#include <list>

#include "engine/Object.h"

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
        Zone,  // zone events, drawings, equipment
        Missions,
        Market,
        Alliance,
        Awards,
        Welfare,   // cards, daily sign-in, recharges
        Toplists,  // the weekly rankings
        Chat,      // id: channel
        DailyCity,
        FightGroup,
        Lottery,
        Orders,
        Guide,  // a step of the guide is to be shown, or is over
    };
    What what;
    int id = -1;
    bool operator==(const Change&) const = default;
};

class Changes {
 public:
    using Listener = std::function<void(const Change&)>;

    /// Ends with its owner. Safe to call from within a listener.
    void listen(const Tracked* owner, Listener listener) {
        listeners_.push_back({owner, std::move(listener)});
    }

    void report(Change::What what, int id = -1) {
        ++depth_;
        for (const Entry& entry : listeners_)
            if (entry.owner) entry.listener({what, id});
        if (--depth_ == 0) listeners_.remove_if([](const Entry& entry) { return !entry.owner; });
    }

 private:
    struct Entry {
        Weak<const Tracked> owner;
        Listener listener;
    };
    std::list<Entry> listeners_;  // a listener may add another while the list is walked
    int depth_ = 0;
};
