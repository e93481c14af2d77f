#include "PLUIRoadsideShop.h"

#include "PLMainController.h"
#include "SoundManager.h"
#include "engine/NotBuiltYet.h"

bool PLUIRoadsideShop::handelClickOnObject() {
    NOT_BUILT_YET();
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    PLMainController::sharedMainController(true)->addComingSoonLabel();
    return true;
}

void PLUIRoadsideShop::itemsSoldedNotification(WTArray*) { NOT_BUILT_YET(); }
