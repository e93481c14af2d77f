// The build shop under fingers: what a card shows is what is taken, once, and nothing is lost on any way out.
#include "StorageWorld.h"

#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLHabitant.h"
#include "PLInventoryManager.h"
#include "PLLevelController.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLQuestManager.h"
#include "PLQuestModel.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLShopCell.h"
#include "PLShopPurchaseObjectDto.h"
#include "PLShopScene.h"
#include "PLUIObjectFactory.h"
#include "PLVGProduct.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"
#include "engine/TableView.h"

namespace {

// Starts the farm with a player at level 9 and plays the shop by finger: offer() opens it at a
// card, pull() carries the thing out, and the test itself lifts the finger. Payment is checked by
// the purse, placing by viewAt().
class ShopTest : public StorageWorld {
protected:
    static constexpr const char* FENCE = "1_1_1";
    static constexpr const char* FOUNTAIN = "1_1_4";
    static constexpr const char* STATUE = "1_1_5";    // for gems
    static constexpr const char* SNOWMAN = "1_1_8";   // never sold, only taken out of stock
    static constexpr const char* TELESCOPE = "1_1_12";            // sold from level 15 on

    // The level is written into the game data before the farm starts. It has to stay below 15, or
    // the telescope would be on sale and the stock test would prove nothing about it.
    explicit ShopTest(Size screen = {960, 640})
        : StorageWorld({.change = [](WTMap& data) { static_cast<WTMap*>(data.getValueForKey("user"))->setInt("level", 9); },
                        .width = static_cast<int>(screen.width), .height = static_cast<int>(screen.height)}) {}

    static PLControlLayer* hud() { return PLControlLayer::sharedControlLayer(true); }
    static PLShopScene* shop() { return hud()->getChildByTag<PLShopScene>(kPopUpBuildShop); }
    // Searches depth first and gives the first visible cell with that key, or null. Hidden cells
    // are passed over, though their children are still searched. The root must not be null, so the
    // shop has to be open.
    static PLShopCell* cellOf(Node* root, const std::string& key) {
        if (auto* cell = dynamic_cast<PLShopCell*>(root);
            cell && cell->isVisible() && cell->getShopItem() && cell->getShopItem()->getKey() == key)
            return cell;
        for (const Ref<Node>& child : root->getChildren())
            if (PLShopCell* found = cellOf(child, key)) return found;
        return nullptr;
    }
    // The tab is the middle number of the key: "1_4_1" loses two characters, and stoi reads the 4
    // of "4_1" and stops at the underscore. The wait lets the panel slide in, as a point taken
    // earlier would be off. When the card is missing the test goes on with null.
    PLShopCell* offer(const std::string& key) {
        hud()->openShop(std::stoi(key.substr(2)), key);
        seconds(0.8f);
        PLShopCell* cell = cellOf(shop(), key);
        EXPECT_TRUE(cell) << key;
        return cell;
    }
    // A point just inside the picture, turned from the picture's own coordinates into those of the
    // window, where fingers are given.
    static Point pictureOf(PLShopCell* cell) { return memberOf(cell, "itemImage")->nodeToWorld().apply(Point{20, 20}); }
    // Out of the panel to a cell, without lifting the finger
    void pull(PLShopCell* cell, GridPoint to, int finger = 0) { pull(pictureOf(cell), to, finger); }
    // Goes level at first, because only a sideways pull lifts a thing; an upright one scrolls the
    // list. In a window 960 wide the finger runs in 13 moves to x = 576 and then jumps to the
    // cell. It stays down, so the caller must lift it.
    void pull(Point from, GridPoint to, int finger = 0) {
        press(from, finger);
        const float out = Director::shared()->getWindowSize().width * 0.6f;
        for (int i = 0; i <= 12; ++i) move({from.x + (out - from.x) * static_cast<float>(i) / 12, from.y}, finger);
        move(pointOf(to), finger);
        frames(3);
    }
    // Gives 0 as well when the goal is not there, so a test that expects 0 says less than one that
    // expects a sum.
    static int coinsSpent() {                         // on decorations, as its goal knows
        const PLQuestModel* goal = state()->getQuestManager()->getModelForKey("2_3_6");
        return goal ? goal->getCount() : 0;
    }
    // A quarter off the fountain, for a minute.
    static void beginSale() {
        // The sale has been on since time 0 and ends 60 seconds after START. Only the fountain is
        // listed, so other cards keep their price. At 25 percent off, its 200 coins become 150.
        const std::string sale =
            R"({"decoration_items_sale":{"enable_all_sales":true,"sale_groups":{"g":{"is_sale_enable":true,"start_time":0,"end_time":)" +
            std::to_string(START + 60) + R"(,"discount_rate":25,"items_meta_key":["1_1_4"]}}}})";
        PLGameConstants::sharedGameConstants(true)->populateCustomObj(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(sale)));
    }
    // Reads the price as the player sees it, not from the product. It takes leading digits only,
    // and stoi throws when the label has none.
    static int priceOn(PLShopCell* cell) { return std::stoi(static_cast<Label*>(memberOf(cell, "itemPriceLabel"))->getString()); }
};

