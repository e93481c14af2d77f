/*
 * Describes the fields of the starter pack to PLPackModel and gives its contents to the player.
 * give() raises the records for the largest purchase, books both currencies, adds the decoration
 * and counts the totals bought.
 */
#include "PLStarterPackModel.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLInventoryManager.h"
#include "PLMainController.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"

// An entry without a kind is a number, read through numberOf(). The three keys after the table
// tell the base which fields hold the product, the start and the expiry.
PLStarterPackModel::PLStarterPackModel()
    : PLPackModel({{"cid", Kind::Text}, {"starter_pack_gems"}, {"starter_pack_coins"}, {"starter_pack_deco_item_key", Kind::Text},
                   {"starter_pack_price", Kind::Price}, {"starter_pack_bundle_id", Kind::Text}, {"starter_pack_discount_rate"},
                   {"starter_pack_discounted_price", Kind::Price}, {"starter_pack_start_at", Kind::Time, -98},
                   {"starter_pack_expire_after", Kind::Time}},
                  "starter_pack_bundle_id", "starter_pack_start_at", "starter_pack_expire_after") {}

void PLStarterPackModel::give() const {
    // Lasts until the method returns, so that no save falls between the coins, the gems and the
    // decoration.
    const PLSavePause pause = PLSavePause::begin("a pack is being given");
    game()->getUserStats()->updateMaxPurchasedCoins(getCoins());
    game()->getUserStats()->updateMaxPurchasedGems(getGems());
    farm()->updateAndLogCurrency(getCoins(), kOperationAdd, kPremiumCoins, "STARTERPACKINAPPCOINS");
    farm()->updateAndLogCurrency(getGems(), kOperationAdd, kPremiumGems, "STARTERPACKINAPPGEMS");
    game()->getInventoryManager()->addItemForKey(getDecoItemKey(), 1, {}, true);
    game()->getUser()->updatePurchasedCoins(kOperationAdd, getCoins());
    game()->getUser()->updatePurchasedBucks(kOperationAdd, getGems());
    // A pack without gems leaves the time of the last gem purchase as it was.
    if (getGems() > 0) game()->getUser()->setLastGemPurchased(now());
}
