#include "ui/train/OptionsPanel.h"

void OptionsPanel::open(const PanelArgs& args) {
    if (const auto* choice = args.as<Choice>()) choice_ = *choice;
    choice_.on.resize(options_.size());
    OnShow();
}

void OptionsPanel::build() {
    const Vec2 middle{480, 320};
    put(make<TouchShield>(picture(middle, "set_up_bg.png", {.z = 0})->size()), middle, -1);
    picture(middle + Vec2{-60, 128}, "set_up_icon.png");
    label(middle + Vec2{38, 128}, title_(), {.size = 30, .font = FN_HAIBAO});
    for (size_t i = 0; i < options_.size(); ++i)
        boxes_.push_back(
            checkBox(middle + Vec2{-113, options_[i].y}, options_[i].text(), false, [this, i](bool on) {
                choice_.on[i] = on;
                if (choice_.changed) choice_.changed(choice_.on);
            }));
    button(middle + Vec2{176, 123}, Look::Close, "", [this] { close(); }, {.scale = 1.2f});
}

void OptionsPanel::refresh() {
    for (size_t i = 0; i < boxes_.size(); ++i) boxes_[i]->setIndex(choice_.on[i]);
}
