#include "ui/train/DepotCard.h"

#include "foundation/media/AniMgr.h"

void depotCard(Board& on, std::function<void()> tapped, const std::string& emptyWord) {
    AniMgr::NewAniRF(on.node(), 0, 23.5f, "marketstar", "marketstar0001.png")->setZ(2);
    if (tapped) {
        on.button(
            {},
            make<MyButton>("traingaragecellmarket1.png", "traingaragecellmarket1.png", "", std::move(tapped)),
            0);
    } else {
        on.picture({}, "traingaragecellmarket1.png", {.z = 0});
        on.label({0, 15}, emptyWord, {.size = 16, .font = FN_HAIBAO});
    }
}

void partCounts(Board& on, const TrainInstallData& depot, const std::array<Phrase<'d'>, 4>& words) {
    float y = 53;
    auto counted = words.begin();
    for (const int kind : {PART_CLASS_HEAD, PART_CLASS_BODY, PART_CLASS_ENGINE, PART_CLASS_BLUEPRINTS})
        on.line({-122, std::exchange(y, y - 22)}, (*counted++)(depot.slots[kind].num), 120, {.size = 16});
}
