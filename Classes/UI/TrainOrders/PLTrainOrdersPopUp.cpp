/*
 * Shows the nine orders of the train, lets the player choose and fill one, and sends the train
 * off. The popup keeps only the view and the choice: orders, train and pay belong to the manager,
 * which it asks anew at each step. getInstance() builds it and signs it in there, then
 * populateOrdersView() fills the cells once the orders are loaded and starts a timer that closes
 * the popup when the train's stay is over. After each fill or change refreshViewForOrderId()
 * brings cell, details and buttons up to date. The manager also reads from it where flying rewards
 * start.
 */
#include "PLTrainOrdersPopUp.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLProfileImageManager.h"
#include "PLText.h"
#include "PLTrainCastConfirmPopUp.h"
#include "PLTrainModel.h"
#include "PLTrainNextOrdersPopUp.h"
#include "PLTrainOrderItemMenuCell.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainStation.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"
#include "engine/TextureCache.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

LAYOUT_CLASS(PLTrainOrdersPopUp);

namespace {

// The cells are found by order id, so this must agree with the ids "0" to "8" that the manager
// gives out.
constexpr int ALL = 9, A_ROW = 3;
constexpr float CELL_X = 140, CELL_Y = 455, CELL_STEP = 150;
constexpr Color3 MISSING{255, 0, 0}, ENOUGH{102, 53, 0};
constexpr Size PICTURE{96, 90};

// False both while the orders are not loaded and for a train without any.
bool hasCars() { return trainOrders()->getOrdersMap() && trainOrders()->getOrdersMap()->count() > 0; }


// A button that asks to be pressed; one that already does goes on.
void pulse(Node* button, bool on, float large, float small) {
    // The views are refreshed often; starting anew each time would make the movement jump.
    if (on && button->numberOfRunningActions() > 0) return;
    button->stopAllActions();
    if (on) button->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.41f, large), Act::scaleTo(0.41f, small)})));
    else button->setScale(1);
}

template <class Each>
void forEachOrder(Each each) {
    // The map holds a list of orders for each good. Nothing is visited while it is not there, and
    // entries that are no lists are passed over.
    const WTMap* cars = trainOrders()->getOrdersMap();
    if (!cars) return;
    for (const auto& [good, car] : *cars)
        if (const auto* list = dynamic_cast<const WTArray*>(car.get()))
            for (const Ref<WTObject>& order : *list) each(good, static_cast<PLTrainOrderModel*>(order.get()));
}

}

PLTrainOrdersPopUp* PLTrainOrdersPopUp::create() { return createObject<PLTrainOrdersPopUp>(); }
PLTrainOrdersPopUp::PLTrainOrdersPopUp() = default;

// The manager and the picture loader hold plain references to this popup, so both must let go
// before it is gone. Either call does no harm if it was made before.
PLTrainOrdersPopUp::~PLTrainOrdersPopUp() {
    unregister();
    resetProfileDelegates();
}

// Null if the layout or one of the cells cannot be made; the caller has to check.
PLTrainOrdersPopUp* PLTrainOrdersPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLTrainOrdersPopUp>("PLTrainOrdersPopUp.ccbi");
    if (!popUp || !popUp->initOrdersMenuArray()) return nullptr;
    popUp->takeAnimationManager();
    popUp->updateLabelsText();
    PLUtil::exactFitResolution(popUp->background_);
    // The order of steps counts: fitting and lowering move the icons, and calcPositions() notes
    // where they finally are.
    if (isVisiting()) popUp->centreOrder();
    popUp->calcPositions();
    popUp->setUp(popUp->background_, {popUp->menu_});
    // Signed in last, so the manager does not get to know a popup that is only half built.
    trainOrders()->setTrainOrdersPopUp(popUp);
    trainOrders()->setOrdersPopUpOpened(true);
    return popUp;
}

bool PLTrainOrdersPopUp::initOrdersMenuArray() {
    for (std::size_t i = 0; i < cells_.size(); ++i) {
        PLTrainOrderItemMenuCell* cell = PLTrainOrderItemMenuCell::getInstance(this);
        if (!cell) return false;
        cells_[i] = cell;
        // Rows are filled from the left and downwards: cell 5 is in column 2 of row 1, at x 140 +
        // 300 = 440 and y 455 - 150 = 305.
        cell->setPosition({CELL_X + CELL_STEP * static_cast<float>(i % A_ROW), CELL_Y - CELL_STEP * static_cast<float>(i / A_ROW)});
        // Hidden until populateOrdersView() finds an order for it.
        cell->setVisible(false);
        background_->addChild(cell);
    }
    return true;
}

