/*
 * Leads the player to the event's place on the map and opens its greeting there. greetAt() starts
 * the move, moveCameraDone() greets if the farm is free, and introEndCallback() marks him as
 * greeted.
 */
#include "PLEventManagerShownOnMap.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLEventIntroPopUp.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "engine/Director.h"
#include "engine/TouchDispatcher.h"

#include <utility>

void PLEventManagerShownOnMap::greetAt(GridPoint cell) {
    if (!PLPromptManager::isFarmFree() || !isEventValidForUser() || !userMeetsEventEntryRequirement()) return;
    // The flag is used up here: the map is already there, so this call greets without moving it
    // again.
    if (std::exchange(there_, false)) return greet();
    rest_ = PLHudRest::begin(kControlMenuNone);
    farm()->moveLayerToModelPoint(this, cell, 1);
}

// What was opened meanwhile comes first, and then the greeting is asked for again.
void PLEventManagerShownOnMap::moveCameraDone() {
    rest_.end();
    there_ = !Director::shared()->touches()->mayInterrupt();
    if (PLPromptManager::isFarmFree()) greet();
}

void PLEventManagerShownOnMap::greet() {
    rest_ = PLHudRest::begin(kControlMenuNone);
    // If no greeting can be made, it counts as seen, which also ends the rest begun above.
    if (PLEventIntroPopUp* greeting = PLEventIntroPopUp::getInstance())
        game()->getPopUpManager()->addAndShowPopUp(greeting);
    else introEndCallback();
}

void PLEventManagerShownOnMap::introEndCallback() {
    rest_.end();
    PLEventManagerBase::introEndCallback();
    hud()->controlMenuSetEnabled(kControlMenuAll);
}
