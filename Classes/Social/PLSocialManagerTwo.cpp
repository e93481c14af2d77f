#include "PLSocialManagerTwo.h"

#include "engine/NotBuiltYet.h"

PLSocialManagerTwo* PLSocialManagerTwo::getSharedInstance(bool) {
    static Ref<PLSocialManagerTwo> shared = makeRef<PLSocialManagerTwo>();
    return shared;
}
bool PLSocialManagerTwo::deleteAllSocialUsers() { NOT_BUILT_YET(); return false; }
void PLSocialManagerTwo::requestServerForSocialUpdate() { NOT_BUILT_YET(); }
void PLSocialManagerTwo::requestServerForNeedy(bool) { NOT_BUILT_YET(); }
void PLSocialManagerTwo::unscheduelAllSelectors() { NOT_BUILT_YET(); }
int PLSocialManagerTwo::canFollow(const std::string&) { NOT_BUILT_YET(); return 1; }
void PLSocialManagerTwo::followUser(const std::string&) { NOT_BUILT_YET(); }
void PLSocialManagerTwo::unFollowUser(const std::string&) { NOT_BUILT_YET(); }
int PLSocialManagerTwo::getFriendIndex(const std::string&) { NOT_BUILT_YET(); return -1; }
int PLSocialManagerTwo::getFolloweCount() { NOT_BUILT_YET(); return 0; }
int PLSocialManagerTwo::getNewFollowerCount() { NOT_BUILT_YET(); return 0; }
void PLSocialManagerTwo::updateLevel(int, const std::string&) { NOT_BUILT_YET(); }
WTArray* PLSocialManagerTwo::getFriends() { NOT_BUILT_YET(); return nullptr; }
int PLSocialManagerTwo::getFBAndInviteFriendsCount() { NOT_BUILT_YET(); return 0; }
void PLSocialManagerTwo::flushNeedyArray() { NOT_BUILT_YET(); }
void PLSocialManagerTwo::decrementNeedyCount(const std::string&, int, int) { NOT_BUILT_YET(); }
