/*
 * Tests points against a polygon by counting crossed edges, and rectangles by asking whether a
 * corner of either shape lies in the other. Without corners, each test says no.
 */
#include "PLPolygon.h"

#include "PLPoint.h"
#include "WTArray.h"

PLPolygon::PLPolygon(WTArray* corners) : corners_(corners) {}
PLPolygon::~PLPolygon() = default;

static Point corner(const WTArray* corners, std::size_t index) {
    return static_cast<const PLPoint*>(corners->getValueAtIndex(index))->getPoint();
}

// Every edge that a ray to the left crosses flips the answer.
bool PLPolygon::containsPoint(Point p) const {
    const std::size_t count = corners_ ? corners_->count() : 0;
    bool inside = false;
    // Starting j at the last corner adds the closing edge. With no corners j wraps around, but the
    // loop does not run.
    for (std::size_t i = 0, j = count - 1; i < count; j = i++) {
        const Point a = corner(corners_, i), b = corner(corners_, j);
        // One end of the height range is left out, so a shared corner is not counted twice and a
        // level edge never reaches the division.
        const bool spans = (p.y > a.y && p.y <= b.y) || (p.y > b.y && p.y <= a.y);
        // For the edge from (0, 0) to (10, 10) and the point (6, 5), the crossing is at x = 5,
        // left of the point, so it counts.
        if (spans && (p.x >= a.x || p.x >= b.x) && p.x > a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) inside = !inside;
    }
    return inside;
}

bool PLPolygon::containsPoint(const PLPoint* point) const { return point && containsPoint(point->getPoint()); }

bool PLPolygon::intersectsRectWithPoly(const Rect& rect) const {
    for (const Point p :
        {Point{rect.minX(), rect.minY()}, {rect.minX(), rect.maxY()}, {rect.maxX(), rect.maxY()}, {rect.maxX(), rect.minY()}})
        if (containsPoint(p)) return true;
    for (std::size_t i = 0; corners_ && i < corners_->count(); ++i)
        if (rect.contains(corner(corners_, i))) return true;
    return false;
}
