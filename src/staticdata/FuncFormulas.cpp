#include "staticdata/FuncFormulas.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "foundation/Amounts.h"
#include "foundation/Constants.h"
#include "staticdata/StaticMgr.h"

namespace {

constexpr int64_t kNeverArrives = 365 * ONE_DAY;  // a train without speed

int64_t priceBase(int stationId) {
    const auto* station = StaticMgr::GetStation(stationId);
    if (!station) return 0;
    // The server computes in floats, too.
    const auto price =
        static_cast<int64_t>(std::floor(static_cast<float>(station->population) / 50 * 5000 + 1000));
    return price * (station->size > 2 ? 3 : 1) * (station->foreign > 0 ? 6 : 1);
}

double levelCurve(int level) { return std::pow(std::max(level, 0), 1.02); }

int units(int code) { return code % 100; }
int places(int code) { return code / 100 + units(code); }

// A train has the base of each value, and a level its factor.
template <class Row>
int valueOf(const Row& row, Func::TrainValue value) {
    return std::array{row.range, row.speed, row.weight, row.power}[static_cast<size_t>(value)];
}

BigNum whole(BigNum value) {
    value.toBigInt();
    return value;
}

double sameCityFactor(int captainPercent, int evolution, int comfort) {
    return captainPercent / 100.0 + 1.25 + Func::getJinHuaMut(evolution) + comfort / 10000.0;
}

}  // namespace

double Func::GetStationDistanceByID(int a, int b) {
    const auto *from = StaticMgr::GetStation(a), *to = StaticMgr::GetStation(b);
    return from && to ? GetStationDistanceByBean(*from, *to) : 0;
}

double Func::GetStationDistanceByBean(const StaticStationBean& a, const StaticStationBean& b) {
    const double x = int64_t{a.x} - b.x, y = int64_t{a.y} - b.y;
    return std::floor(std::sqrt(x * x + y * y));
}

double Func::GetWayToProvince(int station, int province) {
    double least = 1e9;
    for (const StaticStationBean* city : StaticMgr::GetStationVec()->m_vec)
        if (city->province == province) least = std::min(least, GetStationDistanceByID(station, city->id));
    return least;
}

std::vector<int> Func::GetStationsServed(int from, const std::vector<int>& stations,
                                         const std::vector<TrainReach>& trains) {
    struct Stop {
        int station;
        double range;  // that it takes to get there
    };
    std::vector<Stop> stops = {{from, 0}};
    for (const int station : stations)
        if (station != from) stops.push_back({station, GetStationDistanceByID(from, station)});
    for (auto next = stops.begin(); next != stops.end(); ++next) {
        std::iter_swap(next, std::ranges::min_element(next, stops.end(), {}, &Stop::range));
        for (auto later = next + 1; later != stops.end(); ++later) {
            const double leg = GetStationDistanceByID(next->station, later->station);
            later->range = std::min(later->range, std::max(next->range, leg));
        }
    }
    double reach = -1;  // of the trains that can come here
    for (const TrainReach& train : trains) {
        const auto at = std::ranges::find(stops, train.station, &Stop::station);
        if (at != stops.end() && at->range <= train.range) reach = std::max(reach, train.range);
    }
    std::vector<int> served;
    for (const Stop& stop : stops)
        if (stop.station != from && stop.range <= reach) served.push_back(stop.station);
    return served;
}

double Func::GetAngle(double x1, double y1, double x2, double y2) {
    if (x1 == x2) return std::numbers::pi / 2;
    const double angle = std::atan2(y1 - y2, x1 - x2);
    return angle < 0 ? angle + 2 * std::numbers::pi : angle;
}

int64_t Func::GetRunTime(int64_t distance, int64_t speed, int64_t bonus) {
    if (speed <= 0) return kNeverArrives;
    const double work = static_cast<double>(distance) * static_cast<double>(bonus + 100) * 3600000;
    return wholePart<int64_t>(work / 100 / 1.6 / static_cast<double>(speed * 5));
}

int64_t Func::GetFlyTime(int64_t distance, int64_t speed, int64_t bonus, int64_t overload) {
    const int64_t time = GetRunTime(distance, speed, bonus);
    return time + overload * time / 10000;
}

int Func::GetPowerUseByTm(int64_t ms) { return std::max(static_cast<int>(ms / 60000), 1); }

int Func::GetTrainAccToken(int groups, int carriages, int64_t distance, int64_t departure, int64_t arrival,
                           int64_t now) {
    const int64_t left =
        arrival > departure ? std::max<int64_t>(arrival - now, 0) * distance / (arrival - departure) : 0;
    return static_cast<int>(trainsIn(groups, carriages) * (left + 1) / 10);
}

int64_t Func::GetBuyStationGold(int station) { return priceBase(station); }

