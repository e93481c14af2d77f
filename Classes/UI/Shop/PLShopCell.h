// One thing in the build shop: what it is, what it costs, and whether it can be had now.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/TableView.h"

#include <array>
#include <string>

class Label;
class PLDecorationItemSaleModel;
class PLVGProduct;
class Sprite;

class PLShopCell : public TableViewCell, public MemberAssigner {
public:
    static PLShopCell* create();
    static PLShopCell* getInstance();
    PLShopCell();
    ~PLShopCell() override;

    // `showNew` marks what came with the last level.
    void updateCell(PLVGProduct* product, bool showNew);
    PLVGProduct* getShopItem() const { return product_; }
    bool isPurchasable() const { return purchasable_; }
    PLDecorationItemSaleModel* getDecoSaleModel() const { return sale_; }
    bool getSepecialDecorationFlag() const;           // comes as a gift, never for money
    void imageIconScaleUp(bool pressed);              // the picture shows that a finger has the card
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    static constexpr std::size_t TICKETS = 4;
    void showPrice();
    void managePetDisplaySetting();
    void manageDecorationSale();
    void manageLevelUpSettings(bool showNew);
    void showNewMarks();
    Ref<PLVGProduct> product_;
    Ref<PLDecorationItemSaleModel> sale_;
    bool purchasable_ = false;

    // Bound from the layout
    Ref<Sprite> itemImage_, itemPriceImage_, salePriceIcon_;
    Ref<Node> itemImgBackground_, backgroundImg_, itemPriceBgBar_, lockIcon_, dropArrow_, newImg_, glowImg_, bubbleIcon_, decoSaleNode_;
    Ref<Label> itemNameLabel_, itemDescLabel_, itemPriceLabel_, itemCountLabel_, inventoryTextLabel_, inventoryCountLabel_, newLabel_,
        bubbleLabel_, salePriceLbl_, salePercentLbl_;
    std::array<Ref<Sprite>, TICKETS> ticketIcons_;
    std::array<Ref<Label>, TICKETS> ticketCounts_;
};
