/*
 * Small value types for positions and areas, with the arithmetic on them. Operators return new
 * values, and the compound ones build on the plain ones. Rectangles are kept as a corner and a
 * size, so their far edges are computed whenever they are compared or combined.
 */
#pragma once

#include <algorithm>
#include <cmath>

struct Vector2 {
    float x = 0, y = 0;

    constexpr bool operator==(const Vector2&) const = default;
    constexpr Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
    // Multiplies x with x and y with y; this is neither a dot nor a cross product.
    constexpr Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vector2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vector2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vector2 operator-() const { return {-x, -y}; }
    Vector2& operator+=(Vector2 o) { return *this = *this + o; }
    Vector2& operator-=(Vector2 o) { return *this = *this - o; }
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
    float x = 0, y = 0, z = 0;

    constexpr Vector3() = default;
    constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
    constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}
    // Explicit because it drops z, while the way from two to three dimensions loses nothing and
    // happens by itself.
    constexpr explicit operator Vector2() const { return {x, y}; }

    constexpr bool operator==(const Vector3&) const = default;
    constexpr Vector3 operator+(Vector3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vector3 operator-(Vector3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vector3 operator*(Vector3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vector3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vector3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vector3 operator-() const { return {-x, -y, -z}; }
    Vector3& operator+=(Vector3 o) { return *this = *this + o; }
    Vector3& operator-=(Vector3 o) { return *this = *this - o; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

// `t` is not limited to 0..1: from 10 to 20, a `t` of 1.5 gives 25.
constexpr Vector2 Lerp(Vector2 from, Vector2 to, float t) {
    return from + (to - from) * t;
}
constexpr Vector3 Lerp(Vector3 from, Vector3 to, float t) {
    return from + (to - from) * t;
}
constexpr float Dot(Vector3 a, Vector3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
// The order matters: x cross y gives (0, 0, 1), y cross x gives (0, 0, -1).
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;  // x and y are the lower left corner

    constexpr bool operator==(const Rect&) const = default;
    constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
    constexpr bool Contains(Vector2 p) const {
        // The left and lower edges belong to the rectangle, the right and upper ones do not, so a
        // point on the border of two neighbours lies in just one of them.
        return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height;
    }
    constexpr bool Intersects(const Rect& o) const {
        // Strict comparisons: rectangles that merely touch do not intersect.
        return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
    }
    // What lies in both; without width or height when they lie apart.
    constexpr Rect Intersection(const Rect& o) const {
        // For 0..10 and 20..30, left is 20 and the width would be 10 - 20 = -10, which the maximum
        // turns into 0.
        float left = std::max(x, o.x), bottom = std::max(y, o.y);
        return {left, bottom, std::max(0.0f, std::min(x + width, o.x + o.width) - left),
                std::max(0.0f, std::min(y + height, o.y + o.height) - bottom)};
    }
    // The bounding rectangle of both.
    constexpr Rect Union(const Rect& o) const {
        // A rectangle without size still counts with its corner: a default one stretches the
        // result to the origin.
        float left = std::min(x, o.x), bottom = std::min(y, o.y);
        return {left, bottom, std::max(x + width, o.x + o.width) - left,
                std::max(y + height, o.y + o.height) - bottom};
    }
};
