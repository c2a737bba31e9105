// One achievement: what its levels bring, and the way to the next.
#pragma once

#include <array>

#include "player/GameDialog.h"

class AchieveUpgradePanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void opened() override;
    void refresh() override;
    void askForLevel();

    int trainType_ = 0, level_ = 0;
    bool own_ = true;
    MyLabelTTF *name_ = nullptr, *cost_ = nullptr;
    std::array<MyLabelTTF*, 6> effects_{};
    MyButton* upgrade_ = nullptr;
};
