// Two ways beside the usual start: fetching every picture that the app does not carry before the farm is built, and
// starting the whole scene anew within the running process.
#include "PLGameLoader.h"

#include "Game.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLResourceDownloader.h"
#include "PLUser.h"
#include "PLUserMessageManager.h"
#include "VGObject.h"
#include "VGStore.h"
#include "WTArray.h"
#include "WTLoadingView.h"
#include "WTLocaleManager.h"
#include "WTMapI.h"
#include "WTPushNotificationWrapper.h"
#include "engine/Director.h"
#include "engine/Scene.h"
#include "engine/Scheduler.h"

#include <algorithm>

namespace {

// FIRST equals the progress of the Connect stage, so the bar carries on without a jump.
constexpr float FIRST = 25, ALMOST = 99;              // where the bar stands before the pass, and when it is as good as over
constexpr float STEP = 5;                             // the bar moves by no less

// The stores and every product of their categories.
Ref<WTArray> catalogueObjects() {
    const Ref<WTArray> objects = makeRef<WTArray>();
    for (const auto& [number, value] : *VGObject::storesMap()) {
        // Entries of the map that are not stores are passed over.
        auto* store = dynamic_cast<VGStore*>(value.get());
        if (!store) continue;
        objects->addValue(store);
        for (const auto& [id, category] : *store->getCategories()) {
            const WTMapI* products = store->getItemsForCategory(static_cast<unsigned>(id));
            if (products) for (const auto& [item, product] : *products) objects->addValue(product.get());
        }
    }
    return objects;
}

// Adds up the resource entries of all objects; one without a resource map adds nothing. The sum is
// what the bar is measured against.
int countResources(const WTArray* objects) {
    std::size_t count = 0;
    for (std::size_t i = 0; i < objects->count(); ++i)
        if (const auto* object = objects->getValueAtIndex<VGObject>(i); object && object->getResourcesMap())
            count += object->getResourcesMap()->count();
    return static_cast<int>(count);
}

}

// Pictures

void PLGameLoader::downloadResources() {
    game()->getUser()->setDeviceToken(WTPushNotificationWrapper::sharedInstance()->getToken());
    const Ref<WTArray> pictures = makeRef<WTArray>();
    PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
    // Either list may be null, the second also when no event is running, and is then skipped.
    for (const WTArray* list :
        {PLUserMessageManager::sharedInstance(true)->getResourcesToDownload(), event ? event->getResourcesToDownload() : nullptr})
        for (std::size_t i = 0; list && i < list->count(); ++i) pictures->addValue(list->getValueAtIndex(i));
    const Ref<WTArray> objects = catalogueObjects();
    // Counts the catalogue alone; pictures of messages and events do not move the bar, but the
    // farm still waits for them.
    total_ = countResources(objects);
    installed_ = 0;
    // Cleared before either download starts. A flag left from an earlier pass would let the farm
    // be built when just one of the two is done.
    cataloguePicturesDone_ = messagePicturesDone_ = false;
    messageDownloader_ = makeRef<PLResourceDownloader>(pictures, this);
    catalogueDownloader_ = makeRef<VGResourceDownloader>(objects, this);
    messageDownloader_->start();
    catalogueDownloader_->start();
}

void PLGameLoader::resourceDownloadSuccessForResource(VGResourceDownloader*, VGObject*, VGResourceInfo*) {
    // The pass fills the range from 25 to 100: with 100 pictures, each adds 0.75. The maximum with
    // 1 avoids a division by zero.
    const float reached = FIRST + (100 - FIRST) * static_cast<float>(++installed_) / static_cast<float>(std::max(1, total_));
    // Small moves are dropped. From 25 with 100 pictures, the 6th gives 29.5 and is ignored, the
    // 7th gives 30.25 and moves the bar. Reaching 99 is let through even when the step is smaller:
    // after 98.5, the 99th picture gives 99.25 and changes the text, and the 100th is ignored
    // again.
    if (!(reached >= ALMOST && progress_ <= ALMOST) && reached <= progress_ + STEP) return;
    progress_ = reached;
    if (!loadingView_) return;
    // With few pictures one step can reach 100; the bar stays just short of full because the farm
    // is not built yet.
    loadingView_->setProgressValue(std::min(reached, 99.99f));
    if (reached >= ALMOST) loadingView_->setProgressText(WTLocaleManager::sharedInstance()->getValueForKey("LOADING_GAME_TEXT"));
}

// Also called when the download fails, so missing pictures do not keep the farm from being built.
void PLGameLoader::resourceDownloadComplete(VGResourceDownloader*) {
    catalogueDownloader_ = nullptr;
    cataloguePicturesDone_ = true;
    buildWhenPicturesAreThere();
}

void PLGameLoader::resourceDownloadComplete(PLResourceDownloader*) {
    // The messages and the event learn where their pictures lie before the farm that shows them
    // can be built.
    PLUserMessageManager::sharedInstance(true)->updateMessagesWithImagePath();
    if (PLEventManagerBase* event = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager())
        event->updateEventImagesWithImagePath();
    messageDownloader_ = nullptr;
    messagePicturesDone_ = true;
    buildWhenPicturesAreThere();
}

void PLGameLoader::buildWhenPicturesAreThere() {
    // Whichever download ends last triggers this. The build runs from the scheduler, outside the
    // downloader's own callback.
    if (cataloguePicturesDone_ && messagePicturesDone_) Director::shared()->scheduler()->scheduleOnce(BIND(this, proceedToLoadUI), 0);
}

void PLGameLoader::stopDownloads() {
    // Invalidated before being released, since someone else may still hold a downloader that would
    // go on reporting here.
    if (messageDownloader_) messageDownloader_->invalidate();
    if (catalogueDownloader_) catalogueDownloader_->invalidate();
    messageDownloader_ = nullptr;
    catalogueDownloader_ = nullptr;
}

// Anew

void PLGameLoader::restartGameByScheduler() { Director::shared()->scheduler()->scheduleOnce(BIND(this, restartGame), 0); }

void PLGameLoader::restartGame() {
    stopDownloads();
    // Drops a farm build or report still pending from the old load. It must stay above the
    // scheduleOnce at the end, which it would cancel as well.
    Director::shared()->scheduler()->unscheduleAll(this);
    hideLoadingView();
    restartInProgress_ = restarting_ = true;
    // Left set, it would make the next getLoadingScene bring the report dialog at once.
    failed_ = false;
    // Let go only after hideLoadingView has used it; displayLoadingView then creates a new one.
    scene_ = nullptr;
    displayLoadingView();
    gameLoaderProgress(nullptr, kVGGameLoaderState_None);
    Director::shared()->replaceScene(scene_);
    Director::shared()->purgeCachedData();
    // The loading scene gets a second on the screen before the old game is taken apart.
    Director::shared()->scheduler()->scheduleOnce(BIND(this, doFreeInstancesAndStartLoading), 1);
}

void PLGameLoader::doFreeInstancesAndStartLoading() {
    // Saves the game before flushing it, so it has to come before anything is loaded anew.
    PLGameRestartManager::getSharedInstance(true)->releaseGame();
    PLUserMessageManager::releaseShared();            // the configuration brings them again
    // Comes before initPLGameLoader, which configures this same loader again. Custom classes and
    // shaders are not loaded a second time; start() did that for the whole process.
    VGGameLoader::sharedInstance()->resetGameLoader();
    if (initPLGameLoader()) VGGameLoader::sharedInstance()->startLoading(this);
}
