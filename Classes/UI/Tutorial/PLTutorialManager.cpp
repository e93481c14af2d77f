/*
 * Leads the player through lessons that are rows of a table, each naming the next. playTutorial
 * makes a step the present one and has it shown, updateCounter counts what the player does for it,
 * and setDone stores it as done, clears up and plays the step that follows. The present step, the
 * counter and the two flag words live in the player's record, which is how
 * resumeTutorialsIfPending finds the place again. On the way each step also decides which buttons
 * and farm objects may be touched.
 */
#include "PLTutorialManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLOrdersManager.h"
#include "PLOrdersPopup.h"
#include "PLText.h"
#include "PLTutorialArrow.h"
#include "PLTutorialMessageLayer.h"
#include "PLTutorialModel.h"
#include "PLTutorialRacoon.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "WTLog.h"
#include "engine/Array.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <cstdint>

namespace {

constexpr int HENS = 1;                               // an animal type
constexpr float PAUSE = 0.7f;                         // between two lessons
constexpr const char* BAKERY = "1_6_1";

constexpr const char *NOTE = "PLTutorialMessageLayer.ccbi", *GUIDE = "PLTutorialRacoon.ccbi";
// One lesson as plain data; message and title are text keys that loadTutorialMeta translates.
// repetitions is how many deeds updateCounter waits for, and a next of kStepNone ends the chain.
struct Entry {
    kTutorialStep step, next;
    int repetitions;
    const char *layout, *message, *title;
};
// The lessons follow their next fields, not the order of the rows. A new row needs a free number
// from 0 to 63, and a first lesson may not lead past kStepGuestNote; the checks below stop the
// build otherwise.
constexpr Entry STEPS[] = {
    {kStepStory, kStepWelcome, 0, "PLStoryLayer.ccbi", "", ""},
    {kStepWelcome, kStepHarvestShown, 0, NOTE, "TUTORIAL_WELCOME_NOTE", ""},
    {kStepHarvestShown, kStepHarvest, 0, "PLTutorialCropSeeding.ccbi", "", "TUTORIAL_CROPS_HARVESTING_TITLE"},
    {kStepHarvest, kStepSowShown, 6, GUIDE, "TUTORIAL_CROPS_HARVESTING_ACTION", ""},
    {kStepSowShown, kStepSow, 0, "PLTutorialCropSeeding.ccbi", "", "TUTORIAL_CROPS_SEEDING_TITLE"},
    {kStepSow, kStepCropsTakeTime, 6, GUIDE, "TUTORIAL_CROPS_SEEDING_ACTION", ""},
    {kStepCropsTakeTime, kStepCropsMultiply, 0, NOTE, "TUTORIAL_CROPS_TAKETIME_NOTE", ""},
    {kStepCropsMultiply, kStepExploreFarm, 0, "PLTutorialCropMultiply.ccbi", "", "TUTORIAL_CROPS_MULTIPLY_TITLE"},
    {kStepExploreFarm, kStepBuyChickenShown, 0, NOTE, "TUTORIAL_EXPLORE_FARM_NOTE", ""},
    {kStepBuyChickenShown, kStepBuyChicken, 0, "PLTutorialChickenPurchase.ccbi", "", "TUTORIAL_CHICKEN_PURCHASE_TITLE"},
    {kStepBuyChicken, kStepFeedChickenShown, 3, GUIDE, "TUTORIAL_CHICKEN_PURCHASE_ACTION", ""},
    {kStepFeedChickenShown, kStepFeedChicken, 0, "PLTutorialChickenFeeding.ccbi", "", "TUTORIAL_CHICKEN_FEED_TITLE"},
    {kStepFeedChicken, kStepSpeedUpChicken, 3, GUIDE, "TUTORIAL_CHICKEN_FEED_ACTION", ""},
    {kStepSpeedUpChicken, kStepCollectEggsShown, 3, GUIDE, "TUTORIAL_SPEED_UP_EGG_ACTION", ""},
    {kStepCollectEggsShown, kStepCollectEggs, 0, "PLTutorialEggCollect.ccbi", "", "TUTORIAL_EGG_COLLECT_TITLE"},
    {kStepCollectEggs, kStepNone, 3, GUIDE, "TUTORIAL_EGG_COLLECT_ACTION", ""},          // the next level goes on
    {kStepBreadIntro, kStepBuyBreadMaker, 0, NOTE, "TUTORIAL_BREAD_MAKING_NOTE", ""},
    {kStepBuyBreadMaker, kStepBuildBreadMaker, 1, GUIDE, "TUTORIAL_BUY_BREAD_MAKER_ACTION", ""},
    {kStepBuildBreadMaker, kStepOpenBreadMaker, 1, GUIDE, "TUTORIAL_SPEEDUP_MAKER_CONSTRUCTION_ACTION", ""},
    {kStepOpenBreadMaker, kStepBreadMakerShown, 1, GUIDE, "TUTORIAL_REMOVE_MAKER_COVER_ACTION", ""},
    {kStepBreadMakerShown, kStepBakeBread, 0, "PLTutorialBreadMaker.ccbi", "", "TUTORIAL_BREAD_MAKER_TITLE"},
    {kStepBakeBread, kStepSpeedUpBread, 1, GUIDE, "TUTORIAL_BREAD_MAKING_ACTION", ""},
    {kStepSpeedUpBread, kStepTruckArrives, 1, GUIDE, "TUTORIAL_BREAD_SPEED_UP_ACTION", ""},
    {kStepTruckArrives, kStepTruckIntro, 0, "", "", ""},
    {kStepTruckIntro, kStepOrderBoardIntro, 0, NOTE, "TUTORIAL_TRUCK_ARRIVAL_NOTE", ""},
    {kStepOrderBoardIntro, kStepShipOrder, 0, NOTE, "TUTORIAL_ORDER_BOARD_INFO_NOTE", ""},
    {kStepShipOrder, kStepOrderShipped, 1, GUIDE, "TUTORIAL_ORDER_BOARD_TAP_ACTION%s", ""},
    {kStepOrderShipped, kStepTruckReturns, 0, NOTE, "TUTORIAL_ORDER_SHIP_NOTE", ""},
    {kStepTruckReturns, kStepTruckReward, 1, GUIDE, "TUTORIAL_TRUCK_RETURN_WAIT_ACTION", ""},
    {kStepTruckReward, kStepThanks, 1, GUIDE, "TUTORIAL_TRUCK_COLLECT_ACTION", ""},
    {kStepThanks, kStepGuestNote, 0, NOTE, "TUTORIAL_THANK_YOU_NOTE", ""},
    {kStepGuestNote, kStepNone, 0, NOTE, "TUTORIAL_GUEST_USER_NOTE", ""},
    {kStepDailyLogin, kStepNone, 0, NOTE, "TUTORIAL_DAILY_LOGIN_NOTE%s", ""},
    {kStepShop, kStepNone, 0, NOTE, "TUTORIAL_SHOP_INTRO", ""},
    {kStepShopPrice, kStepNone, 0, NOTE, "TUTORIAL_SHOP_ADJUST_PRICE", ""},
    {kStepShopAd, kStepNone, 0, NOTE, "TUTORIAL_SHOP_POST_SALE", ""},
    {kStepNewspaper, kStepNone, 0, NOTE, "TUTORIAL_NEWSPAPER_AD_INTRO", ""},
    {kStepFriends, kStepNone, 0, NOTE, "TUTORIAL_SOCIAL_FRIEND_INTRO", ""},
    {kStepFollowers, kStepNone, 0, NOTE, "TUTORIAL_SOCIAL_FOLLOWER_INTRO", ""},
    {kStepLikeNeighbour, kStepNone, 0, NOTE, "TUTORIAL_VISITING_LIKE", ""},
    {kStepAchievements, kStepNone, 0, NOTE, "TUTORIAL_ACHIEVEMENT_INTRO", ""},
    {kStepTrainOrders, kStepNone, 0, NOTE, "TUTORIAL_TRAIN_ORDERS_INTRO", ""},
    {kStepDeadTree, kStepNone, 0, NOTE, "TUTORIAL_DEAD_TREE_INTRO", ""},
    {kStepStorageSale, kStepNone, 0, NOTE, "TUTORIAL_BARNSILO_ITEM_SALE", ""},
    {kStepGiftCatalogue, kStepNone, 0, NOTE, "TUTORIAL_GIFT_CATALOG_INTRO", ""},
};
// Loaded only in the reskin; the checks below go through STEPS alone.
constexpr Entry STATION_STEPS[] = {
    {kStepStationGuide, kStepStationRepair, 1, GUIDE, "TUTORIAL_TRAIN_ORDERS_INTRO_RACOON", ""},
    {kStepStationRepair, kStepNone, 1, NOTE, "TUTORIAL_TRAIN_ORDERS_INTRO_CONTINUED", ""},
};

// This compares numbers, so the place of a step in the enum decides whether it is treated as a
// first lesson or as an introduction.
constexpr bool isFirstLesson(int step) { return step >= kStepWelcome && step <= kStepDailyLogin; }

constexpr bool haveBitsOfTheirOwn() {
    std::uint64_t taken = 0;
    for (const Entry& entry : STEPS) {
        // The bits of taken stand for the numbers already seen: step 3 sets the value 8, and a
        // second row with step 3 finds it set and fails. The range is tested first, as a shift by
        // a negative number or by more than 63 is undefined.
        if (entry.step < 0 || entry.step > 63 || (taken >> entry.step & 1) != 0) return false;
        taken |= std::uint64_t{1} << entry.step;
    }
    return true;
}
constexpr bool leadToWhatAStartTakesUp() {
    for (const Entry& entry : STEPS)
        if (isFirstLesson(entry.step) && entry.next > kStepGuestNote) return false;
    return true;
}
static_assert(haveBitsOfTheirOwn(), "each step needs a number of its own below 64, its bit of the player record");
static_assert(leadToWhatAStartTakesUp(), "resumeTutorialsIfPending takes up no such step: who leaves the game there is stuck");

std::string localized(std::string_view key) {
    // Rows without a message or title pass an empty key, which must not be looked up as a text.
    if (key.empty()) return {};
    if (key.ends_with("%s")) return PLUtil::getLocalizedStringForReskin(std::string(key));
    // The welcome alone has a place for the game's name, filled in for the current language.
    if (key != "TUTORIAL_WELCOME_NOTE") return text(key);
    return WTLocaleManager::fill(
        text(key), {VGGameConfig::sharedInstance()->getLocalizedGameName(VGGameLoader::sharedInstance()->getCurrentLanguageCode())});
}

// Null is accepted, so callers can pass on the result of a lookup or a cast unchecked.
void setTutorialMode(PLUIObject* view, bool on) { if (view) view->setTutorialMode(on); }
void setTutorialModeOnPatches(int state) {
    // The function returns a reference that the caller owns; adopting it releases the array at the
    // end.
    const Ref<Array> patches = Ref<Array>::adopt(game()->getFarmManager()->getPlowPatchesByStateR(state));
    for (std::size_t i = 0; patches && i < patches->count(); ++i) setTutorialMode(dynamic_cast<PLUIObject*>(patches->at(i)), true);
}

}

