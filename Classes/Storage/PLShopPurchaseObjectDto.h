// A purchase in the shop that waits for its price to be checked.
#pragma once

#include "PLLayer.h"
#include "VGProduct.h"

class PLShopPurchaseObjectDto : public PLLayer {
public:
    PLShopPurchaseObjectDto(VGProduct* product, pl_kObjectType kind, GridPoint cell) : product_(product), kind_(kind), cell_(cell) {}
    pl_kObjectType getObjectType() const override { return kind_; }
    VGProduct* getProduct() const { return product_; }
    GridPoint getCell() const { return cell_; }

private:
    Ref<VGProduct> product_;
    pl_kObjectType kind_;
    GridPoint cell_;
};
