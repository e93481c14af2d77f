/*
 * Brings the game up from many states, fresh, saved, damaged, left half way or restarted, and
 * checks which scene, dialog and saved game the player ends with. A test launches, lets frames or
 * seconds pass so that scheduled work runs, and then looks for a text on the screen or at the
 * player's coins. Documents and settings written before the launch decide how the load goes. Going
 * to the background writes the game, and end() with a new start() reads it back. Downloads and
 * server requests get their answers or failures from the test itself, so their order matters.
 */
#include "PLPopUpManager.h"
#include "PLJsonManager.h"
#include "PLDownloadHelper.h"
#include "PLText.h"
#include "StartWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLGridController.h"
#include "PLRecoverGamePopUp.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLSaveFile.h"
#include "PLPllowPatchOperation.h"
#include "PLUIPllowPatch.h"
#include "PLUtil.h"
#include "LayerPanZoom.h"
#include "WTJsonUtil.h"
#include "WTDialogView.h"
#include "WTMap.h"

namespace {

class StartTest : public StartWorld {};

TEST_F(StartTest, TheFirstLaunchShowsTheDisclaimerOnce) {
    EngineSettings::setBool("isDisclamerDone1", false);
    launch();
    ASSERT_TRUE(find("Disclaimer"));
    EXPECT_TRUE(EngineSettings::getBool("isDisclamerDone1"));      // also for a player who leaves here
    tapText("OK");
    // The tap leads to the loading scene first. The farm is built there over the following frames,
    // which is why its controller is asked for only after the wait.
    EXPECT_EQ(Director::shared()->getRunningScene(), PLGameLoader::sharedPLGameLoader()->getScene());
    seconds(4);
    EXPECT_TRUE(PLMainController::getMainController());
}

TEST_F(StartTest, OnAVeryWideScreenTheDisclaimersButtonIsWhole) {
    // Set before the launch, so that the dialog is laid out for this shape, about 2.37 to 1.
    Director::shared()->setFrameSize(2560, 1080);
    EngineSettings::setBool("isDisclamerDone1", false);
    launch();
    ASSERT_TRUE(find("OK"));
    const Node* button = find("OK")->getParent();
    // A node's position counts from its parent, so the button's own rectangle is carried into
    // world coordinates before it is compared with the window. Its lower edge must lie above 0 and
    // its middle within 1 of the window's middle.
    const Rect place = button->nodeToWorld().apply(Rect({}, button->getContentSize()));
    EXPECT_GT(place.minY(), 0);
    EXPECT_NEAR(place.minX() + place.size.width / 2, Director::shared()->getWindowSize().width / 2, 1);
}

TEST_F(StartTest, TheSameGameIsThereAgain) {
    start();
    player()->updateCoins(kOperationAdd, 123);
    const int coins = player()->getCoins();
    app->applicationDidEnterBackground();
    // Ends the running game, so that the coins compared below can only come from what was written
    // on leaving.
    end();
    start();
    EXPECT_EQ(player()->getCoins(), coins);
}

TEST_F(StartTest, ComingBackAfterDaysGoesOn) {
    start();
    player()->updateCoins(kOperationAdd, 5);
    const int coins = player()->getCoins();
    app->applicationDidEnterBackground();
    EXPECT_TRUE(Director::shared()->isPaused());
    // 777,600 seconds pass while the director is paused. There is no end() in this test: the
    // player comes back to the same process, which must run again with the same coins.
    Clock::advance(9 * 86400);
    app->applicationWillEnterForeground();
    seconds(2);
    EXPECT_FALSE(Director::shared()->isPaused());
    EXPECT_EQ(player()->getCoins(), coins);
}

TEST_F(StartTest, TheSceneStartsAnew) {
    start();
    player()->updateCoins(kOperationAdd, 31);
    const int coins = player()->getCoins();
    // The scenes change within one process and without a trip to the background, so the coins have
    // to survive the restart itself. After half a second the loading scene must be running, and
    // after five more the farm's.
    PLGameLoader::sharedPLGameLoader()->restartGameByScheduler();
    seconds(0.5f);
    EXPECT_EQ(Director::shared()->getRunningScene(), PLGameLoader::sharedPLGameLoader()->getScene());
    seconds(5);
    ASSERT_TRUE(PLMainController::getMainController());
    EXPECT_EQ(Director::shared()->getRunningScene(), PLMainController::getMainController()->getMainScene());
    EXPECT_EQ(player()->getCoins(), coins);
}

// Pictures that do not come leave the farm as playable as before.
TEST_F(StartTest, TheFarmFollowsThePictures) {
    std::vector<int> asked;
    Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "download", [&](const Java::Arguments& a) {
        asked.push_back(std::get<std::int32_t>(a.at(3)));
        return Java::Value();
    });
    launch();
    frames(10);
    ASSERT_TRUE(VGGameLoader::sharedInstance()->getGameStatus());
    PLGameLoader::sharedPLGameLoader()->downloadResources();
    // The limit of 2000 rounds turns a load that waits forever into a failed test instead of a
    // hanging one.
    for (int round = 0; round < 2000 && !PLMainController::getMainController(); ++round) {
        // The exchange empties the list before the loop runs over it. Downloads asked for while
        // these fail go into the new list and fail in the next round, and the loop never walks a
        // vector that is growing.
        for (const int id : std::exchange(asked, {})) WTNetworkHandler::postFailure(id, 3);
        Director::shared()->stepWithoutDrawing(0);
    }
    EXPECT_TRUE(PLMainController::getMainController());
}