PLTutorialManager::PLTutorialManager() { loadTutorialMeta(); }

PLTutorialManager::~PLTutorialManager() { removeAndCleanObjects(kStepNone); }

void PLTutorialManager::loadTutorialMeta() {
    // The texts are translated while the table is built, so a change of language needs a whole new
    // map. Pointers from getModel should not be kept across a reload.
    steps_ = makeRef<WTMapI>();
    const auto add = [this](const Entry& entry) {
        steps_->setKeyValue(entry.step, makeRef<PLTutorialModel>(entry.step, entry.next, entry.repetitions, entry.layout,
                                            localized(entry.message), localized(entry.title)));
    };
    for (const Entry& entry : STEPS) add(entry);
    if (isReskin())
        for (const Entry& entry : STATION_STEPS) add(entry);
}

const PLTutorialModel* PLTutorialManager::getModel(kTutorialStep step) const {
    return dynamic_cast<const PLTutorialModel*>(steps_->getValueForKey(step));
}

void PLTutorialManager::performLanguageChangedTasks() {
    loadTutorialMeta();
    updateTutorialDialogMessage(kStepNone);
}

// Progress

bool PLTutorialManager::isDone(kTutorialStep step) const {
    const PLUser* user = player();
    if (!user) return true;                           // nobody to teach
    // The guest note has no bit and is never done, and numbers outside the two flag words count as
    // not done either.
    if (step < 0 || step == kStepGuestNote || step > 63) return false;
    // Step 35 is bit 3 of the second word, as 35 - 32 = 3.
    return step < 32 ? user->getTutorialFlag() >> step & 1 : user->getTutorialFlag2() >> (step - 32) & 1;
}

