// What the offers that exist once for each store platform have in common, as the saved game knows them: a discount that
// the server opens for a window of time, once in each, and that then runs for a while. PLPlatformOffers keeps them.
#pragma once

#include "Game.h"
#include "PLRecord.h"
#include "PLTypes.h"

#include <cstdint>
#include <string>

class PLPlatformOffer : public PLRecord {
public:
    void populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getCid() const { return cid_; }                // the platform's number
    int getDiscount() const { return discount_; }     // percent
    std::int64_t getLastSeenAt() const { return lastSeenAt_; }        // when it began
    int getOfferDuration() const { return duration_; }
    std::int64_t getMasterExpireTime() const { return windowEnd_; }   // tells one window from another
    std::int64_t getOfferRemainingTime() const;       // seconds, never below 0
    bool isOfferExpired() const;
    // The window is open, and this offer is from another one.
    bool isRenewedBy(std::int64_t windowStart, std::int64_t windowEnd) const;
    void limitStart();                                // after a clock that was ahead

protected:
    // `begun`: what a new record and a saved one without that entry hold for it.
    PLPlatformOffer(pl_kObjectType kind, std::int64_t begunIfNew, std::int64_t begunIfMissing)
        : lastSeenAt_(begunIfNew), kind_(kind), begunIfMissing_(begunIfMissing) {}
    // Each is recorded for the saved game
    void set(const std::string& platform, std::int64_t begun, std::int64_t windowEnd, int duration, int discount);
    void begin();
    void end();

    std::int64_t lastSeenAt_, windowEnd_ = 0;
    int discount_ = 0, duration_ = 0;

private:
    void record();
    const pl_kObjectType kind_;
    const std::int64_t begunIfMissing_;
    std::string cid_;
};
