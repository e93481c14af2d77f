/*
 * Runs one animal on the screen: it is fed, produces for a while, gives its product and wanders
 * about its habitat meanwhile. The state comes from the model; shownState_ remembers what is on
 * show, and productReadyTimer brings the two together when the product is due. Feeding, collecting
 * and speeding up change the feed time first, then record it, then show the new state. Poses,
 * rests and steps are tagged actions, and a step under way holds back a new pose until arrive.
 */
#include "PLUIAnimal.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLAnimal.h"
#include "PLAnimalAnimationUI.h"
#include "PLCentralStorageWrapper.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLOperation.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUIHabitant.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGAnimalProduct.h"
#include "PLVGFeedInfo.h"
#include "PLVGOutputInfo.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Random.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <iterator>

namespace {

// The tags let each action be stopped alone: WANDER is the rest before the next move, REPEAT_STATE
// the second showing of a pose, and STEP the walk itself.
enum ActionTag { WANDER = 10, REPEAT_STATE = 11, STEP = 12 };
constexpr int CHICKENS = 1;                            // an animal type
constexpr float USUAL_SPEED = 24;
constexpr float HURRY = 4, LONGEST_HURRY = 1.5f;       // that much faster walks who has something to show; seconds
// How far ahead of its feet each type has its head, and how large it is from muzzle to tail.
constexpr struct { float head; Size body; } BUILDS[] = {{15, {75, 65}}, {40, {117, 78}}, {31, {105, 62}}, {35, {105, 70}}, {15, {75, 55}}};

// Just the first entry counts; a missing or empty list gives an empty key.
template <class Reference> std::string firstKey(const WTArray* references) {
    const auto* first = references && references->count() > 0 ? references->getValueAtIndex<Reference>(0) : nullptr;
    return first ? first->getKey() : std::string();
}

}

PLUIAnimal::PLUIAnimal(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {}
PLUIAnimal::~PLUIAnimal() = default;

// Unchecked cast: the model given to the constructor has to be a PLAnimal.
PLAnimal* PLUIAnimal::animal() const { return static_cast<PLAnimal*>(model_.get()); }
PLUIHabitant* PLUIAnimal::getHabitat() const { return dynamic_cast<PLUIHabitant*>(const_cast<Node*>(getParent())); }
// The position is relative to the parent, so the parent's is added to get a point on the map.
Point PLUIAnimal::getPointOnMap() const { return getPosition() + (getParent() ? getParent()->getPosition() : Point{}); }
std::string PLUIAnimal::getFeedItemKey() const {
    return getHabitat() ? firstKey<PLVGFeedInfo>(getHabitat()->getFeedInfoArray()) : std::string();
}
std::string PLUIAnimal::getOutputItemKey() const {
    return getHabitat() ? firstKey<PLVGOutputInfo>(getHabitat()->getOutputInfoArray()) : std::string();
}

std::string PLUIAnimal::getAnimalTypeString() const {
    static constexpr const char* NAMES[] = {"ANIMAL_CHICKEN", "ANIMAL_COW", "ANIMAL_PIG", "ANIMAL_SHEEP", "ANIMAL_DUCK"};
    const int type = animal()->getAnimalType();
    // Types run from 1 to 5 and the names from 0, hence the minus 1; another type gives an empty
    // string.
    return type >= 1 && type <= 5 ? text(NAMES[type - 1]) : std::string();
}

std::string PLUIAnimal::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, dynamic_cast<VGProduct*>(model_->getVGObject()), "animal_id");
    return "SHOPANIMAL";
}

// Its state

int PLUIAnimal::getCurrentstate() const {
    const PLUIHabitant* habitat = getHabitat();
    return animal()->getCurrentstate(habitat ? habitat->getobjectModel()->getStoreKey() : "");
}

int PLUIAnimal::getPercentComplete() const {
    const std::int64_t duration = getHabitat() ? getHabitat()->getProductionTime() : 0;
    // Without a habitat or a duration there is nothing to divide by, and the animal counts as
    // finished.
    if (duration <= 0) return 100;
    // Fed 30 seconds ago with a duration of 120 gives 25. The limits catch a clock that was set
    // back and a product long overdue.
    return static_cast<int>(std::clamp<std::int64_t>((now() - animal()->getFeedTime()) * 100 / duration, 0, 100));
}

void PLUIAnimal::updateFromModel() {
    // The body has to be there first, because moveToNextTargetPos does nothing without it.
    startCCBAnimation();
    moveToNextTargetPos();
    scheduleProductReady();
}

void PLUIAnimal::updateAnimalState() {
    productReadyTimer();
    scheduleProductReady();
}

