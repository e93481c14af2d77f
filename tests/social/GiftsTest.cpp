// Gifts: cards are credited once, each gift is paid once and comes once, whatever happens while the postman walks.
#include "Unsaved.h"
#include "loading/SeamsWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLDeltaManager.h"
#include "PLGiftBox.h"
#include "PLGiftManager.h"
#include "PLGiftPaperLayer.h"
#include "PLGridController.h"
#include "PLTrainOrdersManager.h"
#include "PLTutorialManager.h"
#include "PLUIGiftBox.h"
#include "PLSocialMessageManager.h"
#include "PLVoucherManager.h"
#include "PLVGGiftCatalogItem.h"
#include "VXNSocialWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"

#include <algorithm>

namespace {

// Each test begins on the saved farm "level10". Cards come in through send(), gifts are ordered
// through the gift manager or its book, and time is passed until boxes stand on the grid, where
// boxAt() finds them. Gems, cards, tools and boxes are the sums by which a loss or a double
// payment shows.
class GiftsTest : public SeamsWorld {
protected:
    GiftsTest() : SeamsWorld("level10") { start(); }
    // The sums that are compared across an interruption. Opening a box moves something from
    // "boxes" to "tools" or "gems", so both sides of that step are in here.
    Books books() const override {
        return {{"gems", player()->getBucks()}, {"cards", player()->getVouchers()}, {"tools", tools()}, {"boxes", boxes()}};
    }
    // Counts the boxes in the game state that would be saved, not those on the grid. Without the
    // data or the list it is 0.
    static int boxes() {
        const Ref<WTMap> game = Ref<WTMap>::adopt(PLDeltaManager::sharedDeltaManager(true)->getGameStateDeltaR());
        const auto* data = game->getValueForKey<WTMap>("data");
        const auto* list = data ? data->getValueForKey<WTArray>("gift_boxes") : nullptr;
        return list ? static_cast<int>(list->count()) : 0;
    }
    // Adds up what the storage holds under 3_5_1 to 3_5_8. A negative count is taken as zero, so
    // that it cannot hide a tool of another kind.
    static int tools() {
        int held = 0;
        for (int i = 1; i <= 8; ++i)
            held += std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey("3_5_" + std::to_string(i)));
        return held;
    }
    static PLGiftManager* gifts() { return state()->getGiftManager(); }
    // The tests look for boxes at x 18 and 19 in this row. Null comes back for an empty cell and
    // also for an object of another type.
    static PLUIGiftBox* boxAt(int x) {
        return dynamic_cast<PLUIGiftBox*>(PLGridController::sharedPLGridController()->getUIObjectAtModelPoint({x, 16}));
    }
    // Takes both steps of a delivery: the manager loads the list, then credits what is new against
    // the time stored with the player. The cards are wrapped in an object because the parser
    // returns a map.
    static void send(const std::string& cards) {
        const auto map = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"v":)" + cards + "}"));
        state()->getVoucherManager()->loadFromServer(map->getValueForKey<WTArray>("v"));
        state()->getVoucherManager()->updateUserVoucherInfo(player()->getVoucherTimeStamp());
    }
    static std::string firstGift() {
        return Ref<WTArray>::adopt(gifts()->getAvailableGiftsR())->getValueAtIndex<PLVGGiftCatalogItem>(0)->getKey();
    }
};

TEST_F(GiftsTest, CardsAreCreditedOnce) {
    const int before = player()->getVouchers();
    send(R"([{"amount":3,"ts":100},{"amount":2,"ts":300}])");
    EXPECT_EQ(player()->getVouchers(), before + 5);
    EXPECT_TRUE(gifts()->isAnyNewGiftCard());
    // The first two are known by their times and bring nothing. The third has no amount, and its
    // time must not be noted either.
    send(R"([{"amount":3,"ts":100},{"amount":2,"ts":300},{"ts":301}])");
    EXPECT_EQ(player()->getVouchers(), before + 5);
    // 301 is still open, since the card without an amount did not use it up. 3 - 1 = 2 are added
    // to the 5 from before, which makes 7.
    send(R"([{"amount":3,"ts":301},{"amount":-1,"ts":302}])");
    EXPECT_EQ(player()->getVouchers(), before + 7);
}

