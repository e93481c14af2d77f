/*
 * Runs the mole mine from locked through ready and digging to rewards ready, and back to ready.
 * The model holds the state, start time, dynamite count and rewards, while the view on the map
 * only shows them and may be absent. startProcessing spends dynamite and draws the rewards at
 * once; checkRemainingProcessTime later ends the digging or sets the timer again. Taps then hand
 * out the rewards one by one. Saved data has to be loaded before loadMoleMine, which creates a
 * model if there is none.
 */
#include "PLMoleMineManager.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomProbabilyManager.h"
#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLMoleMineIntroPopUp.h"
#include "PLMoleMinePopUp.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLRewardEntry.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLTutorialManager.h"
#include "PLUIMoleMine.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGGameConstants.h"
#include "PLVGStorageOperationProduct.h"
#include "SoundManager.h"
#include "WTConversion.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Scene.h"

#include <cstdint>

namespace {

constexpr int MAP_Z = 3;
// MESSAGE and REWARD are offsets from the mine's place, TOOL and EXPERIENCE from the reward's
// point. Experience thus starts at (0, 75) from the mine and a tool at (130, 125).
constexpr Point REWARD{100, 75}, TOOL{30, 50}, EXPERIENCE{-100, 0}, MESSAGE{0, 120};

void record(PLMoleMineModel* mine) { PLDeltaManager::sharedDeltaManager(true)->addObject(mine, kObjectMoleMine); }

const WTMap* constants() {
    const PLVGGameConstants* all = PLUtil::getGameConstants();
    return all ? all->getMoleMineConstants() : nullptr;
}
// Gives -1 when the constants or the key are missing.
int constant(const char* key) { return constants() ? WTMap::getIntValueForKey(constants(), key, -1) : -1; }

// The rules are keyed by the number of dynamites as text, so 3 looks up "3". Without such a rule
// the result is -1.
int ruleFor(int dynamites, const char* key) {
    const auto* costs = constants() ? dynamic_cast<const WTMap*>(constants()->getValueForKey("dynamite_and_cost_info")) : nullptr;
    const auto* rule = costs ? dynamic_cast<const WTMap*>(costs->getValueForKey(std::to_string(dynamites))) : nullptr;
    return rule ? WTMap::getIntValueForKey(rule, key, -1) : -1;
}

}

PLMoleMineManager::PLMoleMineManager() = default;
PLMoleMineManager::~PLMoleMineManager() = default;

// Rules

int PLMoleMineManager::getMoleMineUnlockLevel() const { return constant("unlock_level"); }
int PLMoleMineManager::getMinDynamiteUseLimit() const { return constant("min_dynamite_limit"); }
int PLMoleMineManager::getMaxDynamiteUseLimit() const { return constant("max_dynamite_limit"); }
int PLMoleMineManager::getWaitTime(int dynamites) const { return ruleFor(dynamites, "wait_time"); }
int PLMoleMineManager::speedUpCost(int dynamites) const { return ruleFor(dynamites, "speed_up_cost"); }
std::string PLMoleMineManager::getMoleMineName() { return text("MOLE_MINE_NAME_TEXT"); }

const WTMap* PLMoleMineManager::getOutPutItemsProbMap() const {
    return constants() ? dynamic_cast<const WTMap*>(constants()->getValueForKey("items_prob_map")) : nullptr;
}

// The caller owns the returned map and must adopt it. Weights of 5, 3 and 2 give a sum of 10;
// without a table the map is empty and the sum 0, which startProcessing refuses.
WTMap* PLMoleMineManager::getOutPutItemsProbMapR(double& sum) const {
    Ref<WTMap> weights = makeRef<WTMap>();
    sum = 0;
    if (const WTMap* table = getOutPutItemsProbMap()) {
        for (const auto& [entry, value] : *table) {
            const double weight = WTMap::getDoubleValueForKey(table, entry, 0);
            weights->setDouble(entry, weight);
            sum += weight;
        }
    }
    return weights.detach();
}

// On the map

void PLMoleMineManager::loadModelFromServer(WTMap* mine) {
    // A model that exists already wins over the saved one.
    if (model_ || !mine) return;
    model_ = makeRef<PLMoleMineModel>();
    if (model_->populateMineModel(mine)) return;
    WTLog::log("\n LOG: the saved mole mine could not be read and begins anew");
    // Dropped rather than kept half read, so that loadMoleMine makes a new one from the level.
    model_ = nullptr;
}

void PLMoleMineManager::loadMoleMine() {
    if (!model_) model_ = makeRef<PLMoleMineModel>(farmOwner()->getLevel() >= getMoleMineUnlockLevel() ? kMineReady : kMineLocked);
    // The view must be on the map before the time is checked, because the timer is set through it.
    addMoleMineToGrid();
    if (model_->getState() == kMineDigging) checkRemainingProcessTime();
}

