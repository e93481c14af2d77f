/*
 * Reads an event's introduction from a configuration map; the text keeps its languages until
 * getIntroText() picks one.
 */
#include "PLEventIntroModel.h"

#include "PLRewardItem.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTMap.h"

PLEventIntroModel::PLEventIntroModel() = default;
PLEventIntroModel::~PLEventIntroModel() = default;

bool PLEventIntroModel::populate(const WTMap* intro) {
    text_ = intro ? intro->getValueForKey<WTMap>("intro_text") : nullptr;
    const auto* rewards = intro ? intro->getValueForKey<WTArray>("intro_rewards") : nullptr;
    // The image address must be there, though it is not kept. After a failure text_ may be set
    // while rewards_ is untouched.
    if (!text_ || !rewards || WTMap::getStringValueForKey(intro, "intro_image_url", "").empty()) return false;
    rewards_ = PLRewardItem::readAll(rewards);
    return true;
}

std::string PLEventIntroModel::getIntroText() const { return PLUtil::getTextInPlayersLanguage(text_); }
