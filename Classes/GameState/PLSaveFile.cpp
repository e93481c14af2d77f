#include "PLSaveFile.h"

#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/MainThread.h"

#include <condition_variable>
#include <cstdio>
#include <filesystem>
#include <mutex>
#include <optional>
#include <thread>
#include <unistd.h>
#include <utility>
#include <vector>

struct PLSaveFile::Impl {
    std::mutex lock;
    std::condition_variable wake, idle;
    std::optional<std::string> text;                  // the newest snapshot that waits
    std::vector<Done> waiting;
    bool writing = false, ending = false, lastWritten = true;
    std::thread writer;
};

PLSaveFile& PLSaveFile::shared() {
    static PLSaveFile file(WTFileUtil::getDocumentDirectoryPath() + "SampleGameState.json");
    return file;
}

PLSaveFile::PLSaveFile(std::string path) : path_(std::move(path)), impl_(new Impl) {}

PLSaveFile::~PLSaveFile() {
    {
        const std::lock_guard guard(impl_->lock);
        impl_->ending = true;
    }
    impl_->wake.notify_all();
    if (impl_->writer.joinable()) impl_->writer.join();       // what waits is written first
    delete impl_;
}

void PLSaveFile::write(std::string text, Done done) {
    {
        const std::lock_guard guard(impl_->lock);
        impl_->text = std::move(text);
        if (done) impl_->waiting.push_back(std::move(done));
        if (!impl_->writer.joinable()) impl_->writer = std::thread([this] { run(); });
    }
    impl_->wake.notify_one();
}

void PLSaveFile::run() {
    std::unique_lock guard(impl_->lock);
    while (true) {
        impl_->wake.wait(guard, [this] { return impl_->text || impl_->ending; });
        if (!impl_->text) return;
        const std::string text = *std::exchange(impl_->text, std::nullopt);
        const std::vector<Done> waiting = std::exchange(impl_->waiting, {});
        impl_->writing = true;
        guard.unlock();
        const bool written = store(text);
        for (const Done& done : waiting) MainThread::post([done, written] { done(written); });
        guard.lock();
        impl_->writing = false;
        impl_->lastWritten = written;
        impl_->idle.notify_all();
    }
}

bool PLSaveFile::flush() {
    std::unique_lock guard(impl_->lock);
    impl_->idle.wait(guard, [this] { return !impl_->text && !impl_->writing; });
    return impl_->lastWritten;
}

// The file under its name is whole here: it was either loaded or written by this class.
bool PLSaveFile::store(const std::string& text) {
    const std::string before = path_ + ".before";
    if (std::filesystem::exists(path_)) {
        ::unlink(before.c_str());
        // A second name for the same bytes; where the file system has no such thing, the next rename leaves a
        // moment without the file, for which load() takes the one before.
        if (::link(path_.c_str(), before.c_str()) != 0) ::rename(path_.c_str(), before.c_str());
    }
    const bool written = WTFileUtil::writeStringToFile(text, path_);
    if (!written) WTLog::log("\n LOG: the game could not be saved to %s (%zu bytes)", path_.c_str(), text.size());
    return written;
}

bool PLSaveFile::isWholeGame(const WTMap* document) {
    const auto* data = document ? dynamic_cast<const WTMap*>(document->getValueForKey("data")) : nullptr;
    const auto* user = data ? dynamic_cast<const WTMap*>(data->getValueForKey("user")) : nullptr;
    return user && user->getValueForKey("cid") && !WTMap::getStringValueForKey(user, "cid", "").empty() && dynamic_cast<const WTMap*>(data->getValueForKey("grid_objs"));
}

Ref<WTMap> PLSaveFile::load(const std::string& shipped) {
    flush();
    for (const std::string& name : {path_, path_ + ".before"}) {
        if (!std::filesystem::exists(name)) continue;
        const Ref<WTMap> document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(name)));
        if (isWholeGame(document)) return document;
        WTLog::log("\n LOG: %s holds no whole game and is set aside", name.c_str());
        ::rename(name.c_str(), (name + ".damaged").c_str());
    }
    const Ref<WTMap> document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(shipped));
    if (!isWholeGame(document)) return nullptr;
    if (!WTFileUtil::writeStringToFile(shipped, path_)) WTLog::log("\n LOG: the first game could not be written to %s", path_.c_str());
    return document;
}

bool PLSaveFile::replace(const std::string& text) {
    const Ref<WTMap> document = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text));
    if (!isWholeGame(document)) return false;
    flush();
    return store(text);
}
