#include "ui/events/TaskShops.h"

#include "foundation/Func.h"
#include "panel/GiftLogPanel.h"
#include "player/FuncPlayer.h"
#include "text/TaskPanel.h"
#include "text/TaskShopListCellRenderer.h"
#include "ui/main/SearchField.h"
#include "ui/ranking/TopListCell.h"
#include "ui/shop/GoodsCard.h"
#include "ui/welfare/GiftShopCellRenderer.h"

namespace {

namespace text = texts::TaskPanel;
namespace cell = texts::TaskShopListCellRenderer;

Offer offerOf(const StaticAwardBean& award) { return Offer::ofTrainOrPart(award.itemType, award.item); }

template <class Card>
class ShopPage : public TabPage {
 protected:
    void build() override {
        auto* sheet = put(make<Popup>("shuxing.png"), {}, 70);
        goods_ = pagedList(
            {482, 312}, 2, 2, {268, 147}, [sheet] { return make<Card>(sheet); },
            {.previous = {172, 300}, .next = {790, 300}, .counter = {480, 147}, .drawEmptyCells = true});
        searchField(*this, {325, 77}, 250, {text::searchHint(), text::search()}, search_,
                    [this] { refresh(); });
        balance_ = line({203, 108}, "", 300, {.size = 18, .font = FN_HAIBAO});
        refreshOn({Change::TaskEvent, Change::Parts});
    }

    void opened() override {
        search_.clear();
        refresh();
        goods_->GotoPage(1);
    }

    /// A row stands there once for each of its awards that is sought.
    template <class Table, class Make>
    void show(const Table* rows, Make card) {
        std::vector<typename Card::Item> cards;
        for (const auto* row : rows->m_vec)
            for (const StaticAwardBean* award : StaticMgr::GetAwardVecByGroupId(row->award)->m_vec)
                if (matches(offerOf(*award).trainName(), search_)) cards.push_back(card(*row));
        goods_->SetDataCurPage(std::move(cards), search_);
    }

    MyLabelTTF* balance_ = nullptr;

 private:
    MyPageList<typename Card::Item>* goods_ = nullptr;
    std::string search_;
};

struct TaskShopListCellRenderer : GoodsCard {
    explicit TaskShopListCellRenderer(Popup* sheet)
        : GoodsCard({cell::exchange,
                     cell::hint,
                     cell::empty,
                     {cell::heads, cell::bodies, cell::engines, cell::drawings}},
                    sheet) {}
};

class ScoreShop : public ShopPage<TaskShopListCellRenderer> {
    void build() override {
        ShopPage::build();
        picture({215, 108}, "lianyunbi.png", {.fit = {24, 24}});
        balance_->setPosition(232, 108);
    }

    void opened() override {
        ShopPage::opened();
        hub().reqTaskBuyNum();
    }

    void refresh() override {
        const auto& event = hub().taskEvent.taskTls;
        const double score = event ? event->Score : 0;
        balance_->SetString(text::taskScore(TopListCell::whole(score)));
        show(StaticMgr::GetTaskShopKv(), [score](const StaticTaskShopBean& row) {
            Offer offer;
            for (const StaticAwardBean* award : StaticMgr::GetAwardVecByGroupId(row.award)->m_vec)
                if (const Offer one = offerOf(*award); one.train) offer = one;
            const int left = row.limit - hub().taskEvent.GetTaskBuyNumByGoodsID(row.id);
            offer.name = row.name;
            offer.price = cell::price(Func::formatToE(row.price));
            offer.stock = cell::left(left);
            if (left > 0 && score >= static_cast<double>(row.price))
                offer.buy = [id = row.id, award = row.award,
                             question = cell::askExchange(row.name, row.price)] {
                    ui::askGuarded(question + Func::noPlaceNoteOfAward(award),
                                   [id] { hub().reqTaskBuy(id); });
                };
            return offer;
        });
    }
};

class GiftShop : public ShopPage<GiftCard> {
    void build() override {
        ShopPage::build();
        button({722, 80}, Look::Blue, text::log(),
               [] { panel::GiftLogPanel::open({.shop = GIFTLOG_TYPE_TASK}); });
    }

    void opened() override {
        ShopPage::opened();
        hub().reqTaskGiftBuyNum();
    }

    void refresh() override {
        const TaskEventData& event = hub().taskEvent;
        const bool valid = event.taskTls && event.taskTls->Res == 0;
        const double score = valid ? event.taskTls->Giftscore : 0;
        balance_->SetString(text::giftScore(TopListCell::whole(score)));
        show(StaticMgr::GetTaskGiftShopKv(), [&](const StaticTaskGiftShopBean& row) {
            return GiftShopCellRenderer::of(
                row, event.getTaskGiftNumByIdx(row.id), valid, score,
                [id = row.id](int receiver) { hub().reqTaskGiftBuy(id, receiver); });
        });
    }
};

class AllianceShop : public ShopPage<GiftCard> {
    void opened() override {
        ShopPage::opened();
        request(CGTaskAllianceBuyCanBuyTimesReq{}, [this](const auto& reply) { times_ = reply.Times; });
    }

    void refresh() override {
        balance_->SetString(text::buysLeft(times_));
        show(StaticMgr::GetTaskAllianceTlsShopKv(), [this](const StaticTaskAllianceTlsShopBean& row) {
            return GiftShopCellRenderer::of(row, times_, weakly(this, [this, id = row.id] { buy(id); }));
        });
    }

    void buy(int goods) {
        request(CGTaskAllianceBuyReq{.GoodsId = goods},
                [this](const auto&) { times_ = std::max(times_ - 1, 0); });
    }

    int times_ = 0;
};

}  // namespace

TabPage* taskShops::forScore() { return make<ScoreShop>(); }
TabPage* taskShops::ofGifts() { return make<GiftShop>(); }
TabPage* taskShops::ofAlliances() { return make<AllianceShop>(); }
