// A rock or a cactus, and its end.
#pragma once

#include "PLAnimationLayer.h"

class PLObstacleUI : public PLAnimationLayer {
public:
    static PLObstacleUI* create() { return createObject<PLObstacleUI>(); }
    static PLObstacleUI* getInstance(const std::string& file, const std::string& folder) { return readAs<PLObstacleUI>(file, folder); }
};
