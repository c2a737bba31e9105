// What the player keeps in store: parts, trains out of service, and the material that trains were turned
// into. It also serves to choose the second of two trains that are joined.
#pragma once

#include "panel/TrainGarageListUI.h"
#include "player/GameDialog.h"

class TrainGarageListUI : public GameDialogWith<panel::TrainGarageListUI> {
 public:
    struct Row;

    void open() override;

 private:
    enum Tab { Parts, Trains, Materials };
    void build() override;
    void refresh() override;
    void choose(int train);

    std::string search_;  // a part of a train type's name
    Tabs* tabs_ = nullptr;
    MyPageList<Row>* lists_[3] = {};
    Node* controls_ = nullptr;  // what a choice has no use for
    MyButton* meltAll_ = nullptr;
    MyLabelTTF* crowded_ = nullptr;
    MyLabelTTF* onlyLikeMain_ = nullptr;
    Popup* sheet_ = nullptr;
};