// Cards that are dated later would hide all that follow, or pay twice.
TEST_F(GiftsTest, ACardThatIsDatedLaterComesInItsTimeAndHidesNoOther) {
    const int before = player()->getVouchers();
    const std::int64_t now = Clock::now();
    const auto card = [](int amount, std::int64_t time) {
        return R"({"amount":)" + std::to_string(amount) + R"(,"ts":)" + std::to_string(time) + "}";
    };
    const auto isPost = [](const Server::Request& one) { return one.url.ends_with("/gamestate") && !one.body.empty(); };
    // Finds the game's own post of its state and answers it with these cards and the digest of the
    // body. The list of requests is emptied afterwards, so that the next search meets a new post.
    const auto answerPost = [&](const std::string& cards) {
        const auto post = std::ranges::find_if(server.requests, isPost);
        ASSERT_NE(post, server.requests.end());
        const std::string body =
            R"({"Required":{"status":true,"statusCode":200,"time":0,"statusMsg":"OK"},"Response":{"server_updates":{"vouchers":[)" + cards +
            "]}}}";
        WTNetworkHandler::postFetchSuccess(post->id, body, WTServerDigest::getDigest(body));
        server.requests.clear();
        pass(0.2f);
    };
    VXNSocialWrapper::sharedInstance()->onLoginSuccess(R"({"id":"1001","userType":"3"})");
    // One card is long past, the other is dated 20 seconds ahead. Only the 3 are credited, and the
    // stored time stops at 100, so that cards dated in between can still come.
    const std::string first = card(3, 100) + "," + card(5, now + 20);
    send("[" + first + "]");
    EXPECT_EQ(player()->getVouchers(), before + 3);
    EXPECT_EQ(player()->getVoucherTimeStamp(), 100);
    // After 19 seconds the later card is not due and nothing is posted. Two seconds more pass its
    // time, and the game asks by itself.
    pass(19);
    EXPECT_TRUE(std::ranges::none_of(server.requests, isPost));
    pass(2);
    // The card at now + 10 is older than the one that was waited for, yet it counts as well: 3 + 5
    // + 1 = 9.
    answerPost(first + "," + card(1, now + 10));      // sent meanwhile
    EXPECT_EQ(player()->getVouchers(), before + 9);
    Clock::pin(946'684'800);                          // an empty battery
    // The clock is far behind, and the 7 are not credited yet. The stored time must not fall back
    // with the clock, or the 3 of time 100 would be paid again.
    send("[" + card(3, 100) + "," + card(7, now + 21) + "]");
    EXPECT_EQ(player()->getVoucherTimeStamp(), now + 20);
    leave();
    Clock::pin(static_cast<double>(now) + 100);
    comeBack();
    // Now the clock is past now + 21, so the 7 are due: 9 + 7 = 16, and the card of time 100 adds
    // nothing.
    answerPost(card(3, 100) + "," + card(7, now + 21));
    EXPECT_EQ(player()->getVouchers(), before + 16);
}

