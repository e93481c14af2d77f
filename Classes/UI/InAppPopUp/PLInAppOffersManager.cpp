/*
 * Holds one time window and the rates by item key, and works out which offer a pack has at the
 * moment of asking. populate must have brought a configuration, or no pack has an offer. Nothing
 * is cached per pack, so an offer ends by itself when the clock passes the end.
 */
#include "PLInAppOffersManager.h"

#include "Game.h"
#include "PLInAppOfferModel.h"
#include "PLVGInAppItem.h"
#include "WTMap.h"

#include <algorithm>

static Ref<PLInAppOffersManager> theInAppOffersManager;

PLInAppOffersManager::PLInAppOffersManager() = default;
PLInAppOffersManager::~PLInAppOffersManager() = default;

PLInAppOffersManager* PLInAppOffersManager::sharedInstance() {
    if (!theInAppOffersManager) theInAppOffersManager = makeRef<PLInAppOffersManager>();
    return theInAppOffersManager;
}

void PLInAppOffersManager::releaseShared() { theInAppOffersManager = nullptr; }

void PLInAppOffersManager::populate(const WTMap* offerConfig) {
    // A missing or empty configuration leaves the earlier window and rates in force.
    if (!offerConfig || offerConfig->count() == 0) return;
    start_ = WTMap::getLongValueForKey(offerConfig, "start_time", 0);
    end_ = WTMap::getLongValueForKey(offerConfig, "end_time", 0);
    offers_ = offerConfig->getValueForKey<WTMap>("offer_data");
}

// Counts to the end even before the start. With an end of 1000 it gives 100 at 900, and 0 at 1200
// instead of -200.
std::int64_t PLInAppOffersManager::getInAppOffersRemainingTime() const { return std::max<std::int64_t>(0, end_ - now()); }

PLInAppOfferModel* PLInAppOffersManager::getOfferDataForInAppItemR(const PLVGInAppItem* item) const {
    const bool open = start_ <= now() && now() < end_;
    const WTMap* offer = open && offers_ && item ? offers_->getValueForKey<WTMap>(item->getKey()) : nullptr;
    // Without an offer the answer is a fresh one of type none with rate 0, so callers need no null
    // check but must still take ownership.
    if (!offer) return new PLInAppOfferModel;
    const int rate = WTMap::getIntValueForKey(offer, "rate", 0);
    const auto type = static_cast<kInAppOfferType>(WTMap::getIntValueForKey(offer, "offer_type", kInAppOfferNone));
    // A sale needs a product of the store at its price.
    if (type == kInAppOfferSale && !item->isSaleSKUAddedForSalePercent(rate)) return new PLInAppOfferModel;
    return new PLInAppOfferModel(rate, type);
}