void PLTrainOrdersPopUp::updateLabelsText() {
    noOrder_->setString(text("NO_ORDER_AVAILABLE "));
    title_->setString(text("TRAIN_ORDERS_TITLE"));
    askHelpText_->setString(text("TRAIN_ORDERS_ASK_FOR_HELP"));
    shipmentTitle_->setString(text("TRAIN_ORDERS_SHIPMENT_MESG"));
    loading_->setString(text("LOADING"));
}

// What the whole train brings does not concern a visitor: the chosen order takes its room.
void PLTrainOrdersPopUp::centreOrder() {
    constexpr float LOWER = 86;
    // The shift is relative to where the parts stand, so a second call would lower them again.
    for (Node* part : std::initializer_list<Node*>{itemsBackground_, itemArea_, item_, need_, have_, coinIcon_, coins_, xpIcon_, xps_,
             voucherIcon_, vouchers_, tick_, message_, noOrder_, fill_})
        part->setPositionY(part->getPositionY() - LOWER);
}

// The rewards fly over the map, so the places are converted into its coordinates while the icons
// are at hand. Without a map they keep their initial values.
void PLTrainOrdersPopUp::calcPositions() {
    const Node* map = PLMainController::getMap();
    if (!map) return;
    // An icon's position is given in its parent, hence the way through the parent to the screen
    // and from there to the map. With beside set the place is moved by the icon's width.
    const auto placeOf = [map](const Node* icon, bool beside) {
        return map->convertToNodeSpace(icon->getParent()->convertToWorldSpace(icon->getPosition())) +
               Point{beside ? icon->getContentSize().width : 0, 0};
    };
    xpPos_ = placeOf(xpIcon_, true);
    itemPos_ = placeOf(item_, false);
    coinPos_ = placeOf(coinIcon_, true);
    voucherPos_ = placeOf(voucherIcon_, true);
    trainXpPos_ = placeOf(trainXpIcon_, false);
    trainPointPos_ = placeOf(trainPointsIcon_, false);
    trainVoucherPos_ = placeOf(trainVoucherIcon_, false);
}

// Null for an empty id or a number outside 0 to 8, so callers have to check before they use the
// cell.
PLTrainOrderItemMenuCell* PLTrainOrdersPopUp::cellOf(const std::string& id) const {
    const int index = id.empty() ? -1 : std::atoi(id.c_str());
    return index >= 0 && index < ALL ? cells_[static_cast<std::size_t>(index)].get() : nullptr;
}

// The nine places

void PLTrainOrdersPopUp::populateOrdersView() {
    // This flag also keeps refreshViewForOrderId() quiet until there is something to refresh.
    filled_ = trainOrders()->getOrdersMap() != nullptr;
    displayLoading(filled_);
    if (!filled_) return;
    tick_->setVisible(false);
    // A train may have fewer than three cars; the cells without an order must not keep an older
    // picture.
    for (const Ref<PLTrainOrderItemMenuCell>& cell : cells_) cell->setMenuItemVisible(false);
    forEachOrder([this](const std::string& good, PLTrainOrderModel* order) {
        PLTrainOrderItemMenuCell* cell = cellOf(order->getOrderId());
        if (!cell) return;
        cell->setMenuItemVisible(true);
        cell->setCount(order->getItemCount());
        cell->updateImageForMetaKey(good);
        cell->setOrderId(order->getOrderId());
        cell->setIsOrderSelected(false);
        // Comes after the picture of the good, because for an order filled by a friend it puts the
        // friend's picture in its place.
        updateCellBgImageForState(order);
    });
    selected_.clear();
    showOrderItemInfo(false);
    noOrder_->setVisible(!hasCars());
    // showOrderItemInfo(false) has just shown the message; without cars the other label speaks
    // instead.
    if (!hasCars()) message_->setVisible(false);
    applyEffectOnShipButton();
    showTrainRewards();                               // if the train has left meanwhile, this popup is gone after it
}

