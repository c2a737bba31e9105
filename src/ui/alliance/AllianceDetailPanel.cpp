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

void askForRights() {
    if (hub().alliance.isLeader) hub().reqAllianceStoreRightAllMember();
}

constexpr struct {
    Phrase<> name;
    TabPage* (*make)();
    void (*chosen)() = nullptr;  // what it asks when it is tapped, but not when the dialog opens on it
} kTabs[] = {
    {text::tabInfo, page<AllianceInfoTab>},
    {text::tabMembers, page<AllianceMemberListUI>, [] { hub().ReqAlliiedMemberList(-1); }},
    {text::tabManage, page<AllianceManageTab>},
    {text::tabRanking, page<AllianceRankingTab>, [] { hub().ReqAlliedList(1); }},
    {text::tabLeague, page<AllianceLeagueTab>},
    {text::tabFight, page<AllianceFightTab>},
    {text::tabShop, page<AllianceStoreTab>, askForRights},
    {text::tabDonate, page<AllianceDonateTab>},
};

}  // namespace

void AllianceDetailPanel::build() {
    frame(text::title(), {.innerAt = {480, 283}, .innerSize = {584, 350}});
    std::vector<std::pair<Vec2, std::string>> faces;
    std::vector<Board> boards;
    for (const auto& tab : kTabs) {
        faces.push_back({{240.f + 69.f * static_cast<float>(faces.size()), 480}, tab.name()});
        pages_.push_back(put(tab.make(), {}, 5));
        boards.push_back(pages_.back()->board());
    }
    tabs_ = tabs(
        faces,
        [this](int tab) {
            if (kTabs[tab].chosen) kTabs[tab].chosen();
            pages_[tab]->open();
        },
        Look::Tab2Up, Look::Tab2Down);
    tabs_->setPages(boards);
}

void AllianceDetailPanel::opened() {
    const int id = hub().alliance.ownId();
    if (std::exchange(alliedId_, id) != id) tabs_->show(0);
    pages_[tabs_->current()]->open();
}
