// What a train carries for the free trade zone: equipment, and carriages of its own for the zone's cargo.
#pragma once

#include <array>

#include "data/TrainData.h"
#include "widgets/Board.h"

/// Its two effects in words.
std::array<std::string, 2> equipEffects(const CGTrainEquipListElement& equip);

class TrainZonePage : public Node {
 public:
    /// All anew, as things stand.
    void show(const TrainData& train);
    /// Each time the page comes into view: no push tells of the achievement level.
    void askForLevel(int trainType);

 private:
    void showEquipment(Board on, const TrainData& train);
    void showCarriages(Board on, const TrainData& train);

    int type_ = -1, level_ = 0;  // achievement level of that train type
    MyLabelTTF* levelLine_ = nullptr;
};
