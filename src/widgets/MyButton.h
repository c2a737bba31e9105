// The game's button: three pictures with a text, an icon, and a long press.
#pragma once

#include "engine/Menu.h"
#include "widgets/MyLabelTTF.h"

/// The looks that screens choose from; the last ones are the faces of tabs.
enum class Look {
    Close,
    WideBlue,
    Blue,
    Recharge,
    Yellow,  // CIClose, CIARect, CIBRect, CICRect, CIDRect
    Fang1,
    Fang2,
    Fang3,
    Fang4,
    Fang5,
    Add,
    Tab1Up,
    Tab1Down,
    Tab2Up,
    Tab2Down,
    Radio3Up,
    Radio3Down,
};

class MyButton : public ImageItem {
 public:
    using Action = std::function<void()>;

    MyButton(Look look, const std::string& text, float size, Action action = {},
             const std::string& icon = {});
    MyButton(const std::string& up, const std::string& down, const std::string& gray, Action action);
    MyButton(Node* up, Node* down, Node* gray, Action action);

    void SetText0(const std::string& text, const std::string& font, float size, float outline);
    void SetText(const std::string& text, const std::string& font = FN_HAIBAO, float size = 24);  // outline 2
    void SetIcon(const std::string& frame);
    void SetTextColor(Color color);
    void SetTextColorStroke(Color color, Color outline, float width);
    void SetTextPos(float dx, float dy);
    MyLabelTTF* GetLabel() const { return label_; }

    /// Held for longer than the delay: `action` runs once, and the release does nothing.
    void SetLongPushTarget(Action action, int64_t delayMs);
    bool LongPushActivate(int64_t heldMs);
    void newPress() { longPushFired_ = false; }  // the menu, as a touch begins
    void SetSelectTarget(Action selected, Action unselected);
    void SetTouchChild(bool on) { touchChild_ = on; }  // visible children take touches for the button
    bool ChildForTouch(Vec2 local) const;

    void setEnabled(bool on) override;
    void activate() override;
    void selected() override;
    void unselected() override;
    bool hit(Vec2 world) const override;
    Description describe() const override;

 private:
    MyLabelTTF* label_ = nullptr;
    Sprite* icon_ = nullptr;
    Action longPush_, selected_, unselected_;
    int64_t longPushDelayMs_ = 0;
    float textWidth_ = 0;  // longer texts are written smaller
    bool longPushFired_ = false, touchChild_ = false;
};

/// The small red badge with a number or a short text.
class MyButtonSuperscript : public Node {
 public:
    void SetString(const std::string& text);
    void SetNumber(int n) { SetString(std::to_string(n)); }

 private:
    MyLabelTTF* label_ = nullptr;
};
