#pragma once
#include "engine/Node.h"
class GameSceneLayer;
class TitleInfoPanel : public Layer {
public:
    explicit TitleInfoPanel(GameSceneLayer*) {}
};
