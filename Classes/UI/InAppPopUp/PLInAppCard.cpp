/*
 * Draws one pack of the currency store and names the product to buy for it. updateCell puts a pack
 * on the card, and renderInAppOffersView asks the offers manager anew and rearranges price,
 * amount, ribbon and badge for a sale, a bonus or neither. offer_ keeps the terms last drawn, so
 * keepsItsWord can compare them with those of the moment before a purchase. The parts must be
 * bound and updateCell called before the other methods that read the offer.
 */
#include "PLInAppCard.h"

#include "PLInAppOfferModel.h"
#include "PLInAppOffersManager.h"
#include "PLTypes.h"
#include "PLUtil.h"
#include "VGLoadUtil.h"
#include "WTLocaleManager.h"

#include <utility>

namespace {

constexpr float OLD_PRICE = 0.75f, RIBBON_OF_PRICE = 0.95f, RIBBON_OF_AMOUNT = 0.66f;
constexpr Point BELOW_FACE{0, -4};                     // from the middle of a ribbon's face to that of its picture

// The manager hands out a new object that the caller owns, so it is adopted and freed with the
// Ref. It is an offer of type none, not null, when nothing runs or the item is null.
Ref<PLInAppOfferModel> offerOf(const PLVGInAppItem* item) {
    return Ref<PLInAppOfferModel>::adopt(PLInAppOffersManager::sharedInstance()->getOfferDataForInAppItemR(item));
}

// Compares the terms and not the pointers, since each query makes a new model.
bool isSame(const PLInAppOfferModel* a, const PLInAppOfferModel* b) {
    return a->getOfferType() == b->getOfferType() && a->getOfferRate() == b->getOfferRate();
}

}

PLInAppCard::PLInAppCard() = default;
PLInAppCard::~PLInAppCard() = default;

void PLInAppCard::updateCell(PLVGInAppItem* item) {
    if (item_ != item) card_->setNew();
    item_ = item;
    card_->setVisible(item);
    if (item) {
        name_->setString(item->getName());
        PLUtil::adjustLabelFontSize(name_, 16, 22);
        value_->setString(PLUtil::getAmountText(item->getPoints()));
        price_->setString(PLUtil::getDollarText(item->getDefaultPrice()));
        picture_->setPicture(VGLoadUtil::getResourcePath(item, item->getResourceCheckPath(1)));
    }
    // Runs for a null item too: the offer then becomes one of type none, which hides ribbon, badge
    // and struck-out lines.
    renderInAppOffersView();
}

