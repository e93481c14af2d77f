// The one road from a buy button to what the platform's store sells.
#pragma once

#include "engine/Node.h"

#include <string>

class PLInAppOverlayDelegate;

class PLInAppOverlay : public Node {
public:
    static PLInAppOverlay* sharedInstance(bool create);
    void buyItem(const std::string& productId, PLInAppOverlayDelegate* delegate, bool unused);
    void removeDelegate();                            // by a buyer that closes
    void setDelegateNil();                            // by a buyer that was served
    void consumeAllPendingPurchases();
    // What the store sells, in the language of the game; then its prices ("" for all products).
    void populateInAppItems();
    void configureProducts(const std::string& productId);
    // The busy mark over the farm
    void showIndicatorDialog();
    void hideIndicatorDialog();
};
