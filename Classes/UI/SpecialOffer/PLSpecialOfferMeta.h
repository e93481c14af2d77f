// The special offer as the server configures it: the window of time in which it may be made, and for each way in which
// players spend money the pack of gems that suits it.
#pragma once

#include "WTObject.h"
#include "engine/Object.h"

#include <cstdint>
#include <string>
#include <vector>

class WTMap;

// What one kind of player is offered.
class PLOfferData : public WTObject {
public:
    explicit PLOfferData(const WTMap* data);          // null: nothing
    std::int64_t getMaxGems() const { return maxGems_; }              // who has more gets no offer; -1: everybody does
    int getDiscountRate() const { return discount_; }                 // percent
    const std::string& getBundleId() const { return product_; }

private:
    std::int64_t maxGems_ = -1;
    int discount_ = 0;
    std::string product_;
};

class PLSpecialOfferMeta : public WTObject {
public:
    explicit PLSpecialOfferMeta(const WTMap* configuration);
    ~PLSpecialOfferMeta() override;
    bool isEnable() const { return flag("special_offers_is_enable", false); }
    bool isGeneratedOffer() const { return flag("generated", true); }
    bool getMasterFlag() const { return number("master_flag") != 0; }
    int getMinLevel() const { return number("min_level"); }
    int getOfferDuration() const { return number("offer_duration"); }
    std::int64_t getOfferStartTime() const { return timeOf("start_time"); }
    std::int64_t getOfferEndTime() const { return timeOf("end_time"); }
    std::vector<int> getPlatForm() const { return numbers("platform"); }
    bool isOfferAvailableForGroup(int group) const;
    PLOfferData* getOfferDataR(const std::string& behaviour) const;

private:
    bool flag(const char* key, bool missing) const;
    int number(const char* key) const;
    std::int64_t timeOf(const char* key) const;
    std::vector<int> numbers(const char* key) const;
    Ref<const WTMap> configuration_;
};
