// What was paid for is there exactly once, wherever the game ended.
#include "PurchaseWorld.h"

#include "KVDiscountManager.h"
#include "KVDiscountModel.h"
#include "PLAlertLayer.h"
#include "PLCustomOfferManager.h"
#include "PLCustomOfferModel.h"
#include "PLDailyLoginManager.h"
#include "PLDeviceOwner.h"
#include "PLGameConstants.h"
#include "PLLevelManager.h"
#include "PLMultiplierPkgManager.h"
#include "PLOfferPackManager.h"
#include "PLStarterPackManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTMap.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"

#include <algorithm>

namespace {

// Plays purchases against a store that the test moves by hand, and checks that what was paid for
// arrives once, with the right thanks and the right offers afterwards. A test starts the game,
// buys, and then takes the store's part: pay() takes the money, didPurchaseProductSuccessfully
// reports it, consume() tells the game that the store has finished it. Between these steps the
// game is killed, sent away or moved in time, and the player's belongings are compared with those
// from before. What the store still lists stays in the fixture through a kill, so the next start
// can meet an unfinished purchase.
class PurchaseTest : public PurchaseWorld {};

// Puts the starter pack, offer pack, multiplier and discount on offer together. The starter pack
// hangs on the rise from level 3 to 4, the discount on that from 5 to 6. It belongs after start()
// and before the purchase, which sells what the managers hold.
void offerPacks() {
    PLGameState* state = PLGameState::sharedGameState(true);
    state->getStarterPackManager()->checkAndPersistStarterPackModel(3, 4);
    state->getOfferPackManager()->checkAndPersistOfferPackModel();
    state->getMuliplicationOfferManager()->checkAndPersistMultiPackModel();
    state->getKVDiscountManager()->checkAndPersistStarterPackModel(5, 6);
}

// One way to buy, and what it adds to the books. The keys in gives must be those that books()
// uses: another key would add an entry to the expected books that the real ones never have. A
// pack's status counts as 1 because books() turns it into sold or not sold.
struct Product {
    const char* name;
    std::function<void()> buy;
    std::map<std::string, int> gives;
};
// Lets GoogleTest name the product in a failure instead of dumping the bytes of the struct.
std::ostream& operator<<(std::ostream& out, const Product& product) { return out << product.name; }
class EachPurchase : public PurchaseTest, public testing::WithParamInterface<Product> {};

// Each product goes through 7 endings, once with its offer saved and once without, so 14 rounds. A
// round compares the books after the next start, and again after a further one, which would show
// an award that was given but not remembered.
TEST_P(EachPurchase, IsThereOnceWhereverTheGameEnds) {
    const auto report = [this] { WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked); };
    // Each ending does a little more of the same sequence: pay, report, consume, save. The last
    // three differ only in the time the game gets after consume(): none, one frame, or a pass of
    // 1.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"before the money was taken", [] {}},
        {"before it was reported", [&] { pay(); }},
        {"after the payment", [&] { pay(); report(); }},
        {"after the payment was saved", [&] { pay(); report(); state()->getGameStateHandler()->saveNow(); }},
        {"before the award was saved", [&] { pay(); report(); consume(); }},
        {"before the store heard of it", [&] { pay(); report(); consume(); frame(); }},
        {"when all was done", [&] { pay(); report(); consume(); pass(1); }}};
    // Read before the first start, because the rounds change the file and each has to begin from
    // the same state.
    const std::string first = Files::read(document("SampleGameState.json")).value_or("");
    // In the second half the game has not been told to save since the packs were offered, so the
    // purchase itself must keep enough to be honoured later.
    for (const bool offerSaved : {true, false}) {
        for (const auto& [moment, happen] : ends) {
            SCOPED_TRACE(std::string(moment) + (offerSaved ? "" : ", bought before the offer itself was saved"));
            Clock::pin(LEFT);
            WTFileUtil::writeStringToFile(first, document("SampleGameState.json"));
            // The marks of sold offers lie in the settings. Left there, they would make the next
            // round begin with the offer already sold.
            std::filesystem::remove(WTUserDefaults::getPersistedPath());
            start();
            offerPacks();
            // The new order must find its place in a list that is already full. If it were not
            // remembered, an award that the store still lists would be given again at the next
            // start.
            for (int i = 0; i < 100; ++i) state()->getUserStats()->noteOrderAwarded("former " + std::to_string(i));      // no more are kept
            if (offerSaved) state()->getGameStateHandler()->saveNow();
            // Taken after the packs are offered and before the purchase, so that only the purchase
            // can make a difference.
            Books expected = books();
            GetParam().buy();
            ASSERT_FALSE(asked.empty());
            const std::string product = asked;
            happen();
            // orders is still 0 in the ending where no money was taken, and then the books must
            // stay as they were.
            if (orders > 0)
                for (const auto& [thing, count] : GetParam().gives) expected[thing] += count;
            killAll();
            EXPECT_EQ(listed(books()), listed(expected));
            EXPECT_TRUE(paid.empty());
            killAll();
            EXPECT_EQ(listed(books()), listed(expected)) << "after one more start";
            EXPECT_FALSE(state()->getUserStats()->takePackGiven(product)) << "the next one would count as given";
            end();
            // Otherwise the next round could pass the check that something was asked for with this
            // round's product, and would count a payment that it never made.
            asked.clear();
            orders = 0;
        }
    }
}

