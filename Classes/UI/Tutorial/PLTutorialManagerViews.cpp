// How a lesson looks: a note or a popup before everything, or the racoon beside the thing that it is about, with an arrow
// on what is to be touched next and the map scrolled there. Whoever strays is led back to it.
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
#include "PLOperation.h"
#include "PLOrderTruck.h"
#include "PLOrdersBoard.h"
#include "PLOrdersManager.h"
#include "PLPopUpManager.h"
#include "PLShopScene.h"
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
#include "PLVGTreeProduct.h"
#include "Settings.h"
#include "WTArray.h"
#include "engine/Action.h"
#include "engine/Array.h"
#include "engine/Director.h"
#include "engine/Frames.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/TapMemory.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <optional>
#include <utility>

namespace {

constexpr int SCENE_Z = 4, ARROW_Z = 14000, RACOON_Z = 15000;         // above all that stands on the farm
constexpr float CAMERA = 1, STATION_CAMERA = 0.7f;    // seconds
constexpr int HEN_TYPE = 1;
constexpr const char *BAKERY_KEY = "1_6_1", *FIRST_TREE_KEY = "1_5_1";
constexpr GridPoint BAKERY_SITE{24, 17}, BESIDE_SITE{27, 14}, ROAD{34, 65};
// From the station's foot
constexpr Point BEFORE_STATION{-175, 0}, BEHIND_STATION{175, 175}, STATION_GUIDE{100, 100}, STATION_DOOR{-50, 107};

PLMainController* farmShown() { return PLMainController::getMainController(); }
GridPoint operator+(GridPoint a, GridPoint b) { return {a.x + b.x, a.y + b.y}; }
bool pointsAtShop(int step) { return step == kStepBuyChicken || step == kStepBuyBreadMaker; }
bool isForStation(int step) { return step == kStepStationGuide || step == kStepStationRepair; }
bool isForBakery(int step) {
    return step == kStepBuildBreadMaker || step == kStepOpenBreadMaker || step == kStepBakeBread || step == kStepSpeedUpBread;
}
PLUIObject* bakery() { return game()->getFarmManager()->getMakerForKey(BAKERY_KEY); }

// What the HUD leaves free
Rect freeScreen() {
    const Size screen = Director::shared()->getWindowSize();
    return {0.02f * screen.width, 0.18f * screen.height, 0.96f * screen.width, 0.7f * screen.height};
}
// Of the map, on which the racoon speaks
float readableScale() { return 0.65f * PLUtil::getScaleFactor(); }
// How far it has to move so that it lies within; what is too large keeps its upper left corner there.
Point wayInto(const Rect& area, const Rect& thing) {
    return {std::max(area.minX() - thing.minX(), std::min(0.0f, area.maxX() - thing.maxX())),
        std::min(area.maxY() - thing.maxY(), std::max(0.0f, area.minY() - thing.minY()))};
}

void showBeforeAll(Node* view) {
    if (!view) return;
    Director::shared()->taps()->opens();
    farmShown()->getMainScene()->addChild(view, SCENE_Z);
}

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
    case kStepHarvestShown:
    case kStepSowShown:
    case kStepCropsMultiply:
    case kStepBuyChickenShown:
    case kStepFeedChickenShown:
    case kStepCollectEggsShown:
    case kStepBreadMakerShown: showPopUp(model); break;
    case kStepHarvest: case kStepSow: case kStepBuyChicken: case kStepFeedChicken: case kStepSpeedUpChicken: case kStepCollectEggs:
    case kStepBuyBreadMaker: case kStepBuildBreadMaker: case kStepOpenBreadMaker: case kStepBakeBread: case kStepSpeedUpBread:
    case kStepShipOrder: case kStepTruckReturns: case kStepTruckReward:
        if (!showLesson(model)) return;
        break;
    case kStepTruckArrives: bringFirstTruck(); break;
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
    const int step = model->getTutorialId();
    const auto* tree = step == kStepDeadTree ? VGObject::get<PLVGTreeProduct>(FIRST_TREE_KEY) : nullptr;
    discard(message_);
    message_ = PLTutorialMessageLayer::getInstance(model->getMessageString(), tree ? tree->getHarvestFrequency() : 0);
    if (message_ && (step == kStepFriends || step == kStepFollowers)) message_->standAtUpperEdge();
    showBeforeAll(message_);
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
    showBeforeAll(popUp_);
}

