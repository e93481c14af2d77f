// The shared helpers: times as players read them, texts, chance, prices and lists.
#include "Zone.h"
#include "farm/FarmWorld.h"

#include "PLCustomProbabilyManager.h"
#include "PLIncrementalCostManager.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "PLVGProduct.h"
#include "WTString.h"
#include "engine/Atlas.h"
#include "engine/Picture.h"
#include "engine/Utf8.h"

#include <cctype>
#include <cstdlib>
#include <ctime>
#include <limits>
#include <set>

namespace {

class HelpersTest : public SavedWorld {
protected:
    static Ref<WTMap> map(const std::string& json) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json)); }
    static Ref<WTArray> texts(const std::vector<std::string>& values) {
        Ref<WTArray> list = makeRef<WTArray>();
        for (const std::string& value : values) list->addValue(makeRef<WTString>(value));
        return list;
    }
    // A space follows each value, the last one too, which is why the expected texts end in one.
    static std::string joined(const WTArray* list) {
        std::string text;
        for (const auto& value : *list) text += value->toStr() + " ";
        return text;
    }
};

constexpr std::int64_t DAY = 86400, LONGEST = std::numeric_limits<std::int64_t>::max();

TEST_F(HelpersTest, DurationsAsPlayersReadThem) {
    WTLocaleManager* words = WTLocaleManager::sharedInstance();
    // The unit words come from the loaded language, so the expected texts follow it and only the
    // arrangement is fixed here.
    const std::string s = words->getValueForKey("SECOND_TEXT"), m = words->getValueForKey("MINUTE_TEXT"),
                      h = words->getValueForKey("HOUR_TEXT"), d = words->getValueForKey("DAY_TEXT"),
                      ds = words->getValueForKey("DAYS_TEXT");
    // If the key itself came back, no texts were loaded and the comparisons below would say
    // little.
    ASSERT_NE(s, "SECOND_TEXT");
    // One duration with the text expected from each of the seven formats, in the order in which
    // they are called below.
    struct Case { std::int64_t seconds; std::string digital, colons, letters, hud, event, words, strict; };
    // A larger unit mostly takes over only once it is exceeded: 60 is still 60 seconds, 3600 still
    // 60 minutes and a day still 24 hours. The last format carries at once, 60 being 00h:01m:00s.
    // Beside days, the one with words rounds hours up: a day and one second reads as a day and one
    // hour.
    const Case cases[] = {
        {0, "0" + s, "", "", "00m 0s", "0" + s, "", "00h:00m:00s"},
        {-5, "0" + s, "", "", "00m 0s", "0" + s, "", "00h:00m:00s"},
        {5, "5" + s, "5S ", "5S ", "00m 5s", "5" + s, "5 " + s, "00h:00m:05s"},
        {60, "60" + s, "60S ", "60S ", "00m 60s", "60" + s, "60 " + s, "00h:01m:00s"},
        {125, "02:05", "2M:5S ", "2M 5S ", "02m 05s", "02:05", "2 " + m + " 5 " + s, "00h:02m:05s"},
        {3600, "60:00", "60M ", "60M ", "60m 00s", "60:00", "60 " + m + " ", "01h:00m:00s"},
        {3601, "1:00:01", "1H ", "1H ", "1h 00m 01s", "1:00:01", "1 " + h + " ", "01h:00m:01s"},
        {3660, "1:01:00", "1H:1M ", "1H 1M ", "1h 01m 00s", "1:01:00", "1 " + h + " 1 " + m + " ", "01h:01m:00s"},
        {3725, "1:02:05", "1H:2M ", "1H 2M ", "1h 02m 05s", "1:02:05", "1 " + h + " 2 " + m + " ", "01h:02m:05s"},
        {DAY, "24:00:00", "24H ", "24H ", "24h 00m 00s", "24:00:00", "24 " + h + " ", "24h:00m:00s"},
        {DAY + 1, "24:00:01", "1D ", "1D ", "1d 00m ", "1 " + d + " 1" + s, "1 " + d + " 1 " + h + " ", "24h:00m:01s"},
        {DAY + 3601, "25:00:01", "1D:1H ", "1D 1H ", "1d 1h 00m ", "1 " + d + " 1:00:01", "1 " + d + " 2 " + h + " ", "25h:00m:01s"},
        {2 * DAY - 1800, "47:30:00", "1D:23H ", "1D 23H ", "1d 23h 30m ", "1 " + d + " 23:30:00", "2 " + d + " ", "47h:30m:00s"},
        {2 * DAY + 7200, "50:00:00", "2D:2H ", "2D 2H ", "2d 2h 00m ", "2 " + ds + " 2:00:00", "2 " + d + " 2 " + h + " ", "50h:00m:00s"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.seconds);
        EXPECT_EQ(PLUtil::getDigitalFormattedTime(c.seconds), c.digital);
        EXPECT_EQ(PLUtil::getSingleLetterColonFormattedTime(c.seconds), c.colons);
        EXPECT_EQ(PLUtil::getSingleLetterFormattedTime(c.seconds), c.letters);
        EXPECT_EQ(PLUtil::getFormattedEventTimeForMainUI(c.seconds), c.hud);
        EXPECT_EQ(PLUtil::getFormattedEventTime(c.seconds), c.event);
        EXPECT_EQ(PLUtil::getFormattedTime(c.seconds), c.words);
        EXPECT_EQ(PLUtil::strictformatTime(c.seconds), c.strict);
    }
}

