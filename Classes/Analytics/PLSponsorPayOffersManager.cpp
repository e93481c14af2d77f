#include "PLSponsorPayOffersManager.h"

#include "Game.h"
#include "PLAdsManager.h"
#include "PLAnalyticsManager.h"
#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLMysteryBoxManager.h"
#include "PLSavePause.h"
#include "PLUser.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "WTConversion.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTOwedRewards.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"
#include "marketingSdksX.h"

#include <algorithm>
#include <string>
#include <string_view>

namespace {

constexpr std::int64_t DAY = 86400;
constexpr float UNTIL_NEXT_TRY = 30;                  // seconds, on a full disk

// Settings
constexpr const char* FILM_FOR_BOX = "should_open_locked_item";
constexpr const char* BOX_OF_FILM = "locked_item_open_count";              // which box it is: the one after it has a higher count
constexpr const char* REWARDED_GEMS = "rewarded_gems";                     // earned, until a save holds them
constexpr const char* GIVEN = "clear_reward";                     // 1: some of them were given, and wait for a save
constexpr const char* GIVEN_BEFORE = "rewarded_gems_given_before";           // the player's total before that
constexpr std::string_view WALL = "wall_";            // begins the name of a reward that stands for such gems
constexpr const char* INTERSTITIAL_SHOWN = "interstitial_displayed_count_session";
constexpr const char* BOARD_OPENED = "truck_ui_open_count_session";
constexpr const char* FILMS_OFFERED = "video_max_display_count_session_npc";

WTUserDefaults* settings() { return WTUserDefaults::sharedInstance(); }

template <class T> void keep(const char* key, T value) {
    settings()->setKeyValue(key, value);
    settings()->persist();
}

// How often something was shown: the count begins anew a day after the last time.
struct DayCount {
    const char *count, *time;
    std::int64_t never;

    int get(std::int64_t now) const {
        const std::int64_t last = settings()->getLongForKey(time, never);
        if (last == never) return 0;
        if (isPast(last, now) && now - last <= DAY) return settings()->getIntForKey(count, 0);
        keep(count, 0);
        keep(time, never);
        return 0;
    }
    void add(std::int64_t now) const {
        keep(count, get(now) + 1);
        keep(time, now);
    }
};
constexpr DayCount INTERSTITIALS{"interstitial_displayed_count_day", "interstitial_displayed_time_day", -1};
constexpr DayCount FILMS{"video_max_display_count_day_npc", "video_last_display_time_day", 0};

// The conditions of one kind of offer, as they stand for this player. A number that is missing is -1.
class Conditions {
public:
    explicit Conditions(const WTMap* rules, std::string suffix = "") : map_(mapIn(rules, "conditions")), suffix_(std::move(suffix)) {}
    bool exist() const { return map_ && map_->count() > 0 && !VGGameConfig::sharedInstance()->isPublisherBuild(); }
    int of(const std::string& key) const { return WTMap::getIntValueForKey(map_, key + suffix_, -1); }

    bool isLevelReached() const { return user_->getLevel() >= of("min_level"); }
    bool isPurchaseLongAgo() const {
        return user_->getLastGemPurchaseTime() <= 0 || isLongAgo(user_->getLastGemPurchaseTime(), of("days_since_last_purchase"));
    }
    bool allowGems() const {
        if (user_->getfirstLogInTime() <= 0 || user_->getLastGemPurchaseTime() < 0) return false;
        return user_->getBucks() <= of("max_gem") && isLevelReached() &&
               isLongAgo(user_->getfirstLogInTime(), of("days_since_registration")) && isPurchaseLongAgo();
    }

private:
    static bool isLongAgo(std::int64_t time, int days) { return !isPast(time) || (now() - time) / DAY >= days; }
    const WTMap* map_;
    std::string suffix_;
    const PLUser* user_ = game()->getUser();
};

// Of all gems that the player was ever given in this way, those since there were so many; a damaged file may name any number.
std::int64_t givenSince(std::int64_t before) {
    return std::max<std::int64_t>(0, game()->getUserStats()->getAdvertisedGems() - std::max<std::int64_t>(0, before));
}

bool isDrawn(int percent) {
    const Ref<WTMap> weights = makeRef<WTMap>();
    weights->setInt("success", percent);
    weights->setInt("failed", 100 - percent);
    return PLUtil::getByProbability(weights, 100) == "success";
}

}