// Beside what a lesson is about

void PLTutorialManager::showRacoon(const PLTutorialModel* model, GridPoint cell, int z) {
    discard(racoon_);
    racoon_ = PLTutorialRacoon::getInstance(model->getMessageString());
    if (!racoon_) return;
    racoon_->setRotationY(180);
    racoon_->setPositionByGridPoint(cell);
    farmShown()->getMainLayer()->addChild(racoon_, z);
    away_ = 0;
    racoon_->runAction(Act::repeatForever(Act::sequence({Act::delay(1), Act::call(BIND(this, watch))})));
}

// Where the racoon stands and the camera looks.
PLTutorialManager::Stage PLTutorialManager::getStage(kTutorialStep step) const {
    if (step == kStepHarvest || step == kStepSow) return {patch_ + GridPoint{-1, -5}, patch_ + GridPoint{-2, -4}};
    if (step == kStepBuyChicken) return {henHouse_ + GridPoint{-1, -5}, henHouse_ + GridPoint{-4, -2}};
    if (step == kStepBuyBreadMaker) return {BESIDE_SITE, BAKERY_SITE};
    if (isForBakery(step)) {
        const GridPoint cell = bakery() ? bakery()->getObjectLocation() : BAKERY_SITE;
        return {cell + GridPoint{-3, -6}, cell + GridPoint{-4, -4}};
    }
    if (step == kStepShipOrder) {
        const auto [x, y] = orderBoard_;
        return {{x - 2, static_cast<int>(static_cast<float>(y) - 3.5f)}, {static_cast<int>(static_cast<float>(x) - 3.5f), y - 2}};
    }
    if (step == kStepTruckReturns || step == kStepTruckReward) return {orderBoard_ + GridPoint{-1, -3}, orderBoard_ + GridPoint{-2, -2}};
    if (isForStation(step)) {
        const PLTrainStation* station = PLTrainStation::onMap();
        const Point place = station ? station->getPosition() : Point{};
        return {{}, PLUtil::convertLayerPointToGridPoint(place + (step == kStepStationGuide ? BEFORE_STATION : BEHIND_STATION))};
    }
    return {henHouse_ + GridPoint{-1, -5}, henHouse_ + GridPoint{-4, -4}};
}

bool PLTutorialManager::showLesson(const PLTutorialModel* model) {
    const kTutorialStep step = model->getTutorialId();
    if (isForBakery(step)) {
        if (!bakery()) return false;
        bakery()->setTutorialMode(true);
    }
    const Stage stage = getStage(step);
    showRacoon(model, stage.racoon, isTutorialActive() ? RACOON_Z : ARROW_Z);
    discard(arrow_);
    if (step != kStepTruckReturns) arrow_ = PLTutorialArrow::getInstance();    // nothing to touch yet
    const auto* shop = hud()->isShopOpen() ? hud()->getChildByTag<PLShopScene>(kPopUpBuildShop) : nullptr;
    if (pointsAtShop(step) && shop) shop->pointAtFirstCard();         // it was opened before the lesson came
    else if (pointsAtShop(step)) updateArrowPosition(kArrowOnScene, hud()->getShopButtonPosition(), kArrowPointing);
    else if (!pointIntoWindow()) placeArrowOnGrid();
    lookAtLesson();
    return true;
}

// The map moves to the lesson's place, and beside it where what the racoon says, or what is to be touched, would be covered.
// From far away it comes near enough to read. Under a finger it stays, and follows as soon as that has gone.
void PLTutorialManager::lookAtLesson() {
    lookIsDue_ = !Director::shared()->touches()->mayInterrupt();
    if (lookIsDue_) return;
    const auto step = static_cast<kTutorialStep>(player()->getTutorialStep());
    LayerPanZoom* map = farmShown()->getMainLayer();
    const Size screen = Director::shared()->getWindowSize();
    const float scale = map->getScale(), near = std::max(scale, readableScale());
    map->setScale(near);                              // to see how things will stand
    Point way = Point{screen.width / 2, screen.height / 2} - map->convertToWorldSpace(Settings::getPositionAt(getStage(step).camera));
    const auto keepFree = [&way](Rect thing) {
        thing.origin = thing.origin + way;
        way = way + wayInto(freeScreen(), thing);
    };
    if (racoon_) keepFree(racoon_->getSpeechOnScreen());
    if (isArrowOnMap()) keepFree({arrow_->convertToWorldSpace({0, 0}) - Point{40, 40}, {80, 120}});
    const Point position = Settings::getValidPointToMoveAroundPoint(map->getPosition() + way);
    map->setScale(scale);
    map->scrollTo(position, isForStation(step) ? STATION_CAMERA : CAMERA, false, near);
}

