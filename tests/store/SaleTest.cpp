// Sales run in their windows of time, once each, and a price is never raised or turned into a gift of money.
#include "storage/StorageWorld.h"

#include "KVDiscountManager.h"
#include "KVDiscountModel.h"
#include "PLDecorationItemSaleManager.h"
#include "PLDecorationItemSaleModel.h"
#include "PLGameConstants.h"
#include "PLGameStateHandler.h"
#include "PLItemSaleModel.h"
#include "PLLevelUpPopUp.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLSpecialOfferManager.h"
#include "PLSpecialOfferPopUp.h"
#include "PLUIFeaturedItem.h"
#include "PLUserState.h"
#include "PLWaitLimits.h"

namespace {

// Each test writes a configuration into the game constants, asks the managers what they make of
// it, and moves the clock or loads a saved game to see when an offer ends. map() turns TIME into
// real seconds; offerItem() and configureDiscount() build on it and must run before a manager is
// asked. Asking for the item sale with false may begin it, while true only looks at one that
// exists. A sale's duration starts with checkAndStartCurrentOffer(), not with its window.
class SaleTest : public StorageWorld {
protected:
    explicit SaleTest(bool window = false) : StorageWorld({.window = window}) {}

    // "TIME" stands for the clock's first second, so that "TIME+5" is five seconds later.
    static Ref<WTMap> map(std::string json) {
        for (std::size_t at; (at = json.find("TIME")) != std::string::npos;) {
            std::size_t end = at + 4;
            // A shift is read only behind a sign, so plain TIME is START itself and TIME-1000 is
            // START less 1000. The loop below then skips sign and digits, so that they are
            // replaced too. The new text holds no TIME, and so the outer loop ends.
            const long shift =
                end < json.size() && (json[end] == '+' || json[end] == '-') ? std::strtol(json.c_str() + end, nullptr, 10) : 0;
            while (end < json.size() && (json[end] == '+' || json[end] == '-' || std::isdigit(static_cast<unsigned char>(json[end]))))
                ++end;
            json.replace(at, end - at, std::to_string(START + shift));
        }
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    }
    static void configure(const std::string& json) {
        const Ref<WTMap> configuration = map(json);
        ASSERT_TRUE(configuration) << json;
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(configuration);
    }
    static void configureCustom(const char* key, WTMap* value) {
        const Ref<WTMap> custom = makeRef<WTMap>(), configuration = makeRef<WTMap>();
        custom->set(key, value);
        configuration->set("CustomConfig", custom);
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(configuration);
    }
    // A sale that everybody gets for a while, but for what is named.
    static void offerItem(const std::string& differs = "{}") {
        const Ref<WTMap> sale = map(R"({"meta_id":"3_5_1","count":5,"discount":30,"min_level":1,"offer_duration":3600,
            "start_time":TIME-1000,"end_time":TIME+1000,"type":1,"platform":[1,2,3]})"), own = map(differs);
        ASSERT_TRUE(sale && own) << differs;
        // Only keys at the top are replaced, each with its whole value, so a case names no more
        // than what it changes.
        for (const auto& [key, value] : *own) sale->setKeyValue(key, value);
        configureCustom("specialItemSale", sale);
    }
    // A list of two, of which one is offered with level 4.
    static void configureDiscount() {
        const std::string terms =
            R"("starter_pack_gems":80,"starter_pack_coins":800,"starter_pack_deco_item_key":"1_1_2","starter_pack_bundle_id":"discount_a","starter_pack_price":5.99,
            "starter_pack_discount_rate":50,"starter_pack_discounted_price":2.99,"starter_pack_expire_after":600,"starter_pack_is_enable":true,"level_required":4)";
        // Both entries have the same terms, so a test does not depend on which of them is picked.
        std::string list = "{" + terms + "}";
        list += ",{" + terms + "}";
        configure(R"({"CustomConfig":{"kvDiscount_offer_list":[)" + list + "]}}");
    }
    static PLSpecialItemsSaleManager* sales() { return state()->getSpecialItemsSaleManager(); }
    static bool isOffered() { return sales()->checkAndGetActiveSaleItemData(false)->isActive(); }
};

