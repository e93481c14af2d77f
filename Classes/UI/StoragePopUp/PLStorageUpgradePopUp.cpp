/*
 * Shows what an upgrade of a barn or silo, or the opening of a plot, still needs, and sells the
 * missing goods for gems. updateUiForStorageType stores the building or plot with its
 * requirements, and updateItems turns these into up to three columns of key, count, missing and
 * cost. Purchases and the confirm button work from that state and call updateItems again whenever
 * it may be stale. Confirming closes the popup only if the upgrade or the opening succeeded. On a
 * visit to a neighbour the changed state is also posted.
 */
#include "PLStorageUpgradePopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLNeighborVisitManager.h"
#include "PLPopUpManager.h"
#include "PLPopUpTag.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLStorageController.h"
#include "PLStoragePopUpInfo.h"
#include "PLText.h"
#include "PLUIExpansion.h"
#include "PLUpgradeStorageConfirm.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGProduct.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLStorageUpgradePopUp);

namespace {

constexpr int DESCRIPTION_VIEW = 3;                        // a view of the information box
constexpr Size PART_PICTURE{110, 100};
// Multiplied in on press and divided out on release, so both must use the same factor.
constexpr float PRESSED = 1.3f;
// The height of the row of buy buttons and where it starts: updateItems takes out 72 when nothing
// is missing and puts it back with -72.
constexpr float ABOVE_BUTTONS = 190, BUTTONS = 72;
constexpr Color3 RED{255, 0, 0}, BROWN{102, 53, 0};

}

PLStorageUpgradePopUp* PLStorageUpgradePopUp::create() { return createObject<PLStorageUpgradePopUp>(); }
PLStorageUpgradePopUp::PLStorageUpgradePopUp() = default;
PLStorageUpgradePopUp::~PLStorageUpgradePopUp() = default;

