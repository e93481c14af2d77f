/*
 * Keeps frames by name and fills them from JSON sheets. addSheet() parses a sheet, loads its
 * picture and enters a frame for each part that fits. removeUnused() drops frames that nobody else
 * retains but leaves their names and sheets, and strikes those sheets off the list of read ones,
 * so that the next get() of such a name goes through addSheet() again.
 */
#include "engine/SpriteFrameCache.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/SpriteFrame.h"
#include "engine/TextureCache.h"

#include <map>
#include <set>

namespace {

// A frame of a sheet that nobody showed for a while is null, and read again when somebody asks for it.
struct Known {
    Ref<SpriteFrame> frame;
    std::string sheet;
};

struct NamedFrames {
    std::map<std::string, Known, std::less<>> byName;
    std::set<std::string, std::less<>> sheets;
};

NamedFrames& frames() {
    static auto& cache = *new NamedFrames;
    return cache;
}

std::optional<Rect> rectOf(const cJSON* numbers) {
    float values[4];
    // Counted first, so that the loop below cannot write past the four values.
    if (cJSON_GetArraySize(numbers) != 4) return std::nullopt;
    int i = 0;
    for (const cJSON* number = numbers->child; number; number = number->next) {
        if (!cJSON_IsNumber(number)) return std::nullopt;
        values[i++] = static_cast<float>(number->valuedouble);
    }
    return Rect(values[0], values[1], values[2], values[3]);
}

}

bool SpriteFrameCache::addSheet(std::string_view file) {
    if (frames().sheets.contains(file)) return true;
    const auto refuse = [file](const char* reason) {
        Log::warn("reading the sprite sheet " + std::string(file) + ": " + reason);
        return false;
    };
    const auto text = Files::read(file);
    if (!text) return refuse("no such file");
    const Json::Value sheet = Json::parse(*text);
    const char* picture = cJSON_GetStringValue(cJSON_GetObjectItem(sheet.get(), "texture"));
    const cJSON* parts = cJSON_GetObjectItem(sheet.get(), "frames");
    if (!picture || !cJSON_IsObject(parts)) return refuse("it needs \"texture\" and \"frames\"");

    Texture* texture = TextureCache::add(Files::beside(file, picture));
    if (!texture) return refuse("its picture is unreadable");
    const Rect whole({}, texture->getSize());
    for (const cJSON* part = parts->child; part; part = part->next) {
        const auto rect = rectOf(part);
        // In a picture 256 wide, x = 200 with width 64 ends at 264: that frame is left out and the
        // others are still read.
        if (!rect || rect->size.width <= 0 || rect->size.height <= 0 || !whole.contains(rect->origin) ||
            !whole.contains(Point{rect->maxX(), rect->maxY()})) {
            refuse((std::string("frame ") + part->string + " does not lie within the picture").c_str());
            continue;
        }
        frames().byName.insert_or_assign(part->string, Known{SpriteFrame::create(texture, *rect), std::string(file)});
    }
    // Entered last, so a sheet that was refused is tried again at the next call.
    frames().sheets.emplace(file);
    return true;
}

void SpriteFrameCache::add(SpriteFrame* frame, std::string_view name) {
    if (frame) frames().byName.insert_or_assign(std::string(name), Known{frame, {}});
}

SpriteFrame* SpriteFrameCache::get(std::string_view name) {
    const auto found = frames().byName.find(name);
    if (found == frames().byName.end()) return nullptr;
    const Known& known = found->second;
    // The name is copied because addSheet() overwrites this very entry, string included. The map
    // keeps the entry in its place, so the reference then shows the new frame, or null if the
    // sheet could not be read.
    if (!known.frame) addSheet(std::string(known.sheet));
    return known.frame;
}

void SpriteFrameCache::removeUnused() {
    for (auto& [name, known] : frames().byName) {
        // A count of 1 is the cache's own reference.
        if (!known.frame || known.frame->retainCount() > 1) continue;
        known.frame = nullptr;
        frames().sheets.erase(known.sheet);
    }
    // Frames from add() have no sheet to come back from, so their names go too.
    std::erase_if(frames().byName, [](const auto& entry) { return !entry.second.frame && entry.second.sheet.empty(); });
}

void SpriteFrameCache::clear() {
    frames().byName.clear();
    frames().sheets.clear();
}