PLSponsorPayOffersManager::PLSponsorPayOffersManager() {
    loadFromServer(PLGameConstants::sharedGameConstants(true)->getSponsorPayOffers());
}
PLSponsorPayOffersManager::~PLSponsorPayOffersManager() = default;

void PLSponsorPayOffersManager::loadFromServer(WTMap* offers) {
    if (offers && offers->count() > 0) rules_ = offers;
}

// The first manager is made before the server's configuration is read.
const WTMap* PLSponsorPayOffersManager::rulesFor(const char* kind) const {
    return mapIn(rules_ ? rules_.get() : PLGameConstants::sharedGameConstants(true)->getSponsorPayOffers(), kind);
}

// What may be offered

bool PLSponsorPayOffersManager::shouldShowOfferWallOffer() const {
    const Conditions conditions(rulesFor("offer_wall"));
    return conditions.exist() && conditions.allowGems();
}

bool PLSponsorPayOffersManager::shouldShowInterstitialOffer() const {
    const Conditions conditions(rulesFor("interstitial"));
    if (!conditions.exist()) return false;
    const int today = getInterstitialDisplayedCountDay(now()), opened = getTruckUiOpenCountSession();
    const bool shown = isInterstitialDisplayedSession();
    WTLog::log("\n DEBUG: interstitials of the day: %i, of this session: %i, openings of the board: %i", today, shown ? 1 : 0, opened);
    return conditions.isLevelReached() && conditions.isPurchaseLongAgo() && !shown && today < conditions.of("max_display_count") &&
           opened >= conditions.of("truck_ui_open_count");
}

bool PLSponsorPayOffersManager::shouldShowRewardedVideoOffer(kSponsorPayCallFrom from) {
    videoAvailable_ = marketingSdksX::sharedInstance()->isSponsorPayVideoAvailable();
    const Conditions conditions(rulesFor("rewarded_video"), from == kSponsorPayVisitor      ? "_npc"
                                                            : from == kSponsorPayDailyBonus ? "_dl"
                                                                                            : "_mb");
    if (!conditions.exist()) return false;
    if (!videoAvailable_) {
        WTLog::log("\n LOG: spvideo not, recall");
        checkAvailabilityOfSponsorPayActivity(kPLSponsorPayRewardedVideo);
        return false;
    }
    if (from < kSponsorPayVisitor || from > kSponsorPayMysteryBox || !conditions.allowGems()) return false;
    return from != kSponsorPayVisitor || (isDrawn(conditions.of("display_probability")) &&
                                          getVideoDisplayedCountPerSession() < conditions.of("max_display_count_session") &&
                                          getVideoDisplayedCountPerDay(now()) < conditions.of("max_display_count_day"));
}

void PLSponsorPayOffersManager::checkAvailabilityOfSponsorPayActivity(kPLSponsorPayRequest) {
    if (VGGameConfig::sharedInstance()->isPublisherBuild() || VGGameConfig::sharedInstance()->isAmazonBuild()) return;
    videoAvailable_ = false;
    marketingSdksX::sharedInstance()->getSponsorPayVideo();
}

void PLSponsorPayOffersManager::showInterstitial() {
    constexpr int IPHONE = 4, IPAD = 5;
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    if (!config->isSponsorPayIntegrated() || !config->isSponsorPayInterstitialEnabled()) return;
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
    marketingSdksX::sharedInstance()->requestSponsorPayForActivity(this, kPLSponsorPayInterstitial);
    const int platform = WTUtil::getDevicePlatform();
    if (platform != IPHONE && platform != IPAD) didShowInterstitialWithSuccess();       // those say when it showed
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCommonInfoForEventId("SPINTSHOWN");
}

void PLSponsorPayOffersManager::didShowInterstitialWithSuccess() {
    setIsInterstitialDisplayedSession(true);
    incrementInterstitialDisplayedCountDay(now());
}

// Gems

int PLSponsorPayOffersManager::getVideoRewardedGems(kSponsorPayCallFrom from) const {
    const char* key = from == kSponsorPayVisitor      ? "rewarded_gems_npc"
                      : from == kSponsorPayDailyBonus ? "rewarded_gems_dailybonus"
                                                      : nullptr;
    const WTMap* conditions = mapIn(rulesFor("rewarded_video"), "conditions");
    return key && conditions ? std::max(0, WTMap::getIntValueForKey(conditions, key, 0)) : 0;
}

