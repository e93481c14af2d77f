/*
 * Adds up what the gained levels bring, lists it, and sets off what depends on the new level.
 * initView merges the mine, the unlocked items and the rewards into entries_ and also informs
 * orders, starter packs and prompts; createTableView then sizes and fills the list from entries_.
 * A touch on an entry shows an information box until that finger goes. What has to wait until the
 * popup has left the screen starts in removePopUp: tutorial, truck, train orders and the orders
 * board.
 */
#include "PLLevelUpPopUp.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLLevelUpCell.h"
#include "PLLevelUpCellInfo.h"
#include "PLMainController.h"
#include "PLMoleMineManager.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLPromptManager.h"
#include "PLResourceNeededInfo.h"
#include "PLStarterPackManager.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGProduct.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <cstdint>
#include <string_view>

LAYOUT_CLASS(PLLevelUpPopUp);

namespace {

constexpr int PLACES = 3;
constexpr const char* TRUCK = "1_3_2";

}

PLLevelUpPopUp* PLLevelUpPopUp::create() { return createObject<PLLevelUpPopUp>(); }
PLLevelUpPopUp::PLLevelUpPopUp() : entries_(makeRef<WTArray>()) {}
PLLevelUpPopUp::~PLLevelUpPopUp() = default;

PLLevelUpPopUp* PLLevelUpPopUp::getInstance(int newLevel, int oldLevel) {
    auto* popUp = LayoutReader().read<PLLevelUpPopUp>("PLLevelUpPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->initView(newLevel, oldLevel);
    // Needs entries_ complete, because their number decides how high the list and its frame
    // become.
    popUp->createTableView();
    popUp->setUp(popUp->background_, {popUp->menu_});
    popUp->takeAnimationManager();
    popUp->playAnimation("default");
    return popUp;
}

// What the level brings

void PLLevelUpPopUp::initView(int newLevel, int oldLevel) {
    PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
    entries_->emptyVector();
    newLevel_ = newLevel;
    oldLevel_ = oldLevel;
    // Summed in 64 bits, as one popup may cover several levels; saturated then fits the sum into
    // an int without wrapping round.
    std::int64_t coins = 0, gems = 0;
    const Ref<WTMap> unlocked = makeRef<WTMap>();
    // Starts above the old level: from 4 to 6 it handles 5 and 6. If the new level is not higher,
    // nothing is gathered.
    for (int level = oldLevel + 1; level <= newLevel; ++level) {
        levels->updateJsonFromServerFromLevel(level); // after a new start the table knows only the last one
        if (!levels->isLevelExist(level)) break;
        coins += levels->getRewardCoinsForLevel(level);
        gems += levels->getRewardBucksForLevel(level);
        // The getter hands over a reference of its own; adopt takes it without adding another, so
        // the map is released at the end of each round.
        const Ref<WTMap> items = Ref<WTMap>::adopt(levels->getUnlockedDtoItemsForLevelR(level));
        if (!items) continue;
        for (const auto& [key, value] : *items) {
            auto* entry = static_cast<PLLevelUpCellInfo*>(value.get());
            // A thing that several levels bring becomes one entry: 2 from one level and 3 from the
            // next show as +5.
            if (auto* before = unlocked->getValueForKey<PLLevelUpCellInfo>(key)) before->setCount(before->getCount() + entry->getCount());
            else unlocked->set(key, entry);
        }
        if (items->count() > 0) levels->updateBubbleCountOnShopForLevel(level);
    }
    // The order of adding is the order on screen: the mine first, then the unlocked items, then
    // coins and gems.
    unlockMoleMine();
    for (const std::string& key : VGObject::getKeysInOrder(*unlocked)) entries_->addValue(unlocked->getValueForKey(key));
    title_->setString(text("LEVEL_UP_UI_TITLE"));
    level_->setString(text("LEVEL_UP_UI_MESSAGE") + " " + std::to_string(newLevel));
    PLUtil::adjustLabelFontSize(level_, 16, 28);
    // Looks one level ahead: if none follows, the text for the last level is shown.
    unlocked_->setString(text(levels->isLevelExist(newLevel + 1) ? "UPDATED_UNBLOCK" : "LEVEL_UP_UI_LAST"));
    PLLevelController::sharedPLLevelController(true)->updateShopCountAndFlags();
    const auto reward = [this](std::int64_t amount, const char* name, const char* picture, const char* key) {
        const int count = WTConversion::saturated(amount);
        if (count > 0) entries_->addValue(makeRef<PLLevelUpCellInfo>(count, caption(name), picture, false, key));
    };
    reward(coins, "COINS_TEXT", "large_coin_icon.png", COINS_KEY);
    reward(gems, "GEMS", "large_gem_icon.png", GEMS_KEY);
    // Null when called from getInstance, which builds the table afterwards. The reload serves a
    // later call on an open popup.
    if (table_) table_->reloadData();
    if (PLOrdersManager* orders = game()->getOrdersManager())
        orders->addOrderToMapIfAvailable(Ref<WTMap>::adopt(orders->getFilledPosMapR()));
    PLStarterPackManager* starterPack = game()->getStarterPackManager();
    const bool isPackNew = starterPack && starterPack->checkAndPersistStarterPackModel(oldLevel, newLevel);
    if (KVDiscountManager* discounts = game()->getKVDiscountManager()) discounts->checkAndPersistStarterPackModel(oldLevel, newLevel);
    // One of them follows this popup and what begins after it. A start that shows it again finds the pack no longer new, but called for.
    PLPromptManager* prompts = game()->getPromptManager();
    if (isPackNew) prompts->callFor(kPromptPackOfLevel);
    else if (!prompts->isCalledFor(kPromptPackOfLevel)) prompts->callFor(kPromptOfferOfLevel);
}

void PLLevelUpPopUp::unlockMoleMine() {
    PLMoleMineManager* mine = game()->getMoleMineManager();
    if (!mine || !isReached(mine->getMoleMineUnlockLevel())) return;
    mine->unlockMoleMine();
    // The count of 0 keeps the cell from showing an amount, and the key lets ccTouchBegan tell the
    // mine from other entries.
    entries_->addValue(makeRef<PLLevelUpCellInfo>(0, text("MOLE_MINE_NAME_TEXT"), "mine.png", true, PLLevelUpCellInfo::MOLE_MINE));
}

// The list

const PLLevelUpCellInfo* PLLevelUpPopUp::entryAt(int index) const {
    // A negative index turns into a huge number in the cast, so one comparison guards both ends.
    // Null leaves the place empty.
    return static_cast<std::size_t>(index) < entries_->count()
               ? entries_->getValueAtIndex<PLLevelUpCellInfo>(static_cast<std::size_t>(index))
               : nullptr;
}

void PLLevelUpPopUp::createTableView() {
    const int count = static_cast<int>(entries_->count());
    if (table_) return count > 0 ? table_->reloadData() : table_->removeFromParent();
    const Size place = tableNode_->getContentSize(), row = cellSizeForTable(nullptr);
    // Up to 3 entries fill at most one row, so the list and its frame lose the height of a row.
    // For instance, a node at y 100 that is 400 high, with rows of 150, becomes 250 high, and the
    // gap closes from 350, its new upper edge.
    if (count <= PLACES) {
        tableNode_->setContentSize({place.width, place.height - row.height});
        closeGap(background_, tableNode_->getPositionY() + place.height - row.height, row.height);
    }
    // Without entries the frame is still closed up, but no table is made.
    if (count == 0) return;
    table_ = PLCustomTableView::createInPopUp(this, tableNode_);
}

// Rounds up: 7 entries give (7 + 2) / 3 = 3 rows.
int PLLevelUpPopUp::numberOfCellsInTableView(TableView*) { return (static_cast<int>(entries_->count()) + PLACES - 1) / PLACES; }

TableViewCell* PLLevelUpPopUp::tableCellAtIndex(TableView* table, int row) {
    auto* cell = dynamic_cast<PLLevelUpCell*>(table->dequeueCell());
    if (!cell) cell = PLLevelUpCell::getInstance();
    // With 7 entries row 2 asks for 6, 7 and 8, and the last two come back as null.
    if (cell) cell->updateCell(entryAt(row * PLACES), entryAt(row * PLACES + 1), entryAt(row * PLACES + 2));
    return cell;
}

bool PLLevelUpPopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    const auto* cell = static_cast<const PLLevelUpCell*>(press_.began(touch, table_));
    if (!cell) return true;
    const bool mine = cell->getMetaKey() == PLLevelUpCellInfo::MOLE_MINE;
    // The mine has a text of its own. For other entries the key itself is passed on, and the kind
    // of message tells the box how to take it.
    const std::string shown = mine ? text("MINE_UNLOCK_INFO_TEXT") : cell->getMetaKey();
    hud()->showInformationBox(shown, mine ? kInformationMessage : kInformationDescription, 1);
    return true;
}

