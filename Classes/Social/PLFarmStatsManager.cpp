/*
 * Fetches the records of the farm's owner and reports the end to one delegate.
 * fetchFarmStatsFromServer starts the request; either callback clears it and then tells the
 * delegate.
 */
#include "PLFarmStatsManager.h"

#include "Game.h"
#include "PLFarmStatsHandlerDelegate.h"
#include "PLUser.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTMap.h"

#include <utility>

PLFarmStatsManager::PLFarmStatsManager() = default;
PLFarmStatsManager::~PLFarmStatsManager() { endRequest(); }

void PLFarmStatsManager::endRequest() {
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLFarmStatsManager::fetchFarmStatsFromServer(PLFarmStatsHandlerDelegate* delegate) {
    // A fetch still running is dropped, and its delegate is replaced without being told.
    endRequest();
    delegate_ = delegate;
    request_ = makeRef<VGRequestHandler>(this, "user/" + VGLoadUtil::encodeURLComponent(farmOwner()->getUserId()) + "/stats", 1);
    request_->start(nullptr);
}

void PLFarmStatsManager::vgRequestSucess(VGRequestHandler* request) {
    const Ref<PLFarmStatsManager> alive(this);
    const WTMap* answer = request->getResponseMap();
    // An answer without "farm_stats" passes null on and still counts as a success.
    records_->populate(answer ? answer->getValueForKey<WTMap>("farm_stats") : nullptr);
    // Ended before the delegate is told, so a fetch he starts from his callback isn't cancelled
    // here.
    endRequest();
    if (delegate_) delegate_->plStatsHandleRequestSucess();
}

void PLFarmStatsManager::vgRequestFailed(VGRequestHandler*, int) {
    const Ref<PLFarmStatsManager> alive(this);
    endRequest();
    if (delegate_) delegate_->plStatsHandleRequestFailure();
}
