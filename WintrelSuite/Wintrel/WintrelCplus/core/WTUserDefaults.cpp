/*
 * Keeps one map of boxed values in memory and writes it as JSON to a single file. Setters and
 * getters work on the map under the instance's lock; the disk is reached through write() alone,
 * either from the writer thread that persist() starts or straight from flush(). The instance
 * itself is made on first use and dropped by purge(), whose release waits for the writer. Where
 * locks are nested, `use` comes before the holder's `lock`, and `fileLock` before the instance's
 * `lock`; another order could deadlock.
 */
#include "WTUserDefaults.h"

#include "WTArray.h"
#include "WTDouble.h"
#include "WTFileUtil.h"
#include "WTFloat.h"
#include "WTInt.h"
#include "WTIntU.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTLong.h"
#include "WTMap.h"
#include "WTString.h"
#include "engine/Files.h"
#include "engine/MainThread.h"

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>
#include <utility>

struct WTUserDefaults::Impl {
    Ref<WTMap> values;
    mutable std::mutex lock;                       // values, wanted, ending
    std::mutex fileLock;                           // one write at a time, the newest last
    std::condition_variable wake;
    // `wanted` means that a write was asked for and has not begun; `ending` tells the writer to
    // leave once nothing is wanted.
    bool wanted = false, ending = false;
    std::thread writer;
};

namespace {

// Never destroyed: Java's threads may report something while the process ends.
struct TheSettings {
    std::mutex lock;                               // settings
    std::mutex use;                                // held by changeNow(), and by purge()
    Ref<WTUserDefaults> settings;
};

TheSettings& theSettings() {
    static TheSettings& instance = *new TheSettings;
    return instance;
}

}

// The raw pointer adds no reference: the holder keeps the instance alive until purge().
// changeNow() therefore holds `use` while it works with the pointer.
WTUserDefaults* WTUserDefaults::sharedInstance() {
    const std::lock_guard guard(theSettings().lock);
    if (!theSettings().settings) theSettings().settings = Ref<WTUserDefaults>::adopt(new WTUserDefaults());
    return theSettings().settings;
}

// The file is whole before anybody reads it anew: what another thread is noting is in it, and so is what waited.
void WTUserDefaults::purge() {
    const std::lock_guard unused(theSettings().use);
    // Declared outside the inner block so that the last reference goes after `lock` is free but
    // while `use` is still held. The destructor may wait for the disk, and changeNow() cannot
    // start on a new instance until that is over.
    Ref<WTUserDefaults> last;
    {
        const std::lock_guard guard(theSettings().lock);
        last = std::exchange(theSettings().settings, nullptr);
    }
}

std::string WTUserDefaults::getPersistedPath() { return WTFileUtil::getDocumentDirectoryPath() + "udefault.png"; }

WTUserDefaults::WTUserDefaults() : impl_(std::make_unique<Impl>()) {
    impl_->values = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(getPersistedPath())));
    // A text that gives no map means starting empty. `values` is thus not null after construction,
    // which the getters and change() rely on when they dereference it.
    if (!impl_->values) impl_->values = makeRef<WTMap>();
}

WTUserDefaults::~WTUserDefaults() {
    {
        const std::lock_guard guard(impl_->lock);
        // Set under the lock, or the writer could test its condition, miss the change and sleep
        // through the notification.
        impl_->ending = true;
    }
    impl_->wake.notify_all();
    // Joined without the lock, for run() needs it to finish. A write still wanted is done first;
    // changes without a persist() are not written.
    if (impl_->writer.joinable()) impl_->writer.join();
}

void WTUserDefaults::store(std::string_view key, Ref<WTObject> value) {
    const std::lock_guard guard(impl_->lock);
    impl_->values->setKeyValue(key, value);
}

void WTUserDefaults::setKeyValue(std::string_view key, int value) { store(key, makeRef<WTInt>(value)); }
void WTUserDefaults::setKeyValue(std::string_view key, unsigned value) { store(key, makeRef<WTIntU>(value)); }
void WTUserDefaults::setKeyValue(std::string_view key, std::int64_t value) { store(key, makeRef<WTLong>(value)); }
void WTUserDefaults::setKeyValue(std::string_view key, float value) { store(key, makeRef<WTFloat>(value)); }
void WTUserDefaults::setKeyValue(std::string_view key, double value) { store(key, makeRef<WTDouble>(value)); }
void WTUserDefaults::setKeyValue(std::string_view key, std::string_view value) { store(key, makeRef<WTString>(value)); }
void WTUserDefaults::setKeyValue(std::string_view key, const WTMap* value) {
    // The way through JSON text makes a new map that shares nothing with the caller's, and it is
    // finished before store() takes the lock.
    store(key, Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTJsonUtil::getStringFromMap(value))));
}
void WTUserDefaults::setKeyValue(std::string_view key, const WTArray* value) {
    store(key, Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(WTJsonUtil::getStringFromArray(value))));
}

