// Every list and page on which a finger buys, sells, chooses, claims or visits, against fingers that scroll, tremble, come
// in pairs or are lost: a tap presses once, anything else never does.
#include "storage/StorageWorld.h"

#include "PLCustomOfferLayer.h"
#include "PLCustomOfferManager.h"
#include "PLCustomOfferModel.h"
#include "PLCustomOfferPopUp.h"
#include "PLGameDBManager.h"
#include "PLGiftPaperLayer.h"
#include "PLInAppPopUp.h"
#include "PLItemSaleLayer.h"
#include "PLLeaderBoardPopUp.h"
#include "PLNewsPanelManager.h"
#include "PLPeddlerSpecialOrderPopUp.h"
#include "PLQuestManager.h"
#include "PLQuestsPopUp.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLRoadSideShopLayer.h"
#include "PLSelectLanguagePopUp.h"
#include "PLSettingLayer.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialModelTwo.h"
#include "PLSocialScene.h"
#include "PLStoragePopUp.h"
#include "PLWriteCannedSocialMessagePopUp.h"
#include "WTInAppCWrapper.h"
#include "catalogue/Server.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"

namespace {

// Opens a list anew for each finger, plays the finger on the middle of one control in it, and
// compares a text of everything a press could change before and after. Each entry of the table
// says how its list opens and what to aim at; presses() runs the course, while scroll() and
// tremble() are the gestures. The test parameter is the height of the screen, and distances of
// scrolls are points of a screen 640 high. The members calls, buying and pressed carry what one
// finger did into the clearing up before the next. The second test leads the sale bubble of the
// barn by hand.
class ListsTest : public StorageWorld, public ::testing::WithParamInterface<int> {
protected:
    ListsTest()
        : StorageWorld(
              {.width = GetParam() * 3 / 2, .height = GetParam(), .game = sourceFolder() + "/build/deployment/farms/level14.json"}) {
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments&) {
            ++calls;
            buying = true;
            return Java::Value();
        });
        Java::standIn(HELPER, "openFanPage", [this](const Java::Arguments&) {
            ++calls;
            return Java::Value();
        });
        PLGameDBManager::sharedInstance(true)->populateGameDB();
        PLSocialManagerTwo::getSharedInstance(true)->populateSocialTable(makeRef<WTArray>());
        purse(10'000, 500);
    }
    // The popups are closed first, while the shared managers that the constructor made still
    // exist.
    ~ListsTest() override {
        closeAll();
        PLSocialManagerTwo::releaseShared();
        PLGameDBManager::releaseShared();
    }

    struct List {
        const char* name;
        std::function<Node*()> open;
        const char* target;                           // by its member's name, or by its text
        // Some lists start at 32 or 45 instead. The value is scaled with the screen: 12 becomes
        // 20.25 at a height of 1080.
        float from = 12;                              // points of the shortest scroll
        bool sideways = false;
    };

