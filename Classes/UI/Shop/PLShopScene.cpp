/*
 * Fills the shop panel's list from the catalogue, shows the counts of new things on its tabs, and
 * turns a pull out of the panel into a thing carried over the farm. Opening a tab runs from
 * setTabSelected to initViewFor, which fills products_, makes or reloads the table, picks a row
 * and scrolls there; the table then asks back for cells by their index in products_. A tutorial
 * step that names a tab overrules the tab asked for and the list's scrolling. A touch is followed
 * by its ID in trackedTouch_, and endTouch clears whatever belongs to it.
 */
#include "PLShopScene.h"

#include "Game.h"
#include "LayerPanZoom.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLDecorationItemSaleManager.h"
#include "PLGameState.h"
#include "PLInventoryManager.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLShopCell.h"
#include "PLText.h"
#include "PLTutorialArrow.h"
#include "PLTutorialManager.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGAnimalProduct.h"
#include "PLVGHabitantProduct.h"
#include "PLVGPetHouseProduct.h"
#include "SoundManager.h"
#include "VGCategory.h"
#include "WTArray.h"
#include "WTMapI.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS_AS("ShopScene", PLShopScene);

namespace {

// The lower number is asked first: the list at -130, the tab menus at -126, then the panel at
// -125. VISIBLE_ROWS is what scroll counts as the first screen, rows 0 to 2.
constexpr int PRIORITY = -125, TABLE_PRIORITY = -130, VISIBLE_ROWS = 3;
constexpr int PET_HOUSES = 11, PETS = 12;             // categories behind the containers and the animals
// Travels in the same string as product keys, so no product may have this text as its key:
// updateAutoScrollIndex would look for the first new product instead.
constexpr const char* NEW_ITEM = "newItemUnlocked";

PLLevelController* levels() { return PLLevelController::sharedPLLevelController(true); }

bool isNew(const PLVGProduct* product) {
    return PLLevelManager::sharedPLLevelManager(true)->isItemNewForLevel(
        product->getKey(), game()->getUser()->getLevel(), levels()->getFromUserLevel());
}

// Being stored is enough to be listed, even for what is no longer sold; a special decoration gets
// in by no other way. The version range holds for both, so a stored thing outside it is left out
// too.
bool isOffered(const PLVGProduct* product) {
    const bool sold = product->getType() != kObjectSpecialDecoration && product->isActive();
    return (sold || game()->getInventoryManager()->isItemExistInInventory(product->getKey())) &&
           PLUtil::doVersionExistsBetween(WTUtil::getBundledVersion(), product->getMinVersion(), product->getMaxVersion());
}

// Appends, so that fillList can pour two categories into one list. A category that is absent, of
// another class or without items adds nothing.
void addProducts(WTArray* list, int category) {
    const auto* shelf = dynamic_cast<const VGCategory*>(VGObject::getCategory(1, category));
    if (!shelf || !shelf->getItems()) return;
    for (const auto& [id, product] : *shelf->getItems()) list->addValue(product);
}

// The lesson that leaves one tab alone; 0 while any may be opened.
int tabOfLesson() {
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (!tutorial->isTutorialActive()) return 0;
    // Other steps give 0 as well: a running tutorial alone does not lock the tabs.
    const int step = game()->getUser()->getTutorialStep();
    return step == kStepBuyChicken ? kShopAnimals : step == kStepBuyBreadMaker ? kShopMakers : 0;
}

}

PLShopScene* PLShopScene::create() { return createObject<PLShopScene>(); }
PLShopScene::PLShopScene() = default;
PLShopScene::~PLShopScene() = default;

PLShopScene* PLShopScene::getInstance(int tab) {
    auto* shop = LayoutReader().read<PLShopScene>("ShopScene.ccbi");
    if (!shop || !shop->backgroundSprite_ || !shop->tableNode_) return nullptr;
    shop->takeAnimationManager();
    for (Tab& each : shop->tabs_) {
        each.badge->setVisible(false);
        each.menu->setTouchPriority(PRIORITY - 1);    // before the panel, which takes what is left
    }
    shop->setTouchEnabled(true);
    PLUtil::exactFitResolution(shop->backgroundSprite_);
    // Has to come before the tab is selected, for createTableView gives the table the size that
    // tableNode_ has at that moment.
    shop->reachDown();
    shop->setTabSelected(tab, true);
    shop->titleLabel_->setString(text("SHOP_TEXT"));
    shop->playAnimation("SlideIn");
    return shop;
}

