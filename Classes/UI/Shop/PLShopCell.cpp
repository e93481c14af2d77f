/*
 * Fills one cell of the shop with a product: its name, picture and price, then tickets or a sale,
 * and last whether it can be had at all. updateCell fixes that order, as the last step reads sale_
 * and may replace the description. Cells can be filled again with another product, so marks from
 * the one before are hidden before new ones are shown. purchasable_ is the result that counts
 * afterwards: it decides on the arrow, the marks for new items and whether the picture grows under
 * a finger.
 */
#include "PLShopCell.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLDecorationItemSaleManager.h"
#include "PLDecorationItemSaleModel.h"
#include "PLGameState.h"
#include "PLInventoryManager.h"
#include "PLLevelController.h"
#include "PLLevelManager.h"
#include "PLMainController.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGPetProduct.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>

LAYOUT_CLASS(PLShopCell);

namespace {

constexpr int DIMMED = 155;
constexpr Color3 GREY{200, 200, 200};
constexpr Color3 TOO_DEAR{255, 160, 140};
// The room for the picture; updateCell fits the picture into it and imageIconScaleUp works out the
// scale from it again.
constexpr Size PICTURE{128, 116};
constexpr float BESIDE_COUNT = 58;                    // from the middle of the texts to a price that has a count at its right

const char* iconOf(int currency) { return currency == kPremiumGems ? "gem_icon_small.png" : "coin_icon_small.png"; }
int heldOf(int currency) {
    const PLUser* user = game()->getUser();
    return currency == kPremiumGems ? user->getBucks() : user->getCoins();
}
int inStock(const PLVGProduct* product) {
    return game()->getInventoryManager()->getInventoryCountForItem(product->getKey());
}
}

PLShopCell* PLShopCell::create() { return createObject<PLShopCell>(); }
PLShopCell* PLShopCell::getInstance() { return LayoutReader().read<PLShopCell>("PLShopCell.ccbi"); }
PLShopCell::PLShopCell() = default;
PLShopCell::~PLShopCell() = default;

bool PLShopCell::getSepecialDecorationFlag() const { return product_ && product_->getType() == kObjectSpecialDecoration; }

void PLShopCell::updateCell(PLVGProduct* product, bool showNew) {
    // Done before the test for a product, so that a cell without one shows no tickets either. Its
    // other parts are left as they were.
    for (const Ref<Sprite>& icon : ticketIcons_) icon->setVisible(false);
    for (const Ref<Label>& count : ticketCounts_) count->setVisible(false);
    product_ = product;
    sale_ = nullptr;
    if (!product) return;
    itemNameLabel_->setString(product->getName());
    PLUtil::adjustLabelFontSize(itemNameLabel_, 8, 30);
    itemDescLabel_->setString(product->getDescription());
    showPrice();
    PLUtil::setPictureWithin(itemImage_, PLUtil::getThumnailImagePath(product->getKey()), PICTURE);
    // Comes after the picture is set, because the scale depends on the picture's size.
    imageIconScaleUp(false);
    // A pet can't have a sale: sale_ stays null from above. All other types pass through
    // manageDecorationSale, which also hides the sale's node where there is none.
    if (product->getType() == kObjectPet) managePetDisplaySetting();
    else manageDecorationSale();
    manageLevelUpSettings(showNew);
}

void PLShopCell::showPrice() {
    const int owned = PLLevelManager::sharedPLLevelManager(true)->getStoreItemUsedCountForItemAndLevel(
        product_->getKey(), static_cast<pl_kObjectType>(product_->getType()));
    // Asks for the price of the next piece: with two owned, that of the third.
    const PLMainController::Price price = PLMainController::getPriceOfProduct(product_, owned + 1);
    itemPriceLabel_->setString(PLUtil::getAmountText(price.amount));
    // Holding exactly the price is enough for white; one less gives the other colour.
    itemPriceLabel_->setColor(price.amount <= heldOf(price.currency) ? WHITE : TOO_DEAR);
    itemPriceImage_->setPicture(iconOf(price.currency));
}

