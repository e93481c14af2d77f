// Whoever buys something in the platform's store. One that goes away is forgotten by the purchase manager by itself.
#pragma once

class PLInAppOverlayDelegate {
public:
    virtual ~PLInAppOverlayDelegate();
    virtual void inAppRestoreFailed() {}
    virtual void inAppRestoreSuccess() {}
    virtual void inAppFailedForIdentifier() = 0;                      // refused or failed
    virtual void inAppSuccessForIdentifier() = 0;                     // awarded and saved
    virtual void inAppPurchaseSuccessForIdentifier() {}               // paid
    virtual void inAppSuccessForIdentifierBeforeForcePost() = 0;      // awarded, about to be saved
};
