/*
 * Shows the truck's orders as pages beside the goods and reward of the selected one, and passes
 * the player's wish to ship, delete or speed up to the orders manager. Changes of view go through
 * refreshViews, which rebuilds everything from the manager's orders and picks one of three states:
 * nothing selected, an order still waited for, or a live one. page_ is the selected position and
 * selectedKey_ the key found for it, which the buttons act on. A shipment that lacks goods can
 * resume through resourceNeededCallback, provided the order and its shown reward are unchanged.
 */
#include "PLOrdersPopup.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLOrderItem.h"
#include "PLOrderItemMenuCell.h"
#include "PLOrderItemModel.h"
#include "PLOrderTruck.h"
#include "PLOrdersBoard.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "PLTutorialArrow.h"
#include "PLTutorialManager.h"
#include "PLUserMessageManager.h"
#include "PLUtil.h"
#include "WTLog.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Timeline.h"

#include <utility>
#include <vector>

LAYOUT_CLASS(PLOrdersPopup);

namespace {

constexpr float PAGE_X = 140, PAGE_Y = 455, PAGE_STEP = 154;          // the papers, in the panel
constexpr float ITEM_X = 615, ITEM_Y = 316, ITEM_WIDTH = 95, ITEM_HEIGHT = 110;
constexpr Color3 EVENT_GREEN{0, 155, 0};
constexpr float REST = 0.1f;                          // between two uses of the buttons

PLOrdersManager* orders() { return game()->getOrdersManager(); }
bool isTruckThere() { return PLOrderTruck::sharedInstance() && PLOrderTruck::sharedInstance()->getIsTruckAvailable(); }
// Null outside the reskin, so there the event prices stay hidden.
PLEventManagerDoubleCoinsEvent* payingEvent() { return isReskin() ? PLEventManagerDoubleCoinsEvent::forTruckOrders() : nullptr; }

void use(MenuItem* button, bool visible, bool enabled) {
    button->setVisible(visible);
    button->setEnabled(enabled);
}

}

PLOrdersPopup* PLOrdersPopup::create() { return createObject<PLOrdersPopup>(); }
PLOrdersPopup::PLOrdersPopup() = default;
// The manager holds a plain pointer, so it must not outlive the popup. The comparison spares a
// newer popup that has registered itself meanwhile.
PLOrdersPopup::~PLOrdersPopup() { if (orders() && orders()->getOrdersPopupRefrence() == this) orders()->setOrdersPopupRefrence(nullptr); }

PLOrdersPopup* PLOrdersPopup::sharedOrderPopup() {
    PLOrdersPopup* open = orders()->getOrdersPopupRefrence();
    return open ? open : getInstance();
}

// The order matters: pages, items and page_ must be there before populateOrdersView, and the coin
// colour is taken before an event can turn the label green. Null comes back if the layout, a page
// or an item cannot be made; nothing is registered with the manager by then.
PLOrdersPopup* PLOrdersPopup::getInstance() {
    auto* popUp = LayoutReader().read<PLOrdersPopup>("PLOrdersPopup.ccbi");
    if (!popUp || !popUp->initOrdersMenuArray() || !popUp->initOrderItemsArray()) return nullptr;
    popUp->page_ = orders()->getSelectedOrder();
    popUp->coinsColor_ = popUp->coins_->getColor();
    popUp->setLabelsText();
    PLUtil::exactFitResolution(popUp->background_);   // the lesson's arrow is placed on it
    popUp->populateOrdersView();
    orders()->setOrdersPopupRefrence(popUp);
    popUp->setUp(popUp->background_, {popUp->menu_});
    popUp->schedule(BIND(popUp, followEvent), 1);
    popUp->offerInterstitial();
    return popUp;
}

