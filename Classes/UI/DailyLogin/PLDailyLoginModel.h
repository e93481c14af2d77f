// What the store sells for the daily wheel: one spin, and the double bonus, which is owned for good. From the server's
// configuration.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class PLDailyLoginModel : public WTObject {
public:
    // False at the first price or product that is no good.
    bool populate(const WTMap* pack);
    float getPackagePrice() const { return price_; }
    const std::string& getPackageBundleId() const { return product_; }
    float getPriceForDoubleSpin() const { return doublePrice_; }
    const std::string& getBundleIdForDoubleSpin() const { return doubleProduct_; }

private:
    float price_ = -1, doublePrice_ = -1;
    std::string product_, doubleProduct_;
};
