// Things made ahead of their use, on a thread of their own.
#include "TestWorld.h"

#include "engine/Ahead.h"

#include <atomic>
#include <map>
#include <new>

namespace {

struct Word {
    std::string text;
    bool packed = false;
    std::size_t bytes() const { return text.size(); }
    void pack() { packed = true; }
    bool isPacked() const { return packed; }
};

std::atomic<int> made = 0;

std::optional<Word> makeWord(const std::string& file) {
    ++made;
    if (file.starts_with("worse")) throw std::bad_alloc();
    return file.starts_with("bad") ? std::nullopt : std::optional(Word{"from " + file});
}

std::vector<std::string> words(int count) {
    std::vector<std::string> files;
    for (int i = 0; i < count; ++i) files.push_back((i % 10 != 9 ? "good" : i % 20 == 9 ? "bad" : "worse") + std::to_string(i));
    return files;
}

TEST(Ahead, WhoComesEarlyMakesItHimself) {
    made = 0;
    Ahead<Word> ahead(makeWord, 1 << 20);
    const std::vector<std::string> files = words(2000);
    ahead.prepare(files);
    ahead.prepare(files);                             // once is enough, but for the 200 that cannot be made
    int taken = 0;
    for (auto file = files.rbegin(); file != files.rend(); ++file) {
        if (*file == "good1000") ahead.pack();            // while the thread and this one go on
        const std::optional<Word> word = ahead.take(*file);
        EXPECT_EQ(word.value_or(Word{"from " + *file}).text, "from " + *file);
        taken += word.has_value();
        EXPECT_FALSE(ahead.take(*file)) << "it is gone";
    }
    ahead.wait(10);
    EXPECT_FALSE(ahead.take("")) << "a picture without a name is waited for by nobody";
    EXPECT_LE(taken, made);
    EXPECT_LE(made, 2000 + 200);
}

TEST(Ahead, RestsWhileMuchWaitsAndEndsInTheMidstOfIt) {
    made = 0;
    Ahead<Word> ahead(makeWord, 50);                  // five words, and two more that are packed
    ahead.prepare(words(9));
    ahead.wait(10);
    EXPECT_EQ(made, 7);
    const std::optional<Word> first = ahead.take("good0");
    EXPECT_TRUE(first && !first->packed) << "it is needed first, and at once";
    ahead.wait(10);
    EXPECT_EQ(made, 8);
    const std::optional<Word> late = ahead.take("good6");
    EXPECT_TRUE(late && late->packed);
    ahead.clear();
    EXPECT_FALSE(ahead.take("good1"));
    ahead.prepare({"good1"});
    ahead.wait(10);
    EXPECT_TRUE(ahead.take("good1"));
    ahead.prepare(words(5000));
}

// A game that starts anew has most of it still: made again, it would never be taken.
TEST_F(TestWorld, AheadLeavesOutWhatIsLoaded) {
    made = 0;
    Files::setAssetRoot(folder);
    ASSERT_TRUE(Files::write(folder + "good1", ""));
    const std::map<std::string, int> loaded = {{"good0", 0}, {folder + "assets/good1", 0}, {folder + "assets/good2", 0}};
    Ahead<Word> ahead(makeWord, 1 << 20);
    ahead.prepare(words(4), loaded);
    ahead.wait(10);
    EXPECT_EQ(made, 2);
    EXPECT_TRUE(ahead.take("good2")) << "its namesake is no copy of an asset";
    EXPECT_TRUE(ahead.take("good3"));
}

}
