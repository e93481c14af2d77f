#include "KVDiscountManager.h"

#include "Game.h"
#include "KVDiscountModel.h"
#include "KVDiscountPopUp.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLPromptManager.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <algorithm>

namespace {

constexpr int PAID = 1, SAVED = 2;
constexpr const char* ENTRY = "kv_discount_offer_index";          // of the configured list
constexpr const char* DISCOUNT_SEEN = "kv_discount_offer_seen";   // when the last one began whose popup was closed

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

bool KVDiscountManager::isSeen() const {
    return WTUserDefaults::sharedInstance()->getLongForKey(DISCOUNT_SEEN, 0) == record_->getPackageStartAt();
}

// It is known by its start.
void KVDiscountManager::limitStart() {
    const bool seen = record_ && isSeen();
    PLPackManager::limitStart();
    if (seen && !isSeen()) noteSeen();
}

// One that ran out while he was away, or busy, was none for him: another begins.
void KVDiscountManager::addStartUpPopUp() {
    const bool wasMissed = record_ && getStatus() <= 0 && !isSeen();
    if (!shouldShowDiscountOffer() && !(wasMissed && begin())) return;
    if (!isSeen()) game()->getPromptManager()->callFor(kPromptDiscount);
}

// It may have ended since the start, or been opened by the player himself.
void KVDiscountManager::greet() {
    if (isOffered() && !isSeen()) open(KVDiscountPopUp::getInstance(getStarterPackModel(), true), "Special Offer Screen");
}

void KVDiscountManager::show() {
    if (isOffered() && !isOpen()) open(KVDiscountPopUp::getInstance(getStarterPackModel(), false), "Special Offer Screen");
}

// When it closes, for a game that ends under it may not have been looked at.
void KVDiscountManager::noteSeen() {
    if (!record_) return;
    WTUserDefaults::sharedInstance()->setKeyValue(DISCOUNT_SEEN, record_->getPackageStartAt());
    WTUserDefaults::sharedInstance()->persist();
}

void KVDiscountManager::deleteStarterPAckFromUserState() {
    record(true);
    record_ = nullptr;
    const WTArray* entries = PLGameConstants::sharedGameConstants(true)->getKvDiscountMapArray();
    if (!entries || entries->count() == 0) return;
    WTUserDefaults::sharedInstance()->setKeyValue(ENTRY, PLUtil::getRandomNumberInRange(0, static_cast<int>(entries->count()) - 1, 0));
    WTUserDefaults::sharedInstance()->persist();
}

bool KVDiscountManager::awardProduct(const std::string& productId) {
    const Ref<PLPackModel> pack = getPackOfProduct(productId);
    const auto* discount = dynamic_cast<const KVDiscountModel*>(pack.get());
    if (!discount) return false;
    discount->give();
    setStatus(SAVED);
    hud()->showOfferBanner();
    return true;
}

void KVDiscountManager::purchaseStarterPack() {
    bought_ = record_;
    buy(this);
}

void KVDiscountManager::inAppPurchaseSuccessForIdentifier() {
    if (const auto* pack = dynamic_cast<const KVDiscountModel*>(bought_.get())) pack->give();
    setStatus(PAID);
    hud()->showOfferBanner();
    close();
}

void KVDiscountManager::inAppSuccessForIdentifier() {
    setStatus(SAVED);
    hud()->showOfferBanner();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}
