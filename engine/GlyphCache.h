// Pictures of glyphs as textures, drawn when first needed. When they take too much room all are dropped and
// the generation rises: whoever keeps pointers asks for them again then.
#pragma once

#include "engine/Font.h"
#include "engine/Object.h"
#include "engine/Texture.h"

namespace GlyphCache {

struct Glyph {
    Ref<Texture> texture;              // null for a space
    float left = 0, top = 0;           // from the pen, pixels
    float width = 0, height = 0;
    bool coloured = false;
};

const Glyph* get(Font* font, unsigned id, const Font::Look& look);
unsigned generation();
void clear();

}