// The empty truck comes along the road for the first time; its arrival ends the step.
void PLTutorialManager::bringFirstTruck() {
    farmShown()->removeAttributeWindow(true);
    farmShown()->moveLayerToModelPoint(nullptr, ROAD, CAMERA, true);
    if (PLOrderTruck* truck = PLOrderTruck::sharedInstance()) truck->resetTruckPosition(kTruckFirstArrival);
}

void PLTutorialManager::showStationStep(const PLTutorialModel* model) {
    constexpr int REPAIRED = 4;
    const bool arrives = model->getTutorialId() == kStepStationGuide;
    const PLTrainStation* station = PLTrainStation::onMap();
    if (!station || (!arrives && game()->getTrainOrdersManager()->getTrainRepairStatus() == REPAIRED)) return;
    Director::shared()->taps()->opensByItself();      // a tap leads on, and one of a double tap must not skip what he says now
    showRacoon(model, {}, RACOON_Z);
    if (racoon_) racoon_->setPositionByCCPoint(station->getPosition() + STATION_GUIDE);
    discard(arrow_);
    if (!arrives) arrow_ = PLTutorialArrow::getInstance();
    if (arrow_) {
        arrow_->setPosition(station->getPosition() + STATION_DOOR);
        farmShown()->getMainLayer()->addChild(arrow_, ARROW_Z);
    }
    lookAtLesson();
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
    const Ref<PLTutorialCommonPopUp> page(dynamic_cast<PLTutorialCommonPopUp*>(popUp_.get()));
    const Node* shown = note ? static_cast<const Node*>(note) : page;
    if (!shown || !shown->wasShownIn(Frames::answerable())) return shown;            // nobody has read it yet
    if (note) note->callSetDone();
    else page->confirmButtonPressed();
    return true;
}

// The arrow

void PLTutorialManager::setPositionsForTutorialArrow() {
    const PLFarmManager* objects = game()->getFarmManager();
    const auto remember = [](GridPoint& cell, const PLUIObject* view) {
        if (view) cell = PLUtil::convertLayerPointToGridPoint(view->getPosition());
    };
    const WTArray* patches = objects->getCurrentFarm() ? objects->getCurrentFarm()->getPatches() : nullptr;
    if (const auto* first = patches && patches->count() > 0 ? patches->getValueAtIndex<PLObject>(0) : nullptr)
        patch_ = first->getLocation();
    remember(henHouse_, objects->getHabitantForAnimalType(HEN_TYPE));
    remember(orderBoard_, objects->getFeatureItemForObjectType(kObjectOrderBoard));
}

// The player went elsewhere, or did a part of what was asked: the map and the arrow show what comes next. In the next frame,
// when whoever reports it is through.
void PLTutorialManager::showNextTarget() {
    if (racoon_ && !waiting_) timers()->scheduleOnce(BIND(this, leadBack), 0);
}

// Each second while the racoon is there. Whoever looks elsewhere for longer than a glance is led back.
void PLTutorialManager::watch() {
    constexpr int GLANCE = 3;
    if (tutorial() != this || !racoon_ || !farmShown()) return;
    const Rect speech = racoon_->getSpeechOnScreen();
    const Point seen = isArrowOnMap() ? arrow_->convertToWorldSpace({0, 0})
                                      : speech.origin + Point{speech.size.width, speech.size.height} * 0.5f;
    const bool readable = farmShown()->getMainLayer()->getScale() > readableScale() - 0.01f;
    away_ = readable && freeScreen().contains(seen) ? 0 : away_ + 1;
    if (away_ >= GLANCE || lookIsDue_) leadBack();
}

