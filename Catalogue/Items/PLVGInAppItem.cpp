/*
 * Reads a pack's row in the column order of getQueryCols. Sale percentages come from a
 * comma-separated column, sale prices from a JSON map. The two queries look them up separately, so
 * a percentage may be listed without having a price.
 */
#include "PLVGInAppItem.h"

#include "VGColumns.h"
#include "VGLoadUtil.h"
#include "WTInt.h"
#include "WTMap.h"

PLVGInAppItem::PLVGInAppItem() = default;
PLVGInAppItem::~PLVGInAppItem() = default;

std::string PLVGInAppItem::getQueryCols() const {
    return baseColumns() + ",bundle_identifier," + VGLoadUtil::getLocalName("description") +
           ",points,price_tier,value,type,display_order,available_sale_sku,min_version,max_version,available_sale_values,should_display";
}

void PLVGInAppItem::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGItem::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 3);
    bundleIdentifier_ = columns.text();
    description_ = columns.text();
    points_ = columns.integer();
    priceTier_ = static_cast<std::int16_t>(columns.integer(-1));
    value_ = static_cast<float>(columns.real());
    type_ = columns.integer(-1);
    displayOrder_ = columns.integer(999);
    saleSkus_ = makeRef<WTArray>();
    // The view below points into this string, so it needs a name that outlives the loop.
    const std::string skus = columns.text();
    // Each call cuts one field off the front: "10,20" adds 10, then 20, and the loop ends when
    // nothing is left.
    for (std::string_view rest = skus; !rest.empty();) saleSkus_->addValue(makeRef<WTInt>(VGUtil::getIntField(rest)));
    minVersion_ = columns.minimumVersion();
    maxVersion_ = columns.maximumVersion();
    saleValues_ = columns.map("{}");
    shouldDisplay_ = columns.flag();
}

bool PLVGInAppItem::isSaleSKUAddedForSalePercent(int percent) const {
    for (std::size_t i = 0; saleSkus_ && i < saleSkus_->count(); ++i)
        if (saleSkus_->getIntValueAtIndex(i, -1) == percent) return true;
    return false;
}

// With {"20": 1.99}, rate 20 gives 1.99 and rate 30 falls back to value_; a listed price of 0
// counts as a price.
float PLVGInAppItem::getOfferValueForRate(int percent) const {
    const auto price = saleValues_ ? static_cast<float>(WTMap::getDoubleValueForKey(saleValues_, std::to_string(percent), -1)) : -1;
    return price < 0 ? value_ : price;
}
