#pragma once

#include "platform/base/Vector.h"

// A transform in space: position, rotation and scale as three columns for the axes and one for the origin.
struct Matrix {
    Vector3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    // From translation, rotation (Euler angles) and scale.
    static Matrix TRS(Vector3 position, Vector3 degrees, Vector3 scale);

    constexpr bool operator==(const Matrix&) const = default;
    Vector3 Point(Vector3 p) const { return Direction(p) + origin; }
    Vector3 Direction(Vector3 d) const { return x * d.x + y * d.y + z * d.z; }
    Matrix operator*(const Matrix& inner) const {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.origin)};
    }
    Rect Bounds(const Rect& rect) const;  // the axis-aligned rectangle around where it comes to lie
    Vector3 EulerAngles() const;  // in degrees, as TRS takes them; only of a matrix that does not scale

    // The identity when there is none, as the matrix flattens an axis.
    Matrix Inverse() const;
};
