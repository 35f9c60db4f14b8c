#pragma once

#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
    float x = 0;
    float y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator*(Vec2 a, float by) { return {a.x * by, a.y * by}; }
    friend Vec2 operator*(float by, Vec2 a) { return a * by; }
    friend Vec2 operator/(Vec2 a, float by) { return {a.x / by, a.y / by}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    Vec2& operator-=(Vec2 other) { return *this = *this - other; }
    bool operator==(const Vec2&) const = default;
};

inline float Length(Vec2 vector) { return std::hypot(vector.x, vector.y); }
inline float Distance(Vec2 a, Vec2 b) { return Length(b - a); }
// Returns exactly `from` for 0 and exactly `to` for 1.
inline Vec2 Lerp(Vec2 from, Vec2 to, float fraction) {
    return {std::lerp(from.x, to.x, fraction), std::lerp(from.y, to.y, fraction)};
}

// The y axis points up, so `position` is the lower left corner.
struct Rect {
    Vec2 position;
    Vec2 size;

    float Right() const { return position.x + size.x; }
    float Top() const { return position.y + size.y; }
    Vec2 Center() const { return position + size * 0.5f; }
    bool Contains(Vec2 point) const {
        return point.x >= position.x && point.x < Right() && point.y >= position.y && point.y < Top();
    }
    bool operator==(const Rect&) const = default;
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Color&) const = default;
};
inline Color Lerp(Color from, Color to, float fraction) {
    return {std::lerp(from.r, to.r, fraction), std::lerp(from.g, to.g, fraction), std::lerp(from.b, to.b, fraction),
            std::lerp(from.a, to.a, fraction)};
}
inline Color WithAlpha(Color color, float alpha) { return {color.r, color.g, color.b, alpha}; }

// An affine transform: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Affine Place(Vec2 position, float degrees, Vec2 scale) {
        if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
        const float radians = degrees * 0.017453292519943295f;
        const float sine = std::sin(radians), cosine = std::cos(radians);
        return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, position.x, position.y};
    }
    Vec2 operator*(Vec2 point) const { return {a * point.x + c * point.y + tx, b * point.x + d * point.y + ty}; }
    Affine operator*(const Affine& inner) const {
        return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
                b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
    }
    // The scale factor. If it depends on the direction, the geometric mean.
    float Zoom() const { return std::sqrt(std::abs(a * d - b * c)); }
    bool IsFlat() const { return a * d - b * c == 0; }
    // A flat transform has no inverse. In that case, the result moves every point to the origin.
    Affine Inverse() const {
        const float area = a * d - b * c;
        if (area == 0) return {0, 0, 0, 0, 0, 0};
        return {d / area, -b / area, -c / area, a / area, (c * ty - d * tx) / area, (b * tx - a * ty) / area};
    }
    bool operator==(const Affine&) const = default;
};

}  // namespace engine
