// The timed event: what the configuration makes of it, who takes part, what counts, and that each payment happens once.
#include "storage/StorageWorld.h"
#include "store/EventKit.h"

#include "PLEventBoard.h"
#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventConfigManager.h"
#include "PLEventIntroPopUp.h"
#include "PLEventLayer.h"
#include "PLEventManagerContainer.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLEventModel.h"
#include "PLEventRewardsPopUp.h"
#include "PLGameRestartManager.h"
#include "PLGameStateHandler.h"
#include "PLNpcVisitorManager.h"
#include "PLNpcVisitorUI.h"
#include "PLOrderTruck.h"
#include "PLOrdersManager.h"
#include "PLOrdersPopup.h"
#include "PLPllowPatchOperation.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLRewardsManager.h"
#include "PLRewardsModel.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLUIPllowPatch.h"
#include "PLUserState.h"
#include "PLVisitorLayer.h"
#include "VXNSocialWrapper.h"
#include "catalogue/Server.h"
#include "engine/Label.h"
#include "engine/Random.h"

namespace {

// Configures timed events, moves the clock through their stages and checks who is greeted, which
// actions count and what is paid and saved. The times form a chain: the beginning 100 s after the
// announcement, the end 1000 s later, then two stages of 100 s for the ranks. configure() turns a
// configuration into the current event, event() reaches it, and saved() shows what of it would be
// kept. The fixtures build on one another: EventWorld supplies the player, RankedEvent adds a
// server, PlayedEvent the actions that earn, and ShownEvent the prices on the screen. The shared
// managers have to be released after each test, or its event would reach the next.
constexpr std::int64_t ANNOUNCED = 1'700'000'100, BEGIN = ANNOUNCED + 100, END = BEGIN + 1000, RANKS = END + 100, GONE = RANKS + 100;

Ref<WTMap> json(const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }

// The extra text is put in right before the closing brace, so it has to begin with a comma, as
// PAYS does; left empty it adds nothing. The required level is 5, which the player of EventWorld
// exceeds with 8.
Ref<WTMap> eventOf(int type, const std::string& more = "") {
    return json(
        R"({"event_id":"12","event_type":)" + std::to_string(type) +
        R"(,"event_name":{"en":"Week"},"event_desc":{"en":"D"},"reward_desc":{"en":"R"},"info_url":"https://localhost/a.html",
        "level_required":5,"facebook_share_reward":2,"announcement_start_time":)" +
        std::to_string(ANNOUNCED) + R"(,"start_ts":)" + std::to_string(BEGIN) + R"(,"end_ts":)" + std::to_string(END) +
        R"(,"rank_calculation_end_ts":)" + std::to_string(RANKS) + R"(,"rank_display_end_ts":)" + std::to_string(GONE) +
        R"(,"intro_info":{"intro_text":{"en":"Hi"},"intro_image_url":"a.png","intro_rewards":[{"item_key":"2_2_1","quantity":500},{"item_key":"1_1_3","quantity":1}]})" +
        more + "}");
}

struct EventWorld : StorageWorld {
    // A world that hands over its own change replaces the default one, and with it the level 8. It
    // then has to set a level of at least 5 itself for the player to take part.
    explicit EventWorld(std::function<void(WTMap&)> change = [](WTMap& data) { data.getValueForKey<WTMap>("user")->setInt("level", 8); })
        : StorageWorld({.change = std::move(change)}) {
        // 100 coins and 10 gems are the starting point of the sums in the tests below.
        purse(100, 10);
    }
    ~EventWorld() override {
        PLEventManagerContainer::releaseShared();
        PLEventConfigManager::releaseShared();
    }
    static PLEventManagerBase* event() { return PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager(); }
    // The configuration is read first and the event's manager is then built from it. The second
    // step runs even if the first refused; the answer tells about the first alone.
    static bool configure(const Ref<WTMap>& config) {
        const bool taken = PLEventConfigManager::getSharedEventConfigManager(true)->populateEventConfig(config);
        PLEventManagerContainer::getSharedEventManagerContainer(true)->initializeEventManager();
        return taken;
    }
    // Has the whole game state put together anew and takes the event's part out of it. The tests
    // thus see what would be saved, which can differ from what the running model holds.
    static Ref<WTMap> saved() {
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        return game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("event_model");
    }
    // Finds a popup by its class and needs no tag; the first match among the children counts, and
    // null means that none is open.
    template <class T> static T* shown() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<T*>(child.get())) return popUp;
        return nullptr;
    }
};

// Five points for an action, and one more once ten actions are counted. The value of crop_id is
// itself JSON inside a string, hence the escaped quotes.
const char* const PAYS =
    R"(,"sub_type":1,"coins_incr_factor":2,"base_event_points":5,"count_factor":10,"crop_red_factor":0,"crop_id":"{\"3_2_1\":1}")";
}

TEST_F(EventWorld, KindsNeedWhatTheyNeed) {
    EXPECT_FALSE(configure(json(R"({"event_type":4})")));
    // Asked while no configuration has been accepted yet, so a refused one must not have made an
    // event.
    EXPECT_FALSE(event());
    const Ref<WTMap> train = eventOf(kEventTrain), page = eventOf(kEventFacebook);
    // Both lose their address, yet the page's event is still taken and the train's is not.
    for (const Ref<WTMap>& each : {train, page}) each->deleteValueForKey("info_url");
    EXPECT_FALSE(configure(train));
    EXPECT_TRUE(configure(page));
    // The same kind is tried without and with PAYS, so its rules are what decides.
    EXPECT_FALSE(configure(eventOf(kEventDoubleCoins)));
    EXPECT_TRUE(configure(eventOf(kEventDoubleCoins, PAYS)));
    ASSERT_TRUE(event());
}

