// The currency store under the finger, and what videos and the offer wall pay.
#include "Films.h"
#include "loading/SeamsWorld.h"
#include "popups/LayoutChecks.h"

#include "PLAdsManager.h"
#include "PLEarnCurrencyBoard.h"
#include "PLEarnCurrencyPopUp.h"
#include "PLInAppOffersManager.h"
#include "PLInAppPopUp.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLResourceNeededInfo.h"
#include "WTInAppCWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

namespace {

// Plays the game with Java's purchase and video calls replaced: each product asked for lands in
// `asked`, each film started counts in `videos`, and the test itself gives the store's or the
// kit's answer.
class StoreTest : public SeamsWorld {
protected:
    StoreTest() : SeamsWorld("level10") {
        WTFileUtil::writeStringToFile(
            Files::read(source() + "/build/deployment/gameConfigWithOffers.json").value_or(""), document("gameConfig.json"));
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments& a) {
            asked.push_back(std::get<std::string>(a.at(0)));
            return Java::Value();
        });
        Java::standIn("com/orv/wintrel/modules/UtilHelper", "showSuperSonicRewardVideo", [this](const Java::Arguments&) {
            ++videos;
            return Java::Value();
        });
        start();
        // Closing a pop-up may take it out of the list being walked, so the children are copied
        // first, with a Ref that keeps each one alive meanwhile.
        for (const Ref<Node>& greeting : std::vector(PLControlLayer::sharedControlLayer(true)->getChildren()))
            popUps()->closePopUp(dynamic_cast<PLBasePopUp*>(greeting.get()));
        pass(1);
    }
    ~StoreTest() override { end(); }

    Books books() const override { return {{"coins", player()->getCoins()}, {"gems", player()->getBucks()}}; }

    template <class PopUp> PopUp* open(PopUp* popUp) {
        popUps()->open(popUp, kPopUpStore);
        pass(0.5f);
        return popUp;
    }
    // A missing label fails the test but doesn't stop it: the finger then goes to the default
    // point, and later checks may fail in turn.
    static Point middleOf(const std::string& text) {
        const Label* label = find(text);
        EXPECT_TRUE(label) << text;
        return label ? label->convertToWorldSpace({label->getContentSize().width / 2, label->getContentSize().height / 2}) : Point{};
    }
    void press(const std::string& text) {
        const Point at = middleOf(text);
        finger(TouchPhase::Began, at);
        finger(TouchPhase::Ended, at);
    }

    std::vector<std::string> asked;
    int videos = 0;
};

using Products = std::vector<std::string>;

// One pack at a time, and only when the finger lifts where it came down.
TEST_F(StoreTest, SellsWhatTheFingerChose) {
    PLInAppPopUp* store = open(PLInAppPopUp::getInstance(kPremiumGems));
    EXPECT_FALSE(find("Starter pack"));
    const Point pack = middleOf("Handful of gems"), other = middleOf("Chest of gems");
    // Two ways to buy nothing: a second finger taps another pack while the first still holds one
    // and is then cancelled, and a finger comes down on one pack but lifts on the other.
    finger(TouchPhase::Began, pack);
    finger(TouchPhase::Began, other, 1);
    finger(TouchPhase::Ended, other, 1);
    finger(TouchPhase::Cancelled, pack);
    finger(TouchPhase::Began, pack);
    finger(TouchPhase::Moved, other);
    finger(TouchPhase::Ended, other);
    EXPECT_EQ(asked, Products{});

    // The card on sale asks for the sale's own product. Until the store answers, the pop-up can't
    // be removed, another pack asks for nothing, and the back key leaves it open.
    press("Bag of gems");
    EXPECT_EQ(asked, Products{"gems_b_sale_20"});
    EXPECT_FALSE(store->canBeRemoved());
    press("Handful of gems");
    EXPECT_EQ(asked.size(), 1u);
    controller()->getMainLayer()->keyBackClicked();
    EXPECT_TRUE(store->getParent());

    // A failure frees the pop-up at once, but not the packs: a press in the same moment still asks
    // for nothing. Once the message is shown and removed, the next press sells again.
    WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(0);
    EXPECT_TRUE(store->canBeRemoved());
    press("Handful of gems");
    EXPECT_EQ(asked.size(), 1u) << "the second tap of a quick finger";
    pass(1);                                              // the store tells why
    popUps()->removeCurrentPopUp();
    pass(0.1f);
    press("Handful of gems");
    EXPECT_EQ(asked, (Products{"gems_b_sale_20", "gems_a"}));
}

