// What time brings: each end is noticed within a minute, once, whether the player looks, has something open, is away or has not
// closed the game for days. The server hears of his farm often enough to tell what happened meanwhile, and never disturbs him.
#include "social/VisitWorld.h"

#include "PLDailyLoginManager.h"
#include "PLGameStateHandler.h"
#include "PLGridController.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOperationModel.h"
#include "PLNotificationManager.h"
#include "PLNotificationModel.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerUI.h"
#include "PLPostTimes.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRssItemDeleteLayer.h"
#include "PLSettingLayer.h"
#include "PLUserState.h"
#include "PLUtil.h"
#include "VXNSocialWrapper.h"

namespace {

class EndsTest : public VisitWorld {
protected:
    static constexpr std::int64_t HOUR = 3600, DAY = 86400;

    // The base class loads its farm before login() runs, so that first farm was loaded with nobody
    // logged in. game_ keeps the text of the saved game, because later cases overwrite what was
    // played and each startAnew() needs the same beginning.
    EndsTest() : VisitWorld("level10"), game_(Files::read(document("SampleGameState.json")).value_or("")) { login(); }
    static void login() { VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})"); }
    // The pack statuses live in the user defaults and not in the text of game_, so they are set by
    // hand, and before the farm is loaded. The requests are cleared last: what loading and login
    // sent is not counted for the case that follows.
    void startAnew(Configuration with) {
        for (const char* pack : {"starter_pack_status", "offer_pack_status", "multiplier_pack_status"})
            WTUserDefaults::sharedInstance()->setKeyValue(pack, -1);
        VisitWorld::startAnew(game_, with, LEFT);
        login();
        server.requests.clear();
    }

    // The id is the one given in login(). A request to the same address without a body carries no
    // game and is not counted.
    static bool isPost(const Server::Request& request) { return request.url.ends_with("user/1001/gamestate") && !request.body.empty(); }
    int posts() const { return static_cast<int>(std::ranges::count_if(server.requests, isPost)); }
    // The neighbours buy what was put up an hour ago, as the posted game says.
    static std::string salesIn(const std::string& posted) {
        const Ref<WTMap> game = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(posted));
        // A post without a list of sales leaves this null. The loop then does not run, and the
        // server answers with an empty list.
        const WTArray* sales = listIn(mapIn(game, "data"), "shop_items");
        const Ref<WTArray> sold = makeRef<WTArray>();
        for (std::size_t i = 0; sales && i < sales->count(); ++i) {
            auto* sale = sales->getValueAtIndex<WTMap>(i);
            if (WTMap::getIntValueForKey(sale, "status", 0) != kShopSlotOnSale) continue;
            // A sale of exactly 3600 seconds is sold, one of 3599 is not. Without a creation time
            // it counts from 0 and so is old enough.
            if (Clock::now() - WTMap::getLongValueForKey(sale, "created_at", 0) < HOUR) continue;
            // The entry is changed in the parsed copy of the post alone. The game learns of the
            // buyer only when the answer reaches it.
            sale->setInt("status", kShopSlotSold);
            sale->setString("buyer_id", "2001");
            sale->setString("buyer_name", "Rose");
            sold->addValue(sale);
        }
        return WTJsonUtil::getStringFromArray(sold);
    }
    void answerPosts() {
        // The list is taken out before anything is answered, since an answer may make the game
        // send again and that would change the list under the loop. New requests wait for the next
        // call, and those that are no posts are dropped unanswered.
        for (const Server::Request& request : std::exchange(server.requests, {})) {
            if (!isPost(request)) continue;
            const std::string body = R"({"Required":{"status":true,"statusCode":200,"time":)" + std::to_string(Clock::now()) +
                                     R"(,"statusMsg":"OK"},"Response":{"server_updates":{"shop_items":)" + salesIn(request.body) + "}}}";
            // The digest has to be made from exactly the text that is handed over, so the body is
            // finished first.
            WTNetworkHandler::postFetchSuccess(request.id, body, WTServerDigest::getDigest(body));
        }
    }
    // Steps are whole, so a rest smaller than a step still takes a full one. With a step of 30,
    // 3690 seconds are 123 steps, and a post sent in one of them is answered before the next
    // begins.
    void live(double seconds, float step = 1) {
        for (; seconds > 0; seconds -= step) {
            Director::shared()->stepWithoutDrawing(step);
            answerPosts();
        }
    }

    // Looks only at direct children of the main layer. It gives a number and not a yes or no, so
    // that a bubble put up twice fails the test.
    static int count(int tag) {
        return static_cast<int>(std::ranges::count_if(
            controller()->getMainLayer()->getChildren(), [tag](const Ref<Node>& child) { return child->getTag() == tag; }));
    }
    static PLShopSlotModel* sale() { return state()->getRoadsideShopMananger()->getSlotAtIndex(0); }
    // The same object goes into the slot and to the delta manager. Its creation time is the
    // present, from which salesIn() counts the hour, and 30 is the sum that the last test expects
    // to be paid out.
    static void putUpForSale() {
        const Ref<PLShopSlotModel> sale =
            makeRef<PLShopSlotModel>("1", "3_1_1", 0, 2, 30, kShopSlotOnSale, Clock::now(), player()->getFacebookId());
        state()->getRoadsideShopMananger()->updateSlotAtIndex(0, sale);
        PLDeltaManager::sharedDeltaManager(true)->addObject(sale, kObjectShopSlot);
    }
    static PLPeddlerUI* peddler() { return state()->getPeddlerManager()->getPeddler(); }

