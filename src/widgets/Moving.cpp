#include "widgets/Moving.h"

#include <cmath>

#include "foundation/Func.h"
#include "widgets/Icons.h"

void ScrollNumText::init(MyLabelTTF* label, int64_t value) {
    label_ = label;
    last_ = target_ = shown_ = value;
    startMs_ = 0;
    pending_.clear();
    if (label) label->SetString(Func::formatToE(value));
}

void ScrollNumText::ChgedNum(int64_t value) {
    if (value == last_) return;
    AddNum(value - last_);
    last_ = value;
}

void ScrollNumText::OnUpdate(int64_t nowMs) {
    if (!pending_.empty()) {
        startMs_ = nowMs;
        target_ += pending_.front();
        pending_.pop_front();
        from_ = shown_;
    }
    if (startMs_ <= 0) return;
    const int64_t passed = nowMs - startMs_;
    if (passed > 999) {
        shown_ = target_;
        startMs_ = 0;
    } else {
        shown_ = from_ + static_cast<int64_t>(static_cast<double>(target_ - from_) * passed / 1000);
    }
    if (label_) label_->SetString(Func::formatToE(shown_));
}

void TimeShowText::init(float interval, int64_t endTimeMs, MyLabelTTF* label) {
    interval_ = interval;
    end_ = elapsed_ + (endTimeMs - Func::GetServerTm()) / 1000.0;
    next_ = -1;
    label_ = label;
}

bool TimeShowText::MyUpdate(float seconds) {
    if (interval_ > 0) {
        elapsed_ += seconds;
        if (next_ < elapsed_) {
            next_ = elapsed_ + interval_;
            refresh();
        }
    }
    return end_ > elapsed_;
}

void TimeShowText::refresh() {
    if (label_) label_->SetString(Func::GetTimeString(static_cast<int64_t>((end_ - elapsed_) * 1000)));
}

TscAni::TscAni(const std::string& frame) {
    for (auto& strip : strips_) strip = make<Sprite>(frame);
    place();
}

TscAni::TscAni(const std::string& prefix, const std::string& suffix, int count) {
    for (auto& strip : strips_) strip = Func::NewTileSp(prefix, suffix, count);
    place();
}

void TscAni::place() {
    for (auto* strip : strips_) {
        strip->setPlacedByCorner(true);
        add(strip);
    }
    width_ = strips_[0]->size().w;
    if (width_ > 0)  // each reaches a little under the next: no gap where a unit isn't a whole pixel
        for (auto* strip : strips_) strip->setScale((width_ + 1) / width_, 1);
    setSize(strips_[0]->size());
}

void TscAni::SetOwnerDraw() {
    auto* window = make<ClipBox>(strips_[0]->size());
    for (auto* strip : strips_) {
        const Ref<Node> kept = strip;
        strip->removeFromParent(false);
        window->add(strip);
    }
    add(window);
}

void TscAni::onEnter() {
    Node::onEnter();
    scheduleUpdate();
    update(0);
}

void TscAni::update(float seconds) {
    if (width_ <= 0) return;
    if (speed_ > 0) way_ = std::fmod(way_ + speed_ * seconds, width_);
    const float x = std::floor(way_);
    for (int i = 0; i < 3; ++i) strips_[i]->setPosition(x + (i - 1) * width_, 0);
}
