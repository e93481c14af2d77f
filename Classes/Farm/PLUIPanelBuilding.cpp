/*
 * Answers a tap with a sound, and opens the panel only after a bounce to 1.1 times the size and
 * back, 0.09 seconds each way.
 */
#include "PLUIPanelBuilding.h"

#include "Game.h"
#include "engine/Action.h"
#include "engine/TapMemory.h"

bool PLUIPanelBuilding::handelClickOnObject() {
    tapSound();
    return true;
}

void PLUIPanelBuilding::applyBubbleEffect() {
    bubbleEffectRunning_ = true;
    Action* grow = Act::scaleBy(0.09f, 1.1f);
    runAction(Act::sequence({grow, grow->reverse(), Act::call(BIND(this, bubbleEffectCallback))}));
}

void PLUIPanelBuilding::bubbleEffectCallback() {
    bubbleEffectRunning_ = false;
    const LateAnswer toTheTap;
    openPanel();
}
