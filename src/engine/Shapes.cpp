#include <algorithm>
#include <array>
#include <cmath>

#include "engine/DrawList.h"
#include "engine/Glyphs.h"
#include "engine/Sprite.h"

namespace {

constexpr float kReach = 1.5f;  // of a disc's picture, in radii

Vec2 unit(Vec2 v) {
    const float length = v.length();
    return length > 0 ? v * (1 / length) : Vec2{1, 0};
}

constexpr Vec2 left(Vec2 v) { return {-v.y, v.x}; }

/// The polygon's corners moved inwards, so that every side runs `by` inside its old place.
std::vector<Vec2> inset(const std::vector<Vec2>& points, float by) {
    const size_t n = points.size();
    float area = 0;
    for (size_t i = 0; i < n; ++i) {
        const Vec2 a = points[i], b = points[(i + 1) % n];
        area += a.x * b.y - b.x * a.y;
    }
    std::vector<Vec2> inner(n);
    for (size_t i = 0; i < n; ++i) {
        const Vec2 in = unit(points[i] - points[(i + n - 1) % n]),
                   out = unit(points[(i + 1) % n] - points[i]);
        const Vec2 middle = left(in) + left(out);
        const float square = middle.x * middle.x + middle.y * middle.y;
        inner[i] = points[i] + middle * ((area < 0 ? -by : by) * 2 / std::max(square, 0.1f));
    }
    return inner;
}

}  // namespace

void Shapes::add(Piece piece) {
    pieces_.push_back(piece);
    touchUp();
}

void Shapes::clear() {
    pieces_.clear();
    touchUp();
}

void Shapes::polygon(const std::vector<Vec2>& points, Color fill, float border, Color borderColor) {
    const size_t n = points.size();
    if (n < 3) return;
    // Two triangles of the fan in each quad.
    for (size_t i = 1; i + 1 < n; i += 2)
        add({{points[i], points[0], points[i + 1], points[std::min(i + 2, n - 1)]}, {}, 0, fill});
    if (border <= 0) return;
    const auto inner = inset(points, border);
    for (size_t i = 0; i < n; ++i) {
        const size_t next = (i + 1) % n;
        add({{points[i], points[next], inner[i], inner[next]}, {}, 0, borderColor});
    }
}

void Shapes::line(Vec2 from, Vec2 to, float radius, Color color) {
    if (from == to) return dot(from, radius, color);
    const Vec2 along = unit(to - from) * (radius * kReach), side = left(along);
    // Round end, shaft, round end: cuts across the same disc.
    const Vec2 at[] = {from - along, from, to, to + along};
    const float disc[] = {-kReach, 0, 0, kReach};
    for (int i = 0; i < 3; ++i)
        add({{at[i] - side, at[i + 1] - side, at[i] + side, at[i + 1] + side},
             {{disc[i], -kReach}, {disc[i + 1], -kReach}, {disc[i], kReach}, {disc[i + 1], kReach}},
             radius,
             color});
}

void Shapes::dot(Vec2 at, float radius, Color color) {
    Piece piece{
        {}, {{-kReach, -kReach}, {kReach, -kReach}, {-kReach, kReach}, {kReach, kReach}}, radius, color};
    for (int i = 0; i < 4; ++i) piece.at[i] = at + piece.disc[i] * radius;
    add(piece);
}

void Shapes::box(const Rect& at, float radius, Color color) {
    // Corners, sides and middle: cuts across the same disc.
    const float over = radius * (kReach - 1);
    const float xs[] = {at.x - over, at.x + radius, at.right() - radius, at.right() + over},
                ys[] = {at.y - over, at.y + radius, at.top() - radius, at.top() + over},
                disc[] = {-kReach, 0, 0, kReach};
    const auto corners = [](const float* x, const float* y) {
        return std::array{Vec2{x[0], y[0]}, Vec2{x[1], y[0]}, Vec2{x[0], y[1]}, Vec2{x[1], y[1]}};
    };
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j) {
            Piece piece{{}, {}, radius, color};
            std::ranges::copy(corners(xs + i, ys + j), piece.at);
            std::ranges::copy(corners(disc + i, disc + j), piece.disc);
            add(piece);
        }
}

void Shapes::circle(Vec2 at, float radius, float thickness, Color color) {
    const int sides = int(std::clamp(radius, 16.f, 96.f));
    const float half = thickness / 2, inner = std::max(0.f, radius - half * kReach),
                outer = radius + half * kReach;
    const auto spoke = [&](int i) {
        const float angle = float(i) * 2 * float(M_PI) / float(sides);
        return Vec2{std::cos(angle), std::sin(angle)};
    };
    for (int i = 0; i < sides; ++i) {
        const Vec2 a = spoke(i), b = spoke(i + 1);
        add({{at + a * inner, at + b * inner, at + a * outer, at + b * outer},
             {{0, -kReach}, {0, -kReach}, {0, kReach}, {0, kReach}},
             half,
             color});
    }
}

void Shapes::draw(DrawList& out) {
    const auto& cache = *GlyphCache::current();
    const Transform& t = out.world();
    const float scale = std::hypot(t.a, t.b) * cache.scale();
    for (const Piece& piece : pieces_) {
        const auto& disc = cache.disc(piece.radius * scale);
        const Vec2 middle = disc.pixels.centre();
        const float radius = disc.pixels.w / (2 * kReach);
        DrawList::Corners pixels;
        for (int i = 0; i < 4; ++i) pixels[i] = middle + piece.disc[i] * radius;
        out.quad(disc.page, pixels, piece.at, piece.color);
    }
}
