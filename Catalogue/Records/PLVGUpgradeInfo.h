// One step of a barn's or silo's upgrade: the new capacity for three kinds of items.
#pragma once

#include "VGUtil.h"
#include "WTObject.h"

#include <array>

// Reads one upgrade step from a list entry: level, capacity, three pairs of item key and count,
// then a flag for the picture. The reads share one view that moves on with each field, so their
// order is the format of the entry.
class PLVGUpgradeInfo : public WTObject {
public:
    explicit PLVGUpgradeInfo(std::string_view entry) : level_(VGUtil::getIntField(entry)), capacity_(VGUtil::getIntField(entry)) {
        for (Item& item : items_) {
            item.key = VGUtil::getStrField(entry);
            item.count = VGUtil::getIntField(entry);
        }
        imageUpdate_ = static_cast<std::uint16_t>(VGUtil::getIntField(entry)) != 0;
    }
    struct Item { std::string key; int count = 0; };
    int getUpgradeLevel() const { return level_; }
    int getUpgradeCapacity() const { return capacity_; }
    const std::array<Item, 3>& getItems() const { return items_; }
    const std::string& getItem1Key() const { return items_[0].key; }
    int getItem1Count() const { return items_[0].count; }
    const std::string& getItem2Key() const { return items_[1].key; }
    int getItem2Count() const { return items_[1].count; }
    const std::string& getItem3Key() const { return items_[2].key; }
    int getItem3Count() const { return items_[2].count; }
    bool isImageUpdateRequired() const { return imageUpdate_; }
    // A count of 0 passes; a negative one in any of the three pairs makes the step invalid.
    bool isValid() const { return items_[0].count >= 0 && items_[1].count >= 0 && items_[2].count >= 0; }

private:
    // Declared in the order of the entry, since level_ has to be read before capacity_.
    int level_, capacity_;
    std::array<Item, 3> items_;
    bool imageUpdate_ = false;
};
