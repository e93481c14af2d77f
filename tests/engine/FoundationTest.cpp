// Collections, texts, files, settings, time, chance and the hop between threads.
#include "FullDisk.h"
#include "TestWorld.h"

#include "engine/Array.h"
#include "engine/Dictionary.h"
#include "engine/EngineSettings.h"
#include "engine/NotificationCentre.h"
#include "engine/Number.h"
#include "engine/String.h"

#include <chrono>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <random>
#include <thread>
#include <unistd.h>
#include <utility>

class FoundationTest : public TestWorld {};

TEST_F(FoundationTest, DictionariesReadAndPrintJsonObjects) {
    // Numbers, truth values and lists are all read as text: a long id keeps each digit, a null
    // counts as missing and gives the fallback, and a list comes back as compact JSON.
    const Dictionary* read =
        Dictionary::createFromJson(R"({"name":"Zoë \"Z\"","id":100001234567890,"share":0.5,"new":true,"none":null,"list":[1,2]})");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->text("name"), "Zoë \"Z\"");
    EXPECT_EQ(read->text("id"), "100001234567890");
    EXPECT_EQ(read->text("share"), "0.5");
    EXPECT_EQ(read->text("new"), "true");
    EXPECT_EQ(read->text("none", "-"), "-");
    EXPECT_EQ(read->text("list"), "[1,2]");
    const Dictionary* again = Dictionary::createFromJson(read->toJson());
    ASSERT_TRUE(again);
    EXPECT_EQ(again->toJson(), read->toJson());
    // Only a single object with nothing behind it is accepted, not a list, a bare null or an
    // object followed by more text.
    for (const char* bad : {"", "[]", "{", "{} x", "null"}) EXPECT_FALSE(Dictionary::createFromJson(bad)) << bad;
    // This is well-formed JSON, but nested 100000 deep. A reader that calls itself for each level
    // could run out of stack, so it has to give up in good time.
    EXPECT_FALSE(Dictionary::createFromJson("{\"a\":" + std::string(100'000, '[') + std::string(100'000, ']') + "}"));
}

TEST_F(FoundationTest, ArraysHoldTheirContents) {
    Array* array = Array::create();
    array->add(String::create("1"));
    array->insert(String::create("0"), 0);
    // An index beyond the end is allowed and must not write outside the array.
    array->insert(String::create("2"), 99);
    AutoreleasePool::drain();   // the array went too, unless this frame still needs it
    // Held by a Ref, unlike the array above, so it outlives a drained pool.
    const auto kept = makeRef<Array>();
    kept->add(makeRef<String>("7"));
    EXPECT_EQ(kept->at<String>(0)->text(), "7");
    EXPECT_EQ(kept->at(1), nullptr);
    // The array is the only owner of this string, so the pointer passed in may lose its object
    // during the call.
    kept->remove(kept->at(0));
    EXPECT_EQ(kept->count(), 0u);
}

TEST_F(FoundationTest, NumbersAreReadToTheLastBit) {
    struct Case { const char* text; std::size_t length; double value; };
    // The length is how many characters belong to the number, and 0 means that none starts here.
    // An e without digits is left over, so 3em gives 3 with length 1. Too large a value stops at
    // the greatest double, and 9007199254740993, which is 2 to the 53rd plus 1, rounds to its even
    // neighbour.
    for (const Case& c : {Case{"12.5%", 4, 12.5}, {"-0.75", 5, -0.75}, {"7.", 2, 7}, {".5", 2, 0.5}, {"3e2x", 3, 300}, {"3em", 1, 3},
             {"1e-", 1, 1}, {"", 0, 0}, {"-", 0, 0}, {".", 0, 0}, {"+1", 0, 0}, {" 1", 0, 0}, {"nan", 0, 0}, {"0.1e-400", 8, 0},
             {"1e999", 5, std::numeric_limits<double>::max()}, {"9007199254740993", 16, 9007199254740992.0}}) {
        double value = 0;
        EXPECT_EQ(readNumber(c.text, value), c.length) << c.text;
        EXPECT_EQ(value, c.value) << c.text;
    }
    // A fixed seed, so that a failure comes back with the same numbers.
    std::mt19937_64 chance(5);
    for (int i = 0; i < 20000; ++i) {
        char text[64];
        // The exponent lies between -130 and 69, so the value stays below 2 to the 133rd. That is
        // at most 41 digits, which with a point and 8 places still fits the buffer.
        const double written = std::ldexp(static_cast<double>(chance()), static_cast<int>(chance() % 200) - 130);
        if (i % 2 == 0) std::snprintf(text, sizeof text, "%.17g", written);
        else std::snprintf(text, sizeof text, "%.*f", i % 9, written);
        double value = 0;
        ASSERT_EQ(readNumber(text, value), std::strlen(text)) << text;
        // Compared with strtod and not with the number written, because the form with few places
        // has already dropped digits.
        ASSERT_EQ(value, std::strtod(text, nullptr)) << text;
    }
}

