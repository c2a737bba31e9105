#include "ui/events/FightGroupPanel.h"

#include "foundation/Amounts.h"
#include "foundation/Func.h"
#include "panel/FightGroupTopListPanel.h"
#include "panel/RulePanel.h"
#include "text/DailyInvitePanel.h"
#include "text/FightGroupPanel.h"
#include "ui/events/FightGroupParts.h"
#include "ui/events/FightGroupRoundCellRenderer.h"
#include "ui/events/FightGroupShopListUI.h"
#include "ui/main/PlayerIdBox.h"

namespace text = texts::FightGroupPanel;

namespace {

constexpr int kRounds = 14, kLastDay = 15;

class GroupPage : public TabPage {
    void build() override {
        picture({483, 277}, "pic/paiweisai_infobg.png");
        figures_ = page().node();
        guest_ = input({440, 128}, {.placeholder = text::playerIdHint(),
                                    .fontSize = 20,
                                    .background = "shurukuang.jpg",
                                    .box = {340, 32},
                                    .charLimit = 10,
                                    .allowed = MyInput::Spec::Number});
        invite_ = button({690, 128}, Look::Blue, text::invite(), [this] { invite(); }, {.scale = 0.7f});
        const Button small{.scale = 0.77f};
        button(
            {548, 64}, Look::Blue, text::rules(),
            [] { panel::RulePanel::open({.rule = fightGroups::kRules}); }, small);
        button({636, 64}, Look::Blue, text::ranking(), showRanking, small);
        refreshOn({Change::FightGroup});
    }

    void refresh() override {
        const FightGroupMgr& mine = hub().fightGroup;
        figures_->removeAll();
        Board on(figures_);
        invite_->setEnabled(mine.info && mine.isLeader && mine.info->PlayerID3 == 0);
        on.button({724, 64}, Look::Blue, mine.isLeader ? text::disband() : text::leave(), leave,
                  {.scale = 0.77f})
            ->setEnabled(mine.info.has_value());
        if (!mine.info) return;

        const CGFightGroupInfoNotice& group = *mine.info;
        on.label({483, 435}, group.Fname, {.color = kInk, .fit = 290});
        fightGroups::level(on, {318, 395}, group.FgScore, 20, 110);
        const std::pair<Vec2, int64_t> figures[] = {{{318, 353}, group.Win},
                                                    {{518, 353}, group.Lose},
                                                    {{518, 395}, wholePart<int64_t>(group.Rank)},
                                                    {{700, 395}, group.FgScore},
                                                    {{700, 353}, group.MyScore}};
        for (const auto& [at, figure] : figures) on.line(at, std::to_string(figure), 60, {.color = kInk});
        showMember(on, 295, group.PlayerID1, false);
        showMember(on, 480, group.PlayerID2, mine.isLeader);
        showMember(on, 665, group.PlayerID3, mine.isLeader);

        const auto dayOf = [&](int64_t tm) { return static_cast<int>((tm - mine.startTm) / ONE_DAY); };
        const int day = mine.round + dayOf(hub().GetSvrTm()) - dayOf(mine.toldTm);
        const int season = mine.season + day / (kLastDay + 1), round = day % (kLastDay + 1);
        const auto date = [&](int day) { return Func::FmtDtDm3(fightGroups::getFightGroupTm(season, day)); };
        on.line({200, 80}, text::currentRound(round < kRounds ? text::round(round + 1) : text::offSeason()),
                300, {.size = 18});
        on.line({200, 58}, text::season(date(0), date(kLastDay)), 300, {.size = 18});
    }

    static void showMember(Board& on, float x, int id, bool removable) {
        if (id <= 0) return;
        MyLabelTTF* name = on.label({x, 228}, text::player(id), {.size = 18, .fit = 150});
        on.head({x, 275}, id, name, {55, 55});
        if (!removable) return;
        on.button({x, 196}, Look::Blue, text::remove(),
                  [id, name] {
                      ui::ask(text::askRemove(name->GetString()), [id] { hub().reqFightGroupKick(id); });
                  },
                  {.scale = 0.6f});
    }

    void invite() {
        const std::string typed = guest_->GetContentStr();
        if (typed.empty()) return ui::notice(texts::DailyInvitePanel::idMissing());
        const auto id = playerIdIn(typed);
        if (!id) return ui::notice(text::idTooLong());
        hub().reqFightGroupInvite(*id);
        guest_->Reset();
    }

    /// It may be open beneath already, since the group was created there.
    static void showRanking() {
        panel::FightGroupTopListPanel::close();
        panel::FightGroupTopListPanel::open();
    }

    static void leave() {
        if (hub().fightGroup.isLeader)
            ui::ask(text::askDisband(), [] { hub().reqFightGroupKick(hub().info.PlayerID); });
        else ui::ask(text::askLeave(), [] { hub().reqFightGroupLeave(); });
    }

    Node* figures_ = nullptr;
    MyInput* guest_ = nullptr;
    MyButton* invite_ = nullptr;
};

/// Earlier rounds lie to the left, on the server's higher pages.
class RoundsPage : public TabPage {
    void build() override {
        round_ = grid({480, 280}, 1, 1, {556, 407}, [] { return make<FightGroupRoundCellRenderer>(); });
        round_->askForPages([](int page) { hub().reqFightGroupOpp(page); });
        arrows_ = arrows({181, 291.5f}, {780, 291.5f},
                         [this](int step) { step < 0 ? round_->NextPage() : round_->PrePage(); });
        none_ = label({480, 280}, "", {.color = kInk});
        refreshOn({Change::FightGroup});
    }

    void opened() override {
        if (!std::exchange(asked_, true) || !hub().fightGroup.opponents.reply) hub().reqFightGroupOpp(1);
    }

    void refresh() override {
        const auto& pages = hub().fightGroup.opponents;
        const CGFightGroupOppRes* round = hub().fightGroup.getFightGroupOpp();
        round_->SetServerPage(round ? std::vector{*round} : std::vector<CGFightGroupOppRes>{}, pages);
        none_->SetString(pages.reply && !round ? text::noRounds() : "");
        arrows_.show(round_->GetTotalPage() - round_->GetCurPage(), round_->GetTotalPage());
    }

    MyPageList<CGFightGroupOppRes>* round_ = nullptr;
    MyLabelTTF* none_ = nullptr;
    Arrows arrows_{};
    bool asked_ = false;
};

class ShopPage : public FightGroupShopListUI {
    void opened() override {
        FightGroupShopListUI::opened();
        if (!std::exchange(asked_, true)) hub().reqFightGroupBuyLog();
    }
    bool asked_ = false;
};

}  // namespace

void FightGroupPanel::build() {
    frame(text::title(), {.innerAt = {480, 280}, .innerSize = {576, 372}});
    tabs_ = tabPages(
        {{{255, 481}, text::tabTeam()}, {{349, 481}, text::tabRounds()}, {{443, 481}, text::tabShop()}},
        {make<GroupPage>(), make<RoundsPage>(), make<ShopPage>()});
}
