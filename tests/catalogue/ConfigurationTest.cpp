/*
 * Checks how configuration documents are chosen, stored and turned into settings.
 * ConfigurationTest puts a document among the assets and starts the loader anew, or builds
 * VGGameConfig from a text of its own. ConstantsTest skips the loader and fills PLGameConstants
 * directly from JSON. Nearly all of this lives in shared objects, stored files and user defaults,
 * so within a test the earlier steps affect the later ones, and their order is part of what is
 * checked.
 */
#include "LoaderWorld.h"

#include "PLGameConstants.h"
#include "PLGameState.h"
#include "PLUser.h"
#include "VGConfigObject.h"
#include "VGGameConfig.h"
#include "VXNSocialWrapper.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

namespace {

using Text = std::string;

class ConfigurationTest : public LoaderWorld {
protected:
    // Drops the shared object, so that the next test does not meet the application settings of
    // this one.
    ~ConfigurationTest() override { VGGameConfig::releaseShared(); }
    // Starts anew with this among the assets, and gives the version in use.
    int versionAfter(const Text& shippedDocument) {
        ship("gameConfig.json", shippedDocument);
        // The reset makes the loader choose again, but leaves the copy in the document folder
        // alone. That is why successive calls in one test can play an older document against a
        // newer one.
        loader()->resetGameLoader();
        takeHeard();
        start();
        return static_cast<int>(loader()->getConfigObj()->getAppVersion());
    }
    // Replaces the copy that an earlier start left behind. The assertion sits in a helper, so if
    // it fails it leaves only the helper and the test goes on.
    void putCopy(const Text& text) const { ASSERT_TRUE(Files::write(folder + "document/gameConfig.json", text)); }
    static Text version(int number) { return configuration("\"version\":" + std::to_string(number)); }

