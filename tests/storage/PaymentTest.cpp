/*
 * Checks how a price or a list of goods is settled when the player holds too little: the checker
 * reckons what is missing, a popup offers it for gems, and the one who asked hears the outcome
 * through the buyer's list of answers. A test first empties the counts it depends on, then asks,
 * then presses or closes the offer and compares purse, goods and answers. A check that opens the
 * offer returns false at once, so the real answer is the pair recorded later: whether to go on,
 * and for how many gems. Goods, purse and popups are shared state, so loops inside a test set them
 * anew for each round.
 */
#include "StorageWorld.h"

#include "PLGameConstants.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLResourceNeededInfo.h"
#include "PLText.h"
#include "PLUseLastCrop.h"
#include "engine/Label.h"

namespace {

class PaymentTest : public StorageWorld {
protected:
    // Collects the answers for the whole test. Loops that ask more than once clear them first, or
    // an earlier round's answer would be counted again.
    Ref<Buyer> buyer = makeRef<Buyer>();
    // Looks the popup up afresh at each call, so a null result is how the tests see that the offer
    // has closed.
    static PLResourceNeedPopUpLayer* offer() { return popUp<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded); }
    // What the checker asks for so much of a good.
    static int priceOf(const char* key, int count) {
        // The price is read before the temporary reference goes at the end of the statement. No
        // buyer is needed just to ask for a price.
        return Ref<PLResourceNeededInfo>::adopt(PLResourceChecker(nullptr).getResourceNeededInfoR(key, count))->getPrice();
    }
    // Consumes exactly what is held, so the count becomes 0 whatever stock the world began with.
    static void clear(const char* key) { goods()->consumeItemForKey(key, goods()->getCountForKey(key), {0, 0}); }
};

// Pays directly, without a popup: the currency itself goes first and gems cover the rest. For 150
// coins with 120 held, 30 are missing; at 20 coins a gem that is 1.5, rounded up to 2, so 50 gems
// become 48. A single missing coin still costs a whole gem.
TEST_F(PaymentTest, GemsStandInForWhatIsMissing) {
    struct Case { int price, currency, coins, vouchers, gems, coinsAfter, vouchersAfter, gemsAfter; };
    const int rate = PLGameConstants::sharedGameConstants(true)->getVoucherToGemsConversion();
    // The coin rows below have their gem sums written out for a rate of 20, so another rate must
    // stop the test here. The voucher rows reckon with the rate that was read.
    ASSERT_EQ(PLGameConstants::sharedGameConstants(true)->getGemsToCoinsConversion(), 20);
    // The first row names its type so that the list has one to deduce; the others follow it. In
    // the voucher rows, 3 asked with 1 held leaves 2 to pay at the rate, while 5 held leaves 2
    // vouchers and all the gems. The last row asks for gems outright and must leave the 5 coins
    // alone.
    for (const Case& c : {Case{150, kPremiumCoins, 120, 0, 50, 0, 0, 48}, {150, kPremiumCoins, 200, 0, 50, 50, 0, 50},
             {1, kPremiumCoins, 0, 0, 50, 0, 0, 49}, {3, kPremiumVouchers, 0, 1, 100, 0, 0, 100 - 2 * rate},
             {3, kPremiumVouchers, 0, 5, 100, 0, 2, 100}, {7, kPremiumGems, 5, 0, 9, 5, 0, 2}}) {
        purse(c.coins, c.gems);
        // Vouchers are changed by adding and subtracting here, so they go down to 0 before the
        // row's own number is added.
        player()->updateVouchers(kOperationSubtract, player()->getVouchers());
        player()->updateVouchers(kOperationAdd, c.vouchers);
        PLResourceChecker(buyer).payWithGemsForTheRest(c.price, c.currency, "TEST");
        EXPECT_EQ(player()->getCoins(), c.coinsAfter) << c.price;
        EXPECT_EQ(player()->getVouchers(), c.vouchersAfter) << c.price;
        EXPECT_EQ(player()->getBucks(), c.gemsAfter) << c.price;
    }
}

