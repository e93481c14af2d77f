// The queue of a maker in the action window, its further places and the boost.
#include "PLAttributeWindow.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMaker.h"
#include "PLMakerOperationModel.h"
#include "PLOutputSprite.h"
#include "PLPopUpManager.h"
#include "PLPurchaseOnAgreement.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUIMaker.h"
#include "PLUseLastCrop.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGMakerProduct.h"
#include "PLVGSlotsInfo.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <array>

namespace {

constexpr float BOOST_TICK = 0.5f, PLACE_STEP = 90, BESIDE_PRICE = 35;
constexpr int IN_A_ROW = 3;
// ONLY is for the buy button when no queue is drawn; with a queue the button follows the last
// place.
constexpr Point AT_WORK{431, 215}, FURTHER{540, 230}, ONLY{450, 230};
constexpr Point BOOST_AT_REST{348.4f, 23.4f}, BOOST_AT_WORK{758.4f, 23.4f};

}

// The cast gives null for any other object. Methods that use the result unchecked rely on being
// reached only while a maker's window is shown.
PLUIMaker* PLAttributeWindow::getMaker() const { return dynamic_cast<PLUIMaker*>(object_.get()); }

// The queue

void PLAttributeWindow::removeOutputPanel() {
    // The places are children of the window, so clearing the vector alone would leave them on the
    // screen. The empty vector also counts in isEmpty.
    for (const Ref<PLOutputSprite>& place : outputSlots_) place->removeFromParent();
    outputSlots_.clear();
    for (const Ref<Label>& label : {outputWaitingLabel1_, outputWaitingLabel2_, outputWaitingLabel3_}) label->setVisible(false);
}

// What is made now stands large at the left, the rest of the queue in rows beside it.
void PLAttributeWindow::renderOutputPanel(int slots, bool showBuySlot) {
    removeOutputPanel();
    // A maker with a single place shows no queue at all, only the button for a second one.
    Point next = slots >= 2 ? FURTHER : ONLY;
    for (int i = 0; slots >= 2 && i < slots; ++i) {
        const Ref<PLOutputSprite> place = PLOutputSprite::getInstance();
        // Stopping here keeps null out of outputSlots_, which the other methods use without a
        // check.
        if (!place) break;
        place->setPosition(i == 0 ? AT_WORK : next);
        // The place at work leaves `next` alone. Places 1, 2 and 3 stand at x 540, 630 and 720
        // with y 230; after the third, `next` goes to 540, 320, where a new row begins. After the
        // loop it names the first free spot, which the buy button takes.
        if (i == 0) place->setScale(1.2f);
        else next = i % IN_A_ROW == 0 ? Point{FURTHER.x, next.y + PLACE_STEP} : next + Point{PLACE_STEP, 0};
        addChild(place, 1);
        outputSlots_.push_back(place);
    }
    outputPanelMenu_->setVisible(showBuySlot);
    outputSlotBuySprite_->setVisible(showBuySlot);
    if (showBuySlot) {
        outputSlotBuySprite_->setPosition(next);
        outputPanelMenu_->setPosition(next);
        renderBuySlotButton();
    }
    // Comes last because the pictures go onto the places made above.
    populateOutputSprites();
}

void PLAttributeWindow::populateOutputSprites() {
    const WTArray* queue = getMaker()->getMakerOperations();
    const std::size_t count = queue ? queue->count() : 0;
    // Place and queue entry share an index; entries beyond the drawn places are not shown, and
    // places beyond the queue get no picture.
    for (std::size_t i = 0; i < count && i < outputSlots_.size(); ++i)
        outputSlots_[i]->renderOutputItemTexture(queue->getValueAtIndex<PLMakerOperationModel>(i)->getMetaId());
    const std::array<Label*, 3> waiting{outputWaitingLabel1_, outputWaitingLabel2_, outputWaitingLabel3_};
    // The first entry is being made, so the labels belong to the second, third and fourth. With
    // three entries and four places, the first two labels show and the third stays hidden.
    for (std::size_t i = 0; i < waiting.size(); ++i) waiting[i]->setVisible(count >= i + 2 && outputSlots_.size() >= i + 2);
}

bool PLAttributeWindow::showsPlaceAt(const Touch* touch) const {
    return std::ranges::any_of(outputSlots_, [touch](const Ref<PLOutputSprite>& place) { return place->isTouchedBy(touch); });
}