void PLTrainOrdersPopUp::showTrainRewards() {
    const PLTrainModel* train = trainOrders()->getTrainObject();
    if (!train) return;
    // Only for the player's own train; a neighbour's is left as it is.
    if (!isVisiting()) trainOrders()->setTrainPointsIfMissing();
    PLLevelController::showGain(trainXps_, train->getTrainOrderRewardXps());
    trainPoints_->setString(std::to_string(train->getTrainOrderRewardTrainPoints()));
    trainVouchers_->setString(std::to_string(train->getTrainOrderRewardVouchers()));
    // The timer is set up before the first run by hand: that run may find that the train has left,
    // and it must be able to stop the timer again.
    schedule(BIND(this, updateTrainTimer), 1);
    updateTrainTimer(0);
}

void PLTrainOrdersPopUp::displayLoading(bool loaded) {
    loading_->setVisible(!loaded);
    // These parts follow the loading in both directions. The long list below is only hidden;
    // showOrderItemInfo() and what it calls decide what comes back.
    PLUtil::setVisible({itemsBackground_, message_, timerTitle_, timer_, ship_}, loaded);
    if (loaded) return;
    for (const Ref<PLTrainOrderItemMenuCell>& cell : cells_) cell->setMenuItemVisible(false);
    PLUtil::setVisible(
        {item_, xpIcon_, xps_, coinIcon_, coins_, voucherIcon_, vouchers_, need_, have_, fill_, tick_, noOrder_, shipmentTitle_,
            trainXpIcon_, trainXps_, trainPointsIcon_, trainPoints_, timeBonus_, timeBonusText_, trainVoucherIcon_, trainVouchers_},
        false);
}

void PLTrainOrdersPopUp::updateCellBgImageForState(PLTrainOrderModel* order) {
    PLTrainOrderItemMenuCell* cell = order ? cellOf(order->getOrderId()) : nullptr;
    if (!cell) return;
    const pl_kTrainOrderState state = order->getOrderState();
    // Three states count as filled by a friend and show a face; one that the owner filled is only
    // marked as done, and an expired one is merely closed.
    const bool byFriend = state == kTrainOrderFilled || state == kTrainOrderFilledByFriend || state == kTrainOrderFilledByFriendFirst;
    const bool closed = byFriend || state == kTrainOrderFilledByOwner || state == kTrainOrderExpired;
    cell->displayExclaimationMark(state == kTrainOrderHelpAsked);
    cell->setIsOrderCompleted(byFriend || state == kTrainOrderFilledByOwner);
    // On a visit an open order looks closed as well, since only those with a question can be
    // filled there.
    cell->updateBgTexture("frame_4.png", closed || (state == kTrainOrderOpen && isVisiting()));
    if (byFriend) showFriend(order, cell);
}

// Who filled it is seen in place of the good; a picture that is still on its way comes by itself.
void PLTrainOrdersPopUp::showFriend(const PLTrainOrderModel* order, PLTrainOrderItemMenuCell* cell) {
    // In this one state the player's own picture is shown at home in place of the helper's.
    const bool myself = !isVisiting() && order->getOrderState() == kTrainOrderFilledByFriendFirst;
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    // One sign-in for each order: further refreshes find the tag in the map and use it again.
    const auto [tag, isNew] = pictureTags_.try_emplace(order->getOrderId(), 0);
    if (isNew) tag->second = pictures->setDelegateAndGetTag(this, order->getOrderId());
    Texture* picture = pictures->getTextureForId(myself ? game()->getUser()->getFacebookId() : order->gethelperFbUid(), tag->second);
    // The default picture fills the gap until updateImageTextureForId() brings the real one.
    cell->updateItemTexture(picture ? picture : TextureCache::add("userDefaultDP.png"), false);
}

void PLTrainOrdersPopUp::updateImageTextureForId(const std::string&, const std::string& orderId, Texture* picture) {
    // The order id is the one that showFriend() handed over at sign-in, and it leads back to the
    // cell.
    if (PLTrainOrderItemMenuCell* cell = cellOf(orderId))
        cell->updateItemTexture(picture ? picture : TextureCache::add("userDefaultDP.png"), false);
}

