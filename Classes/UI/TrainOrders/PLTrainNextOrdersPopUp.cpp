/*
 * Shows which goods the next train will ask for and counts down to its arrival, with a button to
 * shorten the wait. initView takes the goods from the orders map and lays them out in a table, and
 * updateTrainTimer then runs every second to set the time and the price. Once the train is at the
 * station, trainIsHere swaps this popup for the one with its orders. The popup is registered with
 * the orders manager from getInstance until removePopUp or the destructor.
 */
#include "PLTrainNextOrdersPopUp.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLTrainModel.h"
#include "PLTrainNextOrdersCell.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

#include <algorithm>
#include <map>

LAYOUT_CLASS(PLTrainNextOrdersPopUp);

namespace {

// Has to equal the number of pictures in PLTrainNextOrdersCell, as tableCellAtIndex passes exactly
// three keys.
constexpr int GOODS_A_ROW = 3;

}

PLTrainNextOrdersPopUp* PLTrainNextOrdersPopUp::create() { return createObject<PLTrainNextOrdersPopUp>(); }
PLTrainNextOrdersPopUp::PLTrainNextOrdersPopUp() = default;

PLTrainNextOrdersPopUp::~PLTrainNextOrdersPopUp() {
    // For a popup that goes away without removePopUp. After removePopUp it is no longer the
    // registered one, and this does nothing.
    unregister();
}

PLTrainNextOrdersPopUp* PLTrainNextOrdersPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLTrainNextOrdersPopUp>("PLTrainNextOrdersPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("TRAIN_ORDERS_TITLE"));
    popUp->buttonText_->setString(text("TRAIN_ORDERS_SHORT_CUT_BUTTON_MESG"));
    popUp->loading_->setString(text("LOADING"));
    popUp->initView();
    popUp->setUp(popUp->background_, {popUp->menu_});
    SoundManager::sharedSoundManager()->playOrderItemsMissingEffect();
    trainOrders()->setNextTrainOrdersPopUp(popUp);
    trainOrders()->setNextOrdersPopUpOpened(true);
    return popUp;
}

// The goods

void PLTrainNextOrdersPopUp::initView() {
    goods_.clear();
    const WTMap* cars = trainOrders()->getOrdersMap();
    displayLoading(cars != nullptr);
    // Nothing is scheduled in this case, so the loading text stays until initView is called again.
    if (!cars) return;
    // Sorts the goods by the id of their first order, compared as text: an id "10" comes before
    // "2". Goods without orders are left out.
    std::map<std::string, std::string> byOrder;
    for (const auto& [good, car] : *cars) {
        const auto* list = dynamic_cast<const WTArray*>(car.get());
        if (list && list->count() > 0) byOrder[list->getValueAtIndex<PLTrainOrderModel>(0)->getOrderId()] = good;
    }
    for (const auto& [order, good] : byOrder) goods_.push_back(good);
    createTableView();
    schedule(BIND(this, updateTrainTimer), 1);
    // Fills the labels at once instead of a second later. It also has to follow displayLoading,
    // which shows the purchase parts whether or not a shortcut is offered.
    updateTrainTimer(0);
}

void PLTrainNextOrdersPopUp::displayLoading(bool loaded) {
    loading_->setVisible(!loaded);
    for (Node* part :
        std::initializer_list<Node*>{goodsBackground_, priceIcon_, timer_, purchase_, title_, timerTitle_, price_, buttonText_})
        part->setVisible(loaded);
}

// The file has room for two rows; a usual train fills one.
void PLTrainNextOrdersPopUp::createTableView() {
    const Size room = tableNode_->getContentSize();
    if (static_cast<int>(goods_.size()) <= GOODS_A_ROW && room.height > ROW) {
        // If the room were 300 high and ROW 140, spare would be 160: the table node shrinks to
        // 140, and the background loses 160 and moves down by 80, which keeps its lower edge in
        // place if it is anchored in the middle. On a later call the height equals ROW, so nothing
        // shrinks twice.
        const float spare = room.height - ROW;
        tableNode_->setContentSize({room.width, ROW});
        goodsBackground_->setContentSize({goodsBackground_->getContentSize().width, goodsBackground_->getContentSize().height - spare});
        goodsBackground_->setPositionY(goodsBackground_->getPositionY() - spare / 2);
        closeGap(background_, tableNode_->getPositionY() + room.height, spare);
    }
    if (goods_.empty()) {
        if (table_) table_->removeFromParent();
        table_ = nullptr;
    } else if (table_) {
        table_->reloadData();
    } else {
        table_ = PLCustomTableView::createInPopUp(this, tableNode_);
    }
}

int PLTrainNextOrdersPopUp::numberOfCellsInTableView(TableView*) {
    // Rounds up: 4 goods give (4 + 2) / 3 = 2 rows, and no goods give 0.
    return (static_cast<int>(goods_.size()) + GOODS_A_ROW - 1) / GOODS_A_ROW;
}

