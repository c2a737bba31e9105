// What the player has just been given, from one source at a time. The next group follows when it closes.
#pragma once

#include "player/GameDialog.h"

class AwardTipsListUI : public GameDialog {
    void build() override;
    void refresh() override;

    MyLabelTTF* title_ = nullptr;
    MyPageList<CGAwardGettedListElement>* list_ = nullptr;
};

/// The picture, the name and the amount of an award, beginning at `at`.
void createAwardCard(Board& on, Vec2 at, const CGAwardGettedListElement& award, float width = 380);
/// All that a group brings, up to four awards, two beside each other.
void createAwardCards(Board& on, Vec2 at, int group);
/// What stands for an award group where there is room for one; null for an empty group.
const StaticAwardBean* firstAward(int group);
