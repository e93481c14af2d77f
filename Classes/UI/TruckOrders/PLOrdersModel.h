// An order on the truck's board: who wants what, and what it pays. Its place on the board is also its client id, so a
// new order takes over the saved entry of the one before it.
#pragma once

#include "PLRecord.h"
#include "WTArray.h"

#include <cstdint>
#include <string>

class PLOrdersModel : public PLRecord {
public:
    PLOrdersModel() : items_(makeRef<WTArray>()) {}
    bool populate(const WTMap* map);
    WTMap* getMapR() const override;
    WTMap* getLogMapR() const;

    // Its place
    const std::string& getClientId() const { return clientId_; }
    void setClientId(const std::string& id) { clientId_ = id; }
    int getPosition() const { return position_; }     // from 1
    void setPosition(int position) { position_ = position; }
    std::string getTemplateNumber() const { return std::to_string(position_); }
    bool getIsNewOrder() const { return new_; }       // it has just replaced a shipped one
    void setIsNewOrder(bool isNew) { new_ = isNew; }

    // Who wants it; a client of the catalogue has his name there, in the player's language
    const std::string& getClientMetaId() const { return clientMetaId_; }
    void setClientMetaId(const std::string& key) { clientMetaId_ = key; }
    std::string getOrderName() const;
    void setOrderName(const std::string& name) { name_ = name; }

    // What is wanted (PLOrderItemModel), and what it pays
    WTArray* getOrderItems() const { return items_; }
    void setOrderItems(WTArray* items) { if (items) items_ = items; }
    int getCoins() const { return coins_; }
    void setCoins(int coins) { coins_ = coins; }
    int getXPs() const { return xps_; }
    void setXPs(int xps) { xps_ = xps; }
    bool isOrderImpossible() const;

    // After a deleted order the next one lets itself be waited for, or be called for gems.
    std::int64_t getPublishTime() const { return publishTime_; }
    void setPublishTime(std::int64_t time) { publishTime_ = time; }
    bool getIsOrderDeleted() const { return getOrderRemainingTime() > 0; }
    std::int64_t getOrderRemainingTime() const;
    int getSpeedUpCost() const { return speedUpCost_; }
    void setSpeedUpCost(int gems) { speedUpCost_ = gems; }

private:
    std::string clientId_, clientMetaId_, name_;
    Ref<WTArray> items_;
    std::int64_t publishTime_ = 0;
    int coins_ = 0, xps_ = 0, speedUpCost_ = 0, position_ = 0;
    bool new_ = false;
};
