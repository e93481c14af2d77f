// The scene from the launch until the farm stands: chooses the language, starts the loader and shows how far it
// is, then builds the farm. Offers a report or a recovery when the load fails or takes too long.
#pragma once

#include "MunerisWrapperDelegate.h"
#include "PLResourceDownloader.h"
#include "PLSocialManagerDelegate.h"
#include "VGGameLoader.h"
#include "VGResourceDownloader.h"
#include "WTDialogDelegate.h"
#include "engine/Geometry.h"
#include "engine/Object.h"

#include <set>
#include <string>

class Node;
class PLBasePopUp;
class Scene;
class WTLoadingView;

class PLGameLoader : public Object, public VGGameLoaderDelegate, public VGResourceDownloaderDelegate, public PLResourceDownloaderDelegate,
                     public WTDialogDelegate, public MunerisWrapperDelegate, public PLSocialManagerDelegate {
public:
    // Creates the scene and starts the load on first use.
    static PLGameLoader* sharedPLGameLoader();
    static void releaseShared();
    PLGameLoader();
    ~PLGameLoader() override;

    // The scene for the screen; from here on the load may not take longer than the configuration allows.
    Scene* getLoadingScene();
    Scene* getScene() const { return scene_; }
    Size getWindowSize() const { return windowSize_; }
    void setWindowSize(Size size) { windowSize_ = size; }
    float getCurrentProgress() const override { return progress_; }
    bool getRestartInProgress() const { return restartInProgress_; }
    void setRestartInProgress(bool inProgress) { restartInProgress_ = inProgress; }
    bool isAnimation(const std::string& key) const { return animations_.contains(key); }
    // The farm in the evening light behind disclaimer and dialogs; null without its picture.
    static Node* createBackground();

    // Texts for what is shown before the configuration was read: the stored language, else the device's.
    static void loadFirstLanguage();
    static void loadLocalizationFileForLanguageCode(const std::string& code);

    // What lies over the loading scene: a popup or a dialog, and a busy mark over both. They come before the loading
    // view, which takes every touch.
    static constexpr int POPUP_PRIORITY = -144;
    void addPopUp(PLBasePopUp* popUp, bool waitAlert);
    void removePopUp(bool waitAlert);
    void addDialog(PLBasePopUp* dialog);
    void removeAllPopUp();
    void showWaitAlert(bool show);
    void showReportErrorPopUp();

    // Fetches the pictures of catalogue, messages and events, then builds the farm.
    void downloadResources();
    // Saves, lets go of the whole game and loads it anew.
    void restartGameByScheduler();

    void initMunerisProcess(bool restarting);
    void loadnGagePopup();

    void gameLoaderProgress(VGGameLoader* loader, kVGGameLoaderState state) override;
    void gameLoaderSuccess(VGGameLoader* loader) override;
    void gameLoaderFailed(VGGameLoader* loader, const std::string& message, int code) override;
    int startStorePopulateForStore(int storeId) override;
    void resourceDownloadComplete(VGResourceDownloader* downloader) override;
    void resourceDownloadFaild(VGResourceDownloader* downloader, int) override { resourceDownloadComplete(downloader); }
    void resourceDownloadSuccessForResource(VGResourceDownloader* downloader, VGObject* object, VGResourceInfo* info) override;
    void resourceDownloadProgress(int) override {}
    void resourceDownloadComplete(PLResourceDownloader* downloader) override;
    void resourceDownloadFaild(PLResourceDownloader* downloader, int) override { resourceDownloadComplete(downloader); }
    void clickButtonAtIndex(int, WTDialogView*) override {}
    void onFacebookConnectSuccess() override { facebookConnected(); }
    void onFacebookConnectFailed() override { facebookConnected(); }
    void munerisProcessStarted() override;
    void munerisProcessEnded() override;

private:
    void start();
    bool initPLGameLoader();
    void displayLoadingView();
    void hideLoadingView();
    void scheduleReportingPopUp();
    void prepareDatabase();
    void proceedToLoadUI();
    void loadAnimalsPlist();
    void prepareStartUpPopUps();
    void startBannerAds();
    void facebookConnected();
    void finishMunerisProcess();
    void buildWhenPicturesAreThere();
    void stopDownloads();
    void restartGame();
    void doFreeInstancesAndStartLoading();
    Ref<Scene> scene_;
    Ref<WTLoadingView> loadingView_;
    std::set<std::string> animations_;                // animals whose sprite sheets are loaded
    Size windowSize_;
    float progress_ = 0;
    bool failed_ = false, restarting_ = false, restartInProgress_ = false;
    Ref<VGResourceDownloader> catalogueDownloader_;
    Ref<PLResourceDownloader> messageDownloader_;
    int total_ = 0, installed_ = 0;
    bool cataloguePicturesDone_ = false, messagePicturesDone_ = false;
};
