// The sell match: cargo becomes score, which ranks the players week by week and is spent in a shop.
#include "server/records/SellMatch.h"

#include <algorithm>

#include "server/Promises.h"
#include "server/World.h"
#include "server/ZoneCargo.h"

namespace {
constexpr int kFirstTradingLevel = 20;  // of residents
constexpr int kMostScore = 2'000'000'000;

/// A resident's grows with the hours.
int scoreOf(Player& player, int week) {
    if (!player.isResident()) {
        const auto& mine = player.peek<PlayerSellMatch>();
        return mine.Week == week ? mine.Score : 0;
    }
    const int level = player.level();
    const auto [first, last] = calendar::week.days(week);
    double score = 0;
    for (int day = first; day <= last && level >= kFirstTradingLevel; ++day) {
        const double passed = std::clamp((now() - startOfDay(day)) / kDayMs, 0.0, 1.0);
        score += passed * level * level / 12 * player.world().luck(player.id, day, CGNaGoodsSellReq::kId);
    }
    return static_cast<int>(score);
}

std::vector<CGNaSellMatchTlsElement> ranking(World& world, int week) {
    std::vector<CGNaSellMatchTlsElement> rows;
    for (Player* player : world.players())
        if (const int score = scoreOf(*player, week))
            rows.push_back({.Playerid = player->id, .Score = static_cast<double>(score)});
    std::ranges::stable_sort(rows, std::greater{}, &CGNaSellMatchTlsElement::Score);
    rows.resize(std::min<size_t>(rows.size(), std::rbegin(promised::kSellPrizes)->lastRank));
    int rank = 0;
    for (CGNaSellMatchTlsElement& row : rows) row.Rank = ++rank;
    return rows;
}

void givePrizes(World& world, int week) {
    for (const CGNaSellMatchTlsElement& row : ranking(world, week)) {
        Player& winner = *world.player(row.Playerid);
        if (winner.isResident()) continue;
        const auto band = std::ranges::find_if(promised::kSellPrizes,
                                               [&](const auto& band) { return row.Rank <= band.lastRank; });
        const int prize = std::min(band->greenCrystals, static_cast<int>(row.Score));
        winner.give(BagType_Na_GreenCrystal, 0, prize);
        winner.showAwards(
            {{awarded(BagType_Na_GreenCrystal, 0, prize, AWARD_SOURCE_NaSellMatchTls, row.Rank)}});
    }
}

void sell(Player& player, const CGNaGoodsSellReq& request, CGNaGoodsSellRes& reply) {
    const int each = orEmpty(StaticMgr::GetStaticNaCargoBean(request.Cid)).score;
    if (each < 1) reply.Res = Error::bad_request;
    else if (request.Num < 1 || request.Num > cargoInStock(player, request.Cid)) reply.Res = Error::items;
    if (reply.Res) return;
    addCargo(player, request.Cid, -request.Num);
    const int64_t score = int64_t{each} * request.Num;
    const auto plus = [&](int old) { return static_cast<int>(std::min<int64_t>(old + score, kMostScore)); };
    const int week = calendar::week.number();
    auto& mine = player.my<PlayerSellMatch>();
    mine = {.Week = week, .Score = plus(scoreOf(player, week)), .ToSpend = plus(mine.ToSpend)};
    reply.Score = static_cast<double>(score);
}

void buy(Player& player, const CGNaSellMatchShopBuyReq& request, CGNaSellMatchShopBuyRes& reply) {
    const auto& all = StaticMgr::GetStaticNaSellMatchShopKv()->m_map;
    const auto goods = all.find(request.GoodsId);
    int& toSpend = player.my<PlayerSellMatch>().ToSpend;
    if (goods == all.end()) reply.Res = Error::not_for_sale;
    else if (toSpend < goods->second->price) reply.Res = Error::score;
    if (reply.Res) return;
    reply.UseScore = toSpend -= goods->second->price;
    player.award(goods->second->award, AWARD_SOURCE_NaSellMatchShop);
}
}  // namespace

void addSellMatchRules(Rules& rules) {
    rules.on<CGNaGoodsSellReq>(sell);
    rules.on<CGNaSellMatchInfoReq>(
        [](Player& player, const CGNaSellMatchInfoReq&, CGNaSellMatchInfoRes& reply) {
            reply.Score = scoreOf(player, calendar::week.number());
            reply.List = ranking(player.world(), calendar::week.number());
        });
    rules.on<CGNaSellMatchShopInfoReq>(
        [](Player& player, const CGNaSellMatchShopInfoReq&, CGNaSellMatchShopInfoRes& reply) {
            reply.UseScore = player.peek<PlayerSellMatch>().ToSpend;
        });
    rules.on<CGNaSellMatchShopBuyReq>(buy);
    rules.onEnd(calendar::week, givePrizes);
}
