#include "PLEventManagerShownOnMap.h"

#include "PLControlLayer.h"
#include "PLEventIntroPopUp.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"

void PLEventManagerShownOnMap::greetAt(GridPoint cell) {
    if (!PLPromptManager::isFarmFree() || !isEventValidForUser() || !userMeetsEventEntryRequirement()) return;
    rest_ = PLHudRest::begin(kControlMenuNone);
    PLMainController::sharedMainController(true)->moveLayerToModelPoint(this, cell, 1);
}

// What was opened meanwhile comes first, and then the greeting is asked for again.
void PLEventManagerShownOnMap::moveCameraDone() {
    rest_.end();
    if (!PLPromptManager::isFarmFree()) return;
    rest_ = PLHudRest::begin(kControlMenuNone);
    if (PLEventIntroPopUp* greeting = PLEventIntroPopUp::getInstance())
        PLGameState::sharedGameState(true)->getPopUpManager()->addAndShowPopUp(greeting);
    else introEndCallback();
}

void PLEventManagerShownOnMap::introEndCallback() {
    rest_.end();
    PLEventManagerBase::introEndCallback();
    PLControlLayer::sharedControlLayer(true)->controlMenuSetEnabled(kControlMenuAll);
}
