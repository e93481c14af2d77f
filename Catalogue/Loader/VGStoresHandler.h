// Brings the copies of the three store databases up to date: from the app's assets when a copy is missing,
// broken or older than the configuration names.
#pragma once

#include "WTMultiDownloaderDelegate.h"
#include "WTObject.h"

#include <string>

class VGStoresHandler;
class WTMultiDownloader;

class VGStoresHandlerDelegate {
public:
    virtual ~VGStoresHandlerDelegate() = default;
    virtual void storeHandlerSuccess(VGStoresHandler* handler) = 0;
    virtual void storeHandlerFailed(VGStoresHandler* handler) = 0;
};

class VGStoresHandler : public WTObject, public WTMultiDownloaderDelegate {
public:
    explicit VGStoresHandler(VGStoresHandlerDelegate* delegate);
    ~VGStoresHandler() override;
    void start();
    void invalidate();
    static constexpr int CRITICAL = 1;                           // the app itself is incomplete or cannot write
    int getErrorCode() const { return errorCode_; }
    static std::string getDefaultKeyForStoreId(const std::string& id) { return "store_user_def_prefix" + id; }

    void responseSucess(WTMultiDownloader* downloader) override;
    void responseFailure(WTMultiDownloader* downloader, int count) override;
    void responseProgress(WTMultiDownloader*, int, int) override {}
    bool authSubDownload(WTMultiDownloader* downloader, WTResponse* response) override;
    bool authResponse(WTMultiDownloader*) override { return true; }

private:
    bool copyStore(int store);
    VGStoresHandlerDelegate* delegate_;
    Ref<WTMultiDownloader> downloader_;
    int errorCode_ = 0;
    double begun_ = 0;
};
