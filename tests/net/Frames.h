// Frames as hexadecimal text, and a peer that talks plain bytes.
#pragma once

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <string>

#include "net/Codec.h"
#include "net/Messages.h"

template <class M>
std::string frameOf(const M& message) {
    WireWriter out;
    writeFrame(out, message);
    return std::string(out.bytes());
}

inline std::string hex(std::string_view bytes) {
    std::string text;
    char two[4];
    for (unsigned char c : bytes) {
        std::snprintf(two, sizeof two, "%02x ", c);
        text += two;
    }
    if (!text.empty()) text.pop_back();
    return text;
}

/// True for a second: how long random input is tried. FUZZ_SECONDS=600 tries it long.
class FuzzTime {
 public:
    explicit operator bool() const { return std::chrono::steady_clock::now() < end_; }

 private:
    static int seconds() {
        const char* wanted = std::getenv("FUZZ_SECONDS");
        return wanted ? std::atoi(wanted) : 1;
    }
    std::chrono::steady_clock::time_point end_ =
        std::chrono::steady_clock::now() + std::chrono::seconds(seconds());
};

template <class M>
bool readFrame(std::string_view frame, M& message) {
    return readBody(WireReader(frame.substr(kFrameHeader)), message);
}
