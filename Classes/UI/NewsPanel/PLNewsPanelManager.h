// News, the community page and reward codes.
#pragma once

#include "WTObject.h"

#include <string>

class OperationStatusDelegate;
class WTArray;
class WTMap;

class PLNewsPanelManager : public WTObject {
public:
    void performLanguageChangedTasks();
    void populateUserRewardsData(WTArray* rewards);
    void populateNewsPanelData(WTMap* news, int version);
    void checkAndRewardUserWithCode(OperationStatusDelegate* delegate, const std::string& code);
    WTArray* getNewsData();
    WTArray* getCommnunityData();
    void cellClickCallBack(int cellType);
    bool isLikeProcessStarted();
    bool shouldShowNewsNotification();
    void updateNotificationStatus();
};
