#include "engine/Touch.h"

#include "engine/Director.h"

#include <cmath>

Point Touch::getWay() const {
    constexpr float HIGH = 640;
    const float height = Director::shared()->getWindowSize().height;
    return (location_ - start_) * (height > 0 ? HIGH / height : 1);
}

bool Touch::isTap() const {
    constexpr float NEAR = 31;   // whole points count
    const Point way = getWay();
    return std::abs(way.x) < NEAR && std::abs(way.y) < NEAR;
}
