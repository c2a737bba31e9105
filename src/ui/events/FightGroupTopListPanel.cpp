#include "ui/events/FightGroupTopListPanel.h"

#include <array>

#include "foundation/Amounts.h"
#include "foundation/Func.h"
#include "panel/FightGroupAwardPanel.h"
#include "panel/RulePanel.h"
#include "text/FightGroupTopListCellRenderer.h"
#include "text/FightGroupTopListPanel.h"
#include "text/FightGroupWinListCellRenderer.h"
#include "ui/events/FightGroupParts.h"
#include "ui/events/FightGroupShopListUI.h"
#include "widgets/TextQuestion.h"

namespace text = texts::FightGroupTopListPanel;
namespace top = texts::FightGroupTopListCellRenderer;
namespace win = texts::FightGroupWinListCellRenderer;

namespace {

enum { kTopTab, kWinTab, kShopTab };
constexpr size_t kShortestName = 2;  // bytes
constexpr int kLongestName = 6;      // characters

void askForName() {
    ui::askText({.question = text::enterName(),
                 .yes = text::create(),
                 .no = text::cancel(),
                 .field = {.charLimit = kLongestName, .allowed = MyInput::Spec::Name}},
                [](const std::string& name) {
                    if (name.size() < kShortestName) return ui::notice(text::nameTooShort());
                    hub().reqFightGroupCreate(name);
                });
}

}  // namespace

struct FightGroupTopListPanel::Row {
    std::string place, points, name, total;
    int score;
    std::array<int, 3> members;

    static Row of(const CGFightGroupElement& g) {
        return {g.Rank > 0 ? top::rank(wholePart<int64_t>(g.Rank)) : top::unranked(),
                top::points(g.Score),
                top::name(g.Fname),
                top::total(BigNum::toGameStr(g.NumAll)),
                g.Score,
                {g.PlayerID1, g.PlayerID2, g.PlayerID3}};
    }
    static Row of(const CGFightGroupWinListElement& g) {
        return {win::season(Func::FmtDtDm4(fightGroups::getFightGroupTm(g.Sid, 0)), g.Sid),
                win::points(g.Score),
                win::name(g.Fname),
                win::total(BigNum::toGameStr(g.NumAll)),
                g.Score,
                {g.PlayerID1, g.PlayerID2, g.PlayerID3}};
    }
    template <class Pages>
    static void fill(MyPageList<Row>* list, const Pages& pages) {
        if (!pages.reply) return;
        std::vector<Row> rows;
        if (pages.reply->AllNumber > 0)
            for (const auto& group : pages.reply->List) rows.push_back(of(group));
        list->SetServerPage(rows, pages);
    }
};

class FightGroupTopListPanel::GroupCell : public BoardCell<Row> {
    void show(int, const Row* row) override {
        picture({}, "paiweisai_ranklistbg.png", {.z = 0});
        if (!row) return;
        const Text ink{.size = 16, .color = kInk};
        label({-217, 0}, row->place, {.size = 18, .align = Align::Centre, .color = kBrown, .fit = 76});
        fightGroups::level(*this, {-170, 23}, row->score, 16, 76);
        line({-90, 23}, row->points, 80, ink);
        line({-170, 0}, row->name, 166, ink);
        line({-170, -22}, row->total, 166, ink);
        float x = 36;
        for (const int id : row->members) {
            if (id > 0) {
                head({x, 12}, id, nullptr, {40, 40});
                label({x, -23}, std::to_string(id), {.size = 16, .color = kInk, .fit = 84});
            }
            x += 90;
        }
    }
};

void FightGroupTopListPanel::build() {
    frame(text::title(), {.innerAt = {480, 283}, .innerSize = {584, 354}});
    Board pages[] = {page(), page()};
    const auto list = [](Board& on) {
        return on.pagedList({480, 298}, FIGHT_GROUP_LIST_PER_PAGE, 1, {532, 94},
                            [] { return make<GroupCell>(); },
                            {.previous = {181, 291.5f}, .next = {780, 291.5f}, .counter = {480, 136}});
    };
    topList_ = list(pages[kTopTab]);
    topList_->askForPages([](int page) { hub().reqFightGroupGetList(page); });
    winList_ = list(pages[kWinTab]);
    winList_->askForPages([](int page) { hub().reqFightGroupWinList(page); });
    shop_ = put(make<FightGroupShopListUI>(), {}, 5);

    Board below = page();
    buttons_ = below.node();
    create_ = below.button({494, 72}, Look::Blue, text::createTeam(), askForName);
    below.button({608, 72}, Look::Blue, text::seasonAwards(), [] { panel::FightGroupAwardPanel::open(); });
    below.button({722, 72}, Look::Blue, text::rules(),
                 [] { panel::RulePanel::open({.rule = fightGroups::kRules}); });

    tabs_ = tabs({{{255, 481}, text::title()}, {{349, 481}, text::champions()}, {{443, 481}, text::shop()}},
                 [this](int tab) { choose(tab); });
    tabs_->setPages({pages[kTopTab], pages[kWinTab], shop_->board()});
    refreshOn({Change::FightGroup});
}

void FightGroupTopListPanel::opened() {
    hub().resetFightGroupLists();
    choose(tabs_->current());
}

void FightGroupTopListPanel::choose(int tab) {
    buttons_->setVisible(tab != kShopTab);
    if (tab == kTopTab && !hub().fightGroup.topList.reply) hub().reqFightGroupGetList(1);
    if (tab == kWinTab && !hub().fightGroup.winList.reply) hub().reqFightGroupWinList(1);
    if (tab == kShopTab) shop_->open();
}

void FightGroupTopListPanel::refresh() {
    Row::fill(topList_, hub().fightGroup.topList);
    Row::fill(winList_, hub().fightGroup.winList);
    create_->setEnabled(!hub().fightGroup.info);
}
