/*
 * Turns one entry of the feed into an offer, with a fallback for each number that is missing, and
 * judges at the end whether it can be sold.
 */
#include "PLCustomOfferModel.h"

#include "PLNewsPanelManager.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"

bool PLCustomOfferModel::populate(const WTMap* offer) {
    if (!offer || offer->count() == 0) return true;
    const auto number = [offer](const char* key, int fallback) { return WTMap::getIntValueForKey(offer, key, fallback); };
    const auto word = [offer](const char* key) { return WTMap::getStringValueForKey(offer, key, ""); };
    const std::string suffix = PLNewsPanelManager::getLanguageSuffix();
    const auto localised = [offer, &suffix](const char* map, const char* key) {
        // The text is looked up inside a map of its own, under the key with the language's suffix
        // added. A missing map or language gives an empty text.
        const auto* texts = offer->getValueForKey<WTMap>(map);
        return texts ? WTMap::getStringValueForKey(texts, key + suffix, "") : "";
    };
    gems_ = number("gems", -1);
    coins_ = number("coins", -1);
    winterSale_ = WTMap::getBoolValueForKey(offer, "isWinterSale", false);
    price_ = WTMap::getFloatValueForKey(offer, "price", -1);
    originalPrice_ = WTMap::getFloatValueForKey(offer, "price_orig", -1);
    items_ = PLUtil::readItemKeys(offer->getValueForKey<WTArray>("itemKeys"));
    itemCount_ = number("itemCount", -1);
    type_ = number("offer_type", BOUGHT_AT_ONCE);
    description_ = localised("des", "des");
    if (const std::string picture = word("bgName"); PLUtil::isPlainName(picture)) picture_ = picture;
    if (type_ == WITH_PICTURE) {
        title_ = localised("title", "title");
        // The discount's text stands in the same map as the title, under another key.
        discount_ = localised("title", "off");
    }
    product_ = word("bundleId");
    // A price of 0 passes, since only -1 stands for a missing one. A missing offer_type has become
    // BOUGHT_AT_ONCE above, so the type fails only when the feed itself says -1.
    return price_ != -1 && type_ != -1 && !product_.empty();
}
