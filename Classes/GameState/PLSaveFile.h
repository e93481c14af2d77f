// The saved game on disk. A writer of its own thread puts each snapshot under a temporary name, flushes it and
// renames it, and keeps the one before; so there is a whole game on disk at every moment. A file that does not
// hold one is set aside and the one before is taken.
#pragma once

#include "engine/Object.h"

#include <functional>
#include <string>

class WTMap;

class PLSaveFile {
public:
    using Done = std::function<void(bool written)>;

    // The writer of the own farm's file in the documents folder.
    static PLSaveFile& shared();
    explicit PLSaveFile(std::string path);
    ~PLSaveFile();
    PLSaveFile(const PLSaveFile&) = delete;
    PLSaveFile& operator=(const PLSaveFile&) = delete;

    // Takes the text at once; `done` hears on the main thread whether its bytes are on disk. A snapshot that has
    // not begun to be written gives way to a newer one and shares its answer.
    void write(std::string text, Done done);
    // Waits until everything is written; false when the last write failed. The answers still come by frame.
    bool flush();

    // The newest whole game: the file, the one before it, or `shipped` (which is then written). Null: none.
    Ref<WTMap> load(const std::string& shipped);
    // Replaces the game from outside, as recovery does. Refuses a text that is no whole game.
    bool replace(const std::string& text);
    static bool isWholeGame(const WTMap* document);
    const std::string& getPath() const { return path_; }

private:
    bool store(const std::string& text);
    void run();
    std::string path_;
    struct Impl;
    Impl* impl_;
};
