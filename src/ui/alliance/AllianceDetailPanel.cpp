#include "ui/alliance/AllianceDetailPanel.h"

#include "text/AllianceDetailPanel.h"
#include "ui/alliance/AllianceDonateTab.h"
#include "ui/alliance/AllianceInfoTab.h"
#include "ui/alliance/AllianceManageTab.h"
#include "ui/alliance/AllianceMemberListUI.h"
#include "ui/alliance/AllianceRankingTab.h"
#include "ui/alliance/AllianceStoreTab.h"
#include "ui/contests/AllianceFightTab.h"
#include "ui/contests/AllianceLeagueTab.h"

namespace text = texts::AllianceDetailPanel;

namespace {

template <class Page>
TabPage* page() {
    return make<Page>();
}

constexpr struct {
    Phrase<> name;
    TabPage* (*make)();
    bool keepsItsList = false;  // asks the server when it is chosen, not when the dialog opens on it
} kTabs[] = {
    {text::tabInfo, page<AllianceInfoTab>},     {text::tabMembers, page<AllianceMemberListUI>, true},
    {text::tabManage, page<AllianceManageTab>}, {text::tabRanking, page<AllianceRankingTab>, true},
    {text::tabLeague, page<AllianceLeagueTab>}, {text::tabFight, page<AllianceFightTab>},
    {text::tabShop, page<AllianceStoreTab>},    {text::tabDonate, page<AllianceDonateTab>},
};

}  // namespace

void AllianceDetailPanel::build() {
    frame(text::title(), {.innerAt = {480, 292}});
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> boards;
    for (const auto& tab : kTabs) {
        faces.push_back({{240.f + 69.f * static_cast<float>(faces.size()), 480}, tab.name()});
        pages_.push_back(put(tab.make(), {}, 5));
        boards.push_back(pages_.back()->board());
    }
    tabs_ = tabs(
        faces, [this](int tab) { pages_[tab]->open(); }, Look::Tab2Up, Look::Tab2Down);
    tabs_->setPages(boards);
}

void AllianceDetailPanel::opened() {
    const int id = hub().alliance.ain ? hub().alliance.ain->AlliedID : 0;
    if (std::exchange(alliedId_, id) != id) tabs_->show(0);
    if (!kTabs[tabs_->current()].keepsItsList) pages_[tabs_->current()]->open();
}
