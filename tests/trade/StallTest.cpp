// The player's own stall: what was put up for sale, and who bought it, outlasts every start; a sale that cannot be
// read keeps nobody from his farm.
#include "WalkersWorld.h"
#include "store/EventKit.h"

#include "PLFarmManager.h"
#include "PLGameDBManager.h"
#include "PLInAppPopUp.h"
#include "PLPopUpTag.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "PLRoadSideShopLayer.h"
#include "PLRoadSideShopManager.h"
#include "PLRoadsideShop.h"
#include "PLRssItemDeleteLayer.h"
#include "PLSocialManagerTwo.h"
#include "PLSocialModelTwo.h"
#include "PLToolClaim.h"
#include "PLTutorialStep.h"
#include "PLUseLastCrop.h"
#include "PLUserState.h"
#include "engine/Label.h"
#include "engine/TableView.h"

namespace {

// It lies above 2,147,483,647, the largest signed 32-bit number, so a creation time squeezed into
// an int on its way through save and load would no longer match.
constexpr std::int64_t PUT_UP = 2'700'000'000;        // no 32 bits hold it

// One sale as it stands in the save and in a notification. The creation time matters besides the
// position: it tells this sale from a later one in the same place.
Ref<WTMap> sale(int position, int status, std::int64_t created = PUT_UP) {
    const auto map = makeRef<WTMap>();
    map->setString("cid", std::to_string(position + 1));
    map->setString("meta_id", "3_1_1");
    map->setString("shop_id", "9");
    // Only the first entry names std::pair, because the type of the braced list is deduced from
    // it; the others are converted to that type. Without it the loop would not compile.
    for (const auto& [key, value] :
        {std::pair{"position", position}, {"price", 70}, {"unlock_level", 2}, {"quantity", 3}, {"status", status}})
        map->setInt(key, value);
    map->setLong("created_at", created);
    return map;
}

// A sold sale together with its buyer. Without the buyer's entries the stall does not accept it,
// neither from the save nor from a notification.
Ref<WTMap> bought(int position, std::int64_t created = PUT_UP) {
    const Ref<WTMap> map = sale(position, kShopSlotSold, created);
    map->setString("buyer_id", "2001");
    map->setString("buyer_name", "Rose");
    return map;
}

// The stall has six places, 0 to 5. Of the four saved sales, two are good (places 4 and 1) and two
// must be dropped on loading: the one at 17 and the sold one without a buyer.
class StallTest : public WalkersWorld {
protected:
    StallTest() : WalkersWorld([](WTMap& data) {
        const auto shop = makeRef<WTMap>();
        shop->setString("cid", "9");
        shop->setString("meta_id", "1_9_1");
        for (const auto& [key, value] : {std::pair{"pos_x", 31}, {"pos_y", 26}, {"orientation", 0}, {"available_slots", 6},
                 {"cash_upgrade_stage", 1}, {"friends_upgrade_stage", 0}})
            shop->setInt(key, value);
        data.getValueForKey<WTMap>("grid_objs")->set("shop", shop);
        const auto sales = makeRef<WTArray>();
        sales->addValue(sale(4, kShopSlotOnSale));
        sales->addValue(sale(17, kShopSlotOnSale));               // there is no such place
        sales->addValue(sale(2, kShopSlotSold));                  // nobody knows who bought it
        sales->addValue(sale(1, kShopSlotAdvertised));
        data.set("shop_items", sales);
    }) {}

