#include "PLPostManUI.h"

#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLPostMan.h"

namespace {

constexpr GridPoint ENTRANCE{34, 57}, CORNER{34, 16}, BESIDE_HOUSE{20, 16};
constexpr Point STOOPS{18, -22};

PLGiftManager* gifts() { return PLGameState::sharedGameState(true)->getGiftManager(); }

}

PLPostManUI::PLPostManUI(GridPoint box) {
    setPaths(pathOf({{19, 14}, {36, 14}, {36, 83}}), pathOf({ENTRANCE, CORNER, BESIDE_HOUSE, {box.x - 1, box.y}}), DEFAULT_SPEED);
}

PLPostManUI::~PLPostManUI() = default;

void PLPostManUI::startComingAnimation() {
    figure_ = PLPostMan::getInstance();
    if (figure_) {
        addChild(figure_);
        figure_->playAnimation("WalkBack", 0);
    }
    putOnMap(placeAt(ENTRANCE), ENTRANCE);
    moveOnComingPath();
}

void PLPostManUI::turnAtCorner() {
    if (getPathIndex() == 2 && figure_) figure_->setScaleX(-1);
}

void PLPostManUI::reachedAtdestination() {
    setPosition(getPosition() + STOOPS);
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
    const Ref<PLPostManUI> alive(this);
    removeFromParent();
    gifts()->handlePostManLeavingFarm();
}
