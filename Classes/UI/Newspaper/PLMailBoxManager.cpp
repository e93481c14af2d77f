/*
 * Fetches the advertisements for the newspaper and keeps them as a list. One request runs at a
 * time, and a newspaper that asks meanwhile only takes over as the one to be told. A failed
 * request is repeated until the attempts are used up. Success and final failure both end in
 * tellNewspaper, which has the waiting newspaper set up its pages.
 */
#include "PLMailBoxManager.h"

#include "Game.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLNewsModel.h"
#include "PLNewsPaperLayer.h"
#include "PLUIFeaturedItem.h"
#include "PLUser.h"
#include "VGLoadUtil.h"
#include "VGRequestHandler.h"
#include "WTLog.h"
#include "WTMap.h"

#include <utility>

namespace {

constexpr int ATTEMPTS = 3;

void showSign(bool show) {
    // The cast also covers a farm without a mailbox: it yields null, and nothing is shown.
    PLUIObject* mailbox = game()->getFarmManager()->getFeatureItemForObjectType(kObjectMailBox);
    if (auto* view = dynamic_cast<PLUIFeaturedItem*>(mailbox)) view->showNotificationSprite(show, "blinking_sp.png");
}

}

PLMailBoxManager::PLMailBoxManager() = default;
PLMailBoxManager::~PLMailBoxManager() { dropRequest(); }

void PLMailBoxManager::dropRequest() {
    // The member is emptied before the request is invalidated, so whatever that sets off already
    // finds no request running. The local Ref keeps the object until then.
    if (const Ref<VGRequestHandler> request = std::exchange(request_, nullptr)) request->invalidate();
}

void PLMailBoxManager::setNewsPaperLayerRef(PLNewsPaperLayer* newspaper) { newspaper_ = newspaper; }

void PLMailBoxManager::getNewsPaperFromServer(PLNewsPaperLayer* newspaper, bool isRetry) {
    if (!isRetry && newspaper) {
        setNewsPaperLayerRef(newspaper);
        newspaper->showIndicatorDialog();
    }
    if (request_) return;
    // Only a fresh call starts the count anew; a retry that did so would go on forever.
    if (!isRetry) failures_ = 0;
    send();
}

void PLMailBoxManager::send() {
    const std::string& user = game()->getUser()->getUserId();
    request_ = makeRef<VGRequestHandler>(this, "user/" + VGLoadUtil::encodeURLComponent(user) + "/news", 1);
    request_->start(nullptr);
}

void PLMailBoxManager::vgRequestSucess(VGRequestHandler* request) {
    const WTMap* answer = request->getResponseMap();
    // An answer without this array leaves the former list in place.
    if (const auto* entries = answer ? answer->getValueForKey<WTArray>("newspaper") : nullptr) {
        news_->emptyVector();
        for (std::size_t i = 0; i < entries->count(); ++i) {
            const Ref<PLNewsModel> entry = makeRef<PLNewsModel>();
            // Entries that populate refuses are left out, so the list can be shorter than the
            // answer.
            if (const auto* map = entries->getValueAtIndex<WTMap>(i); map && entry->populate(map)) news_->addValue(entry);
        }
    }
    dropRequest();
    state_ = FETCHED;
    fetchedAt_ = now();
    tellNewspaper();
}

void PLMailBoxManager::vgRequestFailed(VGRequestHandler*, int code) {
    WTLog::log("\n LOG: ********** NewsPaper Failure (%d)", code);
    // Has to come before the retry, which would return at once while request_ is still set.
    dropRequest();
    // Failures one and two send again, the third gives up.
    if (++failures_ < ATTEMPTS) return getNewsPaperFromServer(newspaper_, true);
    state_ = NOT_FETCHED;
    tellNewspaper();
}

void PLMailBoxManager::tellNewspaper() {
    const Ref<PLNewsPaperLayer> waiting = std::exchange(newspaper_, nullptr);
    if (waiting && waiting->getParent()) waiting->scheduleOnce(BIND(waiting.get(), initView), 0);      // else it was closed meanwhile
}

PLNewsModel* PLMailBoxManager::getNewsAtIndex(int index) const {
    // The sign is tested before the cast, which would turn -1 into a huge index.
    return index >= 0 && index < getTotalNewsCount() ? news_->getValueAtIndex<PLNewsModel>(static_cast<std::size_t>(index)) : nullptr;
}

void PLMailBoxManager::showBlinkingSprite() { showSign(true); }
void PLMailBoxManager::hideBlinkingSprite() { showSign(false); }
