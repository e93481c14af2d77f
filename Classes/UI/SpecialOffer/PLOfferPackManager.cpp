/*
 * Runs the offer pack and hands over to the multiplier pack when it ends. A purchase comes from
 * the store callback, which gives the current record, or from awardProduct(), which first looks
 * for the pack of the product. Both add the contents and then call conclude(). Whether bought or
 * expired, the pack ends in ended(), which lets the multiplier pack begin.
 */
#include "PLOfferPackManager.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLMultiplierPkgManager.h"
#include "PLOfferPackModel.h"
#include "PLOfferPopUp.h"
#include "PLSavePause.h"

namespace {

constexpr int OF_EACH_GOOD = 5;

}

// The cid is the prefix of the client id: a pack begun at time 1000 gets "offer_pack_1000", by
// which getPackBought() knows it again.
PLOfferPackManager::PLOfferPackManager()
    : PLPackManager({.kind = kObjectOfferPack, .status = "offer_pack_status", .bought = 5, .expired = 4, .enabled = "offer_pack_is_enable",
                     .product = "offer_pack_bundle_id", .start = "offer_pack_start_at", .cid = "offer_pack_",
                     .configuration = []() -> const WTMap* { return PLGameConstants::sharedGameConstants(true)->getOfferPackMap(); }}) {}

Ref<PLPackModel> PLOfferPackManager::makeRecord() const { return makeRef<PLOfferPackModel>(); }

PLOfferPackModel* PLOfferPackManager::getOfferPackModel() const { return dynamic_cast<PLOfferPackModel*>(record_.get()); }

bool PLOfferPackManager::checkAndPersistOfferPackModel() { return getStatus() == UNDECIDED && begin(); }

bool PLOfferPackManager::shouldShowOfferPack() {
    const int status = getStatus();
    // This may run at each call: checkAndPersistMultiPackModel() does nothing once that pack has a
    // record or a stored status.
    if (record_ && (status == rules_.bought || status == rules_.expired)) ended();    // what follows may not have begun
    // The remaining time is asked last because that call can itself store the expired status and
    // end the pack.
    return record_ && (status == -1 || status == 3) && getPackageRemainingTime() > 0;
}

void PLOfferPackManager::showOfferPackPopUp() { if (!isOpen()) open(PLOfferPopUp::getInstance(), "Offerpack Screen"); }

void PLOfferPackManager::inAppPurchaseSuccessForIdentifier() {
    addItemToUserState(record_);
    conclude();
}

bool PLOfferPackManager::awardProduct(const std::string& productId) {
    const Ref<PLPackModel> pack = getPackOfProduct(productId);
    // Without a pack its contents are unknown, so nothing is given and the caller learns that the
    // product was not handled.
    if (!pack) return false;
    addItemToUserState(pack);
    conclude();
    return true;
}

void PLOfferPackManager::addItemToUserState(const PLPackModel* record) {
    const auto* pack = dynamic_cast<const PLOfferPackModel*>(record);
    if (!pack) return;
    // Held until the method returns, so currency and goods are added under one pause.
    const PLSavePause pause = PLSavePause::begin("the offer pack is being given");
    PLPackManager::giveBoughtCurrency(pack->getCoins(), pack->getGems());
    for (const std::string& key : pack->getItemKeys())
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(key, OF_EACH_GOOD, {}, false, 1);
}

void PLOfferPackManager::conclude() {
    // The status comes before ended(), so that shouldShowOfferPack() no longer holds back the
    // multiplier pack that may begin there.
    setStatus(rules_.bought);
    ended();
    close();
    hud()->hidePackOffer();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}

void PLOfferPackManager::ended() { game()->getMuliplicationOfferManager()->checkAndPersistMultiPackModel(); }
