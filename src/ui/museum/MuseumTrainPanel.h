// A room of the museum: the trains of five stars that it wants.
#pragma once

#include "player/GameDialog.h"
#include "ui/museum/MuseumSlots.h"

class MuseumTrainPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int room_ = 0;
    bool hideDone_ = false;
    Title* name_ = nullptr;
    Tabs* stars_ = nullptr;
    std::vector<MyPageList<MuseumSlot>*> lists_;  // a star each
};
