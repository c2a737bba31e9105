// Text in the scene: system fonts with outline, wrapping and alignment, and bitmap fonts.
#pragma once

#include <memory>

#include "engine/Node.h"

enum class Align : uint8_t { Left, Centre, Right };
enum class VAlign : uint8_t { Top, Centre, Bottom };

struct TextStyle {
    std::string font{};  // unknown names fall back to a font with Chinese glyphs
    float size = 20;
    Size box{};  // none: one line unless "\n", as large as the text
    Align align = Align::Centre;
    VAlign valign = VAlign::Centre;
    Color color{};
    float outline = 0;  // width, 0 = none
    Color outlineColor = kInk;
    bool wrap = true;
};

class Label : public Node {
 public:
    explicit Label(std::string text, TextStyle style = {});
    ~Label() override;
    const std::string& text() const { return text_; }
    void setText(std::string text);
    const TextStyle& style() const { return style_; }
    void setStyle(TextStyle style);
    void setFontSize(float size);
    void setBox(Size box);
    void setOutline(float width, Color color);
    void setColor(Color color) override;
    Size size() const override;  // right at once, before anything is drawn
    Description describe() const override;

 protected:
    void draw(DrawList& out) override;

 private:
    friend Size measureText(const std::string& text, const TextStyle& style);
    struct Layout;
    const Layout& layout() const;
    std::string text_;
    TextStyle style_;
    mutable std::shared_ptr<const Layout> layout_;
};

/// Text from "fonts/*.fnt".
class BitmapLabel : public Node {
 public:
    struct Font;
    /// Such a text where there is the font and it has every character, otherwise a label in this look. The
    /// game brings no such fonts; an update may.
    static Node* write(std::string text, const std::string& font, TextStyle look);
    static void forgetFonts();  // they were replaced
    BitmapLabel(std::string text, std::shared_ptr<const Font> font);
    Description describe() const override;

 protected:
    void draw(DrawList& out) override;

 private:
    std::shared_ptr<const Font> font_;
    std::string text_;
};

/// Width of a text without making a node.
Size measureText(const std::string& text, const TextStyle& style);
