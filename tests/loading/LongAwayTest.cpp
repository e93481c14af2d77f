// A phone keeps the process for weeks. Who comes back after hours finds what a new one would show him, and has lost nothing.
#include "social/VisitWorld.h"
#include "store/PurchaseWorld.h"

#include "PLAdsManager.h"
#include "PLEarnCurrencyPopUp.h"
#include "PLEventManagerBase.h"
#include "PLEventManagerContainer.h"
#include "PLGameConstants.h"
#include "PLGiftManager.h"
#include "PLInAppOffersManager.h"
#include "PLInviteFriendsPopUp.h"
#include "PLNewsPanelManager.h"
#include "PLRoadSideShopLayer.h"
#include "PLSettingLayer.h"
#include "PLText.h"
#include "PLTutorialStep.h"
#include "VGGameConfig.h"
#include "VXNSocialWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "marketingSdksX.h"
#include "engine/Audio.h"
#include "engine/TextureCache.h"
#include "engine/Window.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <functional>
#include <set>

namespace {

// Lets the player leave, moves the clock and brings him back, then checks whether the process went
// on with the same game or built another, and what he finds in it. The game state object is the
// measure: the same object means the game went on, a different one means it began anew. The border
// lies at four hours, unless he was sent away to something that will answer, the clock was merely
// set, or the save failed. Purchases, gifts and server answers are made to arrive at awkward
// moments in between, since the ending game and the next one must not both count them, nor both
// miss them.
class LongAwayTest : public PurchaseWorld {
protected:
    // SHORT is 14399 seconds, the longest absence after which the same game goes on. One second
    // more begins it anew.
    static constexpr double A_DAY = 86'400, SHORT = 4 * 3600 - 1;

    // Whether he came back to the game that he had left.
    bool findsTheSameGame(double away) {
        // The reference keeps the old state alive. Otherwise a new one could be placed at the same
        // address and would pass for the old.
        const Ref<PLGameState> left = state();
        leave();
        Clock::advance(away);
        comeBack();
        return state() == left;
    }
    // What is asked of servers and store, without the numbers in it that count requests or seconds.
    std::set<std::string> getQuestions() const {
        // A set, so neither the order nor the number of the questions matters, only which were
        // asked. An address without a question mark is kept whole.
        std::set<std::string> all(called.begin(), called.end());
        for (const Server::Request& request : server.requests) all.insert(request.url.substr(0, request.url.find('?')));
        return all;
    }
    // Whatever has a name or a text, also on the map
    static std::multiset<std::string> getShown(const Node* node = Director::shared()->getRunningScene()) {
        // A hidden node hides what is below it, so its children are not visited either.
        if (!node->isShown()) return {};
        const auto* label = dynamic_cast<const Label*>(node);
        // One entry holds the name, a space and the text. A node with neither gives a single
        // space, and all of those are erased at the end. Equal entries are kept side by side, so a
        // popup that is shown twice makes a difference.
        std::multiset<std::string> all{std::string(node->getMemberName()) + ' ' + (label ? label->getString() : "")};
        for (const Ref<Node>& child : node->getChildren()) all.merge(getShown(child));
        all.erase(" ");
        return all;
    }
    // Eight seconds in forty parts. The save file is flushed before each part, so that whatever
    // waits for a finished save can go on in the next.
    static void settleAll() {
        for (int i = 0; i < 40; ++i) {
            PLSaveFile::shared().flush();
            pass(0.2f);
        }
    }

