// The mega sale as the server configures it: a large pack for a limited time.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>
#include <vector>

class WTMap;

class PLMegaSaleMeta : public WTObject {
public:
    static constexpr int MEGA_SALE = 1, WINTER_SALE = 2;              // kinds

    void populate(const WTMap* terms, int kindIfMissing = -1);
    void write(WTMap* to) const;                      // what a running sale keeps of it
    bool isEnable() const { return enabled_; }
    int getNumberGems() const { return gems_; }
    int getNumberCoins() const { return coins_; }
    int getOfferType() const { return type_; }
    double getPackagePrice() const { return price_; }
    int getLevelRequired() const { return level_; }
    const std::vector<std::string>& getItemKeys() const { return items_; }    // eleven; some may be empty
    const std::string& getPackageBundleId() const { return product_; }
    std::int64_t getPackageExpireAfter() const { return duration_; }          // seconds

private:
    bool enabled_ = false;
    int gems_ = -1, coins_ = -1, type_ = -1, level_ = 4;
    double price_ = -1;
    std::vector<std::string> items_;
    std::string product_;
    std::int64_t duration_ = -1;
};
