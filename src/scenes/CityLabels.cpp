#include "scenes/CityLabels.h"

#include <algorithm>

namespace {

constexpr float kKeptSize = 0.8f;  // of what does not shrink
constexpr float kReadable = 0.7f;  // the smallest scale of a title
constexpr float kCore = 0.6f;      // how much of a picture no other picture may cover; titles spare all of it

/// Places that are taken, in columns wider than any of them: only neighbours need a look.
class Taken {
 public:
    bool isFree(const Rect& box) const {
        for (size_t column = at(box.x) - 1; column <= at(box.right()); ++column)
            if (column < columns_.size() &&
                std::ranges::any_of(
                    columns_[column], [&](const Rect& other) { return box.intersects(other); }))
                return false;
        return true;
    }
    void add(const Rect& box) {
        const size_t column = at(box.x);
        if (column >= columns_.size()) columns_.resize(column + 1);
        columns_[column].push_back(box);
    }

 private:
    static constexpr float kWidth = 400;
    static size_t at(float x) { return static_cast<size_t>(std::max(x / kWidth, 0.f)) + 1; }
    std::vector<std::vector<Rect>> columns_;
};

}  // namespace

void arrangeCities(std::vector<CityLabel>& cities, float mapScale) {
    Taken pictures, cores, titles;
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
            const bool fits = titles.isFree(title) && pictures.isFree(title);
            if (!fits && mapScale < kKeptSize) city.titleScale = 0;
            if (scale > mapScale && !(fits && cores.isFree(part(kCore)) && titles.isFree(part(1)))) continue;
            pictures.add(part(0.9f));
            cores.add(part(kCore));
            if (fits) titles.add(title);
            break;
        }
    }
}
