// The server configuration as read: versions, the switches that close the game or force an update, where
// content lies, the versions of the stores. The game's subclass hands its tuning sections on.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTMap;

// populate may run again over old values, and freeMe brings back the empty state; check isLoaded
// before relying on the content.
class VGConfigObject : public WTObject {
public:
    VGConfigObject();
    ~VGConfigObject() override;
    virtual void populate(WTMap* payload);
    virtual void populateCustomObj(WTMap*) {}
    // Unlike the hook above, this one also runs for a payload without its section, so the argument
    // may be null.
    virtual void populateTopperObj(WTMap*) {}
    void freeMe();

    std::int64_t getTime() const { return time_; }
    void setTime(std::int64_t time) { time_ = time; }
    WTMap* getStores() const { return stores_; }                   // number in decimal to {"version", "file"}
    int getVersionForStoreId(const std::string& id) const;
    int getVersionForStoreId(unsigned id) const { return getVersionForStoreId(std::to_string(id)); }
    std::string getFileNameForStoreId(const std::string& id) const;
    std::string getFileNameForStoreId(unsigned id) const { return getFileNameForStoreId(std::to_string(id)); }
    bool isForceUpdate() const { return forceUpdate_; }
    // The document's version; under a forced update it is the lowest the app may have.
    float getAppVersion() const { return version_; }
    bool isLoaded() const { return loaded_; }
    std::string getGameURL() const;
    const std::string& getVersionUpdateText() const { return updateText_; }
    bool shouldCloseGame() const { return closeGame_; }
    const std::string& getGameCloseText() const { return closeText_; }
    const std::string& getStoragePath() const { return storagePath_; }
    // -1 if the document names none, 0 before reading and after freeMe.
    float getLastForceUpdateVersion() const { return lastForceUpdateVersion_; }
    bool getIsPortingEnabled() const { return portingEnabled_; }
    // -1 means no such limit; otherwise VGGameConfig::useAmazonServer answers false for users from
    // this number on.
    int getGooglePlayMinUserId() const { return googlePlayMinUserId_; }
    // Appended without a separator, so the storage path has to end in a slash: "content/" gives
    // "content/stores/".
    std::string getStoresUrl() const { return storagePath_ + "stores/"; }
    std::string getResourcesUrl() const { return storagePath_ + "assets/virtual_goods/"; }

private:
    std::int64_t time_ = 0;
    float version_ = 0, lastForceUpdateVersion_ = 0;
    bool forceUpdate_ = false, loaded_ = false, closeGame_ = false, portingEnabled_ = false;
    std::string gameUrl_, otherGameUrl_, updateText_, closeText_, storagePath_;
    // Belongs to the payload and is kept alive by this reference; null if the last payload read
    // had no Stores.
    Ref<WTMap> stores_;
    int googlePlayMinUserId_ = -1;
};
