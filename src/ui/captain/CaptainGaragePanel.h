// The player's captains, those who wait and those who work, and the workshop where two trains become one. It
// also serves to choose a captain for a train.
#pragma once

#include "player/GameDialog.h"
#include "ui/captain/CaptainCells.h"

class TrainJoinPage;

class CaptainGaragePanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;
    void OnHide() override;

 private:
    enum Tab { Free, Work, Couple, Strengthen };
    void build() override;
    void refresh() override;
    void changeTab();
    void buyCaptain();
    void choose(int captain);

    std::function<void(int)> chosen_;  // while it serves to choose one
    std::vector<bool> working_{
        true, true};  // which of the working captains are shown: without a train, and with one
    Tabs* tabs_ = nullptr;
    MyPageList<int>* free_ = nullptr;
    MyPageList<WorkPlace>* work_ = nullptr;
    MyButton* filter_ = nullptr;
    TrainJoinPage* joining_[2] = {};
};
