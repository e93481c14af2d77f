// A picture on the graphics card, premultiplied. Without a window only its size exists.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <cstdint>
#include <string>

struct Image;

enum class PixelFormat { Rgba8888, Rgba4444 };

class Texture : public Object {
public:
    // Keeps a copy of raw pixels to restore them after a lost context; pictures from files are read again.
    static Texture* create(const Image& image, std::string file = "");
    ~Texture() override;
    Size getSize() const { return size_; }
    unsigned getName() const { return name_; }
    const std::string& getFile() const { return file_; }
    void reload();

    static void setDefaultFormat(PixelFormat format);
    static PixelFormat getDefaultFormat();

private:
    friend Texture* createObject<Texture>();
    Texture() = default;
    void upload(const Image& image);
    Size size_;
    unsigned name_ = 0;
    std::string file_;
    PixelFormat format_ = PixelFormat::Rgba8888;
    struct Raw;
    Raw* raw_ = nullptr;
};
