// What the player keeps in store: parts, trains out of service, and the material that trains were turned
// into. It also serves to choose the second of two trains that are joined.
#pragma once

#include "player/GameDialog.h"

class TrainGarageListUI : public GameDialog {
 public:
    struct Row;

    void open(const PanelArgs& args) override;

 private:
    enum Tab { Parts, Trains, Materials };
    void build() override;
    void refresh() override;
    void choose(int train);

    std::function<void(int)> chosen_;  // while the garage serves to choose a train
    int mainTrain_ = InvalidID;
    std::string search_;  // a part of a train type's name
    Tabs* tabs_ = nullptr;
    MyPageList<Row>* lists_[3] = {};
    Node* controls_ = nullptr;  // what a choice has no use for
    MyButton* meltAll_ = nullptr;
    MyLabelTTF* crowded_ = nullptr;
    Popup* sheet_ = nullptr;
};
