// The figure in a question is what is then taken or, of a sale, paid: the real client against the real rules.
#include <algorithm>
#include <regex>

#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "player/Views.h"
#include "tests/shell/PlayedShell.h"
#include "widgets/Ui.h"

namespace {

using Day = const char*;
constexpr Day kPlain = "2027-01-06T12:00", kHalfPrices = "2027-01-09T12:00",  // and cheap tokens and crystals
    kCoupons = "2027-01-16T12:00";  // cheap green crystals, coupling and carriages as well

constexpr std::string_view kBeside = " beside ";

struct PricesShown : PlayedShell, testing::WithParamInterface<Day> {
    void SetUp() override {
        PlayedShell::SetUp();
        Clock::setDate(GetParam());
        world->login.everyoneHasARole = true;
        world->game.passGuide = 1;
        world->game.beginnings = {"rich", "famous", "zone", "trader", "leader", "collector"};
        start();
        ASSERT_TRUE(play("until lan1.png\ntap lan1.png"));
        ASSERT_TRUE(until([] { return panels().isShown(Panel::PublicNotice); }));
        for (const Panel atLogin :
             {Panel::PublicNotice, Panel::BuyGiftPanel, Panel::WelfareMainPanel, Panel::BuyGoldPanel})
            panels().close(atLogin);
    }
    void TearDown() override {
        PlayedShell::TearDown();
        Clock::setReal();
    }

    std::map<std::string, BigNum> balances() {
        Store& store = world->store;
        const int id = hub().info.PlayerID;
        const CGPlayerInfoNotice& me = store.peek<PlayerProfile>(id).Info;
        std::map<std::string, BigNum> all{
            {"gold", me.Gold},        {"tokens", me.Token},          {"gems", me.Rmb},
            {"crystals", me.Crystal}, {"coupons", me.LotteryCoupon}, {"green crystals", me.GreenCrystal}};
        for (const auto& [bag, amount] : store.peek<PlayerPurse>(id).List)
            all["purse " + std::to_string(bag)] = amount;
        return all;
    }
    static void collect(const Node& node, std::string& texts) {
        const auto is = node.describe();
        if (std::string_view(is.kind) == "label") texts += is.text + '\n';
        for (const auto& child : node.children())
            if (child->isVisible()) collect(*child, texts);
    }
    /// In the question or, where there is none, on the whole screen.
    static std::set<std::string> figures() {
        std::set<std::string> all;
        const std::regex number("[0-9]+");
        for (Node* place : std::initializer_list<Node*>{&ui::box(), director::scene()}) {
            std::string texts;
            collect(*place, texts);
            for (std::sregex_iterator it(texts.begin(), texts.end(), number), end; it != end; ++it)
                all.insert(it->str());
            if (!all.empty()) break;
        }
        return all;
    }

    struct Opened {
        Panel panel;
        std::vector<int> args = {};
    };
    /// Taps what leads to the question, and then the answer.
    void expectTrue(const Opened& opened, const std::vector<std::string>& taps,
                    const std::string& answer = "是") {
        SCOPED_TRACE(testing::PrintToString(taps));
        panels().close(std::exchange(last_, opened.panel));
        panels().show(opened.panel, {.numbers = {opened.args.begin(), opened.args.end()}});
        play("wait 600");
        // What the purchase before has brought
        while (panels().isShown(Panel::AwardTipsListUI)) panels().close(Panel::AwardTipsListUI);
        while (ui::box().GetShow()) ui::box().closeTop();
        for (const std::string& tap : taps) {
            const std::string there =
                tap.substr(tap.find(kBeside) == tap.npos ? 0 : tap.find(kBeside) + kBeside.size());
            ASSERT_TRUE(play("until " + there + "\nwait 300\ntap " + tap + "\nwait 300"));
        }

        const auto before = balances();
        const auto shown = figures();
        ASSERT_TRUE(play("tap " + answer));
        EXPECT_TRUE(until([&] { return balances() != before; }, 3000)) << "nothing was paid";
        play("wait 600");
        std::map<std::string, BigNum> taken, got;
        for (const auto& [money, amount] : balances()) {
            const auto old = before.find(money);
            const BigNum change = old == before.end() ? amount : amount - old->second;
            if (change != 0) (change < 0 ? taken : got)[money] = change < 0 ? -change : change;
        }
        for (const auto& [money, amount] : taken.empty() ? got : taken)
            EXPECT_TRUE(shown.contains(std::to_string(amount.toI64())))
                << amount.toI64() << " " << money << ", but there stood " << testing::PrintToString(shown);
    }

