#include "PLUIPet.h"

#include "Game.h"
#include "PLAnimalAnimationUI.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLOrderTruck.h"
#include "PLPet.h"
#include "PLPetBowlManager.h"
#include "PLPoint.h"
#include "PLSavePause.h"
#include "PLUIPetHouse.h"
#include "PLUtil.h"
#include "PLVGPetProduct.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Sprite.h"

#include <algorithm>

namespace {

constexpr int NEXT_ANIMATION = 9999;
constexpr int CAT = 11, DOG = 12, HORSE = 13;

const char* soundOf(int animalType) {
    switch (animalType) {
    case CAT: return "SFX96_Pet_Cat_VBR";
    case DOG: return "SFX95_Pet_Dog_VBR";
    case HORSE: return "SFX97_Pet_Horse_VBR";
    default: return nullptr;
    }
}

}

PLUIPet::PLUIPet(PLObject* model, Point position) : PLUIAnimal(model, position) {}

PLUIPet::~PLUIPet() {
    if (body_) body_->setDelegate(nullptr);
}

PLPet* PLUIPet::getPet() const { return static_cast<PLPet*>(model_.get()); }

std::string PLUIPet::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    if (const PLVGPetProduct* product = getPet()->getPetProduct(); product && product->getCostInTickets())
        info->set("tickets_paid", product->getCostInTickets());
    info->setString("pet_id", getPet()->getStoreKey());
    return "SHOPPET";
}

// Look

void PLUIPet::startCCBAnimation() {
    target_ = getObjectLocation();
    const std::string folder = PLUtil::getResourceFolderPath(getPet()->getVGObject(), 2);
    body_ = PLAnimalAnimationUI::getInstance(getPet()->getAnimalType(), folder + "1.ccbi", folder, getPet()->getStoreKey());
    if (!body_) return;                               // keeps its picture, and stays where it is
    body_->setScale(1);
    body_->setDelegate(this);
    showLayout(body_);
    loopTarget_ = loopCount_ = 0;
    playAnimation("Standing");
}

// What ends while the farm is not shown is not heard of.
void PLUIPet::onEnter() {
    PLUIAnimal::onEnter();
    if (body_ && !path_) playAnimation(animation_);
}

// Over what it stands on, but among others of its kind there it keeps its own place: else each step would bring it to the front.
// On the far half of a house or a pond it is behind what rises there; a field is flat, and the pet would sink into its soil.
int PLUIPet::calculateNewZIndex(unsigned extra) {
    PLUIObject::calculateNewZIndex(extra);
    const GridPoint cell = getObjectLocation();
    if (const PLUIObject* under = PLGridController::sharedPLGridController()->getUIObjectAtModelPoint(cell)) {
        const GridPoint anchor = under->getObjectLocation();
        const GridSize size = under->getObjectSize();
        if (under->getObjectType() == kObjectCrop || anchor.x - size.width / 2 < cell.x || anchor.y - size.height / 2 < cell.y)
            return zIndex_ = std::max(zIndex_, under->getZIndex() + 1);
    }
    if (const PLOrderTruck* truck = PLOrderTruck::sharedInstance(); truck && truck->getIsTruckAvailable()) {
        const GridPoint stop = truck->getTruckStopPoint();
        if (cell.x >= stop.x - 1 && cell.x <= stop.x + 2 && cell.y == stop.y + 1)
            zIndex_ = std::min(zIndex_, PLOrderTruck::orderAtStand() - 1);
    }
    return zIndex_;
}

// One thing after the other

void PLUIPet::playAnimation(const std::string& name) {
    animation_ = name;
    stopActionByTag(NEXT_ANIMATION);
    Action* next = Act::call(BIND(this, playScheduledAnimation));
    next->setTag(NEXT_ANIMATION);
    runAction(next);
}

void PLUIPet::playScheduledAnimation() {
    if (isNewlyProposed() || loopTarget_ >= loopCount_) {              // in the hand it stays where the finger is
        ++loopCount_;
        return body_->changeState(animation_);
    }
    loopCount_ = 0;
    if (animation_ == "Eating") {
        if (house_) house_->updateBowlForBowlId(true, bowlPosition_, false);
        free_ = true;
    }
    executeNextAction(getNextAction());
}

void PLUIPet::animationCompleteCallback(const std::string& name) {
    if (!name.starts_with("Walk ") && !name.starts_with("Run ")) playAnimation(name);
}

