/*
 * Runs the wheel from filling its slots to handing over the prize. startAction opens a purchase
 * when buyMode_ is set, and otherwise picks a stop and turns the disc; wheelStopped finds the slot
 * under the pointer, creditEntry books prize and spin, and collect plays the flight once the
 * player taps. purchase_, spinning_ and rewardWaits_ keep these phases apart, and buy refuses to
 * start while one of them is on. enableStart and disableStart switch the buttons between phases;
 * showDoubleBonus has to follow enableStart, which shows the bonus button even to an owner.
 */
#include "PLDailyLoginSpin.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAlertLayer.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomItemPopUp.h"
#include "PLDailyLoginManager.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLRacoon.h"
#include "PLRewardEntry.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGProduct.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Random.h"
#include "engine/Scheduler.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"
#include "engine/Touch.h"

#include <algorithm>
#include <cmath>
#include <utility>

LAYOUT_CLASS(PLDailyLoginSpin);

namespace {

constexpr int GOODS = 7, TOOLS = 8, EACH = 5, GEM_AMOUNT = 5, COIN_AMOUNTS[] = {250, 500, 650};
// Angles the disc is turned to. Added to the rotation of the slot that wins, each has to leave
// UNDER_POINTER after full turns: 1085 + 350 = 1435, and less three turns that is 355.
constexpr int STOPS[] = {1085, 1425, 1765, 2465, 1000, 1325, 2025, 1645, 1255, 2285, 1185, 1525, 1865, 2205};
constexpr float UNDER_POINTER = 355;
constexpr int COUNT_TEXT = 0, ENTRY_TEXT = 2;         // labels of a slot, by tag

PLDailyLoginManager* spins() { return game()->getDailyLoginManager(); }
void logScreen(const char* name) { PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName(name); }
std::string entryOf(const std::string& key, int count) { return key + "_" + std::to_string(count); }

void pulse(Node* node, float up, float down) {
    node->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.5f, up), Act::scaleTo(0.5f, down)})));
}

}

PLDailyLoginSpin* PLDailyLoginSpin::create() { return createObject<PLDailyLoginSpin>(); }
// The manager may not have noticed a new day yet, so buyMode_ can start out true although a spin
// is free; noticeWhatCame puts that right.
PLDailyLoginSpin::PLDailyLoginSpin() : buyMode_(spins()->needsPurchase()) {}

PLDailyLoginSpin::~PLDailyLoginSpin() {
    // A running purchase or an offer still on screen would otherwise report to a wheel that is
    // gone.
    if (purchase_ != Purchase::None) PLInAppOverlay::sharedInstance(true)->removeDelegate(this);
    if (offer_) offer_->setDelegate(nullptr);
}

bool PLDailyLoginSpin::isOpen() {
    const PLControlLayer* hud = PLControlLayer::sharedControlLayer(false);
    return hud && std::ranges::any_of(hud->getChildren(), [](const auto& popUp) { return dynamic_cast<PLDailyLoginSpin*>(popUp.get()); });
}

PLDailyLoginSpin* PLDailyLoginSpin::getInstance(PLRacoon* raccoon) {
    auto* wheel = LayoutReader().read<PLDailyLoginSpin>("PLDailyLoginSpin.ccbi");
    if (!wheel) return nullptr;
    wheel->setZOrder(4);
    // Works on the nodes which the layout has just bound, so it can't move into the constructor.
    wheel->fillWheel();
    wheel->raccoon_ = raccoon;
    PLUtil::keepRound(wheel->wheel_);
    wheel->setUp(wheel->background_, {wheel->closeMenu_, wheel->doubleMenu_, wheel->startMenu_});
    return wheel;
}

void PLDailyLoginSpin::onEnter() {
    PLBasePopUp::onEnter();
    logScreen(buyMode_ ? "DailyLoginSpinBuy" : "DailyLoginSpinFree");
    showDoubleBonus(true);
    schedule(BIND(this, noticeWhatCame), 1);
    // What the raccoon says is done, and the wheel would cover half of it.
    if (Node* bubble = farm()->getMainLayer()->getChildByTag(kTagMapDailyBubble)) bubble->setVisible(false);
}

// Filling the wheel

