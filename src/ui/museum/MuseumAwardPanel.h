// What a full room of the museum brings.
#pragma once

#include "player/GameDialog.h"

class MuseumAwardPanel : public GameDialog {
 public:
    MuseumAwardPanel() : GameDialog(Entry::Appears) {}
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int room_ = 0;
    Sprite* awards_ = nullptr;
};
