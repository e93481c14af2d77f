// How many of one placeable object the player keeps off the map. The catalogue key is its client id.
#pragma once

#include "PLRecord.h"

#include <string>

class PLInventoryItemModel : public PLRecord {
public:
    PLInventoryItemModel() = default;
    PLInventoryItemModel(std::string key, int count) : key_(std::move(key)), count_(count) {}
    bool populate(const WTMap* map);
    WTMap* getMapR() const override;
    std::string getAsJSON() const;

    const std::string& getClientId() const { return key_; }
    int getCount() const { return count_; }
    void setCount(int count) { count_ = count; }

private:
    std::string key_;
    int count_ = 0;
};
