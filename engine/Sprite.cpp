/*
 * Shows a rectangle of a texture as one quad. The setters keep texture, rectangle and content size
 * in step, the rectangle in texture pixels with y down. draw() turns it into texture coordinates
 * and four world corners for the renderer, while drawsAt() maps a single point of the node back
 * into the texture and asks whether the picture covers it. Without a texture nothing is drawn or
 * hit.
 */
#include "engine/Sprite.h"

#include "engine/Director.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/ShaderProgram.h"
#include "engine/SpriteFrame.h"
#include "engine/SpriteFrameCache.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"

#include <string>
#include <utility>

Sprite::Sprite() { setAnchorPoint({0.5f, 0.5f}); }
Sprite::~Sprite() = default;

Sprite* Sprite::create() { return createObject<Sprite>(); }

Sprite* Sprite::create(std::string_view file) { return create(TextureCache::add(file)); }

Sprite* Sprite::create(Texture* texture) {
    if (!texture) return nullptr;
    Sprite* sprite = create();
    sprite->setPicture(texture);
    return sprite;
}

Sprite* Sprite::create(Texture* texture, Rect rect) {
    Sprite* sprite = create(texture);
    if (sprite) sprite->setTextureRect(rect);
    return sprite;
}

Sprite* Sprite::createWithFrame(SpriteFrame* frame) { return frame ? create(frame->getTexture(), frame->getRect()) : nullptr; }

Sprite* Sprite::createWithFrameName(std::string_view name) {
    SpriteFrame* frame = SpriteFrameCache::get(name);
    if (!frame) Log::warn("making a sprite: no frame " + std::string(name));
    return createWithFrame(frame);
}

void Sprite::setPicture(Texture* texture) {
    texture_ = texture;
    // Without a texture the rectangle, and with it the content size, becomes empty.
    setTextureRect(texture ? Rect({}, texture->getSize()) : Rect());
}

bool Sprite::setPicture(std::string_view file) {
    Texture* texture = TextureCache::add(file);
    if (texture) setPicture(texture);
    return texture;
}

void Sprite::setSpriteFrame(SpriteFrame* frame) {
    if (!frame) return;
    texture_ = frame->getTexture();
    setTextureRect(frame->getRect());
}

void Sprite::setTextureRect(Rect rect) {
    rect_ = rect;
    setContentSize(rect.size);
}

void Sprite::draw() {
    if (!texture_) return;
    const float opacity = getDisplayedOpacity();
    if (opacity <= 0) return;
    const Size whole = texture_->getSize(), size = getContentSize();
    // A rectangle from x = 32 to 96 in a texture 256 wide gives 0.125 and 0.375.
    float left = rect_.minX() / whole.width, right = rect_.maxX() / whole.width;
    float top = rect_.minY() / whole.height, bottom = rect_.maxY() / whole.height;
    if (flipX_) std::swap(left, right);
    const Transform t = nodeToWorld();
    const Color3 c = getColor();
    // Adding 0.5 rounds: an opacity of 0.5 gives 128, and 1 gives 255.
    const Color4 color{c.r, c.g, c.b, static_cast<std::uint8_t>(opacity * 255 + 0.5f)};
    // The lower and left edges as vectors in the world, so that turned and skewed nodes come out
    // right.
    const float ax = t.a * size.width, ay = t.b * size.width, bx = t.c * size.height, by = t.d * size.height;
    const Vertex corners[4] = {{t.tx, t.ty, left, bottom, color}, {t.tx + ax, t.ty + ay, right, bottom, color},
                               {t.tx + bx, t.ty + by, left, top, color}, {t.tx + ax + bx, t.ty + ay + by, right, top, color}};
    Director::shared()->renderer()->quad(corners, texture_, shader_);
}

bool Sprite::drawsAt(Point local) const {
    const Size size = getContentSize();
    if (!texture_ || !Rect({}, size).contains(local)) return false;
    // Node points run up and texture rows down, hence 1 - y. For a sprite 100 wide showing x = 32
    // to 96, local x = 25 asks at 48, flipped at 80.
    const float x = local.x / size.width, y = 1 - local.y / size.height;
    return texture_->covers({rect_.minX() + (flipX_ ? 1 - x : x) * rect_.size.width, rect_.minY() + y * rect_.size.height});
}
