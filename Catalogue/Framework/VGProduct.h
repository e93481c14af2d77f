// An item with prices, a range of application versions and the level that shows it.
#pragma once

#include "VGItem.h"

// Describes an item that can be bought and sold, with price maps by currency, bounds on the
// application version, and visibility by role and level. populate() fills it all from one row, and
// until then the defaults of the fields hold. Buckets are only named here, so code that reads a
// price includes the bucket's header.
class VGBuyBucket;
class VGSellBucket;

class VGProduct : public VGItem {
public:
    VGProduct();
    ~VGProduct() override;
    // The bucket is lent: the product's map owns it.
    VGBuyBucket* getBuyBucketForCurrency(int currency) const;
    VGSellBucket* getSellBucketForCurrency(int currency) const;
    WTMapI* getBuyBuckets() const { return buyBuckets_; }      // null without prices
    WTMapI* getSellBuckets() const { return sellBuckets_; }
    float getMinVersion() const { return minVersion_; }
    float getMaxVersion() const { return maxVersion_; }        // -1: no maximum
    bool isActive() const { return active_; }
    bool isNew() const { return new_; }
    int getVisibleFromLevel() const { return visibleFromLevel_; }
    bool isVisibleTo(int role) const;
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    Ref<WTMapI> buyBuckets_, sellBuckets_, visibleTo_;
    float minVersion_ = 1, maxVersion_ = -1;
    bool active_ = false, new_ = false;
    int visibleFromLevel_ = 0;
};
