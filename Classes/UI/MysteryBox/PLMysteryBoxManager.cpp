/*
 * Decides when a mystery box comes, what is in it and where it stands, and hands out its contents.
 * updateModelForSpawnSchedule draws reward, lock and time into model_, runPlacementSchedule waits
 * for that time, and placeBox puts a copy on the map. Opening or losing a box draws the next one
 * and starts the wait again. model_ therefore describes the coming box or the one last placed, and
 * without meta_ no new box is drawn or placed.
 */
#include "PLMysteryBoxManager.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomProbabilyManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLMysteryBoxMeta.h"
#include "PLNeighborVisitManager.h"
#include "PLSavePause.h"
#include "PLUIMysteryBox.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLWaitLimits.h"
#include "SoundManager.h"
#include "VGObject.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <algorithm>

namespace {

constexpr const char* RULES = "2_4_6";
constexpr const char* REASON = "MYSTRYBOX";

}

PLMysteryBoxManager::PLMysteryBoxManager() = default;
// The scheduler may still hold a call to placeBox on this object.
PLMysteryBoxManager::~PLMysteryBoxManager() { unscheduleAllSchedulers(); }

void PLMysteryBoxManager::loadMetaFromServerJson() {
    if (meta_) return;
    meta_ = makeRef<PLMysteryBoxMeta>(PLUtil::readDataFile(RULES, "mysteryBox.json"));
    if (meta_->isValid()) return;
    WTLog::warn("the rules of the mystery boxes are missing or incomplete: there will be none");
    // Null is the sign for "no rules" that the other methods test, and it lets a later call try
    // again.
    meta_ = nullptr;
}

bool PLMysteryBoxManager::loadModelFromServer(WTMap* box) {
    // A model that is already there wins over the saved one.
    if (model_) return true;
    model_ = makeRef<PLMysteryBoxModel>();
    model_->populateFromSaved(box);
    // One whose reward lost its row in the tables would be empty.
    if (!model_->hasReward() || !VGObject::getObjectForKey(model_->getRewardKey())) model_ = nullptr;
    return true;
}

int PLMysteryBoxManager::getUnlockPriceForMysteryBox(const std::string& reward) const {
    return meta_ ? meta_->getUnlockCostForKey(reward) : 0;
}

// The caller owns the copy and may change it without touching the manager's own box.
PLMysteryBoxModel* PLMysteryBoxManager::getValidMysteryBoxModelCopy() const {
    return model_ && model_->isValidModel() ? makeRef<PLMysteryBoxModel>(*model_).detach() : nullptr;
}

// Without a box, any box on the map will do. With one, the view on the same cell is preferred, and
// failing that the first box view found: with views on (3,4) and (8,2), a box on (8,2) gets the
// second, one on (5,5) the first. Null means that no box is shown.
PLUIMysteryBox* PLMysteryBoxManager::getViewOnMap(const PLMysteryBoxModel* box) {
    const PLMainController* controller = PLMainController::getMainController();
    if (!controller || !controller->getMainLayer()) return nullptr;
    PLUIMysteryBox* another = nullptr;
    for (const Ref<Node>& child : controller->getMainLayer()->getChildren()) {
        auto* view = dynamic_cast<PLUIMysteryBox*>(child.get());
        if (view && (!box || view->getobjectModel()->getLocation() == box->getLocation())) return view;
        if (view && !another) another = view;
    }
    return another;
}

// When the next one comes

void PLMysteryBoxManager::checkAndRunScheduleForMysteryBox() {
    if (!meta_ || getViewOnMap()) return;             // the farm that was left is shown again, and its box with it
    unscheduleAllSchedulers();
    if (!model_) {
        if (game()->getUser()->getLevel() < meta_->getUnlockLevel()) return;
        model_ = makeRef<PLMysteryBoxModel>();
        // The draw needs model_ to exist already. If it fails, the empty model is thrown away, so
        // that the next check starts from the beginning.
        if (updateModelForSpawnSchedule(kMysteryBoxFirst)) runPlacementSchedule();
        else model_ = nullptr;
        return;
    }
    // A box that stood at home is put back only at home. One left on a neighbour's farm counts as
    // lost, and a new one is drawn. One not yet placed goes on waiting for its old time.
    switch (model_->getPlacement()) {
        case kMysteryBoxOnOwnFarm:
            if (!isVisiting()) runPlacementSchedule();
            break;
        case kMysteryBoxOnNeighbourFarm: handleInteractionWithMysteryBox(kMysteryBoxLostAtNeighbour); break;
        case kMysteryBoxNotPlaced: runPlacementSchedule(); break;
    }
}

