// Fetches the records of the farm that is shown. Lives with the popup that shows them.
#pragma once

#include "PLFarmStatsModel.h"
#include "VGRequestHandlerDelegate.h"

class PLFarmStatsHandlerDelegate;
class VGRequestHandler;

class PLFarmStatsManager : public WTObject, public VGRequestHandlerDelegate {
public:
    PLFarmStatsManager();
    ~PLFarmStatsManager() override;
    // The delegate outlives the manager.
    void fetchFarmStatsFromServer(PLFarmStatsHandlerDelegate* delegate);
    const PLFarmStatsModel* getFarmStatsModel() const { return records_; }
    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    void endRequest();
    Ref<PLFarmStatsModel> records_ = makeRef<PLFarmStatsModel>();
    Ref<VGRequestHandler> request_;                   // while it runs
    PLFarmStatsHandlerDelegate* delegate_ = nullptr;
};
