// The black market's goods of the week, and the purchases of its discounts.
#include "panel/BlackMarketPanel.h"
#include "player/GamePlayer.h"
#include "player/GamePlayerTexts.h"
#include "player/Panels.h"
#include "widgets/Ui.h"

void GamePlayer::ReqBlackmarket() {
    ask(CGBlackmarketReq{}, [this](const CGBlackmarketRes& reply) {
        blackmarket_ = reply;
        changes.report(Change::Market);
        panel::BlackMarketPanel::open();
    });
}

void GamePlayer::ReqBlackmarketBuy(int goods) {
    if (!railway.GetCurSrcStationData()) return ui::tell(text::stationNotOpen());
    ask(CGBlackmarketBuyReq{.TrainTypeID = goods, .StationID = railway.curSrcStation}, [=, this](auto&) {
        for (CGBlackmarketListElement& offer : blackmarket_.List)
            if (offer.TrainTypeID == goods && offer.Num > 0) --offer.Num;
        changes.report(Change::Market);
        ui::tell(text::purchaseDone());
    });
}

// These answers say nothing: the new counts are pushed, and the open dialog hears them.

void GamePlayer::reqDiscountTicketBuy(int type) {
    ask(CGDiscountTicketBuyReq{.Dtype = type}, [](auto&) {});
}

void GamePlayer::reqDiscountGoodsBuy(int goods, int ticketType) {
    ask(CGDiscountGoodsBuyReq{.Coid = goods, .Dtype = ticketType}, [](auto&) {});
}
