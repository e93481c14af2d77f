/*
 * Fills the currency store from the item catalogue, lays the items out in rows of three and
 * carries a purchase from the finger to the overlay. getInstance reads the layout, gathers and
 * sorts the items of one currency and builds the table, which then asks back for its rows. A touch
 * puts its cell into pressed_; when the finger lifts, the card is checked again and its product
 * goes to PLInAppOverlay together with this popup as the delegate. waitForOutside(true) opens the
 * wait before a purchase or a restore, and the delegate's answers end it with
 * waitForOutside(false).
 */
#include "PLInAppPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLEarnCurrencyPopUp.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLInAppCell.h"
#include "PLInAppOffersManager.h"
#include "PLInAppOverlay.h"
#include "PLPopUpManager.h"
#include "PLSponsorPayOffersManager.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGStore.h"
#include "WTMapI.h"
#include "WTUtil.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/MessageBox.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLInAppPopUp);

namespace {

constexpr const char* STORE_KEY = "2";
constexpr int PLACES = 3;
// ROW repeats the height that cellSizeForTable returns in the header. Change both together, or a
// list of one row gets a frame that does not fit it.
constexpr float ABOVE_FIRST_ROW = 300, ROW = 204;

void showScreen(const char* name) { PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName(name); }

}

PLInAppPopUp* PLInAppPopUp::create() { return createObject<PLInAppPopUp>(); }
PLInAppPopUp::PLInAppPopUp() = default;
PLInAppPopUp::~PLInAppPopUp() = default;

