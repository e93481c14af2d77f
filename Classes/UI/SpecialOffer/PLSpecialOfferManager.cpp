/*
 * Decides whether the player is greeted with a discounted pack. A running offer is shown again; an
 * expired one is replaced only if the configuration, the level, the window and the player's
 * spending allow it, and otherwise the current record is dropped, so that getters report no offer.
 * New offers are written for all configured platforms at once, and a purchase ends those of the
 * same window together.
 */
#include "PLSpecialOfferManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLPopUpManager.h"
#include "PLSpecialOfferMeta.h"
#include "PLSpecialOfferPopUp.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGInAppItem.h"

namespace {

constexpr float PLACE_IN_QUEUE = 2;

}

std::int64_t PLSpecialOfferManager::getOfferRemainingTime() const {
    // Uses current() and not take(), so asking for the time creates no record.
    const PLSpecialOfferModel* offer = offers_.current();
    return offer ? offer->getOfferRemainingTime() : 0;
}

// Servers name it by its key in the catalogue or by the store's identifier.
PLVGInAppItem* PLSpecialOfferManager::getItemOfProduct(const std::string& product) {
    if (product.empty()) return nullptr;
    auto* item = VGObject::get<PLVGInAppItem>(product);
    return item ? item : PLInAppOverlay::sharedInstance(true)->getInAppItem(product);
}

void PLSpecialOfferManager::handleOfferPurchasedSuccess() {
    offers_.endWindow([](PLSpecialOfferModel* offer) { offer->forceExpireOffer(); });
}

void PLSpecialOfferManager::checkConditionToShowPopUp() {
    const PLSpecialOfferModel* offer = offers_.take();
    if (offer->isOfferExpired()) {
        const Ref<PLSpecialOfferMeta> meta = makeRef<PLSpecialOfferMeta>(PLGameConstants::sharedGameConstants(true)->getSpecialOfferMap());
        const bool due = meta->getMasterFlag() && playerLevel() >= meta->getMinLevel() &&
                         offer->isRenewedBy(meta->getOfferStartTime(), meta->getOfferEndTime());
        // The last check is needed although the calculation succeeded: if the configured platforms
        // are empty or leave this device out, its record keeps the old, expired values.
        if (!due || !calculateOfferForUser(*meta) || offer->isOfferExpired()) return offers_.drop();
    }
    addToPopUpManager();
}

bool PLSpecialOfferManager::calculateOfferForUser(const PLSpecialOfferMeta& meta) {
    const std::string behaviour = PLUtil::getUserSpendingBehaviour(game()->getUserStats()->getMaxGemsPurchased());
    // getOfferDataR() returns a new object; adopt() takes over that reference.
    const Ref<PLOfferData> data = Ref<PLOfferData>::adopt(meta.getOfferDataR(behaviour));
    const PLVGInAppItem* item = getItemOfProduct(data->getBundleId());
    // The pack must be in the catalogue and have a sale entry for exactly this percentage, or no
    // offer is made.
    if (!item || !item->isSaleSKUAddedForSalePercent(data->getDiscountRate())) return false;
    // With a limit of 500, a player with 500 gems still gets the offer and one with 501 does not;
    // -1 switches the limit off.
    if (data->getMaxGems() != -1 && game()->getUser()->getBucks() > data->getMaxGems()) return false;
    const std::vector<int> platforms = meta.getPlatForm();
    if (platforms.empty()) return true;
    offers_.make(platforms, [&](PLSpecialOfferModel* offer, const std::string& cid) {
        // Each record gets the same window end, by which endWindow() later finds them.
        offer->updateOfferValues(now(), meta.getOfferEndTime(), meta.getOfferDuration(), data->getBundleId(), data->getDiscountRate(), cid);
    });
    return true;
}

void PLSpecialOfferManager::addToPopUpManager() {
    // Without a popup nothing is logged or queued, but the offer stays current.
    PLSpecialOfferPopUp* popUp = PLSpecialOfferPopUp::getInstance(offers_.current(), true);
    if (!popUp) return;
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForSpecialOffer("SPECIALOFFERPOPUP", popUp->getProductId(), getOfferRemainingTime());
    game()->getPopUpManager()->addStartUpPopUp(popUp, PLACE_IN_QUEUE);
}
