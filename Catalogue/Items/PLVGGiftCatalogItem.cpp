/*
 * Reads a gift of the catalogue and draws its content by weight. populate keeps the possible
 * contents as a list; getGiftItemInfoR turns that list into weights and their sum through
 * getProbabilityMapWithSumR, lets PLUtil::getByProbability pick a key, and goes back to the list
 * for the type and quantity of that key. populate must read the columns in the order of
 * getQueryCols.
 */
#undef BELOW_Classes     // times and chances are read as the game's own
#include "PLVGGiftCatalogItem.h"

#include "PLUtil.h"
#include "VGColumns.h"
#include "VGLoadUtil.h"
#include "WTFloat.h"
#include "WTMap.h"

PLVGGiftCatalogItem::PLVGGiftCatalogItem() = default;
PLVGGiftCatalogItem::~PLVGGiftCatalogItem() = default;

std::string PLVGGiftCatalogItem::getQueryCols() const {
    return baseColumns() + "," + VGLoadUtil::getLocalName("description") +
           ",no_of_vouchers,gems_awarded,start_time,end_time,display_order,probabilities,min_version,max_version";
}

void PLVGGiftCatalogItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    description_ = columns.text();
    vouchers_ = columns.integer();
    gems_ = columns.integer();
    start_ = PLUtil::getTimestampFromTimeString(columns.text());
    end_ = PLUtil::getTimestampFromTimeString(columns.text());
    displayOrder_ = columns.integer();
    probabilities_ = columns.array("");
    minVersion_ = columns.minimumVersion();
    maxVersion_ = columns.maximumVersion();
}

WTMap* PLVGGiftCatalogItem::getProbabilityMapWithSumR(float& sum) const {
    Ref<WTMap> weights = makeRef<WTMap>();
    sum = 0;
    for (std::size_t i = 0; probabilities_ && i < probabilities_->count(); ++i) {
        const auto* entry = dynamic_cast<const WTMap*>(probabilities_->getValueAtIndex(i));
        const auto weight = static_cast<float>(WTMap::getDoubleValueForKey(entry, "probability", 0));
        weights->setKeyValue(WTMap::getStringValueForKey(entry, "meta_id", ""), makeRef<WTFloat>(weight));
        // Weights of 30 and 70 give a sum of 100; the draw gets this total along with the map.
        sum += weight;
    }
    // Gives up the reference held here, so the caller must adopt or release the map.
    return weights.detach();
}

WTMap* PLVGGiftCatalogItem::getGiftItemInfoR() const {
    Ref<WTMap> gift = makeRef<WTMap>();
    float sum = 0;
    const Ref<WTMap> weights = Ref<WTMap>::adopt(getProbabilityMapWithSumR(sum));
    const std::string key = PLUtil::getByProbability(weights, sum);
    // A key of "0" stops the search before it begins, and the caller gets an empty map, not null.
    for (std::size_t i = 0; key != "0" && probabilities_ && i < probabilities_->count(); ++i) {
        const auto* entry = dynamic_cast<const WTMap*>(probabilities_->getValueAtIndex(i));
        if (WTMap::getStringValueForKey(entry, "meta_id", "") != key) continue;
        gift->setString("meta_id", key);
        gift->setInt("type", WTMap::getIntValueForKey(entry, "type", 0));
        gift->setInt("quantity", WTMap::getIntValueForKey(entry, "quantity", 0));
    }
    return gift.detach();
}

bool PLVGGiftCatalogItem::compare(const WTObject* other, bool, bool) const {
    const auto* gift = dynamic_cast<const PLVGGiftCatalogItem*>(other);
    // Lower display order comes first; both flags are ignored, and null or another type gives
    // false.
    return gift && displayOrder_ < gift->displayOrder_;
}