    template <class T> static T* show(T* popUp, PLPopUpTag tag = kPopUpNoTag) {
        popUps()->open(popUp, tag);
        return popUp;
    }
    // Brings the game back to the bare farm between two fingers. A purchase that is still pending
    // is answered with a failure first, and std::exchange makes sure that it is answered once.
    void closeAll() {
        if (std::exchange(buying, false)) WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(0);
        // There are two rounds, since a press may have set something going that opens after the
        // first. The first waits three seconds if the last finger changed something, otherwise a
        // tenth of a second.
        for (const float wait : {pressed ? 3.0f : 0.1f, 0.4f}) {             // what was pressed may have opened more
            while (popUps()->shouldRemovePopUp()) popUps()->removeCurrentPopUp();
            PLControlLayer::sharedControlLayer(true)->closeSocialUiIfOpen();
            seconds(wait);
        }
    }
    // Searches depth first and returns the first match that is shown, so among rows of the same
    // kind the earliest child wins. A hidden node does not match, but its children are still
    // searched. The root must not be null; null comes back when nothing matches.
    static Node* find(Node* root, std::string_view name) {
        const auto* label = dynamic_cast<const Label*>(root);
        if (root->isShown() && (root->getMemberName() == name || (label && label->getString() == name))) return root;
        for (const Ref<Node>& child : root->getChildren())
            if (Node* found = find(child, name)) return found;
        return nullptr;
    }
    // All that a press can change.
    std::string world(Node* popUp) const {
        std::string all = std::to_string(player()->getCoins()) + " coins " + std::to_string(player()->getBucks()) + " gems " +
                          std::to_string(calls) + " calls " + std::to_string(server.requests.size()) + " asked " +
                          player()->getLanguageCode() + (popUp->isRunning() ? "" : " closed");
        // Each open popup adds a word, so one that a press opened on top changes the text as well.
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            all += dynamic_cast<PLBasePopUp*>(child.get()) ? " popup" : "";
        // Choosing something in a list often does no more than enable a button, so the state of
        // these buttons counts as a change. A popup without such a button adds nothing.
        for (const char* member : {"confirmSaleButton", "purchaseMenuItem_", "sendMenuItem_"})
            if (auto* button = dynamic_cast<MenuItem*>(findMember(popUp, member))) all += button->isEnabled() ? " chosen" : " free";
        return all + (find(popUp, "visitFarmMenuItem") ? " visit" : "") + (find(popUp, text("TEXT_READ_LESS")) ? " more" : "");
    }
    static std::string text(const char* key) { return WTLocaleManager::sharedInstance()->getValueForKey(key); }

    // Plays one finger on a list that has just been opened, and says whether anything came of it.
    bool presses(const List& list, const std::function<void(Point at, Point along)>& play) {
        closeAll();
        // The reference keeps the popup alive when the press closes it; world() still asks it
        // afterwards whether it is running.
        const Ref<Node> popUp = list.open();
        seconds(0.7f);
        const Node* target = popUp ? find(popUp, list.target) : nullptr;
        if (!target) {
            // The failure is recorded here, because the false that is returned would satisfy the
            // checks that expect no press.
            ADD_FAILURE() << "nothing is called " << list.target;
            return false;
        }
        const float scale = static_cast<float>(GetParam()) / 640;
        const std::string before = world(popUp);
        play(target->convertToWorldSpace({target->getContentSize().width / 2, target->getContentSize().height / 2}),
            (list.sideways ? Point{1, 0} : Point{0, 1}) * scale);
        seconds(0.7f);                                // some answers are played
        // The result is also kept in the member, from which the next closeAll() takes how long to
        // wait.
        return pressed = world(popUp) != before;
    }
    // A way of 60 goes through 18, 42 and 60 and then reports 60 four times more, so the finger
    // has no speed left when it is lifted.
    void scroll(Point from, Point way, int finger = 0) {
        press(from, finger);
        for (const float part : {0.3f, 0.7f, 1.0f, 1.0f, 1.0f, 1.0f, 1.0f}) move(from + way * part, finger);     // it rests: no throw
        lift(from + way, finger);
    }
    // The finger jumps from side to side 24 times but stays near its start: with 7 it is at most 7
    // away in each direction, though the jumps add up to more than 300. A list that summed the
    // path instead of measuring the distance would take this for a scroll. With 0 it is a plain
    // tap.
    void tremble(Point at, float by) {
        press(at);
        for (int i = 0; i < 24; ++i) move(at + Point{i % 2 ? by : -by, i % 3 ? by : 0});
        lift(at);
    }

    int calls = 0;                                    // of the store and the fan page
    bool buying = false, pressed = false;             // the store has not answered yet; the last finger changed something
    Server server;
};

}

INSTANTIATE_TEST_SUITE_P(Screens, ListsTest, ::testing::Values(640, 1080));