// The store has forgotten it by then.
TEST_P(EachPurchase, OutlivesADamagedFile) {
    // The award has to be in the spare copy by the time the store lets go of the purchase. The
    // main file is then cut down to a lone brace, which is no JSON, so the next start has only the
    // copy to go by.
    start();
    offerPacks();
    Books expected = books();
    GetParam().buy();
    pay();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
    consume();
    pass(0.1f);
    settleStore();
    // Were the purchase still listed, the next start could get it from the store, and the test
    // would say nothing about the copy.
    ASSERT_TRUE(paid.empty());
    for (const auto& [thing, count] : GetParam().gives) expected[thing] += count;
    // Read before end() and written back after it, so that a save made while the game ends cannot
    // change what is tested.
    const std::string before = Files::read(document("SampleGameState.json.before")).value_or("");
    end();
    WTFileUtil::writeStringToFile("{", document("SampleGameState.json"));
    WTFileUtil::writeStringToFile(before, document("SampleGameState.json.before"));
    start();
    EXPECT_EQ(listed(books()), listed(expected));
}

// The lambda keeps the pointer, not the text. Literals last as long as the program; the two spins
// pass the c_str() of a string and call the result in the same expression, while that string still
// exists.
std::function<void()> plain(const char* product) {
    return [product] { PLInAppOverlay::sharedInstance(true)->buyItem(product, nullptr, false); };
}
// Asked for anew at each call, since the products are put together before any game runs and their
// lambdas must meet the one that is running then.
PLGameState* game() { return PLGameState::sharedGameState(true); }

// The feed that lists it is gone at the next start.
void buyListedOffer() {
    // The offer holds three kinds of item, three of each. Of these books() counts only 3_5_5, so
    // the expected gain is 50 gems, 1000 coins and 3 of that one.
    const Ref<WTArray> feed = Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(
        R"([{"bundleId": "listed", "price": 1, "itemKeys": ["2_1_1", "2_2_1", "3_5_5"], "gems": 50, "coins": 1000, "itemCount": 3}])"));
    game()->getCustomOfferManager()->populateOffersData(feed, 1);
    game()->getCustomOfferManager()->handleCellTap(
        game()->getCustomOfferManager()->getOffersData()->getValueAtIndex<PLCustomOfferModel>(0));
}

// The offer shown at level 12 is the one recorded under level_offer_10, which is the mark that
// books() reads. It has to be shown first, as the button buys what is on show.
void buyLevelOffer() {
    game()->getCustomOfferManager()->showLevelOfferForLevel(12);
    game()->getCustomOfferManager()->btnBuyOfferPressed();
}

