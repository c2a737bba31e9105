// A room of the museum: the trains of five stars that it wants.
#pragma once

#include "panel/MuseumTrainPanel.h"
#include "player/GameDialog.h"
#include "ui/museum/MuseumSlots.h"

class MuseumTrainPanel : public GameDialogWith<panel::MuseumTrainPanel> {
 private:
    void build() override;
    void refresh() override;

    bool hideDone_ = false;
    Title* name_ = nullptr;
    Tabs* stars_ = nullptr;
    std::vector<MyPageList<MuseumSlot>*> lists_;  // a star each
};