// A thing let go over FREE is placed; over TAKEN it is refused and goes back to the shop.
constexpr GridPoint FREE{15, 24}, TAKEN{9, 19};

TEST_F(ShopTest, TakesThePriceOnTheCardOnce) {
    lookAt({15, 22});
    purse(1000, 0);
    PLShopCell* cell = offer(FENCE);
    // Read before the pull, while the card still lies open in the panel.
    const int price = priceOn(cell);
    ASSERT_GT(price, 0);
    pull(cell, FREE);
    ASSERT_TRUE(controller()->getMovingObject());
    // Carrying costs nothing yet; the coins leave the purse when the thing is let go on a free
    // cell.
    EXPECT_EQ(player()->getCoins(), 1000);
    press(pointOf({10, 8}), 1);                       // neither places nor drops it
    lift(pointOf({10, 8}), 1);
    ASSERT_TRUE(controller()->getMovingObject());
    lift(pointOf(FREE));
    EXPECT_FALSE(controller()->getMovingObject());
    ASSERT_TRUE(viewAt(FREE));
    EXPECT_EQ(player()->getCoins(), 1000 - price);
    EXPECT_FALSE(state()->isPostingDisabled());

    // The second fence is refused, so the purse must still lack one price and not two.
    pull(offer(FENCE), TAKEN);
    lift(pointOf(TAKEN));
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_EQ(player()->getCoins(), 1000 - price);
}

// Its words and its price are as good as the picture.
TEST_F(ShopTest, TheWholeCardCanBePulledAndScrolls) {
    lookAt({15, 22});
    purse(1000, 0);
    // Grips in the card's own coordinates, spread from a corner over its words and price. Each
    // thing is let go on the taken cell and so never paid, and each round meets the same farm.
    for (const Point grip : {Point{12, 12}, Point{200, 130}, Point{400, 150}, Point{350, 30}}) {
        const Point from = offer(FENCE)->nodeToWorld().apply(grip);
        pull(from, FREE);
        EXPECT_TRUE(controller()->getMovingObject()) << grip.x << ", " << grip.y;
        lift(pointOf(TAKEN));                         // back into the shop
    }
    PLShopCell* cell = offer(FENCE);
    const Point words = cell->nodeToWorld().apply(Point{280, 90}), list = cell->convertToWorldSpace({});
    press(words);
    // Ten moves up to 20 sideways and 120 upwards: steep enough to count as scrolling. The list
    // must have followed by more than 60.
    for (int i = 1; i <= 10; ++i) move(words + Point{2.0f * static_cast<float>(i), 12.0f * static_cast<float>(i)});
    EXPECT_GT(cell->convertToWorldSpace({}).y, list.y + 60);
    // The gesture was settled as scrolling, so running on to 600 sideways must not lift the card
    // any more.
    for (int i = 1; i <= 10; ++i) move(words + Point{60.0f * static_cast<float>(i), 120});
    EXPECT_FALSE(controller()->getMovingObject());
    lift(words);
}

