// The timed event: what the configuration makes of it, who takes part, what counts, and that each payment happens once.
#include "storage/StorageWorld.h"

#include "PLEventConfigDoubleCoinsEvent.h"
#include "PLEventConfigManager.h"
#include "PLEventIntroPopUp.h"
#include "PLEventLayer.h"
#include "PLEventManagerContainer.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLEventModel.h"
#include "PLGameStateHandler.h"
#include "PLRewardsManager.h"
#include "PLRewardsModel.h"
#include "PLUserState.h"

namespace {

constexpr std::int64_t ANNOUNCED = 1'700'000'100, BEGIN = ANNOUNCED + 100, END = BEGIN + 1000, RANKS = END + 100, GONE = RANKS + 100;

Ref<WTMap> json(const std::string& text) { return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(text)); }

Ref<WTMap> eventOf(int type, const std::string& more = "") {
    return json(R"({"event_id":"12","event_type":)" + std::to_string(type) + R"(,"event_name":{"en":"Week"},"event_desc":{"en":"D"},"reward_desc":{"en":"R"},"info_url":"https://localhost/a.html",
        "level_required":5,"facebook_share_reward":2,"announcement_start_time":)" + std::to_string(ANNOUNCED) + R"(,"start_ts":)" + std::to_string(BEGIN) + R"(,"end_ts":)" +
        std::to_string(END) + R"(,"rank_calculation_end_ts":)" + std::to_string(RANKS) + R"(,"rank_display_end_ts":)" + std::to_string(GONE) +
        R"(,"intro_info":{"intro_text":{"en":"Hi"},"intro_image_url":"a.png","intro_rewards":[{"item_key":"2_2_1","quantity":500},{"item_key":"1_1_3","quantity":1}]})" + more + "}");
}

struct EventWorld : StorageWorld {
    EventWorld() : StorageWorld({.change = [](WTMap& data) { data.getValueForKey<WTMap>("user")->setInt("level", 8); }}) { purse(100, 10); }
    ~EventWorld() override {
        PLEventManagerContainer::releaseShared();
        PLEventConfigManager::releaseShared();
    }
    static PLEventManagerBase* event() { return PLEventManagerContainer::getSharedEventManagerContainer(true)->getEventManager(); }
    static bool configure(const Ref<WTMap>& config) {
        const bool taken = PLEventConfigManager::getSharedEventConfigManager(true)->populateEventConfig(config);
        PLEventManagerContainer::getSharedEventManagerContainer(true)->initializeEventManager();
        return taken;
    }
    static Ref<WTMap> saved() {
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        return game->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("event_model");
    }
    template <class T> static T* shown() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<T*>(child.get())) return popUp;
        return nullptr;
    }
};

const char* const PAYS = R"(,"sub_type":1,"coins_incr_factor":2,"base_event_points":5,"count_factor":10,"crop_red_factor":0,"crop_id":"{\"3_2_1\":1}")";

}

TEST_F(EventWorld, KindsNeedWhatTheyNeed) {
    EXPECT_FALSE(configure(json(R"({"event_type":4})")));
    EXPECT_FALSE(event());
    const Ref<WTMap> train = eventOf(kEventTrain), page = eventOf(kEventFacebook);
    for (const Ref<WTMap>& each : {train, page}) each->deleteValueForKey("info_url");
    EXPECT_FALSE(configure(train));
    EXPECT_TRUE(configure(page));
    EXPECT_FALSE(configure(eventOf(kEventDoubleCoins)));
    EXPECT_TRUE(configure(eventOf(kEventDoubleCoins, PAYS)));
    ASSERT_TRUE(event());
}

TEST_F(EventWorld, GoesThroughItsTimes) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    const std::pair<std::int64_t, int> times[] = {{ANNOUNCED - 1, kEventNotAnnounced}, {ANNOUNCED, kEventAnnounced}, {BEGIN, kEventRunning}, {END, kEventRunning},
                                                  {END + 1, kEventRanksCalculated}, {RANKS + 1, kEventRanksShown}, {GONE + 1, kEventOver}};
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
    event()->confirmEventModelStatusTo(kEventJoined);
    event()->playIntro();
    seconds(2);
    auto* greeting = shown<PLEventIntroPopUp>();
    ASSERT_TRUE(greeting);
    ASSERT_TRUE(saved());
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "event_status", 0), kEventJoined);
    popUps()->closePopUp(greeting);
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "event_status", 0), kEventRunning);
    event()->playIntro();
    seconds(2);
    EXPECT_FALSE(shown<PLEventIntroPopUp>());
}

