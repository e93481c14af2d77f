// Sells the special offer: a pack of gems at the price that the store has for its discount.
#pragma once

#include "PLTimedOfferPopUp.h"

class PLSpecialOfferModel;
class PLVGInAppItem;

class PLSpecialOfferPopUp : public PLTimedOfferPopUp {
public:
    static PLSpecialOfferPopUp* create();
    // Null when the store does not sell the pack any more.
    static PLSpecialOfferPopUp* getInstance(PLSpecialOfferModel* offer, bool showInterstitial);
    PLSpecialOfferPopUp();
    ~PLSpecialOfferPopUp() override;
    std::string getProductId() const override;
    void purchaseButtonPressed() override;
    void inAppSuccessForIdentifierBeforeForcePost() override;

private:
    std::int64_t getTimeLeft() const override;
    Ref<PLSpecialOfferModel> offer_;
    Ref<PLVGInAppItem> item_;
};
