// The sell price of a product in one currency.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class VGSellBucket : public WTObject {
public:
    explicit VGSellBucket(std::string_view entry)
        : currency_(static_cast<short>(VGUtil::getIntField(entry))), amount_(VGUtil::getIntField(entry)) {}
    short getCurrency() const { return currency_; }
    int getAmount() const { return amount_; }

private:
    short currency_;
    int amount_;
};
