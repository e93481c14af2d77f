/*
 * Packs small pictures into large shared textures. Adding asks the pages of the wanted format in
 * turn for a place and makes a new page when none has one. A page is cut into shelves, and a shelf
 * keeps a list of its free spans. The pixels are then written with their edge repeated; removing
 * gives the span back, and free neighbours join. A place points to its page, so only pages without
 * places may be deleted.
 */
#include "engine/Atlas.h"

#include "engine/Renderer.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>

namespace {

struct Span {
    int x, width;
};

// A row of pictures of about the same height.
struct Shelf {
    int y, height;
    // Two spans here never touch, for those that would are joined when a place is freed. That is
    // why an unused shelf is known by a single span of the full side.
    std::vector<Span> free{{0, Atlas::SIDE}};         // from left to right

    bool isEmpty() const { return free.size() == 1 && free.front().width == Atlas::SIDE; }
    auto roomFor(int width) {
        return std::ranges::find_if(free, [width](const Span& span) { return span.width >= width; });
    }
};

// Room that became free makes one piece with that beside it, so that larger pictures fit in again.
template <class Piece, class Test>
void join(std::vector<Piece>& all, typename std::vector<Piece>::iterator piece, int Piece::*length, Test areOne) {
    // The right neighbour goes first, for erasing what follows leaves `piece` valid. A span of 20
    // freed at 10, between 0 to 10 and 30 to 50, first grows to 40, then the left one takes it in
    // and has 50.
    if (const auto next = piece + 1; next != all.end() && areOne(*piece, *next)) {
        *piece.*length += *next.*length;
        all.erase(next);
    }
    if (piece == all.begin() || !areOne(piece[-1], *piece)) return;
    piece[-1].*length += *piece.*length;
    all.erase(piece);
}

std::vector<std::uint16_t> packed(const std::vector<std::uint8_t>& pixels) {
    std::vector<std::uint16_t> result(pixels.size() / 4);
    // Rounds to the nearest of 16 steps: 128 gives (1920 + 127) / 255 = 8, and 255 gives 15.
    const auto four = [](std::uint8_t value) { return static_cast<unsigned>((value * 15 + 127) / 255); };
    for (std::size_t i = 0; i < result.size(); ++i) {
        const std::uint8_t* p = &pixels[i * 4];
        result[i] = static_cast<std::uint16_t>(four(p[0]) << 12 | four(p[1]) << 8 | four(p[2]) << 4 | four(p[3]));
    }
    return result;
}

}

void uploadPixels(int x, int y, int width, int height, const std::vector<std::uint8_t>& pixels, PixelFormat format, bool whole) {
    // Must live until the upload below, for `data` may point into it.
    const std::vector<std::uint16_t> small = format == PixelFormat::Rgba4444 ? packed(pixels) : std::vector<std::uint16_t>();
    const GLenum type = format == PixelFormat::Rgba4444 ? GL_UNSIGNED_SHORT_4_4_4_4 : GL_UNSIGNED_BYTE;
    const void* data = format == PixelFormat::Rgba4444 ? static_cast<const void*>(small.data()) : pixels.data();
    // GL otherwise expects rows to begin at multiples of four bytes, but three pixels of 16 bits
    // take only six.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (whole) glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, type, data);
    else glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, type, data);
}

struct AtlasPage {
    PixelFormat format;
    unsigned name = 0;
    std::vector<Shelf> shelves{{2, Atlas::SIDE - 2}};  // below the white spot, from top to bottom without a gap

    explicit AtlasPage(PixelFormat wanted) : format(wanted) { make(); }