bool PLTutorialManager::isArrowOnMap() const {
    const Node* place = arrow_ ? arrow_->getParent() : nullptr;
    return place && place != farmShown()->getMainScene() && place != farmShown()->getAttributeWindow();
}

void PLTutorialManager::leadBack() {
    const int step = player()->getTutorialStep();
    PLMainController* farm = farmShown();
    if (tutorial() != this || !racoon_ || !farm || popUps()->isAnyOpen() || hud()->isPanelOpen()) return;
    if ((step > kStepGuestNote && !isForStation(step)) || pointIntoWindow()) return;
    const bool busy = farm->getActiveOperation() || farm->getMovingObject();   // under what is carried the ground stays where it is
    const bool bound = isTutorialActive() || isForStation(step);
    if (bound && !busy && farm->isActionWindowVisible()) farm->removeAttributeWindow(true);
    placeArrowOnGrid();
    if (!busy && (bound || (lookIsDue_ && !farm->isActionWindowVisible()))) lookAtLesson();
}

// Whether the action window is open on what the lesson asks for; then the arrow shows it there.
bool PLTutorialManager::pointIntoWindow() {
    const PLAttributeWindow* window = farmShown()->isActionWindowVisible() ? farmShown()->getAttributeWindow() : nullptr;
    const int step = player()->getTutorialStep();
    if (!window || !isTutorialActive()) return false;
    std::optional<Point> place;
    if (step == kStepSpeedUpChicken || step == kStepBuildBreadMaker || step == kStepSpeedUpBread) {
        if (window->isSpeedUpOptionAvailable()) place = window->getPositionForComponent(kComponentSpeedUp);
    } else if (step == kStepHarvest || step == kStepCollectEggs) {
        place = window->getPlaceToDragFrom(PLOperation::NO_ITEM);
    } else if (step == kStepSow || step == kStepFeedChicken || step == kStepBakeBread) {
        place = window->getPlaceToDragFrom("");
    }
    if (place) updateArrowPosition(kArrowInWindow, *place, kArrowPointing);
    return place.has_value();
}

// The arrow goes there as soon as the open shop has slid away.
float PLTutorialManager::getTopOverShopButton() const {
    if (!arrow_ || !pointsAtShop(player()->getTutorialStep())) return 0;
    return hud()->getShopButtonPosition().y + arrow_->getReach();
}

Rect PLTutorialManager::getSpeechOnScreen() const { return racoon_ && racoon_->isShown() ? racoon_->getSpeechOnScreen() : Rect{}; }

// On the next object that is to be touched, also when the window that it pointed into is closing.
void PLTutorialManager::placeArrowOnGrid() {
    const auto step = static_cast<kTutorialStep>(player()->getTutorialStep());
    if (!arrow_ || pointsAtShop(step) || step > kStepGuestNote) return;
    if (step == kStepShipOrder) {
        if (const PLOrdersBoard* board = game()->getOrdersManager()->getPLOrdersBoard())
            updateArrowPosition(kArrowOnOrderBoard, board->getOrderBoardPosition(), kArrowPointing);
        return;
    }
    GridPoint cell = henHouse_ + GridPoint{-3, -2};
    if (step == kStepHarvest || step == kStepSow) {
        const int state = step == kStepHarvest ? PLFarmManager::FIELDS_RIPE : PLFarmManager::FIELDS_EMPTY;
        const Ref<Array> left = Ref<Array>::adopt(game()->getFarmManager()->getPlowPatchesByStateR(state));
        cell = (left && left->count() > 0 ? left->at<PLUIObject>(0)->getObjectLocation() : patch_) + GridPoint{-1, -1};
    } else if (isForBakery(step)) {
        cell = getStage(step).camera;
    } else if (const PLOrderTruck* truck = step == kStepTruckReward ? PLOrderTruck::sharedInstance() : nullptr) {
        cell = PLUtil::convertLayerPointToGridPoint(truck->getTruckPosition()) + GridPoint{-1, -2};
    }
    arrow_->clearResolutionScale();
    arrow_->removeFromParent(false);
    farmShown()->getMainLayer()->addChild(arrow_, isTutorialActive() ? ARROW_Z : RACOON_Z);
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
