// Asks for a price on behalf of a map object. The player may be asked whether he means it, or whether gems shall pay the rest;
// the purchase goes on here when he agrees. The object's own resourceNeededCallback is about what it needs for its work.
#pragma once

#include "PLLayer.h"

#include <functional>

class PLPurchaseOnAgreement : public PLLayer {
public:
    PLPurchaseOnAgreement(PLLayer* buyer, std::function<void()> goOn, std::function<void()> refused = {});
    ~PLPurchaseOnAgreement() override;
    PLObject* getobjectModel() const override { return buyer_->getobjectModel(); }
    pl_kObjectType getObjectType() const override { return buyer_->getObjectType(); }
    void resourceNeededCallback(bool agreed, int gems) override;

private:
    Ref<PLLayer> buyer_;
    std::function<void()> goOn_, refused_;
};
