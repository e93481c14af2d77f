// A picture on the graphics card, premultiplied; a small one shares an atlas page with others. Without a
// window only its size exists.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Outline;
struct AtlasPlace;
struct Image;
struct Picture;

enum class PixelFormat { Rgba8888, Rgba4444 };

class Texture : public Object {
public:
    // Keeps a copy of raw pixels to restore them after a lost context; pictures from files are read again.
    static Texture* create(const Image& image, std::string file = "");
    // Null, with a log line, when the file is missing or unreadable.
    static Texture* createFromFile(std::string_view file);
    // Of a file's picture that is decoded already.
    static Texture* create(Picture picture, std::string file);
    // For glyphs: always with full colours, lost with the GL context. Premultiplied RGBA.
    static Texture* createPremultiplied(int width, int height, const std::vector<std::uint8_t>& pixels);
    ~Texture() override;
    Size getSize() const { return size_; }
    unsigned getName() const { return name_; }                  // maybe shared: see getRegion
    // The part of the GL texture that it covers: left, top, width, height, 0 .. 1.
    const Rect& getRegion() const { return region_; }
    bool isOnAtlas() const { return place_ != nullptr; }
    const std::string& getFile() const { return file_; }
    // Whether there is anything at this point of the picture, y down: what a finger can hit. Asks no graphics card.
    bool covers(Point point) const;
    void reload();
    static void reloadAll();

    static void setDefaultFormat(PixelFormat format);

private:
    friend Texture* createObject<Texture>();
    Texture();
    void upload(int width, int height, const std::vector<std::uint8_t>& premultiplied);
    void letGo();
    Size size_;
    unsigned name_ = 0;
    Rect region_{0, 0, 1, 1};
    std::unique_ptr<AtlasPlace> place_;
    std::string file_;
    PixelFormat format_ = PixelFormat::Rgba8888;
    std::unique_ptr<const Image> raw_;
    mutable std::unique_ptr<const Outline> outline_;
};
