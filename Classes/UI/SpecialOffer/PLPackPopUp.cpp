#include "PLPackPopUp.h"

#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "SoundManager.h"
#include "engine/Menu.h"

PLPackPopUp::PLPackPopUp() = default;
PLPackPopUp::~PLPackPopUp() = default;

void PLPackPopUp::purchaseButtonPressed() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    buy();
}

bool PLPackPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    if (panelBuys_ && Rect({}, background_->getContentSize()).contains(background_->convertTouchToNodeSpace(touch))) purchaseButtonPressed();
    return true;
}

void PLPackPopUp::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    PLGameState::sharedGameState(true)->getPopUpManager()->closePopUp(this);
}

void PLPackPopUp::removePopUp() {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    removeFromParent();
    showBanner();
}

MenuHandler PLPackPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"purchaseButtonPressed:", BIND(this, purchaseButtonPressed)}});
}
