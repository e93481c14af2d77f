// A point as an object: corners of touch outlines, steps of paths.
#pragma once

#include "PLTypes.h"
#include "VGUtil.h"
#include "WTObject.h"
#include "engine/Geometry.h"

// Wraps a float point so that it can sit in a WTArray, built from two numbers or from a list
// entry.
class PLPoint : public WTObject {
public:
    PLPoint(float x, float y) : point_{x, y} {}
    // x is taken off the entry first, y from what is left.
    explicit PLPoint(std::string_view entry) : point_{VGUtil::getFloatField(entry), 0} { point_.y = VGUtil::getFloatField(entry); }
    void setPoint(float x, float y) { point_ = {x, y}; }
    Point getPoint() const { return point_; }
    float getX() const { return point_.x; }
    float getY() const { return point_.y; }
    // The cast cuts towards zero: 2.9 becomes 2, -0.5 becomes 0.
    GridPoint getGridPoint() const { return {static_cast<int>(point_.x), static_cast<int>(point_.y)}; }

private:
    Point point_;
};
