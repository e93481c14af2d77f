#include "PLSaveFile.h"

#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Files.h"
#include "engine/MainThread.h"

#include <atomic>
#include <condition_variable>
#include <cstdio>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

static constexpr const char *BEFORE = ".before", *DAMAGED = ".damaged", *REFUSED = ".refused";

struct PLSaveFile::Impl {
    std::mutex lock;
    std::condition_variable wake, idle;
    Ref<const WTMap> document;                        // the newest snapshot that waits
    std::vector<Done> waiting;
    bool writing = false, ending = false, toBoth = false;
    std::atomic<int> failures = 0;                    // in a row
    std::atomic<bool> warned = false;                 // of these
    std::thread writer;
};

static std::unique_ptr<PLSaveFile> ownFarm;

PLSaveFile& PLSaveFile::shared() {
    if (!ownFarm) ownFarm = std::make_unique<PLSaveFile>(WTFileUtil::getDocumentDirectoryPath() + "SampleGameState.json");
    return *ownFarm;
}

void PLSaveFile::releaseShared() { ownFarm = nullptr; }
PLSaveFile::PLSaveFile(std::string path) : path_(std::move(path)), impl_(std::make_unique<Impl>()) {}

PLSaveFile::~PLSaveFile() {
    {
        const std::lock_guard guard(impl_->lock);
        impl_->ending = true;
    }
    impl_->wake.notify_all();
    if (impl_->writer.joinable()) impl_->writer.join();       // what waits is written first
}

void PLSaveFile::write(const WTMap* document, Done done, bool toBoth) {
    Ref<const WTMap> older = document;                // let go of outside the lock
    {
        const std::lock_guard guard(impl_->lock);
        std::swap(impl_->document, older);
        impl_->toBoth = impl_->toBoth || toBoth;
        if (done) impl_->waiting.push_back(std::move(done));
        if (!impl_->writer.joinable()) impl_->writer = std::thread([this] { run(); });
    }
    impl_->wake.notify_one();
}

void PLSaveFile::run() {
    std::unique_lock guard(impl_->lock);
    while (true) {
        impl_->wake.wait(guard, [this] { return impl_->document || impl_->ending; });
        if (!impl_->document) return;
        Ref<const WTMap> document = std::exchange(impl_->document, nullptr);
        std::vector<Done> waiting = std::exchange(impl_->waiting, {});
        const bool toBoth = std::exchange(impl_->toBoth, false);
        impl_->writing = true;
        guard.unlock();
        const std::string text = WTJsonUtil::getStringFromMap(document);
        const bool written = toBoth ? storeTwice(text) : store(text);
        impl_->failures = written ? 0 : impl_->failures + 1;
        if (written) impl_->warned = false;
        if (written) WTLog::log("\n LOG: saved %s, the game of %lld", path_.c_str(), static_cast<long long>(getTime(document)));
        document = nullptr;
        // What an answer holds must go on the main thread: it is moved there, not copied.
        for (Done& done : waiting) MainThread::post([answer = std::move(done), written] { answer(written); });
        waiting.clear();
        guard.lock();
        impl_->writing = false;
        impl_->idle.notify_all();
    }
}

bool PLSaveFile::flush() {
    std::unique_lock guard(impl_->lock);
    impl_->idle.wait(guard, [this] { return !impl_->document && !impl_->writing; });
    return impl_->failures == 0;
}

bool PLSaveFile::takeWarning() {
    constexpr int BEARABLE = 2;                       // a disk may be busy or full for a moment
    return impl_->failures > BEARABLE && !impl_->warned.exchange(true);
}

// The file under its name is whole here: it was either loaded or written by this class. So it becomes the one before, and in
// the moment without a file load() takes that. A farm at rest has nothing to add.
bool PLSaveFile::store(const std::string& text) {
    if (text == stored_ && Files::exists(path_)) return true;
    const bool written = Files::write(path_, text, path_ + BEFORE);
    if (!written) WTLog::warn("the game could not be saved to %s (%zu bytes)", path_.c_str(), text.size());
    stored_ = written ? text : "";
    return written;
}

