// One advertisement of another player's sale, as the server tells it.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTMap;

class PLNewsModel : public WTObject {
public:
    PLNewsModel() = default;
    PLNewsModel(std::string metaId, std::string userId, std::string userName, int price, int quantity, std::string facebookId);
    bool populate(const WTMap* map);                  // false without a price, a good or a seller
    const std::string& getMetaId() const { return metaId_; }
    const std::string& getUserId() const { return userId_; }
    const std::string& getfbUserId() const { return facebookId_; }
    const std::string& getUserName() const { return userName_; }
    int getPrice() const { return price_; }           // coins for all of it
    int getQuantity() const { return quantity_; }

private:
    std::string metaId_, userId_, userName_, facebookId_;
    int price_ = 0;
    std::uint16_t quantity_ = 0;
};
