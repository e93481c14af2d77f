/*
 * Turns a layout's JSON into a LayoutFile: a tree of nodes and the sequences that animate them,
 * shared unchanged by those who load it. load() finds the file and answers from a cache while the
 * file on disk stays the same; otherwise Parser fills a new one. Parser reads the nodes first,
 * because sequences name them by ids gathered on the way, and converts single values with the
 * read() overloads. A malformed value becomes a logged problem and the rest is still used; load()
 * gives null only when there is no JSON object to be had.
 */
#include "engine/LayoutFile.h"

#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Limits.h"
#include "engine/Log.h"
#include "engine/Number.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sys/stat.h>
#include <unordered_map>
#include <unordered_set>

namespace {

// Gives one lasting copy for each distinct text, so the pointer outlives the JSON and the
// LayoutFile. The set's elements do not move when it grows, and the set itself is never destroyed.
const char* keepForever(const char* text) {
    static auto& texts = *new std::unordered_set<std::string>;
    return texts.emplace(text).first->c_str();
}

// Values. Each answers whether the JSON value has the right form.

bool read(const cJSON* json, std::string& text) {
    if (!cJSON_IsString(json)) return false;
    text = json->valuestring;
    return true;
}

// An empty path counts as the wrong form.
bool read(const cJSON* json, LayoutPath& path) { return read(json, path.name) && !path.name.empty(); }

bool read(const cJSON* json, float& number) {
    if (!cJSON_IsNumber(json)) return false;
    number = static_cast<float>(json->valuedouble);
    // A number such as 1e39 is finite as a double but not as a float, and is refused here.
    return std::isfinite(number);
}

bool read(const cJSON* json, int& number) {
    // The bound keeps the rounded number within an int. Fractions are accepted: 2.5 becomes 3.
    if (!cJSON_IsNumber(json) || std::abs(json->valuedouble) > 1e9) return false;
    number = static_cast<int>(std::lround(json->valuedouble));
    return true;
}

bool read(const cJSON* json, bool& value) {
    // Anything but true stores false; whether it was a boolean at all is told by the result alone.
    value = cJSON_IsTrue(json);
    return cJSON_IsBool(json);
}

// 12.5, "50%" or "100%-20"
bool read(const cJSON* json, LayoutLength& length) {
    if (cJSON_IsNumber(json)) return read(json, length.value);
    if (!cJSON_IsString(json)) return false;
    std::string_view text = json->valuestring;
    // In "100%-20" the number ends at index 3, where the percent sign must stand, and part becomes
    // 1; the remaining "-20" goes into value. A text without a leading number gives 0 and is
    // refused.
    const std::size_t part = readNumber(text, length.part);
    length.part /= 100;
    if (part == 0 || part == text.size() || text[part] != '%') return false;
    text.remove_prefix(part + 1);
    if (text.empty()) return true;
    if (text.front() != '+' && text.front() != '-') return false;
    // The minus stays as part of the number, the plus is only a separator.
    if (text.front() == '+') text.remove_prefix(1);
    return !text.empty() && readNumber(text, length.value) == text.size();
}

template <class... T>
bool readArray(const cJSON* json, T&... values) {
    // The count must match exactly: three numbers are no Point. It also ensures that the walk
    // below never steps past the last item.
    if (!cJSON_IsArray(json) || cJSON_GetArraySize(json) != sizeof...(T)) return false;
    const cJSON* next = json->child;
    // Goes from left to right and stops at the first value that does not fit; those before it have
    // been written by then.
    return ([&] { const cJSON* item = next; next = next->next; return read(item, values); }() && ...);
}

bool read(const cJSON* json, LayoutPair& pair) { return readArray(json, pair.x, pair.y); }
bool read(const cJSON* json, Point& point) { return readArray(json, point.x, point.y); }
bool read(const cJSON* json, Size& size) { return readArray(json, size.width, size.height); }
bool read(const cJSON* json, std::pair<int, int>& pair) {
    // Both numbers must be 0, 1 or 2; a 3 or a -1 refuses the pair.
    return readArray(json, pair.first, pair.second) && std::min(pair.first, pair.second) >= 0 && std::max(pair.first, pair.second) <= 2;
}

// Clamped before the cast, so that 300 becomes 255 and -5 becomes 0 instead of wrapping around.
std::uint8_t colorPart(float value) { return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 255.0f))); }