private:
    const std::string game_;
};

TEST_F(EndsTest, EachComesOnceAndInTime) {
    constexpr double A_MINUTE = 60, STEP = 30;
    const std::tm date = PLUtil::getLocalDate(Clock::now());
    // Seconds until the next local midnight, to the minute: at 22:15 that is 86400 - 60 * 1335 =
    // 6300. The seconds of the present minute are left out, so the result is up to 59 seconds late
    // and never early.
    const double midnight = static_cast<double>(DAY) - 60 * (60 * date.tm_hour + date.tm_min);
    const std::int64_t stay = PLPeddlerManager::getConstant("peddler_stay_time", PLPeddlerUI::USUAL_STAY);
    // Each row says how something begins and how long it lasts. ended() must give the value of
    // before soon after the beginning, and 1 once the time is over.
    const struct {
        const char* name;
        Configuration with;
        std::function<void()> begins;
        double lasts;                                     // seconds
        std::function<int()> ended;                       // how often
        // A sale needs longer than the others: nothing in the game ends it, it is learned from the
        // answer to the next post.
        double notice = A_MINUTE;                         // seconds after the end
        // Some rows don't start from 0. The starter pack gives -1 while its own item is on the HUD
        // and 1 when only the next offer is; both together give 0, which fits neither.
        int before = 0;
    } ends[] = {
        {"the day of a spin", PLAIN,
            [] {
                state()->getUserStats()->setDailyLoginUseTime(Clock::now());
                state()->getDailyLoginManager()->SetIsFreeBonusAvailed(true);
                // Whatever loading has put on the map goes first, so that the count finds only
                // what midnight brings.
                for (const int tag : {kTagMapDailyBonus, kTagMapDailyBubble}) controller()->getMainLayer()->removeChildByTag(tag);
            },
            midnight, [] { return state()->getDailyLoginManager()->needsPurchase() ? 0 : count(kTagMapDailyBonus); }},
        {"a sale", PLAIN, putUpForSale, HOUR, [] { return sale()->getStatus() == kShopSlotSold ? 1 : 0; }, PLPostTimes::WHILE_PLAYING},
        {"what the peddler has after a special order", PLAIN,
            [] {
                PLPeddlerModel* offer = state()->getPeddlerManager()->getPeddlerModel();
                // An arrival two days back makes the offer an old one. The special order has to
                // renew it, and after the stay a further arrival must be found, which is why this
                // row expects 1 before and after.
                offer->setArrivalTime(Clock::now() - 2 * DAY);
                state()->getPeddlerManager()->updatePeddlerWithItemId(false, "3_1_1", true);
                state()->getPeddlerManager()->loadPeddler();
                peddler()->doTradeWithPeddler(kPeddlerBought, "");
                ASSERT_FALSE(peddler()->isAway());
            },
            static_cast<double>(stay),
            [stay] { return state()->getPeddlerManager()->getPeddlerModel()->getArrivalTime() + stay >= Clock::now() ? 1 : 0; }, A_MINUTE,
            1},
        {"the starter pack", OFFERS, [] { ASSERT_TRUE(onHud("starterPackMenuItem_")); }, DAY,
            [] { return (onHud("offerPackMenuItem_") ? 1 : 0) - (onHud("starterPackMenuItem_") ? 1 : 0); }, A_MINUTE, -1},
    };
    for (const auto& end : ends) {
        // Built again for each row, because the functions refer to the row they run with.
        const std::pair<const char*, std::function<void()>> meanwhile[] = {
            {"he plays, in the fourth day of the game", [&] { live(end.lasts + end.notice + STEP, STEP); }},
            {"a popup is open", [&] {
                 popUps()->open(PLSettingLayer::getInstance(), kPopUpNoTag);
                 live(end.lasts + end.notice + STEP, STEP);
                 ASSERT_EQ(open().size(), 1u) << "and nothing over it";
                 popUps()->closePopUp(open().back());
                 // What was held back by the popup gets its minute only from the closing on.
                 live(A_MINUTE + STEP, STEP);
             }},
            {"he is away", [&] {
                 // With the step before it this makes 90 seconds of play, enough for a first post,
                 // so the server knows of the sale before he leaves.
                 live(A_MINUTE);
                 leave();
                 Clock::advance(end.lasts);
                 comeBack();
                 // No minute is granted here: a few seconds after the return the end must be
                 // noticed.
                 live(5);
             }},
        };
        for (const auto& [name, passes] : meanwhile) {
            SCOPED_TRACE(std::string(end.name) + " ends while " + name);
            startAnew(end.with);
            // Only the first way of passing time is preceded by three days of play. Whole days
            // keep the time of day, so the seconds until midnight still fit. The starter pack is
            // left out, as it lasts one day and would be over before the row begins.
            if (end.with == PLAIN && &passes == &meanwhile[0].second) live(3 * DAY, 4 * STEP);
            end.begins();
            live(STEP);
            // Guards against an end that comes too early, and against a beginning that did
            // nothing.
            EXPECT_EQ(end.ended(), end.before);
            passes();
            EXPECT_EQ(end.ended(), 1);
        }
    }
}


