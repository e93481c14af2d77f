// The starter pack that is offered: gems, coins and a decoration.
#pragma once

#include "PLPackModel.h"

class PLStarterPackModel : public PLPackModel {
public:
    PLStarterPackModel();
    int getGems() const { return static_cast<int>(numberOf("starter_pack_gems")); }
    int getCoins() const { return static_cast<int>(numberOf("starter_pack_coins")); }
    std::string getDecoItemKey() const { return textOf("starter_pack_deco_item_key"); }
    float getPackagePrice() const { return priceOf("starter_pack_price"); }
    int getPackageDiscountRate() const { return static_cast<int>(numberOf("starter_pack_discount_rate")); }     // percent
    void give() const;                                // to the player, who paid for it
    float getGackageDiscountedPrice() const { return priceOf("starter_pack_discounted_price"); }
};
