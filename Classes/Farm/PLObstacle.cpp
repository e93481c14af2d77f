#include "PLObstacle.h"

#include "PLUtil.h"
#include "PLVGObstacleItem.h"

PLVGObstacleItem* PLObstacle::getMetaModel() const { return dynamic_cast<PLVGObstacleItem*>(getVGObject()); }

std::string PLObstacle::getImagesPath(pl_kObjectOrientation) const {
    if (imagesPath_.empty()) imagesPath_ = PLUtil::getThumnailImagePath(getStoreKey());
    return imagesPath_;
}
