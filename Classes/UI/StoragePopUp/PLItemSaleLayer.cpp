/*
 * Lets the player choose how many of a good to sell, and exchanges them for coins. getInstance()
 * binds the layout and renderUI() proposes a count, which the two menu buttons change once per
 * press and repeatedly while held. The sell button is no menu item: the layer's own touch methods
 * test it through press(). A sale runs from confirmSalePressed(), past a possible question about
 * the last crop, to proceedToSaleAction(). delegate_ doubles as the sign that the bubble is still
 * open, and is cleared as the opener is told.
 */
#include "PLItemSaleLayer.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLBezierEffectControlLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomClassLoader.h"
#include "PLMainController.h"
#include "PLPlayerLog.h"
#include "PLResourceChecker.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLItemSaleLayer);

namespace {

// Before the storage's list, which would scroll below it.
constexpr int BEFORE_LIST = PLBasePopUp::PRIORITY - 4;
constexpr Size SOLD_PICTURE{110, 100};

}

PLItemSaleLayer* PLItemSaleLayer::create() { return createObject<PLItemSaleLayer>(); }
PLItemSaleLayer::PLItemSaleLayer() = default;
PLItemSaleLayer::~PLItemSaleLayer() {
    // The menu has this layer as its touch delegate and must not call it after it is gone, should
    // anything else still hold the menu.
    if (menu_) menu_->setTouchDelegate(nullptr);
}

PLItemSaleLayer* PLItemSaleLayer::getInstance(PLItemSaleDelegate* delegate, const std::string& key) {
    auto* layer = LayoutReader().read<PLItemSaleLayer>("PLItemSaleLayer.ccbi");
    if (!layer) return nullptr;
    layer->key_ = key;
    layer->delegate_ = delegate;
    layer->setUp(nullptr, {layer->menu_}, BEFORE_LIST);
    layer->menu_->setTouchDelegate(layer);
    layer->menu_->setShouldAnimate(false);
    layer->renderUI();
    return layer;
}

void PLItemSaleLayer::renderUI() {
    sellLabel_->setString(text("TEXT_SELL"));
    const auto* good = dynamic_cast<const PLVGStorageOperationProduct*>(VGObject::getObjectForKey(key_));
    // For a key that is no storage product only the button's text is set, and the count and price
    // keep their defaults.
    if (!good) return;
    held_ = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key_));
    heldLabel_->setString(std::to_string(held_));
    // Proposes half of the stock, rounded down, but at least one: 7 held gives 3, and 1 gives 1.
    count_ = std::max(1, held_ / 2);
    storageType_ = good->getStorageType();
    unitPrice_ = good->getDefaultSellPrice();
    title_->setString(good->getName());
    PLUtil::adjustLabelFontSize(title_, 12, 26);
    PLUtil::setPictureWithin(picture_, PLUtil::getThumnailImagePath(key_), SOLD_PICTURE);
    updateCountButtons();
}

// How many

void PLItemSaleLayer::changeCount(int by) {
    // With nothing held the upper bound is raised to 1, because std::clamp needs bounds in the
    // right order.
    count_ = std::clamp(count_ + by, 1, std::max(1, held_));
    updateCountButtons();
}

void PLItemSaleLayer::updateCountButtons() {
    increase_->setEnabled(count_ < held_);
    decrease_->setEnabled(count_ > 1);
    quantity_->setString("x" + std::to_string(count_));
    price_->setString(PLUtil::getAmountText(count_ * unitPrice_));
}

void PLItemSaleLayer::menuTouchBegan(Touch*, Event*, MenuItem* item) {
    // Remembers whether a finger holds a button that can count. A disabled button starts nothing.
    pressing_ = item && item->isEnabled() && (item == increase_ || item == decrease_);
    if (!pressing_) return;
    if (item == increase_) {
        increaseItemCountPressed();
        // The first step is taken at touch down, and this adds the further ones while the finger
        // stays.
        BubbleAnimatedMenu::repeatWhileHeld(this, BIND(this, longPressedIncreaseItemCountButton));
    } else {
        decreaseItemCountPressed();
        BubbleAnimatedMenu::repeatWhileHeld(this, BIND(this, longPressedDecreaseItemCountButton));
    }
    tapSound();
}

void PLItemSaleLayer::repeatCount(int by) {
    const int before = count_;
    if (pressing_) changeCount(by);
    // A step that changes nothing ends the repeating, whether the finger has slid off or a limit
    // is reached. With 5 held and 4 chosen, one repeat gives 5 and the next one stops.
    if (count_ == before) unscheduleCountSelectors();
}

void PLItemSaleLayer::menuTouchMoved(Touch*, Event*, MenuItem* item) {
    // Only clears the flag; the next repeat then finds no change and stops itself. Sliding back on
    // does not resume, since only menuTouchBegan() sets the flag.
    if (!item) pressing_ = false;
}

void PLItemSaleLayer::menuTouchEnded(Touch*, Event*, MenuItem*) {
    pressing_ = false;
    unscheduleCountSelectors();
}

// The names are those of the methods given to repeatWhileHeld(). If a method is renamed the text
// here has to follow, or the repeating would not be stopped.
void PLItemSaleLayer::unscheduleCountSelectors() {
    unschedule("longPressedIncreaseItemCountButton");
    unschedule("longPressedDecreaseItemCountButton");
}