    std::vector<std::string> called;
};

TEST_F(LongAwayTest, AKeptProcessShowsWhatANewOneShows) {
    // Both calls leave a note in called, so that they can be compared along with the addresses
    // asked. The store answers through the main thread and not within the call.
    Java::standIn(STORE, "consumePendingItems", [this](const Java::Arguments&) {
        called.emplace_back("what is paid for");
        MainThread::post([this] { consume(); });
        return Java::Value();
    });
    Java::standIn(HELPER, "getGameConfigurations", [this](const Java::Arguments&) {
        called.emplace_back("the configuration");
        return application;
    });
    // Read once before the loop, because both rounds overwrite these files and the second has to
    // begin with what the first one had.
    const std::string first = Files::read(gameFile()).value_or(""), config = Files::read(document("gameConfig.json")).value_or("");
    std::multiset<std::string> shown[2];
    std::set<std::string> questions[2];
    for (const bool kept : {false, true}) {
        SCOPED_TRACE(kept ? "the same process" : "a new one");
        Clock::pin(LEFT);
        // Chance is pinned anew at the same points of both rounds. A new process may draw more or
        // fewer numbers than a kept one while it loads, and without the last pin what is shown
        // could differ for that reason alone.
        Random::pin(1);
        WTFileUtil::writeStringToFile(first, gameFile());
        WTFileUtil::writeStringToFile(config, document("gameConfig.json"));
        WTFileUtil::writeStringToFile("{}", document("gameUpdates.json"));
        // The file and the copy in memory both go, or the second round would begin with the
        // defaults of the first.
        std::filesystem::remove(WTUserDefaults::getPersistedPath());
        WTUserDefaults::purge();
        start();
        settleStore();
        leave();
        const int gems = player()->getBucks();
        // Makes sure that there is a sale to be taken back, or the later check for 0 would prove
        // nothing.
        EXPECT_GT(PLInAppOffersManager::sharedInstance()->getInAppOffersRemainingTime(), 0);

        // What the servers and the store have by the time at which he is back
        Clock::advance(3 * A_DAY);
        asked = "gems_a";
        pay();
        const Ref<WTMap> news = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(config));
        auto* response = news->getValueForKey<WTMap>("Response");
        response->getValueForKey<WTMap>("GlobalConfig")->setInt("version", 2);     // the shipped one's has digits that get lost here
        response->deleteValueForKey("InAppOfferConfig");
        response->getValueForKey<WTMap>("CustomConfig")->setInt("voucher_to_gems_conversion", 7);
        // The reference holds the inner map, as the outer one is released at the end of this
        // statement.
        const Ref<WTMap> event =
            Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(source() + "/build/deployment/events.json").value_or("")))
                ->getValueForKey<WTMap>("orders");
        event->setString("event_id", "17");
        // The event was announced 1000 seconds ago and started one second later. It ends 90000
        // seconds after its announcement, so on the return it is running with 89000 left, and the
        // times after the end follow in rising order.
        const std::int64_t begin = Clock::now() - 1000;
        for (const auto& [key, time] : {std::pair{"announcement_start_time", 0}, {"start_ts", 1}, {"end_ts", 90'000},
                 {"rank_calculation_end_ts", 90'001}, {"rank_display_end_ts", 90'002}})
            event->setLong(key, begin + time);
        response->set("EventConfig", event);
        WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(news), document("gameConfig.json"));
        WTFileUtil::writeStringToFile(
            R"({"rewards":[{"code":"TODAY","des":{"des_en":"A gift"},"2_1_1":10}]})", document("gameUpdates.json"));
        // What was asked before the absence is forgotten. Only the questions of the return, or of
        // the new start, are compared.
        server.requests.clear();
        called.clear();
        Random::pin(2);
        // A new process has no shared configuration yet, so it is released by hand here. The kept
        // process gets no such help and has to take up the changed file by itself.
        if (!kept) VGGameConfig::releaseShared();
        if (kept) comeBack();
        else kill();
        ASSERT_TRUE(controller());
        Random::pin(3);
        settleAll();

        // The gems paid for during the absence, once in either round.
        EXPECT_EQ(player()->getBucks(), gems + 50);
        EXPECT_EQ(PLGameConstants::sharedGameConstants(true)->getVoucherToGemsConversion(), 7);
        EXPECT_EQ(PLInAppOffersManager::sharedInstance()->getInAppOffersRemainingTime(), 0) << "that sale was taken back";
        const PLEventManagerBase* week = PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager();
        ASSERT_TRUE(week);
        shown[kept] = getShown();
        questions[kept] = getQuestions();
        end();
    }
    EXPECT_EQ(shown[true], shown[false]);
    EXPECT_EQ(questions[true], questions[false]);
    // Two empty sets would be equal too, so the two questions that matter are asked for by name.
    EXPECT_TRUE(questions[true].contains("what is paid for") && questions[true].contains("the configuration"));
}

