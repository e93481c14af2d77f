#include "PLPromptManager.h"

#include "Game.h"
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
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"
#include "engine/TouchDispatcher.h"

namespace {

constexpr float ASK_EVERY = 0.25f;                    // seconds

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
void offerPack() {
    if (PLOfferPackManager* packs = game()->getOfferPackManager(); packs->shouldShowOfferPack()) packs->showOfferPackPopUp();
}
void offerMultiplier() {
    if (PLMultiplierPkgManager* packs = game()->getMuliplicationOfferManager(); packs->shoulShowdMultiOfferPack())
        packs->showMultiplierPopUp();
}

// In the order in which they come where several are due. A film may be there later: then its owner is asked again.
constexpr struct {
    kPrompt prompt;
    void (*open)();
    double again = 0;                                 // seconds
} QUESTIONS[] = {
    {kPromptAlways, [] { game()->getRewardsManager()->greetWithAwards(); }},
    {kPromptAlways, greetForEvent},
    {kPromptOpenedBox, openBox},
    {kPromptStarterPack, offerStarterPack},
    {kPromptOfferPack, offerPack},
    {kPromptMultiplierPack, offerMultiplier},
    {kPromptLevelOffer, [] { game()->getCustomOfferManager()->showLevelOfferForLevel(playerLevel()); }},
    {kPromptFilm, [] { hud()->showRewardedVideoPopUp(); }, 60},
};

}

bool PLPromptManager::isOwnFarmShown() {
    const PLMainController* farm = PLMainController::getMainController();
    return farm && game()->getGameMode() == kModeOwnFarm && Director::shared()->getRunningScene() == farm->getMainScene();
}

bool PLPromptManager::mayTell() { return isOwnFarmShown() && Director::shared()->touches()->mayInterrupt(); }

// The lessons hold the HUD between two of them too; a new level then leads from one to the next.
bool PLPromptManager::isFarmFree() {
    if (!mayTell() || farm()->getMainScene()->getChildByTag(kTagOpenPresent)) return false;
    if (popUps()->isAnyOpen() || hud()->isPanelOpen() || trainOrders()->isFirstTrainExpected()) return false;
    // What is in the hand is used or put down first, and what was opened for it is closed.
    if (farm()->getActiveOperation() || farm()->getMovingObject() || farm()->isActionWindowVisible()) return false;
    return tutorial()->isBetweenLessons() || !(tutorial()->isTeaching() || hud()->isResting());
}

void PLPromptManager::start() { timers()->schedule(BIND(this, ask), ASK_EVERY); }

void PLPromptManager::callFor(kPrompt prompt) { calledFor_[prompt] = 0; }

// A new level goes before all, also while its star still flies: much begins with it.
void PLPromptManager::ask() {
    if (!isFarmFree()) return;
    trainOrders()->showLevelUpIfRequired();
    if (PLLevelController::sharedPLLevelController(true)->getCelebratedLevel() < playerLevel()) return;
    for (const auto& [prompt, open, again] : QUESTIONS) {
        if (!isFarmFree()) return;
        const auto call = calledFor_.find(prompt);
        if (prompt != kPromptAlways && (call == calledFor_.end() || call->second > Clock::monotonic())) continue;
        open();
        if (prompt == kPromptAlways) continue;
        if (again > 0 && isFarmFree()) call->second = Clock::monotonic() + again;
        else calledFor_.erase(prompt);
    }
}
