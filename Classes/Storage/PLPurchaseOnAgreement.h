// Asks for a price on behalf of a map object. When the player is short and agrees to pay the rest in gems, the purchase
// goes on here; the object's own resourceNeededCallback is about what it needs for its work.
#pragma once

#include "PLLayer.h"

#include <functional>

class PLPurchaseOnAgreement : public PLLayer {
public:
    PLPurchaseOnAgreement(PLLayer* buyer, std::function<void()> goOn);
    ~PLPurchaseOnAgreement() override;
    PLObject* getobjectModel() const override { return buyer_->getobjectModel(); }
    pl_kObjectType getObjectType() const override { return buyer_->getObjectType(); }
    void resourceNeededCallback(bool agreed, int gems) override;

private:
    Ref<PLLayer> buyer_;
    std::function<void()> goOn_;
};
