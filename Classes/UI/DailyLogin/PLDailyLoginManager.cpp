#include "PLDailyLoginManager.h"

#include "Game.h"
#include "PLDailyLoginModel.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLQuestManager.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "WTLog.h"
#include "WTMap.h"

PLDailyLoginManager::PLDailyLoginManager() { loadMetaModelFromServerJson(); }
PLDailyLoginManager::~PLDailyLoginManager() = default;

void PLDailyLoginManager::loadMetaModelFromServerJson() {
    loadStarterPackModelFromServer(PLGameConstants::sharedGameConstants(true)->getDailyLoginMap());
}

void PLDailyLoginManager::loadStarterPackModelFromServer(const WTMap* pack) {
    if (!pack || pack->count() == 0) return;
    pack_ = makeRef<PLDailyLoginModel>();
    if (pack_->populate(pack)) return;
    WTLog::log("\n LOG: the configuration sells no spins of the daily wheel");
    pack_ = nullptr;
}

float PLDailyLoginManager::getDailyLoginPkgPrice() const { return pack_ ? pack_->getPackagePrice() : -1; }
std::string PLDailyLoginManager::getDailyLoginBundleID() const { return pack_ ? pack_->getPackageBundleId() : ""; }
float PLDailyLoginManager::getDoubleOfferPrice() const { return pack_ ? pack_->getPriceForDoubleSpin() : -1; }
std::string PLDailyLoginManager::getDoubleOfferBundleId() const { return pack_ ? pack_->getBundleIdForDoubleSpin() : ""; }

bool PLDailyLoginManager::isNewDate() const {
    const std::tm today = PLUtil::getLocalDate(now()), before = PLUtil::getLocalDate(game()->getUserStats()->getDailyLoginUseTime());
    // Each part of the date counts for itself.
    return today.tm_mon > before.tm_mon || today.tm_mday > before.tm_mday || today.tm_year > before.tm_year;
}

double PLDailyLoginManager::getDaysSinceSpin() const {
    return static_cast<double>(now() - game()->getUserStats()->getDailyLoginUseTime()) / 86400;
}

void PLDailyLoginManager::noticeNewDay() {
    PLUserState* stats = game()->getUserStats();
    // The clock was set back: tomorrow brings a spin all the same.
    if (isTimeKnown() && !isPast(stats->getDailyLoginUseTime())) stats->setDailyLoginUseTime(now());
    if (isNewDate()) availed_ = false;
    if (getDaysSinceSpin() >= 2) game()->getQuestManager()->resetQuestState(kQuestWheelSpun);
}

bool PLDailyLoginManager::needsPurchase() const { return availed_ && game()->getUserStats()->getPaidSpins() == 0; }

void PLDailyLoginManager::spinUsed() {
    noticeNewDay();                                   // before a spin that was paid for, the free one is used
    if (availed_) game()->getUserStats()->changePaidSpins(-1);
    if (game()->getUser()->getShowDoubleBonus() && !doubleAwarded_) {
        doubleAwarded_ = true;
        return;
    }
    game()->getUserStats()->setDailyLoginUseTime(now());
    availed_ = true;
    game()->getQuestManager()->performQuestAction(kQuestWheelSpun, kQuestAnyItem, 1);
}

void PLDailyLoginManager::addPaidSpin() {
    const PLSavePause pause = PLSavePause::begin("a spin of the wheel was bought");
    game()->getUserStats()->changePaidSpins(1);
    PLMainController* farm = PLMainController::getMainController();
    if (farm && farm->getMainLayer()) farm->updateGridLabelLanguage();           // the raccoon may still offer to sell it
}

// Who has spun today does so again: the second spin waits for him, also when he leaves the wheel first.
void PLDailyLoginManager::addDoubleBonus() {
    const PLSavePause pause = PLSavePause::begin("the double bonus of the wheel is being credited");
    noticeNewDay();
    if (availed_) addPaidSpin();
    restoreDoubleBonus();
}

void PLDailyLoginManager::restoreDoubleBonus() {
    const PLSavePause pause = PLSavePause::begin("the double bonus of the wheel was bought");
    game()->getUser()->setShowDoubleBonus(true);
}
