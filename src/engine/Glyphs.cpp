#include "engine/Glyphs.h"

#include <pango/pangocairo.h>

#include <algorithm>
#include <cmath>

#include "engine/Render.h"

namespace {

constexpr int kPageSide = 1024;
constexpr float kMostPages = 3;  // at one pixel a unit; each is held twice, here and on the surface

template <class T>
struct Unref {
    void operator()(T* object) const { g_object_unref(object); }
};
using PangoContextRef = std::unique_ptr<PangoContext, Unref<PangoContext>>;
using PangoLayoutRef = std::unique_ptr<PangoLayout, Unref<PangoLayout>>;

/// One context for all texts: grey edges, outlines unhinted so that widths scale exactly.
PangoContext* pangoContext() {
    static const PangoContextRef context = [] {
        PangoContextRef made(pango_font_map_create_context(pango_cairo_font_map_get_default()));
        cairo_font_options_t* options = cairo_font_options_create();
        cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
        cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
        cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
        pango_cairo_context_set_font_options(made.get(), options);
        cairo_font_options_destroy(options);
        // Of the characters that China, Japan and Korea write differently, the Chinese form.
        pango_context_set_language(made.get(), pango_language_from_string("zh-cn"));
        return made;
    }();
    return context.get();
}

PangoFontDescription* describeFont(const std::string& font, float pixels) {
    const bool serif = font == "serif";
    PangoFontDescription* d = pango_font_description_from_string(serif ? "Noto Serif CJK SC, serif"
                                                                       : "Noto Sans CJK SC, sans-serif");
    // The game's own face is a heavy one; texts stand on pictures, thin strokes would drown there.
    pango_font_description_set_weight(d, font.find("Heavy") != std::string::npos ? PANGO_WEIGHT_HEAVY
                                         : serif                                 ? PANGO_WEIGHT_SEMIBOLD
                                                                                 : PANGO_WEIGHT_MEDIUM);
    pango_font_description_set_absolute_size(d, double(pixels) * PANGO_SCALE);
    return d;
}

constexpr float kFar = 1e20f;

/// How far each pixel lies outside a shape given by its coverage: two passes of an exact distance
/// transform (lower envelopes of parabolas), first down the columns, then along the rows.
void distances(std::vector<float>& field, int w, int h) {
    const int longest = std::max(w, h);
    std::vector<float> from(longest), z(longest + 1);
    std::vector<int> v(longest);
    const auto line = [&](float* f, int stride, int n) {
        for (int i = 0; i < n; ++i) from[i] = f[i * stride];
        int k = 0;
        v[0] = 0;
        z[0] = -kFar;
        z[1] = kFar;
        for (int q = 1; q < n; ++q) {
            if (from[q] >= kFar) continue;
            float meet;
            do {
                const int r = v[k];
                meet = (from[q] - from[r] + float(q * q - r * r)) / float(2 * (q - r));
            } while (meet <= z[k] && --k >= 0);
            v[++k] = q;
            z[k] = meet;
            z[k + 1] = kFar;
        }
        k = 0;
        for (int q = 0; q < n; ++q) {
            while (z[k + 1] < float(q)) ++k;
            const float d = float(q - v[k]);
            f[q * stride] = d * d + from[v[k]];
        }
    };
    for (int x = 0; x < w; ++x) line(&field[x], w, h);
    for (int y = 0; y < h; ++y) line(&field[size_t(y) * w], 1, w);
}

std::vector<uint8_t> grown(const GlyphCache::Picture& ink, int by) {
    const int w = int(ink.pixels.w), h = int(ink.pixels.h);
    const uint8_t* mask = ink.page->rows() + size_t(ink.pixels.y) * kPageSide + size_t(ink.pixels.x);
    const int wide = w + 2 * by, high = h + 2 * by;
    std::vector<float> field(size_t(wide) * high, kFar);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            if (const uint8_t a = mask[size_t(y) * kPageSide + x]; a > 0) {
                // Counted from half a pixel inside the shape's edge, wherever that runs through this pixel.
                const float d = 1 - float(a) / 255;
                field[size_t(y + by) * wide + x + by] = d * d;
            }
    distances(field, wide, high);
    std::vector<uint8_t> out(field.size());
    for (size_t i = 0; i < field.size(); ++i)
        out[i] = uint8_t(std::clamp(float(by) + 1 - std::sqrt(field[i]), 0.f, 1.f) * 255);
    return out;
}

}  // namespace

