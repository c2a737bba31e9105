// Whatever is paid for: with exactly its price it is sold and nothing of that is left, and with one less of
// anything it is refused and nothing changes. A new shop needs a row, with the price as the tables or the
// client's formulas have it.
#include "server/Alliances.h"
#include "server/Depot.h"
#include "server/Zone.h"
#include "server/ZoneCargo.h"
#include "server/records/Celebration.h"
#include "server/records/FightGroups.h"
#include "server/records/GiftShops.h"
#include "server/records/League.h"
#include "server/records/SellMatch.h"
#include "server/records/TaskEvent.h"
#include "staticdata/AllianceFees.h"
#include "staticdata/FuncFormulas.h"
#include "tests/server/PlayedGame.h"

namespace {

struct Money {
    int bagType;  // by which an award may bring some back
    std::function<BigNum(PlayedGame&)> has;
    std::function<void(PlayedGame&, const BigNum&)> add;
};
using Sum = std::vector<std::pair<Money, BigNum>>;

auto giving(int bagType) {
    return [=](PlayedGame& game, const BigNum& change) { game.player->give(bagType, 0, change); };
}
template <class Field>
Money inInfo(int bagType, Field CGPlayerInfoNotice::* field) {
    return {bagType, [=](PlayedGame& game) { return BigNum(game.player->info().*field); }, giving(bagType)};
}
Money inPurse(int bagType) {
    return {bagType, [=](PlayedGame& game) { return game.player->purse(bagType); }, giving(bagType)};
}
template <class Record, class Number>
Money score(Number Record::* field) {
    return {0, [=](PlayedGame& game) { return BigNum(game.player->peek<Record>().*field); },
            [=](PlayedGame& game, const BigNum& change) {
                game.player->my<Record>().*field += static_cast<Number>(change.toI64());
            }};
}
/// What a shop reckons from all that was ever earned, as it tells the client.
template <class Record, class Number, class Req, class Told>
Money lessSpent(Number Record::* spent, const Req& ask, Told ReplyOf<Req>::* told) {
    return {0, [=](PlayedGame& game) { return BigNum(game.ask(ask).*told); },
            [=](PlayedGame& game, const BigNum& change) {
                auto& sum = game.player->my<Record>().*spent;
                if constexpr (std::is_same_v<Number, BigNum>) sum -= change;
                else sum -= static_cast<Number>(change.toI64());
            }};
}

using Info = CGPlayerInfoNotice;
const Money kGold = inInfo(BagType_Gold, &Info::Gold), kTokens = inInfo(BagType_Token, &Info::Token),
            kGems = inInfo(BagType_Gem, &Info::Rmb), kCrystals = inInfo(BagType_Crystal0, &Info::Crystal),
            kCoupons = inInfo(BagType_Coupon, &Info::LotteryCoupon),
            kSpeakers = inInfo(BAGTYPE_SPEAKER, &Info::Speaker),
            kGreen = inInfo(BagType_Na_GreenCrystal, &Info::GreenCrystal),
            kEquipMaterial = inInfo(BagType_Na_EquipMaterial, &Info::EquipMaterial),
            kFame = inPurse(BagType_Red), kSpending = inPurse(BagType_MoneyScore),
            kHonour = inPurse(BagType_AllianceHonor), kSellScore = score(&PlayerSellMatch::ToSpend),
            kLeague = score(&PlayerLeague::Score), kGroup = score(&PlayerFightGroup::Score),
            kGiftScore = score(&PlayerTaskEvent::GiftScore),
            kTask = lessSpent(&PlayerTaskEvent::Spent, CGTaskTlsReq{}, &CGTaskTlsRes::Score),
            kRecharged =
                lessSpent(&PlayerRechargeShop::Spent, CGRechargeShopReq{}, &CGRechargeShopRes::Score),
            kEarned = lessSpent(&PlayerCelebration::Spent, CGCeleScoreReq{}, &CGCeleScoreRes::Score);
const Money kByNumber[] = {kTokens, kCrystals, kGems};

/// Of the first train.
const Money kPower{0, [](PlayedGame& game) { return BigNum(game.train(0).TrainPower); },
                   [](PlayedGame& game, const BigNum& change) {
                       game.player->train(0)->ItmeTrain.TrainPower += static_cast<int>(change.toI64());
                   }},
    kStoredPower = score(&PlayerPurse::Power);

int countParts(Player& player, int type) {
    int count = 0;
    for (const auto& part : player.peek<PlayerParts>().List)
        if (part.ItemPart.PartTypeID == type) count += part.ItemPart.PartNumber;
    return count;
}
int trainDrawingsOf(Player& player, int type) {
    for (const auto& held : trainDrawings(player))
        if (held.TrainTypeId == type) return held.Num;
    return 0;
}

Money goods(int type, int (*count)(Player&, int), void (*add)(Player&, int, int)) {
    return {0, [=](PlayedGame& game) { return BigNum(count(*game.player, type)); },
            [=](PlayedGame& game, const BigNum& change) {
                add(*game.player, type, static_cast<int>(change.toI64()));
            }};
}
Money part(int type) { return goods(type, countParts, addPart); }
Money material(int train) { return goods(train, materials, addMaterial); }
Money drawing(int train) { return goods(train, trainDrawingsOf, addTrainDrawings); }
Money plan(int building) { return goods(building, buildingDrawings, addBuildingDrawings); }
Money cargo(int type) {
    return goods(type, cargoInStock,
                 [](Player& player, int id, int change) { addCargo(player, id, change); });
}

/// A player who has reached everything, on a Monday on which most shops are open and nothing is cheaper.
struct Prices : testing::Test {
    static Store& withTables(Store& store) {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
        Func::seedRandom(1);
        Clock::setManual(static_cast<int64_t>(calendar::halfPrice.start(13) - 5 * kDayMs + 12 * kHourMs));
        return store;
    }
    void TearDown() override { Clock::setReal(); }

