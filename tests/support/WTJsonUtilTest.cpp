/*
 * Checks how JSON text becomes boxed values and how these become text again. Small helpers carry
 * the cases: one wraps a text in brackets and reports the class id and text of the element read,
 * another puts a value into a map under "x" and returns the JSON. Tables of inputs and expected
 * texts run through them, so a new case is mostly a new row. The last test joins both directions:
 * what was written has to be readable again.
 */
#include "WTJsonUtil.h"

#include "WTArray.h"
#include "WTBool.h"
#include "WTDouble.h"
#include "WTFloat.h"
#include "WTIntU.h"
#include "WTLongLong.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTNull.h"
#include "WTString.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

// An empty Ref means the text was refused. A well-formed document of another kind gives an empty
// map instead, so the two cases can be told apart.
Ref<WTMap> mapOf(std::string_view text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }
Ref<WTArray> arrayOf(std::string_view text) { return Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(text)); }

// The only element of the array in the text, as "class id:text".
std::string read(const std::string& element) {
    // The brackets are part of the case: "1," is read as "[1,]" and "[1" as "[[1]", which lacks a
    // bracket. There are three outcomes: the whole text is refused, the element is dropped while
    // the array survives, or a box was made.
    const auto array = arrayOf("[" + element + "]");
    if (!array) return "refused";
    return array->count() ? std::to_string(array->at(0)->getCID()) + ":" + array->at(0)->toStr() : "left out";
}

// A value that JSON cannot hold is dropped with its key, which shows as "{}".
std::string written(WTObject* value) {
    const auto map = makeRef<WTMap>();
    map->set("x", value);
    return WTJsonUtil::getStringFromMap(map);
}

// The innermost array is empty: a depth of 2 gives "[[]]".
std::string nested(int depth) {
    return std::string(static_cast<std::size_t>(depth), '[') + std::string(static_cast<std::size_t>(depth), ']');
}
}

TEST(Json, ReadsValues) {
    // The number before the colon is the class id. The spelling picks the box, not the value: with
    // a dot it is 16, without one 18, so "1e2" is 18:100 and "5e-1" is cut to 18:0. Whole numbers
    // lose what a double cannot hold, as 9007199254740993 (2^53 + 1) shows, and end at 2^61 either
    // way. Half a surrogate pair and a cut UTF-8 sequence become U+FFFD, while an unknown escape
    // refuses the whole text.
    const struct { const char* text; const char* value;
    } cases[] = {
        {"1", "18:1"},
        {"1.0", "16:1"},
        {"-0.5", "16:-0.5"},
        {"1e2", "18:100"},
        {"5e-1", "18:0"},
        {"1.5E+2", "16:150"},
        {"-12", "18:-12"},
        {"-2", "18:-2"},
        {"-1", "18:-1"},
        {"0", "18:0"},
        {"255", "18:255"},
        {"256", "18:256"},
        {"9007199254740993", "18:9007199254740992"},
        {"123456789012345678901234567890", "18:2305843009213693952"},
        {"-1e999", "18:-2305843009213693952"},
        {"1.0e999", "16:1.79769e+308"},
        {"1.0e-999", "16:0"},
        {"true", "11:1"},
        {"false", "11:0"},
        {"null", "left out"},
        {"[]", "50:"},
        {"{}", "51:"},
        {R"("a\"\\\/\b\f\n\r\t")", "19:a\"\\/\b\f\n\r\t"},
        {R"("\u00e9 \ud83c\udf3d")", "19:é 🌽"},
        {R"("\ud83c!")", "19:\uFFFD!"},
        {"\"Gem\xC3\xBCse\"", "19:Gemüse"},
        {"\"cut \xC3\"", "19:cut \uFFFD"},
        {"-", "refused"},
        {"1.", "refused"},
        {"1,", "refused"},
        {"tru", "refused"},
        {"\"open", "refused"},
        {"\"\\", "refused"},
        {R"("\x")", "refused"},
        {R"("\u12g4")", "refused"},
        {R"({"a" 1})", "refused"},
        {"{1:2}", "refused"},
        {"[1", "refused"},
    };
    for (const auto& [text, value] : cases) EXPECT_EQ(read(text), value) << text;
}

