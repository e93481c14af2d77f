/*
 * Keeps the list of offers, sells one product at a time through PLInAppOverlay and hands out what
 * was paid for. A tap on the list sets current_ and either buys at once or opens a popup, whose
 * button comes back through btnBuyOfferPressed. Both ways meet in buy, which writes the contents
 * down as a map before the store is asked; the success callback gives that map and not the offer,
 * which may have changed since. awardProduct reaches the same give for a purchase of an earlier
 * run, with the contents looked up by product id.
 */
#include "PLCustomOfferManager.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomOfferLayer.h"
#include "PLCustomOfferModel.h"
#include "PLCustomOfferPopUp.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLLevelOfferModel.h"
#include "PLLevelOfferPopUp.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUser.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

namespace {

constexpr const char* SEEN = "offerV";                // the version of the list that the player saw
constexpr const char* ITEMS = "items";                // keys of a product's contents
constexpr const char* THANKS = "thanks";
constexpr const char* LEVEL_OFFER = "level_offer";    // its id, under which it is marked as bought

PLInAppOverlay* store() { return PLInAppOverlay::sharedInstance(true); }

// The popup of the class that is on the screen, or null.
template <class PopUp> PopUp* shown() {
    // Only the direct children of the HUD layer are searched, and the first of the class wins.
    // Without a HUD the answer is null.
    const PLControlLayer* hud = PLControlLayer::sharedControlLayer(false);
    if (!hud) return nullptr;
    for (const Ref<Node>& child : hud->getChildren())
        if (auto* popUp = dynamic_cast<PopUp*>(child.get())) return popUp;
    return nullptr;
}

}

PLCustomOfferManager::PLCustomOfferManager() = default;
PLCustomOfferManager::~PLCustomOfferManager() = default;

// The list

void PLCustomOfferManager::populateOffersData(WTArray* offers, int version) {
    version_ = version;
    // Worked out before the early return, so a feed without offers still moves the version on.
    // With 3 stored and 4 arriving the list is unseen; with nothing stored, version 0 counts as
    // seen.
    unseen_ = WTUserDefaults::sharedInstance()->getIntForKey(SEEN, 0) != version_;
    if (!offers || offers->count() == 0) return;
    offers_ = makeRef<WTArray>();                         // a list on the screen keeps the old one
    for (std::size_t i = 0; i < offers->count(); ++i) {
        const auto* entry = offers->getValueAtIndex<WTMap>(i);
        const Ref<PLCustomOfferModel> offer = makeRef<PLCustomOfferModel>();
        // Entries that are no map or that populate refuses are left out, so an index in offers_
        // need not be the index in the feed.
        if (entry && offer->populate(entry)) offers_->addValue(offer);
    }
}

std::vector<std::string> PLCustomOfferManager::getAllInAppIDs() const {
    std::vector<std::string> products;
    for (std::size_t i = 0; offers_ && i < offers_->count(); ++i)
        products.push_back(offers_->getValueAtIndex<PLCustomOfferModel>(i)->getPackageBundleId());
    return products;
}

bool PLCustomOfferManager::shouldShowOfferNotification() const { return unseen_ && offers_ && offers_->count() > 0; }

void PLCustomOfferManager::updateNotificationStatus() {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // The settings are written only when the version is a new one, so opening the same list again
    // saves nothing.
    if (settings->getIntForKey(SEEN, 0) != version_) {
        settings->setKeyValue(SEEN, version_);
        settings->persist();
    }
    // Cleared before the HUD is told, so that shouldShowOfferNotification already gives the new
    // answer if it is asked from there.
    unseen_ = false;
    hud()->showNotificationIcons();
}

void PLCustomOfferManager::handleCellTap(PLCustomOfferModel* offer) {
    // While an offer's popup is open current_ must not change, because its buy button buys
    // current_. An entry without a product id is listed but cannot be tapped into a purchase.
    if (!offer || offer->getPackageBundleId().empty() || shown<PLCustomOfferPopUp>()) return;
    current_ = offer;
    if (offer->getOfferType() == PLCustomOfferModel::BOUGHT_AT_ONCE) purchaseMegaSalePack();
    else showMegaSalePopUp();
}

void PLCustomOfferManager::showMegaSalePopUp() {
    if (current_) popUps()->addAndShowPopUp(PLCustomOfferPopUp::getInstance(this, current_));
}

// What a product gives

Ref<WTMap> PLCustomOfferManager::makeContents(const Items& items, const char* thanks, const std::string& levelOffer) {
    const Ref<WTMap> amounts = makeRef<WTMap>(), contents = makeRef<WTMap>();
    for (const auto& [key, count] : items)
        if (count > 0) amounts->setLong(key, count + WTMap::getLongValueForKey(amounts, key, 0));
    contents->set(ITEMS, amounts);
    contents->setString(THANKS, thanks);
    contents->setString(LEVEL_OFFER, levelOffer);
    return contents;
}

Ref<WTMap> PLCustomOfferManager::contentsOf(const PLCustomOfferModel* offer) {
    Items items;
    // Gems and coins are given only when their keys are among the item keys. All other keys share
    // one count: two decorations with an itemCount of 3 give 3 of each.
    for (const std::string& key : offer->getGetItemKeys()) items.emplace_back(key, offer->getAmountOf(key));
    return makeContents(items, offer->getIsWinterSale() ? "TEXT_SPECIAL_OFFER_PURCHASED" : "TEXT_SMALL_OFFER_PURCHASED", "");
}

