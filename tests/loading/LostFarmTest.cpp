// A farm whose files were damaged may still lie on the server: it comes back from there, and is not buried before.
#include "Films.h"
#include "Phone.h"
#include "loading/SeamsWorld.h"

#include "PLAdsCurrency.h"
#include "PLAdsManager.h"
#include "PLInAppOverlay.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLNeighborVisitManager.h"
#include "PLNotificationManager.h"
#include "PLNotificationModel.h"
#include "PLSocialManagerTwo.h"
#include "PLSponsorPayOffersManager.h"
#include "PLStoryLayer.h"
#include "VXNSocialWrapper.h"
#include "WTArray.h"
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTServerDigest.h"
#include "WTUserDefaults.h"
#include "marketingSdksX.h"

#include <algorithm>
#include <filesystem>

namespace {

// Damages the saved game and its spare copy, starts the game on the new farm that stands in, and
// plays the server's part by hand. Requests for the player's own farm are told apart by their
// body: an empty one is a question, a filled one a post. A farm that is found normally takes two
// answers of 200: the first sets off a restart, the second gives that restart the farm to load.
// Until the question is settled nothing may be posted, as that would replace the server's copy.
// The counts run from loseFarm(), which has to come before start().
class LostFarmTest : public SeamsWorld {
protected:
    static constexpr int NOBODY = 1003, OFFLINE = 3;
    static constexpr const char* MAKER = "1001_23";  // it is at work

    LostFarmTest() : SeamsWorld("level5") {
        // Read before a test damages the file, so kept is a whole game of level 5 that can serve
        // as the server's copy.
        kept = Files::read(document("SampleGameState.json")).value_or("");
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    }
    ~LostFarmTest() override { end(); }
    void loseFarm() {
        server.requests.clear();
        // A lone brace is not complete JSON. It goes into both files, so that neither can give the
        // farm back.
        for (const char* name : {"SampleGameState.json", "SampleGameState.json.before"}) WTFileUtil::writeStringToFile("{", document(name));
    }

    static bool isOwnFarm(const Server::Request& request) { return request.url.ends_with("user/1001/gamestate"); }
    int posts() const {
        return static_cast<int>(
            std::ranges::count_if(server.requests, [](const auto& one) { return isOwnFarm(one) && !one.body.empty(); }));
    }
    int questions() const {
        return static_cast<int>(std::ranges::count_if(server.requests, [](const auto& one) { return isOwnFarm(one) && one.body.empty(); }));
    }
    // Answers what asked for the own farm last.
    void answer(int code, const std::string& game = "null") const {
        // Searched from the back, because answered requests stay in the list: with two questions
        // sent, the answer goes to the id of the second. A post would be found here too, as
        // isOwnFarm() looks at the address alone.
        const auto asked = std::ranges::find_if(server.requests.rbegin(), server.requests.rend(), isOwnFarm);
        // If nothing has asked, this leaves answer() but not the test, which goes on to its next
        // checks.
        ASSERT_NE(asked, server.requests.rend());
        const std::string body = R"({"Required":{"status":)" + std::string(code == 200 ? "true" : "false") + R"(,"statusCode":)" +
                                 std::to_string(code) + R"(,"time":1800000000},"Response":)" + game + "}";
        // OFFLINE takes the way of a failed connection and carries no body. Other codes, refusals
        // too, arrive as a delivered reply whose status may be false. The digest is made from the
        // finished body, so nothing may be added to it afterwards.
        if (code == OFFLINE) WTNetworkHandler::postFailure(asked->id, code);
        else WTNetworkHandler::postFetchSuccess(asked->id, body, WTServerDigest::getDigest(body));
        pass(0.3f);
    }
    static PLStoryLayer* shownStory() {
        for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
            if (auto* story = dynamic_cast<PLStoryLayer*>(child.get())) return story;
        return nullptr;
    }
    static void endStory() {
        // One story may follow another, so the scene is searched again after each; the frame
        // between gives it a turn to change.
        while (PLStoryLayer* story = shownStory()) {
            story->storyPlayDone(true);
            frame();
        }
        pass(3);
    }
    static bool isLost() { return PLDeltaManager::sharedDeltaManager(true)->isFarmLost(); }
    Books books() const override { return {}; }

