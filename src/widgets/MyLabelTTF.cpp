#include "widgets/MyLabelTTF.h"

#include <algorithm>

MyLabelTTF::MyLabelTTF(std::string text, const std::string& font, float size, Size box, Align align,
                       VAlign valign)
    : Label(std::move(text), {.font = font, .size = size, .box = box, .align = align, .valign = valign}) {}

void MyLabelTTF::Lock() {
    setText("");
    locked_ = true;
}

void MyLabelTTF::SetString(std::string text) {
    if (locked_) return;
    setText(std::move(text));
    refit();
}

void MyLabelTTF::SetFontSize(float size) {
    setFontSize(size);
    refit();
}

void MyLabelTTF::SetDimensions(Size box) {
    setBox(box);
    refit();
}

void MyLabelTTF::cancelLineBreak() {
    TextStyle style = this->style();
    style.wrap = false;
    setStyle(style);
}

void MyLabelTTF::SetStoke(Color color, float width, uint8_t alpha) {
    setOutline(width < 1 ? 2 : width, color.withAlpha(alpha));
}

void MyLabelTTF::SetStoke0(Color color, float width, uint8_t alpha) {
    if (width >= 1) SetStoke(color, width, alpha);
}

void MyLabelTTF::SetFit(float width) {
    fit_ = width;
    refit();
}

void MyLabelTTF::refit() {
    if (fit_ > 0) setScale(std::min(1.0f, fit_ / std::max(1.0f, size().w)));
    DrawBg();
}

void MyLabelTTF::SetBk(Color fill, float borderWidth, Color border) {
    fill_ = fill;
    border_ = border;
    borderWidth_ = borderWidth;
    if (!background_) add(background_ = make<Shapes>(), -1);
    DrawBg();
}

void MyLabelTTF::DrawBg() {
    if (!background_) return;
    background_->clear();
    const Size s = size();
    if (s.w <= 0) return;
    const auto plate = [&](float rim, Color color) {
        constexpr float kRound = 8;
        background_->box({-kAside - rim, -rim, s.w + 2 * (kAside + rim), s.h + 2 * rim}, kRound + rim, color);
    };
    if (borderWidth_ > 0) plate(borderWidth_, border_);
    plate(0, fill_);
}
