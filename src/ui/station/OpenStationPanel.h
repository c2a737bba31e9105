// A city without the player's station: what it is like, and what it costs to open one there.
#pragma once

#include "player/GameDialog.h"

class OpenStationPanel : public GameDialog {
 public:
    void open(const PanelArgs& args) override;

 private:
    void build() override;
    void refresh() override;

    int station_ = 0;
    Sprite* icon_ = nullptr;
    MyLabelTTF *name_ = nullptr, *price_ = nullptr, *feature_ = nullptr, *description_ = nullptr;
    Node* stars_ = nullptr;
};
