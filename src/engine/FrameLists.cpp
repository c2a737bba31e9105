#include "engine/FrameLists.h"

#include <algorithm>

#include "engine/Director.h"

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
    if (wanted) updating().push_back(node);
    else std::erase(updating(), node);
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

void FrameLists::seen(Node* node, std::vector<Seen>& out, const Transform& parent, float fade) {
    if (!node->visible_ || !node->running_) return;
    const Transform world = parent * node->asDrawn();
    const Rect box = world.around(node->size());
    const Vec2 middle = box.centre();
    for (const Node* above = node->parent_; above; above = above->parent_)
        if (box.w > 0 && !above->admitsTouch(middle)) return;  // clipped away
    const float alpha = fade * float(node->opacity_) / 255, inherited = node->fadesChildren_ ? alpha : fade;
    const auto& children = node->children_;
    auto child = children.begin();
    for (; child != children.end() && (*child)->z_ < 0; ++child) seen(*child, out, world, inherited);
    if (alpha > 0) out.push_back({node, box});
    for (; child != children.end(); ++child) seen(*child, out, world, inherited);
}
