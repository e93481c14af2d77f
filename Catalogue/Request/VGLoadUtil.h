// What requests, catalogue and loader share: server addresses, the signed headers, paths of pictures and stores,
// names of localised columns.
#pragma once

#include <string>
#include <string_view>

class VGConfigObject;
class VGConnectObject;
class VGObject;
class VXNUser;
class WTMap;

class VGLoadUtil {
public:
    static std::string getSrvUrl(const std::string& path);
    static std::string getLogSrvUrl(const std::string& path);
    // The headers of a request with this body, signed once the configuration is known; the caller owns the map.
    static WTMap* getHeaderParamsN(const std::string& body);
    static std::string encodeURL(std::string_view text);
    // For one part of a path or one value of a query: nothing in it can end it.
    static std::string encodeURLComponent(std::string_view text);
    static std::string char2hex(char byte);

    // The picture of a catalogue object among the assets; "base.png" when it has none.
    static std::string getResourcePath(const VGObject* object, const std::string& fileName);
    static std::string getResourceSavePath(const VGObject* object);
    static std::string getStorePathForId(int storeId);
    static std::string getLocalName(const std::string& name);          // "name" + "_fr"
    static bool isUILeftAligned();

    static VXNUser* getSocialUser();
    static VGConfigObject* getConfigObj();
    static VGConnectObject* getConnectObj();
    static std::string getCurrLanguageCode();
    static int getLangugeCodeNum();
    static WTMap* getFinalParamsN(const WTMap* map);
    static std::string getStoreFileName(const std::string& a, const std::string& b);

    // Downloaded resources
    static bool shouldUpdateResource(const VGObject* object, short kind, const std::string& fileName);
    static void updateResourceVersion(const VGObject* object, short kind);
};
