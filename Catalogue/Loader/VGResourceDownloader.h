// Fetches the resources of catalogue objects that the app does not carry, three at a time, and installs each
// only when it is whole.
#pragma once

#include "WTMultiDownloaderDelegate.h"
#include "WTObject.h"

class VGObject;
class VGResourceDownloader;
class VGResourceInfo;
class WTArray;
class WTMultiDownloader;

class VGResourceDownloaderDelegate {
public:
    virtual ~VGResourceDownloaderDelegate() = default;
    virtual void resourceDownloadComplete(VGResourceDownloader* downloader) = 0;
    virtual void resourceDownloadFaild(VGResourceDownloader* downloader, int code) = 0;
    virtual void resourceDownloadSuccessForResource(VGResourceDownloader* downloader, VGObject* object, VGResourceInfo* info) = 0;
    virtual void resourceDownloadProgress(int percent) = 0;
};

class VGResourceDownloader : public WTObject, public WTMultiDownloaderDelegate {
public:
    VGResourceDownloader(const WTArray* objects, VGResourceDownloaderDelegate* delegate);
    VGResourceDownloader(VGObject* object, VGResourceDownloaderDelegate* delegate);
    ~VGResourceDownloader() override;
    void start();
    void invalidate();

    void responseSucess(WTMultiDownloader* downloader) override;
    void responseFailure(WTMultiDownloader* downloader, int count) override;
    void responseProgress(WTMultiDownloader* downloader, int total, int succeeded) override;
    bool authSubDownload(WTMultiDownloader* downloader, WTResponse* response) override;
    bool authResponse(WTMultiDownloader*) override { return true; }

private:
    Ref<WTArray> objects_;                            // an object's place is the tag of its requests
    Ref<WTMultiDownloader> downloader_;
    VGResourceDownloaderDelegate* delegate_;
    double begun_ = 0;
};
