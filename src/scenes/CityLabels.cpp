#include "scenes/CityLabels.h"

#include <algorithm>

namespace {

constexpr float kKeptSize = 0.8f;      // of what does not shrink
constexpr float kReadable = 0.62f;     // the smallest scale of a title
constexpr float kCore = 0.6f;          // how much of a picture nothing may cover
constexpr Vec2 kTitleFrom{5, -22};     // its lower left corner, from the city's place

}  // namespace

void arrangeCities(std::vector<CityLabel>& cities, float mapScale) {
    std::vector<Rect> taken;
    const auto isFree = [&](const Rect& box) {
        return std::ranges::none_of(taken, [&](const Rect& other) { return box.intersects(other); });
    };
    for (CityLabel& city : cities) {
        const Vec2 at{city.place.x * mapScale, -city.place.y * mapScale};
        // Large with its title, else as small as the map makes it; there a title is welcome, where it fits.
        for (const float scale : {city.keepsSize ? std::max(kKeptSize, mapScale) : mapScale, mapScale}) {
            const Size core = city.picture * (scale * kCore);
            const Rect picture{at.x - core.w / 2, at.y - core.h / 2, core.w, core.h};
            city.scale = scale;
            city.titleScale = std::max(scale, kReadable);
            const Vec2 corner = at + kTitleFrom * city.titleScale;
            const Rect title{corner.x, corner.y, city.title.w * city.titleScale, city.title.h * city.titleScale};
            const bool fits = isFree(title);
            if (!fits && mapScale < kKeptSize) city.titleScale = 0;
            if (scale > mapScale && !(fits && isFree(picture))) continue;
            taken.push_back(picture);
            if (fits) taken.push_back(title);
            break;
        }
    }
}
