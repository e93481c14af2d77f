// The bridge to the engagement kit.
#pragma once

#include "WTObject.h"

#include <string>

class nGageXDelegate;

class nGageX : public WTObject {
public:
    static nGageX* sharedInstance();
    void setDelegate(nGageXDelegate* delegate);       // borrowed; null before it goes
    void startnGageSession(const std::string& appKey);
    void shownGageAnaliticsPopup();
    void completeAction(const std::string& action);
    void completeActionValue(const std::string& action, const std::string& value);
    int getSavedReward();
    void getPendingReward();                          // the kit answers the delegate
    void removePendingReward();
};
