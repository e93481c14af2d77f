// The game's small persistent values, by key, in one file. A change stays in memory until persist(); a writer of
// its own thread gathers the changes of two seconds into one write. May be asked from any thread.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <memory>

class WTArray;
class WTMap;

class WTUserDefaults : public WTObject {
public:
    static WTUserDefaults* sharedInstance();
    // Forgets everything; the next use reads the file anew. What was to be written is written first.
    static void purge();
    ~WTUserDefaults() override;
    static std::string getPersistedPath();

    void setKeyValue(const std::string& key, int value);
    void setKeyValue(const std::string& key, unsigned value);
    void setKeyValue(const std::string& key, std::int64_t value);
    void setKeyValue(const std::string& key, float value);
    void setKeyValue(const std::string& key, double value);
    void setKeyValue(const std::string& key, const std::string& value);
    void setKeyValue(const std::string& key, const char* value) { setKeyValue(key, std::string(value)); }
    // Keeps a copy: later changes of the object need another call.
    void setKeyValue(const std::string& key, const WTMap* value);
    void setKeyValue(const std::string& key, const WTArray* value);

    std::string getStringForKey(const std::string& key, const std::string& fallback) const;
    int getIntForKey(const std::string& key, int fallback) const;
    unsigned getUIntForKey(const std::string& key, unsigned fallback) const;
    std::int64_t getLongForKey(const std::string& key, std::int64_t fallback) const;
    float getFloatForKey(const std::string& key, float fallback) const;
    double getDoubleForKey(const std::string& key, double fallback) const;
    // Null when absent or of another kind. Not to be changed.
    Ref<WTMap> getMapForKey(const std::string& key) const;
    Ref<WTArray> getArrayForKey(const std::string& key) const;

    // Asks for a write that holds everything set until now.
    void persist();
    // The same at once, when the app may end any moment. False when it could not be written.
    bool flush();

private:
    WTUserDefaults();
    void store(const std::string& key, Ref<WTObject> value);
    void run();
    bool write();
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