kTutorialStep PLTutorialManager::getCurrentActiveAction() const {
    // The order matters: the reward is reported only when the truck's return is done.
    for (const kTutorialStep step : {kStepTruckReturns, kStepTruckReward})
        if (!isDone(step)) return step;
    return kStepNone;
}

bool PLTutorialManager::isBetweenLessons() const {
    // True in the pause after a finished lesson: the buttons are still held back, nothing is
    // shown, and the step in the record is already done.
    return rest_.holds() && !isTeaching() && isDone(static_cast<kTutorialStep>(player()->getTutorialStep()));
}

// What was tapped before the lesson came may open behind it. An introduction would take its place, and it would be lost: the
// feature asks again when it opens next.
bool PLTutorialManager::isLessonRead() const { return (message_ || popUp_) && isFirstLesson(player()->getTutorialStep()); }

void PLTutorialManager::playTutorial(kTutorialStep step) {
    // It is passed over without being shown; embedTutorialBit goes on from it to the daily login.
    if (step == kStepGuestNote) return setDone(step);
    // On a neighbour's farm only the lesson about liking it may appear.
    if (game()->getGameMode() == kModeVisiting && step != kStepLikeNeighbour) return;
    if (isFirstLesson(step)) {
        // The touch modes and the record change at once, while the lesson itself comes after 0.7
        // seconds. If the game ends during the pause, it takes up this new step. waiting_ keeps
        // introductions out until then.
        setTutorialModeOnTutorialObjects(step);
        player()->updateTutorialStep(step);
        waiting_ = true;
        Director::shared()->scheduler()->scheduleOnce(BIND(this, performDelayedExecution), PAUSE);
    } else if (step > kStepGuestNote && step < 64 && !waiting_ && !isLessonRead()) {
        if (step == kStepStationGuide || step == kStepStationRepair) allowButtons(kControlMenuNone);
        // Introductions come without a pause. One that arrives while a first lesson waits or is
        // being read is dropped, not queued.
        player()->updateTutorialStep(step);
        performDelayedExecution(0);
    }
}

