#include "scenes/GoodsRow.h"

#include <algorithm>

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
    if (!touchArea().contains(touch.location)) return false;
    SpFlyXObj* figure = figureAt(touch.location);
    pressed_[touch.id] = {figure, container_->position().x};
    if (figure) figure->OnMouseDownThis();
    return true;
}

void GoodsRow::touchMoved(const Touch& touch) {
    container_->setX(
        std::clamp(container_->position().x + touch.location.x - touch.previous.x, -overflow_, 0.f));
    for (auto& [finger, press] : pressed_) {
        const bool dragged = std::abs(container_->position().x - press.row) > kTremble;
        const bool left = finger == touch.id && figureAt(touch.location) != press.figure.get();
        if (press.figure && (dragged || left)) press.figure->OnRollOutGoods();
        if (dragged) press.figure = nullptr;
    }
}

void GoodsRow::touchEnded(const Touch& touch) {
    const Weak<SpFlyXObj> figure = letGo(touch);
    if (figure && figure->isVisible() && touch.location.distance(touch.start) < kTapReach)
        figure->OnClickThis();
}

void GoodsRow::touchCancelled(const Touch& touch) { letGo(touch); }

Weak<SpFlyXObj> GoodsRow::letGo(const Touch& touch) {
    const auto press = pressed_.extract(touch.id);
    const Weak<SpFlyXObj> figure = press ? press.mapped().figure : nullptr;
    if (figure) figure->OnRollOutGoods();
    return figure;
}
