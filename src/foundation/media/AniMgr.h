// Sprites that show a named frame animation, forever or once.
#pragma once

#include <functional>

#include "engine/Sprite.h"

namespace AniMgr {

/// Runs forever. With a parent it is added there.
Sprite* NewAniRF(Node* parent, float x, float y, const std::string& animation,
                 const std::string& firstFrame = {});
/// Runs once, then calls `done`; without one the sprite removes itself.
Sprite* NewAni(Node* parent, float x, float y, const std::string& animation,
               const std::string& firstFrame = {}, std::function<void(Sprite*)> done = {});

}  // namespace AniMgr
