// Invites a player into the crew of one kind of the daily city.
#pragma once

#include "panel/DailyInvitePanel.h"
#include "ui/main/PlayerIdBox.h"

class DailyInvitePanel : public GameDialogWith<panel::DailyInvitePanel, PlayerIdBox> {
 public:
    DailyInvitePanel();
    void open() override;

 private:
    void take(int playerId) override;
    int kind_ = DAILY_CITY_TYPE1;
};