TEST_P(ListsTest, OnlyATapPresses) {
    for (const auto action : {kQuestLandOpened, kQuestWheelSpun}) state()->getQuestManager()->performQuestAction(action, kQuestAnyItem, 10);
    // The order matters: the offers' page shows the list, and the seasonal entry below takes the
    // model at index 1, the one for winter.
    state()->getCustomOfferManager()->populateOffersData(
        Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
            R"([{"bundleId": "a", "price": 1, "offer_type": 1, "itemKeys": ["2_1_1"], "gems": 5}, {"bundleId": "b", "price": 1, "offer_type": 2, "isWinterSale": true, "des": "Winter"}])")),
        1);
    state()->getNewsPanelmanager()->populateNewsPanelData(
        Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"des":{"title_en":"T","des_en":"D"}})")), 4);
    const Ref<PLSocialModelTwo> rose = makeRef<PLSocialModelTwo>();
    // Serves as an entry of its own and, copied into another lambda, opens the stall beneath the
    // panel that puts goods on sale.
    const auto stall = [] {
        return show(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
    };
    const List lists[]{
        {"currency store", [] { return show(PLInAppPopUp::getInstance(kPremiumGems), kPopUpStore); }, "Handful of gems"},
        {"offers", [] { return show(PLCustomOfferLayer::getInstance()); }, "buyBtnLbl"},
        {"seasonal offer", [] {
            // The tap on the cell does not hand back the popup that it opens, so it is looked for
            // among the children of the HUD.
            auto* offers = state()->getCustomOfferManager();
            offers->handleCellTap(offers->getOffersData()->getValueAtIndex<PLCustomOfferModel>(1));
            for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
                if (auto* popUp = dynamic_cast<PLCustomOfferPopUp*>(child.get())) return popUp;
            // The cast gives both returns the same type, which the lambda needs. A null is
            // reported by presses() as a missing target.
            return static_cast<PLCustomOfferPopUp*>(nullptr);
        }, "lblTitle_", 32},
        {"stall", stall, "currancyIconSp_", 12, true},
        {"put on sale", [=] { return show(PLRoadSideItemSelectionPanel::getInstance(stall(), 4)); }, "item1_image"},
        {"peddler", [] { return show(PLPeddlerSpecialOrderPopUp::getInstance()); }, "leftMenuItem_"},
        {"messages", [=] { return show(PLWriteCannedSocialMessagePopUp::getInstance(rose, false)); }, "leftMenuItem_"},
        {"goals", [] { return show(PLQuestsPopUp::getInstance()); }, "questButton"},
        {"languages", [] {
            // A tap in the round before has switched the language. Without going back to English,
            // choosing the same cell again would leave the language code in world() as it was.
            player()->setLanguageCode("en");
            auto* popUp = show(PLSelectLanguagePopUp::getInstance());
            popUp->creatView();
            return popUp;
        }, "cell2_backgroundImage"},
        {"ranks", [this] {
            auto* popUp = show(PLLeaderBoardPopUp::getInstance());
            // The row with this name comes from the answer, which is therefore given after the
            // popup has been opened and before the target is looked up.
            server.answer(
                R"({"Required":{"status":true,"statusCode":200,"time":1700000000,"statusMsg":"OK"},"Response":{"ranks":[{"cid":"7","user_name":"Amina","level":9,"rank":1,"points":900}]}})");
            return popUp;
        }, "Amina", 45},
        {"news", [] {
            auto* popUp = show(PLSettingLayer::getInstance());
            popUp->resolveMenu(popUp, "newsClicked").call(nullptr, 0);
            return popUp;
        }, "readMoreLbl"},
        {"gift book", [] { return show(PLGiftPaperLayer::getInstance()); }, "giftIcon_", 32},
        {"friends", []() -> Node* {
            // This list belongs to the HUD and is no popup, so the HUD is the root of the search,
            // and closeAll() closes the list by a call of its own.
            PLControlLayer::sharedControlLayer(true)->socialClicked();
            return PLControlLayer::sharedControlLayer(true);
        }, "userSprite_", 12, true},
    };
    for (const List& list : lists) {
        SCOPED_TRACE(list.name);
        // Together with the cases below this opens each list fourteen times: eight scrolls, two
        // fingers, a lost finger, three taps and a tap after trouble.
        for (const float way : {list.from, 36.0f, 60.0f, 130.0f})
            for (const float side : {1.0f, -1.0f})
                EXPECT_FALSE(presses(list, [&](Point at, Point along) { scroll(at, along * way * side); })) << "a scroll of " << way * side;
        // The second finger comes down first, 2 points along, and is lifted at 60 without having
        // reported a move in between. Neither its end nor that of the scrolling finger may count
        // as a tap.
        EXPECT_FALSE(presses(list, [&](Point at, Point along) {
            press(at + along * 2, 1);
            scroll(at, along * 60);
            lift(at + along * 60, 1);                 // unseen on its way
        })) << "two fingers";
        EXPECT_FALSE(presses(list, [&](Point at, Point) {
            press(at);
            Director::shared()->touches()->cancelAll();
        })) << "a phone call";
        for (const float by : {0.0f, 3.0f, 7.0f})
            EXPECT_TRUE(presses(list, [&](Point at, Point) { tremble(at, by); })) << "a tap that trembles by " << by;
        // Whatever a cancelled touch leaves behind must not swallow later ones. The two scrolls of
        // 15 points go there and back, so the row can be tapped at the same place.
        EXPECT_TRUE(presses(list, [&](Point at, Point along) {
            press(at);
            Director::shared()->touches()->cancelAll();
            scroll(at, along * 15);
            scroll(at, along * -15);
            seconds(0.5f);
            tremble(at, 0);
        })) << "a tap after a phone call and a scroll";
    }
}

