/*
 * Runs the popup that lists the goods of the barn or the silo, three to a row, with a bar for the
 * room used. Creation loads the goods and the table first and draws the bar and the upgrade button
 * last; a sale repeats both steps. A touch goes through press_ to find the cell under the finger,
 * whose key then opens both the information box and the sale bubble. While the bubble is open the
 * popup's own menu is disabled, and onHideAlert is the one place that enables it again.
 */
#include "PLStoragePopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBarnManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLItemSaleLayer.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPopUpTag.h"
#include "PLStorageCell.h"
#include "PLStorageController.h"
#include "PLStorageItemModel.h"
#include "PLStorageManager.h"
#include "PLStoragePopUpInfo.h"
#include "PLStorageUpgradePopUp.h"
#include "PLText.h"
#include "PLUIObject.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"

#include <utility>

LAYOUT_CLASS(PLStoragePopUp);

namespace {

// PLACES has to agree with the three goods that updateCell takes. The two constants are equal but
// independent of each other.
constexpr int PLACES = 3, DESCRIPTION = 3;            // the last: a view of the information box
// The child order the sale bubble gets on the background.
constexpr int BEFORE_TEXTS = 5;

}

PLStoragePopUp* PLStoragePopUp::create() { return createObject<PLStoragePopUp>(); }
PLStoragePopUp::PLStoragePopUp() = default;
PLStoragePopUp::~PLStoragePopUp() = default;

