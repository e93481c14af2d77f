// Whether a finger hits a visible pixel of a picture file.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <string>

class Texture;

class NonTransparentTapChecker : public Object {
public:
    explicit NonTransparentTapChecker(const std::string& imagePath);
    ~NonTransparentTapChecker() override;
    // In the picture's space, y up.
    bool tapsOnNonTransparent(Point point) const;

private:
    Ref<Texture> texture_;
};
