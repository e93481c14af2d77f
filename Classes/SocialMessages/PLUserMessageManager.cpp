/*
 * Keeps the server's announcements and decides which one the player meets. A new configuration
 * replaces the list, and the pictures it names are gathered for downloading; once they are saved,
 * the messages get their paths on the device. The choice goes by the id and count noted in the
 * user's state: the last message met stays until its appearances are used up or its time is over,
 * then the earliest later one follows. Choosing changes nothing here, as the popup does the
 * counting.
 */
#include "PLUserMessageManager.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLResourceInfo.h"
#include "PLUser.h"
#include "PLUserMessageMeta.h"
#include "PLUserMessagePopUp.h"
#include "PLUserState.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUtil.h"

namespace {

constexpr float ASKED_FOR = 0, PLACE_IN_QUEUE = 4;

Ref<PLUserMessageManager> theUserMessageManager;

// The end is exclusive: a message from 100 to 200 shows at 100 and at 199, no longer at 200.
bool isInItsTime(const PLUserMessageMeta* message) {
    const std::int64_t now = ::now();
    return message->getStartTime() <= now && now < message->getEndTime();
}

bool isForPlayer(const PLUserMessageMeta* message) {
    const float version = WTUtil::getBundledVersion();
    // Both version bounds are inclusive, whereas the level has just a lower one.
    return game()->getUser()->getLevel() >= message->getMinLevel() && message->getMinTargetVersion() <= version &&
           version <= message->getMaxTargetVersion() && message->isPlatFormSupported(WTUtil::getDevicePlatform());
}

// These are for one time, or end the game: not for reading again.
bool isForOnce(int action) {
    return action == kUserMessageUpdate || action == kUserMessageQuit || action == kUserMessageClaimGems ||
           action == kUserMessageClaimDecoration;
}

}

PLUserMessageManager* PLUserMessageManager::sharedInstance(bool create) {
    if (!theUserMessageManager && create) theUserMessageManager = makeRef<PLUserMessageManager>();
    return theUserMessageManager;
}

void PLUserMessageManager::releaseShared() { theUserMessageManager = nullptr; }
PLUserMessageManager::PLUserMessageManager() = default;
PLUserMessageManager::~PLUserMessageManager() = default;

bool PLUserMessageManager::loadMetaFromServerJson(const WTArray* messages) {
    if (!messages) return false;
    messages_ = makeRef<WTArray>();
    // The old pictures go with the old messages; addResourceToDownload starts a new list at the
    // first name.
    pictures_ = nullptr;
    for (std::size_t i = 0; i < messages->count(); ++i) {
        const auto* entry = messages->getValueAtIndex<WTMap>(i);
        if (!entry) continue;
        const Ref<PLUserMessageMeta> message = makeRef<PLUserMessageMeta>(entry);
        messages_->addValue(message);
        addResourceToDownload(message->getImageName());
    }
    return true;
}

PLUserMessageMeta* PLUserMessageManager::getMetaModel(const std::string& id) const {
    for (std::size_t i = 0; messages_ && i < messages_->count(); ++i)
        if (auto* message = messages_->getValueAtIndex<PLUserMessageMeta>(i); message->getMessageId() == id) return message;
    return nullptr;
}

// Which one

PLUserMessageMeta* PLUserMessageManager::getCurrentActiveMessage(bool onDemand) const {
    if (!messages_) return nullptr;
    const PLUserState* seen = game()->getUserStats();
    PLUserMessageMeta* last = getMetaModel(seen->getUserMessageId());
    // On demand the count is ignored. At a start, with an appearance count of 3, the message
    // returns while 0, 1 or 2 are noted; at 3 the search for the next one begins.
    if (last && isInItsTime(last) && (onDemand || seen->getUserMessageCount() < last->getAppearanceCount())) return last;
    return getAvailableMessage();
}

// Ids are numbers that follow the starts: the next message began after the id of the last one. That one itself is over
// whatever its id, or its gift could be taken at every start.
PLUserMessageMeta* PLUserMessageManager::getAvailableMessage() const {
    const std::string lastId = game()->getUserStats()->getUserMessageId();
    const std::int64_t last = WTUtil::stringToLong(lastId);
    PLUserMessageMeta* next = nullptr;
    for (std::size_t i = 0; messages_ && i < messages_->count(); ++i) {
        auto* message = messages_->getValueAtIndex<PLUserMessageMeta>(i);
        if (message->getStartTime() <= last || message->getMessageId() == lastId || !isInItsTime(message) || !isForPlayer(message))
            continue;
        // The earliest start wins: if messages from 1500 and 2000 both run after the id 1000, the
        // one from 1500 comes first and the other has to wait.
        if (!next || message->getStartTime() < next->getStartTime()) next = message;
    }
    return next;
}

bool PLUserMessageManager::isUserMessageAvailable(bool onDemand) const {
    const PLUserMessageMeta* message = getCurrentActiveMessage(onDemand);
    return message && !(onDemand && isForOnce(message->getAction()));
}

void PLUserMessageManager::checkConditionsToShowPopUp(bool onDemand) const {
    if (isUserMessageAvailable(onDemand)) addToPopUpManager(getCurrentActiveMessage(onDemand), onDemand);
}

void PLUserMessageManager::addToPopUpManager(PLUserMessageMeta* message, bool onDemand) const {
    // A message that was asked for is no start, so the popup is told not to count it.
    game()->getPopUpManager()->addStartUpPopUp(PLUserMessagePopUp::getInstance(message, !onDemand), onDemand ? ASKED_FOR : PLACE_IN_QUEUE);
}

// Pictures

void PLUserMessageManager::addResourceToDownload(const std::string& imageName) {
    if (imageName.empty()) return;
    if (!pictures_) pictures_ = makeRef<WTArray>();
    pictures_->addValue(PLResourceInfo::inStorage(imageName));
}

// Null too when no message names a picture, as the list is made at the first name.
WTArray* PLUserMessageManager::getResourcesToDownload() const { return messages_ ? pictures_.get() : nullptr; }
PLResourceInfo* PLUserMessageManager::getResourceInfoForMetaModel(const PLUserMessageMeta* message) const {
    return PLResourceInfo::find(pictures_, message->getImageName());
}

void PLUserMessageManager::updateMessagesWithImagePath() {
    for (std::size_t i = 0; messages_ && i < messages_->count(); ++i) {
        auto* message = messages_->getValueAtIndex<PLUserMessageMeta>(i);
        // A message without a matching entry keeps the server's name as its path.
        if (const PLResourceInfo* picture = getResourceInfoForMetaModel(message)) message->setImagePath(picture->getSavedPath());
    }
}