bool read(const cJSON* json, Color3& color) {
    float r, g, b;
    if (!readArray(json, r, g, b)) return false;
    color = {colorPart(r), colorPart(g), colorPart(b)};
    return true;
}

bool read(const cJSON* json, LayoutStroke& stroke) {
    float r, g, b;
    if (!readArray(json, r, g, b, stroke.width)) return false;
    stroke.color = {colorPart(r), colorPart(g), colorPart(b)};
    return true;
}

// A single number serves both axes: 2 gives (2, 2). Anything else must be a list of two.
bool readScale(const cJSON* json, Point& scale) {
    if (!read(json, scale.x)) return read(json, scale);
    scale.y = scale.x;
    return true;
}

// Reads into the fresh value and empties the optional again on failure, so a filled one has always
// passed its check.
template <class T>
bool read(const cJSON* json, std::optional<T>& value) { return read(json, value.emplace()) || (value.reset(), false); }

bool readMember(const cJSON* json, LayoutNode& node) {
    if (!cJSON_IsString(json)) return false;
    node.member = keepForever(json->valuestring);
    return true;
}

using NodeField = bool (*)(const cJSON*, LayoutNode&);

// Makes one plain function for each field, which the table can hold as a pointer; the field's type
// chooses the read() overload.
template <auto Field>
bool into(const cJSON* json, LayoutNode& node) { return read(json, node.*Field); }

// Built at first use. The keys are views of literals, so they stay valid as long as the table.
const std::unordered_map<std::string_view, NodeField>& nodeFields() {
    static const std::unordered_map<std::string_view, NodeField> fields{
        {"member", readMember},
        {"pos", into<&LayoutNode::position>}, {"size", into<&LayoutNode::size>}, {"anchor", into<&LayoutNode::anchor>},
        {"scale", [](const cJSON* json, LayoutNode& node) { return readScale(json, node.scale.emplace()) || (node.scale.reset(), false); }},
        {"rot", into<&LayoutNode::rotation>}, {"rotY", into<&LayoutNode::rotationY>}, {"z", into<&LayoutNode::z>},
        {"tag", into<&LayoutNode::tag>}, {"visible", into<&LayoutNode::visible>}, {"color", into<&LayoutNode::color>},
        {"opacity", into<&LayoutNode::opacity>}, {"ignoreAnchor", into<&LayoutNode::ignoreAnchor>},
        {"touch", into<&LayoutNode::touch>}, {"keys", into<&LayoutNode::keys>},
        {"image", into<&LayoutNode::image>}, {"frame", into<&LayoutNode::frame>}, {"flipX", into<&LayoutNode::flipX>},
        {"text", into<&LayoutNode::text>}, {"font", into<&LayoutNode::font>}, {"fontSize", into<&LayoutNode::fontSize>},
        {"dims", into<&LayoutNode::dimensions>}, {"align", into<&LayoutNode::alignment>}, {"stroke", into<&LayoutNode::stroke>},
        {"normal", into<&LayoutNode::normal>}, {"selected", into<&LayoutNode::selected>}, {"disabled", into<&LayoutNode::disabled>},
        {"on", into<&LayoutNode::on>}, {"enabled", into<&LayoutNode::enabled>}, {"file", into<&LayoutNode::file>}};
    return fields;
}

// Also searched backwards, by kind, in describe().
const std::unordered_map<std::string_view, LayoutNode::Kind> KINDS{
    {"node", LayoutNode::Kind::Plain}, {"layer", LayoutNode::Kind::Layer}, {"color", LayoutNode::Kind::Color},
    {"sprite", LayoutNode::Kind::Sprite}, {"nine", LayoutNode::Kind::Nine}, {"label", LayoutNode::Kind::Label},
    {"menu", LayoutNode::Kind::Menu}, {"item", LayoutNode::Kind::Item}, {"particles", LayoutNode::Kind::Particles},
    {"file", LayoutNode::Kind::File}};