bool PLAttributeWindow::touchOutputSlot(const Touch* touch) const {
    for (std::size_t i = 0; i < outputSlots_.size(); ++i) {
        if (!outputSlots_[i]->isTouchedBy(touch)) continue;
        const WTArray* queue = getMaker()->getMakerOperations();
        // An empty place still answers the touch, with a factor of 1, so the caller learns that
        // the finger was on the queue.
        const auto* operation = queue && i < queue->count() ? queue->getValueAtIndex<PLMakerOperationModel>(i) : nullptr;
        outputSlots_[i]->showOutputSlotItemInfo(operation ? operation->getBoostUpFactor() : 1);
        return true;
    }
    return false;
}

// A further place

void PLAttributeWindow::renderBuySlotButton() {
    // Indexes count from 0, so the number of places already held is the index of the next one.
    // Without an entry the button falls back to the coin and an amount of 0.
    const PLVGSlotsInfo* place = getMaker()->getSlotInfoForIndex(getMaker()->getAvailableSlots());
    outputSlotPriceIcon_->setPicture(place && place->getPriceType() == kPremiumGems ? "gem_icon_small.png" : "coin_icon_small.png");
    outputSlotBuyPriceLabel_->setString(PLUtil::getAmountText(place ? place->getPrice() : 0));
}

// Whoever empties one maker after another taps where the price of the next place may just have opened: over anything that can be meant
// there, the player is asked first.
void PLAttributeWindow::outputSlotBuyPressed() {
    PLUIMaker* maker = getMaker();
    const PLVGSlotsInfo* place = maker && maker->canAddSlot() ? maker->getSlotInfoForIndex(maker->getAvailableSlots()) : nullptr;
    if (!place || !popUps()->canAdd()) return;        // nothing says what it costs: it is not for sale
    maker->removeBorders();                           // they are no part of it; all that follows draws them anew, or does without
    if (farm()->hidesSomebody(outputSlotBuySprite_)) askForPlace(place->getPrice(), place->getPriceType());
    else buyPlace(place->getPrice());
}

void PLAttributeWindow::askForPlace(int price, int currency) {
    const Ref<PLAttributeWindow> alive(this);
    // Both callbacks hold the window, so it outlives its removal from the screen while the
    // question is open. The price is captured too, for buyPlace to compare with the one that
    // applies by then.
    const auto buyer = makeRef<PLPurchaseOnAgreement>(object_, [alive, price] { alive->buyPlace(price); }, [alive] { alive->comeBack(); });
    const std::string question = WTLocaleManager::sharedInstance()->getValueForKey(
        "ANOTHER_PLACE_QUESTION", {PLUtil::getAmountText(price), text(currency == kPremiumGems ? "GEMS" : "COINS_TEXT")});
    PLUseLastCrop* popUp = PLUseLastCrop::getQuestion(object_->getobjectModel()->getStoreKey(), buyer, question, outputSlotBuySprite_);
    popUps()->open(popUp, kPopUpUseLastCrop);
}

// For the price that the player saw: nothing is bought for another one.
void PLAttributeWindow::buyPlace(int price) {
    // The calls below can close the window; these references keep it and the maker alive until the
    // method ends.
    const Ref<PLAttributeWindow> alive(this);
    const Ref<PLUIMaker> maker = getMaker();
    const PLVGSlotsInfo* place = maker->canAddSlot() ? maker->getSlotInfoForIndex(maker->getAvailableSlots()) : nullptr;
    // Had the player agreed to 10 and the next place now cost 15, nothing would be spent and the
    // window would only be refreshed.
    if (!place || place->getPrice() != price) return comeBack();
    const auto currency = static_cast<kGPremiumItemType>(place->getPriceType());
    // Held until the method returns, so that the new place and its payment fall within the same
    // pause.
    const PLSavePause pause = PLSavePause::begin("a place in a maker is being bought");
    PLResourceChecker checker(maker);
    // A player who cannot pay loses the window here, whereas boostUpButtonPressed leaves it open.
    if (!checker.canPurchaseItemWithPrice(price, currency, true, false)) return farm()->removeAttributeWindow(true);
    // Logged before addSlot, hence the 1 added for the new place.
    PLAnalyticsManager::sharedPLAnalyticsManager()->logProductionQueueSlotAdded("MAKERADDSLOT", maker->getobjectModel()->getStoreKey(),
                                                                                maker->getAvailableSlots() + 1, currency, price);
    // The price is taken only if the maker really got its place.
    if (maker->addSlot()) checker.performPurchaseActionWithPrice(price, currency, "MAKERSLOTBUY", false);
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    // Rebuilds the panel, so the button moves on and shows the price of the following place.
    comeBack();
    outputPanelMenu_->letGo();                        // the next place is dearer
}

// The boost

