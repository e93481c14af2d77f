/*
 * Reads the shop's slot prices, social slot numbers, deletion cost and advertisement terms, five
 * columns behind the grid product's. A negative slot price stops the reading at once, while a
 * negative deletion or advertisement cost is flagged after the last column.
 */
#include "PLVGRoadsideShopProduct.h"

#include "PLVGUnlockInfo.h"
#include "VGColumns.h"
#include "WTInt.h"
#include "WTSqliteStatus.h"

#include <algorithm>

PLVGRoadsideShopProduct::PLVGRoadsideShopProduct() = default;
PLVGRoadsideShopProduct::~PLVGRoadsideShopProduct() = default;

std::string PLVGRoadsideShopProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() +
           ",slot_unlock_info,slot_social_unlock_info,sale_delete_cost,free_ad_time_interval,free_ad_cost";
}

void PLVGRoadsideShopProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    slotsUnlock_ = columns.list<PLVGUnlockInfo>();
    // The static_cast relies on the list call above, which builds the entries as PLVGUnlockInfo.
    if (slotsUnlock_ && std::any_of(slotsUnlock_->begin(), slotsUnlock_->end(), [](const auto& unlock) {
            return static_cast<const PLVGUnlockInfo*>(unlock.get())->getCost() < 0; })) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    if (!columns.isNull()) {
        slotsSocialUnlock_ = makeRef<WTArray>();
        for (const std::string& entry : VGUtil::getEntries(columns.text())) {
            std::string_view fields = entry;
            slotsSocialUnlock_->addValue(makeRef<WTInt>(VGUtil::getIntField(fields)));
        }
    } else {
        // Steps over the null column; without this read sale_delete_cost would be taken from the
        // column before it.
        columns.integer();
    }
    saleDeleteCost_ = static_cast<std::int16_t>(columns.integer());
    freeAdInterval_ = columns.narrow();
    freeAdCost_ = static_cast<std::int16_t>(columns.integer());
    // The test sees the 16-bit values: 40000 has wrapped to -25536 and is refused as negative.
    if (saleDeleteCost_ < 0 || freeAdCost_ < 0) status.setCode(WTSqliteStatus::INVALID_DATA);
}
