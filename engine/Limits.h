// The limits for everything that comes from outside, in one place.
#pragma once

#include <cstddef>

namespace Limits {
inline constexpr int NESTING = 64;                              // JSON and layout files
inline constexpr std::size_t REPLY = 16u << 20;                 // an HTTP reply, bytes
inline constexpr std::size_t ARCHIVE = std::size_t{256} << 20;  // an unpacked archive, bytes
inline constexpr int PICTURE = 2048;                            // a picture's side, pixels: some phones take no larger one
inline constexpr int TILE_MAP = 256;                            // a tile map's side, tiles
}
