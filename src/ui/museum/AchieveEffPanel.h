// All that the player's achievements add at the moment.
#pragma once

#include "player/GameDialog.h"

class AchieveEffPanel : public GameDialog {
    void build() override;
    void refresh() override;

    MyPageList<CGAchieveEffListElement>* list_ = nullptr;
};
