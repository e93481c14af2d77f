/*
 * Decides from the marketing_sdks section and from the player whether a kit runs and whether its
 * popup may show. The checks go through kitBlock, which finds the kit, and kitSwitch, which reads
 * one of its switches; isAudience adds the player's level and payments. canShowPopUpToUser stands
 * at the end of this chain and is the one that changes stored data: it keeps the day's count in
 * the user defaults.
 */
#undef BELOW_Classes     // who is advertised to depends on the player
#include "PLGameConstants.h"

#include "PLGameState.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGGameLoader.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

const WTMap* PLGameConstants::kitBlock(std::string_view kit) const {
    return dynamic_cast<const WTMap*>(WTMap::getValueForKey(object("marketing_sdks"), kit));
}

bool PLGameConstants::kitSwitch(std::string_view kit, std::string_view member) const {
    const WTMap* block = kitBlock(kit);
    return block && block->getValueForKey(member) && WTMap::getIntValueForKey(block, member, 0) != 0;
}

// Groups: 0 players who have not paid, 1 those who have, 2 everybody.
bool PLGameConstants::isAudience(const WTMap* block, std::string_view group, std::string_view minimumLevel) {
    const PLUser* user = PLGameState::sharedGameState(true)->getUser();
    const int level = user ? user->getLevel() : 1;
    const int paying = user && user->getIsPayingUser() ? 1 : 0;
    // A block without a minimum level asks for 100, and a missing user counts as level 1 and not
    // paying.
    if (level < WTMap::getIntValueForKey(block, minimumLevel, 100)) return false;
    const int wanted = WTMap::getIntValueForKey(block, group, 0);
    return wanted == 2 || wanted == paying;
}

bool PLGameConstants::getIsAmazonSimpleAdsEnable() const {
    const WTMap* ads = kitBlock("amazonAds");
    const auto* block = ads ? dynamic_cast<const WTMap*>(ads->getValueForKey("amazon_simple_ads")) : nullptr;
    return block && WTMap::getIntValueForKey(block, "enabled", 0) != 0 && isAudience(block, "user_group", "min_level");
}

bool PLGameConstants::isPopupEnableForUser(const std::string& kit) const {
    return kitSwitch(kit, "enabled") && kitSwitch(kit, "popup_enabled") && isAudience(kitBlock(kit), "popup_user_group", "popup_min_level");
}

bool PLGameConstants::canShowPopUpToUser(
    const std::string& kit, const std::string& lastTimeKey, const std::string& lastCountKey, const std::string& capKey) {
    if (!isPopupEnableForUser(kit)) return false;
    const int cap = WTMap::getIntValueForKey(kitBlock(kit), capKey, 0);
    // -1 shows without limit and without counting; 0 and other negative caps show nothing.
    if (cap <= 0) return cap == -1;
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    // The count belongs to the day of the last showing and restarts at 0 on another day. A cap of
    // 3 lets the counts 0, 1 and 2 through and refuses the fourth request.
    if (!PLUtil::isSameDay(settings->getLongForKey(lastTimeKey, 0))) {
        settings->setKeyValue(lastCountKey, 0);
        settings->persist();
    }
    const int count = settings->getIntForKey(lastCountKey, 0);
    if (cap - count <= 0) return false;
    settings->setKeyValue(lastCountKey, count + 1);
    settings->setKeyValue(lastTimeKey, VGGameLoader::sharedInstance()->getServerTime());
    settings->persist();
    return true;
}
