// A good that leaves the storage: its picture with minus the count sinks a little over the map and is gone.
#pragma once

#include "engine/Sprite.h"

#include <string>

class PLUIDrop : public Sprite {
public:
    explicit PLUIDrop(const std::string& imagePath);
    ~PLUIDrop() override;
    void consumedItemsAnimation(int count, Point point);           // a point of the map layer
    void consumedAnimationCallback();
};
