#include "server/Depot.h"

#include <algorithm>

#include "foundation/Func.h"
#include "server/ZoneCargo.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kLooks = 24;
/// In-bag ids start at 0, and 65535 and 32767 mean none.
template <class List>
int freeId(const List& list) {
    std::vector<bool> taken(NetInvalidID);
    int next = 0;
    for (const auto& item : list) {
        const int id = std::clamp(item.ItemElement.InBagID, 0, NetInvalidID - 1);
        taken[static_cast<size_t>(id)] = true;
        next = std::max(next, id + 1);
    }
    return next < NetInvalidID ? next : static_cast<int>(std::ranges::find(taken, false) - taken.begin());
}

CGItemListElement item(int bagType, int id, int number = 1) {
    return {.BagID = bagType, .InBagID = id, .ExpiredTm = NeverExpiredDt, .Number = number};
}

template <class T>
const T& any(const std::vector<T>& list) {
    return list[static_cast<size_t>(Func::RandRange(0, static_cast<int>(list.size()) - 1))];
}
}  // namespace

bool isOffered(const StaticTrainBean& train, int level) {
    constexpr int kOffered = 1000;
    return train.offered[std::clamp((level - 1) / 10, 0, 11)] == kOffered;
}

bool isWithinReach(const StaticTrainBean& train, int level) {
    constexpr int kAhead = 15;
    return train.firstLevel <= 2 * level + kAhead;
}

int trainsInService(Player& player) {
    return static_cast<int>(std::ranges::count_if(player.my<PlayerTrains>().List, [](const auto& train) {
        return train.ItmeTrain.InService == TRAIN_IN_SERVICE;
    }));
}

int checkLimit(Player& player, int bagType, int64_t more) {
    constexpr int64_t kMost = 5000;  // awards may go beyond it, up to the last id
    if (bagType == BagType_Train && std::ssize(player.my<PlayerTrains>().List) + more > kMost)
        return Error::garage_full;
    if (bagType == BagType_Capt && std::ssize(player.my<PlayerCaptains>().List) + more > kMost)
        return Error::captain_slots;
    return 0;
}

CGAddItemTrainNotice& addTrain(Player& player, int type, int station) {
    auto& trains = player.my<PlayerTrains>().List;
    const auto& stations = player.my<PlayerStations>().Stations.StationList;
    if (!station && !stations.empty()) station = stations.front().StationID;
    const StaticTrainBean* row = StaticMgr::GetTrain(type);
    const bool place = trainsInService(player) < player.info().TrainMaxNum;
    trains.push_back({.ItemElement = item(BagType_Train, freeId(trains)),
                      .ItmeTrain = {.TrainTypeID = type,
                                    .CaptainID = NetInvalidID,
                                    .ArriveTm = now(),
                                    .SrcStationID = station,
                                    .TrainPower = row ? row->power : 0,
                                    .InService = place ? TRAIN_IN_SERVICE : TRAIN_NOT_IN_SERVICE,
                                    .RangeLevel = 1,
                                    .SpeedLevel = 1,
                                    .WeightLevel = 1,
                                    .PowerLevel = 1}});
    if (player.hasLists) player.push(trains.back());
    return trains.back();
}

void addAwardedTrain(Player& player, int type, int extra) {
    const int group = extra % 100, carriages = extra / 100 % 100;
    if (std::ssize(player.my<PlayerTrains>().List) >= NetInvalidID)  // no id is left
        return addMaterial(player, type, trainsIn({.GroupNum = group, .CarriageNum = carriages}));
    const bool tell = std::exchange(player.hasLists, false);  // only once it is complete
    CGAddItemTrainNotice& train = addTrain(player, type);
    player.hasLists = tell;
    train.ItmeTrain.GroupNum = group;
    train.ItmeTrain.CarriageNum = carriages;
    train.ItmeTrain.NaCarriageNum = extra / 10'000;
    if (tell) player.push(train);
}

void addPart(Player& player, int type, int number) {
    auto& parts = player.my<PlayerParts>().List;
    auto part =
        std::ranges::find_if(parts, [&](const auto& part) { return part.ItemPart.PartTypeID == type; });
    if (part == parts.end()) {
        parts.push_back(
            {.ItemElement = item(BagType_Part, freeId(parts), 0), .ItemPart = {.PartTypeID = type}});
        part = parts.end() - 1;
    }
    const int sum = std::clamp(part->ItemPart.PartNumber + number, 0, NetInvalidID);
    part->ItemPart.PartNumber = part->ItemElement.Number = sum;
    if (player.hasLists && number > 0) player.push(*part);  // the client counts down by itself
    if (sum == 0) parts.erase(part);
}