void PLDailyLoginSpin::fillWheel() {
    canBeRemoved_ = false;
    pulse(icon_, 1, 1.2f);
    const Ref<WTArray> unlocked = Ref<WTArray>::adopt(PLUtil::getUnlockedGoodsTillLevelR(playerLevel(), "12346"));
    const Ref<WTMap> goods = makeRef<WTMap>(), tools = makeRef<WTMap>();
    // Equal weights favour none of the goods; the tools below get the same.
    for (std::size_t i = 0; i < unlocked->count(); ++i) goods->setDouble(unlocked->getValueAtIndex<VGProduct>(i)->getKey(), 1);
    for (int tool = 1; tool <= TOOLS; ++tool) tools->setDouble("3_5_" + std::to_string(tool), 1);

    std::vector<std::string> entries;
    draw(entries, goods, GOODS);
    draw(entries, tools, TOOLS);
    // 0 and 2 are the first and last index of COIN_AMOUNTS, so they change along with that list.
    entries.push_back(entryOf(COINS_KEY, COIN_AMOUNTS[PLUtil::getRandomNumberInRange(0, 2, 123)]));
    entries.push_back(entryOf(GEMS_KEY, GEM_AMOUNT));
    const int last = static_cast<int>(entries.size()) - 1;
    // Shuffles in place: entry i changes places with one between itself and the end. With 17
    // entries last is 16, and at i = 16 the range has shrunk to 0, so the entry stays where it is.
    for (int i = 0; i <= last; ++i)
        std::swap(
            entries[static_cast<std::size_t>(i)], entries[static_cast<std::size_t>(i + PLUtil::getRandomNumberInRange(0, last - i, 123))]);
    fillSlots(entries);
    enableStart();
    showStorePrice(priceText_, spins()->getDailyLoginPkgPrice());
    close_->setVisible(true);
}

// Without putting back.
void PLDailyLoginSpin::draw(std::vector<std::string>& entries, WTMap* weights, int count) {
    // The drawn key leaves the map, so no prize comes up twice and the caller's map is used up.
    // With three goods unlocked the loop ends after three entries instead of seven, and the wheel
    // gets fewer prizes.
    for (; count > 0 && weights->count() > 0; --count) {
        const std::string key = PLUtil::getByProbability(weights);
        entries.push_back(entryOf(key, EACH));
        weights->deleteValueForKey(key);
    }
}

// Deals the entries to the slots in order. Slots left over, or lacking one of their two labels,
// are hidden, and entries left over are dropped. The entry label keeps the raw text, such as
// "3_5_1_5" for five of "3_5_1", because wheelStopped reads the prize back from it.
void PLDailyLoginSpin::fillSlots(const std::vector<std::string>& entries) {
    std::size_t next = 0;
    for (const Ref<Node>& child : slots_->getChildren()) {
        auto* slot = dynamic_cast<Sprite*>(child.get());
        if (!slot) continue;
        auto* entry = slot->getChildByTag<Label>(ENTRY_TEXT);
        auto* count = slot->getChildByTag<Label>(COUNT_TEXT);
        slot->setVisible(next < entries.size() && entry && count);
        if (!slot->isVisible()) continue;
        entry->setString(entries[next]);
        const PLRewardEntry reward = PLRewardEntry::parse(entries[next++]);
        slot->setPicture("SO_LB-Frame.png");
        slot->setPicture(PLUtil::getLargePicture(reward.key));
        count->setString("x" + std::to_string(reward.count));
        // Added to the current size, so filling the same slots again would make the text grow
        // further.
        if (reward.count <= 5) count->setFontSize(count->getFontSize() + 5);
    }
}

// The buttons

void PLDailyLoginSpin::enableStart() {
    // Without this a second call would lay another endless pulse over the first.
    startNode_->stopAllActions();
    startNode_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.5f, 1.1f, 1.11f), Act::scaleTo(0.5f, 1)})));
    startText_->setString(text("DAILY_LOGIN_BONUS_SPIN"));
    priceText_->setString(text("DAILY_LOGIN_BONUS_BUY"));
    doubleText_->setString(text("TEXT_CUSTOM_ITEM_TITLE_DOUBLE_OFFER"));
    canBeRemoved_ = true;
    start_->setEnabled(true);
    for (Menu* menu : {closeMenu_.get(), doubleMenu_.get()}) menu->setEnabled(true), menu->setVisible(true);
    for (Node* node : std::initializer_list<Node*>{start_, startText_}) node->setVisible(true);
    // The cross goes with buying: while a spin is open it is hidden. Callers that want it shown
    // all the same, such as showEmptyStop, do so after this call.
    for (Node* node : std::initializer_list<Node*>{close_, priceText_}) node->setVisible(buyMode_);
}