TEST_F(EventWorld, PaysMoreForWhatItCovers) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    EXPECT_FALSE(PLEventManagerDoubleCoinsEvent::forTruckOrders());
    Clock::pin(static_cast<double>(BEGIN));
    auto* pays = PLEventManagerDoubleCoinsEvent::forTruckOrders();
    ASSERT_TRUE(pays);
    EXPECT_FALSE(PLEventManagerDoubleCoinsEvent::forVisitors());
    EXPECT_EQ(pays->getIncrementFactor(), 2);
    EXPECT_TRUE(pays->isCropEventActiveWithMetaId("3_2_1"));
    EXPECT_FALSE(pays->isCropEventActiveWithMetaId("3_2_2"));
    EXPECT_FALSE(pays->getEventCropDescription("3_2_1").empty());        // a factor of 0 divides nothing
    pays->syncEventModel();
    for (int action = 1; action <= 10; ++action) {
        pays->incrementEventActionCount();
        EXPECT_EQ(pays->getEventPointsPerAction(), action < 10 ? 5 : 6);
    }
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumEventPoints, "TRUCKORDER_EVENT_POINTS");
    EXPECT_EQ(event()->getUserEventPoints(), 5u);
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumTrainPoints, "TRAIN");
    EXPECT_EQ(event()->getUserEventPoints(), 5u);
    Clock::pin(static_cast<double>(END + 1));
    EXPECT_FALSE(event()->addOrUpdateEventPoints(5, kEventDoubleCoins, kOperationAdd));
}

TEST_F(EventWorld, ANewEventBeginsWithANewRecord) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    Clock::pin(static_cast<double>(BEGIN));
    ASSERT_TRUE(event()->populate(json(R"({"event_id":"11","event_points":5000000000,"event_status":2,"actions_count":-3,"reward_status":1})")));
    EXPECT_EQ(event()->getUserEventPoints(), 5'000'000'000u);
    EXPECT_EQ(event()->getEventModel()->getEventActionsCount(), 0);
    event()->syncEventModel();
    EXPECT_EQ(event()->getUserEventPoints(), 0u);
    EXPECT_EQ(WTMap::getStringValueForKey(saved(), "event_id", ""), "12");
    EXPECT_EQ(event()->getEventModel()->getEventRewardStatus(), kShareNotRewarded);
}

TEST_F(EventWorld, SharingIsPaidOnce) {
    configure(eventOf(kEventDoubleCoins, PAYS));
    Clock::pin(static_cast<double>(BEGIN));
    auto* layer = PLEventLayer::getInstance(event());
    popUps()->addAndShowPopUp(layer);
    for (int answer = 0; answer < 3; ++answer) {
        layer->onSocialPostOnWallSuccess();
        frames(2);
    }
    EXPECT_EQ(player()->getBucks(), 12);
    EXPECT_EQ(WTMap::getIntValueForKey(saved(), "reward_status", 0), kShareRewarded);
}

TEST_F(EventWorld, PicturesKeepToTheirFolder) {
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
    state()->getUserStats()->updateLastRewardsTimeStamp("1500");
    const auto answer = [](const char* text) { return Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(text)); };
    const char* const awards = R"([{"sender_id":"1","timestamp":"1499","award_items":[{"item_key":"2_1_1","quantity":99}]},
        {"sender_id":"1","timestamp":"1502","award_items":[{"item_key":"2_2_1","quantity":7}]},
        {"sender_id":"1","timestamp":"1501","award_items":[{"item_key":"2_1_1","quantity":10},{"item_key":"1_1_3","quantity":1},{"item_key":"3_2_1","quantity":2}],
         "message":{"en":"Number %d %s"},"additional_params":{"event_type":1,"user_rank":3}},{"timestamp":"1503"}])";
    EXPECT_TRUE(rewards->populate(answer(awards)));
    const Ref<PLRewardsModel> first(rewards->getRewardsModelToAward());
    ASSERT_TRUE(first);
    EXPECT_EQ(first->getTimeStamp(), "1501");
    EXPECT_EQ(first->getRewardsMessage(), "Number 3 ");       // a server's text is no format
    const int wheat = goods()->getCountForKey(WHEAT);
    EXPECT_TRUE(rewards->awardRewardsToUserForModel(first, {0, 0}, {0, 0}));
    EXPECT_FALSE(rewards->awardRewardsToUserForModel(first, {0, 0}, {0, 0}));
    EXPECT_EQ(player()->getBucks(), 20);
    EXPECT_EQ(goods()->getCountForKey(WHEAT), wheat);
    EXPECT_TRUE(rewards->awardRewardsToUserForModel(Ref<PLRewardsModel>(rewards->getRewardsModelToAward()), {0, 0}, {0, 0}));
    EXPECT_EQ(player()->getCoins(), 107);
    EXPECT_TRUE(rewards->populate(answer(awards)));
    EXPECT_FALSE(rewards->getRewardsModelToAward());
}
