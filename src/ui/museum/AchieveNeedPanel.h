// What each level of an achievement asks for.
#pragma once

#include <array>

#include "panel/AchieveNeedPanel.h"
#include "player/GameDialog.h"

class AchieveNeedPanel : public GameDialogWith<panel::AchieveNeedPanel> {
 private:
    void build() override;
    void refresh() override;

    MyLabelTTF* name_ = nullptr;
    std::array<MyLabelTTF*, 6> levels_{};
};
