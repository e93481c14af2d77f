/*
 * Fills one cell of the newspaper with one of three contents: a player's advertisement, the sale
 * offer, or an advertisement of a marketing kit laid over either part. Both forms of updateCell
 * first stop what is scheduled and take away such an overlay, because cells are used again when
 * pages turn. Pictures of sellers come later and separately, so they have to be set after
 * updateCell. While a sale is shown, a clock runs that has the whole newspaper set up again when
 * the offer ends.
 */
#include "PLNewsCell.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLItemSaleModel.h"
#include "PLNativeAdCell.h"
#include "PLNewsModel.h"
#include "PLNewsPaperLayer.h"
#include "PLPopUpTag.h"
#include "PLText.h"
#include "PLUtil.h"
#include "VGProduct.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLNewsCell);

namespace {

constexpr Size PICTURE{136, 116}, PORTRAIT{54, 54};
constexpr int SMALLEST = 14, NAME = 28, SALE_TITLE = 25;
constexpr float CLOCK = 0.5f;

}

PLNewsCell* PLNewsCell::create() { return createObject<PLNewsCell>(); }
PLNewsCell::PLNewsCell() = default;
PLNewsCell::~PLNewsCell() = default;
PLNewsCell* PLNewsCell::getInstance() { return LayoutReader().read<PLNewsCell>("PLNewspaperCell.ccbi"); }

// Given a node that is neither of the two, such as an advertisement of a kit, this hides both.
void PLNewsCell::showPart(const Node* part) {
    newsPart_->setVisible(part == newsPart_);
    salePart_->setVisible(part == salePart_);
}

void PLNewsCell::updateCell(const PLNewsModel* news) {
    // The clock of an earlier sale must stop before sale_ is emptied, since it uses sale_ without
    // a test. This also cancels a seller's picture still waiting for its frame.
    unscheduleAllSelectors();
    removeNativeAd();
    sale_ = nullptr;
    // The newspaper finds the cell for a downloaded picture by this id.
    sellerSocialId_ = news->getfbUserId();
    userName_->setString(news->getUserName());
    PLUtil::adjustLabelFontSize(userName_, SMALLEST, NAME);
    price_->setString(PLUtil::getAmountText(news->getPrice()));
    quantity_->setString(std::to_string(news->getQuantity()));
    const auto* product = VGObject::get<VGProduct>(news->getMetaId());
    itemName_->setString(product ? product->getName() : "");
    item_->setVisible(product);                       // a newer game may know more goods
    PLUtil::setPictureWithin(item_, PLUtil::getThumnailImagePath(news->getMetaId()), PICTURE);
    showPart(newsPart_);
}

void PLNewsCell::updateCell(PLItemSaleModel* sale) {
    unscheduleAllSelectors();
    removeNativeAd();
    sale_ = sale;
    // A sale has no seller; an id left over from an earlier entry would still match that player's
    // picture.
    sellerSocialId_.clear();
    saleRate_->setString(WTLocaleManager::sharedInstance()->getValueForKey("IN_APP_SALE_TEXT", {sale->getDiscount()}));
    saleTitle_->setString(text("SPECIAL_ITEM_SALE_TITLE_TEXT"));
    PLUtil::adjustLabelFontSize(saleTitle_, SMALLEST, SALE_TITLE);
    const PLItemSaleModel::Price price = sale->getPrice();
    if (price.product) {
        saleItemName_->setString(price.product->getName());
        PLUtil::setPictureWithin(saleItem_, PLUtil::getThumnailImagePath(sale->getItemId()), PICTURE);
        saleQuantity_->setString("x " + std::to_string(sale->getQuantity()));
        regularPrice_->setString(PLUtil::getAmountText(price.regular));
        salePrice_->setString(PLUtil::getAmountText(price.reduced));
        salePriceIcon_->setPicture(price.currency == kPremiumCoins ? "coin_icon.png" : "gem_icon.png");
    }
    showPart(salePart_);
    // Sets the time at once instead of leaving the former text until the first tick.
    updateSaleItemTime();
    if (sale_) schedule(BIND(this, updateSaleItemTime), CLOCK);
}

// With the end of the offer the page is set anew.
void PLNewsCell::updateSaleItemTime() {
    const std::int64_t left = sale_->getOfferRemainingTime();
    saleTimer_->setString(PLUtil::getDigitalFormattedTime(left));
    if (left > 0) return;
    // Setting up the newspaper removes its cells, this one among them, so it has to be kept until
    // the method ends.
    const Ref<PLNewsCell> alive(this);
    unscheduleAllSelectors();
    // Looked up by tag, as the cell holds no pointer to its newspaper; if none is open, nothing
    // more happens.
    if (auto* newspaper = hud()->getChildByTag<PLNewsPaperLayer>(kPopUpNewspaper)) newspaper->initView(0);
}

// The seller

void PLNewsCell::setRawDataTexture(const std::string& file) {
    userImage_ = file;
    scheduleOnce(BIND(this, updateNewsIconSel), 0);
}

void PLNewsCell::updateNewsIconSel() {
    // Empty when setDefaultUserImage was called between the download and this frame; the default
    // picture then stays.
    if (!userImage_.empty()) PLUtil::setPictureWithin(userPicture_, userImage_, PORTRAIT);
}

void PLNewsCell::setDefaultUserImage(const std::string& userId) {
    userImage_.clear();
    // Bots have pictures of their own, named by id: the bot 7 gets bot7.png. Other players share
    // one default.
    PLUtil::setPictureWithin(userPicture_, PLUtil::isBotUser(userId) ? "bot" + userId + ".png" : "userDefaultDP.png", PORTRAIT);
}

// Advertisements of a marketing kit

void PLNewsCell::showNativeAdd(PLNativeAdCell* ad) {
    // Comes first because it brings back the player's part, which showPart below hides again.
    removeNativeAd();
    nativeAd_ = ad;
    addChild(ad);
    showPart(ad);
}

void PLNewsCell::removeNativeAd() {
    // Without this return a cell that shows the sale would switch to the player's part, although
    // it has no overlay to remove.
    if (!nativeAd_) return;
    nativeAd_->removeFromParent();
    nativeAd_ = nullptr;
    showPart(newsPart_);
}

bool PLNewsCell::assignMember(Object* target, const char* name, Node* node) {
    // Names that end in S_ belong to the part for the sale, the others to the player's part or are
    // the two parts themselves.
    return bindMembers(this, target, name, node, {
        {"newsCellSpNode_", newsPart_}, {"userImageIcon", userPicture_}, {"userNameLabel", userName_}, {"itemImageIcon", item_},
        {"itemNameLabel", itemName_}, {"itemQuantityLabel", quantity_}, {"itemPriceLabel", price_}, {"itemPriceIcon", priceIcon_},
        {"saleCellSpNode_", salePart_}, {"titleLabelS_", saleTitle_}, {"timerLabelS_", saleTimer_}, {"itemPriceIconS_", salePriceIcon_},
        {"itemImageIconS_", saleItem_}, {"itemNameLabelS_", saleItemName_}, {"itemQuantityLabelS_", saleQuantity_},
        {"itemOfferRateLabelS_", saleRate_}, {"itemDiscountPriceLabelS_", salePrice_}, {"itemOriginalPriceLabelS_", regularPrice_}});
}
