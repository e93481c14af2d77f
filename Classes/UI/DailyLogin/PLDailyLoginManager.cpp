/*
 * Keeps account of the daily wheel's spins and answers what further ones are sold as. noticeNewDay
 * turns a new date into a free spin by clearing availed_, so it has to run before needsPurchase is
 * asked; spinUsed calls it itself and then books one spin. Purchases come in through addPaidSpin
 * and addDoubleBonus. The use time and the paid spins lie in the user stats and the extra spin's
 * time in the stored settings, while availed_ and doubleAwarded_ live just in this object.
 */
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
#include "WTUserDefaults.h"

#include <algorithm>

namespace {

constexpr int DAY = 86400;                             // seconds

std::int64_t getExtraSpinTime() { return WTUserDefaults::sharedInstance()->getLongForKey(PLDailyLoginManager::EXTRA_SPIN, 0); }

void noteExtraSpin() {
    WTUserDefaults::sharedInstance()->setKeyValue(PLDailyLoginManager::EXTRA_SPIN, now());
    WTUserDefaults::sharedInstance()->persist();
}

}

PLDailyLoginManager::PLDailyLoginManager() { loadMetaModelFromServerJson(); }
PLDailyLoginManager::~PLDailyLoginManager() = default;

void PLDailyLoginManager::loadMetaModelFromServerJson() {
    loadStarterPackModelFromServer(PLGameConstants::sharedGameConstants(true)->getDailyLoginMap());
}

void PLDailyLoginManager::loadStarterPackModelFromServer(const WTMap* pack) {
    // An empty map changes nothing, so a pack loaded earlier stays on sale.
    if (!pack || pack->count() == 0) return;
    pack_ = makeRef<PLDailyLoginModel>();
    if (pack_->populate(pack)) return;
    WTLog::log("\n LOG: the configuration sells no spins of the daily wheel");
    // Dropping the half-filled model makes the price getters answer -1 and the product getters an
    // empty string.
    pack_ = nullptr;
}

float PLDailyLoginManager::getDailyLoginPkgPrice() const { return pack_ ? pack_->getPackagePrice() : -1; }
std::string PLDailyLoginManager::getDailyLoginBundleID() const { return pack_ ? pack_->getPackageBundleId() : ""; }
float PLDailyLoginManager::getDoubleOfferPrice() const { return pack_ ? pack_->getPriceForDoubleSpin() : -1; }
std::string PLDailyLoginManager::getDoubleOfferBundleId() const { return pack_ ? pack_->getBundleIdForDoubleSpin() : ""; }

std::int64_t PLDailyLoginManager::getUseTime() { return game()->getUserStats()->getDailyLoginUseTime(); }

// From 31 January to 1 February the day falls from 31 to 1, but the month rises, so it is a new
// date.
bool PLDailyLoginManager::isNewDateSince(std::int64_t time) {
    const std::tm today = PLUtil::getLocalDate(now()), before = PLUtil::getLocalDate(time);
    // Each part of the date counts for itself.
    return today.tm_mon > before.tm_mon || today.tm_mday > before.tm_mday || today.tm_year > before.tm_year;
}

double PLDailyLoginManager::getDaysSinceSpin() const { return static_cast<double>(now() - getUseTime()) / DAY; }

bool PLDailyLoginManager::getIsDoubleSpinAwarded() const { return doubleAwarded_ && !isNewDateSince(getExtraSpinTime()); }

void PLDailyLoginManager::setIsDoubleSpinAwarded(bool awarded) {
    doubleAwarded_ = awarded;
    if (awarded) noteExtraSpin();
}

// The quest starts over once 172800 seconds have passed since the later of the two spin times: a
// free spin 50 hours ago and an extra one 10 hours ago keep it going.
void PLDailyLoginManager::noticeNewDay() {
    PLUserState* stats = game()->getUserStats();
    // The clock was set back: tomorrow brings a spin all the same.
    if (isTimeKnown() && !isPast(getUseTime())) stats->setDailyLoginUseTime(now());
    if (isTimeKnown() && !isPast(getExtraSpinTime())) noteExtraSpin();
    // Asked after the correction above: a use time just moved to now counts as today and frees no
    // spin.
    if (isNewDate()) availed_ = false;
    // Who left after his extra spin was there that day.
    if (now() - std::max(getUseTime(), getExtraSpinTime()) >= 2 * DAY) game()->getQuestManager()->resetQuestState(kQuestWheelSpun);
}

bool PLDailyLoginManager::needsPurchase() const { return availed_ && game()->getUserStats()->getPaidSpins() == 0; }

void PLDailyLoginManager::spinUsed() {
    noticeNewDay();                                   // before a spin that was paid for, the free one is used
    if (availed_) game()->getUserStats()->changePaidSpins(-1);
    // For an owner of the bonus, the day's first spin is booked as the extra one and ends here,
    // with availed_ and the use time untouched. The second spin passes this line and uses up the
    // day.
    if (game()->getUser()->getShowDoubleBonus() && !getIsDoubleSpinAwarded()) return setIsDoubleSpinAwarded(true);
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
    // With the free spin gone, a paid one takes its place: spinUsed takes it off again and books
    // it as the extra spin.
    if (availed_) addPaidSpin();
    restoreDoubleBonus();
}

void PLDailyLoginManager::restoreDoubleBonus() {
    const PLSavePause pause = PLSavePause::begin("the double bonus of the wheel was bought");
    game()->getUser()->setShowDoubleBonus(true);
}