TEST_F(EventWorld, GoesThroughItsTimes) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    // ANNOUNCED and BEGIN take effect in their own second, while the end is inclusive: at
    // 1,700,001,200, which is END, the event still runs, and one second later the ranks are being
    // counted.
    const std::pair<std::int64_t, int> times[] = {{ANNOUNCED - 1, kEventNotAnnounced}, {ANNOUNCED, kEventAnnounced}, {BEGIN, kEventRunning},
        {END, kEventRunning}, {END + 1, kEventRanksCalculated}, {RANKS + 1, kEventRanksShown}, {GONE + 1, kEventOver}};
    for (const auto& [time, status] : times) {
        Clock::pin(static_cast<double>(time));
        EXPECT_EQ(event()->getConfigBase()->getEventStatus(), status) << time - ANNOUNCED;
    }
}

TEST_F(EventWorld, GreetsWhoJoinsOnceAndSavesThat) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    event()->playIntro();
    seconds(2);
    EXPECT_FALSE(shown<PLEventIntroPopUp>());                 // not begun yet
    Clock::pin(static_cast<double>(BEGIN));
    // The status is set to joined by hand, which makes this the state between taking part and
    // having read the greeting.
    event()->confirmEventModelStatusTo(kEventJoined);
    event()->playIntro();
    seconds(2);
    auto* greeting = shown<PLEventIntroPopUp>();
    ASSERT_TRUE(greeting);
    ASSERT_TRUE(saved());
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "event_status", 0), kEventJoined);
    popUps()->closePopUp(greeting);
    // Closing the greeting turns joined into running in the saved record as well, and from then on
    // playIntro() shows nothing more.
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "event_status", 0), kEventRunning);
    event()->playIntro();
    seconds(2);
    EXPECT_FALSE(shown<PLEventIntroPopUp>());
}

TEST_F(EventWorld, WhatItMissedInTheBackgroundIsMadeUpFor) {
    // In the second round the announcement falls into the time away, so the event goes from
    // unknown to running in one step and must still greet.
    for (const bool announced : {true, false}) {
        SCOPED_TRACE(announced);
        // Plays a return to the game: the clock jumps, the tasks for a changed time run, and six
        // seconds leave room for what they set off.
        const auto backAt = [this](std::int64_t time) {
            Clock::pin(static_cast<double>(time));
            PLGameRestartManager::getSharedInstance(true)->performTimeSyncTasks(0);
            seconds(6);
        };
        // Sets the clock back for the second round, so that configure() again starts before the
        // announcement.
        Clock::pin(static_cast<double>(ANNOUNCED - 50));
        configure(eventOf(kEventDoubleCoins, PAYS));
        event()->playIntro();
        controller()->scheduleEventUIUpdate(0);
        if (announced) {
            backAt(ANNOUNCED + 10);
            EXPECT_EQ(event()->getEventModel()->getEventStatus(), kEventAnnounced);
        }
        backAt(BEGIN + 10);
        auto* greeting = shown<PLEventIntroPopUp>();
        ASSERT_TRUE(greeting);
        popUps()->closePopUp(greeting);
        backAt(BEGIN + 20);
        EXPECT_FALSE(shown<PLEventIntroPopUp>());     // once is enough
    }
}

// The greeting waits for the board that is open when the event begins; the points of the first order do not.
TEST_F(EventWorld, PaysWhoWasNotGreetedYet) {
    // Once without a record and once with one from event 11. Its 70 points must not be carried
    // over: both rounds end at 5, not at 75.
    for (const std::string saved : {"", R"({"cid":"1","event_id":"11","event_status":2,"event_points":70})"}) {
        Clock::pin(static_cast<double>(BEGIN));
        configure(eventOf(kEventDoubleCoins, PAYS));
        ASSERT_TRUE(saved.empty() || event()->populate(json(saved)));
        // Asked without the player having joined first; the first payment has to bring the record
        // into being by itself.
        ASSERT_TRUE(PLEventManagerDoubleCoinsEvent::forTruckOrders());
        EXPECT_EQ(PLEventManagerDoubleCoinsEvent::forTruckOrders()->payAction("TRUCKORDER_EVENT_POINTS"), 5);
        EXPECT_EQ(event()->getUserEventPoints(), 5u);
        EXPECT_EQ(event()->getEventModel()->getEventActionsCount(), 1);
        // The payment has made a record without marking the greeting as played, so the greeting
        // can still come later.
        EXPECT_FALSE(event()->isIntroAlreadyPlayed());

        configure(eventOf(kEventTrain));
        // The second kind is paid through the controller and not through payAction(), and it too
        // must begin a record of its own: 6 points, not 11.
        controller()->updateAndLogCurrency(6, kOperationAdd, kPremiumTrainPoints, "TRAIN");
        EXPECT_EQ(event()->getUserEventPoints(), 6u);
        EXPECT_FALSE(event()->isIntroAlreadyPlayed());
    }
}

TEST_F(EventWorld, AnEmptyBatteryBringsNoSecondGreeting) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    Clock::pin(static_cast<double>(BEGIN));
    ASSERT_TRUE(event()->userMeetsEventEntryRequirement());
    // Ends the greeting without showing it, which is enough to mark it as played.
    event()->introEndCallback();
    // The clock now stands long before the event. The mark has to hold although the event has not
    // begun by this clock, and still hold when the time is right again.
    Clock::pin(946'684'800);
    EXPECT_TRUE(event()->isIntroAlreadyPlayed());
    Clock::pin(static_cast<double>(BEGIN) + 9);
    EXPECT_TRUE(event()->isIntroAlreadyPlayed());
}

// He may have closed the game before it began.
TEST_F(EventWorld, GreetsWhoOnlySawTheAnnouncement) {
    Clock::pin(static_cast<double>(ANNOUNCED));
    configure(eventOf(kEventDoubleCoins, PAYS));
    event()->populate(json(R"({"cid":"1","event_id":"12","event_status":-1})"));
    event()->playIntro();
    // Configuring once more and feeding this record back plays a restart of the game between
    // announcement and beginning.
    const Ref<WTMap> left = saved();
    ASSERT_TRUE(left);
    Clock::pin(static_cast<double>(BEGIN));
    configure(eventOf(kEventDoubleCoins, PAYS));
    event()->populate(left);
    event()->playIntro();
    seconds(2);
    EXPECT_TRUE(shown<PLEventIntroPopUp>());
}

