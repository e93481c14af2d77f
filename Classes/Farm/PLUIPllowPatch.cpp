/*
 * Runs a field through sowing, growth and harvest, and shows each stage. A drag enters through
 * handleCollisionOnObject(): sowing takes a seed from the storage, notes the time in the model and
 * starts a timer that changes the picture stage by stage. A harvest has two halves: harvestCrop()
 * stores the crop and starts the cut animation, finishHarvest() empties the field and pays the
 * experience. Between them harvesting_ is true and the model still has its crop key, though its
 * state is already empty. Save pauses bridge such half-done moments.
 */
#include "PLUIPllowPatch.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLCropUI.h"
#include "PLCustomClassLoader.h"
#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLFarmManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLPllowPatchOperation.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGCropProduct.h"
#include "LayerPanZoom.h"
#include "Settings.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUtil.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLCropUI);

namespace {

constexpr Point ANCHOR{0.51f, -0.05f};
constexpr int STILL = 100, TO_SILO = 4;

void countTutorialStep(kTutorialStep step) {
    // Counts only while the player is at this very step, so sowing or harvesting at other times
    // changes nothing.
    const PLUser* user = game()->getUser();
    if (user && user->getTutorialStep() == step) game()->getTutorialManager()->updateCounter(step);
}

}

PLUIPllowPatch::PLUIPllowPatch(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    PLUIPllowPatch::replaceImagewithCCbi(false);
}

PLUIPllowPatch::~PLUIPllowPatch() {
    if (crop_) crop_->setDelegate(nullptr);
}

pl_kPatchState PLUIPllowPatch::getCurrentstate() const { return patch()->getCurrentstate(); }
std::string PLUIPllowPatch::getCropKey() const { return patch()->getCropKey(); }
std::int64_t PLUIPllowPatch::getHarvestTime() const { return patch()->getHarvestTime(); }

void PLUIPllowPatch::setCropKey(const std::string& key) {
    // Clearing the key leaves pendingSeed_ as it was, so that a late answer from the popup still
    // knows which seed was wanted.
    if (!key.empty()) pendingSeed_ = key;
    patch()->setCropKey(key);
}

// Despite its name this holds the moment of sowing, and 0 means that nothing is sown. It also
// records the field, which setCropKey() does not, so the key has to be set first.
void PLUIPllowPatch::setHarvestTime(std::int64_t time) {
    patch()->setHarvestTime(time);
    record();
}

void PLUIPllowPatch::replaceImagewithCCbi(bool) {
    // An empty sprite that only holds what is shown: either the still picture with the tag STILL
    // or the animated crop_.
    Sprite* holder = Sprite::create();
    holder->setAnchorPoint(ANCHOR);
    setImageNode(holder, true);
    crop_ = nullptr;
    setStaticImage(0);
}

// Stages

int PLUIPllowPatch::currentStage() const {
    const PLVGCropProduct* crop = patch()->getCropProduct();
    if (!crop) return 0;
    // At least 1, because stage 0 stands for the bare field.
    if (patch()->isFullyGrown()) return std::max(1, crop->getTotalStates());
    // The last picture is the ripe one: it never shows before its time.
    return std::min(Settings::getImageNumberForPercentAndTotalCount(crop->getTotalStates(), patch()->getPercentComplete()),
        std::max(1, crop->getTotalStates() - 1));
}

void PLUIPllowPatch::populteCropState(const std::string&) {
    // The model already says empty while the cut crop falls; a new picture here would break off
    // the animation whose end finishes the harvest.
    if (harvesting_) return;
    if (patch()->getHarvestTime() == 0 || !patch()->getCropProduct()) return setStaticImage(0);
    plowCrop(currentStage());
}

void PLUIPllowPatch::plowCrop(int stage) {
    countSeed(true);
    showStage(stage);
    scheduleNextStage();
}

void PLUIPllowPatch::showStage(int stage) {
    const PLVGCropProduct* crop = patch()->getCropProduct();
    // Only the last stage is animated, the earlier ones are still pictures.
    if (!crop || stage < crop->getTotalStates()) setStaticImage(stage);
    else if (!crop_) setAnimation(stage);             // one that sways already goes on
}

