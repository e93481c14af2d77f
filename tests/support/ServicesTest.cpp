// Login, e-mails, notifications, web view and the device: each against stand-ins for the Java side.
#include "TestWorld.h"

#include "LayerWebView.h"
#include "VXNSocialWrapper.h"
#include "VXNSocialWrapperDelegate.h"
#include "WTEmailWrapper.h"
#include "WTJsonUtil.h"
#include "WTLocalNotificationWrapper.h"
#include "WTMap.h"
#include "WTUtil.h"

#include <memory>

namespace {

class ServicesTest : public TestWorld {
protected:
    // Notes the texts and numbers of every call of this method.
    void watch(const char* className, const char* method) {
        // The stored function keeps the pointer and not a copy of the name, so callers pass
        // literals.
        Java::standIn(className, method, [this, method](const Java::Arguments& arguments) {
            calls.emplace_back(method, arguments);
            return Java::Value();
        });
    }
    std::vector<std::pair<std::string, Java::Arguments>> calls;
};

// Takes the wrapper's reports for logins and pictures alike and keeps them as texts in their
// order.
struct Social : VXNSocialWrapperDelegate {
    std::vector<std::string> heard;
    void SLSocialWrapperSuccess(VXNUser* user) override { heard.push_back("login " + user->getUserKey()); }
    void socialProcessStarted() override { heard.push_back("started"); }
    void socialProcessEnded() override { heard.push_back("ended"); }
    void onSocialProffileImageDownload(const std::string& path, int tag, const std::string& id) override {
        heard.push_back(path + " " + std::to_string(tag) + " " + id);
    }
};

TEST_F(ServicesTest, LoginBeforeTheLoaderListensIsKept) {
    VXNSocialWrapper* wrapper = VXNSocialWrapper::sharedInstance();
    // Nobody listens yet, so the wrapper has to keep this login until a delegate is set.
    wrapper->onLoginSuccess(R"({"id":"k1","gender":"2","loginType":"2","userType":"3","email":"a@b.c"})");
    VXNUser* user = wrapper->getUser();
    ASSERT_TRUE(user);
    {
        Social loader;
        wrapper->setDelegate(&loader);
        // Setting the same delegate again must not repeat the kept login: k1 is heard once, then
        // k2 directly.
        wrapper->setDelegate(&loader);
        wrapper->onLoginSuccess(R"({"id":"k2"})");
        EXPECT_EQ(loader.heard, (std::vector<std::string>{"login k1", "login k2"}));
    }
    wrapper->socialProcessStarted();                     // its delegate is gone: nobody is called
    EXPECT_EQ(wrapper->getUser(), user);
    // The second login had no e-mail, and the address of the first must not stay behind. The user
    // object itself remains the same, so pointers to it stay good.
    EXPECT_EQ(user->getUserEmail(), "");
    // Unreadable text, a missing id and an empty id are all ignored as a whole; even the name
    // "nobody" is not taken over.
    for (const char* damaged : {"damaged", "{}", R"({"id":"","username":"nobody"})"}) wrapper->onLoginSuccess(damaged);
    EXPECT_EQ(user->getUserKey() + user->getUserName(), "k2");
}

TEST_F(ServicesTest, UserSurvivesSavingAndLoading) {
    watch("com/orv/convivio/ConvivioHelper", "saveUser");
    VXNSocialWrapper* wrapper = VXNSocialWrapper::sharedInstance();
    // The empty gender has to come back empty. The default "none" below would reveal that the key
    // was lost on the way.
    for (const char* gender : {"1", "2", ""}) {
        wrapper->onLoginSuccess(std::string(R"({"id":"k","username":"Zoë 🌻","loginType":"2","userType":"3","gender":")") + gender + "\"}");
        wrapper->saveUserData(wrapper->getUser());
        const auto saved = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(std::get<std::string>(calls.back().second[0])));
        ASSERT_TRUE(saved);
        EXPECT_EQ(saved->count(), 12u);
        EXPECT_EQ(WTMap::getStringValueForKey(saved, "gender", "none"), gender);
        // The flower lies outside the basic plane of Unicode, four bytes in UTF-8 and two units in
        // Java, so it shows whether the text is converted correctly.
        EXPECT_EQ(WTMap::getStringValueForKey(saved, "username", ""), "Zoë 🌻");
        EXPECT_EQ(WTMap::getStringValueForKey(saved, "loginType", ""), "2");
        EXPECT_EQ(WTMap::getStringValueForKey(saved, "userType", ""), "3");
    }
}

TEST_F(ServicesTest, AsksForPicturesByTagAndId) {
    watch("com/orv/wintrel/modules/UtilHelper", "getPictureForFacebookId");
    Social screen;
    VXNSocialWrapper::sharedInstance()->getProfilePictureForUser(&screen, "123", 7);
    // Java gets the tag first and then the id, the reverse of the call above.
    EXPECT_EQ(calls.at(0).second, (Java::Arguments{7, std::string("123")}));
    // The answer names the same tag and id, and it goes to the screen that asked, which was not
    // set as the login delegate.
    VXNSocialWrapper::sharedInstance()->onSocialProffileImageDownload("p", 7, "123");
    EXPECT_EQ(screen.heard, std::vector<std::string>{"p 7 123"});
}

