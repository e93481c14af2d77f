/*
 * Works through a list of requests with one network handler for each running item. start() fills
 * the first slots; answers come back through the webResponse methods, and finish() frees the slot
 * and starts the next item until processed_ reaches the total and allProcessed() reports the
 * result. An item's position in items_ is also its handler's index, which is how an answer finds
 * its item, so the list must not change during a run. A null delegate_ means invalidated, and is
 * checked again wherever work follows a call to the delegate.
 */
#include "WTMultiDownloader.h"

#include "WTArray.h"
#include "WTLog.h"
#include "WTNetworkHandler.h"
#include "WTRequestDownloader.h"
#include "WTServerDigest.h"
#include "engine/Hold.h"
#include "engine/MainThread.h"

#include <algorithm>
#include <set>

namespace {
constexpr int AT_ONCE = 3;
}

WTMultiDownloader* WTMultiDownloader::getNewInstance(WTMultiDownloaderDelegate* delegate, WTArray* requests) {
    if (!delegate || !requests) return nullptr;
    return new WTMultiDownloader(delegate, requests);
}

WTMultiDownloader::WTMultiDownloader(WTMultiDownloaderDelegate* delegate, WTArray* requests) : delegate_(delegate) {
    std::set<std::string> files;
    for (std::size_t i = 0; i < requests->count(); ++i) {
        auto* request = dynamic_cast<WTRequestDownloader*>(requests->getValueAtIndex(i));
        if (!request) continue;
        if (files.insert(request->getFullPath()).second) items_.push_back({request, nullptr});
        else WTLog::log("\n DEBUG: already contains, %s", request->getFullPath().c_str());
    }
}

WTMultiDownloader::~WTMultiDownloader() { invalidate(); }

void WTMultiDownloader::start() {
    if (running_ || !delegate_) return;
    // A success clears its item's request, so after a run in which 2 of 5 failed, only those 2
    // remain and the counters start at 0 for them. This must come before indexes are handed out.
    std::erase_if(items_, [](const Item& item) { return !item.request; });
    running_ = true;
    lastFailedStatus_ = processed_ = next_ = succeeded_ = 0;
    // Nothing to fetch is a success too, reported like any other after this call.
    if (items_.empty()) return MainThread::post([self = Ref(this)] { self->allProcessed(); });
    while (next_ < std::min(total(), AT_ONCE)) startNext();
}

void WTMultiDownloader::invalidate() {
    // Cleared before the handlers are cancelled, so whatever reaches this object meanwhile stops
    // at the delegate check.
    delegate_ = nullptr;
    running_ = false;
    for (Item& item : items_)
        if (const auto handler = std::exchange(item.handler, nullptr)) handler->invalidate();
}

void WTMultiDownloader::startNext() {
    Item& item = items_[static_cast<std::size_t>(next_)];
    item.handler = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(this, item.request));
    // Set before start(), as the answer is matched to its item by this index.
    item.handler->setIndex(next_++);
    item.handler->start();
}

void WTMultiDownloader::webResponseSucess(WTResponse* response) {
    if (!delegate_) return;
    const int index = response->getNetworkHandler()->getIndex();
    ++succeeded_;
    items_[static_cast<std::size_t>(index)].request = nullptr;
    WTLog::log("\n DEBUG: cpp:: success for request: %d/%d, value: %s", index + 1, total(), response->getResponseData());
    // A delegate that is an Object stays alive through the calls below, even if it releases itself
    // in one.
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    delegate_->responseProgress(this, total(), succeeded_);
    finish(response);
}

void WTMultiDownloader::webResponseFailure(WTResponse* response, int code) {
    if (!delegate_) return;
    WTLog::log("\n DEBUG: cpp:: failed for request: %d/%d, reasonId: %d", response->getNetworkHandler()->getIndex() + 1, total(), code);
    if (code != kWTResponseStatusCode_OK) lastFailedStatus_ = code;
    finish(response);
}

// One item has ended, well or not: the next takes its place.
void WTMultiDownloader::finish(WTResponse* response) {
    if (!delegate_) return;                              // invalidated by the delegate
    Item& item = items_[static_cast<std::size_t>(response->getNetworkHandler()->getIndex())];
    if (const auto handler = std::exchange(item.handler, nullptr)) handler->invalidate();
    // With 5 items, 0 to 2 start at once; the first to end starts 3, the second starts 4, and the
    // rest only count until processed_ is 5.
    if (++processed_ == total()) allProcessed();
    else if (next_ < total()) startNext();
}

void WTMultiDownloader::allProcessed() {
    if (!delegate_) return;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    running_ = false;
    // With 3 of 5 succeeded the delegate hears 2, and authResponse() is not asked.
    if (const int failed = total() - succeeded_) return delegate_->responseFailure(this, failed);
    const bool accepted = delegate_->authResponse(this);
    // The delegate may have called invalidate() inside authResponse().
    if (!delegate_) return;
    if (accepted) delegate_->responseSucess(this);
    else delegate_->responseFailure(this, kWTResponseStatusCode_AuthFailed);
}

bool WTMultiDownloader::webAuthResponse(WTResponse* response) {
    if (!delegate_) return false;
    const Hold hold(dynamic_cast<const Object*>(delegate_));
    return delegate_->authSubDownload(this, response);
}

bool WTMultiDownloader::webAuthResponse(WTResponse* response, const std::string& digest) {
    const char* data = response->getResponseData();
    // When isValid() turns the data down, the delegate's own check is not asked.
    return (!data || WTServerDigest::isValid(digest, data)) && webAuthResponse(response);
}

void WTMultiDownloader::webResponseProgress(WTResponse* response, std::int64_t, std::int64_t, int percent) {
    WTLog::log(
        "\n DEBUG: cpp:: progress for request: %d/%d, percentage: %d", response->getNetworkHandler()->getIndex() + 1, total(), percent);
}
