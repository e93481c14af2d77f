/*
 * Keeps the help records of one kind in items_ and passes that kind's requests through the one
 * shared PLHelpRequestQueue. updateHandlerQueue makes this manager the handler's delegate and
 * queues it; askHelpSuccessCallback takes the handler out again.
 */
#include "PLAskHelpManager.h"

#include "Game.h"
#include "PLHelpModel.h"
#include "PLHelpRequestQueue.h"
#include "PLMainController.h"
#include "WTArray.h"

PLAskHelpManager::PLAskHelpManager() : items_(makeRef<WTArray>()) {}
PLAskHelpManager::~PLAskHelpManager() = default;

// The records

bool PLAskHelpManager::loadFromServer(WTArray* maps) {
    // Null maps end the loop before its first pass, and entries that populate refuses are skipped;
    // the result is true in either case.
    for (std::size_t i = 0; maps && i < maps->count(); ++i) {
        const Ref<PLHelpModel> help = makeRef<PLHelpModel>();
        if (help->populate(maps->getValueAtIndex<WTMap>(i))) addObject(help);
    }
    return true;
}

void PLAskHelpManager::addObject(PLHelpModel* help) { items_->addValue(help); }
void PLAskHelpManager::releaseHelpItems() { items_->emptyVector(); }

void PLAskHelpManager::removeObject(const PLHelpModel* help) {
    // Returns straight after the deletion, so the loop never goes on over indices that have just
    // shifted.
    for (std::size_t i = 0; help && i < items_->count(); ++i)
        if (items_->getValueAtIndex<PLHelpModel>(i)->getClientID() == help->getClientID()) return items_->deleteValueAtIndex(i);
}

PLHelpModel* PLAskHelpManager::getHelpFor(const std::string& clientId) const {
    for (const auto& item : *items_)
        if (auto* help = static_cast<PLHelpModel*>(item.get()); help->getClientID() == clientId) return help;
    return nullptr;
}

// The requests

void PLAskHelpManager::updateHandlerQueue(PLAskHelpHandler* handler) {
    // Set before the handler is queued, so that it already has somewhere to report to once the
    // queue knows it.
    handler->setDelegate(this);
    PLHelpRequestQueue::sharedQueue(true)->add(handler);
}

void PLAskHelpManager::askHelpSuccessCallback(PLAskHelpHandler* handler, WTMap*, pl_kHelpRequestErrorCode, int) {
    PLHelpRequestQueue::sharedQueue(true)->remove(handler);
}
void PLAskHelpManager::gameStatePostSuccess() { PLHelpRequestQueue::sharedQueue(true)->sendOwed(); }

void PLAskHelpManager::setErrorMessage(const std::string& message, Point position) {
    message_ = message;
    position_ = position;
}

void PLAskHelpManager::showErrorMessage(float) {
    // Needs both a message and a place; the message is kept afterwards, so another call shows it
    // again.
    if (!message_.empty() && position_ != NOWHERE)
        farm()->addUrgentBubbleLabel(message_, position_);
}
