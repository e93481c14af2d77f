// What a customer at the roadside wants: one good, how much of it, and what he gives for it.
#pragma once

#include "PLRecord.h"

#include <string>

enum pl_kCustomerAvatarType : int { kCustomerAvatar0 = 0, kCustomerAvatar1 = 1, kCustomerAvatar2 = 2, kCustomerAvatar3 = 3 };

class PLCustomerOrderModel : public PLRecord {
public:
    PLCustomerOrderModel() = default;
    PLCustomerOrderModel(
        std::string clientId, std::string item, std::string message, pl_kCustomerAvatarType avatar, int quantity, int coins, int xps);
    bool populate(const WTMap* map);                  // false without a client id or a good
    WTMap* getMapR() const override;

    const std::string& getClientId() const { return cid_; }
    const std::string& getItemId() const { return itemId_; }
    const std::string& getCustomerMessage() const { return message_; }
    pl_kCustomerAvatarType getAvatarType() const { return avatar_; }
    int getRewardCoins() const { return coins_; }
    int geRewardXps() const { return xps_; }
    int getQuatity() const { return quantity_; }

private:
    std::string cid_, itemId_, message_;
    pl_kCustomerAvatarType avatar_ = kCustomerAvatar0;
    int coins_ = 0, xps_ = 0, quantity_ = 0;
};
