// A place in the scene tree: position, order, visibility, enter and exit, updates, actions, touches.
// Everything that is drawn derives from it.
#pragma once

#include <string>
#include <vector>

#include "engine/Object.h"
#include "engine/Touch.h"
#include "engine/Types.h"

class Action;
class DrawList;

class Node : public Object {
 public:
    static constexpr int kNoTag = -1;

    Node() = default;
    ~Node() override;

    // Tree. A child enters the running scene before `add` returns.
    void add(Node* child, int z = 0);
    void remove(Node* child, bool cleanUp = true);
    void removeAll(bool cleanUp = true);
    void removeFromParent(bool cleanUp = true);
    Node* parent() const { return parent_; }
    const std::vector<Ref<Node>>& children() const { return children_; }  // in drawing order: z, then arrival
    int z() const { return z_; }
    void setZ(int z);                           // counts as a new arrival
    bool isInside(const Node* ancestor) const;  // or the ancestor itself

    // Look. Hidden: neither drawn nor touched; updates and actions go on.
    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible);
    bool isShown() const;  // visible with all its ancestors, and in the scene
    uint8_t opacity() const { return opacity_; }
    virtual void setOpacity(uint8_t opacity);
    void setOpacityInherited(bool on);  // children fade with this node
    Color color() const { return color_; }
    virtual void setColor(Color color);

    // Place.
    Vec2 position() const { return position_; }
    virtual void setPosition(Vec2 p);
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    void setX(float x) { setPosition({x, position_.y}); }
    void setY(float y) { setPosition({position_.x, y}); }
    Vec2 anchor() const { return anchor_; }
    void setAnchor(Vec2 anchor);
    void setPlacedByCorner(bool on);  // position names the unscaled box's lower-left corner
    virtual Size size() const { return size_; }
    virtual void setSize(Size size);
    float scaleX() const { return scaleX_; }
    float scaleY() const { return scaleY_; }
    float scale() const { return scaleX_; }
    void setScale(float s) { setScale(s, s); }
    void setScale(float sx, float sy);
    /// Draws it so far from its place. Touches go by the place.
    void setDrift(Vec2 way);
    float rotation() const { return rotation_; }
    void setRotation(float degreesClockwise);
    Vec2 skew() const { return skew_; }
    void setSkew(Vec2 degrees);
    Rect box() const;  // in the parent's space, around the transformed size

    const Transform& toParent() const;
    Transform toWorld() const;
    Vec2 worldToLocal(Vec2 p) const { return toWorld().inverse().apply(p); }
    Vec2 localToWorld(Vec2 p) const { return toWorld().apply(p); }

    // Life. Overrides of enter and exit call the base first.
    bool isRunning() const { return running_; }
    virtual void onEnter();
    virtual void onExit();
    void scheduleUpdate(bool on = true);  // `update` once a frame while in the scene
    virtual void update(float seconds);

    // Actions; stopping one never calls its end callback.
    Action* run(Action* action, int tag = kNoTag);
    void stopAction(Action* action);
    void stopActions(int tag);
    void stopAllActions();

    // Touches.
    TouchMode touchMode() const { return touchMode_; }
    void setTouchMode(TouchMode mode) { touchMode_ = mode; }
    virtual bool touchBegan(const Touch&) { return false; }
    virtual void touchMoved(const Touch&) {}
    virtual void touchEnded(const Touch&) {}
    virtual void touchCancelled(const Touch&) {}
    virtual void touchesBegan(const Touches&) {}
    virtual void touchesMoved(const Touches&) {}
    virtual void touchesEnded(const Touches&) {}
    virtual void touchesCancelled(const Touches&) {}
    /// Whether this node's subtree gets a touch at this point of the screen; clipping nodes say no outside.
    virtual bool admitsTouch(Vec2) const { return true; }
    /// Whether it hides what lies behind it at this point of the screen: nobody there gets the touch, also
    /// when this node doesn't follow it.
    virtual bool covers(Vec2 at) const { return touchMode_ == TouchMode::Cover && contains(at); }
    bool contains(Vec2 at) const;  // whether its box has this point of the screen

    /// How scripts and logs name this node: its kind, the text or picture it shows, and whether a tap does
    /// something.
    struct Description {
        const char* kind = "node";
        std::string text;
        bool touchable = false, enabled = true;
    };
    virtual Description describe() const { return {}; }

    /// Counts every change of anything drawn: equal numbers, equal pictures.
    static uint64_t changes() { return changes_; }

 protected:
    friend class DrawList;
    /// Adds this node's own shapes; `DrawList` has its transform and opacity.
    virtual void draw(DrawList&) {}
    /// Something drawn, or the size, has changed; every setter calls it.
    void touchUp() {
        transformStale_ = true;
        ++changes_;
    }
    /// Around drawing itself and its children, for clipping. False: draw nothing of this subtree.
    virtual bool beginSubtree(DrawList&) { return true; }
    virtual void endSubtree(DrawList&) {}

 private:
    friend struct FrameLists;
    void place(Ref<Node> child);
    /// `toParent`, with the drift.
    Transform asDrawn() const {
        Transform t = toParent();
        t.tx += drift_.x;
        t.ty += drift_.y;
        return t;
    }
    void cleanUpSubtree();

    static inline uint64_t changes_ = 0;

    Node* parent_ = nullptr;
    std::vector<Ref<Node>> children_;
    mutable bool transformStale_ = true;
    mutable Transform toParent_;
    int z_ = 0;
    int actions_ = 0;  // how many run or wait on this node
    Vec2 position_, drift_, anchor_, skew_;
    Size size_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0;
    Color color_;
    uint8_t opacity_ = 255;
    bool visible_ = true, running_ = false, byCorner_ = false, fadesChildren_ = false;
    bool updating_ = false, enlisted_ = false;
    TouchMode touchMode_ = TouchMode::None;
};

/// As large as the design screen; placed by its lower-left corner, scaled and turned about its middle.
class Layer : public Node {
 public:
    Layer();
};