TEST_F(LongAwayTest, OnlyALongAbsenceBeginsTheGameAnew) {
    start();
    EXPECT_TRUE(findsTheSameGame(SHORT));
    leave();
    // Only the wall clock jumps here and no time is spent away, so nine days on it must not end
    // the game.
    Clock::setWallClock(Clock::nowExact() + 9 * A_DAY);        // set forward by the player
    const Ref<PLGameState> left = state();
    comeBack();
    EXPECT_EQ(state(), left);
    Clock::setWallClock(Clock::nowExact() - 9 * A_DAY);
    // Exactly four hours, the first length that begins anew. The farm must then be on screen again
    // and its music playing.
    EXPECT_FALSE(findsTheSameGame(SHORT + 1));
    EXPECT_EQ(Director::shared()->getRunningScene(), controller()->getMainScene());
    EXPECT_TRUE(Audio::isMusicPlaying());
}

// A wall sends him to other games for hours, and its answer comes when he is back. Nobody answers who rates the game or gets a letter,
// and a banner sends him nowhere.
TEST_F(LongAwayTest, WhoWasSentAwayIsWaitedFor) {
    // Presses a button by the name of its handler, with the page open as a player would have it.
    const auto press = [](auto* page, const char* button) {
        popUps()->open(page, kPopUpNoTag);
        page->resolveMenu(page, button).call(nullptr, 0);
    };
    // answers says whether something will be reported back from there. Only then may the same game
    // still be found after a whole day.
    const struct { const char* where; bool answers; std::function<void()> go; } WAYS[] = {
        {"to an offer wall", true, [&] { press(PLEarnCurrencyPopUp::getInstance(), "showOfferWall:"); }},
        {"to the store's page, to rate the game", false, [&] { press(PLSettingLayer::getInstance(), "rateUsBtnPressed"); }},
        {"to write to the makers", false, [&] { press(PLSettingLayer::getInstance(), "feedbackBtnPressed"); }},
        {"to write to a friend", false, [&] { press(PLInviteFriendsPopUp::getInstance(false), "smsButtonPressed:"); }},
        {"nowhere, but a banner had come", false, [] {
            auto* board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
            popUps()->open(board, kPopUpRoadsideShop);
            marketingSdksX::sharedInstance()->loadAmazonAds(board);
            marketingSdksX::sharedInstance()->onProcessStarted();
        }}};
    start();
    const int gems = player()->getBucks();
    for (const auto& [where, answers, go] : WAYS) {
        SCOPED_TRACE(where);
        go();
        EXPECT_EQ(findsTheSameGame(A_DAY), answers);
        PLAdsManager::sharedInstance()->onOfferWallResponse(40, 40);
        // gems is read once before the loop, while the wall sends the same report in each round.
        // It is paid the first time and must add nothing afterwards, even when the game has begun
        // anew since.
        EXPECT_EQ(player()->getBucks(), gems + 40);
        popUps()->removeAllPopUps();
    }
}

