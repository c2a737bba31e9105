// The ladder's front page: the player's class on the track, and the signing up.
#pragma once

#include "ui/ladder/LadderPage.h"

class LadderMatchMain : public LadderPage {
    void opened() override { hub().reqOwnLadder(); }
    void build() override;
    void refresh() override;

    Node *light_ = nullptr, *head_ = nullptr;
    MyLabelTTF *nextCaption_ = nullptr, *nextDate_ = nullptr;
    ToggleItem* autoSignUp_ = nullptr;
    MyButton* upgrade_ = nullptr;
};
