// Announcements of the server: who meets which one, how often, and what their buttons bring.
#include "farm/FarmWorld.h"

#include "PLInventoryManager.h"
#include "PLPopUpManager.h"
#include "PLResourceInfo.h"
#include "PLShopScene.h"
#include "PLUserMessageManager.h"
#include "PLUserMessageMeta.h"
#include "PLUserMessagePopUp.h"
#include "PLUserState.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"
#include "engine/TextureCache.h"

#include <algorithm>

namespace {

// Takes announcements from the server's list to the press of a button and checks what the player
// owns afterwards. announce() loads a list into the shared manager, chosen() asks which message is
// due, greet() makes it a start-up popup and press() activates one of its buttons. What has been
// seen stays seen for the length of a test, so a test that shows several messages gives them
// different ids.
class AnnouncementsTest : public FarmWorld {
protected:
    AnnouncementsTest() {
        Java::standIn(HELPER, "quitGame", [this](const Java::Arguments&) {
            log += "quit ";
            return Java::Value();
        });
        Java::standIn("com/orv/wintrel/modules/WebViewHelper", "openUrl", [this](const Java::Arguments& a) {
            log += std::get<std::string>(a[0]) + " ";
            return Java::Value();
        });
    }
    ~AnnouncementsTest() override { PLUserMessageManager::releaseShared(); }

    static PLUserMessageManager* news() { return PLUserMessageManager::sharedInstance(true); }
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    // Each entry names what differs from a message that everybody sees once.
    static void announce(const std::vector<std::string>& entries) {
        const Ref<WTArray> list = makeRef<WTArray>();
        for (const std::string& entry : entries) {
            const Ref<WTMap> message = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
                R"({"title":"plain","start_time":100,"end_time":4102444800,"message_id":"100","max_target_version":9,"platform":[2],"appearance_count":1,"action_button_event":3})"));
            const Ref<WTMap> own = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString("{" + entry + "}"));
            for (const auto& [key, value] : *own) message->setKeyValue(key, value);
            list->addValue(message);
        }
        EXPECT_TRUE(news()->loadMetaFromServerJson(list));
    }
    // "none" means that no message is due, while a chosen message without a usable title gives an
    // empty string; the language check below needs the difference.
    static std::string chosen(bool onDemand = false) {
        const PLUserMessageMeta* message = news()->getCurrentActiveMessage(onDemand);
        return message ? message->getTitle() : "none";
    }
    static PLUserMessagePopUp* shown() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<PLUserMessagePopUp*>(child.get())) return popUp;
        return nullptr;
    }
    // A start of the game, up to the popup.
    PLUserMessagePopUp* greet(bool onDemand = false) {
        // The check comes first because it puts the popup in line that the next call shows. The
        // result is null when no message is due.
        news()->checkConditionsToShowPopUp(onDemand);
        popUps()->showStartUpPopUpIfAvailable();
        frames(1);
        return shown();
    }
    void press(const char* button) {
        dynamic_cast<MenuItem*>(memberOf(shown(), button))->activate();
        frames(1);
    }
    std::string log;
};

TEST_F(AnnouncementsTest, ComeInTheirOrderAndAsOftenAsTheySay) {
    // The start times decide the order, not the places in the list: "first" keeps the template's
    // 100 and precedes 200. It may appear twice, so starts 0 and 1 show it. "second" is due at
    // start 2, is dropped unseen, comes again at start 3 and is then used up, which leaves "none"
    // for start 4.
    announce({R"("title":"second","start_time":200,"message_id":"200")", R"("title":"first","appearance_count":2)"});
    std::string met;
    for (int start = 0; start < 5; ++start) {
        met += chosen() + " ";
        news()->checkConditionsToShowPopUp(false);
        if (start == 2) {                             // the game ends before it was seen
            popUps()->abandonPopUps();
            continue;
        }
        popUps()->showStartUpPopUpIfAvailable();
        popUps()->removeStartUpPopUp();
    }
    EXPECT_EQ(met, "first first second second none ");
    // On demand a message is found even after its appearances are used up, and of these two it is
    // the later one.
    EXPECT_EQ(chosen(true), "second");
    const int counted = state()->getUserStats()->getUserMessageCount();
    ASSERT_TRUE(greet(true));
    EXPECT_EQ(state()->getUserStats()->getUserMessageCount(), counted) << "reading it again is no appearance";
}

TEST_F(AnnouncementsTest, AreForSomePlayers) {
    // The version rows place the game at 1.5 and show that both limits are included: 1.5 to 1.5
    // fits, from 1.6 or up to 1.4 does not. The platform has to be a list that holds 2, so the
    // text "2" does not count. The clock stands between 1700000000 and 1800000000.
    const std::pair<const char*, bool> cases[] = {
        {R"("min_level":0)", true},
        {R"("min_level":90)", false},
        {R"("min_target_version":1.5,"max_target_version":1.5)", true},
        {R"("min_target_version":1.6)", false},
        {R"("max_target_version":1.4)", false},
        {R"("platform":[1,3])", false},
        {R"("platform":"2")", false},
        {R"("start_time":1800000000)", false},
        {R"("end_time":1700000000)", false},
        {R"("message_id":"")", true},
    };
    for (const auto& [entry, expected] : cases) {
        // A new list replaces the former one, and asking is no appearance, so id 100 can serve for
        // all rows.
        announce({entry});
        EXPECT_EQ(news()->isUserMessageAvailable(false), expected) << entry;
    }
    // With a title_dict the plain title is not used either: the message is still chosen, but its
    // title is empty instead of "plain".
    announce({R"("title_dict":{"fr":"Bonjour"})"});
    EXPECT_EQ(chosen(), "") << "no other language in its place";
    announce({R"("message_id":"a word")"});
    ASSERT_TRUE(greet());
    popUps()->removeStartUpPopUp();
    EXPECT_EQ(chosen(), "none") << "an id that is no number does not bring it back";
}

