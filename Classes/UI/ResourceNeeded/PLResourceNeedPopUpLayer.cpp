/*
 * Adds up the prices of the missing things, lists them three to a row and sells them all with one
 * press. For each entry initView() records the full number needed, and updateMissing() compares
 * that with the stock at the moment of the press, so that goods used or gained meanwhile are
 * counted. A changed price redraws the list and buys nothing yet. infos_ and needed_ run in
 * parallel and must be filled together. Purchase and removal both ask takeAnswer() before they
 * report to the layer, so that only one of them does.
 */
#include "PLResourceNeedPopUpLayer.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLLayer.h"
#include "PLObject.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLResourceNeededCell.h"
#include "PLResourceNeededInfo.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "WTArray.h"
#include "WTConversion.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <cstdint>

LAYOUT_CLASS(PLResourceNeedPopUpLayer);

namespace {

// Has to match the number of entries that PLResourceNeededCell::updateCell() takes.
constexpr int PLACES = 3;
constexpr float HALF_A_ROW = 60, HALF_A_PLACE = 120, ABOVE_ONE_ROW = 340, BELOW_ONE_ROW = 150;

// How many the player has of what an entry is about. A tool at work is as good as used.
int heldOf(const PLResourceNeededInfo* info) {
    const std::string& key = info->getRequireItemKey();
    if (key == COINS_KEY) return player()->getCoins();
    if (key == PLResourceNeededInfo::VOUCHERS) return player()->getVouchers();
    // Held at zero, so that a negative count cannot lower the number that initView() records as
    // needed.
    return std::max(0, info->isGood() ? PLToolClaim::getFree(key) : player()->getTicketsCountForMetaId(key));
}

// The addition is done in 64 bits, where two ints cannot overflow, and only the result is brought
// back to int.
int sum(int a, int b) { return WTConversion::saturated(std::int64_t{a} + b); }
}

PLResourceNeedPopUpLayer* PLResourceNeedPopUpLayer::create() { return createObject<PLResourceNeedPopUpLayer>(); }
PLResourceNeedPopUpLayer::PLResourceNeedPopUpLayer() : infos_(makeRef<WTArray>()) {}
PLResourceNeedPopUpLayer::~PLResourceNeedPopUpLayer() = default;

