// A message to the player: its texts, picture and what its button does. The game writes some itself, the others are
// announcements of the server (PLUserMessageManager), for players of some levels, versions and platforms and for a time.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class WTArray;
class WTMap;

enum kUserMessageActionEvent : int {
    kUserMessageUpdate = 1,                           // opens the game's page in the store, then quits
    kUserMessageQuit = 2,
    kUserMessageContinue = 3,
    kUserMessageBuyGems = 4,
    kUserMessageBuyCoins = 5,
    kUserMessageBuildShop = 6,                        // at the message's item
    kUserMessageClaimGems = 7,
    kUserMessageClaimDecoration = 8,
    kUserMessageLink = 9,
    kUserMessageStorePage = 10,                       // the same as the first
    kUserMessageLoadingReport = 11,
    kUserMessageCloseAll = 12,                        // with the popup below
};

class PLUserMessageMeta : public WTObject {
public:
    static constexpr const char* USUAL_IMAGE = "default";

    // An announcement.
    explicit PLUserMessageMeta(const WTMap* message);
    // A message of the game itself. No image gives the text all the room.
    PLUserMessageMeta(
        std::string title, std::string text, std::string image, std::string confirm, int action, std::string cancel, bool cross);
    ~PLUserMessageMeta() override;

    // In the player's language; an announcement that lacks it has none.
    std::string getTitle() const;
    std::string getMessage() const;
    std::string getConfirmButtonText() const;
    const std::string& getCancelText() const { return cancel_; }
    const std::string& getImageName() const { return imageName_; }    // below the server's storage
    const std::string& getImagePath() const { return imagePath_; }    // on this device, once that is known
    void setImagePath(const std::string& path) { imagePath_ = path; }
    int getAction() const { return action_; }
    bool isCrossShown() const { return cross_; }

    const std::string& getMessageId() const { return id_; }
    std::int64_t getStartTime() const { return start_; }
    std::int64_t getEndTime() const { return end_; }  // the first second without it
    int getMinLevel() const { return minLevel_; }
    float getMinTargetVersion() const { return minVersion_; }
    float getMaxTargetVersion() const { return maxVersion_; }
    int getAppearanceCount() const { return appearances_; }
    const WTArray* getPlatforms() const { return platforms_; }        // null: for none
    bool isPlatFormSupported(int platform) const;

    // What its button needs
    const std::string& getNewItemId() const { return newItem_; }      // or the link
    int getAwardedGems() const { return gems_; }
    const std::string& getRewardDecorationId() const { return decoration_; }

private:
    std::string title_, text_, confirm_, cancel_, imageName_, imagePath_, id_, newItem_, decoration_;
    Ref<WTMap> titles_, texts_, confirms_;            // by language, in place of the plain ones
    Ref<WTArray> platforms_;
    std::int64_t start_ = 0, end_ = 0;
    int action_ = 0, minLevel_ = 0, gems_ = 0, appearances_ = 0;
    float minVersion_ = 0, maxVersion_ = 0;
    bool cross_ = false;
};
