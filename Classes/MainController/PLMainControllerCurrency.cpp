// The one entry through which every currency changes.
#include "PLMainController.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameState.h"
#include "PLPlayerLog.h"
#include "PLUser.h"
#include "PLUserState.h"

// Books one change of one currency. The type picks the balance that is changed; afterwards the
// player log and the analytics get the same amount, operation and type. The event manager may be
// null, so its points are added only if there is one.
void PLMainController::updateAndLogCurrency(int amount, kGArithmaticOperationType operation, kGPremiumItemType type,
                                            const std::string& logKey, const std::string& ticketKey) {
    constexpr int TRAIN_EVENT = 1;
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    switch (type) {
    case kPremiumGems: game()->getUser()->updateBucks(operation, amount); break;
    case kPremiumCoins: game()->getUser()->updateCoins(operation, amount); break;
    case kPremiumVouchers: game()->getUser()->updateVouchers(operation, amount); break;
    case kPremiumTrainPoints:
        game()->getUserStats()->addAndUpdateTrainPoints(amount, operation);
        // Train points count twice: in the user's stats and, under the fixed event type 1, in the
        // event.
        if (event) event->addOrUpdateEventPoints(amount, TRAIN_EVENT, operation);
        break;
    case kPremiumTickets: game()->getUser()->updateTicketsByMetaId(ticketKey, operation, amount); break;
    case kPremiumEventPoints:
        if (event) event->addOrUpdateEventPoints(amount, event->getCurrentEventType(), operation);
        break;
    default: break;
    }
    // Both records are written for a type that the switch passes over, too. The ticket key goes to
    // the player log only.
    PLPlayerLog::currency(amount, operation, type, logKey, ticketKey);
    PLAnalyticsManager::sharedPLAnalyticsManager()->logCurrencyUpdateEvent(amount, operation, type, logKey);
}