/// A page fills from the top in rows of one height each.
struct GlyphCache::Page {
    Ref<Texture> texture = Texture::sheet(kPageSide, kPageSide);
    int x = 0, y = 0, rowHeight = 0;
    int dirtyFrom = kPageSide, dirtyTo = 0;
};

class GlyphCache::Face {
 public:
    Face(const std::string& font, float size, float scale)
        : size(size), layout(pango_layout_new(pangoContext())) {
        PangoFontDescription* d = describeFont(font, size * scale);
        pango_layout_set_font_description(layout.get(), d);
        pango_font_description_free(d);
        pango_layout_set_single_paragraph_mode(layout.get(), true);
    }
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    float size;
    PangoLayoutRef layout;
    std::unordered_map<std::string, Glyph, Hash, std::equal_to<>> glyphs;
};

namespace {
std::shared_ptr<GlyphCache>& inUse() {
    static auto* cache = new std::shared_ptr<GlyphCache>;
    return *cache;
}
}  // namespace

GlyphCache::GlyphCache(float scale) : scale_(scale) {
    float radius = 1;
    for (Picture& disc : discs_) {
        const int side = int(radius * 3);
        std::vector<uint8_t> alpha(size_t(side) * side);
        for (int i = 0; i < side * side; ++i) {
            const float dx = float(i % side) + 0.5f - radius * 1.5f,
                        dy = float(i / side) + 0.5f - radius * 1.5f;
            alpha[i] = uint8_t(std::clamp(radius + 0.5f - std::hypot(dx, dy), 0.f, 1.f) * 255);
        }
        disc = place(side, side, alpha.data());
        radius *= 2;
    }
}

const GlyphCache::Picture& GlyphCache::disc(float radiusInPixels) const {
    const Picture* disc = discs_;
    for (float radius = 1; radius < radiusInPixels * 0.75f && disc != &discs_[5]; radius *= 2) ++disc;
    return *disc;
}

GlyphCache::~GlyphCache() = default;

const std::shared_ptr<GlyphCache>& GlyphCache::current() {
    if (!inUse()) inUse() = std::make_shared<GlyphCache>(render::pixelsPerUnit());
    return inUse();
}

void GlyphCache::startFrame() {
    const float scale = render::pixelsPerUnit();
    if (current()->scale_ != scale ||
        float(current()->pages_.size()) > kMostPages * std::max(1.f, scale * scale))
        inUse() = std::make_shared<GlyphCache>(scale);
}

void GlyphCache::upload() {
    for (Page& page : current()->pages_) {
        if (page.dirtyFrom >= page.dirtyTo) continue;
        page.texture->update(page.dirtyFrom, page.dirtyTo - page.dirtyFrom);
        page.dirtyFrom = kPageSide;
        page.dirtyTo = 0;
    }
}

GlyphCache::Picture GlyphCache::place(int w, int h, const uint8_t* alpha) {
    if (w <= 0 || h <= 0) return {};
    w = std::min(w, kPageSide - 1);  // a character this large is no character; its edge goes
    h = std::min(h, kPageSide - 1);
    const auto fits = [&](Page& page) {
        if (page.x + w + 1 > kPageSide) {
            page.y += page.rowHeight;
            page.x = page.rowHeight = 0;
        }
        return page.y + h + 1 <= kPageSide;
    };
    if (pages_.empty() || !fits(pages_.back())) pages_.emplace_back();
    Page& page = pages_.back();
    const int x = page.x, y = page.y;
    for (int row = 0; row < h; ++row)
        std::copy_n(alpha + size_t(row) * w, w, page.texture->rows() + size_t(y + row) * kPageSide + x);
    page.x += w + 1;
    page.rowHeight = std::max(page.rowHeight, h + 1);
    page.dirtyFrom = std::min(page.dirtyFrom, y);
    page.dirtyTo = std::max(page.dirtyTo, y + h);
    return {page.texture, {float(x), float(y), float(w), float(h)}, {}};
}

