/*
 * Adds direction and fence texture to what the base object loads and saves, and finds the
 * decoration's picture.
 */
#include "PLDecoration.h"

#include "PLUtil.h"
#include "PLVGDecorationProduct.h"
#include "WTMap.h"

#include <algorithm>

bool PLDecoration::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    // Clamped before the cast, so a stored 7 becomes 3 and -1 becomes 0.
    orientation_ = static_cast<pl_kObjectOrientation>(std::clamp(WTMap::getIntValueForKey(map, "orientation", 0), 0, 3));
    fence_ = static_cast<pl_kFenceTexture>(std::clamp(WTMap::getIntValueForKey(map, "fence_type", 0), 0, 3));
    return true;
}

WTMap* PLDecoration::getMapR() const {
    WTMap* map = PLObject::getMapR();
    map->setInt("orientation", orientation_);
    map->setInt("fence_type", fence_);
    return map;
}

// The base text comes without its closing brace, which is added here.
std::string PLDecoration::getAsJSON() const { return PLObject::getAsJSON() + ",\"orientation\":" + std::to_string(orientation_) + "}"; }

std::string PLDecoration::getImagesPath(pl_kObjectOrientation) const {
    // Looked up on the first request, then kept.
    if (folder_.empty()) folder_ = PLUtil::getResourceFolderPath(getVGObject(), 2);
    return folder_ + "1.png";
}

PLVGDecorationProduct* PLDecoration::getMetaModel() const { return dynamic_cast<PLVGDecorationProduct*>(getVGObject()); }
