#include "PLPromptManager.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "MunerisX.h"
#include "PLControlLayer.h"
#include "PLCustomOfferManager.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLMultiplierPkgManager.h"
#include "PLMysteryBoxOpenConfirmationPopUp.h"
#include "PLOfferPackManager.h"
#include "PLPopUpManager.h"
#include "PLRewardsManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStarterPackManager.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "WTUserDefaults.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/TouchDispatcher.h"

#include <utility>

namespace {

constexpr float ASK_EVERY = 0.25f;                    // seconds
constexpr double LOOKS = 3;                           // seconds that the player has his farm before him, before something that can wait
constexpr double STOOD_STILL = 1;                     // seconds between two looks: the game was away, or lay under a film or a notice
constexpr const char* DUE = "prompts_due";            // a bit for each that a new level or a count of starts brings only once

void greetForEvent() {
    if (PLEventManagerBase* event = PLEventManagerContainer::getConfiguredEvent()) event->playIntro();
}

// A film paid for it, and the game was left before it was opened. That may happen again while the question is open.
void openBox() {
    PLSponsorPayOffersManager* films = game()->getSponsorPayManager();
    PLMysteryBoxModel* box = films->shouldOpenLockedItem() ? films->getMysteryBoxModelCopy() : nullptr;
    PLBasePopUp* popUp = box ? PLMysteryBoxOpenConfirmationPopUp::getInstance(box, nullptr) : nullptr;
    if (!popUp) return;
    popUps()->addAndShowPopUp(popUp);
    films->SetshouldOpenLocked(true);
}

void offerStarterPack() {
    if (PLStarterPackManager* packs = game()->getStarterPackManager(); packs->shouldShowStarterPack()) packs->showStarterPackPopUp();
}
// At most one of them is offered at a time.
void offerPack() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    if (settings->getIntForKey(PLPackManager::STARTS, 1) <= PLPackManager::OPENS_EVERY) return;
    offerStarterPack();
    if (PLOfferPackManager* packs = game()->getOfferPackManager(); !popUps()->isAnyOpen() && packs->shouldShowOfferPack())
        packs->showOfferPackPopUp();
    if (PLMultiplierPkgManager* packs = game()->getMuliplicationOfferManager(); !popUps()->isAnyOpen() && packs->shoulShowdMultiOfferPack())
        packs->showMultiplierPopUp();
    if (!popUps()->isAnyOpen()) return;
    settings->setKeyValue(PLPackManager::STARTS, 1);
    settings->persist();
}
// Who has just declined it does not meet it again with the next level of the same visit, nor for the starts that it had to wait.
constexpr int NO_BAND = -1;
int offeredBand = NO_BAND;                            // in this visit
void offerForLevel() {
    const int level = playerLevel(), band = PLCustomOfferManager::getOfferLevelForLevel(level);
    if (std::exchange(offeredBand, band) != band) game()->getCustomOfferManager()->showLevelOfferForLevel(level);
    hud()->updateSeesionCountForPopUpType(kSeeionCountLevelOffer, 0);
}

enum class Manner {
    AtOnce,                                           // earned, paid for, or part of a new level: it waits for nothing but a free farm
    CanWait,                                          // the player looks at his farm first
    Alone,                                            // the same, in a visit that has brought nothing else; it stays due until then
    Outside                                           // it can wait too: a kit's own screen, which does not lie over the farm at once
};

// Whoever has bought gems since his orders called for it may be spared for some days.
void showBoardInterstitial() {
    PLSponsorPayOffersManager* offers = game()->getSponsorPayManager();
    if (offers->shouldShowInterstitialOffer()) offers->showInterstitial();
}

// In the order in which they come where several are due. Of the offers those go first that never come again, or are called for more
// rarely: each has its visit. A film may be there later: then its owner is asked again.
constexpr struct {
    kPrompt prompt;
    Manner manner;
    void (*open)();
    double again = 0;                                 // seconds
    kPrompt settled = kPromptAlways;                  // the same offer, due from a count of starts
} QUESTIONS[] = {
    {kPromptAlways, Manner::AtOnce, [] { game()->getRewardsManager()->greetWithAwards(); }},
    {kPromptOpenedBox, Manner::AtOnce, openBox},
    {kPromptPackOfLevel, Manner::AtOnce, offerStarterPack},
    {kPromptOfferOfLevel, Manner::CanWait, offerForLevel, 0, kPromptLevelOffer},
    {kPromptStartUp, Manner::CanWait, [] { popUps()->showStartUpPopUpIfAvailable(); }},
    {kPromptAlways, Manner::CanWait, greetForEvent},
    {kPromptAlways, Manner::Alone, [] { game()->getKVDiscountManager()->greet(); }},
    {kPromptAlways, Manner::Alone, offerPack},
    {kPromptFilm, Manner::Alone, [] { hud()->showRewardedVideoPopUp(); }, 60},
    {kPromptLevelOffer, Manner::Alone, offerForLevel},
    {kPromptFeatured, Manner::Outside, [] { MunerisX::sharedInstance()->logEvent("featured"); }},
    {kPromptBoardInterstitial, Manner::Outside, showBoardInterstitial},
    {kPromptInterstitial, Manner::Outside, [] { popUps()->showInterstitial(); }},
};