void PLInAppCard::renderInAppOffersView() {
    // The exchange leaves the new offer in offer_ and the old one in shown. On the first call
    // shown is null, and the comparison is skipped.
    if (const Ref<PLInAppOfferModel> shown = std::exchange(offer_, offerOf(item_)); shown && !isSame(shown, offer_)) card_->setNew();
    const kInAppOfferType type = offer_->getOfferType();
    const bool sale = type == kInAppOfferSale, bonus = type == kInAppOfferBonus;
    if (item_ && item_->getPremiumItemType() == kPremiumCoins) {
        // The size is read before the picture changes and set again afterwards, so the coin
        // background fills the same area whatever its own size.
        const Size size = card_->getContentSize();
        card_->setPicture("inapp_cell_bg_coin.png");
        card_->setContentSize(size);
    }
    ribbon_->setVisible(sale || bonus);
    badge_->setVisible(sale || bonus);
    cutPrice_->setVisible(sale);
    cutValue_->setVisible(bonus);
    // A bonus has its ribbon below the amount. That of a sale changes places with the old price.
    if (!places_) places_ = {price_->getPosition(), ribbon_->getPosition()};
    // The places are noted once, before the first move. Read again after a sale was drawn, they
    // would be the swapped ones, and each further call would shift the labels.
    const auto& [priceRow, belowAmount] = *places_;
    price_->setPosition(sale ? belowAmount : priceRow);
    price_->setScale(sale ? OLD_PRICE : 1);
    ribbon_->setPosition(sale ? priceRow + BELOW_FACE : belowAmount);
    ribbon_->setScale(sale ? RIBBON_OF_PRICE : RIBBON_OF_AMOUNT);
    PLUtil::strikeOut(price_, cutPrice_);
    PLUtil::strikeOut(value_, cutValue_);
    // From here on item_ is used unchecked. That holds because a null item never gets a sale or
    // bonus from the manager.
    if (!sale && !bonus) return;
    const int rate = offer_->getOfferRate();
    ribbon_->setPicture(sale ? "offerBg.png" : "offerBg_bonus.png");
    badge_->setPicture(sale ? "saleRateBg.png" : "bonusRateBg.png");
    rateText_->setString(WTLocaleManager::sharedInstance()->getValueForKey(sale ? "IN_APP_SALE_TEXT" : "IN_APP_BONUS_TEXT", {rate}));
    PLUtil::colorLetters(rateValue_, sale ? WHITE : Color3{102, 53, 0});
    // A sale shows the lower price beside the struck-out one, a bonus the amount worked out from
    // points and rate.
    rateValue_->setString(sale ? PLUtil::getDollarText(item_->getOfferValueForRate(rate))
                               : PLUtil::getAmountText(PLUtil::getInAppBonusAmount(item_->getPoints(), rate)));
}

std::string PLInAppCard::getProductId() const {
    if (!item_) return {};
    // A pack "gems1" on sale at 20 percent gives "gems1_sale_20", and PLInAppOverlay cuts that
    // ending off again to find the pack. A bonus keeps the plain identifier, since its price is
    // the same.
    std::string product = item_->getBundleIdentifier();
    if (offer_->getOfferType() == kInAppOfferSale) (product += "_sale_") += std::to_string(offer_->getOfferRate());
    return product;
}

bool PLInAppCard::keepsItsWord() {
    // Rendering replaces offer_, so the shown terms are held here first. If a 30 percent sale has
    // ended since, the card is redrawn without it and the result is false.
    const Ref<PLInAppOfferModel> shown = offer_;
    renderInAppOffersView();
    return isSame(shown, offer_);
}

void PLInAppCard::putAmountAside() {
    // The bounding box counts the card's scale. On a card of 200 by 100 the amount moves by 52 and
    // 3. The step is added to the present position, so a second call would move it again.
    const Size card = card_->getBoundingBox().size;
    value_->setPosition(value_->getPosition() + Point{0.26f * card.width, 0.03f * card.height});
}

bool PLInAppCard::assignMember(const Object* owner, const Object* target, const char* name, Node* node, int number) {
    const auto numbered = [number](std::string member) { return member += std::to_string(number); };
    // With number 2 the first name is "itemImageCell2". The strings stay in this array because the
    // table below holds only pointers into them, which must last until bindMembers returns.
    const std::string names[] = {numbered("itemImageCell"), numbered("titleLabelCell"), numbered("itemOfferImageCell"),
        numbered("backgroundImageCell"), numbered("itemValueLabelCell"), numbered("itemPriceLabelCell"), numbered("cutPriceLayerCell"),
        numbered("cutValueLayerCell"), numbered("itemOfferRateImageCell"), numbered("itemOfferRateLabelCell"),
        numbered("itemOfferRateValueLabelCell")};
    return bindMembers(owner, target, name, node, {
        {names[0].c_str(), picture_}, {names[1].c_str(), name_}, {names[2].c_str(), ribbon_}, {names[3].c_str(), card_},
        {names[4].c_str(), value_}, {names[5].c_str(), price_}, {names[6].c_str(), cutPrice_}, {names[7].c_str(), cutValue_},
        {names[8].c_str(), badge_}, {names[9].c_str(), rateText_}, {names[10].c_str(), rateValue_}});
}
