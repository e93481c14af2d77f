// The settings and the pages behind them: what each button does, and how they look in both languages.
#include "LayoutChecks.h"
#include "PLText.h"
#include "Sight.h"
#include "catalogue/Server.h"
#include "farm/FarmWorld.h"

#include "PLAboutusLayer.h"
#include "PLChangeFarmNameUI.h"
#include "PLCustomTableView.h"
#include "PLGuestLoginUI.h"
#include "PLHelpLayer.h"
#include "PLNewsPanelManager.h"
#include "PLNewsPanelModel.h"
#include "PLPopUpManager.h"
#include "PLRateUsManager.h"
#include "PLRateUsPopUp.h"
#include "PLRecoverGamePopUp.h"
#include "PLSelectLanguagePopUp.h"
#include "PLSettingLayer.h"
#include "PLUserState.h"
#include "PLVGGameConstants.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "VXNUser.h"
#include "engine/MenuItem.h"

#include <algorithm>

namespace {

constexpr const char* WEB = "com/orv/wintrel/modules/WebViewHelper";
constexpr const char* MAIL = "com/orv/wintrel/modules/WTEmailController";

class SettingsTest : public FarmWorld {
protected:
    explicit SettingsTest(const GameStart& start = {}) : FarmWorld(start) {
        const auto note = [this](const char* owner, const char* method) {
            Java::standIn(owner, method, [this, method](const Java::Arguments& a) {
                calls.emplace_back(method, a);
                return Java::Value();
            });
        };
        for (const char* method : {"initWebView", "removeWebView", "openMarketAppUrl"}) note(WEB, method);
        for (const char* method : {"openEmailDialog", "openEmailDialogWithAttachment"}) note(MAIL, method);
        // Reads online at each call, so a test can go offline and back while a page is open.
        Java::standIn(HELPER, "getIsInetnetAvailable", [this](const Java::Arguments&) { return online; });
    }
    // What still closes afterwards is not noted any more.
    ~SettingsTest() override {
        // The base classes are taken down after the members of this one. A page that closed only
        // then would otherwise write into a list that is gone.
        for (const char* method : {"initWebView", "removeWebView"})
            Java::standIn(WEB, method, [](const Java::Arguments&) { return Java::Value(); });
    }

    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    int called(std::string_view method) const {
        return static_cast<int>(std::ranges::count_if(calls, [&](const auto& call) { return call.first == method; }));
    }
    // Reads the latest note, whichever method it came from. It needs at least one call and throws
    // if that argument is not a string.
    std::string said(std::size_t which) const { return std::get<std::string>(calls.back().second.at(which)); }

    // Tests that look at a page after it has left keep the result in a Ref, so that it can still
    // be asked for its parent.
    template <class T> T* open(T* popUp, PLPopUpTag tag = kPopUpNoTag) {
        popUps()->open(popUp, tag);
        return popUp;
    }
    static MenuItem* item(Node* root, std::string_view member) { return dynamic_cast<MenuItem*>(memberOf(root, member)); }
    // The button around a label.
    static void press(Node* root, std::string_view label) { static_cast<MenuItem*>(memberOf(root, label)->getParent())->activate(); }
    // Runs a handler by its name, without a button. The cast goes across from the resolver to the
    // Object side of the same page.
    static void call(SelectorResolver* page, const char* handler) {
        page->resolveMenu(dynamic_cast<Object*>(page), handler).call(nullptr, 0);
    }

    std::vector<std::pair<std::string, Java::Arguments>> calls;
    bool online = true;
};

TEST_F(SettingsTest, SwitchesShowWhatIsStored) {
    SoundManager* sound = SoundManager::sharedSoundManager();
    // Stored before the page is built, so the switch has something other than full volume to show.
    sound->setEffectsVolume(0);
    const Ref<PLSettingLayer> page = open(PLSettingLayer::getInstance(), kPopUpSettings);
    MenuItem *sounds = item(page, "soundEffectsTBtn"), *music = item(page, "musicTBtn"), *track = item(page, "changeBMBtnBg");
    // Selected means off: the effects are silent, the music plays, and its track can be changed as
    // long as it does.
    EXPECT_TRUE(sounds->isSelected() && !music->isSelected() && track->isEnabled());
    sounds->activate();
    EXPECT_FALSE(sounds->isSelected());
    // The fallback is 0, so a volume that was not stored cannot pass for 1.
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getFloatForKey("EffectsVolume", 0), 1);
    music->activate();
    EXPECT_TRUE(music->isSelected() && !track->isEnabled());

