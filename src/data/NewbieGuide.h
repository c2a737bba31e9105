// Which light hints a new player gets after the forced guide, and where. Whoever draws them asks at every
// change of view, load and mission.
#pragma once

#include <functional>
#include <vector>

#include "data/Railway.h"

struct NewbieGuide {
    const Railway& railway;
    const CGPlayerInfoNotice& player;
    int panel;                          // the current view
    const CGMissionListElement* quest;  // the first normal mission in progress, or null

    /// What a hint says; scenes/HintMarker.cpp has the words, in this order.
    enum Text {
        FirstStation,
        Depart,
        LoadGoods,
        TargetDepart,
        Target,
        OtherStation,
        MapButton,
        StationOffer,
        BuyTrain
    };

    int CSGFirstEnterGame() const;  // a station with a train, or InvalidID
    bool CSGWillDepotTrain() const;
    struct Free {
        bool marker, cargo, passengers;  // the marker may stand without arrows
    };
    Free CSGLoadGoods() const;
    bool CSGTargetDepart() const;  // the route is drawn: the depart button bounces
    int CSGTargetStation() const;  // where goods aboard want to go, within reach if any do; or InvalidID
    bool CSGOtherStation() const;
    bool CSGWillBuyStation() const;
    bool CSGWillBuyTrain() const;
    /// Stations that the player can pay and reach, near one of his own. `distance` is that on the map, in
    /// points.
    std::vector<int> CSGBuyStation(const std::function<double(int a, int b)>& distance) const;

 private:
    bool check(int levelLimit, std::initializer_list<int> panels) const;
    bool questOpen(int mission) const;
};
