#include "PLEventManagerShownOnMap.h"

#include "PLControlLayer.h"
#include "PLEventIntroPopUp.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"

void PLEventManagerShownOnMap::greetAt(GridPoint cell) {
    if (PLGameState::sharedGameState(true)->getGameMode() != kModeOwnFarm || !userMeetsEventEntryRequirement() || greeting_) return;
    greeting_ = true;
    PLControlLayer::sharedControlLayer(true)->controlMenuSetEnabled(0);
    PLMainController::sharedMainController(true)->moveLayerToModelPoint(this, cell, 1);
}

// Without a greeting to close, the HUD would stay switched off.
void PLEventManagerShownOnMap::moveCameraDone() {
    if (PLEventIntroPopUp* greeting = PLEventIntroPopUp::getInstance()) PLGameState::sharedGameState(true)->getPopUpManager()->addAndShowPopUp(greeting);
    else introEndCallback();
}

void PLEventManagerShownOnMap::introEndCallback() {
    greeting_ = false;
    PLEventManagerBase::introEndCallback();
    PLControlLayer::sharedControlLayer(true)->controlMenuSetEnabled(1);
}