    /// Whether the request changes anything.
    template <class Req>
    bool changes(const Req& request) {
        game.hear();
        WireWriter frame;
        writeFrame(frame, request);
        world.rules.handle(me, Req::kId, WireReader(frame.bytes().substr(kFrameHeader)));
        bool changed = false;
        store.save([&] { changed = true; });
        game.hear();
        if constexpr (requires(ReplyOf<Req> reply) { reply.Res; })
            EXPECT_EQ(game.last<ReplyOf<Req>>().value().Res == 0, changed);
        return changed;
    }

    /// A row: what the request takes, money or goods, and what a sale brings.
    template <class Req>
    void costs(const Req& request, const Sum& price, const Sum& gets = {}) {
        SCOPED_TRACE(Req::kName);
        const auto set = [&](const Money& money, const BigNum& amount) {
            money.add(game, amount - money.has(game));
        };
        const auto fill = [&](size_t lacking) {
            for (const Money& money : {kGold, kTokens, kGems, kCrystals, kCoupons, kGreen, kEquipMaterial})
                set(money, 0);
            for (size_t i = 0; i < price.size(); ++i) {
                ASSERT_GT(price[i].second, 0);
                set(price[i].first, price[i].second - (i == lacking));
            }
            for (const auto& [money, amount] : gets) set(money, 0);
        };
        if (!price.empty()) {  // the first request may begin the day's accounts
            fill(0);
            const auto refusal = game.ask(request);
            if constexpr (requires { refusal.Res; }) EXPECT_NE(refusal.Res, 0);
        }
        for (size_t lacking = 0; lacking < price.size(); ++lacking) {
            fill(lacking);
            EXPECT_FALSE(changes(request)) << "short of " << lacking;
        }
        fill(price.size());
        EXPECT_TRUE(changes(request));
        const auto awards = game.last<CGAwardGettedNotice>().value_or(CGAwardGettedNotice{});
        for (const auto& [money, amount] : price) {
            BigNum left = money.has(game);
            for (const auto& award : awards.AwardGettedList)
                if (award.BagId == money.bagType) left -= award.GetNumber;
            EXPECT_EQ(left, 0) << "of " << amount.toDouble();
        }
        for (const auto& [money, amount] : gets) EXPECT_EQ(money.has(game), amount);
    }

