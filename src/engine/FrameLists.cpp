#include "engine/FrameLists.h"

#include <algorithm>

namespace {

// Never destroyed: nodes may die after `main`.
std::vector<Node*>& updating() {
    static auto* list = new std::vector<Node*>;
    return *list;
}

}  // namespace

void FrameLists::enlist(Node* node) {
    const bool wanted = node->updating_ && node->running_;
    if (wanted == node->enlisted_) return;
    node->enlisted_ = wanted;
    if (wanted)
        updating().push_back(node);
    else
        std::erase(updating(), node);
}

void FrameLists::update(float seconds) {
    static std::vector<Ref<Node>> walk;  // keeps its memory from frame to frame
    walk.assign(updating().begin(), updating().end());
    for (const auto& node : walk)
        if (node->enlisted_) node->update(seconds);
    walk.clear();
}

void FrameLists::listeners(Node* node, Vec2 at, std::vector<Ref<Node>>& out) {
    if (!node->visible_ || !node->running_ || !node->admitsTouch(at)) return;
    const auto& children = node->children_;
    auto child = children.rbegin();
    for (; child != children.rend() && (*child)->z_ >= 0; ++child) listeners(*child, at, out);
    if (node->touchMode_ != TouchMode::None) out.push_back(node);
    for (; child != children.rend(); ++child) listeners(*child, at, out);
}
