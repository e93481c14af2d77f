// What the phone will tell the player while he is away.
#pragma once

#include "engine/Clock.h"
#include "engine/Java.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <ctime>
#include <map>
#include <string>
#include <utility>

struct Phone {
    Phone() {
        Java::standIn("com/orv/wintrel/modules/UtilHelper", "getFormatedDate", [](const Java::Arguments& a) {
            const std::time_t time = std::stoll(std::get<std::string>(a.at(0)));
            std::tm parts{};
            localtime_r(&time, &parts);
            char date[64];
            std::strftime(date, sizeof date, " %b %Y %H:%M:%S", &parts);
            // The day is put in front by hand to have no leading zero: "5 Jan", not "05 Jan".
            return std::to_string(parts.tm_mday) + date;
        });
        Java::standIn(HELPER, "setNotification", [this](const Java::Arguments& a) {
            const std::int64_t time = std::stoll(std::get<std::string>(a.at(0)));
            // A time not in the future fails the test, but the entry is still kept.
            EXPECT_GT(time, Clock::now()) << "rings at once: " << std::get<std::string>(a.at(2));
            told[std::get<std::string>(a.at(1))] = {time, std::get<std::string>(a.at(2))};
            return Java::Value();
        });
        Java::standIn(HELPER, "cancelNotification", [this](const Java::Arguments& a) {
            told.erase(std::get<std::string>(a.at(0)));
            return Java::Value();
        });
        Java::standIn(HELPER, "cancelAllNotifications", [this](const Java::Arguments&) {
            told.clear();
            return Java::Value();
        });
    }

    std::map<std::string, std::pair<std::int64_t, std::string>> told;            // by number: when it rings, and what it says

private:
    static constexpr const char* HELPER = "com/orv/wintrel/modules/LocalNotificationHelper";
};
