// One line to type into: opens the keyboard when tapped, closes it when something else is,
// stands above the keyboard, and keeps to what may be typed.
#pragma once

#include "engine/TextField.h"

class MyInput : public Node {
 public:
    struct Spec {
        std::string placeholder;  // empty: the usual one
        std::string font = "Arial";
        float fontSize = 36;
        Color color = kInk;
        std::string background = "input_bg.png";  // empty: none
        Size box{};                               // none: as wide as its characters
        Align align = Align::Left;
        int charLimit = 12;
        float widthLimit = 0;
        enum Allowed { Anything, Name, Number, SafeCode } allowed = Anything;
        bool hidden = false;  // dots on the screen
    };
    explicit MyInput(Spec spec);

    std::string GetContentStr() const { return field_->text(); }
    void setContentStr(const std::string& text) { field_->setText(text); }  // calls nobody
    const std::string& GetDefaultText() const { return field_->placeholder(); }
    void setPlaceholder(const std::string& text) { field_->setPlaceholder(text); }
    void Reset();  // empty and not being edited; calls nobody
    bool IsActive() const { return field_->isAttached(); }
    /// When the typing ends, whether or not anything has changed.
    void setChangeListener(std::function<void()> f) { changed_ = std::move(f); }

    bool touchBegan(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    bool covers(Vec2 at) const override;
    Description describe() const override;

 private:
    bool mayInsert(const std::string& text) const;
    void liftAbove(float keyboardTop);
    Spec spec_;
    TextField* field_ = nullptr;
    std::function<void()> changed_;
};
