// The way to the ladder's rules, its rounds and today's match.
#pragma once

#include "player/GameDialog.h"

class LadderDetailPanel : public GameDialog {
 public:
    LadderDetailPanel() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void goTo(void (*open)());

    MyButton* today_ = nullptr;
};