void PLMoleMineManager::addMoleMineToGrid() {
    const PLMainController* controller = PLMainController::getMainController();
    if (!controller || !controller->getMainLayer()) return;
    // Takes away an earlier view, so calling this again replaces the mine and getView finds a
    // single one by its tag.
    controller->getMainLayer()->removeChildByTag(kTagMapMoleMine);
    const Ref<PLUIMoleMine> view = makeRef<PLUIMoleMine>(model_, PLMoleMineModel::PLACE);
    controller->getMainLayer()->addChild(view, MAP_Z, kTagMapMoleMine);
    view->replaceImagewithCCbi(false);
}

PLUIMoleMine* PLMoleMineManager::getView() {
    const PLMainController* controller = PLMainController::getMainController();
    return controller && controller->getMainLayer() ? controller->getMainLayer()->getChildByTag<PLUIMoleMine>(kTagMapMoleMine) : nullptr;
}

void PLMoleMineManager::playState() {
    if (PLUIMoleMine* view = getView()) view->playAnimation();
}

void PLMoleMineManager::unlockMoleMine() {
    if (!model_) model_ = makeRef<PLMoleMineModel>();
    // Reaching the level again must not disturb a mine that is digging or holds rewards.
    if (model_->getState() != kMineLocked) return;
    model_->setState(kMineReady);
    playState();
}

// Digging

bool PLMoleMineManager::startProcessing(const std::string& dynamiteKey, int count) {
    double sum = 0;
    const Ref<WTMap> weights = Ref<WTMap>::adopt(getOutPutItemsProbMapR(sum));
    // Everything is checked before any dynamite is spent.
    if (!model_ || model_->getState() != kMineReady || count < 1 || sum <= 0 || PLToolClaim::getFree(dynamiteKey) < count) return false;
    {
        const PLSavePause pause = PLSavePause::begin("the moles get their dynamite");
        // If the dynamite can't be consumed, the model is still untouched: no rewards, no start
        // time, and the mine stays ready.
        if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(dynamiteKey, count, PLMoleMineModel::PLACE))
            return false;
        const Ref<PLCustomProbabilyManager> picks = makeRef<PLCustomProbabilyManager>();
        for (int i = 0; i < count; ++i) {
            // One draw for each dynamite: three give three draws. The weights are adjusted for
            // what this digging has drawn so far, so each draw has to be counted before the next.
            // Without an adjusted map the plain weights serve.
            const Ref<WTMap> fair = Ref<WTMap>::adopt(
                picks->getUpdatedProbMapAccordingToUsedCountR(weights, kProbabilityMoleMine, static_cast<float>(sum), false));
            const std::string entry = PLUtil::getByProbability(fair ? fair : weights);
            picks->updateItemsProbablityUsedCount(kProbabilityMoleMine, entry, 1);
            const PLRewardEntry reward = PLRewardEntry::parse(entry);
            model_->addReward(reward.key, reward.count);
        }
        // The time and count are set before the state, as the remaining time is worked out from
        // both.
        model_->setStartTime(now());
        model_->setDynamiteCount(count);
        model_->setState(kMineDigging);
        record(model_);
    }
    // Sets the timer, now that the pause has ended with its block.
    checkRemainingProcessTime();
    playState();
    return true;
}

void PLMoleMineManager::checkRemainingProcessTime() {
    if (isVisiting() || !model_ || model_->getState() != kMineDigging) return;
    // Worked out from the clock, so time spent away counts too. With a start at 1000 and a wait of
    // 300, 200 are left at 1100, and from 1300 on the digging is done.
    const std::int64_t left = model_->getStartTime() + getWaitTime(model_->getDynamiteCount()) - now();
    if (left <= 0) return setMineOperationDone();
    if (PLUIMoleMine* view = getView()) view->scheduleMoleMine(static_cast<float>(left));
}

void PLMoleMineManager::renewAfterPause() { checkRemainingProcessTime(); }

void PLMoleMineManager::setMineOperationDone() {
    // The state is set first, because the view is told to play without being told which state. The
    // model must exist.
    model_->setState(kMineRewardsReady);
    playState();
    record(model_);
}

void PLMoleMineManager::speedUpCurrentProcess() {
    if (!model_ || model_->getState() != kMineDigging) return;
    // Moves the start back so that the wait is just over: at 1100 with a wait of 300 it becomes
    // 800. No price is taken here.
    model_->setStartTime(now() - getWaitTime(model_->getDynamiteCount()));
    // Stops the timer that was set for the old end.
    if (PLUIMoleMine* view = getView()) view->unscheduleMoleMine();
    setMineOperationDone();
}

