// The bridge to the engagement kit, which rewards what players do with gems.
#pragma once

#include "WTObject.h"
#include "nGageXDelegate.h"

#include <string>

class nGageX : public WTObject {
public:
    static nGageX* sharedInstance();                  // lives as long as the process
    void setDelegate(nGageXDelegate* delegate);       // borrowed
    void startnGageSession(const std::string& appKey);
    void shownGageAnaliticsPopup();
    void completeAction(const std::string& action);
    void completeActionValue(const std::string& action, const std::string& value);
    int getSavedReward();
    void getPendingReward();                          // the kit answers the delegate
    void removePendingReward();
    void onReceiveReward(int gems);                   // what the Java side reports, on the main thread

private:
    friend nGageXDelegate;
    nGageXDelegate* delegate_ = nullptr;
};

nGageX* currentEngagementBridge();                    // hears the reward: none before a session started