void PLOrdersPopup::setLabelsText() {
    title_->setString(text("ORDERS"));
    noOrder_->setString(text("NO_ORDER_AVAILABLE "));
    from_->setString(text("ORDER_FROM"));
    message_->setString(text("SELECT_AN_ORDER"));
    getNow_->setString(text("GET_NOW"));
    truckAway_->setString(text("TRUCK_IS_AWAY"));
    PLUtil::setVisible({newsText_}, false);
    use(news_, false, false);
}

bool PLOrdersPopup::initOrdersMenuArray() {
    for (std::size_t i = 0; i < PAGES; ++i) {
        PLOrderItemMenuCell* page = PLOrderItemMenuCell::getInstance();
        if (!page) return false;
        pages_[i] = page;
        // Three to a row, from the top left: index 4 is column 1, row 1, so x is 140 + 154 = 294
        // and y is 455 - 154 = 301.
        page->setPosition({PAGE_X + PAGE_STEP * static_cast<float>(i % 3), PAGE_Y - PAGE_STEP * static_cast<float>(i / 3)});
        page->setVisible(false);
        // The tag is the position, counted from 1 like the orders' own.
        background_->addChild(page, 0, static_cast<int>(i) + 1);
    }
    return true;
}

bool PLOrdersPopup::initOrderItemsArray() {
    for (std::size_t i = 0; i < ITEMS; ++i) {
        PLOrderItem* item = PLOrderItem::getInstance();
        if (!item) return false;
        items_[i] = item;
        // The same three columns: index 5 lands at x 615 + 2 * 95 = 805 and y 316 - 110 = 206.
        item->setPosition({ITEM_X + ITEM_WIDTH * static_cast<float>(i % 3), ITEM_Y - ITEM_HEIGHT * static_cast<float>(i / 3)});
        item->setVisible(false);
        background_->addChild(item);
    }
    return true;
}

// Positions count from 1 and the array from 0. Position 0, which means no selection, and places
// beyond the last page give null.
PLOrderItemMenuCell* PLOrdersPopup::pageAt(int position) const {
    return position >= 1 && position <= static_cast<int>(PAGES) ? pages_[static_cast<std::size_t>(position - 1)].get() : nullptr;
}

// What it shows

void PLOrdersPopup::populateOrdersView() {
    // The keys are gathered first and deleted afterwards, because deleting from the map while
    // walking through it could spoil the walk.
    std::vector<std::string> worthless;
    for (const auto& [key, entry] : *orders()->getOrdersMap()) {
        const auto* order = static_cast<const PLOrdersModel*>(entry.get());
        if (order->getCoins() < 1 || order->getXPs() < 1) worthless.push_back(key);
    }
    for (const std::string& key : worthless) {
        WTLog::log("\n LOG: PLOrdersPopup: the order at %s pays nothing and goes", key.c_str());
        orders()->getOrdersMap()->deleteValueForKey(key);
    }
    refreshViews(page_);
    analytics()->logCommonInfoForEventId("ORDERUIOPEN");
}

void PLOrdersPopup::refreshViews(int page, bool asked) {
    const bool pays = payingEvent() != nullptr;
    // Must compare before fillViews, which overwrites both page_ and eventPays_.
    if (page != page_ || pays != eventPays_) menu_->letGo();      // a finger on a button came down on another order, or reward
    fillViews(page, pays);
    if (asked) for (Node* known : std::initializer_list<Node*>{menu_, ship_, delete_, speedUp_}) known->setNew(false);
}

// The steps depend on each other: refreshPages finds selectedKey_ for page_, and the order is
// looked up with it. The lesson's hold on the ship button comes last because showLiveOrder enables
// that button.
void PLOrdersPopup::fillViews(int page, bool pays) {
    page_ = page;
    eventPays_ = pays;
    orders()->setSelectedOrder(page);
    const bool holdsGood = placeTutorialArrow();
    refreshPages();
    for (const Ref<PLOrderItem>& item : items_) item->setVisible(false);
    PLOrdersModel* order = orders()->getOrder(selectedKey_);
    if (!order) return showNothing();
    if (order->getIsOrderDeleted()) return showWaitingOrder(order);
    showLiveOrder(order);
    if (holdsGood) {                                  // the lesson asks for the good first
        ship_->setEnabled(false);
        highlightShipButton(false);
    }
}

