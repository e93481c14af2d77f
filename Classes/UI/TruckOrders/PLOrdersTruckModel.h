// What the truck brings back and the player has not taken yet.
#pragma once

#include "PLRecord.h"

#include <string>
#include <utility>

// Holds one trip's reward between the truck's return and the moment the player takes it;
// PLOrdersTruckModel::populate and getMapR carry it through a saved map.
class PLOrdersTruckModel : public PLRecord {
public:
    PLOrdersTruckModel() = default;
    PLOrdersTruckModel(std::string clientId, int xps, int coins) : clientId_(std::move(clientId)), xps_(xps), coins_(coins) {}
    bool populate(const WTMap* map);
    WTMap* getMapR() const override;

    const std::string& getClientId() const { return clientId_; }
    void setClientId(const std::string& id) { clientId_ = id; }
    int getXPs() const { return xps_; }
    void setXPs(int xps) { xps_ = xps; }
    int getCoins() const { return coins_; }
    void setCoins(int coins) { coins_ = coins; }
    // Either part alone is enough: 0 coins and 5 xp still wait. The reward counts as taken once
    // both are 0, as in a new model.
    bool isRewardWaiting() const { return coins_ > 0 || xps_ > 0; }

private:
    std::string clientId_;
    int xps_ = 0, coins_ = 0;
};
