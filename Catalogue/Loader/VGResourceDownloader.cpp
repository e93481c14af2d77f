/*
 * Works out which resources of the given objects need fetching, reports the others to the delegate
 * at once, and hands the rest as requests to one WTMultiDownloader. A finished request comes back
 * through authSubDownload, which finds its object by tag and its resource by custom object,
 * unpacks an archive and only then records the version. The run ends in responseSucess or
 * responseFailure, which log the time since start() and tell the delegate.
 */
#include "VGResourceDownloader.h"

#include "VGConfigObject.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGObject.h"
#include "VGResourceInfo.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTMapI.h"
#include "WTMultiDownloader.h"
#include "WTRequestDownloader.h"
#include "WTResponse.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"
#include "WTZipUtil.h"
#include "engine/Clock.h"

static constexpr int ARCHIVE = 2;

VGResourceDownloader::VGResourceDownloader(const WTArray* objects, VGResourceDownloaderDelegate* delegate)
    : objects_(makeRef<WTArray>()), delegate_(delegate) {
    // The entries go into an array of its own, so later changes to the caller's array cannot shift
    // the indexes used as tags; null gives an empty list.
    for (std::size_t i = 0; objects && i < objects->count(); ++i) objects_->addValue(objects->getValueAtIndex(i));
}

VGResourceDownloader::VGResourceDownloader(VGObject* object, VGResourceDownloaderDelegate* delegate)
    : objects_(makeRef<WTArray>()), delegate_(delegate) {
    if (object) objects_->addValue(object);
}

VGResourceDownloader::~VGResourceDownloader() { invalidate(); }

void VGResourceDownloader::invalidate() {
    // Once the downloader is dropped, a later start() builds its requests anew instead of
    // restarting the old ones.
    if (downloader_) downloader_->invalidate();
    downloader_ = nullptr;
}

void VGResourceDownloader::start() {
    begun_ = Clock::monotonic();
    // A repeated start() reuses the existing downloader and its requests; begun_ is already reset,
    // so the log times this attempt alone.
    if (downloader_) return downloader_->start();
    // Holds a reference for the whole call, since the delegate is called inside the loop and may
    // let go of this object.
    const Ref<VGResourceDownloader> self(this);
    const VGConfigObject* config = VGLoadUtil::getConfigObj();
    const Ref<WTArray> requests = makeRef<WTArray>();
    for (std::size_t i = 0; i < objects_->count(); ++i) {
        auto* object = dynamic_cast<VGObject*>(objects_->getValueAtIndex(i));
        if (!object || !object->getResourcesMap()) continue;
        for (const auto& [kind, value] : *object->getResourcesMap()) {
            auto* info = static_cast<VGResourceInfo*>(value.get());
            const auto number = static_cast<short>(kind);
            // An archive is named by kind and version and unpacked in a folder of its kind: kind 3
            // at version 5 is 3_5.zip in 3/.
            const std::string file = info->getExtension() == ARCHIVE
                ? std::to_string(kind) + "_" + std::to_string(info->getVersion()) + ".zip" : object->getResourceCheckPath(number);
            if (!VGLoadUtil::shouldUpdateResource(object, number, file) || !config) {
                delegate_->resourceDownloadSuccessForResource(this, object, info);
                continue;
            }
            std::string folder = VGLoadUtil::getResourceSavePath(object) + "/";
            if (info->getExtension() == ARCHIVE) folder += std::to_string(kind) + "/";
            WTFileUtil::createDirectoryStructure(folder);
            const Ref<WTRequestDownloader> request = Ref<WTRequestDownloader>::adopt(WTRequestDownloader::getNewInstance(
                config->getResourcesUrl() + object->getPath() + "/" + file, static_cast<int>(i), nullptr, folder, file));
            if (!request) continue;
            request->setCustomObj(info);
            requests->addValue(request);
        }
    }
    WTUserDefaults* settings = WTUserDefaults::sharedInstance();
    if (settings->getFloatForKey("AssestsCopiedForVersion", 0) < WTUtil::getBundledVersion()) {
        settings->setKeyValue("AssestsCopiedForVersion", WTUtil::getBundledVersion());
        settings->persist();
    }
    // With nothing to fetch, completion is reported before start() returns, and no download is
    // logged.
    if (requests->count() == 0) return delegate_->resourceDownloadComplete(this);
    downloader_ = Ref<WTMultiDownloader>::adopt(WTMultiDownloader::getNewInstance(this, requests));
    downloader_->start();
}

bool VGResourceDownloader::authSubDownload(WTMultiDownloader*, WTResponse* response) {
    const auto* request = dynamic_cast<const WTRequestDownloader*>(response->getRequest());
    auto* info = request ? static_cast<VGResourceInfo*>(request->getCustomObj()) : nullptr;
    auto* object = request ? dynamic_cast<VGObject*>(objects_->getValueAtIndex(static_cast<std::size_t>(request->getTag()))) : nullptr;
    if (!info || !object) return false;
    if (info->getExtension() == ARCHIVE) {
        const bool unpacked = WTZipUtil::unzipInPlaceOf(request->getFullPath(), request->getDirectoryPath());
        // The archive goes whether or not it unpacked; a failure returns before the version is
        // recorded.
        WTFileUtil::deleteFileAtPath(request->getFullPath());
        if (!unpacked) return false;
    }
    VGLoadUtil::updateResourceVersion(object, info->getID());
    delegate_->resourceDownloadSuccessForResource(this, object, info);
    return true;
}

void VGResourceDownloader::responseProgress(WTMultiDownloader*, int total, int succeeded) {
    // Whole percent, rounded down: 2 of 3 gives 66. A total of 0 counts as 100 and avoids dividing
    // by zero.
    delegate_->resourceDownloadProgress(total > 0 ? succeeded * 100 / total : 100);
}

void VGResourceDownloader::responseSucess(WTMultiDownloader*) {
    VGGameLoader::sharedInstance()->logDownload("RESOURCE_DOWNLOAD", begun_, true);
    delegate_->resourceDownloadComplete(this);
}

void VGResourceDownloader::responseFailure(WTMultiDownloader* downloader, int) {
    VGGameLoader::sharedInstance()->logDownload("RESOURCE_DOWNLOAD", begun_, false);
    delegate_->resourceDownloadFaild(this, downloader->getLastFailedStatusCode());
}