// "1 d 2:03:04", "4M:5S "
std::int64_t secondsIn(const std::string& text) {
    // Turns a shown text back into seconds. Numbers before d, h or m count as units, the others as
    // a clock in base 60. "1 d 2:03:04" gives 86400 plus ((2 * 60 + 3) * 60 + 4) = 7384, together
    // 93784. "4M:5S " gives 240 + 5.
    std::int64_t units = 0, clock = 0;
    for (const char* at = text.c_str(); *at;) {
        // The cast is needed because isdigit is undefined for negative values, which a char of a
        // longer UTF-8 letter can have.
        if (!std::isdigit(static_cast<unsigned char>(*at))) { ++at; continue; }
        char* end = nullptr;
        const std::int64_t number = std::strtoll(at, &end, 10);
        at = end;
        // Looks past one blank, if there is one, to the first letter of the unit. At the end of
        // the text this reads the terminating zero, which is no unit.
        const int unit = std::tolower(static_cast<unsigned char>(end[*end == ' ']));
        // Seconds have no length here: their number falls to the clock part, where it is added as
        // it is.
        if (const std::int64_t length = unit == 'd' ? DAY : unit == 'h' ? 3600 : unit == 'm' ? 60 : 0) units += number * length;
        else clock = clock * 60 + number;
    }
    return units + clock;
}

TEST_F(HelpersTest, NoClockStandsStillOrRunsBackwards) {
    // Both numbers are limits that the error must stay below: 1 demands the exact second, 60
    // allows for seconds left out and 3600 for minutes left out.
    struct Format { std::string (*show)(std::int64_t); std::int64_t besideHours, besideDays; };      // the smallest unit it names there
    for (const Format& clock : {Format{PLUtil::getDigitalFormattedTime, 1, 1}, Format{PLUtil::getFormattedEventTime, 1, 1},
             Format{PLUtil::strictformatTime, 1, 1}, Format{PLUtil::getFormattedEventTimeForMainUI, 1, 60},
             Format{PLUtil::getSingleLetterColonFormattedTime, 60, 3600}, Format{PLUtil::getSingleLetterFormattedTime, 60, 3600},
             Format{PLUtil::getFormattedTime, 60, 3600}}) {
        std::int64_t before = 0;
        // Every second up to a little over two days and an hour, so that each change of unit is
        // crossed, and the second day too.
        for (std::int64_t left = 0; left < 2 * DAY + 3700; ++left) {
            const std::string text = clock.show(left);
            const std::int64_t shown = secondsIn(text);
            // The limits change just after the full hour and the full day, where the formats
            // change their units. Up to one hour every format must be exact.
            ASSERT_LT(std::abs(shown - left), left > DAY ? clock.besideDays : left > 3600 ? clock.besideHours : 1) << left << ": " << text;
            // With more time left the text may never show less, otherwise a countdown would jump
            // up while it runs.
            ASSERT_GE(shown, before) << left << ": " << text;
            before = shown;
        }
    }
}

