#include "ui/contests/AllianceOvoMyPanel.h"

#include "text/AllianceOvoMyPanel.h"

namespace text = texts::AllianceOvoMyPanel;

AllianceOvoMyPanel::AllianceOvoMyPanel()
    : GameDialogWith({text::title,
                      text::fighters,
                      text::score,
                      text::noReport,
                      text::dash,
                      text::roundRunning,
                      text::round,
                      {text::lost, text::drawn, text::won}}) {}

void AllianceOvoMyPanel::open() {
    const CGAlliedInfoNotice own = hub().alliance.ain.value_or(CGAlliedInfoNotice{});
    const auto sent = [](int number, int most) {
        return std::to_string(number) + "/" + std::to_string(most);
    };
    std::vector<Report> reports;
    for (const auto& match : given().matches.List) {
        reports.push_back({match.Round,
                           match.Result,
                           {.player = own.LeaderCustomerID,
                            .name = own.AlliedName,
                            .count = sent(match.CurRoundNum, match.CanSendNum),
                            .score = match.ScoreMy}});
        if (match.Oppid < 1) continue;
        reports.back().opponent = {.player = match.LeaderOpp,
                                   .name = match.LeaderOpp < 1 ? text::opponentDisbanded() : match.RanameOpp,
                                   .count = sent(match.CurRoundNumOpp, match.CanSendNumOpp),
                                   .score = match.ScoreOpp};
    }
    show(std::move(reports));
}
