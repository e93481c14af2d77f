// The sale price at which a decoration was shown to the player.
#pragma once

#include "WTObject.h"

#include <string>

class PLDecorationItemSaleModel : public WTObject {
public:
    void populate(const std::string& key, int price, int rate) {
        key_ = key;
        price_ = price;
        rate_ = rate;
    }
    const std::string& getMetaKey() const { return key_; }
    int getDiscountedPrice() const { return price_; }
    int getDiscountRate() const { return rate_; }                     // percent

private:
    std::string key_;
    int price_ = 0, rate_ = -1;
};
