// An information sheet that stands beside a touched cell or button until the next touch anywhere.
#pragma once

#include "widgets/MyLabelTTF.h"

class ICellRenderer;

class Popup : public Sprite {
 public:
    explicit Popup(const std::string& background);
    /// Beside a cell of a list, on the side that has room. Fill it first.
    void showBeside(const ICellRenderer* cell);
    void showAt(Vec2 middle);
    /// Replaces the text lines on the sheet.
    struct Line {
        Vec2 at;
        Size box;
        std::string text;
        float size = 20;
        VAlign valign = VAlign::Centre;
    };
    void write(const std::vector<Line>& lines);

    bool touchBegan(const Touch& touch) override;
    bool covers(Vec2 at) const override { return contains(at); }
};