TEST_F(PaymentTest, MissingGoodsAreSoldAtThePriceShown) {
    clear(WHEAT);
    clear(BREAD);
    goods()->addItem(WHEAT, 1);
    // Three wheat are needed and one is held, so two are priced; no bread is held, so its one is
    // priced in full.
    const int price = priceOf(WHEAT, 2) + priceOf(BREAD, 1);
    ASSERT_GT(price, 0);
    // Exactly the price, so a single gem taken too many or too few would show in the purse below.
    purse(0, price);
    EXPECT_FALSE(PLResourceChecker(buyer).checkResourcesAvailablity(need({{WHEAT, 3}, {BREAD, 1}}), "default_msg", true));
    ASSERT_TRUE(offer());
    EXPECT_EQ(offer()->getTotalBucksPrice(), price);
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 1) << "an offer takes and gives nothing";
    offer()->purchaseButtonPressed();
    EXPECT_FALSE(offer());
    EXPECT_EQ(player()->getBucks(), 0);
    // The purchase fills the stock up to what was needed, 1 + 2 = 3, and leaves it there: using
    // the goods is up to the one who asked.
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 3);
    EXPECT_EQ(goods()->getCountForKey(BREAD), 1);
    EXPECT_EQ(buyer->answers, (std::vector<std::pair<bool, int>>{{true, price}}));
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(PaymentTest, WhoWasWarnedOfHisLastSeedsReadsWhatIsMissing) {
    constexpr const char* POTATO = "3_2_5";           // sown nowhere
    // Two warnings, one result: the text given for the question about the last seeds must not turn
    // up in the offer that follows it.
    for (const char* warning : {"default_msg", "These are your last ones."}) {
        SCOPED_TRACE(warning);
        buyer->answers.clear();
        clear(POTATO);
        clear(BREAD);
        goods()->addItem(POTATO, 1);
        // With false as the last argument, the question about the last seeds comes before the
        // offer.
        PLResourceChecker(buyer).checkResourcesAvailablity(need({{POTATO, 3}, {BREAD, 1}}), warning, false);
        popUp<PLUseLastCrop>(kPopUpUseLastCrop)->confirmButtonPressed();
        ASSERT_TRUE(offer());
        // The cast to a reference throws if the member is no label, so a wrong type cannot pass
        // unnoticed.
        EXPECT_EQ(dynamic_cast<const Label&>(*memberOf(offer(), "messageLbl_")).getString(), text("NOT_ENOUGH_RESOURCES"));
        EXPECT_EQ(offer()->getTotalBucksPrice(), priceOf(POTATO, 2) + priceOf(BREAD, 1));
        // Saying yes to the first question is not yet an answer for the buyer; that comes when the
        // offer is settled.
        EXPECT_TRUE(buyer->answers.empty());
        offer()->closeByCross();
        EXPECT_EQ(buyer->answers, (std::vector<std::pair<bool, int>>{{false, 0}}));
        EXPECT_EQ(goods()->getCountForKey(POTATO), 1);
    }
}

TEST_F(PaymentTest, ShortOfGemsNothingChangesAndTheOfferStays) {
    clear(WHEAT);
    // One gem too few. The 1000 coins are there to show that they do not help.
    purse(1000, priceOf(WHEAT, 4) - 1);
    PLResourceChecker(buyer).checkResourcesAvailablity(WHEAT, 4, "default_msg");
    ASSERT_TRUE(offer());
    offer()->purchaseButtonPressed();
    ASSERT_TRUE(popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    EXPECT_TRUE(offer());
    // Being short of gems leaves the matter open: the offer still waits, so the buyer must not
    // have heard anything.
    EXPECT_TRUE(buyer->answers.empty());
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 0);
    popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency)->closeByButton();
    EXPECT_TRUE(offer()) << "only the upper popup closed";
    offer()->closeByCross();
    EXPECT_EQ(buyer->answers, (std::vector<std::pair<bool, int>>{{false, 0}}));
}