void PLShopCell::managePetDisplaySetting() {
    decoSaleNode_->setVisible(false);
    const auto* pet = dynamic_cast<const PLVGPetProduct*>(product_.get());
    const WTMap* cost = pet ? pet->getCostInTickets() : nullptr;
    if (!cost || inStock(product_) > 0) return;       // one that is in stock costs nothing
    std::size_t place = 0;
    for (const auto& [ticket, unused] : *cost) {
        const int count = WTMap::getIntValueForKey(cost, ticket, 0);
        // A ticket with no count uses up no place, so the shown ones stand side by side: counts of
        // 0 and 2 put the second ticket in the first place.
        if (count <= 0) continue;
        // The layout has TICKETS places, and further kinds of ticket are not shown.
        if (place == TICKETS) return;
        ticketIcons_[place]->setVisible(true);
        ticketIcons_[place]->setPicture(PLUtil::getThumnailImagePath(ticket));
        ticketCounts_[place]->setVisible(true);
        ticketCounts_[place++]->setString(" x" + std::to_string(count));
    }
}

void PLShopCell::manageDecorationSale() {
    PLDecorationItemSaleManager* sales = game()->getDecorationItemSaleManager();
    const int currency = PLUtil::getBuyCurrencyType(product_);
    // A sale needs a plain decoration, not a special one, a running sale and none of the item in
    // stock. Even then the manager may have no model for the key, which leaves sale_ null.
    if (product_->getType() == kObjectDecoration && sales && sales->isDecoSaleAvailable() && inStock(product_) == 0)
        sale_ =
            Ref<PLDecorationItemSaleModel>::adopt(sales->getValidDecoSaleModelForKeyR(product_->getKey(), PLUtil::getBuyPrice(product_)));
    decoSaleNode_->setVisible(sale_ != nullptr);
    if (!sale_) return;
    salePriceLbl_->setString(PLUtil::getAmountText(sale_->getDiscountedPrice()));
    salePercentLbl_->setString(WTLocaleManager::fill(text("SHOP_SALE_TEXT"), {sale_->getDiscountRate(), PLUtil::getPercentSign()}));
    salePriceIcon_->setPicture(iconOf(currency));
}

void PLShopCell::manageLevelUpSettings(bool showNew) {
    const int type = product_->getType(), stock = inStock(product_), level = playerLevel();
    purchasable_ = true;
    newLabel_->setString(text("NEW_TEXT"));
    // Everything that only some cases show is hidden first, so the branches below need only turn
    // on what they use.
    for (Node* hidden : std::initializer_list<Node*>{lockIcon_, itemCountLabel_, inventoryTextLabel_, inventoryCountLabel_, newImg_,
             newLabel_, glowImg_, bubbleIcon_, bubbleLabel_})
        hidden->setVisible(false);
    // Pets show tickets instead of this price, and a sale has a price of its own.
    itemPriceBgBar_->setVisible(type != kObjectPet && !sale_);
    itemImage_->setOpacity(255);
    itemImgBackground_->setColor(WHITE);
    // Stock is asked before level: at level 5 an item visible from level 8 is locked, but with one
    // in stock it takes the next branch and can be used.
    if (stock == 0 && level < product_->getVisibleFromLevel()) {
        purchasable_ = false;
        lockIcon_->setVisible(true);
        itemImage_->setOpacity(DIMMED);
        // Takes the place of the description that updateCell has just set.
        itemDescLabel_->setString(caption("UNLOCK_AT_LEVEL") + " " + std::to_string(product_->getVisibleFromLevel()));
    } else if (stock > 0) {
        itemPriceBgBar_->setVisible(false);
        inventoryTextLabel_->setVisible(true);
        inventoryTextLabel_->setString(text("SLIDE_SHOP_INVENTORY_LABEL"));
        inventoryCountLabel_->setVisible(true);
        // Decorations and trees have no limit by level; they pass all branches and stay
        // purchasable. Other types are counted against what the level allows.
        inventoryCountLabel_->setString(std::to_string(stock));
    } else if (type != kObjectDecoration && type != kObjectTree && type != kObjectSpecialDecoration) {
        PLLevelManager* levels = PLLevelManager::sharedPLLevelManager(true);
        // A negative answer counts as none allowed, so the label reads "0/0" and the item can't be
        // bought.
        const int allowed = std::max(0, levels->getStoreItemCountForItemAndLevel(product_->getKey(), level, "storeItems"));
        const int owned = levels->getStoreItemUsedCountForItemAndLevel(product_->getKey(), static_cast<pl_kObjectType>(type));
        itemCountLabel_->setVisible(true);
        itemCountLabel_->setString(std::to_string(owned) + "/" + std::to_string(allowed));
        // With 2 of 3 owned the label reads "2/3" and one more can be bought; at "3/3" the
        // background turns grey.
        purchasable_ = owned < allowed;
        if (!purchasable_) itemImgBackground_->setColor(GREY);
    }
    // Must follow the branches, which decide whether the count is visible. With the name at 200
    // the price bar stands at 142 beside a count and at 200 without one.
    itemPriceBgBar_->setPositionX(itemNameLabel_->getPositionX() - (itemCountLabel_->isVisible() ? BESIDE_COUNT : 0));
    dropArrow_->setVisible(purchasable_);
    if (purchasable_ && showNew) showNewMarks();
}