    const VGGameConfig* application(const Text& members) {
        // The qualified name is needed because this method hides the member of the same name. The
        // given members come last, so a test can repeat one of the fixed ones: "game_id":-1 after
        // 7 relies on the later one counting.
        GameWorld::application =
            R"({"game_id":7,"app_key":"k","game_server_url":"a","social_server_url":"b","game_log_server_url":"c","in_app_log_server_url":"d",)" +
            members + "}";
        // Without the release the old settings would stay in use. A pointer from an earlier call
        // must not be used after this.
        VGGameConfig::releaseShared();
        return VGGameConfig::sharedInstance();
    }
};

TEST_F(ConfigurationTest, TakesTheNewerDocument) {
    EXPECT_EQ(versionAfter(version(3)), 3);
    // The chosen document is kept word for word, and this copy is what the next start compares
    // with.
    EXPECT_EQ(Files::read(folder + "document/gameConfig.json"), version(3));
    EXPECT_EQ(versionAfter(version(4)), 4);
    EXPECT_EQ(versionAfter(version(3)), 4);              // as a server may have sent it
    // An empty file, one that breaks off and one that is valid JSON without content. With each of
    // them the shipped version 1 is taken, although it is lower than the 4 before, and the start
    // succeeds.
    for (const char* damaged : {"", "{\"Response\":{", "{\"Response\":{}}"}) {
        putCopy(damaged);
        EXPECT_EQ(versionAfter(version(1)), 1) << damaged;
        EXPECT_EQ(heard.back(), "success");
    }
    putCopy(version(5));
    // The other way round: here the shipped document is unreadable and the copy carries the start.
    EXPECT_EQ(versionAfter("damaged"), 5);
}

TEST_F(ConfigurationTest, ForcedUpdateEndsWithTheNewApp) {
    // The configuration is taken over although the start fails, and its own text travels with the
    // failure.
    EXPECT_EQ(versionAfter(configuration(R"("version":2,"forceupdate":true,"versionupdatetext":"Update!")")), 2);
    EXPECT_EQ(heard.back(), "failed 2 Update!");
    // From here on the app reports version 2, the number of the configuration, and the update is
    // no longer demanded.
    Java::standIn(HELPER, "getAppVersion", [](const Java::Arguments&) { return 2.0f; });
    EXPECT_EQ(versionAfter(version(2)), 2);
    EXPECT_EQ(heard.back(), "success");
}

TEST_F(ConfigurationTest, PlayerKeepsTheNewestDataVersion) {
    struct Game : Connection {
        // Passes the game that the connection receives on to the shared state, so that there is a
        // player to hold the data version.
        bool populateCustomObj(WTMap* game) override { return PLGameState::sharedGameState(true)->loadGameStateFromServer(game); }
    };
    connection = makeRef<Game>();
    versionAfter(configuration(R"("version":2,"jsonV":1.75)"));
    // An assertion, because the line below goes through the user that only a completed start
    // provides.
    ASSERT_EQ(heard.back(), "success");
    EXPECT_FLOAT_EQ(PLGameState::sharedGameState(true)->getUser()->getJsonVersion(), 1.75f);
}

TEST_F(ConfigurationTest, KnowsStoresInUse) {
    // Store 1 has a version and a file, store 4 lacks the file. The second is treated as if it
    // were absent: version 0, and a count of 1.
    ship("gameConfig.json",
        configuration("", R"("google_play_min_user_id":9)", "https://cdn.test/", R"("1":{"version":7,"file":"a.zip"},"4":{"version":8})"));
    start();
    const VGConfigObject* config = loader()->getConfigObj();
    EXPECT_EQ(config->getVersionForStoreId(1), 7);
    EXPECT_EQ(config->getFileNameForStoreId(1), "a.zip");
    EXPECT_EQ(config->getVersionForStoreId(4), 0);
    EXPECT_EQ(config->getStores()->count(), 1u);
    // Both addresses are made by adding a fixed path to the one base address, which therefore has
    // to end with a slash.
    EXPECT_EQ(config->getStoresUrl(), "https://cdn.test/stores/");
    EXPECT_EQ(config->getResourcesUrl(), "https://cdn.test/assets/virtual_goods/");
    EXPECT_EQ(config->getGooglePlayMinUserId(), 9);
}

// Each text differs from the valid one in one respect: an empty code, a negative id, a code that
// asks for two more addresses, or no JSON at all.
TEST_F(ConfigurationTest, ApplicationNeedsItsAddresses) {
    EXPECT_TRUE(application(R"("game_code":"SN")")->isConfigurationValid());
    EXPECT_FALSE(application(R"("game_code":"")")->isConfigurationValid());
    EXPECT_FALSE(application(R"("game_code":"SN","game_id":-1)")->isConfigurationValid());
    EXPECT_FALSE(application(R"("game_code":"SNZ")")->isConfigurationValid());
    EXPECT_TRUE(application(R"("game_code":"SNZ","game_server_url_am":"e","game_log_server_url_am":"f")")->isConfigurationValid());
    EXPECT_FALSE(application("damaged")->isConfigurationValid());
}

// "enabled" alone is enough for Muneris, but not for Facebook, whose page id is then withheld too.
// GameAnalytics has a secret key but no app key, so the secret comes out empty. Notifications and
// Flurry have both parts and give their keys.
TEST_F(ConfigurationTest, KitsRunOnlyWithTheirKeys) {
    const VGGameConfig* config =
        application(R"("game_code":"SN","facebook":{"enabled":true,"fan_page_link_id":"x"},"muneris":{"enabled":true},
        "gPlus":{"enabled":false,"gPlusURL":"u"},"notifications":{"enabled":true,"gcm_key":"g"},"ios_settings":{"iAds_enabled":true},
        "analytics":{"flurry":{"enabled":true,"app_key":"f"},"GameAnalytics":{"enabled":true,"secret_key":"s"}})");
    EXPECT_FALSE(config->isFaceBookIntegrated());
    EXPECT_EQ(config->getFacebookFanpageLinkId(), "");
    EXPECT_TRUE(config->isMunerisIntegrated());
    EXPECT_FALSE(config->isGooglePlusIntegrated());
    EXPECT_EQ(config->getGCMKey(), "g");
    EXPECT_EQ(config->getFlurryAppKey(), "f");
    EXPECT_EQ(config->getGameAnaSecretKey(), "");
    EXPECT_FALSE(config->isiAdsIntegrated());
}

TEST_F(ConfigurationTest, OffersItsLanguages) {
    const Text french = R"("4":{"available":true,"name":"Français","langCode":"fr","flagImage":"f.png","game_name":"Ferme"})";
    const Text english = R"("0":{"available":true,"name":"English","langCode":"en","flagImage":"e.png"})";
    // Every call builds the shared settings anew, so the lines that follow through sharedInstance
    // speak of the languages offered last.
    const auto offered = [this](const Text& languages) {
        return application(R"("game_code":"SN","game_name":"Farm","supported_languages":{)" + languages + "}");
    };
    // German has no code and no flag, and number 5 has only a name, so neither counts. French is
    // left as the only language and is forced.
    EXPECT_EQ(offered(french + R"(,"7":{"available":true,"name":"Deutsch"},"5":{"name":"i"})")->getForcedGameLanguageCode(), "fr");
    EXPECT_FALSE(VGGameConfig::sharedInstance()->isMultiLingualBuild());
    EXPECT_EQ(offered(english + "," + french)->getForcedGameLanguageCode(), "en");
    EXPECT_TRUE(VGGameConfig::sharedInstance()->isMultiLingualBuild());
    // The code is given here with its leading underscore. English has no game name of its own, so
    // the general one is used in the line below.
    EXPECT_EQ(VGGameConfig::sharedInstance()->getLocalizedGameName("_fr"), "Ferme");
    EXPECT_EQ(VGGameConfig::sharedInstance()->getLocalizedGameName("en"), "Farm");
    // An empty list gives null and not an empty map.
    EXPECT_FALSE(offered("")->getSupportedLanguages());
}

TEST_F(ConfigurationTest, OldUsersOfTheAlternativeServersStayThere) {
    struct Case { const char* user; const char* custom; bool alternative; };
    // The limit itself is outside: with 1000 as the smallest id, user 999 stays on the alternative
    // servers and user 1000 does not. Without a limit user 5 stays, unless porting is enabled.
    const Case cases[] = {{"999", R"("google_play_min_user_id":1000)", true}, {"1000", R"("google_play_min_user_id":1000)", false},
                          {"5", "", true}, {"5", R"("is_porting_enabled":true)", false}};
    // Counts up so that each configuration, from 2 to 5, is newer than the stored copy. With equal
    // numbers the copy of the case before could remain in use.
    int number = 1;
    EXPECT_FALSE(VGGameConfig::sharedInstance()->useAmazonServer());        // nobody is logged in
    for (const Case& c : cases) {
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(Text(R"({"id":")") + c.user + "\"}");
        versionAfter(configuration("\"version\":" + std::to_string(++number), c.custom));
        EXPECT_EQ(VGGameConfig::sharedInstance()->useAmazonServer(), c.alternative) << c.user << c.custom;
    }
    // User 5 is still logged in and version 9 brings no custom members, just as in the third case,
    // where the answer was yes. Only the stored mark makes the difference.
    WTUserDefaults::sharedInstance()->setKeyValue("game_ported", 2);
    versionAfter(version(9));
    EXPECT_FALSE(VGGameConfig::sharedInstance()->useAmazonServer());
}

// The two directions are not mirror images: "ja" is read, but "jp" is written. Unknown texts and
// numbers both end at English. getLanguageCode gives an ending for names, empty for English, and
// only the form with the underscore, "_ar", is recognised as written from the right.
TEST(LanguageCodeTest, TextsAndNumbers) {
    EXPECT_EQ(VGUtil::getLanguageCodeFromString("ja"), kLanguageJapanese);
    EXPECT_EQ(VGUtil::getLanguageCodeFromString("_zh_hant"), kLanguageTraditionalChinese);
    EXPECT_EQ(VGUtil::getLanguageCodeFromString("xx"), kLanguageEnglish);
    EXPECT_EQ(VGUtil::getLanguageStringFromCode(kLanguageJapanese), "jp");
    EXPECT_EQ(VGUtil::getLanguageStringFromCode(99), "en");
    EXPECT_EQ(VGUtil::getLanguageCode(kLanguageEnglish), "");
    EXPECT_EQ(VGUtil::getLanguageCode(kLanguageFrench), "_fr");
    EXPECT_FALSE(VGUtil::isLanguageLeftAligned("_ar"));
    EXPECT_TRUE(VGUtil::isLanguageLeftAligned("ar"));
}

// Game constants

class ConstantsTest : public LoaderWorld {
protected:
    // The constants once the server configuration has these members in "CustomConfig" and beside it.
    PLGameConstants* constants(const Text& custom, const Text& beside = "") {
        // "beside" is put directly behind the closing brace of "CustomConfig", so it must begin
        // with a comma. The result is the same shared object each time, so a pointer from an
        // earlier call also sees what a later one fills in.
        const auto payload = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString("{\"CustomConfig\":{" + custom + "}" + beside + "}"));
        EXPECT_TRUE(payload) << custom;
        PLGameConstants* shared = PLGameConstants::sharedGameConstants(true);
        shared->populateCustomObj(payload);
        return shared;
    }
    // The player out of a saved game.
    PLUser* player() {
        // A file that cannot be read becomes an empty text. The tests assert the returned user
        // before they use it.
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read("SampleGameState.json").value_or("")));
        PLGameState::sharedGameState(true)->loadGameStateFromServer(game);
        return PLGameState::sharedGameState(true)->getUser();
    }
};

