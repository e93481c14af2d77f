/*
 * Finds fonts by name or by character, reads their measures through HarfBuzz and draws single
 * glyphs with FreeType. Both searches end in Font::open, which makes one Font for each path and
 * index; the caches are never emptied, so a pointer to a font stays valid. Drawing takes the
 * outline or the bitmap way, depending on the font, and both give premultiplied RGBA. The size and
 * the loaded glyph are state of the shared face, so each drawing sets them anew. Nothing here
 * takes a lock, so two threads must not use it at the same time.
 */
#include "engine/Font.h"

#include "engine/Files.h"
#include "engine/Log.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb-ot.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <unordered_map>

namespace {

FT_Library library() {
    static const FT_Library instance = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return instance;
}

// The system's best match, for a family or for a character.
struct Match {
    std::string path;
    int index = 0;
};

Match systemFont(const char* family, bool bold, char32_t character, bool emoji) {
    FcPattern* wanted = FcPatternCreate();
    if (family) FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
    if (bold) FcPatternAddInteger(wanted, FC_WEIGHT, FC_WEIGHT_BOLD);
    FcPatternAddBool(wanted, FC_COLOR, emoji);
    if (character) {
        FcCharSet* characters = FcCharSetCreate();
        FcCharSetAddChar(characters, character);
        // The pattern holds its own reference to the set, so ours can be dropped at once.
        FcPatternAddCharSet(wanted, FC_CHARSET, characters);
        FcCharSetDestroy(characters);
    }
    // Fontconfig expects both substitutions before a match; they fill in the user's rules and the
    // defaults.
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result = FcResultNoMatch;
    FcPattern* found = FcFontMatch(nullptr, wanted, &result);
    Match match;
    FcChar8* path = nullptr;
    // The path belongs to the found pattern, so it is copied before that is destroyed.
    if (found && FcPatternGetString(found, FC_FILE, 0, &path) == FcResultMatch) match.path = reinterpret_cast<const char*>(path);
    if (found) FcPatternGetInteger(found, FC_INDEX, 0, &match.index);
    if (found) FcPatternDestroy(found);
    FcPatternDestroy(wanted);
    return match;
}

// Shrinks a colour bitmap by averaging, or keeps it when the wanted size is not smaller.
Font::Picture shrink(const FT_Bitmap& source, float scaleX, float scaleY) {
    const int fullWidth = static_cast<int>(source.width), fullHeight = static_cast<int>(source.rows);
    Font::Picture result;
    // At least one pixel, even where a tiny scale rounds to 0.
    result.width = std::max(1, static_cast<int>(std::lround(static_cast<float>(fullWidth) * std::min(scaleX, 1.0f))));
    result.height = std::max(1, static_cast<int>(std::lround(static_cast<float>(fullHeight) * std::min(scaleY, 1.0f))));
    result.pixels.resize(static_cast<std::size_t>(result.width * result.height) * 4);
    std::uint8_t* out = result.pixels.data();
    for (int y = 0; y < result.height; ++y) {
        // The source rows that make up this row. From ten rows to four they are 0-1, 2-4, 5-6 and
        // 7-9: no row is left out or counted twice.
        const int top = y * fullHeight / result.height, bottom = std::max(top + 1, (y + 1) * fullHeight / result.height);
        for (int x = 0; x < result.width; ++x, out += 4) {
            const int left = x * fullWidth / result.width, right = std::max(left + 1, (x + 1) * fullWidth / result.width);
            unsigned sum[4] = {};
            for (int row = top; row < bottom; ++row)
                for (const std::uint8_t *p = source.buffer + row * source.pitch + left * 4, *end = p + (right - left) * 4; p != end; ++p)
                    sum[(p - source.buffer) & 3] += *p;
            const auto count = static_cast<unsigned>((bottom - top) * (right - left));
            const unsigned order[] = {2, 1, 0, 3};   // FreeType gives blue first, premultiplied
            // Premultiplied values can be averaged as they are, without weighing them by alpha.
            for (int channel = 0; channel < 4; ++channel) out[channel] = static_cast<std::uint8_t>(sum[order[channel]] / count);
        }
    }
    return result;
}

}