constexpr kPrompt KEPT[] = {kPromptPackOfLevel, kPromptOfferOfLevel, kPromptLevelOffer};
constexpr int FORMER_PACKS = 1 << 4 | 1 << 5 | 1 << 6;            // noted by earlier versions, whose count had begun anew by then

}

void PLPromptManager::beginVisit() {
    isNewVisit_ = true;
    isInPeace_ = false;
    hasGreeted_ = isGreeting_;
    if (!isGreeting_) offeredBand = NO_BAND;
}

bool PLPromptManager::isOwnFarmShown() {
    const PLMainController* farm = PLMainController::getMainController();
    return farm && game()->getGameMode() == kModeOwnFarm && Director::shared()->getRunningScene() == farm->getMainScene();
}

bool PLPromptManager::mayTell() { return isOwnFarmShown() && Director::shared()->touches()->mayInterrupt(); }

bool PLPromptManager::isFarmFree() { return mayTell() && !isCovered(); }

// The lessons hold the HUD between two of them too; a new level then leads from one to the next.
bool PLPromptManager::isCovered() {
    if (!isOwnFarmShown() || farm()->getMainScene()->getChildByTag(kTagOpenPresent)) return true;
    if (popUps()->isAnyOpen() || hud()->isPanelOpen() || trainOrders()->isFirstTrainExpected()) return true;
    // What is in the hand is used or put down first, and what was opened for it is closed.
    if (farm()->getActiveOperation() || farm()->getMovingObject() || farm()->isActionWindowVisible()) return true;
    return !tutorial()->isBetweenLessons() && (tutorial()->isTeaching() || hud()->isResting());
}

// Who left before his farm was free long enough is asked now.
PLPromptManager::PLPromptManager() {
    const int due = WTUserDefaults::sharedInstance()->getIntForKey(DUE, 0);
    for (const kPrompt prompt : KEPT)
        if (due & 1 << prompt) calledFor_[prompt] = 0;
    if (!(due & FORMER_PACKS)) return;
    WTUserDefaults::sharedInstance()->setKeyValue(PLPackManager::STARTS, PLPackManager::OPENS_EVERY + 1);
    noteDue();
}
PLPromptManager::~PLPromptManager() { isGreeting_ = false; }          // the popups have gone with the farm

void PLPromptManager::start() { timers()->schedule(BIND(this, ask), ASK_EVERY); }

void PLPromptManager::callFor(kPrompt prompt) {
    calledFor_[prompt] = 0;
    noteDue();
}

void PLPromptManager::forget() {
    calledFor_.clear();
    noteDue();
}

void PLPromptManager::noteDue() const {
    int due = 0;
    for (const kPrompt prompt : KEPT)
        if (calledFor_.contains(prompt)) due |= 1 << prompt;
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    if (settings->getIntForKey(DUE, 0) == due) return;
    settings->setKeyValue(DUE, due);
    settings->persist();
}

// A new level goes before all, also while its star still flies: much begins with it.
void PLPromptManager::ask() {
    const double now = Clock::monotonic();
    const bool isWatching = isOwnFarmShown() && trainOrders()->isTrainMoving();
    const bool isAtWork = !Director::shared()->touches()->mayInterrupt(ASK_EVERY);
    if (isCovered() || isWatching || isAtWork || now - asked_ > STOOD_STILL) coveredAt_ = now;
    asked_ = now;
    // Who left before the offer of his new level came, or has paid meanwhile, meets it as any other.
    if ((std::exchange(isNewVisit_, false) || isInPeace_) && calledFor_.erase(kPromptOfferOfLevel) > 0) callFor(kPromptLevelOffer);
    if (!popUps()->isAnyOpen()) isGreeting_ = false;
    // The first train is what its visit brings: he has its orders to look at.
    if (popUps()->isShowingStartupPopUp() || (isWatching && trainOrders()->isFirstTrainExpected())) greets();
    if (!isFarmFree()) return;
    trainOrders()->showLevelUpIfRequired();
    if (PLLevelController::sharedPLLevelController(true)->getCelebratedLevel() < playerLevel()) return;
    const bool hasLooked = now - coveredAt_ >= LOOKS + ASK_EVERY;     // it may have been covered until right before this look
    for (const auto& [prompt, manner, open, again, settled] : QUESTIONS) {
        if (!isFarmFree()) return greets();
        const auto call = calledFor_.find(prompt);
        if (prompt != kPromptAlways && (call == calledFor_.end() || call->second > now)) continue;
        if (manner != Manner::AtOnce && !hasLooked) continue;
        if ((manner == Manner::Alone && hasGreeted_) || (manner == Manner::Outside && isInPeace_)) continue;
        open();
        if (prompt == kPromptAlways) continue;
        if (again > 0 && isFarmFree()) call->second = now + again;
        else calledFor_.erase(prompt);
        if (!isFarmFree()) calledFor_.erase(settled);
        noteDue();
        if (manner == Manner::Outside) {
            coveredAt_ = now;
            return;
        }
    }
}
