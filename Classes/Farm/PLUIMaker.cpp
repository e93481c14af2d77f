/*
 * Runs a maker on the map from its building site to the products that wait on its roof. The
 * model's state goes from under construction to built, still under a cloth, and then to complete,
 * and only a complete maker takes orders. Orders wait in a queue kept by queues_ under the maker's
 * client id; the first one is in work, and its start time is in the model. When it ends, by timer,
 * by speed-up or while the player was away, operationOutputReady moves it to finished_, from where
 * collectOutput brings it into the storage.
 */
#include "PLUIMaker.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomClassLoader.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLMaker.h"
#include "PLMakerCCB.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLMakerOutputManager.h"
#include "PLNotificationManager.h"
#include "PLOperation.h"
#include "PLPreConstruction.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGMakerProduct.h"
#include "PLVGOperationProduct.h"
#include "SoundManager.h"
#include "VGBuyBucket.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/LayoutReader.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <array>
#include <utility>

LAYOUT_CLASS(PLMakerCCB);

namespace {

// CLOTH is a tag by which constructionComplete finds the cloth again. The other two are depths on
// the building: effects lie over the outputs.
constexpr int CLOTH = 6666, OUTPUTS_Z = 30, EFFECTS_Z = 40;
constexpr const char* BAKERY = "1_6_1";               // the maker of the first lessons
constexpr Point INGREDIENTS{-100, 100}, PRODUCT{30, 50}, EXPERIENCE{-100, 0};
// Five outputs stand on the building; the oldest, which is collected next, in front.
constexpr std::array<Point, 5> PLACES{{{-60, 110}, {60, 110}, {-40, 80}, {40, 80}, {0, 60}}};

// Asks neither for the player's present step nor for the kind of maker, unlike finishBakeryLesson.
void finishLesson(kTutorialStep step) {
    if (PLTutorialManager* tutorial = game()->getTutorialManager(); tutorial && !tutorial->isDone(step)) tutorial->setDone(step);
}

}

PLUIMaker::PLUIMaker(PLObject* model, Point position)
    : PLUIObject(model, position, kFarmZBase), queues_(game()->getMakerOperationManager()), finished_(game()->getMakerOutputManager()),
      visiting_(isVisiting()) {
    // An empty picture that holds the site, the building or the cloth as children. It has to be
    // there first, since the methods called below use it without a test.
    setImageNode(Sprite::create(), true);
    const PLMaker* maker = getMakerModel();
    if (isConstructionComplete()) constructionComplete(false);
    else if (getState() == PLMaker::UNDER_CONSTRUCTION &&
             PLUtil::getRemainingTime(maker->getCreationTime(), maker->getConstructionTime()) > 0)
        underConstruction();
    else preConstruction(0);
    updateOrientationOnLoad(model->getOrientation());
}

PLUIMaker::~PLUIMaker() {
    // Both lists belong to shared managers and are kept by client id, so they would outlast this
    // object.
    queues_->deleteMakerOperations(model_->getClientId());
    finished_->deleteMakerOutputs(model_->getClientId());
}

PLMaker* PLUIMaker::getMakerModel() const { return static_cast<PLMaker*>(model_.get()); }
int PLUIMaker::getState() const { return getMakerModel()->getState(); }
std::int64_t PLUIMaker::getStartTime() const { return getMakerModel()->getStartTime(); }
WTArray* PLUIMaker::getMakerOperations() const { return queues_->getMakerOperations(model_->getClientId()); }
WTArray* PLUIMaker::getMakerOutPuts() const { return finished_->getMakerOutputs(model_->getClientId()); }
bool PLUIMaker::isConstructionComplete() const { return getState() == PLMaker::COMPLETE; }
bool PLUIMaker::isProcessing() const { return getRunningOperation(); }
bool PLUIMaker::isMakerBoosting() const { return getMakerModel()->isMakerBoosting(); }
int PLUIMaker::getBoostUpFactor() const { return getMakerModel()->getBoostUpFactor(); }
// While an order runs the tap must not replace the running animation, as nothing here would start
// that again before the maker has rested.
void PLUIMaker::playTap() { if (maker_ && !running_) maker_->changeState("Tap"); }

// A maker that is being bought, or a neighbour's, is not in the saved game.
void PLUIMaker::record() {
    // In the constructor there is no parent yet, so a state that is only restored from the model
    // is not recorded as a change.
    if (getParent() && !isNewlyProposed() && !visiting_) PLDeltaManager::sharedDeltaManager(true)->addObject(model_, kObjectMaker);
}

