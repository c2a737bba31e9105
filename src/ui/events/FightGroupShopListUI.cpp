#include "ui/events/FightGroupShopListUI.h"

#include "player/FuncPlayer.h"
#include "staticdata/StaticMgr.h"
#include "text/FightGroupShopCellReneerer.h"
#include "text/FightGroupShopListUI.h"
#include "ui/events/FightGroupParts.h"

namespace {

namespace text = texts::FightGroupShopListUI;
namespace cell = texts::FightGroupShopCellReneerer;

/// The list holds every row of the table, in its order.
struct FightGroupShopCellReneerer : GoodsCard {
    explicit FightGroupShopCellReneerer(Popup* sheet)
        : GoodsCard({cell::buy, cell::hint, cell::empty}, sheet) {}

    void show(int index, const Offer* offer) override {
        GoodsCard::show(index, offer);
        if (!offer) return;
        const auto& row = *StaticMgr::GetFightGroupShopKV()->m_vec.at(static_cast<size_t>(index));
        line({-32, -36}, cell::needsLevel(), 70, {.size = 14});
        fightGroups::level(*this, {-32, -56}, row.groupScore, 16, 70);
        if (!offer->buy) picture({}, "blackmarket_soldout.png", {.z = 99});
    }
};

Offer offerOf(const StaticFightGroupShopBean& row) {
    const int left = row.limit - hub().fightGroup.getBuyCount(row.id);
    Offer offer{.price = cell::price(row.price), .stock = cell::left(left, row.limit), .priceRoom = 82};
    for (const StaticAwardBean* award : StaticMgr::GetAwardVecByGroupId(row.award)->m_vec)
        if (award->itemType == BagType_Train) offer.train = award->item;
    offer.name = offer.train ? offer.trainName() : row.name;
    if (left > 0)
        offer.buy = [id = row.id, award = row.award, question = cell::askBuy(offer.name, row.price)] {
            ui::ask(question + Func::noPlaceNoteOfAward(award), [id] { hub().reqFightGroupBuy(id); });
        };
    return offer;
}

}  // namespace

void FightGroupShopListUI::build() {
    auto* sheet = put(make<Popup>("shuxing.png"), {}, 50);
    goods_ =
        pagedList({480, 290}, 2, 2, {268, 147}, [sheet] { return make<FightGroupShopCellReneerer>(sheet); },
                  {.previous = {181, 280.5f},
                   .next = {780, 280.5f},
                   .counter = {480, 124},
                   .digits = 1,
                   .drawEmptyCells = true});
    account_ = page().node();
    refreshOn({Change::FightGroup});
}

void FightGroupShopListUI::refresh() {
    std::vector<Offer> offers;
    for (const StaticFightGroupShopBean* row : StaticMgr::GetFightGroupShopKV()->m_vec)
        offers.push_back(offerOf(*row));
    goods_->SetDataCurPage(offers);

    const auto& group = hub().fightGroup.info;
    account_->removeAll();
    Board on(account_);
    on.line({210, 82}, group ? text::score(group->MyScore) : text::noScore(), 220, {});
    on.line({210, 58}, text::level(), 60, {});
    if (group) fightGroups::level(on, {272, 58}, group->FgScore, 20, 120);
    else on.line({272, 58}, text::dash(), 60, {});
}
