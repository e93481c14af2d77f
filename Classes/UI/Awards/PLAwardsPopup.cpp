/*
 * Shows the gems and coins of a server award and credits them on OK. getInstance fills the texts
 * while the popup may still be waiting its turn, and onEnter sets it up. isWaiting compares the
 * award's time with the mark in the user's stats, and okButtonPressed moves that mark past the
 * award, so the same award is not credited twice.
 */
#include "PLAwardsPopup.h"

#include "Game.h"
#include "PLAwardManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Menu.h"

LAYOUT_CLASS(PLAwardsPopup);

namespace {

constexpr float GEMS_Y = 226, ROW = 56;               // of the layout

}

PLAwardsPopup* PLAwardsPopup::create() { return createObject<PLAwardsPopup>(); }
PLAwardsPopup::PLAwardsPopup() = default;
PLAwardsPopup::~PLAwardsPopup() = default;

// An award of time 1000 moves the mark to 1001 when credited: 1000 is then below the mark and no
// longer waits, while an award of 1001 or later does.
bool PLAwardsPopup::isWaiting() {
    const PLAwardManager* awards = game()->getAwardManager();
    return awards->isAwardAvailable() && awards->getLastUpdatedTime() >= game()->getUserStats()->getAwardMark();
}

PLAwardsPopup* PLAwardsPopup::getInstance() {
    auto* popUp = LayoutReader().read<PLAwardsPopup>("PLAwardsPopup.ccbi");
    if (popUp) popUp->loadAwards();
    return popUp;
}

void PLAwardsPopup::loadAwards() {
    const PLAwardManager* awards = game()->getAwardManager();
    title_->setString(text("REWARDS_TEXT"));
    gemsName_->setString(text("GET_GEMS"));
    coinsName_->setString(text("GET_COINS"));
    message_->setString(awards->getOfferMessage());
    // Fills one row, or hides its two labels and closes the gap it leaves when the amount is not
    // positive.
    const auto show = [this](int amount, Label* count, Label* name, float y) {
        count->setVisible(amount > 0);
        name->setVisible(amount > 0);
        if (amount > 0) count->setString(PLUtil::getAmountText(amount));
        else closeGap(background_, y, ROW);
    };
    show(awards->getOfferBucks(), gems_, gemsName_, GEMS_Y);
    // The coins stand one row below the gems: 226 - 56 = 170.
    show(awards->getOfferCoins(), coins_, coinsName_, GEMS_Y - ROW);
}

// It may have waited in the queue: it opens when it is shown.
void PLAwardsPopup::onEnter() {
    PLBasePopUp::onEnter();
    setUp(background_, {menu_});
}

void PLAwardsPopup::okButtonPressed() {
    tapSound();
    // Keeps the popup alive until the method returns, even if something on the way lets go of it.
    const Ref<PLAwardsPopup> alive(this);
    // Asked again at the press, because the award may have been credited or gone since the popup
    // was made. If it fails, the popup just closes.
    if (isWaiting() && takeAnswer()) {
        // Lives to the end of the block and so spans both the currency and the mark. Keep them
        // together in it: a state saved with one but not the other would credit the award twice or
        // lose it.
        const PLSavePause pause = PLSavePause::begin("an award is being credited");
        const PLAwardManager* awards = game()->getAwardManager();
        if (awards->getOfferBucks() > 0)
            farm()->updateAndLogCurrency(awards->getOfferBucks(), kOperationAdd, kPremiumGems, "OFFERBUCKS", "");
        if (awards->getOfferCoins() > 0)
            farm()->updateAndLogCurrency(awards->getOfferCoins(), kOperationAdd, kPremiumCoins, "OFFERCOINS", "");
        game()->getUser()->setLastUpdatedTime(awards->getLastUpdatedTime());
        // Widened before the 1 is added, so that the sum is made in 64 bits.
        game()->getUserStats()->setAwardMark(std::int64_t{awards->getLastUpdatedTime()} + 1);
        hud()->updatePlayerHud(0);
    }
    game()->getPopUpManager()->closePopUp(this);
}

bool PLAwardsPopup::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"awardsMenu_", menu_}, {"message_", message_}, {"awardsLabel_", title_}, {"bucksCount_", gems_}, {"coinsCount_", coins_},
        {"offerBuckLabel_", gemsName_}, {"offerCoinsLabel_", coinsName_}, {"backGroundImage_", background_}});
}

// Closing goes straight to closeByButton and leaves the mark alone, so isWaiting can still be true
// afterwards.
MenuHandler PLAwardsPopup::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"closeButtonPressed:", BIND(this, closeByButton)}, {"okButtonPressed:", BIND(this, okButtonPressed)}});
}
