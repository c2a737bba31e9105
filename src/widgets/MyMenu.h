// The menu that holds the game's buttons: masks, long presses, and word of touches beside its items.
#pragma once

#include "widgets/MyButton.h"

class MyMenu : public Menu {
 public:
    explicit MyMenu(std::vector<MenuItem*> items = {});
    /// A touch began that no item of this menu takes.
    void SetTouchOtherSelector(std::function<void()> f) { touchOther_ = std::move(f); }
    /// A touch began on this menu, whether or not it hit an item; hides pop-ups.
    void SetTouchMenuSelector(std::function<void()> f) { touchMenu_ = std::move(f); }
    /// Asked with the item and the point in the item's own space before the item takes a touch.
    void SetTouchItemSelector(std::function<bool(MenuItem*, Vec2)> f) { itemFilter_ = std::move(f); }
    void UnSelect() { dropSelection(); }

    MenuItem* itemAt(const Touch& touch) override;
    bool touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void onEnter() override;
    void update(float seconds) override;

 private:
    std::function<void()> touchOther_, touchMenu_;
    std::function<bool(MenuItem*, Vec2)> itemFilter_;
    int64_t pressStartMs_ = 0;
};
