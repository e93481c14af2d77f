/*
 * Shows the active sale offer in a popup and carries out its purchase. Filling the popup keeps the
 * sale in sale_ and the reduced price in total_. A clock follows the remaining time from then on
 * and closes the popup when it runs out. A press asks for the active offer again and compares it
 * with these two, so that the player pays only a price he has seen. Goods are added before money
 * is taken, and the payment depends on their being accepted.
 */
#include "PLItemSaleConfirmPopUp.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLItemSaleModel.h"
#include "PLMailBoxManager.h"
#include "PLMainController.h"
#include "PLNewsPaperLayer.h"
#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLSavePause.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "VGProduct.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLItemSaleConfirmPopUp);

namespace {

constexpr Size SALE_PICTURE{120, 104};
constexpr int SMALLEST_NAME = 16, LARGEST_NAME = 28;
// Two ticks a second, so the time shown lags by about half a second at most.
constexpr float SALE_CLOCK = 0.5f;

void log(const char* event, const PLItemSaleModel* sale, int total) {
    PLAnalyticsManager::sharedPLAnalyticsManager()->logItemSaleEvent(event, sale->getItemId(), sale->getQuantity(), total);
}

}

PLItemSaleConfirmPopUp* PLItemSaleConfirmPopUp::create() { return createObject<PLItemSaleConfirmPopUp>(); }
PLItemSaleConfirmPopUp::PLItemSaleConfirmPopUp() = default;
PLItemSaleConfirmPopUp::~PLItemSaleConfirmPopUp() = default;

PLItemSaleConfirmPopUp* PLItemSaleConfirmPopUp::getInstance(PLNewsPaperLayer* newspaper) {
    auto* popUp = LayoutReader().read<PLItemSaleConfirmPopUp>("PLItemSaleConfirmPopUp.ccbi");
    if (!popUp) return nullptr;
    // The newspaper is needed later for the effect of a purchase. The labels and the menu used
    // from here on were bound by the reader through assignMember.
    popUp->newspaper_ = newspaper;
    popUp->initView();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

void PLItemSaleConfirmPopUp::initView() {
    purchaseText_->setString(text("ITEM_SALE_BUY_BUTTON_TEXT"));
    title_->setString(text("ITEM_SALE_TITLE_TEXT"));
    description_->setString(text("ITEM_SALE_CONFIRMATION_LABEL_TEXT"));
    PLItemSaleModel* sale = game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(true);
    const PLItemSaleModel::Price price = sale->getPrice();
    // Without a product only the fixed texts above are set: sale_ stays as it was, and no clock is
    // started from here.
    if (!price.product) return;
    sale_ = sale;
    PLUtil::setPictureWithin(item_, PLUtil::getThumnailImagePath(sale->getItemId()), SALE_PICTURE);
    if (price.currency == kPremiumCoins) {
        priceIcon_->setPicture("coin_icon.png");
        purchaseIcon_->setPicture("coin_icon_medium.png");
    }
    count_->setString("x " + std::to_string(sale->getQuantity()));
    name_->setString(price.product->getName());
    PLUtil::adjustLabelFontSize(name_, SMALLEST_NAME, LARGEST_NAME);
    rate_->setString(WTLocaleManager::sharedInstance()->getValueForKey("IN_APP_SALE_TEXT", {sale->getDiscount()}));
    regularPrice_->setString(PLUtil::getAmountText(price.regular));
    // The reduced price stands twice, in the offer and on the button. Both go through total_,
    // which the purchase later compares with the price of that moment.
    for (Label* label : {salePrice_.get(), purchasePrice_.get()}) total_.show(price.reduced, label);
    log("ITEMSALETAP", sale, price.reduced);
    // Called once directly, or the time would stay blank until the first tick.
    updateSaleItemTime();
    schedule(BIND(this, updateSaleItemTime), SALE_CLOCK);
}

void PLItemSaleConfirmPopUp::updateSaleItemTime() {
    // Without a sale the time counts as zero, which leads to closing below.
    const std::int64_t left = sale_ ? sale_->getOfferRemainingTime() : 0;
    timer_->setString(PLUtil::getDigitalFormattedTime(left));
    if (left >= 1) return;
    // Closing may drop the last reference to the popup while this method still runs on it.
    const Ref<PLItemSaleConfirmPopUp> alive(this);
    unschedule("updateSaleItemTime");
    game()->getPopUpManager()->closePopUp(this);
}

// Goods and money change hands together, once: a second press finds the sale over.
void PLItemSaleConfirmPopUp::purchaseButtonPressed() {
    tapSound();
    // Held by a Ref because the offers are expired further down, while the item id and the
    // quantity are still needed after that.
    const Ref<PLItemSaleModel> sale = game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(true);
    const PLItemSaleModel::Price price = sale->getPrice();
    if (!price.product || !sale->isActive() || price.regular <= 0) return;
    // Nothing is bought here: the popup is filled with the current offer and waits for another
    // press. If 80 was shown and the price is now 120, the player sees 120 first.
    if (sale != sale_ || price.reduced != total_.get()) return menu_->letGo(), initView();           // another one began meanwhile
    PLResourceChecker checker(nullptr);
    // Whether the player can pay is settled before the storage is touched, since the goods are
    // added ahead of the payment.
    if (!checker.canPurchaseItemWithPrice(price.reduced, price.currency, true, false)) return;
    const Ref<PLItemSaleConfirmPopUp> alive(this);
    const std::string& item = sale->getItemId();
    {
        // The guard lasts to the end of this block, so goods, payment and the end of the offer all
        // fall within it, while closing the popup comes after.
        const PLSavePause pause = PLSavePause::begin("the offer of the day is being bought");
        // If the storage does not take the goods, no money is taken and the offer is not expired.
        if (PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(item, sale->getQuantity())) {
            checker.performPurchaseActionWithPrice(price.reduced, price.currency, "ITEM-" + item + "-BUY-FROM-SPECIAL-ITEM-SALE", false);
            game()->getSpecialItemsSaleManager()->expireCorrespondingOffers();
            game()->getNewsPaperManager()->hideBlinkingSprite();
            newspaper_->playAnimationEffect(item, sale->getQuantity());
        }
    }
    game()->getPopUpManager()->closePopUp(this);
    log("ITEMSALEBUY", sale, price.reduced);
}

void PLItemSaleConfirmPopUp::closeButtonPressed() {
    closeByCross();
    farm()->setSelectedObject(nullptr);
}

bool PLItemSaleConfirmPopUp::assignMember(Object* target, const char* name, Node* node) {
    // The strings must match the names in the layout letter for letter, unusual spellings
    // included, or the member stays unbound.
    return bindMembers(this, target, name, node, {
        {"backgroundSprite_", background_}, {"titleLabel_", title_}, {"descLabel_", description_}, {"itemIcon_", item_},
        {"itemCount_", count_}, {"itemNameLabel_", name_}, {"itemSaleLabel_", rate_}, {"itemPriceIcon_", priceIcon_},
        {"itemActualPrice_", regularPrice_}, {"itemDicountPrice_", salePrice_}, {"timerLabel_", timer_}, {"buttonsMenu_", menu_},
        {"purchaseButton_", purchase_}, {"purchaseButtonIcon_", purchaseIcon_}, {"purchaseButtonText_", purchaseText_},
        {"puchaseButtonPrice_", purchasePrice_}});
}

MenuHandler PLItemSaleConfirmPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeButtonPressed)},
            {"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}});
}
