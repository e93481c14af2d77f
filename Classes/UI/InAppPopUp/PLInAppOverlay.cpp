/*
 * Runs purchases of the in-app store from the tap to the store's answer. It builds the catalogue,
 * names the products to the store wrapper, notes on disk what a purchase is to hold, and passes
 * the outcome to one delegate at a time. buyItem and restorePurchases claim the overlay through
 * isIdle_, and the answers of the wrapper release it again through purchaseEnded. delegate_ and
 * productId_ belong to the running request, while awards carry a buyer of their own, so both have
 * to be cleared when a buyer goes.
 */
#include "PLInAppOverlay.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "PLControlLayer.h"
#include "PLCustomOfferManager.h"
#include "PLDailyLoginManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLInAppOfferModel.h"
#include "PLInAppOffersManager.h"
#include "PLInAppOverlayDelegate.h"
#include "PLMultiplierPkgManager.h"
#include "PLPackManager.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLSavePause.h"
#include "PLStarterPackManager.h"
#include "PLText.h"
#include "PLUserState.h"
#include "PLVGInAppItem.h"
#include "VGGameConfig.h"
#include "VGStore.h"
#include "WTArray.h"
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapper.h"
#include "WTIndicatorView.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTString.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Director.h"

#include <algorithm>
#include <utility>

namespace {

constexpr const char* IN_APP_STORE = "2";
// The same ending that PLInAppCard::getProductId puts before the rate; the two must stay alike, or
// a sale finds no pack.
constexpr const char* SALE = "_sale_";
constexpr const char* CONTENTS = "offersBeingBought";     // of the stored settings: contents by product
constexpr const char* BONUS = "bonus";                    // contents of what the catalogue gives: percent on top of it
constexpr float RESTORE_TIME = 10;                        // seconds, for stores that never answer
constexpr int INDICATOR_Z = 10000, INDICATOR_TAG = 10001;

// Never destroyed by the end of the process, which a buyer may outlive.
Ref<PLInAppOverlay>& theInAppOverlay() {
    static auto* const overlay = new Ref<PLInAppOverlay>;
    return *overlay;
}

}

PLInAppOverlayDelegate::~PLInAppOverlayDelegate() {
    // Asks with false, so that a dying delegate does not bring a new overlay to life.
    if (PLInAppOverlay* overlay = PLInAppOverlay::sharedInstance(false)) overlay->removeDelegate(this);
}

PLInAppOverlay* PLInAppOverlay::sharedInstance(bool create) {
    if (!theInAppOverlay() && create) {
        // The instance is stored before it is filled, so a call back into sharedInstance finds it
        // and makes no second one. The catalogue has to be read before the products are listed
        // from it.
        theInAppOverlay() = makeRef<PLInAppOverlay>();
        theInAppOverlay()->populateInAppItems();
        theInAppOverlay()->configureProducts("");
    }
    return theInAppOverlay();
}

void PLInAppOverlay::releaseShared() {
    // The global is emptied first, while last keeps the overlay alive until its timers are
    // stopped.
    if (const Ref<PLInAppOverlay> last = std::exchange(theInAppOverlay(), nullptr)) last->unsechaduleSelector();
}

PLInAppOverlay::PLInAppOverlay() = default;
PLInAppOverlay::~PLInAppOverlay() {
    if (saver_) saver_->forgetDelegate(this);
}

void PLInAppOverlay::unsechaduleSelector() {
    delegate_ = nullptr;
    timers()->unscheduleAll(this);
}

// What the store sells

void PLInAppOverlay::populateInAppItems() {
    coinsProducts_.clear();
    gemsProducts_.clear();
    const auto* store = VGObject::get<VGStore>(IN_APP_STORE);
    const WTMapI* categories = store ? store->getCategories() : nullptr;
    // With fewer than two categories both catalogues stay empty. Otherwise the first in the map's
    // order is taken for gems and the second for coins.
    if (!categories || categories->count() < 2) return;
    auto category = categories->begin();
    addProducts(store->getItemsForCategory(static_cast<unsigned>(category->first)), gemsProducts_);
    addProducts(store->getItemsForCategory(static_cast<unsigned>((++category)->first)), coinsProducts_);
}