int PLUIPet::getNextAction() {
    PLPet* pet = getPet();
    if (pet->getEatFlag()) return kPetEat;
    const bool weak = pet->isEnergyLow();             // a bowl that it gets makes it strong at once
    PLPetBowlManager* bowls = game()->getPetBowlManager();
    if (house_ && bowls && pet->canEatFood() && bowls->checkAndApplyFeedAction(pet->getHabitateCid(), this)) {
        free_ = false;
        pet->setEatFlag(true);
        return weak || isPetInRestingArea() ? kPetWalk : kPetRun;
    }
    return pet->drawAction();
}

void PLUIPet::executeNextAction(int action) {
    running_ = false;
    // Saved games of former versions have pets that rest in a pond.
    if (action != kPetRun && action != kPetEat && isInDecoration(getObjectLocation())) action = kPetWalk;
    switch (action) {
    case kPetWalk: case kPetRun: return startMovingAction(getPet()->isEnergyLow() ? RestingArea : PlayingArea, action == kPetRun);
    case kPetSleep: return isPetInRestingArea() ? idle("Sleeping") : startMovingAction(RestingArea, false);
    case kPetEat: return eat();
    case kPetStand: return idle("Standing");
    case kPetSniff: return idle("Sniffing");
    case kPetKnead: return idle("Kneading");
    case kPetSit: return idle("Sitting");
    default: return;
    }
}

void PLUIPet::idle(const char* name) {
    stopCurrentAnimation();
    const PLVGPetProduct* product = getPet()->getPetProduct();
    loopTarget_ = product ? PLUtil::getRandomNumberInRange(product->getMinActionLoop(), product->getMaxActionLoop(), 0) : 0;
    playAnimation(name);
}

void PLUIPet::eat() {
    // Its bowls change, but not under a hand that has something from there, or would lose what it carries.
    const bool busy = farm()->getActiveOperation() || farm()->getMovingObject();
    if (house_ && farm()->getSelectedObject() == house_ && !busy) farm()->removeAttributeWindow(true);
    stopCurrentAnimation();
    loopTarget_ = 0;
    getPet()->setEatFlag(false);
    if (house_) house_->updateBowlForBowlId(false, bowlPosition_, false);     // the picture of the eating pet has its own
    body_->setScaleX(eatingDirection_);
    playAnimation("Eating");
}

void PLUIPet::stopCurrentAnimation() {
    stopAllActions();
    if (body_ && body_->getAnimationManager()) body_->getAnimationManager()->stop();
}

void PLUIPet::performFeedAction(int bowlPosition) {
    bowlPosition_ = bowlPosition;
    getPet()->setFeedTime(now());
    record();
}

// The player

bool PLUIPet::awardCoolingTimeRewards() {
    PLPet* pet = getPet();
    const std::int64_t last = pet->getLastXpCollectionTime();
    const bool known = last > 0 && isPast(last);      // else its time begins now, as after a clock that was set back
    if (known && now() - last <= pet->getRequiredXpCoolingTime()) return false;
    const PLSavePause pause = PLSavePause::begin("a pet gives experience");
    pet->setLastXpCollectionTime(now());
    record();
    if (!known) return false;
    PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(pet->getXpCoolingTimeRewardXps(), getPosition());
    return true;
}

void PLUIPet::handleSingleTouchEvent(GridPoint, Point) {
    if (!free_ || running_ || !body_) return;
    if (const char* sound = soundOf(getPet()->getAnimalType())) SoundManager::sharedSoundManager()->playPetsSoundEffect(sound);
    if (awardCoolingTimeRewards()) return;
    standOnCell();
    startMovingAction(PlayingArea, true);
}

void PLUIPet::makeRoom(GridPoint anchor, GridSize size) {
    const auto isUnder = [&](GridPoint cell) {
        return cell.x <= anchor.x && cell.x > anchor.x - size.width && cell.y <= anchor.y && cell.y > anchor.y - size.height;
    };
    if (!path_) {
        if (isUnder(getObjectLocation()) && free_ && body_) executeNextAction(kPetRun);
        return;
    }
    detour_ = detour_ || isUnder(target_);            // who walks over things minds no more than that
    for (std::size_t i = 0; !relaxed_ && i < path_->count(); ++i)
        detour_ = detour_ || isUnder(path_->getValueAtIndex<PLPoint>(i)->getGridPoint());
}

void PLUIPet::rushToHouse(bool whistle) {
    if (rushingHome_ || !free_ || !house_ || !body_) return;
    running_ = rushingHome_ = whistle;
    relaxed_ = false;
    destination_ = RestingArea;
    awardCoolingTimeRewards();
    standOnCell();
    target_ = getAreaPoint(RestingArea);
    scheduleOnce(BIND(this, startMovement), 0);
}
