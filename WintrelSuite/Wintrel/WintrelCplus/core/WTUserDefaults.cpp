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

#include <chrono>
#include <condition_variable>
#include <mutex>
#include <thread>

struct WTUserDefaults::Impl {
    Ref<WTMap> values;
    mutable std::mutex lock;                       // values, wanted, ending
    std::mutex fileLock;                           // one write at a time, the newest last
    std::condition_variable wake;
    bool wanted = false, ending = false;
    std::thread writer;
};

namespace {

Ref<WTUserDefaults>& instance() {
    static Ref<WTUserDefaults> settings;
    return settings;
}

}

WTUserDefaults* WTUserDefaults::sharedInstance() {
    static std::mutex creation;
    const std::lock_guard guard(creation);
    if (!instance()) instance() = Ref<WTUserDefaults>::adopt(new WTUserDefaults());
    return instance();
}

void WTUserDefaults::purge() { instance() = nullptr; }
std::string WTUserDefaults::getPersistedPath() { return WTFileUtil::getDocumentDirectoryPath() + "udefault.png"; }

WTUserDefaults::WTUserDefaults() : impl_(std::make_unique<Impl>()) {
    impl_->values = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(getPersistedPath())));
    if (!impl_->values) impl_->values = makeRef<WTMap>();
}

WTUserDefaults::~WTUserDefaults() {
    {
        const std::lock_guard guard(impl_->lock);
        impl_->ending = true;
    }
    impl_->wake.notify_all();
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
    return impl_->values->getValueForKey<WTMap>(key);
}

Ref<const WTArray> WTUserDefaults::getArrayForKey(std::string_view key) const {
    const std::lock_guard guard(impl_->lock);
    return impl_->values->getValueForKey<WTArray>(key);
}

void WTUserDefaults::persist() {
    {
        const std::lock_guard guard(impl_->lock);
        impl_->wanted = true;
        if (!impl_->writer.joinable()) impl_->writer = std::thread([this] { run(); });
    }
    impl_->wake.notify_one();
}

void WTUserDefaults::run() {
    std::unique_lock guard(impl_->lock);
    while (true) {
        impl_->wake.wait(guard, [this] { return impl_->wanted || impl_->ending; });
        if (!impl_->wanted) return;
        impl_->wake.wait_for(guard, std::chrono::seconds(2), [this] { return impl_->ending || !impl_->wanted; });
        if (!impl_->wanted) continue;              // written meanwhile
        guard.unlock();
        write();
        guard.lock();
    }
}

bool WTUserDefaults::flush() { return write(); }

bool WTUserDefaults::write() {
    const std::lock_guard order(impl_->fileLock);
    std::string text;
    {
        const std::lock_guard guard(impl_->lock);
        impl_->wanted = false;
        text = WTJsonUtil::getStringFromMap(impl_->values);
    }
    const std::string path = getPersistedPath();
    const bool written = WTFileUtil::writeStringToFile(text, path);
    if (written) WTLog::log("\n DEBUG: File persisted at path %s", path.c_str());
    else WTLog::log("\n DEBUG: The settings could not be written to %s", path.c_str());
    return written;
}