std::string WTUserDefaults::getStringForKey(std::string_view key, std::string_view fallback) const {
    const std::lock_guard guard(impl_->lock);
    return WTMap::getStringValueForKey(impl_->values, key, fallback);
}

int WTUserDefaults::getIntForKey(std::string_view key, int fallback) const { return static_cast<int>(getLongForKey(key, fallback)); }
unsigned WTUserDefaults::getUIntForKey(std::string_view key, unsigned fallback) const {
    // Going through 64 bits keeps the upper half of the unsigned range: a fallback of 4000000000
    // comes back whole.
    return static_cast<unsigned>(getLongForKey(key, fallback));
}

std::int64_t WTUserDefaults::getLongForKey(std::string_view key, std::int64_t fallback) const {
    const std::lock_guard guard(impl_->lock);
    return WTMap::getLongValueForKey(impl_->values, key, fallback);
}

float WTUserDefaults::getFloatForKey(std::string_view key, float fallback) const {
    return static_cast<float>(getDoubleForKey(key, static_cast<double>(fallback)));
}

double WTUserDefaults::getDoubleForKey(std::string_view key, double fallback) const {
    const std::lock_guard guard(impl_->lock);
    return WTMap::getDoubleValueForKey(impl_->values, key, fallback);
}

Ref<const WTMap> WTUserDefaults::getMapForKey(std::string_view key) const {
    const std::lock_guard guard(impl_->lock);
    // The reference is taken while the lock is held, so the map outlives a later replacement of
    // its key and can be read without the lock.
    return impl_->values->getValueForKey<WTMap>(key);
}

Ref<const WTArray> WTUserDefaults::getArrayForKey(std::string_view key) const {
    const std::lock_guard guard(impl_->lock);
    return impl_->values->getValueForKey<WTArray>(key);
}

void WTUserDefaults::change(const Step& step) {
    // Held for the whole step. The mutex is not recursive, so a step that calls a getter or setter
    // of the settings would block itself.
    const std::lock_guard guard(impl_->lock);
    step(*impl_->values);
}

bool WTUserDefaults::changeNow(const Step& step) {
    if (!Files::hasWritablePath()) {
        // The step is captured by value because the caller's may be gone when the main thread gets
        // to it. The posted call runs the same check again.
        MainThread::post([step] { changeNow(step); });
        return false;
    }
    const std::lock_guard used(theSettings().use);
    WTUserDefaults* settings = sharedInstance();
    settings->change(step);
    if (settings->flush()) return true;
    // The failed write() has already cleared `wanted`, so another try has to be asked for; the
    // writer makes it about two seconds later.
    settings->persist();                           // the disk may have room again
    return false;
}

void WTUserDefaults::persist() {
    {
        const std::lock_guard guard(impl_->lock);
        impl_->wanted = true;
        // Started by the first persist() and joinable until the destructor joins it, so an
        // instance has one writer at most.
        if (!impl_->writer.joinable()) impl_->writer = std::thread([this] { run(); });
    }
    impl_->wake.notify_one();
}

// The two seconds run from the first request and later ones do not extend them: persist() at 0 s
// and at 1.5 s gives one write at 2 s. When the settings end, the pause is cut short and a wanted
// write still happens before the thread returns.
void WTUserDefaults::run() {
    std::unique_lock guard(impl_->lock);
    while (true) {
        impl_->wake.wait(guard, [this] { return impl_->wanted || impl_->ending; });
        if (!impl_->wanted) return;
        impl_->wake.wait_for(guard, std::chrono::seconds(2), [this] { return impl_->ending || !impl_->wanted; });
        if (!impl_->wanted) continue;              // written meanwhile
        // write() takes this lock itself, and the other threads need not wait for the disk.
        guard.unlock();
        write();
        guard.lock();
    }
}

bool WTUserDefaults::flush() { return write(); }

bool WTUserDefaults::write() {
    // Taken before the text is made: otherwise a thread with an older text could write after one
    // with a newer text.
    const std::lock_guard order(impl_->fileLock);
    std::string text;
    {
        const std::lock_guard guard(impl_->lock);
        // Cleared in the same locked step that makes the text. A persist() that comes later sets
        // it again and so gets a write of its own.
        impl_->wanted = false;
        text = WTJsonUtil::getStringFromMap(impl_->values);
    }
    const std::string path = getPersistedPath();
    const bool written = WTFileUtil::writeStringToFile(text, path);
    if (written) WTLog::log("\n DEBUG: File persisted at path %s", path.c_str());
    else WTLog::log("\n DEBUG: The settings could not be written to %s", path.c_str());
    return written;
}