// Gives null when the layout cannot be read. The bound members are used right after reading
// without a check, so the layout must name them.
PLInAppPopUp* PLInAppPopUp::getInstance(kGPremiumItemType type) {
    auto* popUp = LayoutReader().read<PLInAppPopUp>("PLInAppPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->initViewFor(type);
    popUp->restoreText_->setString(text("TEXT_BUTTON_RESTORE"));
    popUp->freeText_->setString(text(type == kPremiumCoins ? "EARN_FREE_COINS" : "EARN_FREE_GEMS"));
    popUp->refreshCurrencyTab();
    popUp->setUp(popUp->background_, {popUp->menu_});
    showScreen("Gems Shop Screen");
    return popUp;
}

// May run again with another type: items_ is emptied first, and createTableView then reloads,
// makes or takes down the table to suit what was found.
void PLInAppPopUp::initViewFor(kGPremiumItemType type) {
    currencyType_ = type;
    title_->setString(text(type == kPremiumCoins ? "GET_COINS" : "GET_GEMS"));
    items_.clear();
    const auto* store = VGObject::get<VGStore>(STORE_KEY);
    const WTMapI* categories = store ? store->getCategories() : nullptr;
    // Gems come from the first category and coins from the second, so fewer than two leave the
    // list empty for either type. The popup opens all the same.
    if (categories && categories->count() >= 2) {
        auto category = categories->begin();
        if (type == kPremiumCoins) ++category;
        const float version = WTUtil::getBundledVersion();
        if (const WTMapI* items = store->getItemsForCategory(static_cast<unsigned>(category->first)))
            for (const auto& [number, value] : *items)
                if (auto* item = dynamic_cast<PLVGInAppItem*>(value.get());
                    item && item->getShouldDisplay() &&
                    PLUtil::doVersionExistsBetween(version, item->getMinmumVersion(), item->getMaximumVersion()))
                    items_.emplace_back(item);
    }
    // Sorted before the table is built, because a row finds its items by their position in items_.
    sortInappItems();
    createTableView();
}

void PLInAppPopUp::sortInappItems() {
    // Stable, so items of equal display order stay as the category gave them: orders 2, 1, 2
    // become 1, the first 2, the second 2.
    std::ranges::stable_sort(items_, {}, [](const Ref<PLVGInAppItem>& item) { return item->getDisplayOrder(); });
}

void PLInAppPopUp::refreshCurrencyTab() {
    const PLUser* player = game()->getUser();
    const bool coins = currencyType_ == kPremiumCoins;
    currencyIcon_->setPicture(coins ? "coin_icon.png" : "gem_icon.png");
    balance_->setString(PLUtil::getAmountText(coins ? player->getCoins() : player->getBucks()));
}

// The list

void PLInAppPopUp::createTableView() {
    if (!items_.empty() && table_) {
        table_->reloadData();
    } else if (!items_.empty()) {
        // Up to 3 items make one row, so the list is cut to 204 and the background loses as much.
        // 4 items make two rows and keep the size of the layout. The node is resized before the
        // table is made from it.
        if (items_.size() <= PLACES) {
            tableNode_->setContentSize({tableNode_->getContentSize().width, ROW});
            closeGap(background_, ABOVE_FIRST_ROW, ROW);
        }
        table_ = PLCustomTableView::createInPopUp(this, tableNode_);
    } else if (const Ref<PLCustomTableView> old = std::exchange(table_, nullptr)) {
        // The table asks this popup for its rows, so that tie is cut before it is removed. The
        // local Ref keeps the table alive through both calls.
        old->setDataSource(nullptr);
        old->removeFromParent();
    }
    // Sales and bonuses begin and end while the player looks at them, and while he is away.
    if (PLInAppOffersManager::sharedInstance()->getInAppOffersRemainingTime() > 0) schedule(BIND(this, renewOffers), 1);
}

// Not under the finger that agrees to a price: that is looked at again when it lifts.
void PLInAppPopUp::renewOffers() {
    // An empty list has no table, but then the row count is 0 and table_ is not touched. A row
    // that has no cell at the moment is passed over, since the cast of null gives null.
    for (int row = 0; !pressed_ && row < numberOfCellsInTableView(table_); ++row)
        if (auto* cell = dynamic_cast<PLInAppCell*>(table_->cellAtIndex(row))) cell->renderInAppOffersView();
}

void PLInAppPopUp::reloadTableView() {
    if (table_) table_->reloadData();
}

// Rounds up: 3 items give (3 + 2) / 3 = 1 row, 4 give 2, and none gives 0.
int PLInAppPopUp::numberOfCellsInTableView(TableView*) { return (static_cast<int>(items_.size()) + PLACES - 1) / PLACES; }

TableViewCell* PLInAppPopUp::tableCellAtIndex(TableView* table, int row) {
    // A dequeued cell still carries what its former row put there, so updateCell gets all three
    // places each time, null for those without an item.
    auto* cell = dynamic_cast<PLInAppCell*>(table->dequeueCell());
    if (!cell) cell = PLInAppCell::getInstance();
    const auto item = [&](int place) {
        // Row 1, place 2 is index 5. With 5 items that lies past the end, and the place gets null.
        const auto index = static_cast<std::size_t>(row * PLACES + place);
        return index < items_.size() ? items_[index].get() : nullptr;
    };
    if (cell) cell->updateCell(item(0), item(1), item(2));
    return cell;
}

// Buying

bool PLInAppPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    // Claims the touch but lets it reach no card, so that no second purchase starts beside the
    // first.
    if (!canBeRemoved_) return true;
    // Null from press_ leaves pressed_ as it was, so a further finger that hits nothing does not
    // drop the cell of the first. The cast relies on tableCellAtIndex putting nothing but
    // PLInAppCell into this table.
    if (auto* cell = static_cast<PLInAppCell*>(press_.began(touch, table_))) pressed_ = cell;
    return true;
}

void PLInAppPopUp::ccTouchCancelled(Touch* touch, Event*) {
    if (press_.ended(touch)) pressed_ = nullptr;
}

// Who leaves the card before he lifts the finger does not want to pay.
void PLInAppPopUp::ccTouchEnded(Touch* touch, Event*) {
    if (!press_.ended(touch)) return;
    // Emptied before the checks that may return early, or renewOffers would stay blocked. The
    // local Ref holds the cell even if the table lets go of it.
    const Ref<PLInAppCell> cell = std::exchange(pressed_, nullptr);
    PLInAppCard& card = cell->selected();
    if (!card.getItem() || !touch->hasSeen(card.getCard()) ||
        !card.getCard()->getBoundingBox().contains(cell->convertTouchToNodeSpace(touch)))
        return;
    // If the card cannot stand by what it showed, nothing is bought and the list is drawn anew for
    // the player to decide again.
    if (!card.keepsItsWord()) return reloadTableView();
    // The wait opens before the purchase is asked for. An answer given within buyItem itself would
    // otherwise come before the wait and leave the popup locked.
    waitForOutside(true);
    PLInAppOverlay::sharedInstance(true)->buyItem(card.getProductId(), this, false);
}