    // Runs again after a lost context: the page gets a new texture, while its shelves and all
    // places on it stay as they were.
    void make() {
        glGenTextures(1, &name);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, name);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        // What it holds before it is written is never shown. 16 MB of nothing would hold the game up, for pages come in play too.
        const GLenum type = format == PixelFormat::Rgba4444 ? GL_UNSIGNED_SHORT_4_4_4_4 : GL_UNSIGNED_BYTE;
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, Atlas::SIDE, Atlas::SIDE, 0, GL_RGBA, type, nullptr);
        // Four white pixels. WHITE_SPOT is the corner where they meet, so linear filtering mixes
        // white with white only.
        uploadPixels(0, 0, 2, 2, std::vector<std::uint8_t>(16, 255), format, false);
    }

    bool isEmpty() const { return shelves.size() == 1 && shelves.front().isEmpty(); }

    // On the lowest shelf that has room. An empty one is cut to what is needed, but begun only when all others are higher.
    AtlasPlace find(int width, int height) {
        // In steps of eight, so that pictures of nearly the same height share a shelf: 33 gives
        // 40.
        const int fresh = (height + 7) / 8 * 8;
        // The smaller pair wins. For a height of 33 a used shelf of 48 counts (48, 0) and an empty
        // one of 500 counts (40, 500), so the empty one is cut; a used one of 40 would win by its
        // 0.
        const auto waste = [fresh](const Shelf& shelf) {
            return shelf.isEmpty() ? std::pair(std::min(fresh, shelf.height), shelf.height) : std::pair(shelf.height, 0);
        };
        auto best = shelves.end();
        for (auto shelf = shelves.begin(); shelf != shelves.end(); ++shelf)
            if (shelf->height >= height && shelf->roomFor(width) != shelf->free.end() &&
                (best == shelves.end() || waste(*shelf) < waste(*best)))
                best = shelf;
        if (best == shelves.end()) return {};
        if (best->isEmpty() && best->height > fresh) {
            // Inserting may move all shelves, so `best` is taken anew from the result. On a new
            // page with `fresh` 40 the shelf at 2 keeps 40 rows, and the rest begins at 42 with
            // 2006.
            best = shelves.insert(best + 1, Shelf{best->y + fresh, best->height - fresh}) - 1;
            best->height = fresh;
        }
        const auto room = best->roomFor(width);
        const AtlasPlace found{this, room->x, best->y, width, height};
        room->x += width;
        room->width -= width;
        if (room->width == 0) best->free.erase(room);
        return found;
    }

    // The place must come from this page and be freed once. Its y is enough to find the shelf, for
    // a shelf in use is neither cut nor joined.
    void free(const AtlasPlace& place) {
        const auto shelf = std::ranges::find(shelves, place.y, &Shelf::y);
        std::vector<Span>& spans = shelf->free;
        const auto span = spans.insert(std::ranges::lower_bound(spans, place.x, {}, &Span::x), {place.x, place.width});
        join(spans, span, &Span::width, [](const Span& left, const Span& right) { return left.x + left.width == right.x; });
        // Once the last picture has gone, this leads back to the one unused shelf by which an
        // empty page is known.
        join(shelves, shelf, &Shelf::height, [](const Shelf& upper, const Shelf& lower) { return upper.isEmpty() && lower.isEmpty(); });
    }
};

namespace {

// Never destroyed: the graphics card may be gone by then.
std::vector<std::unique_ptr<AtlasPage>>& pages() {
    static auto& all = *new std::vector<std::unique_ptr<AtlasPage>>;
    return all;
}

}

unsigned AtlasPlace::textureName() const { return page->name; }

// Leaves out the repeated edge, which is there for linear filtering to reach into instead of the
// neighbour's pixels.
Rect AtlasPlace::region() const {
    constexpr float PIXEL = 1.0f / Atlas::SIDE;
    return {static_cast<float>(x + 1) * PIXEL, static_cast<float>(y + 1) * PIXEL, static_cast<float>(width - 2) * PIXEL,
        static_cast<float>(height - 2) * PIXEL};
}

AtlasPlace Atlas::add(int width, int height, const std::vector<std::uint8_t>& pixels, PixelFormat format) {
    if (width > LARGEST || height > LARGEST || !Window::shared()) return {};
    AtlasPlace place;
    // Finding a place also takes it, so the search must end with the first hit.
    for (const auto& page : pages())
        if (page->format == format && (place = page->find(width + 2, height + 2))) break;
    // A new page has room for certain: with its edge a picture has at most 398 pixels a side.
    if (!place) place = pages().emplace_back(std::make_unique<AtlasPage>(format))->find(width + 2, height + 2);
    write(place, pixels);
    return place;
}

void Atlas::write(const AtlasPlace& place, const std::vector<std::uint8_t>& pixels) {
    const int width = place.width - 2, height = place.height - 2;
    std::vector<std::uint8_t> framed(static_cast<std::size_t>(place.width * place.height) * 4);
    for (int y = 0; y < place.height; ++y) {
        // The rows above and below repeat the first and the last: a height of 3 reads the rows 0,
        // 0, 1, 2, 2.
        const std::uint8_t* source = &pixels[static_cast<std::size_t>(std::clamp(y - 1, 0, height - 1) * width) * 4];
        std::uint8_t* row = &framed[static_cast<std::size_t>(y * place.width) * 4];
        std::memcpy(row, source, 4);
        std::memcpy(row + 4, source, static_cast<std::size_t>(width) * 4);
        std::memcpy(row + (width + 1) * 4, source + (width - 1) * 4, 4);
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, place.page->name);
    uploadPixels(place.x, place.y, place.width, place.height, framed, place.page->format, false);
}

void Atlas::remove(AtlasPlace& place) {
    if (!place) return;
    // What was drawn with the picture, and plain colours with its page's white spot, must be on their way before another takes the
    // place, or the page goes because it was the last one.
    Renderer::finishPending();
    place.page->free(place);
    // Makes a second removal through the same variable do nothing.
    place = {};
}

void Atlas::removeEmpty() {
    std::erase_if(pages(), [](const auto& page) {
        if (!page->isEmpty()) return false;
        if (Window::reachesGraphics()) glDeleteTextures(1, &page->name);
        return true;
    });
}

// Unused pages go first, so that no texture is made for them. The others change their texture
// names, so a name kept from before no longer holds.
void Atlas::reload() {
    std::erase_if(pages(), [](const auto& page) { return page->isEmpty(); });
    for (const auto& page : pages()) page->make();
}
