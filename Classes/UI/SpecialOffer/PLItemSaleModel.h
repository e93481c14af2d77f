// A sale of some of one good at a discount, as the saved game knows it. It runs from the moment at which the player first
// sees it in the newspaper.
#pragma once

#include "PLPlatformOffer.h"

class VGProduct;

class PLItemSaleModel : public PLPlatformOffer {
public:
    static constexpr std::int64_t NOT_SEEN = -99;
    PLItemSaleModel() : PLPlatformOffer(kObjectItemSale, NOT_SEEN, NOT_SEEN) {}
    void populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getItemId() const { return itemId_; }
    int getQuantity() const { return quantity_; }
    bool isForgotten() const;                         // never seen, and its window lies long back
    bool isActive() const;

    // Each is recorded for the saved game
    void startOfferTime() { begin(); }
    void acceptOffer() { end(); }                     // the sale is over
    void updateOfferValues(
        std::int64_t windowEnd, int duration, const std::string& item, int quantity, int discount, const std::string& platform);

    // What all of it costs; the product is null when the catalogue has no such good.
    struct Price {
        VGProduct* product = nullptr;
        int currency = 0, regular = 0, reduced = 0;
    };
    Price getPrice() const;

private:
    std::string itemId_;
    int quantity_ = 0;
};
