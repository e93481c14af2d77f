// Large textures that many small pictures share, glyphs among them, so that neighbours in the drawing order
// join into one draw call whatever they show. Needs a GL context.
#pragma once

#include "engine/Texture.h"

#include <cstdint>
#include <vector>

struct AtlasPage;

// Where a picture lies; its edge pixels are repeated once around it.
struct AtlasPlace {
    AtlasPage* page = nullptr;
    int x = 0, y = 0, width = 0, height = 0;             // with the repeated edge
    explicit operator bool() const { return page; }
    unsigned textureName() const;
    // Of the inner part: left, top, width and height as parts of the page.
    Rect region() const;
    bool fits(int pictureWidth, int pictureHeight) const { return width == pictureWidth + 2 && height == pictureHeight + 2; }
};

class Atlas {
public:

    // A page's side, and the largest picture that is taken: as wide as a crop in fine pixels, of which a farm shows dozens.
    static constexpr int SIDE = 2048, LARGEST = 396;
    // The texture coordinate of a white spot on every page: plain colours need no texture of their own.
    static constexpr float WHITE_SPOT = 1.0f / SIDE;

    // Nothing when the picture is too large. The pixels are premultiplied RGBA.
    static AtlasPlace add(int width, int height, const std::vector<std::uint8_t>& pixels, PixelFormat format);
    static void write(const AtlasPlace& place, const std::vector<std::uint8_t>& pixels);
    static void remove(AtlasPlace& place);
    // Gives the memory of pages back that hold nothing any more.
    static void removeEmpty();
    // After the GL context was lost: the pages are empty again, every place stays and is to be written anew.
    static void reload();
};

// Uploads premultiplied RGBA into the bound texture: a part of it, or all of it anew when `whole`.
void uploadPixels(int x, int y, int width, int height, const std::vector<std::uint8_t>& pixels, PixelFormat format, bool whole);