    static PLRoadSideShopManager* stall() { return state()->getRoadsideShopMananger(); }
    // Gives the status of each place in order, as plain numbers to compare: 1 is empty, 2
    // advertised, 3 sold and 4 on sale. Its length is also the number of places the player has.
    static std::vector<int> places() {
        std::vector<int> all;
        for (int i = 0; i < stall()->getAvaliableSlotsCount(); ++i) all.push_back(stall()->getSlotAtIndex(i)->getStatus());
        return all;
    }
    // Plays a new start from the game's own save. The state has to be written out first, since the
    // next steps take the farm apart; objects are then loaded before their views are built again.
    // A failed ASSERT_TRUE leaves only this helper, not the calling test.
    static void restart() {
        const Ref<WTMap> left = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        controller()->removeFarmViews();
        state()->getFarmManager()->removeAllFarmObjects();
        ASSERT_TRUE(state()->loadGameStateFromServer(left));
        controller()->loadObjects();
    }
    // Tells the controller of sales in one list, as the notification would. Several updates in one
    // call are not the same as several calls: a list can be refused as a whole.
    static void sold(std::initializer_list<Ref<WTMap>> sales) {
        const auto list = makeRef<WTArray>();
        for (const Ref<WTMap>& one : sales) list->addValue(one);
        controller()->handleShopItemSoldNotification(list);
    }
};

TEST_F(StallTest, SalesStandInTheirPlacesAndBadOnesAreLeftOut) {
    EXPECT_EQ(places(), (std::vector<int>{1, 2, 1, 1, 4, 1}));
    EXPECT_EQ(stall()->getSlotAtIndex(4)->getPrice(), 70U);
    EXPECT_EQ(stall()->getSlotAtIndex(4)->getQuantity(), 3);
    EXPECT_EQ(stall()->getSlotAtIndex(2)->getMetaId(), "");
    // Indices 6 and -1 lie just outside the six places and must give null, not the nearest place.
    EXPECT_FALSE(stall()->getSlotAtIndex(6));
    EXPECT_FALSE(stall()->getSlotAtIndex(-1));
}

TEST_F(StallTest, WhatOthersBoughtIsStillSoldAfterAStart) {
    // The update for place 4 carries a creation time one second later than the sale that stands
    // there. So place 1 goes from 2 to 3, while place 4 keeps its 4.
    sold({bought(1), bought(4, PUT_UP + 1)});                     // the second one was replaced meanwhile
    EXPECT_EQ(places(), (std::vector<int>{1, 3, 1, 1, 4, 1}));
    restart();
    EXPECT_EQ(places(), (std::vector<int>{1, 3, 1, 1, 4, 1}));
    EXPECT_EQ(stall()->getSlotAtIndex(1)->getBuyerKey(), "2001");
    EXPECT_EQ(stall()->getSlotAtIndex(1)->getBuyerName(), "Rose");
    EXPECT_EQ(PLRoadSideShopManager::getRoadSideShopModel()->getPremiumUnlockIndex(), 1);
}

TEST_F(StallTest, AnUpdateThatDoesNotFitChangesNothing) {
    sold({sale(1, kShopSlotSold)});                               // without its buyer
    // Seven updates for a stall of six places cannot be right, so the whole list is dropped. Place
    // 1 stays at 2 although the first entry alone would have been accepted.
    sold({bought(1), bought(1), bought(1), bought(1), bought(1), bought(1), bought(1)});
    EXPECT_EQ(places(), (std::vector<int>{1, 2, 1, 1, 4, 1}));
}

TEST_F(StallTest, ASoldPlacePaysOnce) {
    // Listens from before the sale until the end of the test, so that the collecting event can be
    // counted.
    const EventKit kit(application);
    purse(100, 0);
    sold({bought(1)});
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    // Pressing a sold place takes the coins and empties it. The price of 70 is for the whole sale,
    // not for each of the 3 pieces: 100 + 70 = 170.
    board->cellPressed(1, {});
    EXPECT_EQ(player()->getCoins(), 170);
    // The place is empty by now, so the repeated news finds no sale to match. If it marked the
    // place sold again, the next press would pay another 70.
    sold({bought(1), bought(1)});                                 // as the server may tell once more
    board->cellPressed(1, {});                                    // now it is empty: what shall be sold?
    EXPECT_TRUE(open<PLRoadSideItemSelectionPanel>());
    EXPECT_EQ(player()->getCoins(), 170);
    seconds(0.2f);
    // Exactly one event for one payment: the repeated news and the second press must not be
    // reported as coins collected.
    EXPECT_EQ(std::ranges::count(kit.heard, R"(ROADSIDECOLLECTCOINS {"coins_price":70,"product_id":"3_1_1","product_num":3})"), 1);
    restart();
    EXPECT_EQ(places(), (std::vector<int>{1, 1, 1, 1, 4, 1}));
    EXPECT_EQ(player()->getCoins(), 170);
}

TEST_F(StallTest, TwoThumbsTakeTheCoinsOfTwoPlaces) {
    purse(100, 0);
    sold({bought(1), bought(4)});
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    seconds(1);
    const Node* row = memberOf(board, "tableViewNode_");
    // A place is 180 wide, so the row has to show more than 774, which is four places and nearly a
    // third of the next.
    EXPECT_GT(row->getContentSize().width, 4.3f * 180) << "a part of the fifth place tells that there are more";
    // The middle of a place in the row, turned into world coordinates because touches are given in
    // them. Place 1 is at 1 * 180 + 90 = 270.
    const auto at = [row](int place) { return row->convertToWorldSpace({180 * static_cast<float>(place) + 90, 110}); };
    // Searches the board anew on each call, since a reload may give a place another cell; a
    // pointer kept from before could show the wrong one. The result is 0 when no cell shows the
    // place.
    const auto scale = [&](int place) {
        float found = 0;
        const std::function<void(const Node*)> look = [&](const Node* node) {
            const auto* cell = dynamic_cast<const TableViewCell*>(node);
            if (cell && cell->getIndex() == place) found = findMember(const_cast<Node*>(node), "place_")->getScale();
            for (const Ref<Node>& child : node->getChildren()) look(child);
        };
        look(board);
        return found;
    };
    board->reloadTableView();
    // Each finger gets a touch number of its own, here the number of its place, so that two
    // presses can be held at the same time.
    for (const int place : {1, 2}) press(at(place).x, at(place).y, place);
    EXPECT_NEAR(scale(1), 0.8f, 0.001f);
    EXPECT_NEAR(scale(2), 0.8f, 0.001f);
    // A cancelled touch must let the place spring back without acting as a press. Had it collected
    // anything, the sum of 240 further down would not come out.
    Director::shared()->touches()->cancelAll();
    EXPECT_EQ(scale(1), 1);
    // Place 4 is only partly in view, so its sale is copied to place 2. Two sold places now lie
    // side by side where both can be touched.
    stall()->getSlotAtIndex(2)->populate(stall()->getSlotAtIndex(4));         // sold, and in view
    board->reloadTableView();
    // Both fingers go down before either is lifted, so the second press must not cancel the first.
    // Each place pays its 70: 100 + 70 + 70 = 240.
    for (const int place : {1, 2}) press(at(place).x, at(place).y, place);
    for (const int place : {1, 2}) lift(at(place).x, at(place).y, place);
    EXPECT_EQ(player()->getCoins(), 240);
    EXPECT_EQ(scale(1), 1);
    seconds(1.5f);
    // The same two touches on places that are empty now. Only one panel may open, and after its
    // removal no second one may be left behind it.
    for (const int place : {1, 2}) press(at(place).x, at(place).y, place);
    for (const int place : {1, 2}) lift(at(place).x, at(place).y, place);
    ASSERT_TRUE(open<PLRoadSideItemSelectionPanel>()) << "for the first of two empty places";
    popUps()->removeCurrentPopUp();
    EXPECT_FALSE(open<PLRoadSideItemSelectionPanel>());
    EXPECT_EQ(scale(2), 1);
    seconds(0.5f);
    stall()->getSlotAtIndex(1)->setStatus(kShopSlotOnSale);
    board->reloadTableView();
    seconds(0.5f);
    press(at(1).x, at(1).y);
    EXPECT_EQ(scale(1), 1) << "a running sale only opens";
    // Takes the finger away without a lift, so that the press on the running sale is not carried
    // out at the end.
    Director::shared()->touches()->cancelAll();
}

TEST_F(StallTest, AGoodThatIsChosenAgainKeepsItsPrice) {
    goods()->addItem(BREAD, 8);
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    board->cellPressed(2, {});
    auto* panel = open<PLRoadSideItemSelectionPanel>();
    ASSERT_TRUE(panel);
    panel->select(BREAD);
    // Count and price are moved off the suggested values first. Otherwise a panel that resets them
    // on the second choice would go unnoticed.
    panel->changeCount(-1);
    panel->changePrice(-1);
    const int count = panel->getCount(), price = panel->getPrice();
    panel->select(BREAD);
    EXPECT_EQ(panel->getCount(), count);
    EXPECT_EQ(panel->getPrice(), price);
    // Changing the tab drops the choice, so the count is 0. Choosing bread after that starts from
    // the suggestion again, one more than the count that was lowered by 1.
    panel->setTabSelected(kStorageBarn);
    EXPECT_EQ(panel->getCount(), 0);
    panel->select(BREAD);
    EXPECT_EQ(panel->getCount(), count + 1);
}

// Its cross lies where the gems are.
TEST_F(StallTest, TheCountersMakeRoomForThePanelUntilItIsGone) {
    const Node* gems = memberOf(PLControlLayer::sharedControlLayer(true), "gemStatSprite");
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    goods()->addItem(BREAD, 1);
    // Three ways to leave the panel, and the counters must return after each. The order matters:
    // the cross leaves place 2 empty for the sale that follows, and as that sale fills it, the
    // last way uses place 3.
    const std::pair<int, std::function<void(PLRoadSideItemSelectionPanel*)>> ways[] = {
        {2, [](PLRoadSideItemSelectionPanel* panel) { panel->closeByCross(); }},
        {2, [](PLRoadSideItemSelectionPanel* panel) { panel->select(BREAD); panel->confirmSale(); }},
        {3, [](PLRoadSideItemSelectionPanel*) { popUps()->abandonPopUps(); }}};
    for (const auto& [place, leave] : ways) {
        board->cellPressed(place, {});
        ASSERT_TRUE(open<PLRoadSideItemSelectionPanel>());
        EXPECT_FALSE(gems->isShown());
        leave(open<PLRoadSideItemSelectionPanel>());
        EXPECT_FALSE(open<PLRoadSideItemSelectionPanel>());
        EXPECT_TRUE(gems->isShown());
    }
}

// Walks one panel through the limits of count and price, then through a barn that changed behind
// its back, and last through a double confirmation. Goods may leave the barn only with a sale that
// really stands in its place.
TEST_F(StallTest, GoodsLeaveTheBarnWithTheSaleOrNothingHappens) {
    // The barn is brought to exactly 6 loaves, whatever the start gave, because the numbers below
    // build on it: half of them, 3, is the suggestion.
    goods()->consumeItemForKey(BREAD, goods()->getCountForKey(BREAD), {});
    goods()->addItem(BREAD, 6);
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    const auto choose = [&] {
        board->cellPressed(0, {});
        frames(2);
        // Held by a Ref, so the panel can still be called after it has closed; the second
        // confirmSale() below relies on that.
        const Ref<PLRoadSideItemSelectionPanel> panel = open<PLRoadSideItemSelectionPanel>();
        panel->select(BREAD);
        return panel;
    };
    Ref<PLRoadSideItemSelectionPanel> panel = choose();
    EXPECT_EQ(panel->getCount(), 3);
    panel->changeCount(20);
    EXPECT_EQ(panel->getCount(), 6);
    panel->changePrice(100000);
    const int most = panel->getPrice();
    // The price already stands at its upper limit, so one more step must change nothing.
    panel->changePrice(1);
    EXPECT_EQ(panel->getPrice(), most);
    // The panel still says 6 while only 4 are left. The confirmation has to look at the barn again
    // and refuse, instead of selling the 4 or going below zero.
    goods()->consumeItemForKey(BREAD, 2, {});                     // gone meanwhile
    panel->confirmSale();
    EXPECT_EQ(places()[0], kShopSlotEmpty);
    EXPECT_EQ(goods()->getCountForKey(BREAD), 4);
    // Choosing again fits the count to the barn: half of 4 is 2. The first confirmation sells them
    // and the second must do nothing, so 4 - 2 = 2 remain, not 0.
    panel->select(BREAD);
    panel->confirmSale();
    panel->confirmSale();
    EXPECT_EQ(goods()->getCountForKey(BREAD), 2);
    EXPECT_FALSE(state()->isPostingDisabled());
    restart();
    EXPECT_EQ(places()[0], kShopSlotAdvertised);
    EXPECT_EQ(stall()->getSlotAtIndex(0)->getQuantity(), 2);
    EXPECT_EQ(goods()->getCountForKey(BREAD), 2);
    // The sale came up as advertised, and that used the free advertisement. This too must outlast
    // the start, or each restart would give another.
    EXPECT_FALSE(stall()->getIsFreeAdAvaliable());
}

TEST_F(StallTest, TheWaitForABuyerIsExplainedWhenItBegins) {
    // Marks the steps of the second flag word as done except the one for the advertisement, so
    // that this step alone can begin here.
    player()->updateTutorialFlag2(~(1u << (kStepShopAd - 32)));
    constexpr const char* LAST = "3_2_5";
    goods()->addItem(LAST, 1);
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    board->cellPressed(0, {});
    frames(2);
    open<PLRoadSideItemSelectionPanel>()->select(LAST);
    // Selling the only piece of this good first brings up a question. The tutorial step must wait
    // for the answer: nothing is for sale until then, so there is no wait to explain.
    open<PLRoadSideItemSelectionPanel>()->confirmSalePressed();
    const Ref<PLUseLastCrop> question = popUp<PLUseLastCrop>(kPopUpUseLastCrop);
    ASSERT_TRUE(question);
    EXPECT_NE(player()->getTutorialStep(), kStepShopAd) << "he has not decided yet";
    question->confirmButtonPressed();
    EXPECT_EQ(places()[0], kShopSlotAdvertised);
    EXPECT_EQ(player()->getTutorialStep(), kStepShopAd);
}

TEST_F(StallTest, AToolAtWorkIsNotPutUpForSale) {
    constexpr const char* DYNAMITE = "3_5_1";
    // A good that is not in stock might be counted below zero; the lower bound keeps that from
    // being passed on as an amount to consume.
    goods()->consumeItemForKey(DYNAMITE, std::max(0, goods()->getCountForKey(DYNAMITE)), {});
    goods()->addItem(DYNAMITE, 1);
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    board->cellPressed(0, {});
    frames(2);
    open<PLRoadSideItemSelectionPanel>()->select(DYNAMITE);
    for (const bool atWork : {true, false}) {
        // The claim lasts for one round of the loop and ends with it. In the first round it holds
        // the only piece, so the sale is refused and the piece stays. The second claim holds
        // nothing, and the same open panel sells it.
        const PLToolClaim claim = atWork ? PLToolClaim(DYNAMITE) : PLToolClaim();
        open<PLRoadSideItemSelectionPanel>()->confirmSale();
        EXPECT_EQ(places()[0], atWork ? kShopSlotEmpty : kShopSlotAdvertised);
        EXPECT_EQ(goods()->getCountForKey(DYNAMITE), atWork ? 1 : 0);
    }
}

// The first further place costs coins, so that is what the store sells him.
TEST_F(StallTest, WhoLacksTheCoinsForAPlaceFindsThemInTheStore) {
    constexpr int COST = 500, FURTHER = 7;            // behind the six places and the one for friends
    // The price depends on how many places were bought before, so the count is set to none and the
    // first price applies.
    PLRoadSideShopManager::getRoadSideShopModel()->setPremiumUnlockIndex(0);
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    // One coin short, but with plenty of gems: the place must not be paid with those instead. With
    // exactly 500 coins below, the purchase succeeds and leaves 0.
    purse(COST - 1, 100);
    board->cellPressed(FURTHER, {});
    auto* store = popUp<PLInAppPopUp>(kPopUpStoreForShopSlot);
    ASSERT_TRUE(store);
    EXPECT_EQ(dynamic_cast<Label*>(memberOf(store, "titleLabelCell1"))->getString(), "Purse of coins");
    EXPECT_EQ(places().size(), 6U);
    store->closeButtonPressed();
    purse(COST, 100);
    board->cellPressed(FURTHER, {});
    EXPECT_EQ(player()->getCoins(), 0);
    EXPECT_EQ(player()->getBucks(), 100);
    restart();
    EXPECT_EQ(PLRoadSideShopManager::getRoadSideShopModel()->getPremiumUnlockIndex(), 1) << "the next one has a price of its own";
    EXPECT_EQ(places().size(), 7U);
    for (const int friends : {1, 0}) EXPECT_EQ(stall()->addNewSlot(kPremiumNone, friends), friends == 0) << "he has none";
}

// Else a kill would take what is for sale there too.
TEST_F(StallTest, APlaceThatFriendsBroughtIsKept) {
    PLGameDBManager::sharedInstance(true)->populateGameDB();
    const auto friends = makeRef<WTArray>();
    // Forty invited friends, with ids from 3001 to 3040, meant to be enough for at least one more
    // place.
    for (int i = 1; i <= 40; ++i) {
        const auto one = makeRef<WTMap>();
        one->setString("cid", std::to_string(3000 + i));
        one->setString("user_name", "Joe");
        one->setString("facebook_id", "");
        one->setInt("social_id", i);
        one->setInt("relation", kRelationInvited);
        friends->addValue(one);
    }
    PLSocialManagerTwo::getSharedInstance(true)->populateSocialTable(friends);
    popUps()->open(PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0), kPopUpRoadsideShop);
    // Counted after the board was opened, when the place for the friends has been given. The
    // restart must bring back the same number without the board.
    const std::size_t earned = places().size();
    EXPECT_GT(earned, 6U);
    restart();
    EXPECT_EQ(places().size(), earned);
    // Both are shared instances that would outlive this test; left in place, they would bring the
    // forty friends into the tests that follow.
    PLSocialManagerTwo::releaseShared();
    PLGameDBManager::releaseShared();
}

