/*
 * Builds the shortage popup in one of three shapes and sells the offered pack from it. getInstance
 * copies texts, currency and amount from the info, then initView settles the shape: at home with a
 * pack, at home without one, or away from home with a mere notice. A tap on the pack goes through
 * buy to PLInAppOverlay, whose success closes the popup, while the other way out swaps it for the
 * currency store. finger_ ties the touch methods to the renewal of the offer, which rests while
 * the card is held.
 */
#include "PLNotEnoughCurrencyPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLInAppOverlay.h"
#include "PLInAppPopUp.h"
#include "PLLabelStyle.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLResourceNeededInfo.h"
#include "PLText.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "WTMap.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLNotEnoughCurrencyPopUp);

namespace {

constexpr int NAMED_PACK = 1;
constexpr float WITHOUT_OFFER = 70;                   // how far text and buttons close up
constexpr float ABOVE_MESSAGE = 360, ABOVE_BUTTONS = 200, BELOW_BUTTONS = 130;

}

PLNotEnoughCurrencyPopUp* PLNotEnoughCurrencyPopUp::create() { return createObject<PLNotEnoughCurrencyPopUp>(); }
PLNotEnoughCurrencyPopUp::PLNotEnoughCurrencyPopUp() = default;
PLNotEnoughCurrencyPopUp::~PLNotEnoughCurrencyPopUp() = default;

PLNotEnoughCurrencyPopUp* PLNotEnoughCurrencyPopUp::getInstance(const PLResourceNeededInfo* info) {
    // A null info gives a null popup before the layout is read. The info itself is not kept;
    // currency_ and missing_ are copies for later use.
    auto* popUp = info ? LayoutReader().read<PLNotEnoughCurrencyPopUp>("PLNotEnoughCurrency.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->currency_ = info->getBuyType();
    popUp->title_->setFontSize(37);
    popUp->title_->setText(info->getTitleText());
    popUp->buttonText_->setString(info->getButtonText());
    popUp->message_->setString(info->getMessageText());
    popUp->missing_ = info->getRequiredItemCount();
    // Comes after the values from the info, because it replaces some of the texts and showMissing
    // reads currency_ and missing_.
    popUp->initView();
    popUp->setUp(popUp->background_, {popUp->menu_});
    SoundManager::sharedSoundManager()->playOrderItemsMissingEffect();
    return popUp;
}

// Empty stands for no pack: no offer map, no data_map in it, or a tier_type other than 1. A
// tier_type that is absent counts as 0 and so gives none either.
std::string PLNotEnoughCurrencyPopUp::getBundleKey() const {
    const WTMap* offer = PLGameConstants::sharedGameConstants(true)->getNotEnoughGemsOfferMap();
    const WTMap* data = offer ? offer->getValueForKey<WTMap>("data_map") : nullptr;
    return data && WTMap::getIntValueForKey(offer, "tier_type", 0) == NAMED_PACK ? WTMap::getStringValueForKey(data, "bundle_key", "") : "";
}

void PLNotEnoughCurrencyPopUp::initView() {
    const bool home = isAtHome();
    const std::string key = getBundleKey();
    auto* item = key.empty() ? nullptr : VGObject::get<PLVGInAppItem>(key);
    // Away from home the card gets null even if the server names a pack, so the rest of the method
    // can go by offer_.getItem() alone.
    offer_.updateCell(home ? item : nullptr);
    okButton_->setVisible(!home);
    buyMoreButton_->setVisible(home);
    if (offer_.getItem()) {
        schedule(BIND(this, renewOffer), 1);
        description_->setString(text("NOT_ENOUGH_GEMS_OFFER_TEXT"));
        buttonText_->setString(text("NOT_ENOUGH_GEMS_OFFER_BUTTON_TEXT"));
        PLAnalyticsManager::sharedPLAnalyticsManager()->logNotEnoughGems("NOTENOUGHGEMS", offer_.getItem()->getBundleIdentifier());
        return;
    }
    arrow_->setVisible(false);
    description_->setVisible(false);
    // Buttons and message each move 70 towards the other, so the space between them shrinks by
    // 140. The shift starts from the present position, so a second run on the same popup would add
    // to it.
    for (Node* node : std::initializer_list<Node*>{okButton_, buyMoreButton_, buttonText_})
        node->setPositionY(node->getPositionY() + WITHOUT_OFFER);
    message_->setPositionY(message_->getPositionY() - WITHOUT_OFFER);
    showMissing(home && missing_ > 0);
    if (home) return;
    // Away from home these replace the texts that getInstance took from the info.
    message_->setString(text("CURRENCY_PURCHASE_MESSAGE"));
    buttonText_->setString(text("NETWORK_ACTION_OK"));
}

// Without an offer the popup says how much is missing, and closes up around what is left.
void PLNotEnoughCurrencyPopUp::showMissing(bool shown) {
    missingCard_->setVisible(shown);
    missingText_->setString(PLUtil::getAmountText(missing_));
    missingIcon_->setPicture(currency_ == kPremiumCoins ? "coin_info_icon.png" : "gem_info_icon.png");
    closeGap(background_, ABOVE_MESSAGE, 46);
    // With the amount hidden its strip goes as well: 46 + 60 + 60 = 166 are closed in all, against
    // 106 when it is shown.
    if (!shown) closeGap(background_, ABOVE_BUTTONS, 60);
    closeGap(background_, BELOW_BUTTONS, 60);
}

// The offered pack

bool PLNotEnoughCurrencyPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    // The touch is claimed even when it presses nothing. One finger at a time holds the card, and
    // a second is passed over until finger_ is back at -1.
    if (finger_ >= 0 || !canBeRemoved_ || !offer_.getCard()->isVisible() || !isTapOn(tableNode_, touch)) return true;
    finger_ = touch->getID();
    offer_.getCard()->setScale(0.88f);
    return true;
}

