#include "engine/Touch.h"

#include "engine/Director.h"

#include <cmath>

Point Touch::getWay() const { return getWay(start_, location_); }

Point Touch::getWay(Point from, Point to) {
    constexpr float HIGH = 640;
    const float height = Director::shared()->getWindowSize().height;
    return (to - from) * (height > 0 ? HIGH / height : 1);
}

bool Touch::isTap() const {
    constexpr float NEAR = 31;   // whole points count
    const Point way = getWay();
    return !hasty_ && std::abs(way.x) < NEAR && std::abs(way.y) < NEAR;
}
