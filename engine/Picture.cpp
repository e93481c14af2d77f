#include "engine/Picture.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <utility>

Outline::Outline(const Image& image) : width_(image.width), height_(image.height) {
    const std::size_t count = image.pixels.size() / 4;
    bits_.resize((count + 7) / 8);
    for (std::size_t i = 0; i < count; i += 8) {
        unsigned eight = 0;
        for (std::size_t k = 0; k < std::min<std::size_t>(8, count - i); ++k) {
            std::uint32_t rgba = 0;
            std::memcpy(&rgba, &image.pixels[(i + k) * 4], sizeof rgba);
            eight |= (rgba != 0 ? 1u : 0u) << k;
        }
        bits_[i / 8] = static_cast<std::uint8_t>(eight);
    }
}

bool Outline::covers(int x, int y) const {
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return false;
    const std::size_t at = static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) + static_cast<std::size_t>(x);
    return bits_[at / 8] >> at % 8 & 1;
}

Picture::Picture(Image image)
    : width(image.width), height(image.height),
      size(std::round(static_cast<float>(width) / image.grain), std::round(static_cast<float>(height) / image.grain)), outline(image) {
    pixels = std::move(image.pixels);
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (std::size_t c = i; c < i + 3; ++c) pixels[c] = static_cast<std::uint8_t>((pixels[c] * alpha + 127) / 255);
    }
}
