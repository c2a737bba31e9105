// Characters drawn once into shared textures, each with its outlines; labels only place them.
// What one "character" is follows the script: a letter with its accents is one picture.
#pragma once

#include <list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/Texture.h"

class GlyphCache {
 public:
    /// A picture in one of the pages. `offset`: its lower-left corner from the pen, in device pixels.
    struct Picture {
        Texture* page = nullptr;
        Rect pixels;
        Vec2 offset;
    };
    class Face;
    struct Glyph {
        Face* face = nullptr;
        std::string_view character;
        float advance = 0;  // in design units
        bool drawn = false;
        Picture ink;
        std::vector<std::pair<int, Picture>> outlines;  // by width in device pixels
    };

    /// The cache in use: a new one after the window's scale has changed or the pages ran full. Its
    /// glyphs go with it.
    static const std::shared_ptr<GlyphCache>& current();
    static void startFrame();  // the only moment at which the cache is replaced
    static void upload();      // what was drawn into the pages since

    explicit GlyphCache(float scale);
    ~GlyphCache();
    Face& face(const std::string& font, float size);
    Glyph& glyph(Face& face, std::string_view character);  // measured, not drawn yet
    const Picture& ink(Glyph& glyph) { return glyph.drawn ? glyph.ink : drawInk(glyph); }
    Picture outline(Glyph& glyph, float width);
    float scale() const { return scale_; }

    /// White discs for shapes, which so leave together with the texts. The picture reaches half a radius
    /// beyond the disc; the one that fits a radius on screen has an edge one pixel soft.
    const Picture& disc(float radiusInPixels) const;

 private:
    struct Page;
    const Picture& drawInk(Glyph& glyph);
    Picture place(int w, int h, const uint8_t* alpha);
    float scale_;
    std::list<Page> pages_;
    std::unordered_map<std::string, std::unique_ptr<Face>> faces_;
    Picture discs_[6];  // of radius 1, 2, 4, ... pixels
};
