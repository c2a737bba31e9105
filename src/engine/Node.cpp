#include "engine/Node.h"

#include <algorithm>

#include "engine/Director.h"
#include "engine/FrameLists.h"

Node::~Node() {
    updating_ = false;
    FrameLists::enlist(this);
    for (auto& child : children_) child->parent_ = nullptr;
}

// ---- tree

void Node::place(Ref<Node> child) {
    const auto after = std::upper_bound(children_.begin(), children_.end(), child->z_,
                                        [](int z, const Ref<Node>& other) { return z < other->z_; });
    children_.insert(after, std::move(child));
    touchUp();
}

void Node::add(Node* child, int z) {
    if (!child || isInside(child)) return;
    const Ref<Node> held = child;
    if (child->parent_) child->removeFromParent(false);
    child->z_ = z;
    child->parent_ = this;
    place(held);
    if (running_ && !child->running_) child->onEnter();
}

void Node::remove(Node* child, bool cleanUp) {
    if (!child || child->parent_ != this) return;
    const Ref<Node> held = child;
    if (child->running_) child->onExit();
    if (cleanUp) child->cleanUpSubtree();
    const auto it = std::find(children_.begin(), children_.end(), child);
    if (it == children_.end()) return;  // removed again by its own exit
    child->parent_ = nullptr;
    child->retain();  // what the parent held ends with the frame, not now
    child->autorelease();
    children_.erase(it);
    touchUp();
}

void Node::removeAll(bool cleanUp) {
    for (const auto& child : std::vector(children_)) remove(child, cleanUp);
}

void Node::removeFromParent(bool cleanUp) {
    if (parent_) parent_->remove(this, cleanUp);
}

void Node::cleanUpSubtree() {
    stopAllActions();
    scheduleUpdate(false);
    for (const auto& child : children_) child->cleanUpSubtree();
}

void Node::setZ(int z) {
    z_ = z;
    if (!parent_) return;
    auto& siblings = parent_->children_;
    const auto it = std::find(siblings.begin(), siblings.end(), this);
    Ref<Node> self = std::move(*it);
    siblings.erase(it);
    parent_->place(std::move(self));
}

bool Node::isInside(const Node* ancestor) const {
    const Node* node = this;
    while (node && node != ancestor) node = node->parent_;
    return node;
}

// ---- look

void Node::setVisible(bool visible) {
    visible_ = visible;
    touchUp();
}

bool Node::isShown() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return running_;
}

void Node::setOpacity(uint8_t opacity) {
    opacity_ = opacity;
    touchUp();
}

void Node::setOpacityInherited(bool on) {
    fadesChildren_ = on;
    touchUp();
}

void Node::setColor(Color color) {
    color_ = color;
    touchUp();
}

// ---- place

void Node::setPosition(Vec2 p) {
    position_ = p;
    touchUp();
}

void Node::setDrift(Vec2 way) {
    drift_ = way;
    touchUp();
}

void Node::setAnchor(Vec2 anchor) {
    anchor_ = anchor;
    touchUp();
}

void Node::setPlacedByCorner(bool on) {
    byCorner_ = on;
    touchUp();
}

void Node::setSize(Size size) {
    size_ = size;
    touchUp();
}

void Node::setScale(float sx, float sy) {
    scaleX_ = sx;
    scaleY_ = sy;
    touchUp();
}

void Node::setRotation(float degreesClockwise) {
    rotation_ = degreesClockwise;
    touchUp();
}

void Node::setSkew(Vec2 degrees) {
    skew_ = degrees;
    touchUp();
}

const Transform& Node::toParent() const {
    if (!transformStale_) return toParent_;
    transformStale_ = false;
    const Size s = size();
    const Vec2 pivot{anchor_.x * s.w, anchor_.y * s.h};
    Transform t{scaleX_, 0, 0, scaleY_, position_.x, position_.y};
    if (rotation_ != 0 || skew_ != Vec2{}) {
        // The upright axis turns by rotation + skew x, the level one by rotation + skew y: 180 mirrors.
        const double upright = -(rotation_ + skew_.x) * M_PI / 180,
                     level = -(rotation_ + skew_.y) * M_PI / 180;
        t.a = float(std::cos(level) * scaleX_);
        t.b = float(std::sin(level) * scaleX_);
        t.c = float(-std::sin(upright) * scaleY_);
        t.d = float(std::cos(upright) * scaleY_);
    }
    const Vec2 corner = t.apply(-pivot);
    t.tx = corner.x + (byCorner_ ? pivot.x : 0);
    t.ty = corner.y + (byCorner_ ? pivot.y : 0);
    return toParent_ = t;
}

bool Node::contains(Vec2 at) const {
    const Transform t = toWorld();
    if (t.a * t.d == t.b * t.c) return false;  // scaled to nothing
    const Size s = size();
    return Rect{0, 0, s.w, s.h}.contains(t.inverse().apply(at));
}

Transform Node::toWorld() const {
    Transform t = toParent();
    for (const Node* node = parent_; node; node = node->parent_) t = node->toParent() * t;
    return t;
}

Rect Node::box() const { return toParent().around(size()); }

// ---- life

void Node::onEnter() {
    running_ = true;
    FrameLists::enlist(this);
    if (children_.empty()) return;
    const Ref<Node> held = this;
    for (const auto& child : std::vector(children_))
        if (running_ && child->parent_ == this && !child->running_) child->onEnter();
}

void Node::onExit() {
    running_ = false;
    FrameLists::enlist(this);
    if (children_.empty()) return;
    for (const auto& child : std::vector(children_))
        if (child->parent_ == this && child->running_) child->onExit();
}

void Node::scheduleUpdate(bool on) {
    updating_ = on;
    FrameLists::enlist(this);
}

void Node::update(float) {}

Layer::Layer() {
    setSize({SCR_W, SCR_H});
    setAnchor({0.5f, 0.5f});
    setPlacedByCorner(true);
}
