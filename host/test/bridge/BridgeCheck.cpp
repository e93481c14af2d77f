// An application that talks to the real Java side in place of the game: device facts, encodings, files,
// requests to the local server, e-mail, the web view, and the loader with all its files. Its label tells the script
// tests/scripts/bridge.txt how it went.
#include "LayerWebView.h"
#include "PLConfigObject.h"
#include "PLVGStores.h"
#include "VGConnectObject.h"
#include "VGGameLoader.h"
#include "VGRequestHandler.h"
#include "VGResponse.h"
#include "VXNSocialWrapper.h"
#include "WTEmailWrapper.h"
#include "WTFileUtil.h"
#include "WTJsonUtil.h"
#include "WTLocalNotificationWrapper.h"
#include "WTMap.h"
#include "WTMapI.h"
#include "WTNetworkHandler.h"
#include "WTRequestDownloader.h"
#include "WTRequestFetcher.h"
#include "WTServerDigest.h"
#include "WTUserDefaults.h"
#include "WTUtil.h"

#include "engine/Application.h"
#include "engine/Clock.h"
#include "engine/Director.h"
#include "engine/KeyDispatcher.h"
#include "engine/Label.h"
#include "engine/Layer.h"
#include "engine/NativeStart.h"
#include "engine/Scene.h"

