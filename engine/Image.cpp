/*
 * Turns PNG and JPEG bytes into RGBA pixels and writes pixels back as PNG. Loading and decoding
 * both end in decodeNamed, which reads the size stated in the header and refuses other formats and
 * sizes beyond the limit before SDL_image gets the bytes. Loading may put a finer picture in place
 * of the usual one and then notes the usual size in points. Failed reads and writes are logged;
 * one flag, set by preferFine, is shared by all threads.
 */
#include "engine/Image.h"

#include "engine/Files.h"
#include "engine/Limits.h"
#include "engine/Log.h"

#include <SDL_image.h>

#include <atomic>
#include <cstring>
#include <string>

namespace {

using Bytes = std::span<const std::uint8_t>;

constexpr std::string_view PNG_ENDING = ".png";
std::atomic<bool> finePreferred = false;              // pictures are decoded on several threads

Bytes bytesOf(const std::string& text) { return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()}; }

int bigEndian(Bytes bytes, std::size_t at, std::size_t count) {
    std::uint32_t value = 0;
    for (std::size_t i = 0; i < count; ++i) value = value << 8 | bytes[at + i];
    // -1 stands for what an int cannot hold; reasonAgainst then refuses it as smaller than 1.
    return value > 0x7fffffffu ? -1 : static_cast<int>(value);
}

// Width and height stand in the first chunk of a PNG and in the frame header of a JPEG.
std::optional<std::pair<int, int>> statedSize(Bytes bytes) {
    constexpr std::uint8_t PNG[] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};
    // Eight bytes of signature, four of chunk length and four of chunk type come first, so the
    // width stands at 16, the height at 20, and 24 bytes are needed.
    if (bytes.size() >= 24 && std::memcmp(bytes.data(), PNG, sizeof PNG) == 0)
        return std::pair(bigEndian(bytes, 16, 4), bigEndian(bytes, 20, 4));
    if (bytes.size() < 4 || bytes[0] != 0xff || bytes[1] != 0xd8) return std::nullopt;
    for (std::size_t at = 2; at + 9 <= bytes.size();) {
        if (bytes[at] != 0xff) return std::nullopt;
        const std::uint8_t marker = bytes[at + 1];
        // Any number of 0xff may fill the space before a marker, so step one byte and look again.
        if (marker == 0xff) { ++at; continue; }
        // C0 to CF are frame headers except C4, C8 and CC. In a frame header the height comes
        // before the width.
        if (marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc)
            return std::pair(bigEndian(bytes, at + 7, 2), bigEndian(bytes, at + 5, 2));
        // The stated length counts its own two bytes but not the marker's: a segment at 2 with
        // length 16 leads to 20. Even a length of 0 moves on by 2, so the loop ends.
        at += 2 + static_cast<std::size_t>(bigEndian(bytes, at + 2, 2));
    }
    return std::nullopt;
}

std::string reasonAgainst(Bytes bytes) {
    const auto size = statedSize(bytes);
    if (!size) return "neither PNG nor JPEG";
    const auto [width, height] = *size;
    if (width < 1 || height < 1 || width > Limits::PICTURE || height > Limits::PICTURE)
        return "a size of " + std::to_string(width) + " x " + std::to_string(height);
    return {};
}

std::optional<Image> decodeNamed(Bytes bytes, std::string_view name) {
    const auto refuse = [name](const std::string& reason) {
        Log::warn("reading the picture " + std::string(name) + ": " + reason);
        return std::nullopt;
    };
    if (const std::string reason = reasonAgainst(bytes); !reason.empty()) return refuse(reason);
    // Once, before two threads decode at the same time.
    [[maybe_unused]] static const int decoders = IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
    SDL_Surface* decoded = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1);
    if (!decoded) return refuse(SDL_GetError());
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(decoded, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(decoded);
    if (!surface) return refuse(SDL_GetError());
    Image image{surface->w, surface->h, {}};
    const std::size_t row = static_cast<std::size_t>(image.width) * 4;
    image.pixels.resize(row * static_cast<std::size_t>(image.height));
    // Row by row, since the pitch of a surface may be larger than width * 4.
    for (int y = 0; y < image.height; ++y)
        std::memcpy(
            &image.pixels[static_cast<std::size_t>(y) * row], static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch, row);
    SDL_FreeSurface(surface);
    return image;
}

}

void Image::preferFine(bool fine) { finePreferred = fine; }

std::optional<Image> Image::load(std::string_view file) {
    const auto bytes = Files::read(file);
    if (!bytes) {
        Log::warn("reading the picture " + std::string(file) + ": no such file");
        return std::nullopt;
    }
    if (finePreferred && file.ends_with(PNG_ENDING)) {
        // A copy in the game's folder came alone: what belongs to it stands beside the asset.
        std::string name = Files::assetOf(file);
        // "a/x.png" has 7 characters, so the insertion at 3 gives "a/x_fine.png".
        name.insert(name.size() - PNG_ENDING.size(), "_fine");
        const auto usual = statedSize(bytesOf(*bytes));
        const auto fine = usual && Files::exists(name) ? Files::read(name) : std::nullopt;
        // A fine picture that is absent or cannot be decoded falls through to the usual one, whose
        // bytes are already read.
        if (auto image = fine ? decodeNamed(bytesOf(*fine), name) : std::nullopt) {
            image->points = {static_cast<float>(usual->first), static_cast<float>(usual->second)};
            return image;
        }
    }
    return decodeNamed(bytesOf(*bytes), file);
}

std::optional<Image> Image::decode(Bytes pngOrJpeg) { return decodeNamed(pngOrJpeg, "in memory"); }

std::optional<Size> Image::sizeOf(Bytes pngOrJpeg) {
    if (!reasonAgainst(pngOrJpeg).empty()) return std::nullopt;
    // An empty reason implies that statedSize found a size, so the result can be dereferenced.
    const auto [width, height] = *statedSize(pngOrJpeg);
    return Size{static_cast<float>(width), static_cast<float>(height)};
}

bool Image::savePng(const char* path) const {
    // The surface borrows the pixels: freeing it leaves them to the vector, and they must stay in
    // place until then.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.data()), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool saved = surface && IMG_SavePNG(surface, path) == 0;
    if (!saved) Log::warn(std::string("writing the picture ") + path + ": " + SDL_GetError());
    SDL_FreeSurface(surface);
    return saved;
}

const std::uint8_t* Image::at(int x, int y) const {
    static constexpr std::uint8_t NOTHING[4] = {};
    if (x < 0 || y < 0 || x >= width || y >= height) return NOTHING;
    // In a picture 10 wide, x = 3 and y = 2 give (2 * 10 + 3) * 4 = 92. The pointer holds until
    // pixels changes.
    return &pixels[(static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)) * 4];
}
