/*
 * Runs one discount offer on top of PLPackManager: begins it when the user reaches a level, shows
 * its pop-up while time is left, and gives its contents after a purchase. The status steers this,
 * going from UNDECIDED to OPENED with the first pop-up and to PAID or SAVED at the end.
 * shouldShowDiscountOffer does more than answer: it also clears an unpaid record whose offer is
 * over.
 */
#include "KVDiscountManager.h"

#include "Game.h"
#include "KVDiscountModel.h"
#include "KVDiscountPopUp.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <algorithm>

namespace {

// isOffered takes a status up to 0 as open, so whatever ends the offer must stay above 0.
constexpr int OPENED = 0, PAID = 1, SAVED = 2;
constexpr const char* ENTRY = "kv_discount_offer_index";          // of the configured list

}

KVDiscountManager::KVDiscountManager()
    : PLPackManager({.kind = kObjectDiscount,
          .status = "kv_discount_offer_status",
          .bought = PAID,
          .expired = SAVED,
          .enabled = "starter_pack_is_enable",
          .product = "starter_pack_bundle_id",
          .start = "starter_pack_start_at",
          .cid = "kv_discount_offer_",
          .configuration = []() -> const WTMap* { return PLGameConstants::sharedGameConstants(true)->getKvDiscountMap(); }}) {}

Ref<PLPackModel> KVDiscountManager::makeRecord() const { return makeRef<KVDiscountModel>(); }
KVDiscountModel* KVDiscountManager::getStarterPackModel() const { return dynamic_cast<KVDiscountModel*>(record_.get()); }

bool KVDiscountManager::checkAndPersistStarterPackModel(int oldLevel, int newLevel) {
    const int levelRequired =
        terms() && terms()->getValueForKey("level_required") ? WTMap::getIntValueForKey(terms(), "level_required", 4) : 4;
    // Holds only for the step across the level: with 4, going from 3 to 4 or from 2 to 6 begins
    // the offer, from 4 to 5 does not. begin() is not called unless both tests pass.
    return oldLevel < levelRequired && newLevel >= levelRequired && begin();
}

std::int64_t KVDiscountManager::getPackageRemainingTime() {
    return record_ ? std::max<std::int64_t>(0, record_->getTimeLeft()) : 0;
}

bool KVDiscountManager::isOffered() { return getStatus() <= 0 && getPackageRemainingTime() > 0; }

bool KVDiscountManager::shouldShowDiscountOffer() {
    if (isOffered()) return true;
    if (record_ && getStatus() != PAID) deleteStarterPAckFromUserState();
    return false;
}

// show sets OPENED, so an offer greets once.
void KVDiscountManager::greet() {
    if (getStatus() == UNDECIDED) show(true);
}

void KVDiscountManager::show(bool greets) {
    if (!isOffered() || isOpen()) return;
    setStatus(OPENED);
    open(KVDiscountPopUp::getInstance(getStarterPackModel(), greets), "Special Offer Screen");
}

void KVDiscountManager::deleteStarterPAckFromUserState() {
    record(true);
    record_ = nullptr;
    // Seen but not bought: back to undecided, so that the next offer can greet again. PAID and
    // SAVED stay.
    if (getStatus() == OPENED) setStatus(UNDECIDED);
    const WTArray* entries = PLGameConstants::sharedGameConstants(true)->getKvDiscountMapArray();
    if (!entries || entries->count() == 0) return;
    // Draws the entry at random; 3 entries ask for 0 to 2.
    WTUserDefaults::sharedInstance()->setKeyValue(ENTRY, PLUtil::getRandomNumberInRange(0, static_cast<int>(entries->count()) - 1, 0));
    WTUserDefaults::sharedInstance()->persist();
}

// A product without a discount pack gives false, with nothing given and the status untouched.
bool KVDiscountManager::awardProduct(const std::string& productId) {
    const Ref<PLPackModel> pack = getPackOfProduct(productId);
    const auto* discount = dynamic_cast<const KVDiscountModel*>(pack.get());
    if (!discount) return false;
    discount->give();
    setStatus(SAVED);
    hud()->showOfferBanner();
    return true;
}

void KVDiscountManager::inAppPurchaseSuccessForIdentifier() {
    if (const KVDiscountModel* pack = getStarterPackModel()) pack->give();
    setStatus(PAID);
    hud()->showOfferBanner();
    close();
}

// Gives nothing itself; it only ends the offer and steps down as the overlay's delegate.
void KVDiscountManager::inAppSuccessForIdentifier() {
    setStatus(SAVED);
    hud()->showOfferBanner();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}
