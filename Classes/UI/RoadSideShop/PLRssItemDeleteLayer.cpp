/*
 * Lets the player cancel a running sale for gems, put it on the advertisement, or pay to end the
 * wait for the next free one. getInstance fills in the sale once, and showAdUIControls then runs
 * each second to follow the waiting time and its price. The buttons look at the sale's state again
 * when they are pressed, since it may have changed while the pop-up was open. Cancelling and
 * advertising end in leave, which closes the pop-up and redraws the board; buying off the wait
 * keeps it open.
 */
#include "PLRssItemDeleteLayer.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLQuestManager.h"
#include "PLResourceChecker.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLSavePause.h"
#include "PLShopGameStateManager.h"
#include "PLText.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLRssItemDeleteLayer);

namespace {

constexpr Size DELETED_PICTURE{110, 100};

}

PLRssItemDeleteLayer* PLRssItemDeleteLayer::create() { return createObject<PLRssItemDeleteLayer>(); }
PLRssItemDeleteLayer::PLRssItemDeleteLayer() = default;
PLRssItemDeleteLayer::~PLRssItemDeleteLayer() {
    // The menu may outlive the pop-up and must not keep pointing to it.
    if (information_) information_->setTouchDelegate(nullptr);
}

PLRssItemDeleteLayer* PLRssItemDeleteLayer::getInstance(PLShopSlotModel* slot, PLRoadSideShopLayer* board) {
    auto* popUp = LayoutReader().read<PLRssItemDeleteLayer>("PLRssItemDeleteLayer.ccbi");
    if (!popUp) return nullptr;
    popUp->slot_ = slot;
    popUp->board_ = board;
    popUp->title_->setString(text("EDIT_SALE"));
    popUp->advertiseLabel_->setString(text("CREATE_ADVERTISEMENT"));
    popUp->lost_->setString(text("RSS_SALE_DELETE_LOST"));
    popUp->count_->setString("x" + std::to_string(slot->getQuantity()));
    popUp->price_->setString(PLUtil::getAmountText(slot->getPrice()));
    popUp->cost_->setString(std::to_string(PLRoadSideShopManager::getSaleDeleteCost()));
    PLUtil::setPictureWithin(popUp->picture_, PLUtil::getThumnailImagePath(slot->getMetaId()), DELETED_PICTURE);
    // Called once by hand, because the timer first fires a second later. It reads slot_, which has
    // to be set by then.
    popUp->showAdUIControls();
    popUp->schedule(BIND(popUp, showAdUIControls), 1);
    popUp->setUp(popUp->background_, {popUp->menu_, popUp->information_});
    // Its touches come to menuTouchBegan and menuTouchEnded, which show the description for as
    // long as the finger is down.
    popUp->information_->setTouchDelegate(popUp);
    popUp->information_->setShouldAnimate(false);
    tapSound();
    return popUp;
}

void PLRssItemDeleteLayer::showAdUIControls() {
    // Only a sale not yet advertised gets the buttons. Of the two, the free one shows when the
    // wait is over, the one for gems while it lasts.
    const bool open = slot_->getStatus() == kShopSlotOnSale, free = stall()->getIsFreeAdAvaliable();
    adPlate_->setVisible(open);
    news_->setVisible(slot_->getStatus() == kShopSlotAdvertised);
    advertise_->setVisible(open && free);
    buyAd_->setVisible(open && !free);
    adTimer_->setVisible(!free);
    adLabel_->setString(text(free ? "RSS_SALE_FREE_AD_TIME" : "RSS_SALE_FREE_AD"));
    adTimer_->setString(PLUtil::getFormattedTime(stall()->getFreeAdAvaliableDiff()));
    // adCost_ keeps the price it shows, and adPurchaseButtonPressed charges that one, so the
    // player pays what was on the button.
    adCost_.show(stall()->getAdCostNow(), adPrice_, buyAd_);
}

void PLRssItemDeleteLayer::trashButtonPressed() {
    SoundManager::sharedSoundManager()->playSpeedUpEffect();
    // Someone may have bought the item while the pop-up was open. Then no gems are taken, and the
    // board shows what became of the sale.
    if (!slot_->isOnSale()) return leave();
    const int cost = PLRoadSideShopManager::getSaleDeleteCost();
    // A cost of 0 needs no check. When gems are short the pop-up stays open and the sale goes on.
    if (cost > 0 && !PLResourceChecker(nullptr).canPurchaseItemWithPrice(cost, kPremiumGems, true, false)) return;
    // Copied while the sale still runs, as the server is told of the state before it was emptied.
    const Ref<PLShopSlotModel> before = makeRef<PLShopSlotModel>();
    before->populate(slot_);
    {
        // Dropping the sale, emptying the place and taking the gems belong together, so that a
        // save does not find the sale gone but unpaid, or the other way round.
        const PLSavePause pause = PLSavePause::begin("a sale is being cancelled");
        PLDeltaManager::sharedDeltaManager(true)->removeObject(slot_, kObjectShopSlot);
        slot_->setStatus(kShopSlotEmpty);
        farm()->updateAndLogCurrency(cost, kOperationSubtract, kPremiumGems, "RSSSALEDELETE");
        game()->getShopStateManager()->postShopDataForDelete(before, cost);
    }
    hud()->updatePlayerHud(0);
    // The place is empty by now, but only its status was changed: the good, the number and the
    // price that log reads are still there.
    log("ROADSIDEDELETE", cost);
    leave();
}