void PLOrdersPopup::refreshPages() {
    // Stays empty when no order stands at page_, so a key from an earlier selection cannot be
    // shipped or deleted.
    selectedKey_.clear();
    for (const Ref<PLOrderItemMenuCell>& page : pages_) page->setVisible(false);
    for (const auto& [key, entry] : *orders()->getOrdersMap()) {
        auto* order = static_cast<PLOrdersModel*>(entry.get());
        PLOrderItemMenuCell* page = pageAt(order->getPosition());
        if (!page) continue;
        const bool chosen = order->getPosition() == page_;
        if (chosen) selectedKey_ = key;
        page->setVisible(true);
        page->setCoinsCount(order->getCoins());
        page->setXPsCount(order->getXPs());
        if (order->getIsOrderDeleted()) {
            page->deleteOrder();
            page->startTimer(order->getPublishTime());
        } else {
            // Only a page that showed a waiting order has to be brought back; a page already live
            // is left as it is.
            if (page->getIsDeleted()) page->startOrder();
            page->setIsOrderCompleted(orders()->getIsOrderCompleted(order));
        }
        // The mark is read here before the next line clears it. An order on another page keeps its
        // mark until it is selected.
        page->setIsOrderSelected(chosen, order->getIsNewOrder());
        if (chosen) order->setIsNewOrder(false);
    }
}

// Ship and delete come out disabled in either case; showLiveOrder enables them afterwards if the
// truck and the lesson allow it.
void PLOrdersPopup::showButtons(bool waiting) {
    use(speedUp_, waiting, waiting);
    PLUtil::setVisible({speedUpCost_, getNow_, gem_}, waiting);
    use(ship_, !waiting, false);
    use(delete_, !waiting, false);
    highlightShipButton(false);
}

void PLOrdersPopup::highlightShipButton(bool highlight) {
    // A layout without a timeline player simply goes without the animation.
    if (auto* player = dynamic_cast<TimelinePlayer*>(getUserObject()))
        player->run(highlight ? "HighlightShipButton" : "stopShipButtonAnimation");
}

void PLOrdersPopup::showNothing() {
    // Tells a board without orders from one where none is selected: the first says that there is
    // no order, the second asks for a choice.
    const bool empty = orders()->getOrdersMap()->count() == 0;
    showButtons(false);
    message_->setString(text("SELECT_AN_ORDER"));
    PLUtil::setVisible({message_}, !empty);
    PLUtil::setVisible({noOrder_}, empty);
    PLUtil::setVisible({from_, coinIcon_, coins_, xpIcon_, xps_, strikeThrough_, discountedCoins_}, false);
}

void PLOrdersPopup::showWaitingOrder(const PLOrdersModel* order) {
    showButtons(true);
    speedUpCost_->setString(std::to_string(order->getSpeedUpCost()));
    message_->setString(text("WAIT_OR_GET"));
    PLUtil::setVisible({message_}, true);
    PLUtil::setVisible({noOrder_, from_, coinIcon_, coins_, xpIcon_, xps_, strikeThrough_, discountedCoins_}, false);
}

