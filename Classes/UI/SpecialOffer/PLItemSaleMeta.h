// The item sale as the server configures it: what is sold, to whom, on which store platforms, and the window of time in
// which it may begin.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>
#include <vector>

class WTMap;

class PLItemSaleMeta : public WTObject {
public:
    explicit PLItemSaleMeta(const WTMap* configuration);              // null: no sale
    const std::string& getMetaId() const { return item_; }
    int getCount() const { return count_; }
    int getDiscount() const { return discount_; }                     // percent
    int getMinLevel() const { return minLevel_; }
    int getOfferDuration() const { return duration_; }
    std::int64_t getStartTime() const { return start_; }
    std::int64_t getEndTime() const { return end_; }                  // also tells one window from another
    const std::vector<int>& getPlatforms() const { return platforms_; }
    bool createsSale() const { return type_ != 0 && type_ != 2; }

private:
    std::string item_;
    int count_ = 0, discount_ = 0, minLevel_ = 0, duration_ = 0;
    std::int64_t start_ = 0, end_ = 0, type_ = 0;
    std::vector<int> platforms_;
};
