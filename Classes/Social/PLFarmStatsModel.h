// The records of a farm, as the server keeps them.
#pragma once

#include "WTObject.h"

class WTMap;

class PLFarmStatsModel : public WTObject {
public:
    // May be called again: all five numbers are overwritten, not added to.
    void populate(const WTMap* map);
    int getMostTruckDeliveries() const { return truckDeliveries_; }
    int getMostPlayerVisits() const { return playerVisits_; }
    int getMaxShopRevenue() const { return shopRevenue_; }
    int getFollowCount() const { return followers_; }
    int getLikesCount() const { return likes_; }

private:
    // All zero until the first populate, so the getters can be read before an answer has come.
    int truckDeliveries_ = 0, playerVisits_ = 0, shopRevenue_ = 0, followers_ = 0, likes_ = 0;
};