void PLInAppOverlay::addProducts(WTMapI* items, std::map<std::string, Ref<PLVGInAppItem>>& to) {
    if (!items) return;
    // Objects of other types are passed over, and of two packs with the same identifier the later
    // one stays.
    for (const auto& [number, value] : *items)
        if (auto* item = dynamic_cast<PLVGInAppItem*>(value.get())) to[item->getBundleIdentifier()] = item;
}

// Each sale rate is a product of its own: "gems1" with rates 10 and 20 gives "gems1",
// "gems1_sale_10" and "gems1_sale_20". Rates of 0 or less are left out.
void PLInAppOverlay::addSaleProducts(const std::map<std::string, Ref<PLVGInAppItem>>& items, WTArray* to) {
    for (const auto& [product, item] : items) {
        if (product.empty()) continue;
        to->addValue(makeRef<WTString>(product));
        const WTArray* rates = item->getAvailableSaleSku();
        for (std::size_t i = 0; rates && i < rates->count(); ++i)
            if (const int rate = rates->getIntValueAtIndex(i, 0); rate > 0)
                to->addValue(makeRef<WTString>(product + SALE + std::to_string(rate)));
    }
}

Ref<WTArray> PLInAppOverlay::listProducts() const {
    Ref<WTArray> products = makeRef<WTArray>();
    addSaleProducts(coinsProducts_, products);
    addSaleProducts(gemsProducts_, products);
    // Several offers may share a product, so what is already in the list is not added twice.
    const auto add = [&products](const std::string& product) {
        for (std::size_t i = 0; i < products->count(); ++i)
            if (products->getStringValueAtIndex(i, "") == product) return;
        products->addValue(makeRef<WTString>(product));
    };
    const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    const auto configured = [](const WTMap* pack, const char* key) {
        return pack ? WTMap::getStringValueForKey(pack, key, "") : std::string();
    };
    const PLDailyLoginManager* wheel = game()->getDailyLoginManager();
    add(wheel ? wheel->getDailyLoginBundleID() : "");
    add(wheel ? wheel->getDoubleOfferBundleId() : "");
    add(configured(constants->getOfferPackMap(), "offer_pack_bundle_id"));
    if (PLCustomOfferManager* offers = game()->getCustomOfferManager())
        for (const std::string& product : offers->getAllInAppIDs()) add(product);
    add(configured(constants->getMultiplierOfferMap(), "bundleId"));
    add(configured(constants->getKvDiscountMap(), "starter_pack_bundle_id"));
    for (const PLPackManager* packs : game()->getPackManagers())
        if (packs) add(packs->getProductOffered());
    add(levelOffer_);
    return products;
}

void PLInAppOverlay::configureProducts(const std::string& productId) {
    // An empty identifier keeps the earlier level offer, so a call with "" simply names all
    // products again.
    if (!productId.empty()) levelOffer_ = productId;
    const Ref<WTArray> products = listProducts();
    // configured_ mirrors what the wrapper was last told. configureNewProducts compares against it
    // to see whether anything is new.
    configured_.clear();
    for (std::size_t i = 0; i < products->count(); ++i) configured_.insert(products->getStringValueAtIndex(i, ""));
    WTInAppCWrapper::sharedInstance()->configureProducts(products);
}

void PLInAppOverlay::configureNewProducts() {
    PLInAppOverlay* overlay = sharedInstance(false);
    if (!overlay) return;                             // it names them all when it is made
    // The list is built afresh, and the first product that the store has not been told of sets off
    // one full configuration. Products that have dropped out do not.
    const Ref<WTArray> products = overlay->listProducts();
    for (std::size_t i = 0; i < products->count(); ++i)
        if (!overlay->configured_.contains(products->getStringValueAtIndex(i, ""))) return overlay->configureProducts("");
}

