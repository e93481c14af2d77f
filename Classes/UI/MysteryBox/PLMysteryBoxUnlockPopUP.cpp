/*
 * Offers a locked box for gems or for a film, and decides whether leaving costs the player the
 * box. losesBox_ carries that decision: the buttons clear it, and removePopUp acts on it.
 * filmRuns_ marks the time from the request for a film until it is settled, and an answer outside
 * that time is ignored. A watched film leads on to PLMysteryBoxOpenConfirmationPopUp, which holds
 * this popup and closes it later.
 */
#include "PLMysteryBoxUnlockPopUP.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMysteryBoxManager.h"
#include "PLMysteryBoxOpenConfirmationPopUp.h"
#include "PLMysteryBoxUnlockAnimation.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "PLUIMysteryBox.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "marketingSdksX.h"

LAYOUT_CLASS(PLMysteryBoxUnlockPopUP);

namespace {

PLSponsorPayOffersManager* offers() { return game()->getSponsorPayManager(); }
bool hasFilms() {
    return VGGameConfig::sharedInstance()->isSponsorPayIntegrated() && VGGameConfig::sharedInstance()->isSponsorPayVideoEnabled();
}
}

PLMysteryBoxUnlockPopUP* PLMysteryBoxUnlockPopUP::create() { return createObject<PLMysteryBoxUnlockPopUP>(); }
PLMysteryBoxUnlockPopUP::PLMysteryBoxUnlockPopUP() = default;
PLMysteryBoxUnlockPopUP::~PLMysteryBoxUnlockPopUP() = default;

