// Announcements of the server to the players. They come with its configuration; at a start the player meets one, again
// for as many starts as it says, then the next one that began later. What he saw is noted for each platform in PLUserState.
#pragma once

#include "WTObject.h"

#include <string>

class PLResourceInfo;
class PLUserMessageMeta;
class WTArray;

class PLUserMessageManager : public WTObject {
public:
    static PLUserMessageManager* sharedInstance(bool create);
    static void releaseShared();
    PLUserMessageManager();
    ~PLUserMessageManager() override;

    // Replaces those of an earlier configuration. False without a list.
    bool loadMetaFromServerJson(const WTArray* messages);
    PLUserMessageMeta* getMetaModel(const std::string& id) const;

    // On demand, a message may be read as often as the player likes; else it is a start, which counts.
    PLUserMessageMeta* getCurrentActiveMessage(bool onDemand) const;
    PLUserMessageMeta* getAvailableMessage() const;   // the first one that he has not met
    bool isUserMessageAvailable(bool onDemand) const;
    void checkConditionsToShowPopUp(bool onDemand) const;
    void addToPopUpManager(PLUserMessageMeta* message, bool onDemand) const;

    // Pictures, for PLGameLoader::downloadResources
    void addResourceToDownload(const std::string& imageName);
    WTArray* getResourcesToDownload() const;          // null without messages
    PLResourceInfo* getResourceInfoForMetaModel(const PLUserMessageMeta* message) const;
    void updateMessagesWithImagePath();

private:
    Ref<WTArray> messages_, pictures_;
};
