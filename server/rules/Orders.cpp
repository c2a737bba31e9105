// Orders of gems: opened here, paid through the player's platform, and delivered once.
#include <algorithm>

#include "foundation/Amounts.h"
#include "server/Rules.h"
#include "server/Welfare.h"
#include "staticdata/StaticMgr.h"

namespace {
constexpr int kStatusNews = 100;
constexpr size_t kRemembered = 1000;

void open(Player& player, double commodity) {
    const StaticCommodityBean* row = StaticMgr::GetCommodity(wholePart<int>(commodity));
    if (!row || row->itemType != BagType_Gem || row->onSale) {
        player.push(CGPeluOrderOptRes{.Res = Error::not_for_sale});
        return;
    }
    auto& orders = player.my<PlayerOrders>();
    if (orders.List.size() >= kRemembered) {
        const auto unpaid =
            std::ranges::find(orders.List, PELU_ORDER_SHOWTAG_HIDE, &CGPeluOrderListElement::Status);
        orders.List.erase(unpaid == orders.List.end() ? orders.List.begin() : unpaid);
    }
    // The platform knows an order by its number alone, so no two players have the same.
    orders.List.push_back({.OrderID = player.id * 100'000.0 + ++orders.LastID,
                           .Coid = row->id,
                           .Added = now(),
                           .Status = PELU_ORDER_SHOWTAG_HIDE});
    player.push(CGPeluOrderOptDataRes{});
    player.push(CGPeluOrderOptRes{.List = {orders.List.back()}});
}

/// The platform has taken the money, as far as the client knows. Nobody else is asked here.
void deliver(Player& player, double id) {
    auto& orders = player.my<PlayerOrders>().List;
    const auto order = std::ranges::find(orders, id, &CGPeluOrderListElement::OrderID);
    if (order == orders.end()) return;
    const auto tell = [&] { player.push(CGPeluOrderOptRes{.Res = kStatusNews, .List = {*order}}); };
    if (order->Status == PELU_ORDER_SHOWTAG_DISPATCHED) return tell();  // the news of it was lost
    order->Status = PELU_ORDER_SHOWTAG_DISPATCHED;
    if (const StaticCommodityBean* row = StaticMgr::GetCommodity(order->Coid)) {
        player.addGems(row->amount);
        count(player, {.Recharged = row->amount});
    }
    tell();
    giveForRecharge(player);
}

void operate(Player& player, int operation, double data) {
    switch (operation) {
        case PELU_ORDER_OPTTAG_LIST:
            return player.push(CGPeluOrderOptRes{.List = player.my<PlayerOrders>().List});
        case PELU_ORDER_OPTTAG_NEW:
            return open(player, data);
        case PELU_ORDER_OPTTAG_CSSUCCEED:
            return deliver(player, data);
        case PELU_ORDER_OPTTAG_CSFAILD:
            return;  // the order stays unpaid, and the client waits for nothing
        default:
            return player.push(CGPeluOrderOptRes{.Res = Error::bad_request});
    }
}
}  // namespace

void addOrdersRules(Rules& rules) {
    const auto order = [](Player& player, const auto& request) -> void {
        operate(player, request.OptTag, request.OptData);
    };
    rules.on<CGPeluOrderOptReq>(order);
    rules.on<CGPeluOrderOptNewReq>(order);
}
