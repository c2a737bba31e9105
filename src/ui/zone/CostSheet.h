// What is asked before a building is made or raised: its picture, a few lines, and what it costs.
#pragma once

#include "player/GameDialog.h"

/// One cost, 257 × 30: red while the player has less. Green crystals are read from the hub.
struct NaBuildingLvUpCostCellRenderer : BoardCell<CGZoneBuildDrawingCheckElement> {
    void show(int, const CGZoneBuildDrawingCheckElement* cost) override;
};

class CostSheet : public GameDialog {
 protected:
    struct Sheet {
        int building;
        std::vector<std::string> lines;  // up to five, beside the picture
        std::string costsHeading{};      // without one, the place of the costs is left free
        std::vector<CGZoneBuildDrawingCheckElement> costs{};
        std::string title{};  // in place of the building's name
    };
    /// In `build`; gives the button.
    MyButton* buildSheet(const std::string& buttonWord, std::function<void()> action);
    void showSheet(const Sheet& sheet);

 private:
    Title* title_ = nullptr;
    Node *content_ = nullptr, *costsGround_ = nullptr;
    MyPageList<CGZoneBuildDrawingCheckElement>* costs_ = nullptr;
};
