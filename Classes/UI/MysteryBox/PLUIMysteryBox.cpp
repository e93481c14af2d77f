/*
 * Places a mystery box on the farm map, answers its tap and takes it away. addMysteryBoxToGrid
 * builds the view, enters its area in the grid and then gives it a picture. A tap either plays the
 * opening animation or offers the unlock popup, depending on the box's type. Removal goes through
 * the picture's animation if there is a picture.
 */
#include "PLUIMysteryBox.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLMysteryBox.h"
#include "PLMysteryBoxUnlockAnimation.h"
#include "PLMysteryBoxUnlockPopUP.h"
#include "PLPopUpManager.h"
#include "Settings.h"
#include "SoundManager.h"
#include "engine/TileMap.h"

namespace {

constexpr int WHILE_PLACED_Z = 14000;

}

PLUIMysteryBox::PLUIMysteryBox(PLMysteryBoxModel* box, Point position, int extraZ) : PLUIObject(box, position, extraZ), box_(box) {}
PLUIMysteryBox::~PLUIMysteryBox() = default;

void PLUIMysteryBox::addMysteryBoxToGrid(PLMysteryBoxModel* copy) {
    LayerPanZoom* map = PLMainController::getMap();
    TileLayer* tiles = PLMainController::getTiles();
    if (!tiles || !copy) return;
    const Ref<PLUIMysteryBox> view = makeRef<PLUIMysteryBox>(copy, Settings::getPositionAt(copy->getLocation()), kPresentZBase);
    map->addChild(view, WHILE_PLACED_Z);
    view->reOrder(map, kPresentZBase);
    PLGridController::sharedPLGridController()->updateObjectAreaGrid(view, copy->getLocation(), copy->getSize(), tiles);
    view->picture_ = PLMysteryBox::getInstance(view, copy->getBoxType());
    // Without a picture the box still stands on the grid, so hide and removeMysteryBoxFromGrid
    // test picture_ first.
    if (view->picture_) view->showLayout(view->picture_);
}

void PLUIMysteryBox::hide() {
    if (picture_) picture_->setVisible(false);
}

void PLUIMysteryBox::removeMysteryBoxFromGrid(kMysteryBoxActionPerformed action) {
    armed_ = false;
    if (picture_) {
        picture_->setVisible(true);                   // one that was opened leaves a light behind
        picture_->playAnimation(action);
    } else {
        // With no picture there is no animation to play, so the object leaves the farm here.
        farm()->removeObject(this, kRemoveForGood);
    }
}

void PLUIMysteryBox::handleTouch() {
    // Disarms before anything opens, so a second tap is ignored until activateTouch arms the box
    // again.
    if (!std::exchange(armed_, false)) return;
    if (box_->getBoxType() == kMysteryBoxUnlocked) {
        SoundManager::sharedSoundManager()->playItemFoundEffect();
        PLMysteryBoxUnlockAnimation::show(box_);
        return;
    }
    tapSound();
    PLPopUpManager* popUps = game()->getPopUpManager();
    // canAdd is asked first, so no popup is built in vain. If none opens, the box is armed again,
    // or it would stay deaf to taps.
    if (!popUps->canAdd() || !popUps->open(PLMysteryBoxUnlockPopUP::getInstance(box_), kPopUpNoTag)) armed_ = true;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logLockedMysteryBoxFound("MYSTERYBOXLOCKED");
}
