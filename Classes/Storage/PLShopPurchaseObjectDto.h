// An object out of the shop that waits for its place while its price is settled.
#pragma once

#include "PLLayer.h"

class VGProduct;

class PLShopPurchaseObjectDto : public PLLayer {
public:
    PLShopPurchaseObjectDto(VGProduct* product, pl_kObjectType kind, GridPoint cell);
    ~PLShopPurchaseObjectDto() override;
    pl_kObjectType getObjectType() const override { return kObjectShop; }
    VGProduct* getVgObject() const { return product_; }
    pl_kObjectType getPurchaseObjectType() const { return kind_; }
    GridPoint getModelPoint() const { return cell_; }
    // Places the object when the player got what was missing, and takes it away when not.
    void resourceNeededCallback(bool bought, int gems) override;

private:
    Ref<VGProduct> product_;
    pl_kObjectType kind_;
    GridPoint cell_;
};
