// Whether a finger hits a visible pixel of a picture file. Pictures stay decoded for the next taps.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <cstdint>
#include <memory>
#include <string>

struct Image;

class NonTransparentTapChecker : public Object {
public:
    explicit NonTransparentTapChecker(const std::string& imagePath);
    ~NonTransparentTapChecker() override;
    // In the picture's space, y up. Any of the four bytes makes a pixel count.
    bool tapsOnNonTransparent(Point point) const;
    static bool isZeroPixel(const std::uint8_t* rgba) { return (rgba[0] | rgba[1] | rgba[2] | rgba[3]) == 0; }

private:
    std::shared_ptr<const Image> image_;
};
