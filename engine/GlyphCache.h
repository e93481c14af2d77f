// Pictures of glyphs as textures, drawn when first needed. Pointers hold while the generation stays.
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
// Drops all glyphs when they take too much room. Before a series of get(), never within one.
void makeRoom();
void clear();

}
