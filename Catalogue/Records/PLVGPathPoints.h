// A point of the path that animals walk in their habitat.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class PLVGPathPoints : public WTObject {
public:
    explicit PLVGPathPoints(std::string_view entry) : x_(VGUtil::getIntField(entry)), y_(VGUtil::getIntField(entry)) {}
    PLVGPathPoints(int x, int y) : x_(x), y_(y) {}
    int getX() const { return x_; }
    int getY() const { return y_; }

private:
    int x_, y_;
};
