/*
 * Places a gift box on the map, opens it at the first tap and takes it away again. The gift
 * manager is told of both the tap and the removal.
 */
#include "PLUIGiftBox.h"

#include "Game.h"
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
    LayerPanZoom* map = PLMainController::getMap();
    TileLayer* tiles = PLMainController::getTiles();
    // Without tiles there is no grid to enter the box in, so nothing is placed.
    if (!tiles) return;
    const Ref<PLUIGiftBox> view = makeRef<PLUIGiftBox>(box, Settings::getPositionAt(box->getLocation()), kPresentZBase);
    map->addChild(view);
    view->reOrder(map, kPresentZBase);
    PLGridController::sharedPLGridController()->updateObjectAreaGrid(view, box->getLocation(), box->getSize(), tiles);
}

void PLUIGiftBox::handleTouch() {
    // The flag is set and tested in one step, so further taps do nothing.
    if (std::exchange(opened_, true)) return;
    // Handling the tap may drop the box from the map; this reference keeps it valid for the line
    // that hides the image.
    const Ref<PLUIGiftBox> alive(this);
    SoundManager::sharedSoundManager()->playItemFoundEffect();
    game()->getGiftManager()->handleGiftBoxTapped(getobjectModel()->getClientId());
    if (Node* image = getImageNode()) image->setVisible(false);         // it stands open over the farm
}

void PLUIGiftBox::removeGiftBoxFromGrid() {
    farm()->removeObject(this, kRemoveForGood);
    game()->getGiftManager()->handleGiftBoxRemoved();
}