// The properties a sequence can animate, fewer than a node can have.
const std::unordered_map<std::string_view, LayoutProperty> PROPERTIES{
    {"pos", LayoutProperty::Position}, {"scale", LayoutProperty::Scale}, {"rot", LayoutProperty::Rotation},
    {"opacity", LayoutProperty::Opacity}, {"color", LayoutProperty::Color}, {"visible", LayoutProperty::Visible},
    {"image", LayoutProperty::Image}};

// Serves one file: ids_ fills up while the nodes are read and is then looked up by the tracks.
class Parser {
public:
    explicit Parser(LayoutFile& file) : file_(file) {}

    // False only when the top value is no object; whatever else is wrong lands in the file's
    // problems.
    bool parse(const cJSON* json) {
        if (!cJSON_IsObject(json)) return false;
        parseNode(json, file_.root);
        // Counts the ids given out, not the nodes: ids run from 0 without gaps, so this is the
        // size of a table indexed by id. A node without an id is not in it.
        file_.nodeCount = ids_.size();
        const cJSON* sequences = cJSON_GetObjectItemCaseSensitive(json, "sequences");
        if (sequences && !cJSON_IsObject(sequences)) problem("\"sequences\" is no object");
        else if (sequences) for (const cJSON* item = sequences->child; item; item = item->next) parseSequence(item);
        // Runs even without sequences, and after the last one, since "next" may name a sequence
        // further down.
        finishSequences();
        return true;
    }

private:
    void problem(const std::string& text) { file_.problems.push_back(text); }

    // Calls itself for children; the depth is bounded because Json::parse() refuses text that
    // nests too deep.
    void parseNode(const cJSON* json, LayoutNode& node) {
        for (const cJSON* item = json->child; item; item = item->next) {
            const std::string_view key = item->string;
            if (key == "class") {
                // A class wins over "type" in either order: it overwrites an earlier kind, and the
                // branch below leaves it alone.
                node.kind = LayoutNode::Kind::Class;
                if (!read(item, node.className)) problem("a \"class\" that is no text");
            } else if (key == "type") {
                const auto kind = KINDS.find(cJSON_IsString(item) ? item->valuestring : "");
                if (kind == KINDS.end()) problem("an unknown \"type\"");
                else if (node.kind != LayoutNode::Kind::Class) node.kind = kind->second;
            } else if (key == "id") {
                // The number is the count of ids so far. A repeated id is not inserted and uses up
                // no number: a, b, a, c give 0, 1, -1, 2.
                node.id = static_cast<int>(ids_.size());
                if (!cJSON_IsString(item) || !ids_.emplace(item->valuestring, node.id).second) {
                    node.id = -1;
                    problem("an \"id\" that is no text or used twice");
                }
            } else if (key == "children") {
                if (!cJSON_IsArray(item)) { problem("\"children\" is no list"); continue; }
                for (const cJSON* child = item->child; child; child = child->next) {
                    // The reference to the new child holds during the call, because this list
                    // grows again only after it returns.
                    if (cJSON_IsObject(child)) parseNode(child, node.children.emplace_back());
                    else problem("a child that is no object");
                }
            } else if (key == "sequences" && &node == &file_.root) {
                // parse() reads them later, when all ids are known. On a deeper node the key is
                // reported as an unknown property.
                continue;
            } else {
                const auto field = nodeFields().find(key);
                if (field == nodeFields().end()) problem("unknown property \"" + std::string(key) + "\" of " + node.describe());
                else if (!field->second(item, node)) problem("\"" + std::string(key) + "\" of " + node.describe() + " has the wrong form");
            }
        }
    }

