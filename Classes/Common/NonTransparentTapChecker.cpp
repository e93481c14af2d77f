/*
 * Looks a point up in the cached texture, counting y from the top: at height 100, y 30 becomes 70.
 * Without a texture nothing is hit.
 */
#include "NonTransparentTapChecker.h"

#include "engine/Texture.h"
#include "engine/TextureCache.h"

NonTransparentTapChecker::NonTransparentTapChecker(const std::string& imagePath) : texture_(TextureCache::add(imagePath)) {}
NonTransparentTapChecker::~NonTransparentTapChecker() = default;

bool NonTransparentTapChecker::tapsOnNonTransparent(Point point) const {
    return texture_ && texture_->covers({point.x, texture_->getSize().height - point.y});
}