    std::string kept;                                 // on the server
};

// What is made there goes on, whoever plays on the farm that stands in for it; a farm that is gone calls nobody.
TEST_F(LostFarmTest, ItsMakersCallThePlayerOnceItIsBack) {
    for (const bool comesBack : {true, false}) {
        Phone phone;
        start();
        const auto* work = state()->getMakerOperationManager()->getMakerOperations(MAKER)->getValueAtIndex<PLMakerOperationModel>(0);
        // Both are taken as strings before end(), since the farm that work is read from is lost
        // afterwards.
        const std::string id = PLMakerOperationManager::getReminderId(work), message = PLMakerOperationManager::getReminderText(work);
        const auto calls = [&] { return std::ranges::any_of(phone.told, [&](const auto& one) { return one.second.second == message; }); };
        PLNotificationManager* reminders = PLNotificationManager::sharedNotificationManager(true);
        reminders->addNotification(
            makeRef<PLNotificationModel>(id, message, 90'000, Clock::now(), 9, reminders->generateNotificationId(), kObjectMaker));
        reminders->onDeltaPostSuccess();
        EXPECT_TRUE(calls());
        end();
        loseFarm();
        start();
        answer(OFFLINE);
        leave();
        comeBack();
        // While the farm is lost, a post turns into a question, and the next answer is for that
        // one. With 200 the restart asks once more and gets the same copy; with NOBODY the new
        // farm of level 1 stays, and its next start must not bring the old reminder back.
        state()->getGameStateHandler()->postGameStateToServer();
        answer(comesBack ? 200 : NOBODY, kept);
        if (comesBack) answer(200, kept);
        pass(2);
        EXPECT_EQ(player()->getLevel(), comesBack ? 5 : 1);
        kill();
        EXPECT_EQ(calls(), comesBack);
        end();
    }
}

// During the new farm's story, in the midst of its lessons, or while the game is away.
TEST_F(LostFarmTest, ComesBackBeforeAnythingIsPosted) {
    for (const char* moment : {"story", "lesson", "away"}) {
        SCOPED_TRACE(moment);
        loseFarm();
        start();
        EXPECT_EQ(player()->getLevel(), 1);
        EXPECT_EQ(questions(), 1);
        // The first letter picks the moment; the story needs no step of its own, as it runs after
        // start() anyway. For the lesson the first question fails and a post asks again, so asked
        // is 2 there and 1 in the other two cases.
        if (*moment == 'l') {
            answer(OFFLINE);
            endStory();
            state()->getGameStateHandler()->postGameStateToServer();
        }
        if (*moment == 'a') leave();
        const int asked = questions();
        answer(200, kept);
        if (*moment == 'a') comeBack();
        EXPECT_EQ(questions(), asked + 1) << "the restart";
        answer(200, kept);
        EXPECT_EQ(posts(), 0);
        pass(2);
        EXPECT_EQ(player()->getLevel(), 5);
        EXPECT_FALSE(isLost());
        EXPECT_EQ(posts(), 1);
        EXPECT_EQ(Director::shared()->getRunningScene(), controller()->getMainScene());
        kill();
        EXPECT_EQ(player()->getLevel(), 5);
        // The list was not cleared, so an unchanged total means that the start after the kill
        // asked nothing.
        EXPECT_EQ(questions(), asked + 1);
        end();
    }
}

TEST_F(LostFarmTest, AnyOtherAnswerEndsTheQuestion) {
    const std::string shipped = Files::read("SampleGameState.json").value_or("");
    const std::pair<int, std::string> answers[] = {{NOBODY, "null"}, {500, "null"}, {200, "null"}, {200, "{}"}, {200, shipped}};
    for (const auto& [code, game] : answers) {
        SCOPED_TRACE(std::to_string(code) + " " + game.substr(0, 20));
        loseFarm();
        start();
        EXPECT_EQ(questions(), 1);
        EXPECT_EQ(posts(), 0);
        answer(code, game);
        EXPECT_EQ(posts(), 1);
        EXPECT_EQ(questions(), 1);
        EXPECT_EQ(server.requests.back().body.find("farm_lost"), std::string::npos);
        state()->getGameStateHandler()->saveNow();
        server.requests.clear();
        kill();
        EXPECT_EQ(questions(), 0);
        EXPECT_EQ(posts(), 1);
        end();
    }
}

// Its level, coins and gems are the player's, whatever the server has.
TEST_F(LostFarmTest, AGameWithoutItsFarmAsksNobody) {
    const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(kept));
    // The rest of data stays, so level 5 and 30 gems survive while the farm's objects are gone.
    // Both rounds use this one map, and the second adds the FARM_LOST mark to it; even so nobody
    // is asked and the one post goes out.
    game->getValueForKey<WTMap>("data")->deleteValueForKey("grid_objs");
    for (const bool earlierVersion : {false, true}) {
        SCOPED_TRACE(earlierVersion ? "noted by the version that asked" : "as it was lost");
        if (earlierVersion) game->setInt(PLSaveFile::FARM_LOST, 1);
        for (const char* name : {"SampleGameState.json", "SampleGameState.json.before"})
            WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(game), document(name));
        server.requests.clear();
        start();
        EXPECT_EQ(player()->getLevel(), 5);
        EXPECT_EQ(player()->getBucks(), 30);
        EXPECT_EQ(questions(), 0);
        EXPECT_EQ(posts(), 1);
        end();
    }
}

// The next posts would go to that player's farm.
TEST_F(LostFarmTest, AnotherPlayersGameIsNoAnswer) {
    std::string other = kept;
    // The six characters are the four digits and their quotes; with the quotes the search cannot
    // hit part of a longer number.
    other.replace(other.find("\"1001\""), 6, "\"2001\"");
    loseFarm();
    start();
    answer(200, other);
    EXPECT_EQ(player()->getUserId(), "1001");
    EXPECT_TRUE(isLost());
    EXPECT_EQ(posts(), 0);
    kill();
    // Here the question finds the right farm, but the restart it sets off is handed the other
    // player's. The id has to be checked at both places. After the refusal the farm is still lost,
    // and the start after the next kill asks again until two right answers bring level 5.
    answer(200, kept);
    answer(200, other);
    pass(2);
    EXPECT_EQ(player()->getUserId(), "1001");
    EXPECT_TRUE(isLost());
    kill();
    answer(200, kept);
    answer(200, kept);
    pass(2);
    EXPECT_EQ(player()->getLevel(), 5);
}

// It rests, or the farm is open on another device.
TEST_F(LostFarmTest, AServerThatDidNotLookIsAskedAgain) {
    // Unlike 500, these two codes leave the question open. The list is not cleared by kill(), so
    // the 2 below is the question of the first start plus that of the second.
    for (const int code : {503, 1012}) {
        SCOPED_TRACE(code);
        loseFarm();
        start();
        answer(code);
        EXPECT_TRUE(isLost());
        EXPECT_EQ(posts(), 0);
        kill();
        EXPECT_EQ(questions(), 2);
        answer(200, kept);
        answer(200, kept);
        pass(2);
        EXPECT_EQ(player()->getLevel(), 5);
        end();
    }
}

// A slow answer is waited for; without any, what is played meanwhile may be in vain.
TEST_F(LostFarmTest, IsAskedForEachMinuteButNotOverAQuestionThatRuns) {
    loseFarm();
    start();
    endStory();
    // The first question has no answer yet, so well over a minute goes by without a second one.
    // Once the failure has come back, a little more than a minute is enough for the next.
    pass(100, 0.5f);
    EXPECT_EQ(questions(), 1);
    answer(OFFLINE);
    pass(61, 0.5f);
    EXPECT_EQ(questions(), 2);
    EXPECT_EQ(posts(), 0);
}

TEST_F(LostFarmTest, SilenceLeavesItOpenAndNothingIsPosted) {
    loseFarm();
    start();
    PLGameStateHandler* saver = state()->getGameStateHandler();
    answer(OFFLINE);
    saver->postGameStateToServer();
    EXPECT_EQ(questions(), 2);
    answer(OFFLINE);
    pass(20);
    EXPECT_EQ(questions(), 2) << "the next post asks, not the tick";
    EXPECT_EQ(Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameToSendR())->count(), 0u) << "nor does a trade bring it";
    // Both rounds clear the list, so 1 is the question of that start alone, whether or not the
    // game was left before the kill.
    for (const bool left : {false, true}) {
        if (left) leave();
        server.requests.clear();
        kill();
        EXPECT_EQ(questions(), 1);
    }
    beginRestart();
    endRestart();
    EXPECT_TRUE(isLost());

