#include "server/Player.h"

#include <algorithm>
#include <limits>

#include "server/Announcements.h"
#include "server/Depot.h"
#include "server/Tally.h"
#include "server/World.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "staticdata/FuncPrices.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kLevelAward = 2;
constexpr size_t kMostMail = 40;  // the oldest goes
constexpr int kFamePoints = 4;
constexpr int kScoreOfGem = 10;  // a token scores 1

template <class List, class F>
auto* first(List& list, F&& wanted) {
    const auto found = std::ranges::find_if(list, wanted);
    return found == list.end() ? nullptr : &*found;
}

/// A frame's message id and body.
std::pair<int, WireReader> parse(std::string_view frame) {
    WireReader header(frame.substr(0, kFrameHeader));
    header.u16();  // the length
    const int id = header.u16();
    return {id, WireReader(frame.substr(std::min(frame.size(), kFrameHeader)))};
}

/// What is alike and comes from the same source becomes one sum.
void addTo(std::vector<CGAwardGettedListElement>& awards, const CGAwardGettedListElement& one) {
    const auto kind = [](const auto& award) {
        return std::tie(award.BagId, award.ItemTypeId, award.Data0, award.Source, award.SrcExt);
    };
    auto* same = first(awards, [&](const auto& award) { return kind(award) == kind(one); });
    if (same) same->GetNumber += one.GetNumber;
    else awards.push_back(one);
}
}  // namespace

Player* Player::other(int playerId) { return world_.player(playerId); }

void Player::logOut() {
    if (connection_) connection_->close();
    connection_ = nullptr;
    listens = hasLists = false;
    nextSettling = 0;
    justBrought.clear();
}

void Player::keep(std::string frame) {
    if (isResident() || frame.empty()) return;
    auto& mail = my<PlayerMail>().List;
    if (mail.size() >= kMostMail) mail.erase(mail.begin());
    mail.push_back({std::move(frame)});
}

void Player::showAwards(const CGAwardGettedNotice& notice) {
    if (listens) return push(notice);
    if (isResident()) return;
    for (const auto& one : notice.AwardGettedList) addTo(my<PlayerMail>().Awards, one);
}

/// All awards in one notice: the client opens a box for each.
void Player::deliverMail() {
    if (!listens) return;
    PlayerMail mail = std::exchange(my<PlayerMail>(), {});
    for (const Letter& letter : mail.List) {
        const auto [id, body] = parse(letter.Frame);
        // Of older games: awards stood among the letters, and presents were named by numbers that have
        // changed.
        CGAwardGettedNotice awards;
        CGSystemAnnounceNotice news;
        if (id == awards.kId && readBody(body, awards)) {
            for (const auto& one : awards.AwardGettedList) addTo(mail.Awards, one);
        } else if (id == news.kId && readBody(body, news)) {
            for (auto& [words] : news.ParamList)
                if (words.starts_with("agid:")) words = "礼物";
            push(news);
        } else {
            connection_->sendFrame(letter.Frame);
        }
    }
    if (!mail.Awards.empty()) pushInParts(*this, &CGAwardGettedNotice::AwardGettedList, mail.Awards);
    wasSent_ = true;
}

void Player::forgetNewsOf(const std::string& name) {
    const auto namesHim = [&](const Letter& letter) {
        const auto [id, body] = parse(letter.Frame);
        CGSystemAnnounceNotice news;
        return id == news.kId && readBody(body, news) &&
               std::ranges::count(news.ParamList, name, &CGSysAnnParamListElement::Param);
    };
    if (std::ranges::any_of(peek<PlayerMail>().List, namesHim))
        std::erase_if(my<PlayerMail>().List, namesHim);
}

void Player::actOn(std::string_view frame) {
    const auto [message, body] = parse(frame);
    world_.renew(*this);
    world_.rules.handle(*this, message, body);
}

void Player::delay(double delayMs, std::string frame) {
    const double time = now() + std::max(delayMs, 1.0);
    auto& delayed = world_.record<DelayedRequests>().List;
    delayed.insert(std::ranges::upper_bound(delayed, time, {}, &DelayedRequest::Time),
                   {.Time = time, .PlayerID = id, .Frame = std::move(frame)});
    world_.nextDue_ = std::min(world_.nextDue_, time);
}

