// A pack of gems at a discount that was chosen for the player, as the saved game knows it. It runs as soon as it is made.
#pragma once

#include "PLPlatformOffer.h"

class PLSpecialOfferModel : public PLPlatformOffer {
public:
    PLSpecialOfferModel() : PLPlatformOffer(kObjectSpecialOffer, -1, 0) {}
    void populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getBundleId() const { return product_; }

    // Both are recorded for the saved game
    void forceExpireOffer() { end(); }
    void updateOfferValues(
        std::int64_t lastSeen, std::int64_t windowEnd, int duration, const std::string& product, int discount, const std::string& platform);

private:
    std::string product_;
};
