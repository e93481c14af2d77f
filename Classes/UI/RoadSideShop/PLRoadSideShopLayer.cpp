/*
 * Runs the board of the roadside shop, for the player's own stall as well as for a neighbour's.
 * getInstance builds the board and decides once, in visiting_, whose stall it is. The table asks
 * for its rows through numberOfCellsInTableView and tableCellAtIndex, and a tap comes back through
 * cellPressed; all three must agree on the order of places, friends row and gems row. On the own
 * stall, changes to the places are noted with PLDeltaManager, and then the row or the whole table
 * is drawn again.
 */
#include "PLRoadSideShopLayer.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLAnalyticsManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLDeltaManager.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLInviteFriendsPopUp.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLProfileImageManager.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadSideShopTVCell.h"
#include "PLRoadsideShop.h"
#include "PLRssItemDeleteLayer.h"
#include "PLSavePause.h"
#include "PLSocialModelTwo.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUIRoadsideShop.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGUnlockInfo.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"
#include "marketingSdksX.h"

LAYOUT_CLASS(PLRoadSideShopLayer);

namespace {

constexpr int TABLE_PRIORITY = -135;

}

PLRoadSideShopLayer* PLRoadSideShopLayer::create() { return createObject<PLRoadSideShopLayer>(); }
PLRoadSideShopLayer::PLRoadSideShopLayer() = default;
PLRoadSideShopLayer::~PLRoadSideShopLayer() {
    if (marketingSdksX::showsAmazonAds()) marketingSdksX::sharedInstance()->removeAmazonAds();
    // A tag of -1 means that no picture was asked for. The others are withdrawn, so that a picture
    // arriving late does not reach a destroyed board.
    for (const Beside& side : friends_)
        if (side.tag >= 0) PLProfileImageManager::getSharedInstance(true)->resetDelegateForTag(side.tag);
}

PLRoadSideShopLayer* PLRoadSideShopLayer::getInstance(PLUIRoadsideShop* building, int index) {
    auto* popUp = LayoutReader().read<PLRoadSideShopLayer>("PLRoadSideShop.ccbi");
    if (!popUp || !building) return nullptr;
    popUp->building_ = building;
    popUp->visiting_ = isVisiting();
    // At a neighbour's the first advertised place replaces the index passed in, so the board opens
    // where the advertisement is. Without one the index stays.
    for (int i = 0; popUp->visiting_ && i < stall()->getAvaliableSlotsCount(); ++i)
        if (stall()->getSlotAtIndex(i)->getStatus() == kShopSlotAdvertised) {
            index = i;
            break;
        }
    // Has to come before refreshFriendsOnShop below, which is given this index: on the own stall
    // it gets -1.
    if (!popUp->visiting_) game()->setFriendNeighborIndex(-1);
    popUp->title_->setString(WTLocaleManager::sharedInstance()->getValueForKey("RSSHOP_TITLE_POSTFIX", {farmOwner()->getUserName()}));
    PLUtil::adjustLabelFontSize(popUp->title_, 10, 34);
    popUp->table_ = PLCustomTableView::create(popUp, popUp->tableNode_->getContentSize());
    popUp->table_->setDirection(ScrollDirection::Horizontal);
    popUp->table_->setTouchPriority(TABLE_PRIORITY);
    popUp->tableNode_->addChild(popUp->table_);
    // The indices 0 to 3 leave the table at its start.
    if (index > 3) popUp->table_->scrollToIndex(index, 4);
    popUp->refreshFriendsOnShop(game()->getFriendNeighborIndex());
    for (const Beside& side : popUp->friends_) PLUtil::exactFitResolution(side.node);
    popUp->setUp(popUp->board_, {popUp->menu_, popUp->friends_[Left].menu, popUp->friends_[Right].menu});
    // Taken back in removePopUp, so the two have to stay paired.
    stall()->setIsRoadSideShopOpened(true);
    // Needs the table created above, because a newly earned place reloads it.
    if (!popUp->visiting_) popUp->checkSlotUnlockWithFriends();
    if (PLTutorialManager* tutorial = game()->getTutorialManager(); !tutorial->isDone(kStepShop)) tutorial->playTutorial(kStepShop);
    // Put off rather than called here, so the advertisement is loaded after the board has been
    // returned to the caller.
    popUp->scheduleOnce(BIND(popUp, loadAmazonAd), 0);
    return popUp;
}

void PLRoadSideShopLayer::loadAmazonAd() {
    if (marketingSdksX::showsAmazonAds()) marketingSdksX::sharedInstance()->loadAmazonAds(this);
}

void PLRoadSideShopLayer::onMarketingSDKsProcessStarted() {
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
}

