#include "scenes/ChinaMapBg.h"

#include <algorithm>
#include <ranges>

#include "engine/Files.h"
#include "foundation/Func.h"
#include "scenes/MapGeometry.h"

const TileGrid kFineTiles{68, 20, {400, 555}, "pic/map/w_", 4, 12};
const TileGrid kCoarseTiles{10, 4, {2720, 2775}, "pic/map/xoy_", 1, 4};

std::vector<int> TileGrid::touching(const Rect& area) const {
    const auto span = [](float from, float length, float tile, int count) {
        const int first = static_cast<int>(std::floor(from / tile)),
                  last = static_cast<int>(std::floor((from + length) / tile));
        return std::pair{std::max(first, 0), std::min(last, count - 1)};
    };
    const auto [left, right] = span(area.x - MapGeometry::kLand.x, area.w, tile.w, columns);
    const auto [top, bottom] = span(area.y - MapGeometry::kLand.y, area.h, tile.h, rows);
    std::vector<int> tiles;
    for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column) tiles.push_back(column + row * columns);
    return tiles;
}

Vec2 TileGrid::corner(int number) const {
    return MapGeometry::kOrigin +
           Vec2{tile.w * static_cast<float>(number % columns), tile.h * static_cast<float>(number / columns)};
}

std::string TileGrid::path(int number) const {
    const std::string digitsOnly = std::to_string(number);
    return file + (digits > 1 ? Func::Fmt0(number, digits) : digitsOnly) + ".jpg";
}

ChinaMapBg::ChinaMapBg() {
    setSize(MapGeometry::kPicture);
    addMat();
    add(coarse_.layer = make<Node>());
    add(fine_.layer = make<Node>());
}

/// The map lies on a sheet with a golden edge, on a dark table. These are frames around it: as whole sheets,
/// each would fill the screen once more in every frame.
void ChinaMapBg::addMat() {
    const struct {
        float wide;
        Color color;
    } kRims[] = {{6000, {13, 47, 99}}, {130, {201, 148, 62}}, {116, {255, 243, 210}}, {16, {120, 96, 70}}};
    const auto around = [](float wide) -> std::vector<Vec2> {
        const Rect& land = MapGeometry::kLand;
        return {{land.x - wide, -wide},
                {land.right() + wide, -wide},
                {land.right() + wide, land.h + wide},
                {land.x - wide, land.h + wide}};
    };
    auto* mat = make<Shapes>();
    add(mat);
    add(blank_ = make<Shapes>());
    constexpr float kUnderTiles = 5;  // no hairline between them and the frames
    for (const auto& [wide, color] : kRims)
        mat->polygon(around(wide), {0, 0, 0, 0}, wide + kUnderTiles, color);
    blank_->polygon(around(0), std::rbegin(kRims)->color);
}

void ChinaMapBg::show(const Rect& area, bool fine) {
    ++now_;
    showSet(fine_, fine ? fine_.grid.touching(area) : std::vector<int>{});
    showSet(coarse_, coarse_.grid.touching(area));
    hideCovered();
}

void ChinaMapBg::dropUnseen() {
    for (Set* set : {&coarse_, &fine_})
        std::erase_if(set->tiles, [this](const auto& entry) {
            const Tile& tile = entry.second;
            if (tile.lastSeen != now_ && tile.sprite) tile.sprite->removeFromParent();
            return tile.lastSeen != now_;
        });
}

bool ChinaMapBg::covers(const Set& set) const {
    auto wanted = set.tiles | std::views::values |
                  std::views::filter([this](const Tile& tile) { return tile.lastSeen == now_; });
    return !wanted.empty() && std::ranges::all_of(wanted, [](const Tile& tile) { return bool(tile.sprite); });
}

void ChinaMapBg::hideCovered() {
    coarse_.layer->setVisible(!covers(fine_));
    blank_->setVisible(!covers(fine_) && !covers(coarse_));
}

void ChinaMapBg::showSet(Set& set, const std::vector<int>& wanted) {
    for (const int number : wanted) {
        const auto [tile, isNew] = set.tiles.try_emplace(number);
        tile->second.lastSeen = now_;
        if (isNew) load(set, number);
    }
    std::vector<std::pair<unsigned, int>> unseen;
    for (const auto& [number, tile] : set.tiles) {
        const bool seen = tile.lastSeen == now_;
        if (tile.sprite) tile.sprite->setVisible(seen);
        if (!seen) unseen.push_back({tile.lastSeen, number});
    }
    std::ranges::sort(unseen);
    for (size_t i = 0; i + set.grid.kept < unseen.size(); ++i) {
        const auto gone = set.tiles.extract(unseen[i].second);
        if (gone.mapped().sprite) gone.mapped().sprite->removeFromParent();
    }
}

void ChinaMapBg::load(Set& set, int number) {
    const std::string file = set.grid.path(number);
    if (!files::exists(file)) return;  // the sea goes on without a picture
    textures::loadAsync(file, weakly(this, [this, &set, number, file](Texture* texture) {
                            const Ref<Texture> kept = texture;
                            textures::remove(file);  // the sprite alone keeps it
                            const auto tile = set.tiles.find(number);
                            if (!texture || tile == set.tiles.end() || tile->second.sprite) return;
                            auto* sprite = make<Sprite>(texture);
                            const Size size = texture->size();
                            sprite->setPlacedByCorner(true);
                            sprite->setAnchor({0, 0});
                            sprite->setScale(set.grid.tile.w / size.w, set.grid.tile.h / size.h);
                            const Vec2 corner = set.grid.corner(number);
                            sprite->setPosition(corner.x,
                                                MapGeometry::kPicture.h - corner.y - set.grid.tile.h);
                            set.layer->add(sprite);
                            tile->second.sprite = sprite;
                            sprite->setVisible(tile->second.lastSeen == now_);
                            hideCovered();
                        }));
}
