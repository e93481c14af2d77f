/*
 * Reads isometric maps from their XML text and draws their layers. TileMap::create goes through
 * the tags once, in the order of the file: the map gives the sizes, tile sets gather in a list,
 * and each layer copies both as they stand when its tag comes, so they have to precede it. A layer
 * joins the map only when its cells have been read and counted. Drawing turns the visible
 * rectangle into ranges of rows and columns, looks up the tile of each cell and the set it belongs
 * to, and hands the renderer one quad for it.
 */
#include "engine/TileMap.h"

#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Limits.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <vector>

namespace {

// The tiles of one picture, numbered from `first`.
struct TileSet {
    int first = 1, width = 0, height = 0, spacing = 0, margin = 0;
    Ref<Texture> texture;

    Rect rectOf(int tile) const {
        // The last column has no spacing behind it, so one is added before dividing. A picture 100
        // wide with margin 2, spacing 2 and tiles of 30 has 98 / 32 = 3 columns; with first 1,
        // tile 5 is then in column 1 of row 1, at x = 34. At least one column keeps the division
        // below valid for a picture that is too narrow.
        const int columns = std::max(1, (static_cast<int>(texture->getSize().width) - 2 * margin + spacing) / (width + spacing));
        const int column = (tile - first) % columns, row = (tile - first) / columns;
        return {static_cast<float>(margin + column * (width + spacing)), static_cast<float>(margin + row * (height + spacing)),
                static_cast<float>(width), static_cast<float>(height)};
    }
};

// Reads a map's tags one after the other; what lies between them is asked for where it matters.
class Tags {
public:
    // Holds views only, as do the attributes it returns: the text must outlive them.
    explicit Tags(std::string_view text) : text_(text) {}

    // Closing tags come up too, but with their slash in front they match none of the names asked
    // for.
    bool next() {
        const std::size_t start = text_.find('<', at_), end = text_.find('>', start);
        if (start == std::string_view::npos || end == std::string_view::npos) return false;
        tag_ = text_.substr(start + 1, end - start - 1);
        at_ = end + 1;
        return true;
    }
    bool is(std::string_view name) const {
        // The name has to end here, so that "tile" does not match a tileset.
        return tag_.starts_with(name) && (tag_.size() == name.size() || tag_[name.size()] == ' ' || tag_[name.size()] == '/');
    }
    std::string_view textAfter() const { return text_.substr(at_, text_.find('<', at_) - at_); }

    std::string_view attribute(std::string_view name) const {
        // The space in front keeps "width" from being found within "tilewidth".
        const std::string start = " " + std::string(name) + "=\"";
        const std::size_t found = tag_.find(start);
        if (found == std::string_view::npos) return {};
        const std::size_t from = found + start.size();
        return tag_.substr(from, tag_.find('"', from) - from);
    }
    int number(std::string_view name, int fallback) const {
        const std::string_view text = attribute(name);
        int value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // The value must be a number to its last character: "12px" and a missing attribute both
        // give the fallback.
        return error == std::errc() && end == text.data() + text.size() ? value : fallback;
    }

private:
    std::string_view text_, tag_;
    std::size_t at_ = 0;
};

// The upper bits of a cell say how the tile is turned, which no map of ours uses.
constexpr std::uint32_t TILE_BITS = 0x1fffffff, MOST_TILES = 0xffff;

std::vector<int> cellsOf(std::string_view text) {
    std::vector<int> cells;
    const char* at = text.data();
    const char* const end = at + text.size();
    // Whatever is no digit, such as commas and line ends, is stepped over one character at a time.
    while (at < end) {
        std::uint32_t value = 0;
        const auto [after, error] = std::from_chars(at, end, value);
        value &= TILE_BITS;
        // A number that is too high becomes an empty cell instead of being left out, so that those
        // after it keep their places. The mask comes first: 2147483653, which is tile 5 with the
        // highest bit set, stays 5.
        if (error == std::errc()) cells.push_back(value > MOST_TILES ? 0 : static_cast<int>(value));
        at = error == std::errc() ? after : at + 1;
    }
    return cells;
}

bool isSide(int tiles) { return tiles > 0 && tiles <= Limits::TILE_MAP; }

}

struct TileLayer::Tiles {
    std::vector<int> cells;
    std::vector<TileSet> sets;