void PLSponsorPayOffersManager::setRewardedGems(int gems) {
    settings()->change([gems](WTMap& values) { addRewardedGems(values, gems); });
    settings()->persist();
}

int PLSponsorPayOffersManager::addRewardedGems(WTMap& settings, int gems) {
    const std::int64_t total = std::int64_t{std::max(0, WTMap::getIntValueForKey(&settings, REWARDED_GEMS, 0))} + gems;
    settings.setInt(REWARDED_GEMS, WTConversion::saturated(total));
    return WTMap::getIntValueForKey(&settings, REWARDED_GEMS, 0);
}

// The saved game counts all gems that it was ever given in this way, in the same save as the gems themselves. So
// wherever the game ends, the next load can tell what is in the player's purse already.
void PLSponsorPayOffersManager::awardPendingGems() {
    const int waiting = settings()->getIntForKey(REWARDED_GEMS, -1);
    if (waiting < 1) return;
    PLInAppOverlay* store = PLInAppOverlay::sharedInstance(true);
    if (!store->canAwardFreeCurrency()) return Director::shared()->scheduler()->scheduleOnce(BIND(this, awardPendingGems), 1);
    if (PLDeltaManager::sharedDeltaManager(true)->isFarmLost()) return owePendingGems();
    PLAdsManager::sharedInstance()->payFilms();       // first: what a farm that came back is owed is told by the total before these
    PLUserState* stats = game()->getUserStats();
    const std::int64_t total = stats->getAdvertisedGems();
    const bool first = settings()->getIntForKey(GIVEN, -1) != 1 || total < settings()->getLongForKey(GIVEN_BEFORE, 0);
    const std::int64_t given = first ? 0 : givenSince(settings()->getLongForKey(GIVEN_BEFORE, 0));
    if (given >= waiting) return;
    if (first)
        settings()->change([total](WTMap& values) {
            values.setInt(GIVEN, 1);
            values.setLong(GIVEN_BEFORE, total);
        });
    if (!settings()->flush()) {                       // before a save can hold the gems
        if (first) settings()->setKeyValue(GIVEN, 0);
        return Director::shared()->scheduler()->scheduleOnce(BIND(this, awardPendingGems), UNTIL_NEXT_TRY);
    }
    const int gems = waiting - static_cast<int>(given);
    const PLSavePause pause = PLSavePause::begin("gems of an advertisement are being credited");
    stats->addAdvertisedGems(gems);
    store->awardFreeCurrency(0, gems, "");
    PLAnalyticsManager::sharedPLAnalyticsManager()->logGemsCreditedEvent("SPOFFERWALLGEMS", gems);
}

// A lost farm that comes back would not have them, and nobody may ever answer for it: as a reward of their own they are paid on
// whichever farm goes on. Some may have been given to the lost one already: then the name says what its total was before.
void PLSponsorPayOffersManager::owePendingGems() {
    std::string name = WTOwedRewards::newName();
    int gems = 0, given = 0;
    settings()->change([&](WTMap& values) {
        gems = std::max(0, WTMap::getIntValueForKey(&values, REWARDED_GEMS, 0));
        given = WTMap::getIntValueForKey(&values, GIVEN, 0);
        if (given == 1) name = std::string(WALL) + std::to_string(WTMap::getLongValueForKey(&values, GIVEN_BEFORE, 0)) + "_" + name;
        WTOwedRewards::add(values, name, GEMS_KEY, gems);
        values.setInt(REWARDED_GEMS, 0);
        values.setInt(GIVEN, 0);
    });
    if (!settings()->flush()) {                       // after a kill they would be paid once more, under another name
        settings()->change([&](WTMap& values) {
            WTOwedRewards::remove(values, name);
            addRewardedGems(values, gems);
            values.setInt(GIVEN, given);
        });
        return Director::shared()->scheduler()->scheduleOnce(BIND(this, awardPendingGems), UNTIL_NEXT_TRY);
    }
    PLAnalyticsManager::sharedPLAnalyticsManager()->logGemsCreditedEvent("SPOFFERWALLGEMS", gems);
    PLAdsManager::sharedInstance()->payFilms();
}