// What is missing may change while the popup asks: nothing is taken for another sum than the one on the screen.
TEST_F(PaymentTest, WhatChangedUnderTheQuestionIsShownBeforeItIsPaid) {
    // Both ways of asking lead to the same popup, one for goods and one for coins, so both must
    // notice a change.
    const auto askForWheat = [this] { PLResourceChecker(buyer).checkResourcesAvailablity(need({{WHEAT, 3}}), "default_msg", true); };
    const auto askForCoins = [this] { PLResourceChecker(buyer).canPurchaseItemWithPrice(150, kPremiumCoins, true, true); };
    const auto wheat = [](int count) { return priceOf(WHEAT, count); };
    struct Case {
        const char* meanwhile;
        std::function<void()> ask, happen;
        int before, after, wheat;                     // the price, and what the silo holds in the end
    };
    // Wheat: 3 needed and 1 held prices 2. Using that one prices 3, one more coming prices 1, and
    // five more make 6 held and nothing to pay. Coins: 150 asked with 120 held lacks 30, which is
    // 2 gems; at 50 coins 100 are missing, which is 5 gems; at 150 none.
    for (const Case& c : {Case{"nothing happened", askForWheat, [] {}, wheat(2), wheat(2), 3},
                          {"a good was used", askForWheat, [] { clear(WHEAT); }, wheat(2), wheat(3), 3},
                          {"a good came", askForWheat, [] { goods()->addItem(WHEAT, 1); }, wheat(2), wheat(1), 3},
                          {"all goods came", askForWheat, [] { goods()->addItem(WHEAT, 5); }, wheat(2), 0, 6},
                          {"money was spent", askForCoins, [] { player()->setCoins(50); }, 2, 5, 1},
                          {"money came", askForCoins, [] { player()->setCoins(150); }, 2, 0, 1}}) {
        SCOPED_TRACE(c.meanwhile);
        buyer->answers.clear();
        purse(120, 100);
        clear(WHEAT);
        goods()->addItem(WHEAT, 1);
        c.ask();
        ASSERT_TRUE(offer());
        EXPECT_EQ(offer()->getTotalBucksPrice(), c.before);
        c.happen();
        // Read after the change, so that what follows measures the popup alone and not what
        // happened meanwhile.
        const int coins = player()->getCoins(), held = goods()->getCountForKey(WHEAT);
        offer()->purchaseButtonPressed();
        // If the sum has changed and is not 0, the first press takes nothing and shows the new
        // price, and the second one pays it. If nothing is missing any more, the first press goes
        // on with an answer of 0 gems.
        if (c.after != c.before && c.after > 0) {
            EXPECT_TRUE(buyer->answers.empty());
            EXPECT_EQ(player()->getBucks(), 100);
            EXPECT_EQ(goods()->getCountForKey(WHEAT), held);
            ASSERT_TRUE(offer());
            EXPECT_EQ(offer()->getTotalBucksPrice(), c.after);
            offer()->purchaseButtonPressed();
        }
        EXPECT_FALSE(offer());
        EXPECT_EQ(buyer->answers, (std::vector<std::pair<bool, int>>{{true, c.after}}));
        EXPECT_EQ(player()->getCoins(), coins) << "who asked pays them";
        EXPECT_EQ(goods()->getCountForKey(WHEAT), c.wheat);
    }
}

TEST_F(PaymentTest, NothingIsBoughtForABargainThatIsOff) {
    // A buyer whose offer can lapse: the popup asks it whether the bargain still holds and tells
    // it to show itself anew if not.
    struct Trader : Buyer {
        bool holds = true;
        int shown = 0;
        bool keepsItsWord() const override { return holds; }
        void showAnew() override { ++shown; }
    };
    const Ref<Trader> trader = makeRef<Trader>();
    clear(WHEAT);
    purse(0, 100);
    PLResourceChecker(trader).checkResourcesAvailablity(WHEAT, 1, "default_msg");
    ASSERT_TRUE(offer());
    // Withdrawn while the offer is open, so the question has to be put at the press and not just
    // when the popup appears.
    trader->holds = false;
    offer()->purchaseButtonPressed();
    EXPECT_FALSE(offer());
    EXPECT_EQ(player()->getBucks(), 100);
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 0);
    EXPECT_EQ(trader->answers, (std::vector<std::pair<bool, int>>{{false, 0}}));
    EXPECT_EQ(trader->shown, 1);
}