void PLTrainOrdersPopUp::resetProfileDelegates() {
    // The map is emptied before the tags are given back, so none is given back twice.
    for (const auto& [order, tag] : std::exchange(pictureTags_, {}))
        PLProfileImageManager::getSharedInstance(true)->resetDelegateForTag(tag);
}

// The chosen one

bool PLTrainOrdersPopUp::isDiplayRequired(const PLTrainOrderModel* order) const {
    // The same states that the manager's isFillable() accepts: at home open or asked, on a visit
    // asked only. The two must stay in step.
    return order->getOrderState() == kTrainOrderHelpAsked || (order->getOrderState() == kTrainOrderOpen && !isVisiting());
}

void PLTrainOrdersPopUp::refreshViewForOrderId(const std::string& id) {
    // Must not be given a reference to selected_ itself, which is overwritten and cleared below
    // while the id is still needed.
    if (id.empty() || !filled_) return;
    applyEffectOnShipButton();
    if (PLTrainStation* station = PLTrainStation::onMap()) station->displayNotificationIcon(true);
    if (PLTrainOrderItemMenuCell* before = cellOf(selected_)) before->setIsOrderSelected(false);
    const bool asked = std::exchange(selected_, id) != id;          // the player has tapped its car, and knows what the button does
    noOrder_->setVisible(!hasCars());
    PLTrainOrderModel* order = trainOrders()->getTrainOrderForId(id);
    if (order) updateCellBgImageForState(order);
    // An order that is filled or expired cannot stay chosen; its cell is already up to date, and
    // the message takes the place of the details.
    if (!order || !isDiplayRequired(order)) {
        selected_.clear();
        showOrderItemInfo(false);
        message_->setVisible(hasCars());
        return;
    }
    showOrder(order);
    if (asked) fill_->setNew(false);
    cellOf(id)->setIsOrderSelected(true);
}

// The order that he has chosen stays, if it is another.
void PLTrainOrdersPopUp::showHelpForOrderId(const std::string& id) {
    if (id == selected_) return refreshViewForOrderId(id);
    // Only the cell and the ship button change here; the details still belong to the chosen order.
    updateCellBgImageForState(trainOrders()->getTrainOrderForId(id));
    applyEffectOnShipButton();
}

void PLTrainOrdersPopUp::showOrder(const PLTrainOrderModel* order) {
    // The parts are shown first, because the picture must be visible for the reward points of a
    // visitor to appear.
    showOrderItemInfo(true);
    PLUtil::setPictureWithin(item_, PLUtil::getThumnailImagePath(order->getMetaId()), PICTURE);
    // Kept so that ccTouchEnded() can return to this size after the picture was enlarged.
    itemScale_ = item_->getScale();
    if (isVisiting()) xps_->setString(PLUtil::getAmountText(order->getRewardXps()));        // help brings everybody the same
    else PLLevelController::showGain(xps_, order->getRewardXps());
    coins_->setString(PLUtil::getAmountText(order->getRewardCoins()));
    vouchers_->setString(std::to_string(order->getRewardTrainPoints()));
    // A negative count is shown as none.
    const int have = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(order->getMetaId()));
    const bool enough = have >= order->getItemCount();
    need_->setString("/" + std::to_string(order->getItemCount()));
    have_->setString(std::to_string(have));
    have_->setColor(enough ? ENOUGH : MISSING);
    fill_->setEnabled(true);
    // The button stays enabled without enough goods, because pressing it offers what is missing;
    // it only beats when the order can be filled at once.
    pulse(fill_, enough, 1.05f, 0.85f);
    const PLTrainModel* train = trainOrders()->getTrainObject();
    const int asked = train ? train->getHelpUsedOrderCount() : 0, most = trainOrders()->getMaxHelpOrdersLimit();
    askHelpText_->setString(text("TRAIN_ORDERS_ASK_FOR_HELP") + " (" + std::to_string(asked) + "/" + std::to_string(most) + ")");
    // A question can be asked only for an open order and while the train has some left: with 2 of
    // 3 used it can, with 3 of 3 it cannot.
    askHelp_->setEnabled(asked < most && order->getOrderState() == kTrainOrderOpen);
}

void PLTrainOrdersPopUp::showOrderItemInfo(bool shown) {
    PLUtil::setVisible({item_, xpIcon_, xps_, coinIcon_, coins_, need_, have_, fill_}, shown);
    // Must follow the line above, since it looks at whether the picture is visible.
    applyNeighbourSideSettings(isVisiting());
    message_->setVisible(!shown);
    if (!shown) displayNoSelectedOrder();
}