void PLTutorialManager::setDone(kTutorialStep step) {
    WTLog::log("\n DEBUG: Tutorial step key ... %d", step);
    // Holds the manager for the whole call, whatever the calls below let go of.
    const Ref<PLTutorialManager> alive(this);
    if (step == kStepStory) PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("REGISTGAME");
    // The order counts. The bit comes first, so that whatever asks isDone from here on gets the
    // new answer; the old step's touch modes are taken back before the next step sets its own,
    // which would otherwise be wiped out.
    embedTutorialBit(step);
    removeAndCleanObjects(step);
    resetTutorialModeOnTutorialObjects(step);
    if (PLOrdersPopup* orders = step == kStepInformationBox ? game()->getOrdersManager()->getOrdersPopupRefrence() : nullptr)
        orders->refreshViews(orders->getCurrentPage());
    if (const PLTutorialModel* model = getModel(step); model && model->getNextTutorialId() != kStepNone)
        playTutorial(model->getNextTutorialId());
}

void PLTutorialManager::embedTutorialBit(kTutorialStep step) {
    PLUser* user = player();
    // This has to come before the bit is set, since isDone is what keeps a repeated step from
    // being logged again.
    if (const std::string event = PLUtil::getEventIdForTutorial(step); event != "NONE" && !isDone(step))
        PLAnalyticsManager::sharedPLAnalyticsManager()->logForTutorials(event);
    // The bit is added to those already there, so marking a step twice changes nothing. Step 35
    // adds 1 << 3 to the second word, the same bit that isDone reads.
    if (step >= 0 && step < 32) user->updateTutorialFlag(user->getTutorialFlag() | std::uint32_t{1} << step);
    else if (step > 32 && step < 64) user->updateTutorialFlag2(user->getTutorialFlag2() | std::uint32_t{1} << (step - 32));
    // All steps share one counter, so the next must not start with the deeds of this one.
    user->updateTutorialCounter(0);
    if (step == kStepDailyLogin) {
        if (PLMainController* farm = PLMainController::getMainController()) {
            farm->checkandshowDailyLoginBonusOnForeground();
            farm->showBonusRaccoon();                 // he has just spoken of his wheel, and stands far from the truck
        }
    } else if (step == kStepGuestNote && !isDone(kStepDailyLogin)) {
        // The guest note's row names no next step; this is where the chain goes on, unless the
        // daily login has been explained before.
        playTutorial(kStepDailyLogin);
    }
}

void PLTutorialManager::updateCounter(kTutorialStep step) {
    const PLTutorialModel* model = getModel(step);
    if (!model || isDone(step)) return;               // the last step stays the present one until another begins
    const int count = player()->getTutorialCounter() + 1;
    player()->updateTutorialCounter(count);
    updateTutorialDialogMessage(step);
    // Harvesting needs 6: the fifth patch gives 5 < 6 and shows the next target, the sixth ends
    // the step. A step with 0 repetitions ends at its first deed.
    if (count < model->getTutorialRepeatationCount()) return showNextTarget();
    player()->updateTutorialCounter(0);
    setDone(step);
}