void PLUIPllowPatch::setStaticImage(int stage) {
    if (crop_) {
        crop_->setDelegate(nullptr);
        // The temporary reference keeps the crop alive until it has left its parent, while crop_
        // is already null.
        std::exchange(crop_, nullptr)->removeFromParent();
    }
    // The picture decides the state of the model: stage 0 makes the field empty and open for seed,
    // any other makes it planted.
    patch()->setCurrentState(stage == 0 ? kPatchEmpty : kPatchPlanted);
    const std::string picture =
        stage == 0 ? "base.png"
                   : PLUtil::getResourceFolderPath(patch()->getCropProduct(), 2) + "Crop_Stage_" + std::to_string(stage) + ".png";
    auto* still = getImageNode()->getChildByTag<Sprite>(STILL);
    if (still) {
        still->setPicture(picture);
        return;
    }
    still = Sprite::create(picture);
    if (!still) return WTLog::log("\n LOG: a field has no picture %s", picture.c_str());
    still->setAnchorPoint(ANCHOR);
    getImageNode()->addChild(still, 0, STILL);
}

void PLUIPllowPatch::setAnimation(int stage) {
    const std::string folder = PLUtil::getResourceFolderPath(patch()->getCropProduct(), 2);
    const Ref<PLCropUI> crop = PLCropUI::getInstance(folder + "1.ccbi", folder);
    // Without a layout the picture before stands in: stage 5 shows 4, and the result never falls
    // to 0, which would mark the field as empty.
    if (!crop) return setStaticImage(std::max(1, stage - 1));
    getImageNode()->removeChildByTag(STILL);
    if (crop_) std::exchange(crop_, nullptr)->removeFromParent();
    patch()->setCurrentState(kPatchPlanted);
    crop_ = crop;
    crop_->setDelegate(this);
    getImageNode()->addChild(crop_);
    crop_->changeState(std::to_string(stage));
}

// One timer to the next change of the picture. The stages align to the end, so that the last one comes in time.
void PLUIPllowPatch::scheduleNextStage() {
    unscheduleSelectors();
    const PLVGCropProduct* crop = patch()->getCropProduct();
    const std::int64_t remaining = patch()->getRemainingTime();
    if (!crop || remaining <= 0) return;
    // The ripe stage needs no time of its own, hence one part less than there are stages. With 5
    // stages and 400 seconds each part lasts 100: at 250 seconds left the timer waits 50, at 200
    // left a full 100. The lower limit of 1 keeps the remainder below from dividing by zero.
    const std::int64_t stageLength = std::max<std::int64_t>(1, patch()->getGrowingTime() / std::max(1, crop->getTotalStates() - 1));
    const std::int64_t delay = remaining % stageLength;
    scheduleOnce(BIND(this, cropTimer), static_cast<float>(delay == 0 ? stageLength : delay));
}

void PLUIPllowPatch::cropTimer() {
    if (harvesting_ || !patch()->getCropProduct()) return;
    // The stage is worked out from the time again, not counted up, so a late timer skips what it
    // missed. The chain ends when no time remains.
    showStage(currentStage());
    scheduleNextStage();
}

void PLUIPllowPatch::unscheduleSelectors() { unschedule("cropTimer"); }

// The farm counts how many fields carry each crop; a field counts once, however often it is shown.
void PLUIPllowPatch::countSeed(bool planted) {
    PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    const std::string now = planted ? patch()->getCropKey() : std::string();
    // Without a farm counted_ stays as it is, so a later call can still make up the difference.
    if (!farm || now == counted_) return;
    if (!counted_.empty()) farm->updateseedCountForCrop(counted_, -1);
    if (!now.empty()) farm->updateseedCountForCrop(now, 1);
    counted_ = now;
}

// Sowing

void PLUIPllowPatch::pllowThePatch(const std::string& seedKey, bool logPlant) {
    if (patch()->getCurrentstate() != kPatchEmpty) return;
    setCropKey(seedKey);
    // What the previous crop left must go first, or its event would also shorten this one.
    patch()->removeEventInfo();
    if (PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forCrop(seedKey)) {
        if (auto* config = dynamic_cast<PLEventConfigDoubleCoinsEvent*>(event->getConfigBase()))
            patch()->setEventTimeFactor(config->getCropReducingFactor());
        patch()->setAssociatedEventId(WTUtil::stringToInt(event->getConfigBase()->getEventId()));
    }
    // Comes after the key and the event data, because this call records the field.
    setHarvestTime(now());
    game()->getQuestManager()->performQuestAction(kQuestCropSown, seedKey, 1);
    analytics()->updateCountforHarvestOrFeedLog(1, seedKey);
    if (logPlant) analytics()->logHarvestOrFeedEvent("CROPPLANT", "crop_id", "crop_num");
    // Sets the model to planted, adds the crop to the farm's count and starts the timer.
    plowCrop(1);
}

