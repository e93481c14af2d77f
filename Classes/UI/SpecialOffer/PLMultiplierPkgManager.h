// The multiplier pack, the last of the three that follow one another: it makes every experience point count several
// times, for good.
#pragma once

#include "PLInAppOverlayDelegate.h"
#include "PLPackManager.h"

class PLMultiplierModel;

class PLMultiplierPkgManager : public PLPackManager, public PLInAppOverlayDelegate {
public:
    PLMultiplierPkgManager();
    void loadMultiPackModelFromServer(const WTMap* model) { load(model); }
    bool checkAndPersistMultiPackModel();
    bool shoulShowdMultiOfferPack();
    std::string getPackageBunddleIdentifier() const;
    PLMultiplierModel* getMultiplierPackModel() const;
    void purchaseMutlitplierPack() { buy(this); }
    void showMultiplierPopUp();
    void restoreMultiplierPack() { give(record_); }
    // A purchase that an earlier run left. False when the product is another's.
    bool awardProduct(const std::string& productId);

    void inAppFailedForIdentifier() override {}
    void inAppPurchaseSuccessForIdentifier() override;
    void inAppSuccessForIdentifier() override {}
    void inAppSuccessForIdentifierBeforeForcePost() override {}

private:
    Ref<PLPackModel> makeRecord() const override;
    void conclude(const PLPackModel* bought);
    void give(const PLPackModel* bought);
    int getFactorOf(const PLPackModel* pack) const;
    void addItemToUserState(const PLPackModel* bought);
};
