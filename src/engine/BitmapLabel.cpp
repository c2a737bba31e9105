/*
 * Draws text with the pictures of a bitmap font, or hands it to an ordinary Label when the font
 * can't be used or lacks a character. Font::find() reads a font file once and keeps the result,
 * even a failure. Font::walk() is the one place that lays out text: the constructor uses it to
 * measure and draw() to place the quads, so the two can't disagree.
 */
#include <algorithm>
#include <iomanip>
#include <map>
#include <sstream>

#include "base/Log.h"
#include "engine/Characters.h"
#include "engine/DrawList.h"
#include "engine/Files.h"
#include "engine/Label.h"
#include "engine/Texture.h"

struct BitmapLabel::Font {
    struct Glyph {
        Rect pixels;
        Vec2 offset;  // from the pen and the line's top, downwards
        float advance = 0;
        // A plain pointer; the font's `pages` hold the reference, so it is good for as long as the
        // font lives.
        Texture* page = nullptr;
    };
    float lineHeight = 0;
    std::map<int, Ref<Texture>> pages;
    std::map<char32_t, Glyph> glyphs;

    static std::map<std::string, std::shared_ptr<const Font>>& known() {
        static auto* fonts = new std::map<std::string, std::shared_ptr<const Font>>;
        return *fonts;
    }
    static std::shared_ptr<const Font> find(const std::string& file);
    bool read(const std::string& file);
    bool covers(std::string_view text) const {
        for (Character c; nextCharacter(text, c);)
            if (c.code != '\n' && !glyphs.contains(c.code)) return false;
        return true;
    }

    /// Calls `put` with each character's glyph and pen; the text's size is the answer.
    template <class F>
    Size walk(std::string_view text, F put) const {
        // Empty text is one line high and has no width. Each line break adds a line, also at the
        // very end.
        Size size{0, lineHeight};
        Vec2 pen;
        for (Character c; nextCharacter(text, c);) {
            if (c.code == '\n') {
                // The old height is the top of the new line: with lines of 20, the second begins
                // at 20 and the size grows to 40.
                pen = {0, size.h};
                size.h += lineHeight;
                continue;
            }
            // Throws for a character without a glyph, so covers() must have accepted the text
            // first.
            const Glyph& glyph = glyphs.at(c.code);
            put(glyph, pen);
            pen.x += glyph.advance;
            size.w = std::max(size.w, pen.x);
        }
        return size;
    }
};

/// Lines of a kind and key=value pairs: common, page, char.
bool BitmapLabel::Font::read(const std::string& file) {
    std::istringstream lines(files::read(file));
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string kind;
        words >> kind;
        std::map<std::string, std::string> values;
        // The key is all up to '='; a quoted value may contain spaces. "char id=65 x=2" gives the
        // kind "char" and the values 65 and 2. Keys that a line lacks read as 0.
        for (std::string key; std::getline(words >> std::ws, key, '=');)
            words.peek() == '"' ? words >> std::quoted(values[key]) : words >> values[key];
        const auto number = [&](const char* key) { return std::strtof(values[key].c_str(), nullptr); };
        if (kind == "common") {
            lineHeight = number("lineHeight");
        } else if (kind == "page") {
            // Page files are named relative to the font: "ui/a.fnt" gives "ui/". Without a slash,
            // npos + 1 is 0 and the folder stays empty.
            pages[int(number("id"))] = textures::load(file.substr(0, file.rfind('/') + 1) + values["file"]);
        } else if (kind == "char") {
            // The page is looked up right here, so page lines have to come before the char lines
            // that use them.
            glyphs[char32_t(number("id"))] = {{number("x"), number("y"), number("width"), number("height")},
                                              {number("xoffset"), number("yoffset")},
                                              number("xadvance"),
                                              pages[int(number("page"))]};
        }
    }
    return lineHeight > 0 && !glyphs.empty() && glyphs.begin()->second.page;
}

std::shared_ptr<const BitmapLabel::Font> BitmapLabel::Font::find(const std::string& file) {
    const auto [it, isNew] = known().try_emplace(file);
    if (isNew) {
        const auto font = std::make_shared<Font>();
        // On failure the entry stays null, so later calls fall back without reading or logging
        // again. A file that doesn't exist isn't logged at all.
        if (font->read(file)) it->second = font;
        else if (files::exists(file)) log("font \"" + file + "\": broken; a system font stands in");
    }
    return it->second;
}

// Labels share ownership of their font, so existing ones keep the old one while new ones read the
// file again.
void BitmapLabel::forgetFonts() { Font::known().clear(); }

Node* BitmapLabel::write(std::string text, const std::string& font, TextStyle look) {
    const auto pictures = Font::find(font);
    // One uncovered character sends the whole text to the system font; the two aren't mixed.
    if (pictures && pictures->covers(text)) return make<BitmapLabel>(std::move(text), pictures);
    return make<Label>(std::move(text), std::move(look));
}

BitmapLabel::BitmapLabel(std::string text, std::shared_ptr<const Font> font)
    : font_(std::move(font)), text_(std::move(text)) {
    setAnchor({0.5f, 0.5f});
    setSize(font_->walk(text_, [](auto&, Vec2) {}));
}

Node::Description BitmapLabel::describe() const { return {.kind = "label", .text = text_}; }

void BitmapLabel::draw(DrawList& out) {
    const float top = size().h;
    font_->walk(text_, [&](const Font::Glyph& glyph, Vec2 pen) {
        const Rect& pixels = glyph.pixels;
        out.quad(glyph.page, pixels,
                 {pen.x + glyph.offset.x, top - pen.y - glyph.offset.y - pixels.h, pixels.w, pixels.h},
                 color());
    });
}
