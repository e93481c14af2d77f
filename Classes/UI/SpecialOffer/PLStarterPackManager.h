// The starter pack: offered for a day from the level-up to the configured level on, the first of three packs that follow
// one another. PLInAppOverlay gives what it holds.
#pragma once

#include "PLPackManager.h"

class PLStarterPackModel;

class PLStarterPackManager : public PLPackManager {
public:
    PLStarterPackManager();
    void loadStarterPackModelFromServer(const WTMap* model) { load(model); }
    bool checkAndPersistStarterPackModel(int oldLevel, int newLevel);
    bool shouldShowStarterPack();
    PLStarterPackModel* getStarterPackModel() const;
    Ref<PLStarterPackModel> getPackToGive(const std::string& productId) const;        // for a purchase of it; may be null
    void purchaseStarterPack() { buy(nullptr); }
    void showStarterPackPopUp();

    // A purchase is paid for; its award is saved.
    void inAppPurchaseSuccessForIdentifier();
    void inAppSuccessForIdentifier() { inAppPurchaseSuccessForIdentifier(); }

private:
    Ref<PLPackModel> makeRecord() const override;
    void ended() override;
};
