/*
 * Shows a picture from a web link, stretched to a given size. A texture that InMobiManager already
 * holds for the link is shown at once; otherwise the reply to a web request is checked, decoded,
 * stored there under the same link and then shown.
 */
#include "PLURLSprite.h"

#include "InMobiManager.h"
#include "WTLog.h"
#include "engine/Image.h"
#include "engine/Texture.h"
#include "engine/WebClient.h"

#include <span>

PLURLSprite* PLURLSprite::create(const std::string& link, Size size) {
    auto* sprite = createObject<PLURLSprite>();
    sprite->link_ = link;
    sprite->room_ = size;
    if (Texture* known = InMobiManager::sharedInstance()->getTextureforURL(link)) sprite->show(known);
    else if (!link.empty()) WebClient::get(link, 0, BIND(sprite, received));
    return sprite;
}

void PLURLSprite::received(const WebReply& reply) {
    constexpr int OK = 200;
    constexpr float LARGEST = 512;                    // a stranger's picture, shown small
    const std::span bytes(reinterpret_cast<const std::uint8_t*>(reply.body.data()), reply.body.size());
    // The size is read first, so decode() is not called for a picture over 512 on either side; a
    // status other than 200 also ends without an image.
    const auto size = reply.status == OK ? Image::sizeOf(bytes) : std::nullopt;
    const auto image = size && size->width <= LARGEST && size->height <= LARGEST ? Image::decode(bytes) : std::nullopt;
    if (!image)
        return WTLog::log("\n LOG: the icon of an advertisement stays blank: status %d, %zu bytes", reply.status, reply.body.size());
    Texture* texture = Texture::create(*image);
    InMobiManager::sharedInstance()->setTextureforURL(link_, texture);
    show(texture);
}

void PLURLSprite::show(Texture* texture) {
    setPicture(texture);
    const Size size = texture->getSize();
    // Each side is scaled by itself, so proportions may change: 128 by 64 in a room of 64 by 64
    // gets scales 0.5 and 1.
    setScaleX(room_.width / size.width);
    setScaleY(room_.height / size.height);
}