    CGItemListElementTrain& newTrain(int type) { return addTrain(me, type, home).ItmeTrain; }
    int last() { return me.peek<PlayerTrains>().List.back().ItemElement.InBagID; }

    Store store{""};
    World world{withTables(store), 1};
    PlayedGame game{world, 1001, {"rich", "famous", "zone", "trader", "lengthening", "leader"}};
    Player& me = *game.player;
    const int home = me.peek<PlayerStations>().Stations.StationList.front().StationID;
    const StaticTrainBean& type = *StaticMgr::GetTrain(10);
};

TEST_F(Prices, OfStationsAndPlaces) {
    me.info().AllStationOpen = 1;
    std::vector<int> closed;
    for (const auto* row : StaticMgr::GetStationVec()->m_vec)
        if (!me.station(row->id)) closed.push_back(row->id);
    costs(CGOpenNewStationReq{.StationID = closed[0]}, {{kGold, Func::GetBuyStationGold(closed[0])}});
    costs(CGOpenNewStationReq{.StationID = closed[1], .ReqType = 1},
          {{kTokens, Func::GetBuyStationGold(closed[1]) / Func::kGoldForToken}});
    costs(CGStationUpgradeReq{home}, {{kGold, Func::GetStationUpgradeMoney(home, me.station(home)->Level)}});
    costs(CGDirectStationUpgradeReq{home}, {{kTokens, 1}});
    const auto advert = [](int eventClass) {
        int id = 1;
        while (StaticMgr::GetEvent(id)->eventClass != eventClass) ++id;
        return StaticMgr::GetEvent(id)->tokens;
    };
    costs(CGPostADReq{home}, {{kTokens, advert(EVENT_CLASS_AD)}});
    costs(CGPostDirectADReq{home}, {{kTokens, advert(EVENT_CLASS_TARGET_STATION_AD)}});
    while (game.ask(CGGoodsRefreshTimesReq{home}).Times) game.goodsAt(home, REQ_TYPE_FORCE);
    costs(CGGoodsListReq{.StationID = home, .ReqType = REQ_TYPE_FORCE},
          {{kTokens, Func::GetFreshTokenUse(home)}});

    const auto place = [](int places) { return Func::GetNextPlaceGold(places); };
    costs(CGGarageUpgradeReq{}, {{kGold, place(me.info().TrainMaxNum)}});
    costs(CGGarageUpgradeReq{.ReqType = 1}, {{kTokens, place(me.info().TrainMaxNum) / Func::kGoldForToken}});
    costs(CGAddCapSlotReq{}, {{kGold, place(me.info().CapMaxNum)}});
}

TEST_F(Prices, OfTrainsAndParts) {
    const auto firstTrain = [](auto&& suits) -> const StaticTrainBean& {
        return **std::ranges::find_if(StaticMgr::GetTrainVec()->m_vec,
                                      [&](const auto* row) { return suits(*row); });
    };
    const auto& type = firstTrain([&](const auto& row) { return isOffered(row, me.level()); });
    const auto& forGems = firstTrain([](const auto& row) { return row.gems > 0; });
    const int id = type.id, body = type.parts[0], partPrice = StaticMgr::GetPart(body)->price;
    CGItemListElementTrain& train = newTrain(id);
    costs(CGTrainUpgradeReq{last(), TRAINUPDATE_SPEED},
          {{kTokens, StaticMgr::GetTrainLevel(train.SpeedLevel)->cost}});
    train.InService = TRAIN_NOT_IN_SERVICE;
    costs(CGEnableTrainReq{.StationID = home, .InBagID = last()}, {{kTokens, Func::GetTrainPartToken(id)}});

    costs(CGBuyTrainReq{.TrainTypeID = id, .Num = 3, .IsMaterial = 1}, {{kTokens, 3 * type.price}});
    costs(CGBuyTrainReq{.TrainTypeID = id, .StationID = home, .Num = 2}, {{kTokens, 2 * type.price}});
    costs(CGBuyTrainReq{.TrainTypeID = forGems.id, .StationID = home, .Num = 2}, {{kGems, 2 * forGems.gems}});
    costs(CGBuyPartReq{.PartTypeID = body, .Num = 3}, {{kTokens, 3 * partPrice}});
    const auto& offers = StaticMgr::GetCommodityKv()->m_vec;
    const auto& offer = **std::ranges::find_if(offers, [](const auto* row) { return row->onSale; });
    costs(CGBuyPartReq{.Coid = offer.id, .Num = 2}, {{kGems, 2 * offer.price}});

    const auto partsOf = [](const StaticTrainBean& train, int count) {
        Sum parts;
        for (const int one : train.parts) parts.emplace_back(part(one), count);
        return parts;
    };
    costs(CGTrainInstallReq{.TrainTypeID = id, .Num = 3}, partsOf(type, 3));
    const auto& filled = firstTrain([](const auto& row) { return row.fillable && !row.fillGems; });
    Sum lacksOne = partsOf(filled, 1);
    lacksOne[0] = {kCrystals, StaticMgr::GetPart(filled.parts[0])->price};
    costs(CGTrainFillPartReq{filled.id}, lacksOne);
    const auto& filledForGems = firstTrain([](const auto& row) { return row.fillable && row.fillGems; });
    Sum lacksTwo = partsOf(filledForGems, 1);
    lacksTwo[0] = {kGems, 5 * filledForGems.fillGems}, lacksTwo.pop_back();
    for (const int one : {1, 2, 3}) addPart(me, filled.parts[one], 1);
    EXPECT_EQ(game.ask(CGTrainFillPartReq{filled.id}).Res, Error::too_soon);
    game.pass(ONE_DAY);  // it is done once a day
    costs(CGTrainFillPartReq{filledForGems.id}, lacksTwo);
}

TEST_F(Prices, OfJourneys) {
    const int from = home, to = me.peek<PlayerStations>().Stations.StationList[1].StationID;
    const auto distance = static_cast<int64_t>(Func::GetStationDistanceByID(from, to));
    const int use = Func::GetPowerUseByTm(Func::GetFlyTime(distance, type.speed, 0, 0));
    const auto stand = [&](bool refills, bool idle) {  // the first train, without power
        CGItemListElementTrain train = newTrain(type.id);
        train.TrainPower = 0, train.IsAutoRecharge = refills, train.TrainPlace = idle;
        me.train(0)->ItmeTrain = train;
    };
    stand(false, false);
    const CGStartTrainsReq start{.TrainID = 0, .WayStationIDList = {{to}}};
    costs(start, {{kPower, use}});
    const auto& t = me.train(0)->ItmeTrain;
    costs(CGDirectArrivalReq{0},
          {{kTokens, Func::GetTrainAccToken(0, 0, distance, static_cast<int64_t>(t.DepartTm),
                                            static_cast<int64_t>(t.ArriveTm), static_cast<int64_t>(now()))}});
    stand(true, false);
    costs(start, {{kStoredPower, type.power}});  // the train is filled
    game.pass(ONE_DAY);

    ASSERT_EQ(game.ask(CGSetSaveWpReq{.Wpid = 0, .List = {{from}, {to}}}).Res, 0);
    me.info().GjEndTm = now() + ONE_DAY;
    stand(false, true);
    costs(CGGjStartReq{.TrainID = 0}, {{kPower, use}});
    game.pass(ONE_DAY / 2);
    stand(true, true);
    costs(CGGjStartReq{.TrainID = 0}, {{kStoredPower, use}});
}

TEST_F(Prices, OfTheWorkshop) {
    const int id = type.id;
    const Money spare = material(id);
    costs(CGMaterialToTrainReq{.TrainTypeID = id, .StationID = home},
          {{kTokens, Func::GetTrainPartToken(id)}, {spare, 1}});
    newTrain(id);
    const int bag = last();
    costs(CGTrainGroupComposeReq{.TrainID0 = bag},
          {{kCrystals, StaticMgr::GetTrainGroupComposeMaterialUseCrystal(1)}, {spare, 1}});
    costs(CGTrainGroupComposeReq{.TrainID0 = bag},
          {{kCrystals, StaticMgr::GetTrainGroupComposeMaterialUseCrystal(2)}, {spare, 2}});
    costs(CGAddCarriageReq{.TrainID0 = bag}, {{kTokens, 30'000}, {spare, 4}});
    costs(CGTrainJinHuaLvUpReq{.TrainID = bag, .Type = 1}, {{kCrystals, 50}, {spare, 1}});
    game.ask(CGTrainChaoZaiSetReq{.TrainID = bag, .Type = 1, .IsAuto = 1});
    BigNum overload = Func::getChaoZaiCost(TrainStats(me, *me.train(bag), now()).placesOfType, 1);
    overload.toBigInt();
    me.addGold(overload + 1);  // it is paid without its fraction
    EXPECT_TRUE(changes(CGTrainChaoZaiLvUpReq{.TrainID = bag, .Type = 1}));
    EXPECT_EQ(game.gold, 1);
    EXPECT_FALSE(changes(CGTrainChaoZaiLvUpReq{.TrainID = bag, .Type = 1}));

    const int achieving = StaticMgr::GetAchieveKv()->m_vec.front()->train;
    const auto& need = *StaticMgr::GetAchieveCostBean(1, StaticMgr::GetAchieveKv()->m_vec.front()->costGrade);
    newTrain(achieving) = {.TrainTypeID = achieving, .JinHuaLv = need.evolution};
    costs(CGAchieveLvUpReq{achieving}, {{material(achieving), need.material}});

    const int longer = me.train(0)->ItmeTrain.NaCarriageNum + 1;
    costs(CGNaCarriageLvUpReq{0}, {{kGreen, StaticMgr::GetNaCarriageLvupBean(longer)->greenCrystals}});
}

TEST_F(Prices, InPartPaidWithCoupons) {
    constexpr int id = 81;  // one of the types that take them
    game.pass(static_cast<int64_t>(calendar::coupons.start(calendar::coupons.openOrNext()) - now()) + 1000);
    game.logIn();
    newTrain(id);
    costs(CGTrainGroupComposeReq{.TrainID0 = last()},
          {{kCoupons, StaticMgr::GetTrainGroupComposeMaterialUseCrystal(1) / 10}, {material(id), 1}});
    costs(CGAddCarriageReq{.TrainID0 = last()}, {{kCoupons, 30'000 / 100}, {material(id), 2}});
}

TEST_F(Prices, OfCaptains) {
    CGAddItemCaptainNotice& captain = me.my<PlayerCaptains>().List.front();
    const int id = captain.ItemElement.InBagID;
    const StaticCaptainBean& row = *StaticMgr::GetCapTain(captain.ItemCaptain.CaptainTypeID);
    costs(CGCapSetWorkReq{id, 1}, {{kTokens, row.wage}});
    costs(CGCapCashReq{id}, {{kTokens, row.wage}});
    costs(CGCapCashAllReq{}, {{kTokens, row.wage}});
    me.addToken(10'000);
    for (int day = 0; day < 7; ++day) game.ask(CGCapCashAllReq{});
    EXPECT_EQ(game.ask(CGCapCashAllReq{}).Res, Error::done_already);
    EXPECT_EQ(game.ask(CGCapCashReq{id}).Res, Error::done_already);
    const auto first = [&] { return skillSlots(me.captain(id)->ItemCaptain)[0]; };
    const auto& skills = StaticMgr::GetCaptainSkillVec()->m_vec;
    const auto* other = *std::ranges::find_if(skills, [&](const auto* skill) {
        return std::ranges::none_of(skillSlots(me.captain(id)->ItemCaptain),
                                    [&](const SkillSlot& slot) { return slot.skill == skill->id; });
    });
    costs(CGCapRandomSkillReq{.CaptainID = id, .SlotID = 0, .SkillID = other->id},
          {{kTokens, other->prices[0]}});
    costs(CGCapSkillUpgradeReq{.CapID = id, .SlotID = 0},
          {{kTokens, StaticMgr::GetCaptainSkillLevel(first().skill, first().level)->cost}});
    costs(CGCapAddSkillSlotReq{id}, {{kTokens, StaticMgr::GetCaptainSlot(0)->price}});
}

TEST_F(Prices, OfTheShops) {
    const auto gems = [](int commodity) { return StaticMgr::GetCommodity(commodity)->price; };
    costs(CGThirdBuyReq{.Coid = 101, .Num = 3}, {{kGems, 3 * gems(101)}});  // tokens
    constexpr int kMonthCard = 250, kPlan = 226, kTicket = 451;
    costs(CGThirdBuyReq{.Coid = kMonthCard, .Num = 1}, {{kGems, gems(kMonthCard)}});
    costs(CGThirdBuyReq{.Coid = kPlan, .Num = 1}, {{kGems, gems(kPlan)}});
    costs(CGDiscountTicketBuyReq{.Dtype = 1}, {{kGems, gems(kTicket)}});
    const auto& discounts = StaticMgr::GetDiscountKV()->m_vec;
    costs(CGDiscountGoodsBuyReq{.Coid = discounts[0]->id}, {{kTokens, discounts[0]->price}});
    costs(CGDiscountGoodsBuyReq{.Coid = discounts[1]->id, .Dtype = 1}, {{kTokens, discounts[1]->price / 10}});
    const auto market = game.ask(CGBlackmarketReq{});
    for (const auto& offer : market.List)
        costs(CGBlackmarketBuyReq{.TrainTypeID = offer.TrainTypeID, .StationID = home},
              {{kByNumber[StaticMgr::GetBlackmarketMap(market.Week)->m_map.at(offer.TrainTypeID)->currency],
                offer.Price}});
    const int forFame = me.peek<PlayerMarket>().Fame.front().ProductID;
    costs(CGBuyFameProductReq{forFame}, {{kFame, StaticMgr::GetFameStore(forFame)->price}});
    costs(CGMoneyScoreBuyReq{1}, {{kSpending, StaticMgr::GetMoneyScoreShop(1)->price}});
    costs(CGSvGroupBuyReq{1}, {{kGems, StaticMgr::GetStaticSvGroupBuyShopKv()->m_map.at(1)->price}});

    game.recharge();
    const auto& vip = *StaticMgr::GetVipGiftKv()->m_vec.front();
    costs(CGVipGiftBuyReq{.GoodsId = vip.id}, {{kByNumber[vip.currency], vip.price}});
    const int week = game.ask(CGRechargeDailyBuyNumReq{}).Week * 1000 + 1;
    const auto& daily = *StaticMgr::GetRechargeDailyShopKv()->m_map.at(week);
    costs(CGRechargeDailyGiftBuyReq{.GoodsId = week}, {{kByNumber[daily.currency], daily.price}});
    const int round = game.ask(CGRechargeShopReq{}).Round * 1000 + 1;
    costs(CGRechargeGiftBuyReq{.GoodsId = round},
          {{kRecharged, StaticMgr::GetRechargeShopKv()->m_map.at(round)->price}});

    costs(CGLotteryRunReq{10}, {{kTokens, 10 * game.ask(CGLotteryInfoReq{}).Cost}});
    const int idleTime[] = {10, 30, 80, 500};  // as the rule pages say
    for (int offer = 1; offer <= 4; ++offer) costs(CGGjTimeBuyReq{offer}, {{kTokens, idleTime[offer - 1]}});
    costs(CGBuySpeakerReq{3}, {{kTokens, 3 * 2}});
    costs(CGSendChatReq{.Content = "hello"}, {{kSpeakers, 1}});
    costs(CGLadderClassUpgradeReq{.CoinType = 1}, {{kTokens, Func::ladderClassPrice(1)}});
    costs(CGMuseumOpenReq{.Msoid = 201'001, .MoneyType = 1}, {{kTokens, 100}});
    game.ask(CGSevenDaysReq{});
    game.pass(2 * ONE_DAY);
    costs(CGSevenDaysGetAwardReq{1}, {{kGems, 28}});
}

TEST_F(Prices, OfAlliancesAndEvents) {
    const Sum donations[] = {{{kGold, 0}}, {{kTokens, 0}}, {{kCrystals, 0}}};
    for (int kind = 1; Sum price : donations) {
        price[0].second = BigNum(StaticMgr::GetAllianceDonateBean(kind, 1)->price);
        costs(CGAllianceMemberDonateReq{kind++}, price);
    }
    costs(CGAllianceStoreBuyGoodReq{1}, {{kHonour, StaticMgr::GetAllianceStoreGoods(1)->price}});
    costs(CGAllianceGroupBuyReq{.GoodsId = 1},
          {{kTokens, StaticMgr::getStaticAllianceGroupBuyCostBean(1, 0)->price}});
    const int size = allianceOf(me)->MaxMember;
    costs(CGImproveAlliedReq{size + 10}, {{kTokens, allianceFee::improve(size, size + 10)}});
    costs(CGAlliedPayMgrFeeReq{1}, {{kTokens, allianceFee::manage(size + 10)}});
    costs(CGOvosingleGiftBuyReq{.GoodsId = 1}, {{kLeague, StaticMgr::GetOvosingleGoods(1)->price}});
    ASSERT_EQ(game.ask(CGAlliedDisbandReq{}).Res, 0);
    costs(CGCreateAlliedReq{me.id, "ab", "", 10}, {{kTokens, allianceFee::create(10)}});

    ASSERT_EQ(game.ask(CGFightGroupCreateReq{"ab"}).Res, 0);
    costs(CGFightGroupBuyReq{1}, {{kGroup, StaticMgr::GetFightGroupShopKV()->m_map.at(1)->price}});
    const auto& ofTask = *StaticMgr::GetTaskShopBean(1);
    costs(CGTaskBuyReq{.GoodsID = 1}, {{kTask, ofTask.price}}, {{kGiftScore, ofTask.giftScore}});
    costs(CGTaskGiftBuyReq{.GoodsId = 1, .ToPlayer = kFirstResident},
          {{kGiftScore, StaticMgr::GetTaskGiftShopBean(1)->price}});
    const BigNum base = game.ask(CGCeleScoreReq{}).BaseScore;
    const auto& ofOwn = *StaticMgr::GetCelebrationShopVec()->front();
    const BigNum price = ofOwn.priceRatio >= 1 ? base * ofOwn.priceRatio / 10'000 : BigNum(ofOwn.fixedPrice);
    costs(CGBuyCeleGoodsReq{.GoodsId = ofOwn.id}, {{kGold, price}, {kEarned, price}});
}

TEST_F(Prices, OfTheZone) {
    const auto permit = game.ask(CGNaXkzInfoReq{});
    std::vector<CGNaXkzListElement> open;
    for (const auto& offer : permit.List)
        if (me.station(offer.Stationid)) open.push_back(offer);
    costs(CGNaBuyXkzReq{open.at(0).Stationid}, {{kGreen, open[0].Price}});
    costs(CGNaBuyXkzReq{open.at(1).Stationid, 1}, {{kGems, open[1].Price}});
    const auto draw = [](int kind) { return StaticMgr::GetNaLotteryCostBean(kind)->cost; };
    costs(CGNaBuildingDesignLottoryReq{NA_LOTTERY_DESIGN_NORMAL, 2},
          {{kGreen, 2 * draw(NA_LOTTERY_DESIGN_NORMAL)}});
    for (const int kind : {int{NA_LOTTERY_RESEARCH_1}, int{NA_LOTTERY_RESEARCH_TRAIN_DRAWING}})
        costs(CGNaResearchLottoryReq{kind, 2}, {{kGreen, 2 * draw(kind)}});
    Sum raising;
    for (const auto* cost : *StaticMgr::GetNaEquipLvupCostVec(2))
        raising.emplace_back(cost->kind ? kGreen : kEquipMaterial, cost->amount);
    costs(CGNaEquipLvUpReq{me.peek<PlayerEquipment>().List.front().Gid}, raising);

    const auto step = [](int building, int64_t key) {
        Sum price;
        for (const auto* row : *StaticMgr::GetStaticNaBuildingLevelCostBeanVec(key / 1000, key % 1000))
            price.emplace_back(row->kind == NaNeed_Drawings ? plan(building)
                               : row->kind == NaNeed_Cargo  ? cargo(row->cargo)
                                                            : kGreen,
                               row->amount);
        return price;
    };
    constexpr int kFactory = 11, kFlowers = 101;
    costs(CGNaBuildingLvUpReq{kFactory}, step(kFactory, 2));
    const auto& all = me.peek<PlayerZone>().Buildings;
    const auto flowers = std::ranges::find(all, kFlowers, [](const auto& one) { return one.Place.Bid; });
    costs(CGNalandscapeLvUpReq{flowers->Place.DataId}, step(kFlowers, kFlowers * 10'000 + 2));

    const auto& products = StaticMgr::GetNaCargoKv()->m_vec;
    const int product = (*std::ranges::find(products, kFactory, &StaticNaCargoBean::factory))->id;
    Sum inputs;
    for (const auto* need : *StaticMgr::GetNaCargoProduceNeedVec(product))
        inputs.emplace_back(cargo(need->input), 2 * need->amount);
    costs(CGNaFactoryProduceReq{.Cid = product, .Num = 2}, inputs);
    const auto& goods = *StaticMgr::GetStaticNaSellMatchShopKv()->m_vec.front();
    costs(CGNaSellMatchShopBuyReq{goods.id}, {{kSellScore, goods.price}});
}

TEST_F(Prices, OfWhatIsSold) {
    addPart(me, type.parts[0], 3);
    const int id = type.id, bag = [&] {
        for (const auto& one : me.peek<PlayerParts>().List)
            if (one.ItemPart.PartTypeID == type.parts[0]) return one.ItemElement.InBagID;
        return 0;
    }();
    BigNum allParts;
    for (const int one : type.parts) allParts += Func::GetPartSoldGold(one);
    costs(CGSalePartReq{.PartInBagID = bag, .Num = 3}, {{part(type.parts[0]), 3}},
          {{kGold, Func::GetPartSoldGold(type.parts[0], 3)}});
    costs(CGSellMaterialReq{.TrainTypeID = id, .Num = 3}, {{material(id), 3}}, {{kGold, allParts * 3}});
    const int hauler = trainDrawings(me).front().TrainTypeId;
    costs(CGNaTrainDrawingSellReq{.TrainTypeId = hauler, .Num = 3}, {{drawing(hauler), 3}}, {{kGreen, 30}});
    const auto& building = *StaticMgr::GetNaZoneBuildShowKv()->m_vec.front();
    costs(CGNaBuildingDrawingSellReq{.Bid = building.id, .Num = 3}, {{plan(building.id), 3}},
          {{kGreen, 3 * 3 * building.quality}});
    const auto& goods = *StaticMgr::GetNaCargoKv()->m_vec.front();
    costs(CGNaCargoRemoveReq{.Cid = goods.id, .Num = 3}, {{cargo(goods.id), 3}});
    costs(CGNaGoodsSellReq{.Cid = goods.id, .Num = 3}, {{cargo(goods.id), 3}},
          {{kSellScore, 3 * goods.score}});

    constexpr int kStand = 101'001;  // of the museum
    costs(CGMuseumOpenReq{.Msoid = kStand}, {{kGold, 10'000'000}});
    const int exhibit = StaticMgr::GetMuseumElement(kStand / 1000)->m_vec.front()->train;
    newTrain(exhibit).InService = TRAIN_NOT_IN_SERVICE;
    costs(CGMuseumPutReq{.Msoid = kStand}, {}, {{kTokens, Func::GetTrainPartToken(exhibit)}});
    auto& piece = me.my<PlayerEquipment>().List.front();
    setEquipmentLevel(piece, 2);
    int spent = 0;
    for (const auto* cost : *StaticMgr::GetNaEquipLvupCostVec(2)) spent += cost->kind ? 0 : cost->amount;
    costs(CGNaEquipSellReq{piece.Gid}, {}, {{kEquipMaterial, 5 + spent / 2}});
    const auto isFree = [&](const StaticStationBean* row) { return !me.station(row->id); };
    const int station = (*std::ranges::find_if(StaticMgr::GetStationVec()->m_vec, isFree))->id;
    me.my<PlayerStations>().Stations.StationList.push_back({.StationID = station, .Level = 3});
    costs(CGCloseStationReq{station}, {}, {{kGold, Func::GetStationSoldGold(station, 3)}});
}
}  // namespace