void PLUIMaker::setState(int state) {
    // An unchanged value is not recorded again; setStartTime does the same.
    if (getState() == state) return;
    getMakerModel()->setState(state);
    record();
}

void PLUIMaker::setStartTime(std::int64_t time) {
    if (getStartTime() == time) return;
    getMakerModel()->setStartTime(time);
    record();
}

void PLUIMaker::setBoostUpStartUpTime(std::int64_t time) {
    getMakerModel()->setBoostUpStartTime(time);
    record();
}

void PLUIMaker::finishBakeryLesson(kTutorialStep step) const {
    if (game()->getUser()->getTutorialStep() == step && model_->getStoreKey() == BAKERY) game()->getTutorialManager()->setDone(step);
}

// Construction

void PLUIMaker::underConstruction() {
    setState(PLMaker::UNDER_CONSTRUCTION);
    getImageNode()->removeAllChildren();
    if (Node* site = LayoutReader().read("Makerconstruction.ccbi")) getImageNode()->addChild(site);
}

void PLUIMaker::underConstructionScheduler() {
    const std::int64_t remaining = PLUtil::getRemainingTime(getMakerModel()->getCreationTime(), getMakerModel()->getConstructionTime());
    // A maker that is built or complete has nothing to wait for. The others get one timer for the
    // whole rest of the time, not a check every second.
    if (getState() != PLMaker::UNDER_CONSTRUCTION) return;
    if (remaining > 0) scheduleOnce(BIND(this, preConstruction), static_cast<float>(remaining));
    else preConstruction(0);
}

void PLUIMaker::checkPreConstruction() { underConstructionScheduler(); }

void PLUIMaker::showBuilding(bool visible) {
    // This takes the cloth and the site away too, so whoever wants a cloth adds it afterwards.
    // Without a layout maker_ stays null, and the rest of the class tests for that.
    getImageNode()->removeAllChildren();
    const std::string folder = PLUtil::getResourceFolderPath(model_->getVGObject(), 2);
    maker_ = PLMakerCCB::getInstance(folder + "1.ccbi", folder);
    if (!maker_) return WTLog::log("\n LOG: the maker %s has no layout file", model_->getStoreKey().c_str());
    maker_->setVisible(visible);
    getImageNode()->addChild(maker_);
}

void PLUIMaker::preConstruction(float) {
    // A speed-up comes here before the timer has run out; left alone, the timer would later put
    // the maker under its cloth a second time.
    unschedule("preConstruction");
    const PLSavePause pause = PLSavePause::begin("a maker is built");
    if (!visiting_) finishLesson(kStepBuildBreadMaker);
    setState(PLMaker::BUILT);
    // Hidden behind the cloth until scaleEffectScheduler shows it.
    showBuilding(false);
    if (PLPreConstruction* cloth = PLPreConstruction::getInstance()) getImageNode()->addChild(cloth, 0, CLOTH);
}

void PLUIMaker::constructionComplete(bool withEffects) {
    const PLSavePause pause = PLSavePause::begin("a maker is being opened");
    if (!visiting_) finishLesson(kStepOpenBreadMaker);
    setState(PLMaker::COMPLETE);
    // maker_ is there already when preConstruction made the building in this session: then it
    // comes out of the dust. On loading it is null, and the building is shown at once.
    if (maker_) {
        if (auto* cloth = getImageNode()->getChildByTag<PLPreConstruction>(CLOTH)) cloth->playDustEffect();
        maker_->setScale(0.68f);
        schedule(BIND(this, scaleEffectScheduler), 0.04f);
    } else {
        showBuilding(true);
    }
    if (!maker_) return;
    // renderOutputs draws nothing before this node exists, so the products that already wait are
    // drawn further down, after it is added.
    outputs_ = Node::create();
    maker_->addChild(outputs_, OUTPUTS_Z);
    Node* butterflies = withEffects ? LayoutReader().read("PLButterflyParticle.ccbi") : nullptr;
    if (butterflies) {
        butterflies->setPosition({0, 150});
        maker_->addChild(butterflies, EFFECTS_Z);
    }
    renderOutputs();
    maker_->changeState("Idle");
}

