// Sells the rotating discount, a pack of gems, coins and a decoration. Its manager buys it and closes the popup.
#pragma once

#include "PLTimedOfferPopUp.h"

class KVDiscountModel;
class Sprite;

class KVDiscountPopUp : public PLTimedOfferPopUp {
public:
    static KVDiscountPopUp* create();
    static KVDiscountPopUp* getInstance(const KVDiscountModel* pack, bool showInterstitial);
    KVDiscountPopUp();
    ~KVDiscountPopUp() override;
    std::string getProductId() const override { return {}; }          // the pack is none of the catalogue
    void purchaseButtonPressed() override;
    void closeButtonPressed() override;
    void removePopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    std::int64_t getTimeLeft() const override;

    // Bound from the layout
    Ref<Label> coins_, decorationName_;
    Ref<Sprite> decoration_;
};
