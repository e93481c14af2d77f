/*
 * Copies the server configuration from its parsed form into fields and passes the tuning, leader
 * and event sections on. populate reads the plain values first, gives up if there are no Stores,
 * then calls the two hooks of the subclass and the event manager, and lastly thins out the stores.
 * loaded_ is set at the very end and is what VGConfigHandler goes by.
 */
#undef BELOW_Classes     // a new event goes on to the game
#include "VGConfigObject.h"

#include "PLEventConfigManager.h"
#include "VGGameLoader.h"
#include "WTMap.h"
#include "engine/Application.h"
#include "engine/Clock.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

VGConfigObject::VGConfigObject() = default;
VGConfigObject::~VGConfigObject() = default;

void VGConfigObject::populate(WTMap* payload) {
    if (!payload) return;
    const WTMap* global = mapIn(payload, "GlobalConfig");
    version_ = static_cast<float>(WTMap::getDoubleValueForKey(global, "version", 1));
    forceUpdate_ = WTMap::getBoolValueForKey(global, "forceupdate", false);
    gameUrl_ = WTMap::getStringValueForKey(global, "gameurl", "");
    otherGameUrl_ = WTMap::getStringValueForKey(global, "gameurl2", "");
    updateText_ = WTMap::getStringValueForKey(global, "versionupdatetext", "");
    closeGame_ = WTMap::getBoolValueForKey(global, "close_game", false);
    closeText_ = WTMap::getStringValueForKey(global, "game_close_msg", "");
    lastForceUpdateVersion_ = static_cast<float>(WTMap::getDoubleValueForKey(global, "last_forceupdate_version", -1));
    const WTMap* game = mapIn(payload, "GameConfig");
    // Limited to the range from 0 to Clock::LATEST, so -5 becomes 0.
    time_ = std::clamp<std::int64_t>(WTMap::getLongValueForKey(game, "time", 0), 0, Clock::LATEST);
    storagePath_ = WTMap::getStringValueForKey(game, "storage_path", "");
    stores_ = game ? mapIn(game, "Stores") : nullptr;
    // Cleared before the early return, so that a failed second reading does not pass for the
    // earlier success.
    loaded_ = false;
    if (!stores_) return;

    // The hook gets the whole payload, because the game also reads sections beside CustomConfig;
    // without CustomConfig those are not passed on either.
    if (const WTMap* custom = mapIn(payload, "CustomConfig")) {
        populateCustomObj(payload);
        portingEnabled_ = WTMap::getBoolValueForKey(custom, "is_porting_enabled", false);
        googlePlayMinUserId_ = WTMap::getIntValueForKey(custom, "google_play_min_user_id", -1);
    }
    populateTopperObj(mapIn(payload, "topper_info"));
    if (WTMap* event = mapIn(payload, "EventConfig")) PLEventConfigManager::getSharedEventConfigManager(true)->populateEventConfig(event);
    // The names are gathered first, since deleting entries while the loop walks the map could
    // invalidate its iterator.
    std::vector<std::string> unused;
    for (const auto& [id, store] : *stores_)
        if (!VGGameLoader::sharedInstance()->isStoreLiable(std::atoi(id.c_str()))) unused.push_back(id);
    for (const std::string& id : unused) stores_->deleteValueForKey(id);
    loaded_ = !storagePath_.empty();
}

// Clears loaded_ with the rest, so the next start reads a document again; the game constants keep
// their values.
void VGConfigObject::freeMe() {
    time_ = 0;
    version_ = lastForceUpdateVersion_ = 0;
    forceUpdate_ = loaded_ = closeGame_ = portingEnabled_ = false;
    for (std::string* text : {&gameUrl_, &otherGameUrl_, &updateText_, &closeText_, &storagePath_}) text->clear();
    stores_ = nullptr;
    googlePlayMinUserId_ = -1;
}

int VGConfigObject::getVersionForStoreId(const std::string& id) const {
    const auto* store = stores_ ? dynamic_cast<const WTMap*>(stores_->getValueForKey(id)) : nullptr;
    return store ? WTMap::getIntValueForKey(store, "version", 0) : 0;
}

std::string VGConfigObject::getFileNameForStoreId(const std::string& id) const {
    const auto* store = stores_ ? dynamic_cast<const WTMap*>(stores_->getValueForKey(id)) : nullptr;
    return store ? WTMap::getStringValueForKey(store, "file", "") : "";
}

std::string VGConfigObject::getGameURL() const {
    const int platform = Application::getTargetPlatform();
    // 4 and 5 are also the platforms for which VGGameConfig reads ios_settings.
    return platform == 4 || platform == 5 ? gameUrl_ : otherGameUrl_;
}
