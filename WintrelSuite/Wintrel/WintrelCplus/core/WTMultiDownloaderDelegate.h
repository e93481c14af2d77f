// Checks what a WTMultiDownloader fetches and hears how the run went, on the main thread.
#pragma once

class WTMultiDownloader;
class WTResponse;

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
