// A picture whose corners keep their size when it is stretched. Cut in thirds unless insets are given.
#pragma once

#include "engine/Sprite.h"

class NineSlice : public Sprite {
public:
    static NineSlice* create(std::string_view file);
    static NineSlice* create(std::string_view file, Rect inner);    // pixels, y down
    void draw() override;

private:
    Rect inner_;
};
