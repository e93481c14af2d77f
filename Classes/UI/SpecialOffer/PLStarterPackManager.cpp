/*
 * Decides when the starter pack begins, shows it and closes it after a purchase. The constructor
 * tells PLPackManager which status values, saved keys and configuration to work with. A level-up
 * begins the pack, a purchase sets the bought status, and ended() then lets the offer pack manager
 * check whether its own pack is due.
 */
#include "PLStarterPackManager.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLOfferPackManager.h"
#include "PLStarterPackModel.h"
#include "PLStarterPackPopUp.h"
#include "WTMap.h"

PLStarterPackManager::PLStarterPackManager()
    : PLPackManager({.kind = kObjectStarterPack,
          .status = "starter_pack_status",
          .bought = 1,
          .expired = 2,
          .enabled = "starter_pack_is_enable",
          .product = "starter_pack_bundle_id",
          .start = "starter_pack_start_at",
          .cid = "starter_pack_",
          .configuration = []() -> const WTMap* { return PLGameConstants::sharedGameConstants(true)->getStarterPackMap(); }}) {}

Ref<PLPackModel> PLStarterPackManager::makeRecord() const { return makeRef<PLStarterPackModel>(); }
PLStarterPackModel* PLStarterPackManager::getStarterPackModel() const { return dynamic_cast<PLStarterPackModel*>(record_.get()); }

// A record found for the purchase goes before the pack on offer. If that record is of another type
// the result is null, without falling back to the current pack.
Ref<PLStarterPackModel> PLStarterPackManager::getPackToGive(const std::string& productId) const {
    const Ref<PLPackModel> bought = getPackBought(productId);
    return bought ? dynamic_cast<PLStarterPackModel*>(bought.get()) : getStarterPackModel();
}

bool PLStarterPackManager::checkAndPersistStarterPackModel(int, int newLevel) {
    // Level 4 counts when the configuration or its key is missing. The old level plays no part, so
    // a jump from 3 to 7 begins the pack too, but only while the status is still -1.
    const int levelRequired =
        terms() && terms()->getValueForKey("level_required") ? WTMap::getIntValueForKey(terms(), "level_required", 4) : 4;
    return getStatus() == -1 && newLevel >= levelRequired && begin();
}

bool PLStarterPackManager::shouldShowStarterPack() {
    // Leaves out both final states, bought (1) and expired (2).
    const bool undecided = getStatus() <= 0;
    return record_ && getPackageRemainingTime() > 0 && undecided;
}

void PLStarterPackManager::showStarterPackPopUp() { if (!isOpen()) open(PLStarterPackPopUp::getInstance(), "Starterpack Screen"); }

void PLStarterPackManager::inAppPurchaseSuccessForIdentifier() {
    setStatus(rules_.bought);
    ended();
    close();
    hud()->hideStarterPackOffer();
}

void PLStarterPackManager::ended() { game()->getOfferPackManager()->checkAndPersistOfferPackModel(); }