void PLUIPllowPatch::sow(const std::string& key, bool logPlant) {
    // Both callers have already taken the seed out of the storage; nothing here checks it.
    pllowThePatch(key, logPlant);
    countTutorialStep(kStepSow);
    SoundManager::sharedSoundManager()->playCropSeedEffect();
}

int PLUIPllowPatch::handleCollisionOnObject(int operationType, PLOperation* operation, const std::string& key) {
    if (harvesting_ && operationType != kPllowPlant) return kResultNothing;
    // Must come before the new key is set: finishing later would wipe out the seed just sown.
    // Without a harvest under way it does nothing.
    finishHarvest(true);                              // its window offers seeds while the cut crop still falls
    if (patch()->getCurrentstate() == kPatchEmpty && operationType == kPllowPlant) {
        PLSavePause pause = PLSavePause::begin("a field waits for its seed");
        // Set before the storage is asked, so that pendingSeed_ is known if the popup has to offer
        // more.
        setCropKey(key);
        if (PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(key, 1, getPosition())) {
            sow(key, false);
            return kResultDone;
        }
        analytics()->logHarvestOrFeedEvent("CROPPLANT", "crop_id", "crop_num");
        // Seeds that ran out during the drag end it quietly; one that began without any is offered more.
        if (farm()->isWindowShown()) seedPause_ = std::move(pause);
        if (operation) operation->hideOperationSprite();
        PLResourceChecker(this).checkResourcesAvailablity(
            key, 1, WTLocaleManager::sharedInstance()->getValueForKey("MESSAGE_NOT_ENOUGH_CROPS"));
        return kResultShort;
    }
    if (patch()->getCurrentstate() == kPatchPlanted && operationType == kPllowHarvest) {
        if (harvestCrop()) return kResultDone;
        if (operation) operation->hideOperationSprite();
        return kResultRefused;
    }
    return kResultNothing;
}

void PLUIPllowPatch::resourceNeededCallback(bool done, int) {
    // Moved into a local, so the pause ends on every way out.
    const PLSavePause pause = std::move(seedPause_);
    // The popup may answer late, when the field has been sown in the meantime.
    if (harvesting_ || patch()->getCurrentstate() != kPatchEmpty) return;
    // The model's key may have been cleared by leaveUnsown(), so the remembered seed is used, and
    // it still has to be taken from the storage.
    if (done && PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(pendingSeed_, 1, getPosition()))
        sow(pendingSeed_, true);
    else setCropKey("");
}

// Harvest

bool PLUIPllowPatch::harvestCrop() {
    const PLVGCropProduct* crop = patch()->getCropProduct();
    // A field with nothing ripe counts as success, so the drag goes on over it. False means only
    // that the storage did not take the crop.
    if (harvesting_ || !crop || patch()->getCurrentstate() == kPatchEmpty || !patch()->isFullyGrown()) return true;
    PLSavePause pause = PLSavePause::begin("a field is being harvested");
    const std::string key = patch()->getCropKey();
    // Comes before any change to the field: if it is refused, the crop stays ripe where it is.
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(key, crop->getOutputCount(), getPosition(), false)) {
        analytics()->logHarvestOrFeedEvent("CROPHARVEST", "crop_id", "crop_num");
        return false;
    }
    harvesting_ = true;
    harvestPause_ = std::move(pause);
    countSeed(false);
    analytics()->updateCountforHarvestOrFeedLog(crop->getOutputCount(), key);
    countTutorialStep(kStepHarvest);
    game()->getQuestManager()->performQuestAction(kQuestCropHarvested, key, 1);
    // Needs the crop key and the sowing time, which finishHarvest() clears.
    updateEventPointsOnHarvestForEvent();
    patch()->setCurrentState(kPatchEmpty);
    SoundManager::sharedSoundManager()->playCropHarvestEffect();
    unscheduleSelectors();
    farm()->checkAndGenerateTool(getPosition());
    // A view that is not running would never hear the end of the animation, so it finishes
    // directly.
    if (crop_ && crop_->hasState(PLCropUI::CUT) && isRunning()) crop_->changeState(PLCropUI::CUT);
    else finishHarvest(true);
    return true;
}

void PLUIPllowPatch::completedAnimation(const std::string& name) {
    if (name == PLCropUI::CUT) finishHarvest(true);
}

