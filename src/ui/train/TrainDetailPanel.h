// Everything about one train, and what its owner can do with it: raise its values, name it, give it a
// captain, put it into the garage.
#pragma once

#include "player/GameDialog.h"

class TrainZonePage;

class TrainDetailPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void opened() override;
    void refresh() override;
    void showInfo(const TrainData& train);
    void buildActions(Board on);
    void askForUpgrade(size_t attribute);
    void askForCaptain();
    void rename();
    void retire();
    const TrainData* train() const { return hub().railway.GetTrainDataByID(train_); }

    int train_ = InvalidID;
    Tabs* tabs_ = nullptr;
    TrainZonePage* zone_ = nullptr;
    Node* info_ = nullptr;  // made anew with each change
    MyInput* name_ = nullptr;
    MyButton *retire_ = nullptr, *choose_ = nullptr, *drop_ = nullptr, *achieve_ = nullptr;
    MyLabelTTF* battery_ = nullptr;
    ToggleItem* recharges_ = nullptr;
};
