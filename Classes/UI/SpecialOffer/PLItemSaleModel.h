// A sale of some of one good at a discount, as the saved game knows it: there is one record for each store platform. It
// runs from the moment at which the player first sees it in the newspaper.
#pragma once

#include "PLRecord.h"

#include <cstdint>
#include <string>

class VGProduct;

class PLItemSaleModel : public PLRecord {
public:
    static constexpr std::int64_t NOT_SEEN = -99;
    void populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getCid() const { return cid_; }
    const std::string& getItemId() const { return itemId_; }
    int getQuantity() const { return quantity_; }
    int getDiscount() const { return discount_; }     // percent
    std::int64_t getLastSeenAt() const { return lastSeenAt_; }
    int getOfferDuration() const { return duration_; }
    std::int64_t getMasterExpireTime() const { return windowEnd_; }
    std::int64_t getOfferRemainingTime() const;
    bool isForgotten() const;                         // never seen, and its window lies long back
    bool isActive() const;

    // Each is recorded for the saved game
    void startOfferTime();
    void acceptOffer();                               // the sale is over
    void updateOfferValues(std::int64_t windowEnd, int duration, const std::string& item, int quantity, int discount, const std::string& platform);

    // What all of it costs; the product is null when the catalogue has no such good.
    struct Price {
        VGProduct* product = nullptr;
        int currency = 0, regular = 0, reduced = 0;
    };
    Price getPrice() const;

private:
    void record();
    std::string cid_, itemId_;
    std::int64_t lastSeenAt_ = NOT_SEEN, windowEnd_ = 0;
    int quantity_ = 0, discount_ = 0, duration_ = 0;
};
