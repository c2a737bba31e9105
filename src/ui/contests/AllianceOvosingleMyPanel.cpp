#include "ui/contests/AllianceOvosingleMyPanel.h"

#include "text/AllianceOvosingleMyPanel.h"
#include "ui/ranking/PlayerCard.h"

namespace text = texts::AllianceOvosingleMyPanel;

AllianceOvosingleMyPanel::AllianceOvosingleMyPanel()
    : GameDialogWith({text::title,
                      text::wins,
                      text::score,
                      text::noReport,
                      text::dash,
                      text::roundRunning,
                      text::round,
                      {text::lost, text::drawn, text::won}}) {}

void AllianceOvosingleMyPanel::open() {
    std::vector<Report> reports;
    for (const auto& match : given().matches.List) {
        reports.push_back(
            {match.Round,
             match.Result,
             {.player = hub().info.PlayerID, .count = std::to_string(match.WinMy), .score = match.ScoreMy}});
        if (match.Oppid < 1) continue;
        reports.back().opponent = {.player = match.Oppid,
                                   .id = PlayerCard::id(match.Oppid).text,
                                   .count = std::to_string(match.WinOpp),
                                   .score = match.ScoreOpp};
    }
    show(std::move(reports));
}