// Whichever way the popup goes, the one who waits hears it once.
TEST_F(PaymentTest, EveryWayOutIsAnsweredOnce) {
    clear(WHEAT);
    purse(0, 1000);
    const std::vector<std::function<void()>> ways{
        [] { offer()->closeByCross(); },
        [] {
            // The first press closes the popup, yet two more calls follow on it. The reference
            // keeps it alive for them, and they must not add a second answer.
            const Ref<PLResourceNeedPopUpLayer> held(offer());
            held->purchaseButtonPressed();
            held->purchaseButtonPressed();
            held->removePopUp();
        },
        [] { popUps()->removeAllPopUps(); },
        [] { popUps()->abandonPopUps(); },
    };
    for (std::size_t i = 0; i < ways.size(); ++i) {
        buyer->answers.clear();
        // The way that buys leaves one wheat behind. Without this the next round would find enough
        // and no offer would open.
        clear(WHEAT);
        PLResourceChecker(buyer).checkResourcesAvailablity(WHEAT, 1, "default_msg");
        ASSERT_TRUE(offer()) << i;
        ways[i]();
        EXPECT_FALSE(offer()) << i;
        // Just the number is compared, since one way ends in a purchase and others in a refusal.
        EXPECT_EQ(buyer->answers.size(), 1u) << i;
    }
}

TEST_F(PaymentTest, WhatCannotBeSoldIsRefusedBeforeAnythingIsTaken) {
    clear(WHEAT);
    purse(1000, 1000);
    // One good can be priced and the other has a key that is not for sale. The purchase is refused
    // as a whole, so the wheat is not bought either.
    PLResourceChecker(buyer).checkResourcesAvailablity(need({{WHEAT, 1}, {"9_9_9", 2}}), "default_msg", true);
    ASSERT_TRUE(offer());
    offer()->purchaseButtonPressed();
    EXPECT_EQ(buyer->answers, (std::vector<std::pair<bool, int>>{{false, 0}}));
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 0);
    EXPECT_EQ(player()->getBucks(), 1000);
}

// The one who asked pays coins when it goes on; the popup only made sure of the gems.
TEST_F(PaymentTest, MissingCoinsArePaidOnceByTheOneWhoAsked) {
    purse(120, 10);
    EXPECT_FALSE(PLResourceChecker(buyer).canPurchaseItemWithPrice(150, kPremiumCoins, true, true));
    ASSERT_TRUE(offer());
    // 150 less 120 leaves 30 coins, which is 2 gems at 20 coins each.
    EXPECT_EQ(offer()->getTotalBucksPrice(), 2);
    offer()->purchaseButtonPressed();
    EXPECT_EQ(player()->getCoins(), 120);
    EXPECT_EQ(player()->getBucks(), 10);
    EXPECT_EQ(buyer->answers, (std::vector<std::pair<bool, int>>{{true, 2}}));
}