TEST_F(ShopTest, ARestingTabDoesNotShutTheShop) {
    offer("1_4_1");
    // Leaves the animals as the only tab that answers; the two tabs touched below are at rest.
    shop()->tabsMenuSetEnabled(kShopTabsAnimal);
    for (const char* tab : {"treeTabButton", "decorationTabButton"}) {
        const Node* button = memberOf(shop(), tab);
        // Eight units inside the right edge at half height, so that the touch lies on the tab
        // itself and not on the farm beside it.
        const Point at = button->nodeToWorld().apply(Point{button->getContentSize().width - 8, button->getContentSize().height / 2});
        press(at);
        lift(at);
        seconds(0.5f);
        EXPECT_TRUE(hud()->isShopOpen()) << tab;
        EXPECT_EQ(shop()->getSelectedTab(), kShopAnimals) << tab;
    }
    // The press alone shuts the shop, which is why this is checked before the finger is lifted.
    press({900, 320});
    EXPECT_FALSE(hud()->isShopOpen()) << "the farm beside it still does";
    lift({900, 320});
}

// Prices rise with the number that one has: of animals the pen has counted the new one when it is paid.
TEST_F(ShopTest, EveryKindCostsWhatItsCardSays) {
    lookAt({15, 22});
    // The animal and the tree come twice, so that their second card has to show the price for
    // somebody who already owns one. Both animals go to the same cell, the trees to two different
    // ones.
    for (const auto& [key, cell] : std::initializer_list<std::pair<const char*, GridPoint>>{
             {"1_4_1", {9, 13}}, {"1_4_1", {9, 13}}, {"1_5_1", {16, 25}}, {"1_5_1", {18, 25}}, {"1_2_1", {16, 22}}, {"1_6_2", {21, 27}}}) {
        lookAt(cell);
        // Filled up again each round, so the difference at the end is exactly one price.
        purse(5000, 0);
        PLShopCell* card = offer(key);
        ASSERT_TRUE(card && card->isPurchasable()) << key;
        const int price = priceOn(card);
        pull(card, cell);
        lift(pointOf(cell));
        EXPECT_FALSE(controller()->getMovingObject()) << key;
        EXPECT_EQ(player()->getCoins(), 5000 - price) << key;
    }
}

// The sale ends while the fountain is in the hand: what was shown counts. One that is put back costs the new price.
// The goal for spending coins counts those that left the purse.
TEST_F(ShopTest, ASalePriceHoldsForWhatWasTakenAtIt) {
    beginSale();
    lookAt({15, 22});
    purse(1000, 0);
    pull(offer(FOUNTAIN), TAKEN);
    lift(pointOf(TAKEN));                             // refused, and back in the shop
    EXPECT_EQ(player()->getCoins(), 1000);
    // Another thing is taken and put back in between, so whatever was remembered for the first
    // fountain must not leak into the next one.
    pull(offer(FENCE), TAKEN);
    lift(pointOf(TAKEN));
    PLShopCell* cell = offer(FOUNTAIN);
    ASSERT_TRUE(memberOf(cell, "decoSaleNode_")->isVisible());
    pull(cell, {16, 25});
    // The jump of 100 seconds passes the end of the sale, which lies 60 seconds after START, while
    // the fountain is still carried.
    Clock::advance(100);
    lift(pointOf({16, 25}));
    EXPECT_TRUE(viewAt({16, 25}));
    // 1000 less the 150 on the card; the full price would leave 800.
    EXPECT_EQ(player()->getCoins(), 850);
    EXPECT_EQ(coinsSpent(), 150);
    for (int i = 0; i < 30; ++i) Director::shared()->stepWithoutDrawing(0.05f);           // a goal's banner comes and goes
    cell = offer(FOUNTAIN);
    EXPECT_EQ(priceOn(cell), 200);
    // Taken after the sale: 850 less 200 leaves 650, and the goal goes from 150 to 350.
    pull(cell, {19, 25});
    lift(pointOf({19, 25}));
    EXPECT_TRUE(viewAt({19, 25}));
    EXPECT_EQ(player()->getCoins(), 650);
    EXPECT_EQ(coinsSpent(), 350);
    // Two coins do not pay for a fence, so letting go leaves the purchase open until the callback
    // reports that gems made up the rest.
    purse(2, 100);                                    // gems pay for the rest
    pull(offer(FENCE), {18, 22});
    lift(pointOf({18, 22}));
    // Held by a Ref, so that it lives through its own callback even if the controller lets go of
    // it there.
    const Ref<PLShopPurchaseObjectDto> purchase = controller()->getPurchaseObjectInfo();
    ASSERT_TRUE(purchase);
    purchase->resourceNeededCallback(true, 0);
    EXPECT_TRUE(viewAt({18, 22}));
    EXPECT_EQ(player()->getCoins(), 0);
    // Only the two coins that were in the purse are added to the 350, not the full price of the
    // fence.
    EXPECT_EQ(coinsSpent(), 352);
}

