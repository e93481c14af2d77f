#include "PLGameStateHandler.h"

#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLNotificationManager.h"
#include "PLSaveFile.h"
#include "VGRequestHandler.h"
#include "WTDialogView.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/MainThread.h"
#include "engine/Scheduler.h"

#include <utility>

PLGameStateHandler::PLGameStateHandler() = default;

PLGameStateHandler::~PLGameStateHandler() {
    if (request_) request_->invalidate();
    if (dialog_) dialog_->setDelegate(nullptr);
}

void PLGameStateHandler::startPostMechanism() {
    const auto interval = static_cast<float>(PLGameConstants::sharedGameConstants(true)->getDeltaPostInterval());
    Director::shared()->scheduler()->schedule(BIND(this, postGameStateSchedular), interval);
}

// For the saver that a restart replaces.
void PLGameStateHandler::stopPostMechanism() { Director::shared()->scheduler()->unscheduleAll(this); }
void PLGameStateHandler::postGameStateSchedular(float) { postGameState(); }

int PLGameStateHandler::postGameState() { return save(forced_); }

int PLGameStateHandler::forcePostGameState(PLGameStateDelegate* delegate, bool) {
    forced_ = true;
    if (delegate) waiting_.push_back(delegate);
    const int status = save(true);
    // Nothing will ever be written for them.
    if (status == NoDocument || (status == Disabled && PLGameState::sharedGameState(true)->isSavingSwitchedOff())) {
        writing_[++saves_] = std::exchange(waiting_, {});
        MainThread::post([self = Ref<PLGameStateHandler>(this), number = saves_] { self->answer(number, false); });
    }
    return status;
}

int PLGameStateHandler::save(bool forced) {
    const PLGameState* state = PLGameState::sharedGameState(true);
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    if (state->isPostingDisabled()) return Disabled;
    // A farm at rest is still written on every fourth tick.
    if (!forced && !recorder->isDeltaAvailable() && idleRounds_ <= 2) {
        if (state->getGameMode() == kModeOwnFarm) ++idleRounds_;
        return Unchanged;
    }
    const Ref<WTMap> document = Ref<WTMap>::adopt(recorder->getGameStateDeltaR());
    if (!document) return NoDocument;
    idleRounds_ = 0;
    forced_ = false;
    writing_[++saves_] = std::exchange(waiting_, {});
    recorder->keepWholeState(document);
    write(document, recorder->getRevision());
    return Saved;
}

void PLGameStateHandler::write(const WTMap* document, std::uint64_t revision) {
    PLSaveFile::shared().write(document, [self = Ref<PLGameStateHandler>(this), number = saves_, revision](bool written) { self->saved(written, number, revision); });
}

bool PLGameStateHandler::saveNow() {
    const int status = save(true);
    const PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    const bool halfDone = status == Disabled && !PLGameState::sharedGameState(true)->isSavingSwitchedOff();
    if (halfDone && recorder->getWholeState()) write(recorder->getWholeState(), 0);
    return PLSaveFile::shared().flush() && status == Saved;
}

void PLGameStateHandler::saved(bool written, std::uint64_t number, std::uint64_t revision) {
    if (written) {
        PLDeltaManager::sharedDeltaManager(true)->markSaved(revision);
        PLNotificationManager::sharedNotificationManager(true)->onDeltaPostSuccess();
    }
    answer(number, written);
}

// A delegate may forget itself or another one while it is told.
void PLGameStateHandler::answer(std::uint64_t number, bool written) {
    constexpr unsigned NOT_WRITTEN = 10;
    for (auto found = writing_.find(number); found != writing_.end(); found = writing_.find(number)) {
        if (found->second.empty()) {
            writing_.erase(found);
            return;
        }
        PLGameStateDelegate* delegate = found->second.front();
        found->second.erase(found->second.begin());
        if (written) delegate->plRequestSucess(nullptr);
        else delegate->plRequestFailed(nullptr, NOT_WRITTEN);
    }
}

void PLGameStateHandler::forgetDelegate(const PLGameStateDelegate* delegate) {
    std::erase(waiting_, delegate);
    for (auto& [number, delegates] : writing_) std::erase(delegates, delegate);
    if (postDelegate_ == delegate) postDelegate_ = nullptr;
}

int PLGameStateHandler::getPostDataStatus() const {
    return postInProgress_ ? 1 : PLGameState::sharedGameState(true)->isPostingDisabled() ? 2 : 0;
}