// Reduces a store product to its catalogue key. With bundleString_ "app.", "x.app.gems1_sale_20"
// loses everything up to and including the marker, then the sale ending, and "gems1" is looked up.
// Null when neither catalogue has it.
PLVGInAppItem* PLInAppOverlay::getInAppItem(const std::string& productId) const {
    std::string product = productId;
    if (const auto marker = bundleString_.empty() ? std::string::npos : product.rfind(bundleString_); marker != std::string::npos)
        product.erase(0, marker + bundleString_.size());
    if (const auto sale = product.rfind(SALE); sale != std::string::npos) product.erase(sale);
    for (const auto* items : {&coinsProducts_, &gemsProducts_})
        if (const auto found = items->find(product); found != items->end()) return found->second;
    return nullptr;
}

PLVGInAppItem* PLInAppOverlay::getItemToGive(const std::string& productId) const {
    const KVDiscountManager* discount = game()->getKVDiscountManager();
    // A product bought as a discount yields null, so that the catalogue's pack is not taken for
    // it. Callers cannot tell this from an unknown product.
    return discount && discount->isBought(productId) ? nullptr : getInAppItem(productId);
}

bool PLInAppOverlay::isWheelProduct(const std::string& productId) const {
    const PLDailyLoginManager* wheel = game()->getDailyLoginManager();
    // An empty identifier is turned away first, as it would equal that of a wheel without a
    // product.
    return !productId.empty() && wheel && (productId == wheel->getDailyLoginBundleID() || productId == wheel->getDoubleOfferBundleId());
}

// Buying

void PLInAppOverlay::buyItem(const std::string& productId, PLInAppOverlayDelegate* delegate, bool, const WTMap* contents) {
    // One request runs at a time. A second one is refused and its delegate told, while the running
    // one keeps its own state.
    if (WTUtil::isSimulator() || !isIdle_) {
        if (delegate) delegate->inAppFailedForIdentifier();
        return;
    }
    const Ref<WTMap> bonus = makeRef<WTMap>();
    // Contents from the caller come before the bonus of the catalogue. With neither, null goes to
    // keepContents and clears a note left by an earlier attempt, so an old bonus of 50 percent
    // cannot cling to a purchase made without one.
    if (const int rate = getBonus(getInAppItem(productId)); rate > 0) bonus->setInt(BONUS, rate);
    if (!keepContents(productId, contents || bonus->count() == 0 ? contents : bonus.get())) {
        WTLog::warn("%s is not bought: what it holds could not be noted", productId.c_str());
        if (delegate) delegate->inAppFailedForIdentifier();
        return game()->getPopUpManager()->addAndShowPopUp(
            PLAlertLayer::getInstance(text("SAVE_FAILED_TITLE"), text("SAVE_FAILED_MESSAGE"), nullptr));
    }
    // All state is in place before the store is called, so an answer that comes within the call
    // already finds its delegate and product.
    isIdle_ = cycleCompleted_ = paymentReported_ = false;
    delegate_ = delegate;
    productId_ = productId;
    WTInAppCWrapper::sharedInstance()->buyProductWithIdentifier(productId, this);
}

// A note that is in memory is on the disk too: one that cannot be written is taken back.
bool PLInAppOverlay::keepContents(const std::string& productId, const WTMap* contents) {
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const Ref<const WTMap> kept = settings->getMapForKey(CONTENTS);
    const auto* known = kept ? kept->getValueForKey<WTMap>(productId) : nullptr;
    // Nothing to note and nothing to clear, so no write is needed. The next line spares the write
    // when the same contents are noted already.
    if (!contents && !known) return true;
    if (contents && known && WTJsonUtil::getStringFromMap(contents) == WTJsonUtil::getStringFromMap(known)) return true;
    // The notes are copied, not changed in place: kept must stay as it was, to be put back if
    // writing fails.
    const Ref<WTMap> changed = makeRef<WTMap>();
    if (kept)
        for (const auto& [product, value] : *kept) changed->setKeyValue(product, value);
    changed->deleteValueForKey(productId);
    if (contents) changed->setKeyValue(productId, const_cast<WTMap*>(contents));
    settings->setKeyValue(CONTENTS, changed.get());
    // A note that could not be cleared still counts as success, for only a new promise has to be
    // on the disk before the purchase.
    if (settings->flush() || !contents) return true;      // before the store takes the player's money
    settings->setKeyValue(CONTENTS, kept ? kept.get() : makeRef<WTMap>().get());
    return false;
}

