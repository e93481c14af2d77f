/*
 * Sends log posts strictly one after another: a post starts once it reaches the front, and its
 * handlerCallback removes it and starts the next.
 */
#include "PLEventLogManager.h"

#include "PLEventLogHandler.h"

PLEventLogManager::PLEventLogManager() = default;

PLEventLogManager::~PLEventLogManager() {
    for (const Ref<PLEventLogHandler>& post : queue_) post->setDelegate(nullptr);
}

void PLEventLogManager::updateHandlerQueue(PLEventLogHandler* post) {
    if (!post) return;
    post->setDelegate(this);
    queue_.emplace_back(post);
    if (queue_.size() == 1) post->sendRequestToServer();
}

void PLEventLogManager::handlerCallback(const PLEventLogHandler* finished) {
    // A repeated report from a post already removed must not pop its successor.
    if (queue_.empty() || queue_.front().get() != finished) return;
    queue_.pop_front();
    if (!queue_.empty()) queue_.front()->sendRequestToServer();
}