    // A finger that slides off a switch leaves it as it was.
    const Point place = music->convertToWorldSpace({40, 40});
    seconds(0.5f);
    // World points count y from the bottom and the finger from the top of a screen 640 high, so
    // 600 becomes 40. The base class is named because press() of this fixture hides the one meant
    // here.
    TestWorld::press(place.x, 640 - place.y);
    // Moves the finger 60 up the screen before it is lifted.
    move(place.x, 640 - place.y - 60);
    EXPECT_TRUE(music->isSelected());
    lift(place.x, 640 - place.y - 60);
    EXPECT_FALSE(sound->isBackgroundMusicOn());

    // The tab that is open is disabled, which also keeps it from being chosen twice.
    EXPECT_TRUE(!item(page, "settingTab")->isEnabled() && item(page, "newsTab")->isEnabled());
    item(page, "newsTab")->activate();
    EXPECT_TRUE(memberOf(page, "newsNode")->isVisible() && memberOf(page, "noNewsLabel")->isVisible() &&
                !memberOf(page, "settingNode")->isVisible());
}

TEST_F(SettingsTest, OpensOnePageAtATimeAndWritesToUs) {
    const Ref<PLSettingLayer> page = open(PLSettingLayer::getInstance(), kPopUpSettings);
    // Four presses with no time between them. The repeats have to be ignored, so the web view and
    // the market are opened once each.
    press(page, "rateUsLbl");
    press(page, "helpButtonLabel");
    press(page, "helpButtonLabel");
    press(page, "rateUsLbl");
    EXPECT_EQ(called("initWebView"), 1);
    EXPECT_EQ(called("openMarketAppUrl"), 1);
    // After a little more than a second the page takes the next press, as the feedback below
    // shows.
    seconds(1.1f);
    // The mail separates its fields with commas, so the one in the name has to come out as a
    // space.
    player()->setUserName("farmer,1");
    player()->setLevel(12);
    player()->setBucks(5);
    player()->setCoins(300);
    player()->setExperience(40);
    press(page, "feedbackLbl");
    EXPECT_EQ(called("openEmailDialog"), 1);
    // V1, V2 and V3 carry the gems, the coins and the experience set above, in this order.
    EXPECT_NE(said(1).find("User Nick: farmer 1, User Id: " + player()->getUserId() + ", User Level: 12, V1: 5, V2: 300, V3: 40"),
        std::string::npos)
        << said(1);
}

TEST_F(SettingsTest, WebPageLeavesOnceOnEveryWay) {
    struct Case { Size frame; Rect page; };
    // Both frames are 640 high and agree on y 153.6 and height 400. The wider one moves the page
    // from x 86.4 to 165.24 and makes it slightly wider.
    for (const auto& [frame, page] :
        {Case{{960, 640}, {{86.4f, 153.6f}, {785.0016f, 400}}}, Case{{1136, 640}, {{165.24f, 153.6f}, {795.2f, 400}}}}) {
        const Rect place = PLWebPagePopUp::placeOfPage(frame);
        EXPECT_NEAR(place.origin.x, page.origin.x, 0.01f);
        EXPECT_NEAR(place.origin.y, page.origin.y, 0.01f);
        EXPECT_NEAR(place.size.width, page.size.width, 0.01f);
        EXPECT_NEAR(place.size.height, page.size.height, 0.01f);
    }
    // The cross: the popup stays until the platform's view is gone.
    const Ref<PLHelpLayer> help = open(PLHelpLayer::getInstance(), kPopUpHelp);
    call(help, "closePopUpClicked:");
    // While the popup waits for the platform it is still attached, yet the manager already accepts
    // another one.
    EXPECT_TRUE(help->getParent() && popUps()->canAdd());
    EXPECT_EQ(called("removeWebView"), 1);
    LayerWebView::backButtonClicked();
    EXPECT_FALSE(help->getParent());
    // The back key: the view goes first.
    const Ref<PLHelpLayer> again = open(PLHelpLayer::getInstance(), kPopUpHelp);
    // However the two calls share the work, the manager must end with nothing to remove and room
    // for the next popup.
    LayerWebView::backButtonClicked();
    LayerWebView::backButtonClicked();
    EXPECT_TRUE(!again->getParent() && popUps()->canAdd() && !popUps()->shouldRemovePopUp());
    // A platform that never says that its view is gone: a second later the popup leaves by itself, however often one asks.
    const Ref<PLHelpLayer> silent = open(PLHelpLayer::getInstance(), kPopUpHelp);
    call(silent, "closePopUpClicked:");
    seconds(0.6f);
    EXPECT_TRUE(silent->getParent());
    // Asking again must not start the second anew. After the next 0.6 s it is 1.2 s since the
    // first request but only 0.6 s since this one, so a restarted wait would leave the popup
    // standing.
    call(silent, "closePopUpClicked:");
    seconds(0.6f);
    EXPECT_TRUE(!silent->getParent() && popUps()->canAdd() && !popUps()->shouldRemovePopUp());
    // What it says of that page after all, even twice, is not of the next one.
    const Ref<PLHelpLayer> next = open(PLHelpLayer::getInstance(), kPopUpHelp);
    // Two late reports about the page that left by itself. If they were taken for this one, it
    // would close under the player.
    for (int i = 0; i < 2; ++i) LayerWebView::backButtonClicked();
    EXPECT_TRUE(next->getParent());
    // Once its own page has loaded, the next report belongs to this popup and closes it.
    LayerWebView::pageLoaded();
    LayerWebView::backButtonClicked();
    EXPECT_FALSE(next->getParent());
}

