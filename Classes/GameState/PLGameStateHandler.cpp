#include "PLGameStateHandler.h"

#include "VGRequestHandler.h"
#include "WTDialogView.h"

#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLNotificationManager.h"
#include "PLSaveFile.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <utility>

PLGameStateHandler::PLGameStateHandler() = default;
PLGameStateHandler::~PLGameStateHandler() = default;

void PLGameStateHandler::startPostMechanism() {
    const auto interval = static_cast<float>(PLGameConstants::sharedGameConstants(true)->getDeltaPostInterval());
    Director::shared()->scheduler()->schedule(BIND(this, postGameStateSchedular), interval);
}

// Also lets the scheduler forget a saver that a restart replaced.
void PLGameStateHandler::stopPostMechanism() { Director::shared()->scheduler()->unscheduleAll(this); }
void PLGameStateHandler::postGameStateSchedular(float) { postGameState(); }

int PLGameStateHandler::postGameState() { return save(forced_); }

int PLGameStateHandler::forcePostGameState(PLGameStateDelegate* delegate, bool stopTick) {
    forced_ = true;
    if (delegate) {
        if (delegate_ && delegate_ != delegate) delegate_->plRequestAbort();
        delegate_ = delegate;
    }
    const int status = save(true);
    if (stopTick && status == Saved) stopPostMechanism();
    return status;
}

bool PLGameStateHandler::saveNow() { return save(true) == Saved && PLSaveFile::shared().flush(); }

int PLGameStateHandler::save(bool forced) {
    const PLGameState* state = PLGameState::sharedGameState(true);
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    if (state->isPostingDisabled()) return Disabled;
    // A farm at rest is still written on every fourth tick.
    if (!forced && !recorder->isDeltaAvailable() && idleRounds_ <= 2) {
        if (state->getGameMode() == kModeOwnFarm) ++idleRounds_;
        return Unchanged;
    }
    const WTMap* document = recorder->getGameStateDeltaR();
    if (!document) return NoDocument;
    idleRounds_ = 0;
    forced_ = false;
    const auto* data = dynamic_cast<const WTMap*>(document->getValueForKey("data"));
    if (const auto* quests = dynamic_cast<const WTArray*>(data->getValueForKey("achievements")))
        for (std::size_t i = 0; i < quests->count(); ++i)
            if (auto* quest = dynamic_cast<WTMap*>(quests->getValueAtIndex(i)); quest && !quest->getValueForKey("time_slots")) quest->set("time_slots", makeRef<WTArray>());
    const std::uint64_t revision = recorder->getRevision();
    if (PLGameStateDelegate* delegate = std::exchange(delegate_, nullptr)) {
        // Nothing changed since a snapshot that is still being written: one of two delegates would be lost.
        if (PLGameStateDelegate* earlier = std::exchange(writing_[revision], delegate); earlier && earlier != delegate) earlier->plRequestAbort();
    }
    PLSaveFile::shared().write(WTJsonUtil::getStringFromMap(document),
        [self = Ref<PLGameStateHandler>(this), revision](bool written) { self->saved(written, revision); });
    return Saved;
}

void PLGameStateHandler::saved(bool written, std::uint64_t revision) {
    const auto found = writing_.find(revision);
    PLGameStateDelegate* delegate = found == writing_.end() ? nullptr : found->second;
    if (found != writing_.end()) writing_.erase(found);
    if (written) {
        PLDeltaManager::sharedDeltaManager(true)->markSaved(revision);
        PLNotificationManager::sharedNotificationManager(true)->onDeltaPostSuccess();
        if (delegate) delegate->plRequestSucess(nullptr);
    } else if (delegate) {
        delegate->plRequestFailed(nullptr, 10);       // the file could not be written
    }
}

void PLGameStateHandler::forgetDelegate(const PLGameStateDelegate* delegate) {
    if (delegate_ == delegate) delegate_ = nullptr;
    if (postDelegate_ == delegate) postDelegate_ = nullptr;
    std::erase_if(writing_, [delegate](const auto& entry) { return entry.second == delegate; });
}

int PLGameStateHandler::getPostDataStatus() const {
    return postInProgress_ ? 1 : PLGameState::sharedGameState(true)->isPostingDisabled() ? 2 : 0;
}
