// Friends, followed players and followers, and their server.
#pragma once

#include "WTObject.h"

#include <string>

class PLSocialManagerTwo : public WTObject {
public:
    static PLSocialManagerTwo* getSharedInstance(bool create);
    static bool deleteAllSocialUsers();
    void requestServerForSocialUpdate();
    void requestServerForNeedy(bool flag);
    void unscheduelAllSelectors();
    int canFollow(const std::string& userId);
    void followUser(const std::string& userId);
    void unFollowUser(const std::string& userId);
    int getFolloweCount();
    int getNewFollowerCount();
    void updateLevel(int level, const std::string& userId);
};
