// The one entry through which every currency changes.
#include "PLMainController.h"

#include "PLAnalyticsManager.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLPlayerLog.h"
#include "PLUser.h"
#include "PLUserState.h"

void PLMainController::updateAndLogCurrency(int amount, kGArithmaticOperationType operation, kGPremiumItemType type,
                                            const std::string& logKey, const std::string& ticketKey) {
    constexpr int TRAIN_EVENT = 1;
    const PLGameState* state = PLGameState::sharedGameState(true);
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    switch (type) {
    case kPremiumGems: state->getUser()->updateBucks(operation, amount); break;
    case kPremiumCoins: state->getUser()->updateCoins(operation, amount); break;
    case kPremiumVouchers: state->getUser()->updateVouchers(operation, amount); break;
    case kPremiumTrainPoints:
        state->getUserStats()->addAndUpdateTrainPoints(amount, operation);
        if (event) event->addOrUpdateEventPoints(amount, TRAIN_EVENT, operation);
        break;
    case kPremiumTickets: state->getUser()->updateTicketsByMetaId(ticketKey, operation, amount); break;
    case kPremiumEventPoints:
        if (event) event->addOrUpdateEventPoints(amount, event->getCurrentEventType(), operation);
        break;
    default: break;
    }
    PLPlayerLog::currency(amount, operation, type, logKey, ticketKey);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCurrencyUpdateEvent(amount, operation, type, logKey);
}
