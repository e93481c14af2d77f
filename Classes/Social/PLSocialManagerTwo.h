// Friends, followed players and followers, and their server.
#pragma once

#include "WTObject.h"

#include <string>

class WTArray;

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
    // The player's place in the list of friends, without the rows at its head that are no players; -1 for others.
    int getFriendIndex(const std::string& userId);
    // The players that the lists show, each a PLSocialModelTwo; with the friends come the two rows that are no players.
    WTArray* getFriends();
    int getFBAndInviteFriendsCount();
    // Players who ask for help
    void flushNeedyArray();
    void decrementNeedyCount(const std::string& userId, int train, int trees);
    int getFolloweCount();
    int getNewFollowerCount();
    void updateLevel(int level, const std::string& userId);
};