// Some stores name no order: what the game took before it began anew would be given again.
TEST_F(LongAwayTest, WhatWasPaidForMeanwhileComesOnceAndWithThanks) {
    const auto isPaid = [this](bool names) {
        // Runs more than once for one purchase: directly, while the old game is still there, and
        // again whenever a game asks the store for pending items. With nothing paid there is
        // nothing to report.
        const auto report = [this, names] {
            const std::string json = paid.empty() ? "" : paid.back();
            if (!json.empty())
                WTInAppCWrapper::reportPaid(&WTInAppCWrapper::didConsumeProductSuccessfully,
                    names ? WTInAppCTransaction::fromJson(json) : WTInAppCTransaction::forProduct(asked), json);
        };
        Java::standIn(STORE, "consumePendingItems", [report](const Java::Arguments&) {
            MainThread::post(report);
            return Java::Value();
        });
        asked = "gems_a";
        pay();
        report();
    };
    const std::pair<const char*, std::function<void()>> WAYS[] = {{"a purchase", [&] { isPaid(true); }},
        {"a purchase without a number", [&] { isPaid(false); }},
        {"a gift", [] { WTInAppCWrapper::didAwardFreeCurrency(WTInAppCTransaction::forGift("", "Gems", 50)); }}};
    start();
    for (const auto& [what, comes] : WAYS) {
        SCOPED_TRACE(what);
        const int gems = player()->getBucks();
        const Ref<PLGameState> left = state();
        leave();
        Clock::advance(A_DAY);
        // Arrives after the clock has moved but before the return, and so reaches the game that is
        // about to end.
        comes();
        comeBack();
        EXPECT_NE(state(), left);
        settleAll();
        // 50 more and not 100, although the report may have come twice. The thanks must be seen in
        // the new game, where the player can read them.
        EXPECT_EQ(player()->getBucks(), gems + 50);
        EXPECT_TRUE(find(text("INAPP_CREDIT_POPUP_MSG")));
        popUps()->removeAllPopUps();
    }
}

// A connection wakes with the phone. The game that ends is saved by then, and would count the same gift cards once more.
TEST_F(LongAwayTest, WhatIsAnsweredAsTheGameEndsWaitsForTheNextOne) {
    start();
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    const int cards = player()->getVouchers();
    const auto answerPost = [this] {
        const auto post = std::ranges::find_if(
            server.requests, [](const Server::Request& one) { return one.url.ends_with("/gamestate") && !one.body.empty(); });
        // A failed assertion leaves only this function, not the test.
        ASSERT_NE(post, server.requests.end());
        const std::string body = R"({"Required":{"status":true,"statusCode":200,"time":0,"statusMsg":"OK"},"Response":)"
                                 R"({"server_updates":{"vouchers":[{"amount":3,"ts":1800000001}]}}})";
        WTNetworkHandler::postFetchSuccess(post->id, body, WTServerDigest::getDigest(body));
        // Cleared, so that the next call finds the post of the new game and not this one.
        server.requests.clear();
    };
    // Sent by the old game and left open, so that its answer can arrive while that game ends.
    state()->getGameStateHandler()->postGameStateToServer();
    leave();
    Clock::advance(A_DAY);
    // Posted from within a posted function, the answer comes one round later. runPosted() then
    // carries out at once what the answer itself has posted, still before the next game stands.
    MainThread::post([&] {
        MainThread::post([&] {                        // after the save
            answerPost();
            MainThread::runPosted();
        });
    });
    app->applicationWillEnterForeground();
    settleAll();
    // The ending game was already saved without the cards, so the new one must not have them yet.
    // It gets them by its own post: the same three, counted once.
    EXPECT_EQ(state()->getGiftManager()->getNewGiftCardCount(), 0);
    state()->getGameStateHandler()->postGameStateToServer();
    answerPost();
    settleAll();
    EXPECT_EQ(player()->getVouchers(), cards + 3);
    EXPECT_EQ(state()->getGiftManager()->getNewGiftCardCount(), 3);
}