    void parseSequence(const cJSON* json) {
        // Stays in the list even if it turns out malformed, so its name remains known to a "next"
        // elsewhere.
        LayoutSequence& sequence = file_.sequences.emplace_back();
        sequence.name = json->string;
        const std::string where = " in sequence \"" + sequence.name + "\"";
        if (!cJSON_IsObject(json)) return problem("no object" + where);
        for (const cJSON* item = json->child; item; item = item->next) {
            const std::string_view key = item->string;
            // Stays true for "keys", where parseTrack() reports each bad track itself.
            bool fits = true;
            if (key == "len") fits = read(item, sequence.length) && sequence.length >= 0;
            else if (key == "next") fits = read(item, sequence.next);
            else if (key == "auto") fits = read(item, sequence.automatic);
            else if (key == "calls") fits = parseCalls(item, sequence);
            else if (key == "keys") for (const cJSON* track = item->child; track; track = track->next) parseTrack(track, sequence, where);
            else fits = false;
            if (!fits) problem("\"" + std::string(key) + "\" unknown or of the wrong form" + where);
        }
        // A negative length was reported above but is already stored; it becomes 0 here.
        sequence.length = std::max(sequence.length, 0.0f);
    }

    static bool parseCalls(const cJSON* json, LayoutSequence& sequence) {
        if (!cJSON_IsArray(json)) return false;
        for (const cJSON* item = json->child; item; item = item->next) {
            auto& [time, selector] = sequence.calls.emplace_back();
            if (readArray(item, time, selector)) continue;
            // The time may have been read before the selector failed, so the half-filled entry is
            // taken out whole.
            sequence.calls.pop_back();
            return false;
        }
        // Stable, so calls at the same time keep their order from the file.
        std::ranges::stable_sort(sequence.calls, {}, &std::pair<float, std::string>::first);
        return true;
    }

    // "id.property": [[time, value, ease?], ...]
    void parseTrack(const cJSON* json, LayoutSequence& sequence, const std::string& where) {
        // Items of a list have no name; the empty key then finds no property and is reported
        // below.
        const std::string_view key = json->string ? json->string : "";
        // The last dot counts, so an id may contain dots: "door.left.pos" is the property pos of
        // "door.left".
        const std::size_t dot = key.rfind('.');
        const auto id = ids_.find(std::string(key.substr(0, dot)));
        const auto property = dot == std::string_view::npos ? PROPERTIES.end() : PROPERTIES.find(key.substr(dot + 1));
        if (id == ids_.end() || property == PROPERTIES.end() || !cJSON_IsArray(json) || !json->child)
            return problem("\"" + std::string(key) + "\" names no node and property, or has no keys," + where);
        const LayoutTarget target{id->second, property->second};
        // A target's place in this list is its index in the keys of every sequence. If the first
        // sequence moves title and fades back, they get 0 and 1; a second one that only fades back
        // fills keys[1] and leaves keys[0] empty.
        const auto place = std::ranges::find(file_.targets, target);
        // Taken before push_back(), which can invalidate the iterator. For a new target it is the
        // old size, just where the target lands.
        const auto index = static_cast<std::size_t>(place - file_.targets.begin());
        if (place == file_.targets.end()) file_.targets.push_back(target);
        sequence.keys.resize(std::max(sequence.keys.size(), index + 1));
        std::vector<LayoutKey> keys;
        for (const cJSON* item = json->child; item; item = item->next)
            if (!parseKey(item, target.property, keys.emplace_back())) {
                // Only the malformed key is dropped; the others still make up the track.
                keys.pop_back();
                problem("a key of \"" + std::string(key) + "\" has the wrong form" + where);
            }
        // The file may list keys in any order. Those with equal times keep the order they had.
        std::ranges::stable_sort(keys, {}, &LayoutKey::time);
        if (keys.size() > 1) {
            // An ease counts for the way onwards; on the last key it can only mean the way there.
            LayoutKey& former = keys[keys.size() - 2];
            // In [[0, 0], [1, 100, "bounce"]] the bounce moves to the key at 0. An ease that the
            // former key already has is kept.
            if (former.ease == LayoutKey::Ease::None) {
                former.ease = keys.back().ease;
                former.exponent = keys.back().exponent;
            }
        }
        sequence.keys[index] = std::move(keys);
    }