// An app that is left during the load has nothing to save, and must not spoil what is there.
TEST_F(StartTest, LeavingDuringTheLoadKeepsTheSavedGame) {
    start();
    player()->updateCoins(kOperationAdd, 7);
    const int coins = player()->getCoins();
    app->applicationDidEnterBackground();
    end();
    launch();
    // No frame has been run by the test since the launch, so the app is left before the farm is
    // there. Had this written a game, the coins from the first session would be gone at the end.
    app->applicationDidEnterBackground();
    app->applicationWillEnterForeground();
    seconds(4);
    EXPECT_EQ(player()->getCoins(), coins);
}

// The offer of seeds holds the field that waits for them, and the offer of gems lies over it.
TEST_F(StartTest, EndsInOrderWithPopUpsOpen) {
    start();
    PLMainController* controller = PLMainController::getMainController();
    PLUIPllowPatch* field = nullptr;
    // The main layer holds views of many kinds, so the cast picks out the fields and the crop key
    // those with something growing. The last one found is used.
    for (const Ref<Node>& view : controller->getMainLayer()->getChildren())
        if (auto* patch = dynamic_cast<PLUIPllowPatch*>(view.get()); patch && !patch->getCropKey().empty()) field = patch;
    ASSERT_TRUE(field);
    const std::string crop = field->getCropKey();
    ASSERT_TRUE(field->harvestCrop());
    seconds(2);
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    // The harvest has just put some of this crop into the storage. All of it has to go, or the
    // field could be planted and no offer would appear; without bucks the offer cannot be paid
    // either, which brings up the second popup.
    storage->consumeItemForKey(crop, storage->getCountForKey(crop), {});
    player()->setBucks(0);
    controller->setWindowShown(true);
    EXPECT_EQ(field->handleCollisionOnObject(kPllowPlant, nullptr, crop), kResultShort);
    auto* offer = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
    ASSERT_TRUE(offer);
    offer->purchaseButtonPressed();
    frames(2);
    ASSERT_TRUE(find(text("NOT_ENOUGH_GEMS")));
    // Ends the app with both popups still open. The lookups below pass false, so that they do not
    // make the very objects whose absence they check.
    app = nullptr;
    EXPECT_FALSE(PLMainController::getMainController());
    EXPECT_FALSE(PLGameState::sharedGameState(false));      // nor made anew by whatever went after it
    EXPECT_FALSE(PLDeltaManager::sharedDeltaManager(false));
}

// One damaged or unusual document, laid down before the launch, and whether the farm is reached in
// spite of it.
struct Trouble {
    const char* name;
    const char* file;                                 // in the documents folder
    std::string content;
    bool starts;
};

// GoogleTest finds this by the argument's type and prints the name in its messages, instead of the
// bytes of the struct.
void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.name; }

