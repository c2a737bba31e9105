// One line that the player types into, and the keyboard that it attaches to.
#pragma once

#include "engine/Label.h"

class TextField : public Node {
 public:
    TextField(std::string placeholder, TextStyle style);
    ~TextField() override;

    const std::string& text() const { return text_; }
    void setText(std::string text);  // may exceed what typing allows, asks nobody
    const std::string& placeholder() const { return placeholder_; }
    void setPlaceholder(std::string text);
    void setPlaceholderColor(Color color);
    void setColor(Color color) override;
    void setHidden(bool on);  // dots on the screen, the real text on reading
    int length() const;       // in characters

    void attach();  // the field attached before is detached
    void detach();
    bool isAttached() const;
    static TextField* attached();

    // Asked before the change; false refuses (for `insert` the whole string, on a phone each character).
    std::function<bool()> onAttach, onDetach;
    std::function<bool(const std::string&)> onInsert;

    /// How far up the design screen the keyboard reaches while it serves this field; 0 once it doesn't.
    std::function<void(float top)> onKeyboard;

    // From the keyboard.
    static void keyboardWillShow(float height);  // in the window's pixels, from its lower edge
    static void keyboardWillHide() { keyboardWillShow(0); }
    void insert(const std::string& text);   // a line feed ends the typing
    void compose(const std::string& text);  // what an input method is about to insert: seen, but no text yet
    void deleteBackward();

    Size size() const override;
    void onExit() override;
    Description describe() const override;

 private:
    void show();
    bool take(const std::string& text);
    void letGo();
    std::string text_, composed_, placeholder_;
    TextStyle style_;
    Color placeholderColor_{160, 160, 160, 255};
    bool hidden_ = false;
    Label* label_ = nullptr;
    Node* caret_ = nullptr;
};
