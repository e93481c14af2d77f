// The bridges to the marketing kits: which Java method each call reaches, who hears the answers, and that nobody is
// called who is gone. And the popup for the makers' other game.
#include "farm/FarmWorld.h"
#include "support/JavaTexts.h"
#include "support/Shop.h"

#include "ApsalarX.h"
#include "MunerisX.h"
#include "PLAdGamePopUp.h"
#include "PLMarketingAPIManager.h"
#include "PLPopUpManager.h"
#include "VGGameConfig.h"
#include "VXNUser.h"
#include "WTUtil.h"
#include "marketingSdksX.h"
#include "nGageX.h"

#include <limits>
#include <utility>

using namespace std::string_literals;

extern "C" {
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityResponse(JNIEnv*, jclass, jstring, jint);
// With C linkage the parameters are no part of the symbol, so a list that differs from the
// definition would still link. Change both together.
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityAvailability(JNIEnv*, jclass, jstring, jint);
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_awardFreeCurrency(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_orv_analytics_nGageHelper_nGageRewardNative(JNIEnv*, jclass, jint);
JNIEXPORT void JNICALL Java_com_orv_analytics_AmazonAdsHelper_onProcessStarted(JNIEnv*, jclass);
JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_getInstallGameFriendsSuccess(JNIEnv*, jclass, jstring, jstring);
JNIEXPORT void JNICALL Java_com_quillmoor_GooglePlusHelper_processStarted(JNIEnv*, jclass);
JNIEXPORT void JNICALL Java_com_quillmoor_EventsHelper_processEnded(JNIEnv*, jclass);
}

namespace {

constexpr const char* OFFERS = "com/orv/analytics/SponsorPayHelper";
constexpr const char* BANNERS = "com/orv/analytics/AmazonAdsHelper";
constexpr const char* ENGAGEMENT = "com/orv/analytics/nGageHelper";
constexpr const char* INSTALLS = "com/orv/analytics/MATHelper";
constexpr const char* ADS = "com/orv/analytics/InMobiHelper";
constexpr const char* APSALAR = "com/orv/analytics/ApsalarHelper";
constexpr const char* NETWORK = "com/quillmoor/FacebookHelper";
constexpr const char* STORE = "com/quillmoor/InAppHelper";
constexpr const char* EVENTS = "com/quillmoor/EventsHelper";

marketingSdksX* kits() { return marketingSdksX::sharedInstance(); }
nGageX* engagement() { return nGageX::sharedInstance(); }
MunerisX* muneris() { return MunerisX::sharedInstance(); }
using Marketing = PLMarketingAPIManager;

// The static Ref owns the one user for the whole run, so the plain pointer handed out stays valid
// after the return. Its key is the "key" that the rows for the install kit expect.
VXNUser* user() {
    static const Ref<VXNUser> somebody = makeRef<VXNUser>();
    somebody->setUserKey("key");
    return somebody;
}
// Kept in a static Ref for the same reason as the user. The order and transaction named here come
// back as arguments in the row for measureMATINAPPAction.
WTInAppCTransaction* receipt() {
    static const Ref<WTInAppCTransaction> bought = WTInAppCTransaction::fromJson(purchaseJson("order", "transaction"));
    return bought;
}

// One row of the table: the call to make, and the class, method and arguments it must arrive with.
// make is a plain function pointer, so the lambdas in the rows cannot capture anything.
struct Call {
    void (*make)();
    const char* helper;
    const char* method;
    Java::Arguments arguments;
};

// The expected arguments are compared by type as well as value, hence the s suffix for texts and
// 3.0f where the caller passes 3. Some rows hold more than a plain hand-over: a login without a
// user sends an empty key, the achievement's level 7 travels as the text "7" ahead of the user's
// key, trackMatActionInApp goes to another class with three arguments than with six, and
// apsalarRestartSession passes on neither of its two.
const Call CALLS[] = {
    {[] { kits()->startgrowMobileSession("k", "s"); }, "com/orv/analytics/GrowMobileHelper", "startSession", {"k"s, "s"s}},
    {[] { kits()->showChartBoostInterstitial(); }, "com/orv/analytics/ChartboostHelper", "showChartBoostInterstitial", {}},
    {[] { kits()->loadAmazonAds(nullptr); }, BANNERS, "loadAmazonAds", {}},
    {[] { kits()->removeAmazonAds(); }, BANNERS, "removeAmazonAds", {}},
    {[] { kits()->loadAdViewForCountry("FR", 30); }, BANNERS, "loadAdViewForCountry", {"FR"s, 30}},
    {[] { kits()->requestSponsorPayForActivity(nullptr, kPLSponsorPayOfferWall); }, OFFERS, "requestSponsorPayForActivity",
        {"offer_wall_request"s}},
    {[] { kits()->checkSponsorPayForActivity(nullptr, kPLSponsorPayInterstitial); }, OFFERS, "checkSponsorPayForActivity",
        {"interstitial_request"s}},
    {[] { kits()->getSponsorPayVideo(); }, OFFERS, "getSponsorPayVideo", {}},
    {[] { kits()->isSponsorPayVideoAvailable(); }, OFFERS, "isSponsorPayVideoAvailable", {}},

    {[] { engagement()->startnGageSession("k"); }, ENGAGEMENT, "startSession", {"k"s}},
    {[] { engagement()->shownGageAnaliticsPopup(); }, ENGAGEMENT, "shownGageAnalyticsDialog", {}},
    {[] { engagement()->completeAction("play"); }, ENGAGEMENT, "completeAction", {"play"s}},
    {[] { engagement()->completeActionValue("levelUp", "7"); }, ENGAGEMENT, "completeActionValue", {"levelUp"s, "7"s}},
    {[] { engagement()->getSavedReward(); }, ENGAGEMENT, "getnGageSavedReward", {}},
    {[] { engagement()->getPendingReward(); }, ENGAGEMENT, "getPendingRewards", {}},
    {[] { engagement()->removePendingReward(); }, ENGAGEMENT, "removePendingReward", {}},

    {[] { muneris()->inviteFacebookFriendsWithDelegate(nullptr); }, NETWORK, "inviteFriends", {}},
    {[] { muneris()->getFacebookInstalledFriendsWithDelegate(nullptr); }, NETWORK, "getInstalledFriends", {}},
    {[] { muneris()->postMsgOnFacebookWallWithDelegate(nullptr, "c", "m", "t", "p"); }, NETWORK, "postMsgToFacebookWall",
        {"c"s, "m"s, "t"s, "p"s}},
    {[] { muneris()->logoutFromFacebook(); }, NETWORK, "logout", {}},
    {[] { muneris()->buyProduct("pack"); }, STORE, "buyProduct", {"pack"s}},
    {[] { muneris()->removePending(); }, STORE, "removeBuyPending", {}},
    {[] { muneris()->consumePendingItem(); }, STORE, "consumePendingItems", {}},
    {[] { munerisIsBuyAnyPending(); }, STORE, "getPendingBuyItem", {}},
    {[] { munerisIsCheckPoint(); }, STORE, "getCheckPoint", {}},
    {[] { muneris()->logEvent("featured"); }, EVENTS, "reportEvent", {"featured"s}},
    {[] { muneris()->logEventWithParams("e", "{}"); }, EVENTS, "reportEventWithParams", {"e"s, "{}"s}},
    {[] { muneris()->loadGooglePlus("e"); }, EVENTS, "loadGooglePlusEvent", {"e"s}},
    {[] { muneris()->hideGooglePlusBtn(); }, EVENTS, "hideGooglePlus", {}},
    {[] { muneris()->munerisIsTakeoversOffersAvailable(); }, EVENTS, "getIsTakeoversOffersAvailable", {}},

    {[] { Marketing::measureMATLoginAction("LOGIN", user(), true); }, INSTALLS, "measureMATLoginAction", {"LOGIN"s, "key"s, true}},
    {[] { Marketing::measureMATLoginAction("LOGIN", nullptr, false); }, INSTALLS, "measureMATLoginAction", {"LOGIN"s, ""s, false}},
    {[] { Marketing::measureMATAcheivementAction("LEVEL", user(), 7); }, INSTALLS, "measureMATAcheivementAction", {"LEVEL"s, "7"s, "key"s}},
    {[] { Marketing::measureMATINAPPAction("GEMS", 4.5f, receipt(), user()); }, INSTALLS, "measureMATINAPPAction",
        {"GEMS"s, WTUtil::floatToString(4.5f), "order"s, "transaction"s, "s"s, "key"s}},
    {[] { Marketing::trackMatActionInApp("1", "2", "3", "4", "5", "6"); }, INSTALLS, "Bridge",
        {"trackMatActionInApp"s, "1"s, "2"s, "3"s, "4"s, "5"s, "6"s}},
    {[] { Marketing::trackMatActionInApp("1", "2", "3"); }, "com/orv/analytics/FlurryHelper", "Bridge",
        {"trackMatActionInApp"s, "1"s, "2"s, "3"s}},
    {[] { Marketing::loadNativeAds(3); }, ADS, "getNativeAdds", {3}},
    {[] { Marketing::nativeAdAtached(1); }, ADS, "nativeAdAtached", {1}},
    {[] { Marketing::nativeAdDetached(1); }, ADS, "nativeAdDetached", {1}},
    {[] { Marketing::nativeAdHandleClick(1); }, ADS, "nativeAdHandleClick", {1}},
    {[] { Marketing::openLandingURL("https://a/"); }, ADS, "openURL", {"https://a/"s}},
    {[] { Marketing::clearNativeAdsData(); }, ADS, "clearNativeAdsData", {}},

    {[] { ApsalarX::apsalarStartSession("k", "n"); }, APSALAR, "startSession", {"k"s, "n"s}},
    {[] { ApsalarX::apsalarRestartSession("k", "n"); }, APSALAR, "restartSession", {}},
    {[] { ApsalarX::apsalarEvent("e"); }, APSALAR, "event", {"e"s}},
    {[] { ApsalarX::apsalarEventWithArgs("e", "{}"); }, APSALAR, "event", {"e"s, "{}"s}},
    {[] { ApsalarX::apsalarEventWithArg("e", "k", "v"); }, APSALAR, "event", {"e"s, "k"s, "v"s}},
    {[] { ApsalarX::apsalarIAPEventWithArg("1", "2", "3", "4", "5", "6", 2, 1.5f, 3); }, APSALAR, "iAPEvent",
        {"1"s, "2"s, "3"s, "4"s, "5"s, "6"s, 2, 1.5f, 3.0f}},
};

// Notes what the marketing kits report. It writes into a list owned by the test, so the notes can
// still be read when the viewer itself is gone; the list has to outlive it.
struct Viewer : marketingSdksXDelegate {
    explicit Viewer(std::vector<std::string>& notes) : heard(notes) {}
    std::vector<std::string>& heard;
    // The kind is noted as its number, so an answer of 101 for the rewarded film reads "answer 3
    // 101".
    void onSponsorPayActivityResponse(kPLSponsorPayRequest kind, int code) override {
        heard.push_back("answer " + std::to_string(kind) + " " + std::to_string(code));
    }
    void onSponsorPayActivityAvailability(kPLSponsorPayRequest kind, bool there) override {
        heard.push_back((there ? "there " : "none ") + std::to_string(kind));
    }
    void onMarketingSDKsProcessStarted() override { heard.push_back("banners"); }
};
// Hears the second kit. It can share a list with a Viewer and a Winner, which makes the order of
// notices across the kits visible.
struct Friend : MunerisWrapperDelegate {
    explicit Friend(std::vector<std::string>& notes) : heard(notes) {}
    std::vector<std::string>& heard;
    void munerisProcessStarted() override { heard.push_back("started"); }
    void munerisProcessEnded() override { heard.push_back("ended"); }
    void munerisWrapperInstalledFriendsSuccess(const std::string& friends, const std::string& self) override {
        heard.push_back(friends + " of " + self);
    }
};
// Hears the gems granted by the engagement kit, noted as "5 gems" for a grant of 5.
struct Winner : nGageXDelegate {
    explicit Winner(std::vector<std::string>& notes) : heard(notes) {}
    std::vector<std::string>& heard;
    void onReceivenGageReward(int gems) override { heard.push_back(std::to_string(gems) + " gems"); }
};

class KitBridgesTest : public GameWorld {
protected:
    using Notes = std::vector<std::string>;
    // Java names the activity by text, and the bridge has to turn that text into the enum value:
    // "rewarded_video_request" reaches the delegate as kind 3.
    void answers(int code) {
        Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityResponse(&java.environment, nullptr, JavaTexts::text(film), code);
    }
    // Only a flag of 1 is expected to mean available; the 2 used below has to arrive as "none".
    void isThere(int flag) {
        Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityAvailability(&java.environment, nullptr, JavaTexts::text(film), flag);
    }
    void bannersStart() { Java_com_orv_analytics_AmazonAdsHelper_onProcessStarted(&java.environment, nullptr); }
    void grants(int gems) { Java_com_orv_analytics_nGageHelper_nGageRewardNative(&java.environment, nullptr, gems); }
    // The start is reported through the Google Plus class and the end through the events class.
    // Both must reach the same delegate of MunerisX.
    void screenTaken() { Java_com_quillmoor_GooglePlusHelper_processStarted(&java.environment, nullptr); }
    void screenGivenBack() { Java_com_quillmoor_EventsHelper_processEnded(&java.environment, nullptr); }
    void friendsFound() {
        Java_com_quillmoor_FacebookHelper_getInstallGameFriendsSuccess(
            &java.environment, nullptr, JavaTexts::text(friends), JavaTexts::text(self));
    }
    // Runs the posted work first, as the delegates take their notes only there. The exchange then
    // empties the list, so each call returns just what is new since the last one.
    Notes news() {
        MainThread::runPosted();
        return std::exchange(heard, {});
    }
    JavaTexts java;
    // UTF-16 as Java holds it. The ë lies outside ASCII and so shows whether the bridge converts
    // the text properly: the notes must read "Zoë of me".
    std::u16string film = u"rewarded_video_request", friends = u"Zoë", self = u"me";
    Notes heard;
};

TEST_F(KitBridgesTest, EveryCallReachesItsMethod) {
    for (const Call& call : CALLS) {
        // Collects every call instead of the last one, so a method reached twice fails just like
        // one not reached at all.
        std::vector<Java::Arguments> got;
        Java::standIn(call.helper, call.method, [&got](const Java::Arguments& arguments) {
            got.push_back(arguments);
            return Java::Value();
        });
        call.make();
        EXPECT_EQ(got, std::vector<Java::Arguments>{call.arguments}) << call.helper << " " << call.method;
        Java::clearStandIns();
    }
}

TEST_F(KitBridgesTest, WithoutTheKitsThereIsNothing) {
    EXPECT_FALSE(kits()->isSponsorPayVideoAvailable());
    EXPECT_EQ(engagement()->getSavedReward(), 0);
    EXPECT_EQ(munerisIsBuyAnyPending(), "");
    EXPECT_FALSE(munerisIsCheckPoint());
}

TEST_F(KitBridgesTest, WhoAskedLastHearsTheAnswer) {
    // The two viewers write into separate lists, so an answer that goes to the wrong one shows up
    // in others.
    Notes others;
    Viewer first(others), viewer(heard);
    kits()->setDelegate(&viewer);
    answers(101);                                        // nothing was asked yet
    EXPECT_EQ(news(), Notes{});
    // The first viewer asks and is replaced by the second before an answer comes. All three
    // notices then belong to the second, including the availability that only the first had asked
    // about.
    kits()->checkSponsorPayForActivity(&first, kPLSponsorPayRewardedVideo);
    kits()->requestSponsorPayForActivity(&viewer, kPLSponsorPayRewardedVideo);
    answers(101);
    isThere(1);
    isThere(2);
    EXPECT_EQ(heard, Notes{});                           // not on the kit's own thread
    EXPECT_EQ(news(), (Notes{"answer 3 101", "there 3", "none 3"}));
    EXPECT_EQ(others, Notes{});
}

TEST_F(KitBridgesTest, BannersAreAnnouncedOnceAndTakeNoFilmFromItsViewer) {
    Viewer page(heard), viewer(heard);
    kits()->loadAmazonAds(&page);
    bannersStart();
    // One load is announced once, however often Java reports the start. Loading again below allows
    // one more notice.
    bannersStart();
    EXPECT_EQ(news(), Notes{"banners"});
    kits()->loadAmazonAds(&page);
    // The viewer's request comes between the load and its notice. Both must still arrive: the
    // page's announcement first, then the answer for the film.
    kits()->requestSponsorPayForActivity(&viewer, kPLSponsorPayRewardedVideo);
    bannersStart();
    answers(101);
    EXPECT_EQ(news(), (Notes{"banners", "answer 3 101"}));
}

TEST_F(KitBridgesTest, TheSecondKitAndTheRewardsReachTheirs) {
    Friend player(heard);
    Winner winner(heard);
    muneris()->setDelegate(&player);
    engagement()->setDelegate(&winner);
    // Having a delegate is not enough: these two notices come before the first call to either kit
    // and are dropped. They are not made up for later either, as the 5 gems appear only once at
    // the end.
    screenTaken();
    grants(5);
    EXPECT_EQ(news(), Notes{});
    // The first real use of each kit. From here on its notices go through to the delegates set
    // above.
    muneris()->logEvent("moreapps");
    engagement()->startnGageSession("key");
    screenTaken();
    screenGivenBack();
    friendsFound();
    grants(5);
    EXPECT_EQ(news(), (Notes{"started", "ended", "Zoë of me", "5 gems"}));
}

TEST_F(KitBridgesTest, WhoIsGoneHearsNothing) {
    {
        // All three end with this block while an answer is already posted. A posted task must
        // therefore not rely on a delegate's address from the time of posting, or news() would
        // call into a dead object.
        Viewer viewer(heard);
        Friend player(heard);
        Winner winner(heard);
        kits()->requestSponsorPayForActivity(&viewer, kPLSponsorPayRewardedVideo);
        muneris()->inviteFacebookFriendsWithDelegate(&player);
        engagement()->startnGageSession("key");
        engagement()->setDelegate(&winner);
        answers(101);                                    // on its way while they go
    }
    // These arrive after the delegates have ended, so each of the bridges has to have let go of
    // its own.
    isThere(1);
    bannersStart();
    screenTaken();
    screenGivenBack();
    grants(5);
    EXPECT_EQ(news(), Notes{});
    Viewer viewer(heard);
    kits()->requestSponsorPayForActivity(&viewer, kPLSponsorPayRewardedVideo);
    { Viewer other(heard); }                             // takes only itself away
    // The other viewer has come and gone by now without ever asking. Its end must not clear the
    // registration of the one that is waiting.
    answers(100);
    EXPECT_EQ(news(), Notes{"answer 3 100"});
}

TEST_F(KitBridgesTest, GemsOfTheOfferWallAddUp) {
    // Returns the total as stored, not as held in memory: the posted work runs first, then the
    // settings are dropped and read again. A sum that never reached the file would show as the old
    // value.
    const auto earn = [&](int gems) {
        Java_com_orv_analytics_SponsorPayHelper_awardFreeCurrency(&java.environment, nullptr, gems);
        MainThread::runPosted();
        WTUserDefaults::purge();                         // read anew from the file
        return WTUserDefaults::sharedInstance()->getIntForKey("rewarded_gems", 0);
    };
    EXPECT_EQ(earn(30), 30);
    EXPECT_EQ(earn(12), 42);
    // 42 plus the largest int would overflow; the total has to stop at the maximum instead of
    // turning negative.
    EXPECT_EQ(earn(std::numeric_limits<int>::max()), std::numeric_limits<int>::max());
}

// The makers' other game

class AdGameTest : public FarmWorld {
protected:
    // Records the addresses that would be opened, so a tap that leads to the store can be told
    // from one that only closes.
    AdGameTest() : FarmWorld({.window = true}) {
        Java::standIn("com/orv/wintrel/modules/WebViewHelper", "openUrl", [this](const Java::Arguments& arguments) {
            opened.push_back(std::get<std::string>(arguments.at(0)));
            return Java::Value();
        });
    }
    // As the HUD's button does it.
    static PLAdGamePopUp* open() {
        // Goes through the HUD's own menu handler by name instead of creating the popup, so the
        // connection between button and popup is tested too.
        PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
        hud->resolveMenu(hud, "adGameBtnClick:").call(nullptr, 0);
        return shown();
    }
    // Null once the popup has left the control layer, which is how the test sees that it closed.
    static PLAdGamePopUp* shown() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<PLAdGamePopUp*>(child.get())) return popUp;
        return nullptr;
    }
    std::vector<std::string> opened;
};

