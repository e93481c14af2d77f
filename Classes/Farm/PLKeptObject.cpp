/*
 * Keeps a copy of the whole loaded map, so that saving gives back keys this class does not know.
 */
#include "PLKeptObject.h"

#include "PLUtil.h"

bool PLKeptObject::populate(const WTMap* map) {
    if (!PLObject::populate(map)) return false;
    record_ = Ref<WTMap>::adopt(PLUtil::cloneMap(map));
    return true;
}

WTMap* PLKeptObject::getMapR() const {
    const Ref<WTMap> place = Ref<WTMap>::adopt(PLObject::getMapR());
    Ref<WTMap> map = record_ ? Ref<WTMap>::adopt(PLUtil::cloneMap(record_)) : makeRef<WTMap>();
    // The object's own values are laid over the old record: loaded with pos_x 3 and moved to 7, it
    // saves 7, while foreign keys stay.
    for (const auto& [key, value] : *place) map->set(key, value.get());
    return map.detach();
}

std::string PLKeptObject::getImagesPath(pl_kObjectOrientation) const {
    if (imagesPath_.empty()) imagesPath_ = PLUtil::getResourceFolderPath(getVGObject(), 2) + "1.png";
    return imagesPath_;
}