namespace {

// Each step starts the next one from its answer; what went wrong is listed on the screen.
class BridgeCheck : public Layer, public WTNetworkHandlerDelegate, public WTEmailResponseDelegate, public WebViewDelegate,
                    public VGGameLoaderDelegate, public VGRequestHandlerDelegate {
public:
    // The label is made before any step runs, because check() writes into it at the first failure.
    BridgeCheck() {
        label_ = Label::create("", "Arial", 24, {900, 600});
        label_->setPosition({480, 320});
        addChild(label_);
    }

    // Facts and files are checked at once, without waiting; only then does the chain of answers
    // begin. step_ is set before the request goes out, here and in every later step, because the
    // answer picks its branch by it.
    void start() {
        facts();
        files();
        step_ = "server configuration";
        fetch(address() + "server/config");
    }

    // Answers of requests

    bool webAuthResponse(WTResponse*) override { return true; }
    // The digest that came with the answer is held against the text of that answer; the form above
    // gets no digest and has nothing to compare.
    bool webAuthResponse(WTResponse* response, const std::string& digest) override {
        return WTServerDigest::isValid(digest, response->getResponseData());
    }

    // Leads from the configuration to the unsigned request, the bad address, the download and the
    // e-mail. The bad address goes on in webResponseFailure, since it must not be answered here.
    void webResponseSucess(WTResponse* response) override {
        const std::string data = response->getResponseData();
        if (step_ == "server configuration") {
            check(data.find("\"Required\"") != std::string::npos, "the server's reply");
            // Started and called off at once. Should its answer come all the same, it would be
            // taken for that of the step then running, which looks for 401 and not for a
            // configuration.
            cancelled_ = request(WTRequestFetcher::getNewInstance(address() + "server/config", 1, ""));
            cancelled_->invalidate();
            step_ = "unsigned request";
            fetch(address() + "user/1001/gamestate");
        } else if (step_ == "unsigned request") {
            // The refusal comes as an ordinary answer, so 401 is looked for in its text and not in
            // a failure's code.
            check(data.find("401") != std::string::npos, "an unsigned request is refused");
            step_ = "bad address";
            fetch("gopher://nowhere");
        } else if (step_ == "download") {
            // Reads back the same folder and name that webResponseFailure gave the downloader.
            check(WTFileUtil::getStringFromFile(WTFileUtil::getTempDirectoryPath() + "config.json").find("Required") != std::string::npos,
                "a download");
            step_ = "e-mail";
            WTEmailWrapper::openEmailDialogWithAttachment(this, "Subject", "Text");
        } else {
            check(false, step_ + " answered");
        }
    }

    // Only the bad address may fail. Any other failure is listed and the chain ends there, as no
    // next request is sent: code 3 in the download reads "download failed with 3".
    void webResponseFailure(WTResponse*, int code) override {
        if (step_ != "bad address") return check(false, step_ + " failed with " + std::to_string(code));
        check(code == kWTResponseStatusCode_InvalidRequest, "the code of a bad address");
        step_ = "download";
        handler_ = request(WTRequestDownloader::getNewInstance(
            address() + "server/config", 1, nullptr, WTFileUtil::getTempDirectoryPath(), "config.json"));
    }

    void emailSendSuccessfully() override {
        check(step_ == "e-mail", "e-mail in its turn");
        step_ = "web view";
        page_ = Ref<LayerWebView>::adopt(new LayerWebView);
        page_->initData({0, 0, 100, 100}, false, this, false, "https://localhost/help");
        // The page has to be open before the back key is pressed, for webViewRemoved carries the
        // chain on.
        Director::shared()->keys()->back();
    }
    void emailSendFailed(bool) override { check(false, "e-mail"); }

    void webViewRemoved() override {
        check(step_ == "web view", "web view in its turn");
        page_ = nullptr;
        step_ = "loading";
        const Ref<WTMapI> stores = makeRef<WTMapI>();
        // Each store's number is both key and value: 1 to 1, 2 to 2, 3 to 3.
        for (int store = 1; store <= 3; ++store) stores->setInt(store, store);
        VGGameLoader::sharedInstance()->configure(kLanguageEnglish, stores, makeRef<PLConfigObject>(), makeRef<VGConnectObject>());
        VGGameLoader::sharedInstance()->startLoading(this);
    }

    // The loader; from its end on requests are signed

    void gameLoaderFailed(VGGameLoader*, const std::string& message, int code) override {
        check(false, "loading: " + std::to_string(code) + " " + message);
    }
    void gameLoaderProgress(VGGameLoader*, kVGGameLoaderState) override {}
    int startStorePopulateForStore(int store) override { return PLVGStores::populate(store); }
    // Asks for the same path that was refused as an unsigned request; now it must bring a "data"
    // map.
    void gameLoaderSuccess(VGGameLoader*) override {
        step_ = "signed fetch";
        gameRequest_ = makeRef<VGRequestHandler>(this, "user/1001/gamestate", 1);
        gameRequest_->start(nullptr);
    }

    void vgRequestFailed(VGRequestHandler*, int code) override { check(false, step_ + " failed with " + std::to_string(code)); }
    // Serves both signed requests: the farm from the first is posted back unchanged by the second.
    // The local Ref holds the farm while gameRequest_, from whose response it came, is replaced.
    void vgRequestSucess(VGRequestHandler* request) override {
        const Ref<WTMap> farm = request->getResponse()->getResponseMap();
        if (step_ == "signed fetch") {
            check(farm && farm->getValueForKey<WTMap>("data"), "the player's farm from the server");
            step_ = "signed post";
            gameRequest_ = makeRef<VGRequestHandler>(this, "user/1001/gamestate", 2, kWTRequestMethodPost);
            gameRequest_->start(farm);
            return;
        }
        check(farm && farm->getValueForKey<WTMap>("server_updates"), "the answer to a posted farm");
        // The good words are written only here, at the end of the chain. A label still empty means
        // that a step waits for its answer.
        label_->setString(problems_.empty() ? "The bridge holds" : "Broken: " + problems_);
    }

private:
    // Lists a failure and lets the caller go on, so one run can show several: "Broken: a date;
    // deleting a file; ".
    void check(bool holds, const std::string& what) {
        if (holds) return;
        problems_ += what + "; ";
        label_->setString("Broken: " + problems_);
    }

    // Callers append their path directly, so the configured address must end in a slash. A missing
    // entry gives "", which fails the first of the facts.
    static std::string address() {
        const auto settings = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTUtil::getGameConfigurations()));
        return WTMap::getStringValueForKey(settings, "game_server_url", "");
    }

    // Takes over the caller's reference to the request and returns the started handler, which
    // callers keep in a member.
    Ref<WTNetworkHandler> request(WTRequest* owned) {
        const auto held = Ref<WTRequest>::adopt(owned);
        const auto handler = Ref<WTNetworkHandler>::adopt(WTNetworkHandler::getNewInstance(this, held));
        handler->start();
        return handler;
    }
    void fetch(const std::string& url) { handler_ = request(WTRequestFetcher::getNewInstance(url, 1, "")); }

    void facts() {
        check(address().starts_with("http://127.0.0.1:"), "the local server's address");
        check(WTUtil::getBundledVersion() > 1, "a number from Java");
        check(WTUtil::getDevicePlatform() == 2, "a whole number from Java");
        check(WTUtil::getUDID().size() == 36 && WTUtil::getUDID() == WTUtil::getUDID(), "the device's id");
        // 17:00 is the hour in UTC, so in another time zone this holds only if the Java side
        // formats in UTC. An afternoon hour also tells a 24-hour clock from a 12-hour one.
        check(WTUtil::getformatedDateFromSeconds(1'800'032'400) == "15 Jan 2027 17:00:00", "a date");
        // The ü takes two bytes in UTF-8 and the hen four; Java holds the hen as two chars. The
        // fixed digest below finds a wrong conversion that the way there and back would cancel
        // out.
        const std::string words = "Jürgen 🐔";
        check(WTUtil::getBase64DeCodedString(WTUtil::getBase64EnCodedString(words)) == words, "texts with characters of all kinds");
        check(WTUtil::getSHA256(words) == "c3cb45d70b3bd6e2bddaeee2c1bec7d3aef687a1a024e61c9067973fd3b1d1cd", "the digest of such a text");
        VXNUser* user = VXNSocialWrapper::sharedInstance()->getUser();
        check(user && user->getUserKey() == "1001", "the guest is logged in");
        // Nothing is checked here but that both calls get through; cancelling by the same number 7
        // keeps it from ringing a minute later.
        WTLocalNotificationWrapper::setLocalNotification(std::to_string(Clock::now() + 60), 7, "Ripe");
        WTLocalNotificationWrapper::cancelLocalNotification(7);
    }

    // The order matters: "one" is written, moved to "two" and deleted there. The folders stay, so
    // a further run may find them already made.
    void files() {
        const std::string folder = WTFileUtil::getDocumentDirectoryPath() + "a/b/", file = folder + "one";
        check(WTFileUtil::createDirectoryStructure(folder), "making folders");
        check(WTFileUtil::writeStringToFile("text", file), "writing a file");
        check(WTFileUtil::moveFile(file, folder + "two") && !WTFileUtil::doFileExist(file), "moving a file");
        check(WTFileUtil::deleteFileAtPath(folder + "two"), "deleting a file");
        check(!WTFileUtil::getBundledPathWithFile("gameConfig.json").empty(), "an asset as a file");
        check(WTFileUtil::getBundledPathWithFile("../../application.json").empty(), "no way out of the assets");
    }

    Ref<Label> label_;
    // The cancelled request has a slot of its own, because the next fetch() overwrites handler_
    // right away.
    Ref<WTNetworkHandler> handler_, cancelled_;
    Ref<LayerWebView> page_;
    Ref<VGRequestHandler> gameRequest_;
    // step_ names the answer awaited and also appears in the messages, so a changed name must be
    // changed in the comparisons too.
    std::string step_, problems_;
};

class BridgeApplication : public Application {
public:
    ~BridgeApplication() override { WTUserDefaults::purge(); }   // waits until they are written
    // The scene runs before the first step, and as the layer's parent it keeps the layer once the
    // local Ref is gone.
    bool applicationDidFinishLaunching() override {
        Scene* scene = Scene::create();
        const Ref<BridgeCheck> check = makeRef<BridgeCheck>();
        scene->addChild(check);
        Director::shared()->runWithScene(scene);
        check->start();
        return true;
    }
    void applicationDidEnterBackground() override {}
    void applicationWillEnterForeground() override {}
    void applicationDidReceiveMemoryWarning() override {}
};

// Setting the factory while the constant is initialised needs no call from elsewhere; the comma
// gives the constant its value.
const bool chosen = (NativeStart::setFactory([]() -> Application* { return new BridgeApplication; }), true);

}