Ref<const WTMap> PLInAppOverlay::getContentsOfProduct(const std::string& productId) {
    const Ref<const WTMap> kept = WTUserDefaults::sharedInstance()->getMapForKey(CONTENTS);
    // The inner map gets a reference of its own, since kept lets go of the outer one on return.
    return kept ? Ref<const WTMap>(kept->getValueForKey<WTMap>(productId)) : nullptr;
}

// The bonus that runs at this moment, or 0. buyItem notes it, and getPromisedBonus reads the note
// afterwards.
int PLInAppOverlay::getBonus(const PLVGInAppItem* item) {
    const Ref<PLInAppOfferModel> offer =
        Ref<PLInAppOfferModel>::adopt(PLInAppOffersManager::sharedInstance()->getOfferDataForInAppItemR(item));
    return offer->getOfferType() == kInAppOfferBonus ? offer->getOfferRate() : 0;
}

// The percent noted when the purchase began. If a 50 percent bonus ends between payment and
// delivery, this still says 50, while getBonus says 0.
int PLInAppOverlay::getPromisedBonus(const std::string& productId) {
    const Ref<const WTMap> kept = getContentsOfProduct(productId);
    return kept ? WTMap::getIntValueForKey(kept, BONUS, 0) : 0;
}

void PLInAppOverlay::removeDelegate(const PLInAppOverlayDelegate* buyer) {
    if (delegate_ == buyer) delegate_ = nullptr;
    // The awards themselves stay in their lists and only lose the buyer, so what was paid for is
    // not dropped with a closed popup.
    for (Awards* awards : {&waiting_, &unsaved_, &saved_})
        for (Award& award : *awards)
            if (award.buyer == buyer) award.buyer = nullptr;
}

void PLInAppOverlay::setDelegateNil(const PLInAppOverlayDelegate* buyer) {
    // Has to be asked before removeDelegate clears delegate_. Only the owner of the running
    // request frees the overlay; another buyer's departure must not let a second purchase start
    // beside it.
    const bool own = delegate_ == buyer;
    removeDelegate(buyer);
    if (own) purchaseEnded();
}

void PLInAppOverlay::purchaseEnded() {
    // Ends the time limit of a restore as well, which would otherwise strike during a later
    // request.
    timers()->unschedule(this, "failedToRestoreProduct");
    isIdle_ = cycleCompleted_ = true;
}

void PLInAppOverlay::restorePurchases(PLInAppOverlayDelegate* delegate) {
    if (!isIdle_) {
        if (delegate) delegate->inAppRestoreFailed();
        return;
    }
    delegate_ = delegate;
    // Without a product of its own, a restore cannot have a purchase that names its product taken
    // for the one being bought.
    productId_.clear();
    isIdle_ = cycleCompleted_ = false;
    // Set before the store is asked, so that a prompt answer finds the timer and can stop it.
    // Without an answer the delegate hears of a failure after ten seconds.
    timers()->scheduleOnce(BIND(this, failedToRestoreProduct), RESTORE_TIME);
    WTInAppCWrapper::sharedInstance()->restoreStoreProducts(this);
}