// Before the player's eyes, also when he was away meanwhile: no timer of the game ran then.
TEST_F(StoreTest, SalesBeginAndEndWhileTheirCardIsShown) {
    // Each window lasts 100 seconds and starts in the future. Counted from LEFT, the first runs
    // from 100 to 200 and the second from 1100 to 1200, when the clock still stands at 200.
    auto begin = static_cast<std::int64_t>(LEFT) + 100;
    for (const bool store : {true, false}) {
        const std::string window = R"({"start_time":)" + std::to_string(begin) + R"(,"end_time":)" + std::to_string(begin + 100);
        PLInAppOffersManager::sharedInstance()->populate(Ref<WTMap>::adopt(
            WTJsonUtil::createWTMapFromString(window + R"(,"offer_data":{"2_1_2":{"rate":20,"offer_type":1}}})")));
        if (store) open(PLInAppPopUp::getInstance(kPremiumGems));
        else open(PLNotEnoughCurrencyPopUp::getInstance(makeRef<PLResourceNeededInfo>()));
        EXPECT_FALSE(find("$3.19"));
        for (const bool sale : {true, false}) {
            // The clock is set to the exact edges: at the start the sale is on, at the end it is
            // already over. A little more than a second lets the open card notice by itself.
            Clock::pin(static_cast<double>(sale ? begin : begin + 100));
            pass(1.1f);
            EXPECT_EQ(find("$3.19") != nullptr, sale);
        }
        press("Bag of gems");
        EXPECT_EQ(asked, Products{"gems_b"});
        asked.clear();
        // The purchase has to be answered, here with a failure, since a store that still waits
        // can't be removed and the next round needs a fresh pop-up.
        WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(0);
        pass(1);
        popUps()->removeAllPopUps();
        pass(0.5f);
        begin += 1000;
    }
}

// What a sale or a bonus betters stays to be read beside it, whatever it costs.
TEST_F(StoreTest, ARibbonCoversNoText) {
    for (const kGPremiumItemType currency : {kPremiumGems, kPremiumCoins}) {
        Node* store = open(PLInAppPopUp::getInstance(currency));
        auto* price = dynamic_cast<Label*>(memberOf(store, "itemPriceLabelCell2"));
        const Node* ribbon = memberOf(store, "itemOfferImageCell2");
        ASSERT_TRUE(price && ribbon && ribbon->isVisible());
        const auto* better = dynamic_cast<Label*>(memberOf(store, "itemOfferRateValueLabelCell2"));
        // Equality asks for both: white text must have an outline, and text of another colour must
        // have none.
        EXPECT_EQ(better->hasStroke(), better->getColor() == WHITE) << "the outline is dark";
        const Rect covered = ribbon->nodeToWorld().apply(Rect({}, ribbon->getContentSize()));
        // The empty text leaves the price as the store wrote it; the second round puts in a long
        // one, with spaces that don't break, as another country's price may look.
        for (const char* longer : {"", "1\u00a0234,99\u00a0$US"}) {
            if (*longer) price->setString(longer);
            for (const char* name : {"itemPriceLabelCell2", "itemValueLabelCell2", "titleLabelCell2"})
                EXPECT_FALSE(covered.intersects(LayoutChecks::placeOf(dynamic_cast<Label*>(memberOf(store, name)))))
                    << currency << " " << name;
        }
        popUps()->removeCurrentPopUp();
        pass(0.5f);
    }
}

