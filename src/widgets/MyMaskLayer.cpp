#include "widgets/MyMaskLayer.h"

#include <algorithm>

namespace {

std::vector<const MyMaskLayer*> masks;
Weak<Node> root;

/// The node and its ancestors below the root, the root's child first; empty when hidden or elsewhere.
std::vector<const Node*> path(const Node* node) {
    std::vector<const Node*> nodes;
    for (; node && node != root.get(); node = node->parent()) {
        if (!node->isVisible()) return {};
        nodes.push_back(node);
    }
    if (!node) return {};
    std::reverse(nodes.begin(), nodes.end());
    return nodes;
}

}  // namespace

MyMaskLayer::MyMaskLayer(Color color, Size size) : ColorLayer(color, size) {
    setTouchMode(TouchMode::Cover);
    masks.push_back(this);
}

MyMaskLayer::~MyMaskLayer() { std::erase(masks, this); }

bool MyMaskLayer::IsMaskedNode(const Node* node, const Vec2* point) const {
    const auto mine = path(this), theirs = path(node);
    if (mine.empty()) return false;
    const size_t common = std::min(mine.size(), theirs.size());
    const auto fork = std::mismatch(mine.begin(), mine.begin() + common, theirs.begin());
    const bool forks = fork.first != mine.begin() + common, higherUp = theirs.size() < mine.size();
    const int above = forks ? (*fork.second)->z() - (*fork.first)->z() : 0;
    return (above < 0 || (above == 0 && higherUp)) && (!point || covers(*point));
}

bool MyMaskLayer::covers(Vec2 at) const { return at.distance(hole_.centre()) >= hole_.w / 2 - 5; }

bool MyMaskLayer::IsMasked(const Node* node, const Vec2* point) {
    if (!root || !node->isInside(root.get())) return false;  // the platform's questions stand above the game
    return std::any_of(masks.begin(), masks.end(),
                       [&](const auto* mask) { return mask->IsMaskedNode(node, point); });
}

void MyMaskLayer::setRoot(Node* newRoot) { root = newRoot; }