void PLOrdersPopup::showLiveOrder(PLOrdersModel* order) {
    showButtons(false);
    from_->setString(text("ORDER_FROM") + order->getOrderName());
    // reward_ takes the amount put on the label; shipOrder reads it back as the reward the player
    // agreed to.
    reward_.show(orders()->getShownCoins(order), coins_);
    // An event may have left the label green, so the layout's colour returns first;
    // showEventPrices below colours it again if needed.
    coins_->setColor(coinsColor_);
    PLLevelController::showGain(xps_, order->getXPs());
    PLUtil::setVisible({from_, coinIcon_, coins_, xpIcon_, xps_}, true);
    PLUtil::setVisible({noOrder_, message_, strikeThrough_, discountedCoins_}, false);
    const WTArray* lines = order->getOrderItems();
    // An order without lines would otherwise pass as complete, since the loop finds nothing
    // missing.
    bool complete = lines->count() > 0;
    for (std::size_t i = 0; i < lines->count(); ++i) {
        const auto* line = lines->getValueAtIndex<PLOrderItemModel>(i);
        // A count below zero is shown and compared as 0.
        const int have = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(line->getMetaId()));
        complete = complete && have >= line->getCount();
        // Lines beyond the item slots are not drawn but still count towards complete.
        if (i < ITEMS) items_[i]->show(line->getMetaId(), have, line->getCount());
    }
    // Missing goods do not disable the button, they only keep it from being highlighted. Having 3
    // of 5 still lets the player press it.
    ship_->setEnabled(isTruckThere());
    truck_->setVisible(isTruckThere());
    truckAway_->setVisible(!isTruckThere());          // says why the button rests
    delete_->setEnabled(!tutorial()->isTutorialActive());
    if (complete && isTruckThere()) highlightShipButton(true);
    if (eventPays_) showEventPrices(order);
}

// The struck-out figure is the order's own coins, while coins_ already shows what getShownCoins
// gives. It must run after showLiveOrder has hidden these labels and reset the colour.
void PLOrdersPopup::showEventPrices(const PLOrdersModel* order) {
    discountedCoins_->setString(PLUtil::getAmountText(order->getCoins()));
    discountedCoins_->setFontSize(25);
    PLUtil::strikeOut(discountedCoins_, strikeThrough_);
    PLUtil::setVisible({discountedCoins_, strikeThrough_}, true);
    coins_->setColor(EVENT_GREEN);
}

// Runs from the timer set in getInstance and redraws only when the event has begun or ended since
// the last fill.
void PLOrdersPopup::followEvent() {
    if (eventPays_ != (payingEvent() != nullptr)) refreshViews(page_);
}

// Returns true while the player has yet to look at a good, which makes fillViews hold back the
// ship button. Otherwise the arrow leads to the first page, or to the ship button once a page is
// selected.
bool PLOrdersPopup::placeTutorialArrow() {
    if (!tutorial()->isTutorialActive()) return false;
    const float scale = background_->getScale();
    // The lower left corner of the scaled background, taking its position as its centre. At (500,
    // 400) with size 800 x 600 and scale 0.5 the corner is (300, 250), and a point (140, 100)
    // inside it lands at (370, 300).
    const Point corner =
        background_->getPosition() - Point{background_->getContentSize().width, background_->getContentSize().height} * (scale / 2);
    const auto point = [&](const Node* at, float part, kArrowAnimationType direction) {
        const Point over = at->getPosition() + Point{0, at->getContentSize().height * part};
        tutorial()->updateArrowPosition(kArrowOnScene, corner + over * scale, direction);
    };
    const bool knowsGoods = tutorial()->isDone(kStepInformationBox) || isReskin();
    if (page_ == 0) {
        point(pages_.front(), 0.5f, kArrowPointing);
    } else if (!knowsGoods) {
        point(items_.front(), 0.75f, kArrowHoldDown);
        return true;
    } else {
        // Reached with the step undone only in the reskin, which skips the look at the good; the
        // step is reported here instead.
        if (!tutorial()->isDone(kStepInformationBox)) tutorial()->informationBoxShown();
        point(ship_, 0.5f, kArrowPointing);
    }
    return false;
}

// Its buttons

void PLOrdersPopup::pauseTouch() {
    // Ship, delete, speed-up and close test this flag, so a second tap within REST does nothing.
    touchEnabled_ = false;
    scheduleOnce(BIND(this, enableTouchCB), REST);
}

void PLOrdersPopup::shipButtonPressed() {
    shipOrder(false);
    hud()->hideInformationBox(false);
}

