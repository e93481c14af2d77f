// The players whom this one knows. Keeps them in the game's database in step with the server, page by page, and hands out
// lists and counts of them. Also asks which of them need help, sends follow and unfollow for the neighbour who is being
// visited, and ends friendships. PLSocialManagerTwo.cpp: requests; ..Lists.cpp: the table and what is read from it.
#pragma once

#include "VGRequestHandlerDelegate.h"
#include "WTArray.h"
#include "engine/Geometry.h"

#include <cstdint>
#include <map>
#include <string>
#include <utility>

class PLSocialModelTwo;
class VGRequestHandler;
class WTMap;
enum kSocialRelationType : int;

enum kGSocialTabType : int { kSocialTabHelpers = 0, kSocialTabFriends = 1, kSocialTabFollowers = 2, kSocialTabNeedy = 3 };

class PLSocialManagerTwo : public WTObject, public VGRequestHandlerDelegate {
public:
    static PLSocialManagerTwo* getSharedInstance(bool create);
    static void releaseShared();
    PLSocialManagerTwo();
    ~PLSocialManagerTwo() override;

    // The server
    void requestServerForSocialUpdate() { getSocialUpdate(""); }
    void getSocialUpdate(const std::string& cursor);
    void requestServerForLostFriends();               // when the game had some and this device knows none
    void requestServerForNeedy(bool now);             // from now on again and again
    void getNeedyFromServer(float dt);
    static constexpr const char* HELPERS_ANSWERED = "helpers_answered";       // the notification, also when it failed
    void requestServerForLastHelpers();
    bool areHelpersUnknown() const { return helpersUnknown_; }                // the last fetch failed
    void followUser() { sendFollow(true); }
    void unFollowUser() { sendFollow(false); }
    // The answer counts, whoever may be gone by then. The notification tells of each, also when it failed.
    static constexpr const char* UNFRIEND_ANSWERED = "unfriend_answered";
    void unfriend(const std::string& userId);
    bool isUnfriending(const std::string& userId) const;
    // Of a neighbour's follow button: 1 none, 2 he is followed, 3 he can be.
    int canFollow(const std::string& userId);
    // Somebody may be linked in several ways, and a list shows one of them: who is a friend and followed is listed as followed.
    static bool isFriend(const PLSocialModelTwo* who);                    // by invitation
    static bool isCloseFriend(const PLSocialModelTwo* who);               // or from the social network
    void unscheduelAllSelectors();

    // The table
    bool populateSocialTable(const WTArray* users);   // false: nobody of them could be stored
    static bool deleteAllSocialUsers();
    void updateRelation(const std::string& userId, kSocialRelationType relation);         // who is unfriended may still be followed
    void updateLevel(int level, const std::string& userId);
    std::int64_t getLastestTimeStamp();
    void resetNeedyFlag();
    void updateNeedyFlagInDB(const WTArray* needy);
    void flushNeedyArray() { needy_ = nullptr; }
    WTMap* getFacebookIdsOfFbFriendsR();              // of the friends from the social network, to their social ids
    void deleteData(const WTArray* socialIds);
    void decrementNeedyCount(const std::string& userId, int train, int trees);

    // Lists of PLSocialModelTwo; the manager owns them until something changes. Null without a database.
    WTArray* getFriends();                            // first the rows that are no players
    WTArray* getNeedy();
    WTArray* getFollowers();
    WTArray* getHelpers() const { return helpers_; }
    void resetFriends();
    int getFriendsCount();
    int getFBAndInviteFriendsCount();
    int getFolloweCount();
    int getFollowersCount();
    int getNewFollowerCount();
    int getFollowersWithNewsCount();                  // who are new, or whose letters are unread
    int getFriendsWithLettersCount();                 // whose letters are unread
    int getSocialIndexDisplacementCount() const;      // how many of the friends' first rows are no players
    int getFriendIndex(const std::string& userId);    // among the players there; -1 for others
    kGSocialTabType getSelectedTab() const { return tab_; }
    void setSelectedTab(kGSocialTabType tab) { tab_ = tab; }
    // Where the cards stood when a letter or an invitation closed their panel, for the one that opens after it.
    void setPanelPlace(Point offset) { panelPlace_ = offset; }
    Point takePanelPlace() { return std::exchange(panelPlace_, {}); }

    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void send(Ref<VGRequestHandler>& slot, const std::string& what, int tag, WTMap* body = nullptr);
    void sendFollow(bool follow);
    void followed(bool follow);
    void unfriendAnswered(const VGRequestHandler* request, bool success);
    void readUpdates(const WTMap* answer);
    void helpersAnswered(bool fetched);
    void checkFriendsAchievmentStatus();
    void addBubbleMessage();
    void showServerResponseMessage();
    void dropLists();

    kGSocialTabType tab_ = kSocialTabFriends;
    Point panelPlace_;
    std::string followedUser_, bubble_, blocker_ = "this", cursor_;
    bool helpersUnknown_ = false;
    std::int64_t helpersAskedAt_ = 0, syncedUntil_ = -1, latest_ = -1;
    int closeFriends_ = -1;                           // -1: to be counted
    Ref<WTArray> helpers_ = makeRef<WTArray>(), friends_, needy_, followers_;
    Ref<VGRequestHandler> updateRequest_, needyRequest_, helpersRequest_, followRequest_;
    std::map<std::string, Ref<VGRequestHandler>> unfriending_;                // by the friend's id
};