TEST_F(SaleTest, AnItemIsOfferedWhereTheConfigurationSaysSo) {
    // Both ends of the window belong to it: START may be its first or its last second. A discount
    // of 100 passes, but 101, 0 and less do not. Types 0 and 2 and a list of platforms without 2
    // bring nothing.
    const std::pair<const char*, bool> cases[] = {{"{}", true}, {R"({"start_time":TIME})", true}, {R"({"end_time":TIME})", true},
        {R"({"start_time":TIME+1})", false}, {R"({"end_time":TIME-1})", false}, {R"({"min_level":50})", false}, {R"({"type":0})", false},
        {R"({"type":2})", false}, {R"({"platform":[1,3]})", false}, {R"({"discount":100})", true}, {R"({"discount":101})", false},
        {R"({"discount":0})", false}, {R"({"discount":-30})", false}, {R"({"count":0})", false}};
    for (const auto& [differs, offered] : cases) {
        offerItem(differs);
        // A new manager for each case, because a sale that one case has begun would reach into the
        // next. It leaves the scheduler before its last reference goes.
        const auto manager = makeRef<PLSpecialItemsSaleManager>();
        EXPECT_EQ(manager->checkAndGetActiveSaleItemData(false)->isActive(), offered) << differs;
        EXPECT_FALSE(makeRef<PLSpecialItemsSaleManager>()->checkAndGetActiveSaleItemData(true)->isActive()) << "a peek makes no sale";
        manager->unscheduleAllSchedulers();
    }
    state()->setGameMode(kModeVisiting);              // the player's own records are not there
    offerItem();
    EXPECT_FALSE(makeRef<PLSpecialItemsSaleManager>()->checkAndGetActiveSaleItemData(false)->isActive());
    state()->setGameMode(kModeOwnFarm);
}

