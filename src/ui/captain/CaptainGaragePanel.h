// The player's captains, those who wait and those who work, and the workshop where two trains become one. It
// also serves to choose a captain for a train.
#pragma once

#include "panel/CaptainGaragePanel.h"
#include "player/GameDialog.h"
#include "ui/captain/CaptainCells.h"

class TrainJoinPage;

class CaptainGaragePanel : public GameDialogWith<panel::CaptainGaragePanel> {
 public:
    void open() override;
    void OnHide() override;

 private:
    enum Tab { Free, Work, Couple, Strengthen };
    void build() override;
    void refresh() override;
    void changeTab();
    void buyCaptain();
    void choose(int captain);

    std::vector<bool> working_{
        true, true};  // which of the working captains are shown: without a train, and with one
    Tabs* tabs_ = nullptr;
    MyPageList<int>* free_ = nullptr;
    MyPageList<WorkPlace>* work_ = nullptr;
    MyButton* filter_ = nullptr;
    TrainJoinPage* joining_[2] = {};
};
