// A picture as the graphics card takes it, and where a finger can hit it. Any thread may make one.
#pragma once

#include "engine/Image.h"

#include <cstdint>
#include <vector>

// One bit a pixel: whether there is something to touch. Shadows and faint light are nothing.
class Outline {
public:
    Outline() = default;
    explicit Outline(const Image& image);
    bool covers(int x, int y) const;                  // pixels, y down
    int getWidth() const { return width_; }
    int getHeight() const { return height_; }

private:
    int width_ = 0, height_ = 0;
    std::vector<std::uint8_t> bits_;
};

struct Picture {
    explicit Picture(Image image);
    // For the time until it is asked for. Ours are flat colours with nothing around them: a quarter of the memory is enough.
    void pack();
    bool isPacked() const { return !packed.empty(); }
    void unpack();
    std::size_t bytes() const { return pixels.size() + packed.size() * sizeof packed[0]; }

    int width, height;
    Size size;                                        // in points
    std::vector<std::uint8_t> pixels;                 // RGBA, premultiplied, top row first
    std::vector<std::uint32_t> packed;                // instead of the pixels: runs of equal ones, and of different ones
    Outline outline;
};