// On a screen that is higher than the panel was drawn for, the list goes on to its lower edge.
void PLShopScene::reachDown() {
    constexpr float EDGE = 6;
    // The world's origin, seen from the sprite, is the screen's lower edge. With the list's foot
    // at 40 and that edge at -60, below is 40 - 6 + 60 = 94: the foot goes down to -54, 6 above
    // the edge, and the height grows by the same 94.
    const float below = tableNode_->getPositionY() - EDGE - backgroundSprite_->convertToNodeSpace({}).y;
    tableNode_->setPositionY(tableNode_->getPositionY() - below);
    tableNode_->setContentSize({tableNode_->getContentSize().width, tableNode_->getContentSize().height + below});
}

// Opening and closing

void PLShopScene::showShopPanel(bool show, bool removeAfterHide, bool scrolls) {
    // Changes at once and not at the end of the animation, so that ccTouchBegan takes no new press
    // while the panel is still sliding out.
    const bool wasHidden = std::exchange(hidden_, !show);
    if (!show) {
        if (wasHidden && removeAfterHide) return removeFromParent();  // sliding out once more, it would flash up
        if (!carrying_) endTouch();                   // a picture still under a finger stays in the shop
        removeAfterHide_ = removeAfterHide;
        playAnimation("SlideOut");
        return;
    }
    // An earlier call may have asked for removal after its SlideOut; without this, the end of that
    // sequence could still take away the panel that was opened again.
    removeAfterHide_ = false;
    holdListInLesson();
    playAnimation("SlideIn");
    // Opens the tab anew, which already counts and scrolls, hence the return. The animal lesson
    // goes on below with the tab that is open.
    if (tabOfLesson() == kShopMakers) return setTabSelected(kShopMakers, true);
    updateAllTabsForCount();
    const std::string status = getAutoScrollStatus();
    // With nothing to look for, only the decorations have a place to go back to, the row last
    // dragged out.
    if (status.empty()) {
        if (tab_ != kShopDecorations || decorationIndex_ < 0) return;
        scrollIndex_ = decorationIndex_;
    } else {
        updateAutoScrollIndex(status);
    }
    if (scrolls) scroll();
}

// In a lesson the arrow goes with the panel: to the shop button once it is out, to the first card
// once it is in. Removal stays last, for it may release the panel's last reference.
void PLShopScene::completedAnimationSequenceNamed(const char* name) {
    const std::string_view sequence = name;
    const int lesson = tabOfLesson();
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (sequence == "SlideOut" && lesson != 0) {
        tutorial->updateArrowPosition(kArrowOnScene, hud()->getShopButtonPosition(), kArrowPointing);
    } else if (sequence == "SlideIn" && lesson != 0) {
        pointAtFirstCard();
    }
    if (sequence == "SlideOut" && removeAfterHide_) removeFromParent();
}

// Takes a fixed share of the panel's box and asks no row: a box of 480 by 640 at the origin gives
// (360, 544). That fits the first card only while the list rests at its start, which is why a
// lesson holds it there.
void PLShopScene::pointAtFirstCard() const {
    const Rect panel = backgroundSprite_->getBoundingBox();
    game()->getTutorialManager()->updateArrowPosition(
        kArrowOnScene, {panel.minX() + 0.75f * panel.size.width, panel.minY() + 0.85f * panel.size.height}, kArrowPointing);
}

// The touch ends while the panel is still in the scene, so that nothing goes on being carried for
// a finger that is no longer followed.
void PLShopScene::onExit() {
    endTouch();
    Layer::onExit();
}

// Tabs

PLShopScene::Tab* PLShopScene::tabOf(int category) {
    // The featured things have no tab of their own and share the containers' one. A category
    // outside tabs_ gives null, which callers must expect; tabPressed need not, as its handlers
    // pass only categories from tabs_.
    if (category == kShopFeatured) category = kShopContainers;
    const auto tab = std::ranges::find(tabs_, category, [](const Tab& each) { return static_cast<int>(each.category); });
    return tab == tabs_.end() ? nullptr : &*tab;
}