TEST_F(SaleTest, AWindowBringsOneSaleWhoseTimeRunsFromTheFirstLook) {
    offerItem();
    ASSERT_TRUE(isOffered());
    Clock::advance(900);
    ASSERT_TRUE(isOffered());
    // The 3600 seconds begin with this call: 900 + 3600 = 4500 after START, so 4499 is still on
    // and 4500 is over.
    sales()->checkAndStartCurrentOffer();
    Clock::advance(3599);                             // beyond the window, but it began within
    sales()->checkAndStartCurrentOffer();             // a second look changes nothing
    EXPECT_TRUE(isOffered());
    Clock::advance(1);
    EXPECT_FALSE(isOffered());

    Clock::advance(1);
    // A different end makes it another window, although the start and the item are the same.
    offerItem(R"({"end_time":TIME+10000})");          // the next one
    EXPECT_TRUE(isOffered());
    sales()->checkAndStartCurrentOffer();
    sales()->expireCorrespondingOffers();
    EXPECT_FALSE(isOffered()) << "the window is still open";

    offerItem(R"({"end_time":TIME+10001})");          // one that nobody looks at
    EXPECT_TRUE(isOffered());
    // An offer that nobody has opened lasts until the end of its window plus its full duration,
    // 10,001 + 3,600 = 13,601 seconds after START. That second still counts.
    Clock::pin(static_cast<double>(START + 10'001 + 3600));
    EXPECT_TRUE(isOffered());
    Clock::advance(1);
    EXPECT_FALSE(isOffered());
}

TEST_F(SaleTest, TheMailboxBlinksUntilTheSaleEnds) {
    const auto* mailBox = dynamic_cast<PLUIFeaturedItem*>(state()->getFarmManager()->getFeatureItemForObjectType(kObjectMailBox));
    ASSERT_TRUE(mailBox);
    const Node* sign = mailBox->getImageNode()->getChildren().back();
    offerItem(R"({"offer_duration":10})");
    controller()->setVisibilityOfMailBoxBlinking();
    EXPECT_TRUE(sign->isVisible());
    sales()->checkAndStartCurrentOffer();
    // Nine steps of a second stay within the ten that the sale lasts, eighteen go beyond.
    for (const bool blinks : {true, false}) {
        for (int i = 0; i < 9; ++i) Director::shared()->stepWithoutDrawing(1);
        EXPECT_EQ(sign->isVisible(), blinks);
    }
}

TEST_F(SaleTest, AUsedSaleIsOverOnAllPlatformsAfterARestart) {
    offerItem();
    ASSERT_TRUE(isOffered());
    sales()->checkAndStartCurrentOffer();
    const auto restart = [](int platform) {
        const Ref<WTMap> saved = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        Java::standIn(HELPER, "getDevicePlatform", [platform](const Java::Arguments&) { return platform; });
        sales()->loadModelFromServer(saved->getValueForKey<WTMap>("data")->getValueForKey<WTArray>("special_item_list"));
    };
    Clock::advance(60);
    restart(2);
    // Loading keeps the time of the first look and does not begin anew: 3600 - 60 = 3540.
    EXPECT_EQ(sales()->checkAndGetActiveSaleItemData(true)->getOfferRemainingTime(), 3540);
    sales()->expireCorrespondingOffers();
    for (const int platform : {2, 1, 3}) {
        restart(platform);
        EXPECT_FALSE(isOffered()) << platform;
    }
}

TEST_F(SaleTest, ADecorationIsCheaperOnlyWithinItsWindow) {
    // Unlike the item sale, this window does not include its ends: a start or an end at TIME gives
    // no sale, so the open one reaches a second to each side.
    const std::string open = R"("is_sale_enable":true,"start_time":TIME-1,"end_time":TIME+1,"items_meta_key":["1_1_3"])";
    struct Case { std::string groups; int price; };
    // The full price is 25. 30 % off leaves 17.5, which becomes 18, 40 % leaves 15 and 100 %
    // leaves 0; -1 stands for no sale. A group that is switched off and one that is no map do not
    // disturb the others.
    const Case cases[] = {{R"("a":{"discount_rate":30,)" + open + "}", 18}, {R"("a":{"discount_rate":100,)" + open + "}", 0},
        {R"("a":{"discount_rate":101,)" + open + "}", -1}, {R"("a":{"discount_rate":-20,)" + open + "}", -1}, {R"("a":{)" + open + "}", -1},
        {R"("a":{"discount_rate":30,"is_sale_enable":true,"start_time":TIME,"end_time":TIME+1,"items_meta_key":["1_1_3"]})", -1},
        {R"("a":{"discount_rate":30,"is_sale_enable":true,"start_time":TIME-1,"end_time":TIME,"items_meta_key":["1_1_3"]})", -1},
        {R"("a":{"discount_rate":30,"is_sale_enable":true,"start_time":TIME-1,"end_time":TIME+1,"items_meta_key":["1_1_4"]})", -1},
        {R"("b":{"discount_rate":40,)" + open + R"(},"a":{"discount_rate":30,)" + open +
                R"(},"c":{"is_sale_enable":false,"items_meta_key":["1_1_3"]},"d":7)",
            15}};
    for (const auto& [groups, price] : cases)
        for (const bool enabled : {true, false}) {
            configure(R"({"decoration_items_sale":{"enable_all_sales":)" + std::string(enabled ? "true" : "false") + R"(,"sale_groups":{)" +
                      groups + "}}}");
            const auto manager = makeRef<PLDecorationItemSaleManager>();
            EXPECT_EQ(manager->isDecoSaleAvailable(), enabled);
            const auto sale = Ref<PLDecorationItemSaleModel>::adopt(manager->getValidDecoSaleModelForKeyR("1_1_3", 25));
            EXPECT_EQ(sale ? sale->getDiscountedPrice() : -1, enabled ? price : -1) << groups;
        }
}

class SpecialOfferTest : public SaleTest {
protected:
    SpecialOfferTest() : SaleTest(true) {
        Java::standIn("com/orv/wintrel/modules/InAppHelper", "buyProduct", [this](const Java::Arguments& a) {
            asked = std::get<std::string>(a.at(0));
            return Java::Value();
        });
    }
    // "{}", or what differs from an offer of 50 gems at 20 % off for who has bought none yet.
    static void configureOffer(const std::string& differs) {
        const Ref<WTMap> offer =
            map(R"({"master_flag":1,"min_level":1,"offer_duration":600,"master_duration":{"start_time":TIME-1000,"end_time":TIME+1000},
            "platform":[1,2,3],"spending_behaviour":{"non_spender":{"max_gems":500,"discount":20,"bundle_id":"2_1_1"},"2_1_1":{"discount":20,"bundle_id":"gems_b"}}})");
        const Ref<WTMap> own = map(differs);
        ASSERT_TRUE(offer && own) << differs;
        for (const auto& [key, value] : *own) offer->setKeyValue(key, value);
        configureCustom("specialOffers", offer);
    }
    static PLSpecialOfferManager* offers() { return state()->getSpecialOfferManager(); }
    // Null means that no offer was shown. The layer holds the pop-up, so a test that closes it
    // needs a Ref of its own to look at it afterwards.
    PLSpecialOfferPopUp* greet() {
        offers()->checkConditionToShowPopUp();
        popUps()->showStartUpPopUpIfAvailable();
        frames(1);
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<PLSpecialOfferPopUp*>(child.get())) return popUp;
        return nullptr;
    }
    // Without drawing, which takes most of the time.
    static void pass(int halfSeconds) {
        while (halfSeconds-- > 0) Director::shared()->stepWithoutDrawing(0.5f);
    }
    std::string asked;
};

