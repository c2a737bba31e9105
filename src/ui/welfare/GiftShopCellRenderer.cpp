#include "ui/welfare/GiftShopCellRenderer.h"

#include "foundation/Func.h"
#include "panel/GiftSendPanel.h"
#include "player/FuncPlayer.h"
#include "player/GameDialog.h"
#include "text/GiftSendPanel.h"
#include "text/GiftShopCellRenderer.h"
#include "ui/welfare/GiftSendPanel.h"

namespace {

namespace text = texts::GiftShopCellRenderer;
namespace sending = texts::GiftSendPanel;
using Buy = GiftShopCellRenderer::Buy;

template <class Row>
Gift cardOf(const Row& row, bool allowed) {
    Gift gift{.award = row.award, .name = row.name, .allowed = allowed};
    if constexpr (requires { row.picture; }) gift.picture = row.picture;
    return gift;
}

template <class Row>
Gift limited(const Row& row, int bought, bool allowed) {
    Gift gift = cardOf(row, allowed);
    gift.left = row.limit - bought;
    return gift;
}

template <class Row>
Gift prize(const Row& row, bool allowed, Buy buy) {
    Gift gift = cardOf(row, allowed);
    gift.buyWord = text::exchange();
    gift.buy = [buy, question = text::askExchange(row.name, ""), award = gift.award] {
        ui::ask(question + Func::noPlaceNoteOfAward(award), buy);
    };
    return gift;
}

Buy guarded(std::string question, int award, Buy buy) {
    return [=] { ui::askGuarded(question + Func::noPlaceNoteOfAward(award), buy); };
}

Buy sends(panel::GiftSendPanel present) {
    return [=] { panel::GiftSendPanel::open(present); };
}

}  // namespace

Gift GiftShopCellRenderer::of(const StaticTaskGiftShopBean& row, int bought, bool eventIsOn, double giftScore,
                              BuyFor buy) {
    Gift gift = limited(row, eventIsOn ? bought : row.limit, giftScore >= static_cast<double>(row.price));
    const std::string price = Func::formatToE(row.price);
    gift.price = text::giftScore(price);
    gift.send = sends({.name = row.name,
                       .price = row.price >= 1 ? sending::giftScore(price) : "",
                       .send = buy,
                       .onlyForOthers = true});
    return gift;
}

Gift GiftShopCellRenderer::of(const StaticRechargeShopBean& row, int bought, bool canPay, BuyFor buy) {
    Gift gift = limited(row, bought, canPay);
    gift.condition = text::needsRechargeScore(row.price);
    gift.buyWord = text::exchange();
    gift.buy = guarded(text::askExchange(row.name, ""), row.award, [buy] { buy(0); });
    gift.send = sends({.name = row.name, .price = "", .send = buy});
    return gift;
}

Gift GiftShopCellRenderer::of(const StaticAllianceOvosingleShopBean& row, int bought, double score,
                              BuyFor buy) {
    Gift gift = limited(row, bought, score >= row.price);
    gift.price = text::leagueScore(row.price);
    gift.buy =
        guarded(text::askBuy(row.name, text::priceInLeagueScore(row.price)), row.award, [buy] { buy(0); });
    gift.send = sends({.name = row.name,
                       .price = row.price >= 1 ? sending::leagueScore(Func::formatToE(row.price)) : "",
                       .send = buy});
    return gift;
}

Gift GiftShopCellRenderer::of(const StaticCelebrationShopBean& row, int bought, const BigNum& baseScore,
                              const BigNum& score, Buy buy) {
    const BigNum price = Func::GetCelebrationPrice(row, baseScore);
    Gift gift = limited(row, bought, score >= price && hub().info.Gold >= price);
    gift.price = text::celebrationScore(BigNum::toGameStr(price));
    gift.secondPrice = text::gold(BigNum::toGameStr(price));
    gift.buy =
        guarded(text::askBuy(row.name, text::priceOfTwo(gift.price, gift.secondPrice)), row.award, buy);
    return gift;
}

Gift GiftShopCellRenderer::of(const StaticWorldCelebrationShopBean& row, int bought, double score,
                              int ladderClass, Buy buy) {
    Gift gift = limited(row, bought, score >= row.price && ladderClass >= row.ladderClass);
    gift.condition = text::needsClass(row.ladderClass);
    gift.price = text::needsWorldScore(row.price);
    gift.buy = guarded(text::askBuy(row.name, text::needsCelebrationScore(row.price)), row.award, buy);
    return gift;
}

Gift GiftShopCellRenderer::of(const StaticTaskAllianceTlsShopBean& row, int times, Buy buy) {
    Gift gift = prize(row, times > 0, buy);
    gift.picture.clear();
    return gift;
}

Gift GiftShopCellRenderer::of(const StaticAllianceTaskShopTrainBean& row, int times, Buy buy) {
    return prize(row, times > 0, buy);
}

Gift GiftShopCellRenderer::of(const StaticAllianceTaskShopTrainTlsBean& row, int times, int allianceRank,
                              Buy buy) {
    return prize(row, times > 0 && allianceRank >= 1 && allianceRank <= row.worstRank, buy);
}

Gift GiftShopCellRenderer::waiting(int goodsId, int times, Buy take) {
    Gift gift{.allowed = times > 0};
    for (const StaticAllianceOvosingleShopBean* row : StaticMgr::GetOvosingleShopKv()->m_vec)
        if (row->id == goodsId) gift = cardOf(*row, times > 0);
    gift.buyWord = text::take();
    gift.buy = [take, question = text::askTake(gift.name), award = gift.award] {
        ui::ask(question + Func::noPlaceNoteOfAward(award), take);
    };
    return gift;
}
