#include "ui/events/FightGroupParts.h"

#include "player/GamePlayer.h"
#include "widgets/Icons.h"

int64_t fightGroups::getFightGroupTm(int season, int day) {
    constexpr int64_t kDaysOfSeason = 16;
    return hub().fightGroup.startTm + (season * kDaysOfSeason + day) * ONE_DAY;
}

void fightGroups::level(Board& on, Vec2 left, int score, float size, float width) {
    MyLabelTTF* label = on.line(left, "", width, {.size = size, .color = kWhite, .font = FN_HAIBAO});
    Func::getFightGroupLvNameAndColor(label, score, "%s");
    label->SetBk();  // the levels' colours are too bright for paper
}
