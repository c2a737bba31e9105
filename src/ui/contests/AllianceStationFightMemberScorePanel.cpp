#include "ui/contests/AllianceStationFightMemberScorePanel.h"

#include "text/AllianceStationFightMemberScoreCellRenderer.h"
#include "text/AllianceStationFightMemberScorePanel.h"

namespace text = texts::AllianceStationFightMemberScorePanel;

void AllianceStationFightMemberScorePanel::build() {
    frame(text::title());
    score_ = line({196, 69}, text::noScore(), 400, {.font = FN_HAIBAO});
    list_ = playerCards(*this, {480, 300}, {.previous = {181, 291.5f}, .next = {780, 291.5f}});
    list_->askForPages([this](int page) { hub().reqAllianceStationFightMemberInfo(page, given().station); });
}

void AllianceStationFightMemberScorePanel::refresh() {
    score_->SetString(
        text::score(BigNum::toGameStr(hub().alliance.stationFight.getAsfMyScore(given().station))));
    std::vector<PlayerCard> cards;
    for (const auto& [id, score] : given().members.List)
        cards.push_back(
            {.player = id,
             .lines = {PlayerCard::id(id), PlayerCard::name(id, kBrown), {BigNum::toGameStr(score)}},
             .action = PlayerCard::visit(texts::AllianceStationFightMemberScoreCellRenderer::visit(), id)});
    list_->SetServerPage(cards, given().members.Page, given().members.PageAll);
}
