// The offer pack: gems, coins and goods, offered for a while once the starter pack has ended.
#pragma once

#include "PLInAppOverlayDelegate.h"
#include "PLPackManager.h"

class PLOfferPackModel;

class PLOfferPackManager : public PLPackManager, public PLInAppOverlayDelegate {
public:
    PLOfferPackManager();
    void loadOfferPackModelFromServer(const WTMap* model) { load(model); }
    bool checkAndPersistOfferPackModel();
    bool shouldShowOfferPack();
    PLOfferPackModel* getOfferPackModel() const;
    void purchaseOfferPack() { buy(this); }
    void showOfferPackPopUp();
    // A purchase that an earlier run left. False when the product is another's.
    bool awardProduct(const std::string& productId);

    void inAppFailedForIdentifier() override {}
    void inAppPurchaseSuccessForIdentifier() override;
    void inAppSuccessForIdentifier() override {}
    void inAppSuccessForIdentifierBeforeForcePost() override {}

private:
    Ref<PLPackModel> makeRecord() const override;
    void ended() override;
    static void addItemToUserState(const PLPackModel* pack);
    void conclude();
};