TEST(Json, ReadsDocuments) {
    // Two entries remain of four: the null is not stored, and the second "k" replaces the first.
    // Blanks before the document and text after its closing brace are ignored.
    const auto map = mapOf(R"( {"k":1, "e":null, "k":2, "list":[{"deep":true}]} and more)");
    ASSERT_TRUE(map);
    EXPECT_EQ(map->count(), 2u);
    EXPECT_EQ(WTMap::getIntValueForKey(map, "k", 0), 2);
    const auto* list = map->getValueForKey<WTArray>("list");
    ASSERT_TRUE(list);
    EXPECT_TRUE(WTMap::getBoolValueForKey(list->getValueAtIndex<WTMap>(0), "deep", false));

    for (const char* text : {"", "  ", "{", "no json"}) {
        EXPECT_FALSE(mapOf(text)) << text;
        EXPECT_FALSE(arrayOf(text)) << text;
    }
    // Valid JSON of the wrong kind yields an empty map, not null, so the result can be used
    // without a check here.
    EXPECT_EQ(mapOf("12")->count(), 0u);
    EXPECT_EQ(mapOf("[1,2]")->count(), 0u);
    // An object read as an array gives its values in the order of the text. Sorted by key, "a"
    // would come first and the result would be 2.
    EXPECT_EQ(arrayOf(R"({"b":1,"a":2})")->getIntValueAtIndex(0, 0), 1);
}

TEST(Json, RefusesEndlessNesting) {
    // 64 levels are the limit. The million brackets are there because a reader that called itself
    // for each one without a limit would run out of stack.
    EXPECT_TRUE(arrayOf(nested(64)));
    EXPECT_FALSE(arrayOf(nested(65)));
    EXPECT_FALSE(arrayOf(std::string(1'000'000, '[')));
}

TEST(Json, WritesValues) {
    constexpr double INFINITE = std::numeric_limits<double>::infinity();
    const struct { Ref<WTObject> value; const char* text; } cases[] = {
        {makeRef<WTDouble>(3.0), R"({"x":3})"},
        {makeRef<WTDouble>(0.5), R"({"x":0.500000})"},
        {makeRef<WTDouble>(2e9), R"({"x":2000000000})"},
        {makeRef<WTDouble>(1e-7), R"({"x":1.000000e-07})"},
        {makeRef<WTDouble>(-1e-20), R"({"x":0})"},
        {makeRef<WTDouble>(1234567890.5), R"({"x":1.234568e+09})"},
        {makeRef<WTFloat>(-0.25f), R"({"x":-0.250000})"},
        {makeRef<WTLongLong>(3'000'000'000), R"({"x":3000000000})"},
        {makeRef<WTIntU>(4294967295u), R"({"x":4294967295})"},
        {makeRef<WTBool>(false), R"({"x":false})"},
        {makeRef<WTDouble>(INFINITE), "{}"},
        {makeRef<WTDouble>(-INFINITE), "{}"},
        {makeRef<WTDouble>(INFINITE - INFINITE), "{}"},
        {makeRef<WTNull>(), "{}"},
        {makeRef<WTMapI>(), "{}"},
        {makeRef<WTMap>(), R"({"x":{}})"},
        {makeRef<WTString>("\"\\/\b\f\n\r\t\v\x1f é"), R"({"x":"\"\\/\b\f\n\r\t\u000b\u001f é"})"},
    };
    for (const auto& [value, text] : cases) EXPECT_EQ(written(value), text);
    // No map gives an empty text, unlike an empty map, which gives "{}".
    EXPECT_EQ(WTJsonUtil::getStringFromMap(nullptr), "");

    const auto list = makeRef<WTArray>();
    // The null leaves no gap, so the values after it move up one place.
    list->add(makeRef<WTNull>());
    list->add(makeRef<WTBool>(true));
    EXPECT_EQ(WTJsonUtil::getStringFromArray(list), "[true]");
}

TEST(Json, KeepsWhatItWrote) {
    // The comparison is exact only because this text already has the writer's form: sorted keys,
    // no blanks, and 0.25 spelled with six decimals.
    const std::string text = R"({"a":[1,0.250000,{"b":"é\n"}],"c":1700000000})";
    EXPECT_EQ(WTJsonUtil::getStringFromMap(mapOf(text)), text);
    EXPECT_EQ(WTMap::getDoubleValueForKey(mapOf(written(makeRef<WTDouble>(1.7e300))), "x", 0), 1.7e300);
    // What nests too deep to be read again must not spoil the rest.
    auto deepest = makeRef<WTArray>();
    // The loop wraps the first array 100 times. With the map around them that is far beyond the 64
    // levels the reader accepts.
    for (int i = 0; i < 100; ++i) {
        const auto outer = makeRef<WTArray>();
        outer->add(deepest);
        deepest = outer;
    }
    EXPECT_TRUE(mapOf(written(deepest)));
}