class TroubleTest : public StartWorld, public ::testing::WithParamInterface<Trouble> {};

TEST_P(TroubleTest, EndsOnTheFarmOrWithTheReport) {
    WTFileUtil::writeStringToFile(GetParam().content, document(GetParam().file));
    launch();
    seconds(4);
    // The two checks are opposites: with starts true there is a farm and no report, with false a
    // report and no farm. A launch that ends with both or with neither fails one of them.
    EXPECT_EQ(PLMainController::getMainController() != nullptr, GetParam().starts);
    EXPECT_EQ(find(text("TEXT_LOADING_FAIL")) != nullptr, !GetParam().starts);
}

// The inner part of a configuration, not a JSON value by itself. Each use puts it behind
// GlobalConfig and a comma and closes Response and the whole with "}}". With it the configuration
// has its other sections, so that the flag in GlobalConfig is what stops the game.
const std::string GAME =
    R"("GameConfig":{"time":1,"storage_path":"https://x/","Stores":{"1":{"version":1},"2":{"version":1},"3":{"version":1}}},"CustomConfig":{})";
// The first three launches must get past their bad or old file, the last two must stop at the
// report. The names become parts of the test names, so they have to be unique and consist of
// letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, TroubleTest,
    ::testing::Values(Trouble{"DamagedConfiguration", "gameConfig.json", "{\"Response\":{", true},
        Trouble{"DamagedGameOfANewPlayer", "SampleGameState.json", "{\"data\":", true},
        Trouble{"OldServer", "gameConfig.json", R"({"Response":{"GlobalConfig":{"version":0.5}}})", true},
        Trouble{"ForcedUpdate", "gameConfig.json",
            R"({"Response":{"GlobalConfig":{"version":9999999999,"forceupdate":true,"versionupdatetext":"new"},)" + GAME + "}}", false},
        Trouble{"GameClosed", "gameConfig.json",
            R"({"Response":{"GlobalConfig":{"version":9999999999,"close_game":true,"game_close_msg":"closed"},)" + GAME + "}}", false}),
    [](const auto& trouble) { return trouble.param.name; });

// Also when another dialog was made meanwhile, whose right button only closes it.
TEST_F(StartTest, TheReportLeadsToRecoveryAndBack) {
    WTFileUtil::writeStringToFile(
        R"({"Response":{"GlobalConfig":{"version":9999999999,"close_game":true},)" + GAME + "}}", document("gameConfig.json"));
    launch();
    seconds(1);
    // Makes the other dialog while the report is on the screen. The tap that follows must still do
    // what the report's button promises.
    WTDialogView::getInstance(false);
    tapText(text("TEXT_RECOVER"));
    seconds(0.5f);
    EXPECT_TRUE(find(text("TEXT_RECOVER GAME")));
    app->applicationDidEnterBackground();             // nothing is loaded, so nothing is saved
    app->applicationWillEnterForeground();
    EXPECT_FALSE(std::filesystem::exists(document("SampleGameState.json")));
    tap(822, 492);                                    // the cross
    seconds(0.5f);
    EXPECT_FALSE(find(text("TEXT_RECOVER GAME")));
    EXPECT_TRUE(find(text("TEXT_LOADING_FAIL")));
}

// The player is never left on a scene without a way on.
TEST_F(StartTest, AReportFromTheLoadingSceneCarriesTheGameAndEndsAtTheDialog) {
    int reports = 0;
    Java::standIn("com/orv/wintrel/modules/WTEmailController", "openEmailDialogWithAttachment", [&](const Java::Arguments& a) {
        // The comparison adds 1 only if the attachment decodes to exactly the saved game, here
        // "{}". A mail with anything else leaves the count as it was.
        reports += PLUtil::base64_decode(std::get<std::string>(a.at(2))) == "{}";
        return Java::Value();
    });
    WTFileUtil::writeStringToFile(
        R"({"Response":{"GlobalConfig":{"version":9999999999,"close_game":true},)" + GAME + "}}", document("gameConfig.json"));
    launch();
    seconds(1);
    const auto report = [this](const char* outcome) {
        tapText(text("TEXT_REPORT"));
        seconds(0.5f);
        WTEmailWrapper::emailSendingOperationCallBack(true, false);
        seconds(0.5f);
        EXPECT_TRUE(find(text(outcome)));
        EXPECT_FALSE(find(text("VISITOR_WAIT_BUTTON_TEXT")));
        tapText(text("NETWORK_ACTION_EXIT"));
        seconds(0.5f);
        EXPECT_TRUE(find(text("TEXT_LOADING_FAIL")));
    };
    report("MESSAGE_EMAIL_SENDING_FAIL");             // there is no game yet
    EXPECT_EQ(reports, 0);
    WTFileUtil::writeStringToFile("{}", document("SampleGameState.json"));
    report("MESSAGE_EMAIL_SENDING_SUCCESSFULL");
    EXPECT_EQ(reports, 1);
}