struct StruckOutPrices : EventWorld {
    // The switch is written right behind the first brace of the application's settings. Since this
    // change takes the place of the default one, the level has to be set here too.
    StruckOutPrices() : EventWorld([this](WTMap& data) {
        application.insert(application.find('{') + 1, "\"is_Dunmeadow_Reskin\":true,");
        data.getValueForKey<WTMap>("user")->setInt("level", 8);
    }) {}
};

TEST_F(StruckOutPrices, FollowTheEventOnTheOpenBoard) {
    Clock::pin(static_cast<double>(BEGIN - 1));
    configure(eventOf(kEventDoubleCoins, PAYS));
    PLOrdersPopup* board = PLOrdersPopup::sharedOrderPopup();
    popUps()->open(board, kPopUpOrders);
    Node* paper = memberOf(board, "backgroundSprite_")->getChildByTag(1);
    ASSERT_TRUE(paper);
    const auto* price = dynamic_cast<const Label*>(memberOf(paper, "coinsCountLbl_"));
    ASSERT_TRUE(price);
    // The price's usual place, taken before the event begins. It moves away while it is struck out
    // and has to come back here afterwards.
    const Point place = price->getPosition();
    // The board stays open through all three times, so the change has to come from the board
    // itself and not from opening it anew.
    for (const auto& [time, struck] : {std::pair{BEGIN - 1, false}, {BEGIN + 1, true}, {END + 1, false}}) {
        Clock::pin(static_cast<double>(time));
        seconds(1.2f);
        EXPECT_EQ(memberOf(paper, "strikeThroughSprite_")->isVisible(), struck) << time - BEGIN;
        EXPECT_EQ(memberOf(paper, "discountedCoinsCountLbl_")->isVisible(), struck);
        EXPECT_EQ(price->getPosition() == place, !struck);
        if (!struck) continue;
        const Rect line = memberOf(paper, "strikeThroughSprite_")->getBoundingBox(), text = price->getTextBounds();
        // The text's bounds are in the label's own coordinates and the line's box in those of its
        // parent, so the left edge is brought there before the two are compared. The line reaches
        // 4 points beyond the text on either side.
        const float left = price->nodeToParent().apply(text.origin).x;
        EXPECT_NEAR(line.minX(), left - 4, 1) << "as long as the price, and over it";
        EXPECT_NEAR(line.maxX(), left + text.size.width + 4, 1);
    }
}

TEST_F(EventWorld, PaysMoreForWhatItCovers) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    EXPECT_FALSE(PLEventManagerDoubleCoinsEvent::forTruckOrders());
    Clock::pin(static_cast<double>(BEGIN));
    auto* pays = PLEventManagerDoubleCoinsEvent::forTruckOrders();
    ASSERT_TRUE(pays);
    // The part in PAYS covers truck orders, so visitors get no manager although the event is
    // running.
    EXPECT_FALSE(PLEventManagerDoubleCoinsEvent::forVisitors());
    EXPECT_EQ(pays->getIncrementFactor(), 2);
    EXPECT_TRUE(pays->isCropEventActiveWithMetaId("3_2_1"));
    EXPECT_FALSE(pays->isCropEventActiveWithMetaId("3_2_2"));
    EXPECT_FALSE(pays->getEventCropDescription("3_2_1").empty());        // a factor of 0 divides nothing
    pays->syncEventModel();
    for (int action = 1; action <= 10; ++action) {
        pays->incrementEventActionCount();
        // With a base of 5 and a count factor of 10, the tenth action adds 10 / 10 = 1 and the
        // points rise to 6; the nine before stay at 5.
        EXPECT_EQ(pays->getEventPointsPerAction(), action < 10 ? 5 : 6);
    }
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumEventPoints, "TRUCKORDER_EVENT_POINTS");
    EXPECT_EQ(event()->getUserEventPoints(), 5u);
    // Points earned for a train belong to another kind of event and must leave the 5 as they are.
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumTrainPoints, "TRAIN");
    EXPECT_EQ(event()->getUserEventPoints(), 5u);
    Clock::pin(static_cast<double>(END + 1));
    // One second after the end, points are refused and not stored.
    EXPECT_FALSE(event()->addOrUpdateEventPoints(5, kEventDoubleCoins, kOperationAdd));
}

TEST_F(EventWorld, VisitorsComeOneAfterAnotherAndSoonerWhileItIsTheirs) {
    // Makes the random arrivals the same in each run, so the longest gap found below does not
    // change by chance.
    Random::pin(1);
    configure(eventOf(kEventDoubleCoins,
        R"(,"sub_type":3,"coins_incr_factor":2,"base_event_points":5,"count_factor":10,"npc_reduce_time_factor":2)"));
    // The configured factor of 2 halves the longest gap from 600 s to 300 s once the event has
    // begun; a second earlier it has no effect.
    for (const auto& [time, longest] : {std::pair{BEGIN - 1, 600}, {BEGIN, 300}}) {
        Clock::pin(static_cast<double>(time));
        std::int64_t most = 0;
        // Fifty schedules are drawn because a single one seldom comes near the longest gap. The
        // tolerance of 20 s below covers what even fifty leave open.
        for (int i = 0; i < 50; ++i) {
            const auto visitors = makeRef<PLNpcVisitorManager>();
            visitors->schedualNewNPC();
            std::int64_t before = time;
            for (const auto& visitor : *visitors->getNPCVisitors()) {
                const std::int64_t comes = static_cast<PLNpcVisitorModel*>(visitor.get())->getArrivalTime();
                EXPECT_GE(comes - before, 60);
                // Each gap is measured from the visitor before, the first one from now: arrivals
                // after 100 s and 250 s are gaps of 100 s and 150 s. The lower limit of 60 s holds
                // with and without the event.
                most = std::max(most, comes - std::exchange(before, comes));
            }
        }
        EXPECT_NEAR(static_cast<double>(most), longest, 20);
    }
}