GlyphCache::Face& GlyphCache::face(const std::string& font, float size) {
    auto& face = faces_[font + '/' + std::to_string(size)];
    if (!face) face = std::make_unique<Face>(font, std::clamp(size, 1.f, 400.f), scale_);
    return *face;
}

GlyphCache::Glyph& GlyphCache::glyph(Face& face, std::string_view character) {
    if (const auto known = face.glyphs.find(character); known != face.glyphs.end()) return known->second;
    const auto made = face.glyphs.try_emplace(std::string(character)).first;
    Glyph& glyph = made->second;
    glyph.face = &face;
    glyph.character = made->first;
    // Ideographs and Hangul are as wide as they are high: no need to ask the font before they are drawn.
    if (character.size() == 3 && character >= "\u4e00" && character <= "\ud7a3") {
        glyph.advance = face.size;
        return glyph;
    }
    pango_layout_set_text(face.layout.get(), character.data(), int(character.size()));
    PangoRectangle logical;
    pango_layout_get_extents(face.layout.get(), nullptr, &logical);
    glyph.advance = float(logical.width) / PANGO_SCALE / scale_;
    return glyph;
}

const GlyphCache::Picture& GlyphCache::drawInk(Glyph& glyph) {
    glyph.drawn = true;
    PangoLayout* layout = glyph.face->layout.get();
    pango_layout_set_text(layout, glyph.character.data(), int(glyph.character.size()));
    PangoRectangle ink;
    pango_layout_get_extents(layout, &ink, nullptr);
    if (ink.width <= 0 || ink.height <= 0) return glyph.ink;

    const int baseline = pango_layout_get_baseline(layout);
    const int left = PANGO_PIXELS_FLOOR(ink.x), right = PANGO_PIXELS_CEIL(ink.x + ink.width);
    const int top = PANGO_PIXELS_FLOOR(ink.y - baseline),
              bottom = PANGO_PIXELS_CEIL(ink.y + ink.height - baseline);
    const int w = std::min(right - left, kPageSide - 1), h = std::min(bottom - top, kPageSide - 1);
    struct Pixel {  // in the order of a little-endian machine, its colours already times its alpha
        uint8_t b, g, r, a;
    };
    std::vector<Pixel> pixels(size_t(w) * h);
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<uint8_t*>(pixels.data()), CAIRO_FORMAT_ARGB32, w, h, w * int(sizeof(Pixel)));
    cairo_t* cairo = cairo_create(surface);
    cairo_move_to(cairo, -left, -top - double(baseline) / PANGO_SCALE);
    pango_cairo_show_layout(cairo, layout);
    cairo_destroy(cairo);
    cairo_surface_destroy(surface);

    // Letters are black. Of the pictures in a colour font, such as faces, the dark parts draw the shape.
    std::vector<uint8_t> mask(pixels.size());
    std::ranges::transform(pixels, mask.begin(),
                           [](Pixel p) { return uint8_t(p.a - (p.r + p.g + p.b) * 4 / 15); });
    glyph.ink = place(w, h, mask.data());
    glyph.ink.offset = {float(left), float(-bottom)};
    return glyph.ink;
}

GlyphCache::Picture GlyphCache::outline(Glyph& glyph, float width) {
    if (!ink(glyph).page) return {};
    const int by = std::clamp(int(std::lround(width * scale_)), 1, 64);
    for (const auto& [known, picture] : glyph.outlines)
        if (known == by) return picture;
    const int w = int(glyph.ink.pixels.w), h = int(glyph.ink.pixels.h);
    Picture picture = place(w + 2 * by, h + 2 * by, grown(glyph.ink, by).data());
    picture.offset = glyph.ink.offset - Vec2{float(by), float(by)};
    return glyph.outlines.emplace_back(by, picture).second;
}