    const TileSet* setOf(int tile) const {
        const TileSet* found = nullptr;
        // The set with the highest first number that is not above the tile. Sets without a picture
        // are passed over, so rectOf can rely on the texture.
        for (const TileSet& set : sets) if (tile >= set.first && set.texture && (!found || set.first > found->first)) found = &set;
        return found;
    }
};

TileLayer::TileLayer() : tiles_(std::make_unique<Tiles>()) {}

TileLayer::~TileLayer() = default;

// The lower left corner of the cell's box. In a layer of 2 by 2 with tiles of 64 by 32, cell 0,0
// is at 32,32, cell 1,0 at 64,16 and cell 1,1 at 32,0: x leads down to the right, y down to the
// left.
Point TileLayer::positionAt(Point cell) const {
    return {tileSize_.width / 2 * (layerSize_.width + cell.x - cell.y - 1),
        tileSize_.height / 2 * (2 * layerSize_.height - cell.x - cell.y - 2)};
}

int TileLayer::tileAt(int x, int y) const {
    const int width = static_cast<int>(layerSize_.width);
    // Outside the layer there is 0, the same as an empty cell. Within it the index is valid, as
    // create refuses a layer whose cells do not match its size.
    if (x < 0 || y < 0 || x >= width || y >= static_cast<int>(layerSize_.height)) return 0;
    return tiles_->cells[static_cast<std::size_t>(y * width + x)];
}

void TileLayer::draw() {
    Renderer* renderer = Director::shared()->renderer();
    const float opacity = getDisplayedOpacity();
    const Transform t = nodeToWorld();
    // A transform without area has no inverse, which is needed next.
    if (opacity <= 0 || t.a * t.d - t.b * t.c == 0) return;
    // Rows of equal x + y lie on one height, cells of equal x - y below each other: only those in sight are gone through.
    const Rect seen = t.inverse().apply(renderer->visible());
    float tallest = tileSize_.height;
    // Pictures stand on the lower edge of their cell and may be taller than it, so rows below the
    // visible part can still reach up into it.
    for (const TileSet& set : tiles_->sets) tallest = std::max(tallest, static_cast<float>(set.height));
    const float halfWidth = tileSize_.width / 2, halfHeight = tileSize_.height / 2;
    const int width = static_cast<int>(layerSize_.width), height = static_cast<int>(layerSize_.height);
    const auto bounded = [](float value, int low, int high) {
        // Clamped while still a float, as a far value would not fit an int.
        return static_cast<int>(std::clamp(value, static_cast<float>(low), static_cast<float>(high)));
    };
    // positionAt solved for x + y and for x - y, with a little to spare against rounding. Rows
    // count downwards, so the upper edge of the view gives the first one and nearer tiles are
    // drawn over those behind.
    const int top = bounded(2 * layerSize_.height - 2 - seen.maxY() / halfHeight, 0, width + height - 2);
    const int bottom = bounded(2 * layerSize_.height - 1 - (seen.minY() - tallest) / halfHeight, 0, width + height - 2);
    const int left = bounded(seen.minX() / halfWidth - layerSize_.width - 1, 1 - height, width - 1);
    const int right = bounded(seen.maxX() / halfWidth - layerSize_.width + 2, 1 - height, width - 1);

    const Color3 c = getColor();
    const Color4 color{c.r, c.g, c.b, static_cast<std::uint8_t>(opacity * 255 + 0.5f)};
    for (int row = top; row <= bottom; ++row)
        for (int column = left + ((left + row) & 1); column <= right; column += 2) {
            const int x = (row + column) / 2, y = (row - column) / 2, tile = row + column < 0 || row < column ? 0 : tileAt(x, y);
            const TileSet* set = tile ? tiles_->setOf(tile) : nullptr;
            if (!set) continue;
            const Rect part = set->rectOf(tile);
            const Size whole = set->texture->getSize();
            // The number of tiles in a set is not stored; one past the last row shows by reaching
            // below the picture.
            if (part.maxY() > whole.height) continue;
            const float u0 = part.minX() / whole.width, u1 = part.maxX() / whole.width, v0 = part.minY() / whole.height,
                        v1 = part.maxY() / whole.height;
            const Point low = positionAt({static_cast<float>(x), static_cast<float>(y)}),
                        high = low + Point{part.size.width, part.size.height};
            const Point a = t.apply(low), b = t.apply(Point{high.x, low.y}), d = t.apply(Point{low.x, high.y}), e = t.apply(high);
            // The picture's v runs down while y runs up, so the lower corners take v1.
            renderer->quad(
                {{a.x, a.y, u0, v1, color}, {b.x, b.y, u1, v1, color}, {d.x, d.y, u0, v0, color}, {e.x, e.y, u1, v0, color}}, set->texture);
        }
}

