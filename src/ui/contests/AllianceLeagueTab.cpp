#include "ui/contests/AllianceLeagueTab.h"

#include "panel/RulePanel.h"
#include "text/AllianceDetailPanel.h"
#include "text/AllianceOvoCellRenderer.h"
#include "ui/alliance/AllianceParts.h"

namespace text = texts::AllianceDetailPanel;
using namespace alliance;

namespace {

namespace card = texts::AllianceOvoCellRenderer;

constexpr int kRule = 45;

namespace AllianceOvoCellRenderer {
PlayerCard of(const CGAllianceOvoListElement& row, int round) {
    return {.player = row.Leader,
            .lines = {{row.Raname},
                      {card::wins(row.Win)},
                      {round == AllianceLeague::kQualifying ? card::qualifyingScore() : card::roundScore()},
                      {BigNum::toGameStr(row.Score), kBrown}}};
}
}  // namespace AllianceOvoCellRenderer

}  // namespace

void AllianceLeagueTab::build() {
    list_ = playerCards(*this, {480, 298}, kTabPager);
    round_ = line({210, 130}, "", 230, {.font = FN_HAIBAO});
    const auto place = [](float fromRight) { return kMainButton + kNextButton * fromRight; };
    button(place(0), Look::Blue, text::leagueRules(), [] { panel::RulePanel::open({.rule = kRule}); });
    reports_ = button(place(1), Look::Blue, text::allianceReport(), [] { hub().reqAllianceOvoMy(); });
    members_ = button(place(2), Look::Blue, text::sendMembers(), [] { hub().reqAllianceOvoMember(); });
    button(place(3), Look::Blue, text::tabShop(), [] { hub().reqOvosingleBuyNum(); });
    button(place(4), Look::Blue, text::ownReport(), [] { hub().reqAllianceOvosingleInfo(); });
    refreshOn({Change::Alliance});
}

void AllianceLeagueTab::opened() {
    list_->GotoPage(1);
    hub().reqAllianceOvoInfo();
}

void AllianceLeagueTab::refresh() {
    const AllianceLeague& league = hub().alliance.league;
    const int round = league.getOvoSmallRound(), own = hub().alliance.ownId();
    reports_->setVisible(!league.info || league.hasReports(own));
    members_->setVisible(!league.info || league.sendsMembers(own));
    if (!league.info) return round_->SetString(""), list_->Clear();

    std::vector<PlayerCard> cards;
    for (const auto& row : league.info->List) cards.push_back(AllianceOvoCellRenderer::of(row, round));
    list_->SetDataCurPage(cards);
    round_->SetString(round == AllianceLeague::kQualifying
                          ? text::qualifyingScore(BigNum::toGameStr(league.info->Score))
                      : round == AllianceLeague::kFinal ? text::finalRunning()
                                                        : text::roundRunning(round));
}
