// Several players' hubs on one server: two who do what friends do, and five robots who do anything at once,
// on lines that fail them. Seeds are chosen as for the robot's week.
#include <list>
#include <random>

#include "server/Alliances.h"
#include "server/records/League.h"
#include "server/records/StationFight.h"
#include "staticdata/StaticMgr.h"
#include "tests/player/HubStage.h"
#include "tests/robot/Books.h"
#include "tests/robot/Lines.h"

namespace {

class Company : public HubStage {
 protected:
    struct Client {
        std::string user;
        std::unique_ptr<GamePlayer> hub{};
        BadLine wire{};
        std::unique_ptr<GameLine> line{};
        /// The screens know one hub only: that of whoever acted last.
        GamePlayer* operator->() { return g_pGamePlayer = hub.get(); }
        int id() const { return hub->info.PlayerID; }
    };

    void SetUp() override {
        HubStage::SetUp();
        hub.reset();
        Clock::setManual(static_cast<int64_t>(calendar::week.start(calendar::week.number()) + kHourMs));
        servers_.emplace("", 1);
    }
    void TearDown() override {
        for (Client& client : clients_) client.hub.reset();
        clients_.clear();
        servers_.reset();
        HubStage::TearDown();
    }

    World& world() { return servers_->game.world; }
    Client& arrive(const std::string& user, std::vector<std::string> beginnings) {
        servers_->game.beginnings = std::move(beginnings);
        logIn(clients_.emplace_back(user));
        return clients_.back();
    }
    void logIn(Client& client) {
        client.wire = BadLine();
        client.line =
            std::make_unique<GameLine>(client.hub, servers_->ticketOf(client.user), client.wire.takeClient());
        servers_->game.join(client.wire.takeServer());
        client.line->start();
        listen();
    }
    /// Until everybody has heard everything.
    void listen() {
        Clock::advance(1000);
        for (bool moved = true; std::exchange(moved, false);) {
            for (Client& client : clients_) moved |= client.line && client.wire.carry();
            servers_->game.step();
            for (Client& client : clients_) {
                if (!client.line) continue;
                const int heard = client.line->heard;
                g_pGamePlayer = client.hub.get();
                moved |= client.wire.carry();
                client.line->Update();
                if (client.hub) client->update();
                moved |= client.line->heard != heard || client.wire.carry();
            }
        }
        Func::setServerClock({});  // one for all
    }
    static void closeBoxes() {
        ui::box().closeAllWaits();
        while (ui::box().GetShow()) ui::box().closeTop();
    }

    std::optional<Servers> servers_;
    std::list<Client> clients_;
};

TEST_F(Company, OneInvitesTheOtherAndEachSeesWhatTheOtherDoes) {
    Client &anna = arrive("anna", {"rich"}), &bert = arrive("bert", {"rich"});
    anna->ReqCreateAlliance("两个人", "", 10);
    listen();
    closeBoxes();
    anna->ReqAlliedInvitedToJoin(bert.id());
    listen();
    ASSERT_EQ(g_pGamePlayer, bert.hub.get());
    ASSERT_TRUE(play("until 联盟“两个人”邀请你加入\ntap 同意"));
    listen();
    EXPECT_TRUE(reads("你已加入联盟！ 两个人"));

    for (Client* one : {&anna, &bert}) {
        (*one)->reqSendChat(ChatData::TAG_ALLI, one->user);
        (*one)->reqAllianceMemberDonate(AllianceDonations::Token);
        listen();
    }
    anna->reqAllianceDonate();
    listen();
    const int activity = StaticMgr::GetAllianceDonateBean(AllianceDonations::Token, 1)->activity;
    for (Client& one : clients_) {
        EXPECT_EQ(one->alliance.ain.value().CurMember, 2);
        EXPECT_EQ(one->alliance.isLeader, &one == &anna);
        EXPECT_EQ(one->alliance.donations.value().active, 2 * activity);
        EXPECT_EQ(one->alliance.donations.value().left(), 4);
        const auto& lines = one->chat.getChatData(ChatData::TAG_ALLI);
        ASSERT_EQ(lines.size(), 2u);
        EXPECT_EQ(lines[0].Content + lines[1].Content, "bertanna");
    }
}

TEST_F(Company, OneAsksTheOtherForHelpInAFightAndRemovesHimBehindHisBack) {
    Client &anna = arrive("anna", {"rich", "leader"}), &bert = arrive("bert", {"rich", "leader"});
    bert->reqAllianceStationFightMyInfo();
    anna->reqAllianceMemberStationFightSign(1);
    listen();
    closeBoxes();
    anna->reqAllianceStationFightInvite(bert.id());
    listen();
    ASSERT_TRUE(play("until 联盟“汽笛之家”邀请你的联盟援助\ntap 加入"));
    listen();
    bert->reqAllianceStationFightMyInfo();  // as the tab does when it is chosen
    listen();
    EXPECT_EQ(bert->alliance.stationFight.getAsfState(), AllianceStationFight::State::Helping);
    closeBoxes();

    anna->reqAllianceStationFightKickHelp(bert.hub->alliance.ownId());
    listen();
    bert->reqAllianceStationFightQuitHelp();
    listen();
    EXPECT_TRUE(reads("这个联盟没有在援助"));
}

class Crowd : public Company, public testing::WithParamInterface<unsigned> {
 protected:
    void SetUp() override {
        Func::seedRandom(GetParam());
        Company::SetUp();
    }