void PLTrainOrdersPopUp::displayNoSelectedOrder() {
    // A full train comes first, whoever is looking. Otherwise the owner is asked to choose, and a
    // visitor is told whether there is an order with a question at all.
    const bool full = trainOrders()->getCurrentlyFilledOrderCount() >= ALL;
    message_->setString(text(full                                                   ? "TRAIN_ORDERS_ALL_FILLED"
                             : !isVisiting()                                        ? "SELECT_AN_ORDER"
                             : trainOrders()->getCurrentlyRequestedOrderCount() > 0 ? "TRAIN_ORDER_SELECT_HELP_ORDER"
                                                                                    : "TRAIN_ORDER_NO_HELP_ORDER_AVIALABLE"));
}

void PLTrainOrdersPopUp::applyNeighbourSideSettings(bool visiting) {
    const PLTrainModel* train = trainOrders()->getTrainObject();
    PLUtil::setVisible(
        {shipmentTitle_, trainXpIcon_, trainXps_, trainPointsIcon_, trainPoints_, timeBonus_, timeBonusText_, ship_}, !visiting);
    // A train without tickets shows neither their icon nor a zero.
    PLUtil::setVisible({trainVoucherIcon_, trainVouchers_}, !visiting && train && train->getTrainOrderRewardVouchers() > 0);
    PLUtil::setVisible({askHelp_, askHelpText_}, false);            // the game does not offer it yet
    // The points of a single order are what a helper earns, so they are seen only on a visit and
    // with an order chosen.
    PLUtil::setVisible({voucherIcon_, vouchers_}, visiting && item_->isVisible());
}

void PLTrainOrdersPopUp::applyEffectOnShipButton() {
    const bool full = trainOrders()->getCurrentlyFilledOrderCount() >= ALL;
    // Only a full train changes the text; otherwise whatever stands there remains.
    if (full) message_->setString(text("TRAIN_ORDERS_ALL_FILLED"));
    pulse(ship_, full, 1.2f, 1);
}

// How long the train stays

void PLTrainOrdersPopUp::updateTrainTimer(float) {
    const PLTrainModel* train = trainOrders()->getTrainObject();
    if (!train) return;
    // The colons are needed, for the new variable already hides the function of the same name
    // here.
    const std::int64_t now = ::now(), arrival = train->getTrainArrivedAt();
    const std::int64_t left = arrival + trainOrders()->getTrainOnStationInterval() - now;
    // Both ends count: a train that came at 1000 and stays 600 is at the station from 1000 to
    // 1600, and at 1601 it has left.
    atStation_ = now >= arrival && left >= 0;
    timerTitle_->setString(text(atStation_ ? "TRAIN_ORDERS_LEAVE_MESG" : "TRAIN_ORDERS_ARRIVE_MESG"));
    // Away from the station this is the time until arrival, with zero as the least.
    timer_->setString(PLUtil::getDigitalFormattedTime(std::max<std::int64_t>(0, atStation_ ? left : arrival - now)));
    ship_->setEnabled(!trainOrders()->isTrainMoving());
    // Any moment outside the stay closes the popup, also one before the arrival, as when the next
    // train has already replaced this one.
    if (atStation_) updateTimeBonus();
    else trainHasLeft();
}

void PLTrainOrdersPopUp::updateTimeBonus() {
    constexpr float A_DIGIT = 20, GAP = 10;
    const std::string points = std::to_string(trainOrders()->getTrainObject()->getTrainOrderRewardTrainPoints());
    trainPoints_->setString(points);
    timeBonus_->setString(" +" + std::to_string(trainOrders()->getTrainTimeBonusPoints()) + " ");
    // The bonus starts behind the points at 20 for each digit: "120" moves it by 60. Its own width
    // then places the text after it.
    timeBonus_->setPositionX(trainPoints_->getPositionX() + A_DIGIT * static_cast<float>(points.size()));
    timeBonusText_->setString("(" + text("TIME_BONUS_TEXT") + ")");
    timeBonusText_->setPositionX(timeBonus_->getBoundingBox().maxX() + GAP);
}