// What was sown before an empty battery took the clock back to 2015 is ripe when somebody sets it right.
TEST_F(HelpersTest, WithoutAKnownTimeNoWaitOfYearsIsShown) {
    // This is the start of 2015. So early a clock is taken as not set, and a wait of 4000 days as
    // a sign of that. Two days are still shown.
    Clock::pin(1'420'070'400);
    for (const auto& show : {PLUtil::getDigitalFormattedTime, PLUtil::getFormattedTime, PLUtil::getFormattedEventTime,
             PLUtil::getFormattedEventTimeForMainUI, PLUtil::getSingleLetterColonFormattedTime}) {
        EXPECT_EQ(show(4000 * DAY), "-- -- --");
        EXPECT_NE(show(2 * DAY), "-- -- --") << "how long something takes is known";
    }
}

TEST_F(HelpersTest, LargeScreensShowGoodsAndSignsFinerAndNoLarger) {
    for (const std::string& file : {PLUtil::getThumnailImagePath("3_1_1"), PLUtil::getThumnailImagePath("1_8_1"),
             std::string("hud_shop.png"), std::string("hud_badge.png"), std::string("coin_icon_small.png")}) {
        // A switch for all loading, so it is set right before each of the two loads. The last one
        // leaves it off.
        Image::preferFine(true);
        auto fine = Image::load(file);
        Image::preferFine(false);
        auto usual = Image::load(file);
        ASSERT_TRUE(fine && usual) << file;
        EXPECT_GT(fine->width, usual->width) << file;
        EXPECT_LE(std::max(fine->width, fine->height), Atlas::LARGEST) << file;
        // The finer image has more pixels but must take the same space on the screen. This check
        // comes last because it moves the pixels out of both images.
        EXPECT_EQ(Picture(std::move(*fine)).size, Picture(std::move(*usual)).size) << file;
    }
}

TEST_F(HelpersTest, FrenchHasItsOwnDatesUnitsAndPrices) {
    // The English forms are checked before the language changes, to show what the French ones
    // depart from.
    EXPECT_EQ(PLUtil::getDollarText(9.99f) + " " + PLUtil::getPriceNumber(9.99f), "$9.99 9.99");
    Zone::moveTo(Zone::UTC);
    VGGameLoader::sharedInstance()->changeLanguage(kLanguageFrench);
    // Dates and units need the French texts loaded as well as the language set.
    WTLocaleManager::sharedInstance()->configure(Files::fullPath("server_resources/2/4/9/2/wt_local_fr"));
    constexpr std::int64_t MARCH = 1'709'622'300;     // 5 March 2024, 07:05, a Tuesday
    EXPECT_EQ(PLUtil::getFormatedDate(MARCH), "mardi 5 mars 2024\n");
    // Four days before the 5th is the 1st, the one day that French writes as an ordinal.
    EXPECT_EQ(PLUtil::getFormatedDate(MARCH - 4 * DAY), "vendredi 1er mars 2024\n");
    EXPECT_EQ(PLUtil::getTimeFromUTC(MARCH), "5 mars 2024 à 7:05");
    EXPECT_EQ(PLUtil::getUTCFormatedTime(MARCH), "5 mars 2024 à 07:05");
    EXPECT_EQ(PLUtil::getSingleLetterColonFormattedTime(2 * DAY + 7200), "2J:2H ");
    EXPECT_EQ(PLUtil::getFormattedEventTimeForMainUI(2 * DAY + 7200), "2j 2h 00m ");
    EXPECT_EQ(PLUtil::getFormattedTime(2 * DAY + 7200), "2 j 2 h ");
    // The space before the dollar sign is a no-break one, so a price is not torn apart at the end
    // of a line.
    EXPECT_EQ(PLUtil::getDollarText(9.99f) + " " + PLUtil::getPriceNumber(9.99f), "9,99\u00a0$ 9,99");
    // The loader is shared, so the language must not stay French for those who come after.
    VGGameLoader::sharedInstance()->changeLanguage(kLanguageEnglish);
}

TEST_F(HelpersTest, TimersHoldWithAnySavedNumber) {
    // Read once, so that the starts of all cases are measured from the same moment.
    const std::int64_t now = Clock::now();
    struct Case { std::int64_t start, duration; float percent; std::int64_t rest; };
    // The rest is start plus duration minus now: begun 50 ago with 100 to go leaves 50. The
    // percentage is cut, 1 of 3 being 33, and negative before the start. In the last two the sum
    // would overflow and is held at the ends of 64 bits.
    const Case cases[] = {{now - 50, 100, 50, 50}, {now - 200, 100, 100, -100}, {now, 0, 0, 0}, {now - 1, 0, 100, -1},
        {now + 50, 100, -50, 150}, {now - 300 * DAY, 400 * DAY, 75, 100 * DAY}, {now - 1, 3, 33, 2}, {LONGEST, 5, 0, LONGEST},
        {-LONGEST, -LONGEST, 100, -LONGEST - 1}};
    for (const Case& c : cases) {
        // The percentage in the case that starts at the largest number is only a filler, so it is
        // not compared.
        if (c.start != LONGEST) { EXPECT_EQ(PLUtil::getPercentComplete(c.start, c.duration), c.percent) << c.start; }
        EXPECT_EQ(PLUtil::getRemainingTime(c.start, c.duration), c.rest) << c.start;
    }
    struct Price { int full; std::int64_t rest, total; int cost; };
    // The price falls with the rest and is rounded up: 10 * 51 / 100 = 5.1 costs 6, and a single
    // second still costs 1. It never exceeds the full price, and without a total it is the full
    // price. Multiplying two billion by the largest number would overflow, yet the result must be
    // exact.
    for (const Price& p : {Price{10, 100, 100, 10}, {10, 50, 100, 5}, {10, 51, 100, 6}, {10, 1, 100, 1}, {10, 0, 100, 0}, {10, -5, 100, 0},
             {10, 500, 100, 10}, {10, 5, 0, 10}, {-3, 5, 10, 0}, {2'000'000'000, LONGEST, LONGEST, 2'000'000'000}, {3, 28800, 28800, 3}})
        EXPECT_EQ(PLUtil::getSpeedUpCost(p.full, p.rest, p.total), p.cost) << p.full << " " << p.rest;
}

TEST_F(HelpersTest, Dates) {
    // The texts show local time, so they hold only in a fixed zone.
    Zone::moveTo(Zone::UTC);
    constexpr std::int64_t MARCH = 1'709'622'300;     // 5 March 2024, 07:05, a Tuesday
    // Whether a moment is on the same day is judged against this clock, which therefore stands
    // still for the test.
    Clock::setWallClock(MARCH);
    EXPECT_EQ(PLUtil::getTimeFromUTC(MARCH), "March 5, 2024 7:05");
    EXPECT_EQ(PLUtil::getUTCFormatedTime(MARCH), "March 5, 2024 07:05");
    struct Case { int day; const char* text; };
    // MARCH is the 5th, so day 1 lies four days before it. 11, 12 and 13 take "th", though 21, 22
    // and 23 follow their last digit.
    for (const Case& c : {Case{1, "March 1st"}, {2, "March 2nd"}, {3, "March 3rd"}, {4, "March 4th"}, {11, "March 11th"},
             {12, "March 12th"}, {13, "March 13th"}, {21, "March 21st"}, {22, "March 22nd"}, {23, "March 23rd"}, {31, "March 31st"}})
        EXPECT_EQ(PLUtil::getTimeFromUTCForEvent(MARCH + (c.day - 5) * DAY), c.text);
    // Months count from 1. Both neighbours of the range give "N/A".
    EXPECT_EQ(PLUtil::getMonthName(0) + PLUtil::getMonthName(1) + PLUtil::getMonthName(12) + PLUtil::getMonthName(13), "N/AJanDecN/A");
    const auto word = [](const char* key) { return WTLocaleManager::sharedInstance()->getValueForKey(key); };
    // The day is padded to two places, hence the two spaces before the 5.
    EXPECT_EQ(PLUtil::getFormatedDate(MARCH), word("TUESDAY") + " " + word("MARCH") + "  5, 2024\n");

    EXPECT_TRUE(PLUtil::isSameDay(MARCH - 3600));
    EXPECT_TRUE(PLUtil::isSameDay(MARCH));
    EXPECT_FALSE(PLUtil::isSameDay(MARCH - DAY));
    EXPECT_FALSE(PLUtil::isSameDay(MARCH - 30 * DAY));
    // 366 days back is 5 March of the year before, because February 2024 had 29 days. The same day
    // and month are not enough.
    EXPECT_FALSE(PLUtil::isSameDay(MARCH - 366 * DAY));

    // Twelve hours behind UTC it is 19:05 on the 4th, and eight hours earlier is 11:05 on that
    // same day. Counted in UTC, the two moments would fall on different days.
    Zone::moveTo("XXX12");                            // where it is still the evening of the day before
    EXPECT_TRUE(PLUtil::isSameDay(MARCH - 8 * 3600));
    Zone::moveTo(Zone::UTC);

    // 07:05 less seven hours and 300 seconds.
    constexpr std::int64_t MIDNIGHT = MARCH - 7 * 3600 - 300;
    EXPECT_EQ(PLUtil::getTimestampFromTimeString("2024-03-05 07:05:00"), MARCH);
    EXPECT_EQ(PLUtil::getTimestampFromTimeString("2024-03-05"), MIDNIGHT);
    // A year alone is no full date. It gives the midnight of the day on which the clock was set.
    EXPECT_EQ(PLUtil::getTimestampFromTimeString("2024"), MIDNIGHT);
    EXPECT_EQ(PLUtil::getTimestampFromTimeString(""), 0);
}

TEST_F(HelpersTest, Texts) {
    struct Code { std::string plain, coded; };
    // Lengths from 0 to 4 show every kind of padding: one byte over needs "==", two need "=",
    // three none. The last text needs its length given, since it begins with a zero byte that
    // would otherwise end it.
    for (const Code& c :
        {Code{"", ""}, {"a", "YQ=="}, {"ab", "YWI="}, {"abc", "YWJj"}, {"abcd", "YWJjZA=="}, {std::string("\0\xff\x10", 3), "AP8Q"}}) {
        EXPECT_EQ(PLUtil::base64_encode(reinterpret_cast<const unsigned char*>(c.plain.data()), c.plain.size()), c.coded);
        EXPECT_EQ(PLUtil::base64_decode(c.coded), c.plain);
    }
    // Decoding ends at the first character outside the alphabet, so the second group is not read.
    EXPECT_EQ(PLUtil::base64_decode("YWJj\nYWJj"), "abc");
    EXPECT_EQ(PLUtil::handleSQLInjection("it's"), "it''s");
    // Matches are taken from the left and do not overlap: the first two letters become b and the
    // third stays.
    EXPECT_EQ(PLUtil::replaceCharacters("aaa", "aa", "b"), "ba");
    // What was put in is not searched again. Otherwise a replacement that contains the sought text
    // would never come to an end.
    EXPECT_EQ(PLUtil::replaceCharacters("a", "a", "aa"), "aa");
    EXPECT_EQ(PLUtil::replaceCharacters("a", "", "b"), "a");
    // The cut is at the last separator. A text without one stays whole.
    EXPECT_EQ(PLUtil::getChoppedStringByString("a.b.c", "."), "a.b");
    EXPECT_EQ(PLUtil::getChoppedStringByString("abc", "."), "abc");
    // Only ASCII letters change. The two bytes of the capital Ä must stay as they are.
    EXPECT_EQ(PLUtil::makeLower("AbZ\xC3\x84"), "abz\xC3\x84");
    // Letters of two bytes have to be raised as a whole. The division sign lies among the small
    // letters of Latin-1 and must not turn into the multiplication sign at the place of its
    // capital. A lone first byte is passed through.
    for (const auto& [written, shown] : {std::pair{"coins", "Coins"}, {"épi", "Épi"}, {"œuf", "Œuf"}, {"ça", "Ça"}, {"Éclair", "Éclair"},
             {"3 eggs", "3 eggs"}, {"+5 coins", "+5 coins"}, {"÷", "÷"}, {"日本", "日本"}, {"\xC3", "\xC3"}, {"", ""}})
        EXPECT_EQ(Utf8::capitalized(written), shown);
    EXPECT_EQ(PLUtil::getPLUIObjectType(24) + PLUtil::getPLUIObjectType(27) + PLUtil::getPLUIObjectType(45), "DECORATIONANIMAL");
    EXPECT_EQ(PLUtil::getEventIdForTutorial(16) + PLUtil::getEventIdForTutorial(45), "NONEV145_INFORBARSHOWN");
    EXPECT_TRUE(PLUtil::isBotUser("55") && !PLUtil::isBotUser("56") && !PLUtil::isBotUser(""));
}

TEST_F(HelpersTest, ChanceIsFair) {
    constexpr int DRAWS = 20'000;
    // The part of the draws that hit. With 20'000 draws the usual deviation is below 0.004, so a
    // margin of 0.02 makes a chance failure most unlikely.
    const auto share = [](const std::function<bool()>& hit) {
        int hits = 0;
        for (int i = 0; i < DRAWS; ++i) hits += hit();
        return static_cast<double>(hits) / DRAWS;
    };
    EXPECT_EQ(PLUtil::getRandomNumberInRange(5, 5, 123), 5);
    // When the bounds are the wrong way round the first one is the answer, here and for floats
    // below.
    EXPECT_EQ(PLUtil::getRandomNumberInRange(7, 3, 123), 7);
    EXPECT_EQ(PLUtil::getRandomNumberInRange(2.0f, 1.0f), 2.0f);
    EXPECT_NEAR(share([] { return PLUtil::getRandomNumberInRange(0, 1, 123) == 1; }), 0.5, 0.02);
    EXPECT_NEAR(share([] { return PLUtil::getRandomNumberInRange(-1, 2, 0) == -1; }), 0.25, 0.02);
    std::set<int> seen;
    for (int i = 0; i < DRAWS; ++i) seen.insert(PLUtil::getRandomNumberInRange(-2, 2, 99));
    // Both ends belong to the range: each of the five numbers turns up and no other.
    EXPECT_EQ(seen, (std::set<int>{-2, -1, 0, 1, 2}));
    (void)PLUtil::getRandomNumberInRange(std::numeric_limits<int>::min(), std::numeric_limits<int>::max(), 1);

    // The weights need not add up to 1. In both maps b has three quarters, 0.3 of 0.4 and 30 of
    // 40, and should be drawn equally often.
    const Ref<WTMap> small = map(R"({"a":0.1,"b":0.3,"never":0})"), large = map(R"({"a":10,"b":30})");
    for (const Ref<WTMap>& weights : {small, large})
        EXPECT_NEAR(share([&] { return PLUtil::getByProbability(weights) == "b"; }), 0.75, 0.02);
    EXPECT_EQ(share([&] { return PLUtil::getByProbability(small) == "never"; }), 0);
    EXPECT_NEAR(share([&] { return PLUtil::getByProbability(large, 40, true) == "b"; }), 0.5, 0.02);
    EXPECT_EQ(PLUtil::getByProbability(map(R"({"only":5})")), "only");
    // Without a positive weight nothing can be drawn, and "0" comes back. An empty map and none at
    // all give an empty text.
    EXPECT_EQ(PLUtil::getByProbability(map(R"({"a":0,"b":0})")), "0");
    EXPECT_EQ(PLUtil::getByProbability(map("{}")) + PLUtil::getByProbability(nullptr), "");

    PLUtil::shuffleArray(nullptr);
    // Three cards have six orders, so any one of them should come up in a sixth of the draws. The
    // list is made anew each time because shuffling changes it in place.
    EXPECT_NEAR(share([] {
        const Ref<WTArray> cards = texts({"1", "2", "3"});
        PLUtil::shuffleArray(cards);
        return joined(cards) == "3 1 2 ";
    }), 1.0 / 6, 0.02);
}

TEST_F(HelpersTest, WhatAPlayerGotOftenComesLessOften) {
    PLCustomProbabilyManager picks;
    const Ref<WTMap> weights = map(R"({"a":0.5,"b":0.5})");
    const auto adjusted = [&](kProbablityFeature feature, float factor, bool expand) {
        return WTJsonUtil::getStringFromMap(
            Ref<WTMap>::adopt(picks.getUpdatedProbMapAccordingToUsedCountR(weights, feature, factor, expand)));
    };
    // Nothing has been counted yet, so there is nothing to adjust and the answer is empty.
    EXPECT_EQ(adjusted(kProbabilityMoleMine, 0.5f, false), "");
    picks.updateItemsProbablityUsedCount(kProbabilityMoleMine, "a", 3);
    picks.updateItemsProbablityUsedCount(kProbabilityMoleMine, "b", 1);
    // A count under another feature must not reach this one: its total below is still 3 + 1 = 4.
    picks.updateItemsProbablityUsedCount(static_cast<kProbablityFeature>(0), "b", 1);
    // Each weight shrinks by its own part of what was counted: a had 3 of 4 and gets 0.5 * 1/4 =
    // 0.125, b had 1 of 4 and gets 0.5 * 3/4 = 0.375.
    EXPECT_EQ(adjusted(kProbabilityMoleMine, 0.5f, false), R"({"a":0.125000,"b":0.375000})");
    EXPECT_EQ(adjusted(kProbabilityMoleMine, 0.5f, true), R"({"a_0":1,"b_0":1})");
    EXPECT_EQ(adjusted(kProbabilityMoleMine, 5, false), "");
    EXPECT_EQ(adjusted(kProbabilityMysteryBox, 0.5f, false), "");
    EXPECT_EQ(adjusted(static_cast<kProbablityFeature>(4), 0.5f, false), "");
    // Each key gets one entry more than the whole part of its weight: 2 gives three entries and
    // 0.3 gives one. A weight that is no number gives none.
    EXPECT_EQ(WTJsonUtil::getStringFromMap(Ref<WTMap>::adopt(picks.getEqualProbMapR(map(R"({"a":2,"b":0.3,"c":"x"})")))),
        R"({"a_0":1,"a_1":1,"a_2":1,"b_0":1})");
    const PLUserState* counts = state()->getUserStats();
    EXPECT_EQ(counts->getItemsProbablityTotalUsedCount("mole_mine_items_map"), 4);
    // "b" lacks two: the weights were others when this was counted. Tickets come by the handful.
    for (const kProbablityFeature feature : {kProbabilityMoleMine, kProbabilityTrainTickets})
        picks.updateItemsProbablityUsedCount(feature, "a", 2);
    picks.updateItemsProbablityUsedCount(kProbabilityTrainTickets, "a", 3);
    // a now has 5 against 1. The counts no longer fit the weights, so no map is given, and the
    // next line shows that they were reset to begin again.
    EXPECT_EQ(adjusted(kProbabilityMoleMine, 1, false), "");
    EXPECT_EQ(counts->getItemsProbablityTotalUsedCount("mole_mine_items_map"), 0);
    // For tickets the same kind of gap is no reason to begin again. All five were a, so its weight
    // falls to nothing and it drops out, while b keeps its full 0.5.
    EXPECT_EQ(adjusted(kProbabilityTrainTickets, 1, false), R"({"b":0.500000})");
}

TEST_F(HelpersTest, PricesThatRise) {
    PLIncrementalCostManager* costs = PLIncrementalCostManager::sharedIncrementalCostManager(true);
    EXPECT_GT(PLUtil::getIncrementalCostForItem("1_1_1", 1, kPremiumCoins) + PLUtil::getIncrementalCostForItem("1_4_1", 1, kPremiumCoins),
        0); // the shipped table
    // The shared manager must be gone before the tables are exchanged, so that the one made
    // afterwards starts from the empty ones. The old pointer is invalid from here on.
    PLIncrementalCostManager::releaseShared();
    Ref<WTMap> nodes = makeRef<WTMap>();              // no catalogue: no table
    Ref<WTMapI> stores = makeRef<WTMapI>();
    VGObject::exchangeTables(nodes, stores);
    costs = PLIncrementalCostManager::sharedIncrementalCostManager(true);
    EXPECT_EQ(PLUtil::getIncrementalCostForItem("x", 1, 2), 0);
    costs->populateIncrementalCostMapWithJson("no json");
    // The keys are item, premium type and count, so the second x of type 2 costs 20.
    costs->populateIncrementalCostMapWithJson(R"({"x":{"2":{"1":10,"2":20},"1":{"1":-4}}})");
    costs->populateIncrementalCostMapWithJson(R"({"x":{"2":{"1":99}}})");      // the first one stays
    struct Case { int type, count, price; };
    // One past the last listed count still takes the last price, 20 for the third. The fourth
    // finds none and gives 0, and so do count 0 and an unknown type. The listed price of -4 is
    // raised to 0.
    for (const Case& c : {Case{2, 0, 0}, {2, 1, 10}, {2, 2, 20}, {2, 3, 20}, {2, 4, 0}, {1, 1, 0}, {3, 1, 0}})
        EXPECT_EQ(PLUtil::getIncrementalCostForItem("x", c.count, c.type), c.price) << c.type << " " << c.count;
    EXPECT_EQ(PLUtil::getIncrementalCostForItem("y", 1, 2), 0);
}

TEST_F(HelpersTest, SalesVersionsAndSpenders) {
    EXPECT_DOUBLE_EQ(PLUtil::getSalePrice(10, 25), 7.5);
    // In doubles this product ends a hair below 108, and merely cutting it would give 107.
    EXPECT_EQ(PLUtil::getWholeAmount(18 * 1.2 * 5), 108);
    EXPECT_EQ(PLUtil::getWholeAmount(PLUtil::getSalePrice(1, 80) * 5), 1);
    // Only such a hair is forgiven: a real fraction is still cut off.
    EXPECT_EQ(PLUtil::getWholeAmount(7.9), 7);
    // A quarter more than 10 is 12.5, and the player gets 13.
    EXPECT_EQ(PLUtil::getInAppBonusAmount(10, 25), 13);
    EXPECT_EQ(PLUtil::getInAppBonusAmount(100, 25), 125);
    EXPECT_FLOAT_EQ(PLUtil::roundUp(2.345f), 2.35f);
    // Goes to the nearest hundredth and not upwards in every case, whatever the name says.
    EXPECT_FLOAT_EQ(PLUtil::roundUp(2.344f), 2.34f);
    struct Case { float version, least, most; bool exists; };
    // Both bounds belong to the range, and -1 as the upper one means that there is none.
    for (const Case& c : {Case{1.5f, 1, -1, true}, {1.5f, 1.6f, -1, false}, {1.5f, 1, 1.5f, true}, {1.51f, 1, 1.5f, false}})
        EXPECT_EQ(PLUtil::doVersionExistsBetween(c.version, c.least, c.most), c.exists) << c.version << " " << c.least;
    EXPECT_EQ(PLUtil::getUserSpendingBehaviour(0), "non_spender");
    EXPECT_EQ(PLUtil::getUserSpendingBehaviour(123'456'789), "non_spender");
    EXPECT_EQ(
        PLUtil::getAnimalKeyForAnimalType(4) + PLUtil::getAnimalKeyForAnimalType(13) + PLUtil::getAnimalKeyForAnimalType(5), "1_4_41_12_3");
}

TEST_F(HelpersTest, Lists) {
    struct Case { std::vector<std::string> before; std::string after; };
    // Sorted by value and not as text, so 9 comes before 010. Where the order changes the values
    // are written anew as plain numbers, "010" becoming "10". A list already in order keeps its
    // texts.
    for (const Case& c : {Case{{"010", "9"}, "9 10 "}, {{"9", "10", "010"}, "9 10 010 "}, {{"3", "007", "1"}, "1 3 7 "}, {{}, ""}}) {
        const Ref<WTArray> list = texts(c.before);
        PLUtil::sortArrayOfStringValues(list);
        EXPECT_EQ(joined(list), c.after);
    }
    const Ref<WTArray> list = texts({"a"});
    // A list merged into itself must double once. Reading to a moving end would never finish.
    PLUtil::mergeWTArrays(list, list);
    PLUtil::mergeWTArrays(list, nullptr);
    EXPECT_EQ(joined(list), "a a ");
    EXPECT_EQ(PLUtil::cloneMap(nullptr), nullptr);

    // The shop's decorations: in the order of display, and those of a level.
    const Ref<WTArray> products = Ref<WTArray>::adopt(
        PLUtil::getUnlockedProductsTillLevelR(100, R"([{"store_key":1,"category_key":1},{"store_key":0,"category_key":1}])"));
    ASSERT_TRUE(products);
    const Ref<WTArray> ordered = Ref<WTArray>::adopt(PLUtil::reorderArrayAccordingToDisplayOrderR(products)),
        byLevel = Ref<WTArray>::adopt(PLUtil::getSortedVgProductsByLevelR(products));
    // With a single product the loops below would compare nothing.
    ASSERT_GT(ordered->count(), 1u);
    // Ordering must not lose a product, not even an inactive one.
    EXPECT_EQ(ordered->count(), products->count());
    // Only the active products at the front are held to the display order. The check ends at the
    // first inactive one.
    for (std::size_t i = 1; i < ordered->count() && ordered->getValueAtIndex<PLVGProduct>(i)->isActive(); ++i)
        EXPECT_LE(
            ordered->getValueAtIndex<PLVGProduct>(i - 1)->getDisplayOrder(), ordered->getValueAtIndex<PLVGProduct>(i)->getDisplayOrder());
    for (std::size_t i = 1; i < byLevel->count(); ++i)
        EXPECT_LE(byLevel->getValueAtIndex<PLVGProduct>(i - 1)->getVisibleFromLevel(),
            byLevel->getValueAtIndex<PLVGProduct>(i)->getVisibleFromLevel());
    // A text that is no JSON gives null and not an empty list, so callers have to check for it.
    EXPECT_EQ(PLUtil::getUnlockedProductsTillLevelR(100, "no json"), nullptr);
}

}
