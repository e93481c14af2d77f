// What the server offers: the list behind the news button, the offer for a level, the mega sale.
#include "loading/SeamsWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLCustomOfferManager.h"
#include "PLCustomOfferModel.h"
#include "PLCustomOfferPopUp.h"
#include "PLInAppOverlay.h"
#include "PLJsonManager.h"
#include "PLLevelOfferPopUp.h"
#include "PLText.h"
#include "WTArray.h"
#include "WTInAppCWrapper.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Label.h"

namespace {

// Each test starts from the saved game "level5" and plays the store by hand. A purchase has two
// halves: the game's request puts the product id into asked, and report() then tells the game that
// the store took the money for the last one. Between the two a test can touch other offers, as if
// the store were slow.
class OffersTest : public SeamsWorld {
protected:
    // The configuration must lie in the document folder before a test calls start(). buyProduct is
    // replaced by a note of its first argument, so no answer comes by itself.
    OffersTest() : SeamsWorld("level5") {
        WTFileUtil::writeStringToFile(
            Files::read(source() + "/build/deployment/gameConfigWithOffers.json").value_or(""), document("gameConfig.json"));
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments& a) {
            asked.push_back(std::get<std::string>(a.at(0)));
            return Java::Value();
        });
    }

    static PLCustomOfferManager* offers() { return state()->getCustomOfferManager(); }
    // Hands the feed to the manager without a download. A failed ASSERT_TRUE leaves this helper
    // but not the test, which then goes on with the former list.
    static void list(const std::string& feed, int version = 1) {
        const Ref<WTArray> entries = Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(feed));
        ASSERT_TRUE(entries);
        offers()->populateOffersData(entries, version);
    }
    static PLCustomOfferModel* offer(std::size_t index) { return offers()->getOffersData()->getValueAtIndex<PLCustomOfferModel>(index); }
    void report() const { WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked.back()); }
    template <class PopUp> static PopUp* open() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<PopUp*>(child.get())) return popUp;
        return nullptr;
    }
    Books books() const override {
        return {{"coins", player()->getCoins()}, {"gems", player()->getBucks()},
            {"axes", PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey("3_5_2")},
            {"planks", PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey("3_5_3")}};
    }

    std::vector<std::string> asked;
};

// The feed can arrive long after the store was told what there is.
TEST_F(OffersTest, TheStoreHearsOfProductsThatALateFeedBrings) {
    std::vector<std::vector<std::string>> told;
    Java::standIn("com/orv/wintrel/modules/InAppHelper", "configureProducts", [&told](const Java::Arguments& a) {
        told.push_back(std::get<std::vector<std::string>>(a.at(0)));
        return Java::Value();
    });
    const auto bring = [this](const char* offered) {
        WTFileUtil::writeStringToFile(offered, document("gameUpdates.json"));
        PLJsonManager::sharedPLJsonManager()->performLanguageChangeTasks();
    };
    start();
    PLInAppOverlay::releaseShared();
    told.clear();
    bring(R"({"offer_ver": 1, "offers": [{"bundleId": "first", "price": 1}]})");
    EXPECT_TRUE(told.empty());                            // nobody has bought or looked yet
    // From this call on the overlay is in use. The product named here is in no feed, so it has to
    // be remembered and told again together with later ones.
    PLInAppOverlay::sharedInstance(true)->configureProducts("level pack");
    told.clear();
    bring(R"({"offer_ver": 2, "offers": [{"bundleId": "first", "price": 1}]})");
    EXPECT_TRUE(told.empty());
    // A new product means one call that holds both "second" from the feed and "level pack" from
    // before, each once. The feed before it had a new version but no new product, so nothing was
    // told.
    bring(R"({"offer_ver": 3, "offers": [{"bundleId": "second", "price": 1}]})");
    ASSERT_EQ(told.size(), 1U);
    EXPECT_TRUE(std::ranges::count(told[0], "second") == 1 && std::ranges::count(told[0], "level pack") == 1);
}

TEST_F(OffersTest, OnlyWhatCanBeSoldIsListedAndNoNameLeavesItsFolder) {
    start();
    // Of the seven entries three stay. An entry without a price, one with offer_type -1, a plain
    // text and an empty object are dropped. A missing bundleId is no reason to drop one, so
    // {"price": 1} stays with an empty id. Neither is a price of 0 or a field of the wrong kind,
    // as in "b".
    list(
        R"([{"bundleId": "a", "price": 1, "offer_type": 2, "bgName": "../../document/own.png", "itemKeys": ["../../x", "3_5_3", "2_1_1/..", ""], "itemCount": 2},
             {"bundleId": "no price"}, {"price": 1}, {"bundleId": "no kind", "price": 1, "offer_type": -1}, "text", {},
             {"bundleId": "b", "price": 0, "itemKeys": "2_1_1", "des": [], "gems": "many"}])");
    ASSERT_EQ(offers()->getOffersData()->count(), 3U);
    EXPECT_EQ(offers()->getAllInAppIDs(), (std::vector<std::string>{"a", "", "b"}));
    EXPECT_EQ(offer(0)->getImageName(), "");
    EXPECT_EQ(offer(0)->getGetItemKeys(), std::vector<std::string>{"3_5_3"});
    PLControlLayer::sharedControlLayer(true)->newsPanelBtnClicked();
    pass(1);
    offers()->handleCellTap(offer(1));                    // nothing to buy
    EXPECT_TRUE(asked.empty());
    offers()->populateOffersData(nullptr, 1);
    EXPECT_EQ(offers()->getOffersData()->count(), 3U);
}

