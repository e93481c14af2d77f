// Fetches the pictures of messages and events that are not on the device yet. A file appears under its name only
// once it is whole.
#pragma once

#include "WTMultiDownloaderDelegate.h"
#include "WTObject.h"

class PLResourceDownloader;
class WTArray;
class WTMultiDownloader;

class PLResourceDownloaderDelegate {
public:
    virtual ~PLResourceDownloaderDelegate() = default;
    virtual void resourceDownloadComplete(PLResourceDownloader* downloader) = 0;
    virtual void resourceDownloadFaild(PLResourceDownloader* downloader, int code) = 0;
};

class PLResourceDownloader : public WTObject, public WTMultiDownloaderDelegate {
public:
    // Copies the list of PLResourceInfo; null counts as empty.
    PLResourceDownloader(const WTArray* resources, PLResourceDownloaderDelegate* delegate);
    ~PLResourceDownloader() override;
    void start();
    void invalidate();

    void responseSucess(WTMultiDownloader* downloader) override;
    void responseFailure(WTMultiDownloader* downloader, int count) override;
    void responseProgress(WTMultiDownloader*, int, int) override {}
    bool authSubDownload(WTMultiDownloader* downloader, WTResponse* response) override;
    bool authResponse(WTMultiDownloader*) override { return true; }

private:
    Ref<WTArray> resources_;                          // a file's place is the tag of its request
    Ref<WTMultiDownloader> downloader_;
    PLResourceDownloaderDelegate* delegate_;
};