    static bool parseKey(const cJSON* json, LayoutProperty property, LayoutKey& key) {
        const int count = cJSON_GetArraySize(json);
        // At least two items, so the child and its successor read below exist; a third one is the
        // ease.
        if (!cJSON_IsArray(json) || count < 2 || count > 3 || !read(json->child, key.time)) return false;
        const cJSON* value = json->child->next;
        return parseValue(value, property, key) && (count == 2 || parseEase(value->next, key));
    }

    static bool parseValue(const cJSON* json, LayoutProperty property, LayoutKey& key) {
        // Only Position reads whole lengths, so only there can a key say "50%"; the others fill
        // value with plain numbers.
        auto& [a, b, c] = key.numbers;
        switch (property) {
        case LayoutProperty::Position: return readArray(json, a, b);
        case LayoutProperty::Scale: {
            Point scale;
            if (!readScale(json, scale)) return false;
            a.value = scale.x;
            b.value = scale.y;
            return true;
        }
        case LayoutProperty::Rotation: case LayoutProperty::Opacity: return read(json, a.value);
        case LayoutProperty::Color: return readArray(json, a.value, b.value, c.value);
        case LayoutProperty::Visible: {
            bool visible;
            if (!read(json, visible)) return false;
            // Stored as 1 or 0, since a key has no field of its own for it.
            a.value = visible;
            return true;
        }
        case LayoutProperty::Image: return read(json, key.picture);
        }
        return false;
    }

    // "in:r", "out:r", "bounce", "step"
    static bool parseEase(const cJSON* json, LayoutKey& key) {
        std::string text;
        if (!read(json, text)) return false;
        if (text == "bounce") key.ease = LayoutKey::Ease::Bounce;
        else if (text == "step") key.ease = LayoutKey::Ease::Step;
        else {
            const bool in = text.starts_with("in:");
            if (!in && !text.starts_with("out:")) return false;
            const std::string_view number = std::string_view(text).substr(text.find(':') + 1);
            float rate = 0;
            // The number must reach the end of the text, so "in:2x" is refused. A rate of 0 must
            // not pass, as "out" divides by it.
            if (readNumber(number, rate) != number.size() || !(rate > 0)) return false;
            key.ease = LayoutKey::Ease::Power;
            // "in:2" gives the exponent 2 and "out:2" gives 0.5.
            key.exponent = in ? rate : 1 / rate;
        }
        return true;
    }

    void finishSequences() {
        for (std::size_t i = 0; i < file_.sequences.size(); ++i) {
            LayoutSequence& sequence = file_.sequences[i];
            // A sequence read early may know fewer targets than were found in the end; afterwards
            // one target index fits them all.
            sequence.keys.resize(file_.targets.size());
            file_.sequenceNames.emplace_back(sequence.name, static_cast<int>(i));
            if (sequence.next.empty() || file_.sequenceNamed(sequence.next) >= 0) continue;
            problem("sequence \"" + sequence.name + "\" goes on with the unknown \"" + sequence.next + "\"");
            // Whatever name is left in next can be found.
            sequence.next.clear();
        }
    }

    LayoutFile& file_;
    std::map<std::string, int, std::less<>> ids_;
};

// Tells whether a file is still the one that was read. A file replaced by another of equal size
// differs in its inode, and the nanoseconds tell apart two writes within one second.
struct Stamp {
    ino_t file = 0;
    off_t size = 0;
    timespec changed{};
    bool operator==(const Stamp& o) const {
        return file == o.file && size == o.size && changed.tv_sec == o.changed.tv_sec && changed.tv_nsec == o.changed.tv_nsec;
    }
};

struct Cached {
    Stamp stamp;
    std::shared_ptr<const LayoutFile> file;
};