TEST_F(OffersTest, TheMarkShowsUntilAVersionWasSeen) {
    start();
    offers()->populateOffersData(nullptr, 6);
    EXPECT_FALSE(offers()->shouldShowOfferNotification()) << "there is nothing to see";
    // The order matters, as what was seen is carried from one case to the next: 7 is new, 7 again
    // was noted by updateNotificationStatus(), and 8 is new once more.
    for (const auto& [version, unseen] : {std::pair{7, true}, {7, false}, {8, true}}) {
        list(R"([{"bundleId": "a", "price": 1}])", version);
        EXPECT_EQ(offers()->shouldShowOfferNotification(), unseen) << version;
        offers()->updateNotificationStatus();
        EXPECT_FALSE(offers()->shouldShowOfferNotification());
    }
}

TEST_F(OffersTest, AnOfferShowsItsPriceAndTheOldOneStruckOut) {
    start();
    struct Case { std::string terms, price, old; };
    const Case cases[] = {{R"("price": 2.99, "price_orig": 5.99)", "$2.99", "$5.99"}, {R"("price": 12)", "$12", ""},
        {R"("price": 0, "price_orig": 5.99)", "", "$5.99"}};
    for (const auto& [terms, price, old] : cases)
        for (const std::string look : {"false", "true"}) {
            SCOPED_TRACE(terms + look);
            list(R"([{"bundleId": "a", "offer_type": 2, "itemKeys": ["2_1_1"], "gems": 5, "isWinterSale": )" + look + ", " + terms + "}]");
            const Ref<PLCustomOfferPopUp> popUp = PLCustomOfferPopUp::getInstance(offers(), offer(0));
            ASSERT_TRUE(popUp);
            for (const auto& [member, dollars] : {std::pair{"offPriceLbl", price}, {"origPriceLbl", old}}) {
                const auto* label = dynamic_cast<Label*>(memberOf(popUp, member));
                ASSERT_TRUE(label) << member;
                EXPECT_EQ(label->isVisible() ? label->getString() : "", dollars) << member;
            }
            // The line through the old price is the one child of its label, there even when the
            // label is hidden. It must be wider than the text itself, or some of the digits would
            // not be struck out.
            const auto* struck = dynamic_cast<Label*>(memberOf(popUp, "origPriceLbl"));
            ASSERT_EQ(struck->getChildren().size(), 1U);
            EXPECT_GT(struck->getChildren().front()->getContentSize().width, struck->getTextBounds().size.width);
        }
}

// Who pays for one thing gets that one, whatever he touches until the store has answered.
TEST_F(OffersTest, APurchaseUnderWayGivesWhatItWasFor) {
    start();
    list(R"([{"bundleId": "small", "price": 1, "itemKeys": ["2_1_1", "3_5_3"], "gems": 5, "itemCount": 2},
             {"bundleId": "large", "price": 9, "itemKeys": ["2_1_1"], "gems": 500},
             {"bundleId": "shown", "price": 9, "offer_type": 2, "itemKeys": ["2_1_1", "2_2_1", "3_5_3"], "gems": 50}])");
    Books expected = books();
    offers()->handleCellTap(offer(0));
    // This tap finds the store busy and must not ask. The next offer has offer_type 2, so its tap
    // opens a page instead, and the button on that page is refused too.
    offers()->handleCellTap(offer(1));
    offers()->handleCellTap(offer(2));
    ASSERT_TRUE(open<PLCustomOfferPopUp>());
    EXPECT_EQ(open<PLCustomOfferPopUp>()->numberOfCellsInTableView(nullptr), 2);
    offers()->btnBuyOfferPressed();
    EXPECT_EQ(asked, std::vector<std::string>{"small"});
    report();
    // The 5 gems belong to "2_1_1", and itemCount 2 counts for "3_5_3". With the 500 or 50 gems of
    // the other offers the books would not match.
    expected["gems"] += 5;
    expected["planks"] += 2;
    EXPECT_EQ(listed(books()), listed(expected));
    EXPECT_FALSE(open<PLCustomOfferPopUp>());
    EXPECT_TRUE(find(text("TEXT_SMALL_OFFER_PURCHASED")));
}

