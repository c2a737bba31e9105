// Icons fitted into boxes, strips of frames, and the fitting of screens laid out for 960 × 640.
#pragma once

#include "widgets/MyLabelTTF.h"

namespace Func {

/// Scales the node when the screen is wider than the design, and moves its children to the middle.
void AdjustPos(Node* node, bool scale = true);
void AdjustPosChild(Node* node);  // one that was added later

enum class Fit { Inside, Cover };
/// Scales the node into a box; nothing happens for a box without size.
template <class T>
T* fitInto(T* node, Size box, Fit fit = Fit::Inside);

Sprite* NewTileSp(const std::string& prefix, const std::string& suffix,
                  int count);  // frames 1 … count side by side

// Each null without such a picture.
Sprite* newIcon(const std::string& frame, Vec2 at, Size box, Fit fit = Fit::Inside);
Sprite* newNaCargoImg(int cargoType, Vec2 at, Size box);
Sprite* newNaEquipImg(int kind, Vec2 at, Size box);
Sprite* newEquipIcon(int kind, Vec2 at, Size box);
Sprite* newNaBuildingImg(int buildingId, Vec2 at, Size box);
Sprite* newNaBuildingQualityImg(int quality, Vec2 at, Size box);
std::string getEquipRes(int kind);
std::string GetPartRes(int partId);
std::string captainPicture(int looks);  // a server may know more looks than there are pictures

void setTrainGroupLevelText(MyLabelTTF* label, int type);
/// On a pale ground, where the white of no group couldn't be read.
void setTrainGroupLevelOnPale(MyLabelTTF* label, int level);
void getFightGroupLvNameAndColor(MyLabelTTF* label, int level, const std::string& format);

template <class T>
T* fitInto(T* node, Size box, Fit fit) {
    const Size s = node->size();
    if (box.w > 0 && box.h > 0 && s.w > 0 && s.h > 0) {
        const float x = box.w / s.w, y = box.h / s.h;
        node->setScale(fit == Fit::Inside ? (x < y ? x : y) : (x > y ? x : y));
    }
    return node;
}

}  // namespace Func