PLResourceNeedPopUpLayer* PLResourceNeedPopUpLayer::getInstance(const WTArray* infos, PLLayer* layer) {
    auto* popUp = LayoutReader().read<PLResourceNeedPopUpLayer>("PLResourceNeedPopUpLayer.ccbi");
    if (!popUp) return nullptr;
    // The layer and the entries have to be in place before makeLog(), which takes the kind of
    // object from the one and the items and the gem total from the other.
    popUp->layer_ = layer;
    popUp->initView(infos);
    popUp->makeLog("SHORTCUTOFFER", "gems_cost");
    popUp->setMessage(text("NOT_ENOUGH_RESOURCES"));
    popUp->setTitle(text("OOPS_TEXT"));
    popUp->buttonText_->setString(text("START_THE_ACTION"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    SoundManager::sharedSoundManager()->playOrderItemsMissingEffect();
    return popUp;
}

void PLResourceNeedPopUpLayer::setMessage(const std::string& message) { message_->setString(message); }
void PLResourceNeedPopUpLayer::setTitle(const std::string& title) { title_->setString(title); }

// The list

PLResourceNeededInfo* PLResourceNeedPopUpLayer::infoAt(int index) const {
    const bool exists = index >= 0 && static_cast<std::size_t>(index) < infos_->count();
    return exists ? infos_->getValueAtIndex<PLResourceNeededInfo>(static_cast<std::size_t>(index)) : nullptr;
}

void PLResourceNeedPopUpLayer::initView(const WTArray* infos) {
    // The old entries go first, so the argument must not be infos_ itself; updateMissing() passes
    // an array of its own for that reason. A null list leaves the popup empty, with both totals at
    // zero.
    infos_->emptyVector();
    needed_.clear();
    gems_ = coins_ = 0;
    for (std::size_t i = 0; infos && i < infos->count(); ++i) {
        auto* info = infos->getValueAtIndex<PLResourceNeededInfo>(i);
        if (!info) continue;
        // Whatever is not priced in premium coins counts towards the gems.
        int& total = info->getPriceType() == kPremiumCoins ? coins_ : gems_;
        total = sum(total, info->getPrice());
        infos_->addValue(info);
        // With 2 held and 3 missing, 5 is recorded; if the player holds 4 when pressing, 1 is
        // still missing. Null entries were skipped for both lists, so an index means the same
        // entry in each.
        needed_.push_back(sum(heldOf(info), info->getRequiredItemCount()));
    }
    priceIcon_->setPicture(gems_ >= 1 ? "gem_icon_medium.png" : "coin_icon_medium.png");
    price_->setString(PLUtil::getAmountText(gems_ >= 1 ? gems_ : coins_));
    createTableView();
}

void PLResourceNeedPopUpLayer::createTableView() {
    const int count = static_cast<int>(infos_->count());
    // On a later call the table is there already. It reloads, or goes when nothing is left to
    // list, and the shifts below, which add to the present positions, are not applied a second
    // time.
    if (table_) return count > 0 ? table_->reloadData() : table_->removeFromParent();
    if (count <= PLACES) {                                // one row, in the middle of the place of two
        tableNode_->setPositionY(tableNode_->getPositionY() - HALF_A_ROW);
        closeGap(background_, ABOVE_ONE_ROW, HALF_A_ROW);
        closeGap(background_, BELOW_ONE_ROW, HALF_A_ROW);
    }
    if (count == 2) tableNode_->setPositionX(tableNode_->getPositionX() + HALF_A_PLACE);      // the third place is empty
    if (count <= 1) narrow(background_, 180);
    if (count == 0) return;
    table_ = PLCustomTableView::createInPopUp(this, tableNode_);
}

// Rounds up: 3 entries give (3 + 2) / 3 = 1 row, 4 give 2, and an empty list gives 0.
int PLResourceNeedPopUpLayer::numberOfCellsInTableView(TableView*) { return (static_cast<int>(infos_->count()) + PLACES - 1) / PLACES; }

TableViewCell* PLResourceNeedPopUpLayer::tableCellAtIndex(TableView* table, int row) {
    // The cast gives null both when there is no used cell and when it is of another type; a new
    // one is read in either case.
    auto* cell = dynamic_cast<PLResourceNeededCell*>(table->dequeueCell());
    if (!cell) cell = PLResourceNeededCell::getInstance();
    if (!cell) return nullptr;
    // A single entry goes to the middle place. Otherwise row 1 takes the entries 3, 4 and 5, and
    // infoAt() gives null for an index past the end, which leaves that place empty.
    if (infos_->count() == 1) cell->updateCell(nullptr, infoAt(0), nullptr);
    else cell->updateCell(infoAt(row * PLACES), infoAt(row * PLACES + 1), infoAt(row * PLACES + 2));
    return cell;
}

bool PLResourceNeedPopUpLayer::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    // Only a touch that the base class accepts starts a press. Its end and its cancellation finish
    // it alike, so that no icon stays pressed.
    press_.began(touch, table_);
    return true;
}

void PLResourceNeedPopUpLayer::ccTouchEnded(Touch* touch, Event*) { press_.ended(touch); }
void PLResourceNeedPopUpLayer::ccTouchCancelled(Touch* touch, Event*) { press_.ended(touch); }

// Buying

// Whether every good exists, has a place to go and a price.
bool PLResourceNeedPopUpLayer::isSellable() const {
    return std::ranges::all_of(*infos_, [](const auto& value) {
        const auto* info = static_cast<const PLResourceNeededInfo*>(value.get());
        // An entry of which nothing is missing passes without a price. Such entries stay in the
        // list when everything has come meanwhile.
        return info->getRequiredItemCount() == 0 ||
               (info->getPrice() > 0 &&
                   (!info->isGood() || PLCentralStorageWrapper::getStorageType(info->getRequireItemKey()) != kStorageNone));
    });
}

// Goods may have been used meanwhile and money spent, or some of it has come. False when another price is shown now. With
// nothing missing any more the player just goes on, and buys nothing.
bool PLResourceNeedPopUpLayer::updateMissing() {
    const Ref<WTArray> missing = makeRef<WTArray>();
    bool changed = false;
    for (std::size_t i = 0; i < needed_.size(); ++i) {
        auto* info = infos_->getValueAtIndex<PLResourceNeededInfo>(i);
        // The old price is taken before the count and the currency change, for the comparison
        // below. With 5 needed and 6 held by now, max() turns -1 into 0.
        const int count = std::max(0, needed_[i] - heldOf(info)), price = info->getPrice();
        if (count > 0) missing->addValue(info);
        info->setRequiredItemCount(count);
        // For coins and vouchers the price in gems depends on the number, so it is worked out
        // again from what is missing now.
        if (info->getRequireItemKey() == COINS_KEY) info->setCurrency(PLResourceChecker::getGemsForCoins(count));
        if (info->getRequireItemKey() == PLResourceNeededInfo::VOUCHERS) info->setCurrency(PLResourceChecker::getGemsForVouchers(count));
        changed = changed || info->getPrice() != price;
    }
    // With nothing missing, zero totals let the press go on without a payment, and the result is
    // true even though the prices changed. Otherwise a changed price fills the list anew with what
    // is still missing, and the player has to press again.
    if (missing->count() == 0) gems_ = coins_ = 0;
    else if (changed) menu_->letGo(), initView(missing);
    return !changed || missing->count() == 0;
}

void PLResourceNeedPopUpLayer::purchaseButtonPressed() {
    // Closing can drop the last other reference to the popup, and its members are used afterwards.
    const Ref<PLResourceNeedPopUpLayer> alive(this);
    PLPopUpManager* popUps = game()->getPopUpManager();
    // Asked before anything is counted or paid. The local reference keeps the asker for the call
    // after the popup has closed.
    if (const Ref<PLLayer> asker = layer_; asker && !asker->keepsItsWord()) {
        popUps->closePopUp(this);
        return asker->showAnew();
    }
    if (!updateMissing()) return;
    // The empty list needs its own test, because all_of() is true for no entries.
    if (infos_->count() == 0 || !isSellable()) {
        WTLog::log("\n LOG: PLResourceNeedPopUpLayer: something in the list cannot be bought");
        return popUps->closePopUp(this);
    }
    PLResourceChecker checker(layer_);
    // Both totals are checked before updateUserInventory() takes a payment, so that a shortage of
    // coins is noticed before gems are spent. A total of zero is not checked.
    if (gems_ > 0 && !checker.canPurchaseItemWithPrice(gems_, kPremiumGems, true, false)) return;
    if (coins_ > 0 && !checker.canPurchaseItemWithPrice(coins_, kPremiumCoins, true, false)) return;
    // Taken before closing, because removePopUp() asks for it too and would tell the layer that
    // nothing was bought. A press after the answer was given ends here.
    if (!takeAnswer()) return;
    popUps->closePopUp(this);
    const PLSavePause pause = PLSavePause::begin("missing goods are being bought");       // what is bought, paid and used is saved together
    updateUserInventory();
    // Called once the goods are in the storage, so that the layer finds them there when it goes
    // on.
    if (layer_) layer_->resourceNeededCallback(true, gems_);
    // Both totals are zero when nothing was missing any more, and then no purchase is logged.
    if (gems_ > 0 || coins_ > 0) makeLog("SHORTCUTUSE", "gems_paid");
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
}

// Goods are added and paid entry by entry, each at its own price and in its own currency. For
// goods only the missing number counts; for vouchers the whole number needed is passed on, with
// those that the player holds.
void PLResourceNeedPopUpLayer::updateUserInventory() {
    PLResourceChecker checker(layer_);
    for (std::size_t i = 0; i < needed_.size(); ++i) {
        const auto* info = infos_->getValueAtIndex<PLResourceNeededInfo>(i);
        const std::string& key = info->getRequireItemKey();
        const std::string event = "RESOURCESHORTCUT-" + key + "-BUY";
        // The count may have dropped to zero since the list was made. Such goods are neither added
        // nor charged.
        if (info->isGood() && info->getRequiredItemCount() > 0) {
            PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, info->getRequiredItemCount());
            checker.performPurchaseActionWithPrice(info->getPrice(), info->getPriceType(), event, true);
        } else if (key == PLResourceNeededInfo::VOUCHERS && !(layer_ && layer_->getObjectType() == kObjectShop)) {
            // A gift is paid here. The shop pays when it places the object, as everybody does for coins and tickets.
            checker.payWithGemsForTheRest(needed_[i], kPremiumVouchers, event);
            game()->getGiftManager()->handlePurchaseForPendingGift();
        }
    }
}