// Language: the player's choice before the device's, and English where the game does not speak it.
TEST_F(StartTest, SpeaksTheStoredLanguage) {
    // Stored before the launch, because the language is chosen while the game loads.
    WTUserDefaults::sharedInstance()->setKeyValue("currentLangCode", std::int64_t{kLanguageFrench});
    launch();
    EXPECT_EQ(VGGameLoader::sharedInstance()->getCurrentLanguageCode(), "_fr");
    EXPECT_EQ(text("TEXT_CREDITS"), "Crédits");
}

// After an update that dropped it, say.
TEST_F(StartTest, ASavedLanguageThatTheCatalogueLacksGivesWay) {
    start();
    player()->setLanguageCode("de");
    app->applicationDidEnterBackground();
    end();
    start();
    EXPECT_EQ(player()->getLanguageCode(), "en");
    end();
    // The saved game and the settings both hold a language. The first half tried the one in the
    // game, this tries the one in the settings, each with a full start of its own.
    WTUserDefaults::sharedInstance()->setKeyValue("currentLangCode", std::int64_t{kLanguageGerman});
    start();
    EXPECT_EQ(VGGameLoader::sharedInstance()->getCurrentLanguageCode(), "");
}

// Recovery

class RecoveryTest : public StartWorld {
protected:
    // Leaves a running farm with the popup on top and field and button ready for use. The feed is
    // answered first, so that the next answer a test gives belongs to the code it typed.
    void openPopUp() {
        start();
        answerDownload("");                           // the feed of the launch
        popUp = PLRecoverGamePopUp::getInstance(false);
        ASSERT_TRUE(popUp);
        Director::shared()->getRunningScene()->addChild(popUp, 99999);
        field = descendant<EditBox>(popUp);
        button = static_cast<MenuItem*>(named(popUp, "yesButton"));
        ASSERT_TRUE(field && button);
    }
    // Clears the field first, since the code is inserted as typed text and would otherwise follow
    // the one before. Inserting also applies the limit on the length.
    void type(const std::string& code) {
        field->setText("");
        field->insertText(code);
    }
    // Searches depth first, beginning with the node itself, and gives the first match or null.
    // named() walks the tree in the same way, but compares the member name.
    template <class T> static T* descendant(Node* node) {
        if (auto* found = dynamic_cast<T*>(node)) return found;
        for (const Ref<Node>& child : node->getChildren()) if (T* found = descendant<T>(child)) return found;
        return nullptr;
    }
    static Node* named(Node* node, const std::string& name) {
        if (node->getMemberName() == name) return node;
        for (const Ref<Node>& child : node->getChildren()) if (Node* found = named(child, name)) return found;
        return nullptr;
    }
    Ref<PLRecoverGamePopUp> popUp;
    // These two point into the popup without holding it, so they are good only as long as it
    // lives. Each openPopUp() sets them anew.
    EditBox* field = nullptr;
    MenuItem* button = nullptr;
};

TEST_F(RecoveryTest, ACodeHasEightCharacters) {
    openPopUp();
    // Seven characters leave the button off and eight turn it on. Of nine, the last is dropped, so
    // the code stays valid.
    type("SAMPLE0");
    EXPECT_FALSE(button->isEnabled());
    type("SAMPLE01");
    EXPECT_TRUE(button->isEnabled());
    type("SAMPLE012");
    EXPECT_EQ(field->getText(), "SAMPLE01");
}

