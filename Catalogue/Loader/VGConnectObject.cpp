/*
 * Takes the invite code and the scores out of the saved game, then hands the game to the subclass,
 * whose answer decides whether populate succeeds.
 */
#include "VGConnectObject.h"

#include "WTMap.h"

VGConnectObject::VGConnectObject() = default;
VGConnectObject::~VGConnectObject() = default;

bool VGConnectObject::populate(WTMap* gameState) {
    inviteCode_ = WTMap::getStringValueForKey(gameState, "inviteCode", "no_code_from_servrer");
    scores_ = dynamic_cast<WTMap*>(WTMap::getValueForKey(gameState, "Scores"));
    return populateCustomObj(gameState);
}

void VGConnectObject::updateScores(WTMap* map) {
    // Missing or empty scores leave the present ones in place; the subclass is told in either
    // case.
    if (auto* scores = dynamic_cast<WTMap*>(WTMap::getValueForKey(map, "Scores")); scores && scores->count() > 0) scores_ = scores;
    updateCustomScores();
}

std::int64_t VGConnectObject::score(int type, const char* member, std::int64_t fallback) const {
    // Scores are keyed by the type's number as text: type 3 is found under "3".
    const auto* entry = scores_ ? dynamic_cast<const WTMap*>(scores_->getValueForKey(std::to_string(type))) : nullptr;
    return entry ? WTMap::getLongLongValueForKey(entry, member, fallback) : fallback;
}

void VGConnectObject::freeMe() {
    inviteCode_.clear();
    scores_ = nullptr;
}
