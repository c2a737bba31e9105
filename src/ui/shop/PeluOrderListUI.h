// The player's orders of gems, and whether they have arrived.
#pragma once

#include "player/GameDialog.h"

class PeluOrderListUI : public GameDialog {
 public:
    PeluOrderListUI() : GameDialog(Entry::Appears) {}

 private:
    void build() override;
    void refresh() override;

    MyPageList<CGPeluOrderListElement>* orders_ = nullptr;
    MyLabelTTF* none_ = nullptr;
};
