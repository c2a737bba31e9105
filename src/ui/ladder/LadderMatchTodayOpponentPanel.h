// Who the player meets on the ladder today, how strong they are, and what is at stake.
#pragma once

#include "player/GameDialog.h"

class LadderMatchTodayOpponentPanel : public GameDialog {
    void opened() override { hub().reqOwnLadder(); }
    void build() override;
    void refresh() override;

    Node *stayBanner_ = nullptr, *riseBanner_ = nullptr, *strong_ = nullptr, *dangerous_ = nullptr;
    Node* head_ = nullptr;
    int shown_ = 0;  // whose head it is
    MyLabelTTF *name_ = nullptr, *wins_ = nullptr, *losses_ = nullptr, *draws_ = nullptr, *rate_ = nullptr;
};