void PLTutorialManager::resumeTutorialsIfPending() {
    auto step = static_cast<kTutorialStep>(player()->getTutorialStep());
    if (step == kStepNone) return;
    if (step > kStepGuestNote) {
        // An introduction came while the truck was on its way; its lessons are taken up where they were.
        if (isDone(kStepStory) && !isTutorialActive() && !isDone(kStepDailyLogin))
            playTutorial(getCurrentActiveAction() == kStepNone ? kStepDailyLogin : getCurrentActiveAction());
        return;
    }
    // Steps already done are skipped along their next fields until an open one is found. A chain
    // that ends in kStepNone starts nothing, and the guest note, never done, always stops the
    // search.
    while (step != kStepNone && isDone(step)) {
        const PLTutorialModel* model = getModel(step);
        step = model ? model->getNextTutorialId() : kStepNone;
    }
    if (step != kStepNone) playTutorial(step);
}

void PLTutorialManager::informationBoxShown() {
    // This step has no row in the tables, so setDone stores its bit and redraws the open orders
    // popup but starts no lesson after it. The ship order step remains the present one.
    if (player()->getTutorialStep() == kStepShipOrder && !isDone(kStepInformationBox)) setDone(kStepInformationBox);
}

// What may be touched

bool PLTutorialManager::refusesTap() {
    // The target is shown first and the state asked again afterwards, so the answer is the one
    // that holds when the tap is judged.
    if (isTutorialActive()) showNextTarget();
    return isTutorialActive();
}

void PLTutorialManager::setTutorialModeOnTutorialObjects(kTutorialStep step) {
    // Introductions leave buttons and objects as they are.
    if (!isFirstLesson(step)) return;
    const PLFarmManager* farm = game()->getFarmManager();
    // Every first lesson that is not named below switches all buttons off.
    int buttons = kControlMenuNone;
    switch (step) {
    case kStepHarvest: setTutorialModeOnPatches(PLFarmManager::FIELDS_RIPE); break;
    case kStepSow: setTutorialModeOnPatches(PLFarmManager::FIELDS_EMPTY); break;
    case kStepBuyChicken:
        // Buying a hen needs the shop and the hen's place on the farm, so it goes on into the next
        // case.
        buttons = kControlMenuShopOnly;
        [[fallthrough]];
    case kStepFeedChicken:
    case kStepSpeedUpChicken:
    case kStepCollectEggs: setTutorialMode(farm->getHabitantForAnimalType(HENS), true); break;
    case kStepBuyBreadMaker: buttons = kControlMenuShopOnly; break;
    case kStepShipOrder: setTutorialMode(farm->getFeatureItemForObjectType(kObjectOrderBoard), true); break;
    // The truck takes its time, so the player gets all the buttons back while waiting for it.
    case kStepTruckReturns: case kStepTruckReward: buttons = kControlMenuAll; break;
    default: break;
    }
    allowButtons(buttons);
}

void PLTutorialManager::allowButtons(int mode) {
    if (mode != kControlMenuAll) {
        // The restriction lasts as long as rest_ holds it, and isBetweenLessons relies on that
        // too.
        rest_ = PLHudRest::begin(mode);
        return;
    }
    // The held restriction is given up before the whole menu is enabled.
    rest_.end();
    hud()->controlMenuSetEnabled(mode);
}

// Takes back the marks of a finished step. Feeding the hen is left out on purpose of the chain:
// speeding her up comes next and marks the same hen.
void PLTutorialManager::resetTutorialModeOnTutorialObjects(kTutorialStep step) {
    const PLFarmManager* farm = game()->getFarmManager();
    switch (step) {
    case kStepBuyChicken: case kStepSpeedUpChicken: case kStepCollectEggs:
        // There may be no main controller, and then there is no window to hide.
        if (PLMainController* controller = PLMainController::getMainController()) controller->hideAttributeWindow();
        setTutorialMode(farm->getHabitantForAnimalType(HENS), false);
        break;
    case kStepBuildBreadMaker:
    case kStepOpenBreadMaker:
    case kStepSpeedUpBread: setTutorialMode(farm->getMakerForKey(BAKERY), false); break;
    case kStepShipOrder: case kStepTruckReturns: setTutorialMode(farm->getFeatureItemForObjectType(kObjectOrderBoard), false); break;
    // These steps held the buttons back when they began, and the normal game goes on after them.
    case kStepThanks: case kStepDailyLogin: case kStepStationRepair: allowButtons(kControlMenuAll); break;
    default: break;
    }
}
