// How a lesson looks: a note or a popup before everything, or the racoon beside the thing that it is about, with an arrow
// on what is to be touched and the map scrolled there.
#include "Game.h"
#include "PLTutorialManager.h"

#include "LayerPanZoom.h"
#include "PLAttributeWindow.h"
#include "PLControlLayer.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLOrderTruck.h"
#include "PLOrdersBoard.h"
#include "PLOrdersManager.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainStation.h"
#include "PLTutorialArrow.h"
#include "PLTutorialBreadMaker.h"
#include "PLTutorialBuyChicken.h"
#include "PLTutorialHarvestCropPopUp.h"
#include "PLTutorialMessageLayer.h"
#include "PLTutorialModel.h"
#include "PLTutorialRacoon.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"

#include <utility>

namespace {

constexpr int SCENE_Z = 4, ARROW_Z = 14000, RACOON_Z = 15000;         // above all that stands on the farm
constexpr float CAMERA = 1;                           // seconds
constexpr int HEN_TYPE = 1;
constexpr const char* BAKERY_KEY = "1_6_1";
constexpr GridPoint BAKERY_SITE{24, 17}, BESIDE_SITE{27, 14}, ROAD{32, 45};

PLMainController* farmShown() { return PLMainController::getMainController(); }
GridPoint operator+(GridPoint a, GridPoint b) { return {a.x + b.x, a.y + b.y}; }
void lookAt(GridPoint cell, float seconds = CAMERA, bool lower = false) { farmShown()->moveLayerToModelPoint(nullptr, cell, seconds, lower); }

template <class T> void discard(Ref<T>& view) {
    if (const Ref<T> gone = std::exchange(view, nullptr)) gone->removeFromParent();
}

// What the racoon says while a lesson is repeated; empty: as before.
std::string textForRest(kTutorialStep step, int rest) {
    const bool reskin = isReskin();
    const auto counted = [&](const std::string& name) -> std::string {
        if (!reskin) return name + "_MORE_MESSAGE";
        return rest == 1 ? name + "_ONE_MORE_MESSAGE" : rest == 2 ? name + "_TWO_MORE_MESSAGE" : "";
    };
    std::string key;
    switch (step) {
    case kStepHarvest: key = "TUTORIAL_CROPS_HARVEST_MORE_MESSAGE"; break;
    case kStepSow: key = "TUTORIAL_CROPS_SEED_MORE_MESSAGE"; break;
    case kStepBuyChicken: key = counted("TUTORIAL_CHICKEN_PURCHASE"); break;
    case kStepFeedChicken: key = "TUTORIAL_CHICKEN_FEED_MORE_MESSAGE"; break;
    case kStepSpeedUpChicken: key = counted("TUTORIAL_SPEED_UP"); break;
    case kStepCollectEggs: key = "TUTORIAL_EGG_COLLECT_MORE_MESSAGE"; break;
    default: break;
    }
    return key.empty() ? "" : WTLocaleManager::fill(text(key), {rest});
}

}

// Shows the step that the player is at. A step without a view has none in the table, or ends by itself.
void PLTutorialManager::performDelayedExecution(float) {
    unscheduleAllSchedulers();
    const auto step = static_cast<kTutorialStep>(player()->getTutorialStep());
    const PLTutorialModel* model = getModel(step);
    if (!model || !farmShown() || !farmShown()->getMainLayer()) return;
    switch (step) {
    case kStepHarvestShown: case kStepSowShown: case kStepCropsMultiply: case kStepBuyChickenShown: case kStepFeedChickenShown: case kStepCollectEggsShown: case kStepBreadMakerShown:
        showPopUp(model);
        break;
    case kStepHarvest: case kStepSow:
        showRacoon(model, patch_ + GridPoint{-1, -5}, RACOON_Z);
        lookAt(patch_ + GridPoint{-2, -4});
        showArrowOnMap(patch_ + GridPoint{-2, -3}, ARROW_Z);
        break;
    case kStepBuyChicken:
        showRacoon(model, henHouse_ + GridPoint{-1, -5}, RACOON_Z);
        lookAt(henHouse_ + GridPoint{-4, -2});
        showArrowOnShopButton();
        break;
    case kStepFeedChicken: case kStepSpeedUpChicken: case kStepCollectEggs:
        showRacoon(model, henHouse_ + GridPoint{-1, -5}, RACOON_Z);
        lookAt(henHouse_ + GridPoint{-4, -4});
        if (step != kStepSpeedUpChicken || !showArrowOnSpeedUpButton()) showArrowOnMap(henHouse_ + GridPoint{-3, -2}, ARROW_Z);
        break;
    case kStepBuyBreadMaker:
        lookAt(BAKERY_SITE);
        showRacoon(model, BESIDE_SITE, RACOON_Z);
        showArrowOnShopButton();
        break;
    case kStepBuildBreadMaker: case kStepOpenBreadMaker: case kStepBakeBread: case kStepSpeedUpBread:
        if (!showBakeryStep(model)) return;
        break;
    case kStepTruckArrives: bringFirstTruck(); break;
    case kStepShipOrder: showOrderBoardStep(model); break;
    case kStepTruckReturns: case kStepTruckReward: showTruckStep(model); break;
    case kStepStationGuide: case kStepStationRepair: showStationStep(model); break;
    case kStepStory: break;
    default: showMessage(model); break;
    }
    updateTutorialDialogMessage(step);
}

