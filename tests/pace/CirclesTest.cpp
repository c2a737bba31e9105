// No circle of buying and selling gains, even if no shop had a limit and every draw gave what one wished for,
// nor does founding anything anew.
// Left out is what takes trips or days: cargo at stations, trade tasks, cards, plans and the contests'
// prizes.
#include <gmock/gmock.h>

#include "server/Depot.h"
#include "server/Tally.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "server/records/FightGroups.h"
#include "server/records/SellMatch.h"
#include "staticdata/FuncFormulas.h"
#include "tests/pace/NewWorld.h"

namespace {
using Thing = std::pair<int, int>;  // bag type and item; of equipment, its level
using Things = std::map<Thing, double>;
struct Trade {
    Things paid, got;
};

constexpr Thing kGold{BagType_Gold, 0}, kTokens{BagType_Token, 0}, kGems{BagType_Gem, 0},
    kCrystals{BagType_Crystal0, 0}, kGreen{BagType_Na_GreenCrystal, 0}, kSpending{BagType_MoneyScore, 0},
    kFame{BagType_Red, 0}, kHonour{BagType_AllianceHonor, 0};
// These have no bag type.
constexpr Thing kSellScore{0, 1}, kLeagueScore{0, 2}, kGroupScore{0, 3}, kTaskScore{0, 4}, kGiftScore{0, 5},
    kRechargeScore{0, 6};
constexpr Thing kByNumber[] = {kTokens, kCrystals, kGems};

/// Looks for a worth of every thing at which no trade gets more than it pays, which proves that no circle
/// gains. Without one, these are the things whose worth goes on rising.
std::set<Thing> gainers(const std::vector<Trade>& trades) {
    constexpr int kRounds = 60;
    constexpr double kRounding = 1.000001;
    Things worth;
    const auto worthOf = [&](const Things& things) {
        double all = 0;
        for (const auto& [thing, amount] : things) all += worth.try_emplace(thing, 1).first->second * amount;
        return all;
    };
    std::set<Thing> rising;
    for (int round = 0; round < kRounds && (round == 0 || !rising.empty()); ++round) {
        rising.clear();
        for (const auto& [paid, got] : trades) {
            const double gain = worthOf(got) / worthOf(paid);
            if (gain <= kRounding) continue;
            for (const auto& [thing, amount] : paid.empty() ? got : paid)
                worth[thing] *= gain, rising.insert(thing);
        }
    }
    return rising;
}

Things award(int group) {
    Things got;
    for (const StaticAwardBean* row : StaticMgr::GetAwardVecByGroupId(group)->m_vec)
        got[{row->itemType, row->item}] += BigNum(row->amount).toDouble();
    return got;
}

/// A train's material counts as the train.
Things holdings(Player& player) {
    const CGPlayerInfoNotice& me = player.info();
    Things all{{kGold, me.Gold.toDouble()}};
    all[kTokens] = me.Token;
    all[kGems] = me.Rmb;
    all[kCrystals] = me.Crystal;
    all[kGreen] = me.GreenCrystal;
    all[{BagType_Na_EquipMaterial, 0}] = me.EquipMaterial;
    all[kSellScore] = player.peek<PlayerSellMatch>().ToSpend;
    all[kGroupScore] = player.peek<PlayerFightGroup>().Score;
    for (const auto& [type, amount] : player.peek<PlayerPurse>().List) all[{type, 0}] += amount.toDouble();
    for (const auto& [item, train] : player.peek<PlayerTrains>().List)
        all[{BagType_Train, train.TrainTypeID}] += trainsIn(train);
    for (const auto& one : player.peek<PlayerWorkshop>().Materials)
        all[{BagType_Train, one.TrainTypeId}] += one.Num;
    for (const auto& [item, part] : player.peek<PlayerParts>().List)
        all[{BagType_Part, part.PartTypeID}] += part.PartNumber;
    for (const auto& [id, count] : player.peek<PlayerZone>().Drawings)
        all[{BagType_Na_BuildingDrawing, id}] += count;
    for (const auto& one : trainDrawings(player)) all[{BagType_Na_TrainDrawing, one.TrainTypeId}] += one.Num;
    for (const auto& [id, count] : player.peek<PlayerZoneCargo>().Stock) all[{BagType_Na_Cargo, id}] += count;
    for (const auto& piece : player.peek<PlayerEquipment>().List) ++all[{BagType_Na_Equip, piece.Lv}];
    return all;
}

/// Prices that stand in the tables are read there; where the rules keep the numbers, they are tried.
struct Circles : NewWorld {
    void add(Thing money, auto price, Things got) {
        const auto amount = static_cast<double>(price);
        if (money == kTokens || money == kGems) got[kSpending] += amount * (money == kGems ? 10 : 1);
        trades.push_back({{{money, amount}}, std::move(got)});
    }
    void addShop(Thing money, const auto& rows) {
        for (const auto* row : rows) add(money, row->price, award(row->award));
    }
    /// What the player has paid and got since then.
    void addSince(Player& player, const Things& before) {
        Things change = holdings(player);
        for (const auto& [thing, amount] : before) change[thing] -= amount;
        Trade& trade = trades.emplace_back();
        for (const auto& [thing, amount] : change)
            if (amount != 0) (amount < 0 ? trade.paid : trade.got)[thing] = std::abs(amount);
    }
    void addTried(PlayedGame& game, const auto& request) {
        const Things before = holdings(*game.player);
        EXPECT_EQ(game.ask(request).Res, 0) << request.kName;
        addSince(*game.player, before);
    }

