// Textures by file; each file is read once.
#pragma once

#include <string_view>

class Texture;
struct Image;

namespace TextureCache {
Texture* add(std::string_view file);                         // null, with a log line, when unreadable
Texture* add(const Image& image, std::string_view key);
Texture* get(std::string_view key);
void remove(std::string_view key);
void removeUnused();
void reloadAll();                                            // after the GL context was lost
void clear();
}
