/*
 * Fills a level offer from the server's map: id and prices first, then the items, then the texts
 * in the player's language.
 */
#include "PLLevelOfferModel.h"

#include "PLNewsPanelManager.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"

bool PLLevelOfferModel::populate(const WTMap* offer) {
    const std::string id = offer ? WTMap::getStringValueForKey(offer, "offer_id", "") : "";
    if (!PLUtil::isPlainName(id)) return false;           // it names a stored setting
    id_ = id;
    price_ = WTMap::getStringValueForKey(offer, "offer_price", "");
    originalPrice_ = WTMap::getStringValueForKey(offer, "orignal_price", "");
    // The list holds only the keys; each count stands in the offer itself under that key, so "a"
    // in the list goes with "a": 3 beside it. Keys after the fourth are dropped.
    for (const std::string& key : PLUtil::readItemKeys(offer->getValueForKey<WTArray>("itemKeys")))
        if (items_.size() < MOST_ITEMS) items_.emplace_back(key, WTMap::getIntValueForKey(offer, key, 0));
    if (const auto* details = offer->getValueForKey<WTMap>("details")) {
        const std::string suffix = PLNewsPanelManager::getLanguageSuffix();
        title_ = WTMap::getStringValueForKey(details, "title" + suffix, "");
        description_ = WTMap::getStringValueForKey(details, "detail" + suffix, "");
        discount_ = WTMap::getStringValueForKey(details, "discount" + suffix, "");
    }
    return true;
}
