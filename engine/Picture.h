// A picture as the graphics card takes it, and where a finger can hit it. Any thread may make one.
#pragma once

#include "engine/Image.h"

#include <cstdint>
#include <vector>

// One bit a pixel: whether there is anything.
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
    std::size_t bytes() const { return pixels.size(); }

    int width, height;
    Size size;                                        // in points
    std::vector<std::uint8_t> pixels;                 // RGBA, premultiplied, top row first
    Outline outline;
};