TEST_F(SettingsTest, LanguageChangesAtOnceAndTheSettingsFollow) {
    const Ref<PLSettingLayer> page = open(PLSettingLayer::getInstance(), kPopUpSettings);
    item(page, "languageSelectButton")->activate();
    const Ref<Node> languages = PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpLanguage);
    ASSERT_TRUE(languages);
    seconds(0.5f);
    Node* french = memberOf(languages, "cell2_backgroundImage");
    const Point flag = french->convertToWorldSpace({50, 40});
    TestWorld::press(flag.x, 640 - flag.y);
    // The cell grows while the finger is on it; the language changes when the finger is lifted.
    EXPECT_NEAR(french->getScale(), 1.1f, 0.001f);
    lift(flag.x, 640 - flag.y);
    EXPECT_EQ(player()->getLanguageCode(), "fr");
    // The choice is also written to the defaults, as a number, with a fallback of 0 that would
    // fail here.
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("currentLangCode", 0), 4);
    EXPECT_TRUE(memberOf(languages, "cell2_checkImage")->isVisible() && !memberOf(languages, "cell1_checkImage")->isVisible());
    // The settings lie beneath the list of languages and keep their old texts until it is removed;
    // their label changes with that removal.
    const auto* help = static_cast<Label*>(memberOf(page, "helpButtonLabel"));
    EXPECT_EQ(help->getString(), "Help");
    popUps()->removeCurrentPopUp();
    EXPECT_EQ(help->getString(), "Aide");
    // The news were loaded in the old language and have to follow too.
    EXPECT_EQ(state()->getNewsPanelmanager()->getCommnunityData()->getValueAtIndex<PLNewsPanelModel>(0)->getHelpingText(), "J\u2019aime");
}

// The farm's name, cut to eight letters, looks like a code. Who begins to type finds it gone, but not what he typed himself.
TEST_F(SettingsTest, NoFarmNameIsTakenForARecoveryCode) {
    player()->setFarmName("Sunflower Hill");
    const Ref<PLRecoverGamePopUp> popUp = open(PLRecoverGamePopUp::getInstance(false));
    EditBox* code = nullptr;
    // The box is found by its type; if there were several, the last would be taken.
    for (const Ref<Node>& child : memberOf(popUp, "bgSprite_")->getChildren())
        if (auto* box = dynamic_cast<EditBox*>(child.get())) code = box;
    ASSERT_TRUE(code);
    // "Sunflower Hill" cut after eight characters.
    EXPECT_EQ(code->getText(), "Sunflowe");
    code->openKeyboard();
    code->closeKeyboard();
    // Opening the keyboard drops the text that was filled in, and closing it without typing does
    // not bring it back, so there is no code to confirm.
    EXPECT_EQ(code->getText(), "");
    EXPECT_FALSE(item(popUp, "yesButton")->isEnabled());
    code->openKeyboard();
    // The same eight letters, but typed this time. They must survive the next opening, so
    // comparing the text with the farm's name is not enough; the popup has to know where it came
    // from.
    code->insertText("Sunflowe");
    code->closeKeyboard();
    code->openKeyboard();
    code->closeKeyboard();
    EXPECT_EQ(code->getText(), "Sunflowe");
    EXPECT_TRUE(item(popUp, "yesButton")->isEnabled());
}