TEST_F(AnnouncementsTest, ButtonsDoWhatTheySay) {
    const auto books = [] {
        return std::to_string(player()->getBucks()) + " gems, " + std::to_string(state()->getInventoryManager()->getTotalInventoryCount()) +
               " things";
    };
    player()->setBucks(10);
    // The rows share one player, so owned carries on from row to row: 10 gems become 13 in the
    // first and stay there, as an award of -3 takes nothing away. The third row brings the one
    // decoration. stays tells whether the popup is still open after the press.
    struct { const char* entry; const char* button; bool stays; const char* owned; const char* log; } cases[] = {
        {R"("action_button_event":7,"gems_awarded":3)", "confirmButton_", false, "13 gems, 0 things", ""},
        {R"("action_button_event":7,"gems_awarded":-3)", "confirmButton_", false, "13 gems, 0 things", ""},
        {R"("action_button_event":8,"decoration_award_id":"1_1_8")", "confirmButton_", false, "13 gems, 1 things", ""},
        {R"("action_button_event":8,"decoration_award_id":"1_1_800")", "confirmButton_", false, "13 gems, 1 things", ""},
        {R"("action_button_event":8)", "confirmButton_", true, "13 gems, 1 things", ""},
        {R"("action_button_event":8,"decoration_award_id":"1_1_8")", "crossButton_", false, "13 gems, 1 things", ""},
        {R"("action_button_event":4)", "confirmButton_", false, "13 gems, 1 things", ""},
        {R"("action_button_event":9,"new_item_id":"https://farm.test/news")", "confirmButton_", false, "13 gems, 1 things",
            "https://farm.test/news "},
        {R"("action_button_event":1)", "crossButton_", true, "13 gems, 1 things", "quit "},
    };
    int id = 100;
    for (const auto& [entry, button, stays, owned, expected] : cases) {
        log.clear();
        // Ids and start times run from 101 to 109. With a repeated id the message would count as
        // seen, and greet() would find nothing.
        ++id;
        announce({std::string(entry) + R"(,"start_time":)" + std::to_string(id) + R"(,"message_id":")" + std::to_string(id) + "\""});
        ASSERT_TRUE(greet()) << entry;
        press(button);
        EXPECT_EQ(shown() != nullptr, stays) << entry;
        EXPECT_EQ(books(), owned) << entry;
        EXPECT_EQ(log, expected) << entry;
        popUps()->abandonPopUps();
    }
    announce({R"("action_button_event":6,"new_item_id":"1_1_4","start_time":200,"message_id":"200")"});
    ASSERT_TRUE(greet());
    press("confirmButton_");
    const auto children = PLControlLayer::sharedControlLayer(true)->getChildren();
    EXPECT_TRUE(std::ranges::any_of(children, [](const Ref<Node>& child) { return dynamic_cast<PLShopScene*>(child.get()); }));
}

TEST_F(AnnouncementsTest, AGiftComesUntilThePlayerAnswers) {
    for (const char* button : {"confirmButton_", "crossButton_"}) {
        // The second letter tells the buttons apart: the 'o' of confirmButton_ gives id 100, the
        // 'r' of crossButton_ gives 200, so the second gift is not taken for the answered one.
        const std::string id = button[1] == 'o' ? "100" : "200";
        announce({R"("action_button_event":7,"gems_awarded":3,"show_cross_button":true,"start_time":)" + id + R"(,"message_id":")" + id +
                  "\""});
        player()->setBucks(10);
        ASSERT_TRUE(greet());
        // For a plain message this would use up its single appearance; a gift with the same
        // appearance_count of 1 stays due.
        popUps()->removeStartUpPopUp();               // the back key
        ASSERT_TRUE(greet()) << "it was not his yet";
        press(button);
        EXPECT_EQ(player()->getBucks(), id == "100" ? 13 : 10);
        EXPECT_FALSE(greet()) << button;
    }
}

TEST_F(AnnouncementsTest, PicturesStayInTheirFolder) {
    announce({R"("image_url":"../../document/x.png")", R"("image_url":"news/a.png")", R"("image_url":"")"});
    // Of the three only news/a.png is to be fetched: the path that climbs out with ".." and the
    // empty one are passed over.
    ASSERT_EQ(news()->getResourcesToDownload()->count(), 1u);
    news()->updateMessagesWithImagePath();
    EXPECT_TRUE(news()->getResourceInfoForMetaModel(news()->getMetaModel("100")) == nullptr);
    EXPECT_TRUE(
        news()->getResourcesToDownload()->getValueAtIndex<PLResourceInfo>(0)->getSavedPath().ends_with("/server_resources/news/a.png"));
}

TEST_F(AnnouncementsTest, ADecorationIsShownWhereItsPictureWasNotFetched) {
    announce({R"("image_url":"news/nowhere.png","action_button_event":8,"decoration_award_id":"1_1_8")"});
    ASSERT_TRUE(greet());
    // Pointers are compared, which relies on the cache handing out the same texture for the same
    // path.
    EXPECT_EQ(
        dynamic_cast<Sprite*>(memberOf(shown(), "imageSprite_"))->getTexture(), TextureCache::add(PLUtil::getThumnailImagePath("1_1_8")));
}

}