// What friends send carries the server's time.
TEST_F(GiftsTest, AClockThatIsBehindKeepsNoCardBack) {
    const int before = player()->getVouchers();
    const std::int64_t now = Clock::now();
    const std::string card = R"([{"amount":3,"ts":)" + std::to_string(now - 5) + "}]";
    // Fetches messages just for the sake of the "time" in the answer, by which the game learns how
    // late it is at the server.
    const auto hearFromServer = [this](std::int64_t time) {
        PLSocialMessageManager::getSharedInstance(true)->getMessagesFromServer();
        server.answer(R"({"Required":{"status":true,"statusCode":200,"time":)" + std::to_string(time) +
                      R"(,"statusMsg":"OK"},"Response":{"messages":[],"has_more":false}})");
    };
    // The server was last heard at now - 6 and the card is dated now - 5, one second later. The
    // player's clock is a day behind and cannot vouch for it either.
    hearFromServer(now - 6);
    Clock::pin(static_cast<double>(now) - 86'400);
    send(card);
    EXPECT_EQ(player()->getVouchers(), before) << "this one is dated later by any clock";
    hearFromServer(now);
    // An answer with time 0 must not undo the better one before it, or the card would be held back
    // again.
    hearFromServer(0);
    send(card);
    EXPECT_EQ(player()->getVouchers(), before + 3);
    send(card);
    EXPECT_EQ(player()->getVouchers(), before + 3);
}

TEST_F(GiftsTest, TwoBoxesStandAndTheThirdWaits) {
    // Three gifts for two places: the third has to wait until one of the boxes is gone.
    for (const std::string& gift : {firstGift(), firstGift(), std::string("2_9_2")}) gifts()->handleGiftPurchase(gift);
    EXPECT_EQ(unsaved(), "");
    EXPECT_FALSE(boxAt(18));
    pass(400);
    ASSERT_TRUE(boxAt(18));
    ASSERT_TRUE(boxAt(19));
    const int before = tools();
    // Held by a reference, because the box is touched a second time after the first touch has
    // opened it.
    const Ref<PLUIGiftBox> box = boxAt(18);
    box->handleTouch();
    box->handleTouch();
    EXPECT_EQ(tools(), before + 2) << "two tools, once";
    // The tap on the opening box clears its cell, and with that the place for the waiting gift.
    gifts()->handleGiftAnimationTapped({18, 16});
    EXPECT_FALSE(boxAt(18));
    pass(200);
    ASSERT_TRUE(boxAt(18)) << "the third one";
    const int gems = player()->getBucks();
    boxAt(18)->handleTouch();
    EXPECT_EQ(player()->getBucks(), gems + 2) << "which come with it";
    EXPECT_EQ(unsaved(), "");
}

TEST_F(GiftsTest, AGiftThatWasOnItsWayWhenTheGameWasLeftIsThereAnHourLater) {
    for (int i = 0; i < 2; ++i) gifts()->handleGiftPurchase(firstGift());
    const auto away = [this](double time) {
        leave();
        Clock::advance(time);
        comeBack();
    };
    pass(10);
    away(1);
    EXPECT_FALSE(boxAt(18)) << "he is still on the road";
    // An hour would be enough for both gifts, but only the one that was on its way has arrived.
    // The second sets out after the return and needs the minute below.
    away(3600);
    EXPECT_TRUE(boxAt(18));
    EXPECT_FALSE(boxAt(19));
    pass(60);
    EXPECT_TRUE(boxAt(19)) << "the second one comes as ever";
    EXPECT_EQ(boxes(), 2);
}

// The farm was loaded before the player knew the train: they come later, and only once.
TEST_F(GiftsTest, BoxesStandAsSoonAsTheFirstTrainIsKnown) {
    for (int i = 0; i < 2; ++i) gifts()->handleGiftPurchase(firstGift());
    pass(400);
    ASSERT_TRUE(boxAt(18) && boxAt(19));
    player()->setLevel(state()->getTrainOrdersManager()->getTrainUnlockLevel());
    // The second flag word holds the steps from 32 on, so step n sits at bit n - 32. Clearing it
    // makes the train unknown again, and the state is saved before kill() so that the next start
    // finds it like that.
    player()->updateTutorialFlag2(player()->getTutorialFlag2() & ~(1U << (kStepTrainIntro - 32)));
    state()->getGameStateHandler()->saveNow();
    kill();
    ASSERT_FALSE(boxAt(18));
    state()->getTutorialManager()->setDone(kStepTrainIntro);
    settle(true);
    // The first minute brings the boxes back. The second shows that they are not put up once more:
    // the state still holds two.
    for (const int minutes : {1, 2}) {
        SCOPED_TRACE(minutes);
        pass(60);
        EXPECT_TRUE(boxAt(18) && boxAt(19));
        EXPECT_EQ(boxes(), 2);
    }
}

TEST_F(GiftsTest, AGiftThatWasRefusedNeverComes) {
    player()->setBucks(0);
    const Ref<PLGiftPaperLayer> book = PLGiftPaperLayer::getInstance();
    ASSERT_TRUE(state()->getPopUpManager()->open(book, kPopUpGiftCatalogue));
    book->handleGiftPurchase(0);
    // The player has no gems and turns the offer down. That has to drop the pending gift, or the
    // call after it would still deliver one.
    book->resourceNeededCallback(false, 0);
    gifts()->handlePurchaseForPendingGift();
    pass(200);
    EXPECT_FALSE(boxAt(18));
}

TEST_F(GiftsTest, CardsThatComeDuringTheOfferStay) {
    send(R"([{"amount":1,"ts":100}])");
    const Ref<PLGiftPaperLayer> book = PLGiftPaperLayer::getInstance();
    ASSERT_TRUE(popUps()->open(book, kPopUpGiftCatalogue));
    book->handleGiftPurchase(0);
    send(R"([{"amount":5,"ts":200}])");
    pass(2.5f);
    EXPECT_TRUE(find(std::to_string(player()->getVouchers()), book)) << "the book counts them too";
    const Books before = books();
    settle(true);
    // Expected is a payment in cards alone: the price is taken from the cards that came meanwhile,
    // one box is added, and the gems stay as they were.
    Books paid = before;
    paid["cards"] -= gifts()->getGiftItemForKey(firstGift())->getNoOfVoucher();
    paid["boxes"] += 1;
    EXPECT_EQ(listed(books()), listed(paid));
}

// Cards, gems, boxes and what is in them, through every interruption.
TEST_F(GiftsTest, NothingIsLostOnTheWay) {
    // The constructor has started a game already. It is ended here, before playAll runs its own
    // scenes.
    end();
    const auto choose = [] {
        const Ref<PLGiftPaperLayer> book = PLGiftPaperLayer::getInstance();
        popUps()->open(book, kPopUpGiftCatalogue);
        book->handleGiftPurchase(0);
    };
    // The last function of a scene prepares it: four cards for a plain purchase, one card for the
    // way through the offer, and a box that has arrived for the opening. The interruptions then
    // fall into the action.
    playAll({{"a gift for cards", choose, true, [] { send(R"([{"amount":4,"ts":100}])"); }},
             {"a gift without enough cards", choose, false, [] { send(R"([{"amount":1,"ts":100}])"); }, true},
             {"a box that is being opened", [] { if (boxAt(18)) boxAt(18)->handleTouch(); }, true, [] {
                  gifts()->handleGiftPurchase(firstGift());
                  pass(60);
              }}},
            interruptions());
}

TEST_F(GiftsTest, AnAnimatedBoxTakesItsObjectAlong) {
    for (int i = 0; i < 3; ++i) gifts()->handleGiftPurchase(firstGift());
    pass(400);
    ASSERT_TRUE(boxAt(18));
    // The picture belongs to the box object it is made for. When its removal effect ends, that
    // object has to leave the grid too, or the third gift would find no free place.
    const Ref<PLGiftBox> picture = PLGiftBox::getInstance(boxAt(18));
    boxAt(18)->addChild(picture);
    pass(1);
    ASSERT_TRUE(boxAt(18)) << "it has only appeared";
    picture->playRemovalEffect();
    pass(1);
    EXPECT_FALSE(boxAt(18));
    pass(200);
    EXPECT_TRUE(boxAt(18)) << "the third one";
}

}
