#include "PLEventManagerShownOnMap.h"

#include "PLControlLayer.h"
#include "PLEventIntroPopUp.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"

void PLEventManagerShownOnMap::greetAt(GridPoint cell) {
    if (PLGameState::sharedGameState(true)->getGameMode() != kModeOwnFarm || !userMeetsEventEntryRequirement() || rest_.holds()) return;
    rest_ = PLHudRest::begin(kControlMenuNone);
    PLMainController::sharedMainController(true)->moveLayerToModelPoint(this, cell, 1);
}

void PLEventManagerShownOnMap::moveCameraDone() {
    if (PLEventIntroPopUp* greeting = PLEventIntroPopUp::getInstance()) PLGameState::sharedGameState(true)->getPopUpManager()->addAndShowPopUp(greeting);
    else introEndCallback();
}

void PLEventManagerShownOnMap::introEndCallback() {
    rest_.end();
    PLEventManagerBase::introEndCallback();
    PLControlLayer::sharedControlLayer(true)->controlMenuSetEnabled(kControlMenuAll);
}
