// The workshop: four kinds of parts make a train, and one or two missing ones can be paid for.
#pragma once

#include "player/GameDialog.h"

class AssemblePanel : public GameDialog {
    void build() override;
    void refresh() override;

    std::string search_;  // a part of a train type's name
    MyPageList<TrainInstallData>* list_ = nullptr;
    MyLabelTTF* filling_ = nullptr;  // when parts can be filled in
    Popup* sheet_ = nullptr;
};
