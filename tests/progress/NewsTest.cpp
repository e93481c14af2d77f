// News, the like and the codes: each paid once, whatever is tapped or typed again.
#include "storage/StorageWorld.h"

#include "OperationStatusDelegate.h"
#include "PLGameStateHandler.h"
#include "PLNewsPanelManager.h"
#include "PLText.h"
#include "PLUserState.h"

namespace {

// The test is its own listener and keeps the messages in the order they come, so a wrong answer to
// any one code shows up in the lists.
struct NewsTest : StorageWorld, OperationStatusDelegate {
    NewsTest() {
        purse(100, 10);
        // With this language the texts under "des_en" are read. A code that only has a French text
        // is therefore refused.
        WTUserDefaults::sharedInstance()->setKeyValue("currentLangCode", 0);
    }
    void onOperationSuccessfull(const std::string& message) override { good.push_back(message); }
    void onOperationFailed(const std::string& message) override { bad.push_back(message); }
    static PLNewsPanelManager* panel() { return state()->getNewsPanelmanager(); }
    std::vector<std::string> good, bad;
};

}

TEST_F(NewsTest, ACodeIsGoodOnce) {
    panel()->checkAndRewardUserWithCode(this, "ABC123");     // no codes are known yet
    const auto codes = Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
        R"([{"code":"ABC123","des":{"des_en":"A gift"},"2_1_1":10,"2_11_3":2},{"code":"NOTEXT","des":{"des_fr":"Rien"}},{"des":{"des_en":"x"}}])"));
    panel()->populateUserRewardsData(codes);
    // In turn: paid, refused as used, unknown for its small letters, refused without a text,
    // unknown. With the call made before any codes were known that makes one good answer and five
    // bad ones.
    for (const char* code : {"ABC123", "ABC123", "abc123", "NOTEXT", "WRONG1"}) panel()->checkAndRewardUserWithCode(this, code);
    EXPECT_EQ(good, std::vector<std::string>{"A gift"});
    EXPECT_EQ(
        bad, (std::vector<std::string>{text("TEXT_INVALID_CODE"), text("TEXT_INVALID_CODE"), "Wrong Code", "Wrong Code", "Wrong Code"}));
    EXPECT_EQ(player()->getBucks(), 20);
    EXPECT_EQ(player()->getTicketsCountForMetaId("2_11_3"), 2);
    EXPECT_TRUE(state()->getUserStats()->isRewardedAlready("ABC123"));
}

TEST_F(NewsTest, ALikeIsPaidOnceAfterThePageWasOpened) {
    // The first tap only opens the page; the second pays five gems; those after it pay nothing.
    const int gems[] = {10, 15, 15, 15};
    for (const int expected : gems) {
        panel()->cellClickCallBack(kNewsCellFacebook);
        EXPECT_EQ(player()->getBucks(), expected);
        // The save is looked at only in the rounds where the like counts as paid. Before that
        // there is no mark to be found in it.
        if (panel()->getLikeStatus() != 1) continue;
        state()->getGameStateHandler()->saveNow();           // one save holds both: neither is there without the other
        const auto game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(Files::read(PLSaveFile::shared().getPath()).value_or("")));
        // Points into the map held by game, so it may be used only as long as that is there.
        const auto* data = game->getValueForKey<WTMap>("data");
        EXPECT_EQ(WTMap::getIntValueForKey(data->getValueForKey<WTMap>("user"), "bucks", 0), expected);
        EXPECT_EQ(WTMap::getIntValueForKey(data->getValueForKey<WTMap>("user_info"), "like_paid", 0), 1);
    }
    EXPECT_NE(getLog().find("FACEBOOKLIKE: +5 gems, now 15\n"), std::string::npos);
}

// A second farm on the device, or the same one under a version that asks the settings alone
TEST_F(NewsTest, ALikeIsPaidOnceOnADevice) {
    for (int tap = 0; tap < 2; ++tap) panel()->cellClickCallBack(kNewsCellFacebook);
    EXPECT_EQ(player()->getBucks(), 15);
    // Read from the file and not from the settings in memory, for only the file is left when the
    // game is killed after the tap.
    const auto left =
        Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(WTFileUtil::getStringFromFile(WTUserDefaults::getPersistedPath())));
    EXPECT_EQ(WTMap::getIntValueForKey(left, "FACEBOOK_LIKED", 0), 1) << "killed right after";
}

// What no save holds may still be lost, and has to be payable then.
TEST_F(NewsTest, ALikeThatCouldNotBeSavedIsNotNotedOnTheDevice) {
    panel()->cellClickCallBack(kNewsCellFacebook);
    // The disk fails between opening the page and being paid. The gems are given all the same, but
    // the device's mark must stay at 2 and not become 1, or a lost save would take the gems with
    // it for good.
    breakDisk();
    panel()->cellClickCallBack(kNewsCellFacebook);
    mendDisk();
    EXPECT_EQ(player()->getBucks(), 15);
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("FACEBOOK_LIKED", 0), 2);
}

// Games from before the saved game knew it
TEST_F(NewsTest, ALikeThatOnlyTheSettingsKnowIsNotPaidAgain) {
    // A mark of 1 in the settings alone is enough: neither tap may pay, and the purse stays at 10.
    WTUserDefaults::sharedInstance()->setKeyValue("FACEBOOK_LIKED", 1);
    for (int tap = 0; tap < 2; ++tap) panel()->cellClickCallBack(kNewsCellFacebook);
    EXPECT_EQ(player()->getBucks(), 10);
}

// Who never chose a language plays in that of his phone.
TEST_F(NewsTest, TheFeedSpeaksTheLanguageOfTheGame) {
    // The key is removed, as the test's constructor has set it; only then does the suffix have to
    // follow the language of the running game.
    WTUserDefaults::sharedInstance()->change([](WTMap& values) { values.deleteValueForKey("currentLangCode"); });
    for (const auto& [language, suffix] : {std::pair{kLanguageFrench, "_fr"}, {kLanguageEnglish, "_en"}}) {
        VGGameLoader::sharedInstance()->changeLanguage(language);
        EXPECT_EQ(PLNewsPanelManager::getLanguageSuffix(), suffix);
    }
}

TEST_F(NewsTest, TheMarkGoesWhenTheNewsWasSeen) {
    panel()->populateNewsPanelData(nullptr, 3);
    EXPECT_FALSE(panel()->shouldShowNewsNotification()) << "there is nothing to see";
    const Ref<WTMap> news = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"des":{"title_en":"T","des_en":"D"}})"));
    // A new number together with news sets the mark. The number alone, as with 3 before, does not.
    panel()->populateNewsPanelData(news, 4);
    ASSERT_EQ(panel()->getNewsData()->count(), 1u);
    EXPECT_TRUE(panel()->shouldShowNewsNotification());
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    for (const int menu : {kControlMenuShopOnly, kControlMenuAll}) {       // during a lesson nobody can look at them
        hud->controlMenuSetEnabled(menu);
        hud->showNotificationIcons();
        // The icons are renewed for both menus while the news is unseen, so only the kind of menu
        // decides whether the mark is visible.
        EXPECT_EQ(memberOf(hud, "newsNotifcationSp")->isVisible(), menu == kControlMenuAll);
    }
    panel()->updateNotificationStatus();
    EXPECT_FALSE(panel()->shouldShowNewsNotification());
    // The same number without any news neither sets the mark again nor throws away the entry that
    // is there.
    panel()->populateNewsPanelData(nullptr, 4);
    EXPECT_FALSE(panel()->shouldShowNewsNotification());
    EXPECT_EQ(panel()->getNewsData()->count(), 1u);
}