// What the player has is not sold to him: the free spin of a day that began, here or while the game was away, and what the store
// reported after the wheel had given up waiting.
void PLDailyLoginSpin::noticeWhatCame() {
    // While a purchase runs, its own callbacks change the mode and the buttons.
    if (purchase_ != Purchase::None) return;
    if (player()->getShowDoubleBonus()) {
        showDoubleBonus(false);
        popUps()->closePopUp(std::exchange(offer_, nullptr));
    }
    if (!buyMode_) return;
    // Has to come before the question below, since this is what clears a used-up free spin once
    // the date has changed.
    spins()->noticeNewDay();
    if (spins()->needsPurchase()) return;
    buyMode_ = false;
    priceText_->setVisible(false);
}

void PLDailyLoginSpin::disableStart() {
    // The popup has to stay while the wheel turns, a prize waits or the store is busy; enableStart
    // lifts this.
    canBeRemoved_ = false;
    start_->setEnabled(false);
    closeMenu_->setEnabled(false);
    doubleMenu_->setEnabled(false);
    for (Node* node : std::initializer_list<Node*>{closeMenu_, start_, startText_, priceText_}) node->setVisible(false);
    startNode_->stopAllActions();
    startNode_->setScale(1);
}

void PLDailyLoginSpin::showDoubleBonus(bool show) {
    // An owner doesn't get the button, whatever the caller asks for.
    show = show && !game()->getUser()->getShowDoubleBonus();
    doubleMenu_->setEnabled(show);
    for (Node* node : std::initializer_list<Node*>{doubleMenu_, doubleText_, double_}) node->setVisible(show);
}

void PLDailyLoginSpin::closePopUpClicked() {
    logScreen("Main Gameplay");
    closeByCross();
}

void PLDailyLoginSpin::removePopUp() {
    // removeFromParent may drop the last reference while this method still has work to do.
    const Ref<PLDailyLoginSpin> alive(this);
    farm()->getMainLayer()->removeChildByTag(kTagMapDailyBubble);
    if (raccoon_) raccoon_->closeDailyLoginCB();
    // Who came back to the game meanwhile finds a new one there.
    if (auto* raccoon = farm()->getMainLayer()->getChildByTag<PLRacoon>(kTagMapDailyBonus)) raccoon->closeDailyLoginCB();
    removeFromParent();
    farm()->checkToAddDailyLoginRaccon();             // a spin that is free, or was kept, waits with him
}

// Spinning

void PLDailyLoginSpin::startAction() {
    // The mode may be up to a second old, and a player whose free spin has just come must not be
    // sent to the store.
    noticeWhatCame();
    stopAllActions();
    tapSound();
    if (buyMode_) {
        logScreen("Event DailyLoginSpin Buy");
        buy(Purchase::Spin, spins()->getDailyLoginBundleID());
        return;
    }
    disableStart();
    kept_->setVisible(false);
    showDoubleBonus(false);
    logScreen("Event DailyLoginSpin Spinning");
    // The result is settled here, before the disc moves; the animation just leads to it.
    stopAngle_ = STOPS[static_cast<std::size_t>(Random::next48()) % std::size(STOPS)];
    const float duration = stopAngle_ > 1500 && stopAngle_ < 1700 ? 4 : 3;
    disc_->runAction(Act::sequence(
        {Act::easeOut(Act::rotateTo(duration, static_cast<float>(stopAngle_)), duration), Act::call(BIND(this, wheelStopped))}));
    sounds()->playSpinnerStartSound();
    spinning_ = true;
    pointer_->runAction(Act::repeatForever(Act::sequence({Act::rotateTo(0.2f, -30), Act::rotateTo(0.2f, 0)})));
}

// A stop at a slot without a prize uses up nothing.
void PLDailyLoginSpin::wheelStopped() {
    // The swinging repeats forever and would go on after the disc has stopped.
    pointer_->stopAllActions();
    pointer_->setRotation(0);
    spinning_ = false;
    sounds()->stopSpinnerStartSound();
    sounds()->playSpinnerStopSound();
    sounds()->playStorageUpgradeEffect();
    const Label* won = nullptr;
    for (const Ref<Node>& slot : slots_->getChildren()) {
        // The first visible slot that fits wins. The comparison is exact, which works as long as
        // stops and slot rotations are whole degrees; a slot turned by 349.5 would miss its stop.
        if (won || std::fmod(slot->getRotation() + static_cast<float>(stopAngle_), 360.0f) != UNDER_POINTER || !slot->isVisible()) continue;
        won = slot->getChildByTag<Label>(ENTRY_TEXT);
    }
    if (won && !won->getString().empty()) creditEntry(won->getString());
    else showEmptyStop();
    // creditEntry has set rewardWaits_ by now, so the bonus button stays away until the prize is
    // taken and comes back at once after an empty stop.
    showDoubleBonus(!rewardWaits_);
}

