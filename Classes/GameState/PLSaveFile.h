// The saved game on disk. A thread of its own prints each snapshot, puts it under a temporary name, flushes it
// and renames it, and keeps the one before; so there is a whole game on disk at every moment. A file that does
// not hold one is set aside and the one before is taken.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

class WTMap;

class PLSaveFile {
public:
    using Done = std::function<void(bool written)>;

    // The writer of the own farm's file in the documents folder.
    static PLSaveFile& shared();
    static void releaseShared();                      // writes what waits
    explicit PLSaveFile(std::string path);
    ~PLSaveFile();
    PLSaveFile(const PLSaveFile&) = delete;
    PLSaveFile& operator=(const PLSaveFile&) = delete;

    // Nobody may change the document any more. `done` hears on a later frame of the main thread whether its bytes are on
    // disk; a text equal to the last one is there already. A snapshot that has not begun to be written gives way to a newer
    // one and shares its answer. What nobody will give again goes into the file and into the one before it: whichever is
    // damaged, the other has it.
    void write(const WTMap* document, Done done, bool toBoth = false);
    // Waits until everything is written; false when the last write failed. The answers still come by frame.
    bool flush();
    // Whether the player must hear that nothing is saved: after three writes in a row that failed, once until one succeeds.
    bool takeWarning();

    // Hands the newest game to `take`: the file, or the one before it where the file is damaged or refused, or where that one
    // alone holds a farm. Only without any file it is `shipped`, the farm of a new player. False: nothing was taken, and the
    // files stay.
    bool load(const std::string& shipped, const std::function<bool(WTMap*)>& take);
    // Replaces the game from outside, as recovery does. Refuses a text that is no whole game. One without a farm goes into both
    // files, or load() would take the one before it.
    bool replace(const std::string& text);
    static bool isWholeGame(const WTMap* document);
    // Noted in the shipped farm when it took the place of a damaged one: the server may still have that.
    static constexpr const char* FARM_LOST = "farm_lost";
    static bool isFarmLost(const WTMap* document);
    static std::int64_t getTime(const WTMap* document);       // when the player last changed it
    const std::string& getPath() const { return path_; }

private:
    bool store(const std::string& text);
    bool storeTwice(const std::string& text);
    void run();
    std::string path_;
    std::string stored_;                              // the last text written; for the writer, or while it rests
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
