// What each level of an achievement asks for.
#pragma once

#include <array>

#include "player/GameDialog.h"

class AchieveNeedPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int trainType_ = 0;
    MyLabelTTF* name_ = nullptr;
    std::array<MyLabelTTF*, 6> levels_{};
};
