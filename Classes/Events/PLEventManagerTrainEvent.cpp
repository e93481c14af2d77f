#include "PLEventManagerTrainEvent.h"

#include "PLGameState.h"
#include "PLTrainOrdersManager.h"

// A level that was reached at a neighbour's is celebrated first; its popup asks for the greeting when it closes.
void PLEventManagerTrainEvent::playIntro() {
    if (PLGameState::sharedGameState(true)->getTrainOrdersManager()->showLevelUpIfRequired() || getCurrentEventType() != kEventTrain) return;
    greetAt({14, -3});
}