namespace {

struct RankedEvent : EventWorld {
    static constexpr const char* ACCEPTED = R"({"Required":{"status":true,"statusCode":200,"time":1700000000},"Response":{}})";
    RankedEvent() { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); }
    // Picks out the posts of points and then empties the whole list of requests, so each call
    // tells what has come since the last one. Some callers use it for the emptying alone.
    std::vector<Ref<WTMap>> posted() {
        std::vector<Ref<WTMap>> bodies;
        for (const Server::Request& one : server.requests)
            if (one.url.ends_with("/post/score_points")) bodies.push_back(json(one.body));
        server.requests.clear();
        return bodies;
    }
    // Sends the game state and has the server accept it. If points are still due, their post
    // follows as a request of its own, which is left to the test to answer.
    void connect() {
        state()->getGameStateHandler()->postGameStateToServer();
        server.answer(ACCEPTED);
        seconds(0.1f);
    }
    Server server;
};

}

// The game was killed before they had come there.
TEST_F(RankedEvent, ALoadedFarmSendsItsPointsOnceMoreWhileRanksAreCounted) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    // Running, counting the ranks, showing the ranks. A post is expected at the second of these
    // alone, and just for the record of event 12, which is the configured one.
    for (const std::int64_t time : {END, END + 1, RANKS + 1})
        for (const char* played : {"11", "12"}) {     // the event before, and this one
            Clock::advance(static_cast<double>(time) - Clock::nowExact());
            const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
            game->getValueForKey<WTMap>("data")->set(
                "event_model", json(R"({"event_id":")" + std::string(played) + R"(","event_points":5,"event_status":3})"));
            // The old farm's objects go before the state is reset, and the state before the new
            // game is loaded into it.
            state()->getFarmManager()->removeAllFarmObjects();
            state()->resetGameState();
            ASSERT_TRUE(state()->loadGameStateFromServer(game));
            // Throws away what loading itself has sent, so that the count below starts from
            // nothing.
            posted();
            connect();
            // Has to come before posted(), which empties the list. Without this answer the post
            // would not count as delivered, and the second connection would be no proof that it is
            // sent once.
            if (server.requests.back().url.ends_with("/post/score_points")) server.answer(ACCEPTED);
            const auto points = posted();
            ASSERT_EQ(points.size(), played == std::string("12") && time == END + 1 ? 1u : 0u) << played << " " << time - END;
            if (points.empty()) continue;
            EXPECT_EQ(WTMap::getIntValueForKey(mapIn(points[0], "event_points"), "12", 0), 5);
            connect();
            EXPECT_EQ(posted().size(), 0u) << "once";
        }
}

// The player earns them without a connection, and the event ends. Meanwhile he may go to a friend, whose train has a manager of its own.
TEST_F(RankedEvent, ItsLastPointsReachTheRanksWithTheNextConnection) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    Clock::pin(static_cast<double>(BEGIN));
    event()->syncEventModel();
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumEventPoints, "TRUCKORDER_EVENT_POINTS");
    state()->getTrainOrdersManager()->postTrainPointsToServer();
    // The server fails at each of the three attempts, which is why three posts are found and the
    // points are still due.
    for (int attempt = 0; attempt < 3; ++attempt) server.fail(3);
    EXPECT_EQ(posted().size(), 3u);
    Clock::advance(static_cast<double>(END + 1 - BEGIN));
    // The first round delivers the 5 points. Before the second the state has been reset, so 0 is
    // sent; and a refusal by the server settles the matter as an acceptance does, for the next
    // connection posts nothing.
    for (const bool refused : {false, true}) {
        connect();
        if (refused) server.fail(1014);
        else server.answer(ACCEPTED);
        const auto again = posted();
        ASSERT_EQ(again.size(), 1u);
        EXPECT_EQ(WTMap::getIntValueForKey(mapIn(again[0], "event_points"), "12", 0), refused ? 0 : 5);
        connect();
        EXPECT_EQ(posted().size(), 0u);
        // Leaves a post without an answer and resets the state on top of it. The next round checks
        // that the new managers still send once.
        state()->getTrainOrdersManager()->postTrainPointsToServer();      // interrupted by a visit
        state()->resetGameState();
        state()->initializeManagers();
        posted();
    }
}

TEST_F(EventWorld, ANewEventBeginsWithANewRecord) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    Clock::pin(static_cast<double>(BEGIN));
    ASSERT_TRUE(
        event()->populate(json(R"({"event_id":"11","event_points":5000000000,"event_status":2,"actions_count":-3,"reward_status":1})")));
    // 5,000,000,000 is more than 32 bits can hold, so the points need a wider type all the way
    // from the JSON to here.
    EXPECT_EQ(event()->getUserEventPoints(), 5'000'000'000u);
    // A count of -3 in the record is read as 0.
    EXPECT_EQ(event()->getEventModel()->getEventActionsCount(), 0);
    // The record belongs to event 11 and the configuration to event 12, so syncing replaces it:
    // points and share status begin anew under the new id.
    event()->syncEventModel();
    EXPECT_EQ(event()->getUserEventPoints(), 0u);
    EXPECT_EQ(WTMap::getStringValueForKey(saved(), "event_id", ""), "12");
    EXPECT_EQ(event()->getEventModel()->getEventRewardStatus(), kShareNotRewarded);
}

TEST_F(EventWorld, ThePageThatIsOpenAsItEndsSaysSo) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    // The last second in which the event runs, so the page still shows its description, the "D"
    // from eventOf().
    Clock::pin(static_cast<double>(END));
    auto* layer = PLEventLayer::getInstance(event());
    popUps()->addAndShowPopUp(layer);
    layer->startEventTimer();
    const auto* summary = dynamic_cast<const Label*>(memberOf(layer, "eventSummaryLabel_"));
    seconds(1.1f);
    EXPECT_EQ(summary->getString(), "D");
    Clock::pin(static_cast<double>(END + 1));
    seconds(1.1f);
    EXPECT_EQ(summary->getString(), "Week is over. Thank you!");
    const float place = summary->getPosition().y;
    seconds(3);
    // The timer goes on ticking after the end, but the label is moved only once and must not
    // wander further with each tick.
    EXPECT_EQ(summary->getPosition().y, place);
}

