#include "ui/train/OptionsPanel.h"

void OptionsPanel::open(const std::vector<bool>& on, const Changed& changed) {
    on_ = on;
    on_.resize(options_.size());
    changed_ = changed;
    OnShow();
}

void OptionsPanel::build() {
    const Vec2 middle{480, 320};
    ground(middle, "set_up_bg.png");
    picture(middle + Vec2{-60, 128}, "set_up_icon.png");
    title(middle + Vec2{38, 128}, title_(), 30);
    for (size_t i = 0; i < options_.size(); ++i)
        boxes_.push_back(
            checkBox(middle + Vec2{-113, options_[i].y}, options_[i].text(), false, [this, i](bool on) {
                on_[i] = on;
                changed_(on_);
            }));
    button(middle + Vec2{176, 123}, Look::Close, "", [this] { close(); });
}

void OptionsPanel::refresh() {
    for (size_t i = 0; i < boxes_.size(); ++i) boxes_[i]->setIndex(on_[i]);
}
