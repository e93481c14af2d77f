#include "PLUIExpansion.h"

#include "PLMainController.h"
#include "PLObject.h"
#include "PLVGExpansionItem.h"
#include "SoundManager.h"
#include "WTLocaleManager.h"
#include "engine/NotBuiltYet.h"

PLUIExpansion::PLUIExpansion(PLObject* model, Point position, int extraZ) : PLUIObject(model, position, extraZ) {
    const auto* plot = dynamic_cast<const PLVGExpansionItem*>(model->getVGObject());
    if (plot && getImageNode()) getImageNode()->setAnchorPoint({plot->getAnchorX(), plot->getAnchorY()});
}

// Opening land is still to come: until then every plot says so.
bool PLUIExpansion::handelClickOnObject() {
    NOT_BUILT_YET();
    PLMainController::sharedMainController(true)->addStandardBubbleLabel(WTLocaleManager::sharedInstance()->getValueForKey("MESSAGE_EXPANSION_COMING_SOON"), getPosition());
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    return true;
}
