/*
 * Offers gems or coins for a video, and gems through the offer wall, and passes each request to
 * the ads manager with the popup itself as delegate. The layout binds labels and handlers first,
 * then setUI fills in the texts. Both kinds of request go through ask, which holds back a second
 * one for a moment. The answers arrive in the methods inherited from PLAdsCurrency, so the popup
 * must sign off as delegate before it goes.
 */
#include "PLEarnCurrencyPopUp.h"

#include "PLAdsManager.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLInAppOverlay.h"
#include "PLText.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

#include <string>
#include <utility>

LAYOUT_CLASS(PLEarnCurrencyPopUp);

namespace {

constexpr float BETWEEN_REQUESTS = 2;                 // seconds, in which a kit opens its screen

void logScreen(const char* name) { PLAnalyticsManager::sharedPLAnalyticsManager()->GAlogScreenName(name); }

}

PLEarnCurrencyPopUp* PLEarnCurrencyPopUp::create() { return createObject<PLEarnCurrencyPopUp>(); }
PLEarnCurrencyPopUp::PLEarnCurrencyPopUp() = default;
PLEarnCurrencyPopUp::~PLEarnCurrencyPopUp() = default;

PLEarnCurrencyPopUp* PLEarnCurrencyPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLEarnCurrencyPopUp>("PLEarnCurrencyPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->setUI();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLEarnCurrencyPopUp::setUI() {
    title_->setString(text("TEXT_FREE_COINS"));
    gems_->setString(text("TEXT_FREE_GEMS"));
    coins_->setString(text("EARN_FREE_COINS"));
    offerGems_->setString(text("TEXT_FREE_GEMS"));
    offer_->setString(text("TEXT_OFFER_WALL"));
    watchForGems_->setString(text("TEXT_WATCH_VIDEO"));
    watchForCoins_->setString(text("TEXT_WATCH_VIDEO"));
    // The counts shown come from the constants that getFilmReward pays by, so label and reward
    // cannot drift apart.
    gemCount_->setString(std::to_string(VIDEO_GEMS));
    coinCount_->setString(std::to_string(VIDEO_COINS));
    logScreen("Free Currency PopUp");
}

// The first call sets asked_ and returns true. For the next two seconds further calls return
// false, whichever button they come from, until resetTouchCount clears the flag.
bool PLEarnCurrencyPopUp::ask() {
    if (std::exchange(asked_, true)) return false;
    scheduleOnce(BIND(this, resetTouchCount), BETWEEN_REQUESTS);
    return true;
}

void PLEarnCurrencyPopUp::showRewardedVideo(Object* button, unsigned) {
    if (!ask()) return;
    // The layout keeps the currency in the button's tag. It has to be stored before the video is
    // requested, because getFilmReward reads it to say what the video pays. A sender that is no
    // Node would make the cast throw.
    currencyType_ = static_cast<kGPremiumItemType>(dynamic_cast<Node&>(*button).getTag());
    logScreen(currencyType_ == kPremiumGems ? "Event ShowRewardedVideoGems" : "Event ShowRewardedVideoCoins");
    PLAdsManager::sharedInstance()->showRewardedVideoAdsWithDelegate(this);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("SPOFFERWALLOPENSTORE");
}

void PLEarnCurrencyPopUp::showOfferWall() {
    if (ask()) PLAdsManager::sharedInstance()->showOfferWallWithDelegate(this, "GemsOfferWall");
}

void PLEarnCurrencyPopUp::closeButtonPressed() {
    logScreen("Main Gameplay");
    closeByCross();
}

void PLEarnCurrencyPopUp::removePopUp() {
    // The ads manager was handed this popup as delegate and has to forget it first:
    // removeFromParent may drop the last reference, and a late answer would then reach a destroyed
    // object.
    PLAdsManager::removeDelegate(this);
    removeFromParent();
}

bool PLEarnCurrencyPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"btnsMenu", menu_}, {"lblTitle", title_}, {"gemOfferWall", offerWallPicture_}, {"freeGemLbl", gems_},
        {"spBackground", background_}, {"freeCoinLbl", coins_}, {"freeCoinLbl2", offerGems_}, {"btnOfferWall", offerWallButton_},
        {"offerLbl", offer_}, {"watchVLbl1", watchForGems_}, {"watchVLbl2", watchForCoins_}, {"gemCountLbl", gemCount_},
        {"coinCountLbl", coinCount_}});
}

MenuHandler PLEarnCurrencyPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"showRewardedVideo:", BIND(this, showRewardedVideo)}, {"showOfferWall:", BIND(this, showOfferWall)},
            {"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