TEST_F(StallTest, AFurtherAdvertisementIsBoughtForAnOwnSale) {
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    // The last use lies a day ahead of the clock. That must count as available, or the player
    // would have to wait until the clock catches up.
    state()->getUserStats()->setLastFreeAdUseTime(START + 86'400);            // by a clock that was ahead
    EXPECT_TRUE(stall()->getIsFreeAdAvaliable());
    state()->getUserStats()->setLastFreeAdUseTime(START);         // the free one is used up
    const int cost = PLRoadSideShopManager::getAdCostNow();
    ASSERT_GT(cost, 0);
    // One gem short, so the first press may neither take gems nor grant an advertisement.
    purse(100, cost - 1);
    board->cellPressed(4, {});
    seconds(0.4f);
    const Ref<PLRssItemDeleteLayer> sale = open<PLRssItemDeleteLayer>();
    ASSERT_TRUE(sale);
    EXPECT_FALSE(memberOf(sale, "createAdButton_")->isVisible());
    sale->adPurchaseButtonPressed();
    EXPECT_EQ(player()->getBucks(), cost - 1);
    EXPECT_FALSE(stall()->getIsFreeAdAvaliable());
    // Enough for one purchase, with 3 gems to spare. After the first press an advertisement is
    // available again, so the second must not charge, and 3 gems remain.
    purse(100, cost + 3);
    sale->adPurchaseButtonPressed();
    sale->adPurchaseButtonPressed();                              // it is free by now
    EXPECT_EQ(player()->getBucks(), 3);
    // Buying only makes an advertisement available; the sale itself is still a plain one. It
    // becomes advertised, and the advertisement is spent, with putOnAdButtonPressed().
    EXPECT_EQ(places()[4], kShopSlotOnSale);
    EXPECT_TRUE(memberOf(sale, "createAdButton_")->isVisible());
    sale->putOnAdButtonPressed();
    EXPECT_FALSE(sale->getParent());
    EXPECT_FALSE(stall()->getIsFreeAdAvaliable());
    restart();
    EXPECT_EQ(places()[4], kShopSlotAdvertised);
    EXPECT_EQ(player()->getBucks(), 3);
}

TEST_F(StallTest, ACancelledSaleCostsGemsAndDoesNotComeBack) {
    const Ref<PLRoadSideShopLayer> board = PLRoadSideShopLayer::getInstance(controller()->getRoadSideShopUIInstance(), 0);
    popUps()->open(board, kPopUpRoadsideShop);
    // Without gems the cancellation is refused and the sale stays, so the popup is closed by hand
    // before the next round opens it again. With 50 gems the same press empties the place and
    // takes the fee.
    for (const int gems : {0, 50}) {
        purse(100, gems);
        board->cellPressed(4, {});
        const Ref<PLRssItemDeleteLayer> sale = open<PLRssItemDeleteLayer>();
        ASSERT_TRUE(sale);
        sale->trashButtonPressed();
        EXPECT_EQ(places()[4], gems ? kShopSlotEmpty : kShopSlotOnSale);
        if (!gems) sale->closeButtonPressed();
    }
    EXPECT_EQ(player()->getBucks(), 50 - PLRoadSideShopManager::getSaleDeleteCost());
    restart();
    EXPECT_EQ(places()[4], kShopSlotEmpty);
}

}