// The catalogue sells the starter pack under the same product.
void buyDiscountOnTheStarterPack() {
    // Takes the discount's present terms, changes only the product and loads them again. It still
    // holds 140 gems and 800 coins, but the store now knows it as starter_pack. A discount must
    // already be on offer, or there are no terms to take.
    KVDiscountManager* discount = game()->getKVDiscountManager();
    const Ref<WTMap> terms = Ref<WTMap>::adopt(discount->getStarterPackModel()->getMapR());
    terms->setString("starter_pack_bundle_id", "starter_pack");
    discount->loadStarterPackModelFromServer(terms);
    discount->purchaseStarterPack();
}

// The gains name only what books() counts; the discount's decoration 1_1_2, for one, is not among
// them. The last lambda makes the product's name part of the test's name, so names must be unique
// and made of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(Store, EachPurchase,
    testing::Values(Product{"Gems", plain("gems_a"), {{"gems", 50}}}, Product{"Coins", plain("coins_a"), {{"coins", 500}}},
        Product{"StarterPack", [] { game()->getStarterPackManager()->purchaseStarterPack(); },
            {{"gems", 220}, {"coins", 2000}, {"decorations", 1}, {"starter_pack_status", 1}}},
        Product{"OfferPack", [] { game()->getOfferPackManager()->purchaseOfferPack(); },
            {{"gems", 40}, {"coins", 500}, {"3_5_1", 5}, {"3_5_3", 5}, {"3_5_5", 5}, {"offer_pack_status", 1}}},
        Product{"Discount", [] { game()->getKVDiscountManager()->purchaseStarterPack(); },
            {{"gems", 140}, {"coins", 800}, {"kv_discount_offer_status", 1}}},
        Product{"DiscountOnTheStarterPack", buyDiscountOnTheStarterPack,
            {{"gems", 140}, {"coins", 800}, {"kv_discount_offer_status", 1}}},
        Product{"Multiplier", [] { game()->getMuliplicationOfferManager()->purchaseMutlitplierPack(); },
            {{"factor", 1}, {"multiplier_pack_status", 1}}},
        Product{"ListedOffer", buyListedOffer, {{"gems", 50}, {"coins", 1000}, {"3_5_5", 3}}},
        Product{"LevelOffer", buyLevelOffer, {{"gems", 80}, {"3_5_1", 6}, {"level_offer", 1}}},
        Product{"Spin", [] { plain(game()->getDailyLoginManager()->getDailyLoginBundleID().c_str())(); }, {{"spins", 1}}},
        Product{"DoubleSpin", [] { plain(game()->getDailyLoginManager()->getDoubleOfferBundleId().c_str())(); }, {{"double spin", 1}}}),
    [](const auto& test) { return test.param.name; });

// Both offers go by the product starter_pack here, so the award must follow the offer that was
// bought and not the product alone. If it went by the product, the starter pack would be marked as
// sold and no longer shown.
TEST_F(PurchaseTest, ADiscountLeavesTheStarterPackWhoseProductItSells) {
    start();
    offerPacks();
    buyDiscountOnTheStarterPack();
    ASSERT_EQ(asked, "starter_pack");
    pay();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
    consume();
    settleStore();
    EXPECT_TRUE(state()->getStarterPackManager()->shouldShowStarterPack());
}

