// A picture, cut in thirds, whose corners keep their size when it is stretched.
#pragma once

#include "engine/Sprite.h"

class NineSlice : public Sprite {
public:
    static NineSlice* create(std::string_view file);
    void draw() override;
    bool drawsAt(Point local) const override { return texture_ && Rect({}, getContentSize()).contains(local); }
};