int64_t Func::GetStationSoldGold(int station, int level) {
    return level * ((level - 1) / 2 + 1) * priceBase(station) / 2;
}

int64_t Func::GetStationUpgradeMoney(int station, int level) { return priceBase(station) * (level + 1); }

int Func::GetFreshTokenUse(int station) { return StaticMgr::GetStation(station) ? 2 : 1000; }

int Func::GetMaxTransit(int station, int level) {
    const auto* row = StaticMgr::GetStation(station);
    const float base = row ? static_cast<float>(row->population) / 100.0f : 0;
    return wholePart<int>(std::floor(base * static_cast<float>((level - 1) * 2 + 1)));
}

int Func::GetTrainPartToken(int train) {
    const auto* row = StaticMgr::GetTrain(train);
    const auto* part = row ? StaticMgr::GetPart(row->parts[PART_CLASS_BODY]) : nullptr;
    return part ? part->price : -1;
}

int64_t Func::GetPartSoldGold(int part, int number) {
    const auto* row = StaticMgr::GetPart(part);
    return row ? static_cast<int64_t>(row->price * 500.0 / 4.5 * number) : -1;
}

int64_t Func::GetNextPlaceGold(int places) {
    const double n = places;
    // The curve dips below zero at two places.
    return std::max<int64_t>(
        wholePart<int64_t>((n * n * n * n - 16 * n * n * n + 96 * n * n - 216 * n + 156) * 50), 0);
}

int64_t Func::GetFameFreshToken(int refreshes) { return int64_t{1} << std::clamp(refreshes + 1, 0, 62); }

int64_t Func::GetTrainUseToken(int type, int64_t trains, bool halfPrice) {
    return std::max(GetTrainPartToken(type), 0) * trains / (halfPrice ? 2 : 1);
}

Func::FillPrice Func::GetFillPrice(const StaticTrainBean* train, const std::array<bool, 4>& owned) {
    const auto missing = std::ranges::count(owned, false);
    if (!train || train->fillable != 1 || missing < 1 || missing > 2) return {};
    const int times = missing == 1 ? 1 : 5;
    if (train->fillGems >= 1) return {FillPrice::Gems, int64_t{train->fillGems} * times};
    constexpr int kOrder[] = {PART_CLASS_HEAD, PART_CLASS_ENGINE, PART_CLASS_BODY, PART_CLASS_BLUEPRINTS};
    const int known = *std::ranges::find_if(kOrder, [&](int part) { return owned[part]; });
    const auto* part = StaticMgr::GetPart(train->parts[known]);
    return part ? FillPrice{FillPrice::Crystals, int64_t{part->price} * times} : FillPrice{};
}

int64_t Func::GetCaptainWage(const StaticCaptainBean* type, int64_t reduction) {
    return std::max<int64_t>(orEmpty(type).wage - reduction, 0);
}

int Func::getDiscountGoodsPrice(int price, int ticket) {
    return ticket ? static_cast<int>(int64_t{price} * ticket / 10) : price;
}

BigNum Func::GetCelebrationPrice(const StaticCelebrationShopBean& goods, const BigNum& baseScore) {
    return goods.priceRatio >= 1 ? baseScore * goods.priceRatio / 10'000 : BigNum(goods.fixedPrice);
}

Func::MuseumPrice Func::GetMuseumSlotPrice(int slot) {
    const int64_t times = int64_t{slot % 1000} * (slot / 1000 % 100);  // position and star
    return {times * 10'000'000, times * 100};
}

double Func::getChaoZaiMut(int level) { return levelCurve(level) / 200; }

double Func::getJinHuaMut(int level) { return levelCurve(level) / 100; }

BigNum Func::getChaoZaiCost(int amount, int level) {
    return BigNum((getChaoZaiMut(level) + 1) / 100) * BigNum(amount * kOverloadCost);
}

int Func::getNaEventGoodsCostMut(const StaticNaEventBean* event) {
    const int kind = event ? event->id : 0;
    if (kind == NaEventID_NaGoodsCostMut_Add) return event->percent * 100;
    return kind == NaEventID_NaGoodsCostMut_Reduce ? -event->percent * 100 : 0;
}

int64_t Func::GetTrainValue(const StaticTrainBean* train, TrainValue value, int level, int captainPercent) {
    const int64_t base = valueOf(orEmpty(train), value);
    const int64_t factor = valueOf(orEmpty(StaticMgr::GetTrainLevel(level)), value);
    return (base * factor / 10 + captainPercent * base) / 100;
}

int64_t Func::trainsIn(int groups, int carriages) {
    return (int64_t{carriages} + 1) << std::clamp(groups, 0, TRAIN_GROUP_NUM_MAX);
}

double Func::GetRangeWithOverload(double range, int64_t overload) {
    constexpr int64_t kWhole = 10000;
    if (!overload) return range;
    return overload >= kWhole ? 0 : range * static_cast<double>(kWhole - overload) / 10000.0;
}

