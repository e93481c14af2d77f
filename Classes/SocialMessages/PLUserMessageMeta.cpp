/*
 * Holds one message, either read from a map of the server or put together by the game from
 * finished texts. The getters pick the language at each call, so a change of language shows
 * without reading the message again.
 */
#include "PLUserMessageMeta.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "WTArray.h"
#include "WTMap.h"

#include <utility>

namespace {

std::string choose(const WTMap* languages, const std::string& plain) {
    // A dictionary displaces the plain text even when it lacks the player's language; the result
    // is then empty.
    return languages ? WTMap::getStringValueForKey(languages, game()->getUser()->getLanguageCode(), "") : plain;
}

}

PLUserMessageMeta::PLUserMessageMeta(const WTMap* message) {
    const auto words = [message](const char* key) { return WTMap::getStringValueForKey(message, key, ""); };
    const auto number = [message](const char* key) { return WTMap::getIntValueForKey(message, key, 0); };
    title_ = words("title");
    text_ = words("message");
    confirm_ = words("button_text");
    titles_ = message->getValueForKey<WTMap>("title_dict");
    texts_ = message->getValueForKey<WTMap>("message_dict");
    confirms_ = message->getValueForKey<WTMap>("button_text_dict");
    // The server's name stands in as the path until setImagePath gives the one on the device, so
    // the popup already knows that a picture belongs here.
    imageName_ = imagePath_ = words("image_url");
    id_ = words("message_id");
    start_ = WTMap::getLongLongValueForKey(message, "start_time", 0);
    end_ = WTMap::getLongLongValueForKey(message, "end_time", 0);
    minLevel_ = number("min_level");
    minVersion_ = WTMap::getFloatValueForKey(message, "min_target_version", 0);
    // Left out, the upper bound is 0, and no version above that meets the message.
    maxVersion_ = WTMap::getFloatValueForKey(message, "max_target_version", 0);
    platforms_ = message->getValueForKey<WTArray>("platform");
    appearances_ = number("appearance_count");
    action_ = number("action_button_event");
    cross_ = WTMap::getBoolValueForKey(message, "show_cross_button", false);
    newItem_ = words("new_item_id");
    gems_ = number("gems_awarded");
    decoration_ = words("decoration_award_id");
}

// An update has its cross even when the caller passes false. The platforms stay null, by which the
// popup knows not to count it.
PLUserMessageMeta::PLUserMessageMeta(
    std::string title, std::string text, std::string image, std::string confirm, int action, std::string cancel, bool cross)
    : title_(std::move(title)), text_(std::move(text)), confirm_(std::move(confirm)), cancel_(std::move(cancel)),
      imagePath_(std::move(image)), action_(action), cross_(cross || action == kUserMessageUpdate) {}

PLUserMessageMeta::~PLUserMessageMeta() = default;

std::string PLUserMessageMeta::getTitle() const { return choose(titles_, title_); }
std::string PLUserMessageMeta::getMessage() const { return choose(texts_, text_); }
std::string PLUserMessageMeta::getConfirmButtonText() const { return choose(confirms_, confirm_); }

bool PLUserMessageMeta::isPlatFormSupported(int platform) const {
    for (std::size_t i = 0; platforms_ && i < platforms_->count(); ++i)
        if (platforms_->getIntValueAtIndex(i, -1) == platform) return true;
    return false;
}
