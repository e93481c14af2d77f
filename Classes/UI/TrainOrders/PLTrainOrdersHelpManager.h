// Friends' help with the train: the player asks for an order, fills one on a neighbour's farm, or takes a question back.
// The PLTrainOrdersManager owns it, and hears how each request ended.
#pragma once

#include "PLAskHelpManager.h"

class PLTrainOrderModel;
class PLTrainOrdersHelpHandler;
class PLTrainOrdersHelpModel;

class PLTrainOrdersHelpManager : public PLAskHelpManager {
public:
    bool loadFromServer(WTArray* maps) override;
    // Questions that are open belong to a loaded train as its orders do.
    void populateModelsFromTrainOrders(const WTMap* ordersByCar);
    PLTrainOrdersHelpModel* getTrainHelpModelByOrderId(const std::string& id) const;

    bool askForHelpForOrderModel(PLTrainOrderModel* order);
    // After the player has filled it there and was paid.
    void helpNeighborOrder(PLTrainOrderModel* order, int gemsUsed, int levelBefore, int xpBefore);
    int removeHelpRequiredTrainOrder(PLTrainOrderModel* order, bool sendVoucher, int gemsUsed);        // 0: there was no question
    int cancelAllHelpsOnOrders(const WTArray* orderIds, int session);                  // 0: there was none to take back
    void sendOwed(const WTMap* help) override;
    void askHelpSuccessCallback(PLAskHelpHandler* handler, WTMap* reply, pl_kHelpRequestErrorCode code, int kind) override;

private:
    void send(PLTrainOrdersHelpHandler* request, const WTMap* data);
};
