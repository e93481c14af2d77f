// Boxed values and the containers that hold them.
#include "WTArray.h"
#include "WTBool.h"
#include "WTDouble.h"
#include "WTFloat.h"
#include "WTInt.h"
#include "WTIntU.h"
#include "WTLong.h"
#include "WTLongLong.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTNull.h"
#include "WTShort.h"
#include "WTString.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

// Above the unsigned 32-bit limit of 4294967295. A box that cut it to 32 bits would show
// 705032704.
constexpr std::int64_t BEYOND_32_BITS = 5'000'000'000;

// Looks into its map while it goes.
struct Curious : WTObject {
    // The pointer to the map is plain on purpose: a counted reference would make map and value
    // keep each other alive. The map therefore has to outlive the value.
    explicit Curious(WTMap* owner) : map(owner) {}
    // Runs while the map is letting go of this value. The lookup must no longer find the entry, or
    // it would hand out an object that is being destroyed.
    ~Curious() override { found = map->get("curious"); }
    WTMap* map;
    // Static, because the object is gone by the time the test looks at the result.
    static inline const WTObject* found = nullptr;
};

// Each key is followed by a blank, hence the blank at the end of the expected texts.
std::string keysOf(const WTMap& map) {
    std::string keys;
    for (const auto& [key, value] : map) keys += key + " ";
    return keys;
}

std::string textsOf(const WTArray& array) {
    std::string texts;
    for (const auto& value : array) texts += value->toStr() + " ";
    return texts;
}

}

TEST(Boxes, TextsOfValues) {
    // Real numbers show six significant digits, so 1234567.0 becomes 1.23457e+06. 2^53 + 1 has no
    // exact double, so its text proves that whole numbers are not converted through one.
    const struct { Ref<WTObject> box; const char* text; } cases[] = {
        {makeRef<WTNull>(), ""},
        {makeRef<WTBool>(true), "1"},
        {makeRef<WTShort>(-7), "-7"},
        {makeRef<WTInt>(-5), "-5"},
        {makeRef<WTIntU>(4294967295u), "4294967295"},
        {makeRef<WTLong>(BEYOND_32_BITS), "5000000000"},
        {makeRef<WTLongLong>((std::int64_t{1} << 53) + 1), "9007199254740993"},
        {makeRef<WTFloat>(3.0f), "3"},
        {makeRef<WTDouble>(0.1), "0.1"},
        {makeRef<WTDouble>(1e-7), "1e-07"},
        {makeRef<WTDouble>(1234567.0), "1.23457e+06"},
        {makeRef<WTString>("Gemüse"), "Gemüse"},
    };
    for (const auto& [box, text] : cases) EXPECT_EQ(box->toStr(), text) << box->getCID();
}

TEST(Boxes, Order) {
    // Where both results are false, the values are equal or have no order: NaN against a number,
    // or a number against a text. With case respected "Banana" precedes "apple", since 'B' is 66
    // and 'a' is 97; with case ignored it is the other way round.
    const struct { Ref<WTObject> first, second; bool caseSensitive, ascending, descending; } cases[] = {
        {makeRef<WTInt>(-1), makeRef<WTInt>(1), false, true, false},
        {makeRef<WTInt>(4), makeRef<WTInt>(4), false, false, false},
        {makeRef<WTIntU>(1u), makeRef<WTIntU>(4294967295u), false, true, false},
        {makeRef<WTString>("apple"), makeRef<WTString>("Banana"), true, false, true},
        {makeRef<WTString>("apple"), makeRef<WTString>("Banana"), false, true, false},
        {makeRef<WTDouble>(std::numeric_limits<double>::quiet_NaN()), makeRef<WTDouble>(1.0), false, false, false},
        {makeRef<WTInt>(1), makeRef<WTString>("2"), false, false, false},
    };
    for (const auto& [first, second, caseSensitive, ascending, descending] : cases) {
        // The last argument turns the direction: with true, the answer is whether the first value
        // comes before the second in a descending list.
        EXPECT_EQ(first->compare(second, caseSensitive, false), ascending) << first->toStr();
        EXPECT_EQ(first->compare(second, caseSensitive, true), descending) << first->toStr();
    }
}