// Taps

void PLMoleMineManager::handleTouchOnMoleMine(Point touch) {
    PLMainController* controller = PLMainController::getMainController();
    if (!controller || !model_) return;
    const int level = getMoleMineUnlockLevel();
    // Below the unlock level a tap only tells which level is needed, whatever the model's state.
    if (game()->getUser()->getLevel() < level)
        return controller->addUrgentBubbleLabel(
            WTLocaleManager::sharedInstance()->getValueForKey("MINE_UNLOCK_BUBBLE_MESSAGE", {std::to_string(level)}),
            PLMoleMineModel::PLACE + MESSAGE);
    switch (model_->getState()) {
        case kMineReady: {
            PLPopUpManager* popUps = game()->getPopUpManager();
            // lastFind_ begins when the last reward is collected. While it is on, a further tap
            // does not bring up the dynamite pop-up.
            if (lastFind_.isOn() || !popUps->canAdd()) return;
            if (game()->getTutorialManager()->isDone(kStepMoleMine)) popUps->open(PLMoleMinePopUp::getInstance(), kPopUpNoTag);
            else popUps->open(PLMoleMineIntroPopUp::getInstance(), kPopUpNoTag);
            break;
        }
        case kMineDigging:
            // A tap may come after the time is up but before the timer has fired. It then ends the
            // digging instead of opening the window.
            if (model_->getStartTime() + getWaitTime(model_->getDynamiteCount()) <= now()) return setMineOperationDone();
            SoundManager::sharedSoundManager()->playMineSelectEffect();
            controller->createAttributeWindow(controller->getMainScene(), touch);
            break;
        case kMineRewardsReady: awardUserWithMineOutputProduct(); break;
        case kMineLocked: break;
    }
}

// Hands over one reward per tap. With two entries, the first tap leaves the mine in its rewards
// state and the second makes it ready again.
void PLMoleMineManager::awardUserWithMineOutputProduct() {
    if (!model_ || model_->getRewards()->count() == 0) return;
    const PLSavePause pause = PLSavePause::begin("the moles hand over what they found");
    // A copy, since removeReward takes away the entry that it came from while the name is still
    // needed.
    const std::string identifier = model_->getRewards()->begin()->first;
    const std::string key = PLRewardEntry::parse(identifier, "-").key;
    // Removed only once it has been credited. If the storage refuses it, the reward stays for a
    // later tap.
    if (creditReward(key, WTMap::getIntValueForKey(model_->getRewards(), identifier, 0))) {
        model_->removeReward(identifier);
        PLAnalyticsManager::sharedPLAnalyticsManager()->logEventWithProductId("MINECOLLECT", key);
        const bool last = model_->getRewards()->count() == 0;
        if (last) {
            model_->setState(kMineReady);
            lastFind_.begin();
        }
        if (PLUIMoleMine* view = getView()) {
            // The state only changes with the last reward, so the view plays a new one only then.
            if (last) view->playAnimation();
            view->removeOutPutIconAndPlayConfettiEffect(last);
        }
    }
    record(model_);
}

// Returns whether the reward was taken in. Gems and coins go straight to the currency and give
// true; goods can be refused by the storage, and then no sound, quest step, tool or experience
// follows.
bool PLMoleMineManager::creditReward(const std::string& key, int count) {
    const Point start = PLMoleMineModel::PLACE + REWARD;
    if (key == GEMS_KEY || key == COINS_KEY) {
        const bool gems = key == GEMS_KEY;
        SoundManager::sharedSoundManager()->playCoinsCollectEffect();
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            start, count, gems ? kBezierGems : kBezierCoins, gems ? "gem_icon.png" : "coin_icon.png", 1.2f);
        farm()->updateAndLogCurrency(count, kOperationAdd, gems ? kPremiumGems : kPremiumCoins, "MINEREWARD");
        return true;
    }
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(key, count, start, true)) return false;
    SoundManager::sharedSoundManager()->playCollectProductEffect();
    game()->getQuestManager()->performQuestAction(kQuestMineItemCollected, kQuestAnyItem, 1);
    farm()->checkAndGenerateTool(start + TOOL);
    const auto* good = VGObject::get<PLVGStorageOperationProduct>(key);
    // Multiplied in 64 bits, so a large count can't overflow, and cut to fit when passed on. A
    // good worth 5 with a count of 3 gives 15; a key without a product gives 0 and skips the
    // update.
    const std::int64_t xp = good ? std::int64_t{good->getCompletionXp()} * count : 0;
    if (xp > 0)
        PLLevelController::sharedPLLevelController(true)->updateExperienceLevel(WTConversion::saturated(xp), start + EXPERIENCE);
    return true;
}
