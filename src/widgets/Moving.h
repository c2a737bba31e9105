// Small things that move by themselves: rolling numbers, countdowns, endless strips.
#pragma once

#include <deque>

#include "widgets/MyLabelTTF.h"

/// Rolls the number in a label to its new value over a second; the owner ticks it.
class ScrollNumText {
 public:
    void init(MyLabelTTF* label, int64_t value);
    void AddNum(int64_t delta) { pending_.push_back(delta); }
    void ChgedNum(int64_t value);
    int64_t GetChgedNum() const { return last_; }
    void OnUpdate(int64_t nowMs);

 private:
    Weak<MyLabelTTF> label_;
    std::deque<int64_t> pending_;
    int64_t startMs_ = 0, target_ = 0, shown_ = 0, from_ = 0, last_ = 0;
};

/// Counts down to a server time; the owner ticks it.
class TimeShowText {
 public:
    void init(float interval, int64_t endTimeMs, MyLabelTTF* label);
    bool MyUpdate(float seconds);  // whether time remains
    void stop() { interval_ = -1; }

 private:
    void refresh();
    Weak<MyLabelTTF> label_;
    double end_ = -1, next_ = -1, elapsed_ = 0;
    float interval_ = -1;
};

/// One picture that scrolls to the right for ever.
class TscAni : public Node {
 public:
    explicit TscAni(const std::string& frame);
    TscAni(const std::string& prefix, const std::string& suffix,
           int count);  // frames prefix1suffix … side by side
    void SetSpeed(float pixelsPerSecond) { speed_ = pixelsPerSecond; }
    void SetResetPos(float width) { width_ = width; }
    void SetOwnerDraw();  // cut to one width of the picture
    void onEnter() override;
    void update(float seconds) override;

 private:
    void place();
    Node* strips_[3] = {};
    float speed_ = 0, width_ = 0;
    double way_ = 0;
};
