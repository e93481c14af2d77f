/*
 * Shows the peddler's current offer and carries out the player's answer to it. getInstance builds
 * the popup from its layout and fills it from the record; buying and refusing then report a trade
 * to PLPeddlerUI and close through callSetDone. The report has to come before the closing, because
 * removePopUp tells him of a plain close unless he already counts as going. At the first meeting
 * the same popup shows his introduction, and the offer only after a tap.
 */
#include "PLPeddlerPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLPeddlerUI.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "PLWalkAnimationUI.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <algorithm>

LAYOUT_CLASS(PLPeddlerPopUp);

namespace {

constexpr Size GOODS_PICTURE{130, 110}, SMALL_GOODS_PICTURE{36, 36};
constexpr float PEDDLER_SCALE = 3;
constexpr const char* WHILE_PAID = "the peddler is being paid";

PLPeddlerUI* peddler() { return game()->getPeddlerManager()->getPeddler(); }
PLPeddlerModel* offer() { return game()->getPeddlerManager()->getPeddlerModel(); }

}

PLPeddlerPopUp* PLPeddlerPopUp::create() { return createObject<PLPeddlerPopUp>(); }
PLPeddlerPopUp::PLPeddlerPopUp() = default;
PLPeddlerPopUp::~PLPeddlerPopUp() = default;

PLPeddlerPopUp* PLPeddlerPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLPeddlerPopUp>("PLPeddlerPopUp.ccbi");
    // Without a record there is nothing to show, and setOrderWithDataAndType reads it unchecked.
    if (!popUp || !offer()) return nullptr;
    popUp->buyText_->setString(text("ITEM_SALE_BUY_BUTTON_TEXT"));
    popUp->waitText_->setString(text("RATE_LATER"));
    popUp->words_->setString(text("PEDLER_DAILOG_TEXT"));
    popUp->introductionText_->setString(text(isReskin() ? "PEDDLER_INTRO" : "PEDDLER_INTRO_TEXT"));
    // Comes after the usual words, since a special order replaces them with its own.
    popUp->setOrderWithDataAndType();
    popUp->setUp(popUp->panel_, {popUp->menu_});
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("PEDDLERUIOPEN");
    return popUp;
}

void PLPeddlerPopUp::setOrderWithDataAndType() {
    PLWalkAnimationUI::portray(visitor_, PEDDLER_SCALE, "Peddler.ccbi", "", "Idle1");
    const bool special = offer()->getIsSpecialOrder();
    special_->setVisible(!special);
    noNeed_->setVisible(special);
    specialText_->setString(text(special ? "PEDLER_NO_NEED" : "PEDLER_SPECIAL_ORDER"));
    if (special) words_->setString(text("PEDLER_DAILOG_TEXT3"));
    // Only a usual offer runs out: for a special order PLPeddlerUI starts no stay timer. A stay
    // that is already over shows no countdown either.
    const bool counts = !special && secondsLeft() > 0;
    timer_->setVisible(counts);
    timer_->setString("");
    if (counts) {
        offerTimeUpdate();
        schedule(BIND(this, offerTimeUpdate), 1);
    }
    const std::string &item = offer()->getItemId(), thumbnail = PLUtil::getThumnailImagePath(item);
    quantity_->setString("x" + std::to_string(offer()->getQuantity()));
    price_->setString(PLUtil::getAmountText(offer()->getPrice()));
    if (!thumbnail.empty()) {
        PLUtil::setPictureWithin(picture_, thumbnail, GOODS_PICTURE);
        PLUtil::setPictureWithin(smallPicture_, thumbnail, SMALL_GOODS_PICTURE);
    }
    const int held = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(item));
    status_->setString(WTLocaleManager::sharedInstance()->getValueForKey("PEDLER_STATUS_TEXT", {held}));
    checkTutorialCompleted();
}

// By the clock, for the game may have been away.
std::int64_t PLPeddlerPopUp::secondsLeft() const {
    // With a stay of 600 seconds, an arrival at 10000 and a clock at 10200, 400 are left; past
    // 10600 the result is negative.
    return PLPeddlerManager::getConstant("peddler_stay_time", -1) + offer()->getArrivalTime() - now();
}

void PLPeddlerPopUp::offerTimeUpdate() {
    const std::int64_t left = secondsLeft();
    // Zero is still shown; the first tick below it hides the label and stops the timer, which is
    // found by the name of the bound method.
    if (left >= 0)
        return timer_->setString(
            WTLocaleManager::sharedInstance()->getValueForKey("PEDLER_TIMER_TEXT", {PLUtil::getDigitalFormattedTime(left)}));
    timer_->setVisible(false);
    unschedule("offerTimeUpdate");
}

void PLPeddlerPopUp::checkTutorialCompleted() {
    PLTutorialManager* tutorial = game()->getTutorialManager();
    // The first call marks the step done but still shows the introduction, as known was read
    // before; the next call, from callSetDone, finds it done and turns to the offer.
    const bool known = tutorial->isDone(kStepPeddler);
    if (!known) tutorial->setDone(kStepPeddler);
    introduction_->setVisible(!known);
    offerPage_->setVisible(known);
    buttons_->setVisible(known);
}

// Buying

void PLPeddlerPopUp::buyButtonPressed() {
    tapSound();
    const int price = offer()->getPrice();
    // The test for a positive price keeps out an offer never filled in, whose price is -1. The
    // popup is handed over so that resourceNeededCallback can take up a purchase that the coins
    // did not cover.
    if (price > 0 && PLResourceChecker(this).canPurchaseItemWithPrice(price, kPremiumCoins, true, true))
        performPurchaseAction(price, kPremiumCoins, "PEDDLER_BUYNOW_COINS");
}

