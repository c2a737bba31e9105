// The achievements of one room, or all those of another player.
#pragma once

#include "panel/AchieveTrainPanel.h"
#include "player/GameDialog.h"

class AchieveTrainPanel : public GameDialogWith<panel::AchieveTrainPanel> {
 public:
    struct Row;

    /// Another player's come as a std::vector<CGPlayerAchieveListElement>.
    void open() override;

 private:
    void build() override;
    void refresh() override;

    bool onlyFollowed_ = false;
    std::string search_;
    int levels_ = 0;  // of all that the player has
    MyPageList<Row>* list_ = nullptr;
    Node* searchBar_ = nullptr;
};