TEST(Map, KeepsKeysInOrderAndOwnsItsValues) {
    const auto map = makeRef<WTMap>();
    // Keys are ordered character by character, not as numbers: "a10" comes before "a2" because '1'
    // is less than '2', and capitals come before small letters.
    for (const char* key : {"b", "B", "a10", "a2"}) map->setString(key, key);
    EXPECT_EQ(keysOf(*map), "B a10 a2 b ");
    EXPECT_EQ(textsOf(*Ref<WTArray>::adopt(map->getAllKeysN())), "B a10 a2 b ");

    // One reference belongs to this variable and one to the map, which makes 2. Setting the same
    // value again must not add a third.
    const auto value = makeRef<WTInt>(1);
    map->set("b", value);
    map->set("b", value);
    EXPECT_EQ(value->retainCount(), 2);
    // Setting null is ignored and does not delete; the old value stays. Removal goes through
    // deleteValueForKey, which accepts an unknown key.
    map->set("b", nullptr);
    EXPECT_EQ(map->get("b"), value.get());
    // Replacing the value gives up the map's reference, so only the test's own is left.
    map->setInt("b", 2);
    EXPECT_EQ(value->retainCount(), 1);
    map->deleteValueForKey("b");
    map->deleteValueForKey("never there");
    EXPECT_EQ(map->count(), 3u);

    // The temporary Ref ends with this line, which leaves the map as the only owner, so emptyMap
    // destroys the object.
    map->set("curious", makeRef<Curious>(map));
    // Set to something other than null first. Otherwise the null expected below would also appear
    // if the destructor had not run.
    Curious::found = map;
    map->emptyMap();
    EXPECT_EQ(Curious::found, nullptr);
    // An empty map answers with null, not with an empty array, so callers have to check before
    // they use the list.
    EXPECT_EQ(map->getAllKeysN(), nullptr);
    EXPECT_EQ(map->getAllValuesN(), nullptr);
}

TEST(Map, ReadsEveryBoxAsTheTypeAskedFor) {
    // Fractions are cut toward zero, so -2.9 gives -2. Numbers that are too large stop at 2^61,
    // and -1 read as unsigned wraps to 4294967295. NaN gives 0 and not the default 5, because the
    // entry exists. Texts and numbers are not converted into each other: "12" read as a number
    // gives the default, and so does a number read as a text.
    const auto map = makeRef<WTMap>();
    map->setDouble("real", 2.9);
    map->setDouble("negative", -2.9);
    map->setDouble("huge", 1e300);
    map->setDouble("none", std::numeric_limits<double>::quiet_NaN());
    map->set("minus one", makeRef<WTLongLong>(-1));
    map->setLong("time", BEYOND_32_BITS);
    map->setString("text", "12");
    EXPECT_EQ(WTMap::getIntValueForKey(map, "real", 0), 2);
    EXPECT_EQ(WTMap::getIntValueForKey(map, "negative", 0), -2);
    EXPECT_EQ(WTMap::getLongValueForKey(map, "huge", 0), std::int64_t{1} << 61);         // times are added to it
    EXPECT_EQ(WTMap::getLongValueForKey(map, "none", 5), 0);
    EXPECT_EQ(WTMap::getUIntValueForKey(map, "minus one", 0), 4294967295u);
    EXPECT_EQ(WTMap::getLongValueForKey(map, "time", 0), BEYOND_32_BITS);
    EXPECT_TRUE(WTMap::getBoolValueForKey(map, "real", false));
    EXPECT_EQ(WTMap::getRealValue(map, "minus one", 0), -1.0);
    EXPECT_EQ(WTMap::getFloatValueForKey(map, "absent", 0.5f), 0.5f);
    EXPECT_EQ(WTMap::getIntValueForKey(map, "text", 7), 7);
    EXPECT_EQ(WTMap::getStringValueForKey(map, "time", "default"), "default");
    EXPECT_EQ(WTMap::getStringValueForKey(map, "text", "default"), "12");
}