    int dice(int sides) { return static_cast<int>(random_() % static_cast<unsigned>(sides)); }
    int somebody() {
        return dice(4) ? std::next(clients_.begin(), dice(static_cast<int>(clients_.size())))->id()
                       : kFirstResident + dice(kResidents);
    }
    /// Mostly where the others are.
    int someAlliance() {
        return dice(4) ? world().player(somebody())->peek<PlayerAlliance>().ID
                       : dice(world().peek<AllianceList>().LastID + 2);
    }

    void doSomething(Client& me) {
        const Alliance* own = allianceOf(*world().player(me.id()));
        const int applicant = own && !own->Applicants.empty() ? own->Applicants.back().PlayerID : somebody();
        const auto oneIn = [&](int times, std::function<void()> deed) { return dice(times) ? [] {} : deed; };
        const auto send = [&](auto request) { me->ask(request, [](auto&) {}); };
        const std::function<void()> deeds[] = {
            [&] { me->ReqJoinToAllied(someAlliance()); },
            [&] { me->ReqCancelJoin(someAlliance()); },
            [&] { me->ReqAlliedInfo(me.id()); },
            [&] { me->ReqAlliedApproval(applicant); },
            [&] { me->ReqRefusedApplicant(somebody()); },
            [&] { me->SetAutoRefusedApp(!dice(5)); },
            [&] { me->ReqAlliedInvitedToJoin(somebody()); },
            [&] { send(CGAlliedInviteAcceptReq{me.id(), someAlliance()}); },
            oneIn(2, [&] { me->ReqAlliedRemoveMember(dice(2) ? me.id() : somebody()); }),
            oneIn(6, [&] { me->ReqCreateAlliance("联盟" + std::to_string(dice(9)), "", 10); }),
            oneIn(8, [&] { me->ReqAlliedDisband(); }),
            oneIn(4, [&] { me->ReqChgAllianceOwner(somebody()); }),
            [&] { me->ReqSetAllianceMgr(somebody()); },
            [&] { me->ReqImproveAllied(10 * dice(4)); },
            [&] { me->ReqAlliedPayMgrFee(1); },
            [&] { me->ReqGiveAwardToSomeone(somebody(), dice(3)); },
            [&] { me->reqAllianceMemberDonate(dice(4)); },
            [&] { me->reqAllianceStoreRight(dice(4), somebody(), dice(2)); },
            [&] { me->reqAllianceStoreBuyGood(dice(4)); },
            [&] { me->reqAllianceGroupBuy(dice(2), 0); },
            [&] { send(CGAllianceOvoSendReq{somebody()}); },
            [&] { send(CGOvosingleGiftBuyReq{.GoodsId = dice(3), .ToPlayer = somebody()}); },
            [&] { send(CGAllianceOvoReceiveGiftReq{1.0 * dice(3), calendar::week.number() - 1}); },
            oneIn(3, [&] { me->reqAllianceMemberStationFightSign(dice(8)); }),
            [&] { me->reqAllianceStationFightMyInfo(); },
            [&] { me->reqAllianceStationFightInvite(somebody()); },
            [&] { me->reqAllianceStationFightAnswer(somebody(), dice(4)); },
            [&] { me->reqAllianceStationFightKickHelp(someAlliance()); },
            oneIn(3, [&] { me->reqAllianceStationFightQuitHelp(); }),
        };
        deeds[dice(std::size(deeds))]();
    }
    void loseLine(Client& client) {
        g_pGamePlayer = client.hub.get();
        client.wire.cut(dice(3));
        while (client.line->state() == ClientSocket::Connected) client.line->Update();
        client->setLine({});
        client.line.reset();
        servers_->game.step();  // or others wouldn't hear of the last words before somebody speaks
    }