CGStationListElement* Player::station(int stationId) {
    return first(my<PlayerStations>().Stations.StationList,
                 [&](const auto& station) { return station.StationID == stationId; });
}
CGAddItemTrainNotice* Player::train(int inBagId) {
    return first(my<PlayerTrains>().List,
                 [&](const auto& train) { return train.ItemElement.InBagID == inBagId; });
}
CGAddItemTrainNotice* Player::trainInService(int inBagId) {
    CGAddItemTrainNotice* one = train(inBagId);
    return one && one->ItmeTrain.InService == TRAIN_IN_SERVICE ? one : nullptr;
}
CGAddItemCaptainNotice* Player::captain(int inBagId) {
    return first(my<PlayerCaptains>().List,
                 [&](const auto& captain) { return captain.ItemElement.InBagID == inBagId; });
}
CGAddItemCaptainNotice* Player::captainOfTrain(int trainId) {
    return first(my<PlayerCaptains>().List,
                 [&](const auto& captain) { return captain.ItemCaptain.TrainID == trainId; });
}

/// The change that fits.
int Player::add(int& amount, int64_t change) {
    const int old = amount;
    amount = static_cast<int>(std::clamp<int64_t>(amount + change, 0, std::numeric_limits<int>::max()));
    return amount - old;
}

void Player::addGold(const BigNum& change) {
    if (change == 0) return;
    info().Gold += change;
    push(CGGoldChangeNotice{.Gold = change});
}

void Player::addToken(int64_t change) {
    if (const int fits = add(info().Token, change)) push(CGTokenChangeNotice{.Token = fits});
}

void Player::addGems(int64_t change) {
    if (const int fits = add(info().Rmb, change)) push(CGGemChangeNotice{.Gems = fits});
}

void Player::addCrystal(int64_t change) {
    if (const int fits = add(info().Crystal, change)) push(CGRmbChangeNotice{.Crystal = fits});
}

void Player::addExp(const BigNum& change) {
    if (change <= 0) return;
    CGPlayerInfoNotice& me = info();
    me.Exp += change;
    const int oldLevel = me.Level;
    for (BigNum needed; me.Exp >= (needed = Func::CountLevelExp(me.Level + 1)); ++me.Level) me.Exp -= needed;
    me.Exp.toBigInt();
    if (me.Level > oldLevel) push(CGLevelChangeNotice{.Level = me.Level});
    if (me.Level / 10 > oldLevel / 10) announce(world_, Headline::Level, {name(), std::to_string(me.Level)});
    push(CGExpChangeNotice{.ExpModify = change, .Exp = me.Exp});
    for (int level = oldLevel; level < me.Level; ++level) award(kLevelAward, AWARD_SOURCE_LEVEL_UP);
}

int Player::pay(const Price& price) {
    const int error = payAhead(price);
    if (!error) countSpending(price);
    return error;
}

int Player::payAhead(const Price& price) {
    const CGPlayerInfoNotice& me = info();
    if (me.Gold < price.gold) return Error::gold;
    if (me.Token < price.tokens) return Error::tokens;
    if (me.Rmb < price.gems) return Error::gems;
    if (me.Crystal < price.crystals) return Error::crystals;
    if (purse(BagType_Red) < price.fame) return Error::fame;
    if (purse(BagType_MoneyScore) < price.score) return Error::spending;
    if (me.GreenCrystal < price.greenCrystals) return Error::green_crystals;
    if (me.EquipMaterial < price.equipMaterial) return Error::material;
    if (price.greenCrystals) give(BagType_Na_GreenCrystal, 0, -price.greenCrystals);
    if (price.equipMaterial) give(BagType_Na_EquipMaterial, 0, -price.equipMaterial);
    addGold(-price.gold);
    addToken(-price.tokens);
    addGems(-price.gems);
    addCrystal(-price.crystals);
    if (price.fame) give(BagType_Red, 0, -price.fame);
    if (price.score) give(BagType_MoneyScore, 0, -price.score);
    return 0;
}

void Player::countSpending(const Price& price) {
    if (!price.tokens && !price.crystals && !price.gems) return;
    count(*this, {.TokensSpent = static_cast<int>(price.tokens),
                  .CrystalsSpent = static_cast<int>(price.crystals),
                  .GemsSpent = static_cast<int>(price.gems)});
    if (const int64_t score = price.tokens + price.gems * kScoreOfGem) give(BagType_MoneyScore, 0, score);
}

BigNum Player::purse(int bagType) {
    const PurseAmount* entry =
        first(my<PlayerPurse>().List, [&](const auto& entry) { return entry.BagID == bagType; });
    return entry ? entry->Amount : BigNum();
}