TEST_F(RecoveryTest, TheRecoveredGameReplacesTheSavedOne) {
    openPopUp();
    type("SAMPLE01");
    button->activate();
    ASSERT_EQ(downloads.back(), "SAMPLE01");
    // Coming back to the screen asks for the feed meanwhile: each answer finds its own request.
    app->applicationWillEnterForeground();
    // The feed has not been asked for yet: it waits until the code has its answer, and only then
    // becomes the last download. Otherwise the game could be taken for the feed, or the feed for
    // the game.
    EXPECT_EQ(downloads.back(), "SAMPLE01");
    const std::string file = Files::read(source() + "/build/deployment/recovery/SAMPLE01.json").value_or("");
    // A missing file reads as an empty string. The test stops here then, instead of going on with
    // an empty answer.
    ASSERT_FALSE(file.empty());
    answerDownload(file);
    EXPECT_EQ(downloads.back(), "");
    seconds(3.5f);
    ASSERT_TRUE(find(text("MESSAGE_RESTART_GAME")));
    const std::string saved = WTFileUtil::getStringFromFile(document("SampleGameState.json"));
    EXPECT_EQ(saved, PLUtil::base64_decode(file));
    // The running game never writes over it.
    player()->updateCoins(kOperationAdd, 1);
    seconds(6);
    app->applicationDidEnterBackground();
    EXPECT_EQ(WTFileUtil::getStringFromFile(document("SampleGameState.json")), saved);
    app->applicationWillEnterForeground();
    // Neither the back key nor another code that fails lets it save again.
    EXPECT_FALSE(PLGameState::sharedGameState(true)->getPopUpManager()->canRemoveCurrentPopUp());
    // Plays a second recovery that brings something other than a game. Its failure must not switch
    // saving on again, because the running game would then overwrite the recovered one.
    ASSERT_TRUE(WTFileUtil::writeStringToFile("no game", PLDownloadHelper::getRecoveryPath()));
    PLJsonManager::sharedPLJsonManager()->gameStateJsonDownloadSuccess();
    EXPECT_TRUE(PLGameState::sharedGameState(true)->isSavingSwitchedOff());
    PLGameState::sharedGameState(true)->getPopUpManager()->removeCurrentPopUp();
    seconds(0.5f);
    tapText(text("NETWORK_ACTION_OK"));
    EXPECT_TRUE(quits);
}

TEST_F(RecoveryTest, ABadFileLeavesTheSavedGame) {
    // Every answer gets a start and an end of its own, so that no failure can lean on the state
    // left by the one before.
    for (const std::string& answer : {std::string(), std::string("bm8gZ2FtZQ=="), std::string("eyJkYXRhIjp7fX0=")}) {
        openPopUp();
        // Leaving writes the game, so there is a file that a bad answer could spoil. The return
        // asks for the feed again, and this is answered before the code is typed.
        app->applicationDidEnterBackground();
        app->applicationWillEnterForeground();
        answerDownload("");
        const std::string saved = WTFileUtil::getStringFromFile(document("SampleGameState.json"));
        type("SAMPLE01");
        button->activate();
        answerDownload(answer);
        seconds(3.5f);
        EXPECT_TRUE(find(text("MESSAGE_DOWNLOAD_FAIL"))) << answer;
        EXPECT_FALSE(PLGameState::sharedGameState(true)->isPostingDisabled());
        EXPECT_TRUE(PLSaveFile::isWholeGame(
            Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(document("SampleGameState.json"))))));
        // The popup leaves the scene and the last reference held here goes before end(), so that
        // it does not outlive the game it belongs to.
        popUp->removeFromParent();
        popUp = nullptr;
        end();
    }
}

TEST_F(RecoveryTest, WithoutAConnectionNothingIsAsked) {
    openPopUp();
    online = false;
    type("SAMPLE01");
    // The launch has already asked for the feed, so the list is not empty. Only its length tells
    // whether the button added a request; what the player gets instead is one message.
    const std::size_t before = downloads.size();
    button->activate();
    EXPECT_EQ(downloads.size(), before);
    frames(1);
    EXPECT_EQ(MessageBox::takeRecorded().size(), 1u);
}

