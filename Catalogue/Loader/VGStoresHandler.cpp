/*
 * Makes sure that each store database has a usable copy. start() compares the recorded version of
 * each copy with the configured one, lets copyStore() replace a missing or older copy from the
 * app's assets, and answers the delegate before it returns. authSubDownload installs a store from
 * a downloaded archive under the same rule: isStore() must accept the file before it is moved to
 * its final path. The versions recorded in the user defaults link one run to the next.
 */
#include "VGStoresHandler.h"

#include "VGConfigObject.h"
#include "VGGameLoader.h"
#include "VGLoadUtil.h"
#include "VGUtil.h"
#include "VXNUser.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTMap.h"
#include "WTMultiDownloader.h"
#include "WTRequestDownloader.h"
#include "WTResponse.h"
#include "WTSqliteDbManager.h"
#include "WTSqliteStatus.h"
#include "WTUserDefaults.h"
#include "WTZipUtil.h"
#include "engine/Clock.h"
#include "engine/Files.h"

#include <filesystem>

namespace {

constexpr int STORES = 3;

// A whole database that holds this store.
bool isStore(const std::string& path, int store) {
    WTSqliteStatus status;
    const Ref<WTSqliteDbManager> database = Ref<WTSqliteDbManager>::adopt(
        WTSqliteDbManager::getNewInstance(path, WTSqliteDbManager::READ_ONLY, status));
    // quick_check(1) stops at the first problem it finds; the second query refuses a sound
    // database that belongs to another store.
    return database && database->getFirstValue("PRAGMA quick_check(1)", {}, status) == "ok" &&
           database->getFirstValue("SELECT _id FROM stores WHERE _id = ?", {std::to_string(store)}, status);
}

}

VGStoresHandler::VGStoresHandler(VGStoresHandlerDelegate* delegate) : delegate_(delegate) {}
VGStoresHandler::~VGStoresHandler() { invalidate(); }

void VGStoresHandler::invalidate() {
    // Cleared first, so no later callback reaches the delegate; start() also does nothing from
    // here on.
    delegate_ = nullptr;
    if (downloader_) downloader_->invalidate();
    downloader_ = nullptr;
}

void VGStoresHandler::start() {
    if (!delegate_) return;
    begun_ = Clock::monotonic();
    const VGConfigObject* config = VGLoadUtil::getConfigObj();
    // No configuration or an empty store list skips the loop and ends as CRITICAL.
    bool complete = config && config->getStores() && config->getStores()->count() > 0;
    if (!complete) WTLog::log("\n LOG: the server configuration lists no store");
    for (int store = 1; complete && store <= STORES; ++store) {
        const std::string key = getDefaultKeyForStoreId(std::to_string(store));
        const int wanted = config->getVersionForStoreId(static_cast<unsigned>(store));
        const int have = WTUserDefaults::sharedInstance()->getIntForKey(key, 0);
        // With version 4 recorded and 5 wanted the store is copied; with 5 recorded it stays,
        // provided its file exists.
        if (WTFileUtil::doFileExist(VGLoadUtil::getStorePathForId(store)) && have >= wanted) continue;
        // A failed copy leaves the recorded version alone, so the next start tries again. If no
        // sound older copy exists either, the loop ends and later stores are not looked at.
        if (copyStore(store)) WTUserDefaults::sharedInstance()->setKeyValue(key, wanted);
        else complete = isStore(VGLoadUtil::getStorePathForId(store), store);      // on a full disk the older one will do
    }
    errorCode_ = complete ? 0 : CRITICAL;
    if (complete) delegate_->storeHandlerSuccess(this);
    else delegate_->storeHandlerFailed(this);
}

// The copy appears under its name only once it is whole and opens. Nobody waits for the disk: after a power cut a damaged
// one would be made anew.
bool VGStoresHandler::copyStore(int store) {
    const std::string asset = std::to_string(store) + ".sqlite";
    const std::string path = VGLoadUtil::getStorePathForId(store);
    const std::string fresh = path + ".new";
    std::error_code problem;
    // The error_code overload reports a missing asset or full disk as false instead of throwing.
    const bool copied =
        std::filesystem::copy_file(Files::fullPath(asset), fresh, std::filesystem::copy_options::overwrite_existing, problem);
    // The order matters: the check comes before the move, so a bad copy never replaces the
    // existing store.
    const bool good = copied && isStore(fresh, store) && WTFileUtil::moveFile(fresh, path);
    if (!good) {
        WTLog::warn("store database %s could not be copied to %s", asset.c_str(), path.c_str());
        WTFileUtil::deleteFileAtPath(fresh);
    }
    return good;
}

bool VGStoresHandler::authSubDownload(WTMultiDownloader*, WTResponse* response) {
    const auto* request = dynamic_cast<const WTRequestDownloader*>(response->getRequest());
    if (!request) return false;
    const int number = request->getTag();
    const std::string id = std::to_string(number);
    const std::string staging = VGUtil::getStoresPath() + "download_" + id + "/";
    // The archive for store 2 must hold 2.sqlite, which is unpacked in download_2/ and checked
    // there before it replaces the current copy.
    const std::string store = staging + id + ".sqlite";
    const bool installed = WTZipUtil::unzipFileAtPath(request->getFullPath(), staging, true) && isStore(store, number) &&
                           WTFileUtil::moveFile(store, VGLoadUtil::getStorePathForId(number));
    WTFileUtil::deleteFileAtPath(staging);
    WTFileUtil::deleteFileAtPath(request->getFullPath());
    if (!installed) {
        WTLog::log("\n LOG: the download of store %d is refused: it holds no whole store", number);
        return false;
    }
    const VGConfigObject* config = VGLoadUtil::getConfigObj();
    const VXNUser* user = VGLoadUtil::getSocialUser();
    const bool keep = !(user && (user->getUserType() == 1 || user->getUserType() == 2));      // else copied anew at the next start
    // Recording 0 makes start() see an outdated copy whenever the wanted version is 1 or more; a
    // missing configuration has the same effect.
    WTUserDefaults::sharedInstance()->setKeyValue(getDefaultKeyForStoreId(id), keep && config ? config->getVersionForStoreId(id) : 0);
    WTUserDefaults::sharedInstance()->persist();
    return true;
}

void VGStoresHandler::responseSucess(WTMultiDownloader*) {
    VGGameLoader::sharedInstance()->logDownload("STORE_DOWNLOAD", begun_, true);
    if (delegate_) delegate_->storeHandlerSuccess(this);
}

void VGStoresHandler::responseFailure(WTMultiDownloader*, int) {
    // Clears any CRITICAL left by start(), so the delegate can tell a failed download from an
    // incomplete app.
    errorCode_ = 0;
    VGGameLoader::sharedInstance()->logDownload("STORE_DOWNLOAD", begun_, false);
    if (delegate_) delegate_->storeHandlerFailed(this);
}
