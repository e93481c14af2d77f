// The game's small persistent values, by key, in one file. A change stays in memory until persist(); a writer of
// its own thread gathers the changes of two seconds into one write. May be asked from any thread.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <functional>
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

    void setKeyValue(std::string_view key, int value);
    void setKeyValue(std::string_view key, unsigned value);
    void setKeyValue(std::string_view key, std::int64_t value);
    void setKeyValue(std::string_view key, float value);
    void setKeyValue(std::string_view key, double value);
    void setKeyValue(std::string_view key, std::string_view value);
    // Keeps a copy: later changes of the object need another call.
    void setKeyValue(std::string_view key, const WTMap* value);
    void setKeyValue(std::string_view key, const WTArray* value);

    std::string getStringForKey(std::string_view key, std::string_view fallback) const;
    int getIntForKey(std::string_view key, int fallback) const;
    unsigned getUIntForKey(std::string_view key, unsigned fallback) const;
    std::int64_t getLongForKey(std::string_view key, std::int64_t fallback) const;
    float getFloatForKey(std::string_view key, float fallback) const;
    double getDoubleForKey(std::string_view key, double fallback) const;
    // Null when absent or of another kind.
    Ref<const WTMap> getMapForKey(std::string_view key) const;
    Ref<const WTArray> getArrayForKey(std::string_view key) const;

    // Several values in one step: no other thread sees a part of it, and no write holds one. A map or a list among them is
    // replaced, never changed, for others may be reading it. The step asks the values it is given, not the settings.
    using Step = std::function<void(WTMap& values)>;
    void change(const Step& step);
    // The same for what nobody reports again, from any thread: it is on the disk when this returns. False when it could not
    // be written, and waits for the next write; or when the game's folder is not known yet, and it waits for the first frame.
    static bool changeNow(const Step& step);

    // Asks for a write that holds everything set until now.
    void persist();
    // The same at once, when the app may end any moment. False when it could not be written.
    bool flush();

private:
    WTUserDefaults();
    void store(std::string_view key, Ref<WTObject> value);
    void run();
    bool write();
    struct Impl;
    std::unique_ptr<Impl> impl_;
};
