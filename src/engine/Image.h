// Reads png and jpg pictures from memory. Safe on any thread.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Types.h"

struct Image {
    int w = 0, h = 0;
    std::vector<uint32_t> pixels;  // straight RGBA, top row first
    std::string error;             // why there is no picture
    bool is16Bit = false;          // two opaque RGB 565 pixels in each word, in place of one

    static Image decode(const std::string& bytes);
    /// As a texture holds it: a png premultiplied, a jpg in 16 bit. `room`: memory to use again.
    static Image decodeForDrawing(const std::string& bytes, std::vector<uint32_t> room = {});
    /// Whether all of the file is there, and that it is a picture: much faster than to decode it.
    static bool isWhole(const std::string& bytes);
    static Size pngSize(const std::string& bytes);  // empty for anything else
    void premultiply();
    /// The picture as a png file's bytes.
    static std::string encode(int w, int h, const void* rgba);
};
