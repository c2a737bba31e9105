// A dialog that only explains.
#pragma once

#include "foundation/Phrase.h"
#include "player/GameDialog.h"

class TextPage : public GameDialog {
 protected:
    TextPage(Phrase<> title, Phrase<> body, float size = 18)
        : GameDialog(Entry::Appears), title_(title), body_(body), size_(size) {}

 private:
    void build() override {
        frame(title_());
        picture({660, 218}, "watermark.png");
        label({485, 300}, body_(), {.size = size_, .box = {524, 320}, .valign = VAlign::Top});
    }

    Phrase<> title_, body_;
    float size_;
};
