// Small value types of the 2D layer: points, boxes, colours, transforms. Origin lower-left, y up.
#pragma once

#include <cmath>
#include <cstdint>

struct Vec2 {
    float x = 0, y = 0;
    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float length() const { return std::hypot(x, y); }
    float distance(Vec2 o) const { return (*this - o).length(); }
};

struct Size {
    float w = 0, h = 0;
    constexpr Size operator*(float f) const { return {w * f, h * f}; }
    constexpr bool operator==(const Size&) const = default;
};

struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    constexpr float right() const { return x + w; }
    constexpr float top() const { return y + h; }
    constexpr Vec2 centre() const { return {x + w / 2, y + h / 2}; }
    constexpr Size size() const { return {w, h}; }
    /// All four edges belong to the box.
    constexpr bool contains(Vec2 p) const { return p.x >= x && p.x <= right() && p.y >= y && p.y <= top(); }
    constexpr bool intersects(const Rect& o) const {
        return x <= o.right() && o.x <= right() && y <= o.top() && o.y <= top();
    }
    constexpr bool operator==(const Rect&) const = default;
};

struct Color {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr bool operator==(const Color&) const = default;
    constexpr Color withAlpha(uint8_t alpha) const { return {r, g, b, alpha}; }
};
inline constexpr Color kWhite{}, kBlack{0, 0, 0, 255}, kClear{0, 0, 0, 0};
inline constexpr Color kInk{20, 48, 92};  // of words on light ground, and the outline of all that is drawn

/// x' = a·x + c·y + tx, y' = b·x + d·y + ty
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    /// First `inner`, then this.
    constexpr Transform operator*(const Transform& inner) const {
        return {a * inner.a + c * inner.b,        b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,        b * inner.c + d * inner.d,
                a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    Rect around(Size box) const;  // the upright box around a transformed one
    Transform inverse() const;    // of a flat transform (scale 0): all zero
    constexpr bool operator==(const Transform&) const = default;
};