// Gives null when the layout can't be read. The popup is still without goods;
// updateUiForStorageType has to follow.
PLStorageUpgradePopUp* PLStorageUpgradePopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLStorageUpgradePopUp>("PLStorageUpgradePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->storageLabel_->setString(text("STORAGE_LABEL"));
    PLUtil::adjustLabelFontSize(popUp->storageLabel_, 17, 23);
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// The info object lives only for this call; the requirement map outlasts it because the popup
// keeps its own reference.
void PLStorageUpgradePopUp::openForStorage(PLUIObject* storage) {
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    PLStorageController::sharedPLStorageController(true)->populateStorageInfo(info, storage);
    PLStorageUpgradePopUp* popUp = getInstance();
    if (popUp) popUp->updateUiForStorageType(storage, info->getUpgradeItemsMap());
    popUps()->open(popUp, kPopUpUpgradeStorage);
}

void PLStorageUpgradePopUp::updateUiForStorageType(PLUIObject* view, WTMap* requirements) {
    // Without a building or plot the popup stays as it was, since the other methods depend on
    // view_.
    if (!view) return;
    view_ = view;
    const pl_kObjectType kind = view->getObjectType();
    title_->setString(text(kind == kObjectBarn   ? "BARN_UPGRADE_UI_TITLE"
                           : kind == kObjectSilo ? "SILO_UPGRADE_UI_TITLE"
                                                 : "EXPAND_LAND_TITLE"));
    // A plot has no capacity, so everything about storage is hidden and its space closed. This gap
    // is not opened again, unlike the one for the buy buttons.
    if (kind == kObjectExpansion) {
        for (Node* storage : std::initializer_list<Node*>{storageVal_, upgradeVal_, bar_.getFrame(), arrow_, storageLabel_})
            storage->setVisible(false);
        closeGap(background_, 420, 96);
    } else {
        showCapacity();
    }
    // A null map leaves the earlier requirements in place.
    if (requirements) requirements_ = requirements;
    tapSound();
    updateItems();
}

// Also runs after a purchase, because the goods bought go into storage and change how full it is.
void PLStorageUpgradePopUp::showCapacity() {
    const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
    PLStorageController::sharedPLStorageController(true)->populateStorageInfo(info, view_, true);
    bar_.update(info->getUsedCap(), info->getStorageCap());
    storageVal_->setString(text("STORAGE_LABEL") + ": " + std::to_string(info->getStorageCap()));
    upgradeVal_->setString(std::to_string(info->getUpgradedCap()));
}

// The goods

// Each missing piece costs its catalogue price, in gems.
void PLStorageUpgradePopUp::updateItems() {
    // Rebuilds all columns from the requirements and the present stock, and can be repeated at any
    // time once requirements are set.
    if (!requirements_) return;
    bool complete = true;
    std::size_t place = 0;
    // An empty key marks an unused column, so old keys must go before the columns are filled
    // again.
    for (Column& column : columns_) column.key.clear();
    for (const auto& [key, unused] : *requirements_) {
        // A plot's map also carries the plot's own key under EXPANSION_KEY. That value is no
        // number of goods, so it counts as 0 and takes no column.
        const int count = key.empty() || key == PLUIExpansion::EXPANSION_KEY ? 0 : WTMap::getIntValueForKey(requirements_, key, 0);
        if (count <= 0 || place == COLUMNS) continue;
        Column& column = columns_[place++];
        column.key = key;
        column.count = count;
        // Needing 5 and holding 2 gives 3 missing, and at a price of 4 a cost of 12. Holding 7
        // gives -2, which means enough: the cost is then 0, and show still gets the 7 held as 5 -
        // (-2).
        column.missing = count - std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key));
        column.cost = PLUtil::getBuyPrice(dynamic_cast<VGProduct*>(VGObject::getObjectForKey(key))) * std::max(0, column.missing);
        complete = complete && column.missing <= 0;
    }
    // Unused columns are passed too, so that show can hide them.
    for (Column& column : columns_) show(column);
    confirm_->setEnabled(complete);
    // Room for the buttons that buy: taken out when the popup opens without them, back when they are needed.
    const bool opening = !getParent();
    // closedUp_ remembers whether the row is out, so it is never taken out or put back twice.
    // Opening with all goods there removes the row; if goods run short later it returns. Buying
    // the last missing good leaves the row's space, so the popup doesn't jump under the finger.
    if (!complete && std::exchange(closedUp_, false)) closeGap(background_, ABOVE_BUTTONS, -BUTTONS);
    else if (complete && opening && !std::exchange(closedUp_, true)) closeGap(background_, ABOVE_BUTTONS, BUTTONS);
}

void PLStorageUpgradePopUp::show(Column& column) {
    // A column is in one of three states: unused, complete with a tick, or short with bar, price
    // and buy button.
    const bool used = !column.key.empty(), short_ = used && column.missing > 0;
    // Hiding the picture's parent hides everything inside it as well.
    column.picture->getParent()->setVisible(used);
    column.tick->setVisible(used && !short_);
    for (Node* part : std::initializer_list<Node*>{column.buy, column.bar, column.price}) part->setVisible(short_);
    if (!used) return;
    PLUtil::setPictureWithin(column.picture, PLUtil::getThumnailImagePath(column.key), PART_PICTURE);
    // The line above sets the scale afresh. A good still held down needs its enlargement back, or
    // the release would divide by 1.3 and leave it at about 0.77 of its size.
    if (&column == pressed_) column.picture->setScale(PRESSED * column.picture->getScale());
    column.price->setString(std::to_string(column.cost));
    column.required->setString("/" + std::to_string(column.count));
    column.held->setString(std::to_string(column.count - column.missing));
    column.held->setColor(short_ ? RED : BROWN);
}

