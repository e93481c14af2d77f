// A pack of gems or coins in the currency store.
#pragma once

#include "VGItem.h"

// Holds one pack of the currency store. populate fills it from a row, the getters hand the values
// out, and the two sale queries search saleSkus_ and saleValues_. The item holds references to
// both containers but lends out bare pointers, so a caller that keeps one beyond the item's life
// needs its own reference.
class WTArray;
class WTMap;

class PLVGInAppItem : public VGItem {
public:
    PLVGInAppItem();
    ~PLVGInAppItem() override;
    const std::string& getBundleIdentifier() const { return bundleIdentifier_; }
    const std::string& getDescription() const { return description_; }
    int getPoints() const { return points_; }
    int getPriceTier() const { return priceTier_; }
    float getDefaultPrice() const { return value_; }
    int getPremiumItemType() const { return type_; }
    int getDisplayOrder() const { return displayOrder_; }
    float getMinmumVersion() const { return minVersion_; }
    float getMaximumVersion() const { return maxVersion_; }
    bool getShouldDisplay() const { return shouldDisplay_; }
    WTArray* getAvailableSaleSku() const { return saleSkus_; }         // borrowed
    WTMap* getSaleValuesMap() const { return saleValues_; }            // borrowed; null when unreadable
    bool isSaleSKUAddedForSalePercent(int percent) const;
    // Returns the default price when the map is absent or has no price, or a negative one, for the
    // percentage.
    float getOfferValueForRate(int percent) const;
    std::string getResourceCheckPath(short kind) const override { return gameResourceCheckPath(kind); }
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::string bundleIdentifier_, description_;
    int points_ = 0, type_ = 2, displayOrder_ = 999;
    std::int16_t priceTier_ = -1;
    float value_ = 0, minVersion_ = 1, maxVersion_ = -1;
    // Null until populate, which then makes a list even when the column is empty.
    Ref<WTArray> saleSkus_;
    Ref<WTMap> saleValues_;
    bool shouldDisplay_ = false;
};
