/*
 * Offers the repair of the station and takes the payment for it. Status, price and currency stay
 * in the orders manager and are read anew at each step. A tap runs performRepairTask through a
 * short schedule; that hands the popup to the manager, and the answer arrives in
 * resourceNeededCallback, which charges the price, starts the repair and closes the popup. The
 * manager knows the popup from getInstance until it is removed or destroyed.
 */
#include "PLTrainRepairPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLText.h"
#include "PLTrainOrdersManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"
#include "engine/TapMemory.h"

#include <algorithm>

LAYOUT_CLASS(PLTrainRepairPopUp);

namespace {

enum Report : int { OPENED = 1, USED = 2, SHORTCUT_OFFERED = 3, SHORTCUT_USED = 4 };

PLTrainOrdersManager* station() { return game()->getTrainOrdersManager(); }
// Never negative: a price of 500 against 320 coins gives 180, and against 600 coins gives 0.
int missingCoins() { return std::max(0, station()->getTrainRepairCost() - game()->getUser()->getCoins()); }
void report(const char* event, Report kind, int gems, int coins) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logTrainRepairStats(event, kind, gems, 0, coins);
}

}

PLTrainRepairPopUp* PLTrainRepairPopUp::create() { return createObject<PLTrainRepairPopUp>(); }
PLTrainRepairPopUp::PLTrainRepairPopUp() = default;
// Covers a popup that is destroyed without removePopUp; after removePopUp the manager no longer
// names this one, and the call does nothing.
PLTrainRepairPopUp::~PLTrainRepairPopUp() { unregister(); }

PLTrainRepairPopUp* PLTrainRepairPopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLTrainRepairPopUp>("PLTrainRepairPopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->setUp(popUp->background_, {popUp->menu_});
    SoundManager::sharedSoundManager()->playOrderItemsMissingEffect();
    // Comes after the null check, so a layout that fails to load leaves the manager as it was.
    // This and the flag below are undone together in unregister.
    station()->setTrainRepairPopUp(popUp);
    station()->setNextOrdersPopUpOpened(true);
    return popUp;
}

void PLTrainRepairPopUp::updateUIStates() {
    // In any other status the labels keep what they had and no opening is reported. While the
    // station is broken, each call reports one.
    if (station()->getTrainRepairStatus() != kTrainRepairBroken) return;
    title_->setString(text("TRAIN_REPAIR_TITLE"));
    description_->setString(text("TRAIN_REPAIR_MESSAGE"));
    buttonText_->setString(text("TRAIN_START_REPAIRING_TEXT"));
    priceIcon_->setPicture(station()->getTrainRepairCurrencyType() == kPremiumGems ? "gem_icon.png" : "coin_icon.png");
    price_->setString(PLUtil::getAmountText(station()->getTrainRepairCost()));
    report("TRAINREPAIRUI", OPENED, 0, station()->getTrainRepairCost());
}

// Paying

void PLTrainRepairPopUp::repairButtonPressed() { scheduleOnce(BIND(this, performRepairTask), 0.001f); }

void PLTrainRepairPopUp::performRepairTask(float) {
    // The answer may close the popup while the manager's call is still running, so this reference
    // keeps the object alive to the end of the method.
    const Ref<PLTrainRepairPopUp> alive(this);
    const LateAnswer toTheTap;
    if (!station()->performTrainRepairTask(false, this) && missingCoins() > 0)
        report("TRAINREPAIRSHORTCUTOFFER", SHORTCUT_OFFERED, PLResourceChecker::getGemsForCoins(missingCoins()), missingCoins());
    station()->updateTrainStationState();
}

void PLTrainRepairPopUp::resourceNeededCallback(bool bought, int gems) {
    const Ref<PLTrainRepairPopUp> alive(this);
    // The answer can come after the station has changed, so its state is tested again: once the
    // repair is running, another answer charges nothing. The popup closes in either case, also
    // when the purchase was declined.
    if (bought && station()->isTrainObjectExist() && station()->getTrainRepairStatus() == kTrainRepairBroken) pay(gems);
    game()->getPopUpManager()->closePopUp(this);
}

void PLTrainRepairPopUp::pay(int gems) {
    // Lives to the end of the method and so spans both the charge and the change of status.
    const PLSavePause pause = PLSavePause::begin("the station's repair is being paid");
    // Both numbers are taken before the purchase, which changes the balance. With a price of 500
    // and 320 coins, missing stays 180 for the report below.
    const int price = station()->getTrainRepairCost(), missing = missingCoins();
    const bool inCoins = station()->getTrainRepairCurrencyType() == kPremiumCoins;
    PLResourceChecker(this).performPurchaseActionWithPrice(price, inCoins ? kPremiumCoins : kPremiumGems, "TRAIN_REPAIR_START", inCoins);
    // Only a coin price that the player could not cover counts as a shortcut; a gem price or a
    // sufficient balance goes to the plain report.
    if (inCoins && missing > 0) report("TRAINREPAIRSHORTCUTUSE", SHORTCUT_USED, gems, missing);
    else report("TRAINREPAIRUSE", USED, 0, price);
    // The new status and its starting time go in first, because the two calls below get no
    // arguments and have only the manager's state to go by.
    station()->setTrainRepairStatus(kTrainRepairRunning, true, now());
    station()->updateTrainStationState();
    station()->scheduleTrainRepairing();
}

// Leaving

void PLTrainRepairPopUp::unregister() {
    // A popup that has been replaced in the manager must not clear its successor's entry or flag.
    if (!station() || station()->getTrainRepairPopUp() != this) return;
    station()->setTrainRepairPopUp(nullptr);
    station()->setNextOrdersPopUpOpened(false);
}

// The raccoon waited until the player knew the ruin, and speaks of its repair: he comes whichever way its window was left.
void PLTrainRepairPopUp::removePopUp() {
    // Leaving the parent can release the last reference, and the method still has work after that.
    const Ref<PLTrainRepairPopUp> alive(this);
    hud()->hideInformationBox(false);
    unregister();
    removeFromParent();
    farm()->checkToAddDailyLoginRaccon();
}

bool PLTrainRepairPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"titleLbl_", title_}, {"repairTimeTitleLbl_", description_}, {"priceIcon", priceIcon_}, {"priceLabel", price_},
        {"buttonTextLbl_", buttonText_}, {"repairMenuItem_", repair_}, {"buttonsMenu_", menu_}, {"backgroundSprite_", background_}});
}

MenuHandler PLTrainRepairPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"repairButtonPressed:", deliberate(BIND(this, repairButtonPressed))}, {"crossButtonPressed:", BIND(this, closeByCross)}});
}
