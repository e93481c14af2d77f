#include "PLGameStateHandler.h"

#include "Game.h"
#include "PLAlertLayer.h"
#include "PLDeltaManager.h"
#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLGameTrip.h"
#include "PLMainController.h"
#include "PLPopUpManager.h"
#include "PLPromptManager.h"
#include "PLSaveFile.h"
#include "PLShopGameStateManager.h"
#include "PLText.h"
#include "VGRequestHandler.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/MainThread.h"
#include "engine/Scheduler.h"

#include <utility>

static constexpr float UNTIL_NEXT_LOOK = 0.1f;        // seconds, at a change that keeps the saver out

PLGameStateHandler::PLGameStateHandler() = default;

PLGameStateHandler::~PLGameStateHandler() {
    if (request_) request_->invalidate();
}

void PLGameStateHandler::startPostMechanism() {
    const auto interval = static_cast<float>(PLGameConstants::sharedGameConstants(true)->getDeltaPostInterval());
    Director::shared()->scheduler()->schedule(BIND(this, postGameStateSchedular), interval);
}

// For the saver that a restart replaces. A save that is still being written keeps it alive, and the server's answer to
// its post would go to a game that is not loaded yet.
void PLGameStateHandler::stopPostMechanism() {
    Director::shared()->scheduler()->unscheduleAll(this);
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
    trip_ = nullptr;
    postInProgress_ = false;
}

void PLGameStateHandler::postGameStateSchedular(float) {
    postGameState();
    if (PLPromptManager::isOwnFarmShown()) {
        applyLaterUpdates();
        game()->getShopStateManager()->countPaidAway();
    }
    postIfDue();
}

void PLGameStateHandler::postIfDue() {
    if (std::exchange(postWaits_, false)) postGameStateToServer();
}

// A half-done change leaves the game neither for the disk nor for the server, and after a recovery nothing does. The
// log says why, once for each reason.
bool PLGameStateHandler::isHeldBack() {
    const char* obstacle = game()->getPostingObstacle();
    const std::string_view reason = obstacle ? obstacle : "";
    if (obstacle && reason != obstacle_) WTLog::log("\n LOG: not saved: %s", obstacle);
    obstacle_ = reason;
    return obstacle;
}

int PLGameStateHandler::postGameState() { return save(forceWaits_); }

int PLGameStateHandler::forcePostGameState(PLGameStateDelegate* delegate, bool) {
    // Right after another one there is nothing to add.
    if (!delegate && forcedRevision_ && !PLDeltaManager::sharedDeltaManager(true)->isChangedSince(*forcedRevision_)) return Saved;
    forceWaits_ = true;
    if (delegate) waiting_.push_back(delegate);
    const int status = save(true);
    if (status == Saved) forcedRevision_ = PLDeltaManager::sharedDeltaManager(true)->getRevision();
    if (status == NoDocument || (status == Disabled && PLGameState::isSavingSwitchedOff())) refuse(std::exchange(waiting_, {}));
    return status;
}

// Nothing will ever be written or posted for them.
void PLGameStateHandler::refuse(Delegates delegates) {
    if (delegates.empty()) return;
    writing_[++saves_] = std::move(delegates);
    MainThread::post([self = Ref<PLGameStateHandler>(this), number = saves_] { self->answer(number, false); });
}

int PLGameStateHandler::save(bool forced) {
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    if (isHeldBack()) {
        // It is due: not on the next tick, but as soon as the change is done. Without the tick there is no farm to save.
        Scheduler* timers = Director::shared()->scheduler();
        if (!PLGameState::isSavingSwitchedOff() && timers->isScheduled(this, "postGameStateSchedular"))
            timers->scheduleOnce(BIND(this, postGameState), UNTIL_NEXT_LOOK);
        return Disabled;
    }
    // A farm at rest is still written on every fourth tick.
    if (!forced && !recorder->isDeltaAvailable() && idleRounds_ <= 2) {
        if (isAtHome()) ++idleRounds_;
        return Unchanged;
    }
    const Ref<WTMap> document = Ref<WTMap>::adopt(recorder->getGameStateDeltaR());
    if (!document) return NoDocument;
    idleRounds_ = 0;
    forceWaits_ = false;
    const Delegates& told = writing_[++saves_] = std::exchange(waiting_, {});
    recorder->keepWholeState(document);
    write(document, recorder->getRevision(), !told.empty());
    return Saved;
}

void PLGameStateHandler::write(const WTMap* document, std::uint64_t revision, bool toBoth) {
    PLSaveFile::shared().write(
        document,
        [self = Ref<PLGameStateHandler>(this), number = saves_, revision](bool written) { self->saved(written, number, revision); },
        toBoth);
}

static bool isChangeHalfDone() { return !PLGameState::isSavingSwitchedOff() && game()->isPostingDisabled(); }

bool PLGameStateHandler::saveNow() {
    const int status = save(true);
    const WTMap* whole = isChangeHalfDone() ? PLDeltaManager::sharedDeltaManager(true)->getWholeState() : nullptr;
    if (whole) write(whole, 0);
    return PLSaveFile::shared().flush() && status == Saved;
}

WTMap* PLGameStateHandler::getWholeGameR() const {
    PLDeltaManager* recorder = PLDeltaManager::sharedDeltaManager(true);
    if (isChangeHalfDone() && recorder->getWholeState()) return PLDeltaManager::copyToLoadR(recorder->getWholeState());
    return PLDeltaManager::copyToLoadR(Ref<WTMap>::adopt(recorder->getGameStateDeltaR()));
}

void PLGameStateHandler::saved(bool written, std::uint64_t number, std::uint64_t revision) {
    if (written) {
        PLDeltaManager::sharedDeltaManager(true)->markSaved(revision);
    } else {
        forcedRevision_.reset();                      // the next one must try again
        if (PLMainController::getMainController() && PLSaveFile::shared().takeWarning())
            game()->getPopUpManager()->addAndShowPopUp(
                PLAlertLayer::getInstance(text("SAVE_FAILED_TITLE"), text("SAVE_FAILED_MESSAGE"), nullptr));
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
    return postInProgress_ ? Saved : game()->isPostingDisabled() ? Disabled : NoDocument;
}