// The pack of the level and the item for a film come after so many of them. What the server makes begin again is none, nor is one in
// the midst of the lessons.
TEST_F(LongAwayTest, EachStartAndEachReturnCountsOnce) {
    // The count is kept in the user defaults, so it outlives the game that is built anew.
    const auto counted = [] { return WTUserDefaults::sharedInstance()->getIntForKey("rvad_session", 0); };
    start();
    EXPECT_EQ(counted(), 1);
    EXPECT_FALSE(findsTheSameGame(A_DAY));
    EXPECT_EQ(counted(), 2);
    EXPECT_TRUE(findsTheSameGame(SHORT));
    EXPECT_EQ(counted(), 3);
    // A restart of this kind is neither a start nor a return of the player, so the count stays at
    // 3.
    beginRestart();
    endRestart();
    EXPECT_EQ(counted(), 3);
    // Clears one bit and leaves the other steps as they are, which puts the player back among the
    // lessons.
    player()->updateTutorialFlag(player()->getTutorialFlag() & ~(1U << kStepDailyLogin));
    EXPECT_TRUE(findsTheSameGame(SHORT));
    EXPECT_EQ(counted(), 3);
}

// What was played is in memory alone then.
TEST_F(LongAwayTest, WhatTheDiskDoesNotTakeGoesOn) {
    start();
    int coins = player()->getCoins();
    // Either file alone is enough to keep the old game, so each is refused in turn.
    for (const std::string& file : {gameFile(), WTUserDefaults::getPersistedPath()}) {
        refuse(file);
        player()->updateCoins(kOperationAdd, 7);
        coins += 7;
        // A day is long enough to begin anew, but with the save refused that would lose the 7
        // coins. Once the disk accepts again, the same absence does begin anew, and the coins are
        // still there.
        EXPECT_TRUE(findsTheSameGame(A_DAY)) << file;
        EXPECT_EQ(player()->getCoins(), coins) << file;
        accept(file);
        EXPECT_FALSE(findsTheSameGame(A_DAY)) << file;
        EXPECT_EQ(player()->getCoins(), coins) << file;
    }
}

TEST_F(LongAwayTest, WhoLeavesAgainWhileItLoadsFindsHisFarm) {
    start();
    player()->updateCoins(kOperationAdd, 7);
    const int coins = player()->getCoins();
    for (const double away : {60.0, A_DAY})
        for (int frames = 0; frames < 40; frames += frames < 6 ? 1 : 10) {
            // The second absence comes after 0 to 6 tenths of a second of loading, one by one, and
            // then after 16, 26 and 36 tenths. With two lengths of absence that makes twenty runs,
            // closest together where the loading has just begun.
            SCOPED_TRACE(std::to_string(frames) + " frames, then " + std::to_string(away) + " s");
            leave();
            Clock::advance(A_DAY);
            app->applicationWillEnterForeground();
            pass(0.1f * static_cast<float>(frames));
            // Leaves in the midst of loading. A half-built game must not be saved over the whole
            // one.
            leave();
            Clock::advance(away);
            app->applicationWillEnterForeground();
            pass(5);
            ASSERT_TRUE(controller());
            EXPECT_EQ(player()->getCoins(), coins);
        }
}

