/*
 * Reads rewards from configuration maps; entries without a key or a positive quantity are left
 * out, so the result may be shorter than the input.
 */
#include "PLRewardItem.h"

#include "WTArray.h"
#include "WTMap.h"

bool PLRewardItem::populate(const WTMap* map) {
    key_ = map ? WTMap::getStringValueForKey(map, "item_key", "") : "";
    quantity_ = map ? WTMap::getIntValueForKey(map, "quantity", 0) : 0;
    return !key_.empty() && quantity_ > 0;
}

Ref<WTArray> PLRewardItem::readAll(const WTArray* items) {
    Ref<WTArray> read = makeRef<WTArray>();
    // A null list gives an empty array, not null.
    for (std::size_t i = 0; items && i < items->count(); ++i) {
        const Ref<PLRewardItem> item = makeRef<PLRewardItem>();
        if (item->populate(items->getValueAtIndex<WTMap>(i))) read->addValue(item);
    }
    return read;
}
