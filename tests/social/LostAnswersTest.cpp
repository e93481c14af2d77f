// A server that does what it is asked, and whose answer gets lost: the game asks again and hears that it was done already. That
// was the player himself, unless somebody else is named. The same refusal to a first try says that somebody was faster.
#include "VisitWorld.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLFacebookManager.h"
#include "PLHelpRequestQueue.h"
#include "PLObject.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLShopSlotModel.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersHelpManager.h"
#include "PLTrainOrdersManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUIRoadsideShop.h"
#include "PLUserState.h"
#include "VXNSocialWrapper.h"
#include "WTString.h"

namespace {

class LostAnswersTest : public VisitWorld {
protected:
    static constexpr int LOST = 6;
    enum Course { Own, SomebodyElse, SomebodyMeanwhile };         // who did it: the lost try, another before, another between both
    // The url is compared with the end of the requested one. The complaint is also what the test
    // looks for on the screen, so it must match the game's text exactly.
    struct Deed {
        const char* name;
        const char* url;
        int refusal;
        const char* complaint;                        // to the player when somebody else did it
        const char* farm;                             // whose; null: his own
        std::function<void()> act;
        const char* names = "";                       // where a refusal says who did it
        // Whether the books go back when somebody else was faster. If false, they stay as they
        // were right after the deed in every course.
        bool undone = true;
    };

