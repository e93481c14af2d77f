// A touch outline: the corners of a tree or an obstacle.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

class PLPoint;
class WTArray;

class PLPolygon : public WTObject {
public:
    explicit PLPolygon(WTArray* corners);             // of PLPoint
    ~PLPolygon() override;
    bool containsPoint(Point point) const;
    bool containsPoint(const PLPoint* point) const;
    bool intersectsRectWithPoly(const Rect& rect) const;

private:
    Ref<WTArray> corners_;
};
