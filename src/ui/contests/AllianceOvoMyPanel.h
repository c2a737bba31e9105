// The matches of the player's alliance in this week's league. Opened with their list.
#pragma once

#include "ui/contests/LeagueReportPanel.h"

class AllianceOvoMyPanel : public LeagueReportPanel {
 public:
    AllianceOvoMyPanel();
    void open(const PanelArgs& args) override;
};