// Grows out of the dust, a little over its size and back.
void PLUIMaker::scaleEffectScheduler() {
    const float scale = maker_ ? maker_->getScale() : 1;
    // From 0.68 the scale grows by 0.04 a tick. Six steps bring it to 0.92, and the next tick
    // shows the building; at about 1.04 it is set back to 1 and the timer ends. Without a building
    // the timer ends at once.
    if (maker_ && scale > 0.9f) maker_->setVisible(true);
    if (maker_ && scale < 1.04f) return maker_->setScale(scale + 0.04f);
    if (maker_) maker_->setScale(1);
    unschedule("scaleEffectScheduler");
}

// Buying

void PLUIMaker::confirmMoveModelAndUIObjectToLoction(GridPoint cell, Point position, bool fromInventory) {
    // Keeps the maker alive should the base class let go of it during the call.
    const Ref<PLUIMaker> alive(this);
    const bool bought = isNewlyProposed();
    PLUIObject::confirmMoveModelAndUIObjectToLoction(cell, position, fromInventory);
    // Goes on only when this very call turned a proposed maker into a bought one. Moving an old
    // one, or a purchase that did not go through, starts no construction and counts for no quest.
    if (!bought || isNewlyProposed()) return;
    underConstructionScheduler();
    game()->getQuestManager()->performQuestAction(kQuestMakerBought, model_->getStoreKey(), 1);
}

std::string PLUIMaker::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    VGProduct* product = getMakerModel()->getMetaModel();
    const int currency = PLUtil::getBuyCurrencyType(product);
    const VGBuyBucket* price = product ? product->getBuyBucketForCurrency(currency) : nullptr;
    info->setInt(currency == kPremiumGems ? "gems_paid" : "coins_paid", price ? price->getAmount() : 0);
    info->setString("maker_id", model_->getStoreKey());
    return "SHOPMAKER";
}

// Places

int PLUIMaker::getAvailableSlots() const { return getMakerModel()->getAvailableSlots(); }

int PLUIMaker::getEmptySlots() const {
    const WTArray* queue = getMakerOperations();
    // The order in work takes a slot too: with 3 slots, one order running and one waiting, 1 is
    // empty.
    return getAvailableSlots() - (queue ? static_cast<int>(queue->count()) : 0);
}

bool PLUIMaker::canAddSlot() const { return getMakerModel()->canAddSlot(); }
PLVGSlotsInfo* PLUIMaker::getSlotInfoForIndex(int slots) const { return getMakerModel()->getSlotInfoForIndex(slots); }

bool PLUIMaker::addSlot() {
    const bool added = getMakerModel()->addSlot();
    record();
    return added;
}

// Queue

PLMakerOperationModel* PLUIMaker::getRunningOperation() const {
    const WTArray* queue = getMakerOperations();
    // The first of the queue is the one in work; it stays there until operationOutputReady removes
    // it.
    return queue && queue->count() > 0 ? queue->getValueAtIndex<PLMakerOperationModel>(0) : nullptr;
}

void PLUIMaker::handleInputOperation(PLOperation* operation) {
    const std::string recipe = operation->getKey();
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    if (visiting_ || !isConstructionComplete()) return;
    if (getEmptySlots() <= 0) {
        analytics->logMakerQueueFull("MAKERQUEUEFULL", getAvailableSlots(), model_->getStoreKey());
        return farm()->addStandardBubbleLabel(text("PRODUCTION_QUEUE_FULL"), getPosition());
    }
    // Without ids of its own: it only serves to ask for the ingredients and is never put into the
    // queue.
    const Ref<PLMakerOperationModel> wanted = makeRef<PLMakerOperationModel>("", "", recipe);
    if (!PLResourceChecker(this).checkResourcesAvailablity(wanted, PLResourceChecker::DEFAULT_MESSAGE)) {
        // Kept for resourceNeededCallback, which goes on with the recipe once the missing things
        // are there.
        pendingRecipe_ = recipe;
        return farm()->removeAttributeWindow(true);
    }
    if (!addMakerOperation(recipe)) return;
    farm()->refreshAttributeWindow();
    analytics->logMakerCollectAndAddProduct("MAKERADDQUEUE", model_->getStoreKey(), recipe);
}

void PLUIMaker::resourceNeededCallback(bool done, int) {
    // Emptied whatever the answer is, so that a later call cannot start the same recipe again.
    const std::string recipe = std::exchange(pendingRecipe_, "");
    if (done && !recipe.empty()) addMakerOperation(recipe);
}