// A call came in while another one was carried: it goes as the next one is taken, with its own sale alone.
TEST_F(ShopTest, ASalePriceHoldsThoughTheHandWasNotEmpty) {
    beginSale();
    lookAt({15, 22});
    purse(1000, 0);
    pull(offer(FOUNTAIN), FREE);
    // Cancelling is not lifting: the first fountain stays in the hand, neither placed nor paid.
    Director::shared()->touches()->cancelAll();
    frames(3);
    ASSERT_TRUE(controller()->getMovingObject());
    pull(offer(FOUNTAIN), {16, 25});
    lift(pointOf({16, 25}));
    EXPECT_TRUE(viewAt({16, 25}));
    // One fountain at 150. Had the first been paid as well, 700 would be left; had the sale been
    // lost, 800.
    EXPECT_EQ(player()->getCoins(), 850);
}

TEST_F(ShopTest, WhatIsInStockCostsNothing) {
    lookAt({15, 22});
    purse(0, 0);
    // Makes sure that the telescope cannot be bought yet, so that its card can only come from the
    // stock.
    ASSERT_LT(player()->getLevel(), 15);
    for (const auto& [key, place] : {std::pair{FENCE, FREE}, {TELESCOPE, GridPoint{16, 25}}}) {         // a gift may come early
        SCOPED_TRACE(key);
        // Put into stock before the shop opens, as the card is looked at right after. The purse is
        // empty, so a thing that still had a price could not be placed.
        state()->getInventoryManager()->addItemForKey(key, 1, {}, false);
        PLShopCell* cell = offer(key);
        EXPECT_FALSE(memberOf(cell, "itemPriceBgBar")->isVisible());
        pull(cell, place);
        lift(pointOf(place));
        EXPECT_TRUE(viewAt(place));
        EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem(key), 0);
    }
    EXPECT_EQ(coinsSpent(), 0);
}

// A call comes in while something is carried: it waits where it was, and is carried on.
TEST_F(ShopTest, ACancelledFingerLeavesTheObjectInTheHand) {
    lookAt({15, 22});
    purse(1000, 0);
    PLShopCell* cell = offer(FOUNTAIN);
    const int price = priceOn(cell);
    pull(cell, {16, 25});
    // Every finger is taken away at once without an end, as the system does when a call comes in.
    Director::shared()->touches()->cancelAll();
    frames(3);
    const Ref<PLUIObject> piece = controller()->getMovingObject();
    ASSERT_TRUE(piece);
    EXPECT_EQ(player()->getCoins(), 1000);
    // A little above the cell's own point, to grip the carried piece. The drag goes by the
    // distance between two cells, so this offset is the same at both ends.
    const Point at = pointOf({16, 25}) + Point{0, 12};
    drag(at, at + pointOf({18, 23}) - pointOf({16, 25}));
    // Asks the piece where it stands and looks there, so its own location and the farm's must
    // agree.
    EXPECT_EQ(viewAt(piece->getObjectLocation()), piece.get());
    EXPECT_EQ(player()->getCoins(), 1000 - price);
    for (int i = 0; i < 30; ++i) Director::shared()->stepWithoutDrawing(0.05f);           // a goal's banner comes and goes

    purse(1000, 0);
    // The cell is free again, because the first fountain was dragged away from it. The purse was
    // refilled, and the price read from the first card still holds.
    pull(offer(FOUNTAIN), {16, 25});
    Director::shared()->touches()->cancelAll();
    frames(3);
    tap(at.x, at.y);                                  // or stays where it is
    EXPECT_TRUE(viewAt({16, 25}));
    EXPECT_EQ(player()->getCoins(), 1000 - price);
}