// Who was recovered plays on with the recovered game, and that is saved.
TEST_F(LongAwayTest, ARecoveredGameIsSavedAgain) {
    start();
    ASSERT_TRUE(WTFileUtil::writeStringToFile(
        Files::read(source() + "/build/deployment/recovery/SAMPLE01.json").value_or(""), PLDownloadHelper::getRecoveryPath()));
    // Marks the game that is to be replaced. Fewer coins after the return show that the recovered
    // one was loaded and this one was not written over it.
    player()->updateCoins(kOperationAdd, 77'777);
    PLJsonManager::sharedPLJsonManager()->gameStateJsonDownloadSuccess();
    ASSERT_TRUE(PLGameState::isSavingSwitchedOff());
    EXPECT_FALSE(findsTheSameGame(A_DAY));
    const int coins = player()->getCoins();
    EXPECT_LT(coins, 77'777);
    // Saving was switched off for the recovery. These five coins survive the new process only if
    // it is on again.
    player()->updateCoins(kOperationAdd, 5);
    leave();
    kill();
    EXPECT_EQ(player()->getCoins(), coins + 5);
}

TEST_F(LongAwayTest, MemoryDoesNotGrowWithTheReturns) {
#ifndef __SANITIZE_ADDRESS__
    constexpr std::ptrdiff_t CACHES = 16 * 1024;
#endif
    start();
    std::vector<std::ptrdiff_t> used, grown;
    for (int day = 0; day < 15; ++day) {
        Random::pin(1);
        EXPECT_FALSE(findsTheSameGame(A_DAY));
        settleAll();
        Audio::waitForPrepared(10);                   // threads hold more or less until they are done
        TextureCache::waitForPrepared(10);
        TextureCache::endPreparing();
        const struct mallinfo2 heap = mallinfo2();
        // Bytes in use on the heap, with large blocks that malloc maps on their own added, as they
        // are not part of the first number.
        used.push_back(static_cast<std::ptrdiff_t>(heap.uordblks + heap.hblkhd));
        // The first five days may fill caches and are not counted. Days 5 to 14 give ten
        // differences, each to the day before.
        if (day >= 5) grown.push_back(used.back() - used[used.size() - 2]);
    }
#ifndef __SANITIZE_ADDRESS__                          // that one has a heap of its own, and looks for leaks itself
    std::ranges::sort(grown);
    // The middle one of the sorted differences is taken, so a single day with a large jump does
    // not fail the test, but steady growth does.
    EXPECT_LT(grown[grown.size() / 2], CACHES) << testing::PrintToString(used);
#endif
}

class LongVisitTest : public VisitWorld {};

TEST_F(LongVisitTest, EndsAtHomeWithAllThatWasPlayed) {
    // Each place is a moment at which the game in memory is not simply his own farm at rest. The
    // absence then has to end there and still bring him home.
    const std::pair<const char*, std::function<void()>> places[] = {{"on the way there", [] { visits()->visitNeighbor("2001"); }},
        {"with a neighbour", [this] { goTo("2001"); }}, {"on the way home", [this] { goTo("2001"); visits()->loadHome(); }},
        {"in a restart", [this] { beginRestart(); }}};
    int coins = player()->getCoins();
    for (const auto& [place, go] : places) {
        SCOPED_TRACE(place);
        player()->updateCoins(kOperationAdd, 7);
        coins += 7;
        go();
        leave();
        Clock::advance(86'400);
        app->applicationWillEnterForeground();
        pass(5);
        ASSERT_TRUE(controller());
        EXPECT_TRUE(isOnFarm());
        EXPECT_EQ(state()->getGameMode(), kModeOwnFarm);
        EXPECT_EQ(player()->getCoins(), coins);
        // Requests of the game that is gone fail only now. Their answers must not reach for
        // objects that no longer exist.
        server.fail(3);                               // what is still answered finds nobody
        pass(1);
        // A new process reads only what was saved, so this shows that the coins were not merely
        // kept in memory.
        kill();
        EXPECT_EQ(player()->getCoins(), coins);
    }
}

TEST_F(LongAwayTest, AnEnlargedWindowIsLaidOutAsItWasOpened) {
    Window::close();                                      // nobody enlarges a hidden one
    ASSERT_TRUE(Window::open(1280, 800, false));
    start();
    EXPECT_EQ(SDL_GetWindowTitle(SDL_GL_GetCurrentWindow()), VGGameConfig::sharedInstance()->getGameName());
    SDL_SetWindowSize(SDL_GL_GetCurrentWindow(), 1920, 1200);
    frames(1);
    // The frame follows the window at once. The size used for the layout is checked after the game
    // began anew, and must still be the one the window was opened with. Both have the same shape:
    // 1280 / 800 and 1920 / 1200 are each 1.6.
    EXPECT_EQ(Director::shared()->getFrameSize(), (Size{1920, 1200}));
    EXPECT_FALSE(findsTheSameGame(A_DAY));
    EXPECT_EQ(Director::shared()->getWindowSize(), (Size{1280, 800}));
}

}
