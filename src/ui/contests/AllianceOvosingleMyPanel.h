// The player's own matches in this week's single league. Opened with their list.
#pragma once

#include "panel/AllianceOvosingleMyPanel.h"
#include "ui/contests/LeagueReportPanel.h"

class AllianceOvosingleMyPanel : public GameDialogWith<panel::AllianceOvosingleMyPanel, LeagueReportPanel> {
 public:
    AllianceOvosingleMyPanel();
    void open() override;
};
