// A layer filled with one colour.
#pragma once

#include "engine/Layer.h"

class ColorLayer : public Layer {
public:
    static ColorLayer* create(Color4 color);               // as large as the window
    static ColorLayer* create(Color4 color, Size size);
    void draw() override;
    bool drawsAt(Point local) const override { return Rect({}, getContentSize()).contains(local); }
};