TEST_F(EventWorld, TentAndStationSayFromWhichLevelTheyAreThere) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    player()->setLevel(4);
    // Reads the floating label right after the tap, and an absent label becomes an empty text. The
    // four seconds afterwards let it vanish, so the next answer cannot be the old one.
    const auto answer = [this](const std::function<void()>& tap) {
        tap();
        const auto* label = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(kTagFloatingLabel);
        const std::string said = label ? label->getString() : "";
        seconds(4);
        return said;
    };
    ASSERT_TRUE(controller()->getEventBoard());
    EXPECT_EQ(answer([] { controller()->getEventBoard()->pressAt({}); }), "Available from level 5");
    EXPECT_EQ(answer([] { state()->getTrainOrdersManager()->showTrainOrders({12, -8}); }), "Available from level 12");
}

TEST_F(EventWorld, SharingIsPaidOnce) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    Clock::pin(static_cast<double>(BEGIN));
    auto* layer = PLEventLayer::getInstance(event());
    popUps()->addAndShowPopUp(layer);
    Java::Arguments posted;
    Java::standIn("com/orv/convivio/ConvivioHelper", "postMsgToFacebookWall", [&](const Java::Arguments& texts) {
        // The comma stores the texts first and then gives back an empty value, so the test can
        // look at what would have been posted.
        return posted = texts, Java::Value();
    });
    layer->onFacebookConnectSuccess();
    frames(2);
    ASSERT_EQ(posted.size(), 4u);
    EXPECT_EQ(std::get<std::string>(posted[1]), event()->getConfigBase()->getEventName()) << "the title comes before the message";
    EXPECT_EQ(std::get<std::string>(posted[2]), event()->getConfigBase()->getEventDescription());
    for (int answer = 0; answer < 3; ++answer) {
        layer->onSocialPostOnWallSuccess();
        frames(2);
    }
    // 10 gems from the purse and 2 from facebook_share_reward make 12. Three successes paid each
    // time would make 16.
    EXPECT_EQ(player()->getBucks(), 12);
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "reward_status", 0), kShareRewarded);
}

TEST_F(EventWorld, PicturesKeepToTheirFolder) {
    // One path climbs out of the folder, one starts at the root, one has a backslash and one ends
    // without a file name. Each is left out, and the banner remains as the one picture to load.
    for (const char* path : {"../a.png", "/a.png", "a\\b.png", "a/"}) {
        const Ref<WTMap> config = eventOf(kEventTrain);
        config->setString("event_image", path);
        config->setString("event_banner_image", "events/banner.png");
        configure(config);
        event()->downloadEventResources();
        ASSERT_TRUE(event()->getResourcesToDownload());
        EXPECT_EQ(event()->getResourcesToDownload()->count(), 1u) << path;
    }
}

TEST_F(EventWorld, AwardsAreCreditedOldestFirstAndOnce) {
    PLRewardsManager* rewards = state()->getRewardsManager();
    // Awards up to this timestamp count as taken, so the one from 1499 must not be paid although
    // it comes first in the answer.
    state()->getUserStats()->updateLastRewardsTimeStamp("1500");
    const auto answer = [](const char* text) { return Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(text)); };
    const char* const awards = R"([{"sender_id":"1","timestamp":"1499","award_items":[{"item_key":"2_1_1","quantity":99}]},
        {"sender_id":"1","timestamp":"1502","award_items":[{"item_key":"2_2_1","quantity":7}]},
        {"sender_id":"1","timestamp":"1501","award_items":[{"item_key":"2_1_1","quantity":10},{"item_key":"1_1_3","quantity":1},{"item_key":"3_2_1","quantity":2}],
         "message":{"en":"Number %d %s"},"additional_params":{"event_type":1,"user_rank":3}},{"timestamp":"1503"}])";
    EXPECT_TRUE(rewards->populate(answer(awards)));
    const Ref<PLRewardsModel> first(rewards->getRewardsModelToAward());
    ASSERT_TRUE(first);
    // The answer lists 1502 before 1501, so the older of the two has to be picked by its timestamp
    // and not by its place.
    EXPECT_EQ(first->getTimeStamp(), "1501");
    EXPECT_EQ(first->getRewardsMessage(), "Number 3 ");       // a server's text is no format
    const int wheat = goods()->getCountForKey(WHEAT);
    EXPECT_TRUE(rewards->awardRewardsToUserForModel(first, {0, 0}, {0, 0}));
    // The same model a second time is refused; the sum below would otherwise be 30.
    EXPECT_FALSE(rewards->awardRewardsToUserForModel(first, {0, 0}, {0, 0}));
    // 10 gems from the purse and 10 from the award of 1501. The 99 of the old award are not among
    // them.
    EXPECT_EQ(player()->getBucks(), 20);
    // The award also names two of the wheat, but that kind of item is not credited here.
    EXPECT_EQ(goods()->getCountForKey(WHEAT), wheat);
    EXPECT_TRUE(rewards->awardRewardsToUserForModel(Ref<PLRewardsModel>(rewards->getRewardsModelToAward()), {0, 0}, {0, 0}));
    // 100 coins from the purse and 7 from the award of 1502.
    EXPECT_EQ(player()->getCoins(), 107);
    EXPECT_TRUE(rewards->populate(answer(awards)));
    // The same answer has come again, but both awards are now behind the last timestamp, and the
    // entry from 1503, which has no items, is not offered at all.
    EXPECT_FALSE(rewards->getRewardsModelToAward());
}

// Each kind from its announcement to its prize, with the events that the desktop plays

