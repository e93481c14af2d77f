#include "engine/TextureCache.h"

#include "engine/Ahead.h"
#include "engine/Atlas.h"
#include "engine/Files.h"
#include "engine/GlyphCache.h"
#include "engine/Image.h"
#include "engine/Picture.h"
#include "engine/Texture.h"
#include "engine/Window.h"

#include <algorithm>
#include <fstream>
#include <iterator>
#include <map>
#include <set>
#include <sstream>
#include <utility>

namespace {

using Textures = std::map<std::string, Ref<Texture>, std::less<>>;

// Never destroyed: the graphics card may be gone by then.
Textures& textures() {
    static auto& cache = *new Textures;
    return cache;
}

constexpr const char* PICTURE_LIST = "pictures.txt";
constexpr std::size_t MOST_READY = std::size_t{96} << 20;     // of decoded pictures that nobody asked for yet: a farm in fine ones
constexpr std::size_t MOST_NOTED = 700;                       // more than a session uses

Ahead<Picture>& picturesAhead() {
    static auto& pictures = *new Ahead<Picture>([](const std::string& file) {
        // One that is gone since the last session is no fault.
        auto image = Files::exists(file) ? Image::load(file) : std::nullopt;
        return image ? std::optional<Picture>(std::in_place, std::move(*image)) : std::nullopt;
    }, MOST_READY);
    return pictures;
}

// Assets in the order of their first use in this session. What was downloaded may be another picture by the next time.
struct Session {
    std::vector<std::string> used;
    std::set<std::string, std::less<>> known;
    std::size_t noted = 0;                            // how many of them the list on the disk has
};

Session& session() {
    static auto& instance = *new Session;
    return instance;
}

// What earlier sessions used, as the list told when this one began.
const std::vector<std::string>& usedEarlier() {
    static const auto& files = *new std::vector<std::string>([] {
        std::optional<std::string> text = Files::read(Files::writablePath() + PICTURE_LIST);
        if (!text) text = Files::read(PICTURE_LIST);
        std::istringstream lines(text.value_or(""));
        std::vector<std::string> found;
        for (std::string line; found.size() < MOST_NOTED && std::getline(lines, line);) found.push_back(line);
        return found;
    }());
    return files;
}

// Without a window nobody asks for pixels.
void decodeAhead(const std::vector<std::string>& files) {
    if (Window::shared()) picturesAhead().prepare(files, textures());
}

Texture* keep(std::string_view key, Texture* texture) {
    if (texture) textures().insert_or_assign(std::string(key), Ref<Texture>(texture));
    return texture;
}

}

Texture* TextureCache::add(std::string_view file) {
    if (Texture* known = get(file)) return known;
    // Cards ask for the copy in the game's folder, the map for the asset itself: it is one picture.
    const std::string source = Files::assetOf(file);
    if (Texture* known = get(source)) return known;
    std::optional<Picture> ready = picturesAhead().take(source);
    if (ready) ready->unpack();
    Texture* texture = ready ? Texture::create(std::move(*ready), std::string(file)) : Texture::createFromFile(file);
    if (texture && !source.starts_with('/') && session().known.insert(source).second) session().used.push_back(source);
    return keep(source, texture);
}

Texture* TextureCache::get(std::string_view key) {
    const auto found = textures().find(key);
    return found == textures().end() ? nullptr : found->second.get();
}

void TextureCache::prepare(const std::vector<std::string>& files) {
    session().known.insert(files.begin(), files.end());
    decodeAhead(files);
}

void TextureCache::prepareLastSession() {
    decodeAhead(session().used);                      // of a game that starts anew
    decodeAhead(usedEarlier());
}

void TextureCache::packPrepared() { picturesAhead().pack(); }

void TextureCache::noteSession() {
    Session& s = session();
    if (s.noted == s.used.size()) return;
    std::vector<std::string> files = s.used;
    std::ranges::copy_if(usedEarlier(), std::back_inserter(files), [&s](const std::string& file) { return !s.known.contains(file); });
    files.resize(std::min(files.size(), MOST_NOTED));
    std::ofstream list(Files::writablePath() + PICTURE_LIST);                 // a torn one does no harm
    for (const std::string& file : files) list << file << '\n';
    s.noted = s.used.size();
}

void TextureCache::waitForPrepared(double seconds) { picturesAhead().wait(seconds); }

void TextureCache::endPreparing() { picturesAhead().clear(); }

void TextureCache::removeUnused() {
    std::erase_if(textures(), [](const auto& entry) { return entry.second->retainCount() == 1; });
    Atlas::removeEmpty();
}

void TextureCache::reloadAll() {
    GlyphCache::clear();
    Texture::reloadAll();
}

void TextureCache::clear() { textures().clear(); }