// How many more of it came with the level is told once.
void PLShopCell::showNewMarks() {
    PLLevelController* levels = PLLevelController::sharedPLLevelController(true);
    const std::string& key = product_->getKey();
    // The marks for a new item and the bubble are decided apart from each other, so either can
    // show alone.
    if (PLLevelManager::sharedPLLevelManager(true)->isItemNewForLevel(key, playerLevel(), levels->getFromUserLevel()))
        for (Node* mark : std::initializer_list<Node*>{newImg_, newLabel_, glowImg_}) mark->setVisible(true);
    if (const int count = levels->getNewItems(key); count > 0) {
        bubbleIcon_->setVisible(true);
        bubbleLabel_->setVisible(true);
        bubbleLabel_->setString(std::to_string(count));
        // The next updateCell hides the bubble and then finds 0 here, so it doesn't come back
        // until new items are counted.
        levels->setNewItems(key, 0);
    }
}

void PLShopCell::imageIconScaleUp(bool pressed) {
    // The largest scale that fits the box, but never above 1: a picture of 256 by 116 rests at 0.5
    // and grows to 0.55 when pressed, while a small one stays at its own size. A width of 0 gives
    // 1 and avoids the division.
    const float rest =
        itemImage_->getContentSize().width > 0
            ? std::min({1.0f, PICTURE.width / itemImage_->getContentSize().width, PICTURE.height / itemImage_->getContentSize().height})
            : 1;
    itemImage_->setScale(pressed && purchasable_ ? 1.1f * rest : rest);
}

bool PLShopCell::assignMember(Object* target, const char* name, Node* node) {
    const std::string_view member = name;
    // The layout counts tickets from 1 and the arrays from 0, so "ticket1Icon_" fills
    // ticketIcons_[0]. Names that match no ticket go on to the table below.
    for (std::size_t i = 0; i < TICKETS; ++i) {
        const std::string ticket = "ticket" + std::to_string(i + 1);
        if (member == ticket + "Icon_") return bindMembers(this, target, name, node, {{name, ticketIcons_[i]}});
        if (member == ticket + "Count_") return bindMembers(this, target, name, node, {{name, ticketCounts_[i]}});
    }
    return bindMembers(this, target, name, node, {
        {"itemImage", itemImage_}, {"itemImgBackground", itemImgBackground_}, {"backgroundImg", backgroundImg_},
        {"itemNameLabel", itemNameLabel_}, {"itemDescLabel", itemDescLabel_}, {"itemPriceLabel", itemPriceLabel_},
        {"itemPriceImage", itemPriceImage_}, {"itemPriceBgBar", itemPriceBgBar_}, {"itemCountLabel", itemCountLabel_},
        {"inventoryTextLabel", inventoryTextLabel_}, {"inventoryCountLabel", inventoryCountLabel_}, {"lockIcon", lockIcon_},
        {"dropArrow", dropArrow_}, {"newImg", newImg_}, {"glowImg", glowImg_}, {"newLabel", newLabel_}, {"bubbleIcon", bubbleIcon_},
        {"bubbleLabel", bubbleLabel_}, {"decoSaleNode_", decoSaleNode_}, {"salePriceLbl_", salePriceLbl_},
        {"salePriceIcon_", salePriceIcon_}, {"salePercentLbl_", salePercentLbl_}});
}
