/*
 * Holds one record as ids, a number and a boost factor, and looks its recipe up in the catalogue
 * by meta id when asked. The factor is stored with the record, so a later change of the maker's
 * boost does not alter it by itself.
 */
#include "PLMakerOperationModel.h"

#include "PLVGOperationProduct.h"
#include "WTMap.h"

#include <algorithm>

PLMakerOperationModel::PLMakerOperationModel(std::string cid, std::string makerId, std::string metaId, int boostFactor)
    : cid_(std::move(cid)), makerId_(std::move(makerId)), metaId_(std::move(metaId)) { setBoostUpFactor(boostFactor); }

// Keeps the factor at 1 or more, which getDuration relies on when it divides.
void PLMakerOperationModel::setBoostUpFactor(int factor) { boostFactor_ = std::max(1, factor); }

bool PLMakerOperationModel::populate(const WTMap* map) {
    cid_ = WTMap::getStringValueForKey(map, "cid", "");
    order_ = WTMap::getIntValueForKey(map, "order_id", -1);
    makerId_ = WTMap::getStringValueForKey(map, "maker_id", "");
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    setBoostUpFactor(WTMap::getIntValueForKey(map, "boostUpFactor", 1));
    // The fields are already overwritten when this fails, so the caller should drop the record, as
    // PLMakerBook does.
    return !cid_.empty() && order_ != -1 && !makerId_.empty() && !metaId_.empty();
}

WTMap* PLMakerOperationModel::getMapR() const {
    auto* map = new WTMap();
    map->setString("cid", cid_);
    map->setInt("order_id", order_);
    map->setString("maker_id", makerId_);
    map->setString("meta_id", metaId_);
    map->setInt("boostUpFactor", boostFactor_);
    return map;
}

PLVGOperationProduct* PLMakerOperationModel::getRecipe() const { return VGObject::get<PLVGOperationProduct>(metaId_); }

std::int64_t PLMakerOperationModel::getDuration() const {
    const PLVGOperationProduct* recipe = getRecipe();
    // Whole seconds, rounded down: 100 seconds at factor 3 take 33. A negative time counts as 0,
    // as does a missing recipe.
    return recipe ? std::max(0, recipe->getProcessingTime()) / boostFactor_ : 0;
}
