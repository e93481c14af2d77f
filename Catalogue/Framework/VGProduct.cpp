/*
 * Adds prices, version range, roles, flags and level to an item. VGItem reads and registers the
 * node first; then columns 3 to 10 follow in the order in which getQueryCols() appends them, so
 * both must change together. A negative price sets INVALID_DATA in the status and ends the reading
 * of the row.
 */
#include "VGProduct.h"

#include "VGBuyBucket.h"
#include "VGSellBucket.h"
#include "VGUtil.h"
#include "WTMapI.h"
#include "WTNull.h"
#include "WTSqliteStatus.h"

#include <algorithm>
#include <cstdlib>

VGProduct::VGProduct() = default;
VGProduct::~VGProduct() = default;

VGBuyBucket* VGProduct::getBuyBucketForCurrency(int currency) const {
    return buyBuckets_ ? static_cast<VGBuyBucket*>(buyBuckets_->getValueForKey(currency)) : nullptr;
}

VGSellBucket* VGProduct::getSellBucketForCurrency(int currency) const {
    return sellBuckets_ ? static_cast<VGSellBucket*>(sellBuckets_->getValueForKey(currency)) : nullptr;
}

// Without a role map the answer is false for each role.
bool VGProduct::isVisibleTo(int role) const { return visibleTo_ && visibleTo_->getValueForKey(role); }

std::string VGProduct::getQueryCols() const {
    return baseColumns() + ",_buy_buckets,_sell_buckets,_min_version,_max_version,_visible_to,_is_new,_is_active,_visible_from_level";
}

// One bucket for each currency; false at a negative amount.
template <class Bucket>
static bool readBuckets(sqlite3_stmt* row, int column, Ref<WTMapI>& buckets) {
    // A null column leaves the map null, which the bucket getters check for.
    if (WTSqliteDbObject::isNull(row, column)) return true;
    buckets = makeRef<WTMapI>();
    for (const std::string& entry : VGUtil::getEntries(WTSqliteDbObject::getStringVal(row, column, ""))) {
        // "2,150" becomes currency 2 with amount 150.
        const Ref<Bucket> bucket = makeRef<Bucket>(entry);
        if (bucket->getAmount() < 0) return false;
        buckets->setKeyValue(bucket->getCurrency(), bucket);
    }
    return true;
}

void VGProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    // The creation reference is gone after this call; from here on the maps keep the object alive.
    VGItem::populate(manager, row, status, parent, extra);
    if (!readBuckets<VGBuyBucket>(row, 3, buyBuckets_) || !readBuckets<VGSellBucket>(row, 4, sellBuckets_)) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    // A minimum below 1 is raised to 1, so 0.5 becomes 1.
    minVersion_ = std::max(1.0f, static_cast<float>(getDoubleVal(row, 5, 1)));
    maxVersion_ = static_cast<float>(getDoubleVal(row, 6, -1));
    // A maximum below 1 means none: 0 becomes -1, while 1.2 stays.
    if (maxVersion_ < 1) maxVersion_ = -1;
    const std::vector<std::string> roles = VGUtil::getEntries(getStringVal(row, 7, ""));
    // The first entry is a switch and the others are roles: "1|3|5" admits roles 3 and 5, "0|3"
    // makes no map.
    if (!roles.empty() && std::atoi(roles.front().c_str()) != 0) {
        visibleTo_ = makeRef<WTMapI>();
        // The value only marks presence, as isVisibleTo() tests for non-null.
        for (std::size_t i = 1; i < roles.size(); ++i) visibleTo_->setKeyValue(std::atoi(roles[i].c_str()), makeRef<WTNull>());
    }
    new_ = getIntVal(row, 8, 0) != 0;
    active_ = getIntVal(row, 9, 0) != 0;
    visibleFromLevel_ = getIntVal(row, 10, 0);
}
