/*
 * Changes the game's language and works out where pictures, texts and data files lie in the
 * bundle. A language change parses the catalogue first and touches gifts, quests, locale texts and
 * the saved choice only once that has succeeded. Paths are built below server_resources, mostly
 * from the path of a catalogue object found by its key. Other helpers check names and item keys,
 * pick the JSON file for a level band, and peel base64 layers off a file.
 */
#include "PLUtil.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLGiftManager.h"
#include "PLJsonManager.h"
#include "PLQuestManager.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGObject.h"
#include "VGUtil.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"

#include <algorithm>

// Language

static void refreshCatalogueUsers() {
    // Either manager may be absent, in which case its refresh is skipped.
    if (PLGiftManager* gifts = game()->getGiftManager()) gifts->reloadGiftMeta();
    if (PLQuestManager* quests = game()->getQuestManager()) quests->refreshMetaModelsForQuestManager();
}

// Returns the shared object map, or null when the stores could not be parsed, after putting the
// former language back. Choosing the language already in use skips the parsing but still
// refreshes, configures and saves everything else.
WTMap* PLUtil::changeCurrentLanguageWith(int language) {
    VGGameLoader* loader = VGGameLoader::sharedInstance();
    const int before = loader->getLangugeCodeNum();
    loader->changeLanguage(language);
    // The loader has to be switched before this call, which takes no language of its own.
    if (language != before && !loader->startStoresParsingForLanguage()) {
        loader->changeLanguage(before);              // whose catalogue stayed
        return nullptr;
    }
    refreshCatalogueUsers();
    // Language codes carry their underscore, so French loads "wt_local_fr". An empty code stands
    // for English and gets "_en".
    const std::string suffix = loader->getCurrentLanguageCode().empty() ? "_en" : loader->getCurrentLanguageCode();
    WTUtil::saveUserLanguage(suffix);
    WTLocaleManager::sharedInstance()->configure(getResourcePath("2/4/9/2", "wt_local" + suffix));
    WTUserDefaults::sharedInstance()->setKeyValue("currentLangCode", language);
    WTUserDefaults::sharedInstance()->persist();
    PLJsonManager::sharedPLJsonManager()->performLanguageChangeTasks();
    return VGObject::accessMap();
}

// The table starts at engine language 2, so 2 gives 13 and 15 gives 3. Numbers outside it give 0,
// the same as engine language 7.
int PLUtil::getLanguageCode(int engineLanguage) {
    constexpr int CODES[] = {13, 4, 5, 7, 6, 0, 8, 9, 2, 10, 11, 1, 12, 3};      // of 2 to 15
    return engineLanguage >= 2 && engineLanguage <= 15 ? CODES[engineLanguage - 2] : 0;
}

bool PLUtil::isFrench() { return VGGameLoader::sharedInstance()->getCurrentLanguageCode() == "_fr"; }

// Looks for the configured language whose langCode equals the loader's current one. Without a list
// or a match the path is empty.
std::string PLUtil::getLanguageFlagPath() {
    const WTMap* languages = VGGameConfig::sharedInstance()->getSupportedLanguages();
    const std::string code = VGUtil::getLanguageStringFromCode(VGGameLoader::sharedInstance()->getLangugeCodeNum());
    if (!languages) return "";
    for (const auto& [number, value] : *languages) {
        const auto* entry = dynamic_cast<const WTMap*>(value.get());
        if (WTMap::getStringValueForKey(entry, "langCode", "") == code) return WTMap::getStringValueForKey(entry, "flagImage", "");
    }
    return "";
}

// The key holds one %s for the edition's code; without a text of its own an edition uses the plain key.
std::string PLUtil::getLocalizedStringForReskin(const std::string& key) {
    const auto keyFor = [&](const std::string& code) { return replaceCharacters(key, "%s", code); };
    const std::string own = keyFor(VGGameConfig::sharedInstance()->getGameReskinCode());
    const std::string text = WTLocaleManager::sharedInstance()->getValueForKey(own);
    // Getting the key itself back is the sign that no text exists for it. The placeholder is then
    // replaced by nothing, so "title%s" is looked up as "title".
    return text == own ? WTLocaleManager::sharedInstance()->getValueForKey(keyFor("")) : text;
}

// Paths

std::string PLUtil::getResourcePath(const std::string& folder, const std::string& file) {
    return WTFileUtil::getBundledPathWithFile("server_resources/" + folder + "/" + file);
}

// A null object gives the bare picture name instead of a folder. Only type 2 adds the object's own
// check path to its folder.
std::string PLUtil::getResourceFolderPath(VGObject* object, int type) {
    if (!object) return "base.png";
    return "server_resources/" + object->getPath() + (type == 2 ? object->getResourceCheckPath(2) : "");
}