// Wakes when the product is due, and again should the clock have been moved meanwhile.
void PLUIAnimal::scheduleProductReady() {
    // Drops an earlier timer, so that one at most is waiting.
    unschedule("productReadyTimer");
    if (getCurrentstate() != PLAnimal::PRODUCING || !getHabitat()) return;
    const std::int64_t remaining = animal()->getFeedTime() + getHabitat()->getProductionTime() - now();
    // Fed at 1000 with a duration of 60, at 1020 it waits 40 seconds. At least 1 second passes
    // even if the time is already up.
    scheduleOnce(BIND(this, productReadyTimer), static_cast<float>(std::max<std::int64_t>(1, remaining)));
}

void PLUIAnimal::productReadyTimer() {
    const int state = getCurrentstate();
    // Acts on a change alone, so a call that comes too early does not restart the pose.
    if (state != shownState_) {
        if (state == PLAnimal::READY) updateChickenTutorialSpeedUpState(false);
        showState(state);
        if (state == PLAnimal::PRODUCING) moveToNextTargetPos();
    }
    // Starts a new wait if the animal still produces; in another state it merely clears the timer,
    // and the chain ends.
    scheduleProductReady();
}

void PLUIAnimal::speedUpCurrentProcess() {
    if (getCurrentstate() != PLAnimal::PRODUCING || !getHabitat()) return;
    // Moves the feeding back by the whole duration and a second more, so that the elapsed time
    // exceeds what is needed.
    animal()->setFeedTime(now() - getHabitat()->getProductionTime() - 1);
    updateChickenTutorialSpeedUpState(true);
    record();
    unschedule("productReadyTimer");
    showState(PLAnimal::READY);
}

// Feeding and collecting

int PLUIAnimal::handleCollisionOnObject(int, PLOperation* operation, const std::string& key) {
    const int state = getCurrentstate();
    if (state == PLAnimal::PRODUCING) return kResultNothing;
    const PLSavePause pause = PLSavePause::begin("an animal is being looked after");
    if (state == PLAnimal::READY) {
        // Only a drag with NO_ITEM collects. One that carries something, such as feed, passes over
        // a ready animal as done and leaves the product there.
        if (key != PLOperation::NO_ITEM || collectOutputProduct(getOutputItemKey())) return kResultDone;
        if (operation) operation->hideOperationSprite();
        return kResultRefused;
    }
    const std::string feed = getFeedItemKey();
    // A hungry animal takes the first feed of its habitat and ignores other items.
    if (feed.empty() || key != feed) return kResultNothing;
    // Asked before anything is consumed, so the animal stays hungry until the answer comes to
    // resourceNeededCallback.
    if (PLResourceChecker::wouldTakeLastSeeds(feed, 1)) {
        farm()->setWindowShown(true);                 // else a drag that began with enough would end without the question
        PLResourceChecker(this).checkResourcesAvailablity(feed, 1, PLResourceChecker::DEFAULT_MESSAGE);
        if (operation) operation->hideOperationSprite();
        return kResultShort;
    }
    // The feed is taken first, and the animal is fed only if that succeeded.
    if (PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(feed, 1, getPointOnMap())) {
        feedAnimal(false);
        return kResultDone;
    }
    logEvent("ANIMALFEED");
    const VGObject* product = model_->getVGObject();
    PLResourceChecker(this).checkResourcesAvailablity(
        feed, 1, WTLocaleManager::fill(text("MESSAGE_NOT_ENOUGH_FEED"), {product ? product->getName() : ""}));
    if (operation) operation->hideOperationSprite();
    return kResultShort;
}

// The feed was bought, or not.
void PLUIAnimal::resourceNeededCallback(bool done, int) {
    const PLSavePause pause = PLSavePause::begin("an animal gets feed that was bought");
    const std::string feed = getFeedItemKey();
    // The state is checked again, because the animal may have been fed while the question was
    // open. The check stands before the consumption, so no feed is spent on an animal that cannot
    // take it.
    if (done && !feed.empty() && getCurrentstate() == PLAnimal::HUNGRY &&
        PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(feed, 1, {}))
        feedAnimal(true);
}

void PLUIAnimal::feedAnimal(bool bought) {
    if (getCurrentstate() != PLAnimal::HUNGRY) return;
    // The feed time starts the production; the timer and the percentage both count from it.
    animal()->setFeedTime(now());
    PLAnalyticsManager::sharedPLAnalyticsManager()->updateCountforHarvestOrFeedLog(1, model_->getStoreKey());
    if (bought) logEvent("ANIMALFEED");
    record();
    // Comes before the move, since walkOn chooses the pace by shownState_.
    showState(PLAnimal::PRODUCING);
    SoundManager::sharedSoundManager()->playAnimalFeedEffect();
    moveToNextTargetPos();
    advanceHenLesson(kStepFeedChicken);
    scheduleProductReady();
}

