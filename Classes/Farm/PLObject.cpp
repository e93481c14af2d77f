/*
 * Holds what objects on the farm have in common: client id, catalogue id, place and kind. Derived
 * classes call populate, getMapR and getAsJSON first and then add their own values. Size, type and
 * picture are not saved but found through the catalogue id, with fallbacks when the catalogue has
 * no fitting entry.
 */
#include "PLObject.h"

#include "PLVGGridItem.h"
#include "PLVGGridProduct.h"
#include "VGLoadUtil.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>

PLObject::PLObject(std::string cid, GridPoint location, std::string metaId, pl_kObjectType kind)
    : cid_(std::move(cid)), metaId_(std::move(metaId)), location_(location), kind_(kind) {}

bool PLObject::populate(const WTMap* map) {
    const std::string cid = WTMap::getStringValueForKey(map, "cid", ""), metaId = WTMap::getStringValueForKey(map, "meta_id", "");
    // No map is that large, and no sum of such numbers wraps round.
    const auto place = [map](const char* key) { return std::clamp(WTMap::getIntValueForKey(map, key, -1), -10'000, 10'000); };
    // -1 marks a missing coordinate and passes the clamp unchanged, so it is refused below; 20'000
    // becomes 10'000 and is accepted.
    const GridPoint location{place("pos_x"), place("pos_y")};
    if (cid.empty() || metaId.empty() || location.x == -1 || location.y == -1) return false;
    // Assigned only after the checks, so a failed load leaves these fields as they were.
    cid_ = cid;
    metaId_ = metaId;
    location_ = location;
    return true;
}

WTMap* PLObject::getMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("cid", cid_);
    map->setString("meta_id", metaId_);
    map->setInt("pos_x", location_.x);
    map->setInt("pos_y", location_.y);
    // The caller takes over the reference and has to release it or adopt it into a Ref.
    return map.detach();
}

WTMap* PLObject::getLogMapR() const {
    Ref<WTMap> map = makeRef<WTMap>();
    map->setString("meta_id", metaId_);
    return map.detach();
}

// Leaves the object open on purpose: a derived class appends its fields and the closing brace, as
// PLMaker and PLHabitant do.
std::string PLObject::getAsJSON() const {
    return "{\"cid\":" + WTJsonUtil::quoted(cid_) + ",\"meta_id\":" + WTJsonUtil::quoted(metaId_) +
           ",\"pos_x\":" + std::to_string(location_.x) + ",\"pos_y\":" + std::to_string(location_.y);
}

VGObject* PLObject::getVGObject() const { return VGObject::getObjectForKey(metaId_); }

GridSize PLObject::getSize() const {
    // Decided by the kind before the catalogue is asked, so these take one cell whatever their
    // entry says.
    if (kind_ == kObjectAnimal || kind_ == kObjectMysteryBox) return {1, 1};
    const VGObject* object = getVGObject();
    if (const auto* item = dynamic_cast<const PLVGGridItem*>(object)) return {item->getWidth(), item->getHeight()};
    if (const auto* product = dynamic_cast<const PLVGGridProduct*>(object)) return {product->getWidth(), product->getHeight()};
    return {1, 1};
}

// Reads the type from the catalogue and not from kind_, so the two can differ; without a fitting
// entry it is kObjectNone.
pl_kObjectType PLObject::getObjectType() const {
    const VGObject* object = getVGObject();
    if (const auto* product = dynamic_cast<const PLVGProduct*>(object)) return static_cast<pl_kObjectType>(product->getType());
    if (const auto* item = dynamic_cast<const PLVGGridItem*>(object)) return static_cast<pl_kObjectType>(item->getType());
    return kObjectNone;
}

std::string PLObject::getImagesPath(pl_kObjectOrientation) const {
    // The path is worked out once and kept; an empty result is tried again at the next call.
    if (imagesPath_.empty()) {
        const VGObject* object = getVGObject();
        imagesPath_ = VGLoadUtil::getResourcePath(object, object ? object->getResourceCheckPath(1) : "");
    }
    return imagesPath_;
}
