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
    int sharpness = 1;             // pixels of each unit of the design
    bool is16Bit = false;          // two opaque RGB 565 pixels in each word, in place of one

    static Image decode(const std::string& bytes);
    Size size() const { return {float(w / sharpness), float(h / sharpness)}; }  // in whole units

    /// As a texture holds it: a png premultiplied, and no sharper than wanted; a jpg in 16 bit.
    static Image decodeForDrawing(const std::string& bytes, int sharpest = 2);
    /// Whether all of the file is there, and that it is a picture: much faster than to decode it.
    static bool isWhole(const std::string& bytes);
    static constexpr size_t kHeader = 50;                 // bytes
    static Image headerOfPng(const std::string& header);  // without pixels; empty for anything else
    void premultiply();
    /// The picture as a png file's bytes.
    static std::string encode(int w, int h, const void* rgba);
};
