// Invites a player into the crew of one kind of the daily city.
#pragma once

#include "ui/main/PlayerIdBox.h"

class DailyInvitePanel : public PlayerIdBox {
 public:
    DailyInvitePanel();
    void open(const PanelArgs& args) override;

 private:
    void take(int playerId) override;
    int kind_ = DAILY_CITY_TYPE1;
};