void PLTutorialManager::unscheduleAllSchedulers() {
    waiting_ = false;
    Director::shared()->scheduler()->unscheduleAll(this);
}

// Before the whole screen

void PLTutorialManager::showMessage(const PLTutorialModel* model) {
    discard(message_);
    message_ = PLTutorialMessageLayer::getInstance(model->getMessageString(), 0);
    if (message_) farmShown()->getMainScene()->addChild(message_, SCENE_Z);
}

void PLTutorialManager::showPopUp(const PLTutorialModel* model) {
    discard(popUp_);
    const std::string &layout = model->getCCBIfileName(), &title = model->getTitleLable();
    switch (model->getTutorialId()) {
    case kStepHarvestShown: popUp_ = PLTutorialHarvestCropPopUp::getInstance(title); break;
    case kStepBuyChickenShown: popUp_ = PLTutorialBuyChicken::getInstance(layout, title); break;
    case kStepBreadMakerShown: popUp_ = PLTutorialBreadMaker::getInstance(layout, title); break;
    default: popUp_ = PLTutorialCommonPopUp::getInstance(layout, title); break;
    }
    if (popUp_) farmShown()->getMainScene()->addChild(popUp_, SCENE_Z);
}

// Beside what a lesson is about

void PLTutorialManager::showRacoon(const PLTutorialModel* model, GridPoint cell, int z) {
    discard(racoon_);
    racoon_ = PLTutorialRacoon::getInstance(model->getMessageString());
    if (!racoon_) return;
    racoon_->setRotationY(180);
    racoon_->setPositionByGridPoint(cell);
    farmShown()->getMainLayer()->addChild(racoon_, z);
}

void PLTutorialManager::showArrowOnMap(GridPoint cell, int z) {
    discard(arrow_);
    arrow_ = PLTutorialArrow::getInstance();
    if (!arrow_) return;
    arrow_->setPositionByGridPoint(cell);
    farmShown()->getMainLayer()->addChild(arrow_, z);
}

void PLTutorialManager::showArrowOnShopButton() {
    discard(arrow_);
    arrow_ = PLTutorialArrow::getInstance();
    updateArrowPosition(kArrowOnScene, PLControlLayer::sharedControlLayer(true)->getShopButtonPosition(), kArrowPointing);
}

bool PLTutorialManager::showArrowOnSpeedUpButton() {
    const PLAttributeWindow* window = farmShown()->getAttributeWindow();
    if (!window || !window->isSpeedUpOptionAvailable()) return false;
    discard(arrow_);
    arrow_ = PLTutorialArrow::getInstance();
    updateArrowPosition(kArrowInWindow, window->getPositionForComponent(kComponentSpeedUp), kArrowPointing);
    return true;
}

bool PLTutorialManager::showBakeryStep(const PLTutorialModel* model) {
    PLUIObject* bakery = game()->getFarmManager()->getMakerForKey(BAKERY_KEY);
    if (!bakery) return false;
    const GridPoint cell = bakery->getObjectLocation();
    const bool waits = model->getTutorialId() == kStepBuildBreadMaker || model->getTutorialId() == kStepSpeedUpBread;
    showRacoon(model, cell + GridPoint{-3, -6}, RACOON_Z);
    lookAt(cell + GridPoint{-4, -4});
    if (!waits || !showArrowOnSpeedUpButton()) showArrowOnMap(cell + GridPoint{-4, -4}, ARROW_Z);
    bakery->setTutorialMode(true);
    return true;
}

// The empty truck comes along the road for the first time; its arrival ends the step.
void PLTutorialManager::bringFirstTruck() {
    farmShown()->removeAttributeWindow(true);
    lookAt(ROAD, CAMERA, true);
    if (PLOrderTruck* truck = PLOrderTruck::sharedInstance()) truck->resetTruckPosition(kTruckFirstArrival);
}

void PLTutorialManager::showOrderBoardStep(const PLTutorialModel* model) {
    const auto [x, y] = orderBoard_;
    showRacoon(model, {x - 2, static_cast<int>(static_cast<float>(y) - 3.5f)}, RACOON_Z);
    lookAt({static_cast<int>(static_cast<float>(x) - 3.5f), y - 2});
    discard(arrow_);
    arrow_ = PLTutorialArrow::getInstance();
    if (const PLOrdersBoard* board = game()->getOrdersManager()->getPLOrdersBoard()) updateArrowPosition(kArrowOnOrderBoard, board->getOrderBoardPosition(), kArrowPointing);
}

void PLTutorialManager::showTruckStep(const PLTutorialModel* model) {
    showRacoon(model, orderBoard_ + GridPoint{-1, -3}, ARROW_Z);
    lookAt(orderBoard_ + GridPoint{-2, -2});
    const PLOrderTruck* truck = model->getTutorialId() == kStepTruckReward ? PLOrderTruck::sharedInstance() : nullptr;
    if (truck) showArrowOnMap(PLUtil::convertLayerPointToGridPoint(truck->getTruckPosition()) + GridPoint{0, -1}, RACOON_Z);
}

