// A window that slides in from a screen edge and out again; base of every dialog. Only what is seen slides:
// quick hands find each thing where it will stand, and nothing of a window that leaves.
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
    bool admitsTouch(Vec2) const override { return shown_; }

 private:
    Vec2 edge(int side) const;
    void fly(float seconds, Vec2 from, Vec2 to, std::function<void()> end = {});
    bool shown_ = false;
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
