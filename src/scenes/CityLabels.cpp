#include "scenes/CityLabels.h"

#include <algorithm>

namespace {

constexpr float kKeptSize = 0.8f;  // of what does not shrink
constexpr float kReadable = 0.7f;  // the smallest scale of a title
constexpr float kCore = 0.6f;      // how much of a picture no other picture may cover; titles spare all of it

}  // namespace

void arrangeCities(std::vector<CityLabel>& cities, float mapScale) {
    std::vector<Rect> pictures, cores, titles;
    const auto isFree = [](const Rect& box, const std::vector<Rect>& taken) {
        return std::ranges::none_of(taken, [&](const Rect& other) { return box.intersects(other); });
    };
    for (CityLabel& city : cities) {
        const Vec2 at{city.place.x * mapScale, -city.place.y * mapScale};
        // Large with its title, else as small as the map makes it; there a title is welcome, where it fits.
        for (const float scale : {city.keepsSize ? std::max(kKeptSize, mapScale) : mapScale, mapScale}) {
            const Vec2 middle = at + city.picture.centre() * scale;
            const auto part = [&](float share) {
                const Size size = city.picture.size() * (scale * share);
                return Rect{middle.x - size.w / 2, middle.y - size.h / 2, size.w, size.h};
            };
            city.scale = scale;
            city.titleScale = std::max(scale, kReadable);
            const Size line = city.title * city.titleScale;
            const Rect title{at.x - line.w / 2, at.y + city.picture.y * scale - line.h, line.w, line.h};
            const bool fits = isFree(title, titles) && isFree(title, pictures);
            if (!fits && mapScale < kKeptSize) city.titleScale = 0;
            if (scale > mapScale && !(fits && isFree(part(kCore), cores) && isFree(part(1), titles))) continue;
            pictures.push_back(part(0.9f));
            cores.push_back(part(kCore));
            if (fits) titles.push_back(title);
            break;
        }
    }
}