TEST_F(ConstantsTest, DefaultsBeforeAndWithAnEmptyConfiguration) {
    const PLGameConstants* c = PLGameConstants::sharedGameConstants(true);
    // Each row has a getter, its value before any configuration and its value after an empty one.
    // They can differ: filling from an empty configuration raises getDeltaPostInterval from 1 to
    // 5, for example.
    struct Row { int (PLGameConstants::*getter)() const; int builtIn, configured; };
    const Row rows[] = {{&PLGameConstants::getDeltaPostInterval, 1, 5}, {&PLGameConstants::getRestartTime, 10, 10},
        {&PLGameConstants::getNewsPaperRefreshTime, 600, 600}, {&PLGameConstants::getSocialFollowLimit, 5, 5},
        {&PLGameConstants::getTGDivisorFactor, 10, 10}, {&PLGameConstants::getTGUpperLimit, 20, 20},
        {&PLGameConstants::getTGZRange, 20, 20}, {&PLGameConstants::getTGSubCount, 50, 50}, {&PLGameConstants::getTGLevelMultiplier, 2, 2},
        {&PLGameConstants::getPresetOrdersMaxLevel, 6, 6}, {&PLGameConstants::getBoostUpLevelUpRequired, 0, 1},
        {&PLGameConstants::getInviteFriendIncentiveOnCount, -1, -1}, {&PLGameConstants::getInviteFriendIncentiveAmount, -1, -1},
        {&PLGameConstants::getSocialLevelInterval, 0, 86401}, {&PLGameConstants::getSocialMsgSentInterval, 0, 70},
        {&PLGameConstants::getSocialMsgFetchInterval, 0, 70}, {&PLGameConstants::getSocialMsgDeleteCount, 0, 50},
        {&PLGameConstants::getSocialMsgExpireDays, 0, 30}, {&PLGameConstants::getInventoryLimit, 99, 99},
        {&PLGameConstants::getLimitAchievementCompleteStageOne, 2, 2}, {&PLGameConstants::getLimitAchievementCompleteStageTwo, 3, 3},
        {&PLGameConstants::getGemsToCoinsConversion, 20, 20}, {&PLGameConstants::getVoucherToGemsConversion, 20, 20},
        {&PLGameConstants::getForceRestartTime, 300, 300}, {&PLGameConstants::getUpdatePopupIntervalAtResume, 1800, 1800},
        {&PLGameConstants::getAmazonAdRefreshInterval, 30, 30}};
    // Must run before constants(""), which changes the shared object for good. The difference of
    // the pointers prints the number of the row.
    for (const Row& row : rows) EXPECT_EQ((c->*row.getter)(), row.builtIn) << &row - rows;
    constants("");
    for (const Row& row : rows) EXPECT_EQ((c->*row.getter)(), row.configured) << &row - rows;
    EXPECT_FLOAT_EQ(c->getLongPressInterval(), 0.045f);
    EXPECT_EQ(c->getTGDynamiteKey() + c->getTGAxeKey(), "3_5_13_5_2");
    EXPECT_EQ(c->getHomeLocation().x, 15);
    EXPECT_EQ(WTJsonUtil::getStringFromMap(c->getTGProbabilityMap()), R"({"expansion_items":0,"tool_items":65,"upgrade_items":35})");
    EXPECT_EQ(c->getInMobiNativeAdsProbabilities()->count(), 4u);
    // Offers and tips have no built-in content, so without configuration they are null, and
    // callers have to expect that.
    EXPECT_FALSE(
        c->getStarterPackMap() || c->getKvDiscountMap() || c->getSponsorPayOffers() || c->getLevelOfferMap("a") || c->getLoadingTips());
}