// Every ten minutes, whatever became of the post before; never from elsewhere, and never with a complaint.
TEST_F(EndsTest, TheServerHearsOfTheFarmWhileItIsPlayed) {
    constexpr float STEP = 10;
    // Forgets earlier requests and answers none, so a post stays open until the test itself calls
    // answerPosts().
    const auto postsIn = [this](double seconds) {
        server.requests.clear();
        for (; seconds > 0; seconds -= STEP) Director::shared()->stepWithoutDrawing(STEP);
        return posts();
    };
    EXPECT_EQ(postsIn(70), 1) << "nobody was logged in when the farm was loaded";
    answerPosts();
    EXPECT_EQ(postsIn(500), 0);
    // 500 and 120 seconds make 620, and the ten minutes are over within the second part.
    EXPECT_EQ(postsIn(120), 1);
    EXPECT_EQ(postsIn(660), 1) << "the one before was never answered";
    answerPosts();

    // Gives two numbers: posts sent while leaving, and posts sent on the return.
    const auto away = [this](double seconds) {
        server.requests.clear();
        leave();
        const int leaving = posts();
        Clock::advance(seconds);
        comeBack();
        return std::pair(leaving, posts() - leaving);
    };
    EXPECT_EQ(away(3600), std::pair(0, 1));
    // Twenty seconds are too short for another post, though the last one is still open. After
    // sixty it is sent again.
    EXPECT_EQ(away(20), std::pair(0, 0));
    EXPECT_EQ(away(60), std::pair(0, 1)) << "the one before was never answered";
    answerPosts();
    pass(0.2f);
    PLNotificationManager* reminders = PLNotificationManager::sharedNotificationManager(true);
    const char* maker = "1001_52";
    // An operation under way, with a reminder due in two hours, is what makes the game post
    // already on leaving.
    state()->getMakerOperationManager()->addSlotOperation(makeRef<PLMakerOperationModel>("2", maker, "3_1_1"), false);
    reminders->addNotification(makeRef<PLNotificationModel>(
        std::string(maker) + "|2", "Bread", 2 * HOUR, Clock::now(), 9, reminders->generateNotificationId(), kObjectMaker));
    const auto count = reminders->getNotifications()->count();
    EXPECT_EQ(away(20), std::pair(1, 0)) << "a reminder waits for it";
    answerPosts();

    // The clock of the phone jumps two hours ahead of the real time. Until it is set back nothing
    // is posted, and no dialog tells the player why.
    Clock::setWallClock(Clock::nowExact() + 2 * HOUR);
    EXPECT_EQ(postsIn(1300), 0);
    EXPECT_EQ(away(100), std::pair(0, 0));
    for (const Ref<Node>& child : Director::shared()->getRunningScene()->getChildren())
        EXPECT_FALSE(dynamic_cast<WTDialogView*>(child.get()));
    Clock::setWallClock(Clock::nowExact() - 2 * HOUR);
    EXPECT_EQ(postsIn(70), 1);
    answerPosts();

    // The operation is gone but its reminder is still listed; going on a visit has to drop it.
    state()->getMakerOperationManager()->deleteOperation(maker);
    goTo("2001");
    EXPECT_EQ(reminders->getNotifications()->count(), count - 1) << "what was taken calls nobody during the visit";
    EXPECT_EQ(postsIn(1300), 0);
    EXPECT_EQ(away(100), std::pair(0, 0));
    goHome();
    beginRestart();
    EXPECT_EQ(postsIn(50), 0);
}

