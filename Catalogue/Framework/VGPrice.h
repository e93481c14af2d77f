// An amount in one currency, as the catalogue writes it.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class VGPrice : public WTObject {
public:
    explicit VGPrice(std::string_view entry)
        : currency_(static_cast<short>(VGUtil::getIntField(entry))), amount_(VGUtil::getIntField(entry)) {}
    short getCurrency() const { return currency_; }
    int getAmount() const { return amount_; }

private:
    short currency_;
    int amount_;
};
