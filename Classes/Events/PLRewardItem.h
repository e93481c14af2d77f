// One thing that an event or an award gives: a catalogue key ("2_2_1" coins, "2_1_1" gems, else an item) and how many.
#pragma once

#include "WTObject.h"

#include <string>

class WTArray;
class WTMap;

class PLRewardItem : public WTObject {
public:
    static constexpr const char* COINS = "2_2_1";
    static constexpr const char* GEMS = "2_1_1";

    bool populate(const WTMap* map);                  // false without a key or a quantity
    const std::string& getItemKey() const { return key_; }
    int getItemQuantity() const { return quantity_; }
    // Those that can be read.
    static Ref<WTArray> readAll(const WTArray* items);

private:
    std::string key_;
    int quantity_ = 0;
};