void PLLevelUpPopUp::ccTouchEnded(Touch* touch, Event*) {
    // Goes by the finger that press_ follows, so another one lifting does not hide the box.
    if (press_.ended(touch)) hud()->hideInformationBox(false);
}

void PLLevelUpPopUp::ccTouchCancelled(Touch* touch, Event* event) { ccTouchEnded(touch, event); }

// The celebration

void PLLevelUpPopUp::completedAnimationSequenceNamed(const char* name) {
    SoundManager::sharedSoundManager()->playLevelUpEffect();
    // The sound belongs to any finished sequence, the confetti just to those with "default" in
    // their name. The name must not be null, since string_view reads it up to its end.
    if (std::string_view(name).find("default") != std::string_view::npos) schedule(BIND(this, playConfettiEffect), 0.35f, 12, 0.15f);
}

// Leaving

void PLLevelUpPopUp::closeButtonPressed() {
    PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName("Main Gameplay");
    closeByButton();
}

void PLLevelUpPopUp::removePopUp() {
    // removeFromParent may release the last reference, and a good deal of work follows it.
    const Ref<PLLevelUpPopUp> alive(this);
    removeFromParent();
    hud()->hideInformationBox(false);                 // a finger may still rest on an entry
    farm()->setVisibilityOfMailBoxBlinking();
    hud()->checkAndShowLeaderBoardButton();
    if (isReached(2)) {
        PLTutorialManager* tutorial = game()->getTutorialManager();
        if (tutorial && !tutorial->isDone(kStepBreadIntro)) tutorial->playTutorial(kStepBreadIntro);
        PLAnalyticsManager::sharedPLAnalyticsManager()->logForTutorials("V145_LEVEL2");
    }
    const auto* product = VGObject::get<VGProduct>(TRUCK);
    // The truck is fetched only if its product exists and its level has been reached; otherwise it
    // is left alone.
    PLOrderTruck* truck = product && isReached(product->getVisibleFromLevel()) ? PLOrderTruck::sharedInstance() : nullptr;
    if (truck) truck->resetTruckPosition(kTruckFirstArrival);
    // The introduction to train orders belongs to the player's own farm and plays only while no
    // orders have been generated, so a later level does not repeat it once there are some.
    PLTrainOrdersManager* train = game()->getGameMode() == kModeOwnFarm ? game()->getTrainOrdersManager() : nullptr;
    if (train && train->isTrainOrdersEnabled() && !train->isOrdersGenerated()) train->playTutorial();
    if (PLOrdersManager* orders = game()->getOrdersManager()) orders->updateOrdersBoard();
}

bool PLLevelUpPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The strings must match the names in the layout; crossMenu, for one, lands in menu_, which
    // getInstance passes to setUp.
    return bindMembers(this, target, name, node, {
        {"crossMenu", menu_}, {"tableNode", tableNode_}, {"titleLabel", title_}, {"newLevelLabel", level_},
        {"backgroundImage", background_}, {"unlockDescLabel", unlocked_}});
}

MenuHandler PLLevelUpPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
