// Reads png and jpg pictures from memory. Safe on any thread.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Image {
    int w = 0, h = 0;
    std::vector<uint32_t> pixels;  // straight RGBA, top row first
    std::string error;             // why there is no picture

    static Image decode(const std::string& bytes);
    /// The picture as a png file's bytes.
    static std::string encode(int w, int h, const void* rgba);
};
