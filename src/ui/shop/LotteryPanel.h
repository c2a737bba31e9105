// The lottery: one, ten or a hundred draws at once, and what the last of them won.
#pragma once

#include "player/GameDialog.h"

class LotteryPanel : public GameDialog {
    void build() override;
    void refresh() override;
    void update(float seconds) override;

    MyLabelTTF *today_ = nullptr, *award_ = nullptr, *price_ = nullptr;
};
