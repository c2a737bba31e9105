#include "data/PeluOrderData.h"

#include <algorithm>

#include "foundation/Constants.h"
#include "staticdata/StaticMgr.h"

namespace {

int64_t idOf(const CGPeluOrderListElement& order) { return static_cast<int64_t>(order.OrderID); }

}  // namespace

void PeluOrderData::SetPOORes(const CGPeluOrderOptRes& reply) {
    needQuery_ = false;
    if (!reply.List.empty()) orders_ = reply.List;
}

void PeluOrderData::UpdateShowStatus(int64_t orderId, int status) {
    if (const auto order = std::ranges::find(orders_, orderId, idOf); order != orders_.end())
        order->Status = status;
}

std::vector<CGPeluOrderListElement> PeluOrderData::GetListVec() const {
    std::vector<CGPeluOrderListElement> orders(orders_.rbegin(), orders_.rend());
    std::erase_if(
        orders, [](const CGPeluOrderListElement& order) { return order.Status == PELU_ORDER_SHOWTAG_HIDE; });
    return orders;
}

int64_t PeluOrderData::GetLastOrderID() const { return orders_.empty() ? 0 : idOf(orders_.back()); }

NaXkzData::NaXkzData(int stationId, int price) : sid(stationId), price(price) {
    if (const auto* station = StaticMgr::GetStation(sid)) sname = station->name;
    if (const auto* offer = StaticMgr::GetStaticNaCargoFreshBean(sid)) cid = offer->cargo;
    if (const auto* cargo = StaticMgr::GetStaticNaCargoBean(cid)) cname = cargo->name;
}
