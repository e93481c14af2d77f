/*
 * Keeps a pet house on the map in step with its model, together with the pets and bowls that
 * belong to it. Pets come from the model's list or as a single new one; both ways lead through
 * show, which keeps a reference and sets the pointer back to the house that the destructor clears.
 * Feeding starts in foodDragAction, or in resourceNeededCallback once missing food was bought, and
 * both end in performFeedAction, which takes the food from the storage before it changes a bowl.
 */
#include "PLUIPetHouse.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLAnalyticsShopManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLPet.h"
#include "PLPetBowlManager.h"
#include "PLPetHouse.h"
#include "PLPetHouseAnimUI.h"
#include "PLPetManager.h"
#include "PLPetsGridController.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLUIObjectFactory.h"
#include "PLUIPet.h"
#include "PLUtil.h"
#include "PLVGFeedInfo.h"
#include "PLVGPetHouseProduct.h"
#include "Settings.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Sprite.h"

PLUIPetHouse::PLUIPetHouse(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    const std::string folder = PLUtil::getResourceFolderPath(model->getVGObject(), 2);
    layout_ = PLPetHouseAnimUI::getInstance(folder + "1.ccbi", folder);
    if (layout_) showLayout(layout_);
    updateOrientationOnLoad(model->getOrientation());
}

PLUIPetHouse::~PLUIPetHouse() {
    // A pet is reference counted and may outlive its house, so its plain pointer back is cleared
    // here. PLUIPet tests that pointer before each use.
    for (const Ref<PLUIPet>& pet : pets_) pet->setParentDelegate(nullptr);
}

PLPetHouse* PLUIPetHouse::getPetHouse() const { return static_cast<PLPetHouse*>(model_.get()); }
int PLUIPetHouse::getCurrentstate() const { return getPetHouse()->getCurrentstate(); }
int PLUIPetHouse::getPetCount() const { return getPetHouse()->getAnimalCount(); }
int PLUIPetHouse::getPetLimitCount() const {
    return getPetHouse()->getHouseProduct() ? getPetHouse()->getHouseProduct()->getLimitCount() : 0;
}

bool PLUIPetHouse::handelClickOnObject() {
    // While the layout is still in its tap state, a further tap returns false and does not start
    // the animation again.
    if (!layout_ || layout_->getState() == "tap") return false;
    layout_->changeState("tap");
    return true;
}

std::string PLUIPetHouse::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, dynamic_cast<VGProduct*>(model_->getVGObject()), "pethouse_id");
    return "SHOPPETHOUSE";
}

// Pets

void PLUIPetHouse::show(PLUIPet* pet) {
    pets_.emplace_back(pet);
    pet->setParentDelegate(this);
    pet->startCCBAnimation();
    pet->setPosition(Settings::getPositionAt(pet->getObjectLocation()));
    // Only a pet without a parent is added to the layer. The reordering comes after that, when the
    // pet has its cell and its place on the map.
    if (!pet->getParent()) farm()->getMainLayer()->addChild(pet);
    pet->reOrder(farm()->getMainLayer(), kFarmZBase);
    // Enters the pet in the pets' grid at its present cell. popStepAndAnimate later moves this
    // entry from cell to cell, so both must begin at the same one.
    PLPetsGridController::sharedPLPetsGridController()->updateObjectAreaGrid(
        pet, pet->getObjectLocation(), pet->getObjectSize(), farm()->getBackgroundTMXLayer());
}

void PLUIPetHouse::populatePetsFromServer(TileLayer* tiles) {
    const WTArray* pets = getPetHouse()->getAnimalsArray();
    for (std::size_t i = 0; pets && i < pets->count(); ++i) {
        auto* model = pets->getValueAtIndex<PLPet>(i);
        // A location outside the grid is replaced by the house's own. The test is made again
        // before the pet is shown, because the house's location could be outside as well; such a
        // pet is skipped with a warning and the loop goes on.
        if (!PLGridController::isPointInsideGridArea(model->getLocation())) model->setLocation(getObjectLocation());
        const Ref<PLUIObject> view = Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(model, tiles));
        if (auto* pet = dynamic_cast<PLUIPet*>(view.get()); pet && PLGridController::isPointInsideGridArea(model->getLocation())) show(pet);
        else WTLog::warn("the pet %s cannot be shown", model->getClientId().c_str());
    }
}

void PLUIPetHouse::addPetToPetHouse(PLUIPet* pet) {
    const std::string& house = getPetHouse()->getClientId();
    // A new pet counts as fed just now. It also gets the house's id, with which getNextAction
    // later asks the bowl manager for food.
    pet->getPet()->setFeedTime(now());
    pet->getPet()->setHabitateCid(house);
    pet->setNewlyProposed(false);
    show(pet);
    // A bowl for each pet. The one from which another pet eats just now is out of sight, but it is not free.
    const int place = static_cast<int>(game()->getPetBowlManager()->getBowlsForPetHouse(house).size()) + 1;
    // With two bowls on record the new one gets place 3. It is shown without food.
    game()->getPetBowlManager()->addPetBowl(place, house);
    updateBowlForBowlId(true, place, false);
    game()->getPetManager()->addAnimal(pet->getPet());
    if (PLQuestManager* quests = game()->getQuestManager()) quests->performQuestAction(kQuestPetAdded, getPetHouse()->getStoreKey(), 1);
    PLAnalyticsShopManager::sharedInstance()->logBuyFromStoreEvent(pet);
}