void removeTrains(Player& player, const std::set<int>& ids) {
    std::erase_if(player.my<PlayerTrains>().List,
                  [&](const auto& train) { return ids.contains(train.ItemElement.InBagID); });
    std::erase_if(player.my<PlayerWorkshop>().Overloads,
                  [&](const auto& overload) { return ids.contains(overload.TrainID); });
}

int materials(Player& player, int type) {
    for (const auto& material : player.my<PlayerWorkshop>().Materials) {
        if (material.TrainTypeId == type) return material.Num;
    }
    return 0;
}

void addMaterial(Player& player, int type, int number) {
    auto& materials = player.my<PlayerWorkshop>().Materials;
    auto material = std::ranges::find(materials, type, &CGTrainMaterialListElement::TrainTypeId);
    if (material == materials.end())
        material = materials.insert(material, CGTrainMaterialListElement{.TrainTypeId = type});
    material->Num += number;
    if (player.hasLists) player.push(CGTrainMaterialNotice{.List = {*material}});
    if (material->Num <= 0) materials.erase(material);
}

int trainsIn(const CGItemListElementTrain& train) {
    return static_cast<int>(Func::trainsIn(train.GroupNum, train.CarriageNum));
}

void addCaptain(Player& player, int type) {
    static const std::vector<std::string> kFamilies = {"王", "李", "张", "刘", "陈",
                                                       "杨", "赵", "黄", "周", "吴"};
    static const std::vector<std::string> kNames = {"师傅", "大海", "小满", "铁生",
                                                    "长青", "远航", "春生", "向阳"};
    // Of three new captains one is better, and of six one is a master.
    const int luck = Func::RandRange(1, 6);
    if (!StaticMgr::GetCapTain(type)) type = luck == 6 ? 3 : luck > 3 ? 2 : 1;
    auto& captains = player.my<PlayerCaptains>().List;
    const auto& trains = StaticMgr::GetTrainVec()->m_vec;
    CGItemListElementCaptain captain{.CaptainTypeID = type,
                                     .Dream = any(trains)->id,
                                     .TrainID = NetInvalidID,
                                     .SendDt = NeverExpiredDt,
                                     .Looks = Func::RandRange(1, kLooks),
                                     .Name = any(kFamilies) + any(kNames)};
    // The dream is one that the player can fulfil soon.
    const auto& own = player.my<PlayerTrains>().List;
    if (!own.empty() && Func::RandRange(0, 1)) captain.Dream = any(own).ItmeTrain.TrainTypeID;
    std::vector<StaticCaptainSkillBean*> skills = StaticMgr::GetCaptainSkillVec()->m_vec;
    const StaticCaptainBean* row = StaticMgr::GetCapTain(type);
    for (int slot = 0; row && slot < row->slots && !skills.empty(); ++slot) {
        const auto skill = skills.begin() + Func::RandRange(0, static_cast<int>(skills.size()) - 1);
        const SkillSlot place = skillSlots(captain)[static_cast<size_t>(slot)];
        place.skill = (*skill)->id;
        place.level = 1;
        skills.erase(skill);
    }
    captains.push_back(
        {.ItemElement = item(BagType_Capt, freeId(captains)), .ItemCaptain = std::move(captain)});
    pushCaptain(player, captains.back());
}

void pushCaptain(Player& player, const CGAddItemCaptainNotice& captain) {
    if (!player.hasLists) return;
    player.push(CGItemListRes{.PacketType = BagType_Capt,
                              .ItemList = {captain.ItemElement},
                              .ItemListCaptain = {captain.ItemCaptain}});
}

bool isRunning(const CGAddItemTrainNotice& train) {
    return train.ItmeTrain.DestStationID != 0 || train.ItmeTrain.GjEndTm > now();
}

bool works(const CGAddItemCaptainNotice& captain, double now) {
    return captain.ItemCaptain.IsWork && captain.ItemCaptain.Workdt > now;
}

