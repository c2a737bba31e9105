#include "ui/shop/PeluOrderListUI.h"

#include "foundation/Func.h"
#include "host/MyIapDelegate.h"
#include "text/PeluOrderCellRenderer.h"
#include "text/PeluOrderListUI.h"

namespace text = texts::PeluOrderListUI;

namespace {

constexpr Color kEverySecond{0, 70, 150};
constexpr float kNumber = 212, kProduct = 320, kState = 478, kTime = 638;  // where the columns begin
constexpr float kMiddle = 480;

std::string stateText(int status) {
    namespace state = texts::PeluOrderCellRenderer;
    if (status == PELU_ORDER_SHOWTAG_DISPATCHED) return state::delivered();
    return status == PELU_ORDER_SHOWTAG_DISPATCHED_ERR ? state::failed() : state::pending();
}

struct OrderCell : BoardCell<CGPeluOrderListElement> {
    void show(int index, const CGPeluOrderListElement* order) override {
        if (!order) return;
        const Color color = index % 2 ? kEverySecond : kInk;
        const auto column = [&](float begin, const std::string& words, float width, Color color) {
            line({begin - kMiddle, 0}, words, width, {.size = 18, .color = color});
        };
        column(kNumber, std::to_string(static_cast<int64_t>(order->OrderID)), 90, color);
        column(kProduct, MyIapDelegate::shared().GetProductInfoByCoid(order->Coid).title, 150, color);
        column(kState, stateText(order->Status), 150,
               order->Status == PELU_ORDER_SHOWTAG_DISPATCHED_ERR ? kRed : color);
        column(kTime, Func::FmtDDm(static_cast<int64_t>(order->Added), "%m/%d %H:%M"), 120, color);
    }
};

}  // namespace

void PeluOrderListUI::build() {
    frame(text::title(), {.innerAt = {480, 292}});
    for (const auto& [begin, heading] : {std::pair{kNumber, text::order},
                                         {kProduct, text::goods},
                                         {kState, text::status},
                                         {kTime, text::time}})
        line({begin, 448}, heading(), 110, {.size = 24});
    label({435, 70}, text::hint(), {.size = 18, .box = {490, 60}});
    orders_ = grid({kMiddle, 280}, 9, 1, {530, 33}, [] { return make<OrderCell>(); }, 10);
    none_ = label({kMiddle, 280}, "");
    refreshOn({Change::Orders});
}

void PeluOrderListUI::refresh() {
    orders_->SetData(hub().orders.GetListVec());
    none_->SetString(orders_->GetItemNum() < 1 ? text::none() : "");
}
