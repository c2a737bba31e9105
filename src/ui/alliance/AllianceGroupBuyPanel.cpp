#include "ui/alliance/AllianceGroupBuyPanel.h"

#include "engine/FrameLists.h"
#include "foundation/Func.h"
#include "panel/RulePanel.h"
#include "scenes/SceneTrain.h"
#include "staticdata/StaticMgr.h"
#include "text/AllianceGroupBuyCellRenderer.h"
#include "text/AllianceGroupBuyPanel.h"
#include "text/InputNumPanel.h"
#include "ui/alliance/AllianceParts.h"
#include "widgets/Icons.h"

namespace text = texts::AllianceGroupBuyPanel;
using namespace alliance;

namespace {

namespace card = texts::AllianceGroupBuyCellRenderer;

constexpr int kRule = 41;

class AllianceGroupBuyCellRenderer : public BoardCell<int> {
    void show(int, const int* goodsId) override {
        const auto* goods = goodsId ? StaticMgr::GetAllianceGroupBuyGoods(*goodsId) : nullptr;
        if (!goods) return;
        const int id = goods->id;
        const auto& all = hub().alliance.groupBuys;
        const auto counters = all.contains(id) ? all.at(id) : CGAllianceGroupInfoListElement{};
        const int round = counters.CompleteTimes;
        const auto* cost = StaticMgr::getStaticAllianceGroupBuyCostBean(id, round);

        const Text left{}, right{.align = Align::Right};
        line({-255, 147}, card::bought(counters.CurBuyTimes, goods->purchases), 250, left);
        line({255, 147}, card::roundsLeft(goods->rounds - round), 250, right);
        line({255, 120}, card::awardsLeft(goods->awards - counters.AwardTimes), 250, right);
        showPrize(goods->award);
        label({0, -118}, goods->name, {.size = 24, .font = FN_HAIBAO});
        label({0, -148}, cost ? card::tokens(cost->price) : card::soldOut(), {.color = kBrown});

        buyers_ = button({-180, -138}, Look::Yellow, card::buyers(), [this, id] {
            if (stillRuns()) hub().reqAllianceGroupGoodsNamelist(id);
        });
        const std::string question = texts::InputNumPanel::askGroupBuy(goods->name, 1, orEmpty(cost).price);
        buy_ = button({180, -138}, Look::WideBlue, card::buy(), [=, this] {
            if (stillRuns()) ui::ask(question, [=] { hub().reqAllianceGroupBuy(id, round); });
        });
        const bool open =
            !all.contains(id) || (counters.CurBuyTimes < goods->purchases && round < goods->rounds);
        buyers_->setEnabled(open);
        buy_->setEnabled(open && cost);
    }

    void showPrize(int group) {
        const auto& awards = orEmpty(StaticMgr::GetAwardVecByGroupId(group)).m_vec;
        if (awards.empty()) return;
        const StaticAwardBean& first = *awards[0];
        const Vec2 shelf{0, -82};
        if (first.itemType == BagType_Train) put(SceneTrain::icon(first.item, {496, 173}), shelf);
        else if (first.itemType == BagType_Part)
            picture(shelf, Func::GetPartRes(first.item))->setAnchor({0.5f, 0});
        else if (frames::find(first.amount)) picture(shelf, first.amount)->setAnchor({0.5f, 0});
    }

    bool stillRuns() {
        const bool runs = hub().alliance.isInGroupBuyTm();
        buyers_->setVisible(runs);
        buy_->setVisible(runs);
        return runs;
    }

    MyButton *buyers_ = nullptr, *buy_ = nullptr;
};

}  // namespace

void AllianceGroupBuyPanel::build() {
    frame(text::title(), {.innerAt = {480, 300}, .innerSize = {576, 372}});
    picture({480, 300}, "pic/shop_bg_big.png", {.z = 2});
    list_ = pagedList({480, 300}, 1, 1, {576, 394}, [] { return make<AllianceGroupBuyCellRenderer>(); },
                      {.previous = {170, 291.5f}, .next = {790, 291.5f}, .counter = {480, 100}});
    period_ = label({322, 69}, text::periodLoading(), {.size = 18, .box = {250, 56}});
    button(kMainButton + kNextButton, Look::Blue, text::spenders(), [] { hub().reqAllianceGroupCostList(); });
    button(kMainButton, Look::Blue, text::rules(), [] { panel::RulePanel::open({.rule = kRule}); });
    refreshOn({Change::Alliance});
}

void AllianceGroupBuyPanel::refresh() {
    if (const auto& own = hub().alliance.ain)
        period_->SetString(text::period(Func::FmtDtDm2(static_cast<int64_t>(own->GroupBuyStartTm)),
                                        Func::FmtDtDm2(static_cast<int64_t>(own->GroupBuyEndTm))));
    std::vector<int> goods;
    for (const auto* row : StaticMgr::getStaticAllianceGroupBuyShopKv()->m_vec) goods.push_back(row->id);
    list_->SetDataCurPage(goods);
}
