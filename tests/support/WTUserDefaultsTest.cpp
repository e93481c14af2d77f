// Files, and the settings that live in one of them.
#include "TestWorld.h"

#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <atomic>
#include <sys/stat.h>
#include <thread>

class StoredTest : public TestWorld {
protected:
    StoredTest() {
        // The folder has to be made here, since writing a file does not create missing folders.
        std::filesystem::create_directories(folder + "document");
        WTFileUtil::setExternalWriteablePath(folder);
    }
    ~StoredTest() override {
        // Goes before the path is reset, so that anything still to be written lands in this test's
        // folder. It also keeps these settings out of the next test.
        WTUserDefaults::purge();
        WTFileUtil::setExternalWriteablePath("");
    }
    // Asked for anew on each use, because purge() ends the instance and a kept pointer would be
    // stale.
    static WTUserDefaults* settings() { return WTUserDefaults::sharedInstance(); }
    // Shows what has reached the disk, not what the settings hold in memory. A missing file reads
    // as "".
    static std::string file() { return WTFileUtil::getStringFromFile(WTUserDefaults::getPersistedPath()); }
};

TEST_F(StoredTest, FilesAreWrittenWholeOrNotAtAll) {
    const std::string path = folder + "document/save.json";
    EXPECT_EQ(WTFileUtil::getStringFromFile(path), "");
    ASSERT_TRUE(WTFileUtil::writeStringToFile(std::string(100'000, 'x'), path));
    // Much shorter than the text before it, so a tail left over from the old file would show.
    ASSERT_TRUE(WTFileUtil::writeStringToFile("short", path));
    EXPECT_EQ(WTFileUtil::getStringFromFile(path), "short");
    struct stat status {};
    ASSERT_EQ(stat(path.c_str(), &status), 0);
    // Only the owner may read and write the file; the mask removes the bits for the file type.
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    EXPECT_FALSE(WTFileUtil::writeStringToFile("text", folder + "missing/save.json"));

    // Three threads write and read the same path. A whole file consists of one repeated letter,
    // whichever thread wrote it, so a mixture or a part counts as broken. So does an empty text,
    // whose text[0] is the zero character.
    std::atomic<int> broken = 0;
    std::vector<std::thread> writers;
    for (const char letter : {'a', 'b', 'c'})
        writers.emplace_back([&, letter] {
            for (int i = 0; i < 20; ++i) {
                broken += !WTFileUtil::writeStringToFile(std::string(50'000, letter), path);
                const std::string text = WTFileUtil::getStringFromFile(path);
                broken += text != std::string(50'000, text[0]);
            }
        });
    for (std::thread& writer : writers) writer.join();
    EXPECT_EQ(broken, 0);
    // Only the target may be left in the folder, with no temporary files beside it.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder + "document"), {}), 1);
}

TEST_F(StoredTest, AssetsAreUnpackedOnce) {
    int calls = 0;
    // Takes the place of the Java method that unpacks an asset. It knows only "texts", and its
    // result says whether the file was written.
    Java::standIn("com/orv/wintrel/core/WTJCoreHelper", "moveAssetsFileToExternalAssets", [&](const Java::Arguments& arguments) {
        ++calls;
        if (std::get<std::string>(arguments[0]) != "texts") return false;
        std::filesystem::create_directories(folder + "assets");
        return Files::write(folder + "assets/texts", "{}");
    });
    // Three lookups and one call: once the file is there, it is not unpacked again.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(WTFileUtil::getBundledPathWithFile("texts"), folder + "assets/texts");
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(WTFileUtil::getBundledPathWithFile("missing"), "");
    // A path found earlier is not trusted blindly: when the file has vanished, the next lookup
    // unpacks it again.
    std::filesystem::remove(folder + "assets/texts");
    EXPECT_EQ(WTFileUtil::getBundledPathWithFile("texts"), folder + "assets/texts");
    EXPECT_TRUE(Files::exists(folder + "assets/texts"));
}

TEST_F(StoredTest, AFullDiskHidesNoAsset) {
    // Unpacking always fails here, so the lookup has to fall back on the asset root set below.
    Java::standIn("com/orv/wintrel/core/WTJCoreHelper", "moveAssetsFileToExternalAssets", [](const Java::Arguments&) { return false; });
    std::filesystem::create_directories(folder + "shipped/levels");
    // "secret" lies beside the asset root and does exist. The names below that lead to it, by ".."
    // or by a full path, are therefore turned down for leaving the root, not for want of a file.
    for (const char* file : {"shipped/levels/level.json", "secret"}) Files::write(folder + file, "{}");
    Files::setAssetRoot(folder + "shipped");
    EXPECT_EQ(WTFileUtil::getBundledPathWithFile("levels/level.json"), folder + "shipped/levels/level.json");
    for (const std::string& other : {std::string("missing"), std::string("levels/../../secret"), folder + "secret", std::string()})
        EXPECT_EQ(WTFileUtil::getBundledPathWithFile(other), "") << other;
}

TEST_F(StoredTest, SettingsReadTheSameAfterARestart) {
    const auto map = makeRef<WTMap>();
    map->setInt("inner", 4);
    // Runs twice: first on the values in memory, then on those read back from the file. The second
    // run matters for types, since JSON writes 2.0 as 2, and it must still be found as a double.
    // The last lines ask for the wrong kind and for an absent key.
    const auto check = [] {
        EXPECT_EQ(settings()->getIntForKey("int", 0), -3);
        EXPECT_EQ(settings()->getUIntForKey("unsigned", 0), 4294967295u);
        EXPECT_EQ(settings()->getLongForKey("time", 0), 5'000'000'000);
        EXPECT_EQ(settings()->getFloatForKey("float", 0), 1.5f);
        EXPECT_EQ(settings()->getDoubleForKey("whole", 0), 2.0);
        EXPECT_EQ(settings()->getStringForKey("text", ""), "é");
        EXPECT_EQ(WTMap::getIntValueForKey(settings()->getMapForKey("map"), "inner", 0), 4);
        EXPECT_FALSE(settings()->getArrayForKey("map"));
        EXPECT_EQ(settings()->getIntForKey("absent", 8), 8);
    };
    settings()->setKeyValue("int", -3);
    settings()->setKeyValue("unsigned", 4294967295u);
    settings()->setKeyValue("time", std::int64_t{5'000'000'000});
    settings()->setKeyValue("float", 1.5f);
    settings()->setKeyValue("whole", 2.0);
    settings()->setKeyValue("text", "é");
    settings()->setKeyValue("map", map);
    map->setInt("inner", 5);                       // the owner's later change is not the settings'
    check();
    settings()->persist();
    // Ends the instance, so the next settings() call has to read the file.
    WTUserDefaults::purge();
    check();
}

TEST_F(StoredTest, DamagedSettingsStartEmpty) {
    // An empty file, an array in place of an object and a cut text each leave no settings, so the
    // default comes back. The purge in the loop makes the next round read its own file.
    for (const char* text : {"", "[1,2]", "{\"a\":"}) {
        WTFileUtil::writeStringToFile(text, WTUserDefaults::getPersistedPath());
        EXPECT_EQ(settings()->getIntForKey("a", 3), 3) << text;
        WTUserDefaults::purge();
    }
}

TEST_F(StoredTest, WritesGatherAndLoseNothing) {
    // persist() only asks for a write. Ten quick rounds leave the file empty, as the check after
    // the loop shows.
    for (int i = 0; i < 10; ++i) {
        settings()->setKeyValue(std::to_string(i), i);
        settings()->persist();
    }
    EXPECT_EQ(file(), "");                         // still gathering
    // Changes from other threads while the writer writes all reach the file by themselves.
    std::vector<std::thread> others;
    // 250 rounds with 10 ms between them keep each thread busy for at least 2.5 seconds, so
    // changes also arrive while a write is under way.
    for (int i = 0; i < 4; ++i)
        others.emplace_back([i] {
            for (int n = 0; n < 250; ++n) {
                settings()->setKeyValue("thread " + std::to_string(i), n);
                settings()->persist();
                std::this_thread::sleep_for(std::chrono::milliseconds(10));
            }
        });
    for (std::thread& other : others) other.join();
    // On a busy machine any of them may come last.
    for (const char* entry : {"\"0\":0", "\"9\":9", "\"thread 0\":249", "\"thread 1\":249", "\"thread 2\":249", "\"thread 3\":249"}) {
        // Looks every 50 ms, up to 400 times, which is about 20 seconds per entry, and stops as
        // soon as it appears. Nothing calls persist() any more, so the last values, 249 for each
        // thread, have to arrive without another push.
        for (int i = 0; i < 400 && file().find(entry) == std::string::npos; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(50));
        EXPECT_NE(file().find(entry), std::string::npos) << entry;
    }
}

TEST(Log, CutsWhatIsTooLong) {
    testing::internal::CaptureStderr();
    WTLog::log("\n LOG: %s", std::string(200'000, 'x').c_str());
    // Measured from " LOG", so whatever stands before it does not count. Of the 200,000 characters
    // passed in, at most 163,840 may remain.
    const std::string line = testing::internal::GetCapturedStderr();
    EXPECT_LE(line.size() - line.find(" LOG"), 163'840u);        // the clock stands before it
}