// Its time ends while he pays, and the store answers whenever it likes. The next discount is another one, and nobody has paid for it.
TEST_F(PurchaseTest, ADiscountBoughtInItsLastSecondsIsGivenOnce) {
    const auto discount = [] { return game()->getKVDiscountManager(); };
    // The discount has 10 seconds left when this is called, so 50 more put it 40 past its end. The
    // time passed afterwards lets the game close the window.
    const auto isOver = [&](bool isAway = false) {
        if (isAway) leave();
        Clock::advance(50);
        if (isAway) comeBack();
        pass(2);
        EXPECT_FALSE(discount()->isOffered());
        EXPECT_FALSE(popUps()->isAnyOpen());
    };
    const auto report = [&] {
        pay();
        WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
        consume();
    };
    // Brings up discount_b while the purchase of discount_a is still unanswered. Nothing is bought
    // here, so asked stays discount_a and the payment that follows belongs to the discount that is
    // over.
    const auto nextBegins = [&] {
        WTUserDefaults::sharedInstance()->setKeyValue("kv_discount_offer_index", 1);
        PLGameConstants::sharedGameConstants(true)->upDateKVDiscountMaponForeGround();
        ASSERT_TRUE(discount()->checkAndPersistStarterPackModel(5, 6));
        ASSERT_EQ(discount()->getProductOffered(), "discount_b");
        discount()->show();
    };
    // In all five ways the money is taken only after the discount has ended; they differ in what
    // happens to the game before the answer comes.
    const std::pair<const char*, std::function<void()>> WAYS[] = {
        {"before his eyes", [&] { isOver(); report(); }},
        {"behind the store's screen", [&] { isOver(true); report(); }},
        {"and the game with it", [&] { isOver(); pay(); killAll(); }},
        {"and the server makes it begin anew", [&] { isOver(); beginRestart(); endRestart(); report(); }},
        {"and the answer finds the next one", [&] { isOver(); killAll(); nextBegins(); report(); }}};
    const std::string first = Files::read(gameFile()).value_or("");
    for (const auto& [way, happen] : WAYS) {
        SCOPED_TRACE(way);
        WTFileUtil::writeStringToFile(first, gameFile());
        std::filesystem::remove(WTUserDefaults::getPersistedPath());
        start();
        ASSERT_TRUE(discount()->checkAndPersistStarterPackModel(5, 6));
        // Worked out from the remaining time, so that 10 seconds are left however long the
        // discount runs.
        Clock::advance(static_cast<double>(discount()->getPackageRemainingTime() - 10));
        // Puts the offer on the disk before the ways that kill the game.
        state()->getGameStateHandler()->saveNow();
        const int gems = player()->getBucks();
        discount()->show();
        discount()->purchaseStarterPack();
        ASSERT_EQ(asked, "discount_a");
        happen();
        pass(1);
        settleStore();
        EXPECT_EQ(player()->getBucks(), gems + 140);
        EXPECT_TRUE(paid.empty());
        killAll();
        EXPECT_EQ(player()->getBucks(), gems + 140) << "after one more start";
        end();
    }
}

// The discount has its turn in another visit. Some stores lie over the game, which never leaves the screen then; and some have
// answered long before he is back.
TEST_F(PurchaseTest, WhoWasInTheStoreIsOfferedNothingMoreInThisVisit) {
    // A new visit: the game leaves the screen, time goes by, and it returns. Below, an hour away
    // is enough for the discount to be shown, while even five hours in the store are not.
    const auto comeAgain = [&](double seconds) {
        leave();
        Clock::advance(seconds);
        comeBack();
    };
    const std::string first = Files::read(gameFile()).value_or("");
    // Six cases: he pays or cancels, after 0 seconds, 15 minutes or 5 hours. With 0 the game is
    // never told that it left, as with a store that lies over it.
    for (const bool pays : {true, false}) for (const double seconds : {0.0, 900.0, 5 * 3600.0}) {
        SCOPED_TRACE((pays ? "pays after " : "thinks better of it after ") + std::to_string(seconds) + " seconds in the store");
        WTFileUtil::writeStringToFile(first, gameFile());
        std::filesystem::remove(WTUserDefaults::getPersistedPath());
        start();
        pass(6);
        popUps()->removeCurrentPopUp();                   // the event has greeted him
        comeAgain(3600);
        offerPacks();
        state()->getStarterPackManager()->purchaseStarterPack();
        WTInAppCWrapper::sharedInstance()->inappStartCalled();
        if (seconds > 0) leave();
        Clock::advance(seconds);
        // Queued before the game is told of the return, so the answer may already be waiting when
        // he is back. The end of the store's visit is reported after the answer, whether he paid
        // or not.
        MainThread::post([this, pays] {
            if (pays) {
                pay();
                WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
                consume();
            } else {
                WTInAppCWrapper::sharedInstance()->didPurchaseProductFailed(WTInAppCTransaction::CANCELLED);
            }
            WTInAppCWrapper::sharedInstance()->inappEndCalled();
        });
        if (seconds > 0) comeBack();
        settleStore();
        pass(3);
        // Thanks come only if he paid. Whatever window is open is then removed, so that the check
        // below sees only what the game opens by itself.
        ASSERT_EQ(find(text("INAPP_CREDIT_POPUP_MSG")) != nullptr, pays);
        popUps()->removeCurrentPopUp();
        pass(10);
        EXPECT_FALSE(popUps()->isAnyOpen());
        comeAgain(3600);
        pass(6);
        // The discount was held back, not lost: it shows in the visit after this one.
        EXPECT_TRUE(find("$2.99"));
        end();
    }
}

