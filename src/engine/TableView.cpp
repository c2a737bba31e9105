#include "engine/TableView.h"

#include <algorithm>

#include "engine/Director.h"

static constexpr float kDragStart = 8;  // a finger that moves less is a tap

TableView::TableView(Size size, Source source) : source_(std::move(source)) {
    setSize(size);
    setTouchMode(TouchMode::One);
    // Below zero: this list is asked before its rows, and can take a touch from them once it is dragged.
    Node* view = make<ClipBox>(size);
    add(view, -1);
    view->setTouchMode(TouchMode::Cover);
    view->add(content_ = make<Node>());
    reload();
}

void TableView::reload() {
    const int count = source_.count ? std::max(0, source_.count()) : 0;
    bottoms_.assign(1, 0);
    for (int i = 0; i < count; ++i) bottoms_.push_back(bottoms_.back() + source_.rowSize(i).h);
    for (auto& [index, row] : std::exchange(rows_, {})) {
        content_->remove(row, false);
        spare_.push_back(row);
    }
    setOffset(offset());
}

float TableView::offset() const { return content_->position().y; }
float TableView::smallestOffset() const { return size().h - bottoms_.back(); }

void TableView::setOffset(float y) {
    content_->setY(std::clamp(y, std::min(0.f, smallestOffset()), 0.f));
    showRows();
}

void TableView::showRows() {
    const float low = -offset(), high = low + size().h;
    for (auto it = rows_.begin(); it != rows_.end();) {
        const auto& [index, row] = *it;
        if (bottoms_[size_t(index) + 1] > low && bottoms_[size_t(index)] < high) {
            ++it;
            continue;
        }
        content_->remove(row, false);
        spare_.push_back(row);
        it = rows_.erase(it);
    }
    for (size_t i = 0; i + 1 < bottoms_.size(); ++i) {
        if (bottoms_[i + 1] <= low || bottoms_[i] >= high || rows_.contains(int(i))) continue;
        const Ref<Node> reusable = spare_.empty() ? nullptr : spare_.back().get();
        if (reusable) spare_.pop_back();
        const Ref<Node> row = source_.row(int(i), reusable);
        if (!row) continue;
        row->setPlacedByCorner(true);
        row->setPosition(0, bottoms_[i]);
        rows_[int(i)] = row;
        content_->add(row);
    }
}

bool TableView::touchBegan(const Touch& touch) { return contains(touch.location); }

void TableView::touchMoved(const Touch& touch) {
    if (touch.id != finger_) {
        const auto drags = [&](Vec2 at) { return std::abs(at.y - touch.start.y) >= kDragStart; };
        if (!drags(touch.location) || (finger_ && drags(touch.previous))) return;  // the last to begin leads
        finger_ = touch.id;
        dragFrom_ = offset() - worldToLocal(touch.previous).y;
        director::takeTouch(touch.id, this);
    }
    setOffset(dragFrom_ + worldToLocal(touch.location).y);
}

void TableView::touchEnded(const Touch& touch) {
    if (touch.id == finger_) finger_.reset();
}