// Leaving

void PLResourceNeedPopUpLayer::removePopUp() {
    // The answer is given after the removal, which can drop the last other reference, so the popup
    // has to be kept until then.
    const Ref<PLResourceNeedPopUpLayer> alive(this);
    removeFromParent();
    // After a purchase the answer is taken already and the layer hears nothing more. Closed in
    // another way, it hears false and a price of 0.
    if (takeAnswer() && layer_) layer_->resourceNeededCallback(false, 0);
}

void PLResourceNeedPopUpLayer::abandonPopUp() { removePopUp(); }

void PLResourceNeedPopUpLayer::makeLog(const char* event, const char* costName) const {
    constexpr int TRAIN_REPAIR = 39;
    const PLResourceNeededInfo* first = infoAt(0);
    // Without a layer the kind counts as the gift shop, for which nothing is logged. Past the next
    // line layer_ is therefore not null, and the model can be asked for without a check.
    const int kind = layer_ ? layer_->getObjectType() : kObjectGiftShop;
    if (!first || kind == kObjectGiftShop) return;
    PLAnalyticsManager* analytics = PLAnalyticsManager::sharedPLAnalyticsManager();
    const std::string type = PLUtil::getPLUIObjectType(kind);
    // When coins come first, that entry alone is logged, as a coin event, and the others are not
    // looked at.
    if (first->getRequireItemKey() == COINS_KEY)
        return analytics->logCoinsShortCutOfferOrUseForEventId(type + event, first->getRequiredItemCount(), first->getCurrency(), costName);
    // These kinds are not asked for a model. Their item stays empty, as it does when a layer has
    // no model; a train order gets a fixed name instead.
    const PLObject* model = kind == kObjectOrder || kind == kObjectShop || kind == TRAIN_REPAIR ? nullptr : layer_->getobjectModel();
    const std::string item = kind == kObjectTrainOrder ? "trainorder" : model ? model->getStoreKey() : "";
    // Crops are logged under keys of their own, everything else under those for products.
    const bool crop = type == "CROP";
    const Ref<WTArray> items = makeRef<WTArray>();
    for (const auto& value : *infos_) {
        const auto* info = static_cast<const PLResourceNeededInfo*>(value.get());
        const Ref<WTMap> entry = makeRef<WTMap>();
        entry->setString(crop ? "crop_id" : "product_id", info->getRequireItemKey());
        entry->setInt(crop ? "crop_num" : "product_num", info->getRequiredItemCount());
        items->addValue(entry);
    }
    analytics->logShortCutOfferOrUseForEventId(type, item, event, costName, gems_, items);
}

bool PLResourceNeedPopUpLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"tableNode", tableNode_}, {"titleLbl_", title_}, {"priceIcon1", priceIcon_}, {"buttonsMenu_", menu_}, {"messageLbl_", message_},
        {"priceLabel1", price_}, {"buttonTextLbl_", buttonText_}, {"backgroundSprite_", background_}});
}

MenuHandler PLResourceNeedPopUpLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"crossButtonPressed:", BIND(this, closeByCross)}, {"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}});
}
