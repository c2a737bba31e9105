// A row of figures that a finger drags sideways, presses and taps: the platform, and the train that stands at
// it.
#pragma once

#include <map>

#include "widgets/FlyPanel.h"

/// Something in such a row: a figure, a board, the driver.
class SpFlyXObj : public FlyXObj {
 public:
    SpFlyXObj() { setOpacityInherited(true); }
    virtual Rect GetClickRect() const = 0;  // around its own position
    virtual void OnMouseDownThis() {}
    virtual void OnRollOutGoods() {}  // the finger has left, or drags the row
    virtual void OnClickThis() {}

    /// To its place in the row; there it already is, or goes, when nothing has changed.
    void moveTo(float x, bool walking);

 protected:
    virtual void setOff(bool) {}  // to the right, or to the left; FlyEndHandler follows
};

class GoodsRow : public Layer {
 public:
    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;

 protected:
    GoodsRow();
    virtual Rect touchArea() const = 0;  // on the screen
    /// How far the row can be dragged to the left.
    void setOverflow(float width);
    void SetCanTouch(bool on) { setTouchMode(on ? TouchMode::OneOnly : TouchMode::None); }

    Node* container_;             // moves
    std::vector<Node*> shelves_;  // hold the figures; the first is asked first

    SpFlyXObj* figureAt(Vec2 at) const;

 private:
    struct Press {
        Weak<SpFlyXObj> figure;  // none once the row is dragged
        float row = 0;           // where the row was
    };
    Weak<SpFlyXObj> letGo(const Touch& touch);

    float overflow_ = 0;
    std::map<int, Press> pressed_;  // by finger
};