// The time went by while he was away.
TEST_F(PurchaseTest, ADiscountsWindowSellsWhatItShowsUntilItCloses) {
    start();
    KVDiscountManager* discount = state()->getKVDiscountManager();
    ASSERT_TRUE(discount->checkAndPersistStarterPackModel(5, 6));
    discount->show();
    // Leaves 3600 seconds. The 7200 spent away then put the discount 3600 past its end, yet its
    // window is still open at the return and must sell discount_a until it closes.
    Clock::advance(static_cast<double>(discount->getPackageRemainingTime() - 3600));
    leave();
    Clock::advance(7200);
    comeBack();
    ASSERT_TRUE(find("$2.99"));
    discount->purchaseStarterPack();
    EXPECT_EQ(asked, "discount_a");
    pass(1.5f);
    EXPECT_FALSE(find("$2.99"));
    EXPECT_FALSE(popUps()->isAnyOpen());
}

// A store sells only what it was told of.
TEST_F(PurchaseTest, ADiscountCanBeBoughtUntilItEndsThoughTheListHasItNoLonger) {
    std::vector<std::string> told;
    Java::standIn(STORE, "configureProducts", [&told](const Java::Arguments& a) {
        // Replaced, not added to, so after a restart told holds only what the new start announced.
        told = std::get<std::vector<std::string>>(a.at(0));
        return Java::Value();
    });
    start();
    ASSERT_TRUE(state()->getKVDiscountManager()->checkAndPersistStarterPackModel(5, 6));
    // The offer must be on the disk, since the next start has to learn of discount_a from there
    // once the configuration no longer names it.
    state()->getGameStateHandler()->saveNow();
    EXPECT_EQ(std::ranges::count(told, "discount_a"), 1);
    std::string configuration = Files::read(document("gameConfig.json")).value_or("");
    // 10 is the length of discount_a. Both names are equally long, and only the first place where
    // it stands is changed.
    configuration.replace(configuration.find("discount_a"), 10, "discount_c");
    WTFileUtil::writeStringToFile(configuration, document("gameConfig.json"));
    killAll();
    // The running offer and the one now in the configuration must both be announced, and neither
    // of them twice.
    for (const char* product : {"discount_a", "discount_c"}) EXPECT_EQ(std::ranges::count(told, product), 1) << product;
}

TEST_F(PurchaseTest, AnotherAccountIsOfferedWhatTheFormerOneBought) {
    // The marks of what was sold lie in the settings. They are set as if the former account had
    // bought all three offers, and once another owner is named there, the next start must not hold
    // them against the new one.
    start();
    for (const char* offer : {"starter_pack_status", "kv_discount_offer_status"}) WTUserDefaults::sharedInstance()->setKeyValue(offer, 2);
    WTUserDefaults::sharedInstance()->setKeyValue("level_offer_10", 0);
    ASSERT_FALSE(PLCustomOfferManager::hasOfferForLevel(10));
    state()->getKVDiscountManager()->checkAndPersistStarterPackModel(5, 6);
    state()->getGameStateHandler()->saveNow();
    WTUserDefaults::sharedInstance()->setKeyValue(PLDeviceOwner::OWNER, "another");
    // The new owner has to be on the disk before the kill, as the next start reads it from there.
    WTUserDefaults::sharedInstance()->flush();
    killAll();
    EXPECT_TRUE(state()->getKVDiscountManager()->isOffered());
    EXPECT_TRUE(state()->getStarterPackManager()->checkAndPersistStarterPackModel(3, 4));
    EXPECT_TRUE(PLCustomOfferManager::hasOfferForLevel(10));
}

