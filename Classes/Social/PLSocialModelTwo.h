// One player whom this one knows: a friend, somebody he follows, or a follower. A row of the game's database, or what the
// server says about a helper.
#pragma once

#include "WTSqliteDbObject.h"

#include <string>

class WTMap;

// Stored numbers.
enum kSocialRelationType : int {
    kRelationFanPage = -2,                            // a row of the lists, no player
    kRelationConnect = -1,                            // likewise
    kRelationBot = 0,
    kRelationFacebookFriend = 1,
    kRelationFollowed = 3,
    kRelationFollower = 4,
    kRelationInvited = 7,
    kRelationInviter = 8,
    kRelationUnfriended = 502,
};

class PLSocialModelTwo : public WTSqliteDbObject {
public:
    // With the columns in the order in which populate reads them; a condition follows.
    static constexpr const char* SELECT =
        "SELECT cid, user_name, facebook_id, user_level, relation, social_id, updated_time, is_needy, tree_helpR_count, train_helpR_count FROM social_linked_users WHERE ";
    // The list that it joins is the context.
    void populate(WTSqliteDbManager* manager, sqlite3_stmt* row, WTSqliteStatus& status, void* list, void* more) override;
    void populate(const WTMap* helper);

    const std::string& getUserId() const { return userId_; }
    const std::string& getUserName() const { return userName_; }
    const std::string& getFacebookId() const { return facebookId_; }
    std::int64_t getSocialId() const { return socialId_; }    // of the link, not of the player
    int getUserLevel() const { return level_; }
    std::string getPictureName() const;               // while there is no picture of himself
    kSocialRelationType getRelationType() const { return relation_; }
    std::int64_t getUpdatedTime() const { return updated_; }
    int getTreeHelpCount() const { return treeHelp_; }
    int getTrainHelpCount() const { return trainHelp_; }
    bool getIsBot() const { return relation_ == kRelationBot; }
    bool isFBIcon() const { return relation_ == kRelationConnect; }
    bool isFanPage() const { return relation_ == kRelationFanPage; }
    bool isGameFriend() const { return relation_ == kRelationInvited || relation_ == kRelationInviter; }

private:
    std::string userId_, userName_, facebookId_;
    std::int64_t socialId_ = 0, updated_ = 0;
    int level_ = 0, treeHelp_ = 0, trainHelp_ = 0;
    kSocialRelationType relation_ = kRelationBot;
    bool needy_ = false;
};
