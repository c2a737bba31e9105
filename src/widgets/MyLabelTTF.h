// Every visible text: a label with the game's fonts, an outline and an optional box behind it.
#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// For reading, for headings and buttons, and the heaviest.
inline const std::string FN_HEITI = "Sans", FN_HAIBAO = "Sans Heavy", FN_HEITI2 = "SourceHanSansCN-Heavy.otf";

/// Words that stand out from kInk on light paper, and from white on dark ground or with an outline; and the
/// plate behind light words that stand on a picture.
inline constexpr Color kBrown{176, 84, 0}, kGreen{0, 130, 40}, kRed{200, 0, 0};
inline constexpr Color kGold{255, 226, 92}, kLightGreen{130, 240, 120}, kLightRed{255, 140, 120},
    kLightBlue{150, 232, 255}, kPink{240, 170, 255}, kPlate{11, 42, 86, 215};

class MyLabelTTF : public Label {
 public:
    static constexpr float kAside = 6;  // how much farther its background reaches to both sides

    /// Without a box one line, as wide as its text; with one, wrapped and aligned inside it.
    MyLabelTTF(std::string text, const std::string& font, float size, Size box = {},
               Align align = Align::Centre, VAlign valign = VAlign::Top);

    void SetString(std::string text);
    const std::string& GetString() const { return text(); }
    void SetFontSize(float size);
    void SetDimensions(Size box);
    void cancelLineBreak();
    void SetStoke(Color color, float width, uint8_t alpha = 255);   // below 1: 2 wide
    void SetStoke0(Color color, float width, uint8_t alpha = 255);  // below 1: nothing changes
    void SetFit(float width);                                       // smaller when it would be wider
    void SetBk(Color fill = kPlate, float borderWidth = 0, Color border = kPlate);
    /// No text from now on, whatever is set; its background stays.
    void Lock();

 private:
    void refit();
    void DrawBg();
    Shapes* background_ = nullptr;
    Color fill_, border_;
    float borderWidth_ = 0, fit_ = 0;
    bool locked_ = false;
};
