// A pack of gems at a discount that was chosen for the player, as the saved game knows it: there is one record for each
// store platform.
#pragma once

#include "PLRecord.h"

#include <cstdint>
#include <string>

class WTMap;

class PLSpecialOfferModel : public PLRecord {
public:
    void populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getCid() const { return cid_; }
    int getDiscount() const { return discount_; }     // percent
    const std::string& getBundleId() const { return product_; }
    std::int64_t getLastSeenAt() const { return lastSeenAt_; }        // when it began
    int getOfferDuration() const { return duration_; }
    std::int64_t getMasterExpireTime() const { return windowEnd_; }
    bool isOfferExpired() const;

    // Both are recorded for the saved game
    void forceExpireOffer();
    void updateOfferValues(std::int64_t lastSeen, std::int64_t windowEnd, int duration, const std::string& product, int discount, const std::string& platform);

private:
    void record();
    std::string cid_, product_;
    std::int64_t lastSeenAt_ = -1, windowEnd_ = 0;
    int discount_ = 0, duration_ = 0;
};
