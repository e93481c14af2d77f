// Runs a list of downloads, at most three at a time, lets its delegate check and process each file as it
// arrives, and reports once when all have ended. Serves one run.
#pragma once

#include "WTNetworkHandlerDelegate.h"
#include "WTObject.h"
#include "engine/Object.h"

#include <map>

class WTArray;
class WTMultiDownloader;
class WTNetworkHandler;

class WTMultiDownloaderDelegate {
public:
    virtual ~WTMultiDownloaderDelegate() = default;
    virtual void responseSucess(WTMultiDownloader* downloader) = 0;
    // count: the downloads that did not succeed, or 7 when authResponse refused the run.
    virtual void responseFailure(WTMultiDownloader* downloader, int count) = 0;
    virtual void responseProgress(WTMultiDownloader* downloader, int total, int succeeded) = 0;
    // Accepts one file; the place to unpack it.
    virtual bool authSubDownload(WTMultiDownloader* downloader, WTResponse* response) = 0;
    // Accepts the whole run, once every file has succeeded.
    virtual bool authResponse(WTMultiDownloader* downloader) = 0;
};

class WTMultiDownloader : public WTObject, public WTDownloaderProgressDelegate {
public:
    // Takes an array of WTRequestDownloader; null without a delegate or an array. Two requests for the same file count once.
    [[nodiscard]] static Ref<WTMultiDownloader> getNewInstance(WTMultiDownloaderDelegate* delegate, WTArray* requests);
    ~WTMultiDownloader() override;

    void start();
    // Cancels what is left; the delegate hears no more.
    void invalidate();
    int getLastFailedStatusCode() const { return lastFailedStatus_; }

    void webResponseSucess(WTResponse* response) override;
    void webResponseFailure(WTResponse* response, kWTResponseStatusCode code) override;
    bool webAuthResponse(WTResponse* response) override;
    bool webAuthResponse(WTResponse* response, const std::string& digest) override;
    void webResponseProgress(WTResponse* response, std::int64_t first, std::int64_t second, int percent) override;

private:
    enum class Status { Created, Running, Failed, Succeeded };

    WTMultiDownloader(WTMultiDownloaderDelegate* delegate, WTArray* requests);
    void startNext();
    void stepForward();
    void allProcessed();

    WTMultiDownloaderDelegate* delegate_;
    Status status_ = Status::Created;
    int lastFailedStatus_ = 0;
    int processed_ = 0, total_ = 0, next_ = 0, succeeded_ = 0;
    std::map<int, Ref<WTNetworkHandler>> handlers_;      // by place; those that have not succeeded
};