// Selling

static bool isOn(const Node* part, Point world) { return part->getBoundingBox().contains(part->getParent()->convertToNodeSpace(world)); }

bool PLItemSaleLayer::isOnBubble(const Touch* touch) const { return isOn(bubble_, touch->getLocation()); }

bool PLItemSaleLayer::press(const Touch* touch) {
    constexpr float PRESSED = 0.9f;
    // Back to full size before the test, because the bounding box shrinks with the scale.
    // Otherwise a finger near the edge would be on the button at one move and off it at the next.
    sell_->setScale(1);
    const bool sells = touch && touch->isTap() && touch->hasSeen(sell_) && isOn(sell_, touch->getLocation());
    if (sells) sell_->setScale(PRESSED);
    return sells;
}

bool PLItemSaleLayer::ccTouchBegan(Touch* touch, Event* event) {
    // A touch outside the bubble is refused here, and so left to the popup below.
    if (!isOnBubble(touch) || !PLLayer::ccTouchBegan(touch, event)) return false;
    press(touch);
    return true;
}

void PLItemSaleLayer::ccTouchMoved(Touch* touch, Event*) { press(touch); }
void PLItemSaleLayer::ccTouchCancelled(Touch*, Event*) { press(nullptr); }

void PLItemSaleLayer::ccTouchEnded(Touch* touch, Event*) {
    const Ref<PLItemSaleLayer> alive(this);
    // The answer is taken before the button is released in the next line, as press(nullptr) always
    // gives false.
    const bool sells = press(touch);
    press(nullptr);
    if (!isOnBubble(touch)) {
        // Reached when a finger came down on the bubble and was lifted outside it. The pointer is
        // cleared before the call, so the opener is told once even if its answer leads back here.
        if (PLItemSaleDelegate* opener = std::exchange(delegate_, nullptr)) opener->onHideAlert();
        return;
    }
    const PLMainController* controller = PLMainController::getMainController();
    if (!sells) return;
    // The stars fly in the coordinates of the map, so the touch is converted; without a main layer
    // they start at the origin.
    confirmSalePressed(
        controller && controller->getMainLayer() ? controller->getMainLayer()->convertToNodeSpace(touch->getLocation()) : Point{});
}

// A question about the last crop may outlive the storage popup: its answer sells nothing then.
void PLItemSaleLayer::onExit() {
    delegate_ = nullptr;
    press(nullptr);
    PLLayer::onExit();
}

void PLItemSaleLayer::confirmSalePressed(Point point) {
    salePoint_ = point;
    // Only crops from the silo can raise the question, and only if the stock still covers the
    // count. A smaller stock goes straight on, to be refused by consumeItemForKey().
    if (storageType_ == kStorageSilo && PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key_) >= count_) {
        farm()->setWindowShown(true);                 // the last crop asks first
        // On false the sale rests here, and resourceNeededCallback() goes on with it if the player
        // agrees.
        if (!PLResourceChecker(this).checkResourcesAvailablity(key_, count_, text("MESSAGE_SELL_LAST_CROP"))) return;
    }
    proceedToSaleAction();
}

void PLItemSaleLayer::resourceNeededCallback(bool confirmed, int) {
    if (confirmed) proceedToSaleAction();
}

void PLItemSaleLayer::proceedToSaleAction() {
    const Ref<PLItemSaleLayer> alive(this);
    if (!delegate_ || !PLToolClaim::checkFree(key_, count_)) return;   // sold or closed already, or at work
    const int total = count_ * unitPrice_;
    {
        // Covers taking the goods and paying for them, so that no save falls between the two. The
        // block ends it before the stars fly and the opener is told.
        const PLSavePause pause = PLSavePause::begin("goods are being sold");
        // Goods are taken before coins are paid, so a refusal costs and earns nothing. The bubble
        // then shows the new stock with a new proposal, and stays open unless nothing is left.
        if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(key_, count_, {})) {
            renderUI();
            if (held_ == 0) std::exchange(delegate_, nullptr)->onSellButtonPressed();      // a tool that was used up meanwhile
            return;
        }
        player()->updateCoins(kOperationAdd, total);
        PLPlayerLog::currency(total, kOperationAdd, kPremiumCoins, "GOODSSOLD");
    }
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(salePoint_, total, kBezierCoins, "coin_icon.png", 0.7f);
    // delegate_ was checked at the top and is not null here. Clearing it makes a second
    // confirmation stop at that check.
    std::exchange(delegate_, nullptr)->onSellButtonPressed();
}

bool PLItemSaleLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"bgNode", bubble_}, {"btnSell", sell_}, {"lblTitle", title_}, {"lblPrice", price_}, {"spProduct", picture_},
        {"spCurrency", currency_}, {"lblBtnSell", sellLabel_}, {"spArrowLeft", arrowLeft_}, {"spArrowRight", arrowRight_},
        {"lblQuantity", quantity_}, {"lblHeld", heldLabel_}, {"btnDecreaseCount", decrease_}, {"btnIncreaseCount", increase_},
        {"adjustCountPriceMenu", menu_}});
}
