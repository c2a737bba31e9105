#include "widgets/MyInput.h"

#include <algorithm>
#include <utility>

#include "engine/Action.h"
#include "engine/Sprite.h"
#include "foundation/Func.h"
#include "foundation/OneLine.h"
#include "text/MyInput.h"
#include "widgets/MyMaskLayer.h"

MyInput::MyInput(Spec spec) : spec_(std::move(spec)) {
    if (spec_.placeholder.empty()) spec_.placeholder = texts::MyInput::tapToType();
    Size size{spec_.charLimit * spec_.fontSize + 6, spec_.fontSize + 16};
    if (spec_.widthLimit > 0) size.w = spec_.widthLimit + 6;
    if (spec_.box.w > 0 && spec_.box.h != 0) size = {spec_.box.w + 6, spec_.box.h + 6};
    setSize(size);
    setAnchor({0.5f, 0.5f});
    const Vec2 middle{size.w / 2, size.h / 2};

    if (!spec_.background.empty()) {
        auto* picture = make<NineSlice>(spec_.background, Rect{8, 8, 200, 18}, size);
        picture->setPosition(middle);
        add(picture);
    }
    TextStyle style{.font = spec_.font,
                    .size = spec_.fontSize,
                    .box = spec_.box,
                    .align = spec_.align,
                    .color = spec_.color,
                    .wrap = false};
    field_ = make<TextField>(spec_.placeholder, style);
    field_->setPlaceholderColor(spec_.color.withAlpha(150));
    field_->setHidden(spec_.hidden);
    const bool atRim = !spec_.background.empty() && spec_.box.w > 0 && spec_.align == Align::Left;
    field_->setPosition(middle + Vec2{atRim ? 4.f : 0.f, 0});
    add(field_);
    setTouchMode(TouchMode::One);

    field_->onAttach = [this] {
        field_->run(forever(sequence({fadeOut(0.25f), fadeIn(0.25f)})));
        return true;
    };
    field_->onDetach = [this] {
        field_->stopAllActions();
        field_->setOpacity(255);
        if (const auto changed = changed_) changed();
        return true;
    };
    field_->onInsert = [this](const std::string& text) { return mayInsert(text); };
    field_->onKeyboard = [this](float top) { liftAbove(top); };
}

void MyInput::liftAbove(float keyboardTop) {
    const float lift = keyboardTop > 0 ? std::max(0.f, worldToLocal({0, keyboardTop}).y) : 0;
    for (const auto& child : children()) child->setY(size().h / 2 + lift);
}

bool MyInput::mayInsert(const std::string& text) const {
    if (text.starts_with('\n')) return true;
    const auto all = [&](auto allowed) {
        for (std::string_view rest = text; !rest.empty();)
            if (!allowed(takeCharacter(rest))) return false;
        return true;
    };
    const auto digit = [](char32_t c) { return c >= '0' && c <= '9'; };
    const auto letter = [](char32_t c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    switch (spec_.allowed) {
        case Spec::Number:
            if (!all(digit)) return false;
            break;
        case Spec::Name:
            if (!all([&](char32_t c) { return digit(c) || letter(c) || (c >= 0x4E00 && c <= 0x9FA5); }))
                return false;
            break;
        case Spec::SafeCode:
            if (!all([&](char32_t c) { return digit(c) || letter(c); })) return false;
            break;
        case Spec::Anything:
            break;
    }
    const TextStyle plain{.font = spec_.font, .size = spec_.fontSize};
    if (spec_.widthLimit > 0 && measureText(field_->text() + text, plain).w > spec_.widthLimit) return false;
    return field_->length() + Func::utf8Length(text) <= spec_.charLimit;
}

void MyInput::Reset() {
    auto changed = std::exchange(changed_, {});
    field_->detach();
    changed_ = std::move(changed);
    field_->setText("");
}

/// While somebody types, the end of any other touch closes the keyboard.
bool MyInput::touchBegan(const Touch& touch) { return IsActive() || covers(touch.location); }

void MyInput::touchEnded(const Touch& touch) {
    if (covers(touch.location) && isShown() && !MyMaskLayer::IsMasked(this, &touch.location))
        field_->attach();
    else field_->detach();
}

/// Where it is seen: a phone's keyboard may have raised it.
bool MyInput::covers(Vec2 at) const {
    const float lift = field_->position().y - size().h / 2;
    return Rect{0, lift, size().w, size().h}.contains(worldToLocal(at));
}

Node::Description MyInput::describe() const {
    return {"input", GetContentStr().empty() ? GetDefaultText() : GetContentStr(), true, true};
}
