#include "engine/TextField.h"

#include <SDL.h>

#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Render.h"
#include "engine/Sprite.h"

namespace {

TextField* withKeyboard = nullptr;
float keyboardTop = 0;

/// A phone's input method writes its letters at once, and takes them back when a word is chosen, even those
/// that were refused. So each is noted: does it stand in the field?
std::vector<bool> written;

bool isPhone() { return SDL_GetPlatform() == std::string_view("Android"); }

bool startsCharacter(char c) { return (c & 0xC0) != 0x80; }

int characters(const std::string& text) { return int(std::ranges::count_if(text, startsCharacter)); }

TextStyle oneLine(TextStyle style) {
    style.wrap = false;
    return style;
}

bool clips(const TextStyle& style) { return style.box.w > 0 && style.box.h > 0; }

}  // namespace

TextField::TextField(std::string placeholder, TextStyle style)
    : placeholder_(std::move(placeholder)), style_(oneLine(std::move(style))) {
    setAnchor({0.5f, 0.5f});
    setOpacityInherited(true);
    Node::setColor(style_.color);
    label_ = make<Label>("", style_);
    label_->setPlacedByCorner(true);
    Node* view = this;
    if (clips(style_)) {
        add(view = make<ClipBox>(style_.box));
        view->setOpacityInherited(true);
    }
    view->add(label_);
    caret_ = make<ColorLayer>(kWhite, Size{2, style_.size});
    view->add(caret_);
    caret_->setVisible(false);
    show();
}

TextField::~TextField() {
    if (isAttached()) withKeyboard = nullptr;
}

void TextField::setText(std::string text) {
    if (isAttached()) written.assign(written.size(), false);
    text_ = std::move(text);
    show();
}

void TextField::setPlaceholder(std::string text) {
    placeholder_ = std::move(text);
    show();
}

void TextField::setPlaceholderColor(Color color) {
    placeholderColor_ = color;
    show();
}

void TextField::setColor(Color color) {
    Node::setColor(color);
    show();
}

void TextField::setHidden(bool on) {
    hidden_ = on;
    show();
}

int TextField::length() const { return characters(text_); }

void TextField::show() {
    std::string shown = text_ + composed_;
    if (hidden_)
        for (int i = characters(std::exchange(shown, "")); i > 0; --i) shown += "•";
    const TextStyle plain{.font = style_.font, .size = style_.size};
    const float width = shown.empty() ? 0 : measureText(shown, plain).w;
    label_->setText(shown.empty() ? placeholder_ : shown);
    label_->setColor(shown.empty() ? placeholderColor_ : color());
    const Size s = size();
    const float side = style_.box.w == 0 || style_.align == Align::Left ? 0
                       : style_.align == Align::Centre                  ? 0.5f
                                                                        : 1;
    const float left = (s.w - width) * side;
    const float shift =
        clips(style_) ? std::min(0.f, s.w - 3 - left - width) : 0;  // a long text shows its end
    // The placeholder has no caret that would lead to its end, so it is written smaller.
    const float scale = shown.empty() && clips(style_)
                            ? std::min(1.f, (s.w - 3) / std::max(1.f, measureText(placeholder_, plain).w))
                            : 1;
    label_->setScale(scale);
    label_->setX(shift + s.w * (1 - scale) * (side - 0.5f));  // it scales around its middle
    caret_->setPosition(shift + left + width + 1, (s.h - style_.size) / 2);
    caret_->setColor(color());
    touchUp();
}

TextField* TextField::attached() { return withKeyboard; }
bool TextField::isAttached() const { return withKeyboard == this; }

void TextField::attach() {
    const Ref<TextField> held = this;
    if (isAttached()) return director::showKeyboard(this);  // a phone's back key may have put it away
    if (onAttach && !onAttach()) return;
    if (withKeyboard) withKeyboard->detach();
    if (withKeyboard) return;  // the other one does not let go
    withKeyboard = this;
    written.clear();
    if (onKeyboard) onKeyboard(keyboardTop);  // it may be up already, for another field
    director::showKeyboard(this);
    caret_->setVisible(true);
    caret_->run(forever(blink(1, 1)));
}

void TextField::detach() {
    const Ref<TextField> held = this;
    if (isAttached() && (!onDetach || onDetach())) letGo();
}

void TextField::letGo() {
    if (!isAttached()) return;
    withKeyboard = nullptr;
    compose("");
    director::showKeyboard(nullptr);
    if (onKeyboard) onKeyboard(0);
    caret_->stopAllActions();
    caret_->setVisible(false);
}

void TextField::onExit() {
    detach();
    letGo();  // whatever the answer was
    Node::onExit();
}

void TextField::keyboardWillShow(float height) {
    keyboardTop = height > 0 ? std::max(0.f, (height - render::viewport().y) / render::pixelsPerUnit()) : 0;
    if (withKeyboard && withKeyboard->onKeyboard) withKeyboard->onKeyboard(keyboardTop);
}

void TextField::compose(const std::string& text) {
    composed_ = text;
    show();
}

void TextField::insert(const std::string& text) {
    const Ref<TextField> held = this;
    compose("");
    if (!isPhone()) return void(take(text));
    for (size_t from = 0, to; from < text.size() && isAttached(); from = to) {
        for (to = from + 1; to < text.size() && !startsCharacter(text[to]);) ++to;
        written.push_back(take(text.substr(from, to - from)));
    }
}

/// False: nothing of it.
bool TextField::take(const std::string& text) {
    if (text.empty() || (onInsert && !onInsert(text))) return false;
    const size_t lineFeed = text.find('\n');
    text_ += text.substr(0, lineFeed);
    show();
    if (lineFeed != std::string::npos) detach();
    return true;
}

void TextField::deleteBackward() {
    if (!written.empty()) {
        const bool stands = written.back();
        written.pop_back();
        if (!stands) return;
    }
    if (text_.empty()) return;
    size_t last = text_.size() - 1;
    while (last > 0 && !startsCharacter(text_[last])) --last;
    text_.resize(last);
    show();
}

Size TextField::size() const { return label_ ? label_->size() : Size{}; }

Node::Description TextField::describe() const { return {"field", label_->text(), true, true}; }