std::array<SkillSlot, 5> skillSlots(CGItemListElementCaptain& c) {
    return {{{c.Slot0, c.Levle0},
             {c.Slot1, c.Levle1},
             {c.Slot2, c.Levle2},
             {c.Slot3, c.Levle3},
             {c.Slot4, c.Levle4}}};
}

int skillPercent(CGAddItemCaptainNotice& captain, int skill) {
    for (const auto& [id, level] : skillSlots(captain.ItemCaptain)) {
        if (id != skill) continue;
        const auto* row = StaticMgr::GetCaptainSkillLevel(skill, level);
        return row ? row->effect / 100 : 0;
    }
    return 0;
}

int achievementLevel(Player& player, int trainType) {
    for (const CGAchieveListElement& known : player.my<PlayerAchievements>().List) {
        if (known.TrainTypeId == trainType) return known.Lv;
    }
    return 0;
}

int64_t achieved(Player& player, int effect, int type) {
    for (const auto& element : player.my<PlayerAchievements>().Effects.List) {
        if (element.EffId == effect && element.Type == type) return element.Value;
    }
    return 0;
}

int64_t achievedAlike(Player& player, int effect, const StaticTrainBean* type) {
    const int kind = type ? type->kind : 0, country = type ? type->country : 0;
    return achieved(player, effect, kind) + achieved(player, effect + kGroupEffects, country) +
           achieved(player, effect + kGroupEffects, 0);
}

TrainStats::TrainStats(Player& player, const CGAddItemTrainNotice& train, double now) {
    const CGItemListElementTrain& t = train.ItmeTrain;
    type = StaticMgr::GetTrain(t.TrainTypeID);
    const int kind = type ? type->kind : 0;
    CGAddItemCaptainNotice* captain = player.captainOfTrain(train.ItemElement.InBagID);
    if (captain && !works(*captain, now)) captain = nullptr;
    const auto percent = [&](int skill) { return captain ? skillPercent(*captain, skill) : 0; };
    const auto value = [&](Func::TrainValue what, int level, int effect, int captainPercent = 0) {
        return Func::GetTrainValue(type, what, level, captainPercent) + achieved(player, effect, kind);
    };
    range = static_cast<double>(
        value(Func::TrainValue::Range, t.RangeLevel, kEffectRange, percent(CaptainSkillIndex_Distance)));
    overload = haulOf(player, train).overload();
    range = Func::GetRangeWithOverload(range, overload);
    speed = value(Func::TrainValue::Speed, t.SpeedLevel, kEffectSpeed);
    weight = value(Func::TrainValue::Weight, t.WeightLevel, kEffectWeight);
    power = value(Func::TrainValue::Power, t.PowerLevel, kEffectPower, percent(CaptainSkillIndex_Power));

    const int64_t seats = achieved(player, kEffectSeats, kind);
    const int passengerCode = type ? type->seats : 0, cargoCode = type ? type->cargoPlaces : 0;
    const auto places = [&](int ofType, int64_t share) {
        return (ofType + static_cast<int>(share)) * (t.CarriageNum + 1);
    };
    passengers = places(Func::getPersionSit(type), Func::GetPersionSitShare(seats, passengerCode, cargoCode));
    cargo = places(Func::getCargoSit(type), Func::GetCargoSitShare(seats, passengerCode, cargoCode));
    placesOfType = Func::getPersionSit(type) + Func::getCargoSit(type) + static_cast<int>(seats);
    comfort = static_cast<int>((type ? type->comfort : 0) + achievedAlike(player, kEffectComfort, type));
    sameCityPercent = percent(CaptainSkillIndex_SameCity);
    timePercent = percent(CaptainSkillIndex_RunTime);
}

void charge(Player& player, CGAddItemTrainNotice& train, double now) {
    CGItemListElementTrain& t = train.ItmeTrain;
    if (isRunning(train) || now < t.ArriveTm + kChargeMs) return;
    const auto units = static_cast<int64_t>((now - t.ArriveTm) / kChargeMs);
    t.ArriveTm += static_cast<double>(units) * kChargeMs;
    const int full = static_cast<int>(TrainStats(player, train, now).power), old = t.TrainPower;
    if (old >= full) return;
    t.TrainPower = static_cast<int>(std::min<int64_t>(old + units, full));
    if (player.hasLists) {
        player.push(CGPowerChangeNotice{
            .TrainID = train.ItemElement.InBagID, .PowerChange = t.TrainPower - old, .Power = t.TrainPower});
    }
}
