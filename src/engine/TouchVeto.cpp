#include "engine/TouchVeto.h"

std::function<bool(const Node* node, Vec2 at)> touchVeto;
