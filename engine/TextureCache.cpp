#include "engine/TextureCache.h"

#include "engine/GlyphCache.h"
#include "engine/Image.h"
#include "engine/Texture.h"

#include <map>

namespace {

using Textures = std::map<std::string, Ref<Texture>, std::less<>>;

// Never destroyed: the graphics card may be gone by then.
Textures& textures() {
    static auto& cache = *new Textures;
    return cache;
}

Texture* keep(std::string_view key, Texture* texture) {
    if (texture) textures().insert_or_assign(std::string(key), Ref<Texture>(texture));
    return texture;
}

}

Texture* TextureCache::add(std::string_view file) {
    Texture* known = get(file);
    return known ? known : keep(file, Texture::createFromFile(file));
}

Texture* TextureCache::add(const Image& image, std::string_view key) {
    Texture* known = get(key);
    return known ? known : keep(key, Texture::create(image));
}

Texture* TextureCache::get(std::string_view key) {
    const auto found = textures().find(key);
    return found == textures().end() ? nullptr : found->second.get();
}

void TextureCache::remove(std::string_view key) {
    if (const auto found = textures().find(key); found != textures().end()) textures().erase(found);
}

void TextureCache::removeUnused() {
    std::erase_if(textures(), [](const auto& entry) { return entry.second->retainCount() == 1; });
}

void TextureCache::reloadAll() {
    GlyphCache::clear();
    Texture::reloadAll();
}

void TextureCache::clear() { textures().clear(); }