void PLOrdersPopup::shipOrder(bool lastCropConfirmed) {
    if (!touchEnabled_ || !isTruckThere()) return;
    // Keeps the popup in memory until the method returns, even if the calls below take it off the
    // screen.
    const Ref<PLOrdersPopup> alive(this);
    pauseTouch();
    // Key and shown reward are noted before the manager is called, so that resourceNeededCallback
    // can tell whether the same offer still stands.
    shipping_ = selectedKey_;
    shippingCoins_ = reward_.get();
    PLOrderTruck::sharedInstance()->collectOrderReward();
    orders()->shipOrder(this, currentCell(), lastCropConfirmed);
}

// If the player pressed at 120 coins and the board now says 60, the promise is broken; so it is if
// the order has gone or is being waited for.
bool PLOrdersPopup::keepsItsWord() const {
    const PLOrdersModel* order = orders()->getOrder(shipping_);
    return order && !order->getIsOrderDeleted() && PLOrdersManager::getShownCoins(order) == shippingCoins_;
}

void PLOrdersPopup::resourceNeededCallback(bool done, int) {
    // Must be asked before the next line, which empties shipping_.
    const bool holds = keepsItsWord();
    const PLOrdersModel* order = orders()->getOrder(std::exchange(shipping_, ""));
    // Without a parent the popup has been closed meanwhile, and nothing is shipped on its behalf.
    if (!order || !done || !getParent()) return;
    if (!holds) return showAnew();
    const PLSavePause pause = PLSavePause::begin("an order is being shipped");
    // shipOrder refuses while the buttons rest, and it ships selectedKey_. So touch is allowed
    // again and the order's own page selected first, as the player may have turned to another.
    touchEnabled_ = true;
    refreshViews(order->getPosition());
    shipOrder(true);
}

void PLOrdersPopup::deleteButtonPressed() {
    tapSound();
    deleteOrder();
}

void PLOrdersPopup::deleteOrder() {
    if (!touchEnabled_) return;
    pauseTouch();
    const PLOrdersModel* order = orders()->getOrder(selectedKey_);
    if (!order || order->getIsOrderDeleted()) return;
    // false says that the order was not fulfilled, so its successor has to be waited for; the
    // refresh then shows that wait in its place.
    orders()->deletePrevAndGenerateNew(selectedKey_, currentCell(), false);
    refreshViews(page_);
}

void PLOrdersPopup::speedUpButtonPressed() {
    if (!touchEnabled_) return;
    pauseTouch();
    // A resourceNeededCallback that comes later then no longer finds the key of an earlier
    // shipment.
    shipping_.clear();
    tapSound();
    // Held by reference because the purchase check and the charge run before the order is used
    // again.
    const Ref<PLOrdersModel> order = orders()->getOrder(selectedKey_);
    if (!order || !order->getIsOrderDeleted()) return refreshViews(page_);           // it has come by itself
    const int cost = order->getSpeedUpCost();
    if (PLResourceChecker(this).canPurchaseItemWithPrice(cost, kPremiumGems, true, false)) {
        // Lives to the end of the block and so spans both the charge and the order's arrival.
        // speedupOrder takes no gems itself; they must be subtracted here.
        const PLSavePause pause = PLSavePause::begin("an order is being called");
        farm()->updateAndLogCurrency(cost, kOperationSubtract, kPremiumGems, "ORDERSPEEDUPCOST");
        hud()->updatePlayerHud(0);
        orders()->speedupOrder(order);
        refreshViews(page_);
    }
    analytics()->logTruckOrderGetNew("TRUCKORDERGETNEW", cost);
}

void PLOrdersPopup::crossButtonPressed() {
    if (!touchEnabled_) return;
    // closeByCross may drop the last other reference to the popup.
    const Ref<PLOrdersPopup> alive(this);
    closeByCross();
}

