// Messages between friends.
#pragma once

#include "WTObject.h"

#include <string>

class PLSocialMessageManager : public WTObject {
public:
    static PLSocialMessageManager* getSharedInstance(bool create);
    static std::string getSocialMsgTsConstantName();
    void requestServerForMessages();
    void unscheduleSelector();
    int getUnreadMessageCount();
    // From one player
    int getTotalMessagesAgainstUserId(const std::string& userId);
    int getUnReadMessageCount(const std::string& userId);
};
