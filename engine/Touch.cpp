#include "engine/Touch.h"

#include "engine/Director.h"

Point Touch::getWay() const {
    constexpr float HIGH = 640;
    const float height = Director::shared()->getWindowSize().height;
    return (location_ - start_) * (height > 0 ? HIGH / height : 1);
}