TEST(Map, AbsentMapGivesDefaults) {
    // The getters are static and take the map as an argument, so an absent map can be asked
    // without calling a method through null.
    const WTMap* map = nullptr;
    EXPECT_EQ(WTMap::getValueForKey(map, "key"), nullptr);
    EXPECT_EQ(WTMap::getIntValueForKey(map, "key", 3), 3);
    EXPECT_EQ(WTMap::getDoubleValueForKey(map, "key", 0.25), 0.25);
    EXPECT_EQ(WTMap::getStringValueForKey(map, "key", "default"), "default");
}

TEST(MapByNumber, KeepsKeysInOrder) {
    const auto map = makeRef<WTMapI>();
    // Keys are compared as numbers; as texts, "10" would come before "2". The values follow the
    // order of their keys.
    for (const int key : {10, -3, 2}) map->setInt(key, key * 2);
    EXPECT_EQ(textsOf(*Ref<WTArray>::adopt(map->getAllKeysN())), "-3 2 10 ");
    EXPECT_EQ(textsOf(*Ref<WTArray>::adopt(map->getAllValuesN())), "-6 4 20 ");
    EXPECT_EQ(WTMapI::getIntValueForKey(map, 10, 0), 20);
    EXPECT_EQ(WTMapI::getIntValueForKey(map, 11, -1), -1);
}

TEST(Array, ChangesAndRefusesPlacesOutside) {
    // Step by step: "b d" becomes "b c d", then "b c d e", since inserting at the count appends.
    // Place 5 is outside and ignored. Replacing place 0 gives "a c d e", and place 4 is outside.
    // Deleting place 1 leaves "a d e", where place 3 no longer exists. Adding null changes
    // nothing.
    const auto array = makeRef<WTArray>();
    for (const char* text : {"b", "d"}) array->add(makeRef<WTString>(text));
    array->insertValueAtIndex(1, makeRef<WTString>("c"));
    array->insertValueAtIndex(3, makeRef<WTString>("e"));
    array->insertValueAtIndex(5, makeRef<WTString>("outside"));
    array->replaceValueAtIndex(0, makeRef<WTString>("a"));
    array->replaceValueAtIndex(4, makeRef<WTString>("outside"));
    array->deleteValueAtIndex(1);
    array->deleteValueAtIndex(3);
    array->add(nullptr);
    EXPECT_EQ(textsOf(*array), "a d e ");
    EXPECT_EQ(array->at(3), nullptr);
    // The largest possible index. A range check that added 1 to it would wrap around to 0 and let
    // it through.
    EXPECT_EQ(array->at(static_cast<std::size_t>(-1)), nullptr);
    EXPECT_EQ(array->getIntValueAtIndex(3, 9), 9);
    EXPECT_EQ(array->getStringValueAtIndex(2, ""), "e");
    array->emptyVector();
    EXPECT_EQ(array->count(), 0u);
}

TEST(Array, Sorts) {
    const auto array = makeRef<WTArray>();
    for (const char* text : {"b", "a", "B", "C"}) array->add(makeRef<WTString>(text));
    // With two arguments the first asks for respect of case and the second for descending order.
    array->sort(true, false);
    EXPECT_EQ(textsOf(*array), "B C a b ");
    // With one argument, true means descending with case ignored: "C", both b's, "a". The b's
    // count as equal, so only the ends are checked.
    array->sort(true);
    EXPECT_EQ(array->at(0)->toStr(), "C");
    EXPECT_EQ(array->at(3)->toStr(), "a");

    // Values without an order among them stay inside the array.
    const auto mixed = makeRef<WTArray>();
    // Every third value is a text, which has no order against any number, while the numbers do
    // have one among themselves. Such a comparison breaks what std::sort requires, and it could
    // then run past the ends of the array. Both branches are wrapped in the same Ref type because
    // the conditional needs one common type.
    for (int i = 0; i < 200; ++i) mixed->add(i % 3 ? Ref<WTObject>(makeRef<WTInt>(-i)) : Ref<WTObject>(makeRef<WTString>("text")));
    mixed->sort(false);
    EXPECT_EQ(mixed->count(), 200u);
}
