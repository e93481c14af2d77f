// Numbers as texts and back, checks of texts, and the texts of a language.
#include "TestWorld.h"

#include "AppHooks.h"
#include "WTDouble.h"
#include "WTJsonUtil.h"
#include "WTLocaleManager.h"
#include "WTMap.h"
#include "WTUtil.h"

#include <limits>
#include <locale>

TEST(Util, ReadsNumbers) {
    // Reading skips leading blanks and stops at the first character that does not fit; with no
    // number at all the result is 0. "1e999" is 1 as a whole number, which ends at the "e", but
    // the largest float as a real one, not infinity. Whole numbers that are too large stop at the
    // int limit.
    const struct { const char* text; int whole; float real; } cases[] = {
        {" 42abc", 42, 42}, {"abc", 0, 0}, {"", 0, 0}, {"-7.5", -7, -7.5f},
        {"4.99EUR", 4, 4.99f}, {"+5 gems", 5, 5}, {"+-5", 0, 0}, {"1e999", 1, std::numeric_limits<float>::max()},
        {"99999999999", std::numeric_limits<int>::max(), 99999999999.0f},
    };
    for (const auto& [text, whole, real] : cases) {
        EXPECT_EQ(WTUtil::stringToInt(text), whole) << text;
        EXPECT_EQ(WTUtil::stringToFloat(text), real) << text;
    }
    EXPECT_EQ(WTUtil::stringToLong("5000000000"), 5'000'000'000);
}

TEST(Util, GroupsCurrency) {
    // The minus does not count as a digit, so -999 gets no comma. The smallest 64-bit number has
    // no positive counterpart, so simply negating it before grouping would overflow.
    const std::pair<std::int64_t, const char*> cases[] = {
        {0, "0"}, {999, "999"}, {-999, "-999"}, {1000, "1,000"}, {1234567, "1,234,567"}, {-123456, "-123,456"},
        {std::numeric_limits<std::int64_t>::min(), "-9,223,372,036,854,775,808"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(WTUtil::getCurrencyString(value), text);
}

TEST(Util, NumbersLookTheSameInEveryLanguage) {
    // Swaps the point and the comma and groups digits by three, so a stream using this locale
    // would print 1234.5 as "1.234,5".
    struct Comma : std::numpunct<char> {
        char do_decimal_point() const override { return ','; }
        char do_thousands_sep() const override { return '.'; }
        std::string do_grouping() const override { return "\3"; }
    };
    // The locale owns the facet made with new and deletes it. The former global locale is kept
    // because it holds for the whole process and has to be put back at the end.
    const std::locale before = std::locale::global(std::locale(std::locale::classic(), new Comma));
    EXPECT_EQ(WTUtil::doubleToString(1234.5), "1234.5");
    EXPECT_EQ(WTUtil::stringToFloat("1234.5"), 1234.5f);
    EXPECT_EQ(makeRef<WTDouble>(0.25)->toStr(), "0.25");
    const auto map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"x":1234.5,"y":1.0e999})"));
    EXPECT_EQ(WTMap::getRealValue(map, "x", 0), 1234.5);
    EXPECT_EQ(WTMap::getRealValue(map, "y", 0), std::numeric_limits<double>::max());
    // Removed before writing, so that the expected text holds only the number whose decimal point
    // matters.
    map->deleteValueForKey("y");
    EXPECT_EQ(WTJsonUtil::getStringFromMap(map), R"({"x":1234.500000})");
    std::locale::global(before);
}

TEST(Util, ChecksAddressesAndPasswords) {
    // The dot has to come after the @, which is why "a.b@c" fails, and blanks are refused.
    for (const char* good : {"a@b.c", "farmer.joe@mail.example"}) EXPECT_TRUE(WTUtil::validateEmail(good)) << good;
    for (const char* bad : {"a @b.c", "a.b@c", "a.b", "@.c", "abcd"}) EXPECT_FALSE(WTUtil::validateEmail(bad)) << bad;
    // Four characters are enough. "abc" is too short, "abc_1" fails for its underscore, and
    // "pässe" for a letter outside ASCII.
    for (const char* good : {"abcd", "A1b2C3"}) EXPECT_TRUE(WTUtil::validatePassword(good)) << good;
    for (const char* bad : {"abc", "abc_1", "pässe"}) EXPECT_FALSE(WTUtil::validatePassword(bad)) << bad;
}

TEST(Util, JoinsAndConvertsTexts) {
    const auto map = makeRef<WTMap>();
    EXPECT_EQ(WTUtil::getQueryStringFromWTMap(map), "");
    map->setInt("b", 2);
    map->setString("a", "x");
    // The pairs follow the order of the keys, not the order in which they were set.
    EXPECT_EQ(WTUtil::getQueryStringFromWTMap(map), "a=x&b=2");
    EXPECT_EQ(WTUtil::getCountOfCollection(map), 2u);
    EXPECT_EQ(WTUtil::getCountOfCollection(nullptr), 0u);
    // The numbers 1 to 3 survive the way to a name and back. Outside them an unknown number gives
    // an empty name, and an unknown name gives 0.
    for (int kind = 1; kind <= 3; ++kind)
        EXPECT_EQ(WTUtil::getSponsorPayActivityForActivityName(WTUtil::getActivityNameForSponsorPayActivity(kind)), kind);
    EXPECT_EQ(WTUtil::getActivityNameForSponsorPayActivity(4), "");
    EXPECT_EQ(WTUtil::getSponsorPayActivityForActivityName("other"), 0);

    // The joined text belongs to the caller and is released with free, not delete.
    const std::unique_ptr<char, decltype(&std::free)> joined(WTUtil::strcatN("farm", "yard"), std::free);
    EXPECT_STREQ(joined.get(), "farmyard");
    // With true the bytes are read as UTF-8, and one that cannot belong to it is kept as the
    // character of the same number. With false each byte becomes a character of its own, so é
    // turns into two.
    EXPECT_EQ(WTUtil::stringToWString("é\xFF", true), L"é\u00FF");
    EXPECT_EQ(WTUtil::stringToWString("é", false), L"\u00C3\u00A9");
    // The byte order mark at the front is dropped.
    EXPECT_EQ(WTUtil::wstringToString(L"\uFEFFé🌽"), "é🌽");
    // Four bytes for the longest sequence and one for the end. The array starts out zeroed, which
    // ends the text after the four bytes written.
    char bytes[5] = {};
    EXPECT_EQ(WTUtil::w2utf8(U'🌽', bytes), 4);
    EXPECT_STREQ(bytes, "🌽");
    // One past 0x1FFFFF, the most that four bytes can carry, so 0 bytes are reported.
    EXPECT_EQ(WTUtil::w2utf8(0x200000, bytes), 0);
}

class TextTest : public TestWorld {
protected:
    // The hooks are shared by the whole program; without the reset the game name would carry over
    // into other tests.
    ~TextTest() override { AppHooks::shared() = {}; }
    WTLocaleManager* texts = WTLocaleManager::sharedInstance();
};

TEST_F(TextTest, MailsForSupportAndFriends) {
    AppHooks::shared().gameName = [] { return std::string("Green Valley"); };
    for (const auto& [method, answer] : {std::pair("getDeviceName", "Phone"), {"getOSVersion", "9"}, {"getBuildNumber", "12"},
        {"getAppVersionName", "1.5"}, {"getNetworkName", "WiFi"}})
        Java::standIn("com/orv/wintrel/modules/UtilHelper", method,
            [answer = std::string(answer)](const Java::Arguments&) { return Java::Value(answer); });
    // The argument holds level, nick and id, split at the commas; the mail names them in another
    // order.
    EXPECT_EQ(WTUtil::getFeedbackBody("12,farmer,77"),
        "\n\n*****Write your feedback above and do not change information given change below*****\n"
        "DEVICE: Phone, OS: 9, GAME: Green Valley, BUILD: 12, VERSION: 1.5, User Nick: farmer, User Id: 77, User Level: 12, V1: , V2: , V3: , Network: WiFi");
    // The part before the comma is the link and the part after it the code.
    EXPECT_EQ(WTUtil::getIviteEmailBody("https://farm.example/,AB12"),
        "*****Green Valley*****\n Join me in Green Valley & get a reward by entering my \ncode: AB12, Link to download: https://farm.example/");
}

TEST_F(TextTest, TextsOfTheChosenLanguage) {
    // Without a text for it, the key itself is returned, so something readable still shows.
    EXPECT_EQ(texts->getValueForKey("HELLO"), "HELLO");
    Files::write(folder + "de", R"({"HELLO":"Hallo %s","NUMBER":5})");
    texts->configure(folder + "de");
    // A missing file leaves the texts loaded before in place, so the German one is still found.
    // The broken file further down does the opposite: it drops them, and the key comes back.
    texts->configure(folder + "missing");
    EXPECT_EQ(texts->getValueForKey("HELLO", {"Jörg"}), "Hallo Jörg");
    // Only texts count as translations; the number stored here is treated as if the key were
    // absent.
    EXPECT_EQ(texts->getValueForKey("NUMBER"), "NUMBER");
    Files::write(folder + "broken", "{");
    texts->configure(folder + "broken");
    EXPECT_EQ(texts->getValueForKey("HELLO"), "HELLO");
}

TEST_F(TextTest, FillsPlaceholders) {
    // Only %s and %d are placeholders, and any other percent sign is copied. Values go in by
    // position without a check against the letter, so %s also takes a number.
    EXPECT_EQ(WTLocaleManager::fill("%s has %d coins", {"Ann", 25}), "Ann has 25 coins");
    EXPECT_EQ(WTLocaleManager::fill("%d%s off", {std::int64_t{20}, std::string("%")}), "20% off");
    // A value put in is not searched for placeholders again, so texts typed by players cannot pull
    // in further values.
    EXPECT_EQ(WTLocaleManager::fill("Hello %s", {"%s%n%d"}), "Hello %s%n%d");
    EXPECT_EQ(WTLocaleManager::fill("100% of 5%, %n %x %%", {}), "100% of 5%, %n %x %%");
    // A placeholder without a value becomes empty, and surplus values, as in the next line, are
    // ignored.
    EXPECT_EQ(WTLocaleManager::fill("ends in %s!", {}), "ends in !");
    EXPECT_EQ(WTLocaleManager::fill("nothing", {1, 2}), "nothing");
}
