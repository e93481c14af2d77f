/*
 * Draws a glyph on its first request and keeps it as a texture under font, id and look, handing
 * out pointers to the stored entry. The pixels drawn are added up; makeRoom empties the whole
 * cache once they pass the limit, and each clearing raises the generation, by which holders of
 * pointers can tell that theirs no longer hold.
 */
#include "engine/GlyphCache.h"

#include <unordered_map>

namespace {

// 3,145,728 pixels, as many as three pictures of 1024 x 1024.
constexpr int MOST_PIXELS = 3 << 20;

struct Key {
    Font* font;
    unsigned id;
    Font::Look look;
    bool operator==(const Key&) const = default;
};

struct Hash {
    std::size_t operator()(const Key& key) const {
        const std::uint64_t look =
            std::uint64_t{key.look.width} << 32 | std::uint64_t{key.look.height} << 16 | unsigned{key.look.shift} << 8 | key.look.stroke;
        std::uint64_t value = reinterpret_cast<std::uintptr_t>(key.font) ^ (std::uint64_t{key.id} << 48) ^ (look * 0x9e3779b97f4a7c15u);
        return (value ^ value >> 29) * 0xbf58476d1ce4e5b9u;
    }
};

struct Cache {
    std::unordered_map<Key, GlyphCache::Glyph, Hash> glyphs;
    int pixels = 0;
    unsigned generation = 1;
};

// Never destroyed: the graphics card may be gone by then.
Cache& cache() {
    static auto& instance = *new Cache;
    return instance;
}

}

const GlyphCache::Glyph* GlyphCache::get(Font* font, unsigned id, const Font::Look& look) {
    if (const auto known = cache().glyphs.find({font, id, look}); known != cache().glyphs.end()) return &known->second;
    const Font::Picture picture = font->draw(id, look);
    Glyph glyph{nullptr, picture.left, picture.top, static_cast<float>(picture.width) * picture.scale,
        static_cast<float>(picture.height) * picture.scale, font->isColoured()};
    // An empty picture gets no texture but is stored all the same, so it is not drawn again.
    if (picture.width > 0) glyph.texture = Texture::createPremultiplied(picture.width, picture.height, picture.pixels);
    cache().pixels += picture.width * picture.height;
    // Elements of an unordered_map keep their address when it grows, so pointers given out earlier
    // hold until clear().
    return &cache().glyphs.emplace(Key{font, id, look}, std::move(glyph)).first->second;
}

unsigned GlyphCache::generation() { return cache().generation; }

void GlyphCache::makeRoom() {
    if (cache().pixels > MOST_PIXELS) clear();
}

void GlyphCache::clear() {
    cache().glyphs.clear();
    cache().pixels = 0;
    ++cache().generation;
}
