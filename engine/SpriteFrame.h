// A part of a texture under a name.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"
#include "engine/Texture.h"

// Retains its texture, so the picture stays in memory as long as a frame of it lives.
class SpriteFrame : public Object {
public:
    SpriteFrame(Texture* texture, Rect rect) : texture_(texture), rect_(rect) {}   // pixels, y down
    // Takes the whole texture, which must not be null, for its size is read here.
    static SpriteFrame* create(Texture* texture) { return createObject<SpriteFrame>(texture, Rect({}, texture->getSize())); }
    static SpriteFrame* create(Texture* texture, Rect rect) { return createObject<SpriteFrame>(texture, rect); }
    Texture* getTexture() const { return texture_; }
    Rect getRect() const { return rect_; }

private:
    Ref<Texture> texture_;
    Rect rect_;
};
