// Gift cards that a friend has sent.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTMap;

class PLVoucherModel : public WTObject {
public:
    // Reads the map once, so later changes to it do not show here.
    explicit PLVoucherModel(const WTMap* map);
    int getAmount() const { return amount_; }
    std::int64_t getTimeStamp() const { return time_; }
    // Gives what the map holds under "receiver_id".
    const std::string& getClientId() const { return receiver_; }
    const std::string& getSenderId() const { return sender_; }
    const std::string& getSenderName() const { return senderName_; }

private:
    std::string receiver_, sender_, senderName_;
    std::int64_t time_ = 0;
    // The constructor overrides this 0: a card without an amount holds -1.
    int amount_ = 0;
};
