// The daily city: today's goal of each kind, how far the crew has come, and its five awards.
#pragma once

#include "player/GameDialog.h"

class DailyCityPanel : public GameDialog {
    void build() override;
    void refresh() override;
    void showGoal(Board& on) const;
    void showCrew(Board& on) const;

    int kind_ = DAILY_CITY_TYPE1;
    Node* sheet_ = nullptr;
    MyButton* take_ = nullptr;
};
