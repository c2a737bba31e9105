// A small world in tables of its own, so that its numbers can be worked out by hand.
#pragma once

#include <map>

#include "base/Clock.h"
#include "data/Railway.h"

/// With more tables for those who need them. Cities 1, 2 and 3: from 1 to 2 it is 500, on to 3 another 600,
/// and from 1 straight to 3 it is 1044.
inline void loadSmallWorld(std::map<std::string, std::string> more = {}) {
    const auto train = [](int id, int passengers, int cargo) {  // range, speed, weight, power; comfort 5%
        return "[" + std::to_string(id) + R"(,"T","",1,1,500,900,1000,200,300,1300,660,0,200,)" +
               std::to_string(passengers) + "," + std::to_string(cargo) + R"(,"","")" +
               [] {
                   std::string zeros;
                   for (int i = 0; i < 26; ++i) zeros += ",0";
                   return zeros;
               }() +
               "]";
    };
    more.merge(std::map<std::string, std::string>{
        {"StaticTrain.js", "[" + train(1, 2, 1) + "," + train(2, 4, 4) + "]"},
        {"StaticTrainLevel.js", "[[1,1000,1000,1000,1000,0,0,0,0]]"},
        {"StaticStation.js",
         R"([[1,"A","","",1,0,0,100,"","",0,0,0],[2,"B","","",1,300,400,100,"","",0,0,0],)"
         R"([3,"C","","",1,300,1000,100,"","",0,0,0]])"},
        // Kind 1 is a passenger, 2 is cargo, 3 is a passenger who pays with tokens.
        {"StaticGoods.js", R"([[1,"P","",0,0,0,"",0,0],[2,"C","",0,1,0,"",0,0],[3,"G","",0,0,1,"",0,0]])"},
        {"StaticEvent.js", R"([[1,1,"","","",0,0],[2,2,"","","",0,0],[5,5,"","","",0,0]])"},
    });
    StaticMgr::setReader([files = std::move(more)](const std::string& path) {
        const auto file = files.find(path.substr(path.find('/') + 1));
        return file == files.end() ? "" : file->second;
    });
    StaticMgr::init();
    StaticMgr::ReInit();
    Clock::setManual(1'800'000'000'000);
}

inline void addStation(Railway& railway, int id) { railway.ActiveStation({.StationID = id, .Level = 1}); }

inline void addTrain(Railway& railway, int id, int type, int station, int inService = TRAIN_IN_SERVICE) {
    railway.NewTrainData({.InBagID = id}, {.TrainTypeID = type,
                                           .CaptainID = NetInvalidID,
                                           .SrcStationID = station,
                                           .TrainPower = 200,
                                           .InService = inService,
                                           .RangeLevel = 1,
                                           .SpeedLevel = 1,
                                           .WeightLevel = 1,
                                           .PowerLevel = 1});
}
