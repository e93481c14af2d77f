/*
 * Builds addresses, headers, paths and names from the shared configuration and loader, and decides
 * whether a resource has to be fetched. It keeps no state of its own: the installed resource
 * versions lie in WTUserDefaults, where updateResourceVersion writes them and shouldUpdateResource
 * reads them under the same key. Maps returned by the methods ending in N are detached, so the
 * caller has to adopt or release them.
 */
#include "VGLoadUtil.h"

#include "VGConfigObject.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "VGObject.h"
#include "VGUtil.h"
#include "VXNUser.h"
#include "WTFileUtil.h"
#include "WTFloat.h"
#include "WTInt.h"
#include "WTLongLong.h"
#include "WTMap.h"
#include "WTServerDigest.h"
#include "WTShort.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "WTZipUtil.h"
#include "engine/Files.h"

// Both conditions must hold; another game code keeps the ordinary addresses even with the switch
// on.
static bool usesAmazonAddresses() {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    return config->getGameCode() == "SNZ" && config->useAmazonServer();
}

std::string VGLoadUtil::getSrvUrl(const std::string& path) {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    return (usesAmazonAddresses() ? config->getAmazonGameServerUrl() : config->getGameServerURL()) + path;
}

std::string VGLoadUtil::getLogSrvUrl(const std::string& path) {
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    return (usesAmazonAddresses() ? config->getAmazonGameLogServerUrl() : config->getGameLogServerURL()) + path;
}

WTMap* VGLoadUtil::getHeaderParamsN(const std::string& body) {
    Ref<WTMap> headers = makeRef<WTMap>();
    const VGGameConfig* config = VGGameConfig::sharedInstance();
    VGGameLoader* loader = VGGameLoader::sharedInstance();
    const int platform = WTUtil::getDevicePlatform();
    headers->setString("X-ZEV-GAME-CODE", config->getGameCode());
    headers->setKeyValue("X-ZEV-GAME-VERSION", makeRef<WTFloat>(WTUtil::getBundledVersion()));
    // Without a user the request carries no user key, type, timestamp or checksum.
    if (const VXNUser* user = getSocialUser()) {
        const auto type = static_cast<short>(user->getUserType());
        headers->setString("X-ZEV-USER-KEY", user->getUserKey());
        headers->setKeyValue("X-ZEV-USER-TYPE", makeRef<WTShort>(type));
        // Up to and including the GetConfig state the headers go out without timestamp and
        // checksum.
        if (loader->getLoaderState() > kVGGameLoaderState_GetConfig) {
            // Read once, so that the timestamp header and the digest hold the same number.
            const std::int64_t time = loader->getServerTime();
            headers->setKeyValue("X-ZEV-TIMESTAMP", makeRef<WTLongLong>(time));
            // The digest covers game code, time, version, user key, user type, platform and body,
            // joined in this order without separators. The body must be the very text that is
            // sent, or the digest will not match it.
            headers->setString(
                "X-ZEV-CHECKSUM", WTServerDigest::getDigest(config->getGameCode() + std::to_string(time) +
                                                            WTUtil::floatToString(WTUtil::getBundledVersion()) + user->getUserKey() +
                                                            std::to_string(type) + std::to_string(platform) + body));
        }
    }
    headers->setKeyValue("X-ZEV-LANG-CODE", makeRef<WTShort>(static_cast<short>(loader->getLangugeCodeNum())));
    headers->setKeyValue("X-ZEV-DEVICE-PLATFORM", makeRef<WTInt>(platform));
    headers->setKeyValue("X-ZEV-GAME-ID", makeRef<WTInt>(config->getGameId()));
    return headers.detach();
}

std::string VGLoadUtil::char2hex(char byte) {
    constexpr const char* DIGITS = "0123456789abcdef";
    // Goes through unsigned char because a plain char may be negative and would then index before
    // the digits. The byte 0xE9 gives 14 and 9, so "e9".
    const auto value = static_cast<unsigned char>(byte);
    return {DIGITS[value >> 4], DIGITS[value & 15]};
}

std::string VGLoadUtil::encodeURL(std::string_view text) {
    std::string encoded;
    for (const char c : text) {
        const bool letterOrDigit = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
        // Leaves the characters that structure an address, such as / ? & and =, as they are, so
        // this suits a whole path with its query. A percent sign is escaped: text that is already
        // encoded gets encoded twice, "%20" becoming "%2520".
        if (letterOrDigit || std::string_view("!&'()*/=?_~").find(c) != std::string_view::npos) encoded += c;
        else encoded += "%" + char2hex(c);
    }
    return encoded;
}

