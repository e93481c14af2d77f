/*
 * Counts claimed axes and dynamite in the game's consumed counters while a claim object lives.
 * Constructing a claim adds one, and end takes it off again, whether through use, assignment or
 * the destructor. The storage itself changes only in use.
 */
#include "PLToolClaim.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLText.h"

int PLToolClaim::getClaimed(const std::string& key) {
    const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    return key == constants->getTGAxeKey()        ? game()->getConsumedAxeCount()
           : key == constants->getTGDynamiteKey() ? game()->getConsumedDynamiteCount()
                                                  : 0;
}

// Other keys change no counter, yet a claim on one still consumes its item in use.
static void change(const std::string& key, int by) {
    const PLGameConstants* constants = PLGameConstants::sharedGameConstants(true);
    if (key == constants->getTGAxeKey()) game()->setConsumedAxeCount(game()->getConsumedAxeCount() + by);
    else if (key == constants->getTGDynamiteKey()) game()->setConsumedDynamiteCount(game()->getConsumedDynamiteCount() + by);
}

int PLToolClaim::getFree(const std::string& key) {
    const int held = PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key);
    return held == PLCentralStorageWrapper::UNKNOWN ? held : held - getClaimed(key);
}

// Held 5 and claimed 2 leaves 3 free: 3 may go, 4 brings the message. With nothing claimed it is
// true for whatever count, so a plain shortage is not found here.
bool PLToolClaim::checkFree(const std::string& key, int count) {
    if (getClaimed(key) == 0 || count <= getFree(key)) return true;
    farm()->addMessageLabel(text("TOOL_AT_WORK"));
    return false;
}

PLToolClaim::PLToolClaim(const std::string& key) : key_(key) { change(key_, 1); }

PLToolClaim& PLToolClaim::operator=(PLToolClaim&& other) noexcept {
    if (this != &other) {
        // The claim held so far is given back first, or its count would stay raised for good.
        end();
        key_ = std::exchange(other.key_, {});
    }
    return *this;
}

void PLToolClaim::use() {
    // Copied because end empties key_. The claim goes before the item does, so that getFree does
    // not subtract the same tool twice.
    const std::string key = key_;
    end();
    if (!key.empty()) PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(key, 1, {});
}

void PLToolClaim::end() {
    // The key is emptied as the count drops, so a second end, such as the destructor's after use,
    // does nothing.
    if (!key_.empty()) change(std::exchange(key_, {}), -1);
}
