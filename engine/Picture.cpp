/*
 * Prepares an image for drawing and for hit tests. The outline is taken from the alpha values
 * first, then the pixels are moved over and multiplied by their alpha. Packing swaps the pixels
 * for a list of runs and unpacking restores them exactly, so one of the two forms is held at a
 * time while the outline stays usable throughout.
 */
#include "engine/Picture.h"

#include <algorithm>
#include <cstring>
#include <utility>

static constexpr std::uint8_t SOLID = 96;                    // of 255; shadows and glows are fainter

Outline::Outline(const Image& image) : width_(image.width), height_(image.height) {
    const std::size_t count = image.pixels.size() / 4;
    bits_.resize((count + 7) / 8);
    // Pixel 10 ends up in byte 1 as bit 2, which is where covers looks for it.
    for (std::size_t i = 0; i < count; i += 8) {
        unsigned eight = 0;
        for (std::size_t k = 0; k < std::min<std::size_t>(8, count - i); ++k)
            eight |= (image.pixels[(i + k) * 4 + 3] >= SOLID ? 1u : 0u) << k;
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
      size(image.points == Size{} ? Size{static_cast<float>(width), static_cast<float>(height)} : image.points), outline(image) {
    // The outline has already been built by the initialisers, so the image may give its pixels
    // away now.
    pixels = std::move(image.pixels);
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 100.
        for (std::size_t c = i; c < i + 3; ++c) pixels[c] = static_cast<std::uint8_t>((pixels[c] * alpha + 127) / 255);
    }
}

// Before each run stands its length. With EQUAL one pixel follows, else all of them.
static constexpr std::uint32_t EQUAL = 1u << 31;

// Reads the pixels, so they must not be packed already. A A A B C becomes 0, 3 | EQUAL, A, 2, B,
// C.
void Picture::pack() {
    const std::size_t count = pixels.size() / 4;
    const auto at = [this](std::size_t i) {
        std::uint32_t pixel = 0;
        std::memcpy(&pixel, &pixels[i * 4], sizeof pixel);
        return pixel;
    };
    std::size_t different = 0;                        // where the length of a run stands that may go on; 0: none
    // The unused first entry lets index 0 mean "none" and makes even a picture without pixels
    // count as packed.
    packed.assign(1, 0);
    for (std::size_t i = 0; i < count;) {
        const std::uint32_t pixel = at(i);
        std::size_t end = i + 1;
        while (end < count && at(end) == pixel) ++end;
        const auto length = static_cast<std::uint32_t>(end - i);
        // Two equal pixels take two entries either way, and a run of their own would force the
        // next different pixels to start with a new length.
        if (length > 2) {
            packed.insert(packed.end(), {length | EQUAL, pixel});
            different = 0;
        } else {
            if (different == 0) {
                different = packed.size();
                packed.push_back(0);
            }
            packed[different] += length;
            packed.insert(packed.end(), length, pixel);
        }
        i = end;
    }
    packed.shrink_to_fit();
    pixels = std::vector<std::uint8_t>();             // an empty list would keep the room
}

void Picture::unpack() {
    if (!isPacked()) return;
    // The lengths of the runs add up to width times height, so both must be unchanged since
    // packing.
    pixels.resize(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    std::uint8_t* to = pixels.data();
    for (std::size_t i = 1; i < packed.size();) {
        const std::size_t length = packed[i] & ~EQUAL;
        const bool equal = packed[i++] & EQUAL;
        if (equal) for (std::size_t k = 0; k < length; ++k) std::memcpy(to + k * 4, &packed[i], 4);
        else std::memcpy(to, &packed[i], length * 4);
        i += equal ? 1 : length;
        to += length * 4;
    }
    packed = std::vector<std::uint32_t>();
}
