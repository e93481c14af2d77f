// An award that the server put into the player's game.
#pragma once

#include "WTArray.h"

#include <cstdint>
#include <string>

class WTMap;

class PLAwardModel : public WTObject {
public:
    static constexpr int FROM_THE_GAME = 1;           // the sender type of awards that are paid
    bool populate(const WTMap* map);
    int getSenderId() const { return senderId_; }
    int getSenderType() const { return senderType_; }
    const std::string& getSenderName() const { return senderName_; }
    const std::string& getMessage() const { return message_; }
    std::uint32_t getUpdatedAt() const { return updatedAt_; }
    const WTArray* getAwardItems() const { return items_; }

private:
    int senderId_ = 0, senderType_ = 0;
    std::string senderName_, message_;
    std::uint32_t updatedAt_ = 0;
    Ref<WTArray> items_;
};
