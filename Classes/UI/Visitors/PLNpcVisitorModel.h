// A visitor as the saved game knows him: who he is, when he comes, what he asks for and pays. He asks for nothing until
// he has reached his place.
#pragma once

#include "PLWalkModel.h"

#include <cstdint>

// Drawn before he comes: whether the player shall be able to fill his wish.
enum pl_kNPCVisitorsOrderType : int { kVisitorOrderNone = 0, kVisitorOrderFillable = 1, kVisitorOrderTooMuch = 2 };

class PLNpcVisitorModel : public PLWalkModel {
public:
    PLNpcVisitorModel() = default;
    PLNpcVisitorModel(std::string item, int quantity, int coins) : itemId_(std::move(item)), quantity_(quantity), coins_(coins) {}
    bool populate(const WTMap* map) override;
    WTMap* getMapR() const override;
    std::string getAsJSON() const override;
    pl_kObjectType getObjectType() const override { return kObjectNpcVisitor; }

    const std::string& getItemId() const { return itemId_; }
    void setItemId(const std::string& item) { itemId_ = item; }
    int getQuantity() const { return quantity_; }
    void setQuantity(int quantity) { quantity_ = quantity; }
    int getcoinRewarded() const { return coins_; }    // for all of it
    void setcoinRewarded(int coins) { coins_ = coins; }
    std::int64_t getArrivalTime() const { return arrivalTime_; }
    void setArrivalTime(std::int64_t time) { arrivalTime_ = time; }
    pl_kNPCVisitorsOrderType getOrderStatus() const { return order_; }
    void setOrderStatus(pl_kNPCVisitorsOrderType order) { order_ = order; }

private:
    std::string itemId_;
    std::int64_t arrivalTime_ = 0;
    int quantity_ = -1, coins_ = -1;
    pl_kNPCVisitorsOrderType order_ = kVisitorOrderNone;
};
