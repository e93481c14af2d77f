/*
 * Reads a storable good's six columns behind VGProduct's eleven into eight fields, since one text
 * column carries the lowest, default and highest price. Description and completion xp come after
 * the price check and stay unread when it fails.
 */
#include "PLVGStorageOperationProduct.h"

#include "VGColumns.h"
#include "VGLoadUtil.h"
#include "WTSqliteStatus.h"

std::string PLVGStorageOperationProduct::getQueryCols() const {
    return VGProduct::getQueryCols() + ",storage_type_,sell_price_type_,sell_price_range_,sell_price_count_factor_," +
           VGLoadUtil::getLocalName("description_") + ",completion_xp_";
}

void PLVGStorageOperationProduct::populate(
    WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    VGProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, 11);
    storageType_ = columns.integer();
    sellPriceType_ = columns.integer();
    const std::string range = columns.text();
    std::string_view fields = range;
    minSellPrice_ = VGUtil::getIntField(fields);
    defaultSellPrice_ = VGUtil::getIntField(fields);
    maxSellPrice_ = VGUtil::getIntField(fields);
    sellPriceCountFactor_ = columns.integer();
    // getMaxSellPriceFor builds on these: with a highest price of 10 and a factor of 2, three
    // pieces allow 3 * 10 + 2 * 2 = 34.
    if (minSellPrice_ < 0 || defaultSellPrice_ < 0 || maxSellPrice_ < 0 || sellPriceCountFactor_ < 0) {
        status.setCode(WTSqliteStatus::INVALID_DATA);
        return;
    }
    description_ = columns.text();
    completionXp_ = columns.integer();
}
