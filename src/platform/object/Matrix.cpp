/*
 * Builds transforms from position, Euler angles and scale, and works back from them to inverse,
 * angles and enclosing rectangle. TRS and EulerAngles rely on the same order of turns, so they
 * have to change together.
 */
#include "platform/object/Matrix.h"

#include "platform/base/Angle.h"

namespace {

struct Angle {
    float sine = 0, cosine = 1;

    explicit Angle(float degrees) {
        if (degrees == 0) return;
        sine = std::sin(degrees / DegreesPerRadian);
        cosine = std::cos(degrees / DegreesPerRadian);
    }
};

}  // namespace

Matrix Matrix::TRS(Vector3 position, Vector3 degrees, Vector3 scale) {
    if (degrees == Vector3()) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};

    Angle z(degrees.z);
    Vector3 right{z.cosine, z.sine, 0}, up{-z.sine, z.cosine, 0}, forward{0, 0, 1};
    if (degrees.x != 0 || degrees.y != 0) {
        Angle x(degrees.x), y(degrees.y);
        auto rotate = [&](Vector3 v) -> Vector3 {
            v = {v.x, v.y * x.cosine - v.z * x.sine, v.y * x.sine + v.z * x.cosine};
            return {v.x * y.cosine + v.z * y.sine, v.y, v.z * y.cosine - v.x * y.sine};
        };
        right = rotate(right);
        up = rotate(up);
        forward = rotate(forward);
    }
    return {right * scale.x, up * scale.y, forward * scale.z, position};
}

Matrix Matrix::Inverse() const {
    Vector3 a = Cross(y, z), b = Cross(z, x), c = Cross(x, y);
    float determinant = Dot(x, a);
    // A determinant so small that its reciprocal overflows counts as flat too, or infinities would
    // get into the rows.
    if (determinant == 0 || !std::isfinite(1 / determinant)) return {};

    // The rows of the inverse are a, b and c.
    a = a / determinant, b = b / determinant, c = c / determinant;
    Matrix inverse{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
    // Needs the finished inverse axes, so it comes last: a scale of 2 with origin 6 gives -3.
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

Vector3 Matrix::EulerAngles() const {
    // The same order as in TRS: about z, then x, then y.
    float sineX = -z.y;
    // The y angle is set to 0 here and z takes the whole turn.
    if (std::abs(sineX) > 0.99999f)  // gimbal lock: looking straight up or down, z and y turn about one axis
        return {std::copysign(90.0f, sineX), 0, std::atan2(-y.x, x.x) * DegreesPerRadian};
    return Vector3(std::asin(sineX), std::atan2(z.x, z.z), std::atan2(x.y, y.y)) * DegreesPerRadian;
}

Rect Matrix::Bounds(const Rect& rect) const {
    Vector3 center = Point(rect.Center());
    // Absolute values add up the reach of both axes whatever their signs: a 4 by 2 rectangle
    // turned by 90 degrees gets halfWidth (0 * 4 + 1 * 2) / 2 = 1 and halfHeight 2.
    float halfWidth = (std::abs(x.x) * rect.width + std::abs(y.x) * rect.height) / 2;
    float halfHeight = (std::abs(x.y) * rect.width + std::abs(y.y) * rect.height) / 2;
    return {center.x - halfWidth, center.y - halfHeight, halfWidth * 2, halfHeight * 2};
}
