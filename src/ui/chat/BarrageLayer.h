// What is said in the world channel flies over the screen once, above map and dialogs.
#pragma once

#include "engine/Node.h"
#include "player/GamePlayer.h"

class BarrageLayer : public Layer {
 public:
    BarrageLayer() { scheduleUpdate(); }
    void update(float seconds) override;

 private:
    Weak<GamePlayer> heard_;
};
