// A city without the player's station: what it is like, and what it costs to open one there.
#pragma once

#include "panel/OpenStationPanel.h"
#include "player/GameDialog.h"

class OpenStationPanel : public GameDialogWith<panel::OpenStationPanel> {
 private:
    void build() override;
    void refresh() override;
    void buy();

    Sprite* icon_ = nullptr;
    MyLabelTTF *name_ = nullptr, *price_ = nullptr, *feature_ = nullptr, *description_ = nullptr,
               *promise_ = nullptr, *hint_ = nullptr;
    Node* stars_ = nullptr;
};
