// What reaches the marketing kits, and that nothing does while they are off.
#include "farm/FarmWorld.h"
#include "store/EventKit.h"

#include "PLAnalyticsShopManager.h"
#include "PLCentralStorageWrapper.h"
#include "PLUserState.h"

namespace {

using Hub = PLAnalyticsManager;

// One report to the hub and the text the kit should receive for it: the event's name, a space and
// its values as JSON with the keys in alphabetical order. The reports are lambdas without
// captures, so that they fit a plain function pointer and the table can be a constant. The cases
// run one after another in the same world, so one that changes the player is felt by those after
// it.
struct Case {
    void (*report)(Hub&);
    const char* heard;        // "" for nothing
};

// The capacities of a new player's barn and silo; he knows nobody.
const Case CASES[] = {
    {[](Hub& h) { h.logCommonInfoForEventId("ORDERUIOPEN"); }, R"(ORDERUIOPEN {})"},
    {[](Hub& h) { h.logCommonInfoForEventId(""); }, ""},
    {[](Hub& h) { h.logAnalyticsEvent("X", nullptr, true); }, ""},
    {[](Hub& h) { h.logSessionEvent("SESSIONSTART"); }, R"(SESSIONSTART {"barn_capacity":50,"silo_capacity":50})"},
    {[](Hub& h) { h.logLevelUpEvent("LEVELUP"); }, R"(LEVELUP {"barn_capacity":50,"followers":0,"friends":0,"silo_capacity":50})"},
    {[](Hub& h) { h.logGameDownloadProgress("CONFIG_DOWNLOAD", 0.5f, 1000, 4999, false); },
        R"(CONFIG_DOWNLOAD {"bar_progress":0.500000,"status":"Failure","time_taken":3})"},
    {[](Hub& h) { h.logForTutorials("V145_LEVEL2"); }, R"(TUTORIAL {"tutorial_id":"V145_LEVEL2"})"},
    {[](Hub& h) { h.logForAchievementComplete("2_5_1", 2); }, R"(ACHIEVEMENTCOMPLETE {"achievement_id":"2_5_1","achievement_lv":2})"},

    {[](Hub& h) { h.logClearForm("1_9_1"); }, R"(CLEARFARM {"item_id":"1_9_1"})"},
    {[](Hub& h) { h.logMakerCollectAndAddProduct("MAKERCOLLECT", "1_4_1", "3_1_1"); },
        R"(MAKERCOLLECT {"maker_id":"1_4_1","product_id":"3_1_1"})"},
    {[](Hub& h) { h.logMakerCollectAndAddProduct("MAKERCOLLECT", "1_4_1", ""); }, ""},
    {[](Hub& h) { h.logProductionQueueSlotAdded("MAKERADDSLOT", "1_4_1", 3, kPremiumCoins, 2500); },
        R"(MAKERADDSLOT {"coins_paid":2500,"marker_id":"1_4_1","slot_num":3})"},
    {[](Hub& h) { h.logProductionQueueSlotAdded("MAKERADDSLOT", "1_4_1", 3, kPremiumGems, 6); },
        R"(MAKERADDSLOT {"gems_paid":6,"marker_id":"1_4_1","slot_num":3})"},
    {[](Hub& h) { h.logSpeedupForEventId("MAKERSPEEDUPUSE", 2, 60, kObjectMaker, "3_1_1", true, "1_4_1"); },
        R"(MAKERSPEEDUPUSE {"gems_paid":2,"maker_id":"1_4_1","product_id":"3_1_1","time_left":60})"},
    {[](Hub& h) { h.logSpeedupForEventId("CROPSPEEDUPOFFER", 2, 60, kObjectCrop, "3_2_1", false, ""); },
        R"(CROPSPEEDUPOFFER {"crop_id":"3_2_1","gems_cost":2,"time_left":60})"},
    {[](Hub& h) { h.logSpeedupForEventId("MINESPEEDUPUSE", 2, 60, kObjectMoleMine, "3_5_4", true, ""); },
        R"(MINESPEEDUPUSE {"gems_paid":2,"time_left":60})"},
    {[](Hub& h) { h.logShortCutOfferOrUseForEventId("MAKER", "1_4_1", "SHORTCUTUSE", "gems_paid", 4, makeRef<WTArray>()); },
        R"(MAKERSHORTCUTUSE {"gems_paid":4,"items_needed":[],"maker_id":"1_4_1"})"},
    {[](Hub& h) { h.logShortCutOfferOrUseForEventId("CROP", "3_2_1", "SHORTCUTOFFER", "gems_cost", 4, makeRef<WTArray>()); },
        R"(CROPSHORTCUTOFFER {"gems_cost":4,"items_needed":[]})"},
    {[](Hub& h) { h.logShortCutOfferOrUseForEventId("", "3_2_1", "SHORTCUTOFFER", "gems_cost", 4, nullptr); }, ""},
    {[](Hub& h) { h.logCoinsShortCutOfferOrUseForEventId("CROPSHORTCUTOFFER", 30, 2, "gems_cost"); },
        R"(CROPSHORTCUTOFFER {"coins_shortage":30,"gems_cost":2})"},
    {[](Hub& h) { h.logStorageFullEventId("BARNFULL", kStorageBarn, "3_1_1"); },
        R"(BARNFULL {"barn_capacity":50,"product_id":"3_1_1","silo_capacity":50})"},
    {[](Hub& h) { h.logStorageFullEventId("SILOFULL", kStorageSilo, "3_2_1"); },
        R"(SILOFULL {"barn_capacity":50,"crop_id":"3_2_1","silo_capacity":50})"},

    {[](Hub& h) { h.logForOders("ORDERFULFILL", "1", "7", 40, 5, makeRef<WTArray>()); },
        R"(ORDERFULFILL {"coins_reward":40,"items_needed":[],"xp_reward":5})"},
    {[](Hub& h) { h.logTrainOrdersCompleteShipment("TRAINORDERCOMPLETE", 9, 30); },
        R"(TRAINORDERCOMPLETE {"points_balance":12,"points_reward":9,"xp_reward":30})"},
    {[](Hub& h) { h.logTrainHelpOrder("TRAINHELP", "3_2_1", 4, "1002"); },
        R"(TRAINHELP {"player2_id":"1002","product_id":"3_2_1","product_num":4})"},
    {[](Hub& h) { h.logTrainRepairStats("TRAINREPAIRUI", kTrainRepairOpened, 1, 2, 3); }, R"(TRAINREPAIRUI {"coins_price":3})"},
    {[](Hub& h) { h.logTrainRepairStats("TRAINREPAIRSHORTCUTUSE", kTrainRepairShortCutUsed, 1, 2, 3); },
        R"(TRAINREPAIRSHORTCUTUSE {"coins_shortage":3,"gems_paid":1})"},
    {[](Hub& h) { h.logTrainRepairStats("TRAINREPAIRSPEEDUPOFFER", kTrainRepairSpeedUpOffered, 1, 2, 3); },
        R"(TRAINREPAIRSPEEDUPOFFER {"gems_cost":1,"time_left":2})"},
    {[](Hub& h) {
         // Neither 0 nor 7 is a known step of the repair. Such a step must send nothing at all,
         // not an event without values.
         h.logTrainRepairStats("X", 0, 1, 2, 3);
         h.logTrainRepairStats("X", 7, 1, 2, 3);
     },
        ""},
    {[](Hub& h) { h.logNewSlotAdded("ROADSIDEADDSLOTFRIENDS", 7, 3, "friends"); }, R"(ROADSIDEADDSLOTFRIENDS {"friends":3,"slot_num":7})"},
    {[](Hub& h) { h.logNewSlotAdded("ROADSIDEADDSLOTGEMS", 7, 3, "gems"); }, R"(ROADSIDEADDSLOTGEMS {"gems_paid":3,"slot_num":7})"},
    {[](Hub& h) { h.logNpcEvents("NPCFULFILL", "2_4_1", "3_2_1", 5, 30, kPremiumCoins); },
        R"(NPCFULFILL {"coins_price":30,"npc_id":"2_4_1","product_id":"3_2_1","product_num":5})"},

    {[](Hub& h) { h.logUnLockedMysteryBoxOpened("MYSTERYBOXOPEN", "2_2_1", 50); },
        R"(MYSTERYBOXOPEN {"coins_amount":50,"item_id":"2_2_1"})"},
    {[](Hub& h) { h.logUnLockedMysteryBoxOpened("MYSTERYBOXOPEN", "3_2_1", 50); }, R"(MYSTERYBOXOPEN {"item_id":"3_2_1"})"},
    {[](Hub& h) { h.logLockedMysteryBoxOpened("MYSTERYBOXUNLOCK", "2_1_1", 5, 3); },
        R"(MYSTERYBOXUNLOCK {"gems_amount":5,"gems_cost":3,"item_id":"2_1_1"})"},
    {[](Hub& h) { h.logVistFriendOrFollowerForm("VISITHELPERFARM", "1002", 3); },
        R"(VISITHELPERFARM {"followers":0,"friends":0,"helper_id":"1002"})"},
    {[](Hub& h) { h.logVistFriendOrFollowerForm("VISITTOPPERFARM", "1002", 5); }, R"(VISITTOPPERFARM {"followers":0,"friends":0})"},
    {[](Hub& h) { h.logMessagesEvent("SENDMESSAGE", true, "1002", ""); }, R"(SENDMESSAGE {"followers":0,"friend_id":"1002","friends":0})"},
    {[](Hub& h) { h.logForGiftCatalog("GIFTCATALOGOPEN", "", ""); }, R"(GIFTCATALOGOPEN {"friends":0,"giftcard_balance":0})"},
    {[](Hub& h) { h.logForGiftCatalog("GIFTCATALOGSHOP", "2_9_1", ""); },
        R"(GIFTCATALOGSHOP {"friends":0,"giftcard_balance":0,"giftpack_id":"2_9_1"})"},
    {[](Hub& h) { h.logForGiftCatalog("GIFTOPEN", "", "1_3_2"); }, R"(GIFTOPEN {"friends":0,"giftcard_balance":0,"giftitem_id":"1_3_2"})"},
    {[](Hub& h) { h.logInApp("INAPPCOINS", "coins_1", true); },
        R"(INAPPCOINS {"barn_capacity":50,"coins_bundle_id":"coins_1","iap_count":0,"silo_capacity":50})"},
    {[](Hub& h) {
         // Five purchases have been counted when the event is sent, and it tells 4: the number
         // before the present one. With none counted, as in the case above, it stays at 0 and does
         // not become -1. The five remain for the rest of the table, so a case that expects 0 has
         // to stand earlier.
         for (int i = 0; i < 5; ++i) PLGameState::sharedGameState(true)->getUserStats()->incrementInappCount();
         h.logInApp("INAPPCOINS", "coins_1", true);
     },
        R"(INAPPCOINS {"barn_capacity":50,"coins_bundle_id":"coins_1","iap_count":4,"silo_capacity":50})"},
    {[](Hub& h) { h.logMOfferWallGems("MOFFERWALLGEMS", "5"); }, R"(MOFFERWALLGEMS {"gems_credited":"5"})"},
};

// The hub is reached through its shared instance, while the player it reports on is the one of the
// farm. Switching a kit on is left to each test, so that the last one can run without any.
struct AnalyticsTest : FarmWorld {
    // These 12 points are the points_balance that the event for a completed train shipment is
    // expected to carry.
    AnalyticsTest() { state()->getUserStats()->addAndUpdateTrainPoints(12, kOperationAdd); }
    static Hub& hub() { return *Hub::sharedPLAnalyticsManager(); }
};

TEST_F(AnalyticsTest, EachEventReachesTheKitWithItsValues) {
    EventKit kit(application);
    for (const Case& one : CASES) {
        // The record is emptied before each report, so that an event belongs to the case that
        // caused it and a late one from the case before is not taken for its own.
        kit.heard.clear();
        one.report(hub());
        EXPECT_TRUE(kit.heard.empty()) << "the player need not wait for a kit";
        // Events are handed to the kit later and not within the call. The check before this line
        // proves the delay, the one after it the delivery.
        seconds(0.2f);
        // An empty text stands for no event. The whole list is compared, so an event sent twice
        // fails as well as one that is missing.
        EXPECT_EQ(kit.heard, one.heard[0] ? std::vector<std::string>{one.heard} : std::vector<std::string>{});
    }
}

TEST_F(AnalyticsTest, AllEventsTellOfThePlayer) {
    const auto common = Ref<WTMap>::adopt(hub().getCommonMapForLoggingR());
    EXPECT_EQ(WTMap::getStringValueForKey(common, "player_id", ""), player()->getUserId());
    EXPECT_EQ(WTMap::getIntValueForKey(common, "coins_balance", -1), player()->getCoins());
    EXPECT_EQ(WTMap::getIntValueForKey(common, "gems_balance", -1), player()->getBucks());
    EXPECT_EQ(WTMap::getIntValueForKey(common, "level", 0), player()->getLevel());
    const std::size_t before = common->count();
    // Fills the map it is given and keeps what is in it. Exactly eleven entries more also means
    // that none of the new keys hides one of the common ones, since a key used twice would not
    // raise the count.
    hub().populateCommonLogInfo(common);
    EXPECT_EQ(common->count(), before + 11);
    // The farm has trees from the start, so an empty list would mean that they were not collected.
    EXPECT_GT(common->getValueForKey<WTArray>("trees")->count(), 0u);
}

TEST_F(AnalyticsTest, TheStorageThatIsFullIsNamed) {
    EventKit kit(application);
    // A thousand of either good cannot fit into a store of 50. The first belongs in the barn and
    // the second in the silo, and the event differs accordingly, in its name and in calling the
    // good a product or a crop.
    for (const char* good : {"3_1_1", "3_2_1"}) PLCentralStorageWrapper::sharedStorageWrapper(true)->checkAndAddItem(good, 1000, {}, false);
    seconds(0.2f);
    EXPECT_EQ(kit.heard, (std::vector<std::string>{R"(BARNFULL {"barn_capacity":50,"product_id":"3_1_1","silo_capacity":50})",
                             R"(SILOFULL {"barn_capacity":50,"crop_id":"3_2_1","silo_capacity":50})"}));
}

TEST_F(AnalyticsTest, OneFingersHarvestIsOneEvent) {
    EventKit kit(application);
    // Each field touched adds one to the count of its crop and sends nothing yet. In the event the
    // crops are ordered by their key and not by when they were harvested: 3_2_1 comes first
    // although it was counted last.
    for (int i = 0; i < 5; ++i) hub().updateCountforHarvestOrFeedLog(3, "3_2_2");
    for (int i = 0; i < 2; ++i) hub().updateCountforHarvestOrFeedLog(3, "3_2_1");
    hub().logHarvestOrFeedEvent("CROPHARVEST", "crop_id", "crop_num");
    // The first call has sent the counts and emptied them. With nothing left to tell, this one
    // must stay silent and not repeat the harvest or send an empty list.
    hub().logHarvestOrFeedEvent("CROPHARVEST", "crop_id", "crop_num");
    seconds(0.2f);
    EXPECT_EQ(kit.heard,
        std::vector<std::string>{R"(CROPHARVEST {"items":[{"crop_id":"3_2_1","crop_num":2},{"crop_id":"3_2_2","crop_num":5}]})"});
}

TEST_F(AnalyticsTest, WhatTheShopSoldTellsItsPrice) {
    EventKit kit(application);
    // The event gets its name, the key for the item and the price from the object on the farm: a
    // tree becomes SHOPTREE with tree_id and the 40 coins it costs.
    PLAnalyticsShopManager::sharedInstance()->logBuyFromStoreEvent(viewAt(TREE));
    PLAnalyticsShopManager::sharedInstance()->logBuyFromStoreEvent(viewAt(BARN));         // not for sale
    seconds(0.2f);
    // ASSERT and not EXPECT, because the next line reads the first entry, which would not exist if
    // nothing had been heard.
    ASSERT_EQ(kit.heard.size(), 1u);
    EXPECT_EQ(kit.heard[0], R"(SHOPTREE {"coins_paid":40,"tree_id":"1_5_1"})");
}

// The server may switch a kit off that the application has. How the game loads is told nevertheless, for the server's
// word comes only with that.
TEST_F(AnalyticsTest, TheServerSwitchesAKitOff) {
    EventKit kit(application);
    // The server's settings have no word on the kits, and that is enough to keep ordinary events
    // back although the application has the kit switched on.
    EventKit::configure(R"({"CustomConfig":{}})");
    hub().logCommonInfoForEventId("ORDERUIOPEN");
    // Sent after the ordinary event and under the same settings, so the single entry heard below
    // shows that loading progress is exempt from the server's switch.
    hub().logGameDownloadProgress("STORE_DOWNLOAD", 1, 0, 0, true);
    seconds(0.2f);
    ASSERT_EQ(kit.heard.size(), 1u);
    // Only the name is compared; which values the event carries is checked in the table.
    EXPECT_TRUE(kit.heard[0].starts_with("STORE_DOWNLOAD "));
}

// The second kit takes events at once, also those that carry nothing.
TEST_F(AnalyticsTest, TheSecondKitHearsAtOnce) {
    // Position 1 is just behind the opening brace, so the new entry becomes the first one and
    // needs the comma at its end. That holds as long as the application's settings have at least
    // one entry already.
    application.insert(1, R"("muneris":{"enabled":true,"app_id":"m"},)");
    // The settings were read into the shared object before the change or may have been; releasing
    // it makes the next use read the new text.
    VGGameConfig::releaseShared();
    std::vector<std::string> heard;
    Java::standIn("com/quillmoor/EventsHelper", "reportEventWithParams", [&heard](const Java::Arguments& a) {
        heard.push_back(std::get<std::string>(a.at(0)) + std::get<std::string>(a.at(1)));
        return Java::Value();
    });
    hub().logAnalyticsEvent("X", makeRef<WTMap>(), false);
    // No time passes between the report and this check, unlike with the first kit. An empty map
    // arrives as {} and is not dropped.
    EXPECT_EQ(heard, std::vector<std::string>{"X{}"});
    // Released once more, so that the next test does not find this kit switched on.
    VGGameConfig::releaseShared();
}

TEST_F(AnalyticsTest, AnEngagementRewardIsCredited) {
    const int before = player()->getBucks();
    // Neither nothing nor a negative amount may touch the purse; -3 would otherwise take gems
    // away. The second that passes before the check gives a delayed credit the time to show
    // itself.
    hub().onReceivenGageReward(0);
    hub().onReceivenGageReward(-3);
    seconds(1);
    EXPECT_EQ(player()->getBucks(), before);
    hub().onReceivenGageReward(5);
    seconds(1);
    EXPECT_EQ(player()->getBucks(), before + 5);
}

TEST_F(AnalyticsTest, InterstitialsComeFromTwoKitsInTurn) {
    int shown = 0;
    Java::standIn(HELPER, "showAdmob", [&shown](const Java::Arguments&) {
        ++shown;
        return Java::Value();
    });
    // Only AdMob is counted. Of three calls it gets the first and the third, so the count stands
    // at 1, still 1, then 2; the second call goes to the other kit.
    for (const int soFar : {1, 1, 2}) {
        hub().showInterstetialAd();
        EXPECT_EQ(shown, soFar);
    }
}

TEST_F(AnalyticsTest, WithoutKitsNothingIsCalled) {
    std::vector<std::string> called;
    // The Java classes of the kits with the calls that could reach them. Each is replaced by one
    // that notes its name, so a failure shows which call got through.
    const std::pair<const char*, std::vector<const char*>> kits[] = {
        {"com/orv/analytics/FlurryHelper", {"startSession", "setUserId", "logEvent"}},
        {"com/quillmoor/EventsHelper", {"reportEvent", "reportEventWithParams"}},
        {"com/orv/analytics/nGageHelper",
            {"startSession", "completeAction", "getPendingRewards", "getnGageSavedReward", "removePendingReward"}},
        {"com/orv/analytics/GrowMobileHelper", {"startSession"}}, {"com/orv/analytics/MATHelper", {"Bridge"}}};
    for (const auto& [kit, methods] : kits)
        for (const char* method : methods)
            Java::standIn(kit, method, [&called, method](const Java::Arguments&) {
                called.emplace_back(method);
                return Java::Value();
            });
    hub().startOtherAnalyticSessions();
    hub().startAnalyticsSessions();
    hub().setFlurryUserId();
    hub().completenGageAction("play");
    hub().getnGagePendingReward();
    hub().trackMatInAppActionWithParams("a", "b", "c", "d");
    // Without the kit the answer is 0 and does not come from a Java call.
    EXPECT_EQ(hub().getnGageSavedReward(), 0);
    hub().onDeltaPostSuccess();
    EXPECT_FALSE(hub().showChartBoostInterstitial());
    // The whole table is sent once more, this time for what must not happen: cases that reach the
    // kit elsewhere have to stay as silent here as the empty ones.
    for (const Case& one : CASES) one.report(hub());
    // Events are sent with a delay, so checking at once would prove nothing.
    seconds(0.2f);
    EXPECT_EQ(called, std::vector<std::string>{});
}

}
