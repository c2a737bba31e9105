// Lets one train earn more: by overload, which lasts some days, and by evolution, which stays.
#pragma once

#include "panel/TrainUpgradePanel.h"
#include "player/GameDialog.h"

class TrainUpgradePanel : public GameDialogWith<panel::TrainUpgradePanel> {
 private:
    enum Tab { Overload, Evolution };
    void build() override;
    void refresh() override;
    void showOverload(const TrainData& train);
    void showEvolution(const TrainData& train);
    void raise(int step);

    Tabs* tabs_ = nullptr;
    Node* values_ = nullptr;          // made anew with each change
    std::vector<ToggleItem*> kinds_;  // the four, then all
};