bool PLUIAnimal::collectOutputProduct(const std::string& key) {
    if (getCurrentstate() != PLAnimal::READY || key.empty() || key == PLOperation::NO_ITEM) return false;
    const Point point = getPointOnMap();
    // The one step that can refuse, so it goes first: without room the feed time stays and the
    // product can be collected later.
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(key, 1, point, true)) {
        logEvent("ANIMALHARVEST");
        return false;
    }
    // Clears the feeding, which makes the animal hungry again.
    animal()->setFeedTime(0);
    record();
    advanceHenLesson(kStepCollectEggs);
    showState(PLAnimal::HUNGRY);
    farm()->checkAndGenerateTool(point);
    PLLevelController::sharedPLLevelController(true)->giveCompletionXp(key, point - Point{100, 0});
    SoundManager::sharedSoundManager()->playAnimalCollectProductEffect();
    if (PLQuestManager* quests = game()->getQuestManager()) quests->performQuestAction(kQuestAnimalProductCollected, key, 1);
    PLAnalyticsManager::sharedPLAnalyticsManager()->updateCountforHarvestOrFeedLog(1, model_->getStoreKey());
    return true;
}

void PLUIAnimal::logEvent(const char* event) const {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logHarvestOrFeedEvent(event, "animal_id", "animal_num");
}

// The first hens' lessons

void PLUIAnimal::advanceHenLesson(kTutorialStep step) const {
    // Counts for chickens alone, and just while the player is at this very step.
    if (animal()->getAnimalType() == CHICKENS && game()->getUser()->getTutorialStep() == step)
        game()->getTutorialManager()->updateCounter(step);
}

// countStep is true when the player speeds a hen up and false when the timer finds her ready. Time
// alone can thus end the lesson, once all in the habitat are ready, but does not advance its
// counter.
void PLUIAnimal::updateChickenTutorialSpeedUpState(bool countStep) const {
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (!tutorial->isTutorialActive() || animal()->getAnimalType() != CHICKENS) return;
    if (tutorial->isDone(kStepSpeedUpChicken) || game()->getUser()->getTutorialStep() != kStepSpeedUpChicken) return;
    if (getHabitat() && getHabitat()->checkAllAnimalsInState(PLAnimal::READY)) tutorial->setDone(kStepSpeedUpChicken);
    else if (countStep) tutorial->updateCounter(kStepSpeedUpChicken);
}

// Look

void PLUIAnimal::visit() {
    // Follows the parent on each drawing, so a visibility set elsewhere does not last, and an
    // animal without a parent is hidden.
    setVisible(getParent() && getParent()->isVisible());
    PLLayer::visit();
}

void PLUIAnimal::startCCBAnimation() {
    const std::string folder = PLUtil::getResourceFolderPath(model_->getVGObject(), 2);
    body_ = PLAnimalAnimationUI::getInstance(animal()->getAnimalType(), folder + "1.ccbi", folder, model_->getStoreKey());
    if (!body_) return;                               // keeps its picture
    // The low four bits of the last character give 0 to 15: '7' gives 7 and 'a' gives 1. Animals
    // with successive ids so tend to get different numbers.
    if (const std::string& cid = model_->getClientId(); !cid.empty()) body_->setIndividual(cid.back() & 15);   // ids count up
    showLayout(body_);
    // A walking animal already faces its target, so just a standing one is turned.
    if (!isUnderWay()) turnFromNeighbours();
    showState(getHabitat() ? getCurrentstate() : PLAnimal::PRODUCING);      // a carried one asks for nothing yet
}

void PLUIAnimal::showState(int state) {
    // Kept even without a body, because productReadyTimer compares against it.
    shownState_ = state;
    stopActionByTag(REPEAT_STATE);
    if (!body_) return;
    // walkOn sets off anew from the present spot to the same target, at the pace of the new state;
    // arrive then calls showState again.
    if (isUnderWay()) return walkOn();                // it shows that when it is there, and never stops in another's way
    // A hungry or ready animal stays where it is, so the rest that would send it off is dropped.
    if (state != PLAnimal::PRODUCING) stopActionByTag(WANDER);
    repeatState();
    if (state == PLAnimal::HUNGRY) return;
    // Shows the pose a second time after a short random wait; the hungry pose is left out by the
    // return above.
    Action* again = Act::sequence({Act::delay(static_cast<float>(2 + Random::below(2))), Act::call(BIND(this, repeatState))});
    again->setTag(REPEAT_STATE);
    runAction(again);
}

