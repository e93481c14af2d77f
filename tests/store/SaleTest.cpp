// Sales run in their windows of time, once each, and a price is never raised or turned into a gift of money.
#include "storage/StorageWorld.h"

#include "PLDecorationItemSaleManager.h"
#include "PLDecorationItemSaleModel.h"
#include "PLGameConstants.h"
#include "PLGameStateHandler.h"
#include "PLItemSaleModel.h"
#include "PLSpecialItemsSaleManager.h"

namespace {

class SaleTest : public StorageWorld {
protected:
    // "TIME" stands for the clock's first second, so that "TIME+5" is five seconds later.
    static Ref<WTMap> map(std::string json) {
        for (std::size_t at; (at = json.find("TIME")) != std::string::npos;) {
            std::size_t end = at + 4;
            const long shift = end < json.size() && (json[end] == '+' || json[end] == '-') ? std::strtol(json.c_str() + end, nullptr, 10) : 0;
            while (end < json.size() && (json[end] == '+' || json[end] == '-' || std::isdigit(static_cast<unsigned char>(json[end])))) ++end;
            json.replace(at, end - at, std::to_string(START + shift));
        }
        return Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    }
    static void configure(const std::string& json) {
        const Ref<WTMap> configuration = map(json);
        ASSERT_TRUE(configuration) << json;
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(configuration);
    }
    // A sale that everybody gets for a while, but for what is named.
    static void offerItem(const std::string& differs = "{}") {
        const Ref<WTMap> sale = map(R"({"meta_id":"3_5_1","count":5,"discount":30,"min_level":1,"offer_duration":3600,
            "start_time":TIME-1000,"end_time":TIME+1000,"type":1,"platform":[1,2,3]})"), own = map(differs);
        ASSERT_TRUE(sale && own) << differs;
        for (const auto& [key, value] : *own) sale->setKeyValue(key, value);
        const Ref<WTMap> custom = makeRef<WTMap>(), configuration = makeRef<WTMap>();
        custom->set("specialItemSale", sale);
        configuration->set("CustomConfig", custom);
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(configuration);
    }
    static PLSpecialItemsSaleManager* sales() { return state()->getSpecialItemsSaleManager(); }
    static bool isOffered() { return sales()->checkAndGetActiveSaleItemData(false)->isActive(); }
};

TEST_F(SaleTest, AnItemIsOfferedWhereTheConfigurationSaysSo) {
    const std::pair<const char*, bool> cases[] = {
        {"{}", true}, {R"({"start_time":TIME})", true}, {R"({"end_time":TIME})", true}, {R"({"start_time":TIME+1})", false}, {R"({"end_time":TIME-1})", false},
        {R"({"min_level":50})", false}, {R"({"type":0})", false}, {R"({"type":2})", false}, {R"({"platform":[1,3]})", false},
        {R"({"discount":100})", true}, {R"({"discount":101})", false}, {R"({"discount":0})", false}, {R"({"discount":-30})", false}, {R"({"count":0})", false}};
    for (const auto& [differs, offered] : cases) {
        offerItem(differs);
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
    sales()->checkAndStartCurrentOffer();
    Clock::advance(3599);                             // beyond the window, but it began within
    sales()->checkAndStartCurrentOffer();             // a second look changes nothing
    EXPECT_TRUE(isOffered());
    Clock::advance(1);
    EXPECT_FALSE(isOffered());

    Clock::advance(1);
    offerItem(R"({"end_time":TIME+10000})");          // the next one
    EXPECT_TRUE(isOffered());
    sales()->checkAndStartCurrentOffer();
    sales()->expireCorrespondingOffers();
    EXPECT_FALSE(isOffered()) << "the window is still open";

    offerItem(R"({"end_time":TIME+10001})");          // one that nobody looks at
    EXPECT_TRUE(isOffered());
    Clock::pin(static_cast<double>(START + 10'001 + 3600));
    EXPECT_TRUE(isOffered());
    Clock::advance(1);
    EXPECT_FALSE(isOffered());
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
    EXPECT_EQ(sales()->checkAndGetActiveSaleItemData(true)->getOfferRemainingTime(), 3540);
    sales()->expireCorrespondingOffers();
    for (const int platform : {2, 1, 3}) {
        restart(platform);
        EXPECT_FALSE(isOffered()) << platform;
    }
}

TEST_F(SaleTest, ADecorationIsCheaperOnlyWithinItsWindow) {
    const std::string open = R"("is_sale_enable":true,"start_time":TIME-1,"end_time":TIME+1,"items_meta_key":["1_1_3"])";
    struct Case { std::string groups; int price; };
    const Case cases[] = {
        {R"("a":{"discount_rate":30,)" + open + "}", 18}, {R"("a":{"discount_rate":100,)" + open + "}", 0}, {R"("a":{"discount_rate":101,)" + open + "}", -1},
        {R"("a":{"discount_rate":-20,)" + open + "}", -1}, {R"("a":{)" + open + "}", -1},
        {R"("a":{"discount_rate":30,"is_sale_enable":true,"start_time":TIME,"end_time":TIME+1,"items_meta_key":["1_1_3"]})", -1},
        {R"("a":{"discount_rate":30,"is_sale_enable":true,"start_time":TIME-1,"end_time":TIME,"items_meta_key":["1_1_3"]})", -1},
        {R"("a":{"discount_rate":30,"is_sale_enable":true,"start_time":TIME-1,"end_time":TIME+1,"items_meta_key":["1_1_4"]})", -1},
        {R"("b":{"discount_rate":40,)" + open + R"(},"a":{"discount_rate":30,)" + open + R"(},"c":{"is_sale_enable":false,"items_meta_key":["1_1_3"]},"d":7)", 15}};
    for (const auto& [groups, price] : cases)
        for (const bool enabled : {true, false}) {
            configure(R"({"decoration_items_sale":{"enable_all_sales":)" + std::string(enabled ? "true" : "false") + R"(,"sale_groups":{)" + groups + "}}}");
            const auto manager = makeRef<PLDecorationItemSaleManager>();
            EXPECT_EQ(manager->isDecoSaleAvailable(), enabled);
            const auto sale = Ref<PLDecorationItemSaleModel>::adopt(manager->getValidDecoSaleModelForKeyR("1_1_3", 25));
            EXPECT_EQ(sale ? sale->getDiscountedPrice() : -1, enabled ? price : -1) << groups;
        }
}

}