// A press on the open tab just restores its selected look; the list is neither filled again nor
// moved.
void PLShopScene::tabPressed(int tab) {
    if (tab != tab_) return setTabSelected(tab, true);
    resetButtonStates();
    Tab* same = tabOf(tab);
    same->icon->selected();
    same->button->selected();
    same->menu->setZOrder(0);
}

void PLShopScene::resetButtonStates() {
    for (Tab& tab : tabs_) {
        tab.icon->unselected();
        tab.button->unselected();
        tab.menu->setZOrder(-10);
    }
}

// The old badge is hidden first, while tab_ still names the tab being left. A lesson then replaces
// the tab asked for and disables the other menus; it takes a call of tabsMenuSetEnabled with
// kShopTabsAll to enable them all again.
void PLShopScene::setTabSelected(int tab, bool hideOld) {
    if (hideOld) hideShopTabCountForTab(kShopCurrent);
    if (const int lesson = tabOfLesson(); lesson != 0) {
        tab = lesson;
        tabsMenuSetEnabled(lesson == kShopAnimals ? kShopTabsAnimal : kShopTabsMaker);
    }
    // -1 stands for no row chosen yet; initViewFor asks for a status only then.
    scrollIndex_ = -1;
    tab_ = tab;
    resetButtonStates();
    tapSound();
    // Caught before tabOf, which would take it for the containers: the featured category selects
    // no tab and fills no list.
    Tab* open = tab == kShopFeatured ? nullptr : tabOf(tab);
    if (!open) return;
    open->icon->selected();
    open->button->selected();
    open->menu->setZOrder(0);
    initViewFor(tab);
}

// Any mode besides kShopTabsAll and kShopTabsMaker leaves the animals alone enabled.
void PLShopScene::tabsMenuSetEnabled(int mode) {
    for (Tab& tab : tabs_)
        tab.menu->setEnabled(mode == kShopTabsAll || tab.category == (mode == kShopTabsMaker ? kShopMakers : kShopAnimals));
}

// Numbers of new things

void PLShopScene::updateAllTabsForCount() {
    for (const int tab : {kShopMakers, kShopAnimals, kShopTrees, kShopContainers, kShopDecorations})
        if (levels()->toShowCountForTab(tab)) updateShopTabCounts(levels()->getTabCount(tab), tab);
}

// Can show a badge but not hide one. A count of 0 or less is passed over, except for decorations,
// whose badge then appears with its label left as it was.
void PLShopScene::updateShopTabCounts(int count, int category) {
    Tab* tab = tabOf(category);
    if (!tab || (count <= 0 && category != kShopDecorations)) return;
    tab->badge->setVisible(true);
    if (tab->count && count > 0) tab->count->setString(std::to_string(count));
}

// The stored count is reset along with the badge; were it kept, the next updateAllTabsForCount
// could show the badge again.
void PLShopScene::hideShopTabCountForTab(int category) {
    if (category == kShopCurrent) category = tab_;
    Tab* tab = tabOf(category);
    if (!tab) return;
    levels()->resetBubbleCountForTab(category);
    tab->badge->setVisible(false);
}

void PLShopScene::hideAllShopTabCountForTab() {
    // Featured and containers share a badge through tabOf, yet each has its own count to reset, so
    // both are named.
    for (const int tab : {kShopFeatured, kShopTrees, kShopAnimals, kShopMakers, kShopContainers, kShopDecorations})
        hideShopTabCountForTab(tab);
    levels()->setFromUserLevel(game()->getUser()->getLevel());
}

// The list

void PLShopScene::initViewFor(int tab) {
    // The fill comes first, since the rows looked for below are places in products_. A remembered
    // decoration wins over a new one: with the new one at row 2 and decorationIndex_ at 7, the
    // list goes to 7.
    fillList(tab);
    if (const std::string status = getAutoScrollStatus(); scrollIndex_ == -1 && !status.empty()) updateAutoScrollIndex(status);
    if (tab == kShopDecorations && decorationIndex_ >= 0) scrollIndex_ = decorationIndex_;
    updateAllTabsForCount();
    scroll();
}