// While the panel still slides out, and over the shop's button, it would stand hidden.
TEST_F(ShopTest, LetGoOverTheShopAThingGoesBackUnpaid) {
    lookAt({15, 22});
    purse(1000, 0);
    // With it the three keys cover a thing that is paid, one out of stock and an animal. Each has
    // its own way back.
    state()->getInventoryManager()->addItemForKey(FENCE, 1, {}, false);
    const Node* button = memberOf(hud(), "shopButton_");
    for (const char* key : {FOUNTAIN, FENCE, "1_4_1"}) {
        SCOPED_TRACE(key);
        for (const bool onButton : {false, true}) {
            PLShopCell* cell = offer(key);
            // The edge is a point still covered by the open panel, level with the picture, so the
            // way there is sideways and lifts the thing.
            const Point from = pictureOf(cell), edge{memberOf(shop(), "backgroundSprite")->nodeToWorld().apply(Point{500, 0}).x, from.y};
            press(from);
            for (int i = 1; i <= 4; ++i) move({from.x + (edge.x - from.x) * static_cast<float>(i) / 4, from.y});
            ASSERT_TRUE(controller()->getMovingObject());
            Point to = edge;
            if (onButton) {
                to = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
                // Twenty small steps in a straight line to the middle of the button, with the
                // thing in the hand all the way.
                for (int i = 1; i <= 20; ++i) move(edge + (to - edge) * (static_cast<float>(i) / 20));
            }
            lift(to);
            EXPECT_FALSE(controller()->getMovingObject());
            EXPECT_EQ(player()->getCoins(), 1000);
            EXPECT_FALSE(state()->isPostingDisabled());
            seconds(0.8f);
            ASSERT_TRUE(shop());
            EXPECT_TRUE(cellOf(shop(), key)) << "it slides in again, with the thing in view";
            // Being there is not enough: the panel must be drawn over the very point where the
            // finger let go.
            EXPECT_TRUE(memberOf(shop(), "backgroundSprite")->isDrawnAt(edge));
        }
    }
    // The fence was taken out in two rounds and came back both times, neither lost nor doubled.
    EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem(FENCE), 1);
}

// Several of a kind are pulled out one after the other, without looking.
TEST_F(ShopTest, TheListStaysWhereItWas) {
    for (const auto& [tab, place] : {std::pair{kShopAnimals, GridPoint{9, 13}}, std::pair{kShopTrees, GridPoint{16, 25}}}) {
        SCOPED_TRACE(tab);
        lookAt(place);
        purse(5000, 0);
        hud()->openShop(tab, "");
        seconds(0.8f);
        // Kept over the closing and opening below, so the shop has to go on with the same table.
        const auto* list = static_cast<TableView*>(memberOf(shop(), "tableNode")->getChildren().front().get());
        EXPECT_EQ(list->getContentOffset().y, list->minOffset().y) << "another tab begins at its top";
        // Fifty units upwards, starting from the smallest offset, which is the top of the list.
        // More than ten of them must arrive for the test to mean anything.
        press({200, 300});
        move({200, 330});
        move({200, 350});
        frames(20);                                   // it rests, so that the list does not glide on
        lift({200, 350});
        seconds(0.5f);
        const float offset = list->getContentOffset().y;
        ASSERT_GT(offset, list->minOffset().y + 10);
        // The tab number is the middle part of the key, so for the animals this is "1_4_1".
        const std::string key = "1_" + std::to_string(tab) + "_1";
        pull(cellOf(shop(), key), place);
        lift(pointOf(place));
        EXPECT_LT(player()->getCoins(), 5000);
        // The current tab without a key: nothing asks the list to scroll, so the offset must be
        // the same to the last digit.
        hud()->openShop(kShopCurrent, "");
        seconds(0.8f);
        EXPECT_EQ(list->getContentOffset().y, offset);
    }
}

// Though others stand before it in the list.
TEST_F(ShopTest, AnEmptyPenShowsTheAnimalThatLivesInIt) {
    player()->setLevel(16);
    // The numbers of pen and animal do not match (1_2_5 houses 1_4_4), so the animal cannot be
    // told from the pen's key by its digits.
    for (const auto& [pen, animal] : std::initializer_list<std::pair<const char*, const char*>>{{"1_2_5", "1_4_4"}, {"1_2_6", "1_4_5"}}) {
        const auto model = makeRef<PLHabitant>("900", GridPoint{16, 25}, pen, kObjectHabitat);
        // The pen is built straight from a model and never bought, so it is empty. adopt takes
        // over the reference that the factory hands out.
        const Ref<PLUIObject> view =
            Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(model, controller()->getBackgroundTMXLayer()));
        ASSERT_TRUE(view);
        view->openShopIfRequired();
        seconds(0.8f);
        EXPECT_TRUE(cellOf(shop(), animal)) << animal;
        hud()->closeShopIfOpen(true);
        seconds(1);
    }
}