TileMap* TileMap::create(std::string_view file) {
    // Returns a null pointer, so that each failed check can log its reason and leave in one
    // statement.
    const auto refuse = [file](const std::string& reason) {
        Log::warn("reading the tile map " + std::string(file) + ": " + reason);
        return nullptr;
    };
    const auto text = Files::read(file);
    if (!text) return refuse("no such file");

    TileMap* map = createObject<TileMap>();
    std::vector<TileSet> sets;
    TileLayer* layer = nullptr;
    for (Tags tags(*text); tags.next();) {
        const int width = tags.number("width", 0), height = tags.number("height", 0);
        if (tags.is("map")) {
            const int tileWidth = tags.number("tilewidth", 0), tileHeight = tags.number("tileheight", 0);
            if (tags.attribute("orientation") != "isometric") return refuse("not isometric");
            if (!isSide(width) || !isSide(height) || tileWidth < 1 || tileHeight < 1 || tileWidth > Limits::PICTURE ||
                tileHeight > Limits::PICTURE)
                return refuse("a size that is missing or beyond the limit");
            map->mapSize_ = {static_cast<float>(width), static_cast<float>(height)};
            map->tileSize_ = {static_cast<float>(tileWidth), static_cast<float>(tileHeight)};
            map->setContentSize({map->mapSize_.width * map->tileSize_.width, map->mapSize_.height * map->tileSize_.height});
        } else if (tags.is("tileset")) {
            const TileSet set{tags.number("firstgid", 1), tags.number("tilewidth", 0), tags.number("tileheight", 0),
                tags.number("spacing", 0), tags.number("margin", 0), nullptr};
            // Positive sizes and a spacing that is not negative also keep the divisor in rectOf
            // above zero.
            const bool sound = set.first > 0 && set.width > 0 && set.height > 0 && set.width <= Limits::PICTURE &&
                               set.height <= Limits::PICTURE && set.spacing >= 0 && set.spacing <= Limits::PICTURE && set.margin >= 0 &&
                               set.margin <= Limits::PICTURE;
            if (!sound) return refuse("a tile set without tile sizes");
            sets.push_back(set);
        } else if (tags.is("image") && !sets.empty()) {
            // Without its picture the map still has its places.
            sets.back().texture = TextureCache::add(Files::beside(file, tags.attribute("source")));
        } else if (tags.is("layer")) {
            if (!isSide(width) || !isSide(height)) return refuse("a layer's size");
            layer = createObject<TileLayer>();
            layer->name_ = tags.attribute("name");
            layer->layerSize_ = {static_cast<float>(width), static_cast<float>(height)};
            layer->tileSize_ = map->tileSize_;
            layer->setContentSize(map->getContentSize());
            layer->tiles_->sets = sets;
        } else if (tags.is("data") && layer) {
            if (tags.attribute("encoding") != "csv") return refuse("layer " + layer->name_ + " is not CSV");
            layer->tiles_->cells = cellsOf(tags.textAfter());
            // tileAt computes its index from the layer's size alone, so the count has to match
            // exactly. A layer without text after its data tag fails here with 0 cells.
            if (layer->tiles_->cells.size() != static_cast<std::size_t>(layer->layerSize_.width * layer->layerSize_.height))
                return refuse("layer " + layer->name_ + " has " + std::to_string(layer->tiles_->cells.size()) + " cells");
            // Emptying the pointer keeps further data from changing a layer that was already
            // added.
            map->addChild(std::exchange(layer, nullptr));
        }
    }
    // A layer whose data never came was not added, so a map of such layers alone is refused.
    return map->mapSize_.width > 0 && map->getChildrenCount() > 0 ? map : refuse("no map with a layer");
}

TileLayer* TileMap::layerNamed(std::string_view name) const {
    // Of several layers with this name the first child is returned.
    for (const Ref<Node>& child : getChildren())
        if (auto* layer = dynamic_cast<TileLayer*>(child.get()); layer && layer->getLayerName() == name) return layer;
    return nullptr;
}
