/*
 * Shows the station on the map together with its leaderboard and, at a neighbour's, a pulsing sign
 * for orders that wait for help. The picture depends on the repair status handed to
 * updateStationState, while the sign is decided afresh from the orders manager at each
 * displayNotificationIcon. Touches are offered to the leaderboard first, then to the sign and the
 * picture, and open the train orders.
 */
#include "PLTrainStation.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLCustomClassLoader.h"
#include "PLMainController.h"
#include "PLPlayerLog.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainStationLeaderboard.h"
#include "PLUtil.h"
#include "Settings.h"
#include "engine/Action.h"

LAYOUT_CLASS(PLTrainStation);

namespace {

constexpr Point SIGN{84, 304}, LEADERBOARD{-348, 222};                // on the roof; beside the platform
constexpr float GROUND = 40;                          // the lowest part of the picture belongs to the track

}

PLTrainStation* PLTrainStation::create() { return createObject<PLTrainStation>(); }
PLTrainStation::PLTrainStation() = default;
PLTrainStation::~PLTrainStation() = default;

PLTrainStation* PLTrainStation::getInstance() {
    auto* station = LayoutReader().read<PLTrainStation>("PLTrainStation.ccbi");
    if (!station) return nullptr;
    station->takeAnimationManager();
    station->setTouchEnabled(true);
    if (!isReskin()) station->updateStationState(kTrainRepairDone);     // nobody repairs it there
    station->displayNotificationIcon(true);
    station->leaderboard_ = PLTrainStationLeaderboard::getInstance();
    // Without its leaderboard the station still works; the touch handler tests the pointer too.
    if (station->leaderboard_) {
        station->leaderboard_->setPosition(LEADERBOARD);
        station->addChild(station->leaderboard_, -1);             // behind the platform
    }
    return station;
}

// Null when there is no map or no station on it, so callers have to test the result.
PLTrainStation* PLTrainStation::onMap() {
    const Node* map = PLMainController::getMap();
    return map ? map->getChildByTag<PLTrainStation>(kTagMapTrainStation) : nullptr;
}

void PLTrainStation::updateStationState(int repairStatus) {
    // Any status other than 2, 3 or 4 falls through to the plain station picture.
    const char* picture = repairStatus == 2   ? "station_repairing.png"
                          : repairStatus == 3 ? "station_complete.png"
                          : repairStatus == 4 ? "station_repaired.png"
                                              : "station.png";
    image_->setPicture(picture);
}

void PLTrainStation::displayNotificationIcon(bool show) {
    if (!isVisiting()) return;
    // Stopping first keeps a repeated call from adding a second endless pulse, and hiding first
    // means that the return below leaves no outdated sign.
    if (sign_) {
        sign_->stopAllActions();
        sign_->setVisible(false);
    }
    if (!show || trainOrders()->getCurrentlyRequestedOrderCount() < 1 || !trainOrders()->isDisplayRequiredOnNeighbour(false)) return;
    // Made when first needed, then kept and reused.
    if (!sign_) {
        sign_ = Sprite::create("ex_sign.png");
        if (!sign_) return;
        sign_->setPosition(SIGN);
        addChild(sign_, 1);
    }
    sign_->setVisible(true);
    // One round takes half a second, a quarter up to 1.4 and a quarter down to 1.1.
    sign_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.25f, 1.4f), Act::scaleTo(0.25f, 1.1f)})));
}

bool PLTrainStation::isMyTouch(Point point) const { return Settings::isSpriteTouched(image_, point, "station.png"); }

bool PLTrainStation::handleSingleTouchEvent(GridPoint cell, Point touch) {
    if (leaderboard_ && leaderboard_->handleSingleTouchEvent(cell, touch)) return true;
    const bool onSign = sign_ && sign_->isDrawnAt(touch);
    // The sign counts even where it stands clear of the picture. Otherwise the touch must be at
    // least 40 up from the picture's lower edge, so 39 is left to others and 40 goes on to
    // isMyTouch.
    if (!onSign && (image_->convertToNodeSpace(touch).y < GROUND || !isMyTouch(touch))) return false;
    PLPlayerLog::tap(cell, "station");
    trainOrders()->showTrainOrders(cell);
    return true;
}

void PLTrainStation::visit() {
    // Off screen, the sign and the leaderboard are skipped along with the picture, being children
    // of this layer.
    if (PLUtil::isOnScreen(image_)) PLLayer::visit();       // which is as large as all that stands there
}

bool PLTrainStation::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"stationImg_", image_}});
}
