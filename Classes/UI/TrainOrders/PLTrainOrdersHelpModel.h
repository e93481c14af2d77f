// Help with one order of a train.
#pragma once

#include "PLHelpModel.h"

class PLTrainOrderModel;

class PLTrainOrdersHelpModel : public PLHelpModel {
public:
    PLTrainOrdersHelpModel() = default;
    PLTrainOrdersHelpModel(const PLTrainOrderModel* order, pl_kHelpType status);       // with the order's helper
    WTMap* getSendGiftDataR() override { return getVoucherForHelperR(); }
    WTMap* getHelpRequestDataR() override;
    WTMap* getCancelRequestDataR() override;
    WTMap* getHelpNeighbourDataR() override;          // the player is the one who helps
};
