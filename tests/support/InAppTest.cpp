/*
 * Plays the store's messages into WTInAppCWrapper by hand and checks what reaches its delegate, a
 * Shop that writes down what it hears, and which calls go out to Java, collected in `calls`. A
 * paid transaction goes to the delegate, or waits until there is one. finishProductBuy() then
 * marks what was delivered as settled and has the store forget it through removeBuyPending, but
 * not while another purchase is still on its way. Settled ids are refused even by a new wrapper,
 * which plays the next start, while delivered but unsettled ones are given again. Waiting reports
 * arrive as posted work, hence the calls of runPosted().
 */
#include "Shop.h"
#include "TestWorld.h"

#include "AppHooks.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTInAppCWrapper.h"
#include "WTUserDefaults.h"

namespace {

constexpr const char* HELPER = "com/orv/wintrel/modules/InAppHelper";

class InAppTest : public TestWorld {
protected:
    InAppTest() {
        std::filesystem::create_directory(folder + "document");
        WTFileUtil::setExternalWriteablePath(folder);
        for (const char* method : {"buyProduct", "removeBuyPending", "consumePendingItems", "configureProducts"})
            Java::standIn(HELPER, method, [this, method](const Java::Arguments&) {
                calls.push_back(method);
                return Java::Value();
            });
    }
    // Settled ids outlast a wrapper and the hooks are shared, so both are cleared lest the next
    // test find them.
    ~InAppTest() override {
        AppHooks::shared() = {};
        WTUserDefaults::purge();
    }

    // The order is A1 each time; the id alone tells one purchase from another.
    static void consume(WTInAppCWrapper* from, const char* id) {
        from->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(purchaseJson("A1", id)));
    }

    WTInAppCWrapper* wrapper = WTInAppCWrapper::sharedInstance();
    std::vector<std::string> calls;
    Shop shop;
};