void PLTrainOrdersPopUp::trainHasLeft() {
    // Closing may release the last reference, and the method goes on afterwards.
    const Ref<PLTrainOrdersPopUp> alive(this);
    unschedule("updateTrainTimer");
    hud()->hideInformationBox(false);
    closeWithAllAbove();
    // A visitor loses only the sign at the station; the owner is led on to the popup of the next
    // train.
    if (isVisiting()) {
        if (PLTrainStation* station = PLTrainStation::onMap()) station->displayNotificationIcon(false);
    } else if (PLTrainNextOrdersPopUp* next = PLTrainNextOrdersPopUp::getInstance()) {
        popUps()->addAndShowPopUp(next);
    }
}

// What it had asked the player is settled with it, or he would buy goods for nothing.
void PLTrainOrdersPopUp::closeWithAllAbove() {
    const Ref<PLTrainOrdersPopUp> alive(this);
    // The windows on top go first and this one last, so none is left open over an order that is no
    // longer there. Shortage windows are closed only if they can be removed at this moment.
    if (confirm_) popUps()->closePopUp(confirm_);
    for (const int tag : {kPopUpNotEnoughCurrency, kPopUpResourceNeeded, kPopUpUseLastCrop})
        if (auto* shortage = hud()->getChildByTag<PLBasePopUp>(tag); shortage && shortage->canBeRemoved()) popUps()->closePopUp(shortage);
    popUps()->closePopUp(this);
}

// Its buttons

void PLTrainOrdersPopUp::orderFillButtonPressed() {
    const PLTrainOrderModel* order = trainOrders()->getTrainOrderForId(selected_);
    if (!order) return;
    // Order and session are noted before the manager is asked, because a shortage is answered only
    // later, in resourceNeededCallback(). The local copy outlives the changes to both members.
    const std::string id = askedOrder_ = selected_;
    askedSession_ = order->getTrainSessionNum();
    // On false the noted order stays, so a purchase can still complete it.
    if (!trainOrders()->checkAndFillOrderForOrderId(id, this)) return;
    // It is filled now; a late answer finds no order to fill.
    askedOrder_.clear();
    sounds()->playOrderFilledEffect();
    refreshViewForOrderId(id);
}

// The id alone proves nothing, as the next train has the same ones: the session must match too,
// and the order must still be one that can be filled.
bool PLTrainOrdersPopUp::keepsItsWord() const {
    const PLTrainOrderModel* order = trainOrders()->getTrainOrderForId(askedOrder_);
    return order && order->getTrainSessionNum() == askedSession_ && isDiplayRequired(order);
}

// The player may have bought what was missing; the train may have left meanwhile, with another in its place, or a friend may
// have filled the order.
void PLTrainOrdersPopUp::resourceNeededCallback(bool done, int gemsUsed) {
    // Checked before the next line empties the noted id, on which the check depends.
    const bool isHere = keepsItsWord();
    const std::string id = std::exchange(askedOrder_, "");
    // A popup that has been taken off the screen fills nothing more.
    if (!done || !getParent() || !isHere) return;
    trainOrders()->resourceNeededCallbackForOrderId(id, true, gemsUsed);
    refreshViewForOrderId(id);
}

void PLTrainOrdersPopUp::askForHelpButtonPressed() {
    tapSound();
    // A copy is passed, because the refresh overwrites and clears selected_ while it still reads
    // its argument.
    if (trainOrders()->makeHelpRequestForOrderId(selected_)) refreshViewForOrderId(std::string(selected_));
}

void PLTrainOrdersPopUp::shipButtonPressed() {
    // With two fingers both buttons can be down; closing then has precedence.
    if (close_->isPressed()) return;
    const Ref<PLTrainOrdersPopUp> alive(this);
    hud()->hideInformationBox(false);
    // A full train leaves without a question. In the other case the confirmation is opened and
    // remembered, so that closeWithAllAbove() can close it together with this popup.
    if (trainOrders()->shipTrainOrders(false)) {
        tapSound();
        return popUps()->closePopUp(this);
    }
    sounds()->playOrderItemsMissingEffect();
    confirm_ = PLTrainCastConfirmPopUp::getInstance();
    if (confirm_) popUps()->addAndShowPopUp(confirm_);
}