void PLInAppPopUp::showWaiting(bool waits) {
    for (MenuItem* button : {crossButton_.get(), restoreButton_.get(), freeButton_.get()}) button->setEnabled(!waits);
}

void PLInAppPopUp::inAppFailedForIdentifier() { waitForOutside(false); }

void PLInAppPopUp::inAppSuccessForIdentifier() {
    waitForOutside(false);
    // The balance is read in a scheduled call of its own and not inside the overlay's answer.
    scheduleOnce(BIND(this, refreshCurrencyTab), 0);
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}

void PLInAppPopUp::inAppRestoreSuccess() {
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
    restored("TEXT_INAPP_RESTORE_SUCCESSFUL", "CONGRATULATION_TEXT");
}

void PLInAppPopUp::inAppRestoreFailed() { restored("TEXT_INAPP_RESTORE_FAILED", "OOPS_TEXT"); }

// Both outcomes of a restore end here. It undoes the two things that restoreInApps began, the wait
// and the indicator, before the message appears.
void PLInAppPopUp::restored(const char* message, const char* title) {
    waitForOutside(false);
    PLInAppOverlay::sharedInstance(true)->hideIndicatorDialog();
    MessageBox::show(text(message), text(title));
}

// What the kits say

void PLInAppPopUp::munerisProcessStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }

void PLInAppPopUp::onSponsorPayActivityResponse(kPLSponsorPayRequest, int) {
    // Closing may release the last reference to this popup, so it is held until the method
    // returns.
    const Ref<PLInAppPopUp> alive(this);
    popUps()->closePopUp(this);
    game()->getSponsorPayManager()->awardPendingGems();
}

void PLInAppPopUp::currencyCredited() { scheduleOnce(BIND(this, refreshCurrencyTab), 0); }

// Its buttons

void PLInAppPopUp::closeButtonPressed() {
    showScreen("Main Gameplay");
    closeByCross();
}

void PLInAppPopUp::restoreInApps() {
    waitForOutside(true);
    PLInAppOverlay::sharedInstance(true)->showIndicatorDialog();       // a store may take its time
    PLInAppOverlay::sharedInstance(true)->restorePurchases(this);
}

void PLInAppPopUp::offerWallPressed() {
    // Made before this popup closes: if it cannot be had, the store stays open and the player is
    // not left with nothing.
    const Ref<PLEarnCurrencyPopUp> free = PLEarnCurrencyPopUp::getInstance();
    if (!free) return;
    const Ref<PLInAppPopUp> alive(this);
    popUps()->closePopUp(this);
    popUps()->open(free, kPopUpNoTag);
}

// Leaves the overlay first and the parent last, since removeFromParent may release the last
// reference. The indicator is hidden too, because the popup may go while a restore is still
// running.
void PLInAppPopUp::removePopUp() {
    PLInAppOverlay::sharedInstance(true)->removeDelegate(this);
    PLInAppOverlay::sharedInstance(true)->hideIndicatorDialog();
    removeFromParent();
}

bool PLInAppPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The strings are the names used in the layout and need not resemble the members:
    // earnGemsLabel_ lands in freeText_. A member can be renamed freely, a string cannot.
    return bindMembers(this, target, name, node, {
        {"tableNode", tableNode_}, {"menuButton_", menu_}, {"titleLabel", title_}, {"crossButton_", crossButton_},
        {"earnGemsLabel_", freeText_}, {"backgroundSprite_", background_}, {"currencyImageIcon", currencyIcon_},
        {"currencyStatLabel", balance_}, {"restoreLbl", restoreText_}, {"restoreBtn", restoreButton_}, {"offerWallBtn_", freeButton_}});
}

MenuHandler PLInAppPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"restoreInApps:", BIND(this, restoreInApps)}, {"closeButtonPressed:", BIND(this, closeButtonPressed)},
            {"offerWallPressed:", BIND(this, offerWallPressed)}});
}
