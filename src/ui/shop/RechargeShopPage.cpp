#include "ui/shop/RechargeShopPage.h"

#include "foundation/Amounts.h"
#include "foundation/Func.h"
#include "panel/GiftLogPanel.h"
#include "panel/RulePanel.h"
#include "text/BuyGoldPanel.h"
#include "text/GamePlayer.h"
#include "ui/welfare/GiftShopCellRenderer.h"

namespace {

namespace text = texts::BuyGoldPanel;

constexpr int kRules = 36;
constexpr int kOtherRound = 2;  // a refusal that tells of the round that is on

}  // namespace

bool isRechargeShopOpen() {
    const auto now = static_cast<double>(hub().GetSvrTm());
    return hub().info.RechargeShopStartTm < now && now < hub().info.RechargeShopEndTm;
}

void RechargeShopPage::build() {
    goods_ = giftShelf(*this);
    end_ = line({196, 82}, text::endLoading(), 236, {.size = 18});
    score_ = line({196, 58}, text::noScore(), 236, {.size = 18});
    const Button small{.size = 26, .scale = 0.64f};
    button({471, 70}, Look::Blue, text::rules(), [] { panel::RulePanel::open({.rule = kRules}); }, small);
    button(
        {545, 70}, Look::Blue, text::log(),
        [] { panel::GiftLogPanel::open({.shop = GIFTLOG_TYPE_RECHARGE}); }, small);
}

void RechargeShopPage::opened() {
    request(CGRechargeShopReq{}, [this](const CGRechargeShopRes& reply) {
        round_ = {reply.Round, reply.Score, reply.CurRoundEndTm};
        for (const auto& one : reply.List) bought_[one.GoodsId] = one.Num;
    });
}

void RechargeShopPage::refresh() {
    if (!round_) return;
    score_->SetString(text::score(round_->score));
    end_->SetString(text::endsAt(Func::FmtDtDm2(wholePart<int64_t>(round_->endsAt))));
    const bool isOn = static_cast<double>(hub().GetSvrTm()) < round_->endsAt;
    std::vector<Gift> gifts;
    for (const StaticRechargeShopBean* row : StaticMgr::GetRechargeShopKv()->m_vec)
        if (roundOfGoods(row->id) == round_->number)
            gifts.push_back(GiftShopCellRenderer::of(
                *row, bought_[row->id], isOn && round_->score >= row->price,
                weakly(this, [this, id = row->id](int receiver) { buy(id, receiver); })));
    goods_->SetDataCurPage(std::move(gifts));
}

void RechargeShopPage::buy(int goods, int receiver) {
    request(CGRechargeGiftBuyReq{.GoodsId = goods, .ToPlayer = receiver},
            [this, goods](const CGRechargeGiftBuyRes& reply) {
                if (reply.Res == 0) {
                    if (round_->number != reply.Round) bought_.clear();
                    ++bought_[goods];
                }
                if (reply.Res == 0 || reply.Res == kOtherRound)
                    round_ = {reply.Round, reply.Score, reply.CurRoundEndTm};
            },
            {.texts = {{kOtherRound, texts::GamePlayer::goodsChanged}},
             .onGood = [] { ui::notice(texts::GamePlayer::bought()); },
             .evenIfRefused = true});
}