TEST_F(ShopTest, AListThatWasOnlyPutAsideStaysWhereItWas) {
    // The trees are opened at a card and the decorations at none, because a key asked for once
    // must not pull the list back to it when the shop returns.
    for (const int tab : {kShopDecorations, kShopTrees}) for (const bool byButton : {true, false}) {
            SCOPED_TRACE(::testing::Message() << "tab " << tab << (byButton ? ", by the shop's button" : ""));
            hud()->openShop(tab, tab == kShopTrees ? "1_5_1" : "");
            seconds(0.8f);
            auto* list = static_cast<TableView*>(memberOf(shop(), "tableNode")->getChildren().front().get());
            // Halfway between top and end: a list of -600 is put to -300, which neither a reset to
            // the top nor a jump to the end would give.
            const float offset = list->minOffset().y / 2;          // its end is 0
            list->setContentOffset({0, offset});
            hud()->closeShopIfOpen(false);
            seconds(1);
            if (byButton) hud()->shopClicked();
            else hud()->openShop(kShopCurrent, "");
            seconds(1);
            EXPECT_EQ(list->getContentOffset().y, offset);
            hud()->closeShopIfOpen(true);
            seconds(1);
        }
}

// Also when the shop opens for the first time.
TEST_F(ShopTest, CardsSayHowManyMoreCameWithTheLevel) {
    constexpr const char* PATCH = "1_2_1";
    PLLevelController* levels = PLLevelController::sharedPLLevelController(true);
    // Reported before the shop has ever been built, so the card must read the number when it is
    // made and cannot wait for a change.
    levels->addNewItems(PATCH, 2);
    levels->updateCountFlagForTab(std::stoi(std::string(PATCH).substr(2)), true);
    const auto* count = static_cast<Label*>(memberOf(offer(PATCH), "bubbleLabel"));
    EXPECT_TRUE(count->isVisible());
    EXPECT_EQ(count->getString(), "2");
    levels->addNewItems(FENCE, 2);                    // nobody looks at that one
    // The fence is on tab 1 while tab 2 was open. Closing must clear its number all the same.
    hud()->closeShopIfOpen(true);
    EXPECT_EQ(levels->getNewItems(FENCE), 0) << "they would be added to those of the next level";
}

// The news and the store put the shop away and keep it.
TEST_F(ShopTest, ShowsWhatWasStoredWhileItWasShut) {
    offer(FENCE);
    // The Ref keeps the scene alive while it hangs in no parent, and lets the test see that the
    // button brings back the same one.
    const Ref<PLShopScene> kept = shop();
    hud()->closeShopIfOpen(false);
    seconds(1);
    const int before = kept->numberOfCellsInTableView(nullptr);
    // The snowman has a card only while it is in stock, so the list must grow by exactly one.
    state()->getInventoryManager()->addItemForKey(SNOWMAN, 1, {}, false);
    static_cast<MenuItem*>(memberOf(hud(), "shopButton_"))->activate();
    EXPECT_EQ(shop(), kept.get());
    EXPECT_EQ(kept->numberOfCellsInTableView(nullptr), before + 1);
    hud()->closeShopIfOpen(false);
    seconds(1);
    hud()->performLanguageChangeTasks();              // it is shut: nothing of it slides by
    EXPECT_FALSE(kept->getParent());
}