void PLOrdersPopup::newsButtonPressed() {
    const Ref<PLOrdersPopup> alive(this);
    PLUserMessageManager::sharedInstance(true)->checkConditionsToShowPopUp(true);
    game()->getPopUpManager()->closePopUp(this);
    game()->getPopUpManager()->showStartUpPopUpIfAvailable();
}

void PLOrdersPopup::removePopUp() {
    const Ref<PLOrdersPopup> alive(this);
    const PLOrdersBoard* board = orders()->getPLOrdersBoard();
    if (board && tutorial()->isTutorialActive())
        tutorial()->updateArrowPosition(kArrowOnOrderBoard, board->getOrderBoardPosition(), kArrowPointing);
    // Cleared now rather than left to the destructor, because a reference held elsewhere can delay
    // that, and sharedOrderPopup would hand out a closed popup.
    if (orders()->getOrdersPopupRefrence() == this) orders()->setOrdersPopupRefrence(nullptr);
    if (PLMainController* controller = PLMainController::getMainController())
        controller->setIgnoreObjectClick(false); // the board may open again
    // Comes last, since it gives up the parent's hold; alive carries the object to the end of the
    // method.
    removeFromParent();
}

// An advertisement that some players see when they have read their orders
void PLOrdersPopup::offerInterstitial() {
    PLSponsorPayOffersManager* offers = game()->getSponsorPayManager();
    // Counts each opening, also during the lesson, when no offer is made yet.
    offers->incrementTruckUiOpenCountSession();
    if (tutorial()->isDone(kStepOrderShipped) && offers->shouldShowInterstitialOffer())
        game()->getPromptManager()->callFor(kPromptBoardInterstitial);
}

void PLOrdersPopup::interstitialAdPressed() { game()->getSponsorPayManager()->showInterstitial(); }

// The layout

bool PLOrdersPopup::assignMember(Object* target, const char* name, Node* node) {
    // The names on the left are those the layout uses for its nodes; renaming one here without the
    // layout breaks the tie.
    return bindMembers(this, target, name, node, {
        {"titleLbl_", title_}, {"noOrderLbl_", noOrder_}, {"orderFromLbl_", from_}, {"orderItemsLbl_", message_}, {"getNowLbl_", getNow_},
        {"truckSprite_", truck_}, {"truckAwayLbl_", truckAway_}, {"speedUpCostLbl_", speedUpCost_}, {"gem_", gem_},
        {"coinIcon_", coinIcon_}, {"coinsCountLbl_", coins_}, {"xpIcon_", xpIcon_}, {"XPsCountLbl_", xps_},
        {"strikeThroughSprite_", strikeThrough_}, {"discountedCoinsLabel_", discountedCoins_}, {"shipMenuBtn_", ship_},
        {"deleteMenuBtn_", delete_}, {"speedUpBtn_", speedUp_}, {"crossMenuItem_", cross_}, {"newsBtn_", news_}, {"newsBtnLbl_", newsText_},
        {"orderMenu_", menu_}, {"backgroundSprite_", background_}, {"orderItemsBgSprite_", itemsBackground_},
        {"interstitialAdLbl_", interstitialText_}, {"interstitialAdBtn_", interstitial_}});
}

MenuHandler PLOrdersPopup::resolveMenu(Object* target, const char* name) {
    // The three handlers that ship, delete or speed up an order are wrapped in deliberate;
    // closing, news and the advertisement are bound directly.
    return bindHandlers(this, target, name,
        {{"shipButtonPressed:", deliberate(BIND(this, shipButtonPressed))},
            {"deleteButtonPressed:", deliberate(BIND(this, deleteButtonPressed))},
            {"speedUpButtonPressed:", deliberate(BIND(this, speedUpButtonPressed))},
            {"crossButtonPressed:", BIND(this, crossButtonPressed)}, {"newsButtonPressed:", BIND(this, newsButtonPressed)},
            {"interstitialAdPressed:", BIND(this, interstitialAdPressed)}});
}