void PLDailyLoginSpin::showEmptyStop() {
    enableStart();
    close_->setVisible(true);
    keptText_->setString(text("DAILY_LOGIN_BONUS_KEPT"));
    kept_->setVisible(true);
}

void PLDailyLoginSpin::creditEntry(const std::string& entry) {
    const PLRewardEntry reward = PLRewardEntry::parse(entry);
    rewardKey_ = reward.key;
    rewardCount_ = reward.count;
    {
        // One pause spans both the prize and the spin it costs, and ends with this block, before
        // the prize is shown.
        const PLSavePause pause = PLSavePause::begin("the wheel's prize is being credited");
        if (rewardKey_ == GEMS_KEY || rewardKey_ == COINS_KEY)
            farm()->updateAndLogCurrency(rewardCount_, kOperationAdd, rewardKey_ == GEMS_KEY ? kPremiumGems : kPremiumCoins, "DAILYLOGIN");
        else PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(rewardKey_, rewardCount_);
        spins()->spinUsed();
    }
    showReward();
}

void PLDailyLoginSpin::showReward() {
    rewardWaits_ = true;
    icon_->setPicture(PLUtil::getInfoPicture(rewardKey_));
    icon_->setVisible(true);
    takeText_->setString(text("DAILY_LOGIN_BONUS_TAKE"));
    takeText_->setVisible(true);
    Director::shared()->scheduler()->schedule(BIND(this, playConfettiEffect), 0.35f, 5, 0.15f);
}

// Taking the prize, which is the player's already: it only flies

bool PLDailyLoginSpin::ccTouchBegan(Touch*, Event*) {
    if (taken_.isOn()) taken_.begin();                // he taps on
    return true;
}

void PLDailyLoginSpin::ccTouchEnded(Touch* touch, Event*) {
    // Both boxes are tested in the space of startNode_, so the touch is converted into it first.
    const Point at = startNode_->convertToNodeSpace(touch->getLocation());
    // Some tap the words that ask for it.
    if (!rewardWaits_ || !(icon_->getBoundingBox().contains(at) || takeText_->getBoundingBox().contains(at))) return;
    Director::shared()->taps()->pressed(touch, this);
    collect(touch->getLocation());
}

void PLDailyLoginSpin::collect(Point touch) {
    // Cleared first, so that a further tap can't let the same prize fly again.
    rewardWaits_ = false;
    taken_.begin();
    sounds()->playTruckCollectEffect();
    const Point start = farm()->getMainLayer()->convertToNodeSpace(touch);
    const bool gems = rewardKey_ == GEMS_KEY;
    if (gems || rewardKey_ == COINS_KEY)
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            start, rewardCount_, gems ? kBezierGems : kBezierCoins, gems ? "gem_icon.png" : "coin_icon.png", 0.2f);
    else PLCentralStorageWrapper::sharedStorageWrapper(true)->playAnimation(rewardKey_, rewardCount_, start, true, 0.2f, false);
    // spinUsed has booked the spin since the mode was last set. After the last open spin this
    // turns true, and the button offers to sell the next one.
    buyMode_ = spins()->needsPurchase();
    icon_->setVisible(false);
    takeText_->setVisible(false);
    enableStart();
    showDoubleBonus(true);
    if (!buyMode_) return;
    start_->setEnabled(false);                        // the next spin has come to lie where the prize lay
    // Asks every tenth of a second whether the tapping is over. ccTouchBegan starts taken_ afresh
    // at each touch while it is on, so eager tapping on the prize doesn't buy a spin by accident.
    schedule(BIND(this, sellNextSpin), 0.1f);
}

void PLDailyLoginSpin::sellNextSpin() {
    if (taken_.isOn()) return;
    unschedule("sellNextSpin");
    // Something else may have begun in the meantime, such as a purchase of the double bonus; the
    // button then waits for that to end.
    if (purchase_ == Purchase::None && !spinning_ && !rewardWaits_) start_->setEnabled(true);
}

// Buying

bool PLDailyLoginSpin::buy(Purchase purchase, const std::string& product) {
    // One thing at a time: a second purchase would overwrite purchase_, and the answer to the
    // first would be credited as the wrong product.
    if (purchase_ != Purchase::None || spinning_ || rewardWaits_) return false;
    const Ref<PLDailyLoginSpin> alive(this);          // the store may answer at once
    // These are set before buyItem, because the callbacks do nothing while purchase_ is None and
    // credit nothing while credited_ is set.
    purchase_ = purchase;
    credited_ = false;
    buyModeBefore_ = buyMode_;
    disableStart();
    waitForOutside(true);
    PLInAppOverlay::sharedInstance(true)->buyItem(product, this, false);
    return true;
}

