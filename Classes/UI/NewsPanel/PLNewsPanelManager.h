// The news, the row that thanks for a like, and the codes that players can type in. All comes from the updates feed, which
// is read again with each own farm and each language.
#pragma once

#include "PLNewsPanelModel.h"

#include <string>

class OperationStatusDelegate;
class PLUserRewardModel;
class WTArray;
class WTMap;

class PLNewsPanelManager : public WTObject {
public:
    PLNewsPanelManager();
    ~PLNewsPanelManager() override;
    static std::string getLanguageSuffix();           // of the feed's texts: "_en"
    void populateNewsPanelData(WTMap* news, int version);
    void populateUserRewardsData(WTArray* rewards);
    void loadCommunityData();
    void performLanguageChangedTasks() { loadCommunityData(); }
    WTArray* getNewsData() const { return news_; }               // PLNewsPanelModels; null: none
    WTArray* getCommnunityData() const { return community_; }

    // The mark of news that the player has not seen
    bool shouldShowNewsNotification() const;
    void setNotificationStatus();
    void updateNotificationStatus();                  // he sees it now
    void updateVersionNumber();

    // The like: the first tap opens the page, the next one is paid, once.
    void cellClickCallBack(int cellType);
    int getLikeStatus() const;
    void setLikeStatus(int status);
    bool isLikeProcessStarted() const;

    // A code: the delegate hears one answer at once.
    void checkAndRewardUserWithCode(OperationStatusDelegate* delegate, const std::string& code);

private:
    void awardUserWithId(const std::string& code);
    void addModelToUserState(const PLUserRewardModel* reward);
    void likeTapped();
    Ref<WTArray> news_, community_;
    Ref<WTMap> codes_;
    int version_ = 0;
    bool unseen_ = false, likeStarted_ = false;
    OperationStatusDelegate* delegate_ = nullptr;
};