TEST_F(AdGameTest, TheCrossClosesAndEveryOtherTapLeadsToTheStore) {
    // Round 0 taps the cross, round 1 the point 480, 320. The counter doubles as the number of
    // addresses expected so far: none after the cross, one after the other tap.
    for (int time = 0; time < 2; ++time) {
        Node* popUp = open();
        ASSERT_TRUE(popUp);
        // Opening alone sets this value, before anything is tapped.
        EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("moatBloom", 0), 1);
        seconds(0.5f);
        if (time == 0) shot("ad_game");
        const Node* cross = memberOf(popUp, "crossButton");
        // The centre is given in the cross's own coordinates and converted, since tap() takes a
        // point of the window. It is worked out before the tap, while the popup and its cross
        // still exist.
        const Point at = time == 0 ? cross->convertToWorldSpace({cross->getContentSize().width / 2, cross->getContentSize().height / 2})
                                   : Point{480, 320};
        tap(at.x, at.y);
        seconds(0.5f);
        EXPECT_FALSE(shown());
        EXPECT_FALSE(state()->getPopUpManager()->shouldRemovePopUp());
        EXPECT_EQ(opened.size(), static_cast<std::size_t>(time));
    }
    // Over both rounds exactly one address was opened, and it is the one from the game's
    // configuration.
    EXPECT_EQ(opened, std::vector<std::string>{VGGameConfig::sharedInstance()->getPromotedGameUrl()});
}

}