namespace {

// An order for 40 coins, a visitor who offers 60, and a full train that brings 17 points.
void addBusiness(WTMap& data) {
    // High enough for the event's level 5 and for the station, which opens at level 12.
    data.getValueForKey<WTMap>("user")->setInt("level", 14);
    data.set("orders",
        Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"cid":"1","meta_id":"2_7_1","time":0,"coins":40,"xp":5,"speedup_cost":0,"position":1,"order_name":"a","order_items":[{"meta_id":"3_1_1","count":2}]}])")));
    data.set("npc_visitors",
        Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"cid":"1","meta_id":"2_8_1","pos_x":18,"pos_y":16,"item_meta_id":"3_1_1","coins":60,"quantity":3,"status":1,"arrival_time":1}])")));
    data.set("train",
        json(
            R"({"arrived_at":1699999900,"session_num":4,"help_used_count":0,"reward_xps":50,"reward_vouchers":2,"reward_train_points":10})"));
    const Ref<WTArray> orders = makeRef<WTArray>();
    // Nine orders, each already filled by the owner, so that sendTrain() can send the train
    // without loading anything first.
    for (int id = 0; id < 9; ++id) {
        const Ref<WTMap> order =
            json(R"({"meta_id":"3_1_1","session_num":4,"count":3,"reward_coins":30,"reward_xps":6,"reward_train_points":1})");
        order->setString("cid", std::to_string(id));
        order->setInt("state", kTrainOrderFilledByOwner);
        orders->addValue(order);
    }
    data.set("train_orders", orders);
}

struct PlayedEvent : EventWorld {
    // Enough bread for the order, which takes 2, and for the visitor, who takes 3.
    PlayedEvent() : EventWorld(addBusiness) { goods()->addItem(BREAD, 20); }

    void order() {
        popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
        frames(12);
        auto* board = popUp<PLOrdersPopup>(kPopUpOrders);
        ASSERT_TRUE(board);
        board->refreshViews(1);
        board->shipButtonPressed();
        PLOrderTruck* truck = PLOrderTruck::sharedInstance();
        // The coins come with the truck, so the method waits up to 60 s until it is back and then
        // presses it. Without that press the reward would stay on the truck.
        for (int wait = 0; wait < 60 && !truck->getIsTruckAvailable(); ++wait) seconds(1);
        truck->truckPressed();
    }
    void harvest() {
        // The farm's first patch has to carry a ripe crop when the test begins, since it is cut
        // before the event's own wheat is sown.
        auto* field =
            dynamic_cast<PLUIPllowPatch*>(viewAt(static_cast<PLObject*>(currentFarm()->getPatches()->getValueAtIndex(0))->getLocation()));
        ASSERT_TRUE(field->harvestCrop());                    // sown before the event: brings no points
        seconds(2);
        ASSERT_EQ(field->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT), kResultDone);
        Clock::advance(61);
        ASSERT_TRUE(field->harvestCrop()) << "it takes half the time";
        seconds(2);
    }
    void serve() {
        // Walks over a copy of the children, because a trade may change the map's own list while
        // the loop runs.
        for (const Ref<Node>& child : std::vector<Ref<Node>>(map()->getChildren()))
            if (auto* visitor = dynamic_cast<PLNpcVisitorUI*>(child.get()); visitor && visitor->getVisitor()->getClientId() == "1")
                visitor->tradeAccept();
        seconds(1);
    }
    void sendTrain() { ASSERT_TRUE(state()->getTrainOrdersManager()->shipTrainOrders(false)); }
    void share() {
        popUps()->addAndShowPopUp(PLEventLayer::getInstance(event()));
        // Reports the post as a success without posting anything.
        shown<PLEventLayer>()->onSocialPostOnWallSuccess();
        frames(2);
    }
};

// The edition that shows what an event adds.
struct ShownEvent : EventWorld {
    ShownEvent() : EventWorld([this](WTMap& data) {
        application.insert(application.find('{') + 1, "\"is_Dunmeadow_Reskin\":true,");
        addBusiness(data);
    }) {}
    void begin(int part) {
        std::string rules = PAYS;
        // Replaces the 12 characters of "sub_type":1 with the same key and the wanted part. If
        // PAYS wrote them differently, find() would come back empty and replace() would throw.
        rules.replace(rules.find(R"("sub_type":1)"), 12, R"("sub_type":)" + std::to_string(part));
        // Also leads back from the end of the round before, so that each round configures its
        // event while it is still announced.
        Clock::pin(static_cast<double>(ANNOUNCED));
        configure(eventOf(kEventDoubleCoins, rules));
        Clock::pin(static_cast<double>(BEGIN));
        // Called for its effect and not for its answer: the player joins the event with it.
        event()->userMeetsEventEntryRequirement();
    }
    static void end() { Clock::pin(static_cast<double>(GONE + 1)); }
    // Takes out whatever is there before adding, so the stock is exactly this number, 0 included.
    static void hold(int bread) {
        goods()->consumeItemForKey(BREAD, goods()->getCountForKey(BREAD), {});
        goods()->addItem(BREAD, bread);
    }
    static std::string textOf(Node* root, const char* member) {
        const auto* label = dynamic_cast<const Label*>(memberOf(root, member));
        // A label that is not on the screen counts as empty whatever text it still holds, so "" in
        // the tests means that the player sees no such price.
        return label->isShown() ? label->getString() : "";
    }
};

// One row of the test below. The name is both the key in events.json and the name of the test,
// coins and gems are what the act adds, and points is the total afterwards.
struct Kind {
    const char* name;
    void (PlayedEvent::*act)();
    int coins, gems;
    std::uint64_t points;
    bool greets = true;
};
// Gives the tests their names in place of running numbers.
std::string nameOf(const ::testing::TestParamInfo<Kind>& kind) { return kind.param.name; }
// GoogleTest finds this by the argument's type and prints the name where it would otherwise print
// the bytes of the struct.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }

struct EachEvent : PlayedEvent, ::testing::WithParamInterface<Kind> {};

}

