#include "PLShopGameStateManager.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLGameState.h"
#include "PLGameStateHandler.h"
#include "PLHelpRequestQueue.h"
#include "PLNeighborVisitManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLShopSlotModel.h"
#include "PLUser.h"
#include "engine/Director.h"
#include "engine/Scheduler.h"

#include <ranges>
#include <utility>

PLShopGameStateManager::PLShopGameStateManager() = default;

PLShopGameStateManager::~PLShopGameStateManager() {
    if (PLGameState* state = queue_.empty() ? nullptr : PLGameState::sharedGameState(false)) state->setSocialPostInProgress(false);
}

void PLShopGameStateManager::add(PLShopSlotModel* saleBefore, kGShopCallType type) {
    const Ref<PLShopGameStateHandler> handler = makeRef<PLShopGameStateHandler>(saleBefore);
    handler->prepareDeltaAndSetDelegate(this, type);
    game()->setSocialPostInProgress(true);
    queue_.push_back(handler);
    if (queue_.size() == 1) sendNext();
}

// Nobody tells when a post or a change is over, so it looks again. What got lost while the game was away waits for the player:
// a phone at rest has no connection.
void PLShopGameStateManager::sendNext() {
    constexpr float A_MOMENT = 0.2f;
    Scheduler* scheduler = Director::shared()->scheduler();
    scheduler->unschedule(this, "sendNext");
    const Ref<PLShopGameStateHandler> next(queue_.empty() ? nullptr : queue_.front().get());
    if (!next || next->isInFlight()) return;
    // Any request that takes the game along may be telling the server of the sale just now.
    const PLHelpRequestQueue* help = next->isUnsentCancel() ? PLHelpRequestQueue::sharedQueue(false) : nullptr;
    const bool told = game()->getPostDataStatus() == PLGameStateHandler::Saved || (help && help->isInFlight());
    if (!told && next->isNeedlessCancel()) return plShopRequestSucessForDeleteSale(next, nullptr);
    if (told || game()->getPostDataStatus() != 0 || Director::shared()->isPaused())
        return scheduler->schedule(BIND(this, sendNext), A_MOMENT);
    next->postSocialGameState();
}

bool PLShopGameStateManager::finish(PLShopGameStateHandler* handler) {
    std::erase(queue_, handler);
    if (queue_.empty()) game()->setSocialPostInProgress(false);
    else sendNext();
    return queue_.empty();
}

void PLShopGameStateManager::plShopRequestSucess(PLShopGameStateHandler* handler, PLShopSlotModel* sale) {
    const std::string seller = game()->getNeighborUser() ? game()->getNeighborUser()->getUserId() : "";
    PLAnalyticsManager::sharedPLAnalyticsManager()->logRoadSideBuy(
        "ROADSIDEBUYITEM", seller, sale->getMetaId(), sale->getQuantity(), static_cast<int>(sale->getPrice()));
    if (finish(handler)) game()->getNeighborManager()->postSocialDataSuccessCb();
}

void PLShopGameStateManager::plShopRequestSucessForDeleteSale(PLShopGameStateHandler* handler, PLShopSlotModel*) { finish(handler); }

std::vector<const PLShopSlotModel*> PLShopGameStateManager::getSalesToEnd() const {
    std::vector<const PLShopSlotModel*> sales;
    for (const Ref<PLShopGameStateHandler>& waiting : queue_ | std::views::reverse)
        if (waiting->isUnsentCancel()) sales.push_back(waiting->getCurrentSlotModel());
    return sales;
}

// The last trade is undone first, so that each finds the goods of those before it. A sale that was sold concerns no other.
void PLShopGameStateManager::plShopRequestFailure(PLShopGameStateHandler* handler) {
    refused_ = handler;
    if (handler->isSoldCancel()) {
        finish(handler);
        return PLRoadSideShopLayer::reloadOpenBoard();
    }
    std::erase(queue_, handler);
    const std::vector<Ref<PLShopGameStateHandler>> behind = std::exchange(queue_, {});
    for (const Ref<PLShopGameStateHandler>& waiting : behind | std::views::reverse) waiting->undo(true);
    handler->setDidItemPurchaseReverted(!behind.empty());
    game()->setSocialPostInProgress(false);
    PLRoadSideShopLayer::reloadOpenBoard();
}
