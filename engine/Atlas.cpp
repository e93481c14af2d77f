#include "engine/Atlas.h"

#include "engine/Renderer.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <utility>

namespace {

// A row of pictures of about the same height.
struct Shelf {
    int y, height, used;
};

// What a picture took up that is gone.
struct Hole {
    int x, y, width, height;
    int size() const { return width * height; }
};

std::vector<std::uint16_t> packed(const std::vector<std::uint8_t>& pixels) {
    std::vector<std::uint16_t> result(pixels.size() / 4);
    const auto four = [](std::uint8_t value) { return static_cast<unsigned>((value * 15 + 127) / 255); };
    for (std::size_t i = 0; i < result.size(); ++i) {
        const std::uint8_t* p = &pixels[i * 4];
        result[i] = static_cast<std::uint16_t>(four(p[0]) << 12 | four(p[1]) << 8 | four(p[2]) << 4 | four(p[3]));
    }
    return result;
}

}

void uploadPixels(int x, int y, int width, int height, const std::vector<std::uint8_t>& pixels, PixelFormat format, bool whole) {
    const std::vector<std::uint16_t> small = format == PixelFormat::Rgba4444 ? packed(pixels) : std::vector<std::uint16_t>();
    const GLenum type = format == PixelFormat::Rgba4444 ? GL_UNSIGNED_SHORT_4_4_4_4 : GL_UNSIGNED_BYTE;
    const void* data = format == PixelFormat::Rgba4444 ? static_cast<const void*>(small.data()) : pixels.data();
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (whole) glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, type, data);
    else glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, GL_RGBA, type, data);
}

struct AtlasPage {
    PixelFormat format;
    unsigned name = 0;
    int places = 0;
    std::vector<Shelf> shelves;
    std::vector<Hole> holes;

    explicit AtlasPage(PixelFormat wanted) : format(wanted) { make(); }

    void make() {
        glGenTextures(1, &name);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, name);
        for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
        // What it holds before it is written is never shown. 16 MB of nothing would hold the game up, for pages come in play too.
        const GLenum type = format == PixelFormat::Rgba4444 ? GL_UNSIGNED_SHORT_4_4_4_4 : GL_UNSIGNED_BYTE;
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, Atlas::SIDE, Atlas::SIDE, 0, GL_RGBA, type, nullptr);
        uploadPixels(0, 0, 2, 2, std::vector<std::uint8_t>(16, 255), format, false);
    }

    // The smallest hole of no more than `most` pixels.
    AtlasPlace fill(int width, int height, int most) {
        Hole* best = nullptr;
        for (Hole& hole : holes)
            if (hole.width >= width && hole.height >= height && hole.size() <= (best ? best->size() - 1 : most)) best = &hole;
        if (!best) return {};
        const Hole found = std::exchange(*best, holes.back());
        holes.pop_back();
        return {this, found.x, found.y, width, height, found.width, found.height};
    }

    // A hole that a picture of about this size left, else the lowest shelf that wastes little, else a new shelf.
    AtlasPlace find(int width, int height) {
        const int fresh = (height + 7) / 8 * 8;
        if (const AtlasPlace found = fill(width, height, width * fresh * 5 / 4)) return found;
        Shelf* best = nullptr;
        for (Shelf& shelf : shelves)
            if (shelf.height >= height && Atlas::SIDE - shelf.used >= width && (!best || shelf.height < best->height)) best = &shelf;
        const int top = shelves.empty() ? 2 : shelves.back().y + shelves.back().height;
        if ((!best || best->height > fresh) && Atlas::SIDE - top >= fresh) best = &shelves.emplace_back(Shelf{top, fresh, 0});
        if (!best) return {};
        const AtlasPlace found{this, best->used, best->y, width, height, width, best->height};
        best->used += width;
        return found;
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

Rect AtlasPlace::region() const {
    constexpr float PIXEL = 1.0f / Atlas::SIDE;
    return {static_cast<float>(x + 1) * PIXEL, static_cast<float>(y + 1) * PIXEL, static_cast<float>(width - 2) * PIXEL,
        static_cast<float>(height - 2) * PIXEL};
}

AtlasPlace Atlas::add(int width, int height, const std::vector<std::uint8_t>& pixels, PixelFormat format) {
    if (width > LARGEST || height > LARGEST || !Window::shared()) return {};
    AtlasPlace place;
    for (const auto& page : pages())
        if (page->format == format && (place = page->find(width + 2, height + 2))) break;
    // A far too large hole is still better than another page.
    for (const auto& page : pages())
        if (!place && page->format == format) place = page->fill(width + 2, height + 2, SIDE * SIDE);
    if (!place) place = pages().emplace_back(std::make_unique<AtlasPage>(format))->find(width + 2, height + 2);
    ++place.page->places;
    write(place, pixels);
    return place;
}

void Atlas::write(const AtlasPlace& place, const std::vector<std::uint8_t>& pixels) {
    const int width = place.width - 2, height = place.height - 2;
    std::vector<std::uint8_t> framed(static_cast<std::size_t>(place.width * place.height) * 4);
    for (int y = 0; y < place.height; ++y) {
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
    AtlasPage& page = *place.page;
    // What was drawn with the picture must be on its way before another takes the place.
    Renderer::finishPending();
    if (--page.places == 0) {
        page.holes.clear();
        page.shelves.clear();
    } else {
        page.holes.push_back({place.x, place.y, place.roomWidth, place.roomHeight});
    }
    place = {};
}

void Atlas::removeEmpty() {
    std::erase_if(pages(), [](const auto& page) {
        if (page->places > 0) return false;
        // Plain colours may have been drawn with its white spot.
        Renderer::finishPending();
        if (Window::shared()) glDeleteTextures(1, &page->name);
        return true;
    });
}

void Atlas::reload() {
    std::erase_if(pages(), [](const auto& page) { return page->places == 0; });
    for (const auto& page : pages()) page->make();
}