// Sells all missing pieces of one column at once. The order is check, add the goods, take the
// gems, log, redraw.
void PLStorageUpgradePopUp::buyMissing(std::size_t index) {
    // Remembered before updateItems overwrites them, to compare with the present figures.
    const int shownCost = columns_[index].cost, shownMissing = columns_[index].missing;
    updateItems();                                    // what was true when the button was drawn may not be now
    // A copy, because the columns are rewritten by updateItems further down.
    const Column column = columns_[index];
    // The player pays only what was shown. If 3 missing for 12 has meanwhile become 2 for 8,
    // nothing is bought; the new numbers stand there for another press.
    if (column.key.empty() || column.missing <= 0 || column.cost != shownCost || column.missing != shownMissing) return menu_->letGo();
    PLResourceChecker checker(nullptr);
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    // Nothing has been changed yet, so a player who can't pay leaves without a trace in the
    // storage.
    if (!checker.canPurchaseItemWithPrice(column.cost, kPremiumGems, true, false)) return;
    // A local object, so it lasts until the function returns and spans both the adding of goods
    // and the payment.
    const PLSavePause pause = PLSavePause::begin("goods for an upgrade are being bought");
    // The goods go in before the gems are taken: if the storage refuses them, the player isn't
    // charged.
    if (!PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(column.key, column.missing)) return;
    checker.performPurchaseActionWithPrice(column.cost, kPremiumGems, "STORAGEUPGRADE-" + column.key + "-BUY", false);
    logPurchase(column);
    // Notes that there is something to post when the popup is left during a visit.
    if (isVisiting()) game()->getNeighborManager()->setUserStateChangedAtNeighbour(true);
    updateItems();
    if (view_->getObjectType() != kObjectExpansion) showCapacity();
}

// Needs view_ and requirements_, which are both set by the time a column can be bought.
void PLStorageUpgradePopUp::logPurchase(const Column& column) const {
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    const pl_kObjectType kind = view_->getObjectType();
    if (kind != kObjectExpansion)
        return analytics->logPurchasedStorageUpgradeItem(
            kind == kObjectBarn ? "BARNUPGRADEITEMBUY" : "SILOUPGRADEITEMBUY", column.key, column.cost);
    // The requirements name the plot by key; if no object is found for it, an empty name is
    // logged.
    const VGObject* plot = VGObject::getObjectForKey(WTMap::getStringValueForKey(requirements_, PLUIExpansion::EXPANSION_KEY, ""));
    analytics->logPurchasedExpansionItem("EXPANSIONITEMBUY", plot ? plot->getName() : "", column.key, column.cost);
}

// Its buttons

void PLStorageUpgradePopUp::confirmButtonPressed() {
    if (!view_) return;
    // Keeps the popup alive through closePopUp until the handler ends.
    const Ref<PLStorageUpgradePopUp> alive(this);
    const pl_kObjectType kind = view_->getObjectType();
    if (kind == kObjectExpansion) {
        auto* plot = dynamic_cast<PLUIExpansion*>(view_.get());
        tapSound();
        // If the plot can't be opened, the popup stays and its numbers are drawn again from the
        // present stock.
        if (!plot || !plot->removeExpansion()) return updateItems();
        popUps()->closePopUp(this);
    } else {
        // The controller has the last word, even though the button is enabled only when all goods
        // are there. A refusal redraws the columns and leaves the popup open.
        if (!PLStorageController::sharedPLStorageController(true)->upgradeStorage(view_)) {
            tapSound();
            return updateItems();
        }
        PLAnalyticsManager::sharedPLAnalyticsManager()->logStorageUpgrade(kind == kObjectSilo ? "SILOUPGRADEDONE" : "BARNUPGRADEDONE");
        popUps()->closePopUp(this);
        popUps()->open(PLUpgradeStorageConfirm::getInstance(kind == kObjectSilo ? kStorageSilo : kStorageBarn), kPopUpUpgradeDone);
    }
    // Reached only after success, since both failures have returned above.
    if (isVisiting()) game()->getGameStateHandler()->postGameStateOnNeighbor();
}

void PLStorageUpgradePopUp::closeButtonPressed() {
    const Ref<PLStorageUpgradePopUp> alive(this);
    closeByCross();
    PLNeighborVisitManager* visit = game()->getNeighborManager();
    // Leaving by the cross posts only when the visit manager asks for it, and the mark set by a
    // purchase is cleared after that posting.
    if (!isVisiting() || !visit->shouldPostGameOnCrossStoragePopup()) return;
    game()->getGameStateHandler()->postGameStateOnNeighbor();
    visit->setUserStateChangedAtNeighbour(false);
}

// A pressed good tells about itself

