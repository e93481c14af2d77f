/*
 * Hands a rest to the HUD and afterwards knows it only by number, looking the HUD up anew each
 * time, so ending does nothing once none is found.
 */
#include "PLHudRest.h"

#include "Game.h"
#include "PLControlLayer.h"

PLHudRest PLHudRest::begin(int mode) {
    PLHudRest rest;
    rest.number_ = hud()->beginRest(mode);
    return rest;
}

void PLHudRest::end() {
    const unsigned number = std::exchange(number_, 0);
    if (PLControlLayer* hud = number != 0 ? PLControlLayer::sharedControlLayer(false) : nullptr) hud->endRest(number);
}

bool PLHudRest::holds() const {
    const PLControlLayer* hud = number_ != 0 ? PLControlLayer::sharedControlLayer(false) : nullptr;
    return hud && hud->isResting(number_);
}