void PLNotEnoughCurrencyPopUp::ccTouchCancelled(Touch* touch, Event*) {
    if (touch->getID() != finger_) return;
    finger_ = -1;
    offer_.getCard()->setScale(1);
}

void PLNotEnoughCurrencyPopUp::ccTouchEnded(Touch* touch, Event* event) {
    // Read before ccTouchCancelled, which sets finger_ back to -1; afterwards the comparison would
    // fail and no tap would ever buy.
    const bool pressed = touch->getID() == finger_;
    ccTouchCancelled(touch, event);
    if (pressed && offer_.getItem() && isTapOn(tableNode_, touch) && touch->hasSeen(offer_.getCard())) buy();
}

// A sale begins and ends while the player looks, but not under his finger.
void PLNotEnoughCurrencyPopUp::renewOffer() {
    if (finger_ < 0) offer_.renderInAppOffersView();
}

void PLNotEnoughCurrencyPopUp::buy() {
    // No purchase if the card cannot stand by what it shows. The finger is already released here,
    // so the next renewOffer can draw the card anew.
    if (!offer_.keepsItsWord()) return;
    // Opened before buyItem, so that an answer given within that call finds a wait to end.
    waitForOutside(true);
    PLInAppOverlay::sharedInstance(true)->buyItem(offer_.getProductId(), this, false);
}

// Locks the buttons alone. The card is no part of the menu; for it ccTouchBegan looks at
// canBeRemoved_.
void PLNotEnoughCurrencyPopUp::showWaiting(bool waits) { menu_->setEnabled(!waits); }

void PLNotEnoughCurrencyPopUp::inAppFailedForIdentifier() { waitForOutside(false); }

void PLNotEnoughCurrencyPopUp::inAppSuccessForIdentifier() {
    waitForOutside(false);
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
    // Last, because closing may release this popup.
    popUps()->closePopUp(this);
}

void PLNotEnoughCurrencyPopUp::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }

// The buttons

void PLNotEnoughCurrencyPopUp::buyMoreButtonPressed() {
    tapSound();
    if (isVisiting()) return farm()->addMessageLabel(text("CURRENCY_PURCHASE_MESSAGE"));
    // currency_ is still read after closePopUp, so this popup has to outlive its closing.
    const Ref<PLNotEnoughCurrencyPopUp> alive(this);
    popUps()->closePopUp(this);
    popUps()->open(PLInAppPopUp::getInstance(currency_), kPopUpStoreAfterShortage);
}

void PLNotEnoughCurrencyPopUp::removePopUp() {
    // Signs off from the overlay while the popup surely exists; removeFromParent may be its end.
    PLInAppOverlay::sharedInstance(true)->removeDelegate(this);
    removeFromParent();
}

bool PLNotEnoughCurrencyPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The card is asked first, and a name it accepts does not reach the list below. The two sets
    // of names must therefore not overlap.
    return offer_.assignMember(this, target, name, node, 1) || bindMembers(this, target, name, node, {
        {"arrowIcon", arrow_}, {"menuButtons_", menu_}, {"okButton_", okButton_}, {"descLabel", description_},
        {"buyMoreButton_", buyMoreButton_}, {"missingCard", missingCard_}, {"missingIcon", missingIcon_}, {"missingLabel", missingText_},
        {"titleLabel", title_}, {"buttonLabel", buttonText_}, {"messageLabel", message_}, {"backgroundImage", background_},
        {"tableNode", tableNode_}});
}

MenuHandler PLNotEnoughCurrencyPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"okButtonPressed:", BIND(this, closeByButton)}, {"crossButtonPressed:", BIND(this, closeByButton)},
            {"buyMoreButtonPressed:", BIND(this, buyMoreButtonPressed)}});
}