// Also when the pack was there before the store had done its part, and whoever is killed between.
TEST_F(PurchaseTest, WhoPaidForAPackIsThankedOnce) {
    // Six purchases in three ways. Where gems and decoration are given, the window must show just
    // these; a pack without them gets the general text. The discount sold as starter_pack must
    // show its own 140 and 1_1_2, not the starter pack's 220 and 1_1_4.
    struct Pack { std::function<void()> buy; std::string gems{}, decoration{}; };          // none: it holds too much to be named
    const Pack packs[] = {{[] { game()->getStarterPackManager()->purchaseStarterPack(); }, "220", "1_1_4"},
        {[] { game()->getKVDiscountManager()->purchaseStarterPack(); }, "140", "1_1_2"},
        {buyDiscountOnTheStarterPack, "140", "1_1_2"},
        {[] { game()->getOfferPackManager()->purchaseOfferPack(); }},
        {[] { game()->getMuliplicationOfferManager()->purchaseMutlitplierPack(); }},
        {[] { plain(game()->getDailyLoginManager()->getDoubleOfferBundleId().c_str())(); }}};
    const auto report = [this] { WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked); };
    // In the second way the game never hears the report and learns of the payment from the store's
    // list after the restart. In the third the pack is given and saved, but the store still lists
    // it, so thanks are due without a second award.
    const std::pair<const char*, std::function<void()>> ways[] = {{"at once", [&] { report(); consume(); settleStore(); }},
        {"killed before it was given", [&] { killAll(); }},
        {"killed before the store was done", [&] { report(); state()->getGameStateHandler()->saveNow(); killAll(); }}};
    const std::string first = Files::read(gameFile()).value_or("");
    for (const Pack& pack : packs) {
        for (const auto& [way, happen] : ways) {
            SCOPED_TRACE(pack.gems + " gems, " + way);
            WTFileUtil::writeStringToFile(first, gameFile());
            std::filesystem::remove(WTUserDefaults::getPersistedPath());
            start();
            offerPacks();
            state()->getGameStateHandler()->saveNow();
            pack.buy();
            pay();
            happen();
            pass(3);
            const std::string said = text(pack.gems.empty() ? "TEXT_SMALL_OFFER_PURCHASED" : "INAPP_CREDIT_POPUP_MSG");
            // Must stop the test on failure, because the lines below use the parent of what was
            // found.
            ASSERT_TRUE(find(said));
            if (!pack.gems.empty()) {
                EXPECT_TRUE(find(pack.gems));
                const auto* decoration = static_cast<const Sprite*>(memberOf(find(said)->getParent(), "creditItemImg3_"));
                EXPECT_EQ(decoration->getTexture()->getFile(), PLUtil::getThumnailImagePath(pack.decoration));
            }
            // Closed by hand, so that finding the text later would mean a second thanks.
            popUps()->removeCurrentPopUp();
            pass(3);
            EXPECT_FALSE(find(said));
            killAll();
            pass(3);
            EXPECT_FALSE(find(said)) << "after one more start";
            end();
        }
    }
}

// The buyer hears how it goes; who comes meanwhile is refused; and the bonus that was shown counts after its time.
TEST_F(PurchaseTest, TellsTheBuyerAndKeepsThePromisedBonus) {
    // Two buyers at once: the second is refused while the first purchase is under way. The first
    // hears three steps in order: paid at the report, given after consume(), saved once the disk
    // has answered.
    start();
    Buyer buyer, second;
    const int coins = player()->getCoins();
    overlay()->buyItem("coins_b", &buyer, false);                 // 1500, and half as much again until the window ends
    overlay()->buyItem("gems_a", &second, false);
    EXPECT_EQ(second.heard, std::vector<std::string>{"failed"});
    // Moves the clock past the bonus window before the money is taken. The 1500 coins must still
    // bring 750 more, 2250 in all, as was shown at the time of buying.
    Clock::pin(LEFT + 2'000'000);
    pay();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully("coins_b");
    consume();
    pass(0.1f);
    settleStore();
    EXPECT_EQ(buyer.heard, (std::vector<std::string>{"paid", "given", "saved"}));
    EXPECT_EQ(player()->getCoins(), coins + 2250);
    // The record counts the coins as sold, without the bonus.
    EXPECT_EQ(state()->getUserStats()->getMaxCoinsPurchased(), 1500);
    EXPECT_FALSE(find(text("THANK_YOU_TITLE")));
    pass(2.5f);
    EXPECT_TRUE(find(text("THANK_YOU_TITLE")));
}