void PLShopScene::fillList(int tab) {
    // A refill can drop or move products, so the remembered row is kept by its key and looked up
    // again afterwards. This works only while the old list holds decorations; after another tab
    // the number is kept as it stands. If the product has gone, indexOf gives 0, the top.
    const bool remembers = listed_ == kShopDecorations && decorationIndex_ >= 0 && decorationIndex_ < static_cast<int>(products_.size());
    const std::string last = remembers ? products_[static_cast<std::size_t>(decorationIndex_)]->getKey() : "";
    const Ref<WTArray> all = makeRef<WTArray>();
    addProducts(all, tab);
    if (tab == kShopAnimals) addProducts(all, PETS);
    if (tab == kShopContainers) addProducts(all, PET_HOUSES);
    const Ref<WTArray> ordered = Ref<WTArray>::adopt(PLUtil::reorderArrayAccordingToDisplayOrderR(all));
    products_.clear();
    for (std::size_t i = 0; ordered && i < ordered->count(); ++i)
        if (auto* product = dynamic_cast<PLVGProduct*>(ordered->getValueAtIndex(i)); product && isOffered(product))
            products_.emplace_back(product);
    if (remembers && tab == kShopDecorations) decorationIndex_ = indexOf(last);
    createTableView();
}

void PLShopScene::createTableView() {
    // With nothing to list the table goes away altogether, so table_ may be null wherever it is
    // used.
    if (products_.empty()) {
        if (table_) std::exchange(table_, nullptr)->removeFromParent();
        return;
    }
    if (table_) {
        // listed_ still names the previous tab here and is set only further down. Another tab or a
        // lesson begins at the first row; the same tab filled again, as by refreshTab, is merely
        // reloaded.
        if (listed_ != tab_ || tabOfLesson() != 0) table_->reloadFromStart();
        else table_->reloadData();
    } else {
        table_ = PLCustomTableView::create(this, tableNode_->getContentSize());
        table_->setTopDown(true);
        table_->setTouchPriority(TABLE_PRIORITY);
        tableNode_->addChild(table_);
        table_->reloadData();
    }
    listed_ = tab_;
    holdListInLesson();
}

// What the lesson asks for is its first row, and stays in view.
void PLShopScene::holdListInLesson() {
    // Runs at each showing as well as after each reload, so that the list is free again once the
    // lesson is over.
    if (table_) table_->setScrollFrom(tabOfLesson() != 0 ? TableView::NEVER : 0);
}

TableViewCell* PLShopScene::tableCellAtIndex(TableView* table, int index) {
    // A dequeued cell still carries its former product, so updateCell must follow for old and new
    // cells alike.
    auto* cell = dynamic_cast<PLShopCell*>(table->dequeueCell());
    if (!cell) cell = PLShopCell::getInstance();
    if (cell) cell->updateCell(products_[static_cast<std::size_t>(index)], levels()->toShowCountForTab(tab_));
    return cell;
}

// An empty pen shows the animal that lives in it; else what is new comes first.
std::string PLShopScene::getAutoScrollStatus() const {
    const PLMainController* controller = PLMainController::getMainController();
    const PLUIObject* selected = controller && tab_ == kShopAnimals ? controller->getSelectedObject() : nullptr;
    if (const PLObject* model = selected ? selected->getobjectModel() : nullptr) {
        const auto* house = dynamic_cast<const PLVGPetHouseProduct*>(model->getVGObject());
        const auto* habitat = dynamic_cast<const PLVGHabitantProduct*>(model->getVGObject());
        // A selected object that is neither pet house nor habitat counts as type 0. If neither a
        // key nor a listed animal answers to the type, the question of new things decides.
        const int type = house ? house->getAnimalType() : habitat ? habitat->getAnimalType() : 0;
        if (const std::string key = PLUtil::getAnimalKeyForAnimalType(type); !key.empty()) return key;
        for (const Ref<PLVGProduct>& product : products_)          // ducks came later than those keys
            if (const auto* animal = dynamic_cast<const PLVGAnimalProduct*>(product.get()); animal && animal->getAnimalType() == type)
                return animal->getKey();
    }
    return levels()->toShowCountForTab(tab_) ? NEW_ITEM : "";
}

// Without a match scrollIndex_ keeps its value, be it an earlier choice or -1.
void PLShopScene::updateAutoScrollIndex(const std::string& status) {
    const auto wanted = std::ranges::find_if(
        products_, [&](const Ref<PLVGProduct>& product) { return status == NEW_ITEM ? isNew(product) : product->getKey() == status; });
    if (wanted != products_.end()) scrollIndex_ = static_cast<int>(wanted - products_.begin());
}