TEST_F(ShopTest, WithoutGemsNothingStaysInTheHand) {
    lookAt({15, 22});
    // One gem is too few for the statue. Letting go then asks for more, and the pop-up is put away
    // without buying.
    purse(1000, 1);
    pull(offer(STATUE), {16, 25});
    lift(pointOf({16, 25}));
    ASSERT_TRUE(popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    popUps()->removeCurrentPopUp();
    frames(2);
    EXPECT_FALSE(controller()->getMovingObject());
    EXPECT_FALSE(viewAt({16, 25}));
    EXPECT_EQ(player()->getBucks(), 1);
}

// Animals share a page with pets, and pens with their houses.
TEST_F(ShopTest, EachPageGoesByLevel) {
    // A table of the test's own, handed over only so that the shop can make cells for it. Every
    // row can be asked for, not just those in view.
    const Ref<TableView> table = TableView::create(nullptr, {420, 165});
    for (const int tab : {kShopDecorations, kShopContainers, kShopAnimals, kShopTrees, kShopMakers}) {
        hud()->openShop(tab, "");
        int level = 0;
        for (int i = 0; i < shop()->numberOfCellsInTableView(table); ++i) {
            const PLVGProduct* product = static_cast<PLShopCell*>(shop()->tableCellAtIndex(table, i))->getShopItem();
            EXPECT_GE(product->getVisibleFromLevel(), level) << product->getKey();
            level = product->getVisibleFromLevel();
        }
        // Also catches an empty page, for which the loop above would check nothing and leave the
        // level at 0.
        EXPECT_GT(level, 1) << tab;
    }
}

// What lay beside the open shop would open the news from under it.
TEST_F(ShopTest, TheNewsStayAwayWhileItIsOpen) {
    const Node* news = memberOf(hud(), "newsPanelBtn");
    for (const bool open : {true, false}) {
        // The first click opens the shop and the second one shuts it, in step with the loop.
        hud()->shopClicked();
        // The time sync and the enabling of the whole menu both come while the shop is open, and
        // neither may bring the news button back.
        PLGameRestartManager::getSharedInstance(true)->performTimeSyncTasks(0);
        hud()->controlMenuSetEnabled(kControlMenuAll);
        EXPECT_EQ(news->isVisible(), !open);
        // Looked at only while the shop is open; when it is shut, the mark may be there or not.
        EXPECT_TRUE(!open || !memberOf(hud(), "newsNotifcationSp")->isVisible());
    }
}

// Runs the same test once for each screen size, since the panel and the cells lie elsewhere on
// each.
struct ShopOnScreens : ShopTest, ::testing::WithParamInterface<Size> {
    ShopOnScreens() : ShopTest(GetParam()) {}
};

TEST_P(ShopOnScreens, OnlyAPullSidewaysLiftsAThing) {
    lookAt({12, 25});                                 // the place lies beside the panel
    purse(1000, 0);
    PLShopCell* cell = offer(FENCE);
    const Point from = pictureOf(cell), to = pointOf(FREE);
    press(from);
    for (int i = 1; i <= 20; ++i) {                   // a thumb scrolls in an arc
        const float turned = static_cast<float>(i) / 20;
        // Upright at first and sideways later: after a quarter of the way the finger has done half
        // the height but only a sixteenth of the width. It still ends at the free cell.
        move({from.x + (to.x - from.x) * turned * turned, from.y - (from.y - to.y) * std::sqrt(turned)});
    }
    EXPECT_FALSE(controller()->getMovingObject());
    lift(to);
    EXPECT_FALSE(viewAt(FREE));
    EXPECT_EQ(player()->getCoins(), 1000);
    EXPECT_TRUE(shop());
    // Lets the list come to rest before the next card is looked for.
    seconds(1);

    pull(offer(FENCE), FREE);
    const Point beside = pointOf({FREE.x + 1, FREE.y}) + Point{0, 8};
    // No move leads to this cell, the last one ended on FREE. The place of the lift itself must
    // count, or the fence would stand one cell off.
    lift(beside);                                     // a quick finger: its last step comes with its end
    EXPECT_TRUE(viewAt({FREE.x + 1, FREE.y}));
    EXPECT_LT(player()->getCoins(), 1000);
}

// The tests are named by width, so two sizes of the same width would clash.
INSTANTIATE_TEST_SUITE_P(, ShopOnScreens, ::testing::Values(Size{960, 640}, Size{1920, 1080}),
                         [](const auto& screen) { return std::to_string(static_cast<int>(screen.param.width)); });

// The button closes the shop under a finger that is on a picture.
TEST_F(ShopTest, AClosedShopHandsNothingOut) {
    PLShopCell* cell = offer(FENCE);
    const Point from = pictureOf(cell);
    press(from);
    hud()->shopClicked();
    // The finger went down on the picture while the shop was open. A sideways move after the
    // closing would otherwise count as a pull.
    move({700, 300});
    EXPECT_FALSE(controller()->getMovingObject());
    seconds(0.5f);
    lift({700, 300});
    EXPECT_FALSE(shop());
}

}