TEST_F(PaymentTest, MissingVouchersArePaidOnceWhoeverAsks) {
    const int rate = PLGameConstants::sharedGameConstants(true)->getVoucherToGemsConversion();
    // For the shop the press only gives the go-ahead and the asker pays afterwards; for the gift
    // shop the sum is gone once the press returns. Either way 5 less 2 leaves 3 vouchers, so 10
    // times the rate becomes 7 times.
    for (const pl_kObjectType kind : {kObjectShop, kObjectGiftShop}) {
        purse(0, 10 * rate);
        player()->updateVouchers(kOperationSubtract, player()->getVouchers());
        player()->updateVouchers(kOperationAdd, 2);
        buyer->kind = kind;
        EXPECT_FALSE(PLResourceChecker(buyer).canPurchaseItemWithPrice(5, kPremiumVouchers, true, false));
        ASSERT_TRUE(offer());
        offer()->purchaseButtonPressed();
        // Plays the asker's part for the shop. Doing the same for the gift shop would charge
        // twice.
        if (kind == kObjectShop) PLResourceChecker(buyer).payWithGemsForTheRest(5, kPremiumVouchers, "TEST");
        EXPECT_EQ(player()->getVouchers(), 0) << kind;
        EXPECT_EQ(player()->getBucks(), 7 * rate) << kind;
    }
}

TEST_F(PaymentTest, TicketsAreTakenAndTheMissingOnesPaidInGems) {
    constexpr const char* RED = "2_11_1";
    player()->updateTicketsByMetaId(RED, kOperationSubtract, player()->getTicketsCountForMetaId(RED));
    player()->updateTicketsByMetaId(RED, kOperationAdd, 1);
    const int two = Ref<PLResourceNeededInfo>::adopt(PLResourceChecker(nullptr).getResourceNeededInfoForTicketR(RED, 2))->getPrice();
    ASSERT_GT(two, 0);
    // Enough for the two missing tickets and 5 gems over, so the rest shows that the price was
    // taken once.
    purse(0, two + 5);
    const Ref<WTMap> cost = need({{RED, 3}});
    EXPECT_FALSE(PLResourceChecker(buyer).canPurchaseItemWithTicketCost(cost, true));
    ASSERT_TRUE(offer());
    EXPECT_EQ(offer()->getTotalBucksPrice(), two);
    offer()->closeByCross();
    // The offer was closed unpaid, so it took nothing. This call takes the one ticket held and the
    // price of the other two in gems.
    PLResourceChecker(buyer).performPurchaseActionWithTicketCost(cost, "TEST", true);
    EXPECT_EQ(player()->getTicketsCountForMetaId(RED), 0);
    EXPECT_EQ(player()->getBucks(), 5);
}

TEST_F(PaymentTest, RecipesAreTakenWholeOrNotAtAll) {
    clear(WHEAT);
    clear(BREAD);
    goods()->addItem(WHEAT, 5);
    // The wheat would suffice but the bread is missing, so the 5 wheat must stay: all counts are
    // checked before the first is taken.
    EXPECT_FALSE(PLResourceChecker(buyer).deductItemsFromInventory(need({{WHEAT, 2}, {BREAD, 1}}), {100, 100}));
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 5);
    goods()->addItem(BREAD, 1);
    EXPECT_TRUE(PLResourceChecker(buyer).deductItemsFromInventory(need({{WHEAT, 2}, {BREAD, 1}}), {100, 100}));
    EXPECT_EQ(goods()->getCountForKey(WHEAT), 3);
    EXPECT_EQ(goods()->getCountForKey(BREAD), 0);
}

// The last seeds of a crop that grows nowhere are not used without a question; corn is planted nowhere at first.
TEST_F(PaymentTest, TheLastCropsAreKeptForSowing) {
    clear(CORN);
    goods()->addItem(CORN, 4);
    // Three of four leaves one to sow, so no question is needed.
    EXPECT_TRUE(PLResourceChecker(buyer).checkResourcesAvailablity(CORN, 3, ""));
    EXPECT_FALSE(PLResourceChecker(buyer).checkResourcesAvailablity(CORN, 4, ""));
    // The same four corn pass when the last argument is true, which leaves out the question about
    // the last seeds. An empty list is refused, though nothing is missing from it.
    EXPECT_TRUE(PLResourceChecker(buyer).checkResourcesAvailablity(need({{CORN, 4}}), "", true));
    EXPECT_FALSE(PLResourceChecker(buyer).checkResourcesAvailablity(need({}), "", true));
}

}