    LostAnswersTest() : VisitWorld("level14") {
        Java::standIn("com/orv/wintrel/network/WTJNetworkHelper", "fetch", [this](const Java::Arguments& a) {
            const std::string url = std::get<std::string>(a.at(0));
            const int id = std::get<std::int32_t>(a.at(3));
            // Requests other than the deed's are granted, with the neighbour's farm where that is
            // asked for. Those of the deed are counted: in the course SomebodyElse the first is
            // refused already, in the other two the first is lost and the second refused. "nobody"
            // matches no farm, for deeds done at home.
            const std::string visited = deed_ && deed_->farm ? deed_->farm : "nobody";
            if (!deed_ || !url.ends_with(deed_->url))
                answer(id, 200, url.find("user/" + visited + "/gamestate") == std::string::npos ? "{}" : neighbour(visited));
            else if (++asked_ > 1 || course_ == SomebodyElse)
                answer(id, deed_->refusal, course_ == Own ? says("1001", "900", "Ann") : says("3001", "901", "Joe"));
            else
                WTNetworkHandler::postFailure(id, LOST);
            return Java::Value();
        });
    }
    std::string says(const std::string& id, const std::string& account, const std::string& name) const {
        // Without a key for the name the refusal tells nothing about who did it, and the game has
        // to judge by its own lost try.
        if (!*deed_->names) return "{}";
        // One object serves both keys: it has the fields of a helper and those of an account, and
        // the id 1001 is the one the player logs in with.
        return "{\"" + std::string(deed_->names) + R"(":{"helper_id":")" + id + R"(","facebook_id":")" + account +
               R"(","facebook_name":")" + name +
               R"(","state":4,"meta_id":"3_4_1","cid":"0","count":4,"reward_xps":1,"reward_coins":40,"reward_train_points":1}})";
    }
    static void answer(int id, int code, const std::string& response) {
        const std::string body = R"({"Required":{"status":)" + std::string(code == 200 ? "true" : "false") + R"(,"statusCode":)" +
                                 std::to_string(code) + R"(,"time":1800000000,"statusMsg":""},"Response":)" + response + "}";
        // The digest is made from the very text that is sent, so the body must not be changed
        // after it.
        WTNetworkHandler::postFetchSuccess(id, body, WTServerDigest::getDigest(body));
    }

    // All that a deed may give or take, as plain numbers, so that two moments can be compared as a
    // whole. A game without a list of sales counts as having none.
    Books books() const override {
        const auto game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        const WTArray* sales = listIn(mapIn(game, "data"), "shop_items");
        return {{"coins", player()->getCoins()}, {"gems", player()->getBucks()}, {"xp", static_cast<int>(player()->getExperience())},
            {"train points", static_cast<int>(state()->getUserStats()->getTrainPoints())}, {"bread", held("3_1_1")},
            {"milk", held("3_4_1")}, {"sales", sales ? static_cast<int>(sales->count()) : 0},
            {"connected", player()->getIsFacebookConnected()}};
    }
    // A count below zero is entered as none.
    static int held(const char* good) { return std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(good)); }
    // At home the first tree will do. On a visit it must be one for which help is on record, and
    // null is returned if there is none.
    static PLObject* tree() {
        const auto trees = Ref<WTArray>::adopt(state()->getFarmManager()->getCurrentFarm()->getTreesR());
        for (std::size_t i = 0; i < trees->count(); ++i)
            if (auto* one = trees->getValueAtIndex<PLObject>(i);
                !isVisiting() || state()->getTreeRevivalManager()->getHelpFor(one->getClientId()))
                return one;
        return nullptr;
    }
    static PLRoadSideShopLayer* board() {
        popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
        pass(0.5f);
        return PLControlLayer::sharedControlLayer(true)->getChildByTag<PLRoadSideShopLayer>(kPopUpRoadsideShop);
    }
    // The tree must have asked for help before it can be thanked for. That request has another
    // url, so it is granted and not counted.
    static void thankForTree() {
        state()->getTreeRevivalManager()->askForHelpForTree(tree());
        pass(0.5f);
        state()->getTreeRevivalManager()->removeHelpRequiredTree(tree(), true);
    }
    // The questions of the own train
    Ref<PLTrainOrdersHelpManager> questions_;
    // The order is marked as asked before the questions are filled from the orders. questions_
    // keeps their manager alive beyond the deed, while its answers are still to come.
    PLTrainOrderModel* ask() {
        PLTrainOrderModel* order = trainOrders()->getTrainOrderForId("0");
        order->setOrderState(kTrainOrderHelpAsked);
        questions_ = makeRef<PLTrainOrdersHelpManager>();
        questions_->populateModelsFromTrainOrders(trainOrders()->getOrdersMap());
        return order;
    }
    // The player himself tries again.
    void connect() {
        // Nothing repeats this request for him, so he makes the second try himself, except where
        // the first is refused already.
        for (int attempt = 0; attempt < (course_ == SomebodyElse ? 1 : 2); ++attempt) {
            PLFacebookManager::getSharedInstance(true)->SLSocialWrapperInstalledFriendsSuccess("{}", R"({"id":"900","name":"Ann"})");
            pass(0.5f);
        }
    }

    void play(const Deed& deed, Course course) {
        deed_ = nullptr;
        Clock::pin(LEFT);
        // Each run begins with the saved game that the first one found, whatever the run before
        // has written.
        WTFileUtil::writeStringToFile(first_, document("SampleGameState.json"));
        start();
        VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
        PLShopSlotModel* place = stall()->getSlotAtIndex(0);
        place->populate(makeRef<PLShopSlotModel>("1", "3_1_1", 0, 2, 30, kShopSlotOnSale, 5, ""));
        PLDeltaManager::sharedDeltaManager(true)->addObject(place, kObjectShopSlot);
        // Bread is used up and milk and gems get fixed amounts, so that what a deed changes shows
        // clearly in the books.
        PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey("3_1_1", held("3_1_1"), {});
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem("3_4_1", 4);
        player()->setBucks(9);
        deed_ = &deed;
        course_ = course;
        asked_ = 0;
        if (deed.farm) {
            ASSERT_TRUE(visits()->visitNeighbor(deed.farm));
            pass(3);
            ASSERT_TRUE(isVisiting());
        }
        const Books before = books();
        deed.act();
        // Taken before any time passes: what the game shows the player at once, without waiting
        // for the server.
        const Books after = books();
        pass(1);
        // When the first answer was lost and the refusal names nobody, the game can't tell that
        // another was faster and takes the deed for the player's own. With "helped_info" it reads
        // Joe's name, and SomebodyMeanwhile counts as somebody else.
        const bool own = course == Own || (course == SomebodyMeanwhile && !*deed.names);
        EXPECT_EQ(asked_, course == SomebodyElse ? 1 : 2);
        EXPECT_EQ(listed(books()), listed(own || !deed.undone ? after : before));
        if (*deed.complaint) { EXPECT_EQ(find(deed.complaint) == nullptr, own); }
        EXPECT_EQ(player()->getIsFacebookConnected(), own && deed.url == std::string("/register_fb"));
        // Nothing may be left over to be asked a third time.
        EXPECT_EQ(PLHelpRequestQueue::sharedQueue(true)->count(), 0u);
        EXPECT_FALSE(state()->getSocialPostInProgress());
        EXPECT_FALSE(state()->isPostingDisabled());
        const Books now = books();
        leave();
        kill();
        // The books must have been saved as they were shown, whether the deed was kept or undone.
        EXPECT_EQ(listed(books()), listed(now)) << "after the next start";
        end();
    }

    const std::string first_ = Files::read(document("SampleGameState.json")).value_or("");
    const Deed* deed_ = nullptr;
    Course course_ = Own;
    int asked_ = 0;
};

