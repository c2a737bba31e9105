// Short notices that float up one after another and fade.
#pragma once

#include <deque>

#include "widgets/MyLabelTTF.h"

class HudText : public Layer {
 public:
    enum Step { FadingIn = 0, Holding = 1, Drifting = 3, Finished = 5 };
    void ShowInfo(const std::string& text);
    Step GetStep() const { return step_; }
    void setOpacity(uint8_t opacity) override;

 private:
    void hold();
    MyLabelTTF* label_ = nullptr;
    Shapes* plate_ = nullptr;  // keeps it legible on any ground
    Step step_ = FadingIn;
};

class HeadUpDisplay : public Layer {
 public:
    void ShowInfo(std::string text) { queue_.push_back(std::move(text)); }
    /// At once, or not at all: false while the last notice has not begun to drift away.
    bool DoShowInfo(const std::string& text);
    void onEnter() override;
    void update(float seconds) override;

 private:
    HudText* GetFreeHt();
    std::deque<std::string> queue_;
    std::vector<HudText*> pool_;  // at most 3
    HudText* current_ = nullptr;
};
