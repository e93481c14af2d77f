/*
 * Downloads those pictures of a list that have no file at their saved path yet, and reports the
 * outcome to the delegate. start() makes one request for each missing picture and hands them all
 * to a single WTMultiDownloader. A request writes under a name ending in UNFINISHED;
 * authSubDownload finds its picture again by the tag and moves the file to its final path. The
 * order of resources_ must therefore not change while a download runs.
 */
#include "PLResourceDownloader.h"

#include "PLResourceInfo.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTMultiDownloader.h"
#include "WTRequestDownloader.h"
#include "WTResponse.h"

namespace {

constexpr const char* UNFINISHED = ".part";

// The server chooses the name: it must not lead out of the folder.
bool isFileName(const std::string& name) {
    // Either slash is refused, so "a/b.png" fails and "b.png" passes; "." and ".." hold no slash
    // and need a test of their own.
    return !name.empty() && name != "." && name != ".." && name.find_first_of("/\\") == std::string::npos;
}
// Two dots count wherever they stand, so "a..b/" is turned down like "../".
bool staysInside(const std::string& folder) { return folder.find("..") == std::string::npos; }


}

PLResourceDownloader::PLResourceDownloader(const WTArray* resources, PLResourceDownloaderDelegate* delegate)
    : resources_(makeRef<WTArray>()), delegate_(delegate) {
    // Entries that come back null are left out, so start() can use each element without a test.
    for (std::size_t i = 0; resources && i < resources->count(); ++i)
        if (auto* resource = resources->getValueAtIndex<PLResourceInfo>(i)) resources_->addValue(resource);
}

PLResourceDownloader::~PLResourceDownloader() { invalidate(); }

// After this, start() builds its requests afresh; before it, start() just starts the downloader at
// hand again.
void PLResourceDownloader::invalidate() {
    if (downloader_) downloader_->invalidate();
    downloader_ = nullptr;
}

void PLResourceDownloader::start() {
    if (downloader_) return downloader_->start();
    const Ref<WTArray> requests = makeRef<WTArray>();
    for (std::size_t i = 0; i < resources_->count(); ++i) {
        const auto* resource = resources_->getValueAtIndex<PLResourceInfo>(i);
        if (!isFileName(resource->getResourceName()) || !staysInside(resource->getDirectoryToSave())) {
            WTLog::log("\n LOG: the picture %s is no file name and is left out", resource->getResourceName().c_str());
            continue;
        }
        if (WTFileUtil::doFileExist(resource->getSavedPath())) continue;
        WTFileUtil::createDirectoryStructure(resource->getDirectoryToSave());
        // The tag is the index in resources_, not in requests: when picture 0 is already saved,
        // the first request carries tag 1.
        const Ref<WTRequestDownloader> request =
            Ref<WTRequestDownloader>::adopt(WTRequestDownloader::getNewInstance(resource->getDownloadPath(), static_cast<int>(i), nullptr,
                resource->getDirectoryToSave(), resource->getResourceName() + UNFINISHED));
        if (request) requests->addValue(request);
    }
    // Nothing to fetch counts as success, and the delegate hears of it before start() returns.
    if (requests->count() == 0) return delegate_->resourceDownloadComplete(this);
    downloader_ = Ref<WTMultiDownloader>::adopt(WTMultiDownloader::getNewInstance(this, requests));
    downloader_->start();
}

bool PLResourceDownloader::authSubDownload(WTMultiDownloader*, WTResponse* response) {
    const auto* request = dynamic_cast<const WTRequestDownloader*>(response->getRequest());
    return request && WTFileUtil::moveFile(request->getFullPath(),
                          resources_->getValueAtIndex<PLResourceInfo>(static_cast<std::size_t>(request->getTag()))->getSavedPath());
}

void PLResourceDownloader::responseSucess(WTMultiDownloader*) { delegate_->resourceDownloadComplete(this); }
void PLResourceDownloader::responseFailure(WTMultiDownloader* downloader, int) {
    delegate_->resourceDownloadFaild(this, downloader->getLastFailedStatusCode());
}