    void expectOrder() {
        std::map<int, int> homes;
        for (const Alliance* one : alliances(world())) {
            for (const AllianceMember& member : one->Members)
                EXPECT_TRUE(homes.emplace(member.PlayerID, one->ID).second) << member.PlayerID;
            EXPECT_EQ(roleIn(*one, one->LeaderID), Role::Leader);
            EXPECT_EQ(roleIn(*one, one->MgrID), one->MgrID ? Role::Manager : Role::None);
            EXPECT_LE(std::ssize(one->Members), one->MaxMember);
            for (const auto& applicant : one->Applicants)
                EXPECT_FALSE(allianceOf(*world().player(applicant.PlayerID)));
            const auto& shelf = world().peek<AllianceShelf>(one->ID);
            for (const auto& right : shelf.Rights) EXPECT_NE(roleIn(*one, right.PlayerId), Role::None);
            for (const auto& sale : shelf.Sold)
                EXPECT_LE(std::ranges::count(shelf.Sold, sale.GoodsID, &AllianceSale::GoodsID), 3);
        }
        for (Player* player : world().players())
            EXPECT_EQ(player->peek<PlayerAlliance>().ID, homes[player->id]);
        for (Client& client : clients_) {
            if (!client.line) continue;
            compareBooks(*client.hub, servers_->store);
            const Alliance* own = allianceOf(*world().player(client.id()));
            if (!own) continue;
            const CGAlliedInfoNotice known = client->alliance.ain.value_or(CGAlliedInfoNotice{});
            EXPECT_EQ(std::tuple(known.AlliedID, known.LeaderCustomerID, known.MgrID, known.CurMember,
                                 known.MaxMember, known.ApplicantNum, known.MgrExpired),
                      std::tuple(own->ID, own->LeaderID, own->MgrID, std::ssize(own->Members), own->MaxMember,
                                 std::ssize(own->Applicants), own->PaidUntil));
        }
    }
    void expectFairContests() {
        std::set<int> fighting;
        for (const FightTeam& team : world().peek<StationFight>().Teams) {
            EXPECT_TRUE(fighting.insert(team.MainID).second);
            for (const FightHelper& helper : team.Helpers)
                EXPECT_TRUE(fighting.insert(helper.AllianceID).second);
            EXPECT_LE(team.Stations.size(), 3u);
        }
        const auto& sent = world().peek<AllianceLeagueWeek>().Sent;
        for (const LeagueFighter& one : sent)
            EXPECT_LE(std::ranges::count(sent, one.AllianceID, &LeagueFighter::AllianceID), 3);
    }
    /// League points with what they bought, and how many more may take a gift than there are.
    std::pair<int, int64_t> leagueBalance(int champion) {
        int points = 0;
        for (Client& client : clients_) {
            const auto& account = world().player(client.id())->peek<PlayerLeague>();
            points += account.Score;
            for (const auto& one : account.Bought)
                points += one.Num * StaticMgr::GetOvosingleGoods(one.GoodsId)->price;
        }
        const auto& gifts = world().peek<LeagueGifts>(champion);
        return {points, std::ssize(gifts.Entitled) - std::ssize(gifts.List)};
    }
    /// Honour comes only with activity, twice as much, and goes only for goods off a shelf.
    int64_t honourBalance() {
        int64_t balance = 0;
        for (Client& client : clients_)
            balance += world().player(client.id())->purse(BagType_AllianceHonor).toI64();
        for (int id = 1; id <= world().peek<AllianceList>().LastID; ++id) {
            balance -= 2 * world().peek<Alliance>(id).Activity;
            for (const auto& sale : world().peek<AllianceShelf>(id).Sold)
                balance += StaticMgr::GetAllianceStoreGoods(sale.GoodsID)->price;
        }
        return balance;
    }

    std::mt19937 random_{GetParam()};
};

TEST_P(Crowd, EverybodyHasOnePlaceAndSharedThingsAddUp) {
    for (const char* role : {"leader", "manager", "member"}) arrive(role, {"rich", role, "champion"});
    for (const char* user : {"free", "poor"}) arrive(user, {"rich"});
    world().player(clients_.back().id())->addToken(70 - clients_.back().hub->info.Token);
    const int64_t balance = honourBalance();
    const int champion = clients_.front()->alliance.ownId();
    const auto league = leagueBalance(champion);
    std::set<std::pair<int, int>> memberships;
    for (int step = 0; !HasFailure(); ++step) {
        SCOPED_TRACE("step " + std::to_string(step));
        for (Client& client : clients_)
            if (!client.line) logIn(client);
        for (Client& client : clients_) {
            if (dice(2)) doSomething(client);
            if (!dice(30)) loseLine(client);
        }
        listen();
        closeBoxes();
        // The first settlement brings awards. It may come while they listen.
        if (!calendar::allianceGroupBuy.isOpen() || !calendar::allianceTask.isOpen()) break;
        expectOrder();
        expectFairContests();
        EXPECT_EQ(honourBalance(), balance);
        EXPECT_EQ(leagueBalance(champion), league);
        for (Client& client : clients_)
            memberships.emplace(client.id(), world().player(client.id())->peek<PlayerAlliance>().ID);
        Clock::advance(dice(20) ? dice(10'000) : dice(8 * 3'600'000));
    }
    EXPECT_GT(memberships.size(), clients_.size());
}
INSTANTIATE_TEST_SUITE_P(Seeds, Crowd, testing::ValuesIn(seeds()), testing::PrintToStringParamName());

}  // namespace
