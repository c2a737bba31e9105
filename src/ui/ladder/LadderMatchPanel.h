// The ladder rounds that the player has played, each on a card with its result.
#pragma once

#include "ui/ladder/LadderPage.h"

class LadderMatchPanel : public LadderPage {
    void build() override;
    void refresh() override;

    MyPageList<LadderLog>* list_ = nullptr;
};
