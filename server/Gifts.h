// Goods of the gift shops, which are bought for oneself or for somebody else, and the logs of both.
#pragma once

#include <algorithm>

#include "server/Counts.h"
#include "server/Ranking.h"
#include "server/Rules.h"

enum class GiftShop { Vip, RechargeDaily, Recharge, Task, SingleLeague };  // saved by number

/// Without a receiver, or with one's own id, it is a purchase for oneself.
inline bool isPresent(const Player& buyer, int receiver) { return receiver && receiver != buyer.id; }
/// 0, or why nothing can be sent to this id. To be asked before paying.
int checkReceiver(Player& buyer, int receiver);
/// Of a shop's row.
struct GiftGoods {
    int id, award;
    std::string name;
};
/// Gives the award of a gift that was paid for, and notes it in the logs of both.
void deliverGift(Player& buyer, int receiver, GiftShop shop, const GiftGoods& gift, int source);

std::vector<LoggedGift> giftsOf(const std::vector<LoggedGift>& log, GiftShop shop);

/// The goods of this id among a shop's rows, or null.
template <class Rows>
typename Rows::value_type goodsIn(const Rows& rows, int id) {
    const auto row = std::ranges::find_if(rows, [=](const auto* row) { return row->id == id; });
    return row == rows.end() ? nullptr : *row;
}

/// How many of these goods were bought, to read and to raise.
template <class Count>
int& timesBought(std::vector<Count>& counts, int goods) {
    return countOf(counts, &Count::GoodsId, goods);
}

/// Answers a shop's two logs: what was given, and by pages what was received.
template <class GivenReq, class ReceivedReq>
void addGiftLogs(Rules& rules, GiftShop shop) {
    rules.on<GivenReq>([shop](Player& player, const GivenReq&, ReplyOf<GivenReq>& reply) {
        for (const LoggedGift& gift : giftsOf(player.peek<PlayerGifts>().Given, shop))
            reply.List.push_back({.GoodsId = gift.GoodsId, .ToPlayer = gift.Other, .Dt = gift.Time});
    });
    rules.on<ReceivedReq>([shop](Player& player, const ReceivedReq& request, ReplyOf<ReceivedReq>& reply) {
        constexpr int kOnAPage = 9;
        const std::vector<LoggedGift> all = giftsOf(player.peek<PlayerGifts>().Received, shop);
        const Page page(all.size(), request.Page, kOnAPage);
        reply.Page = page.number;
        reply.AllPage = page.count;
        for (const LoggedGift& gift : page.cut(all))
            reply.List.push_back({.GoodsId = gift.GoodsId, .FromPlayer = gift.Other, .Dt = gift.Time});
    });
}