// It ends while the game is away, and the finger is faster than the store's clock.
TEST_F(StoreTest, NobodyPaysForABonusThatIsOver) {
    open(PLInAppPopUp::getInstance(kPremiumCoins));
    ASSERT_TRUE(find("2,250"));
    // No pass() follows, so the card still shows the bonus when the finger comes down. The place
    // is kept in `pack` because the text it was found by is gone for the later taps.
    Clock::pin(LEFT + 2'000'000);
    const Point pack = middleOf("2,250");
    finger(TouchPhase::Began, pack);
    finger(TouchPhase::Ended, pack);
    EXPECT_EQ(asked, Products{});
    EXPECT_FALSE(find("2,250"));
    pass(1);
    finger(TouchPhase::Began, pack);
    finger(TouchPhase::Ended, pack);
    EXPECT_EQ(asked, Products{"coins_b"});
}

TEST_F(StoreTest, VideosPayWhatTheirButtonPromised) {
    const Ref<PLEarnCurrencyPopUp> popUp = open(PLEarnCurrencyPopUp::getInstance());
    const Books before = books();
    // The button's tag says what the film is to pay: 25 coins or 2 gems.
    const auto watch = [&](int currency) {
        const Ref<Node> button = makeRef<Node>();
        button->setTag(currency);
        popUp->showRewardedVideo(button, 0);
    };
    watch(kPremiumCoins);
    watch(kPremiumGems);                                  // too soon for a second one
    EXPECT_EQ(videos, 1);
    // A report without a watched film pays nothing and doesn't use up the promise: the next one
    // still pays the 25 coins.
    endFilm(kVideoAdNone);
    EXPECT_EQ(books(), before);
    endFilm(kVideoAdWatched);
    EXPECT_EQ(books(), (Books{{"coins", before.at("coins") + 25}, {"gems", before.at("gems")}}));
    pass(2.5f);
    watch(kPremiumGems);
    endFilm(kVideoAdWatched);
    EXPECT_EQ(books(), (Books{{"coins", before.at("coins") + 25}, {"gems", before.at("gems") + 2}}));
    popUp->closeButtonPressed();
    // No film was asked for since the last payment, so this report pays nothing.
    endFilm(kVideoAdWatched);
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 2);
}

// The offer wall names all gems ever earned. They are paid once, on this device and after a new installation.
TEST_F(StoreTest, OfferWallPaysTheDifference) {
    // 25 gems count as paid already, so a total of 40 pays 15. The same total again, or a smaller
    // one, pays nothing.
    WTUserDefaults::sharedInstance()->setKeyValue("GemsOW", 25);
    const int before = player()->getBucks();
    const auto report = [&](int total) {
        PLEarnCurrencyPopUp::getInstance()->onOfferWallAdResponse(total, total);
        return player()->getBucks() - before;
    };
    EXPECT_EQ(report(40), 15);
    EXPECT_EQ(report(40), 15);
    EXPECT_EQ(report(30), 15);
    leave();
    kill();
    // The cleared key plays the new installation. 40 still pays nothing and 50 pays the 10 on top,
    // which makes 25, so the total has to be known from elsewhere than this key.
    WTUserDefaults::sharedInstance()->setKeyValue("GemsOW", 0);
    EXPECT_EQ(report(40), 15);
    EXPECT_EQ(report(50), 25);
}

TEST_F(StoreTest, BoardTakesOnlyItsOwnTaps) {
    lookAt({31, 5});
    auto* board = controller()->getMainLayer()->getChildByTag<PLEarnCurrencyBoard>(kTagMapEarnBoard);
    ASSERT_TRUE(board);
    // The points are in the board's own coordinates: -10 lies left of its edge and is not taken,
    // (80, 90) lies on it.
    const auto tapBoard = [&](Point at) { return board->handleSingleTouchEvent({31, 5}, board->convertToWorldSpace(at)); };
    EXPECT_FALSE(tapBoard({-10, 50}));
    EXPECT_TRUE(tapBoard({80, 90}));
    EXPECT_TRUE(tapBoard({80, 90}));                      // while it still moves
    pass(0.5f);
    // Both taps were taken, yet one film was started.
    EXPECT_EQ(videos, 1);
    const int gems = player()->getBucks();
    endFilm(kVideoAdWatched);
    EXPECT_EQ(player()->getBucks(), gems + 2);
}

}
