// One thing that an event or an award gives: the catalogue key of an item or a currency, and how many.
#pragma once

#include "WTObject.h"

#include <string>

class WTArray;
class WTMap;

class PLRewardItem : public WTObject {
public:
    bool populate(const WTMap* map);                  // false without a key or a quantity
    const std::string& getItemKey() const { return key_; }
    int getItemQuantity() const { return quantity_; }
    // Those that can be read.
    static Ref<WTArray> readAll(const WTArray* items);

private:
    std::string key_;
    int quantity_ = 0;
};
