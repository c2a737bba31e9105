#include "ui/events/TaskPanel.h"

#include "foundation/Amounts.h"
#include "foundation/Func.h"
#include "panel/RulePanel.h"
#include "panel/TaskAwardPanel.h"
#include "panel/TaskRulePanel.h"
#include "text/TaskPanel.h"
#include "ui/events/TaskShops.h"
#include "ui/ranking/TopListCell.h"

namespace text = texts::TaskPanel;

namespace {

enum { kPlayersTab, kAlliancesTab, kShopTab, kGiftsTab, kPrizesTab };
constexpr int kAllianceRules = 40;

bool isOn() { return hub().taskEvent.isOn(static_cast<double>(hub().GetSvrTm())); }

class RankingPage : public TabPage {
 protected:
    void build() override {
        list_ = topList(*this);
        own_ = put(make<OwnRankCard>(), OwnRankCard::kAt, 50);
        note_ = label({372, 80}, "", {.size = 18, .box = {344, 70}, .font = FN_HAIBAO});
    }

    MyPageList<PlayerCard>* list_ = nullptr;
    OwnRankCard* own_ = nullptr;
    MyLabelTTF* note_ = nullptr;
};

class PlayersPage : public RankingPage {
    void build() override {
        RankingPage::build();
        button({608, 80}, Look::Blue, text::awards(), [] { panel::TaskAwardPanel::open(); });
        button({722, 80}, Look::Blue, text::rules(), [] { panel::TaskRulePanel::open(); });
        refreshOn({Change::TaskEvent});
    }

    void opened() override { list_->GotoPage(1); }

    void refresh() override {
        if (!hub().taskEvent.taskTls) return;
        const CGTaskTlsRes& event = *hub().taskEvent.taskTls;
        const auto time = [](double ms) { return Func::FmtDtDm2(wholePart<int64_t>(ms)); };
        note_->SetString(isOn() ? text::period(time(event.StartTm), time(event.EndTm)) : text::notStarted());
        list_->SetDataCurPage(TopListCell::all(event.List));
        const int me = hub().info.PlayerID;
        const auto mine = std::ranges::find(event.List, me, &CGTaskTlsListElement::PlayerID);
        own_->show({.rank = std::to_string(mine == event.List.end() ? 0 : mine->Rank),
                    .heading = text::myRank(),
                    .who = PlayerCard::id(me).text,
                    .caption = text::result(),
                    .value = TopListCell::whole(event.Num),
                    .unit = text::keepGoing()});
    }
};

class AlliancesPage : public RankingPage {
    void build() override {
        RankingPage::build();
        note_->SetString(text::allianceHint());
        button({722, 80}, Look::Blue, text::rules(),
               [] { panel::RulePanel::open({.rule = kAllianceRules}); });
    }

    void opened() override {
        list_->GotoPage(1);
        fetch(CGTaskAllianceTlsReq{}, ranking_);
    }

    void refresh() override {
        const bool member = ranking_.AlliedId >= 1;
        list_->SetDataCurPage(TopListCell::all(ranking_.List));
        own_->show({.rank = member && ranking_.Rank >= 1 ? std::to_string(ranking_.Rank) : text::none(),
                    .heading = text::myAlliance(),
                    .who = member ? ranking_.Raname : text::none(),
                    .caption = text::result(),
                    .value = TopListCell::whole(member ? ranking_.Score : 0)});
    }

    CGTaskAllianceTlsRes ranking_;
};

}  // namespace

void TaskPanel::build() {
    frame(text::title(),
          {.at = {480, 340}, .innerAt = {480, 294}, .closeAt = {793, 525}, .innerSize = {582, 346}});
    tabs_ = tabPages({{{255, 490}, text::playerRanking()},
                      {{349, 490}, text::allianceRanking()},
                      {{443, 490}, text::taskShop()},
                      {{537, 490}, text::giftShop()},
                      {{631, 490}, text::allianceShop()}},
                     {make<PlayersPage>(), make<AlliancesPage>(), taskShops::forScore(), taskShops::ofGifts(),
                      taskShops::ofAlliances()});
    refreshOn({Change::TaskEvent});
}

void TaskPanel::opened() {
    tabs_->choose(tabs_->current());
    hub().reqTaskTls();
}

void TaskPanel::refresh() {
    for (const int tab : {kShopTab, kGiftsTab}) tabs_->item(tab)->setVisible(isOn());
    tabs_->item(kPrizesTab)->setX(isOn() ? 631 : 443);  // leaves no gap
}
