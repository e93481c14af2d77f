/*
 * Presents a level offer with its texts, prices and items, and passes the purchase on to a
 * delegate. getInstance reads the layout, stores the offer and has showOffer fill everything once,
 * before setUp. The number of items picks a row of PLACES, and the item's index picks both the
 * point in that row and the entry of items_ that shows it.
 */
#include "PLLevelOfferPopUp.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLCustomOfferDelegate.h"
#include "PLGameState.h"
#include "PLLevelOfferModel.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "WTUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

#include <vector>

LAYOUT_CLASS(PLLevelOfferPopUp);

// Where the items stand, by how many there are.
static const std::vector<std::vector<Point>> PLACES{
    {}, {{200, 120}}, {{80, 120}, {310, 120}}, {{80, 180}, {310, 140}, {155, 70}}, {{80, 180}, {310, 180}, {80, 70}, {310, 70}}};

// The server writes its prices in English.
static std::string priceText(const std::string& offered) {
    // In French "$4.99" loses its sign, is read as 4.99 and is written anew by getDollarText.
    // Other languages, and texts without a leading dollar sign, such as an empty one, pass through
    // unchanged.
    return PLUtil::isFrench() && offered.starts_with('$') ? PLUtil::getDollarText(WTUtil::stringToFloat(offered.substr(1))) : offered;
}

PLLevelOfferPopUp* PLLevelOfferPopUp::create() { return createObject<PLLevelOfferPopUp>(); }
PLLevelOfferPopUp::PLLevelOfferPopUp() = default;
PLLevelOfferPopUp::~PLLevelOfferPopUp() = default;

PLLevelOfferPopUp* PLLevelOfferPopUp::getInstance(PLCustomOfferDelegate* delegate, PLLevelOfferModel* offer) {
    // A null offer and a layout that cannot be read both end in null.
    auto* popUp = offer ? LayoutReader().read<PLLevelOfferPopUp>("PLLevelOfferPopUp.ccbi") : nullptr;
    if (!popUp) return nullptr;
    popUp->delegate_ = delegate;
    popUp->offer_ = offer;
    popUp->showOffer();
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// The offer may have at most four items, as both PLACES and items_ end there. Slots beyond its
// items are not touched and stay as the layout has them.
void PLLevelOfferPopUp::showOffer() {
    title_->setString(offer_->getOfferTitle());
    description_->setString(offer_->getOfferDescription());
    price_->setString(priceText(offer_->getOfferPrice()));
    originalPrice_->setString(priceText(offer_->getOriginalPrice()));
    PLUtil::strikeOut(originalPrice_);
    // Tested on the server's text: an empty one means there is no earlier price to strike out.
    originalPrice_->setVisible(!offer_->getOriginalPrice().empty());
    discount_->setString(offer_->getDiscountText());
    buy_->setString(text("TEXT_BUY_NOW_ONE_LINE"));
    const auto& items = offer_->getItems();
    for (std::size_t i = 0; i < items.size(); ++i) {
        const auto& [key, count] = items[i];
        Sprite* picture = items_[i].picture;
        // The key's own picture comes first; the thumbnail is used only if that cannot be set.
        if (!picture->setPicture(key + ".png")) picture->setPicture(PLUtil::getThumnailImagePath(key));
        // With three items the last one, index 2, stands at 155, 70, below and between the other
        // two.
        picture->setPosition(PLACES[items.size()][i]);
        // A single item keeps its full size; several are made smaller to fit beside each other.
        picture->setScale(items.size() == 1 ? 1 : 0.8f);
        picture->setVisible(true);
        items_[i].count->setString(" x" + PLUtil::getAmountText(count));
        items_[i].count->setVisible(true);
    }
}

void PLLevelOfferPopUp::purchaseButtonPressed() {
    tapSound();
    // Without a delegate there is nobody to buy from, so the button just closes the popup. With
    // one, closing is not done here.
    if (delegate_) delegate_->btnBuyOfferPressed();
    else game()->getPopUpManager()->closePopUp(this);
}

bool PLLevelOfferPopUp::assignMember(Object* target, const char* name, Node* node) {
    // Takes exactly as many names as items_ has elements; a change of the array's size stops this
    // from compiling.
    auto& [one, two, three, four] = items_;
    return bindMembers(this, target, name, node, {
        {"btnsMenu", menu_}, {"spBackground", background_}, {"spItemOne", one.picture}, {"spItemTwo", two.picture},
        {"spItemThree", three.picture}, {"spItemFour", four.picture}, {"lblTitle", title_}, {"lblDes", description_}, {"lblBuyNow", buy_},
        {"lblItemOne", one.count}, {"lblItemTwo", two.count}, {"lblItemThree", three.count}, {"lblItemFour", four.count},
        {"lblOrgPrice", originalPrice_}, {"lblDiscount", discount_}, {"lblOfferPrice", price_}});
}

MenuHandler PLLevelOfferPopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name,
        {{"closeButtonPressed:", BIND(this, closeByCross)}, {"purchaseButtonPressed:", deliberate(BIND(this, purchaseButtonPressed))}});
}