// By resource root and path. Main thread only, as all reading of layouts.
std::unordered_map<std::string, Cached>& layouts() {
    static auto& files = *new std::unordered_map<std::string, Cached>;
    return files;
}

// Puts exactly one slash between the two, or none when the folder is empty.
std::string below(std::string_view folder, std::string_view name) {
    std::string path(folder);
    if (!path.empty() && path.back() != '/') path += '/';
    return path.append(name);
}

}

// Takes the member's name, else the class, else the kind. parseNode() calls it halfway through an
// object, so a "member" that stands after the faulty property is not known yet.
std::string LayoutNode::describe() const {
    if (*member) return std::string("\"") + member + "\"";
    if (kind == Kind::Class) return className.empty() ? "a node" : className;
    for (const auto& [name, value] : KINDS) if (value == kind) return "a " + std::string(name);
    return "a node";
}

std::shared_ptr<const LayoutFile> LayoutFile::load(std::string_view name, std::string_view resourceRoot) {
    std::string path = Files::fullPath(name);
    if (path.empty() && !resourceRoot.empty()) path = Files::fullPath(below(resourceRoot, name));
    const auto refuse = [&](const std::string& reason) {
        Log::warn("reading the layout " + std::string(name) + ": " + reason);
        return nullptr;
    };
    struct stat status {};
    if (path.empty() || stat(path.c_str(), &status) != 0) return refuse("no such file");
    // Taken before the text is read: if the file changes in between, the cached stamp is the old
    // one and the next load reads again.
    const Stamp stamp{status.st_ino, status.st_size, status.st_mtim};
    // The root belongs to the key because locate() remembers paths found below it, so one file
    // under two roots needs two LayoutFiles. The line break keeps root and path apart.
    std::string key(resourceRoot);
    key.append("\n").append(path);
    if (const auto known = layouts().find(key); known != layouts().end()) {
        if (known->second.stamp == stamp) return known->second.file;
        // Those who still hold the old layout keep it alive through their shared_ptr.
        layouts().erase(known);
    }
    // Checked by the size on disk, before anything is read into memory.
    if (static_cast<std::size_t>(status.st_size) > Limits::REPLY) return refuse("it is too large");
    const auto text = Files::read(path);
    if (!text) return refuse("it cannot be read");
    const Json::Value json = Json::parse(*text);
    if (!json) return refuse("it is no JSON, or nests too deep");
    const auto file = std::make_shared<LayoutFile>();
    file->name = name;
    file->resourceRoot = resourceRoot;
    if (!Parser(*file).parse(json.get())) return refuse("it holds no node");
    // Logged when the file is read, not when it comes from the cache.
    for (const std::string& problem : file->problems) file->report(problem);
    // Refusals return earlier and are not cached, so each further load tries again.
    layouts().emplace(std::move(key), Cached{stamp, file});
    return file;
}

void LayoutFile::clearCache() { layouts().clear(); }

// Looks below the layout's own root first, the other way round from load(). The result refers to a
// string inside path and lives only as long as it does.
const std::string& LayoutFile::locate(const LayoutPath& path) const {
    // A path once found is not checked again.
    if (!path.found.empty()) return path.found;
    if (!resourceRoot.empty()) {
        std::string own = below(resourceRoot, path.name);
        if (Files::exists(own)) return path.found = std::move(own);
    }
    // A missing one may still arrive: it is looked for again next time.
    if (Files::exists(path.name)) path.found = path.name;
    return path.name;
}

void LayoutFile::report(const std::string& problem) const {
    // Logs each distinct text once for this LayoutFile; after a changed file is read anew it can
    // appear again.
    if (reported_.insert(problem).second) Log::warn("in the layout " + name + ": " + problem);
}

// With two sequences of the same name the first one wins; -1 means none.
int LayoutFile::sequenceNamed(std::string_view wanted) const {
    for (std::size_t i = 0; i < sequences.size(); ++i) if (sequences[i].name == wanted) return static_cast<int>(i);
    return -1;
}