Font* Font::open(const char* path, int index) {
    static auto& byPlace = *new std::map<std::pair<std::string, int>, Font*>;
    // The entry is made before the file is read, so a failure is remembered as null, and a bad
    // file is read and logged just once.
    const auto [entry, fresh] = byPlace.try_emplace({path, index}, nullptr);
    if (!fresh) return entry->second;
    FT_Face face = nullptr;
    if (FT_New_Face(library(), path, index, &face) != 0) {
        Log::warn(std::string("reading the font ") + path + ": not a font");
        return nullptr;
    }
    auto* font = new Font;
    font->face_ = face;
    // A scalable font counts as not coloured even if it has colours, and is drawn by its outlines.
    font->coloured_ = !FT_IS_SCALABLE(face) && FT_HAS_COLOR(face);
    if (!FT_IS_SCALABLE(face) && !font->coloured_) {
        Log::warn(std::string("reading the font ") + path + ": it holds bitmaps only");
        FT_Done_Face(face);
        delete font;
        return nullptr;
    }
    hb_blob_t* bytes = hb_blob_create_from_file(path);
    // The low 16 bits number the face in the file; FreeType uses the higher ones for a named
    // instance of a variable font.
    hb_face_t* shapes = hb_face_create(bytes, static_cast<unsigned>(index & 0xffff));
    font->shaper_ = hb_font_create(shapes);
    hb_ot_font_set_funcs(font->shaper_);
    // With 1000 units to the em, an ascender of 800 becomes 0.8 of the font size. The max keeps a
    // font that tells 0 from dividing by zero.
    font->unit_ = 1 / static_cast<float>(std::max(1u, hb_face_get_upem(shapes)));
    hb_font_extents_t extents{};
    hb_font_get_h_extents(font->shaper_, &extents);
    // The shaper holds the face and the face holds the bytes, so only our own references end here.
    hb_face_destroy(shapes);
    hb_blob_destroy(bytes);
    font->ascent_ = static_cast<float>(extents.ascender) * font->unit_;
    // The descender is negative below the baseline, so subtracting it adds: 800, -200 and a gap of
    // 90 make 1090 units.
    font->lineHeight_ = static_cast<float>(extents.ascender - extents.descender + extents.line_gap) * font->unit_;
    return entry->second = font;
}

Font* Font::named(std::string_view name) {
    static auto& byName = *new std::map<std::string, Font*, std::less<>>;
    if (const auto known = byName.find(name); known != byName.end()) return known->second;
    const std::string text(name);
    Font* font = nullptr;
    // Takes the first of these names that opens; a file that is found but can't be used lets the
    // next name have its turn.
    for (const std::string& file : {text, text + ".ttf", text + ".otf", "fonts/" + text})
        if (const std::string path = Files::fullPath(file); !font && !path.empty()) font = open(path.c_str(), 0);
    if (!font) {
        // The system knows families, not files, so the ending goes. A name with "Bold" in it also
        // asks for that weight.
        const std::string family = text.substr(0, text.ends_with(".ttf") || text.ends_with(".otf") ? text.size() - 4 : text.size());
        const Match match = systemFont(family.c_str(), family.find("Bold") != std::string::npos, 0, false);
        if (!match.path.empty()) font = open(match.path.c_str(), match.index);
    }
    if (!font) Log::warn("looking for the font " + text + ": this system has none");
    // A null is kept too, so a missing font is searched for and logged once.
    byName.emplace(text, font);
    return font;
}