// Takes the ingredients and makes the recipe, now or in its turn.
bool PLUIMaker::addMakerOperation(const std::string& recipe) {
    const PLSavePause pause = PLSavePause::begin("a maker takes its ingredients");
    // The boost is fixed when the order is given: one that begins or ends later does not change
    // this operation's factor.
    const Ref<PLMakerOperationModel> operation = makeRef<PLMakerOperationModel>(
        game()->getClientId(false), model_->getClientId(), recipe, isMakerBoosting() ? getBoostUpFactor() : 1);
    // Ingredients go first. If they cannot be taken, neither the queue nor the timer has been
    // touched.
    if (!PLResourceChecker(this).deductItemsFromInventory(operation, getPosition() + INGREDIENTS)) return false;
    // An idle maker starts at once. Otherwise the order waits until scheduleMakerOperation finds
    // it at the head of the queue.
    if (!running_) {
        finishBakeryLesson(kStepBakeBread);
        runScheduler(now(), operation->getDuration());
    }
    SoundManager::sharedSoundManager()->playMakerEffect(model_->getStoreKey(), "Queue");
    queues_->addSlotOperation(operation, true);       // after the start, from which its reminder counts
    return true;
}

// Ends a second early, so that the product is there when the shown time runs out.
void PLUIMaker::runScheduler(std::int64_t startTime, std::int64_t duration) {
    // Only the change from rest to work starts the animation, so it runs on without a break from
    // one order to the next.
    if (!std::exchange(running_, true) && maker_) maker_->changeState("Running");
    setStartTime(startTime);
    const std::int64_t remaining = PLUtil::getRemainingTime(startTime, duration);
    // 60 seconds left make a timer of 59; 1, 0 or less make one of 0, never a negative one.
    scheduleOnce(BIND(this, operationTimer), static_cast<float>(std::max<std::int64_t>(remaining, 1) - 1));
}

void PLUIMaker::operationTimer() {
    const Ref<PLUIMaker> alive(this);
    scheduleMakerOperation(0);
    if (farm()->getSelectedObject() == this) farm()->refreshAttributeWindow();
}

void PLUIMaker::scheduleMakerOperation(float) {
    // A speed-up arrives here while the timer still runs, and that timer would otherwise end the
    // next order too early. The time is not checked: whatever is in work ends now.
    unschedule("operationTimer");
    if (!getRunningOperation()) return;
    const PLSavePause pause = PLSavePause::begin("a maker goes on to its next order");
    operationOutputReady(true);
    // The next order starts from this moment, not from the planned end of the last, so a speed-up
    // brings all later ones forward.
    if (const PLMakerOperationModel* next = getRunningOperation()) runScheduler(now(), next->getDuration());
    else rest();
}

void PLUIMaker::operationOutputReady(bool removeReminder) {
    // The queue must not be empty here. The reference keeps the operation until the end, though it
    // leaves the queue below.
    const Ref<PLMakerOperationModel> operation = getRunningOperation();
    const PLSavePause pause = PLSavePause::begin("a maker puts out a product");
    if (removeReminder && !visiting_) {
        // Counts from the start time of the order that ends, so this has to run before
        // runScheduler sets the time of the next.
        const std::int64_t remaining = PLUtil::getRemainingTime(getStartTime(), operation->getDuration());
        PLNotificationManager::sharedNotificationManager(true)->deleteNotificationWithOperationId(
            PLMakerOperationManager::getReminderId(operation), std::max<std::int64_t>(0, remaining));
    }
    if (!visiting_) finishBakeryLesson(kStepSpeedUpBread);
    addMakerOutput(operation);
    queues_->deleteOperation(model_->getClientId());
}

void PLUIMaker::rest() {
    if (std::exchange(running_, false) && maker_) maker_->changeState("Idle");
    // 0 stands for no order in work.
    setStartTime(0);
}

void PLUIMaker::unscheduleSelectors() {
    unschedule("preConstruction");
    unschedule("operationTimer");
}

// One after the other since the first was started: what ended meanwhile waits, the next goes on where it is.
void PLUIMaker::populateSlotsFromServer() {
    underConstructionScheduler();
    if (!isConstructionComplete()) return;
    const PLSavePause pause = PLSavePause::begin("a maker catches up on the time away");
    // With orders of 60, 100 and 300 seconds, started at 1000 and looked at again at 1200, the
    // first ended at 1060 and the second at 1160. Both are put out, and the third goes on from
    // 1160 with 260 seconds left.
    std::int64_t start = getStartTime();
    while (const PLMakerOperationModel* operation = getRunningOperation()) {
        // Read now, because operationOutputReady takes the operation out of the queue and the
        // pointer must not be used after that.
        const std::int64_t duration = operation->getDuration();
        if (PLUtil::getRemainingTime(start, duration) >= 0) return runScheduler(start, duration);
        operationOutputReady(false);
        start += duration;
    }
    rest();
}