// An unknown key gives 0 and not -1, so that scrolling to it ends at the top. On an empty list
// scroll turns that 0 down by its range check.
int PLShopScene::indexOf(const std::string& key) const {
    const auto found = std::ranges::find(products_, key, [](const Ref<PLVGProduct>& product) { return product->getKey(); });
    return found == products_.end() ? 0 : static_cast<int>(found - products_.begin());
}

void PLShopScene::scrollToSpecificItem(const std::string& key) {
    scrollIndex_ = indexOf(key);
    scroll();
}

bool PLShopScene::isInView(int index) {
    const TableViewCell* cell = table_->cellAtIndex(index);
    if (!cell) return false;
    // The cell's place is counted within the scrolled content; the offset turns it into a place in
    // the view. One unit of slack is left at both ends: in a view 495 high, a row of 165 with its
    // foot at 330 ends at 495 and counts, while one at 332 ends at 497 and does not.
    const float foot = cell->getPositionY() + table_->getContentOffset().y;
    return foot > -1 && foot + cellSizeForTable(table_).height < table_->getContentSize().height + 1;
}

void PLShopScene::scroll() {
    // Stops both -1, no row chosen, and a row left over from a longer list.
    if (!table_ || scrollIndex_ < 0 || scrollIndex_ >= static_cast<int>(products_.size())) return;
    if (isInView(scrollIndex_)) return table_->setContentOffset(table_->getContentOffset());        // it rests there
    if (scrollIndex_ < VISIBLE_ROWS) table_->setContentOffset(table_->minOffset(), true);
    else table_->scrollToIndex(scrollIndex_, VISIBLE_ROWS);
}

// Touches: one finger counts, from the press on a card to the drop on the farm. One that scrolls is the list's, so
// that only a pull sideways lifts a thing.

void PLShopScene::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, PRIORITY, true); }

bool PLShopScene::ccTouchBegan(Touch* touch, Event*) {
    // Further fingers are swallowed while the panel is open, but let through once it is hidden,
    // when the first may still be carrying something.
    if (trackedTouch_ != -1) return !hidden_;
    if (hidden_) return false;
    if (isOnTab(touch)) return true;                  // one that rests: the others have taken theirs
    // getBoundingBox is given in the parent's coordinates, so the touch is converted by the parent
    // and not by the sprite itself.
    if (!backgroundSprite_->getBoundingBox().contains(backgroundSprite_->getParent()->convertTouchToNodeSpace(touch))) {
        hud()->closeShopIfOpen(true);
        return false;
    }
    trackedTouch_ = touch->getID();
    if (PLMainController* controller = PLMainController::getMainController()) controller->getMainLayer()->stopCarrying();
    pressCellUnder(touch);
    return true;
}

// Each button is tested in its own coordinates, where its area starts at the origin. Asked before
// the panel's box, so that a touch on a tab that sticks out does not close the shop.
bool PLShopScene::isOnTab(const Touch* touch) const {
    return std::ranges::any_of(tabs_, [touch](const Tab& tab) {
        return Rect({}, tab.button->getContentSize()).contains(tab.button->convertTouchToNodeSpace(touch));
    });
}

// Lifts nothing yet: it only notes the cell for ccTouchMoved. With no table or no cell under the
// finger pressedCell_ stays empty, and this touch can take nothing out.
void PLShopScene::pressCellUnder(Touch* touch) {
    auto* cell = table_ ? dynamic_cast<PLShopCell*>(table_->getCellToPull(touch)) : nullptr;
    if (!cell) return;
    pressedCell_ = cell;
    cell->imageIconScaleUp(true);
}

void PLShopScene::releaseCell() {
    if (pressedCell_) std::exchange(pressedCell_, nullptr)->imageIconScaleUp(false);
}

void PLShopScene::ccTouchMoved(Touch* touch, Event*) {
    if (touch->getID() != trackedTouch_) return;
    // What follows reaches into the farm and the HUD, which may remove the panel; this reference
    // keeps it until the method ends.
    const Ref<PLShopScene> alive(this);
    // Only the right edge matters, at whatever height. dragOut empties pressedCell_, so one press
    // lifts at most one thing.
    if (pressedCell_ && backgroundSprite_->getParent()->convertTouchToNodeSpace(touch).x > backgroundSprite_->getBoundingBox().maxX())
        dragOut(touch);
    PLMainController* controller = PLMainController::getMainController();
    if (carrying_ && controller && controller->getMovingObject()) controller->getMainLayer()->carryUnder(touch);
}

