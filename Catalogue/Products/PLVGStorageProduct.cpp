/*
 * Reads a store's initial capacity and its upgrades, and finds an upgrade by level. populate files
 * the upgrades in a map under the level as decimal text, and getUpgradeForLevel builds the same
 * text to look one up.
 */
#include "PLVGStorageProduct.h"

#include "PLVGUpgradeInfo.h"
#include "VGColumns.h"
#include "WTMap.h"
#include "WTSqliteStatus.h"

PLVGStorageProduct::PLVGStorageProduct() = default;
PLVGStorageProduct::~PLVGStorageProduct() = default;

std::string PLVGStorageProduct::getQueryCols() const {
    return PLVGGridProduct::getQueryCols() + ",initial_storage_capacity,storage_upgrade_info";
}

void PLVGStorageProduct::populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) {
    PLVGGridProduct::populate(manager, row, status, parent, extra);
    VGColumns columns(row, PLVGGridProduct::COLUMNS);
    initialCapacity_ = columns.narrow();
    if (columns.isNull()) return;
    upgrades_ = makeRef<WTMap>();
    for (const std::string& entry : VGUtil::getEntries(columns.text())) {
        const Ref<PLVGUpgradeInfo> upgrade = makeRef<PLVGUpgradeInfo>(entry);
        if (!upgrade->isValid()) {
            status.setCode(WTSqliteStatus::INVALID_DATA);
            // Upgrades filed before the bad entry stay in the map.
            return;
        }
        upgrades_->setKeyValue(std::to_string(upgrade->getUpgradeLevel()), upgrade);
    }
}

PLVGUpgradeInfo* PLVGStorageProduct::getUpgradeForLevel(int level) const {
    // No map gives null, and so does a value of another type, through dynamic_cast. The pointer is
    // borrowed from the map.
    return upgrades_ ? dynamic_cast<PLVGUpgradeInfo*>(upgrades_->getValueForKey(std::to_string(level))) : nullptr;
}
