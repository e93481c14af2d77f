// The offer pack that is offered: gems, coins and some of five goods.
#pragma once

#include "PLPackModel.h"

#include <array>

class PLOfferPackModel : public PLPackModel {
public:
    PLOfferPackModel();
    int getGems() const { return static_cast<int>(numberOf("offer_pack_gems")); }
    int getCoins() const { return static_cast<int>(numberOf("offer_pack_coins")); }
    std::array<std::string, 5> getItemKeys() const;
    float getPackagePrice() const { return priceOf("offer_pack_price"); }
};
