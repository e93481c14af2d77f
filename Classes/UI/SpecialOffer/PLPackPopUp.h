// What the popups that sell a pack of the store have in common: a button that buys, one that closes, and the HUD's
// banner, which comes back when the popup goes. A purchase that runs goes on without it, for the pack's manager buys.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

class PLPackPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    PLPackPopUp();
    ~PLPackPopUp() override;
    void purchaseButtonPressed();
    void removePopUp() override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

protected:
    virtual void buy() = 0;
    virtual void showBanner() = 0;

    bool panelBuys_ = false;                          // a tap anywhere on it

    // Bound from the layout
    Ref<Menu> menu_;
    Ref<Node> background_;
};
