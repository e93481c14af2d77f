// The offer for players of some levels, until it was bought once.
#include "PLCustomOfferManager.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLLevelOfferModel.h"
#include "PLLevelOfferPopUp.h"
#include "PLPopUpManager.h"
#include "WTUserDefaults.h"

// The whole division cuts off the last digit: 27 / 10 * 10 is 20. Levels 9 and 40 are outside and
// give 0. The results have to agree with BANDS, which findContents and forgetBoughtLevelOffers go
// through.
int PLCustomOfferManager::getOfferLevelForLevel(int level) { return level >= 10 && level < 40 ? level / 10 * 10 : 0; }

Ref<PLLevelOfferModel> PLCustomOfferManager::readLevelOffer(int band) {
    const Ref<PLLevelOfferModel> offer = makeRef<PLLevelOfferModel>();
    return offer->populate(PLGameConstants::sharedGameConstants(true)->getLevelOfferMap("level_" + std::to_string(band))) ? offer : nullptr;
}

bool PLCustomOfferManager::isForSale(const PLLevelOfferModel* offer) {
    // A missing value reads as 1, for sale; only a stored 0 means bought.
    return offer && WTUserDefaults::sharedInstance()->getIntForKey(offer->getOfferId(), 1) != 0;
}

void PLCustomOfferManager::forgetBoughtLevelOffers() {
    // Writes back the 1 that isForSale assumes when nothing is stored.
    for (const int band : BANDS)
        if (const Ref<PLLevelOfferModel> offer = readLevelOffer(band))
            WTUserDefaults::sharedInstance()->setKeyValue(offer->getOfferId(), 1);
}

bool PLCustomOfferManager::hasOfferForLevel(int level) { return isForSale(readLevelOffer(getOfferLevelForLevel(level))); }

bool PLCustomOfferManager::showLevelOfferForLevel(int level) {
    if (isShowingLevelOffer()) return true;
    if (game()->getGameMode() != kModeOwnFarm) return false;
    // Cleared before the checks, so that an offer of an earlier band cannot be bought when this
    // call shows none.
    levelOffer_ = nullptr;
    const int band = getOfferLevelForLevel(level);
    // A band without a map, also band 0, answers true. An offer that was bought or cannot be read
    // answers false below.
    if (!PLGameConstants::sharedGameConstants(true)->getLevelOfferMap("level_" + std::to_string(band))) return true;
    const Ref<PLLevelOfferModel> offer = readLevelOffer(band);
    if (!isForSale(offer)) return false;
    levelOffer_ = offer;
    PLInAppOverlay::sharedInstance(true)->configureProducts(offer->getOfferId());
    game()->getPopUpManager()->addAndShowPopUp(PLLevelOfferPopUp::getInstance(this, offer));
    return true;
}
