// A dialog that only explains: text 0 of its group is the heading, text 1 the rest.
#pragma once

#include "player/GameDialog.h"

class TextPage : public GameDialog {
 protected:
    explicit TextPage(const char* group, float size = 18)
        : GameDialog(Entry::Appears), group_(group), size_(size) {}

 private:
    void build() override {
        frame(lang(group_, 0));
        label({485, 300}, lang(group_, 1), {.size = size_, .box = {524, 320}, .valign = VAlign::Top});
    }

    const char* group_;
    float size_;
};
