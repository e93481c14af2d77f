/*
 * Computes lengths of points, and the boxes, products and inverses of transforms.
 */
#include "engine/Geometry.h"

#include <algorithm>
#include <cmath>

float Point::length() const { return std::hypot(x, y); }

Rect Transform::apply(const Rect& r) const {
    // All four corners are needed, since a turn can make any of them the outermost: a quarter turn
    // to the left takes (2, 1) to (-1, 2).
    const Point corners[] = {apply(Point{r.minX(), r.minY()}), apply(Point{r.maxX(), r.minY()}),
                             apply(Point{r.minX(), r.maxY()}), apply(Point{r.maxX(), r.maxY()})};
    Point low = corners[0], high = corners[0];
    for (const Point& p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low, Size{high.x - low.x, high.y - low.y}};
}

Transform Transform::operator*(const Transform& inner) const {
    // The inner offset goes through the outer transform: scaled by 2 and moved by 5, an offset of
    // 3 becomes 11.
    const Point moved = apply(Point{inner.tx, inner.ty});
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b, a * inner.c + c * inner.d, b * inner.c + d * inner.d, moved.x, moved.y};
}

Transform Transform::inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0 || !std::isfinite(determinant)) return {};
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
}
