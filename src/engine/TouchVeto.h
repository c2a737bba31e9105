// The game may veto a touch on a node (something lies over it). One question for menus, lists and fields.
#pragma once

#include <functional>

#include "engine/Node.h"

/// True: `node` must not get a touch at this point. Empty: nothing is ever masked.
extern std::function<bool(const Node* node, Vec2 at)> touchVeto;