TEST_F(SettingsTest, FarmNameNeedsALetter) {
    player()->setFarmName("Hill Farm");
    const Ref<PLChangeFarmNameUI> popUp = open(PLChangeFarmNameUI::getInstance());
    EditBox* name = nullptr;
    for (const Ref<Node>& child : memberOf(popUp, "bgSprite_")->getChildren())
        if (auto* box = dynamic_cast<EditBox*>(child.get())) name = box;
    ASSERT_TRUE(name);
    EXPECT_EQ(name->getText(), "Hill Farm");
    // While the keyboard is open the name is unfinished and cannot be confirmed.
    name->openKeyboard();
    EXPECT_FALSE(item(popUp, "tickButton_")->isEnabled());
    name->closeKeyboard();
    // An empty name may be confirmed but is refused: the popup stays and the old name is kept.
    name->setText("");
    item(popUp, "tickButton_")->activate();
    EXPECT_TRUE(popUp->getParent() && player()->getFarmName() == "Hill Farm");
    // 31 characters, of which the first 20 are taken over, up to "he".
    name->setText("Twenty characters here and more");
    item(popUp, "tickButton_")->activate();
    EXPECT_TRUE(!popUp->getParent() && player()->getFarmName() == "Twenty characters he");
}

// A guest's account

struct GuestLoginTest : SettingsTest {
    GuestLoginTest() {
        // Comes before the popup opens, so that it finds the test's address from the start.
        serve("https://social.test/");
        popUp = open(PLGuestLoginUI::getInstance());
        // The first box among the children becomes the address and the next one the password, so
        // their order in the popup matters.
        for (const Ref<Node>& child : memberOf(popUp, "bgSprite_")->getChildren())
            if (auto* box = dynamic_cast<EditBox*>(child.get())) (email ? password : email) = box;
    }
    void serve(const std::string& address) {
        application =
            R"({"game_id":7,"app_key":"k","game_code":"SN","game_name":"Farm","game_server_url":"https://g/","game_log_server_url":"https://l/","in_app_log_server_url":"https://i/","social_server_url":")" +
            address + "\"}";
        // Drops the configuration already read; without this the old address would stay in use.
        VGGameConfig::releaseShared();
    }
    // Setting the texts alone does not tell the popup of them. editBoxReturn() makes it check both
    // and switch the tick on or off.
    void enter(const char* address, const char* secret) {
        email->setText(address);
        password->setText(secret);
        popUp->editBoxReturn(password);
    }
    Server server;
    Ref<PLGuestLoginUI> popUp;
    // Owned by the popup, which popUp keeps alive even after it has left the screen.
    EditBox *email = nullptr, *password = nullptr;
};