PLMysteryBoxUnlockPopUP* PLMysteryBoxUnlockPopUP::getInstance(PLMysteryBoxModel* box) {
    auto* popUp = LayoutReader().read<PLMysteryBoxUnlockPopUP>("PLMysteryBoxUnlockPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->box_ = box;
    popUp->title_->setString(text("MYSTERY_BOX_UNLOCK_POP_TITLE"));
    popUp->confirmText_->setString(text("MYSTERY_BOX_UNLOCK_POP_CONFIRM_BUTTON_TEXT"));
    popUp->price_->setString(std::to_string(game()->getMysteryBoxManager()->getUnlockPriceForMysteryBox(box->getRewardKey())));
    popUp->filmText_->setString(text("WATCH_VIDEO_DATA"));
    PLUtil::adjustLabelFontSize(popUp->filmText_, 20, 30);
    // Decided once, here: the film takes the place of the gem price, so the two are not offered
    // side by side.
    popUp->offerFilm(hasFilms() && offers()->shouldShowRewardedVideoOffer(kSponsorPayMysteryBox));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLMysteryBoxUnlockPopUP::offerFilm(bool film) {
    description_->setString(text(film ? "MYSTERY_BOX_UNLOCK_POP_DESCR_MOVIE" : "MYSTERY_BOX_UNLOCK_POP_DESCR"));
    for (Node* node : std::initializer_list<Node*>{confirm_, confirmText_, priceIcon_, price_}) node->setVisible(!film);
    for (Node* node : std::initializer_list<Node*>{film_, filmText_, filmIcon_}) node->setVisible(film);
    if (film) PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("SPVIDEOOFFERED");
}

void PLMysteryBoxUnlockPopUP::setButtonsVisible(bool visible) { menu_->setVisible(visible); }

// For gems

void PLMysteryBoxUnlockPopUP::confirmButtonPressed() {
    const Ref<PLMysteryBoxUnlockPopUP> alive(this);
    const int price = game()->getMysteryBoxManager()->getUnlockPriceForMysteryBox(box_->getRewardKey());
    // Cleared first, because closing the popup at the end would otherwise report the box as lost.
    // The branches below settle what becomes of it.
    losesBox_ = false;
    PLResourceChecker checker(nullptr);
    if (checker.canPurchaseItemWithPrice(price, kPremiumGems, true, false)) {
        // Lives to the end of this block, so it spans both taking the gems and paying the box.
        const PLSavePause pause = PLSavePause::begin("a mystery box is being unlocked");
        SoundManager::sharedSoundManager()->playSpeedUpEffect();
        checker.performPurchaseActionWithPrice(price, kPremiumGems, PLMysteryBoxOpenConfirmationPopUp::reasonFor(box_), false);
        PLMysteryBoxUnlockAnimation::show(box_);
    } else if (PLUIMysteryBox* view = PLMysteryBoxManager::getViewOnMap(box_)) {
        // Too few gems. On a visit the box is lost; at home its view takes touches again, so the
        // player can come back to it.
        if (isVisiting()) {
            farm()->addStandardBubbleLabel(text("NOT_ENOUGH_GEMS"), view->getPosition());
            game()->getMysteryBoxManager()->handleInteractionWithMysteryBox(box_, kMysteryBoxLost);
        } else {
            view->activateTouch();
        }
    }
    game()->getPopUpManager()->closePopUp(this);
}

// For a film

void PLMysteryBoxUnlockPopUP::watchVideoPressed() {
    if (!hasFilms() || !canBeRemoved()) return;
    const Ref<PLMysteryBoxUnlockPopUP> alive(this);
    losesBox_ = false;
    filmRuns_ = true;
    // Set before the film starts, so that a game started anew meanwhile can still open the box.
    offers()->SetshouldOpenLocked(true);
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    waitForOutside(true);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("SPVIDEOTAP");
    // Goes last, when filmRuns_ is already set: without it the answer would be dropped.
    marketingSdksX::sharedInstance()->requestSponsorPayForActivity(this, kPLSponsorPayRewardedVideo);
}

// While the film runs nothing is to be seen of the popup. It shows itself again when no answer comes: one that does come
// counts until the popup is closed.
void PLMysteryBoxUnlockPopUP::showWaiting(bool waits) {
    if (waits) SoundManager::sharedSoundManager()->stopBackgroundMusicAndEffects();
    else SoundManager::sharedSoundManager()->playBackgroundMusicAndEffects();
    setVisible(!waits);
    // Once the popup shows itself again, closing it loses the box.
    losesBox_ = !waits;
}

void PLMysteryBoxUnlockPopUP::endFilm() {
    filmRuns_ = false;
    offers()->checkAvailabilityOfSponsorPayActivity(kPLSponsorPayRewardedVideo);
    // The wait can be over before the film is, when the popup has shown itself again; then there
    // is nothing to undo.
    if (!canBeRemoved()) waitForOutside(false);
}

void PLMysteryBoxUnlockPopUP::onSponsorPayActivityResponse(kPLSponsorPayRequest request, int result) {
    if (!filmRuns_) return;
    const Ref<PLMysteryBoxUnlockPopUP> alive(this);
    const bool watched = request == kPLSponsorPayRewardedVideo && result == PLSponsorPayOffersManager::WATCHED;
    // Closed with filmRuns_ still set, so that removePopUp ends the film and withdraws the flag
    // for opening.
    if (!watched) return game()->getPopUpManager()->closePopUp(this);
    endFilm();
    // Comes after endFilm, since showWaiting sets it when the wait ends.
    losesBox_ = false;
    // A delay of 0 leaves the next popup to the scheduler instead of opening it inside the call
    // that brings the answer.
    Director::shared()->scheduler()->scheduleOnce(BIND(this, askToOpen), 0);
}

void PLMysteryBoxUnlockPopUP::askToOpen() {
    if (PLBasePopUp* popUp = PLMysteryBoxOpenConfirmationPopUp::getInstance(box_, this)) game()->getPopUpManager()->addAndShowPopUp(popUp);
}

// Leaving

void PLMysteryBoxUnlockPopUP::removePopUp() {
    const Ref<PLMysteryBoxUnlockPopUP> alive(this);
    // Stands before the test of losesBox_, because ending the wait can set it: a film that was
    // broken off then loses the box.
    if (filmRuns_) {                                  // it was not watched, or nobody will know
        endFilm();
        offers()->SetshouldOpenLocked(false);
    }
    // The exchange resets the flag, so a second call does not report the loss again.
    if (std::exchange(losesBox_, false)) game()->getMysteryBoxManager()->handleInteractionWithMysteryBox(box_, kMysteryBoxLost);
    removeFromParent();
}

void PLMysteryBoxUnlockPopUP::abandonPopUp() {
    // Unlike removePopUp this neither loses the box nor withdraws the flag that watchVideoPressed
    // set.
    if (filmRuns_) endFilm();
    removeFromParent();
}

bool PLMysteryBoxUnlockPopUP::assignMember(Object* target, const char* name, Node* node) {
    // The quoted names must match the layout file letter for letter, odd spellings included, so a
    // change there has to be made here too.
    return bindMembers(this, target, name, node, {
        {"buttonMenu_", menu_}, {"titleLable_", title_}, {"descplbl_", description_}, {"currencyIcon_", priceIcon_},
        {"currencyVal_", price_}, {"confirmBtn_", confirm_}, {"confirmButtonLabel_", confirmText_}, {"watchVideoBtn_", film_},
        {"watchVideoLbl_", filmText_}, {"playMovieImg_", filmIcon_}, {"backgroundSprite_", background_}});
}

MenuHandler PLMysteryBoxUnlockPopUP::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))}, {"watchVideoPressed:", BIND(this, watchVideoPressed)},
            {"closeButtonPressed:", deliberate(BIND(this, closeByCross))}});
}