void PLDailyLoginSpin::doubleBonusClicked() {
    if (purchase_ != Purchase::None) return;
    offer_ = PLCustomItemPopUp::getInstance(kCustomItemDoubleBonus, this, "");
    game()->getPopUpManager()->open(offer_, kPopUpNoTag);
}

void PLDailyLoginSpin::btnBuyOfferPressed() {
    logScreen("InAppDoubleBonus");
    tapSound();
    // A bonus paid for earlier may have been credited after the wheel stopped waiting. Looking
    // again here keeps it from being sold twice.
    noticeWhatCame();
    if (player()->getShowDoubleBonus()) return;
    buy(Purchase::DoubleBonus, spins()->getDoubleOfferBundleId());
}

void PLDailyLoginSpin::inAppFailedForIdentifier() {
    // Taking the purchase out first makes a second report of failure harmless, and lets
    // showWaiting return at once if it is called while the waiting ends.
    if (std::exchange(purchase_, Purchase::None) == Purchase::None) return;
    waitForOutside(false);
    // inAppPurchaseSuccessForIdentifier may already have cleared buyMode_; a purchase that fails
    // after that has to be offered again.
    buyMode_ = buyModeBefore_;
    enableStart();
    close_->setVisible(true);
    showDoubleBonus(true);
}

// The store has not answered for too long. What was paid is credited without the wheel, which notices it.
void PLDailyLoginSpin::showWaiting(bool waits) {
    if (waits || purchase_ == Purchase::None) return;
    // Leaves the store before the purchase is given up, so that a late answer doesn't reach a
    // wheel that has moved on.
    PLInAppOverlay::sharedInstance(true)->removeDelegate(this);
    inAppFailedForIdentifier();
}

void PLDailyLoginSpin::inAppPurchaseSuccessForIdentifier() { buyMode_ = false; }

void PLDailyLoginSpin::inAppSuccessForIdentifierBeforeForcePost() {
    // credited_ lets one purchase through once: the first call finds false and credits, and a
    // repeated one finds true and returns.
    if (purchase_ == Purchase::None || std::exchange(credited_, true)) return;
    if (purchase_ == Purchase::Spin) spins()->addPaidSpin();
    else spins()->addDoubleBonus();
}

void PLDailyLoginSpin::inAppSuccessForIdentifier() {
    // The last line still needs the wheel, even if the popups handled in between let go of it.
    const Ref<PLDailyLoginSpin> alive(this);
    purchaseDone();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}

void PLDailyLoginSpin::purchaseDone() {
    const Purchase done = std::exchange(purchase_, Purchase::None);
    if (done == Purchase::None) return;
    waitForOutside(false);
    // Right for both products: a bought spin is open now, and addDoubleBonus adds a paid one if
    // today's free spin was gone.
    buyMode_ = false;
    enableStart();
    showDoubleBonus(true);
    if (done != Purchase::DoubleBonus) return;
    PLPopUpManager* popUps = game()->getPopUpManager();
    // offer_ is emptied before the popup closes, so the wheel doesn't keep hold of a closed offer.
    if (const Ref<PLCustomItemPopUp> offer = std::exchange(offer_, nullptr)) popUps->closePopUp(offer);
    popUps->addAndShowPopUp(PLAlertLayer::getInstance(text("CONGRATULATION_TEXT"), text("TEXT_DAILY_SPIN_DOUBLE_DETAILS"), nullptr));
}

bool PLDailyLoginSpin::assignMember(Object* target, const char* name, Node* node) {
    // The names on the left are those in the layout file. They stay as they are when a member is
    // renamed here.
    return bindMembers(this, target, name, node,
        {{"colorBg_", disc_}, {"arrowSp_", pointer_}, {"itemsNode_", slots_}, {"itemIcon_", icon_}, {"startNode_", startNode_},
            {"startMenu_", startMenu_}, {"startBtn_", start_}, {"startLabel_", startText_}, {"priceLbl_", priceText_},
            {"takeLabel_", takeText_}, {"keptBubble_", kept_}, {"keptLabel_", keptText_}, {"buttonsMenu", closeMenu_},
            {"closeBtn_", close_}, {"buttonsMenu2", doubleMenu_}, {"btnDoubleBonus_", double_}, {"lblDoubleBonus_", doubleText_},
            {"backgroundSp_", background_}, {"wheel_", wheel_}});
}

MenuHandler PLDailyLoginSpin::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"startAction:", deliberate(BIND(this, startAction))}, {"closePopUpClicked:", BIND(this, closePopUpClicked)},
            {"doubleBonusClicked:", BIND(this, doubleBonusClicked)}});
}
