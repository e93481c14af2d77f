// Runs a list of downloads, at most three at a time, lets its delegate check and process each file as it
// arrives, and reports once when all have ended. Started again after a run that failed, it fetches only what
// is missing.
#pragma once

#include "WTMultiDownloaderDelegate.h"
#include "WTNetworkHandlerDelegate.h"
#include "WTObject.h"
#include "engine/Object.h"

#include <vector>

class WTArray;
class WTNetworkHandler;
class WTRequest;

class WTMultiDownloader : public WTObject, public WTDownloaderProgressDelegate {
public:
    // Takes an array of WTRequestDownloader; two requests for the same file count once. The caller owns the
    // downloader; null without a delegate or an array.
    [[nodiscard]] static WTMultiDownloader* getNewInstance(WTMultiDownloaderDelegate* delegate, WTArray* requests);
    ~WTMultiDownloader() override;

    void start();
    // Cancels what is left; the delegate hears no more.
    void invalidate();
    int getLastFailedStatusCode() const { return lastFailedStatus_; }

    void webResponseSucess(WTResponse* response) override;
    void webResponseFailure(WTResponse* response, int code) override;
    bool webAuthResponse(WTResponse* response) override;
    bool webAuthResponse(WTResponse* response, const std::string& digest) override;
    void webResponseProgress(WTResponse* response, std::int64_t first, std::int64_t second, int percent) override;

private:
    struct Item {
        Ref<WTRequest> request;                          // none once it has succeeded
        Ref<WTNetworkHandler> handler;                   // while it runs
    };

    WTMultiDownloader(WTMultiDownloaderDelegate* delegate, WTArray* requests);
    int total() const { return static_cast<int>(items_.size()); }
    void startNext();
    void finish(WTResponse* response);
    void allProcessed();

    WTMultiDownloaderDelegate* delegate_;
    bool running_ = false;
    int lastFailedStatus_ = 0;
    int processed_ = 0, next_ = 0, succeeded_ = 0;
    std::vector<Item> items_;
};