// Restart

class RestartManagerTest : public StartWorld {
protected:
    PLGameRestartManager* manager() { return PLGameRestartManager::getSharedInstance(true); }
    // Makes a server's reply from the running game, with other coins and a time of change moved by
    // the given seconds: -100 makes it older than the game on the device, 100 newer. It needs a
    // loaded game, so it has to be called before the restart.
    static std::string gameWith(int coins, int later) {
        const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        // The way through a string gives a deep copy. Changing the coins in the map itself could
        // reach the running game, and both sides would then be the same.
        const Ref<WTMap> copy = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTJsonUtil::getStringFromMap(game)));
        auto* user = copy->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("user");
        user->setInt("coins", coins);
        user->setLong("updated", WTMap::getLongValueForKey(user, "updated", 0) + later);
        return R"({"Required":{"status":true,"statusCode":100,"time":1700000100},"Response":)" + WTJsonUtil::getStringFromMap(copy) + "}";
    }
    // Earlier requests are cleared, so that the one found after a frame is the restart's own. It
    // is left open, for the test to answer or fail.
    void restart() {
        server.requests.clear();
        manager()->restartGame(0);
        frames(1);
        ASSERT_EQ(server.requests.size(), 1u);
        EXPECT_NE(server.requests[0].url.find("/gamestate"), std::string::npos);
    }
    Server server;
};

TEST_F(RestartManagerTest, TheNewerGameWins) {
    start();
    const int coins = player()->getCoins();
    struct Case {
        int later, expected;
        const char* logged;
    };
    // The order matters. The device's game wins the first round and keeps its coins, so the second
    // round begins with the same number and the log must name it again. Only then does the
    // server's 4321 take its place.
    for (const auto& [later, expected, logged] :
        {Case{-100, coins, "the game of the device goes on. "}, {100, 4321, "the game of the server goes on. "}}) {
        const std::string reply = gameWith(4321, later);
        restart();
        server.answer(reply);
        seconds(2);
        ASSERT_TRUE(PLMainController::getMainController());
        EXPECT_EQ(player()->getCoins(), expected) << later;
        const std::string log = getLog();
        EXPECT_NE(log.find(logged), log.npos);
        EXPECT_NE(log.find(" with " + std::to_string(coins) + " coins, on the server that of "), log.npos);
        EXPECT_NE(log.find(" with 4321 coins\n"), log.npos);
    }
}

TEST_F(RestartManagerTest, WithoutAServerTheGameGoesOnAfterAnotherTry) {
    start();
    player()->updateCoins(kOperationAdd, 50);
    const int coins = player()->getCoins();
    Clock::setWallClock(Clock::nowExact() + 4000);    // what may have forced the restart
    EXPECT_TRUE(VGGameLoader::sharedInstance()->isDeviceTimeModified(300));
    restart();
    // Each failure but the third and the last leads to a new request within two frames. The third
    // shows the dialog, and a tap on retry gives three more tries. After the sixth there is no
    // dialog, and the game on the device goes on.
    for (std::size_t attempt = 1; attempt <= 6; ++attempt) {
        ASSERT_EQ(server.requests.size(), attempt);
        server.fail(3);
        frames(2);
        EXPECT_EQ(find(text("NETWORK_MESSAGE_CONNECTION_LOST")) != nullptr, attempt == 3);
        if (attempt != 3) continue;
        seconds(0.4f);                                // it came by itself
        tapText(text("NETWORK_ACTION_RETRY"));
    }
    seconds(2);
    ASSERT_TRUE(PLMainController::getMainController());
    EXPECT_EQ(Director::shared()->getRunningScene(), PLMainController::getMainController()->getMainScene());
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_FALSE(VGGameLoader::sharedInstance()->isDeviceTimeModified(300)) << "the next post would restart it again";
}