    // Meanwhile the player came further than he had been.
    player()->setLevel(6);
    answer(200, kept);
    EXPECT_EQ(player()->getLevel(), 6);
    EXPECT_FALSE(isLost());
    EXPECT_EQ(posts(), 1);
}

// An answer that comes in the middle of the trip sets off no restart, and the question has to be
// put afresh on the way home. The neighbour's farm is the same copy under the id 2001; the request
// for it is not counted, as isOwnFarm() looks for 1001.
TEST_F(LostFarmTest, ComesBackAfterAVisitToo) {
    loseFarm();
    start();
    auto* visits = state()->getNeighborManager();
    ASSERT_TRUE(visits->visitNeighbor("2001"));
    answer(200, kept);
    EXPECT_EQ(questions(), 1) << "no restart while the player is on his way";
    std::string neighbour = kept;
    neighbour.replace(neighbour.find("\"1001\""), 6, "\"2001\"");
    server.answer(R"({"Required":{"status":true,"statusCode":200,"time":1800000000},"Response":)" + neighbour + "}");
    pass(2);
    ASSERT_EQ(state()->getGameMode(), kModeVisiting);
    state()->getNeighborManager()->loadHome();
    for (const int request : {2, 3}) {                // the way home finds it, and the restart brings it
        pass(0.3f);
        EXPECT_EQ(questions(), request);
        answer(200, kept);
    }
    pass(2);
    EXPECT_EQ(player()->getLevel(), 5);
    EXPECT_FALSE(isLost());
}