int64_t Func::GetPersionSitShare(int64_t bonus, int passengerCode, int cargoCode) {
    if (!passengerCode) return 0;
    return cargoCode ? std::max<int64_t>(bonus - bonus / 2, 0) : bonus;
}

int64_t Func::GetCargoSitShare(int64_t bonus, int passengerCode, int cargoCode) {
    if (!cargoCode) return 0;
    return passengerCode ? std::max<int64_t>(bonus / 2, 0) : bonus;
}

int Func::GetTrainLvUpCost(int level, bool halfPrice) {
    const int cost = orEmpty(StaticMgr::GetTrainLevel(level)).cost;
    return halfPrice ? (cost + 1) / 2 : cost;
}

Func::LvUpBand Func::GetLvUpBand(int level) {
    LvUpBand band;
    for (const StaticAchieveBean* row : StaticMgr::GetAchieveKv()->m_vec) {
        for (const StaticAchieveStep& step : row->steps) {
            const int levels = step.subject;
            if (step.effect != kLvUpToken || level < levels / 1000 || level > levels % 1000) continue;
            if (!band.key || levels <= band.key) band = {levels, step.value};
        }
    }
    return band;
}

int Func::GetLvUpReduction(const LvUpBand& band, int64_t steps, int cost) {
    if (!band.key || steps < 1) return 0;
    return static_cast<int>(std::max(std::min<int64_t>(band.percent * steps, 100) * cost / 100, steps));
}

double Func::GetGroupFactor(int groups, int carriages) {
    return static_cast<double>(trainsIn(groups, carriages));
}

BigNum Func::GetGoodsGold(int beginStation, int endStation, int groups) {
    return BigNum((GetStationDistanceByID(beginStation, endStation) + 50) * GetGroupFactor(groups));
}

BigNum Func::GetRunIncome(BigNum goodsGold, bool sameCity, int captainPercent, int evolution, int comfort) {
    if (sameCity) {
        goodsGold *= BigNum(sameCityFactor(captainPercent, evolution, comfort));
    } else if (evolution >= 1) {
        goodsGold *= BigNum(getJinHuaMut(evolution) + 1 + comfort / 10000.0);
    }
    return whole(goodsGold);
}

BigNum Func::GetCaptainRunIncome(int places, double distance, int captainPercent, int evolution, int comfort,
                                 int groups, int carriages) {
    BigNum income = places;
    income *= BigNum(sameCityFactor(captainPercent, evolution, comfort));
    income *= BigNum(std::pow(std::floor(distance), 1.12) * 0.4);
    income -= 300;
    return whole(income * BigNum(GetGroupFactor(groups, carriages)));
}

BigNum Func::GetRunCost(int64_t distance, int64_t weight, int64_t speed, int groups, int carriages) {
    return whole(BigNum(distance) * BigNum(weight) * BigNum(speed) *
                 BigNum(GetGroupFactor(groups, carriages)) / 400000);
}

int64_t Func::ladderClassPrice(int from) {
    constexpr int64_t kPrices[] = {200, 400, 800, 1600, 3200, 6400}, kNotForSale = 199'999'999;
    return from >= 1 && from <= std::ssize(kPrices) ? kPrices[from - 1] : kNotForSale;
}

BigNum Func::CountLevelExp(int level) {
    // The server's constants are floats, widened; exact ones would give other sums.
    const double n2 = static_cast<double>(int64_t{level} * level), n3 = level * n2, n4 = n2 * n2;
    return BigNum((n4 * 0.012f + n3 * 0.1f + 3 * n2 + 400) / 0.3f);
}

int Func::getPersionSit(const StaticTrainBean* train) { return places(orEmpty(train).seats); }
int Func::getPersionSitShow(const StaticTrainBean* train) { return units(orEmpty(train).seats); }
int Func::getCargoSit(const StaticTrainBean* train) { return places(orEmpty(train).cargoPlaces); }
int Func::getCargoSitShow(const StaticTrainBean* train) { return units(orEmpty(train).cargoPlaces); }

int Func::GetLevelTrainNum(int level) {
    if (level > 120) return 0;
    const int band = (std::max(level, 1) - 1) / 10;
    return static_cast<int>(
        std::ranges::count_if(StaticMgr::GetTrainVec()->m_vec,
                              [&](const StaticTrainBean* train) { return train->offered[band] > 0; }));
}

StaticProvinceBean* Func::GetStartProvince(int a, int b, int c) {
    for (StaticProvinceBean* province : StaticMgr::GetProvinceVec()->m_vec) {
        const auto holds = [&](int station) { return std::ranges::count(province->stations, station) > 0; };
        if (holds(a) && holds(b) && holds(c)) return province;
    }
    return nullptr;
}
