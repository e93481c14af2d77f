/*
 * Runs what timed gem offers share: the prices, the countdown, the answers of the store and the
 * ways to close. A subclass calls initView() once its layout is bound, which fills the labels and
 * starts a timer that runs each second. While a purchase waits, both buttons are off and the timer
 * does not close the popup. A success or failure ends the waiting first and then closes.
 */
#include "PLTimedOfferPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLInAppOverlay.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

PLTimedOfferPopUp::PLTimedOfferPopUp() = default;
PLTimedOfferPopUp::~PLTimedOfferPopUp() = default;

// Calls the subclass's getTimeLeft(), so whatever that needs has to be in place before. The
// percent comes without its sign: 30 is shown as "-30" and the percent sign.
void PLTimedOfferPopUp::initView(float price, float reduced, int percent, int gems, bool showInterstitial) {
    showInterstitial_ = showInterstitial;
    title_->setString(text("SPECIAL_OFFER_TITLE"));
    body_->setString(text("SPECIAL_OFFER_BODY_TEXT"));
    timeText_->setString(text("SPECIAL_OFFER_TIME_LEFT"));
    purchaseText_->setString(text("SPECIAL_OFFER_PURCHASE_BUTTON_TEXT"));
    price_->setString(PLUtil::getDollarText(price));
    PLUtil::strikeOut(price_);
    reducedPrice_->setString(PLUtil::getDollarText(reduced));
    percent_->setString("-" + std::to_string(percent) + PLUtil::getPercentSign());
    gems_->setString(PLUtil::getAmountText(gems));
    time_->setString(PLUtil::getDigitalFormattedTime(getTimeLeft()));
    schedule(BIND(this, updateOfferTime), 1);
    setUp(background_, {menu_});
}

// Time goes on while the game is away.
void PLTimedOfferPopUp::updateOfferTime() {
    const std::int64_t left = getTimeLeft();
    time_->setString(PLUtil::getDigitalFormattedTime(left));
    // showWaiting() turns the cross off, so an offer that runs out in the middle of a purchase
    // stays open for the answer. If the cross is turned on again without closing, the next tick
    // closes the popup.
    if (left <= 0 && cross_->isEnabled()) close();
}

void PLTimedOfferPopUp::showWaiting(bool waits) {
    cross_->setEnabled(!waits);
    purchase_->setEnabled(!waits);
}

// A failed purchase closes the popup as well, so another attempt starts from a new one.
void PLTimedOfferPopUp::inAppFailedForIdentifier() {
    waitForOutside(false);
    close();
}

void PLTimedOfferPopUp::inAppSuccessForIdentifier() {
    // close() may give up the last other reference, and the popup is still needed afterwards to
    // sign off as delegate.
    const Ref<PLTimedOfferPopUp> alive(this);
    waitForOutside(false);
    hud()->showOfferBanner();
    close();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}

// Leaving

void PLTimedOfferPopUp::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForSpecialOffer("SPECIALOFFERCLOSE", getProductId(), getTimeLeft());
    close();
}

void PLTimedOfferPopUp::close() {
    const Ref<PLTimedOfferPopUp> alive(this);
    // Stopped first, so that the timer cannot call close() again while the popup is leaving.
    unscheduleAllSelectors();
    popUps()->closePopUp(this);
}

// The ordinary way out, with the advertisement if it was asked for. abandonPopUp() alone leaves
// without one.
void PLTimedOfferPopUp::removePopUp() {
    const Ref<PLTimedOfferPopUp> alive(this);
    if (showInterstitial_) popUps()->showAdsPopUp();
    abandonPopUp();
}

void PLTimedOfferPopUp::abandonPopUp() {
    // Keeps a late answer of the store from reaching a popup that has gone.
    PLInAppOverlay::sharedInstance(true)->removeDelegate(this);
    removeFromParent();
}

bool PLTimedOfferPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"backgroundImage", background_}, {"specialOfferMenu", menu_}, {"crossButton_", cross_}, {"purchaseButton", purchase_},
        {"timeLabel", time_}, {"titleLabel", title_}, {"noGemsLabel", gems_}, {"bodyTextLabel", body_}, {"timeTextLabel", timeText_},
        {"originalPriceLabel", price_}, {"discountPriceLabel", reducedPrice_}, {"purchaseButtonLabel", purchaseText_},
        {"percentDiscountLabel", percent_}});
}

MenuHandler PLTimedOfferPopUp::resolveMenu(Object* target, const char* name) {
    // Only the purchase goes through deliberate(); the cross acts directly.
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)},
            {"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}});
}
