#include "ui/shop/SvGroupBuyPage.h"

#include "panel/RulePanel.h"
#include "player/FuncPlayer.h"
#include "text/BlackMarketPanel.h"
#include "text/GamePlayer.h"
#include "text/SvGroupBuyCellRenderer.h"
#include "ui/shop/BlackMarketList.h"

namespace {

namespace card = texts::SvGroupBuyCellRenderer;

constexpr int kRules = 56;

}  // namespace

bool IsInGroupBuyTm(const CGSvGroupBuyTimeRes& period) {
    const auto now = static_cast<double>(hub().GetSvrTm());
    return period.StartTm < now && now < period.EndTm;
}

void SvGroupBuyPage::build() {
    goods_ = blackMarketList(*this, {card::join, card::hint}, false);
    button({722, 81}, Look::Blue, texts::BlackMarketPanel::discountRules(),
           [] { panel::RulePanel::open({.rule = kRules}); });
}

void SvGroupBuyPage::opened() {
    goods_->GotoPage(1);
    request(CGSvGroupBuyInfoReq{}, [this](const CGSvGroupBuyInfoRes& reply) {
        runs_.clear();
        for (const auto& run : reply.List) runs_[run.GoodsId] = run;
    });
}

void SvGroupBuyPage::refresh() {
    std::vector<Offer> offers;
    for (const StaticSvGroupBuyShopBean* goods : StaticMgr::GetStaticSvGroupBuyShopKv()->m_vec)
        offers.push_back(offerOf(*goods));
    goods_->SetDataCurPage(std::move(offers));
}

Offer SvGroupBuyPage::offerOf(const StaticSvGroupBuyShopBean& goods) {
    const CGSvGroupBuyInfoListElement& run = runs_[goods.id];
    const int64_t runsLeft = int64_t{goods.runs} - run.CompleteTimes;
    Offer offer{.picture = goods.picture,
                .name = goods.name,
                .price = card::gems(goods.price),
                .stock = card::roundsLeft(runsLeft),
                .note = card::progress(run.CurBuyTimes, goods.buyers),
                .soldOut = runsLeft <= 0};
    offer.take(goods.award);
    if (IsInGroupBuyTm(period_) && !offer.soldOut && run.CurBuyTimes < goods.buyers && !run.HaveBuy)
        offer.buy = [this, id = goods.id, award = goods.award,
                     question = card::askBuy(goods.name, 1, goods.price)] {
            askToJoin(id, question + Func::noPlaceNoteOfAward(award));
        };
    return offer;
}

void SvGroupBuyPage::askToJoin(int goods, const std::string& question) {
    if (!IsInGroupBuyTm(period_)) return redraw();  // it has ended since the cards were drawn
    ui::ask(question, weakly(this, [this, goods] { join(goods); }));
}

void SvGroupBuyPage::join(int goods) {
    request(CGSvGroupBuyReq{.GoodsId = goods},
            [this, goods](const CGSvGroupBuyRes& reply) {
                runs_[goods] = {goods, reply.CurBuyTimes, reply.CompleteTimes, reply.HaveBuy};
            },
            {.onGood = [] { ui::tell(texts::GamePlayer::bought()); }});
}
