#include "PLDeviceOwner.h"

#include "Game.h"
#include "KVDiscountManager.h"
#include "PLCustomOfferManager.h"
#include "PLDailyLoginManager.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLMultiplierPkgManager.h"
#include "PLNotificationManager.h"
#include "PLOfferPackManager.h"
#include "PLPromptManager.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialMessageManager.h"
#include "PLStarterPackManager.h"
#include "PLUser.h"
#include "PLVoucherManager.h"
#include "WTLog.h"
#include "WTUserDefaults.h"

#include <initializer_list>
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
        if (!PLSocialManagerTwo::deleteAllSocialUsers() || !PLSocialMessageManager::startFor(id)) return;
        for (const char* key : {PLVoucherManager::NEW_CARDS, PLDailyLoginManager::EXTRA_SPIN, PLNotificationManager::SPIN_CALL})
            settings->setKeyValue(key, 0);
        for (PLPackManager* packs : std::initializer_list<PLPackManager*>{game()->getStarterPackManager(), game()->getOfferPackManager(),
                 game()->getMuliplicationOfferManager(), game()->getKVDiscountManager()})
            packs->forgetEnd();
        game()->getCustomOfferManager()->forgetBoughtLevelOffers();
        game()->getPromptManager()->forget();
        game()->getGiftManager()->setNewGiftCardCount(0);
        game()->setUserLevelBeforeVisitNeighbour(0);
    }
    settings->setKeyValue(OWNER, id);
    settings->persist();
}
