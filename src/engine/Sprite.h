// Pictures in the scene: sprites, stretched frames, fills, drawn shapes and clipping.
#pragma once

#include "engine/Node.h"
#include "engine/Texture.h"

class Sprite : public Node {
 public:
    Sprite();                                     // empty, with settable size and anchor
    explicit Sprite(const std::string& picture);  // frame name, else file name; a placeholder when unknown
    explicit Sprite(Frame* frame);
    explicit Sprite(Texture* texture);
    void setFrame(const std::string& picture);
    virtual void setFrame(Frame* frame);
    Frame* frame() const { return frame_; }
    Description describe() const override;

 protected:
    void draw(DrawList& out) override;

 private:
    Ref<Frame> frame_;
};

/// A frame whose middle stretches. `middle`: in frame pixels from its top-left corner; empty = thirds.
class NineSlice : public Sprite {
 public:
    explicit NineSlice(const std::string& picture, Rect middle = {}, Size size = {});
    using Sprite::setFrame;
    void setFrame(Frame* frame) override;  // keeps the size

 protected:
    void draw(DrawList& out) override;

 private:
    Rect middle_;
};

/// A layer filled with one colour, whose alpha becomes the layer's opacity.
class ColorLayer : public Layer {
 public:
    explicit ColorLayer(Color color);
    ColorLayer(Color color, Size size);

 protected:
    void draw(DrawList& out) override;
};

/// Convex polygons and round-ended lines; hundreds may be redrawn each frame.
class Shapes : public Node {
 public:
    void clear();
    void polygon(const std::vector<Vec2>& points, Color fill, float border = 0,
                 Color borderColor = {});  // border inside
    void line(Vec2 from, Vec2 to, float radius, Color color);
    void dot(Vec2 at, float radius, Color color);
    void box(const Rect& at, float radius, Color color);  // with round corners
    void circle(Vec2 at, float radius, float thickness, Color color);

 protected:
    void draw(DrawList& out) override;

 private:
    /// A quad, textured with a piece of a disc, whose radius is 1 there. Radius 0: plain colour.
    struct Piece {
        Vec2 at[4], disc[4];
        float radius;
        Color color;
    };
    void add(Piece piece);
    std::vector<Piece> pieces_;
};

/// Draws its children only where the stencil's picture is opaque (or, inverted, where it is not).
class ClipNode : public Node {
 public:
    explicit ClipNode(Node* stencil) : stencil_(stencil) {}
    void setInverted(bool on);

 protected:
    bool beginSubtree(DrawList& out) override;
    void endSubtree(DrawList& out) override;

 private:
    const Ref<Node> stencil_;
    bool inverted_ = false;
};

/// Draws its children only inside its own box; touches outside it reach none of them.
class ClipBox : public Node {
 public:
    explicit ClipBox(Size size);
    bool admitsTouch(Vec2 at) const override { return contains(at); }

 protected:
    bool beginSubtree(DrawList& out) override;
    void endSubtree(DrawList& out) override;
};
