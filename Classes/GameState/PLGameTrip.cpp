#include "PLGameTrip.h"

#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLHelpRequestQueue.h"
#include "PLNeighborVisitManager.h"
#include "PLShopGameStateManager.h"
#include "PLUser.h"
#include "VGRequestHandler.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Director.h"
#include "engine/MainThread.h"

static const PLGameTrip* theGameTrip = nullptr;       // the one that travels

// A phone at rest has no connection: trades and help wait for the player, and on his way to another farm they leave him the line.
// A post leaves with him, for reminders need it. Help waits for trades: with a bad connection each of its requests takes minutes.
bool PLGameTrip::mayLeave(Kind kind) {
    PLGameState* state = PLGameState::sharedGameState(false);
    if (theGameTrip || !state || !state->getUser() || state->getUser()->getUserId().empty() || state->isPostingDisabled()) return false;
    if (kind == Help && state->getSocialPostInProgress()) return false;
    const PLNeighborVisitManager* visits = state->getNeighborManager();
    return kind == Post || (!Director::shared()->isPaused() && !(visits && visits->isSwitching()));
}

Ref<PLGameTrip> PLGameTrip::leave(const WTMap* settled, bool withGame) { return Ref<PLGameTrip>::adopt(new PLGameTrip(settled, withGame)); }

PLGameTrip::PLGameTrip(const WTMap* settled, bool withGame) : withGame_(withGame) {
    theGameTrip = this;
    if (withGame) body_ = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameToSendR(settled));
    if (!body_) body_ = makeRef<WTMap>();
    sales_ = listIn(mapIn(body_, "data"), "shop_items");
}

PLGameTrip::~PLGameTrip() {
    if (ended_) return;
    if (PLDeltaManager* recorder = withGame_ ? PLDeltaManager::sharedDeltaManager(false) : nullptr) recorder->noteServersSales(nullptr);
    end();
}

void PLGameTrip::taken() {
    if (ended_) return;
    // An empty game is none, and leaves the server's as it was.
    if (withGame_ && body_->getValueForKey("data"))
        PLDeltaManager::sharedDeltaManager(true)->noteServersSales(sales_ ? sales_ : makeRef<WTArray>());
    end();
}

void PLGameTrip::failed(int code) {
    if (ended_) return;
    if (withGame_ && VGRequestHandler::mayHaveArrived(code)) PLDeltaManager::sharedDeltaManager(true)->noteServersSales(nullptr);
    end();
}

// The next one leaves when whoever got this answer has done what follows from it.
void PLGameTrip::end() {
    ended_ = true;
    if (theGameTrip == this) theGameTrip = nullptr;
    MainThread::postThroughPause([] {
        PLGameState* state = PLGameState::sharedGameState(false);
        if (!state) return;
        if (PLShopGameStateManager* trades = state->getShopStateManager()) trades->sendNext();       // help waits for them
        if (PLHelpRequestQueue* help = PLHelpRequestQueue::sharedQueue(false)) help->sendNext();
        if (PLGameStateHandler* saver = state->getGameStateHandler()) saver->postIfDue();
    });
}