// The goods are restored whether or not anybody listens. Only the first report with notify set
// reaches the delegate; those that follow restore their product silently.
void PLInAppOverlay::productRestoredSuccessfully(const std::string& productId, bool notify) {
    if (PLMultiplierPkgManager* multiplier = game()->getMuliplicationOfferManager();
        multiplier && productId == multiplier->getPackageBunddleIdentifier())
        multiplier->restoreMultiplierPack();
    else if (PLDailyLoginManager* wheel = game()->getDailyLoginManager(); wheel && productId == wheel->getDoubleOfferBundleId())
        wheel->restoreDoubleBonus();
    if (!delegate_ || !notify) return;
    timers()->unschedule(this, "failedToRestoreProduct");
    purchaseEnded();
    // The overlay is idle and has let go of the delegate before the call, so the delegate may
    // start a new request from within it, or be destroyed, without harm to this state.
    std::exchange(delegate_, nullptr)->inAppRestoreSuccess();
}

void PLInAppOverlay::failedToRestoreProduct() {
    timers()->unschedule(this, "failedToRestoreProduct");
    purchaseEnded();
    // Null when the delegate has left meanwhile; the overlay is freed in either case.
    if (PLInAppOverlayDelegate* buyer = std::exchange(delegate_, nullptr)) buyer->inAppRestoreFailed();
}

// Purchases that an earlier run left, or that were made outside the game. The store is asked again only after one came.
void PLInAppOverlay::consumeAllPendingPurchases() {
    // Awards not yet saved are tried again on the next tick, whether or not the store is asked
    // below.
    if (!unsaved_.empty()) timers()->scheduleOnce(BIND(this, forcePostGameState), 0);
    // The order matters: while a nameless award is held, askedForPending_ is not touched, so a
    // later call can still ask. Otherwise the first call sets it and the next ones return here.
    if (holdsNameless() || std::exchange(askedForPending_, true)) return;
    WTInAppCWrapper::sharedInstance()->consumePendingItems(this);
}

// What the store reports

void PLInAppOverlay::inAppFlowStarted() { PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(); }
void PLInAppOverlay::inAppFlowEnded() {
    PLGameRestartManager::getSharedInstance(true)->forgetSendingAway();
    PLPromptManager::leaveInPeace();                  // also who has thought better of it, in a store that lay over the game
}

// The money is taken. A pack is given at once; its product stays noted in the saved game until the store reports the
// same purchase again as consumed.
void PLInAppOverlay::productPurchasedSuccessfully(WTInAppCTransaction* transaction) {
    // A report without an identifier is taken for the product being bought. The transaction itself
    // must not be null, unlike in the failure handlers.
    const std::string product = transaction->getProductIdentifier().empty() ? productId_ : transaction->getProductIdentifier();
    const PLVGInAppItem* item = getItemToGive(product);
    if (item && item->getPremiumItemType() == kPremiumStarterPack)
        if (PLStarterPackManager* starterPack = game()->getStarterPackManager()) starterPack->inAppPurchaseSuccessForIdentifier();
    if (!delegate_ || product != productId_) return;      // another one, restored or late: it is given when it is consumed
    // A payment reported twice reaches the buyer once. buyItem resets the flag for the next
    // purchase.
    if (std::exchange(paymentReported_, true)) return;
    // Whatever is no pack needs no note in the saved game: the buyer is told, and delegate_ stays
    // set for what follows.
    if (!isPack(product)) return delegate_->inAppPurchaseSuccessForIdentifier();
    if (!isAtHome()) return hideIndicatorDialog();          // it is given at home, when it is consumed
    // The pause spans note and gift, so that no save falls between them and holds one without the
    // other. It lasts until the function returns, which is after the settings are flushed.
    const PLSavePause pause = PLSavePause::begin("a pack is being given");
    game()->getUserStats()->notePackGiven(product);
    delegate_->inAppPurchaseSuccessForIdentifier();
    WTUserDefaults::sharedInstance()->flush();            // that the offer is over, before the game that holds the pack
}

void PLInAppOverlay::failedToPurchaseProduct(WTInAppCTransaction* transaction) {
    // The transaction goes along only from here. It tells failed that no payment was made, so a
    // cancelled purchase may lose its note. A null one counts as not cancelled.
    failed(transaction, transaction && transaction->isUserCancelled);
}
void PLInAppOverlay::failedToConsumeProduct(WTInAppCTransaction* transaction) {
    askedForPending_ = false;                         // paid: the store has it still
    // Null keeps the note of the contents: the purchase is paid for, and its bonus is still needed
    // when it is consumed later.
    failed(nullptr, transaction && transaction->isUserCancelled);
}