void PLTutorialManager::showStationStep(const PLTutorialModel* model) {
    constexpr int REPAIRED = 4;
    constexpr float STATION_CAMERA = 0.7f;
    constexpr Point BEFORE{-175, 0}, BEHIND{175, 175}, GUIDE{100, 100}, ROOF{-50, 475};
    const bool arrives = model->getTutorialId() == kStepStationGuide;
    const PLTrainStation* station = PLTrainStation::onMap();
    if (!station || (!arrives && game()->getTrainOrdersManager()->getTrainRepairStatus() == REPAIRED)) return;
    const Point place = station->getPosition();
    lookAt(PLUtil::convertLayerPointToGridPoint(place + (arrives ? BEFORE : BEHIND)), STATION_CAMERA);
    showRacoon(model, {}, RACOON_Z);
    if (racoon_) racoon_->setPositionByCCPoint(place + GUIDE);
    if (arrives) return;
    showArrowOnMap({}, ARROW_Z);
    if (arrow_) arrow_->setPosition(place + ROOF);
}

void PLTutorialManager::updateTutorialDialogMessage(kTutorialStep step) {
    if (!racoon_) return;
    if (step == kStepNone) {                          // another language
        if (const PLTutorialModel* model = getModel(getCurrentActiveAction())) racoon_->updateRacoonMessage(model->getMessageString());
        return;
    }
    const PLTutorialModel* model = getModel(step);
    const int count = player()->getTutorialCounter();
    const std::string rest = model && count > 0 ? textForRest(step, model->getTutorialRepeatationCount() - count) : "";
    if (!rest.empty()) racoon_->updateRacoonMessage(rest);
}

// An introduction has a note alone; the racoon of a lesson may stand behind it.
void PLTutorialManager::removeAndCleanObjects(kTutorialStep step) {
    discard(message_);
    if (step > kStepGuestNote && step != kStepStationGuide && step != kStepStationRepair) return;
    discard(racoon_);
    discard(popUp_);
    discard(arrow_);
}

void PLTutorialManager::removeObjectsOnGameReset() { discard(arrow_); }

bool PLTutorialManager::closeNote() {
    const Ref<PLTutorialMessageLayer> note = message_;
    if (note) note->callSetDone();
    return note;
}

// The arrow

void PLTutorialManager::setPositionsForTutorialArrow() {
    const PLFarmManager* objects = game()->getFarmManager();
    const auto remember = [](GridPoint& cell, const PLUIObject* view) { if (view) cell = PLUtil::convertLayerPointToGridPoint(view->getPosition()); };
    const WTArray* patches = objects->getCurrentFarm() ? objects->getCurrentFarm()->getPatches() : nullptr;
    if (const auto* first = patches && patches->count() > 0 ? patches->getValueAtIndex<PLObject>(0) : nullptr) patch_ = first->getLocation();
    remember(henHouse_, objects->getHabitantForAnimalType(HEN_TYPE));
    remember(orderBoard_, objects->getFeatureItemForObjectType(kObjectOrderBoard));
}

// The window that it pointed into is closing.
void PLTutorialManager::placeArrowOnGrid() {
    const int step = player()->getTutorialStep();
    if (!arrow_ || step == kStepBuyBreadMaker) return;
    GridPoint cell{};
    switch (step) {
    case kStepBuildBreadMaker: case kStepOpenBreadMaker: case kStepBakeBread: case kStepSpeedUpBread: {
        const PLUIObject* bakery = game()->getFarmManager()->getMakerForKey(BAKERY_KEY);
        cell = bakery ? bakery->getObjectLocation() + GridPoint{-4, -4} : BAKERY_SITE;
        break;
    }
    case kStepFeedChicken: case kStepSpeedUpChicken: case kStepCollectEggs: cell = henHouse_ + GridPoint{-3, -2}; break;
    default: break;
    }
    arrow_->clearResolutionScale();
    arrow_->removeFromParent(false);
    farmShown()->getMainLayer()->addChild(arrow_, ARROW_Z);
    arrow_->setPositionByGridPoint(cell);
}

void PLTutorialManager::updateArrowPosition(kTutorialArrowContainerType container, Point point, kArrowAnimationType animation) {
    if (!arrow_ || !farmShown()) return;
    Node* place = container == kArrowOnScene ? static_cast<Node*>(farmShown()->getMainScene())
                : container == kArrowOnOrderBoard ? static_cast<Node*>(game()->getOrdersManager()->getPLOrdersBoard())
                                                  : static_cast<Node*>(farmShown()->getAttributeWindow());
    if (!place) return;
    arrow_->removeFromParent(false);
    place->addChild(arrow_, SCENE_Z);
    if (container == kArrowOnScene) arrow_->applyResolutionScale();
    else arrow_->clearResolutionScale();
    arrow_->setPosition(point);
    arrow_->playAnimation(animation);
}
