/*
 * Combines the player's trains, captains and stations with the table formulas. The flight time is
 * the base: the arrival time and the power used are both derived from it, so a change to it
 * reaches them too. The questions about captains build on one another, from who may be given a
 * route to who can send a train now.
 */
#include "data/FuncRailway.h"

#include "foundation/Func.h"

int64_t Func::GetFlyTime(const Railway& railway, const TrainData& train, int64_t distance) {
    // The train's own surcharge and that of an event at its station of departure are added first,
    // and the formula gets the sum.
    const int64_t overload = train.getChaoZhongMutAll(railway) +
                             getNaEventRunTimeMut(railway.getNaEvent(train.train.SrcStationID));
    return GetFlyTime(distance, static_cast<int64_t>(train.GetTrainSpeed(railway)),
                      getCapMutByTrainID(railway, train.id(), CaptainSkillIndex_RunTime), overload);
}

int64_t Func::GetFlyTime(const Railway& railway, const TrainData& train) {
    return GetFlyTime(railway, train, train.GetTotalMil());
}

int64_t Func::GetArrivalTime(const Railway& railway, const TrainData& train) {
    return GetServerTm() + GetFlyTime(railway, train);
}

int Func::GetPowerUse(const Railway& railway, const TrainData& train) {
    return GetPowerUseByTm(GetFlyTime(railway, train));
}

int Func::GetTrainAccToken(const TrainData& train) {
    const auto& t = train.train;
    return GetTrainAccToken(t.GroupNum, t.CarriageNum, train.GetTotalMil(), static_cast<int64_t>(t.DepartTm),
                            static_cast<int64_t>(t.ArriveTm), GetServerTm());
}

bool Func::isWithinReach(const Railway& railway, int station) {
    std::vector<TrainReach> trains;
    for (const TrainData& train : railway.trains()) {
        const auto& t = train.train;
        // A train with a destination counts from there, not from where it left; 0 means that it
        // has none.
        trains.push_back({t.DestStationID ? t.DestStationID : t.SrcStationID, train.GetTrainRange(railway)});
    }
    // The player's own stations are passed along with the trains, and one station served is
    // enough.
    return !GetStationsServed(station, railway.stations().ids(), trains).empty();
}

int Func::getCapMutByTrainID(const Railway& railway, int train, int skill) {
    const CaptainData* captain = railway.GetCaptainDataByTrainID(train);
    // IsWork alone is not enough: the time in Workdt must still lie ahead, or the bonus is 0.
    const bool works =
        captain && captain->captain.IsWork && captain->captain.Workdt > static_cast<double>(GetServerTm());
    return works ? captain->getMut(skill) : 0;
}

bool Func::IsDream(const Railway& railway, int captain) {
    const CaptainData* data = railway.getCaptainDataByCapID(captain);
    // An unknown captain, or one whose train is not found, gives null here and so false below.
    const TrainData* train = data ? railway.GetTrainDataByID(data->captain.TrainID) : nullptr;
    return train && train->train.TrainTypeID == data->captain.Dream;
}

bool Func::CanCaptainSetWp(const Railway& railway, int captain) {
    const CaptainData* data = railway.getCaptainDataByCapID(captain);
    // Either the right train or the skill will do. Workdt is not looked at here, so the two
    // functions below test it themselves.
    return data && data->captain.IsWork &&
           (IsDream(railway, captain) || data->hasSkill(CaptainSkill_AutoSend));
}

bool Func::CanCaptainAutoSend(const Railway& railway, int captain) {
    if (!CanCaptainSetWp(railway, captain)) return false;
    // Not null, since the check above fails for an unknown captain.
    const CaptainData& data = *railway.getCaptainDataByCapID(captain);
    // A route of fewer than two stations leads nowhere, so it does not count.
    return data.wayStations.size() >= 2 && data.captain.Workdt >= static_cast<double>(GetServerTm());
}

bool Func::CanTrainAutoStart(const Railway& railway, int train) {
    const CaptainData* captain = railway.GetCaptainDataByTrainID(train);
    return captain && CanCaptainSetWp(railway, captain->id()) &&
           captain->captain.Workdt > static_cast<double>(GetServerTm());
}
