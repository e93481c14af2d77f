/*
 * Turns durations and points in time into the texts the player reads, and does the arithmetic
 * behind timers, progress and speed-up prices. Apart from strictformatTime, the duration
 * formatters first rule out a wrong clock with isUnknown and then split the seconds with Parts;
 * they differ in which units they write. The date formatters start from a std::tm, local except in
 * getUTCFormatedTime, and share monthOf, frenchDay and dayOf. Unit and weekday words are looked up
 * through word(), while single letters and the names in getMonthName are fixed here.
 */
#include "Game.h"
#include "PLUtil.h"

#include "VGGameLoader.h"
#include "WTLocaleManager.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <limits>

namespace {

constexpr std::int64_t MINUTE = 60, HOUR = 3600, DAY = 86400;

// A duration in units. The largest is taken only when more than one of it remains, so 60 s stay 60 s and 3600 s are
// 60 minutes, as players know the timers. Behind it 60 s are a minute.
struct Parts {
    std::int64_t days = 0, hours = 0, minutes = 0, seconds = 0;
    // A negative rest counts as 0. Units are taken from the largest down, because each take leaves
    // its remainder in seconds for the next. 90061 s become 1 day, 1 hour, 1 minute and 1 second,
    // or 25 hours, 1 minute and 1 second without days.
    explicit Parts(std::int64_t rest, bool withDays = true) : seconds(std::max<std::int64_t>(0, rest)) {
        if (withDays) take(DAY, days);
        take(HOUR, hours);
        take(MINUTE, minutes);
    }
    void take(std::int64_t unit, std::int64_t& count) {
        const bool isLargest = !days && !hours;
        // An exact unit is left alone only while no day or hour was taken, so 86400 s become 24
        // hours, but 3660 s are 1 hour and 1 minute, not 1 hour and 60 seconds.
        if (seconds < unit || (seconds == unit && isLargest)) return;
        count = seconds / unit;
        seconds %= unit;
    }
};

std::string two(std::int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }
std::string word(const char* key) { return WTLocaleManager::sharedInstance()->getValueForKey(key); }

// Nothing in the game takes that long: the clock is years back, and nobody knows how long it is until it is right.
constexpr const char* NOBODY_KNOWS = "-- -- --";
bool isUnknown(std::int64_t seconds) { return seconds > 14 * DAY && !isTimeKnown(); }

// Days are written "2D", and smaller units only when they still matter beside the larger ones.
std::string singleLetters(std::int64_t seconds, const char* between) {
    if (isUnknown(seconds)) return NOBODY_KNOWS;
    const Parts parts(seconds);
    std::string text;
    const auto add = [&](std::int64_t count, const char* letter) {
        if (count <= 0) return;
        if (!text.empty()) text += between;
        text += std::to_string(count) + letter;
    };
    add(parts.days, PLUtil::isFrench() ? "J" : "D");
    add(parts.hours, "H");
    if (!parts.days) add(parts.minutes, "M");
    if (!parts.days && !parts.hours) add(parts.seconds, "S");
    // Zero or negative time adds no unit and gives an empty text; otherwise one space ends it.
    // 90061 s joined by a colon give "1D:1H ", since minutes are dropped beside days.
    return text.empty() ? text : text + " ";
}

}

std::tm PLUtil::getLocalDate(std::int64_t time) {
    const auto seconds = static_cast<std::time_t>(time);
    std::tm date{};
    // localtime_r writes into our own struct, so two dates can be held at once; localtime would
    // share one static buffer.
    localtime_r(&seconds, &date);
    return date;
}

// Both come from saved games, so their sum may be beyond any number.
std::int64_t PLUtil::getRemainingTime(std::int64_t start, std::int64_t duration) {
    std::int64_t end = 0, rest = 0;
    // Signed overflow is undefined, so both steps are checked, and the second runs only if the
    // first fitted. Start 1000 and duration 600 at time 1700 give -100: an end that has passed
    // stays negative.
    const bool beyond = __builtin_add_overflow(start, duration, &end) || __builtin_sub_overflow(end, now(), &rest);
    return !beyond ? rest : start < 0 ? std::numeric_limits<std::int64_t>::min() : std::numeric_limits<std::int64_t>::max();
}

float PLUtil::getPercentComplete(std::int64_t start, std::int64_t duration) {
    const double elapsed = static_cast<double>(now()) - static_cast<double>(start);
    // Truncated, not rounded, so 100 appears only when the time is up: 399 of 400 s are 99.75 and
    // give 99. A duration of 0 or less counts as 1 to avoid dividing by zero.
    return static_cast<float>(std::min(100.0, std::trunc(elapsed * 100 / static_cast<double>(std::max<std::int64_t>(1, duration)))));
}

