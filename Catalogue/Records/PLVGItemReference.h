// A number of pieces of another catalogue entry, as list columns name them: store, category, item, quantity.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

#include <string>

class PLVGItemReference : public WTObject {
public:
    int getStoreId() const { return store_; }
    int getCatId() const { return category_; }
    int getCategoryId() const { return category_; }
    int getProdId() const { return item_; }
    int getProductId() const { return item_; }
    int getQuantity() const { return quantity_; }
    // The catalogue key; numbers that are 0 are left out.
    std::string getId() const;
    std::string getKey() const { return getId(); }

protected:
    enum class Width { Full, Narrow };                // narrow fields hold 16 bits
    PLVGItemReference(std::string_view entry, Width width) {
        for (int* field : {&store_, &category_, &item_, &quantity_}) {
            const int value = VGUtil::getIntField(entry);
            *field = width == Width::Narrow ? static_cast<std::uint16_t>(value) : value;
        }
    }

private:
    int store_ = 0, category_ = 0, item_ = 0, quantity_ = 0;
};
