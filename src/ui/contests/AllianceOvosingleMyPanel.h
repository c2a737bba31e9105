// The player's own matches in this week's single league. Opened with their list.
#pragma once

#include "ui/contests/LeagueReportPanel.h"

class AllianceOvosingleMyPanel : public LeagueReportPanel {
 public:
    AllianceOvosingleMyPanel();
    void open(const PanelArgs& args) override;
};
