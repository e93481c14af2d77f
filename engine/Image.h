// A decoded picture: RGBA, straight alpha, top row first. Sizes are checked before decoding.
#pragma once

#include "engine/Geometry.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

struct Image {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;
    Size points{};                                    // at which a fine picture is shown; of others its pixels count

    // Through the search paths. On large screens "x_fine.png" stands in for "x.png": the same picture of more pixels,
    // to be shown at the same size.
    static std::optional<Image> load(std::string_view file);
    static void preferFine(bool fine);
    static std::optional<Image> decode(std::span<const std::uint8_t> pngOrJpeg);
    // The size a PNG or JPEG states, without decoding it; nothing when it is neither or beyond the limit.
    static std::optional<Size> sizeOf(std::span<const std::uint8_t> pngOrJpeg);
    bool savePng(const char* path) const;
    // All four bytes; {0,0,0,0} outside the picture.
    const std::uint8_t* at(int x, int y) const;
};