// The store answers when the bonus is over and the game that promised it was killed.
TEST_F(PurchaseTest, ThePromisedBonusOutlivesTheGame) {
    // The bonus must be kept with the purchase and not worked out when the award comes: by then
    // the window is over and the game that showed 1500 and 750 more is gone.
    start();
    const int coins = player()->getCoins();
    overlay()->buyItem("coins_b", nullptr, false);
    pay();
    Clock::pin(LEFT + 2'000'000);
    killAll();
    EXPECT_EQ(player()->getCoins(), coins + 2250);
}

// Paid for, but the store could not finish it: no other award makes the store forget it, and the next return asks for it.
TEST_F(PurchaseTest, WhatCouldNotBeConsumedComesLater) {
    // The failed purchase stays in paid while a free award of 2 gems goes through. Finishing that
    // award must not empty the store's list, or the 50 paid gems would be lost. Asking again
    // brings them: 2 and 50 make 52.
    start();
    const int gems = player()->getBucks();
    overlay()->buyItem("gems_a", nullptr, false);
    pay();
    WTInAppCWrapper::sharedInstance()->didConsumeProductFailed(6);
    overlay()->awardFreeCurrency(0, 2, "");
    settleStore();
    EXPECT_EQ(player()->getBucks(), gems + 2);
    EXPECT_FALSE(paid.empty());
    overlay()->consumeAllPendingPurchases();
    settleStore();
    EXPECT_EQ(player()->getBucks(), gems + 52);
    EXPECT_GE(player()->getLastGemPurchaseTime(), LEFT) << "by which films and walls are offered";
    EXPECT_TRUE(paid.empty());
}

// A gift comes only once, so it may be without a number: the store is asked for what was paid all the same.
TEST_F(PurchaseTest, AGiftWithoutANumberHoldsUpNoPurchase) {
    // The 5 given gems and the 50 paid ones must both arrive. killNow() goes on with just what the
    // files hold at that moment, so the gift must be on the disk as soon as its call returns,
    // while the purchase can still come from the store's list.
    start();
    const int gems = player()->getBucks();
    settleStore();
    overlay()->buyItem("gems_a", nullptr, false);
    pay();
    WTInAppCWrapper::didAwardFreeCurrency(WTInAppCTransaction::forGift("", "Gems", 5));
    killNow();
    EXPECT_EQ(player()->getBucks(), gems + 55);
    EXPECT_TRUE(paid.empty());
}

// Or the game could not be started any more, for the store lists the purchase each time.
TEST_F(PurchaseTest, DamagedContentsOfAnOfferEndNoStart) {
    start();
    const int gems = player()->getBucks();
    buyListedOffer();
    pay();
    // Puts a plain word where the contents of the bought offer were kept. The start must get past
    // it, give nothing, and still have the store drop the purchase.
    WTUserDefaults::sharedInstance()->setKeyValue("offersBeingBought",
        Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(R"({"listed":{"items":"gone"}})")).get());
    WTUserDefaults::sharedInstance()->flush();
    killAll();
    EXPECT_EQ(player()->getBucks(), gems) << "nobody knows any more what it held";
    EXPECT_TRUE(paid.empty());
}

// A restored or late report is not what the buyer waits for.
TEST_F(PurchaseTest, AReportOfAnotherProductServesNobody) {
    // The offer pack is being bought when a report for multiplier_pack comes in. It must change
    // nothing and must not use up the wait: the right report after it still gives the 40 gems.
    start();
    offerPacks();
    const Books before = books();
    state()->getOfferPackManager()->purchaseOfferPack();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully("multiplier_pack");
    EXPECT_EQ(listed(books()), listed(before));
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 40);
}

// Some stores say twice that a purchase was paid for.
TEST_F(PurchaseTest, APaymentReportedTwiceGivesOnce) {
    // A pack is given at the report, before the store has finished it, so a second report, the
    // consumption and a restart are three chances to give the 140 gems again.
    start();
    offerPacks();
    const Books before = books();
    state()->getKVDiscountManager()->purchaseStarterPack();
    pay();
    for (int report = 0; report < 2; ++report) WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 140);
    consume();
    settleStore();
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 140);
    EXPECT_EQ(WTUserDefaults::sharedInstance()->getIntForKey("kv_discount_offer_status", 0), 2) << "the discount hears that it is saved";
    killAll();
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 140);
}