// A copy that this version of the game cannot load is neither tried for ever nor posted over.
TEST_F(LostFarmTest, AnUnreadableCopyStaysWhereItIs) {
    const std::string unreadable = R"({"data":{"user":{"cid":"1001","level":9}}})";
    loseFarm();
    start();
    answer(200, unreadable);
    answer(200, unreadable);
    pass(2);
    EXPECT_EQ(player()->getLevel(), 1);
    EXPECT_EQ(questions(), 3);
    answer(200, unreadable);
    pass(2);
    pass(500, 1);
    EXPECT_EQ(questions(), 3) << "the next post asks, not every look at the clock";
    EXPECT_EQ(posts(), 0);
    EXPECT_TRUE(isLost());
}

// What the player buys meanwhile is the store's until it is known which farm goes on.
TEST_F(LostFarmTest, APurchaseIsThereOnWhicheverFarmGoesOn) {
    int finished = 0;
    // Counts how often the store is told that the purchase is settled. The lambda refers to
    // finished, which therefore stands outside the loop and is set back in each round.
    Java::standIn("com/orv/wintrel/modules/InAppHelper", "removeBuyPending", [&finished](const Java::Arguments&) {
        ++finished;
        return Java::Value();
    });
    for (const bool comesBack : {true, false}) {
        loseFarm();
        finished = 0;
        start();
        answer(OFFLINE);
        const int gems = player()->getBucks();
        PLInAppOverlay::sharedInstance(true)->buyItem("gems_a", nullptr, false);
        // The ids end in the round's bool as a number, o1 and t1, then o0 and t0, so the second
        // purchase is not the first one over again.
        WTInAppCWrapper::sharedInstance()->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(
            R"({"amount":"1","currency":"0","currencyType":"","requestId":"r","exceptionTrace":"","paymentGateway":"g",)"
            R"("transactionTimeStamp":"1","awardCurrencyType":"","displaySuccessMsg":"","security":"","productId":"gems_a","orderId":"o)" +
            std::to_string(comesBack) + R"(","transactionId":"t)" + std::to_string(comesBack) + "\"}"));
        // The 50 gems are in the purse at once, but even after the game was flushed the purchase
        // stays open at the store until the question is settled.
        for (int i = 0; i < 3; ++i) {
            PLSaveFile::shared().flush();
            pass(1);
        }
        EXPECT_EQ(player()->getBucks(), gems + 50);
        EXPECT_EQ(finished, 0);
        state()->getGameStateHandler()->postGameStateToServer();
        answer(comesBack ? 200 : NOBODY, kept);
        if (comesBack) answer(200, kept);
        pass(2);
        EXPECT_EQ(player()->getLevel(), comesBack ? 5 : 1);
        for (int i = 0; i < 70; ++i) {
            PLSaveFile::shared().flush();
            pass(1);
        }
        // The farm that comes back has 30 gems and gets the purchase on top, which makes 80. The
        // new farm has had its 50 already and must not get them twice.
        EXPECT_EQ(player()->getBucks(), (comesBack ? 30 : gems) + 50);
        EXPECT_EQ(finished, 1);
        end();
    }
}

