// One thing of a server's award.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

class PLAwardItemModel : public WTObject {
public:
    // The server's number is stored unchecked, so getAwardType can return others.
    enum Type { GEMS = 1, COINS = 2 };
    bool populate(const WTMap* map);
    int getAwardType() const { return awardType_; }
    int getAmount() const { return amount_; }
    const std::string& getMetaId() const { return metaId_; }

private:
    // Zero before populate; afterwards -1 marks a field that was missing.
    int awardType_ = 0, amount_ = 0;
    std::string metaId_;
};