// The player is about to take the good back, or to put up another one.
TEST_F(EndsTest, ASaleMayBeOverBeforeItsPopup) {
    for (const bool takesBack : {true, false}) {
        startAnew(PLAIN);
        putUpForSale();
        live(70);                                     // the server knows of it
        auto* board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
        popUps()->open(board, kPopUpRoadsideShop);
        // 70 and 3540 seconds make 3610: the hour is over, but no post has gone out since, so the
        // sale still stands as open.
        live(HOUR - 60, 30);
        ASSERT_EQ(sale()->getStatus(), kShopSlotOnSale);
        // Made while the good is on sale, this popup is out of date once the next post is answered
        // beneath it.
        auto* edited = PLRssItemDeleteLayer::getInstance(sale(), board);
        popUps()->open(edited, kPopUpNoTag);
        // Eleven minutes hold at least one post, and its answer reports the buyer.
        live(660, 5);
        ASSERT_EQ(sale()->getStatus(), kShopSlotSold);
        const int gems = player()->getBucks(), coins = player()->getCoins();
        // Neither button may touch a sold slot: it stays sold, and no gems are taken.
        if (takesBack) edited->trashButtonPressed();
        else edited->putOnAdButtonPressed();
        EXPECT_EQ(sale()->getStatus(), kShopSlotSold);
        EXPECT_EQ(player()->getBucks(), gems);
        board->cellPressed(0, {});
        EXPECT_EQ(player()->getCoins(), coins + 30);
        // Long enough for two more posts. The second press on the cell must then pay nothing.
        live(1300, 5);                                // the server may tell it again
        board->cellPressed(0, {});
        EXPECT_EQ(player()->getCoins(), coins + 30);
    }
}

}