int PLUtil::getSpeedUpCost(int fullCost, std::int64_t remaining, std::int64_t total) {
    // With total capped at the 32-bit maximum and remaining at total, the product below fits into
    // 64 bits and the price cannot exceed fullCost.
    total = std::clamp<std::int64_t>(total, 1, std::numeric_limits<std::int32_t>::max());
    remaining = std::clamp<std::int64_t>(remaining, 0, total);
    // Adding total - 1 rounds up, so any time left costs at least 1 if the full cost is above 0:
    // cost 100 with 1 of 3600 s left is 3699 / 3600 = 1. Nothing left costs 0.
    return static_cast<int>((static_cast<std::int64_t>(std::max(0, fullCost)) * remaining + total - 1) / total);
}

bool PLUtil::isSameDay(std::int64_t time) {
    const std::tm then = getLocalDate(time), today = getLocalDate(now());
    if (then.tm_mon < today.tm_mon || then.tm_year < today.tm_year) return false;
    return then.tm_mday >= today.tm_mday;
}

std::int64_t PLUtil::getTimestampFromTimeString(const std::string& text) {
    if (text.empty()) return 0;
    std::tm date = getLocalDate(now());
    date.tm_hour = date.tm_min = date.tm_sec = 0;
    // Fields that sscanf does not reach keep these defaults, today at midnight. So "2024-03-05"
    // means the start of that day, and a text without a leading number means the start of today.
    std::array<int, 6> fields{date.tm_year + 1900, date.tm_mon + 1, date.tm_mday, 0, 0, 0};
    std::sscanf(text.c_str(), "%d-%d-%d %d:%d:%d", &fields[0], &fields[1], &fields[2], &fields[3], &fields[4], &fields[5]);
    date.tm_year = fields[0] - 1900;
    date.tm_mon = fields[1] - 1;
    date.tm_mday = fields[2];
    date.tm_hour = fields[3];
    date.tm_min = fields[4];
    date.tm_sec = fields[5];
    // -1 lets mktime find out itself whether summer time applies on that date; the flag copied
    // from today could shift the result by an hour.
    date.tm_isdst = -1;
    return std::mktime(&date);
}

// Durations

std::string PLUtil::getDigitalFormattedTime(std::int64_t seconds) {
    if (isUnknown(seconds)) return NOBODY_KNOWS;
    // 90000 s give "25:00:00", 3601 s "1:00:01", and exactly 3600 s "60:00", because Parts keeps
    // them as minutes.
    const Parts parts(seconds, false);               // days count as hours
    if (parts.hours) return std::to_string(parts.hours) + ":" + two(parts.minutes) + ":" + two(parts.seconds);
    if (parts.minutes) return two(parts.minutes) + ":" + two(parts.seconds);
    return std::to_string(parts.seconds) + word("SECOND_TEXT");
}

std::string PLUtil::getSingleLetterColonFormattedTime(std::int64_t seconds) { return singleLetters(seconds, ":"); }
std::string PLUtil::getSingleLetterFormattedTime(std::int64_t seconds) { return singleLetters(seconds, " "); }

std::string PLUtil::getFormattedEventTimeForMainUI(std::int64_t seconds) {
    if (isUnknown(seconds)) return NOBODY_KNOWS;
    const Parts parts(seconds);
    std::string text;
    if (parts.days) text += std::to_string(parts.days) + (isFrench() ? "j " : "d ");
    if (parts.hours) text += std::to_string(parts.hours) + "h ";
    // Minutes are written even when they are 0, and seconds only without days: 5 s give "00m 5s",
    // 65 s "01m 05s", and 90000 s "1d 1h 00m " with a space at the end.
    text += two(parts.minutes) + "m ";
    if (!parts.days) text += (parts.minutes || parts.hours ? two(parts.seconds) : std::to_string(parts.seconds)) + "s";
    return text;
}

std::string PLUtil::getFormattedEventTime(std::int64_t seconds) {
    if (isUnknown(seconds)) return NOBODY_KNOWS;
    const Parts parts(seconds);
    std::string text;
    if (parts.days) text += std::to_string(parts.days) + " " + word(parts.days == 1 ? "DAY_TEXT" : "DAYS_TEXT") + " ";
    if (parts.hours) text += std::to_string(parts.hours) + ":";
    // Below one minute there is nothing to put before a colon, so the seconds get their word
    // instead. 90 s give "01:30" and 3661 s "1:01:01".
    if (!parts.minutes && !parts.hours) return text + std::to_string(parts.seconds) + word("SECOND_TEXT");
    return text + two(parts.minutes) + ":" + two(parts.seconds);
}

std::string PLUtil::getFormattedTime(std::int64_t seconds) {
    if (isUnknown(seconds)) return NOBODY_KNOWS;
    const Parts parts(seconds);
    std::string text;
    const auto add = [&text](std::int64_t count, const char* unit) {
        if (count > 0) text += std::to_string(count) + " " + word(unit) + " ";
    };
    if (parts.days) {                                // beside them only hours are named, rounded up
        // Rounding the whole duration before splitting it lets the hours carry into the days:
        // 172799 s are 48 started hours, so 2 days and no hours, never 1 day and 24 hours.
        const std::int64_t hours = seconds / HOUR + (seconds % HOUR > 0 ? 1 : 0);
        add(hours / 24, "DAY_TEXT");
        add(hours % 24, "HOUR_TEXT");
        return text;
    }
    add(parts.hours, "HOUR_TEXT");
    add(parts.minutes, "MINUTE_TEXT");
    if (parts.seconds && !parts.hours) text += std::to_string(parts.seconds) + " " + word("SECOND_TEXT");
    return text;
}