TEST_P(EachEvent, PaysFromItsAnnouncementToItsPrize) {
    const Kind& kind = GetParam();
    const Ref<WTMap> config = json(Files::read(source() + "/build/deployment/events.json").value_or(""))->getValueForKey<WTMap>(kind.name);
    ASSERT_TRUE(config);
    // The stages are laid a few seconds apart from the present: after 3 s the event is announced
    // (2 s), after 8 s it runs (5 s). The tests step through them as a player would, without a
    // jump of the clock.
    const std::int64_t now = VGGameLoader::sharedInstance()->getServerTime(), end = now + 1000;
    config->setString("event_id", "12");
    for (const auto& [key, time] : {std::pair{"announcement_start_time", now + 2}, {"start_ts", now + 5}, {"end_ts", end},
             {"rank_calculation_end_ts", end + 10}, {"rank_display_end_ts", end + 20}})
        config->setLong(key, time);
    ASSERT_TRUE(configure(config));
    controller()->scheduleEventUIUpdate(0);
    EXPECT_FALSE(event()->canShowAnnouncement());
    seconds(3);
    EXPECT_TRUE(event()->canShowAnnouncement());
    EXPECT_FALSE(event()->isCurrentEventActiveForUser());
    seconds(5);
    EXPECT_TRUE(event()->isCurrentEventActiveForUser());
    EXPECT_EQ(shown<PLEventIntroPopUp>() != nullptr, kind.greets);
    if (kind.greets) popUps()->closePopUp(shown<PLEventIntroPopUp>());

    // Read after the greeting has closed, so that anything it gives is not taken for the pay of
    // the action.
    const int coins = player()->getCoins(), gems = player()->getBucks();
    event()->getEventModel()->setEventActionsCount(4);
    (this->*kind.act)();                                      // the fifth action brings a point more
    EXPECT_EQ(player()->getCoins(), coins + kind.coins);
    EXPECT_EQ(player()->getBucks(), gems + kind.gems);
    EXPECT_EQ(event()->getUserEventPoints(), kind.points);
    // The saved points have to match the running ones. The default of -1 keeps a missing value
    // from passing for the 0 of the page's event.
    EXPECT_EQ(WTMap::getLongValueForKey(saved(), "event_points", -1), static_cast<std::int64_t>(kind.points));

    // One second after rank_calculation_end_ts, which is when the ranks are shown and prizes
    // arrive.
    Clock::pin(static_cast<double>(end + 11));
    popUps()->removeAllPopUps();
    EXPECT_FALSE(event()->isCurrentEventActiveForUser());
    PLRewardsManager* rewards = state()->getRewardsManager();
    rewards->setDisplayStartUpRewards(true);
    rewards->populate(Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
        R"([{"award_type":1,"sender_id":"1","timestamp":"1700001010","award_items":[{"item_key":"2_2_1","quantity":300}]}])")));
    seconds(1);
    ASSERT_TRUE(shown<PLEventRewardsPopUp>());
    popUps()->closePopUp(shown<PLEventRewardsPopUp>());
    // The 300 coins of the prize come on top of what the action paid, after the popup has been
    // closed.
    EXPECT_EQ(player()->getCoins(), coins + kind.coins + 300);
}

// The event doubles the order's 40 coins to 80 and the visitor's 60 to 120. The train brings
// points but no coins, and sharing the page brings 2 gems, no points and no greeting.
INSTANTIATE_TEST_SUITE_P(, EachEvent,
    ::testing::Values(Kind{"orders", &PlayedEvent::order, 80, 0, 11}, Kind{"crops", &PlayedEvent::harvest, 0, 0, 11},
        Kind{"visitors", &PlayedEvent::serve, 120, 0, 11}, Kind{"train", &PlayedEvent::sendTrain, 0, 0, 17},
        Kind{"page", &PlayedEvent::share, 0, 2, 0, false}),
    nameOf);

// An event that ends while its price is on the screen: nothing is bought, sold or paid before the player saw the new one.
TEST_F(ShownEvent, EndsBeforeAnOrderIsShipped) {
    // The first round has no bread, so the missing goods are offered for gems; the second has just
    // enough and goes straight to shipping.
    for (const bool breadIsMissing : {true, false}) {
        begin(kDoubleCoinsTruckOrders);
        purse(100, 100);
        hold(breadIsMissing ? 0 : 2);
        popUps()->open(PLOrdersPopup::sharedOrderPopup(), kPopUpOrders);
        frames(12);
        auto* board = popUp<PLOrdersPopup>(kPopUpOrders);
        ASSERT_TRUE(board);
        board->refreshViews(1);
        EXPECT_EQ(textOf(board, "coinsCountLbl_"), "80");
        // Pressed while the event still runs, so the offer for the missing bread is based on the
        // doubled price. The event ends before the offer is taken up.
        if (breadIsMissing) board->shipButtonPressed();
        end();
        if (breadIsMissing) popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded)->purchaseButtonPressed();
        else board->shipButtonPressed();
        // The press after the end costs no gems, and the next check shows that it moves no bread
        // either.
        EXPECT_EQ(player()->getBucks(), 100);
        EXPECT_EQ(goods()->getCountForKey(BREAD), breadIsMissing ? 0 : 2);
        // The same board has to be still open, now with the plain price and without a discounted
        // one, so the player can decide again.
        ASSERT_EQ(popUp<PLOrdersPopup>(kPopUpOrders), board);
        EXPECT_EQ(textOf(board, "coinsCountLbl_"), "40");
        EXPECT_EQ(textOf(board, "discountedCoinsLabel_"), "");
        frames(12);
        if (breadIsMissing) popUps()->closePopUp(board);
        else board->shipButtonPressed();
    }
    // In the second round the board is pressed once more after the new price has been shown, and
    // that press ships the two loaves for 40 coins.
    EXPECT_EQ(goods()->getCountForKey(BREAD), 0);
    ASSERT_TRUE(state()->getOrdersManager()->getTruckOrder());
    EXPECT_EQ(state()->getOrdersManager()->getTruckOrder()->getCoins(), 40);
}

