// The matches of the player's alliance in this week's league. Opened with their list.
#pragma once

#include "panel/AllianceOvoMyPanel.h"
#include "ui/contests/LeagueReportPanel.h"

class AllianceOvoMyPanel : public GameDialogWith<panel::AllianceOvoMyPanel, LeagueReportPanel> {
 public:
    AllianceOvoMyPanel();
    void open() override;
};
