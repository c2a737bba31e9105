#include "ui/contests/AllianceTaskShopPanel.h"

#include "staticdata/StaticMgr.h"
#include "text/AllianceTaskShopPanel.h"
#include "ui/alliance/AllianceParts.h"
#include "ui/welfare/GiftShopCellRenderer.h"

namespace text = texts::AllianceTaskShopPanel;

void AllianceTaskShopPanel::open() {
    buyTimes_ = given().buysLeft;
    OnShow();
}

void AllianceTaskShopPanel::build() {
    buildShop(text::title(), {text::searchHint(), text::search()});
    times_ = line({570, 84}, text::noBuysLeft(), 200, {});
    rankLabel_ = line({570, 56}, text::noRankYet(), 200, {});
}

template <class BuyReq>
std::function<void()> AllianceTaskShopPanel::buying(int goodsId) {
    const auto bought = [this](const auto& reply) {
        buyTimes_ = reply.Num;
        startOver();
    };
    return weakly(this,
                  [=, this] { request(BuyReq{.GoodsID = goodsId}, bought, {.settlementWindow = true}); });
}

void AllianceTaskShopPanel::refresh() {
    times_->SetString(text::buysLeft(buyTimes_));
    rankLabel_->SetString(!given().rank       ? ""
                          : *given().rank < 1 ? text::unranked()
                                              : text::rank(*given().rank));
    std::vector<Gift> gifts;
    if (given().rank) {
        for (const auto* row : StaticMgr::GetAllianceTaskTlsShopKv()->m_vec)
            gifts.push_back(GiftShopCellRenderer::of(*row, buyTimes_, *given().rank,
                                                     buying<CGAllianceTaskTrainTlsShopBuyReq>(row->id)));
    } else {
        for (const auto* row : StaticMgr::GetAllianceTaskShopKv()->m_vec)
            gifts.push_back(
                GiftShopCellRenderer::of(*row, buyTimes_, buying<CGAllianceTaskTrainShopBuyReq>(row->id)));
    }
    std::erase_if(gifts, [this](const Gift& one) {
        const StaticTrainBean* train = alliance::trainOfAward(one.award);
        return train ? !matches(train->name, search_) : !search_.empty();
    });
    list_->SetDataCurPage(gifts, search_);
}