// The saved game has its number without what stands behind the point.
TEST_F(RestartManagerTest, TellsOfANewVersionOnceAndOfNoneThatTheGameIsAlready) {
    start();
    for (const auto& [feed, told] : {std::pair{R"({"version": 1.2})", 0}, std::pair{R"({"version": 2.5})", 1}}) {
        ASSERT_TRUE(WTFileUtil::writeStringToFile(feed, PLDownloadHelper::getUpdatesPath()));
        PLJsonManager::sharedPLJsonManager()->performLanguageChangeTasks();
        // Proves that the feed just written has been read: 1.2 is not above 2 and goes with no
        // notice, 2.5 is and goes with one. Without this a feed that was never read would pass the
        // first round.
        ASSERT_EQ(PLJsonManager::sharedPLJsonManager()->getJsonVersion() > 2, told == 1);
        restart();
        server.answer(R"({"Required":{"status":true,"statusCode":100,"time":1700000100},"Response":{}})");
        seconds(3);
        ASSERT_TRUE(PLMainController::getMainController());
        EXPECT_EQ(PLGameState::sharedGameState(true)->getPopUpManager()->getshowingPopUpCount(), told) << feed;
    }
}

// What is being cut when the game restarts is in the silo afterwards and no longer on the field.
TEST_F(RestartManagerTest, ACropCountsOnce) {
    start();
    PLMainController* controller = PLMainController::getMainController();
    PLUIPllowPatch* field = nullptr;
    for (const Ref<Node>& view : controller->getMainLayer()->getChildren())
        if (auto* patch = dynamic_cast<PLUIPllowPatch*>(view.get()); patch && !patch->getCropKey().empty()) field = patch;
    ASSERT_TRUE(field);
    // Cell and crop are noted now, because the restart builds the views anew and the old field
    // must not be touched afterwards.
    const GridPoint cell = field->getObjectLocation();
    const std::string crop = field->getCropKey();
    // Fetches the storage at every call, so that it also works after the restart, when the one
    // from before may be gone.
    const auto held = [&] { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(crop); };
    const int before = held();
    player()->setLevel(5);
    player()->setMulitplicatinFactor(3);              // doubled points count on every way out
    // Read after level and factor are set, so that the difference at the end comes from the
    // harvest alone.
    const int xp = player()->getExperience();
    ASSERT_TRUE(field->harvestCrop());
    // The harvest is still under way and holds back posting. This is the moment the restart has to
    // hit; after a wait the test would prove nothing.
    ASSERT_TRUE(PLGameState::sharedGameState(true)->isPostingDisabled());
    const int after = held();
    EXPECT_GT(after, before);
    restart();
    server.answer(R"({"Required":{"status":true,"statusCode":100,"time":1700000100},"Response":{}})");
    seconds(2);
    ASSERT_TRUE(PLMainController::getMainController());
    EXPECT_EQ(held(), after);
    // The points must be neither lost nor given twice: a harvest counted again after the restart
    // would give more than these 3.
    EXPECT_EQ(player()->getExperience(), xp + 3);
    const auto* again =
        dynamic_cast<PLUIPllowPatch*>(PLMainController::getMainController()->getGridController()->getUIObjectAtModelPoint(cell));
    ASSERT_TRUE(again);
    EXPECT_EQ(again->getCropKey(), "");
}

TEST_F(RestartManagerTest, AnnouncedPausesDoNotEndTheSession) {
    manager()->gameCanRestartOnResume();
    EXPECT_EQ(manager()->getIsGameRestartable(), 0);
    // Announced before the pause, this makes the value -1, and a second pause does not wear it
    // off.
    manager()->gameShouldNotRestartOnResume();
    manager()->gamePaused();
    EXPECT_EQ(manager()->getIsGameRestartable(), -1);
    manager()->gamePaused();
    EXPECT_EQ(manager()->getIsGameRestartable(), -1);

    // The counter starts afresh, and a pause without an announcement leaves it at 0. An
    // announcement after the pause still turns it to -1, so the two may come in either order.
    manager()->resetGameRestartCounter();
    manager()->gameCanRestartOnResume();
    manager()->gamePaused();
    EXPECT_EQ(manager()->getIsGameRestartable(), 0);
    manager()->gameShouldNotRestartOnResume();        // the announcement came late
    EXPECT_EQ(manager()->getIsGameRestartable(), -1);
}

}