void PLRssItemDeleteLayer::putOnAdButtonPressed() {
    tapSound();
    // Asked again at the press. If the sale has gone or the free advertisement is not ready, the
    // pop-up just closes.
    if (slot_->getStatus() == kShopSlotOnSale && stall()->getIsFreeAdAvaliable()) {
        const PLSavePause pause = PLSavePause::begin("a sale is being advertised");
        slot_->setStatus(kShopSlotAdvertised);
        // Added after the status was set, so that what is recorded is the advertised sale.
        PLDeltaManager::sharedDeltaManager(true)->addObject(slot_, kObjectShopSlot);
        game()->getQuestManager()->performQuestAction(kQuestSaleAdvertised, kQuestAnyItem, 1);
        // Starts the wait for the next free one: with an interval of 3600 seconds it is ready an
        // hour from now.
        game()->getUserStats()->setLastFreeAdUseTime(now());
    }
    leave();
}

void PLRssItemDeleteLayer::adPurchaseButtonPressed() {
    // The wait may have ended since the last tick while the old price is still shown. Then 0 is
    // passed, and buyAdvertisement agrees without taking gems.
    const int gems = stall()->getIsFreeAdAvaliable() ? 0 : adCost_.get();
    if (!stall()->buyAdvertisement(gems, "RSSPURCHASE_AD")) return;
    log("ROADSIDEADSPEEDUPUSE2", gems);
    // Does not wait for the next tick: the button for gems gives way to the free one, which the
    // player still has to press to advertise the sale.
    showAdUIControls();
}

void PLRssItemDeleteLayer::closeButtonPressed() {
    SoundManager::sharedSoundManager()->playCancelEffect();
    leave();
}

void PLRssItemDeleteLayer::menuTouchBegan(Touch*, Event*, MenuItem*) {
    hud()->showInformationBox(slot_->getMetaId(), kInformationDescription, 1);
}

void PLRssItemDeleteLayer::menuTouchEnded(Touch*, Event*, MenuItem*) {
    hud()->hideInformationBox(false);
}

void PLRssItemDeleteLayer::removePopUp() {
    // The pop-up can go while a finger still holds the description open, and no end of that touch
    // may arrive here.
    hud()->hideInformationBox(false);
    removeFromParent();
}

void PLRssItemDeleteLayer::log(const char* event, int gems) const {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logSaleDeletedOrSpeedUp(
        event, slot_->getMetaId(), slot_->getQuantity(), static_cast<int>(slot_->getPrice()), gems);
}

void PLRssItemDeleteLayer::leave() {
    // Closing may let go of the last reference to the pop-up, and board_ is still read after it.
    const Ref<PLRssItemDeleteLayer> alive(this);
    game()->getPopUpManager()->closePopUp(this);
    board_->reloadTableView();
}

bool PLRssItemDeleteLayer::assignMember(Object* target, const char* name, Node* node) {
    // The names are those of the layout and have to match it letter by letter, whatever the
    // members are called here.
    return bindMembers(this, target, name, node, {
        {"BackgroundSp_", background_}, {"titleLabel", title_}, {"itemSp_", picture_}, {"itemsCountLabel_", count_},
        {"salePriceLabel_", price_}, {"gemsCostLabel_", cost_}, {"buttonsMenu_", menu_}, {"createAdButton_", advertise_},
        {"advertisBtnLabel_", advertiseLabel_}, {"freeAdLabel_", adLabel_}, {"adTimerLabel_", adTimer_}, {"purchaseFreeAdButton_", buyAd_},
        {"gemsAdCostLabel_", adPrice_}, {"adPriceStripSp_", adPlate_}, {"infoButtonMenu", information_}, {"newsSp_", news_},
        {"trashButton_", trash_}, {"lostLabel", lost_}, {"closeButton_", close_}, {"currancySp_", currency_},
        {"adCurrancySp_", adCurrency_}});
}

MenuHandler PLRssItemDeleteLayer::resolveMenu(Object* target, const char* name) {
    // The two buttons that can cost gems go through deliberate; closing and the free advertisement
    // answer directly.
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)}, {"trashButtonPressed:", deliberate(BIND(this, trashButtonPressed))},
            {"putOnAdButtonPressed:", BIND(this, putOnAdButtonPressed)},
            {"adPurchaseButtonPressed:", deliberate(BIND(this, adPurchaseButtonPressed))}});
}