TEST_F(ShownEvent, EndsBeforeAVisitorIsServed) {
    // The reference keeps the visitor at hand through both rounds, even if the map lets go of him.
    const Ref<PLNpcVisitorUI> visitor = [] {
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* one = dynamic_cast<PLNpcVisitorUI*>(child.get()); one && one->getVisitor()->getClientId() == "1") return one;
        // The cast gives both ways out of the lambda the same return type, which its deduction
        // requires.
        return static_cast<PLNpcVisitorUI*>(nullptr);
    }();
    ASSERT_TRUE(visitor);
    for (const bool breadIsMissing : {true, false}) {
        begin(kDoubleCoinsVisitors);
        purse(100, 100);
        hold(breadIsMissing ? 0 : 3);
        visitor->handleTouch();
        ASSERT_TRUE(shown<PLVisitorLayer>());
        EXPECT_EQ(textOf(shown<PLVisitorLayer>(), "discountedPricelbl_"), "120");
        // Without bread the yes opens the offer for the missing goods while the price is still
        // 120; its purchase is pressed after the end.
        if (breadIsMissing) shown<PLVisitorLayer>()->yesButtonPressed();
        end();
        if (breadIsMissing) popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded)->purchaseButtonPressed();
        else shown<PLVisitorLayer>()->yesButtonPressed();
        EXPECT_EQ(player()->getBucks(), 100);
        EXPECT_EQ(player()->getCoins(), 100);
        // The visitor's page is still open and shows the plain 60, so the next press is an answer
        // to the new price.
        ASSERT_TRUE(shown<PLVisitorLayer>());
        EXPECT_EQ(textOf(shown<PLVisitorLayer>(), "discountedPricelbl_"), "");
        EXPECT_EQ(textOf(shown<PLVisitorLayer>(), "pricelbl_"), "60");
        // The first round sends him off to wait, so that he is there again for the second, where
        // he gets the three loaves.
        if (breadIsMissing) shown<PLVisitorLayer>()->waitButtonPressed();
        else shown<PLVisitorLayer>()->yesButtonPressed();
    }
    EXPECT_EQ(goods()->getCountForKey(BREAD), 0);
    // The purse was set to 100 again for the second round, and the plain price of 60 makes 160;
    // the doubled one would have made 220.
    EXPECT_EQ(player()->getCoins(), 160);
}

// The kits hear of what an event pays for under names of their own, with the event and its points in place of some values.
TEST_F(EventWorld, IsTheNameUnderWhichPaidActionsAreReported) {
    EventKit kit(application);
    auto* hub = PLAnalyticsManager::sharedPLAnalyticsManager();
    // Starts an event for one part, lets the player join, and gives back what the kits hear during
    // the act, one report to a line. Whatever the start itself reported is cleared before, and the
    // short wait afterwards lets the reports arrive.
    const auto reported = [&](int part, const std::function<void()>& act) {
        std::string rules = PAYS;
        rules.replace(rules.find(R"("sub_type":1)"), 12, R"("sub_type":)" + std::to_string(part));
        Clock::pin(static_cast<double>(ANNOUNCED));
        configure(eventOf(kEventDoubleCoins, rules));
        Clock::pin(static_cast<double>(BEGIN));
        event()->userMeetsEventEntryRequirement();            // the player joins
        kit.heard.clear();
        act();
        seconds(0.2f);
        std::string all;
        for (const std::string& one : kit.heard) all += one + "\n";
        return all;
    };
    const Ref<WTArray> items = makeRef<WTArray>();
    // The last number in event_id is the part: 1 for truck orders, 2 for crops, 3 for visitors.
    // Deleting an order is not paid for, so that report keeps its name and values. The time left
    // is END - BEGIN, 1000 s.
    EXPECT_EQ(reported(kDoubleCoinsTruckOrders, [&] {
        hub->logForOders("ORDERFULFILL", "1", "2", 40, 5, items);
        hub->logForOders("ORDERDELETE", "1", "2", 40, 5, items);
        hub->logTruckOrderGetNew("TRUCKORDERGETNEW", 2);
    }), R"(EVENTORDERFULFILL {"coins_reward":40,"event_id":"12_3_1","event_points_balance":0,"event_points_reward":5}
ORDERDELETE {"coins_reward":40,"items_needed":[],"xp_reward":5}
EVENTTRUCKORDERGETNEW {"event_id":"12_3_1","event_points_balance":0,"event_time_left":1000,"gems_paid":2}
)");
    EXPECT_EQ(reported(kDoubleCoinsCrops, [&] {
        // The same three calls run for both crops. The wheat's reports get the event's name and
        // points, the corn's stay as they are without an event, since crop_id in PAYS names the
        // wheat alone.
        for (const char* last : {WHEAT, CORN}) {              // it pays for wheat alone
            hub->updateCountforHarvestOrFeedLog(1, last);
            hub->logHarvestOrFeedEvent("CROPHARVEST", "crop_id", "crop_num");
            hub->logSpeedupForEventId("CROPSPEEDUPUSE", 1, 60, kObjectCrop, last, true, "");
        }
        hub->logShortCutOfferOrUseForEventId("CROP", WHEAT, "SHORTCUTUSE", "gems_paid", 4, items);
    }), R"(EVENTCROPHARVEST {"event_id":"12_3_2","event_points_balance":0,"items":[{"crop_id":"3_2_1","crop_num":1}]}
EVENTCROPSPEEDUPUSE {"crop_id":"3_2_1","event_id":"12_3_2","event_points_balance":0,"gems_paid":1}
CROPHARVEST {"items":[{"crop_id":"3_2_2","crop_num":1}]}
CROPSPEEDUPUSE {"crop_id":"3_2_2","gems_paid":1,"time_left":60}
EVENTCROPSHORTCUTUSE {"event_id":"12_3_2","event_points_balance":0,"gems_paid":4,"items_needed":[]}
)");
    // Fulfilling a visitor's wish drops the coins from the report and adds the event, and buying
    // the missing goods keeps the price in gems.
    EXPECT_EQ(reported(kDoubleCoinsVisitors, [&] {
        hub->logNpcEvents("NPCFULFILL", "2_4_1", WHEAT, 5, 30, kPremiumCoins);
        hub->logShortCutOfferOrUseForEventId("NPC", "2_4_1", "SHORTCUTUSE", "gems_paid", 4, items);
    }), R"(EVENTNPCFULFILL {"event_id":"12_3_3","event_points_balance":0,"npc_id":"2_4_1","product_id":"3_2_1"}
EVENTNPCSHORTCUTUSE {"event_id":"12_3_3","event_points_balance":0,"gems_paid":4,"npc_id":"2_4_1"}
)");
}
