/*
 * Leads the buy button, and where panelBuys_ is set a tap on the background too, to the buy() of
 * the derived class; closing logs the main screen and brings the banner back.
 */
#include "PLPackPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "engine/Menu.h"

PLPackPopUp::PLPackPopUp() = default;
PLPackPopUp::~PLPackPopUp() = default;

void PLPackPopUp::purchaseButtonPressed() {
    tapSound();
    buy();
}

void PLPackPopUp::ccTouchEnded(Touch* touch, Event*) {
    // Goes through purchaseButtonPressed(), so both ways sound and buy alike.
    if (panelBuys_ && isTapOn(background_, touch) && touch->hasSeen(background_)) purchaseButtonPressed();
}

void PLPackPopUp::removePopUp() {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    removeFromParent();
    showBanner();
}

MenuHandler PLPackPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeByCross)}, {"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}});
}
