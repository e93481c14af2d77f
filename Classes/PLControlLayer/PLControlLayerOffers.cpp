// Banners of offers, and prompts counted over the starts of the game.
#include "Game.h"
#include "PLControlLayer.h"

#include "KVDiscountManager.h"
#include "PLAdsManager.h"
#include "PLCustomOfferManager.h"
#include "PLGameState.h"
#include "PLHudElements.h"
#include "PLMultiplierPkgManager.h"
#include "PLOfferPackManager.h"
#include "PLPromptManager.h"
#include "PLStarterPackManager.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "WTUserDefaults.h"

namespace {

// Shows the banners of the three packs and of the discount with the time they have left, and
// counts starts of the game to decide when a prompt is due. checkAndShowAllPopups tries the
// starter pack, the offer pack and the multiplier in turn; a banner that is shown schedules a
// tick, which makes the same check again without counting. Hiding a banner can lead on to the
// check of the next pack, so control runs down that chain. The counts live in WTUserDefaults,
// where the prompts and the packs use separate keys.
constexpr int LEVEL_OFFER_AFTER = 3, VIDEO_AFTER = 5;         // starts of the game

int setting(const char* key, int fallback) { return WTUserDefaults::sharedInstance()->getIntForKey(key, fallback); }

void keep(const char* key, int value) {
    WTUserDefaults::sharedInstance()->setKeyValue(key, value);
    WTUserDefaults::sharedInstance()->persist();
}

// A start in the midst of the lessons counts for none: whoever has just learned all has his farm and his free spin before him.
bool isStartCounted() { return tutorial()->isDone(kStepDailyLogin); }

// All three packs share one count of starts.
void countStart() {
    // With nothing stored the count is taken as 1, so the first start that counts writes 2.
    // beginLook goes back to that same 1.
    if (isStartCounted()) keep(PLPackManager::STARTS, setting(PLPackManager::STARTS, 1) + 1);
}

// Who looks at a pack himself has seen it: the count begins anew.
void beginLook() {
    tapSound();
    keep(PLPackManager::STARTS, 1);
}

void showBanner(PLHudElements::Button& banner, Label* time, std::int64_t left) {
    time->setString(PLUtil::getDigitalFormattedTime(left));
    banner.show(true);
}

}

void PLControlLayer::checkAndShowAllPopups() {
    checkAndShowNewsPanelBtn();
    checkAndshowMultiplierStar();
    if (PLCustomOfferManager* offers = game()->getCustomOfferManager()) offers->checkAndPersistSalePackModel();
    // Below this level no start is counted for the packs: the methods that hide them pass on false
    // wherever they check the next one.
    if (game()->getUser()->getLevel() < PLPackManager::FROM_LEVEL) {
        hidePackOffer();
        hideMultiplierOffer();
        hideStarterPackOffer();
        return;
    }
    // True means that a start is being counted. The ticks pass false, otherwise the count would
    // rise every second.
    checkAndShowStarterPackOffer(true);
    checkAndShowPackOffer(true);
    checkAndShowMultiplierOffer(true);
}

// The packs. Each banner looks again every second, until its pack has ended.

bool PLControlLayer::isEnableStarterPackOffer() const {
    PLStarterPackManager* packs = game()->getStarterPackManager();
    return packs && packs->shouldShowStarterPack();
}

void PLControlLayer::checkAndShowStarterPackOffer(bool count) {
    // This is also how the tick ends: once the pack is over, the next call comes here, and hiding
    // unschedules it.
    if (!isEnableStarterPackOffer()) return hideStarterPackOffer();
    PLStarterPackManager* packs = game()->getStarterPackManager();
    if (count) countStart();
    showBanner(hud_->starterPackMenuItem, hud_->starterPackTimeLbl, packs->getPackageRemainingTime());
    timers()->schedule(BIND(this, countStarterPackDown), 1);
}

void PLControlLayer::checkAndShowPackOffer(bool count) {
    PLOfferPackManager* packs = game()->getOfferPackManager();
    // The offer pack gives way to the starter pack. As long as that one may be shown, this banner
    // is hidden, whatever its own manager says.
    if (!packs || isEnableStarterPackOffer() || !packs->shouldShowOfferPack()) return hidePackOffer();
    if (count) countStart();
    showBanner(hud_->offerPackMenuItem, hud_->offerPackTimeLbl, packs->getPackageRemainingTime());
    timers()->schedule(BIND(this, countOfferPackDown), 1);
}

