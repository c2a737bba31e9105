#include "widgets/Dialog.h"

#include "engine/Director.h"
#include "widgets/Icons.h"
#include "widgets/Sheet.h"

static constexpr float kPlateWidth = 316;  // for the heading, between the stars of "background.png"

Dialog::Dialog(Entry entry) : Board(make<Sheet>()), flies_(entry == Entry::Flies) {
    add(node());
    Func::AdjustPos(this);
}

void Dialog::onEnter() {
    FlyPanel::onEnter();
    ready();
}

void Dialog::ready() {
    if (built_) return;
    built_ = true;
    build();
}

void Dialog::show(int side) {
    ready();
    if (!IsShow()) {
        director::viewChanged();
        SetShow(true);
        flies_ ? FlyIn(1, side) : setVisible(true);
    }
    refresh();
}

void Dialog::hide(int side) {
    if (!IsShow()) return;
    director::cancelTouches(this);  // another finger may still hold a button
    if (TextField* field = TextField::attached(); field && field->isInside(this)) field->detach();
    director::viewChanged();
    SetShow(false);
    flies_ ? FlyOut(1, side) : setVisible(false);
}

void Dialog::OnShow() { show(Left); }
void Dialog::OnHide() { hide(Right); }
void Dialog::OnShowBack() { show(Right); }
void Dialog::OnHideBack() { hide(Left); }

void Dialog::close() {
    const Ref<Dialog> self = this;  // the closer may destroy the dialog, and itself with it
    const auto closer = closer_;
    closer ? closer() : OnHide();
}

Title* Dialog::largeFrame(const std::string& title, const std::string& inner, Vec2 innerAt) {
    return frame(title, {.background = kLargeFrame,
                         .inner = inner,
                         .innerAt = innerAt,
                         .closeAt = {929, 541},
                         .titleAt = {478, 570}});
}

Title* Dialog::frame(const std::string& title, const Style& style) {
    ground(style.at, style.background);
    if (style.innerSize.w > 0) panel(style.innerAt, "background_bg.png", style.innerSize, {16, 16, 28, 28});
    else if (!style.inner.empty()) picture(style.innerAt, style.inner);
    closeButton_ = button(style.closeAt, Look::Close, "", [this] { close(); });
    auto* heading = this->title(style.titleAt.y ? style.titleAt : style.at + Vec2{-2, 209}, title);
    heading->SetFit(kPlateWidth);
    return heading;
}