void PLUIMaker::speedUpCurrentProcess() {
    if (isConstructionComplete()) return scheduleMakerOperation(0);
    if (getState() != PLMaker::UNDER_CONSTRUCTION) return;
    // Moves the beginning back so far that no building time is left, which also holds when the
    // maker is loaded again.
    getMakerModel()->setCreationTime(now() - getMakerModel()->getConstructionTime());
    preConstruction(0);
}

// Outputs

void PLUIMaker::addMakerOutput(const PLMakerOperationModel* operation) {
    // The product is a new model with an id of its own; of the order it keeps only the maker and
    // the recipe.
    finished_->addOutput(
        makeRef<PLMakerOperationModel>(game()->getClientId(visiting_), model_->getClientId(), operation->getMetaId()), !visiting_);
    renderOutputs();
}

// The oldest first. What the catalogue does not know (yet) is kept, but must not stand in the way of the others.
std::vector<Ref<PLMakerOperationModel>> PLUIMaker::getCollectable() const {
    std::vector<Ref<PLMakerOperationModel>> known;
    const WTArray* waiting = getMakerOutPuts();
    // The order of the list is kept, so the first entry here is both the one drawn in front and
    // the one collectOutput takes.
    for (std::size_t i = 0; waiting && i < waiting->count(); ++i)
        if (auto* output = waiting->getValueAtIndex<PLMakerOperationModel>(i); output->getRecipe()) known.emplace_back(output);
    return known;
}

void PLUIMaker::renderOutputs() {
    if (!outputs_) return;
    outputs_->removeAllChildren();
    const std::vector<Ref<PLMakerOperationModel>> waiting = getCollectable();
    const std::size_t count = waiting.size();
    if (count == 0) return;
    // How many of the oldest are counted from the front place backwards; the newer ones fill the
    // places from the first on, in rounds of five. With 7 waiting it is 2: the five newest take
    // places 0 to 4, then the two oldest take 3 and 4 over them. With 3 waiting all belong to this
    // group and stand on 2, 3 and 4.
    const std::size_t oldestGroup = (count - 1) % PLACES.size() + 1;
    // From the newest to the oldest, so that older pictures lie over newer ones. The glow of the
    // oldest is added just before its picture and shines from behind it.
    for (std::size_t i = count; i-- > 0;) {
        const Point place = PLACES[i < oldestGroup ? PLACES.size() - 1 - i : (count - 1 - i) % PLACES.size()];
        if (Node* glow = i == 0 ? LayoutReader().read("PLGlowSprite.ccbi") : nullptr) {
            glow->setPosition(place);
            outputs_->addChild(glow);
        }
        Sprite* picture = Sprite::create(PLUtil::getThumnailImagePath(waiting[i]->getMetaId()));
        if (!picture) continue;
        picture->setPosition(place);
        picture->setScale(i == 0 ? 0.65f : 0.55f);
        outputs_->addChild(picture);
    }
}

bool PLUIMaker::collectOutput() {
    const std::vector<Ref<PLMakerOperationModel>> waiting = getCollectable();
    if (waiting.empty() || visiting_) return false;
    // The recipe is still needed for experience and the log after its output has been deleted.
    const Ref<PLVGOperationProduct> recipe = waiting[0]->getRecipe();
    const PLSavePause pause = PLSavePause::begin("a product is being collected");
    // The storage decides first: when it refuses, the product stays on the building and nothing
    // else happens.
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(
            recipe->getKey(), recipe->getOutputCount(), getPosition() + PRODUCT, true))
        return false;
    finished_->deleteOutput(waiting[0]);
    // Drawn anew at once, so that the next oldest moves to the front and gets the glow.
    renderOutputs();
    farm()->checkAndGenerateTool(getPosition() + PRODUCT);
    if (recipe->getCompletionXp() != 0)
        PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(recipe->getCompletionXp(), getPosition() + EXPERIENCE);
    if (const Ref<Particles> ring = Ref<Particles>::adopt(PLUtil::getConfettiEffectR("ExplodingRing.plist", {25, 80}, true));
        ring && maker_)
        maker_->addChild(ring, EFFECTS_Z);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logMakerCollectAndAddProduct("MAKERCOLLECT", model_->getStoreKey(), recipe->getKey());
    return true;
}
