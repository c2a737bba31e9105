// The figure in a question is what is then taken or, of a sale, paid: the real client against the real rules.
#include <algorithm>
#include <regex>

#include "player/AllPanels.h"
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
        ASSERT_TRUE(until([] { return panel::PublicNotice::isShown(); }));
        for (const Panel atLogin : {"PublicNotice", "BuyGiftPanel", "WelfareMainPanel", "BuyGoldPanel"})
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
        template <class Values>
        Opened(const Values& values) : panel(Values::kName), values(values) {}
        Panel panel;
        std::any values;
    };
    /// Taps what leads to the question, and then the answer.
    void expectTrue(const Opened& opened, const std::vector<std::string>& taps,
                    const std::string& answer = "是") {
        SCOPED_TRACE(testing::PrintToString(taps));
        panels().close(std::exchange(last_, opened.panel));
        panels().show(opened.panel, opened.values);
        play("wait 600");
        // What the purchase before has brought
        while (panel::AwardTipsListUI::isShown()) panel::AwardTipsListUI::close();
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
    Panel last_;
};

TEST_P(PricesShown, OfGoodsByNumber) {
    const auto& trains = StaticMgr::GetTrainVec()->m_vec;
    const auto& forGems = **std::ranges::find_if(trains, [](const auto* row) { return row->gems > 0; });
    const auto& commodities = StaticMgr::GetCommodityKv()->m_vec;
    const auto& offer = **std::ranges::find_if(commodities, [](const auto* row) { return row->onSale; });
    const int tokens = 101, gold = 11, crystals = 219, greenCrystals = 1385;
    const std::vector<panel::InputNumPanel> all = {
        {.purpose = InputNum_Type_BuyPart, .id = 0, .beside = offer.id},
        {.purpose = InputNum_Type_ThirdBuy, .id = tokens},
        {.purpose = InputNum_Type_ThirdBuy, .id = gold},
        {.purpose = InputNum_Type_ThirdBuy, .id = crystals},
        {.purpose = InputNum_Type_ThirdBuy, .id = greenCrystals},
        {.purpose = InputNum_Type_SellPart,
         .id = (*hub().railway.depot.GetPartDataVec().begin()).item.InBagID},
        {.purpose = InputNum_Type_NaDesignLottery, .id = NA_LOTTERY_DESIGN_NORMAL, .most = 3},
        {.purpose = InputNum_Type_NaReserchLottery, .id = NA_LOTTERY_RESEARCH_1, .most = 3},
    };
    for (const auto& args : all) expectTrue(args, {"最大", "确定"});
    expectTrue(panel::InputNumPanel{.purpose = InputNum_Type_BuyTrain, .id = forGems.id}, {"+", "确定"},
               "购买");
}

TEST_P(PricesShown, OfTheShops) {
    expectTrue(panel::MarketListUI{}, {"购买"});
    expectTrue(panel::MarketListUI{}, {"零件", "购买"});
    expectTrue(panel::MarketListUI{}, {"积分商店", "购买"});
    expectTrue(panel::MarketListUI{}, {"声望商店", "购买"});
    hub().ReqBlackmarket();
    expectTrue(panel::BlackMarketPanel{}, {"购买"});
    expectTrue(panel::BlackMarketPanel{}, {"水晶", "购买"});
    expectTrue(panel::BlackMarketPanel{}, {"折扣券", "购买"});
    expectTrue(panel::BlackMarketPanel{}, {"折扣商店", "购买"}, "用券购买");
    expectTrue(panel::BlackMarketPanel{}, {"全服团购", "参团"});
    expectTrue(panel::WelfareMainPanel{}, {"福利卡", "购买"});
    expectTrue(panel::BuyGiftPanel{}, {"购买"});
    expectTrue(panel::MuseumTrainPanel{.room = 1}, {"开启展位"}, "点卷");
    expectTrue(panel::MuseumTrainPanel{.room = 2}, {"开启展位"}, "金币");
    expectTrue(panel::GjBuyTimePanel{}, {"购买"});
    expectTrue(panel::LadderMatchMain{}, {"升段"}, "升段");
}

TEST_P(PricesShown, OfAlliances) {
    expectTrue(panel::AllianceDetailPanel{}, {"管理", "缴费"});
    expectTrue(panel::AllianceDetailPanel{}, {"管理", "100人", "扩充"});
    expectTrue(panel::AllianceDetailPanel{}, {"捐献", "捐献 beside 20000"});
    expectTrue(panel::AllianceDetailPanel{}, {"商店", "购买 beside 150荣誉"});
    expectTrue(panel::AllianceGroupBuyPanel{}, {"购买"});
}

TEST_P(PricesShown, OfStations) {
    std::set<int> provinces;
    for (const StationData& station : hub().railway.stations())
        provinces.insert(StaticMgr::GetStation(station.id())->province);
    const auto closed = std::ranges::find_if(StaticMgr::GetStationVec()->m_vec, [&](const auto* row) {
        return provinces.contains(row->province) && !hub().railway.GetStationDataByID(row->id);
    });
    expectTrue(panel::OpenStationPanel{.station = (*closed)->id}, {"点卷开通"});
    views().showStation();
    expectTrue(panel::StationSysPanel{}, {"广告"});
    expectTrue(panel::StationSysPanel{}, {"定向广告"});
    expectTrue(panel::StationSysPanel{}, {"升级"});
    for (const StationData& station : hub().railway.stations())
        if (station.trains.empty()) hub().EnterStation(station.id());
    expectTrue(panel::StationSysPanel{}, {"出售"});
}

TEST_P(PricesShown, OfTrainsAndCaptains) {
    const int train = (*hub().railway.trains().begin()).id(),
              captain = (*hub().railway.captains().begin()).id();
    expectTrue(panel::TrainDetailPanel{.train = train}, {"升级 beside 速度"});
    expectTrue(panel::TrainGarageListUI{}, {"启用"});
    expectTrue(panel::TrainGarageListUI{}, {"材料", "启用"});
    expectTrue(panel::CaptainGaragePanel{}, {"上岗"});
    expectTrue(panel::CaptainGaragePanel{}, {"工作", "发薪"});
    expectTrue(panel::CaptainSkillPanel{.captain = captain}, {"增加技能"});
    expectTrue(panel::CaptainSkillPanel{.captain = captain}, {"升级"});
    expectTrue(panel::CaptainRandomSkillPanel{.captain = captain, .slot = 0}, {"换一个", "确定"});
    // The first train of all is last in the list, whatever trains are added to the game.
    const std::string next = "arrow2_up.png beside close_up.png";
    expectTrue(panel::CaptainGaragePanel{}, {"编组", "主火车", next, next, "晨光号", "restart_up.png"});
    expectTrue(panel::CaptainGaragePanel{}, {"强化", "主火车", next, next, "晨光号", "强化 beside 副火车"});
    expectTrue(panel::ChatPanel{}, {"购买"}, "买1个");
}

INSTANTIATE_TEST_SUITE_P(OnEveryKindOfDay, PricesShown, testing::Values(kPlain, kHalfPrices, kCoupons));

}  // namespace
