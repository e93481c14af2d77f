#include "PLCustomOfferModel.h"

#include "PLNewsPanelManager.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTString.h"

PLCustomOfferModel::PLCustomOfferModel() = default;
PLCustomOfferModel::~PLCustomOfferModel() = default;

void PLCustomOfferModel::populate(const WTMap* offer) {
    const auto number = [offer](const char* key, int fallback) { return WTMap::getIntValueForKey(offer, key, fallback); };
    const auto price = [offer](const char* key) { return static_cast<float>(WTMap::getDoubleValueForKey(offer, key, -1)); };
    const std::string suffix = PLNewsPanelManager::getLanguageSuffix();
    const auto* descriptions = offer->getValueForKey<WTMap>("des");
    const auto* titles = offer->getValueForKey<WTMap>("title");
    type_ = number("offer_type", 1);
    gems_ = number("gems", -1);
    coins_ = number("coins", -1);
    itemCount_ = number("itemCount", -1);
    winterSale_ = WTMap::getBoolValueForKey(offer, "isWinterSale", false);
    price_ = price("price");
    originalPrice_ = price("price_orig");
    items_ = offer->getValueForKey<WTArray>("itemKeys");
    picture_ = WTMap::getStringValueForKey(offer, "bgName", "");
    description_ = descriptions ? WTMap::getStringValueForKey(descriptions, "des" + suffix, "") : "";
    product_ = WTMap::getStringValueForKey(offer, "bundleId", "");
    if (type_ != WITH_PICTURE || !titles) return;
    title_ = WTMap::getStringValueForKey(titles, "title" + suffix, "");
    discount_ = WTMap::getStringValueForKey(titles, "off" + suffix, "");
}

std::string PLCustomOfferModel::getFirstKeyItem() const {
    const auto* key = items_ && items_->count() > 0 ? items_->getValueAtIndex<WTString>(0) : nullptr;
    return key ? key->getValue() : "";
}