bool PLSaveFile::storeTwice(const std::string& text) {
    if (!store(text)) return false;
    const bool written = WTFileUtil::writeStringToFile(text, path_ + BEFORE);
    if (!written) WTLog::warn("the game could not be saved to %s a second time", path_.c_str());
    return written;
}

bool PLSaveFile::isWholeGame(const WTMap* document) {
    const auto* data = document ? document->getValueForKey<WTMap>("data") : nullptr;
    const auto* user = data ? data->getValueForKey<WTMap>("user") : nullptr;
    return user && !WTMap::getStringValueForKey(user, "cid", "").empty();
}

bool PLSaveFile::isFarmLost(const WTMap* document) { return document && document->getValueForKey(FARM_LOST); }

std::int64_t PLSaveFile::getTime(const WTMap* document) {
    return isWholeGame(document)
               ? WTMap::getLongValueForKey(document->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user"), "updated", 0)
               : 0;
}

// Barn and silo stand on every farm. Without them the game opens as an empty meadow.
static bool holdsFarm(const WTMap* document) {
    const WTMap* placed = mapIn(mapIn(document, "data"), "grid_objs");
    return mapIn(placed, "barn") && mapIn(placed, "silo");
}

static void setAside(const std::string& name, const char* as) { ::rename(name.c_str(), (name + as).c_str()); }

bool PLSaveFile::load(const std::string& shipped, const std::function<bool(WTMap*)>& take) {
    flush();
    stored_.clear();
    bool damaged = false;
    std::vector<std::string> refused;
    std::vector<std::pair<std::string, Ref<WTMap>>> bare;      // level and coins without a farm: better than nothing
    const auto accepts = [&](const std::string& name, WTMap* game) {
        if (!take(game)) {
            WTLog::warn("the game in %s could not be loaded", name.c_str());
            refused.push_back(name);
            return false;
        }
        // The next save would bury the game that only this version of the app cannot read.
        for (const std::string& other : refused) setAside(other, REFUSED);
        return true;
    };
    for (const std::string& name : {path_, path_ + BEFORE}) {
        if (!Files::exists(name)) continue;
        const std::optional<std::string> text = Files::read(name);
        // Another start may read it: it must not be taken for a farm that is lost.
        if (!text) return false;
        const Ref<WTMap> document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(*text));
        if (!isWholeGame(document)) {
            WTLog::warn("%s holds no whole game and is set aside", name.c_str());
            damaged = true;
            setAside(name, DAMAGED);
        } else if (!holdsFarm(document)) {
            document->deleteValueForKey(FARM_LOST);   // from an earlier version, which asked the server for such a farm too
            bare.emplace_back(name, document);
        } else if (accepts(name, document)) {
            for (const auto& [other, game] : bare) {
                WTLog::warn("%s holds no farm and is set aside for the one before it", other.c_str());
                setAside(other, DAMAGED);
            }
            return true;
        }
    }
    for (const auto& [name, game] : bare) {
        WTLog::warn("%s holds no farm, and neither does any other file here", name.c_str());
        if (accepts(name, game)) return true;
    }
    if (!refused.empty()) return false;
    const Ref<WTMap> document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(shipped));
    if (!isWholeGame(document)) return false;
    std::string first = shipped;
    // An earlier start may have set the files aside and got no further.
    if (damaged || Files::exists(path_ + DAMAGED) || Files::exists(path_ + BEFORE + DAMAGED)) {
        WTLog::warn("the farm is lost on this device, a new one begins");
        document->setInt(FARM_LOST, 1);
        first = WTJsonUtil::getStringFromMap(document);
    }
    if (!take(document)) return false;
    if (!WTFileUtil::writeStringToFile(first, path_)) WTLog::warn("the first game could not be written to %s", path_.c_str());
    return true;
}

bool PLSaveFile::replace(const std::string& text) {
    const Ref<WTMap> document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text));
    if (!isWholeGame(document)) return false;
    flush();
    std::string game = text;
    if (isFarmLost(document)) {
        // It was made from the farm of a player who had lost his: he asked for this one, whatever the server has.
        document->deleteValueForKey(FARM_LOST);
        game = WTJsonUtil::getStringFromMap(document);
    }
    return holdsFarm(document) ? store(game) : storeTwice(game);
}
