#include "engine/Sprite.h"

#include <algorithm>

#include "engine/DrawList.h"

// ---- sprite

Sprite::Sprite() { setAnchor({0.5f, 0.5f}); }

Sprite::Sprite(const std::string& picture) : Sprite() { setFrame(picture); }

Sprite::Sprite(Frame* frame) : Sprite() { setFrame(frame); }

Sprite::Sprite(Texture* texture) : Sprite() { setFrame(frames::whole(texture)); }

void Sprite::setFrame(const std::string& picture) { setFrame(frames::get(picture)); }

void Sprite::setFrame(Frame* frame) {
    frame_ = frame;
    setSize(frame ? frame->size : Size{});
}

Node::Description Sprite::describe() const {
    return {.kind = "picture", .text = frame_ ? frame_->name : std::string()};
}

void Sprite::draw(DrawList& out) {
    if (!frame_) return;
    const Rect& pixels = frame_->pixels;
    out.quad(frame_->texture, pixels, {frame_->offset.x, frame_->offset.y, pixels.w, pixels.h}, color());
}

// ---- stretched frame

NineSlice::NineSlice(const std::string& picture, Rect middle, Size size) : Sprite(picture), middle_(middle) {
    if (size != Size{}) setSize(size);
}

void NineSlice::setFrame(Frame* frame) {
    const Size kept = size();
    Sprite::setFrame(frame);
    setSize(kept);
}

namespace {

/// One side of a stretched frame: up to three pieces, each from a span of the picture to a span of the node.
struct Cuts {
    struct Piece {
        float from, fromEnd, to, toEnd;
    } pieces[3];

    /// `middle` stretches; the picture has pixels only from `first` to `last`; all from the same end.
    Cuts(float whole, float middle, float middleEnd, float first, float last, float length) {
        const float ends = middle + whole - middleEnd;
        const float squeeze = ends > length && ends > 0 ? length / ends : 1;  // too short even for the ends
        const float from[] = {0, middle, middleEnd, whole};
        const float to[] = {0, middle * squeeze, length - (whole - middleEnd) * squeeze, length};
        for (int i = 0; i < 3; ++i) {
            const float stretch = from[i + 1] > from[i] ? (to[i + 1] - to[i]) / (from[i + 1] - from[i]) : 0;
            const float begin = std::clamp(first, from[i], from[i + 1]),
                        end = std::clamp(last, begin, from[i + 1]);
            pieces[i] = {begin, end, to[i] + (begin - from[i]) * stretch, to[i] + (end - from[i]) * stretch};
        }
    }
};

}  // namespace

void NineSlice::draw(DrawList& out) {
    const Frame* f = frame();
    if (!f) return;
    const Rect m =
        middle_ == Rect{} ? Rect{f->size.w / 3, f->size.h / 3, f->size.w / 3, f->size.h / 3} : middle_;
    const float left = f->offset.x, top = f->size.h - f->offset.y - f->pixels.h;
    const Size to = size();
    const Cuts across(f->size.w, m.x, std::min(m.right(), f->size.w), left, left + f->pixels.w, to.w);
    const Cuts down(f->size.h, m.y, std::min(m.top(), f->size.h), top, top + f->pixels.h, to.h);
    for (const auto& y : down.pieces)
        for (const auto& x : across.pieces) {
            if (x.toEnd <= x.to || y.toEnd <= y.to) continue;
            out.quad(f->texture,
                     {f->pixels.x + x.from - left, f->pixels.y + y.from - top, x.fromEnd - x.from,
                      y.fromEnd - y.from},
                     {x.to, to.h - y.toEnd, x.toEnd - x.to, y.toEnd - y.to}, color());
        }
}

// ---- colour layer

ColorLayer::ColorLayer(Color color) {
    setColor(color.withAlpha(255));
    setOpacity(color.a);
}

ColorLayer::ColorLayer(Color color, Size size) : ColorLayer(color) { setSize(size); }

void ColorLayer::draw(DrawList& out) { out.fill({0, 0, size().w, size().h}, color()); }

// ---- clipping

void ClipNode::setInverted(bool on) {
    inverted_ = on;
    touchUp();
}

bool ClipNode::beginSubtree(DrawList& out) {
    out.clipToPicture(stencil_, inverted_);
    return true;
}

void ClipNode::endSubtree(DrawList& out) { out.endClip(); }

ClipBox::ClipBox(Size size) { setSize(size); }

bool ClipBox::beginSubtree(DrawList& out) {
    out.clipToBox({0, 0, size().w, size().h});
    return true;
}

void ClipBox::endSubtree(DrawList& out) { out.endClip(); }
