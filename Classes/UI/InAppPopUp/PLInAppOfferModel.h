// The sale or bonus that runs on one pack of the currency store.
#pragma once

#include "WTObject.h"

enum kInAppOfferType : int { kInAppOfferNone = 0, kInAppOfferSale = 1, kInAppOfferBonus = 2 };

class PLInAppOfferModel : public WTObject {
public:
    PLInAppOfferModel() = default;
    PLInAppOfferModel(int rate, kInAppOfferType type) : rate_(rate), type_(type) {}
    int getOfferRate() const { return rate_; }        // percent
    kInAppOfferType getOfferType() const { return type_; }

private:
    int rate_ = 0;
    kInAppOfferType type_ = kInAppOfferNone;
};