TEST_F(FoundationTest, FilesAreWrittenWholeOrNotAtAll) {
    EXPECT_TRUE(Files::write(folder + "a", "one"));
    EXPECT_EQ(Files::read(folder + "a"), "one");
    EXPECT_TRUE(Files::write(folder + "a", ""));
    EXPECT_EQ(Files::read(folder + "a"), "") << "an empty file is not a missing one";
    EXPECT_FALSE(Files::write(folder + "none/a", "one"));
    // The text goes to a name ending in .new first. Linked to /dev/null, that name accepts each
    // byte and keeps none, so a write without an error is not yet proof that the file is there.
    std::filesystem::create_symlink("/dev/null", folder + "b.new");
    EXPECT_FALSE(Files::write(folder + "b", "one")) << "a disk that takes all and keeps nothing";
    // The temporary lives until the whole expression is evaluated, so the disk is full during the
    // write and has room again right after.
    EXPECT_FALSE((FullDisk(), Files::write(folder + "b", "one")));
    EXPECT_FALSE(Files::read(folder + "b"));
    EXPECT_FALSE(Files::read(folder)) << "a folder is no file";
}

TEST_F(FoundationTest, SearchPathsComeBeforeTheAssetRoot) {
    for (const char* name : {"assets", "assets/first", "assets/second"}) std::filesystem::create_directory(folder + name);
    Files::setAssetRoot(folder + "assets");
    // These folders lie below the asset root and are tried in turn. The first has no file at all,
    // so the search must go on to the second and then to the root.
    Files::setSearchPaths({"first", "second"});
    Files::write(folder + "assets/a", "root");
    Files::write(folder + "assets/b", "root");
    Files::write(folder + "assets/second/a", "second");
    EXPECT_EQ(Files::read("a"), "second");
    EXPECT_EQ(Files::read("b"), "root");
    // The paths are shared by the whole process and would otherwise reach into later tests.
    Files::setSearchPaths({});
}

TEST_F(FoundationTest, SettingsOutliveTheProcess) {
    EXPECT_FALSE(EngineSettings::getBool("isDisclamerDone1"));
    EngineSettings::setBool("isDisclamerDone1", true);
    EXPECT_TRUE(EngineSettings::getBool("isDisclamerDone1"));
    EXPECT_TRUE(EngineSettings::getBool("other", true));
}

TEST_F(FoundationTest, PinnedChanceRepeatsAndIgnoresTheGamesSeed) {
    // Values in braces are evaluated from left to right, so the three draws come in the same order
    // each time. As arguments of a function they might not.
    const auto draw = [] { return std::array{static_cast<std::uint32_t>(Random::next48()), Random::next32(), Random::below(100)}; };
    Random::pin(5);
    const auto first = draw();
    Random::pin(5);
    Random::seed(99);
    EXPECT_EQ(draw(), first);
    Random::unpin();
    Random::seed(1);
    // The same number that lrand48 gives first after srand48(1).
    EXPECT_EQ(Random::next48(), 89400484) << "seeded by the game, it repeats the known row";
    for (int i = 0; i < 1000; ++i) {
        ASSERT_LT(Random::below(3), 3u);
        const double real = Random::nextReal();
        ASSERT_TRUE(real >= 0 && real < 1);
    }
}

TEST_F(FoundationTest, AWaitingTaskRunsInTimeOrNever) {
    bool ran = false;
    // The main thread is busy joining and serves nothing, so the wait of 0.01 seconds runs out.
    // The task must then be dropped: run later, it could touch variables of a caller that has gone
    // on.
    std::thread([&] { EXPECT_FALSE(MainThread::postAndWait([&] { ran = true; }, 0.01)); }).join();
    MainThread::runPosted();
    EXPECT_FALSE(ran);
    // Waiting here would mean waiting for itself, so the task runs directly, even with no time
    // allowed.
    EXPECT_TRUE(MainThread::postAndWait([&] { ran = true; }, 0)) << "at once on the main thread itself";
    EXPECT_TRUE(ran);
}

