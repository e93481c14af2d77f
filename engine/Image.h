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

    static std::optional<Image> load(std::string_view file);                      // through the search paths
    static std::optional<Image> decode(std::span<const std::uint8_t> pngOrJpeg);
    // The size a PNG or JPEG states, without decoding it; nothing when it is neither or beyond the limit.
    static std::optional<Size> sizeOf(std::span<const std::uint8_t> pngOrJpeg);
    bool savePng(const char* path) const;
    // All four bytes; {0,0,0,0} outside the picture.
    const std::uint8_t* at(int x, int y) const;
};
