// Whoever buys something in the platform's store.
#pragma once

class PLInAppOverlayDelegate {
public:
    virtual ~PLInAppOverlayDelegate() = default;
    virtual void inAppRestoreFailed() {}
    virtual void inAppRestoreSuccess() {}
    virtual void inAppFailedForIdentifier() = 0;                      // refused or failed
    virtual void inAppSuccessForIdentifier() = 0;                     // awarded and saved
    virtual void inAppPurchaseSuccessForIdentifier() {}               // paid
    virtual void inAppSuccessForIdentifierBeforeForcePost() = 0;      // awarded, about to be saved
};
