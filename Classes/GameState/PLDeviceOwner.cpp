#include "PLDeviceOwner.h"

#include "Game.h"
#include "PLCustomOfferManager.h"
#include "PLDailyLoginManager.h"
#include "PLDeltaManager.h"
#include "PLFacebookManager.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLNotificationManager.h"
#include "PLPackManager.h"
#include "PLPromptManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLUser.h"
#include "PLVoucherManager.h"
#include "VXNSocialWrapper.h"
#include "VXNUser.h"
#include "WTLog.h"
#include "WTUserDefaults.h"

#include <string>

// The farm that takes a lost one's place has an id of its own until that is settled, and its player is the same.
void PLDeviceOwner::follow() {
    if (PLDeltaManager::sharedDeltaManager(true)->isFarmLost()) return;
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    const std::string &id = player()->getUserId(), before = settings->getStringForKey(OWNER, "");
    if (before == id) return;
    if (!before.empty()) {
        WTLog::log("\n LOG: this device was another player's: his friends and letters are not shown to this one");
        // What was asked for him may still be answered.
        PLSocialManagerTwo::releaseShared();
        PLSocialMessageManager::releaseShared();
        PLFacebookManager::releaseShared();
        // Each load asks the network for friends, and links its player with whoever is logged in there. Who came by that login keeps it.
        const VXNUser* login = VXNSocialWrapper::sharedInstance()->getUser();
        const bool cameByIt = login && login->getUserKey() == id && !login->getFacebookId().empty();
        if (!cameByIt && !player()->getIsFacebookConnected()) PLFacebookManager::getSharedInstance(true)->logOut();
        if (!PLSocialManagerTwo::deleteAllSocialUsers() || !PLSocialMessageManager::startFor(id)) return;
        for (const char* key : {PLVoucherManager::NEW_CARDS, PLDailyLoginManager::EXTRA_SPIN, PLNotificationManager::SPIN_CALL})
            settings->setKeyValue(key, 0);
        settings->setKeyValue(PLPackManager::STARTS, 1);
        for (PLPackManager* packs : game()->getPackManagers()) packs->forgetEnd();
        game()->getCustomOfferManager()->forgetBoughtLevelOffers();
        game()->getPromptManager()->forget();
        game()->getGiftManager()->setNewGiftCardCount(0);
        game()->setUserLevelBeforeVisitNeighbour(0);
    }
    settings->setKeyValue(OWNER, id);
    settings->persist();
}
