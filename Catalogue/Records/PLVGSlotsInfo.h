// The price of a maker's further place, and the level that opens it.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

class PLVGSlotsInfo : public WTObject {
public:
    explicit PLVGSlotsInfo(std::string_view entry)
        : priceType_(static_cast<std::uint16_t>(VGUtil::getIntField(entry))), price_(VGUtil::getIntField(entry)),
          unlockLevel_(static_cast<std::uint16_t>(VGUtil::getIntField(entry))) {}
    int getPriceType() const { return priceType_; }
    int getPrice() const { return price_; }
    int getUnlockLevel() const { return unlockLevel_; }

private:
    std::uint16_t priceType_;
    int price_;
    std::uint16_t unlockLevel_;
};