bool PLAttributeWindow::isBoostedMaker() const { return getMaker() && getMaker()->isMakerBoosting(); }

void PLAttributeWindow::updateProgressBarImage() {
    // An object that is no maker counts as not boosted and gets the plain bar.
    const std::string kind = isBoostedMaker() ? "_boost.png" : ".png";
    speedUpGrowbarStart_->setPicture("growBarStart" + kind);
    speedUpGrowbarMid_->setPicture("growBarMid" + kind);
    speedUpGrowbarEnd_->setPicture("growBarEnd" + kind);
}

void PLAttributeWindow::adjustBoostUpWindowPosition() {
    // While something is made the boost moves 410 to the right, with its height unchanged; the
    // backdrop follows, 10 further left than the window and 8 higher.
    const Point place = getMaker()->isProcessing() ? BOOST_AT_WORK : BOOST_AT_REST;
    boostUpWindow_->setPosition(place);
    boostUpTransparentBg_->setPosition({getMaker()->isProcessing() ? place.x - 10 : place.x, place.y + 8});
}

void PLAttributeWindow::updateBoostUpWindow() {
    const PLMaker* maker = getMaker()->getMakerModel();
    const bool offered =
        !tutorial()->isTutorialActive() && playerLevel() >= PLGameConstants::sharedGameConstants(true)->getBoostUpLevelUpRequired();
    // Done before the return below, so the bar has the right pictures even where no boost is
    // offered.
    updateProgressBarImage();
    boostUpWindow_->setVisible(offered);
    boostUpTransparentBg_->setVisible(offered);
    if (!offered || !maker->getMetaModel()) return;
    adjustBoostUpWindowPosition();
    const bool boosting = maker->isMakerBoosting();
    boostUpLabel_->setString(text(boosting ? "KEY_BOOSTING" : "KEY_BOOST"));
    // At rest the label moves 35 to the left to make room for the price and its icon. During a
    // boost both are hidden and it stands at the button's own x.
    boostUpLabel_->setPositionX(boostUpButton_->getPositionX() - (boosting ? 0 : BESIDE_PRICE));
    boostUpPriceLabel_->setString(std::to_string(maker->getMetaModel()->getBoostUpPrice()));
    boostUpPriceLabel_->setVisible(!boosting);
    boostUpSpeedUpPriceIcon_->setVisible(!boosting);
    // The same conditions that boostUpButtonPressed checks again; keep the two in step.
    const bool sold = !boosting && !getMaker()->isProcessing();
    // Must precede setEnabled, since only the change from disabled to enabled counts as new.
    if (sold && !boostUpButton_->isEnabled()) boostUpButton_->setNew();         // it has come to where "Finish now" was
    boostUpButton_->setEnabled(sold);
    // A running boost shows what is left of it, otherwise the label tells how long a boost would
    // last.
    boostUpTimeLabel_->setString(boosting ? PLUtil::getSingleLetterColonFormattedTime(maker->getBoostUpRemainingTime())
                                          : PLUtil::getFormattedTime(maker->getBoostUpTimeRequired()));
    if (boosting) schedule(BIND(this, boostTick), BOOST_TICK);
    else unschedule("boostTick");
}

void PLAttributeWindow::boostTick() {
    const std::int64_t remaining = getMaker()->getMakerModel()->getBoostUpRemainingTime();
    // At the end the whole boost panel is drawn anew, which also stops this tick once the maker no
    // longer reports a boost. Until then only the time changes.
    if (remaining < 1) updateBoostUpWindow();
    else boostUpTimeLabel_->setString(PLUtil::getSingleLetterColonFormattedTime(remaining));
}

void PLAttributeWindow::boostUpButtonPressed() {
    const Ref<PLAttributeWindow> alive(this);
    const Ref<PLUIMaker> maker = getMaker();
    const PLVGMakerProduct* product = maker ? maker->getMakerModel()->getMetaModel() : nullptr;
    // Asked again at the press, because the button's state dates from the last update and
    // production may have begun since.
    if (!product || maker->isMakerBoosting() || maker->isProcessing()) return;
    PLResourceChecker checker(maker);
    if (!checker.canPurchaseItemWithPrice(product->getBoostUpPrice(), kPremiumGems, true, false)) return;
    const PLSavePause pause = PLSavePause::begin("a maker is being made faster");
    checker.performPurchaseActionWithPrice(product->getBoostUpPrice(), kPremiumGems, "BOOST_UP_MAKER", false);
    // The start is set before the update below, which reads it back through the maker to switch
    // the label and start the tick.
    maker->setBoostUpStartUpTime(now());
    updateBoostUpWindow();
}
