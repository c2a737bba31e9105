// The achievements of one room, or all those of another player.
#pragma once

#include "player/GameDialog.h"

class AchieveTrainPanel : public GameDialog {
 public:
    struct Row;

    /// Another player's come as a std::vector<CGPlayerAchieveListElement>.
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int room_ = 0;
    bool own_ = true, onlyFollowed_ = false;
    std::string search_;
    std::vector<CGPlayerAchieveListElement> others_;
    int levels_ = 0;  // of all that the player has
    MyPageList<Row>* list_ = nullptr;
    Node* searchBar_ = nullptr;
};