// So is what advertisements and kits owe him, and he has it at once: nobody may ever answer. The farm that comes back had earned
// gems in this way before; of the last five, three are in its purse.
TEST_F(LostFarmTest, WhatIsToldOnceIsThereOnWhicheverFarmGoesOn) {
    struct Wall : PLAdsCurrency {};
    const auto farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(kept));
    farm->getValueForKey<WTMap>("data")->setKeyValue(
        "user_info", Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"advertised_gems":30})")));
    kept = WTJsonUtil::getStringFromMap(farm);
    for (const bool comesBack : {true, false})
        for (const bool owedBefore : {false, true}) {
            SCOPED_TRACE(std::string(comesBack ? "comes back" : "is gone") + (owedBefore ? ", and was owed gems" : ""));
            // Written before start(), so that the game loads these notes; the empty map wipes
            // those of the round before. With 27 given before and 30 advertised gems in the farm,
            // 3 of the 5 owed are already in the purse and 2 are still to come.
            WTFileUtil::writeStringToFile(
                owedBefore ? R"({"rewarded_gems":5,"clear_reward":1,"rewarded_gems_given_before":27})" : "{}",
                WTUserDefaults::getPersistedPath());
            loseFarm();
            start();
            answer(OFFLINE);
            pass(1);
            // The sum is 276, in the order of the calls below: 120 noted films, 2 for the film
            // seen to its end, then 5, 40, 9 and the gift of 100. films is a constant, so the
            // lambda can read it without a capture.
            const int gems = player()->getBucks(), films = 120, earned = films + 2 + 5 + 40 + 9 + 100;
            WTUserDefaults::sharedInstance()->change([](WTMap& values) {
                for (int i = 0; i < films; ++i) WTOwedRewards::add(values, "film" + std::to_string(i), GEMS_KEY, 1);
            });
            PLAdsManager::sharedInstance()->showRewardedVideo(kRewardedVideoGems);
            endFilm(kVideoAdWatched);
            marketingSdksX::sharedInstance()->awardFreeCurrency(5);
            state()->getSponsorPayManager()->awardPendingGems();
            Wall().onOfferWallAdResponse(40, 40);
            WTInAppCWrapper::didAddGems(9);
            WTInAppCWrapper::didAwardFreeCurrency(WTInAppCTransaction::forGift("T1", "Gems", 100));
            for (int i = 0; i < 3; ++i) {
                PLSaveFile::shared().flush();
                pass(1);
            }
            EXPECT_EQ(player()->getBucks(), gems + earned);
            kill();
            EXPECT_EQ(player()->getBucks(), gems + earned);
            marketingSdksX::sharedInstance()->awardFreeCurrency(4);       // nobody asks for them before the next farm stands
            answer(comesBack ? 200 : NOBODY, kept);
            if (comesBack) answer(200, kept);
            kill();
            state()->getSponsorPayManager()->awardPendingGems();
            // The wall reports the same 40 again after a kill. The sum below holds a single 40, so
            // the repeat must add nothing, while the 4 gems left waiting are paid.
            Wall().onOfferWallAdResponse(40, 40);
            EXPECT_EQ(player()->getLevel(), comesBack ? 5 : 1);
            // A farm that comes back and was owed gems has 30 + 2 + 276 + 4 = 312, without the old
            // debt 310; the new farm has gems + 280. Three starts in a row must find the same
            // purse, for a reward paid anew at loading would show there.
            const int expected = (comesBack ? 30 + (owedBefore ? 2 : 0) : gems) + earned + 4;
            for (int start = 0; start < 3; ++start) {
                EXPECT_EQ(player()->getBucks(), expected) << "start " << start;
                kill();
            }
            end();
        }
}

