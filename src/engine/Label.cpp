#include "engine/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/Characters.h"
#include "engine/DrawList.h"
#include "engine/Glyphs.h"

namespace {

// Shares of the font size, the same for every font, so that a layout does not hang on what is installed:
// Chinese characters fill the middle of their line.
constexpr float kLine = 1.25f, kBaseline = 0.245f;

struct Line {
    size_t end = 0;  // first cell of the next line
    float width = 0;
};

}  // namespace

struct Label::Layout {
    struct Cell {
        GlyphCache::Glyph* glyph;
        Vec2 pen;
    };
    std::weak_ptr<GlyphCache> cache;  // of the glyphs; a hidden label must not keep an old one alive
    std::vector<Cell> cells;
    Size size, ink;  // as the node reports it; what the lines take

    Layout(const std::string& text, const TextStyle& style);

 private:
    std::vector<Line> breakLines(std::string_view text, const TextStyle& style);
    void align(const std::vector<Line>& lines, const TextStyle& style);
};

Label::Layout::Layout(const std::string& text, const TextStyle& style) : cache(GlyphCache::current()) {
    cells.reserve(std::min<size_t>(text.size(), 64));
    const auto lines = breakLines(text, style);
    for (const Line& line : lines) ink.w = std::max(ink.w, line.width);
    ink.h = float(lines.size()) * style.size * kLine;
    size = {style.box.w > 0 ? style.box.w : ink.w, style.box.h > 0 ? style.box.h : ink.h};
    align(lines, style);
}

/// Places the cells along their lines, from x 0 on.
std::vector<Line> Label::Layout::breakLines(std::string_view text, const TextStyle& style) {
    GlyphCache& glyphs = *GlyphCache::current();
    auto& face = glyphs.face(style.font, style.size);
    const float limit = style.box.w > 0 ? style.box.w + 0.01f : HUGE_VALF;
    std::vector<Line> lines;
    float x = 0, width = 0;           // of the running line, with and without spaces at its end
    size_t begin = 0, breakable = 0;  // first cell of the line; of what may move to the next
    float widthThere = 0;             // of the line if it breaks there
    char32_t before = 0;
    const auto endLine = [&](size_t end, float lineWidth) {
        lines.push_back({end, lineWidth});
        const float shift = end < cells.size() ? cells[end].pen.x : x;
        for (size_t i = end; i < cells.size(); ++i) cells[i].pen.x -= shift;
        x -= shift;
        width = std::max(0.f, width - shift);
        begin = breakable = end;
    };
    for (Character c; nextCharacter(text, c);) {
        if (c.code == '\n') {
            endLine(cells.size(), width);
            before = 0;
            continue;
        }
        auto& glyph = glyphs.glyph(face, c.bytes);
        if (before == ' ' || (style.wrap && before && mayBreakBetween(before, c.code))) {
            breakable = cells.size();
            widthThere = width;
        }
        if (c.code != ' ' && x + glyph.advance > limit && cells.size() > begin) {
            if (breakable > begin) endLine(breakable, widthThere);
            // A word wider than the whole line breaks anywhere.
            if (style.wrap && x + glyph.advance > limit && cells.size() > begin) endLine(cells.size(), width);
        }
        cells.push_back({&glyph, {x, 0}});
        x += glyph.advance;
        if (c.code != ' ' || limit == HUGE_VALF) width = x;
        before = c.code;
    }
    lines.push_back({cells.size(), width});
    return lines;
}

void Label::Layout::align(const std::vector<Line>& lines, const TextStyle& style) {
    const auto share = [](auto align) { return float(align) / 2; };
    const float scale = GlyphCache::current()->scale(), height = style.size * kLine;
    float y = size.h - (size.h - ink.h) * share(style.valign) - height + style.size * kBaseline;
    size_t i = 0;
    for (const Line& line : lines) {
        const float left = (size.w - line.width) * share(style.align);
        // On whole device pixels, or the characters blur.
        for (; i < line.end; ++i)
            cells[i].pen = {std::round((cells[i].pen.x + left) * scale) / scale,
                            std::round(y * scale) / scale};
        y -= height;
    }
}

Label::Label(std::string text, TextStyle style) : text_(std::move(text)), style_(std::move(style)) {
    setAnchor({0.5f, 0.5f});
    Node::setColor(style_.color);
}

Label::~Label() = default;

const Label::Layout& Label::layout() const {
    if (!layout_ || layout_->cache.lock() != GlyphCache::current())
        layout_ = std::make_shared<Layout>(text_, style_);
    return *layout_;
}

Size Label::size() const { return layout().size; }

void Label::setText(std::string text) {
    if (text == text_) return;
    text_ = std::move(text);
    layout_.reset();
    touchUp();
}

void Label::setStyle(TextStyle style) {
    style_ = std::move(style);
    layout_.reset();
    Node::setColor(style_.color);
}

void Label::setFontSize(float size) {
    style_.size = size;
    layout_.reset();
    touchUp();
}

void Label::setBox(Size box) {
    style_.box = box;
    layout_.reset();
    touchUp();
}

void Label::setOutline(float width, Color color) {
    style_.outline = width;
    style_.outlineColor = color;
    touchUp();
}

void Label::setColor(Color color) {
    style_.color = color;
    Node::setColor(color);
}

Node::Description Label::describe() const { return {.kind = "label", .text = text_}; }

void Label::draw(DrawList& out) {
    const Layout& layout = this->layout();
    GlyphCache& cache = *GlyphCache::current();
    const float scale = cache.scale(), unit = 1 / scale, margin = style_.size + style_.outline;
    const float beyondX = std::max(0.f, layout.ink.w - layout.size.w) + margin;
    const float beyondY = std::max(0.f, layout.ink.h - layout.size.h) + margin;
    if (!out.sees({-beyondX, -beyondY, layout.size.w + 2 * beyondX, layout.size.h + 2 * beyondY})) return;

    // An upright text of natural size stands on whole device pixels.
    Vec2 origin;
    if (const Transform& t = out.world(); t.a == 1 && t.d == 1 && t.b == 0 && t.c == 0)
        origin = {std::round(t.tx * scale) / scale - t.tx, std::round(t.ty * scale) / scale - t.ty};
    const auto put = [&](const GlyphCache::Picture& picture, Vec2 pen, Color color) {
        if (!picture.page) return;
        const Vec2 at = origin + pen + picture.offset * unit;
        out.quad(picture.page, picture.pixels, {at.x, at.y, picture.pixels.w * unit, picture.pixels.h * unit},
                 color);
    };
    const bool outlined = style_.outline > 0;
    for (int pass = outlined ? 0 : 1; pass < 2; ++pass)
        for (const auto& [glyph, pen] : layout.cells) {
            // What lies outside the screen is not worth its first drawing.
            if (!glyph->drawn && !out.sees({pen.x - margin, pen.y - margin, 3 * margin, 3 * margin}))
                continue;
            if (pass == 0) put(cache.outline(*glyph, style_.outline), pen, style_.outlineColor);
            else put(cache.ink(*glyph), pen, color());
        }
}

Size measureText(const std::string& text, const TextStyle& style) { return Label::Layout(text, style).size; }