// Takes the text of getFormattedTime without its last space, so that punctuation can follow
// directly.
std::string PLUtil::getTimeInSentence(std::int64_t seconds) {
    std::string text = getFormattedTime(seconds);
    if (text.ends_with(' ')) text.pop_back();
    // A number and its unit stand in one line.
    for (std::size_t at = 1; at < text.size(); ++at)
        if (text[at] == ' ' && std::isdigit(static_cast<unsigned char>(text[at - 1]))) text.replace(at, 1, "\u00A0");
    return text;
}

// Writes all three units whatever their size and does not use Parts, so 3600 s are "01h:00m:00s"
// here. Days run on as hours: 90000 s give "25h:00m:00s".
std::string PLUtil::strictformatTime(std::int64_t seconds) {
    seconds = std::max<std::int64_t>(0, seconds);
    return two(seconds / HOUR) + "h:" + two(seconds % HOUR / MINUTE) + "m:" + two(seconds % MINUTE) + "s";
}

// Dates

std::string PLUtil::getMonthName(int month) {
    constexpr const char* NAMES[] = {"Jan", "Feb", "March", "April", "May", "June", "July", "Aug", "Sep", "Oct", "Nov", "Dec"};
    return month >= 1 && month <= 12 ? NAMES[month - 1] : "N/A";
}

static std::string monthOf(const std::tm& date) {
    // These are keys handed to word(), not texts for the screen; another spelling here would look
    // up another entry. tm_mon counts from 0 and indexes them directly, while getMonthName expects
    // 1 to 12.
    constexpr const char* MONTHS[] = {"JANUARY", "FEBUARY", "MARCH", "APRIL", "MAY", "JUNE", "JULY", "AUGUST", "SEPTEMBER",
                                      "OCTOBER", "NOVEMBER", "DECEMBER"};
    return word(MONTHS[date.tm_mon]);
}

// "1er mars 2024", "5 mars 2024"
static std::string frenchDay(const std::tm& date) {
    return std::to_string(date.tm_mday) + (date.tm_mday == 1 ? "er " : " ") + monthOf(date) + " " + std::to_string(date.tm_year + 1900);
}

// What stands before the hour.
static std::string dayOf(const std::tm& date) {
    // Both forms end in a space, as the callers append the hour directly.
    if (PLUtil::isFrench()) return frenchDay(date) + " à ";
    return PLUtil::getMonthName(date.tm_mon + 1) + " " + std::to_string(date.tm_mday) + ", " + std::to_string(date.tm_year + 1900) + " ";
}

std::string PLUtil::getTimeFromUTC(std::int64_t time) {
    const std::tm date = getLocalDate(time);
    // Local time with an unpadded hour, such as "March 5, 2024 9:05"; getUTCFormatedTime pads it
    // to "09:05".
    return dayOf(date) + std::to_string(date.tm_hour) + ":" + two(date.tm_min);
}

std::string PLUtil::getUTCFormatedTime(std::int64_t time) {
    const auto seconds = static_cast<std::time_t>(time);
    std::tm date{};
    gmtime_r(&seconds, &date);
    return dayOf(date) + two(date.tm_hour) + ":" + two(date.tm_min);
}

std::string PLUtil::getTimeFromUTCForEvent(std::int64_t time) {
    const std::tm date = getLocalDate(time);
    const int day = date.tm_mday, last = day % 10;
    // 11 to 13 must be tested before the last digit, otherwise 11 would become "11st". 21 falls
    // through to its last digit and gives "21st".
    const char* suffix = day >= 11 && day <= 13 ? "th" : last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th";
    return getMonthName(date.tm_mon + 1) + " " + std::to_string(day) + suffix;
}

std::string PLUtil::getFormatedDate(std::int64_t time) {
    constexpr const char* DAYS[] = {"SUNDAY", "MONDAY", "TUESDAY", "WEDNESDAY", "THURSDAY", "FRIDAY", "SATURDAY"};
    const std::tm date = getLocalDate(time);
    const std::string month = monthOf(date), day = word(DAYS[date.tm_wday]);
    const std::string year = std::to_string(date.tm_year + 1900), number = std::to_string(date.tm_mday);
    if (VGGameLoader::sharedInstance()->getCurrentLanguageCode() == "_jp")
        return year + "年" + month + number + word("DAY_TEXT") + " " + day + "\n";
    if (isFrench()) return day + " " + frenchDay(date) + "\n";
    // The day is padded on the left to three characters, which also separates it from the month: "
    // 5" or " 15". Each of the three forms ends in a line break.
    return day + " " + month + std::string(number.size() < 3 ? 3 - number.size() : 0, ' ') + number + ", " + year + "\n";
}
