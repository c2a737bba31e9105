#include "widgets/KeepInBox.h"

#include "engine/Label.h"

void keepInBox(Label& label) {
    constexpr float kLeast = 12;
    TextStyle style = label.style();
    const float room = style.box.h;
    style.box.h = 0;
    const auto fits = [&] { return measureText(label.text(), style).h <= room; };
    while (style.size > kLeast && !fits()) --style.size;
    const std::string whole = label.text();
    const auto cuts = [&](size_t at) { return (whole[at] & 0xC0) == 0x80; };  // through a character
    for (size_t half = whole.size() / 2; half > 0 && !fits();) {
        half = half * 9 / 10;
        size_t end = half, begin = whole.size() - half;
        while (end > 0 && cuts(end)) --end;
        while (cuts(begin)) ++begin;
        label.setText(whole.substr(0, end) + "…" + whole.substr(begin));
    }
    label.setFontSize(style.size);
}