// Not the whole check: that would lose a box which stands on the neighbour's farm.
void PLMysteryBoxManager::renewAfterPause() {
    // waiting_ holds just while a timer runs. The timer is set anew from the spawn time, which is
    // a point in time and not a remainder.
    if (waiting_) runPlacementSchedule();
}

void PLMysteryBoxManager::limitWait() {
    if (model_) loadMetaFromServerJson();
    if (!model_ || !meta_) return;
    const std::int64_t time = model_->getSpawnTime(), right = PLWaitLimits::getRightTime(time, meta_->getLongestSpawnDuration());
    // The model is written to only when the limit really changes the time.
    if (right != time) model_->setSpawnTime(right);
}

void PLMysteryBoxManager::unscheduleAllSchedulers() {
    Director::shared()->scheduler()->unscheduleAll(this);
    waiting_ = false;
}

// Draws the next box into model_. False leaves the model untouched, and the caller must not start
// a wait then.
bool PLMysteryBoxManager::updateModelForSpawnSchedule(kMysteryBoxInteraction interaction) {
    if (!meta_ || !model_) return false;
    const int level = game()->getUser()->getLevel();
    double sum = 0;
    Ref<WTMap> weights = Ref<WTMap>::adopt(meta_->getProbabilityMapWithSumR(level, sum));
    const Ref<WTMap> fair = Ref<WTMap>::adopt(makeRef<PLCustomProbabilyManager>()->getUpdatedProbMapAccordingToUsedCountR(
        weights, kProbabilityMysteryBox, static_cast<float>(sum), false));
    // The plain weights stay in use when no map adjusted by earlier rewards comes back.
    if (fair) weights = fair;
    // Without any weight there is nothing to draw from.
    if (sum <= 0) return false;
    const int opened = model_->getOpenCount();
    // The first box is always unlocked, which also avoids dividing by zero. After that, locks get
    // more frequent with each box opened: a base of 100 and 4 opened give 25, so a roll of up to
    // 25 leaves the box unlocked.
    const bool unlocked = opened <= 0 || meta_->getBaseProbability() / static_cast<float>(opened) >=
                                             static_cast<float>(PLUtil::getRandomNumberInRange(0, 100, 123));
    const std::int64_t spawnTime = now() + meta_->getSpawnDuration(interaction);
    const std::string reward = PLUtil::getByProbability(weights);
    // The count belongs to the drawn reward and the player's level, so the reward has to be drawn
    // first.
    model_->updateValues(
        reward, meta_->getItemCountForKey(reward, level), unlocked ? kMysteryBoxUnlocked : kMysteryBoxLocked, spawnTime, interaction);
    return true;
}

void PLMysteryBoxManager::runPlacementSchedule() {
    // There is one timer at most. This also clears waiting_, so it is set again below.
    unscheduleAllSchedulers();
    if (!model_) return;
    waiting_ = true;
    // A time already past gives a delay of 0: due at 1000 and now 1300, the box comes at once.
    Director::shared()->scheduler()->scheduleOnce(
        BIND(this, placeBox), static_cast<float>(std::max<std::int64_t>(0, model_->getSpawnTime() - now())));
}

// A box that was placed before gets a place anew: its cell may have been built on since.
void PLMysteryBoxManager::placeBox() {
    // Ends the waiting before any early return, so that a pause of the game does not start the
    // timer again for a box that has been dealt with.
    unscheduleAllSchedulers();
    if (!meta_ || !model_ || !PLMainController::getMainController()) return;
    if (game()->getNeighborManager()->isSwitching()) return;          // it comes to the farm that is shown next
    // A box placed earlier and still on the map needs no second view.
    if (model_->getPlacement() != kMysteryBoxNotPlaced && getViewOnMap()) return;
    // A box that had a farm keeps it; a new one belongs to the farm shown at this moment.
    const kMysteryBoxPlacement placement = model_->getPlacement() != kMysteryBoxNotPlaced ? model_->getPlacement()
                                           : !isVisiting()                                ? kMysteryBoxOnOwnFarm
                                                                                          : kMysteryBoxOnNeighbourFarm;
    const GridPoint cell =
        PLGridController::sharedPLGridController()->getAvailableModelPointInObjectAreaGrid(true, true, meta_->getRestrictedPoints());
    // A negative x means that no cell was found. The model keeps its placement, so a later
    // checkAndRunScheduleForMysteryBox can try again.
    if (cell.x < 0) return WTLog::log("\n LOG: no free cell for the mystery box: it waits until a farm is shown again");
    model_->updateBoxLocation(cell, placement);
    // The view gets its own copy: the next box is drawn into model_ while the old one may still be
    // disappearing on the map.
    PLUIMysteryBox::addMysteryBoxToGrid(makeRef<PLMysteryBoxModel>(*model_));
}