void PLUIPllowPatch::finishHarvest(bool animate) {
    // The end of the animation, a new seed, onExit() and finishHarvests() can all arrive here; the
    // exchange lets only the first one pay.
    if (!std::exchange(harvesting_, false)) return;
    const Ref<PLUIPllowPatch> alive(this);
    const PLSavePause pause = std::move(harvestPause_);
    // Taken and held before the key is cleared, because the rewards below still need the product.
    const Ref<PLVGCropProduct> crop = patch()->getCropProduct();
    patch()->setCropKey("");
    setHarvestTime(0);
    setStaticImage(0);
    if (!crop) return;
    PLLevelController* levels = PLLevelController::sharedPLLevelController(true);
    // The crop itself was stored by harvestCrop(), so only the experience is left to credit,
    // without effects on the map.
    if (!animate) return levels->updateUserExperience(PLLevelController::getGain(crop->getCompletionXp()));
    levels->updateExperienceLevel(crop->getCompletionXp(), getPosition() + Point{-15, 30});
    PLCentralStorageWrapper::sharedStorageWrapper(true)->playAnimation(
        crop, crop->getOutputCount(), getPosition() + Point{15, 30}, TO_SILO, 0.7f);
    popUps()->coverFarmRewards();
}

void PLUIPllowPatch::finishHarvests(bool animate) {
    const Node* map = PLMainController::getMap();
    if (!map) return;
    for (const Ref<Node>& view : map->getChildren())
        if (auto* patch = dynamic_cast<PLUIPllowPatch*>(view.get())) {
            // This order matters: a field in the middle of its harvest also is empty with a key,
            // and leaveUnsown() would take it for one that waits for seed.
            patch->finishHarvest(animate);
            patch->leaveUnsown();
        }
}

// Nothing was taken yet for a field that waits for its seed: it is saved as it lies, and the popup may still answer.
void PLUIPllowPatch::leaveUnsown() {
    if (patch()->getCurrentstate() != kPatchEmpty || patch()->getCropKey().empty()) return;
    patch()->setCropKey("");
    seedPause_ = {};
}

void PLUIPllowPatch::onExit() {
    // No animation will report its end once the view has left the screen, and the harvest would
    // stay half done.
    finishHarvest(false);
    PLUIObject::onExit();
}

void PLUIPllowPatch::updateEventPointsOnHarvestForEvent() {
    if (PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forCrop(patch()->getCropKey())) {
        PLEventConfigBase* config = event->getConfigBase();
        // A crop tied to this event pays whenever it was sown. Without the tie the time decides:
        // for an event that starts at 1000, one sown at 900 gives no points, one sown at 1100
        // does.
        const bool sownBefore =
            patch()->getAssociatedEventId() != WTUtil::stringToInt(config->getEventId()) && getHarvestTime() < config->getStartTime();
        if (!sownBefore) {
            const int points = event->payAction("CROP_EVENT_POINTS");
            makeRef<PLBezierEffectControlLayer>()->createBezierStars(
                getPosition() + Point{15, 30}, points, kBezierEventPoints, "crop_event.png", 0.7f);
        }
    }
    patch()->removeEventInfo();
}

void PLUIPllowPatch::speedUpCurrentProcess() {
    if (harvesting_ || !patch()->getCropProduct()) return;
    // Moves the sowing time back by what is left: sown at 1000 with 300 seconds to go becomes 700,
    // and the crop is ripe now. The limit of 0 keeps a ripe crop from moving forward.
    setHarvestTime(getHarvestTime() - std::max<std::int64_t>(0, patch()->getRemainingTime()));
    unscheduleSelectors();
    showStage(currentStage());
}

std::string PLUIPllowPatch::getTouchPicture() const {
    const WTArray* tall = PLGameConstants::sharedGameConstants(true)->getCropsListStaticImagesTouch();
    // From half its growth on, a crop on the list of tall ones gets a higher outline, so that a
    // finger on its upper part also hits the field.
    if (patch()->getCurrentstate() == kPatchPlanted && patch()->getPercentComplete() >= 50)
        for (std::size_t i = 0; tall && i < tall->count(); ++i)
            if (tall->getStringValueAtIndex(i, "") == patch()->getCropKey()) return "cropTouchDummy.png";
    return "base.png"; // the model names its small picture for the shop: fingers would miss the field's sides
}

std::string PLUIPllowPatch::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    const PLFarm* farm = game()->getFarmManager()->getCurrentFarm();
    // The map is optional, the event key is returned either way.
    if (info) info->setInt("patches", farm ? farm->getPatchesCount() : 0);
    return "SHOPPATCH";
}