void PLShopScene::dragOut(Touch* touch) {
    // A reference of its own, since releaseCell lets go of the one in pressedCell_ while the cell
    // is still needed.
    const Ref<PLShopCell> cell = pressedCell_;
    releaseCell();
    // Noted before the test below, so a decoration that cannot be had now is remembered too.
    if (tab_ == kShopDecorations) decorationIndex_ = cell->getSepecialDecorationFlag() ? -1 : cell->getIndex();
    if (!cell->isPurchasable()) return;
    Director::shared()->touches()->takeOver(this, touch);             // the list stays where it is
    const Ref<PLVGProduct> product = cell->getShopItem();
    hideShopTabCountForTab(kShopCurrent);
    // Set before the object is made: should that call hide the panel, showShopPanel must find it
    // true or it would end the touch.
    carrying_ = true;
    hud()->createGridObjectWithItemType(product, static_cast<pl_kObjectType>(product->getType()), touch);
    // Last, for what was in the hand before has taken its own sale with it.
    game()->getDecorationItemSaleManager()->setPendingDecoSaleItem(cell->getDecoSaleModel());
    SoundManager::sharedSoundManager()->playGrabEffect();
}

// May be called with no touch under way. All three pieces of state are cleared before
// stopCarrying, so a call that comes back here from there finds nothing left to do.
void PLShopScene::endTouch() {
    trackedTouch_ = -1;
    releaseCell();
    PLMainController* controller = PLMainController::getMainController();
    if (std::exchange(carrying_, false) && controller && controller->getMainLayer()) controller->getMainLayer()->stopCarrying();
}

void PLShopScene::ccTouchEnded(Touch* touch, Event*) {
    if (touch->getID() != trackedTouch_) return;
    const Ref<PLShopScene> alive(this);
    // Read before endTouch clears it. The moving object is asked for afterwards, so only what is
    // still in the hand then gets dropped.
    const bool drops = carrying_;
    endTouch();
    PLMainController* controller = PLMainController::getMainController();
    const PLUIObject* moving = drops && controller ? controller->getMovingObject() : nullptr;
    if (!moving || moving->getObjectTouchState() == kTouchLongPressed) return;
    controller->getMainLayer()->dropUnder(touch->getLocation());
}

// By the list, which scrolls; or by the system: what was carried stays where it is, and can be carried on.
void PLShopScene::ccTouchCancelled(Touch* touch, Event*) {
    if (touch->getID() == trackedTouch_) endTouch();
}

// The layout

bool PLShopScene::assignMember(Object* target, const char* name, Node* node) {
    const std::string_view member = name;
    for (Tab& tab : tabs_) {
        if (!member.starts_with(tab.name)) continue;
        // A member's name is the tab's name and a part: "treeTabButton" begins with "tree" and
        // leaves "TabButton", which binds that tab's button. A rest that fits no part falls
        // through to the plain members at the end.
        const std::string_view part = member.substr(std::string_view(tab.name).size());
        if (part == "Icon") return bindMembers(this, target, name, node, {{name, tab.icon}});
        if (part == "TabButton") return bindMembers(this, target, name, node, {{name, tab.button}});
        if (part == "TabMenu") return bindMembers(this, target, name, node, {{name, tab.menu}});
        if (part == "Bubble") return bindMembers(this, target, name, node, {{name, tab.badge}});
        if (part == "BubbleLabel") return bindMembers(this, target, name, node, {{name, tab.count}});
    }
    return bindMembers(
        this, target, name, node, {{"tableNode", tableNode_}, {"titleLabel", titleLabel_}, {"backgroundSprite", backgroundSprite_}});
}

// Presses are bound by full name, colon included, and not by the tab's prefix, so a new tab needs
// a line here besides its entry in tabs_.
MenuHandler PLShopScene::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"treeTabPressed:", BIND(this, treeTabPressed)}, {"makerTabPressed:", BIND(this, makerTabPressed)},
            {"animalTabPressed:", BIND(this, animalTabPressed)}, {"containerTabPressed:", BIND(this, containerTabPressed)},
            {"decorationTabPressed:", BIND(this, decorationTabPressed)}});
}
