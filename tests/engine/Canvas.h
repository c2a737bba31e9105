// A window that nobody sees, and the colours on it.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/Files.h"
#include "engine/Image.h"
#include "engine/Label.h"
#include "engine/Render.h"
#include "engine/Sprite.h"
#include "tests/engine/Stage.h"

inline constexpr Color kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255}, kBlue{0, 0, 255, 255};

inline void PrintTo(Color c, std::ostream* out) {
    *out << int(c.r) << ',' << int(c.g) << ',' << int(c.b) << ',' << int(c.a);
}

/// Colour columns of equal width from left to right, `w` × `h` in all.
inline Image columns(std::vector<Color> colors, int w, int h) {
    Image image;
    image.w = w;
    image.h = h;
    for (int i = 0; i < w * h; ++i) {
        const Color c = colors[size_t(i % w) * colors.size() / size_t(w)];
        image.pixels.push_back(uint32_t(c.r) | uint32_t(c.g) << 8 | uint32_t(c.b) << 16 |
                               uint32_t(c.a) << 24);
    }
    return image;
}
inline Texture* textureOf(const Image& image) {
    return Texture::fromPixels(image.w, image.h, image.pixels.data());
}
inline std::string pngOf(const Image& image) { return Image::encode(image.w, image.h, image.pixels.data()); }

class Canvas : public Stage {
 protected:
    static void SetUpTestSuite() {
        ASSERT_TRUE(director::openWindow({.title = "", .width = 960, .height = 640, .offscreen = true}));
    }
    static void TearDownTestSuite() { director::closeWindow(); }
    void SetUp() override {
        director::setDesignSize({960, 640});
        folder = std::filesystem::temp_directory_path() / ("draw" + std::to_string(::getpid()));
        std::filesystem::create_directories(folder / "ui");
        files::addSearchPath(folder.string());
    }
    void TearDown() override {
        Stage::TearDown();
        files::clearSearchPaths();
        std::filesystem::remove_all(folder);
    }

    void write(const std::string& name, const std::string& bytes) { std::ofstream(folder / name) << bytes; }
    template <class T>
    T* show(T* node, Vec2 at, Node* parent = director::scene()) {
        node->setPosition(at);
        parent->add(node);
        return node;
    }
    void shoot() {
        director::step(0);
        pixels = render::readPixels(w, h);
    }
    /// In window pixels from the lower-left corner: design units in a window of the design's size.
    Color at(float x, float y) const {
        const uint8_t* p = &pixels[(size_t(h - 1 - int(y)) * size_t(w) + size_t(x)) * 4];
        return {p[0], p[1], p[2], p[3]};
    }
    /// Around all pixels that are not black.
    Rect lit() const {
        int left = w, right = 0, low = h, high = 0;
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x)
                if (at(float(x), float(y)) != kBlack) {
                    left = std::min(left, x), right = std::max(right, x + 1);
                    low = std::min(low, y), high = std::max(high, y + 1);
                }
        return {float(left), float(low), float(right - left), float(high - low)};
    }

    std::filesystem::path folder;
    std::vector<uint8_t> pixels;
    int w = 0, h = 0;
};
