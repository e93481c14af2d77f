#include "PLUIRoadsideShop.h"

#include "PLGameState.h"
#include "PLMainController.h"
#include "PLRoadSideShopManager.h"
#include "SoundManager.h"
#include "engine/NotBuiltYet.h"

PLUIRoadsideShop::PLUIRoadsideShop(PLObject* model, Point position, int extraZ) : PLUIObject(model, position, extraZ) {
    PLMainController::sharedMainController(true)->setRoadSideShopUIInstance(this);
}

bool PLUIRoadsideShop::handelClickOnObject() {
    NOT_BUILT_YET();
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    PLMainController::sharedMainController(true)->addComingSoonLabel();
    return true;
}

void PLUIRoadsideShop::itemsSoldedNotification(WTArray* soldItems) {
    PLGameState::sharedGameState(true)->getRoadsideShopMananger()->updateFromServer(soldItems);
}
