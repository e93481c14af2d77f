// Points, sizes, rectangles, colours and the 2 x 3 transform, in design points with y up.
#pragma once

#include <cstdint>

struct Point {
    float x = 0, y = 0;
    Point operator+(Point o) const { return {x + o.x, y + o.y}; }
    Point operator-(Point o) const { return {x - o.x, y - o.y}; }
    Point operator*(float f) const { return {x * f, y * f}; }
    bool operator==(const Point&) const = default;
    float length() const;
    float distance(Point o) const { return (*this - o).length(); }
};

struct Size {
    float width = 0, height = 0;
    bool operator==(const Size&) const = default;
};

struct Rect {
    Point origin;
    Size size;
    Rect() = default;
    Rect(Point o, Size s) : origin(o), size(s) {}
    Rect(float x, float y, float width, float height) : origin{x, y}, size{width, height} {}
    float minX() const { return origin.x; }
    float maxX() const { return origin.x + size.width; }
    float minY() const { return origin.y; }
    float maxY() const { return origin.y + size.height; }
    // All edges count as inside, so an empty rectangle contains exactly its origin.
    bool contains(Point p) const { return p.x >= minX() && p.x <= maxX() && p.y >= minY() && p.y <= maxY(); }
    bool intersects(const Rect& o) const {
        return maxX() >= o.minX() && o.maxX() >= minX() && maxY() >= o.minY() && o.maxY() >= minY();
    }
    bool operator==(const Rect&) const = default;
};

struct Color3 {
    std::uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Color3&) const = default;
};

struct Color4 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    bool operator==(const Color4&) const = default;
};

inline constexpr Color3 WHITE{255, 255, 255};
inline constexpr Color3 BLACK{0, 0, 0};

// x' = a x + c y + tx, y' = b x + d y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The box around the transformed rectangle.
    Rect apply(const Rect& r) const;
    // First `inner`, then this.
    Transform operator*(const Transform& inner) const;
    // Of a transform that flattens everything: the identity.
    Transform inverse() const;
};
