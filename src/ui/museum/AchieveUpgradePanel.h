// One achievement: what its levels bring, and the way to the next.
#pragma once

#include <array>

#include "panel/AchieveUpgradePanel.h"
#include "player/GameDialog.h"

class AchieveUpgradePanel : public GameDialogWith<panel::AchieveUpgradePanel> {
 public:
    void open() override;

 private:
    void build() override;
    void opened() override;
    void refresh() override;
    void askForLevel();
    std::string question() const;  // empty at the highest

    int level_ = 0;
    MyLabelTTF *name_ = nullptr, *cost_ = nullptr;
    std::array<MyLabelTTF*, 6> effects_{};
    MyButton* upgrade_ = nullptr;
};
