// A dim layer that also stops touches on whatever lies beneath it, but for an optional round hole.
#pragma once

#include "engine/Sprite.h"

class MyMaskLayer : public ColorLayer {
 public:
    MyMaskLayer(Color color, Size size);
    ~MyMaskLayer();
    /// In touch coordinates; a width of 0 means no hole. The hole is the circle inside the box, 5 smaller.
    void SetHole(Rect hole) { hole_ = hole; }
    bool covers(Vec2 at) const override;
    bool IsMaskedNode(const Node* node, const Vec2* point) const;

    /// Whether any mask hides the node at this point. Masks count below `root` only.
    static bool IsMasked(const Node* node, const Vec2* point = nullptr);
    static void setRoot(Node* root);  // the root game layer; null at its end

 private:
    Rect hole_;
};