void PLTrainOrdersPopUp::unregister() {
    // Only its own entry is removed: if a newer popup has signed in meanwhile, that one stays
    // known to the manager. It also makes a second call harmless.
    if (!trainOrders() || trainOrders()->getTrainOrdersPopUpIfAvailable() != this) return;
    trainOrders()->setTrainOrdersPopUp(nullptr);
    trainOrders()->setOrdersPopUpOpened(false);
}

void PLTrainOrdersPopUp::removePopUp() {
    // Leaving the parent may drop the last reference, yet members are still called below.
    const Ref<PLTrainOrdersPopUp> alive(this);
    unregister();
    removeFromParent();
    if (!isReskin() || !isAtHome()) return;
    // The visit to the station counts as done only when the popup goes, and only at home.
    game()->getTutorialManager()->setDone(kStepStationSeen);
    farm()->checkToAddDailyLoginRaccon();
}

// Touches

bool PLTrainOrdersPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLLayer::ccTouchBegan(touch, event)) return false;
    const PLTrainOrderModel* order = item_->isVisible() ? trainOrders()->getTrainOrderForId(selected_) : nullptr;
    // The touch is converted into the area's own coordinates, so the rectangle starts at zero. A
    // touch beside it is still accepted by the popup, just without the description.
    if (!order || !Rect({}, itemArea_->getContentSize()).contains(itemArea_->convertTouchToNodeSpace(touch))) return true;
    hud()->showInformationBox(order->getMetaId(), kInformationDescription, 1);
    // Counted from the stored size and not from the present one, so repeated touches do not make
    // it grow further.
    item_->setScale(itemScale_ * 1.2f);
    return true;
}

void PLTrainOrdersPopUp::ccTouchEnded(Touch*, Event*) {
    // Done after every touch, whether or not it had hit the picture.
    item_->setScale(itemScale_);
    hud()->hideInformationBox(false);
}

// The layout

bool PLTrainOrdersPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The names in quotes are those by which the layout knows its nodes. They have to match it
    // exactly, even where the member is called otherwise, such as "itmTableNode_" for itemArea_.
    return bindMembers(this, target, name, node, {
        {"backgroundSprite_", background_}, {"itmTableNode_", itemArea_}, {"itemImg_", item_}, {"itmReqCntLbl_", need_},
        {"itmInvntryCntLabel_", have_}, {"orderItemsLbl_", message_}, {"orderItemsBgSprite_", itemsBackground_}, {"xpIcon_", xpIcon_},
        {"XPsCountLbl_", xps_}, {"coinIcon_", coinIcon_}, {"coinsCountLbl_", coins_}, {"voucherIcon_", voucherIcon_},
        {"voucherCountLbl_", vouchers_}, {"tickIcon_", tick_}, {"orderFillBtn_", fill_}, {"askHelpButton_", askHelp_},
        {"askHelpButtonLbl_", askHelpText_}, {"orderMenu_", menu_}, {"shipMenuBtn_", ship_}, {"shipmentTitleLabel_", shipmentTitle_},
        {"trainXpIcon_", trainXpIcon_}, {"trainXpCountLbl_", trainXps_}, {"trainPointsIcon_", trainPointsIcon_},
        {"trainPointsCountLbl_", trainPoints_}, {"timeBonusLbl_", timeBonus_}, {"timeBonusLblToo_", timeBonusText_},
        {"trainVoucherIcon_", trainVoucherIcon_}, {"trainVoucherLbl_", trainVouchers_}, {"trainTimeTitleLbl_", timerTitle_},
        {"trainTimerLbl_", timer_}, {"trainLoadingLbl_", loading_}, {"titleLbl_", title_}, {"noOrderLbl_", noOrder_},
        {"closeButton_", close_}});
}

MenuHandler PLTrainOrdersPopUp::resolveMenu(Object* target, const char* name) {
    // Here too the quoted names belong to the layout, including the colon at the end.
    return bindHandlers(this, target, name,
        {{"shipButtonPressed:", deliberate(BIND(this, shipButtonPressed))},
            {"orderFillButtonPressed:", deliberate(BIND(this, orderFillButtonPressed))},
            {"askForHelpButtonPressed:", BIND(this, askForHelpButtonPressed)}, {"closeButtonPressed:", BIND(this, closeByButton)}});
}