TEST_F(ConstantsTest, LevelRangesInTheOrderOfTheirKeys) {
    PLGameConstants* c = constants("");
    // Levels and their values by the built-in ranges. Neighbours such as 6 and 7 lie on either
    // side of a border.
    const std::pair<int, int> gems[] = {{3, 1}, {6, 0}, {7, 1}, {45, 2}, {50, 10}, {66, 3}, {70, 0}},
                              coins[] = {{2, 100}, {3, 0}, {6, 500}};
    for (const auto& [level, value] : gems) EXPECT_EQ(c->getGemsValueForLevel(level), value) << level;
    for (const auto& [level, value] : coins) EXPECT_EQ(c->getCoinsValueForLevel(level), value) << level;
    // Ranges may overlap. Level 7 lies in both 5_20 and 1_10 and gets 5 from 1_10, although that
    // is written second; level 11 lies only in 5_20 and gets 7. A value that is no number gives 0.
    constants(R"("level_gems_map":{"5_20":7,"1_10":5,"30_30":"x"})");
    EXPECT_EQ(c->getGemsValueForLevel(7), 5);
    EXPECT_EQ(c->getGemsValueForLevel(11), 7);
    EXPECT_EQ(c->getGemsValueForLevel(30), 0);
}

TEST_F(ConstantsTest, OffersAsConfigured) {
    const Text discounts = R"("kvDiscount_offer_list":[{"a":1},{"a":2}],"sponsor_pay_offers":{"b":1})";
    // The list has two offers. Index 1 picks the second, while 5 and -1 lie outside and fall back
    // to the first.
    for (const int index : {1, 5, -1}) {
        WTUserDefaults::sharedInstance()->setKeyValue("kv_discount_offer_index", index);
        EXPECT_EQ(WTMap::getIntValueForKey(constants(discounts)->getKvDiscountMap(), "a", 0), index == 1 ? 2 : 1) << index;
    }
    EXPECT_FALSE(constants(R"("kvDiscount_offer_list":[])")->getKvDiscountMap());
    PLGameConstants* c = constants(discounts + R"(,"tg_upgrade_probability":{"0":{"3_5_3":1}},"app_store_short_url":{"2":"u"},
        "loading_tips_localize":{"loading":["one"],"loading_fr":["un","deux"]},"level_offers":{"level_10":{"x":1}})",
        R"(,"GlobalConfig":{"country":"FR","session_id":4,"currency_analyticsmode":1},"decoration_items_sale":{"d":1})");
    // The upgrade map is drawn by chance and should be empty two times out of three. Over 300
    // draws that is 200 with a spread of about 8, so a tolerance of 40 hardly ever fails by
    // accident.
    int empty = 0;
    for (int i = 0; i < 300; ++i)
        empty += constants(R"("tg_upgrade_probability":{"0":{"3_5_3":1}})")->getTGUpgradeProbabilityMap()->count() == 0;
    EXPECT_NEAR(empty, 200, 40);
    // The 300 fillings in between had neither sponsors nor a country, yet both are still there:
    // filling again does not clear these members.
    EXPECT_TRUE(c->getSponsorPayOffers());
    EXPECT_EQ(c->getCountry(), "FR");
    EXPECT_TRUE(c->getIsCurrencyAnalyticsEnabled());
    EXPECT_FALSE(c->getIsAnalyticsEnabled());
}