TableViewCell* PLTrainNextOrdersPopUp::tableCellAtIndex(TableView* table, int row) {
    auto* cell = dynamic_cast<PLTrainNextOrdersCell*>(table->dequeueCell());
    if (!cell) cell = PLTrainNextOrdersCell::getInstance();
    if (!cell) return nullptr;
    const auto good = [this, row](std::size_t place) {
        const std::size_t index = static_cast<std::size_t>(row * GOODS_A_ROW) + place;
        // Places past the end stay empty: with 4 goods, row 1 gets the fourth and two empty
        // strings.
        return index < goods_.size() ? goods_[index] : std::string();
    };
    if (goods_.size() == 1) cell->updateCell("", goods_.front(), "");
    else cell->updateCell(good(0), good(1), good(2));
    return cell;
}

// The time

void PLTrainNextOrdersPopUp::updateTrainTimer(float) {
    const PLTrainModel* train = trainOrders()->getTrainObject();
    if (!train) return trainIsHere(false);
    const std::int64_t now = ::now(), wait = train->getTrainArrivedAt() - now,
                       stay = wait + trainOrders()->getTrainOnStationInterval();
    // With the arrival at 1000 and 600 seconds at the station, a now of 900 gives wait 100 and
    // stay 700, so 100 seconds to the arrival are shown. At 1200 they are -200 and 400, and the
    // train is here. At 1700 stay is -100, so it is not, and left is held at 0.
    const bool here = wait <= 0 && stay >= 0;
    const std::int64_t left = std::max<std::int64_t>(0, here ? stay : wait);
    // At least 1, so that the cost is never worked out against a whole of 0.
    const std::int64_t whole =
        std::max<std::int64_t>(1, here ? trainOrders()->getTrainOnStationInterval() : trainOrders()->getTrainArrivalInterval());
    timerTitle_->setString(text(here ? "TRAIN_ORDERS_LEAVE_MESG" : "TRAIN_ORDERS_ARRIVE_MESG"));
    timer_->setString(PLUtil::getDigitalFormattedTime(left));
    showShortcut(PLUtil::getSpeedUpCost(trainOrders()->getTrainShortcutCost(), left, whole));
    if (here) trainIsHere(true);
}

void PLTrainNextOrdersPopUp::showShortcut(int cost) {
    const bool offered = cost > 0 && !trainOrders()->isTrainMoving() && !isVisiting();
    shortcut_.show(cost, price_, purchase_);
    // Comes after show, so that offered has the last word on the button.
    purchase_->setEnabled(offered);
    for (Node* part : std::initializer_list<Node*>{purchase_, priceIcon_, price_, buttonText_}) part->setVisible(offered);
}

void PLTrainNextOrdersPopUp::trainIsHere(bool hasTrain) {
    // closePopUp may release this popup while the method is still running.
    const Ref<PLTrainNextOrdersPopUp> alive(this);
    // Stopped by name, which has to match the method that initView schedules.
    unschedule("updateTrainTimer");
    hud()->hideInformationBox(false);
    popUps()->closePopUp(this);
    PLTrainOrdersPopUp* popUp = hasTrain ? PLTrainOrdersPopUp::getInstance() : nullptr;
    if (!popUp) return;
    popUps()->addAndShowPopUp(popUp);
    popUp->populateOrdersView();
}

// Its buttons

void PLTrainNextOrdersPopUp::purchaseButtonPressed() {
    const Ref<PLTrainNextOrdersPopUp> alive(this);
    const bool comes = trainOrders()->performTrainArrivalShortCutTask();
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    if (comes) popUps()->closePopUp(this);
}

void PLTrainNextOrdersPopUp::unregister() {
    // Another popup may have registered since; one that is destroyed late must not wipe that
    // entry.
    if (!trainOrders() || trainOrders()->getNextTrainOrdersPopUp() != this) return;
    trainOrders()->setNextTrainOrdersPopUp(nullptr);
    trainOrders()->setNextOrdersPopUpOpened(false);
}

void PLTrainNextOrdersPopUp::removePopUp() {
    const Ref<PLTrainNextOrdersPopUp> alive(this);
    trainOrders()->resourceNeededCallback(false, 0);
    hud()->hideInformationBox(false);
    unregister();
    removeFromParent();
}

// Touches

bool PLTrainNextOrdersPopUp::ccTouchBegan(Touch* touch, Event* event) {
    // The base class decides first; a touch that it refuses never reaches the goods.
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    if (const auto* cell = dynamic_cast<PLTrainNextOrdersCell*>(press_.began(touch, table_)))
        hud()->showInformationBox(cell->getSelectedItemKey(), kInformationDescription, 1);
    return true;
}

void PLTrainNextOrdersPopUp::ccTouchEnded(Touch* touch, Event*) {
    if (press_.ended(touch)) hud()->hideInformationBox(false);
}

// The layout

bool PLTrainNextOrdersPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"tableNode", tableNode_}, {"titleLbl_", title_}, {"trainTimeTitleLbl_", timerTitle_}, {"trainTimeLbl_", timer_},
        {"priceIcon", priceIcon_}, {"priceLabel", price_}, {"buttonTextLbl_", buttonText_}, {"purchaseMenuItem_", purchase_},
        {"buttonsMenu_", menu_}, {"trainLoadingLbl_", loading_}, {"itemImgsBG", goodsBackground_},
        {"backgroundSprite_", background_}});
}

MenuHandler PLTrainNextOrdersPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}, {"crossButtonPressed:", BIND(this, closeByCross)}});
}
