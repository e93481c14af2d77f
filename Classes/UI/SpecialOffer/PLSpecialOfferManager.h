// The special offer: a pack of gems at a discount that follows from what the player has bought so far, once in each
// window of time that the server names.
#pragma once

#include "PLPlatformOffers.h"
#include "PLSpecialOfferModel.h"

class PLSpecialOfferMeta;
class PLVGInAppItem;

class PLSpecialOfferManager : public WTObject {
public:
    void loadModelFromServer(WTArray* offers) { offers_.load(offers); }
    // The offer of this device; null when there is none.
    PLSpecialOfferModel* getOfferModel() const { return offers_.current(); }
    std::int64_t getOfferRemainingTime() const;       // seconds
    // The pack of the catalogue; null when it is not sold any more.
    static PLVGInAppItem* getItemOfProduct(const std::string& product);
    void handleOfferPurchasedSuccess();

    // Makes the offer when it is time for one, and has it greet the player. Nobody asks yet.
    void checkConditionToShowPopUp();

private:
    bool calculateOfferForUser(const PLSpecialOfferMeta& meta);
    void addToPopUpManager();
    PLPlatformOffers<PLSpecialOfferModel> offers_;
};
