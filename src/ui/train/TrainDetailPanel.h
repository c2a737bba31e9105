// Everything about one train, and what its owner can do with it: raise its values, name it, give it a
// captain, put it into the garage.
#pragma once

#include "panel/TrainDetailPanel.h"
#include "player/GameDialog.h"

class TrainZonePage;

class TrainDetailPanel : public GameDialogWith<panel::TrainDetailPanel> {
 public:
    void open() override;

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
    const TrainData* train() const { return hub().railway.GetTrainDataByID(given().train); }

    Tabs* tabs_ = nullptr;
    TrainZonePage* zone_ = nullptr;
    Node* info_ = nullptr;  // made anew with each change
    MyInput* name_ = nullptr;
    MyButton *retire_ = nullptr, *choose_ = nullptr, *drop_ = nullptr, *achieve_ = nullptr;
    MyLabelTTF* battery_ = nullptr;
    ToggleItem* recharges_ = nullptr;
};
