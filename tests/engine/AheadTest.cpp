// Things made ahead of their use, on a thread of their own.
#include "TestWorld.h"

#include "engine/Ahead.h"

#include <atomic>

namespace {

struct Word {
    std::string text;
    std::size_t bytes() const { return text.size(); }
};

std::atomic<int> made = 0;

std::optional<Word> makeWord(const std::string& file) {
    ++made;
    return file.starts_with("bad") ? std::nullopt : std::optional(Word{"from " + file});
}

std::vector<std::string> words(int count) {
    std::vector<std::string> files;
    for (int i = 0; i < count; ++i) files.push_back((i % 10 == 9 ? "bad" : "good") + std::to_string(i));
    return files;
}

TEST(Ahead, WhoComesEarlyMakesItHimself) {
    made = 0;
    Ahead<Word> ahead(makeWord, 1 << 20);
    const std::vector<std::string> files = words(2000);
    ahead.prepare(files);
    ahead.prepare(files);                             // once is enough
    int taken = 0;
    for (auto file = files.rbegin(); file != files.rend(); ++file) {
        const std::optional<Word> word = ahead.take(*file);
        EXPECT_EQ(word.value_or(Word{"from " + *file}).text, "from " + *file);
        taken += word.has_value();
        EXPECT_FALSE(ahead.take(*file)) << "it is gone";
    }
    ahead.wait(10);
    EXPECT_FALSE(ahead.take("")) << "a picture without a name is waited for by nobody";
    EXPECT_LE(taken, made);
    EXPECT_LE(made, 2000);
}

TEST(Ahead, RestsWhileMuchWaitsAndEndsInTheMidstOfIt) {
    made = 0;
    Ahead<Word> ahead(makeWord, 50);                  // five words
    ahead.prepare(words(9));
    ahead.wait(10);
    EXPECT_EQ(made, 5);
    EXPECT_TRUE(ahead.take("good0"));
    ahead.wait(10);
    EXPECT_EQ(made, 6);
    ahead.clear();
    EXPECT_FALSE(ahead.take("good1"));
    ahead.prepare({"good1"});
    ahead.wait(10);
    EXPECT_TRUE(ahead.take("good1"));
    ahead.prepare(words(5000));
}

}
