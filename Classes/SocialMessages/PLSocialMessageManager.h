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
};
