// Another player's trains in a row, one of them highlighted with its figures. Opened with the player, once
// the hub has their trains.
#pragma once

#include "panel/FriendGarage.h"
#include "player/GameDialog.h"

class SceneTrain;

class FriendGarage : public GameDialogWith<panel::FriendGarage> {
 public:
    FriendGarage() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    void build() override;
    void ShowTrainListPlayer(int player);
    void ShowTrainInfo(int index);
    void step(int way);

    CGPlayerTrainListRes garage_;  // the newest types first
    std::vector<SceneTrain*> pictures_;
    int current_ = 0;
    Node *strip_ = nullptr, *info_ = nullptr, *owner_ = nullptr;
    Arrows arrows_{};
    MyButton* achievements_ = nullptr;
};