 private:
    Panel last_ = Panel::None;
};

TEST_P(PricesShown, OfGoodsByNumber) {
    const auto& trains = StaticMgr::GetTrainVec()->m_vec;
    const auto& forGems = **std::ranges::find_if(trains, [](const auto* row) { return row->gems > 0; });
    const auto& commodities = StaticMgr::GetCommodityKv()->m_vec;
    const auto& offer = **std::ranges::find_if(commodities, [](const auto* row) { return row->onSale; });
    const int tokens = 101, gold = 11, crystals = 219, greenCrystals = 1385;
    const std::vector<std::vector<int>> all = {
        {InputNum_Type_BuyPart, 0, 0, offer.id},
        {InputNum_Type_ThirdBuy, tokens},
        {InputNum_Type_ThirdBuy, gold},
        {InputNum_Type_ThirdBuy, crystals},
        {InputNum_Type_ThirdBuy, greenCrystals},
        {InputNum_Type_SellPart, (*hub().railway.depot.GetPartDataVec().begin()).item.InBagID},
        {InputNum_Type_NaDesignLottery, NA_LOTTERY_DESIGN_NORMAL, 3},
        {InputNum_Type_NaReserchLottery, NA_LOTTERY_RESEARCH_1, 3},
    };
    for (const auto& args : all) expectTrue({Panel::InputNumPanel, args}, {"最大", "确定"});
    expectTrue({Panel::InputNumPanel, {InputNum_Type_BuyTrain, forGems.id}}, {"+", "确定"}, "购买");
}

TEST_P(PricesShown, OfTheShops) {
    expectTrue({Panel::MarketListUI}, {"购买"});
    expectTrue({Panel::MarketListUI}, {"零件", "购买"});
    expectTrue({Panel::MarketListUI}, {"积分商店", "购买"});
    expectTrue({Panel::MarketListUI}, {"声望商店", "购买"});
    hub().ReqBlackmarket();
    expectTrue({Panel::BlackMarketPanel}, {"购买"});
    expectTrue({Panel::BlackMarketPanel}, {"水晶", "购买"});
    expectTrue({Panel::BlackMarketPanel}, {"折扣券", "购买"});
    expectTrue({Panel::BlackMarketPanel}, {"折扣商店", "购买"}, "用券购买");
    expectTrue({Panel::BlackMarketPanel}, {"全服团购", "参团"});
    expectTrue({Panel::WelfareMainPanel}, {"福利卡", "购买"});
    expectTrue({Panel::BuyGiftPanel}, {"购买"});
    expectTrue({Panel::MuseumTrainPanel, {1}}, {"开启展位"}, "点卷");
    expectTrue({Panel::MuseumTrainPanel, {2}}, {"开启展位"}, "金币");
    expectTrue({Panel::GjBuyTimePanel}, {"购买"});
    expectTrue({Panel::LadderMatchMain}, {"升段"}, "升段");
}

TEST_P(PricesShown, OfAlliances) {
    expectTrue({Panel::AllianceDetailPanel}, {"管理", "缴费"});
    expectTrue({Panel::AllianceDetailPanel}, {"管理", "100人", "扩充"});
    expectTrue({Panel::AllianceDetailPanel}, {"捐献", "捐献 beside 20000"});
    expectTrue({Panel::AllianceDetailPanel}, {"商店", "购买 beside 150荣誉"});
    expectTrue({Panel::AllianceGroupBuyPanel}, {"购买"});
}

TEST_P(PricesShown, OfStations) {
    std::set<int> provinces;
    for (const StationData& station : hub().railway.stations())
        provinces.insert(StaticMgr::GetStation(station.id())->province);
    const auto closed = std::ranges::find_if(StaticMgr::GetStationVec()->m_vec, [&](const auto* row) {
        return provinces.contains(row->province) && !hub().railway.GetStationDataByID(row->id);
    });
    expectTrue({Panel::OpenStationPanel, {(*closed)->id}}, {"点卷开通"});
    views().showStation();
    expectTrue({Panel::StationSysPanel}, {"广告"});
    expectTrue({Panel::StationSysPanel}, {"定向广告"});
    expectTrue({Panel::StationSysPanel}, {"升级"});
    for (const StationData& station : hub().railway.stations())
        if (station.trains.empty()) hub().EnterStation(station.id());
    expectTrue({Panel::StationSysPanel}, {"出售"});
}

TEST_P(PricesShown, OfTrainsAndCaptains) {
    const int train = (*hub().railway.trains().begin()).id(),
              captain = (*hub().railway.captains().begin()).id();
    expectTrue({Panel::TrainDetailPanel, {train}}, {"升级 beside 速度"});
    expectTrue({Panel::TrainGarageListUI}, {"启用"});
    expectTrue({Panel::TrainGarageListUI}, {"材料", "启用"});
    expectTrue({Panel::CaptainGaragePanel}, {"上岗"});
    expectTrue({Panel::CaptainGaragePanel}, {"工作", "发薪"});
    expectTrue({Panel::CaptainSkillPanel, {captain}}, {"增加技能"});
    expectTrue({Panel::CaptainSkillPanel, {captain}}, {"升级"});
    expectTrue({Panel::CaptainRandomSkillPanel, {captain, 0}}, {"换一个", "确定"});
    expectTrue({Panel::CaptainGaragePanel},
               {"编组", "主火车", "arrow2_up.png beside close_up.png", "雷鸣号", "restart_up.png"});
    expectTrue({Panel::CaptainGaragePanel},
               {"强化", "主火车", "arrow2_up.png beside close_up.png", "雷鸣号", "强化 beside 副火车"});
    expectTrue({Panel::ChatPanel}, {"购买"}, "买1个");
}

INSTANTIATE_TEST_SUITE_P(OnEveryKindOfDay, PricesShown, testing::Values(kPlain, kHalfPrices, kCoupons));

}  // namespace
