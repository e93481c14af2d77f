// One font: HarfBuzz measures and shapes with it, FreeType draws its glyphs. Lengths are parts of the font
// size. Fonts are made once and stay.
#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

struct hb_font_t;

class Font {
public:
    // By a file on the search paths, else the system's nearest; null only on a system without any font.
    static Font* named(std::string_view name);
    // A font of the system that has the character, or the given one when none has it.
    static Font* forCharacter(char32_t character, bool emoji, Font* preferred);

    bool has(char32_t character) const;
    bool isColoured() const { return coloured_; }
    float ascent() const { return ascent_; }
    float lineHeight() const { return lineHeight_; }
    hb_font_t* shaper() const { return shaper_; }
    float unit() const { return unit_; }                 // of the shaper's lengths

    // A glyph as premultiplied RGBA, white where it takes the label's colour.
    struct Picture {
        int width = 0, height = 0;
        float left = 0, top = 0;                         // of its upper-left corner from the pen, pixels, y up
        float scale = 1;                                 // pixels on the surface for each of the picture
        std::vector<std::uint8_t> pixels;
    };
    struct Look {
        std::uint16_t width = 0, height = 0;             // font size in 1/16 pixels along x and y
        std::uint8_t shift = 0;                          // quarters of a pixel to the right
        std::uint8_t stroke = 0;                         // outline in 1/8 pixels; 0 draws the glyph itself
        bool operator==(const Look&) const = default;
    };
    Picture draw(unsigned glyph, const Look& look);

private:
    Font() = default;
    static Font* open(const char* path, int index);
    Picture drawOutline(unsigned glyph, const Look& look);
    Picture drawBitmap(unsigned glyph, const Look& look);
    struct FT_FaceRec_* face_ = nullptr;
    hb_font_t* shaper_ = nullptr;
    float ascent_ = 0, lineHeight_ = 0, unit_ = 0;
    bool coloured_ = false;
};