void PLUIAnimal::repeatState() {
    // The animal may have set off during the wait, and the pose would then replace its walk.
    if (isUnderWay()) return;
    body_->changeState(shownState_ == PLAnimal::HUNGRY  ? PLAnimalAnimationUI::HUNGRY
                       : shownState_ == PLAnimal::READY ? PLAnimalAnimationUI::READY
                                                        : PLAnimalAnimationUI::IDLE);
}

bool PLUIAnimal::isFacingRight() const { return body_ && body_->isFacingRight(); }
// A type outside the table takes the nearest entry: 0 uses the first and 9 the last.
static const auto& buildOf(int type) { return BUILDS[std::clamp(type, 1, static_cast<int>(std::size(BUILDS))) - 1]; }
float PLUIAnimal::getReach() const { return buildOf(animal()->getAnimalType()).head; }
Size PLUIAnimal::getBodySize() const { return buildOf(animal()->getAnimalType()).body; }
// Measured from the destination, so for an animal on its way it tells where the head will be.
Point PLUIAnimal::getHead(bool right) const { return getDestination() + Point{right ? getReach() : -getReach(), 0}; }

void PLUIAnimal::turnFromNeighbours() {
    // Uses body_ unchecked, so call it only once the body is loaded.
    if (getHabitat() && getHabitat()->shouldTurn(this)) body_->faceRight(!isFacingRight());
}

// Walks to another place and rests a while, or the other way round, and so on.
void PLUIAnimal::moveToNextTargetPos() {
    // A step under way is left alone; arrive carries the round on from there.
    if (isUnderWay()) return;
    stopActionByTag(WANDER);
    if (getCurrentstate() != PLAnimal::PRODUCING || !getHabitat() || !body_) return;
    // Chance sets the order of a round: walk then rest, or rest then walk. The mix keeps animals
    // that start together from moving in step.
    walksFirst_ = Random::below(2) == 0;
    if (walksFirst_) setIdleWalkingState();
    else setIdleNormalState();
}

bool PLUIAnimal::isUnderWay() const { return getActionByTag(STEP); }

// The place is drawn when it sets off, so that none is kept from the others before.
void PLUIAnimal::setIdleWalkingState() {
    target_ = getHabitat()->getRandomTargetPointForAnimal(this);
    // With no way to go it arrives at once, without a step.
    if (target_ == getPosition()) arrive();
    else walkOn();
}

void PLUIAnimal::walkOn() {
    const auto* product = dynamic_cast<const PLVGAnimalProduct*>(model_->getVGObject());
    const float usual = product && product->getAnimalVelocity() > 0 ? static_cast<float>(product->getAnimalVelocity()) : USUAL_SPEED;
    // Reckoned from the present position, so a restart halfway keeps the right speed. 240 points
    // at 24 take 10 seconds; in a hurry that would be 2.5 and is cut to 1.5. For 48 points the
    // hurry takes 0.5.
    const float seconds = (target_ - getPosition()).length() / usual;
    // Removes the former step, so that two moves do not pull at the animal together.
    stopActionByTag(STEP);
    body_->faceRight(target_.x > getPositionX());
    body_->changeState(PLAnimalAnimationUI::WALKING);
    Action* step = Act::sequence(
        {Act::moveTo(shownState_ == PLAnimal::PRODUCING ? seconds : std::min(seconds / HURRY, LONGEST_HURRY), target_),
            Act::call(BIND(this, arrive))});
    step->setTag(STEP);
    runAction(step);
}

void PLUIAnimal::arrive() {
    // Runs from within the step itself, so the tag has to go first. Otherwise isUnderWay would
    // still hold: showState would start walking again, and moveToNextTargetPos would return at
    // once.
    stopActionByTag(STEP);
    turnFromNeighbours();
    // The state may have changed on the way, and the pose that was held back is shown now. If the
    // animal still produces, it takes the second half of the round or begins a new one.
    if (shownState_ != PLAnimal::PRODUCING) showState(shownState_);
    else if (walksFirst_) setIdleNormalState();
    else moveToNextTargetPos();
}

void PLUIAnimal::setIdleNormalState() {
    body_->changeState(PLAnimalAnimationUI::IDLE);
    Action* rest = Act::sequence({Act::delay(static_cast<float>(2 + Random::below(50))),
        walksFirst_ ? Act::call(BIND(this, moveToNextTargetPos)) : Act::call(BIND(this, setIdleWalkingState))});
    rest->setTag(WANDER);
    runAction(rest);
}