// A pack needs the own farm: its record is not there during a visit. Currency does not wait.
TEST_F(PurchaseTest, APackWaitsForThePlayerToComeHome) {
    // During the visit the free award brings its 3 gems, but the pack stays back and the store
    // goes on listing it. At home its 40 follow, which makes 43.
    start();
    offerPacks();
    const Books before = books();
    state()->getOfferPackManager()->purchaseOfferPack();
    state()->setGameMode(kModeVisiting);
    pay();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
    consume();
    overlay()->awardFreeCurrency(5, 3, "");                       // the gems only
    pass(2);
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 3);
    EXPECT_FALSE(paid.empty());
    state()->setGameMode(kModeOwnFarm);
    pass(1.5f);
    settleStore();
    EXPECT_EQ(player()->getBucks(), before.at("gems") + 43);
    EXPECT_TRUE(paid.empty());
}

// Follows the offers in steps of a day and a second: the starter pack for one step, the offer pack
// for two, the multiplier for two, then nothing. Only the rise from 3 to 4 starts this row, and at
// no step may two packs show together.
TEST_F(PurchaseTest, OnePackIsOfferedAfterTheOther) {
    constexpr int A_DAY = 86'400;
    start();
    for (const int level : {3, 4})
        EXPECT_EQ(state()->getStarterPackManager()->checkAndPersistStarterPackModel(level - 1, level), level == 4);
    for (const char* offered : {"starter", "offer", "offer", "multiplier", "multiplier", "nothing"}) {
        const bool starter = state()->getStarterPackManager()->shouldShowStarterPack(),
                   offer = state()->getOfferPackManager()->shouldShowOfferPack(),
                   multiplier = state()->getMuliplicationOfferManager()->shoulShowdMultiOfferPack();
        EXPECT_EQ(starter ? "starter" : offer ? "offer" : multiplier ? "multiplier" : "nothing", std::string(offered));
        EXPECT_LE(starter + offer + multiplier, 1);
        Clock::advance(A_DAY + 1);
    }
}

// The settings know that it was sold. They may be lost, or another device's.
TEST_F(PurchaseTest, AMultiplierIsOfferedOnlyToWhomItHelps) {
    start();
    WTUserDefaults::sharedInstance()->setKeyValue("offer_pack_status", 4);
    PLMultiplierPkgManager* packs = state()->getMuliplicationOfferManager();
    packs->checkAndPersistMultiPackModel();
    // Takes the table's answer for level 1000 as its last level. The multiplier is offered below
    // that level and no longer at or above it.
    const int level = player()->getLevel(), last = PLLevelManager::sharedPLLevelManager(true)->getTableLevel(1000);
    // The last pair puts the player back on his own level, so the purchase below is made while the
    // pack is on offer.
    for (const auto& [at, helps] : {std::pair{last - 1, true}, {last, false}, {last + 1, false}, {level, true}}) {
        player()->setLevel(at);
        EXPECT_EQ(packs->shoulShowdMultiOfferPack(), helps) << at;
    }
    packs->purchaseMutlitplierPack();
    pay();
    WTInAppCWrapper::sharedInstance()->didPurchaseProductSuccessfully(asked);
    consume();
    settleStore();
    // Wipes out the mark of the sale, so only what the player himself holds can still tell that he
    // has the multiplier.
    WTUserDefaults::sharedInstance()->setKeyValue("multiplier_pack_status", -1);
    EXPECT_FALSE(packs->shoulShowdMultiOfferPack());
    player()->setMulitplicatinFactor(9);
    // The award is accepted, but a factor of 9 stays 9 and is not set back to the pack's own.
    EXPECT_TRUE(packs->awardProduct(packs->getPackageBunddleIdentifier()));
    EXPECT_EQ(player()->getMulitplicatinFactor(), 9) << "a late one takes nothing away";
}

}