// The language goes in front of the extension: help.html becomes help_fr.html. A page that already
// names a language, as about_ar.html does, is left alone, and English adds nothing. The constants
// are filled only once, so the getter looks up the player's language at each call.
TEST_F(ConstantsTest, PagesInThePlayersLanguage) {
    PLUser* user = player();
    ASSERT_TRUE(user);
    PLGameConstants* c = constants(R"("help_url":"https://a/help.html","aboutus_url":"https://a/about_ar.html")");
    user->setLanguageCode("fr");
    EXPECT_EQ(c->getHelpURL(), "https://a/help_fr.html");
    EXPECT_EQ(c->getAboutUsURL(), "https://a/about_ar.html");
    user->setLanguageCode("en");
    EXPECT_EQ(c->getHelpURL(), "https://a/help.html");
}

TEST_F(ConstantsTest, PopupsKeepToTheirAudienceAndDailyNumber) {
    PLUser* user = player();
    ASSERT_TRUE(user);
    const auto kit = [this](const Text& members) { return constants(R"("marketing_sdks":{"ngage":{)" + members + "}}"); };
    // Ends with a comma, so that further members can follow directly.
    const Text open = R"("enabled":1,"popup_enabled":1,"popup_min_level":5,)";
    PLGameConstants* c = kit(open + R"("popup_user_group":2,"ngage_popup_count":2)");
    user->setLevel(4);
    // Level 4 is below the smallest of 5. The refusal does not use up one of the day's two popups,
    // as the loop below still gets both.
    EXPECT_FALSE(c->canShowGagePopup());
    user->setLevel(5);
    // Asking counts: each yes uses up one of the two, so the third question gets a no. Moving the
    // clock on by a day starts the count again.
    for (int day = 0; day < 2; ++day) {
        EXPECT_TRUE(c->canShowGagePopup());
        EXPECT_TRUE(c->canShowGagePopup());
        EXPECT_FALSE(c->canShowGagePopup());
        Clock::advance(86'400);
    }
    const int count = WTUserDefaults::sharedInstance()->getIntForKey("lastNgagePopupCount", 0);
    // With -1 there is no daily limit, and the stored count is not touched either, which the
    // comparison with the number read before shows.
    kit(open + R"("popup_user_group":2,"ngage_popup_count":-1)");
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(c->canShowGagePopup());
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("lastNgagePopupCount", 0), count);

    struct Case { const char* members; bool free, paying; };
    // Group 0 reaches only players who have not paid, 1 only those who have, and 3 nobody. In the
    // last two cases the kit is switched off or the smallest level is absent, which shuts out
    // both.
    const Case cases[] = {{R"("enabled":1,"popup_enabled":1,"popup_min_level":5,"popup_user_group":0)", true, false},
                          {R"("enabled":1,"popup_enabled":1,"popup_min_level":5,"popup_user_group":1)", false, true},
                          {R"("enabled":1,"popup_enabled":1,"popup_min_level":5,"popup_user_group":3)", false, false},
                          {R"("enabled":0,"popup_enabled":1,"popup_min_level":5,"popup_user_group":2)", false, false},
                          {R"("enabled":1,"popup_enabled":1,"popup_user_group":2)", false, false}};
    for (const Case& test : cases) EXPECT_EQ(kit(test.members)->isPopupEnableForUser("ngage"), test.free) << test.members;
    // The purchase turns the same user into a paying one and is not taken back, so the loop for
    // free players has to come first.
    user->updatePurchasedBucks(kOperationAdd, 5);
    for (const Case& test : cases) EXPECT_EQ(kit(test.members)->isPopupEnableForUser("ngage"), test.paying) << test.members;
}

}