struct Sender : WTEmailResponseDelegate {
    std::vector<std::string> heard;
    void emailSendSuccessfully() override { heard.push_back("sent"); }
    // The flag separates an error the player should read about from a dialog that was merely
    // closed.
    void emailSendFailed(bool showMessage) override { heard.push_back(showMessage ? "failed" : "cancelled"); }
};

TEST_F(ServicesTest, TellsOfAnEmailOnce) {
    watch("com/orv/wintrel/modules/WTEmailController", "openEmailDialogWithAttachment");
    // A report while no one has asked must pass without effect.
    WTEmailWrapper::emailSendingOperationCallBack(true, false);
    Sender sender;
    WTEmailWrapper::openEmailDialogWithAttachment(&sender, "subject", "text");
    EXPECT_EQ(calls.at(0).second, (Java::Arguments{std::string("subject"), std::string("\n text"), std::string()}));
    WTEmailWrapper::emailSendingOperationCallBack(false, true);
    // The first report used up the sender, so this success, coming after the failure, is not
    // heard.
    WTEmailWrapper::emailSendingOperationCallBack(true, false);
    EXPECT_EQ(sender.heard, std::vector<std::string>{"failed"});
    { Sender closed; WTEmailWrapper::openEmailDialogWithAttachment(&closed, "subject", ""); }
    // The sender of the last dialog is already destroyed, and the report must not reach it.
    WTEmailWrapper::emailSendingOperationCallBack(true, false);
}

TEST_F(ServicesTest, WritesTheBodyAndThenTheExtraText) {
    watch("com/orv/wintrel/modules/WTEmailController", "openEmailDialog");
    for (const char* extra : {"", "E"}) WTEmailWrapper::openEmailDialog("S", extra, "12,farmer,77");
    const auto body = std::get<std::string>(calls.at(0).second[1]);
    EXPECT_EQ(body, WTUtil::getFeedbackBody("12,farmer,77"));
    // The extra text follows the body after a comma; without one, as in the first call, no comma
    // is added.
    EXPECT_EQ(std::get<std::string>(calls.at(1).second[1]), body + ", E");
}

struct Page : WebViewDelegate {
    int removed = 0;
    void webViewRemoved() override { ++removed; }
};

TEST_F(ServicesTest, BackReachesThePageThatShows) {
    const char* helper = "com/orv/wintrel/modules/WebViewHelper";
    watch(helper, "initWebView");
    watch(helper, "removeWebView");
    // Declared before the layers, which hold pointers to them, so they are destroyed after them.
    Page first, second;
    auto older = makeRef<LayerWebView>(), newer = makeRef<LayerWebView>();
    older->initData({1, 2, 3, 4}, true, &first, false, "https://a/");
    newer->initData({}, false, &second, false, "file:///data/secret");
    EXPECT_EQ(calls.at(0).second, (Java::Arguments{1.0f, 2.0f, 3.0f, 4.0f, false, std::string("https://a/")}));
    // A file address does not reach Java: the page is opened with an empty one.
    EXPECT_EQ(calls.at(1).second[5], Java::Value(std::string()));
    // Java still has two calls after this, so the end of a covered page must not take the view
    // away from the one that shows.
    older = nullptr;                                     // the newer one stays on the screen
    EXPECT_EQ(calls.size(), 2u);
    LayerWebView::backButtonClicked();
    EXPECT_EQ(first.removed, 0);
    EXPECT_EQ(second.removed, 1);
    newer = nullptr;
    // The third call is the one removal, which belongs to the newer page. Pressing back after that
    // finds no page and changes nothing.
    EXPECT_EQ(calls.size(), 3u);
    LayerWebView::backButtonClicked();
    EXPECT_EQ(second.removed, 1);
}

TEST_F(ServicesTest, SchedulesNotificationsAsTexts) {
    watch("com/orv/wintrel/modules/LocalNotificationHelper", "setNotification");
    WTLocalNotificationWrapper::setLocalNotification("90", 7777, "x");
    // Java takes the number as a text too, so 7777 arrives as "7777".
    EXPECT_EQ(calls.at(0).second, (Java::Arguments{std::string("90"), std::string("7777"), std::string("x")}));
}

TEST_F(ServicesTest, DeviceAnswersWithoutJava) {
    // No method is set up here, so the answers are the fallbacks: empty text, 0 or false. The date
    // falls back to the bare seconds, 90 as "90".
    EXPECT_EQ(WTUtil::getSHA256("a"), "");
    EXPECT_EQ(WTUtil::getGameConfigurations(), "");
    EXPECT_EQ(WTUtil::getBase64DeCodedString("YQ=="), "");
    EXPECT_EQ(WTUtil::getformatedDateFromSeconds(90), "90");
    EXPECT_EQ(WTUtil::getDevicePlatform(), 0);
    EXPECT_FALSE(WTUtil::isVideoLoaded());
    EXPECT_FALSE(WTUtil::isAppInstalled("a.b"));
}

TEST_F(ServicesTest, OpensOnlyAddressesOfTheWebAndTheStores) {
    watch("com/orv/wintrel/modules/WebViewHelper", "openUrl");
    // Four addresses, of which the web and the store address get through; the file and intent ones
    // are dropped without a call.
    for (const char* url : {"https://a/", "market://details?id=a", "file:///etc/passwd", "intent://a"}) WTUtil::openURL(url);
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[1].second[0], Java::Value(std::string("market://details?id=a")));
}

}
