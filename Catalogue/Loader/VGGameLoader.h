// Runs the steps that must succeed before the farm can be shown: configuration, store databases, catalogue,
// saved game. Also the game's clock and the holder of its language.
#pragma once

#include "VGConfigHandler.h"
#include "VGRequestHandlerDelegate.h"
#include "VGStoresHandler.h"
#include "VGUtil.h"
#include "VXNSocialWrapperDelegate.h"

#include <cstdint>

class VGConnectObject;
class VGGameLoader;
class VGRequestHandler;
class VXNUser;
class WTMapI;

enum kVGGameLoaderState : int {
    kVGGameLoaderState_None = 0,
    kVGGameLoaderState_SocialConnect,
    kVGGameLoaderState_GetConfig,
    kVGGameLoaderState_DownloadStores,
    kVGGameLoaderState_ParseStores,
    kVGGameLoaderState_Connect,
    kVGGameLoaderState_PortUser,
    kVGGameLoaderState_Completed,
};

class VGGameLoaderDelegate {
public:
    virtual ~VGGameLoaderDelegate();                              // the loader forgets it
    virtual void gameLoaderFailed(VGGameLoader* loader, const std::string& message, int code) = 0;
    virtual void gameLoaderSuccess(VGGameLoader* loader) = 0;
    virtual void gameLoaderProgress(VGGameLoader* loader, kVGGameLoaderState state) = 0;
    virtual float getCurrentProgress() const { return 0; }        // of what the player sees, in percent
    virtual int startStorePopulateForStore(int storeId) = 0;      // 1: success, 9: invalid data
};

class VGGameLoader : public WTObject, public VGConfigHandlerDelegate, public VGRequestHandlerDelegate,
                     public VGStoresHandlerDelegate, public VXNSocialWrapperDelegate {
public:
    static VGGameLoader* sharedInstance();
    static void releaseShared();
    VGGameLoader();
    ~VGGameLoader() override;

    // The objects that take the configuration and the saved game; a second call is ignored.
    void configure(int language, WTMapI* liableStores, VGConfigObject* config, VGConnectObject* connect);
    bool loadGameConfiguraion(VGGameLoaderDelegate* delegate);
    void startLoading(VGGameLoaderDelegate* delegate);            // starts, or resumes at the step that failed
    void resetGameLoader();

    // Language
    void changeLanguage(int language);
    bool startStoresParsingForLanguage();                         // false: the old catalogue stays
    const std::string& getCurrentLanguageCode() const { return languageSuffix_; }
    int getLangugeCodeNum() const { return language_; }

    // The clock: the device's time in whole seconds. Server replies only serve to notice a clock that was moved.
    std::int64_t getServerTime() const;
    void setCurrentServerTime(std::int64_t time);
    void setServerTimeDiff();
    std::int64_t calculateTimeDifferenceFromServer(std::int64_t serverTime) const { return serverTime - getServerTime(); }
    bool isDeviceTimeModified(std::int64_t limit) const;
    bool isClockMoved() const;                        // further than the game forgives: nothing is posted then

    VXNUser* getSocialUser() const;
    VGConnectObject* getConnectObj() const { return connect_; }
    VGConfigObject* getConfigObj() const;
    void raiseJsonVersion() const;                    // of the player, whose saved game has whole numbers alone
    kVGGameLoaderState getLoaderState() const { return state_; }
    bool getGameStatus() const { return gameLoaded_; }
    WTMapI* getLiableStores() const { return liableStores_; }
    bool isStoreLiable(int store) const;
    WTMap* getGameStateData() const { return gameState_; }
    // Tells the analytics how a step that began at this moment of the monotonic clock has ended.
    void logDownload(const char* event, double begun, bool success) const;
    bool getIsSocialActivityStarted() const { return socialActivity_; }

    void SLSocialWrapperSuccess(VXNUser* user) override;
    void socialProcessStarted() override { socialActivity_ = true; }
    void socialProcessEnded() override { socialActivity_ = false; }
    void configHandlerSuccess(VGConfigHandler* handler) override;
    void configHandlerFailed(VGConfigHandler* handler, const std::string& message, int code) override;
    void storeHandlerSuccess(VGStoresHandler* handler) override;
    void storeHandlerFailed(VGStoresHandler* handler) override;
    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

private:
    friend VGGameLoaderDelegate;
    // Reports the state and runs its step in the next frame, so that the screen shows what it waits for.
    void enter(kVGGameLoaderState state);
    void runStep();
    void checkStores();
    int parseStores(bool starting);
    void portUser();
    void connect();
    void handleFailed(const std::string& messageKey, int code, bool localised = true);

    VGGameLoaderDelegate* delegate_ = nullptr;
    Ref<VGConfigHandler> configHandler_;
    Ref<VGStoresHandler> storesHandler_;
    Ref<VGRequestHandler> portRequest_;
    Ref<VGConnectObject> connect_;
    Ref<WTMapI> liableStores_;
    Ref<WTMap> gameState_;
    kVGGameLoaderState state_ = kVGGameLoaderState_None;
    std::string languageSuffix_;
    int language_ = kLanguageEnglish;
    double stepBegun_ = 0;
    double referenceDevice_ = 0, referenceBoot_ = 0;              // both clocks at the last word from a server
    bool configured_ = false, failed_ = false, reported_ = false, gameLoaded_ = false, socialActivity_ = false, storesRenewed_ = false;
};
