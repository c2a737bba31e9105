// Frames as hexadecimal text, and a peer that talks plain bytes.
#pragma once

#include <cstdio>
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

template <class M>
bool readFrame(std::string_view frame, M& message) {
    return readBody(WireReader(frame.substr(kFrameHeader)), message);
}
