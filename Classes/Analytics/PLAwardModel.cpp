/*
 * Reads an award and its items from a server's map, skipping entries that are not maps.
 */
#include "PLAwardModel.h"

#include "PLAwardItemModel.h"
#include "WTMap.h"

bool PLAwardModel::populate(const WTMap* map) {
    senderId_ = WTMap::getIntValueForKey(map, "sender_id", -1);
    senderType_ = WTMap::getIntValueForKey(map, "sender_type", -1);
    senderName_ = WTMap::getStringValueForKey(map, "sender_name", "");
    message_ = WTMap::getStringValueForKey(map, "message", "");
    // A missing time becomes 4294967295, since -1 wraps around in 32 unsigned bits.
    updatedAt_ = static_cast<std::uint32_t>(WTMap::getLongValueForKey(map, "updated_at", -1));
    // A new list, so that populating again does not add to the old items.
    items_ = makeRef<WTArray>();
    const auto* sent = map ? map->getValueForKey<WTArray>("award_items") : nullptr;
    for (std::size_t i = 0; sent && i < sent->count(); ++i) {
        const auto* item = sent->getValueAtIndex<WTMap>(i);
        if (!item) continue;
        const Ref<PLAwardItemModel> model = makeRef<PLAwardItemModel>();
        model->populate(item);
        items_->add(model);
    }
    return true;
}
