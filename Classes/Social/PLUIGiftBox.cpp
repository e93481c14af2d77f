#include "PLUIGiftBox.h"

#include "LayerPanZoom.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "Settings.h"
#include "SoundManager.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"

#include <utility>

void PLUIGiftBox::addGiftBoxToGrid(PLGiftModel* box) {
    PLMainController* controller = PLMainController::getMainController();
    TileLayer* tiles = controller ? controller->getBackgroundTMXLayer() : nullptr;
    if (!tiles) return;
    const Ref<PLUIGiftBox> view = makeRef<PLUIGiftBox>(box, Settings::getPositionAt(tiles, box->getLocation()), kFarmZBase);
    controller->getMainLayer()->addChild(view);
    view->reOrder(controller->getMainLayer(), kFarmZBase);
    PLGridController::sharedPLGridController()->updateObjectAreaGrid(view, box->getLocation(), box->getSize(), tiles);
}

void PLUIGiftBox::handleTouch() {
    if (std::exchange(opened_, true)) return;
    const Ref<PLUIGiftBox> alive(this);
    SoundManager::sharedSoundManager()->playItemFoundEffect();
    PLGameState::sharedGameState(true)->getGiftManager()->handleGiftBoxTapped(getobjectModel()->getClientId());
}

void PLUIGiftBox::removeGiftBoxFromGrid() {
    PLMainController::sharedMainController(true)->removeObject(this, kRemoveForGood);
    PLGameState::sharedGameState(true)->getGiftManager()->handleGiftBoxRemoved();
}
