/*
 * Reads one award item from a server's map, with -1 or empty text for missing fields.
 */
#include "PLAwardItemModel.h"

#include "WTMap.h"

bool PLAwardItemModel::populate(const WTMap* map) {
    awardType_ = WTMap::getIntValueForKey(map, "award_type", -1);
    amount_ = WTMap::getIntValueForKey(map, "amount", -1);
    metaId_ = WTMap::getStringValueForKey(map, "meta_id", "");
    return true;
}
