/*
 * Takes the multiplier pack from offer to gift. checkAndPersistMultiPackModel() begins the record
 * and shoulShowdMultiOfferPack() decides whether it may be shown. A purchase arrives through the
 * store callback or, when an earlier run left it, through awardProduct(); both end in conclude(),
 * which gives the factor, stores the status and closes the popup. A restore calls give() alone.
 */
#include "PLMultiplierPkgManager.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLLevelManager.h"
#include "PLMultiplierModel.h"
#include "PLMutliplierOfferPopUp.h"
#include "PLOfferPackManager.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "WTMap.h"

#include <algorithm>

// With an empty cid every client id passes the prefix test in getPackBought(), so there only
// populate() can turn a map down.
PLMultiplierPkgManager::PLMultiplierPkgManager()
    : PLPackManager({.kind = kObjectMultiplierPack,
          .status = "multiplier_pack_status",
          .bought = 1,
          .expired = 2,
          .enabled = "multiplier_is_enable",
          .product = "bundleId",
          .start = "multiplier_pack_starts",
          .cid = "",
          .configuration = []() -> const WTMap* { return PLGameConstants::sharedGameConstants(true)->getMultiplierOfferMap(); }}) {}

Ref<PLPackModel> PLMultiplierPkgManager::makeRecord() const { return makeRef<PLMultiplierModel>(); }

PLMultiplierModel* PLMultiplierPkgManager::getMultiplierPackModel() const { return dynamic_cast<PLMultiplierModel*>(record_.get()); }

bool PLMultiplierPkgManager::checkAndPersistMultiPackModel() { return getStatus() == UNDECIDED && begin(); }

bool PLMultiplierPkgManager::shoulShowdMultiOfferPack() {
    const int status = getStatus();
    // The offer pack goes first: while it can be shown, this one waits.
    if (!record_ || status == rules_.bought || status == rules_.expired || game()->getOfferPackManager()->shouldShowOfferPack())
        return false;
    // The stored status may be lost, or another device's. At the last level experience leads nowhere.
    return status <= 0 && getPackageRemainingTime() > 0 && getFactorOf(record_) > game()->getUser()->getMulitplicatinFactor() &&
           PLLevelManager::sharedPLLevelManager(true)->isLevelExist(playerLevel() + 1);
}

// The configured product wins; the record's own serves only when none is configured.
std::string PLMultiplierPkgManager::getPackageBunddleIdentifier() const {
    const std::string configured = terms() ? WTMap::getStringValueForKey(terms(), rules_.product, "") : "";
    return configured.empty() && record_ ? record_->getPackageBundleId() : configured;
}

void PLMultiplierPkgManager::showMultiplierPopUp() { if (!isOpen()) open(PLMutliplierOfferPopUp::getInstance(), "MultiOffer Screen"); }

void PLMultiplierPkgManager::inAppPurchaseSuccessForIdentifier() { conclude(record_); }

void PLMultiplierPkgManager::conclude(const PLPackModel* bought) {
    give(bought);
    close();
    PLInAppOverlay::sharedInstance(true)->setDelegateNil(this);
}

bool PLMultiplierPkgManager::awardProduct(const std::string& productId) {
    const Ref<PLPackModel> pack = getPackOfProduct(productId);
    // The pack can be missing although the product is the configured one, when no record can be
    // filled from the terms. The purchase still counts then, and getFactorOf() works with null.
    if (!pack && (productId.empty() || productId != getPackageBunddleIdentifier())) return false;
    conclude(pack);
    return true;
}

void PLMultiplierPkgManager::give(const PLPackModel* bought) {
    addItemToUserState(bought);
    hud()->checkAndshowMultiplierStar();
    // From here on shoulShowdMultiOfferPack() answers false.
    setStatus(rules_.bought);
    hud()->hideMultiplierOffer();
}

// The configured factor, but never less than what the player was offered.
int PLMultiplierPkgManager::getFactorOf(const PLPackModel* pack) const {
    const int configured = terms() ? WTMap::getIntValueForKey(terms(), "multiplier_factor", 1) : 1;
    const auto* offered = dynamic_cast<const PLMultiplierModel*>(pack);
    // Configured 2 and offered 3 give 3; with neither terms nor pack the result is 1, which
    // changes nothing.
    return std::max(configured, offered ? offered->getMulitpierFactor() : 1);
}

void PLMultiplierPkgManager::addItemToUserState(const PLPackModel* bought) {
    // The pause lives until the method returns, so the factor and the purchase count change under
    // the same one.
    const PLSavePause pause = PLSavePause::begin("the multiplier pack is being given");
    PLUser* user = game()->getUser();
    // The maximum keeps a repeated gift harmless to the factor: a player with 3 who is given 2
    // stays at 3.
    user->setMulitplicatinFactor(std::max(getFactorOf(bought), user->getMulitplicatinFactor()));
    game()->getUserStats()->incrementInappCount();
}
