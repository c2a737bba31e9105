#include "ui/welfare/GiftLogPanel.h"

#include <algorithm>

#include "foundation/Func.h"
#include "text/GiftLogCellRenderer.h"
#include "text/GiftLogPanel.h"

namespace text = texts::GiftLogCellRenderer;

namespace {

enum { Sent, Received };

template <class Rows>
std::string nameIn(const Rows* rows, int goods) {
    const auto row = std::ranges::find_if(rows->m_vec, [=](const auto* row) { return row->id == goods; });
    return row == rows->m_vec.end() ? "" : (*row)->name;
}

using Show = std::function<void(const std::vector<LogLine>& lines, int page, int pages)>;

struct Shop {
    std::string (*name)(int goods);
    void (*ask)(const Shop& shop, bool sent, int page, Show show);
    bool forOneself = true;  // what was bought for oneself stands there, too
    bool settles = false;    // closed while the alliances settle their day
};

LogLine describe(const Shop& shop, bool sent, int goods, int other, double time) {
    const bool own = shop.forOneself && other == hub().info.PlayerID;
    return {other, [=, when = Func::FmtDtDm2(static_cast<int64_t>(time)),
                    gift = shop.name(goods)](const std::string& name) {
                return own    ? text::bought(when, gift)
                       : sent ? text::sent(when, gift, name)
                              : text::received(when, name, gift);
            }};
}

template <class SentReq, class ReceivedReq>
void askFor(const Shop& shop, bool sent, int page, Show show) {
    const RequestRoad::Ask how{.settlementWindow = shop.settles};
    std::vector<LogLine> lines;
    if (sent) {
        hub().ask(
            SentReq{},
            [=, &shop](const typename SentReq::Reply& reply) mutable {
                for (const auto& gift : reply.List)
                    lines.push_back(describe(shop, true, gift.GoodsId, gift.ToPlayer, gift.Dt));
                show(lines, 0, 0);
            },
            how);
        return;
    }
    ReceivedReq request{.Page = page};
    if constexpr (requires { request.PageType; }) request.PageType = 1;
    hub().ask(
        request,
        [=, &shop](const typename ReceivedReq::Reply& reply) mutable {
            for (const auto& gift : reply.List)
                lines.push_back(describe(shop, false, gift.GoodsId, gift.FromPlayer, gift.Dt));
            show(lines, reply.Page, reply.AllPage);
        },
        how);
}

const Shop kShops[] = {
    // by GIFTLOG_TYPE_
    {[](int goods) { return nameIn(StaticMgr::GetVipGiftKv(), goods); },
     askFor<CGVipGiftGiveInfoReq, CGVipGiftGetInfoReq>},
    {[](int goods) { return nameIn(StaticMgr::GetRechargeShopKv(), goods); },
     askFor<CGRechargeGiftGiveInfoReq, CGRechargeGiftGetInfoReq>},
    {[](int goods) { return nameIn(StaticMgr::GetRechargeDailyShopKv(), goods); },
     askFor<CGRechargeDailyGiftGiveInfoReq, CGRechargeDailyGiftGetInfoReq>},
    {[](int goods) { return nameIn(StaticMgr::GetTaskGiftShopKv(), goods); },
     askFor<CGTaskGiftGiveInfoReq, CGTaskGiftGetInfoReq>, false},
    {[](int goods) { return nameIn(StaticMgr::GetOvosingleShopKv(), goods); },
     askFor<CGOvosingleGiftGiveInfoReq, CGOvosingleGiftGetInfoReq>, false, true},
};

}  // namespace

void GiftLogPanel::open() {
    shop_ = std::clamp<int>(given().shop, 0, std::ssize(kShops) - 1);
    OnShow();
    choose(Sent);
}

void GiftLogPanel::build() {
    frame(texts::GiftLogPanel::title(), {.innerAt = {480, 275}, .innerSize = {576, 362}});
    picture({480, 278}, "pic/stripe_bg.png", {.z = 2});
    tabs_ =
        tabs({{{255, 477}, texts::GiftLogPanel::tabSent()}, {{349, 477}, texts::GiftLogPanel::tabReceived()}},
             [this](int tab) { choose(tab); });
    Board pages[] = {page(), page()};
    for (int i : {Sent, Received})
        lists_[i] = pages[i].pagedList({480, 278}, 9, 1, {545, 39}, [] { return make<LogCell>(); },
                                       {.previous = {181, 291.5f},
                                        .next = {780, 291.5f},
                                        .counter = {480, 72},
                                        .none = texts::GiftLogPanel::none});
    lists_[Received]->askForPages([this](int page) { ask(page); });
    tabs_->setPages({pages[Sent], pages[Received]});
}

void GiftLogPanel::choose(int tab) {
    tabs_->show(tab);
    if (!known_[tab] || kShops[shop_].settles) ask(1);
}

void GiftLogPanel::ask(int page) {
    const int tab = tabs_->current();
    kShops[shop_].ask(kShops[shop_], tab == Sent, page,
                      weakly(this, [=, this](const std::vector<LogLine>& lines, int page, int pages) {
                          known_[tab] = true;
                          tab == Sent ? lists_[tab]->SetData(lines)
                                      : lists_[tab]->SetServerPage(lines, page, pages);
                      }));
}
