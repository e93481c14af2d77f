/*
 * Takes the postman through one delivery. startComingAnimation sends him along the coming path,
 * reachedAtdestination plays the putting down, and the end of that animation calls packageIsDown,
 * which places the gift and sends him away. leavingFarmCallback then takes him off the map and
 * tells the gift manager.
 */
#include "PLPostManUI.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLPostMan.h"

namespace {

constexpr GridPoint ENTRANCE{34, PLWalkCharacterUI::ROAD_END}, CORNER{34, 16}, BESIDE_HOUSE{20, 16};
// The road is long, and the player waits for what he has paid for: the postman runs up to the corner, and is quick on his way
// back to the next gift.
constexpr double RUNNING = 576, HURRYING = 348;
constexpr Point STOOPS{18, -22};

PLGiftManager* gifts() { return game()->getGiftManager(); }

}

PLPostManUI::PLPostManUI(GridPoint box) {
    // The coming path ends one cell short of the box in x: for a box at {20, 10} he stops at {19,
    // 10}.
    setPaths(pathOf({{19, 14}, {36, 14}, {36, ROAD_END}}), pathOf({ENTRANCE, CORNER, BESIDE_HOUSE, {box.x - 1, box.y}}), DEFAULT_SPEED);
}

PLPostManUI::~PLPostManUI() = default;

void PLPostManUI::startComingAnimation() {
    figure_ = PLPostMan::getInstance();
    if (figure_) {
        addChild(figure_);
        figure_->playAnimation("RunBack", 0);
    }
    setWalkingSpeed(RUNNING);
    putOnMap(placeAt(ENTRANCE), ENTRANCE);
    moveOnComingPath();
}

void PLPostManUI::comingPathCallback() {
    if (getPathIndex() != 2) return;
    setWalkingSpeed(DEFAULT_SPEED);
    if (!figure_) return;
    figure_->setScaleX(-1);
    figure_->playAnimation("WalkBack", 0);
}

void PLPostManUI::goingPathCallback() {
    if (getPathIndex() != 2) return;
    setWalkingSpeed(HURRYING);
    if (figure_) figure_->setScaleX(-1);
}

void PLPostManUI::reachedAtdestination() {
    setPosition(getPosition() + STOOPS);
    // Without a figure no animation could end and call packageIsDown, so it is called here, or the
    // gift would never be placed.
    if (!figure_) return packageIsDown();
    figure_->setScaleX(1);
    figure_->playAnimation("PutPackageDown", 0);
}

void PLPostManUI::packageIsDown() {
    gifts()->placeGiftNearHome();
    if (figure_) figure_->playAnimation("WalkFront", 0);
    moveOnGoingPath();
}

void PLPostManUI::leavingFarmCallback() {
    // Removal may give up the last other reference, so this one keeps the object until the method
    // is through.
    const Ref<PLPostManUI> alive(this);
    removeFromParent();
    gifts()->handlePostManLeavingFarm();
}