// The player was short of coins and agreed to pay with gems.
void PLPeddlerPopUp::resourceNeededCallback(bool confirmed, int gems) {
    if (!confirmed || !isRunning()) return;
    if (gems > 0) performPurchaseAction(gems, kPremiumGems, "PEDDLER_BUYNOW_GEMS");
    else buyButtonPressed();                          // the missing coins came meanwhile
}

// The goods go into storage first and the payment follows, so both early returns leave the
// player's money untouched. The amount is what is paid, in coins or gems, while price stays the
// coin price of the offer and goes only to the log.
bool PLPeddlerPopUp::performPurchaseAction(int amount, kGPremiumItemType currency, const std::string& reason) {
    const Ref<PLPeddlerPopUp> alive(this);
    const PLSavePause pause = PLSavePause::begin(WHILE_PAID);
    const std::string item = offer()->getItemId();
    const int quantity = offer()->getQuantity(), price = offer()->getPrice();
    if (PLCentralStorageWrapper::getStorageType(item) == kStorageNone) return false;         // nowhere to put it
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(item, quantity, peddler()->getPosition(), true)) return false;
    SoundManager::sharedSoundManager()->playPeddlerCollectEffect();
    farm()->updateAndLogCurrency(amount, kOperationSubtract, currency, reason);
    hud()->updatePlayerHud(0);
    // Logged before the trade is reported, since that replaces the record and with it the special
    // mark read here.
    PLAnalyticsManager::sharedPLAnalyticsManager()->logPeddlerBuyEvent(
        offer()->getIsSpecialOrder() ? "PEDDLERSPECIALBUY" : "PEDDLERITEMBUY", item, quantity, price);
    peddler()->doTradeWithPeddler(kPeddlerBought, "");
    callSetDone();
    return true;
}

// The other answers

void PLPeddlerPopUp::noNeedButtonPressed() {
    tapSound();
    // The first press turns refusedOnce_ true and only changes his words; the second turns it
    // false again and reports the refusal.
    refusedOnce_ = !refusedOnce_;
    noNeed_->setNew();                                // the next answer sends him away
    if (refusedOnce_) return words_->setString(text("PEDLER_DAILOG_TEXT2"));
    peddler()->doTradeWithPeddler(kPeddlerNoNeed, "");
    callSetDone();
}

void PLPeddlerPopUp::waitButtonPressed() {
    tapSound();
    callSetDone();
}

// He counts as going meanwhile: this popup closes, but the talk with him goes on.
void PLPeddlerPopUp::specialOrderButtonPressed() {
    tapSound();
    const Ref<PLPeddlerPopUp> alive(this);
    const Ref<PLPeddlerUI> customerOf(peddler());
    // Keeps removePopUp from reporting a plain close, which would send him off if his stay had run
    // out meanwhile. The mark is taken back after the closing, so the special order popup can
    // report its own end.
    customerOf->setIsPeddlerGoing(true);
    callSetDone();
    customerOf->setIsPeddlerGoing(false);
    PLPopUpManager* popUps = game()->getPopUpManager();
    // If the second popup does not open, the close is reported here, or popUpOpen_ in PLPeddlerUI
    // would stay set.
    if (!popUps->canAdd() || !popUps->open(PLPeddlerSpecialOrderPopUp::getInstance(), kPopUpNoTag))
        customerOf->doTradeWithPeddler(kPeddlerPopUpClosed, "");
}

void PLPeddlerPopUp::callSetDone() {
    // While the introduction is up, a tap or button only leads on to the offer.
    if (offerPage_->isVisible()) game()->getPopUpManager()->closePopUp(this);
    else checkTutorialCompleted();
}

void PLPeddlerPopUp::removePopUp() {
    const Ref<PLPeddlerPopUp> alive(this);
    if (!peddler()->getIsPeddlerGoing()) peddler()->doTradeWithPeddler(kPeddlerPopUpClosed, "");
    removeFromParent();
}

bool PLPeddlerPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The names are the layout's and need not match the members: RootNode_ is the offer page,
    // racoon_ the panel.
    return bindMembers(this, target, name, node, {
        {"racoon_", panel_}, {"buttonMenu", menu_}, {"timerLbl_", timer_}, {"pricelbl_", price_}, {"visitorNode_", visitor_},
        {"productSP1_", picture_}, {"productSP2_", smallPicture_}, {"statuslbl_", status_}, {"dialoglbl_", words_},
        {"quantitylbl_", quantity_}, {"specialButtonlbl_", specialText_}, {"buyButtonlbl_", buyText_}, {"waitButtonlbl_", waitText_},
        {"buyButton_", buy_}, {"waitButton_", wait_}, {"noNeedButton_", noNeed_}, {"specialButton_", special_}, {"RootNode_", offerPage_},
        {"ButtonsNode_", buttons_}, {"TutorialNode_", introduction_},
        {"tutorialDialoglbl_", introductionText_}});
}

MenuHandler PLPeddlerPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"noNeedButtonPressed:", deliberate(BIND(this, noNeedButtonPressed))},
            {"buyButtonPressed:", deliberate(BIND(this, buyButtonPressed))}, {"waitButtonPressed:", BIND(this, waitButtonPressed)},
            {"specialOrderButtonPressed:", BIND(this, specialOrderButtonPressed)}});
}
