/*
 * Puts the raccoon on the map and opens the daily wheel when he is tapped. A touch that hits him
 * goes through handleSingleTouchEvent to menuPressed, which hands him to the new wheel; on
 * closing, the wheel calls closeDailyLoginCB to take him off the map. visit skips drawing him
 * while he is out of view.
 */
#include "PLRacoon.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLCustomClassLoader.h"
#include "PLDailyLoginSpin.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPlayerLog.h"
#include "PLPopUpManager.h"
#include "Settings.h"
#include "engine/Director.h"

LAYOUT_CLASS(PLRacoon);

PLRacoon* PLRacoon::create() { return createObject<PLRacoon>(); }

PLRacoon* PLRacoon::getInstance() {
    auto* raccoon = LayoutReader().read<PLRacoon>("PLRacoon.ccbi");
    if (!raccoon) return nullptr;
    raccoon->setPosition({2400, 1500});
    raccoon->setAnchorPoint({0, 0});                  // he stands on his position
    raccoon->setScale(0.6f);
    return raccoon;
}

void PLRacoon::setPositionByGridPoint(GridPoint cell) { setPosition(Settings::getPositionAt(cell)); }

bool PLRacoon::handleSingleTouchEvent(GridPoint cell, Point touch) {
    if (!Settings::isOnOrBeside(this, content_, touch)) return false;
    PLPlayerLog::tap(cell, "raccoon");
    // The touch counts as taken even if no wheel opens.
    menuPressed();
    return true;
}

void PLRacoon::menuPressed() {
    const PLMainController* controller = PLMainController::getMainController();
    if (!controller || controller->getMainLayer()->getChildByTag(kTagMapTutorialRacoon)) return;
    tapSound();
    PLPopUpManager* popUps = game()->getPopUpManager();
    // Asked before the wheel is built, so none is filled in vain.
    if (popUps->canAdd()) popUps->open(PLDailyLoginSpin::getInstance(this), kPopUpNoTag);
}

void PLRacoon::closeDailyLoginCB() { removeFromParent(); }

void PLRacoon::visit() {
    if (const Node* map = getParent()) {
        const Point at = map->convertToWorldSpace(getPosition());
        const Size size = content_->getBoundingBox().size, window = Director::shared()->getWindowSize();
        const float w = size.width * map->getScaleX(), h = size.height * map->getScaleY();
        // With w = 100 and a window 1000 wide, he is drawn from x = -25 to x = 1035. This sets his
        // visibility afresh at each visit, so hiding him from elsewhere doesn't last.
        setVisible(at.x + 0.25f * w >= 0 && at.x <= window.width + 0.35f * w && at.y + 0.4f * h >= 0 && at.y <= 1.25f * window.height);
    }
    if (isVisible()) Layer::visit();
}

bool PLRacoon::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"contentNode", content_}});
}
