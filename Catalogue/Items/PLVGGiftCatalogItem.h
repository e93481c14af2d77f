// A gift of the gift catalogue.
#pragma once

#include "VGItem.h"

// Holds one gift row with its time span, version range and list of weighted contents. The plain
// getters return what populate stored. The two methods ending in R build a new map at each call
// and leave the item unchanged.
class WTArray;
class WTMap;

class PLVGGiftCatalogItem : public VGItem {
public:
    PLVGGiftCatalogItem();
    ~PLVGGiftCatalogItem() override;
    const std::string& getGiftDesc() const { return description_; }
    int getNoOfVoucher() const { return vouchers_; }
    int getGemsAwarded() const { return gems_; }
    std::int64_t getStartTime() const { return start_; }
    std::int64_t getEndTime() const { return end_; }
    int getDisplayOrder() const { return displayOrder_; }
    float getMinimumVersion() const { return minVersion_; }
    float getMaximumVersion() const { return maxVersion_; }
    // Both ends are needed: a start of 100 with an end of 0 gives false.
    bool isTimeBase() const { return start_ != 0 && end_ != 0; }
    // New maps that the caller owns: key to weight; what a draw gives ("meta_id", "type", "quantity").
    WTMap* getProbabilityMapWithSumR(float& sum) const;
    // Each call draws again, so a caller must keep the map to keep the result.
    WTMap* getGiftItemInfoR() const;
    bool compare(const WTObject* other, bool caseSensitive, bool descending) const override;
    std::string getQueryCols() const override;
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* parent, void* extra) override;

private:
    std::string description_;
    int vouchers_ = 0, gems_ = 0, displayOrder_ = 0;
    std::int64_t start_ = 0, end_ = 0;
    float minVersion_ = 1, maxVersion_ = -1;
    Ref<WTArray> probabilities_;
};
