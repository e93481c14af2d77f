// One line of a truck order: a good and how many of it.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>
#include <utility>

class WTMap;

class PLOrderItemModel : public WTObject {
public:
    PLOrderItemModel() = default;
    PLOrderItemModel(std::string metaId, std::int16_t count) : metaId_(std::move(metaId)), count_(count) {}
    const std::string& getMetaId() const { return metaId_; }
    int getCount() const { return count_; }

    bool populate(const WTMap* map);
    WTMap* getMapR() const;
    WTMap* getLogMapR() const;
    // It comes from a maker that does not stand on the farm.
    bool isOrderItemImpossible() const;

private:
    std::string metaId_;
    std::int16_t count_ = 0;
};
