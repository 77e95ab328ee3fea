#pragma once

#include "platform/base/Vector.h"

// A move, turn and scale in space: three columns for the axes and one for the origin.
struct Matrix {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    static Matrix TRS(Vector3 position, Vector3 degrees, Vector3 scale);

    constexpr bool operator==(const Matrix&) const = default;
    Vector3 Point(Vector3 p) const { return Direction(p) + origin; }
    Vector3 Direction(Vector3 d) const { return x * d.x + y * d.y + z * d.z; }
    Matrix operator*(const Matrix& inner) const {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.origin)};
    }
    Rect Bounds(const Rect& rect) const;  // the upright rectangle around where it comes to lie
    Vector3 Degrees() const;              // those that TRS takes; only of a matrix that does not scale

    // A matrix that flattens an axis has none; the identity then.
    Matrix Inverse() const;
};