TEST_F(SpecialOfferTest, IsMadeForWhomItSuits) {
    // The limit max_gems may be reached: with 500 gems in the purse, 500 lets the offer through
    // and 499 does not. Without the key there is no limit.
    purse(0, 500);
    // A bundle may be named by its key, as 2_1_1, which leads to gems_a, or by the product itself,
    // as gems_b. A key that leads to no product gives no offer.
    const std::pair<const char*, const char*> cases[] = {{"{}", "gems_a"}, {R"({"master_flag":0})", ""}, {R"({"min_level":50})", ""},
        {R"({"platform":[1,3]})", ""}, {R"({"platform":7})", ""},
        {R"({"master_duration":{"start_time":TIME+500,"end_time":TIME+900}})", ""},
        {R"({"master_duration":{"start_time":TIME-9,"end_time":TIME-1}})", ""},
        {R"({"spending_behaviour":{"non_spender":{"max_gems":499,"discount":20,"bundle_id":"2_1_1"}}})", ""},
        {R"({"spending_behaviour":{"non_spender":{"discount":20,"bundle_id":"gems_b"}}})", "gems_b"},
        {R"({"spending_behaviour":{"non_spender":{"discount":35,"bundle_id":"2_1_1"}}})", ""}, // the store has no such price
        {R"({"spending_behaviour":{"non_spender":{"discount":20,"bundle_id":"2_1_99"}}})", ""}, {R"({"spending_behaviour":{}})", ""}};
    for (const auto& [differs, product] : cases) {
        configureOffer(differs);
        // Loading nothing clears the offer of the case before, which would otherwise still run.
        offers()->loadModelFromServer(nullptr);
        const Ref<PLSpecialOfferPopUp> popUp = greet();
        EXPECT_EQ(popUp ? popUp->getProductId() : "", product) << differs;
        EXPECT_EQ(offers()->getOfferModel() != nullptr, popUp != nullptr) << differs;
        popUps()->removeStartUpPopUp();
    }
    configureOffer("{}");
    offers()->loadModelFromServer(nullptr);
    // The largest purchase so far chooses the group: with 50 gems the entry 2_1_1 counts in place
    // of non_spender.
    state()->getUserStats()->updateMaxPurchasedGems(50);
    const Ref<PLSpecialOfferPopUp> popUp = greet();
    ASSERT_TRUE(popUp);
    EXPECT_EQ(popUp->getProductId(), "gems_b") << "who has bought the first pack";
}

TEST_F(SpecialOfferTest, IsSoldOnceInItsWindow) {
    configureOffer("{}");
    Ref<PLSpecialOfferPopUp> popUp = greet();
    ASSERT_TRUE(popUp);
    pass(2);
    shot("special_offer_en");
    popUp->closeButtonPressed();
    EXPECT_FALSE(popUp->getParent());
    WTLocaleManager::sharedInstance()->configure(Files::fullPath("server_resources/2/4/9/2/wt_local_fr"));
    popUp = greet();                                  // it still runs
    ASSERT_TRUE(popUp);
    pass(2);
    shot("special_offer_fr");

    popUp->purchaseButtonPressed();
    EXPECT_EQ(asked, "gems_a_sale_20");
    // 700 seconds are past the 600 of the offer but within the window, which ends at 1000. So an
    // unanswered purchase is what keeps the pop-up, and further down only the record of the sale
    // can keep the offer away.
    Clock::advance(700);
    pass(4);
    EXPECT_TRUE(popUp->getParent()) << "the store has not answered yet";
    EXPECT_FALSE(popUp->canBeRemoved());
    popUp->inAppSuccessForIdentifierBeforeForcePost();
    popUp->inAppSuccessForIdentifier();
    EXPECT_FALSE(popUp->getParent());
    const Ref<WTMap> saved = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
    for (const int platform : {2, 1, 3}) {
        Java::standIn(HELPER, "getDevicePlatform", [platform](const Java::Arguments&) { return platform; });
        offers()->loadModelFromServer(saved->getValueForKey<WTMap>("data")->getValueForKey<WTArray>("special_offer_list"));
        EXPECT_EQ(offers()->getOfferRemainingTime(), 0);
        for (int ask = 0; ask < 2; ++ask) EXPECT_FALSE(greet()) << platform;
    }
}