bool PLStorageUpgradePopUp::ccTouchBegan(Touch* touch, Event*) {
    if (!isShown()) return false;
    // A second finger is claimed but ignored, so only one good is enlarged at a time.
    if (pressed_) return true;
    const Point at = tableNode_->convertTouchToNodeSpace(touch);
    const Size size = tableNode_->getContentSize();
    if (!Rect({}, size).contains(at)) return true;
    // Splits the width into equal thirds: on 300, x 250 gives 2.5 and so column 2. The right edge
    // itself would give 3, which min brings back to 2.
    Column& column = columns_[std::min(COLUMNS - 1, static_cast<std::size_t>(at.x * COLUMNS / size.width))];
    if (column.key.empty()) return true;
    // Points into the fixed array columns_, so it stays valid while the columns are refilled.
    pressed_ = &column;
    column.picture->setScale(PRESSED * column.picture->getScale());
    hud()->showInformationBox(column.key, DESCRIPTION_VIEW, 1);
    return true;
}

void PLStorageUpgradePopUp::ccTouchEnded(Touch*, Event*) {
    if (!pressed_) return;
    // Cleared before the scale is restored, so a redraw from here on no longer enlarges the
    // picture.
    Column* column = std::exchange(pressed_, nullptr);
    column->picture->setScale(column->picture->getScale() / PRESSED);
    hud()->hideInformationBox(false);
}

void PLStorageUpgradePopUp::removePopUp() {
    // The popup can go while a good is still held down, and the box belongs to the hud, so it
    // wouldn't vanish along with the popup.
    hud()->hideInformationBox(false);
    removeFromParent();
}

// The layout

bool PLStorageUpgradePopUp::assignMember(Object* target, const char* name, Node* node) {
    // The layout counts its columns from 1: index 0 takes "ticke1_", "button1", "pricelbl1_" and
    // so on. The spelling must stay as the layout has it.
    for (std::size_t i = 0; i < COLUMNS; ++i) {
        Column& column = columns_[i];
        // These strings must outlive the slots below, which are made from their c_str pointers.
        const std::string n = std::to_string(i + 1), tick = "ticke" + n + "_", bar = "item" + n + "Bar", buy = "button" + n,
                          price = "pricelbl" + n + "_", picture = "requiredItemImage" + n + "_",
                          count = "requiredItemsCountLabel" + n + "_", held = "requiredItemsAvailableCountLabel" + n + "_";
        for (const MemberSlot& slot : {MemberSlot(tick.c_str(), column.tick), MemberSlot(bar.c_str(), column.bar),
                 MemberSlot(buy.c_str(), column.buy), MemberSlot(price.c_str(), column.price), MemberSlot(picture.c_str(), column.picture),
                 MemberSlot(count.c_str(), column.required), MemberSlot(held.c_str(), column.held)})
            if (std::string_view(slot.name()) == name) return bindMembers(this, target, name, node, {slot});
    }
    // Names that belong to no column go to the capacity bar first and then to the single members.
    return bar_.assignMember(this, target, name, node) || bindMembers(this, target, name, node, {
        {"arrowIcon", arrow_}, {"buttonsMenu", menu_}, {"tableNode", tableNode_}, {"confirmButton", confirm_}, {"titleLabel_", title_},
        {"storageLabel", storageLabel_}, {"storageVal", storageVal_}, {"upgradeVal", upgradeVal_}, {"backgroundSprite_", background_}});
}

MenuHandler PLStorageUpgradePopUp::resolveMenu(Object* target, const char* name) {
    // Confirming and buying are wrapped in deliberate, while the cross and the back button are
    // bound plainly. A new button that spends goods or gems belongs with the wrapped ones.
    return bindHandlers(this, target, name, {
        {"backButtonPressed:", BIND(this, backButtonPressed)}, {"closeButtonPressed:", BIND(this, closeButtonPressed)},
        {"confirmButtonPressed:", deliberate(BIND(this, confirmButtonPressed))},
        {"increasePriceButton1pressed:", deliberate(BIND(this, increasePriceButton1pressed))},
        {"increasePriceButton2pressed:", deliberate(BIND(this, increasePriceButton2pressed))},
        {"increasePriceButton3pressed:", deliberate(BIND(this, increasePriceButton3pressed))}});
}
