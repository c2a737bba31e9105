// Sells time for idle runs, which all trains share.
#pragma once

#include "player/GameDialog.h"
#include "widgets/Moving.h"

class GjBuyTimePanel : public GameDialog {
 public:
    GjBuyTimePanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;
    void update(float seconds) override;
    void buy();

    TimeShowText countdown_;
    MyLabelTTF* left_ = nullptr;
    Tabs* offers_ = nullptr;
};
