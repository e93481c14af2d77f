// Breaks a text into lines and places its glyphs: shaping, directions, fonts for characters that the wanted
// one lacks, and a smaller size where the wanted one does not fit the box. Lengths are points; y runs up from the lower edge of the box.
#pragma once

#include "engine/Geometry.h"
#include "engine/Label.h"

#include <string_view>
#include <vector>

class Font;

struct TextLayout {
    struct Glyph {
        Font* font;
        unsigned id;
        Point pen;
    };
    std::vector<Glyph> glyphs;
    float fontSize = 0;        // drawn with
    Size size;                 // the wanted box, or the text's own size along a side that is 0
    Rect bounds;               // of the lines shown
    bool cut = false;          // part of the text did not fit

    static TextLayout make(std::string_view text, Font* font, float fontSize, Size box, Align horizontal, Align vertical);
};
