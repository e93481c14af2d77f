// A picture whose corners keep their size when it is stretched. Cut in thirds unless insets are given.
#pragma once

#include "engine/Sprite.h"

class NineSlice : public Sprite {
public:
    static NineSlice* create(std::string_view file);
    static NineSlice* create(std::string_view file, Rect inner);    // pixels, y down
    void draw() override;
    bool drawsAt(Point local) const override { return texture_ && Rect({}, getContentSize()).contains(local); }

private:
    Rect inner_;
};