TEST_F(SpecialOfferTest, RunsNoLongerAfterAClockThatWasAhead) {
    configureOffer("{}");
    Clock::advance(900);
    ASSERT_TRUE(greet());
    // The offer began 900 seconds after START and ends at 1500. A clock far in the past leaves
    // that end alone. At START itself 1500 seconds would be left, more than the offer's 600, so it
    // is cut to 600.
    for (const auto& [clock, left] : {std::pair<double, std::int64_t>{946'684'800, START + 1500 - 946'684'800}, {START, 600}}) {
        Clock::pin(clock);                            // an empty battery says nothing
        PLWaitLimits::apply();
        EXPECT_EQ(offers()->getOfferRemainingTime(), left);
    }
}

TEST_F(SpecialOfferTest, ClosesWithItsTime) {
    configureOffer("{}");
    const Ref<PLSpecialOfferPopUp> popUp = greet();
    ASSERT_TRUE(popUp);
    // 590 and three half seconds stay under 600, and ten more go past it. The steps are needed
    // because the pop-up closes while the game runs.
    Clock::advance(590);
    pass(3);
    EXPECT_TRUE(popUp->getParent());
    Clock::advance(10);
    pass(3);
    EXPECT_FALSE(popUp->getParent());
}

// The rotating discount comes with a level, can be opened while it runs, and makes room for another one.
TEST_F(SaleTest, ADiscountRunsFromItsLevelUntilItEnds) {
    configureDiscount();
    KVDiscountManager* discounts = state()->getKVDiscountManager();
    // Asks whether the offer runs before show(), which must open a pop-up in just that case.
    // Abandoning it leaves nothing open that the next call would count.
    const auto opens = [&] {
        const bool running = discounts->shouldShowDiscountOffer();
        discounts->show();
        const bool shown = popUps()->isAnyOpen();
        EXPECT_EQ(shown, running);
        popUps()->abandonPopUps();
        return shown;
    };
    // The discount needs level 4. Going from 4 to 5 does not reach it anew, going from 3 to 5
    // does.
    PLLevelUpPopUp::getInstance(5, 4);
    EXPECT_FALSE(opens());
    PLLevelUpPopUp::getInstance(5, 3);
    EXPECT_TRUE(opens());
    // The 600 seconds run from the new level, and opening the offer does not renew them: 599 is
    // within, 600 is over.
    Clock::advance(599);
    EXPECT_TRUE(opens());
    Clock::advance(1);
    EXPECT_FALSE(opens());
    EXPECT_FALSE(discounts->getStarterPackModel());
    const int next = WTUserDefaults::sharedInstance()->getIntForKey("kv_discount_offer_index", -1);
    EXPECT_TRUE(next == 0 || next == 1) << next;
}

// What began by a clock that was a day ahead would keep the next offer away for as long.
TEST_F(SaleTest, AClockThatWasAheadMakesNoOfferLonger) {
    configureDiscount();
    // Both offers begin a day ahead. Back at START the item sale would have 86,400 + 3,600 =
    // 90,000 seconds left and the discount 87,000; apply() cuts each to its own duration.
    Clock::advance(86400);
    PLLevelUpPopUp::getInstance(5, 3);
    offerItem(R"({"end_time":TIME+100000})");
    ASSERT_TRUE(isOffered());
    sales()->checkAndStartCurrentOffer();
    Clock::pin(static_cast<double>(START));
    PLWaitLimits::apply();
    EXPECT_EQ(sales()->checkAndGetActiveSaleItemData(true)->getOfferRemainingTime(), 3600);
    EXPECT_EQ(state()->getKVDiscountManager()->getPackageRemainingTime(), 600);
    const Ref<WTMap> saved = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
    const auto* discount = saved->getValueForKey<WTMap>("data")->getValueForKey<WTMap>("kv_discount_model");
    // The start itself has moved and goes into the save, so a restart does not bring the long wait
    // back.
    EXPECT_EQ(WTMap::getLongValueForKey(discount, "starter_pack_start_at", 0), START);
}

}
