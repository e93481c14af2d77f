#include "PLTrees.h"

#include "PLUtil.h"
#include "PLVGTreeProduct.h"
#include "WTMap.h"

#include <algorithm>

bool PLTrees::populate(const WTMap* map) {
    if (!PLHarvestable::populate(map)) return false;
    harvestCount_ = std::max(0, WTMap::getIntValueForKey(map, "harvest_count", 0));
    reviveCount_ = std::max(0, WTMap::getIntValueForKey(map, "revive_count", 0));
    return true;
}

WTMap* PLTrees::getMapR() const {
    WTMap* map = PLHarvestable::getMapR();
    map->setInt("harvest_count", harvestCount_);
    map->setInt("revive_count", reviveCount_);
    return map;
}

std::string PLTrees::getAsJSON() const { return PLHarvestable::getAsJSON() + ",\"harvest_count\":" + std::to_string(harvestCount_) + "}"; }
std::string PLTrees::getImagesPath(pl_kObjectOrientation) const {
    if (imagesPath_.empty()) imagesPath_ = PLUtil::getThumnailImagePath(getStoreKey());
    return imagesPath_;
}

PLVGTreeProduct* PLTrees::getMetaModel() const { return dynamic_cast<PLVGTreeProduct*>(getVGObject()); }

int PLTrees::getState() const {
    const PLVGTreeProduct* tree = getMetaModel();
    if (tree && harvestCount_ >= tree->getHarvestFrequency() + reviveCount_) return WITHERED;
    return getPercentComplete() < 100 ? GROWING : READY;
}

float PLTrees::getPercentComplete() const { return PLHarvestable::getPercentComplete(getMetaModel() ? getMetaModel()->getGrowingTime() : 0); }
std::int64_t PLTrees::getRemainingTime() const { return PLUtil::getRemainingTime(getHarvestTime(), getMetaModel() ? getMetaModel()->getGrowingTime() : 0); }
