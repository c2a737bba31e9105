#include "scenes/GoodsRow.h"

#include <algorithm>

#include "engine/TouchVeto.h"

namespace {

constexpr float kTremble = 10, kTapReach = 30;  // a finger is never quite still

}  // namespace

void SpFlyXObj::moveTo(float x, bool walking) {
    if (walking && GetEndX() == x) return;
    SetEndX(x);
    if (walking) {
        setOff(x >= position().x);
        StartFlyX(x, 0.8f);
    } else {
        setX(x);
        FlyEndHandler();
    }
}

GoodsRow::GoodsRow() { add(container_ = make<Node>(), 100); }

void GoodsRow::setOverflow(float width) {
    overflow_ = std::max(width, 0.f);
    container_->setX(std::clamp(container_->position().x, -overflow_, 0.f));
}

/// Who stands there, or else who is on the way there: when one has got in, the next one takes his place.
SpFlyXObj* GoodsRow::figureAt(Vec2 at) const {
    for (const bool soon : {false, true})
        for (const Node* shelf : shelves_)
            for (const Ref<Node>& child : shelf->children()) {
                auto* figure = dynamic_cast<SpFlyXObj*>(child.get());
                if (!figure || !figure->isVisible()) continue;
                const Vec2 place{soon && figure->IsFlying() ? figure->GetEndX() : figure->position().x,
                                 figure->position().y};
                if (figure->GetClickRect().contains(shelf->worldToLocal(at) - place)) return figure;
            }
    return nullptr;
}

bool GoodsRow::touchBegan(const Touch& touch) {
    if (!touchArea().contains(touch.location) || (touchVeto && touchVeto(this, touch.location))) return false;
    dragStartX_ = container_->position().x;
    moved_ = false;
    pressed_ = figureAt(touch.location);
    if (pressed_) pressed_->OnMouseDownThis();
    return true;
}

void GoodsRow::touchMoved(const Touch& touch) {
    container_->setX(
        std::clamp(container_->position().x + touch.location.x - touch.previous.x, -overflow_, 0.f));
    moved_ = moved_ || std::abs(container_->position().x - dragStartX_) > kTremble;
    if (pressed_ && (moved_ || figureAt(touch.location) != pressed_.get())) pressed_->OnRollOutGoods();
}

void GoodsRow::touchEnded(const Touch& touch) {
    const Weak<SpFlyXObj> pressed = pressed_;
    letGo();
    if (pressed && pressed->isVisible() && !moved_ && touch.location.distance(touch.start) < kTapReach)
        pressed->OnClickThis();
}

void GoodsRow::touchCancelled(const Touch&) { letGo(); }

void GoodsRow::letGo() {
    if (pressed_) pressed_->OnRollOutGoods();
    pressed_ = nullptr;
}