TEST_F(FoundationTest, TasksOfAllThreadsRunInTheirOrder) {
    std::vector<int> order;
    std::thread([&] { for (int i = 0; i < 100; ++i) MainThread::post([&order, i] { order.push_back(i); }); }).join();
    // The outer task runs in the first frame and its inner one in the second. If tasks posted
    // meanwhile ran in the same frame, one that posts itself again would keep that frame from
    // ending.
    MainThread::post([&] { MainThread::post([&] { order.push_back(-1); }); });
    frames(1);
    ASSERT_EQ(order.size(), 100u) << "what a task posts waits for the next frame";
    for (int i = 0; i < 100; ++i) EXPECT_EQ(order[static_cast<std::size_t>(i)], i);
    frames(1);
    EXPECT_EQ(order.back(), -1);
}

TEST_F(FoundationTest, TheLogRepeatsNoWordButWarnings) {
    // A plain line is left out only when it equals the one just before it, time included. Of these
    // five the second goes; the last stays, because a warning stands before it. After a second has
    // passed the same word is written again.
    for (const auto write : {Log::info, Log::info, Log::warn, Log::warn, Log::info}) write("again");
    Log::info("other");
    Log::info("again");
    Clock::advance(1);
    Log::info("again");
    EXPECT_EQ(getLog(), "1700000000 again\n1700000000 warning: again\n1700000000 warning: again\n1700000000 again\n"
                        "1700000000 other\n1700000000 again\n1700000001 again\n");
}

// As Ctrl+S stops one, or a lost connection does.
TEST_F(FoundationTest, ATerminalThatTakesNothingHoldsNobodyUp) {
    int pipe[2], screen = posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK);
    ASSERT_EQ(pipe2(pipe, O_NONBLOCK), 0);
    ASSERT_EQ(grantpt(screen) | unlockpt(screen), 0);
    // Only the writing end blocks, as a real terminal would. The reading end stays non-blocking,
    // so the loop below stops when nothing is left to read.
    fcntl(pipe[1], F_SETFL, 0);
    const int shown = open(ptsname(screen), O_WRONLY | O_NOCTTY), before = dup(STDERR_FILENO);
    for (const auto& [reads, writes] : {std::pair(pipe[0], pipe[1]), std::pair(screen, shown)}) {
        dup2(writes, STDERR_FILENO);
        const auto begun = std::chrono::steady_clock::now();
        // Each line has 28 bytes, 140000 in all, while a pipe on Linux holds 65536 by default. A
        // log that waited for room would hang here.
        for (int i = 0; i < 5000; ++i) Log::warn("unheard");          // more than goes in
        const auto took = std::chrono::steady_clock::now() - begun;
        std::string heard, room(std::size_t{1} << 16, '.');
        for (int i = 0; i < 100 && heard.find("heard again\n") == std::string::npos; ++i) {
            // Emptying the pipe or terminal makes room, and a later warning must then come
            // through. The loop tries up to 100 times, 10 milliseconds apart.
            for (ssize_t size = 0; (size = read(reads, room.data(), room.size())) > 0;)
                heard.append(room, 0, static_cast<std::size_t>(size));
            Log::warn("heard again");
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        dup2(before, STDERR_FILENO);
        // A terminal turns each line end into a carriage return and a line feed; a pipe does not.
        // Without the returns both can be compared with the same text.
        std::erase(heard, '\r');
        EXPECT_LT(took, std::chrono::seconds(5));
        EXPECT_TRUE(heard.starts_with("1700000000 warning: unheard\n"));
        EXPECT_TRUE(heard.ends_with("1700000000 warning: heard again\n"));
    }
    for (const int file : {pipe[0], pipe[1], screen, shown, before}) close(file);
}

TEST_F(FoundationTest, ObserversMayLeaveDuringANotification) {
    const auto first = makeRef<String>("1"), second = makeRef<String>("2");
    std::string heard;
    // The first observer removes the second while the notification is on its way. The second must
    // not be called any more, although it was registered when the post began.
    NotificationCentre::observe("event", {first, "", [&](Object*) { heard += '1'; NotificationCentre::remove(second, "event"); }});
    NotificationCentre::observe("event", {second, "", [&](Object*) { heard += '2'; }});
    NotificationCentre::post("event");
    NotificationCentre::post("other");
    EXPECT_EQ(heard, "1");
}
