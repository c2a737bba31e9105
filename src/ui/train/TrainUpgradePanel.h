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
    /// What it brings and costs at present; empty where nothing can be had.
    std::string overloadQuestion(const TrainData& train, int step) const;
    std::string evolutionQuestion(const TrainData& train, int step) const;
    int evolutionBonus(const TrainData& train) const;

    Tabs* tabs_ = nullptr;
    Node* values_ = nullptr;          // made anew with each change
    std::vector<ToggleItem*> kinds_;  // the four, then all
};