TEST_F(InAppTest, ReadsTheWholeTransaction) {
    const auto t = WTInAppCTransaction::fromJson(purchaseJson("A1", "T1"));
    ASSERT_TRUE(t);
    EXPECT_EQ(t->getOrderId(), "A1");
    EXPECT_EQ(t->getTransactionReceipt(), "A1");
    EXPECT_EQ(t->getTransactionIdentifier(), "T1");
    EXPECT_FLOAT_EQ(t->getAmount(), 4.5f);
    EXPECT_EQ(t->getCurrency(), 100);
    EXPECT_EQ(t->getTransactionTimeStamp(), 4'000'000'000);
    EXPECT_FALSE(t->isUserCancelled);

    // Refused whole, not read in part: a currency that is a number and not a string, a missing
    // field, a text broken off, and an empty one.
    std::string numeric = purchaseJson("A1", "T1"), incomplete = numeric;
    numeric.replace(numeric.find("\"100\""), 5, "100");
    incomplete.replace(incomplete.find("security"), 8, "other");
    for (const std::string& bad : {numeric, incomplete, std::string("{"), std::string()})
        EXPECT_FALSE(WTInAppCTransaction::fromJson(bad)) << bad;
}

TEST_F(InAppTest, ReportsFailuresAndPurchases) {
    wrapper->setDelegate(&shop);
    wrapper->didPurchaseProductFailed(1008);
    wrapper->didPurchaseProductFailed(7);
    wrapper->didPurchaseProductSuccessfully("pack");
    EXPECT_EQ(shop.heard, (std::vector<std::string>{"purchase failed cancelled", "purchase failed ", "purchased pack"}));
}

TEST_F(InAppTest, KeepsWhatWasPaidUntilSomebodyListens) {
    wrapper->didConsumeProductSuccessfully(WTInAppCTransaction::fromJson(purchaseJson("A1", "K1")));
    wrapper->didAwardCurrency(WTInAppCTransaction::fromJson(purchaseJson("A2", "K2")));
    wrapper->didPurchaseProductFailed(7);
    { Shop gone; wrapper->setDelegate(&gone); }
    // The shop above is gone before the posted work runs, so nothing is told to it and nothing is
    // lost: both payments wait for the next one. The failure is not kept.
    MainThread::runPosted();
    wrapper->setDelegate(&shop);
    MainThread::runPosted();
    EXPECT_EQ(shop.heard, (std::vector<std::string>{"consumed packA1", "award packA2"}));
}

TEST_F(InAppTest, AwardsATransactionOnce) {
    wrapper->setDelegate(&shop);
    consume(wrapper, "T1");
    consume(wrapper, "T1");
    EXPECT_TRUE(calls.empty());
    wrapper->finishProductBuy();
    EXPECT_EQ(std::exchange(calls, {}), std::vector<std::string>{"removeBuyPending"});
    consume(wrapper, "T1");                              // the store lists it still, and maybe one that is yet to come
    wrapper->finishProductBuy();
    consume(wrapper, "T2");
    consume(wrapper, "T1");
    EXPECT_EQ(shop.heard.size(), 2u);
    EXPECT_TRUE(calls.empty());
    // A second wrapper plays the next start. T1 was finished and stays refused; T2 was not, so it
    // is given again, as the third that the shop hears.
    const auto nextStart = makeRef<WTInAppCWrapper>();
    nextStart->setDelegate(&shop);
    consume(nextStart, "T1");
    consume(nextStart, "T2");                            // its award was never saved
    EXPECT_EQ(shop.heard.size(), 3u);
    // T3 to T29 are 27 more, which makes 30 in all, and T1 is still refused after so many.
    for (int i = 3; i < 30; ++i) {
        consume(nextStart, ("T" + std::to_string(i)).c_str());
        nextStart->finishProductBuy();
    }
    consume(nextStart, "T1");                            // the store lists it still
    EXPECT_EQ(shop.heard.size(), 30u);
}

TEST_F(InAppTest, WhatWaitsForTheShopIsNotFinished) {
    {
        Shop first;
        wrapper->setDelegate(&first);
        consume(wrapper, "T1");
    }
    consume(wrapper, "T2");
    wrapper->finishProductBuy();                         // T1 alone
    // removeBuyPending would have the store forget T2 as well, so it isn't sent while T2 waits for
    // a shop.
    EXPECT_TRUE(calls.empty());
    const auto nextStart = makeRef<WTInAppCWrapper>();   // after a kill
    nextStart->setDelegate(&shop);
    consume(nextStart, "T1");
    EXPECT_TRUE(shop.heard.empty());
    consume(nextStart, "T2");
    EXPECT_EQ(shop.heard.size(), 1u);

    // The first wrapper still holds T2 and now hands it over, which makes two heard. With nothing
    // left waiting, finishing may tell the store to forget.
    wrapper->setDelegate(&shop);
    MainThread::runPosted();
    EXPECT_EQ(shop.heard.size(), 2u);
    calls.clear();
    wrapper->finishProductBuy();
    EXPECT_EQ(calls, std::vector<std::string>{"removeBuyPending"});
}

// The save of one purchase may be answered only after the next one was paid for.
TEST_F(InAppTest, WhatIsPaidMeanwhileIsNotFinished) {
    wrapper->setDelegate(&shop);
    consume(wrapper, "T1");
    wrapper->buyProductWithIdentifier("pack", &shop);
    calls.clear();
    wrapper->finishProductBuy();                         // the store has the money, and its word is on the way
    EXPECT_TRUE(calls.empty());
    wrapper->didPurchaseProductSuccessfully("pack");
    consume(wrapper, "T2");
    // reportPaid() leaves its word as posted work, so this purchase holds back the finish until
    // runPosted() has delivered it.
    WTInAppCWrapper::reportPaid(&WTInAppCWrapper::didConsumeProductSuccessfully, WTInAppCTransaction::forProduct("pack"));
    wrapper->finishProductBuy();                         // the second kit's word is on the way too
    EXPECT_TRUE(calls.empty());
    MainThread::runPosted();
    wrapper->finishProductBuy();
    EXPECT_EQ(calls, std::vector<std::string>{"removeBuyPending"});
}

// The store still has to list it, and forgets all that is pending at once.
TEST_F(InAppTest, WhatCouldNotBeConsumedOutlivesTheNextPurchase) {
    wrapper->buyProductWithIdentifier("pack", &shop);
    wrapper->didConsumeProductFailed(6);
    wrapper->buyProductWithIdentifier("pack", &shop);
    // T2 answers for one of the two purchases, and the one that failed to be consumed is still
    // owed. The store is told to forget when T1 has come as well.
    consume(wrapper, "T2");
    calls.clear();
    wrapper->finishProductBuy();
    EXPECT_TRUE(calls.empty());
    consume(wrapper, "T1");
    wrapper->finishProductBuy();
    EXPECT_EQ(calls, std::vector<std::string>{"removeBuyPending"});
}

TEST_F(InAppTest, BuysThroughTheSecondKitWhileItIsOn) {
    AppHooks::shared().isMunerisIntegrated = [] { return true; };
    AppHooks::shared().munerisBuyProduct = [this](const std::string& product) { calls.push_back("kit " + product); };
    wrapper->buyProductWithIdentifier("pack", &shop);
    // What was bought through the second kit leaves the store nothing to forget, so finishing
    // sends no call. The products are still configured through Java.
    wrapper->finishProductBuy();
    const auto products = makeRef<WTArray>();
    wrapper->configureProducts(products);
    AppHooks::shared().isMunerisIntegrated = [] { return false; };
    wrapper->buyProductWithIdentifier("pack", &shop);
    EXPECT_EQ(calls, (std::vector<std::string>{"kit pack", "configureProducts", "buyProduct"}));
}

TEST_F(InAppTest, NamesAnInterruptedPurchaseAfterItsCheckPoint) {
    bool passed = false;
    Java::standIn(HELPER, "getPendingBuyItem", [](const Java::Arguments&) { return std::string("pack"); });
    Java::standIn(HELPER, "getCheckPoint", [&](const Java::Arguments&) { return passed; });
    // A pending item alone is not enough: until its check point is passed, the answer is an empty
    // name.
    EXPECT_EQ(wrapper->getAnyPendingTransaction(&shop), "");
    passed = true;
    EXPECT_EQ(wrapper->getAnyPendingTransaction(&shop), "pack");
}

}
