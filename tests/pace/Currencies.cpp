#include "tests/pace/Currencies.h"

#include "server/records/FightGroups.h"
#include "server/records/League.h"
#include "server/records/SellMatch.h"

namespace {
constexpr int kFirstGoods = 1;
constexpr int kResident = 140;
}  // namespace

Currencies::Currencies(PlayedGame& game) : game_(game) {
    Player& me = *game.player;
    const auto purse = [&me](int bagType) { return [&me, bagType] { return me.purse(bagType).toDouble(); }; };
    const auto by = [this](auto request) { return [this, request] { does(request); }; };
    constexpr int kGold = 1, kCrystals = 3, kTaskGoodsForAGift = 4, kGreenCrystals = 301;
    all_ = {
        {"gold", [&] { return me.info().Gold.toDouble(); }, by(CGAllianceMemberDonateReq{.Type = kGold})},
        {"tokens", [&] { return me.info().Token; }},
        {"gems", [&] { return me.info().Rmb; }},
        {"crystals", [&] { return me.info().Crystal; }, by(CGAllianceMemberDonateReq{.Type = kCrystals})},
        {"spending score", purse(BagType_MoneyScore), by(CGMoneyScoreBuyReq{kFirstGoods})},
        {"green crystals", [&] { return me.info().GreenCrystal; }},
        {"sell score", [&] { return me.peek<PlayerSellMatch>().ToSpend; },
         by(CGNaSellMatchShopBuyReq{kGreenCrystals}),
         [&] {
             for (const auto& [cargo, count] : std::vector(me.peek<PlayerZoneCargo>().Stock))
                 does(CGNaGoodsSellReq{cargo, count});
         }},
        {"equipment material", [&] { return me.info().EquipMaterial; },
         [&] { does(CGNaEquipLvUpReq{me.peek<PlayerEquipment>().List.at(0).Gid}); }},
        {"honour", purse(BagType_AllianceHonor), by(CGAllianceStoreBuyGoodReq{kFirstGoods})},
        {"league points", [&] { return me.peek<PlayerLeague>().Score; },
         by(CGOvosingleGiftBuyReq{.GoodsId = kFirstGoods})},
        {"fight group score", [&] { return me.peek<PlayerFightGroup>().Score; },
         by(CGFightGroupBuyReq{kFirstGoods})},
        {"task score", [&] { return game.ask(CGTaskTlsReq{}).Score; },
         by(CGTaskBuyReq{.GoodsID = kFirstGoods})},
        {"gift score", [&] { return game.ask(CGTaskTlsReq{}).Giftscore; },
         by(CGTaskGiftBuyReq{.GoodsId = kFirstGoods, .ToPlayer = kResident}),
         by(CGTaskBuyReq{.GoodsID = kTaskGoodsForAGift})},
        {"celebration score", [&] { return game.ask(CGCeleScoreReq{}).Score.toDouble(); },
         by(CGBuyCeleGoodsReq{.GoodsId = kFirstGoods})},
        {"stored power", [&] { return me.peek<PlayerPurse>().Power; }, [this] { spendPower(); }},
        {"fame", purse(BagType_Red), [this] { spendFame(); }},
        // The only one that takes real money; its gems pay for the last.
        {"recharge score", [&] { return game.ask(CGRechargeShopReq{}).Score; },
         [&] {
             waitFor(calendar::rechargeShop);
             does(CGRechargeGiftBuyReq{.GoodsId = game.ask(CGRechargeShopReq{}).List.at(0).GoodsId});
         },
         [&] { game.recharge(), game.recharge(); }},
        {"coupons", [&] { return me.info().LotteryCoupon; }, [this] { spendCoupon(); },
         [this] {
             constexpr int kTokensForGems = 103;
             waitFor(calendar::coupons);
             does(CGThirdBuyReq{.Coid = kTokensForGems, .Num = 1});
             does(CGLotteryRunReq{.Context = 10});
         }},
    };
}

void Currencies::look() {
    for (Currency& one : all_) {
        const double before = std::exchange(one.last, one.balance());
        one.rose |= one.last > before;
        one.fell |= one.last < before;
    }
}

void Currencies::expectAllEarnedAndSpent() {
    for (Currency& one : all_) {
        SCOPED_TRACE(one.name);
        if (one.earn) one.earn();
        look();
        EXPECT_TRUE(one.rose);
        if (one.spend) {
            one.fell = false;  // it may have lapsed
            one.spend();
            look();
        }
        EXPECT_TRUE(one.fell);
    }
}

void Currencies::waitFor(const Cycle& period) {
    while (!period.isOpen()) game_.pass(ONE_DAY);
    game_.logIn();
}

/// The captains' trains run out of their own. A wage that ends in this hour would stop them.
void Currencies::spendPower() {
    game_.ask(CGCapCashAllReq{});
    for (const auto& captain : std::vector(game_.player->peek<PlayerCaptains>().List))
        game_.ask(CGTrainAutoRechangeReq{.TrainID = captain.ItemCaptain.TrainID, .IsAuto = 1});
    game_.pass(ONE_DAY / 24);
}

void Currencies::spendFame() {
    constexpr int kStoreLevel = 90;  // some weeks further
    int& level = game_.player->info().Level;
    level = std::max(level, kStoreLevel);
    const auto offer = std::ranges::min(game_.player->peek<PlayerMarket>().Fame, {}, [](const auto& one) {
        return StaticMgr::GetFameStore(one.ProductID)->price;
    });
    does(CGBuyFameProductReq{offer.ProductID});
}

/// On coupling two theme trains.
void Currencies::spendCoupon() {
    constexpr int kTheme = 81;
    Player& me = *game_.player;
    does(CGBuyTrainReq{.TrainTypeID = kTheme, .Num = 1, .IsMaterial = 1});
    does(CGGarageUpgradeReq{});
    does(CGBuyTrainReq{.TrainTypeID = kTheme,
                       .StationID = me.peek<PlayerStations>().Stations.StationList.front().StationID,
                       .Num = 1});
    does(CGTrainGroupComposeReq{.TrainID0 = me.peek<PlayerTrains>().List.back().ItemElement.InBagID});
}