// After a kill they would be paid a second time.
TEST_F(LostFarmTest, GemsAreNotPaidBeforeTheyAreNoted) {
    loseFarm();
    start();
    answer(OFFLINE);
    const int gems = player()->getBucks();
    const std::string blocked = WTUserDefaults::getPersistedPath() + ".new";
    // A directory in the place of the .new file keeps the note from being written, and the gems
    // stay unpaid. Once it is removed the note succeeds, and the 5 gems are paid once, however
    // many kills follow.
    std::filesystem::create_directory(blocked);
    marketingSdksX::sharedInstance()->awardFreeCurrency(5);
    state()->getSponsorPayManager()->awardPendingGems();
    pass(3);
    EXPECT_EQ(player()->getBucks(), gems);
    std::filesystem::remove(blocked);
    pass(30);
    EXPECT_EQ(player()->getBucks(), gems + 5);
    for (int start = 0; start < 2; ++start) {
        kill(true);
        EXPECT_EQ(player()->getBucks(), gems + 5);
    }
}

// Their database was damaged, or the game came to this device without it.
TEST_F(LostFarmTest, FriendsWhomOnlyTheSavedGameKnowsAreAskedFor) {
    // Plays one whole session and returns how many requests asked for friends from timestamp 0. If
    // there was one, a friend is put into the table for the following session to find.
    const auto asks = [this] {
        server.requests.clear();
        start();
        const auto asked = std::ranges::count_if(
            server.requests, [](const auto& one) { return one.url.ends_with("/social/updates?cursor=&timestamp=0"); });
        if (asked > 0)
            PLSocialManagerTwo::getSharedInstance(true)->populateSocialTable(Ref<WTArray>::adopt(
                WTJsonUtil::createWTArrayFromString(R"([{"cid":"2001","user_name":"Rose","relation":7,"social_id":2,"timestamp":30}])")));
        end();
        return asked;
    };
    EXPECT_EQ(asks(), 0) << "a player without friends";
    // A timestamp of 30 says that friends were fetched once, while the table is still empty, so
    // they are asked for from the beginning. The file is written between two sessions, where no
    // running game can save over it.
    const auto farm = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(kept));
    farm->getValueForKey<WTMap>("data")->setKeyValue(
        "user_info", Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"social_update_ts":30})")));
    WTFileUtil::writeStringToFile(WTJsonUtil::getStringFromMap(farm), document("SampleGameState.json"));
    EXPECT_EQ(asks(), 1);
    EXPECT_EQ(asks(), 0);
}

}
