#include "shell/ResolutionAdapter.h"

#include <algorithm>
#include <cmath>

Size ResolutionAdapter::GetResolution(Size screen, const PValue& known) {
    const PValue& entry = known[std::to_string(int(screen.w)) + "x" + std::to_string(int(screen.h))];
    if (const Vec2 size = entry.point(); size.x > 0 && size.y > 0) return {size.x, size.y};
    if (screen.w <= 0 || screen.h <= 0) return {1136, 640};

    // Flatter ones have bars at the sides, or dialogs would be too small to read.
    constexpr float kFlattest = 2.4f;
    const float ratio = std::min(screen.w / screen.h, kFlattest);
    const float wide = std::abs(ratio - 1.775f), middle = std::abs(ratio - 1.5f),
                square = std::abs(ratio - 1.25f);
    if (wide < middle && wide < square) {
        const float h = 1136 / ratio;
        return {1136, ratio < 1.7749999f ? std::min(h, 768.f) : h};
    }
    if (middle < square && middle < wide) {
        if (ratio < 1.4999f) return {960, std::min(960 * screen.h / screen.w, 768.f)};
        if (ratio > 1.501f) return {std::min(640 * ratio, 1136.f), 640};
        return {960, 640};
    }
    if (ratio > 1.25001f) return {std::min(768 * ratio, 1136.f), 768};
    if (ratio < 1.24999f) return {std::max(768 * ratio, 960.f), 768};
    return {1024, 768};
}

float ResolutionAdapter::dialogScale(Size design) {
    const float ratio = design.w / design.h;
    return ratio > 1.775f ? static_cast<float>(1 + 0.01 * ((ratio - 1.775f) / -0.019585f)) : 1;
}
