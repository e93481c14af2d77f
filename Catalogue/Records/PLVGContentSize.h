// The size of a picture inside a habitat.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class PLVGContentSize : public WTObject {
public:
    explicit PLVGContentSize(std::string_view entry) : width_(VGUtil::getIntField(entry)), height_(VGUtil::getIntField(entry)) {}
    int getWidth() const { return width_; }
    int getHeight() const { return height_; }

private:
    int width_, height_;
};