TEST_F(OffersTest, ALevelOfferComesUntilItIsBought) {
    start();
    // Levels from 10 to 39 are rounded down to a multiple of ten, so 25 gives 20 and 39 gives 30.
    // Below 10 and from 40 on the result is 0, which stands for no offer.
    for (const auto& [level, band] : {std::pair{9, 0}, {10, 10}, {19, 10}, {25, 20}, {39, 30}, {40, 0}})
        EXPECT_EQ(PLCustomOfferManager::getOfferLevelForLevel(level), band);
    for (const int level : {9, 40}) {                     // nothing is configured
        // True does not mean that something is shown. It comes back here with no offer on the
        // screen, so isShowingLevelOffer() has to be asked as well.
        EXPECT_TRUE(offers()->showLevelOfferForLevel(level));
        EXPECT_FALSE(offers()->isShowingLevelOffer());
    }
    EXPECT_TRUE(offers()->showLevelOfferForLevel(12));
    ASSERT_TRUE(offers()->isShowingLevelOffer());
    offers()->btnBuyOfferPressed();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(-1005);
    ASSERT_TRUE(offers()->isShowingLevelOffer());
    // 1 is also the default given here, so this holds both when the key was never written and when
    // it was left at 1. The failed purchase must not use up the offer.
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("level_offer_10", 1), 1);
    offers()->btnBuyOfferPressed();
    const Books before = books();
    report();
    EXPECT_EQ(books().at("gems"), before.at("gems") + 80);
    EXPECT_EQ(books().at("axes"), before.at("axes") + 6);
    EXPECT_FALSE(offers()->isShowingLevelOffer());
    EXPECT_FALSE(offers()->showLevelOfferForLevel(13));
    EXPECT_FALSE(offers()->isShowingLevelOffer());
}

TEST_F(OffersTest, TheMegaSaleRunsNoLongerAfterAClockThatWasAhead) {
    // A year ahead: 365 * 86'400 is 31'536'000 seconds. A sale begun under this clock starts in
    // the future once the clock is right.
    Clock::pin(LEFT + 365 * 86'400);
    start();
    offers()->deleteMegaSalePackFromUserState();
    ASSERT_TRUE(offers()->checkAndPersistSalePackModel());
    leave();
    Clock::pin(LEFT);
    // Coming back has to pull the start to the present or earlier. Otherwise the sale would last
    // up to a year longer.
    comeBack();
    EXPECT_LE(offers()->getMegaSale()->getPackageStartTime(), static_cast<std::int64_t>(LEFT));
}

// Its record begins once, on the own farm, and is that of the saved game from then on.
TEST_F(OffersTest, TheMegaSaleIsRecordedOnce) {
    start();
    offers()->deleteMegaSalePackFromUserState();
    WTUserDefaults::sharedInstance()->setKeyValue("megasale_status", 0);
    state()->setGameMode(kModeVisiting);
    EXPECT_FALSE(offers()->checkAndPersistSalePackModel());
    state()->setGameMode(kModeOwnFarm);
    EXPECT_TRUE(offers()->checkAndPersistSalePackModel());
    EXPECT_FALSE(offers()->checkAndPersistSalePackModel());
    const std::int64_t begun = offers()->getMegaSale()->getPackageStartTime();
    // The record has to be on disk before kill(). The clock moves by more than a day in between,
    // so a sale that began anew would show another start.
    state()->getGameStateHandler()->saveNow();
    Clock::pin(LEFT + 100'000);
    kill();
    ASSERT_TRUE(offers()->getMegaSale());
    EXPECT_FALSE(offers()->checkAndPersistSalePackModel());
    EXPECT_EQ(offers()->getMegaSale()->getPackageStartTime(), begun);
    EXPECT_TRUE(offers()->shoulShowdSaleOfferPack());
    const Books before = books();
    offers()->megaSalePurchased();
    EXPECT_EQ(books().at("gems"), before.at("gems") + 500);
    EXPECT_EQ(books().at("planks"), before.at("planks") + 10);
    EXPECT_FALSE(offers()->shoulShowdSaleOfferPack());
    // Each turn takes a fresh map and removes one key, so the refusal is due to that key alone.
    // The purchase ended the sale but kept its record, from which these maps are made.
    for (const char* needed : {"price", "bundleId", "offer_starts", "duration"}) {
        const Ref<WTMap> incomplete = Ref<WTMap>::adopt(offers()->getMegaSale()->getMapR());
        incomplete->deleteValueForKey(needed);
        EXPECT_FALSE(makeRef<PLMegaSaleModel>()->populate(incomplete)) << needed;
    }
    offers()->loadModelFromServer(nullptr);               // another game, which has none
    EXPECT_FALSE(offers()->getMegaSale());
}

}