TEST_F(LostAnswersTest, WhatWasDoneAlreadyWasThePlayerHimself) {
    constexpr const char *SOLD = "Somebody was faster. This is sold already.", *WATERED = "Somebody has watered it already.",
                         *FILLED = "Somebody has filled this wagon already.";
    const auto buy = [] { board()->cellPressed(0, {300, 300}); };
    const auto water = [] { state()->getTreeRevivalManager()->reviveNeighborTree(tree()); };
    const auto fill = [] { ASSERT_TRUE(trainOrders()->checkAndFillOrderForOrderId("0", nullptr)); };
    // Some deeds appear with two codes, which must be treated alike. Help for a train comes a
    // third time with a refusal that names the helper.
    const Deed deeds[] = {{"a purchase", "/shop/purchase", 1005, SOLD, "2001", buy},
        {"a purchase", "/shop/purchase", 1004, SOLD, "2001", buy},
        {"help for a tree", "/revive/help", 1013, WATERED, "2001", water, "", false},
        {"help for a train", "/train/help", 1013, FILLED, "3001", fill}, {"help for a train", "/train/help", 1015, FILLED, "3001", fill},
        {"help for a train", "/train/help", 1015, FILLED, "3001", fill, "helped_info"},
        {"thanks for a tree", "/voucher/send", 1014, "This tree is gone.", nullptr, thankForTree, "", false},
        {"thanks for a wagon", "/train/send", 1014, FILLED, nullptr,
            [this] {
                PLTrainOrderModel* order = ask();
                questions_->removeHelpRequiredTrainOrder(order, true, 0);
            },
            "", false},
        {"a train that leaves", "/train/cancel", 1014, FILLED, nullptr,
            [this] {
                const Ref<WTArray> ids = makeRef<WTArray>();
                // ask() also makes questions_, so it has to run before the next line uses it.
                ids->addValue(makeRef<WTString>(ask()->getOrderId()));
                questions_->cancelAllHelpsOnOrders(ids, 1);
            },
            "", false},
        {"a connection", "/register_fb", 1021, "This farm is connected with the account of Joe.", nullptr, [this] { connect(); },
            "action_data"}};
    // Ten deeds in three courses make 30 runs, each with a start of its own.
    for (const Deed& deed : deeds)
        for (const Course course : {Own, SomebodyElse, SomebodyMeanwhile}) {
            SCOPED_TRACE(std::string(deed.name) + ", " + std::to_string(deed.refusal) + ", course " + std::to_string(course));
            play(deed, course);
        }
}

}
