// The awards that the server put into the player's game, and what they come to.
#pragma once

#include "WTArray.h"

#include <cstdint>
#include <string>

class WTMap;

class PLAwardManager : public WTObject {
public:
    PLAwardManager();
    // Begins anew with the awards in an answer of the server, also where the game on this device is the newer one. What was
    // credited before does not come back. An answer without any list changes nothing.
    void takeAnswer(const WTMap* answer);
    // Keeps those that are not older than the given time. False without a list.
    bool loadAwardsFromServerArray(const WTArray* awards, std::int64_t since);
    void updateUserDelta();
    void recieveRewards(const WTArray* items);
    bool isAwardAvailable() const { return offerBucks_ > 0 || offerCoins_ > 0; }

    const WTArray* getAwards() const { return awards_; }
    std::uint32_t getLastUpdatedTime() const { return lastUpdatedTime_; }
    int getOfferBucks() const { return offerBucks_; }
    int getOfferCoins() const { return offerCoins_; }
    const std::string& getOfferMessage() const { return offerMessage_; }

private:
    Ref<WTArray> awards_;
    std::uint32_t lastUpdatedTime_ = 0;
    int offerBucks_ = 0, offerCoins_ = 0;
    std::string offerMessage_;
};