Ref<WTMap> PLCustomOfferManager::contentsOf(const PLLevelOfferModel* offer) {
    // The offer's id travels with the contents, so give can mark it as bought even when
    // levelOffer_ is gone.
    return makeContents(offer->getItems(), "TEXT_OFFER_PURCHASED_SUCCESS", offer->getOfferId());
}

// As it was when the player bought it. Where the device forgot that, as it is offered now.
Ref<const WTMap> PLCustomOfferManager::findContents(const std::string& productId) const {
    if (productId.empty()) return nullptr;
    // What was kept counts only if it holds a map of items; otherwise the search goes on through
    // the list and then the level offers.
    if (const Ref<const WTMap> kept = PLInAppOverlay::getContentsOfProduct(productId); mapIn(kept, ITEMS)) return kept;
    for (std::size_t i = 0; offers_ && i < offers_->count(); ++i)
        if (const auto* offer = offers_->getValueAtIndex<PLCustomOfferModel>(i); offer->getPackageBundleId() == productId)
            return contentsOf(offer);
    // The product id does not tell the level, so the offers of all bands are tried.
    for (const int band : BANDS)
        if (const Ref<PLLevelOfferModel> offer = readLevelOffer(band); offer && offer->getOfferId() == productId) return contentsOf(offer);
    return nullptr;
}

// Buying

// While another purchase runs, the store would refuse this one and forget whose that was.
void PLCustomOfferManager::buy(const std::string& productId, const Ref<WTMap>& contents) {
    if (!store()->getPurchaseConsumeCycleCompleted()) return;
    // Set only after the check above, which keeps the contents of a running purchase in place, and
    // before buyItem, so that a callback finds them however early it comes.
    contents_ = contents;
    store()->showIndicatorDialog();
    store()->buyItem(productId, this, false, contents);
}

bool PLCustomOfferManager::isShowingLevelOffer() { return shown<PLLevelOfferPopUp>(); }

void PLCustomOfferManager::btnBuyOfferPressed() {
    // The popup on the screen decides what is bought, since current_ and levelOffer_ may both be
    // set.
    if (!isShowingLevelOffer()) purchaseMegaSalePack();
    else if (levelOffer_) buy(levelOffer_->getOfferId(), contentsOf(levelOffer_));
}

void PLCustomOfferManager::purchaseMegaSalePack() {
    if (current_) buy(current_->getPackageBundleId(), contentsOf(current_));
}

void PLCustomOfferManager::purchaseEnded() {
    contents_ = nullptr;
    store()->hideIndicatorDialog();
}

void PLCustomOfferManager::inAppPurchaseSuccessForIdentifier() {
    // purchaseEnded clears contents_, so a reference is held here first. A second success for the
    // same purchase then finds null and gives nothing.
    const Ref<const WTMap> contents = contents_;
    purchaseEnded();
    if (contents) give(contents);
    store()->setDelegateNil(this);
}

bool PLCustomOfferManager::awardProduct(const std::string& productId) {
    const Ref<const WTMap> contents = findContents(productId);
    if (contents) give(contents);
    return contents;
}

void PLCustomOfferManager::give(const WTMap* contents) {
    // Held until the function returns, so the currency, the items and the mark of the level offer
    // all fall within one pause.
    const PLSavePause pause = PLSavePause::begin("an offer is being given");
    for (PLBasePopUp* popUp :
        std::initializer_list<PLBasePopUp*>{shown<PLCustomOfferPopUp>(), shown<PLLevelOfferPopUp>(), shown<PLCustomOfferLayer>()})
        popUps()->closePopUp(popUp);
    const auto* items = contents->getValueForKey<WTMap>(ITEMS);
    for (auto item = items->begin(); item != items->end(); ++item) {
        const std::string& key = item->first;
        const int count = WTMap::getIntValueForKey(items, key, 0);
        const bool gems = key == GEMS_KEY;
        // The map may be one that the device kept from an earlier run, so the count is checked
        // here as well as in makeContents.
        if (count < 1) continue;
        if (gems) game()->getUser()->setLastGemPurchased(now());
        // Gems and coins go to the player's balance; every other key is an item for the storage.
        if (gems || key == COINS_KEY)
            farm()->updateAndLogCurrency(count, kOperationAdd, gems ? kPremiumGems : kPremiumCoins, "PLCUSTOMOFFERMANAGER");
        else PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, count, {}, false, 1);
    }
    if (const std::string levelOffer = WTMap::getStringValueForKey(contents, LEVEL_OFFER, ""); !levelOffer.empty()) {
        // 0 means bought. isForSale takes a missing value for 1, so this write is what ends the
        // offer, and it is persisted at once.
        WTUserDefaults::sharedInstance()->setKeyValue(levelOffer, 0);
        WTUserDefaults::sharedInstance()->persist();
    }
    hud()->updatePlayerHud(0);
    popUps()->addAndShowPopUp(
        PLAlertLayer::getInstance(text("CONGRATULATION_TEXT"), text(WTMap::getStringValueForKey(contents, THANKS, "")), nullptr));
}
