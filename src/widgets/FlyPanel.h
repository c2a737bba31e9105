// A window that slides in from a screen edge and out again; base of every dialog.
#pragma once

#include "engine/Action.h"
#include "engine/Node.h"

class FlyPanel : public Layer {
 public:
    enum Side { Stay = 0, Top = 2, Left = 4, Right = 6 };

    void FlyIn(float seconds = 1, int side = Left);
    void FlyOut(float seconds = 1, int side = Right);
    /// Bookkeeping of the dialog manager; no fly changes it.
    bool IsShow() const { return shown_; }
    void SetShow(bool on) { shown_ = on; }
    /// How far what is inside it still has to fly in.
    static Vec2 wayHome(const Node* inside);

 protected:
    virtual void FlyInEndHandler() {}
    /// Hides the panel; an override calls this first.
    virtual void FlyOutEndHandler();

 private:
    Vec2 edge(int side) const;
    void recordHome();
    Vec2 home_;
    bool homeUnset_ = true, shown_ = false;
};

/// A node that moves along x with an elastic ease.
class FlyXObj : public Node {
 public:
    void StartFlyX(float x, float seconds);
    void StopFly();
    bool IsFlying() const { return flying_; }
    void SetEndX(float x);
    float GetEndX() const { return endX_; }
    void SetWillFlyX(float x) { willFlyX_ = x; }
    float GetWillFlyX() const { return willFlyX_; }

 protected:
    virtual void FlyEndHandler() {}

 private:
    bool flying_ = false;
    float willFlyX_ = -1000000, endX_ = 0;
    Ref<Action> move_;
};