void PLInAppOverlay::failed(const WTInAppCTransaction* transaction, bool cancelled) {
    purchaseEnded();
    // Only a purchase that the player cancelled loses its note. After other failures it stays, and
    // a purchase that still comes through finds what it was promised.
    if (transaction && cancelled) keepContents(productId_, nullptr);
    if (!cancelled) timers()->scheduleOnce(BIND(this, showErrorDialogAlert), 0.5f);
    // Comes last and with delegate_ already cleared, so the buyer may try again at once without
    // its new request being wiped.
    if (PLInAppOverlayDelegate* buyer = std::exchange(delegate_, nullptr)) buyer->inAppFailedForIdentifier();
}

void PLInAppOverlay::failedToLoadProducts() {
    hideIndicatorDialog();
    purchaseEnded();
    // The buyer hears the same as after a failed purchase, but no alert is scheduled here.
    if (PLInAppOverlayDelegate* buyer = std::exchange(delegate_, nullptr)) buyer->inAppFailedForIdentifier();
}

void PLInAppOverlay::showErrorDialogAlert() {
    // While the player may not be disturbed, the alert puts itself off and asks again after
    // UNTIL_TOLD.
    if (!PLPromptManager::mayTell()) return timers()->scheduleOnce(BIND(this, showErrorDialogAlert), UNTIL_TOLD);
    // The overlay is handed over as the alert's delegate, so the player's OK arrives in
    // onAlertOkButtonPressed.
    game()->getPopUpManager()->addAndShowPopUp(PLAlertLayer::getInstance(text("Error !!!"), text("KG_L_INAPP_FAILED_MSG1"), this));
}

void PLInAppOverlay::onAlertOkButtonPressed() {
    WTInAppCWrapper::sharedInstance()->checkAndAwardNextPendingTransaction();
    // The pending items are asked for on the next tick, after the alert's own handling of the tap
    // has returned.
    if (VGGameConfig::sharedInstance()->isMunerisIntegrated()) timers()->scheduleOnce(BIND(this, consumePendingItems), 0);
}

void PLInAppOverlay::consumePendingItems() {
    // Does not look at askedForPending_, so an OK after a failure asks the store again even if
    // that was done before. Only a nameless award stops it.
    if (!holdsNameless()) WTInAppCWrapper::sharedInstance()->consumePendingItems(this);
}

// The second kit names no orders: what it would list again cannot be told from a new purchase. Its gifts come only once.
bool PLInAppOverlay::holdsNameless() const {
    // Free awards and those without a transaction do not count, nor do awards in saved_. Once the
    // last nameless one has left both lists searched here, the store may be asked again.
    const auto isNameless = [](const Award& award) { return award.transaction && award.road != Road::Free && award.order.empty(); };
    return std::ranges::any_of(waiting_, isNameless) || std::ranges::any_of(unsaved_, isNameless);
}

// The busy mark

void PLInAppOverlay::showIndicatorDialog() {
    if (!indicator_) indicator_ = WTIndicatorView::getInstance();
    if (!indicator_) return;
    // The mark joins the HUD once; showing it again only brings back and centres the one that is
    // there. If none could be made, the line above has already returned.
    if (!indicator_->getParent()) hud()->addChild(indicator_, INDICATOR_Z, INDICATOR_TAG);
    indicator_->show(false);
    const Size window = Director::shared()->getWindowSize();
    indicator_->setIndicatorPosition({window.width / 2, window.height / 2});
}

void PLInAppOverlay::hideIndicatorDialog() {
    // The exchange makes a second call do nothing, and shown keeps the view alive until dismiss
    // has returned. The next showIndicatorDialog gets a new instance.
    if (const Ref<WTIndicatorView> shown = std::exchange(indicator_, nullptr)) shown->dismiss();
}