// Gives null when the layout can't be read. playSound governs only the tap sound here.
PLStoragePopUp* PLStoragePopUp::getInstance(int storageType, bool playSound) {
    auto* popUp = LayoutReader().read<PLStoragePopUp>("PLStoragePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->initViewFor(storageType);
    if (playSound) tapSound();
    popUp->setUp(popUp->background_, {popUp->menu_});
    popUp->updatePanel();
    return popUp;
}

// Runs at creation and again after each sale, so it must cope with a table that is already there.
void PLStoragePopUp::initViewFor(int storageType) {
    storageType_ = storageType;
    upgradeLabel_->setString(text("UPGRADE_LABEL"));
    storageLabel_->setString(text("STORAGE_LABEL"));
    PLUtil::adjustLabelFontSize(storageLabel_, 10, 23);
    noItem_->setString(text("NO_ITEM_AVAILABLE"));
    noUpgrade_->setString(text("NO_MORE_UPGARDE_AVAILABLE"));
    const bool barn = storageType == kStorageBarn;
    title_->setString(text(barn ? "BARN_UI_TITLE" : "SILO_UI_TITLE"));
    // adopt takes over the reference that comes with the returned array instead of adding another,
    // so items_ must not release it a second time.
    items_ = Ref<WTArray>::adopt(
        barn ? PLBarnManager::sharedBarnManager(true)->getAllStorageItemsForStorageIdR(PLCentralStorageWrapper::BARN_ID)
             : PLStorageManager::sharedStorageManager(true)->getAllStorageItemsForStorageIdR(PLCentralStorageWrapper::SILO_ID));
    // Must follow the loading of items_, since the table asks this popup for its rows.
    createTableView();
}

void PLStoragePopUp::updatePanel() {
    PLStorageController* controller = PLStorageController::sharedPLStorageController(true);
    const Ref<PLUIObject> view = controller->getStorageUIObject(storageType_);
    // Hidden before the early return, so the notice doesn't show when no building is found.
    noUpgrade_->setVisible(false);
    if (!view) return;
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    controller->populateStorageInfo(info, view);
    bar_.update(info->getUsedCap(), info->getStorageCap());
    PLUtil::adjustLabelFontSize(bar_.getUsedLabel(), 10, 24);
    PLUtil::adjustLabelFontSize(bar_.getCapacityLabel(), 10, 24);
    // While there is a next level the upgrade button stays as it is. Below, it is hidden for the
    // rest of the popup's life, as nothing here shows it again.
    if (info->isNextLevelExist()) return;
    noUpgrade_->setString(text("NO_MORE_UPGRADE_AVAILABLE"));
    noUpgrade_->setVisible(true);
    upgradeButton_->setVisible(false);
    upgradeLabel_->setVisible(false);
}

// The list

void PLStoragePopUp::createTableView() {
    // Three cases: a table with goods is reloaded, a table whose last good is gone is removed, and
    // goods without a table get a new one. With neither, only the notice shows.
    const bool any = items_ && items_->count() > 0;
    noItem_->setVisible(!any);
    if (table_ && any) {
        table_->reloadData();
    } else if (table_) {
        // The member is cleared first, and the returned Ref keeps the table alive until it has
        // left its parent.
        std::exchange(table_, nullptr)->removeFromParent();
    } else if (any) {
        table_ = PLCustomTableView::createInPopUp(this, tableNode_);
    }
}

// Rounds up to whole rows: 7 goods give (7 + 2) / 3 = 3 rows, 6 give 2 and none gives 0.
int PLStoragePopUp::numberOfCellsInTableView(TableView*) { return items_ ? (static_cast<int>(items_->count()) + PLACES - 1) / PLACES : 0; }

// Reuses a scrolled-out cell where there is one. With 7 goods, row 2 asks for indexes 6, 7 and 8;
// only 6 exists, and the other two places get null and stay empty.
TableViewCell* PLStoragePopUp::tableCellAtIndex(TableView* table, int row) {
    auto* cell = dynamic_cast<PLStorageCell*>(table->dequeueCell());
    if (!cell) cell = PLStorageCell::getInstance();
    const auto item = [&](int place) {
        const auto index = static_cast<std::size_t>(row * PLACES + place);
        return index < items_->count() ? items_->getValueAtIndex<PLStorageItemModel>(index) : nullptr;
    };
    // A new cell can be null if its layout fails, and null is then returned to the table.
    if (cell) cell->updateCell(item(0), item(1), item(2));
    return cell;
}

bool PLStoragePopUp::ccTouchBegan(Touch* touch, Event*) {
    // Returning true claims the touch, so that its end or cancellation arrives here too.
    if (!isShown()) return false;
    // With a bubble open, or no goods, the touch is claimed but starts no press; ccTouchEnded then
    // decides whether it closes the bubble.
    if (saleLayer_ || !table_) return true;
    // The cast relies on tableCellAtIndex putting nothing but PLStorageCell into this table.
    if (const auto* cell = static_cast<const PLStorageCell*>(press_.began(touch, table_))) {
        showSellPopUp(cell->getMetaKey());
        hud()->showInformationBox(cell->getMetaKey(), DESCRIPTION, 1);
    }
    return true;
}

// The finger that opened the bubble leaves it open; another one beside it puts it away, and so does one that scrolls.
void PLStoragePopUp::ccTouchEnded(Touch* touch, Event*) {
    if (press_.ended(touch)) hud()->hideInformationBox(false);
    else if (saleLayer_ && !saleLayer_->isOnBubble(touch)) onHideAlert();
}

void PLStoragePopUp::ccTouchCancelled(Touch* touch, Event*) {
    if (press_.ended(touch)) hud()->hideInformationBox(false);
    // Unlike an ordinary end, a cancelled touch closes the bubble wherever the finger was.
    onHideAlert();
}

// Selling, while the popup's own buttons rest

void PLStoragePopUp::showSellPopUp(const std::string& key) {
    // Clears an earlier bubble first, so there is one at most, and the menu is enabled again even
    // if the new bubble can't be made.
    onHideAlert();
    saleLayer_ = PLItemSaleLayer::getInstance(this, key);
    if (!saleLayer_) return;
    const Size panel = background_->getContentSize(), bubble = saleLayer_->getContentSize();
    // Equal margins on both sides: a bubble 200 wide on a panel 500 wide is placed at x 150.
    saleLayer_->setPosition({(panel.width - bubble.width) / 2, (panel.height - bubble.height) / 2});
    background_->addChild(saleLayer_, BEFORE_TEXTS);
    menu_->setEnabled(false);
}

void PLStoragePopUp::onHideAlert() {
    if (!saleLayer_) return;
    // saleLayer_ is null before the node is removed, so a repeated call stops at the check above.
    std::exchange(saleLayer_, nullptr)->removeFromParent();
    menu_->setEnabled(true);
}

// The sale has changed the stock, so list and bar are read anew. The bubble goes last, because
// hiding it gives up the popup's reference to it.
void PLStoragePopUp::onSellButtonPressed() {
    initViewFor(storageType_);
    updatePanel();
    onHideAlert();
}

// Its buttons

void PLStoragePopUp::upgradeButtonPressed() {
    // Keeps the popup alive through its own closing until the handler returns.
    const Ref<PLStoragePopUp> alive(this);
    const Ref<PLUIObject> view = PLStorageController::sharedPLStorageController(true)->getStorageUIObject(storageType_);
    if (!view) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logStorageUpgrade(storageType_ == kStorageBarn ? "BARNUPGRADE" : "SILOUPGRADE");
    popUps()->closePopUp(this);
    // The building was looked up and held before the closing, so the new popup opens for the same
    // one.
    PLStorageUpgradePopUp::openForStorage(view);
    if (PLMainController* main = PLMainController::getMainController()) main->setSelectedObject(nullptr);
}

void PLStoragePopUp::closeButtonPressed() {
    const Ref<PLStoragePopUp> alive(this);
    popUps()->closePopUp(this);
    // There may be no main controller, in which case only the popup itself closes.
    if (PLMainController* main = PLMainController::getMainController()) {
        main->removeAttributeWindow(true);
        main->setSelectedObject(nullptr);
    }
    SoundManager::sharedSoundManager()->playCancelEffect();
}

// What is told about a pressed good goes along: the finger's end is not heard any more.
void PLStoragePopUp::removePopUp() {
    hud()->hideInformationBox(false);
    removeFromParent();
}

bool PLStoragePopUp::assignMember(Object* target, const char* name, Node* node) {
    // The capacity bar gets the first try at each name; only names it doesn't take are looked up
    // in the list.
    return bar_.assignMember(this, target, name, node) || bindMembers(this, target, name, node, {
        {"tableNode", tableNode_}, {"buttonsMenu", menu_}, {"titleLabel", title_}, {"noItemLabel", noItem_},
        {"storageLabel", storageLabel_}, {"upgradeLabel", upgradeLabel_}, {"upgradeButton", upgradeButton_}, {"noUpgradeLabel", noUpgrade_},
        {"backgroundSprite_", background_}});
}

MenuHandler PLStoragePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"upgradeButtonPressed:", BIND(this, upgradeButtonPressed)}});
}
