#include "PLSocialMessageManager.h"

#include "engine/NotBuiltYet.h"

PLSocialMessageManager* PLSocialMessageManager::getSharedInstance(bool) {
    static Ref<PLSocialMessageManager> shared = makeRef<PLSocialMessageManager>();
    return shared;
}
std::string PLSocialMessageManager::getSocialMsgTsConstantName() { NOT_BUILT_YET(); return "social_msg_ts"; }
void PLSocialMessageManager::requestServerForMessages() { NOT_BUILT_YET(); }
void PLSocialMessageManager::unscheduleSelector() { NOT_BUILT_YET(); }
int PLSocialMessageManager::getUnreadMessageCount() { NOT_BUILT_YET(); return 0; }
int PLSocialMessageManager::getTotalMessagesAgainstUserId(const std::string&) { NOT_BUILT_YET(); return 0; }
int PLSocialMessageManager::getUnReadMessageCount(const std::string&) { NOT_BUILT_YET(); return 0; }
