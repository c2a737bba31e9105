#include "widgets/Dialog.h"

void Dialog::onEnter() {
    FlyPanel::onEnter();
    if (built_) return;
    built_ = true;
    build();
    fitToScreen();
}

void Dialog::onShow() {
    refresh();
    if (IsShow()) return;
    SetShow(true);
    FlyIn();
}

void Dialog::onHide() {
    if (!IsShow()) return;
    SetShow(false);
    FlyOut();
}

void Dialog::close() {
    if (closer_)
        closer_();
    else
        onHide();
}

void Dialog::frame(const std::string& title, const Frame& look) {
    auto* back = picture(look.at, look.background, {.z = 0});
    put(make<TouchShield>(back->size()), look.at, -1);
    if (!look.inner.empty()) picture(look.innerAt, look.inner);
    this->title(look.titleAt, title, look.titleSize);
    button(look.closeAt, Look::Close, "", [this] { close(); }, {.scale = look.closeScale, .z = 20});
}
