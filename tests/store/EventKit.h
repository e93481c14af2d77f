// An analytics kit that is on, and what it hears: each event with its own values, without those that all events carry.
#pragma once

#include "PLAnalyticsManager.h"
#include "PLGameConstants.h"
#include "VGGameConfig.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Java.h"

#include <string>
#include <vector>

struct EventKit {
    static constexpr const char* HELPER = "com/orv/analytics/FlurryHelper";
    std::vector<std::string> heard;

    // `application` is what the Java side hands over; it gets the kit's block.
    explicit EventKit(std::string& application) {
        const auto map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(application));
        map->set(
            "analytics", Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"flurry":{"enabled":true,"app_key":"flurry-secret"}})")));
        application = WTJsonUtil::getStringFromMap(map);
        VGGameConfig::releaseShared();
        configure(R"({"CustomConfig":{"marketing_sdks":{"flurry":{"enabled":1}}}})");
        Java::standIn(HELPER, "logEvent", [this](const Java::Arguments& a) {
            const auto values = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(std::get<std::string>(a.at(1))));
            for (const char* common : {"level", "act_date", "reg_date", "gems_balance", "player_id", "coins_balance"})
                values->deleteValueForKey(common);
            heard.push_back(std::get<std::string>(a.at(0)) + " " + WTJsonUtil::getStringFromMap(values));
            return Java::Value();
        });
    }
    ~EventKit() {
        Java::standIn(HELPER, "logEvent", nullptr);       // a game that starts later tells it more
        VGGameConfig::releaseShared();
    }

    static void configure(const std::string& server) {
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(server)));
    }
};