TEST_F(GuestLoginTest, SendsOnlyWhatIsValidAndForgetsThePassword) {
    // A dot has to come behind the @ with something on both sides of it. "a.b@c" has both signs
    // and still fails, as its dot comes too early.
    const std::pair<const char*, bool> addresses[] = {{"a@b.de", true}, {"", false}, {"a@b", false}, {"a.b@c", false}, {"a@.de", false},
        {"a@b.", false}, {"1@b.de", false}, {"ab.de", false}};
    for (const auto& [address, valid] : addresses) EXPECT_EQ(PLGuestLoginUI::isValidEmailAddress(address), valid) << address;
    MenuItem* tick = item(popUp, "tickButton_");
    EXPECT_FALSE(tick->isEnabled());
    // Three characters are too few for a password, four are enough.
    enter("a@b.de", "abc");
    EXPECT_FALSE(tick->isEnabled());
    enter("a@b.de", "abcd");
    EXPECT_TRUE(tick->isEnabled());
    // The tick is still enabled from the valid entry, but the box no longer holds an address, so
    // pressing it must send nothing.
    email->setText("edited afterwards");
    tick->activate();
    EXPECT_TRUE(server.requests.empty());

    enter("a@b.de", "abcd");
    tick->activate();
    frames(1);
    ASSERT_EQ(server.requests.size(), 1u);
    EXPECT_EQ(server.requests[0].url, "https://social.test/me/email");
    EXPECT_NE(server.requests[0].body.find("\"password\":\"WVdKalpBPT0=\""), std::string::npos) << server.requests[0].body;
    // The password is wiped as soon as it has been sent, without waiting for the answer.
    EXPECT_TRUE(password->getText().empty() && !tick->isEnabled());
    // The status in the answer and the ending of the message's key: 1003 has a text of its own,
    // while 401 is told with number 2.
    for (const auto& [code, told] : {std::pair{"1003", "1003"}, {"401", "2"}}) {
        server.answer(R"({"required":{"status":false,"statusCode":)" + std::string(code) + "}}");
        frames(2);
        EXPECT_TRUE(email->getText().empty() && popUp->getParent());
        EXPECT_EQ(static_cast<Label*>(memberOf(PLControlLayer::sharedControlLayer(true), "messageLabel_"))->getString(),
            text("KG_SOCIAL_RESPONSE_CODE_" + std::string(told)));
        popUps()->removeCurrentPopUp();
        // The failure emptied the boxes, so they are filled again and sent. This leaves one
        // request open for the next answer, and after the last round for the successful one below.
        enter("a@b.de", "abcd");
        tick->activate();
        frames(1);
    }
    // The confirmation must name the address that was sent, not what stands in the box when the
    // answer arrives.
    email->setText("edited meanwhile");
    server.answer(R"({"required":{"status":true,"statusCode":100}})");
    frames(2);
    EXPECT_FALSE(popUp->getParent());
    EXPECT_EQ(static_cast<Label*>(memberOf(PLControlLayer::sharedControlLayer(true), "emailTextLabel"))->getString(), "a@b.de");
}

TEST_F(GuestLoginTest, NoPasswordGoesOutInTheClear) {
    // The popup is already open here, so it has to look up the address when it sends.
    serve("http://social.test/");
    enter("a@b.de", "abcd");
    item(popUp, "tickButton_")->activate();
    frames(2);
    // The password is wiped even though nothing was sent.
    EXPECT_TRUE(server.requests.empty() && password->getText().empty());
}

// Rating and reports

TEST_F(SettingsTest, AsksForARatingAtEveryFourthStart) {
    PLRateUsManager* manager = state()->getRateUsManager();
    PLUserState* stats = state()->getUserStats();
    // While true, a request for a rating is shown and removed at once; while false, it stays in
    // the queue, as if the player had left before seeing it.
    bool seen = true;
    const auto starts = [&](int count) {
        std::string shown;
        for (int i = 0; i < count; ++i) {
            const int before = popUps()->getshowingPopUpCount();
            manager->checkConditionsToShowPopUp();
            // One sign for each start, "!" if the number of popups grew and "." if not, so "...!"
            // means that the fourth start asked.
            shown += popUps()->getshowingPopUpCount() > before ? "!" : ".";
            if (!seen) continue;
            popUps()->showStartUpPopUpIfAvailable();
            popUps()->removeStartUpPopUp();
        }
        return shown;
    };
    stats->setRateCount(0);
    player()->setLevel(4);
    EXPECT_EQ(starts(5), ".....");
    // Starts below level 5 are not counted at all, or the first question would come too soon after
    // reaching it.
    EXPECT_EQ(stats->getRateCount(), 0);
    player()->setLevel(5);
    stats->setRatedValue(1);
    EXPECT_EQ(starts(8), "........") << "who has rated is asked no more";
    stats->setRatedValue(0);
    EXPECT_EQ(starts(4), "...!");
    seen = false;
    EXPECT_EQ(starts(5), "...!!") << "who left before it opened is asked at the next start";
    // Cleared first, so that the change found below can only come from showing the popup.
    stats->setStatsFlag(false);
    popUps()->showStartUpPopUpIfAvailable();
    EXPECT_TRUE(stats->isStatsChanged()) << "the saved game would not know that he was asked";
    EXPECT_EQ(starts(5), ".....") << "that was the last time";
    // The popup shown above is still open, as this time nothing removed it.
    press(PLControlLayer::sharedControlLayer(true), "rateNowLabel");
    EXPECT_EQ(stats->getRatedValue(), 1);
}