// The bubble that sells is the exception: it opens as the finger comes down.
TEST_P(ListsTest, TheSaleBubbleStaysForATapAndSellsOnlyFromItsButton) {
    const float scale = static_cast<float>(GetParam()) / 640;
    PLStoragePopUp* barn = show(PLStoragePopUp::getInstance(kStorageBarn, false));
    seconds(0.7f);
    // Measures anew on each call, so that a later comparison with a stored point shows whether the
    // list has moved.
    const auto at = [barn](const char* member) {
        const Node* node = memberOf(barn, member);
        return node->convertToWorldSpace({node->getContentSize().width / 2, node->getContentSize().height / 2});
    };
    const auto sells = [barn] { return findMember(barn, "btnSell") != nullptr; };
    const Point good = at("item1_image");
    const int coins = player()->getCoins();
    for (const float way : {-12.0f, -36.0f, -130.0f}) {
        press(good);
        EXPECT_TRUE(sells());
        move(good + Point{0, way * scale});
        EXPECT_FALSE(sells()) << "the finger scrolls";
        lift(good + Point{0, way * scale});
        seconds(0.5f);
    }
    tremble(good, 3);
    ASSERT_TRUE(sells());
    // Both points are taken while the bubble is open, since the button exists only then; they stay
    // in use after it has closed.
    const Point sell = at("btnSell"), beside = at("tableNode") + Point{-210, 170} * scale;
    press(sell);
    EXPECT_LT(memberOf(barn, "btnSell")->getScale(), 1);
    move(sell + Point{0, 60} * scale);
    EXPECT_EQ(memberOf(barn, "btnSell")->getScale(), 1) << "it sells nothing any more";
    lift(sell + Point{0, 60} * scale);
    scroll(sell, Point{0, 60} * scale);
    EXPECT_EQ(at("item1_image"), good) << "a finger on the bubble does not scroll the list";
    EXPECT_TRUE(sells());
    // This finger starts beside the bubble and ends on its button: that closes the bubble and
    // sells nothing.
    scroll(beside, sell - beside);
    EXPECT_FALSE(sells());
    EXPECT_EQ(player()->getCoins(), coins);
    seconds(0.5f);
    tremble(good, 0);
    tremble(sell, 3);
    EXPECT_GT(player()->getCoins(), coins);

    // A good in the third row, over which the button opens
    const int earned = player()->getCoins();
    // The point lies 60 to the left of the button's middle in the first bubble, and is tapped
    // twice without a pause: the first tap opens a bubble there, the second may not sell from it.
    const Point below = sell - Point{60, 0} * scale;
    seconds(0.5f);
    tremble(below, 0);
    ASSERT_TRUE(sells());
    tremble(below, 0);
    EXPECT_EQ(player()->getCoins(), earned) << "the second tap of a quick finger";
    EXPECT_TRUE(sells());
}
