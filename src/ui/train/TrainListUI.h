// The trains in service, on two pages: on ordinary duty, and on idle runs. Here the player jumps to a train,
// gives it a captain's route or a place on the other page, and buys room for more. It also serves to choose
// one of them.
#pragma once

#include "panel/TrainListUI.h"
#include "player/GameDialog.h"
#include "ui/train/TrainOrder.h"

class TrainListUI : public GameDialogWith<panel::TrainListUI> {
 public:
    struct Row;

    void open() override;

 private:
    void build() override;
    void opened() override;
    void refresh() override;
    void setUp();
    void startAllIdleRuns();
    void choose(int train);

    TrainFilter filter_;
    Tabs* tabs_ = nullptr;
    Node* controls_ = nullptr;  // what only the ordinary list has
    MyPageList<Row>*normal_ = nullptr, *idle_ = nullptr;
    MyButton* addPlace_ = nullptr;
    MyLabelTTF* count_ = nullptr;
};