bool Player::halfPrice() {
    const CGPlayerInfoNotice& me = peek<PlayerProfile>().Info;
    return Func::isWithin(me.HalfOpenStartTm, now(), me.HalfOpenEndTm);
}

bool Player::knowsPass(int key) {
    return !peek<PlayerProfile>().Info.HasLock || key == peek<PlayerPurse>().Pass;
}

void Player::give(int bagType, int item, const BigNum& amount) {
    constexpr int kOfRailway[] = {BagType_Exp, BagType_Train, BagType_Part, BagType_Capt};
    if (isResident() && std::ranges::count(kOfRailway, bagType)) return;  // theirs follows from the clock
    const int64_t number = amount.toI64();
    switch (bagType) {
        case BagType_Gold:
            return addGold(amount);
        case BagType_Exp:
            return addExp(amount);
        case BagType_Token:
            return addToken(number);
        case BagType_Gem:
            return addGems(number);
        case BagType_Crystal0:
            return addCrystal(number);
        case BagType_Train:
            for (int64_t i = 0; i < number; ++i) addAwardedTrain(*this, item, 0);
            return;
        case BagType_Part:
            return addPart(*this, item, static_cast<int>(number));
        case BagType_Capt:
            for (int64_t i = 0; i < number; ++i) addCaptain(*this, item);
            return;
        case BagType_PowerStorage:
            add(my<PlayerPurse>().Power, number);
            return push(CGPowerStorageNotice{.Power = my<PlayerPurse>().Power});
        case BAGTYPE_SPEAKER:
            info().Speaker += static_cast<int>(number);
            return push(CGAttrChgNotice{.Flag = 1, .Value = info().Speaker});
        case BagType_Coupon:
            add(info().LotteryCoupon, number);
            return push(CGCouponNotice{.Coupon = info().LotteryCoupon});
        case BagType_Na_BuildingDrawing:
            return addBuildingDrawings(*this, item, static_cast<int>(number));
        case BagType_Na_TrainDrawing:
            return addTrainDrawings(*this, item, static_cast<int>(number));
        case BagType_Na_Cargo:
            addCargo(*this, item, static_cast<int>(number));
            return;
        case BagType_Na_Equip:
            for (int64_t i = 0; i < number; ++i) addEquipment(*this, item);
            return;
        case BagType_Na_GreenCrystal: {
            const int change = add(info().GreenCrystal, number);
            return push(CGGreenCrystalNotice{.ChgNum = change, .CurNum = info().GreenCrystal});
        }
        case BagType_Na_EquipMaterial: {
            const int change = add(info().EquipMaterial, number);
            return push(CGEquipmaterialNotice{.ChgNum = change, .CurNum = info().EquipMaterial});
        }
    }
    auto& purse = my<PlayerPurse>().List;
    PurseAmount* entry = first(purse, [&](const auto& entry) { return entry.BagID == bagType; });
    if (!entry) entry = &purse.emplace_back(PurseAmount{.BagID = bagType});
    entry->Amount += amount;
    if (bagType == BagType_Red)
        push(CGCelebrationPointNotice{.CurPoint = entry->Amount, .Index = kFamePoints});
}

void Player::award(const std::vector<int>& groups, int source, int sourceExtra) {
    CGAwardGettedNotice notice;
    auto& list = notice.AwardGettedList;
    for (const int group : groups) {
        for (const StaticAwardBean* row : StaticMgr::GetAwardVecByGroupId(group)->m_vec)
            addTo(list, {.BagId = row->itemType,
                         .ItemTypeId = row->item,
                         .GetNumber = BigNum(row->amount),
                         .Source = source,
                         .SrcExt = sourceExtra,
                         .GetData = now(),
                         .Data0 = row->extra});
    }
    for (const auto& award : list) {
        if (award.BagId != BagType_Train) give(award.BagId, award.ItemTypeId, award.GetNumber);
        else
            for (int64_t i = 0; i < award.GetNumber.toI64(); ++i)
                addAwardedTrain(*this, award.ItemTypeId, award.Data0);
    }
    if (!list.empty()) showAwards(notice);
}

CGAwardGettedListElement awarded(int bagType, int item, int number, int source, int sourceExtra) {
    return {.BagId = bagType,
            .ItemTypeId = item,
            .GetNumber = number,
            .Source = source,
            .SrcExt = sourceExtra,
            .GetData = now()};
}
