/*
 * Shows a pack of gems at a discount and starts its purchase. getInstance() finds the store item
 * of the offer, reads the layout and hands the prices to the shared initView(). The purchase goes
 * to PLInAppOverlay with this popup as its delegate, and a success is passed on to the special
 * offer manager, which is also asked for the time left.
 */
#include "PLSpecialOfferPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLSpecialOfferManager.h"
#include "PLVGInAppItem.h"

LAYOUT_CLASS(PLSpecialOfferPopUp);

namespace {

PLSpecialOfferManager* offers() { return game()->getSpecialOfferManager(); }

}

PLSpecialOfferPopUp* PLSpecialOfferPopUp::create() { return createObject<PLSpecialOfferPopUp>(); }
PLSpecialOfferPopUp::PLSpecialOfferPopUp() = default;
PLSpecialOfferPopUp::~PLSpecialOfferPopUp() = default;

PLSpecialOfferPopUp* PLSpecialOfferPopUp::getInstance(PLSpecialOfferModel* offer, bool showInterstitial) {
    PLVGInAppItem* item = offer ? PLSpecialOfferManager::getItemOfProduct(offer->getBundleId()) : nullptr;
    auto* popUp = item ? LayoutReader().read<PLSpecialOfferPopUp>("PLSpecialOfferPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->offer_ = offer;
    popUp->item_ = item;
    popUp->initView(item->getDefaultPrice(), item->getOfferValueForRate(offer->getDiscount()), offer->getDiscount(), item->getPoints(),
        showInterstitial);
    return popUp;
}

// Empty while no item is set, as in a popup made by create() alone.
std::string PLSpecialOfferPopUp::getProductId() const { return item_ ? item_->getBundleIdentifier() : ""; }
std::int64_t PLSpecialOfferPopUp::getTimeLeft() const { return offers()->getOfferRemainingTime(); }

void PLSpecialOfferPopUp::purchaseButtonPressed() {
    tapSound();
    PLAnalyticsManager::sharedPLAnalyticsManager()->logForSpecialOffer("SPECIALOFFEROPT", getProductId(), getTimeLeft());
    // Holds the popup to the end of the method, even if an answer to buyItem() closes it at once.
    const Ref<PLSpecialOfferPopUp> alive(this);
    waitForOutside(true);
    // The id sold is built from product and discount: "gems" at 30 percent becomes "gems_sale_30".
    PLInAppOverlay::sharedInstance(true)->buyItem(getProductId() + "_sale_" + std::to_string(offer_->getDiscount()), this, false);
}

void PLSpecialOfferPopUp::inAppSuccessForIdentifierBeforeForcePost() { offers()->handleOfferPurchasedSuccess(); }