std::int64_t PLSponsorPayOffersManager::getGemsGivenOf(const std::string& reward) {
    if (!reward.starts_with(WALL)) return 0;
    return givenSince(WTUtil::stringToLong(reward.substr(WALL.size(), reward.find('_', WALL.size()) - WALL.size())));
}

// Only what was given goes, and only when it is on the disk: the rest was earned meanwhile. A save may be answered while the game
// restarts, when the player's record is a new one that knows of none: the next save will do.
void PLSponsorPayOffersManager::clearPendingGems() {
    if (settings()->getIntForKey(GIVEN, -1) != 1) {
        WTLog::log("\n DEBUG: offerwall response clear reward not get 1");
        return;
    }
    if (!PLInAppOverlay::sharedInstance(true)->canAwardFreeCurrency()) return;
    const PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    if (recorder->isDeltaAvailable() || recorder->isFarmLost()) return;            // the next save will do; the lost farm may know
    settings()->change([](WTMap& values) {
        const std::int64_t given = givenSince(WTMap::getLongValueForKey(&values, GIVEN_BEFORE, 0));
        const std::int64_t left = WTMap::getIntValueForKey(&values, REWARDED_GEMS, -1) - given;
        values.setInt(REWARDED_GEMS, static_cast<int>(std::max<std::int64_t>(0, left)));
        values.setInt(GIVEN, 0);
    });
    settings()->flush();
}

// The locked mystery box

void PLSponsorPayOffersManager::SetshouldOpenLocked(bool open) {
    const PLMysteryBoxModel* box = open ? game()->getMysteryBoxManager()->getModel() : nullptr;
    settings()->change([box, open](WTMap& values) {
        values.setInt(BOX_OF_FILM, box ? box->getOpenCount() : -1);
        values.setInt(FILM_FOR_BOX, open ? 1 : 0);
    });
    settings()->persist();
}

bool PLSponsorPayOffersManager::shouldOpenLockedItem() {
    if (settings()->getIntForKey(FILM_FOR_BOX, 0) == 0) return false;
    const int count = settings()->getIntForKey(BOX_OF_FILM, -1);
    const PLMysteryBoxModel* box = game()->getMysteryBoxManager()->getModel();
    SetshouldOpenLocked(false);
    return count < 0 || (box && box->getOpenCount() <= count);        // lost ones begin anew
}

PLMysteryBoxModel* PLSponsorPayOffersManager::getMysteryBoxModelCopy() {
    return box_ = Ref<PLMysteryBoxModel>::adopt(game()->getMysteryBoxManager()->getValidMysteryBoxModelCopy());
}

void PLSponsorPayOffersManager::releaseMysteryBoxModelCopy() { box_ = nullptr; }

// What was shown

void PLSponsorPayOffersManager::invalidateInterstitialSessionDependencies() {
    for (const char* key : {INTERSTITIAL_SHOWN, FILMS_OFFERED, BOARD_OPENED}) keep(key, 0);
}

void PLSponsorPayOffersManager::setIsInterstitialDisplayedSession(bool displayed) { keep(INTERSTITIAL_SHOWN, displayed ? 1 : 0); }
bool PLSponsorPayOffersManager::isInterstitialDisplayedSession() const { return settings()->getIntForKey(INTERSTITIAL_SHOWN, 0) != 0; }
void PLSponsorPayOffersManager::setTruckUiUpenCountSession(int count) { keep(BOARD_OPENED, count); }
int PLSponsorPayOffersManager::getTruckUiOpenCountSession() const { return settings()->getIntForKey(BOARD_OPENED, 0); }
int PLSponsorPayOffersManager::getInterstitialDisplayedCountDay(std::int64_t now) const { return INTERSTITIALS.get(now); }
void PLSponsorPayOffersManager::incrementInterstitialDisplayedCountDay(std::int64_t now) { INTERSTITIALS.add(now); }
int PLSponsorPayOffersManager::getVideoDisplayedCountPerSession() const { return settings()->getIntForKey(FILMS_OFFERED, 0); }
int PLSponsorPayOffersManager::getVideoDisplayedCountPerDay(std::int64_t now) const { return FILMS.get(now); }

void PLSponsorPayOffersManager::incrementVideoDisplayCountSessionAndDay(std::int64_t now) {
    keep(FILMS_OFFERED, getVideoDisplayedCountPerSession() + 1);
    FILMS.add(now);
}
