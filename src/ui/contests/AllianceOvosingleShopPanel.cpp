#include "ui/contests/AllianceOvosingleShopPanel.h"

#include "panel/GiftLogPanel.h"
#include "panel/RulePanel.h"
#include "text/AllianceOvosingleShopPanel.h"
#include "text/GamePlayer.h"
#include "ui/alliance/AllianceParts.h"
#include "ui/welfare/GiftShelf.h"
#include "ui/welfare/GiftShopCellRenderer.h"

namespace text = texts::AllianceOvosingleShopPanel;
using namespace alliance;

constexpr int kRule = 46;

void AllianceOvosingleShopPanel::open() {
    score_ = given().bought.Score;
    bought_ = counted(given().bought.List);
    gifts_.reset();
    OnShow();
}

void AllianceOvosingleShopPanel::build() {
    title_ = buildShop(text::title(), {text::searchHint(), text::search()});
    closeButton()->setCallback([this](MenuItem*) {
        SoundFactory::OnClose();
        gifts_ ? showGifts({}) : close();
    });
    button({520, 69}, "guide_uip.png", "", [] { panel::RulePanel::open({.rule = kRule}); });
    count_ = line({196, 105}, text::loading(), 420, {});
    toGifts_ = button(kMainButton + kNextButton, Look::Blue, text::gifts(), [this] {
        request(CGAllianceOvoGiftInfoReq{},
                [this](const CGAllianceOvoGiftInfoRes& reply) { showGifts(reply); });
    });
    button(kMainButton, Look::Blue, text::log(),
           [] { panel::GiftLogPanel::open({.shop = GIFTLOG_TYPE_OVOSINGLE}); });
}

void AllianceOvosingleShopPanel::showGifts(std::optional<CGAllianceOvoGiftInfoRes> gifts) {
    gifts_ = std::move(gifts);
    search_.clear();
    startOver();
}

void AllianceOvosingleShopPanel::refresh() {
    title_->SetString(gifts_ ? text::leagueGifts() : text::title());
    count_->SetString(gifts_ ? text::giftsToTake(gifts_->CanReceiveNum) : text::myScore(score_));
    toGifts_->setVisible(!gifts_);
    std::vector<Gift> cards;
    if (gifts_) {
        for (const auto& gift : gifts_->List)
            cards.push_back(GiftShopCellRenderer::waiting(
                gift.GoodsId, gifts_->CanReceiveNum,
                weakly(this, [this, idx = gift.Idx] { reqAllianceOvoReceiveGift(idx); })));
    } else {
        for (const auto* goods : StaticMgr::GetOvosingleShopKv()->m_vec)
            cards.push_back(GiftShopCellRenderer::of(
                *goods, bought_[goods->id], score_,
                weakly(this, [this, id = goods->id](int receiver) { reqOvosingleGiftBuy(id, receiver); })));
    }
    std::erase_if(cards, [this](const Gift& one) { return !matches(one.name, search_); });
    list_->SetDataCurPage(cards, search_);
}

void AllianceOvosingleShopPanel::reqOvosingleGiftBuy(int goodsId, int toPlayer) {
    const bool forOneself = toPlayer == 0 || toPlayer == hub().info.PlayerID;
    const Phrase<> done = forOneself ? texts::GamePlayer::bought : texts::GamePlayer::giftSent;
    request(CGOvosingleGiftBuyReq{.GoodsId = goodsId, .ToPlayer = toPlayer},
            [=, this](auto&) {
                score_ -= orEmpty(StaticMgr::GetOvosingleGoods(goodsId)).price;
                ++bought_[goodsId];
                startOver();
            },
            {.settlementWindow = true, .onGood = [done] { ui::tell(done()); }});
}

void AllianceOvosingleShopPanel::reqAllianceOvoReceiveGift(double idx) {
    if (!gifts_) return;
    request(CGAllianceOvoReceiveGiftReq{.Idx = idx, .Biground = gifts_->Biground},
            [=, this](auto&) {
                if (!gifts_) return;
                gifts_->CanReceiveNum = std::max(gifts_->CanReceiveNum - 1, 0);
                std::erase_if(gifts_->List, [idx](const auto& gift) { return gift.Idx == idx; });
                startOver();
            },
            {.onError = [](int) { ui::notice(texts::GamePlayer::giftNotTaken()); }});
}