// The places

void PLRoadSideShopLayer::reloadTableView() { table_->reloadData(); }

void PLRoadSideShopLayer::showPlace(const PLShopSlotModel* slot) {
    // The place is found by its address, not by its content. Rows that have no cell at the moment
    // are passed over; they get their content from tableCellAtIndex when they appear.
    for (int i = 0; i < stall()->getAvaliableSlotsCount(); ++i)
        if (auto* cell = dynamic_cast<PLRoadSideShopTVCell*>(table_->cellAtIndex(i)); cell && stall()->getSlotAtIndex(i) == slot)
            cell->updateCell(slot);
}

void PLRoadSideShopLayer::reloadOpenBoard() {
    // Found by its tag, so a caller needs no pointer to the board, and nothing happens when none
    // is open.
    auto* board = hud()->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop);
    if (board) board->scheduleOnce(BIND(board, reloadTableView), 0);
}

bool PLRoadSideShopLayer::isFriendsCellShown() const { return !visiting_ && building_->getCurrentUnlockFriendCount() > 0; }

int PLRoadSideShopLayer::numberOfCellsInTableView(TableView*) {
    const PLVGUnlockInfo* next = visiting_ ? nullptr : building_->getCurrentUnlockPremiumCostInfo();
    // The two conditions count as 0 or 1. With 6 places and both extra rows this gives 8: indices
    // 0 to 5 are places, 6 is the friends row and 7 the gems row. Without the friends row the gems
    // row moves up to 6.
    return stall()->getAvaliableSlotsCount() + isFriendsCellShown() + (next && next->getCost() > 0);
}

TableViewCell* PLRoadSideShopLayer::tableCellAtIndex(TableView* table, int index) {
    auto* cell = dynamic_cast<PLRoadSideShopTVCell*>(table->dequeueCell());
    if (!cell) cell = PLRoadSideShopTVCell::getInstance();
    if (!cell) return nullptr;
    cell->setBoard(this);
    // A reused cell may still show another place, so each branch fills it anew. The order of the
    // branches follows the count in numberOfCellsInTableView.
    if (const PLShopSlotModel* slot = stall()->getSlotAtIndex(index)) cell->updateCell(slot);
    else if (isFriendsCellShown() && index == stall()->getAvaliableSlotsCount())
        cell->updateCellForAddCell(kPremiumNone, building_->getCurrentUnlockFriendCount());
    else if (const PLVGUnlockInfo* next = building_->getCurrentUnlockPremiumCostInfo())
        cell->updateCellForAddCell(next->getCurrancyType(), next->getCost());
    return cell;
}

void PLRoadSideShopLayer::cellPressed(int index, Point world) {
    PLShopSlotModel* slot = stall()->getSlotAtIndex(index);
    // An index with a place goes to buying or to the own stall; those behind the places can only
    // be the extra rows.
    if (slot) return visiting_ ? buy(slot, world) : openPlace(slot, index, world);
    if (isFriendsCellShown() && index == stall()->getAvaliableSlotsCount()) addSlotThroughFriendsCellClicked();
    else addSlotThroughGemsCellClicked();
}

// The own stall

void PLRoadSideShopLayer::openPlace(PLShopSlotModel* slot, int index, Point world) {
    if (slot->getStatus() == kShopSlotSold) return collect(slot, world);
    // Neither sold nor empty means that the goods are still on offer, so the layer for removing
    // them opens instead of the selection.
    if (slot->getStatus() != kShopSlotEmpty) {
        game()->getPopUpManager()->open(PLRssItemDeleteLayer::getInstance(slot, this), kPopUpNoTag);
        return;
    }
    tapSound();
    // The top display is hidden only if the panel really opened, since it is the panel that shows
    // it again on closing.
    if (game()->getPopUpManager()->open(PLRoadSideItemSelectionPanel::getInstance(this, index), kPopUpNoTag)) hud()->hideTopHud(true);
}

// The place is emptied before it pays, so that a second tap finds nothing.
void PLRoadSideShopLayer::collect(PLShopSlotModel* slot, Point world) {
    {
        const PLSavePause pause = PLSavePause::begin("the coins of a sale are being taken");
        PLDeltaManager::sharedDeltaManager(true)->removeObject(slot, kObjectShopSlot);
        slot->setStatus(kShopSlotEmpty);
        stall()->CollectSoldItemReward(slot);
    }
    SoundManager::sharedSoundManager()->playCoinsCollectEffect();
    const PLMainController* controller = PLMainController::getMainController();
    // Only for show: the reward has been booked already, so nothing is lost without a main layer.
    // The price can still be read, as emptying the place changed just its status.
    if (controller && controller->getMainLayer())
        makeRef<PLBezierEffectControlLayer>()->createBezierStars(
            controller->getMainLayer()->convertToNodeSpace(world), static_cast<int>(slot->getPrice()), kBezierCoins, "coin_icon.png", 0.7f);
    showPlace(slot);
}

