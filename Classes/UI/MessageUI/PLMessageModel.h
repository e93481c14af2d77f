// One message of the older list: who wrote what to whom, and when.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTMap;

class PLMessageModel : public WTObject {
public:
    void populate(const WTMap* message);
    const std::string& getMessageText() const { return text_; }
    const std::string& getFromName() const { return fromName_; }
    const std::string& getToName() const { return toName_; }
    int getSenderUserId() const { return senderId_; }
    int getReceiverUserId() const { return receiverId_; }
    std::int64_t getTime() const { return time_; }

private:
    std::string text_, fromName_, toName_;
    int senderId_ = -1, receiverId_ = -1;
    std::int64_t time_ = -1;
};
