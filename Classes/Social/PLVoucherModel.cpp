/*
 * Copies one gift card's fields out of a map when it is made; an amount that is absent becomes -1.
 */
#include "PLVoucherModel.h"

#include "WTMap.h"

PLVoucherModel::PLVoucherModel(const WTMap* map)
    : receiver_(WTMap::getStringValueForKey(map, "receiver_id", "")), sender_(WTMap::getStringValueForKey(map, "sender_id", "")),
      senderName_(WTMap::getStringValueForKey(map, "sender_name", "")), time_(WTMap::getLongLongValueForKey(map, "ts", 0)),
      amount_(WTMap::getIntValueForKey(map, "amount", -1)) {}