Font* Font::forCharacter(char32_t character, bool emoji, Font* preferred) {
    if (preferred && !emoji && preferred->has(character)) return preferred;
    static auto& known = *new std::unordered_map<char32_t, Font*>;
    // Characters end at 0x10FFFF, so bit 31 is free to keep the emoji form apart from the plain
    // one.
    const auto [entry, fresh] = known.try_emplace(character | (emoji ? 1u << 31 : 0), nullptr);
    if (fresh) {
        // First the kind that was asked for, then the other.
        for (const bool coloured : {emoji, !emoji}) {
            const Match match = systemFont(coloured ? "emoji" : nullptr, !coloured, character, coloured);
            Font* font = match.path.empty() ? nullptr : open(match.path.c_str(), match.index);
            // Fontconfig gives the nearest font even when that lacks the character, so it has to
            // be checked.
            if (!font || !font->has(character)) continue;
            entry->second = font;
            break;
        }
    }
    // The preferred font is not stored in the cache, because the next caller may prefer another
    // one.
    return entry->second ? entry->second : preferred;
}

bool Font::has(char32_t character) const {
    hb_codepoint_t glyph = 0;
    return hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

Font::Picture Font::draw(unsigned glyph, const Look& look) { return coloured_ ? drawBitmap(glyph, look) : drawOutline(glyph, look); }

Font::Picture Font::drawOutline(unsigned glyph, const Look& look) {
    // FreeType wants 1/64 points, and at 72 dpi a point is a pixel. 20 pixels come as 320
    // sixteenths and go on as 1280.
    FT_Set_Char_Size(face_, look.width * 4, look.height * 4, 72, 72);
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 || face_->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    // A quarter of a pixel is 16/64, so a shift of 3 moves the outline by 48/64. Hinting is off
    // above, as it would pull the outline back to the pixel grid.
    FT_Outline_Translate(&face_->glyph->outline, look.shift * 16, 0);
    FT_Glyph shape = nullptr;
    if (FT_Get_Glyph(face_->glyph, &shape) != 0) return {};
    if (look.stroke) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library(), &stroker);
        // The radius is in 1/64 pixels too: a stroke of 16 eighths becomes 128, which is 2 pixels.
        FT_Stroker_Set(stroker, look.stroke * 8, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // False picks the outer border, so the result is the whole glyph made fatter, not a ring.
        // True frees the former shape and puts the new one in its place.
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    Picture picture;
    // On success this replaces the shape by its bitmap; on failure the shape stays. Either way
    // there is one glyph to free at the end.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(shape);
        const FT_Bitmap& bitmap = drawn->bitmap;
        picture.width = static_cast<int>(bitmap.width);
        picture.height = static_cast<int>(bitmap.rows);
        picture.left = static_cast<float>(drawn->left);
        picture.top = static_cast<float>(drawn->top);
        picture.pixels.reserve(static_cast<std::size_t>(bitmap.width) * bitmap.rows * 4);
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x) picture.pixels.insert(picture.pixels.end(), 4, bitmap.buffer[y * bitmap.pitch + x]);
    }
    FT_Done_Glyph(shape);
    return picture;
}

Font::Picture Font::drawBitmap(unsigned glyph, const Look& look) {
    // The outline of a text does not go round its emoji.
    if (look.stroke || face_->num_fixed_sizes == 0 || FT_Select_Size(face_, 0) != 0) return {};
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_COLOR) != 0 || face_->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA ||
        face_->glyph->bitmap.width == 0)
        return {};
    // y_ppem is in 1/64 pixels. For a strike of 128 pixels and a wanted height of 512 sixteenths,
    // the scale is 32 / 128 = 0.25.
    const float strike = static_cast<float>(face_->available_sizes[0].y_ppem) / 64;
    const float scaleX = static_cast<float>(look.width) / 16 / strike, scaleY = static_cast<float>(look.height) / 16 / strike;
    Picture picture = shrink(face_->glyph->bitmap, scaleX, scaleY);
    // shrink never enlarges, so what is missing is left to whoever shows the picture: at a scaleY
    // of 2 the bitmap keeps its size and this is 2.
    picture.scale = std::max(1.0f, scaleY);
    // Offsets are in pixels of the strike and take the full scale, also above 1, which makes them
    // pixels of the surface.
    picture.left = static_cast<float>(face_->glyph->bitmap_left) * scaleX;
    picture.top = static_cast<float>(face_->glyph->bitmap_top) * scaleY;
    return picture;
}
