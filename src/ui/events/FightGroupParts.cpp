#include "ui/events/FightGroupParts.h"

#include <algorithm>

#include "player/GamePlayer.h"
#include "widgets/Icons.h"

int64_t fightGroups::getFightGroupTm(int season, int day) {
    constexpr int64_t kDaysOfSeason = 16;
    return hub().fightGroup.startTm + (season * kDaysOfSeason + day) * ONE_DAY;
}

void fightGroups::level(Board& on, Vec2 left, int score, float size, float width) {
    MyLabelTTF* label = on.line(left, "", width, {.size = size, .color = kWhite, .font = FN_HAIBAO});
    Func::getFightGroupLvNameAndColor(label, score, "%s");
    // Pure red and purple are too dark for the plate.
    constexpr uint8_t kLeast = 120;
    const Color pure = label->color();
    label->setColor({std::max(pure.r, kLeast), std::max(pure.g, kLeast), std::max(pure.b, kLeast)});
    label->SetBk();  // the levels' colours are too bright for paper
}
