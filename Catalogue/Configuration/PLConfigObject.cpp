/*
 * Hands the configuration payload and the leaderboard leader to the shared game constants,
 * creating them if needed; null is ignored.
 */
#include "PLConfigObject.h"

#include "PLGameConstants.h"

void PLConfigObject::populateCustomObj(WTMap* payload) {
    if (payload) PLGameConstants::sharedGameConstants(true)->populateCustomObj(payload);
}

void PLConfigObject::populateTopperObj(WTMap* topper) {
    if (topper) PLGameConstants::sharedGameConstants(true)->populateTopperMap(topper);
}
