// The station in which the player stands: its level, transit and advertisements, and its end.
#pragma once

#include "player/GameDialog.h"

class StationSysPanel : public GameDialog {
 public:
    StationSysPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;
    void setAcceptsTransit(bool accepts);

    MyLabelTTF *name_ = nullptr, *level_ = nullptr, *transit_ = nullptr, *event_ = nullptr;
    ToggleItem* acceptsTransit_ = nullptr;
};
