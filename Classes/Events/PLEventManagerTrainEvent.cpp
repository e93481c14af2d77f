/*
 * Greets players of a train event at a fixed map cell.
 */
#include "PLEventManagerTrainEvent.h"

void PLEventManagerTrainEvent::playIntro() {
    if (getCurrentEventType() == kEventTrain) greetAt({14, -3});
}