// Opened or lost

void PLMysteryBoxManager::handleInteractionWithMysteryBox(PLMysteryBoxModel* box, kMysteryBoxActionPerformed action) {
    if (!box) return;
    // Asked once at the start, so that the award, the kind of interaction and the posting agree on
    // whose farm it is.
    const bool home = !isVisiting();
    {
        // The reward and the draw of the next box fall under one pause. The block ends it before
        // the neighbour's state is posted.
        const PLSavePause pause = PLSavePause::begin("a mystery box is being opened");
        if (action == kMysteryBoxOpened) awardMysteryBoxItemsToUser(box);
        else if (PLUIMysteryBox* view = getViewOnMap(box)) view->removeMysteryBoxFromGrid(action);
        if (action == kMysteryBoxOpened) handleInteractionWithMysteryBox(home ? kMysteryBoxOpenedAtHome : kMysteryBoxOpenedAtNeighbour);
        else handleInteractionWithMysteryBox(home ? kMysteryBoxLostAtHome : kMysteryBoxLostAtNeighbour);
    }
    if (!home) game()->getGameStateHandler()->postGameStateOnNeighbor();
}

void PLMysteryBoxManager::handleInteractionWithMysteryBox(kMysteryBoxInteraction interaction) {
    if (updateModelForSpawnSchedule(interaction)) runPlacementSchedule();
}

// Credits the contents and logs them. It runs before the next draw, so that the draw already
// counts this reward. The unlock price is reported here but not charged.
void PLMysteryBoxManager::awardMysteryBoxItemsToUser(const PLMysteryBoxModel* box) {
    const std::string& reward = box->getRewardKey();
    const int count = box->getItemCount();
    const bool currency = reward == GEMS_KEY || reward == COINS_KEY;
    if (currency) farm()->updateAndLogCurrency(count, kOperationAdd, reward == GEMS_KEY ? kPremiumGems : kPremiumCoins, REASON);
    else PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(reward, count);
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    if (box->getBoxType() == kMysteryBoxLocked) {
        analytics->logLockedMysteryBoxOpened("MYSTERYBOXUNLOCK", reward, count, getUnlockPriceForMysteryBox(reward));
    } else {
        // Goods have no currency entry yet, so an amount of 0 carries them in its reason: two of
        // "egg" give "MYSTRYBOX:egg:2". Gems and coins were logged when they were credited.
        if (!currency)
            farm()->updateAndLogCurrency(0, kOperationAdd, kPremiumGems, std::string(REASON) + ":" + reward + ":" + std::to_string(count));
        analytics->logUnLockedMysteryBoxOpened("MYSTERYBOXOPEN", reward, count);
    }
    // Counts one use per box, however many items were in it.
    makeRef<PLCustomProbabilyManager>()->updateItemsProbablityUsedCount(kProbabilityMysteryBox, reward, 1);
}

// Shows the contents flying off and takes the box from the map; it credits nothing.
void PLMysteryBoxManager::playMysteryItemsAwardAnimation(const PLMysteryBoxModel* box) {
    const PLMainController* controller = PLMainController::getMainController();
    if (!box || !controller) return;
    const std::string& reward = box->getRewardKey();
    const bool gems = reward == GEMS_KEY, coins = reward == COINS_KEY;
    const std::string picture = gems ? "gem_icon_medium.png" : coins ? "coin_icon_medium.png" : PLUtil::getThumnailImagePath(reward);
    SoundManager::sharedSoundManager()->playTruckCollectEffect();
    PLUIMysteryBox* view = getViewOnMap(box);
    const Size window = Director::shared()->getWindowSize();
    // Without a view the flight starts near the middle of the window, but not below 480 by 310: a
    // window of 800 by 600 gives 480 and 310 instead of 400 and 300.
    const Point start =
        view ? view->getPosition()
             : controller->getMainLayer()->convertToNodeSpace({std::max(window.width / 2, 480.0f), std::max(window.height / 2, 310.0f)});
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(start, box->getItemCount(),
        gems    ? kBezierGems
        : coins ? kBezierCoins
                : kBezierBarn,
        picture, 2);
    // Comes last, as the start of the flight was read from the view.
    if (view) view->removeMysteryBoxFromGrid(kMysteryBoxOpened);
}