TEST_F(SettingsTest, ReportCarriesTheGameOrTellsThatItCannot) {
    const Ref<PLSettingLayer> page = open(PLSettingLayer::getInstance(), kPopUpSettings);
    const std::string attachment = WTFileUtil::getDocumentDirectoryPath() + "EncodedGameState.json", game = PLSaveFile::shared().getPath();
    // Returns the text of the message on screen and removes it, so the next call sees a new one.
    // No message gives an empty string.
    const auto message = [this] {
        frames(2);
        auto* label = static_cast<Label*>(findMember(PLControlLayer::sharedControlLayer(true), "smallDescLable_"));
        const std::string shown = label ? label->getString() : "";
        if (label) popUps()->removeCurrentPopUp();
        return shown;
    };
    online = false;
    press(page, "loadingFailLbl");
    frames(1);
    // Offline the player gets one message box, and no copy of the game is written.
    EXPECT_EQ(MessageBox::takeRecorded().size(), 1u);
    EXPECT_FALSE(Files::exists(attachment));

    online = true;
    // The second press comes while the first mail is still open and must not start another.
    press(page, "loadingFailLbl");
    press(page, "loadingFailLbl");
    ASSERT_EQ(called("openEmailDialogWithAttachment"), 1);
    // The mail call carries the saved game as base64; decoded, it has to match the file byte for
    // byte.
    EXPECT_EQ(PLUtil::base64_decode(said(2)), Files::read(game));
    WTEmailWrapper::emailSendingOperationCallBack(true, false);
    EXPECT_EQ(message(), text("MESSAGE_EMAIL_SENDING_SUCCESSFULL"));
    EXPECT_FALSE(Files::exists(attachment)) << "it holds the whole player record";

    // Works only if the callback above has freed the button again.
    press(page, "loadingFailLbl");
    WTEmailWrapper::emailSendingOperationCallBack(false, false);
    EXPECT_EQ(message(), "");
    // Without a saved game there is nothing to attach, so the number of mails stays at 2 and the
    // player is told of the failure.
    std::filesystem::remove(game);
    press(page, "loadingFailLbl");
    EXPECT_EQ(called("openEmailDialogWithAttachment"), 2);
    EXPECT_EQ(message(), text("MESSAGE_EMAIL_SENDING_FAIL"));
}

// How they look

struct SettingsLooksTest : SettingsTest, ::testing::WithParamInterface<Sight> {
    SettingsLooksTest() : SettingsTest({.window = true, .width = GetParam().width, .height = GetParam().height}) {
        // Loads the texts of the language under test before a page is built from them.
        WTLocaleManager::sharedInstance()->configure(
            Files::fullPath(std::string("server_resources/2/4/9/2/wt_local_") + GetParam().language));
    }
    void look(const std::string& name, PLBasePopUp* popUp) {
        ASSERT_TRUE(open(popUp));
        // Three drawn steps, 0.45 s together, give the opening time to finish before the picture
        // is taken.
        for (int i = 0; i < 3; ++i) Director::shared()->step(0.15f);
        shot("settings_" + name + "_" + std::to_string(GetParam().height) + "_" + GetParam().language);
        // Each problem is added as a failure of its own without stopping, so one run lists them
        // all.
        for (const std::string& problem : LayoutChecks::ofTexts(popUp)) ADD_FAILURE() << name << ": " << problem;
        popUps()->removeCurrentPopUp();
        // Reports the web view as gone, so the page of help leaves nothing waiting for the next
        // one. It is sent after pages without such a view too.
        LayerWebView::backButtonClicked();
    }
};

TEST_P(SettingsLooksTest, EveryPage) {
    look("page", PLSettingLayer::getInstance());
    PLSelectLanguagePopUp* languages = PLSelectLanguagePopUp::getInstance();
    // This page needs its view built by a separate call before it is opened.
    languages->creatView();
    look("languages", languages);
    look("help", PLHelpLayer::getInstance());
    look("about", PLAboutusLayer::getInstance());
    look("farm_name", PLChangeFarmNameUI::getInstance());
    look("account", PLGuestLoginUI::getInstance());
    look("rating", PLRateUsPopUp::getInstance());
}

// Height and language make up the names, such as 1080_fr, and also mark the pictures, so no two
// entries may share both.
INSTANTIATE_TEST_SUITE_P(Screens, SettingsLooksTest,
    ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1920, 1080, "fr"}, Sight{2560, 1600, "fr"}),
    [](const auto& sight) { return std::to_string(sight.param.height) + "_" + sight.param.language; });
}
