// Receives what the platform store reports, on the main thread. Transactions are borrowed: retain one to
// keep it. A delegate that goes away is forgotten by the wrapper by itself.
#pragma once

#include <string>

class WTInAppCTransaction;

class WTInAppCWrapperDelegate {
public:
    virtual ~WTInAppCWrapperDelegate();
    virtual void failedToLoadProducts() = 0;
    virtual void productsLoadedSuccessfully() = 0;
    virtual void inAppFlowEnded() = 0;
    virtual void inAppFlowStarted() = 0;
    virtual void inAppHideProgress() = 0;
    virtual void inAppShowProgress() = 0;
    virtual void onAddGems(int count) = 0;
    virtual void onAddCoins(int count) = 0;
    virtual void setBundleString(const std::string& text) = 0;
    virtual void awardCurrency(WTInAppCTransaction* transaction) = 0;
    virtual void awardFreeCurrency(WTInAppCTransaction* transaction) = 0;
    virtual void failedToRestoreProduct() = 0;
    virtual void failedToConsumeProduct(WTInAppCTransaction* transaction) = 0;
    virtual void failedToPurchaseProduct(WTInAppCTransaction* transaction) = 0;
    // Paid and consumed: award it, save, then call finishProductBuy, which names no transaction. So when several
    // come one after the other, award and save all of them first. Award before returning: with the next frame a
    // restart may have taken this player away.
    virtual void productConsumedSuccessfully(WTInAppCTransaction* transaction) = 0;
    virtual void productPurchasedSuccessfully(WTInAppCTransaction* transaction) = 0;
    virtual void productRestoredSuccessfully(const std::string& productId, bool restored) = 0;
};
