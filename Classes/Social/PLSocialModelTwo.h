// One player whom this one knows: a friend, somebody he follows, or a follower.
#pragma once

#include "WTObject.h"

#include <string>
#include <utility>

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

class PLSocialModelTwo : public WTObject {
public:
    PLSocialModelTwo(std::string userId, std::string userName, std::string facebookId, int level, kSocialRelationType relation)
        : userId_(std::move(userId)), userName_(std::move(userName)), facebookId_(std::move(facebookId)), level_(level), relation_(relation) {}

    const std::string& getUserId() const { return userId_; }
    const std::string& getUserName() const { return userName_; }
    const std::string& getFacebookId() const { return facebookId_; }
    int getUserLevel() const { return level_; }
    kSocialRelationType getRelationType() const { return relation_; }

private:
    std::string userId_, userName_, facebookId_;
    int level_;
    kSocialRelationType relation_;
};