std::string VGLoadUtil::encodeURLComponent(std::string_view text) {
    std::string encoded;
    for (const char c : text) {
        const bool letterOrDigit = (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
        // Escapes the separators too: "a&b" becomes "a%26b". Text outside ASCII is escaped byte by
        // byte.
        if (letterOrDigit || std::string_view("-._~").find(c) != std::string_view::npos) encoded += c;
        else encoded += "%" + char2hex(c);
    }
    return encoded;
}

std::string VGLoadUtil::getResourcePath(const VGObject* object, const std::string& fileName) {
    if (object) {
        // The folder under server_resources comes first and wins when both hold the file.
        for (const std::string& folder : {"server_resources/" + object->getPath(), object->getPath()}) {
            const std::string path = WTFileUtil::getBundledPathWithFile(folder + "/" + fileName);
            if (!path.empty() && WTFileUtil::doFileExist(path)) return path;
        }
    }
    return WTFileUtil::getBundledPathWithFile("base.png");
}

std::string VGLoadUtil::getResourceSavePath(const VGObject* object) {
    return VGUtil::getResourcesPath() + (object ? object->getPath() : "");
}
std::string VGLoadUtil::getStorePathForId(int storeId) { return VGUtil::getStoresPath() + std::to_string(storeId) + ".sqlite"; }
std::string VGLoadUtil::getLocalName(const std::string& name) { return name + getCurrLanguageCode(); }
bool VGLoadUtil::isUILeftAligned() { return VGUtil::isLanguageLeftAligned(getCurrLanguageCode()); }

VXNUser* VGLoadUtil::getSocialUser() { return VGGameLoader::sharedInstance()->getSocialUser(); }
VGConfigObject* VGLoadUtil::getConfigObj() { return VGGameLoader::sharedInstance()->getConfigObj(); }
VGConnectObject* VGLoadUtil::getConnectObj() { return VGGameLoader::sharedInstance()->getConnectObj(); }
std::string VGLoadUtil::getCurrLanguageCode() { return VGGameLoader::sharedInstance()->getCurrentLanguageCode(); }
int VGLoadUtil::getLangugeCodeNum() { return VGGameLoader::sharedInstance()->getLangugeCodeNum(); }

WTMap* VGLoadUtil::getFinalParamsN(const WTMap* map) {
    Ref<WTMap> copy = makeRef<WTMap>();
    // A null map gives an empty one, and keys without a value are dropped.
    if (map)
        for (const auto& [key, value] : *map)
            if (value) copy->setKeyValue(key, value);
    return copy.detach();
}

std::string VGLoadUtil::getStoreFileName(const std::string& a, const std::string& b) {
    const VXNUser* user = getSocialUser();
    // Without a user the last number is 0, as in "a_b_0".
    return a + "_" + b + "_" + std::to_string(user ? user->getUserType() : 0);
}

// Call this once the new files are in place: afterwards shouldUpdateResource takes an existing
// file for the recorded version and asks for no update. Persisted at once, so the record outlasts
// the run.
void VGLoadUtil::updateResourceVersion(const VGObject* object, short kind) {
    if (!object) return;
    WTUserDefaults::sharedInstance()->setKeyValue(object->getKey() + "_" + std::to_string(kind), object->getResourceVersion(kind));
    WTUserDefaults::sharedInstance()->persist();
}

// More than a question: for a local resource of kind 2 it may unpack the bundled archive and
// delete it. True means that the resource still has to be fetched.
bool VGLoadUtil::shouldUpdateResource(const VGObject* object, short kind, const std::string& fileName) {
    if (!object) return false;
    const std::string checkPath = object->getResourceCheckPath(kind);
    const std::string installed = VGUtil::getResourcesPath() + object->getPath() + "/" + checkPath;
    if (!object->isResourceLocal(kind)) {
        // Nothing recorded counts as version 0. With 3 recorded and 4 in the catalogue an update
        // is due, and so it is when the file is gone.
        const int version = WTUserDefaults::sharedInstance()->getIntForKey(object->getKey() + "_" + std::to_string(kind), 0);
        return version < object->getResourceVersion(kind) || !WTFileUtil::doFileExist(installed);
    }
    // Nothing to do when there is no file to check, or when the bundle holds it already unpacked.
    if (checkPath.empty() || !WTFileUtil::getBundledPathWithFile(object->getPath() + "/" + checkPath).empty()) return false;
    if (kind == 2) {
        const std::string target = VGUtil::getResourcesPath() + "/" + object->getPath() + checkPath;
        const float copied = WTUserDefaults::sharedInstance()->getFloatForKey("AssestsCopiedForVersion", 0);
        // Both must hold to skip the unpacking. After an app update from 1.4 to 1.5 the recorded
        // 1.4 is too low, so the archive is unpacked again over an existing file.
        if (WTFileUtil::doFileExist(target) && copied >= WTUtil::getBundledVersion()) return false;
        const std::string archive = WTFileUtil::getBundledPathWithFile(object->getPath() + "/" + fileName);
        if (!archive.empty() && WTFileUtil::doFileExist(archive)) {
            const bool unpacked = WTZipUtil::unzipInPlaceOf(archive, target);
            // The copy alone: where a full disk took none, this is the app's own, and it has no other.
            const bool isCopy = Files::assetOf(archive) != archive;
            // A copy that failed to unpack is deleted on every platform; one that did unpack stays
            // on platform 1.
            if (isCopy && (!unpacked || WTUtil::getDevicePlatform() != 1)) WTFileUtil::deleteFileAtPath(archive);
            return !unpacked;
        }
    }
    // Reached by local resources of other kinds, and by kind 2 without an archive: the file's
    // presence decides.
    return !WTFileUtil::doFileExist(installed);
}
