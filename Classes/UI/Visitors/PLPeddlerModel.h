// The peddler as the saved game knows him: what he offers, for how much, and when he stands at his place. One record,
// which each new offer overwrites.
#pragma once

#include "PLWalkModel.h"

#include <cstdint>

class PLPeddlerModel : public PLWalkModel {
public:
    static constexpr GridPoint PLACE{33, 18};         // the cell where he stands
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;
    pl_kObjectType getObjectType() const override { return kObjectPeddler; }

    // The offer
    bool isOfferValid() const { return !itemId_.empty() && itemId_ != "0" && quantity_ != -1 && price_ != -1; }
    const std::string& getItemId() const { return itemId_; }
    void setItemId(const std::string& item) { itemId_ = item; }
    int getPrice() const { return price_; }           // coins for all of it
    void setPrice(int price) { price_ = price; }
    int getQuantity() const { return quantity_; }
    void setQuantity(int quantity) { quantity_ = quantity; }
    bool getIsSpecialOrder() const { return special_; }
    void setIsSpecialOrder(bool special) { special_ = special; }
    std::int64_t getArrivalTime() const { return arrivalTime_; }
    void setArrivalTime(std::int64_t time) { arrivalTime_ = time; }

    // What came before
    const std::string& getLastItem() const { return lastItem_; }
    void setLastItem(const std::string& item) { lastItem_ = item; }
    const std::string& getSecondLastItem() const { return secondLastItem_; }
    void setSecondLastItem(const std::string& item) { secondLastItem_ = item; }
    int getSpecialOrderConsumedCount() const { return freeOrdersUsed_; }
    void setSpecialOrderConsumedCount(int count) { freeOrdersUsed_ = count; }
    void specialOrderConsumed() { ++freeOrdersUsed_; }

private:
    std::string itemId_, lastItem_, secondLastItem_;
    std::int64_t arrivalTime_ = -1;
    int price_ = -1, quantity_ = -1, freeOrdersUsed_ = 0;
    bool special_ = false;
};