void PLControlLayer::checkAndShowMultiplierOffer(bool count) {
    PLMultiplierPkgManager* packs = game()->getMuliplicationOfferManager();
    if (!packs || !packs->shoulShowdMultiOfferPack()) return hideMultiplierOffer();
    if (count) countStart();
    showBanner(hud_->multiPackMenuItem, hud_->multiPackTimeLbl, packs->getPackageRemainingTime());
    timers()->schedule(BIND(this, countMultiplierDown), 1);
}

void PLControlLayer::countStarterPackDown() { checkAndShowStarterPackOffer(false); }
void PLControlLayer::countOfferPackDown() { checkAndShowPackOffer(false); }
void PLControlLayer::countMultiplierDown() { checkAndShowMultiplierOffer(false); }

void PLControlLayer::hideStarterPackOffer() {
    hud_->starterPackMenuItem.show(false);
    timers()->unschedule(this, "countStarterPackDown");
    // When this banner goes, the next pack gets its chance, unless its status holds something
    // other than -1; a key never written reads as -1 too. The chain runs one way only, from
    // starter to offer to multiplier, so these calls cannot go round in a circle.
    if (setting("offer_pack_status", -1) == -1) checkAndShowPackOffer(false);
}

void PLControlLayer::hidePackOffer() {
    hud_->offerPackMenuItem.show(false);
    timers()->unschedule(this, "countOfferPackDown");
    if (setting("multiplier_pack_status", -1) == -1) checkAndShowMultiplierOffer(false);
}

// The end of the chain: nothing further is checked from here.
void PLControlLayer::hideMultiplierOffer() {
    hud_->multiPackMenuItem.show(false);
    timers()->unschedule(this, "countMultiplierDown");
}

void PLControlLayer::staterPackPressed() {
    beginLook();
    // This stops the tick as well, which would otherwise bring the banner back within a second,
    // behind the popup. A later check may show it again.
    hideStarterPackOffer();
    game()->getStarterPackManager()->showStarterPackPopUp();
}

void PLControlLayer::offerPackPressed() {
    beginLook();
    hidePackOffer();
    game()->getOfferPackManager()->showOfferPackPopUp();
}

void PLControlLayer::muliplierPackPressed() {
    beginLook();
    hideMultiplierOffer();
    game()->getMuliplicationOfferManager()->showMultiplierPopUp();
}

// The discount greets only once: this is the way back to it.
void PLControlLayer::showOfferBanner() {
    // The method is its own tick. While a discount is offered each call writes the time and keeps
    // the schedule going; the first call that finds none hides the button and ends it.
    KVDiscountManager* discounts = game()->getKVDiscountManager();
    if (!discounts || !discounts->isOffered()) {
        hud_->offerButton.show(false);
        return timers()->unschedule(this, "showOfferBanner");
    }
    showBanner(hud_->offerButton, hud_->bannerTimeLabel, discounts->getPackageRemainingTime());
    timers()->schedule(BIND(this, showOfferBanner), 1);
}

void PLControlLayer::specialOfferBannerClicked() {
    tapSound();
    game()->getKVDiscountManager()->show();
}

// Prompts

void PLControlLayer::checkAndShowSeeionBasedPopUps() {
    if (!isStartCounted()) return;
    const int levelOffer = setting("level_session", 0), video = setting("rvad_session", 0);
    // From 0, three starts write 1, 2 and 3; the fourth reads 3, calls for the offer and goes back
    // to 0. If there is no offer for the level by then, the count stays at 3 and each later start
    // tries again.
    const bool offered = levelOffer >= LEVEL_OFFER_AFTER && PLCustomOfferManager::hasOfferForLevel(playerLevel());
    if (levelOffer < LEVEL_OFFER_AFTER || offered) keep("level_session", offered ? 0 : levelOffer + 1);
    if (offered) game()->getPromptManager()->callFor(kPromptLevelOffer);
    // A start calls for one prompt at most. An offer for the level puts the film off, and the
    // count goes on, for instance from 5 to 6. Otherwise the sixth start, which reads 5, calls for
    // the film. The count is not reset here but in showRewardedVideoPopUp, so a film that was not
    // shown is called for again at the next start.
    if (video < VIDEO_AFTER || offered) keep("rvad_session", video + 1);
    else game()->getPromptManager()->callFor(kPromptFilm);
}

void PLControlLayer::showRewardedVideoPopUp() {
    if (PLAdsManager::sharedInstance()->showSpcialItemPopUp()) keep("rvad_session", 0);
}

void PLControlLayer::updateSeesionCountForPopUpType(kSeeionCountType kind, int value) {
    // Whatever is not kSeeionCountVideo lands in the count for level offers.
    keep(kind == kSeeionCountVideo ? "rvad_session" : "level_session", value);
}