std::string PLUtil::getResourceFolderPath(const std::string& key, int type) {
    return getResourceFolderPath(VGObject::getObjectForKey(key), type);
}
std::string PLUtil::getResource(VGObject* object, const std::string& name) { return VGLoadUtil::getResourcePath(object, name); }

// For cards, popups and flights.
std::string PLUtil::getThumnailImagePath(const std::string& key) {
    VGObject* object = VGObject::getObjectForKey(key);
    return object ? getResource(object, object->getResourceCheckPath(1)) : "";
}

// Gems and coins have fixed pictures; other keys go through the catalogue, and one unknown there
// gives an empty path.
std::string PLUtil::getLargePicture(const std::string& key) {
    return key == GEMS_KEY ? "large_gem_icon.png" : key == COINS_KEY ? "large_coin_icon.png" : getThumnailImagePath(key);
}

std::string PLUtil::getInfoPicture(const std::string& key) {
    return key == GEMS_KEY ? "gem_info_icon.png" : key == COINS_KEY ? "coin_info_icon.png" : getThumnailImagePath(key);
}

// Accepts a single file name and no path: "a/b" fails at the slash and "../a" at its leading dot.
// Dots further on are allowed, as in "icon.png".
bool PLUtil::isPlainName(const std::string& name) {
    const auto allowed = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '.' || c == '_' || c == '-';
    };
    return !name.empty() && name.front() != '.' && std::ranges::all_of(name, allowed);
}

// Keeps the order and any duplicates of the list. A bad key is logged and dropped without losing
// the others: "1_4_2" passes, while "1_4_x" is a plain name but holds a letter. A null array gives
// an empty list.
std::vector<std::string> PLUtil::readItemKeys(const WTArray* keys) {
    std::vector<std::string> found;
    for (std::size_t i = 0; keys && i < keys->count(); ++i) {
        const std::string key = keys->getStringValueAtIndex(i, "");
        if (isPlainName(key) && key.find_first_not_of("0123456789_") == std::string::npos) found.push_back(key);
        else WTLog::log("\n LOG: the server names an item that cannot be one");
    }
    return found;
}

// Does not return null: a file that cannot be read or parsed is logged and replaced by an empty
// map, so callers can look up values and get their defaults.
Ref<WTMap> PLUtil::readDataFile(const std::string& itemKey, const std::string& file) {
    const std::string path = WTFileUtil::getBundledPathWithFile(getResourceFolderPath(itemKey, 2) + file);
    const Ref<WTMap> data = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(path)));
    if (!data) WTLog::log("\n LOG: the data file %s of %s cannot be read", file.c_str(), itemKey.c_str());
    return data ? data : makeRef<WTMap>();
}

// The listed numbers are the last levels of bands 1 to 5, so level 16 gives "_1.json" and level 17
// gives "_2.json".
std::string PLUtil::getJsonSuffixByLevel(int level) {
    int band = 1;
    for (const int last : {16, 24, 30, 36, 42}) {
        if (level <= last) return "_" + std::to_string(band) + ".json";
        ++band;
    }
    // Past 42 a new band starts every four levels: 43 to 46 give 6, and 47 gives (5 + 3) / 4 + 5 =
    // 7.
    return "_" + std::to_string((level - 42 + 3) / 4 + 5) + ".json";
}

// From 36 to 95 the bands are fifteen levels wide: 50 gives 14 / 15 + 2 = 2 and 51 gives 3.
// Everything up to 35 is band 1, and everything above 95 is band 6.
std::string PLUtil::getNPCJsonSuffixByLevel(int level) {
    const int band = level <= 35 ? 1 : level > 95 ? 6 : (level - 36) / 15 + 2;
    return "_" + std::to_string(band) + ".json";
}

// Without a slash rfind gives npos, and adding 1 wraps it to 0, so the whole text is returned.
std::string PLUtil::getFileNameFromPath(const std::string& path) { return path.substr(path.rfind('/') + 1); }

// The text may be encoded several times over, so it is decoded until nothing comes back. JSON ends
// the loop because its opening brace is outside the base64 alphabet. Each pass yields a shorter
// text, so the loop cannot run forever.
std::string PLUtil::decodeEncodedFileAtPath(const std::string& path) {
    std::string text = WTFileUtil::getStringFromFile(path);
    while (!text.empty()) {
        std::string decoded = base64_decode(text);
        if (decoded.empty()) break;
        text = std::move(decoded);
    }
    return text;
}
