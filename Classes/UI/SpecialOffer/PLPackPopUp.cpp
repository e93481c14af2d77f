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

bool PLPackPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    if (panelBuys_ && Rect({}, background_->getContentSize()).contains(background_->convertTouchToNodeSpace(touch))) purchaseButtonPressed();
    return true;
}

void PLPackPopUp::removePopUp() {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    removeFromParent();
    showBanner();
}

MenuHandler PLPackPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeByCross)}, {"purchaseButtonPressed:", BIND(this, purchaseButtonPressed)}});
}