PLUIPet* PLUIPetHouse::getLowEnergyPetToFeed() const {
    PLUIPet* weakest = nullptr;
    // The comparison is strict, so among equals the earlier pet wins: energies 5, 3, 3 give the
    // second. Only this weakest pet is asked whether it can eat, and a house without pets gives
    // null.
    for (const Ref<PLUIPet>& pet : pets_)
        if (!weakest || pet->getPet()->getEnergy() < weakest->getPet()->getEnergy()) weakest = pet;
    return weakest && weakest->getPet()->canEatFood() ? weakest : nullptr;
}

void PLUIPetHouse::performWhistleAction() {
    // All are called, but rushToHouse ignores a pet that is busy with a bowl, already rushing home
    // or without an animated body. The sound and the log entry follow even if none comes.
    for (const Ref<PLUIPet>& pet : pets_) pet->rushToHouse(true);
    SoundManager::sharedSoundManager()->playPetsSoundEffect("SFX94_Pet_Fetch_VBR");
    PLAnalyticsManager::sharedPLAnalyticsManager()->logEventWithPetHouseId("PETFETCH", getPetHouse()->getStoreKey());
}

// Bowls

void PLUIPetHouse::populatePetBowls() {
    for (const Ref<PLPetBowl>& bowl : game()->getPetBowlManager()->getBowlsForPetHouse(getPetHouse()->getClientId()))
        updateBowlForBowlId(true, PLPetBowlManager::truncateAndGetBowlPos(bowl->getClientId()), bowl->getState() == kPetBowlFilled);
}

void PLUIPetHouse::updateBowlForBowlId(bool visible, int position, bool withFood) {
    if (layout_) layout_->updateBowlForBowlId(visible, position, withFood);
}

// Without a layout the answer is false. performFeedAction relies on this when it uses layout_ with
// no test of its own.
bool PLUIPetHouse::isEmptyBowlExist() const { return layout_ && layout_->isEmptyBowlExist(); }

const PLVGFeedInfo* PLUIPetHouse::getFeedInfo() const {
    const WTArray* feeds = getPetHouse()->getHouseProduct() ? getPetHouse()->getHouseProduct()->getFeedInfo() : nullptr;
    return feeds && feeds->count() > 0 ? feeds->getValueAtIndex<PLVGFeedInfo>(0) : nullptr;
}

bool PLUIPetHouse::foodDragAction() {
    const PLVGFeedInfo* feed = getFeedInfo();
    if (!feed) return false;
    if (!isEmptyBowlExist()) return true;             // a pet was quicker than the finger, or all were filled
    const PLSavePause pause = PLSavePause::begin("a bowl is being filled");
    farm()->setWindowShown(true);               // a missing second piece is offered too
    // The checker gets this house, and when the missing food was bought, resourceNeededCallback
    // carries on where this method gave up.
    if (!PLResourceChecker(this).checkResourcesAvailablity(feed->getKey(), feed->getQuantity(), PLResourceChecker::DEFAULT_MESSAGE))
        return false;
    performFeedAction();
    return true;
}

void PLUIPetHouse::resourceNeededCallback(bool bought, int) {
    if (!bought || !getFeedInfo()) return;
    const PLSavePause pause = PLSavePause::begin("a bowl is being filled");
    performFeedAction();
}

void PLUIPetHouse::performFeedAction() {
    const PLVGFeedInfo* feed = getFeedInfo();
    // The order of the two conditions matters: food is consumed only when a bowl is there to take
    // it, and a bowl is filled only when the storage gave the food. Both callers have made sure
    // that there is a feed. The bowl is tested again because a purchase may lie between the drag
    // and this call.
    if (!isEmptyBowlExist() ||
        !PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(feed->getKey(), feed->getQuantity(), getPosition()))
        return;
    SoundManager::sharedSoundManager()->playAnimalFeedEffect();
    // The layout picks the bowl, and its answer tells the bowl manager which record to mark as
    // filled.
    game()->getPetBowlManager()->updatePetBowlStatus(layout_->addFoodToEmptyBowl(), kPetBowlFilled, getPetHouse()->getClientId());
    if (PLQuestManager* quests = game()->getQuestManager()) quests->performQuestAction(kQuestPetsFed, getPetHouse()->getStoreKey(), 1);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logEventWithPetHouseId("PETFEED", getPetHouse()->getStoreKey());
}
