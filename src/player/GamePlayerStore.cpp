// What is bought for gems, and the gems themselves: an order, the platform's payment, and the news of both.
#include "foundation/Constants.h"
#include "foundation/Errors.h"
#include "host/MyIapDelegate.h"
#include "host/Payments.h"
#include "panel/InputNumPanel.h"
#include "panel/PeluOrderListUI.h"
#include "player/FuncPlayer.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "widgets/Ui.h"

namespace {

constexpr int kStatusNews = 100;  // what this result code means in an order's operation

}  // namespace

void GamePlayer::ReqThirdBuyTip(int commodity) {
    const StaticCommodityBean* row = StaticMgr::GetCommodity(commodity);
    const int most = row ? row->limit : 0;
    if (most == 1)
        ui::askPrice(
            [=] {
                return text::askBuyForGems(row->name, hub().getThirdBuyPrice(commodity, row->price)) +
                       Func::noPlaceNoteOfAward(row->award);
            },
            [=] { hub().ReqThirdBuy(commodity, 1); });
    else if (most > 1) panel::InputNumPanel::open({.purpose = InputNum_Type_ThirdBuy, .id = commodity});
}

void GamePlayer::ReqBuyGem(int commodity) { ReqPeluOrderOpt(PELU_ORDER_OPTTAG_NEW, commodity); }

void GamePlayer::ReqPeluOrderOpt(int optTag, int64_t optData, const std::string& ip) {
    const CGPeluOrderOptReq request{.OptTag = optTag, .OptData = static_cast<double>(optData)};
    const CGPeluOrderOptNewReq withAddress{.OptTag = optTag, .OptData = request.OptData, .Ip = ip};
    if (optTag == PELU_ORDER_OPTTAG_CSSUCCEED || optTag == PELU_ORDER_OPTTAG_CSFAILD) {  // nobody answers
        if (optTag == PELU_ORDER_OPTTAG_CSSUCCEED) orders_.UpdateShowStatus(optData, PELU_ORDER_SHOWTAG_WAIT);
        changes.report(Change::Orders);
        ip.empty() ? send(request) : send(withAddress);
        return;
    }
    const auto refused = [this](int code) {
        code == Error::order ? ShowError(code) : ui::tell(text::orderFailed());
    };
    const auto done = [=, this](const CGPeluOrderOptRes& reply) {
        if (optTag == PELU_ORDER_OPTTAG_LIST) {
            orders_.SetPOORes(reply);
            changes.report(Change::Orders);
            return panel::PeluOrderListUI::open();
        }
        if (reply.List.empty()) return;
        orders_.PushNewOrder(reply.List.front());
        changes.report(Change::Orders);
        const auto order = static_cast<int64_t>(reply.List.front().OrderID);
        payments::begun(info.PlayerID, order);
        MyIapDelegate::shared().Buy(static_cast<int>(optData), order, std::exchange(orderData_, {}));
    };
    const Ask how{.wait = text::working, .onError = refused};
    ip.empty() ? ask(request, done, how) : ask(withAddress, done, how);
}

void GamePlayer::ReqIosDelivery(const std::optional<std::string>& receipt) {
    send(CGIosDeliveryReq{.ReceiptData = receipt.value_or("A null receipt!")});
}

bool GamePlayer::isOrderNews(const AnyMessage& message) {
    const auto* news = message.as<CGPeluOrderOptRes>();
    return news && news->Res == kStatusNews;
}

void GamePlayer::on(CGPeluOrderOptRes& news) {
    if (news.Res != kStatusNews || news.List.empty()) return;
    const auto order = static_cast<int64_t>(news.List.front().OrderID);
    payments::confirmed(info.PlayerID, order);
    orders_.UpdateShowStatus(order, news.List.front().Status);
    changes.report(Change::Orders);
}

void GamePlayer::on(CGPeluOrderOptDataRes& data) { orderData_ = data.Data; }
