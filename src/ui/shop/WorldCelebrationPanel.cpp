#include "ui/shop/WorldCelebrationPanel.h"

#include "foundation/Amounts.h"
#include "foundation/Func.h"
#include "panel/CelebrationRulePanel.h"
#include "panel/RulePanel.h"
#include "text/WorldCelebrationPanel.h"
#include "ui/welfare/GiftShelf.h"
#include "ui/welfare/GiftShopCellRenderer.h"

namespace {

namespace text = texts::WorldCelebrationPanel;

constexpr int64_t WORLD_CELEBRATION_BEGIN_TM = 1'526'918'400'000, WORLD_CELEBRATION_TM = 30 * ONE_DAY;
constexpr int kWorldRules = 32, kOwnRules = 31;
constexpr Vec2 kPeriodAt{196, 82}, kScoreAt{196, 58};
constexpr float kLineWidth = 400;

std::string firstDayOf(int64_t round) {
    return Func::FmtDtD(WORLD_CELEBRATION_BEGIN_TM + round * WORLD_CELEBRATION_TM);
}

class WorldShop : public TabPage {
 public:
    explicit WorldShop(MyLabelTTF* period) : period_(period) {}

 private:
    void build() override {
        goods_ = giftShelf(*this);
        scoreLine_ = line(kScoreAt, text::noWorldScore(), kLineWidth, {.size = 18});
    }
    void opened() override {
        request(CGWorldCeleNumReq{}, [this](const CGWorldCeleNumRes& reply) {
            take(reply);
            ladderClass_ = reply.LadderClass;
            bought_ = counted(reply.List);
        });
    }
    void refresh() override {
        if (!round_) return;
        scoreLine_->SetString(text::worldScore(score_));
        std::vector<Gift> gifts;
        for (const StaticWorldCelebrationShopBean* row : *StaticMgr::GetWorldCelebrationShopVec())
            gifts.push_back(GiftShopCellRenderer::of(*row, bought_[row->id], score_, ladderClass_,
                                                     weakly(this, [this, id = row->id] { buy(id); })));
        goods_->SetDataCurPage(std::move(gifts));
    }
    void buy(int goods) {
        request(CGBuyWorldCeleGoodsReq{.GoodsId = goods}, [this, goods](const CGBuyWorldCeleGoodsRes& reply) {
            if (round_ != reply.Round) bought_.clear();
            ++bought_[goods];
            take(reply);
        });
    }
    template <class Reply>
    void take(const Reply& reply) {
        round_ = reply.Round;
        score_ = wholePart<int>(reply.Data0);
        period_->SetString(text::period(firstDayOf(reply.Round), firstDayOf(reply.Round + int64_t{1})));
        goods_->GotoPage(1);
    }

    std::optional<int> round_;
    int score_ = 0, ladderClass_ = 0;
    BoughtCounts bought_;
    MyPageList<Gift>* goods_ = nullptr;
    MyLabelTTF *period_, *scoreLine_ = nullptr;  // the former stands on both tabs
};

class OwnShop : public TabPage {
    void build() override {
        goods_ = giftShelf(*this);
        scoreLine_ = line(kScoreAt, text::noScore(), kLineWidth, {.size = 18});
        refreshOn({Change::Money});
    }
    void opened() override {
        request(CGCeleScoreReq{}, [this](const CGCeleScoreRes& reply) {
            base_ = reply.BaseScore;
            take(reply.Score);
            bought_ = counted(reply.List);
        });
    }
    void refresh() override {
        if (!base_) return;
        scoreLine_->SetString(text::score(BigNum::toGameStr(score_)));
        std::vector<Gift> gifts;
        for (const StaticCelebrationShopBean* row : *StaticMgr::GetCelebrationShopVec())
            gifts.push_back(GiftShopCellRenderer::of(*row, bought_[row->id], *base_, score_,
                                                     weakly(this, [this, id = row->id] { buy(id); })));
        goods_->SetDataCurPage(std::move(gifts));
    }
    void buy(int goods) {
        request(CGBuyCeleGoodsReq{.GoodsId = goods}, [this, goods](const CGBuyCeleGoodsRes& reply) {
            take(reply.Score);
            ++bought_[goods];
        });
    }
    void take(const BigNum& score) {
        score_ = score;
        goods_->GotoPage(1);
    }

    std::optional<BigNum> base_;  // of the prices
    BigNum score_;
    BoughtCounts bought_;
    MyPageList<Gift>* goods_ = nullptr;
    MyLabelTTF* scoreLine_ = nullptr;
};

}  // namespace

void WorldCelebrationPanel::build() {
    tabbedFrame(text::title());
    auto* period = line(kPeriodAt, text::periodLoading(), kLineWidth, {.size = 18});
    tabs_ = tabPages({{{255, 477}, text::tabWorld()}, {{349, 477}, text::tabMine()}},
                     {make<WorldShop>(period), make<OwnShop>()});
    button({632, 70}, "guide_uip.png", "", [] { panel::CelebrationRulePanel::open(); });
    button({722, 70}, Look::Blue, text::rules(),
           [this] { panel::RulePanel::open({.rule = tabs_->current() == 0 ? kWorldRules : kOwnRules}); });
}

void WorldCelebrationPanel::opened() {
    hub().ReqGetWorldCelebrationPoint();  // for the hub; nothing shows the points yet
    tabs_->choose(0);
}