// Places that the player's friends have earned meanwhile.
void PLRoadSideShopLayer::checkSlotUnlockWithFriends() {
    PLRoadsideShop* model = PLRoadSideShopManager::getRoadSideShopModel();
    bool added = false;
    // Each pass adds one place and moves the building on to its next demand, so several can be
    // earned at once. If addNewSlot accepts demands of 3 and 5 friends and refuses 10, two places
    // are added and the loop ends.
    while (model && isFriendsCellShown() && stall()->addNewSlot(kPremiumNone, building_->getCurrentUnlockFriendCount())) {
        PLAnalyticsManager::sharedPLAnalyticsManager()->logNewSlotAdded(
            "ROADSIDEADDSLOTFRIENDS", stall()->getAvaliableSlotsCount(), building_->getCurrentUnlockFriendCount(), "friends");
        building_->increamentAvaliableSlotCount();
        building_->increamentSocialInfoIndex();
        added = true;
    }
    if (!added) return;
    // Noted once after the loop, however many places were added.
    PLDeltaManager::sharedDeltaManager(true)->addObject(model, kObjectRoadsideShop);
    reloadTableView();
}

void PLRoadSideShopLayer::addSlotThroughFriendsCellClicked() {
    tapSound();
    if (marketingSdksX::showsAmazonAds()) marketingSdksX::sharedInstance()->removeAmazonAds();
    game()->getPopUpManager()->open(PLInviteFriendsPopUp::getInstance(false), kPopUpNoTag);
}

void PLRoadSideShopLayer::addSlotThroughGemsCellClicked() {
    const PLVGUnlockInfo* next = building_->getCurrentUnlockPremiumCostInfo();
    PLRoadsideShop* model = PLRoadSideShopManager::getRoadSideShopModel();
    if (!next || next->getCost() < 1 || !model) return;
    // Kept for the log below, which is written after the building has moved on to its next price.
    const int cost = next->getCost();
    {
        const PLSavePause pause = PLSavePause::begin("a place of the shop is being bought");
        // A refusal leaves before the building's counters move, so the same place stays on offer
        // at the same price.
        if (!stall()->addNewSlot(next->getCurrancyType(), next->getCost())) return;
        building_->increamentAvaliableSlotCount();
        building_->increamentPremiumInfoIndex();
        PLDeltaManager::sharedDeltaManager(true)->addObject(model, kObjectRoadsideShop);
    }
    PLAnalyticsManager::sharedPLAnalyticsManager()->logNewSlotAdded("ROADSIDEADDSLOTGEMS", stall()->getAvaliableSlotsCount(), cost, "gems");
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    reloadTableView();
}

// Leaving

void PLRoadSideShopLayer::removePopUp() {
    stall()->setIsRoadSideShopOpened(false);
    stall()->showBlinkNotificationOnshop();
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (visiting_ && tutorial && !tutorial->isDone(kStepLikeNeighbour)) tutorial->playTutorial(kStepLikeNeighbour);
    // Stands last, because it may drop the last reference to the board, and no member is touched
    // after it.
    removeFromParent();
}

bool PLRoadSideShopLayer::assignMember(Object* target, const char* name, Node* node) {
    // Both sides share one structure in friends_, picked by Left or Right. The strings follow the
    // spelling in the layout and have to stay as they are there.
    return bindMembers(this, target, name, node,
        {{"boardSp_", board_}, {"titleLabel_", title_}, {"tableViewNode_", tableNode_}, {"crossButtonMenu_", menu_},
            {"leftFriendNode", friends_[Left].node}, {"rightFriendNode", friends_[Right].node}, {"leftFriendDP_", friends_[Left].picture},
            {"rightFriendDP_", friends_[Right].picture}, {"leftFrindNameLabel_", friends_[Left].name},
            {"rightFrindNameLabel_", friends_[Right].name}, {"leftButtonsMenu_", friends_[Left].menu},
            {"rightButtonsMenu_", friends_[Right].menu}, {"leftFriendShopButton_", friends_[Left].visit},
            {"rightFriendShopButton_", friends_[Right].visit}});
}

MenuHandler PLRoadSideShopLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"crossButtonClicked:", BIND(this, closeByCross)}, {"leftFriendButtonClicked:", deliberate(BIND(this, leftFriendButtonClicked))},
            {"rightFriendButtonClicked:", deliberate(BIND(this, rightFriendButtonClicked))}});
}
