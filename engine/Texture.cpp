/*
 * Keeps pictures as GL textures, either on a shared atlas page or under a name of their own, and
 * brings them back after the GL context is lost. The ways to create one fill in its size, format
 * and source and then call upload, which picks between atlas and own texture. Each texture enters
 * itself in a static set, through which reloadAll reaches them all. Hit tests use an outline in
 * ordinary memory, so they need no GL.
 */
#include "engine/Texture.h"

#include "engine/Atlas.h"
#include "engine/Files.h"
#include "engine/Image.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Renderer.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cmath>
#include <unordered_set>

namespace {

// Copied into a texture when it is made, so a change does not touch those that exist.
PixelFormat defaultFormat = PixelFormat::Rgba8888;

// Light and smoke: a finger means what is seen through them, however strong they are.
constexpr std::string_view AIRY[] = {"fx_glow.png", "fx_smoke.png"};

// Never destroyed, for textures may die with other statics.
std::unordered_set<Texture*>& living() {
    static auto& textures = *new std::unordered_set<Texture*>;
    return textures;
}

}

Texture::Texture() { living().insert(this); }

Texture::~Texture() {
    living().erase(this);
    letGo();
}

void Texture::letGo() {
    // On an atlas page the GL name is shared with other pictures, so only the place is given back.
    // An own name is deleted after the renderer has finished what is pending, which may still draw
    // with it.
    if (place_) {
        Atlas::remove(*place_);
    } else if (name_ && Window::reachesGraphics()) {
        Renderer::finishPending();
        glDeleteTextures(1, &name_);
    }
    name_ = 0;
    place_ = nullptr;
}

Texture* Texture::create(const Image& image, std::string file) {
    // Four bytes a pixel. The sides are widened before they are multiplied, so that large ones do
    // not overflow an int.
    if (image.width < 1 || image.height < 1 ||
        image.pixels.size() != static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height) * 4) {
        Log::warn("making a texture: the picture's size and its pixels do not agree");
        return nullptr;
    }
    Texture* texture = create(Picture(image), std::move(file));
    // Asks the texture, since file has been moved from. Only a picture without a file needs its
    // pixels kept for reload.
    if (texture->file_.empty()) texture->raw_ = std::make_unique<const Image>(image);
    return texture;
}

Texture* Texture::create(Picture picture, std::string file) {
    Texture* texture = createObject<Texture>();
    texture->size_ = picture.size;
    texture->format_ = defaultFormat;
    texture->file_ = std::move(file);
    // The format must be set by now, as upload reads it.
    texture->upload(picture.width, picture.height, picture.pixels);
    texture->outline_ = std::make_unique<const Outline>(std::move(picture.outline));
    return texture;
}

Texture* Texture::createPremultiplied(int width, int height, const std::vector<std::uint8_t>& pixels) {
    // With neither file nor raw pixels, reload can only let this texture go.
    Texture* texture = createObject<Texture>();
    texture->size_ = {static_cast<float>(width), static_cast<float>(height)};
    texture->upload(width, height, pixels);
    return texture;
}

Texture* Texture::createFromFile(std::string_view file) {
    if (Window::shared()) {
        auto image = Image::load(file);
        return image ? create(Picture(std::move(*image)), std::string(file)) : nullptr;
    }
    // Without a window the size alone is taken from the file's bytes and nothing is uploaded;
    // covers reads the pixels if it is asked.
    const auto bytes = Files::read(file);
    const auto size = bytes ? Image::sizeOf({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}) : std::nullopt;
    if (!size) {
        Log::warn("reading the picture " + std::string(file) + (bytes ? ": not a picture" : ": no such file"));
        return nullptr;
    }
    Texture* texture = createObject<Texture>();
    texture->size_ = *size;
    texture->format_ = defaultFormat;
    texture->file_ = file;
    return texture;
}

void Texture::upload(int width, int height, const std::vector<std::uint8_t>& pixels) {
    if (!Window::reachesGraphics()) return;
    if (place_) return Atlas::write(*place_, pixels);
    // A place that converts to false means that the atlas did not take the picture, which then
    // gets a texture of its own.
    if (const AtlasPlace place = Atlas::add(width, height, pixels, format_)) {
        place_ = std::make_unique<AtlasPlace>(place);
        name_ = place.textureName();
        region_ = place.region();
        return;
    }
    glGenTextures(1, &name_);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, name_);
    // The default filter for shrinking wants mipmaps, and GLES2 samples sides that are no power of
    // two only when clamped. Without these settings such a texture would draw black.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
    uploadPixels(0, 0, width, height, pixels, format_, true);
}

void Texture::reload() {
    if (!raw_ && file_.empty()) return letGo();
    std::optional<Image> image = raw_ ? std::optional(*raw_) : Image::load(file_);
    if (!image) return letGo();
    Picture picture(std::move(*image));
    // A file may have changed since: only a picture of the same size fits the old place.
    if (picture.size != size_ || (place_ && !place_->fits(picture.width, picture.height))) return letGo();
    upload(picture.width, picture.height, picture.pixels);
    outline_ = std::make_unique<const Outline>(std::move(picture.outline));
}

void Texture::reloadAll() {
    Atlas::reload();
    for (Texture* texture : living()) {
        // Names from the lost context mean nothing in the new one and must not be deleted there.
        // The atlas was reloaded first, so its places can tell their new names. Nothing in this
        // loop may create or destroy a texture, as that would alter the set under it.
        texture->name_ = texture->place_ ? texture->place_->textureName() : 0;
        texture->reload();
    }
}

bool Texture::covers(Point point) const {
    if (std::ranges::any_of(AIRY, [this](std::string_view picture) { return file_.ends_with(picture); })) return false;
    // Without a window the pixels were not read yet. Glyphs have neither a file nor an outline.
    if (!outline_ && !file_.empty()) outline_ = std::make_unique<const Outline>(Image::load(file_).value_or(Image{}));
    if (!outline_) return Rect({}, size_).contains(point);
    const auto pixel = [](float at, float size, int pixels) {
        // Rounded down, not towards zero: -0.2 becomes -1, so a point just outside does not count
        // as pixel 0.
        return static_cast<int>(std::floor(at / size * static_cast<float>(pixels)));
    };
    return outline_->covers(pixel(point.x, size_.width, outline_->getWidth()), pixel(point.y, size_.height, outline_->getHeight()));
}

void Texture::setDefaultFormat(PixelFormat format) { defaultFormat = format; }

