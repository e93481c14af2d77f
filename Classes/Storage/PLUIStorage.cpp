#include "PLUIStorage.h"

#include "PLControlLayer.h"
#include "SoundManager.h"
#include "engine/Action.h"

bool PLUIStorage::handelClickOnObject() {
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    return true;
}

void PLUIStorage::applyBubbleEffect() {
    bubbleEffectRunning_ = true;
    Action* grow = Act::scaleBy(0.09f, 1.1f);
    runAction(Act::sequence({grow, grow->reverse(), Act::call(BIND(this, bubbleEffectCallback))}));
}

void PLUIStorage::bubbleEffectCallback() {
    PLControlLayer::sharedControlLayer(true)->openStoragePanel(getObjectType() == kObjectBarn ? kStorageBarn : kStorageSilo, false);
    bubbleEffectRunning_ = false;
}