    void addRailway();
    void addShops();
    void addContests();
    void addLottery(PlayedGame& game);
    void addCelebration(PlayedGame& game);
    void addMuseum(PlayedGame& game, bool forTokens);
    void addZone(PlayedGame& game);

    std::vector<Trade> trades;
};

void Circles::addRailway() {
    for (const StaticTrainBean* row : StaticMgr::GetTrainVec()->m_vec) {
        const Thing train{BagType_Train, row->id};
        add(row->gems ? kGems : kTokens, row->gems ? row->gems : row->price, {{train, 1}});
        Things parts;
        double gold = 0;
        for (const int id : row->parts) {
            const Thing part{BagType_Part, id};
            const auto each = static_cast<double>(Func::GetPartSoldGold(id));
            add(kTokens, StaticMgr::GetPart(id)->price, {{part, 1}});
            add(part, 1, {{kGold, each}});
            parts[part] = 1;
            gold += each;
        }
        add(train, 1, {{kGold, gold}});
        trades.push_back({parts, {{train, 1}}});
        if (!row->fillable) continue;
        parts.erase(parts.begin());
        parts[row->fillGems ? kGems : kCrystals] =
            row->fillGems ? row->fillGems : Func::GetTrainPartToken(row->id);
        trades.push_back({parts, {{train, 1}}});
    }
    for (const StaticStationBean* row : StaticMgr::GetStationVec()->m_vec) {
        const auto sold = [&](int level) {
            return Things{{kGold, static_cast<double>(Func::GetStationSoldGold(row->id, level))}};
        };
        int64_t cost = Func::GetBuyStationGold(row->id);
        add(kTokens, cost / Func::kGoldForToken, sold(1));
        for (int level = 1; StaticMgr::GetStationLevel(level);
             cost += Func::GetStationUpgradeMoney(row->id, level++))
            add(kGold, cost, sold(level));
    }
}

/// At the best of their discounts.
void Circles::addShops() {
    for (int id = 1; id < 2000; ++id) {
        const StaticCommodityBean* row = StaticMgr::GetCommodity(id);
        constexpr int kMonthCard = 250, kWeekCard = 251;
        if (!row || row->itemType == BagType_Gem || id == kMonthCard || id == kWeekCard) continue;
        if (row->award) add(kGems, row->price, award(row->award));
        else if (const auto* sold = StaticMgr::GetCommodityIds(id))
            add(kGems, row->price, {{{BagType_Part, sold->part}, 1}});
        else if (row->amount)
            add(kGems, row->price * 0.8, {{{row->itemType, 0}, static_cast<double>(row->amount)}});
    }
    for (int week = 1; const auto* rows = StaticMgr::GetBlackmarketMap(week); ++week)
        for (const StaticBlackmarketBean* row : rows->m_vec)
            add(kByNumber[row->currency], row->price,
                {{{row->goods > 0 ? BagType_Train : BagType_Part, std::abs(row->goods)}, 1}});
    for (const StaticDiscountBean* row : StaticMgr::GetDiscountKV()->m_vec)
        add(kTokens, row->price / 10, award(row->award));
    for (int id = 1; const auto* row = StaticMgr::GetMoneyScoreShop(id); ++id)
        add(kSpending, row->price, award(row->award));
    for (const auto* row : StaticMgr::GetVipGiftKv()->m_vec)
        add(kByNumber[row->currency], row->price, award(row->award));
    for (const auto* row : StaticMgr::GetRechargeDailyShopKv()->m_vec)
        add(kByNumber[row->currency], row->price, award(row->award));
    addShop(kFame, StaticMgr::GetFameStore()->m_vec);
    addShop(kRechargeScore, StaticMgr::GetRechargeShopKv()->m_vec);
    addShop(kGems, StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec);
}

/// And the alliances and events.
void Circles::addContests() {
    for (int kind = 1; const Thing& money : {kGold, kTokens, kCrystals}) {
        for (int number = 1; const auto* row = StaticMgr::GetAllianceDonateBean(kind, number); ++number)
            add(money, BigNum(row->price).toDouble(), {{kHonour, 1.0 * row->honour}});
        ++kind;
    }
    addShop(kHonour, StaticMgr::GetAllianceStationFightStoreKV()->m_vec);
    for (const auto* row : StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec)
        for (int round = 0; const auto* lot = StaticMgr::getStaticAllianceGroupBuyCostBean(row->id, round);
             ++round)
            add(kTokens, lot->price, award(row->award));  // the first lot wins
    for (int id = 1; const auto* row = StaticMgr::GetOvosingleGoods(id); ++id)
        add(kLeagueScore, row->price, award(row->award));
    addShop(kGroupScore, StaticMgr::GetFightGroupShopKV()->m_vec);
    for (const auto* row : StaticMgr::GetTaskShopKv()->m_vec) {
        add(kTaskScore, row->price, award(row->award));
        trades.back().got[kGiftScore] = static_cast<double>(row->giftScore);
    }
    addShop(kGiftScore, StaticMgr::GetTaskGiftShopKv()->m_vec);
}

/// What a thousand draws brought.
void Circles::addLottery(PlayedGame& game) {
    const Things before = holdings(*game.player);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(game.ask(CGLotteryRunReq{.Context = 100}).Res, 0);
    addSince(*game.player, before);
}

/// At a newcomer's prices. Its score comes with all gold that is earned, and counts for nothing.
void Circles::addCelebration(PlayedGame& game) {
    game.player->info().Level = 1;
    count(*game.player, {.Income = game.gold});
    game.ask(CGCeleScoreReq{});
    for (const auto* row : *StaticMgr::GetCelebrationShopVec())
        addTried(game, CGBuyCeleGoodsReq{.GoodsId = row->id});
}

/// Each room from its first stand to any other.
void Circles::addMuseum(PlayedGame& game, bool forTokens) {
    Player& player = *game.player;
    player.info().Level = 120;
    for (int room = 1; const auto* first = StaticMgr::GetMuseumElement(room * 100 + 1); ++room) {
        std::vector<const StaticMuseumTrainBean*> stands{first->m_vec.front()};
        while (const int next = stands.back()->next)
            stands.push_back(StaticMgr::GetMuseumElement(next / 1000)->m_map.at(next % 1000));
        for (const auto* stand : stands)
            for (int i = 0; i < stand->count; ++i)
                addTrain(player, stand->train).ItmeTrain.InService = TRAIN_NOT_IN_SERVICE;
        player.addGold(1'000'000'000);
        const Things before = holdings(player);
        for (const auto* stand : stands) {
            ASSERT_EQ(game.ask(CGMuseumOpenReq{.Msoid = stand->id, .MoneyType = forTokens}).Res, 0);
            for (int i = 0; i < stand->count; ++i)
                ASSERT_EQ(game.ask(CGMuseumPutReq{.Msoid = stand->id}).Res, 0);
            addSince(player, before);
        }
    }
}

void Circles::addZone(PlayedGame& game) {
    Player& player = *game.player;
    const auto draw = [&](int type, Thing thing) {
        add(kGreen, StaticMgr::GetNaLotteryCostBean(type)->cost, {{thing, 1}});
    };
    for (const auto* kind : StaticMgr::GetNaZoneBuildShowKv()->m_vec) {
        for (const int type : {NA_LOTTERY_DESIGN_NORMAL, NA_LOTTERY_DESIGN_ACTIVE})
            draw(type, {BagType_Na_BuildingDrawing, kind->id});
        addTried(game, CGNaBuildingDrawingSellReq{.Bid = kind->id, .Num = 1});
    }
    for (const StaticTrainBean* row : StaticMgr::GetTrainVec()->m_vec) {
        if (!row->mostZoneCarriages) continue;
        constexpr int kFullSet = 5;
        const Thing drawing{BagType_Na_TrainDrawing, row->id};
        draw(NA_LOTTERY_RESEARCH_TRAIN_DRAWING, drawing);
        add(drawing, kFullSet, {{{BagType_Train, row->id}, 1}});
        addTrainDrawings(player, row->id, 1);
        addTried(game, CGNaTrainDrawingSellReq{.TrainTypeId = row->id, .Num = 1});
    }

    for (int slot = 1; slot <= kEquipSlots; ++slot) draw(slot, {BagType_Na_Equip, 1});
    const auto pieceOfLevel = [&](int level) {
        addEquipment(player, 1);
        CGTrainEquipListElement& piece = player.my<PlayerEquipment>().List.back();
        setEquipmentLevel(piece, level);
        return piece.Gid;
    };
    for (int level = 1; StaticMgr::GetNaEquipLvupCostVec(level); ++level) {
        addTried(game, CGNaEquipSellReq{.Gid = pieceOfLevel(level)});
        if (level > 1) addTried(game, CGNaEquipLvUpReq{.Gid = pieceOfLevel(level - 1)});
    }

    for (const StaticNaCargoBean* cargo : StaticMgr::GetNaCargoKv()->m_vec) {
        addTried(game, CGNaGoodsSellReq{.Cid = cargo->id, .Num = 1});
        if (cargo->factory) addTried(game, CGNaFactoryProduceReq{.Cid = cargo->id, .Num = 1});
    }
    for (const auto* row : StaticMgr::GetStaticNaSellMatchShopKv()->m_vec) {
        player.my<PlayerSellMatch>().ToSpend = row->price;
        addTried(game, CGNaSellMatchShopBuyReq{.GoodsId = row->id});
    }
}

TEST_F(Circles, NoneGains) {
    World world(store, 1);
    PlayedGame anna(world, 1001, {"rich"}), bert(world, 1002, {"rich"}),
        carl(world, 1003, {"rich", "fullzone"});
    addRailway();
    addShops();
    addContests();
    addZone(carl);
    addMuseum(anna, false);
    addMuseum(bert, true);
    addLottery(bert);
    addCelebration(carl);
    EXPECT_THAT(gainers(trades), testing::IsEmpty());

    // One offer too many closes a circle through the factories and the sell match.
    constexpr Thing kWheat{BagType_Na_Cargo, 1};
    add(kGreen, 4, {{kWheat, 1}});
    EXPECT_THAT(gainers(trades), testing::Contains(kWheat));
}

/// Not even with the income that contests ask for.
TEST_F(Circles, FoundingAnewWinsNothing) {
    constexpr int kWork = 10'000'000;
    const auto found = [](PlayedGame& game) {
        EXPECT_EQ(game.ask(CGCreateAlliedReq{game.player->id, "ab", "", 10}).Res, 0);
    };
    const auto passTo = [](PlayedGame& game, double time) { game.pass(static_cast<int64_t>(time - now())); };
    const auto passWeek = [&](PlayedGame& game) {
        passTo(game, calendar::week.end(calendar::week.number()) + kHourMs);
    };
    const std::pair<const char*, std::function<void(PlayedGame&)>> foundings[] = {
        {"an alliance that buys all lots but the last",
         [&](PlayedGame& game) {
             found(game);
             for (const auto* goods : StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec)
                 for (int lot = 1; lot < goods->purchases; ++lot)
                     EXPECT_EQ(game.ask(CGAllianceGroupBuyReq{.GoodsId = goods->id}).Res, 0);
             EXPECT_EQ(game.ask(CGAlliedDisbandReq{}).Res, 0);
             passWeek(game);
         }},
        {"an alliance for the season's last minute",
         [&](PlayedGame& game) {
             passTo(game, calendar::allianceSeason.end(calendar::allianceSeason.number()) - kMinuteMs);
             found(game);
             count(*game.player, {.Income = kWork});
             passTo(game, now() + kHourMs);
             for (const int type : {1, 2}) game.ask(CGGiveAwardToSomeoneReq{game.player->id, type});
         }},
        {"an alliance that earns nothing for the league",
         [&](PlayedGame& game) {
             passWeek(game);
             found(game);
             passWeek(game);
             const auto won = game.ask(CGAllianceOvoGiftInfoReq{});
             for (const auto& gift : won.List) game.ask(CGAllianceOvoReceiveGiftReq{gift.Idx, won.Biground});
         }},
        {"a fight group in place of one that would lose", [](PlayedGame& game) {
             while (calendar::fightSeason.dayOf() > 12) game.pass(ONE_DAY);
             game.ask(CGFightGroupCreateReq{.Fname = "ab"});
             game.ask(CGFightGroupLeaveReq{});
             EXPECT_EQ(game.ask(CGFightGroupCreateReq{.Fname = "ab"}).Res, 0);
             count(*game.player, {.Income = kWork});
             game.pass(ONE_DAY);
         }}};
    for (const auto& [name, founding] : foundings) {
        SetUp();  // on the same evening, so that no week with the income of another one ends
        Store own{""};
        World world(own, 1);
        PlayedGame game(world, 1001, {"rich"});
        const Things before = holdings(*game.player);
        founding(game);
        addSince(*game.player, before);
        auto& [paid, got] = trades.back();
        got[kSpending] -= paid[kTokens];  // as with any purchase
        for (const auto& [thing, amount] : got) EXPECT_EQ(amount, 0) << name << ", " << thing.first;
    }
}
}  // namespace
