/*
 * Fills the starter pack's layout from the current model and counts down the time that is left.
 * getInstance() refuses without a model, then createView() sets the texts and starts a timer that
 * runs each second. When the time is over the timer closes the popup. A purchase is handed to the
 * starter pack manager.
 */
#include "PLStarterPackPopUp.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLStarterPackManager.h"
#include "PLStarterPackModel.h"
#include "PLText.h"
#include "PLUtil.h"
#include "VGObject.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLStarterPackPopUp);

static PLStarterPackManager* starterPacks() { return game()->getStarterPackManager(); }

PLStarterPackPopUp* PLStarterPackPopUp::create() { return createObject<PLStarterPackPopUp>(); }
PLStarterPackPopUp::PLStarterPackPopUp() = default;
PLStarterPackPopUp::~PLStarterPackPopUp() = default;

PLStarterPackPopUp* PLStarterPackPopUp::getInstance() {
    // Without a model the layout is not even read, which is why createView() can use the pack
    // without a check.
    auto* popUp = starterPacks()->getStarterPackModel() ? LayoutReader().read<PLStarterPackPopUp>("PLStarterPackPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->createView();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLStarterPackPopUp::createView() {
    const PLStarterPackModel* pack = starterPacks()->getStarterPackModel();
    title_->setString(text("STARTER_PACK_TEXT"));
    bonus_->setString(text("BONUS_TEXT"));
    gemsTitle_->setString(caption("GEMS_TITLE"));
    coinsTitle_->setString(caption("COINS_TEXT"));
    gems_->setString(PLUtil::getAmountText(pack->getGems()));
    coins_->setString(PLUtil::getAmountText(pack->getCoins()));
    // A key that no object has leaves the title as the layout made it.
    if (const VGObject* item = VGObject::getObjectForKey(pack->getDecoItemKey())) decorationTitle_->setString(item->getName());
    PLUtil::adjustLabelFontSize(decorationTitle_, 10, 22);
    // An empty path keeps the picture of the layout.
    if (const std::string picture = PLUtil::getThumnailImagePath(pack->getDecoItemKey()); !picture.empty())
        decoration_->setPicture(picture);
    // A rate of 50 is shown as "-50" and the percent sign; the rate itself is stored without a
    // minus.
    discount_->setString("-" + std::to_string(pack->getPackageDiscountRate()) + PLUtil::getPercentSign());
    buy_->setString(text("SPECIAL_OFFER_PURCHASE_BUTTON_TEXT"));
    actualPrice_->setString(
        WTLocaleManager::sharedInstance()->getValueForKey("A_VALUE_NOW_ONLY_TEXT", {PLUtil::getPriceNumber(pack->getPackagePrice())}));
    price_->setString(PLUtil::getDollarText(pack->getGackageDiscountedPrice()));
    // Called once directly, since the schedule fires only after a second and the layout's own text
    // would show until then. The popup has no parent yet, so an offer that has just run out is not
    // closed here but by a later tick.
    updateTimerLabel();
    schedule(BIND(this, updateTimerLabel), 1);
}

void PLStarterPackPopUp::updateTimerLabel() {
    // Asked anew at each tick instead of being counted down, so a late or missed tick does not
    // make the display wrong.
    const std::int64_t left = starterPacks()->getPackageRemainingTime();
    time_->setVisible(left > 0);
    timeTitle_->setString(WTLocaleManager::sharedInstance()->getValueForKey("EVENT_TIME_LEFT_TEXT", {""}));
    time_->setString(PLUtil::getFormattedEventTime(left));
    // Without a parent the popup is not on the screen, and there is nothing for the popup manager
    // to close.
    if (left <= 0 && getParent()) game()->getPopUpManager()->closePopUp(this);
}

void PLStarterPackPopUp::buy() { starterPacks()->purchaseStarterPack(); }
void PLStarterPackPopUp::showBanner() { hud()->checkAndShowStarterPackOffer(false); }

// The names are those in the layout file and have to match it letter by letter, decoTitleLable_
// included. menu_ and background_ are inherited, the others are declared in this class.
bool PLStarterPackPopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"titleLbl_", title_}, {"mainMenu_", menu_}, {"gemsCountLbl_", gems_}, {"coinsCountLbl_", coins_}, {"decoSp_", decoration_},
        {"purchaseBtnLbl_", buy_}, {"discountPercentLbl_", discount_}, {"actualPriceLbl_", actualPrice_}, {"discountPriceLbl_", price_},
        {"timeTitleLbl_", timeTitle_}, {"timerLbl_", time_}, {"bonusTitleLbl_", bonus_}, {"gemsTitleLbl_", gemsTitle_},
        {"coinsTitleLbl_", coinsTitle_}, {"decoTitleLable_", decorationTitle_}, {"bgSp_", background_}});
}
