#include "widgets/MyMenu.h"

#include "base/Clock.h"
#include "widgets/MyMaskLayer.h"

MyMenu::MyMenu(std::vector<MenuItem*> items) : Menu(std::move(items)) {}

void MyMenu::onEnter() {
    Menu::onEnter();
    scheduleUpdate();
}

MenuItem* MyMenu::itemAt(const Touch& touch) {
    const Vec2 at = touch.location;
    for (const auto& child : children()) {
        auto* item = dynamic_cast<MenuItem*>(child.get());
        if (!item || !item->isVisible() || !item->isEnabled()) continue;
        if (itemFilter_) {
            const Vec2 local = item->worldToLocal(at);
            if (Rect{0, 0, item->size().w, item->size().h}.contains(local) && itemFilter_(item, local))
                return item;
            if (auto* button = dynamic_cast<MyButton*>(item); button && button->ChildForTouch(local))
                return item;
        } else if (item->hit(at)) {
            return item;
        }
    }
    return nullptr;
}

bool MyMenu::touchBegan(const Touch& touch) {
    const bool listens = !isTracking() && isEnabled() && isShown();
    const bool taken = Menu::touchBegan(touch);
    if (auto* button = dynamic_cast<MyButton*>(selectedItem()); taken && button) button->newPress();
    if (listens && touchMenu_) touchMenu_();
    if (taken) pressStartMs_ = Clock::steadyMs();
    else if (touchOther_) touchOther_();
    return taken;
}

void MyMenu::touchMoved(const Touch& touch) {
    if (isShown() && !MyMaskLayer::IsMasked(this, &touch.location)) Menu::touchMoved(touch);
}

void MyMenu::touchEnded(const Touch& touch) {
    pressStartMs_ = 0;
    Menu::touchEnded(touch);
}

void MyMenu::update(float) {
    auto* button = dynamic_cast<MyButton*>(selectedItem());
    if (pressStartMs_ <= 0 || !button || !button->isSelected()) return;
    const Ref<MyButton> held = button;  // the long press may remove it
    if (held->LongPushActivate(Clock::steadyMs() - pressStartMs_)) pressStartMs_ = 0;
}
