// Help for one withered tree, known by the tree's client id.
#pragma once

#include "PLHelpModel.h"
#include "PLTypes.h"

class PLTreeRevival : public PLHelpModel {
public:
    pl_kObjectType getObjectType() const { return kObjectTreeRevival; }       // under which the saved game has it
    WTMap* getSendGiftDataR() override { return getVoucherForHelperR(); }
    WTMap* getHelpRequestDataR() override;
    WTMap* getCancelRequestDataR() override;
    WTMap* getHelpNeighbourDataR() override;          // the player is the one who helps
};
