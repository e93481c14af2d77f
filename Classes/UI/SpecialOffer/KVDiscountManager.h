// The rotating discount: a pack like the starter pack, whose terms are one entry of a list. When it ends without a
// purchase another entry is drawn for the next time.
#pragma once

#include "PLInAppOverlayDelegate.h"
#include "PLPackManager.h"

class KVDiscountModel;

class KVDiscountManager : public PLPackManager, public PLInAppOverlayDelegate {
public:
    KVDiscountManager();
    void loadStarterPackModelFromServer(const WTMap* model) { load(model); }
    bool checkAndPersistStarterPackModel(int oldLevel, int newLevel);
    bool shouldShowDiscountOffer();
    bool isOffered();                                 // the same, and changes nothing: somebody may be buying it
    void greet();                                     // by itself, unless the player has had it open
    void show(bool greets = false);                   // for the HUD's banner
    std::int64_t getPackageRemainingTime() override;
    KVDiscountModel* getStarterPackModel() const;
    void purchaseStarterPack() { buy(this); }
    // Whether the player bought this product as a discount. The catalogue may sell it too.
    bool isBought(const std::string& productId) const { return getPackBought(productId); }
    // A purchase that an earlier run left. False when the product is another's.
    bool awardProduct(const std::string& productId);

    void inAppFailedForIdentifier() override {}
    void inAppPurchaseSuccessForIdentifier() override;
    void inAppSuccessForIdentifier() override;
    void inAppSuccessForIdentifierBeforeForcePost() override {}

private:
    Ref<PLPackModel> makeRecord() const override;
    void deleteStarterPAckFromUserState();
};
