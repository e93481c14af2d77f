// Pictures and files that tests make for themselves.
#pragma once

#include "engine/Image.h"

#include <fstream>
#include <string>

namespace TestPictures {

inline Image plain(int width, int height, std::initializer_list<std::uint8_t> rgba) {
    Image image{width, height, {}};
    for (int i = 0; i < width * height; ++i) image.pixels.insert(image.pixels.end(), rgba);
    return image;
}

// The left half red and opaque, the right half transparent; the upper third of it blue.
inline Image halves(int width, int height) {
    Image image = plain(width, height, {0, 0, 0, 0});
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width / 2; ++x) {
            std::uint8_t* pixel = &image.pixels[static_cast<std::size_t>(y * width + x) * 4];
            pixel[y < height / 3 ? 2 : 0] = 255;
            pixel[3] = 255;
        }
    return image;
}

inline std::string write(const std::string& path, const std::string& text) {
    std::ofstream(path, std::ios::binary) << text;
    return path;
}

}
