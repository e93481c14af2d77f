// Selling from the barn and the silo, and what a bigger one takes: money and goods change hands together or not at all,
// whatever fingers, the back key and other popups do meanwhile.
#include "StorageWorld.h"

#include "PLItemSaleLayer.h"
#include "PLNotEnoughCurrencyPopUp.h"
#include "PLStorageController.h"
#include "PLStoragePopUp.h"
#include "PLStoragePopUpInfo.h"
#include "PLStorageUpgradePopUp.h"
#include "PLText.h"
#include "PLToolClaim.h"
#include "PLUpgradeStorageConfirm.h"
#include "PLUseLastCrop.h"
#include "PLVGStorageOperationProduct.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"

namespace {

class SaleTest : public StorageWorld {
protected:
    // The middle of a member in world coordinates, asked for anew at each use so that it follows a
    // popup that moves.
    static Point middleOf(Node* root, const char* member) {
        const Node* node = memberOf(root, member);
        return node->nodeToWorld().apply(Point{node->getContentSize().width, node->getContentSize().height} * 0.5f);
    }
    // The cast is unchecked, so the member named must really be a label.
    static std::string textOf(Node* root, const char* member) { return static_cast<Label*>(memberOf(root, member))->getString(); }
    // The wait comes before the position is read, so the tap lands where the button has come to
    // rest. Tests of quick fingers call tap themselves instead.
    void tapOn(Node* root, const char* member) {
        seconds(0.4f);                                // he looks first
        tap(middleOf(root, member).x, middleOf(root, member).y);
    }
    static int priceOf(const char* key) { return VGObject::get<PLVGStorageOperationProduct>(key)->getDefaultSellPrice(); }

    // The first good of the popup, and the bubble that sells it
    PLStoragePopUp* openWith(kGStorageType type) {
        PLControlLayer::sharedControlLayer(true)->openStoragePanel(type, false);
        seconds(0.4f);
        auto* storage = popUp<PLStoragePopUp>(kPopUpStorage);
        // Tapping the picture opens the bubble, so the first good in the storage is the one for
        // sale.
        tapOn(storage, "item1_image");
        return storage;
    }
    // Null when no bubble is open, which is how the tests see that it has closed.
    static Node* bubbleOf(Node* storage) { return findMember(storage, "bgNode"); }
};

TEST_F(SaleTest, ThePriceShownIsThePricePaid) {
    const int price = priceOf(BREAD);
    goods()->addItem(BREAD, 7);
    PLStoragePopUp* barn = openWith(kStorageBarn);
    // The bubble starts at 3 of the 7. Holding the button runs up to 7 and stops there, and one
    // tap down leaves 6, so the price shown is six times that of one.
    EXPECT_EQ(textOf(barn, "lblQuantity"), "x3");
    press(middleOf(barn, "btnIncreaseCount"));
    seconds(1);                                       // it goes on by itself, to the last one
    lift(middleOf(barn, "btnIncreaseCount"));
    EXPECT_EQ(textOf(barn, "lblQuantity"), "x7");
    tapOn(barn, "btnDecreaseCount");
    EXPECT_EQ(textOf(barn, "lblPrice"), std::to_string(6 * price));
    const int coins = player()->getCoins();
    // Two fingers are on the button at once. The first lift sells and closes the bubble, so the
    // second must not sell again: 7 less 6 leaves one bread and one payment.
    press(middleOf(barn, "btnSell"), 0);
    press(middleOf(barn, "btnSell"), 1);
    lift(middleOf(barn, "btnSell"), 0);
    lift(Point{480, 250}, 1);                         // the second finger comes too late
    EXPECT_EQ(player()->getCoins(), coins + 6 * price);
    const std::string line = "GOODSSOLD: +" + std::to_string(6 * price) + " coins, now " + std::to_string(player()->getCoins()) + "\n";
    EXPECT_NE(getLog().find(line), std::string::npos);
    EXPECT_EQ(goods()->getCountForKey(BREAD), 1);
    EXPECT_FALSE(bubbleOf(barn));
    EXPECT_EQ(textOf(barn, "item1_countLabel"), "1");
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(SaleTest, GoodsThatWentElsewhereAreNotPaid) {
    goods()->addItem(BREAD, 4);
    PLStoragePopUp* barn = openWith(kStorageBarn);
    // Three of the four go behind the bubble's back, so it still shows more than the one that is
    // left. The press sells nothing and corrects the number instead.
    goods()->consumeItemForKey(BREAD, 3, {});
    const int coins = player()->getCoins();
    tapOn(barn, "btnSell");
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(goods()->getCountForKey(BREAD), 1);
    EXPECT_EQ(textOf(barn, "lblQuantity"), "x1") << "what is left can be sold";
    goods()->consumeItemForKey(BREAD, 1, {});
    tapOn(barn, "btnSell");
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_FALSE(bubbleOf(barn)) << "nothing is left";
    // One bread again, so that a bubble can open for the tap beside it.
    goods()->addItem(BREAD, 1);
    barn->showSellPopUp(BREAD);
    seconds(0.4f);
    tap(480, 30);                                     // beside the bubble, on a button of the popup: it only closes
    EXPECT_FALSE(bubbleOf(barn));
    EXPECT_TRUE(barn->getParent());
}

TEST_F(SaleTest, AToolAtWorkIsNotSold) {
    constexpr const char* AXE = "3_5_2";
    // The amount to consume is held at 0 or more, so a count below 0 would not be passed on as a
    // negative amount.
    goods()->consumeItemForKey(AXE, std::max(0, goods()->getCountForKey(AXE)), {});
    goods()->addItem(AXE, 2);
    const int coins = player()->getCoins();
    // Sets one axe aside for work while both still count as held: 2 in the barn, but only 1 free
    // to sell.
    PLToolClaim claim(AXE);
    PLControlLayer::sharedControlLayer(true)->openStoragePanel(kStorageBarn, false);
    auto* barn = popUp<PLStoragePopUp>(kPopUpStorage);
    barn->showSellPopUp(AXE);
    seconds(0.4f);
    tapOn(barn, "btnIncreaseCount");
    // Two are asked for with one free, so neither is sold and the number stays at x2. Going down
    // to x1 makes the same button work.
    tapOn(barn, "btnSell");
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(textOf(barn, "lblQuantity"), "x2");
    // The hint is looked up by its tag in the control layer, since it is shown there and not in
    // the popup.
    const auto* label = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(102);
    EXPECT_TRUE(label && label->getString() == text("TOOL_AT_WORK"));
    tapOn(barn, "btnDecreaseCount");
    tapOn(barn, "btnSell");
    EXPECT_EQ(player()->getCoins(), coins + priceOf(AXE));
    // The tool set aside was still there to be used: 2 less 1 sold less 1 used is 0.
    claim.use();
    EXPECT_EQ(goods()->getCountForKey(AXE), 0);
}

TEST_F(SaleTest, TheLastCropIsSoldAfterAQuestionOnly) {
    ASSERT_GT(goods()->getCountForKey(CORN) + 1, 0);
    // A single one of this crop, so selling it would take the last.
    goods()->addItem("3_2_5", 1);
    const int coins = player()->getCoins();
    const auto offer = [&] {
        PLControlLayer::sharedControlLayer(true)->openStoragePanel(kStorageSilo, false);
        auto* silo = popUp<PLStoragePopUp>(kPopUpStorage);
        silo->showSellPopUp("3_2_5");
        seconds(0.4f);
        tapOn(silo, "btnSell");
        return silo;
    };
    // Held by a reference because the popup is closed below while the question is open, and the
    // pointer must stay good until then.
    const Ref<PLStoragePopUp> silo = offer();
    // Saying no leaves the bubble open, so the sale can be tried again from the same place.
    popUp<PLUseLastCrop>(kPopUpUseLastCrop)->cancelButtonPressed();
    EXPECT_EQ(goods()->getCountForKey("3_2_5"), 1);
    EXPECT_TRUE(bubbleOf(silo));
    seconds(0.4f);
    tapOn(silo, "btnSell");
    const Ref<PLUseLastCrop> question = popUp<PLUseLastCrop>(kPopUpUseLastCrop);
    ASSERT_TRUE(question);
    popUps()->closePopUp(silo);                       // and the popup behind the question has gone
    // The yes comes when the storage popup has gone. It must neither pay nor take, or a sale would
    // happen that no longer shows anywhere.
    question->confirmButtonPressed();
    EXPECT_EQ(player()->getCoins(), coins);
    EXPECT_EQ(goods()->getCountForKey("3_2_5"), 1);
    // The third try, with the popup still open behind the question, is the one that sells.
    offer();
    popUp<PLUseLastCrop>(kPopUpUseLastCrop)->confirmButtonPressed();
    EXPECT_EQ(player()->getCoins(), coins + priceOf("3_2_5"));
    EXPECT_EQ(goods()->getCountForKey("3_2_5"), 0);
}

// The back key closes the popup under the finger that holds a good.
TEST_F(SaleTest, WhatIsToldOfAGoodGoesWithThePopUp) {
    goods()->addItem(BREAD, 4);
    PLControlLayer::sharedControlLayer(true)->openStoragePanel(kStorageBarn, false);
    seconds(0.4f);
    const Point at = middleOf(popUp<PLStoragePopUp>(kPopUpStorage), "item1_image");
    press(at);
    seconds(0.3f);
    // The box with the description belongs to the control layer and not to the popup, so closing
    // the popup does not remove it by itself.
    Node* box = memberOf(PLControlLayer::sharedControlLayer(true), "boxBG");
    ASSERT_TRUE(box);
    const float shown = box->getParent()->getPositionY();
    popUps()->removeCurrentPopUp();
    seconds(0.3f);
    // It has to slide up by more than 50 from where it was shown, though the finger has not been
    // lifted.
    EXPECT_GT(box->getParent()->getPositionY(), shown + 50);
    // Ends the touch after the popup has gone, which must do no harm.
    lift(at);
}

// Takes over the helpers for taps and texts. The sale tests are not run again, as they belong to
// their own fixture.
class UpgradeTest : public SaleTest {
protected:
    // Fills the list of needed goods from the building, then hands the same map to the popup. The
    // test keeps it in items, so it can read the needs or change them later.
    PLStorageUpgradePopUp* open(kGStorageType kind = kStorageSilo) {
        PLUIObject* storage = PLStorageController::sharedPLStorageController(true)->getStorageUIObject(kind);
        const Ref<PLStoragePopUpInfo> info = makeRef<PLStoragePopUpInfo>();
        PLStorageController::sharedPLStorageController(true)->populateStorageInfo(info, storage);
        items = info->getUpgradeItemsMap();
        PLStorageUpgradePopUp* popup = PLStorageUpgradePopUp::getInstance();
        popup->updateUiForStorageType(storage, items);
        popUps()->open(popup, kPopUpUpgradeStorage);
        seconds(0.4f);
        return popup;
    }
    // Asks for the silo alone, which is also what open shows unless told otherwise.
    static int capacity() {
        return PLStorageController::sharedPLStorageController(true)->getCurrentStorageCapacityByType(kStorageSilo, false);
    }
    Ref<WTMap> items;
};

TEST_F(UpgradeTest, TakesWhatItShowsAndNothingWithoutTheGems) {
    purse(0, 0);
    PLStorageUpgradePopUp* popup = open();
    ASSERT_EQ(items->count(), 3u);
    const int before = capacity(), price = std::stoi(textOf(popup, "pricelbl1_"));
    ASSERT_GT(price, 0);
    // One gem short: the press opens the popup about missing gems and takes nothing.
    player()->setBucks(price - 1);
    tapOn(popup, "button1");
    ASSERT_TRUE(popUp<PLNotEnoughCurrencyPopUp>(kPopUpNotEnoughCurrency));
    EXPECT_EQ(player()->getBucks(), price - 1);
    EXPECT_EQ(goods()->getCountForKey(items->begin()->first), 0);
    // Closes the popup about gems, which lies on top, so the next tap reaches the upgrade popup
    // again.
    popUps()->removeCurrentPopUp();
    tapOn(popup, "confirmButton");
    EXPECT_EQ(capacity(), before);

    // Bought while another finger holds the same good
    const float scale = memberOf(popup, "requiredItemImage1_")->getScale();
    player()->setBucks(price);
    seconds(1);
    press(middleOf(popup, "requiredItemImage1_"), 1);
    tapOn(popup, "button1");
    tapOn(popup, "button1");                          // gone: it takes nothing more
    lift(middleOf(popup, "requiredItemImage1_"), 1);
    EXPECT_EQ(player()->getBucks(), 0);
    EXPECT_NEAR(memberOf(popup, "requiredItemImage1_")->getScale(), scale, 0.001f);
    EXPECT_FALSE(memberOf(popup, "button1")->isVisible());
    // One part is bought but the other goods are still missing, so the upgrade cannot be confirmed
    // yet.
    EXPECT_FALSE(static_cast<MenuItem*>(memberOf(popup, "confirmButton"))->isEnabled());

    // Adds the full need of every good, although the first was already bought. That one is left
    // over after the upgrade.
    for (const auto& [key, count] : *items) goods()->addItem(key, WTMap::getIntValueForKey(items, key, 0));
    // The goods came from outside the popup, so it has to be told to count again.
    popup->updateItems();
    tapOn(popup, "confirmButton");
    EXPECT_GT(capacity(), before);
    EXPECT_EQ(goods()->getCountForKey(items->begin()->first), 1) << "one was too many";
    ASSERT_TRUE(popUp<PLUpgradeStorageConfirm>(kPopUpUpgradeDone));
    EXPECT_EQ(textOf(popUp<PLUpgradeStorageConfirm>(kPopUpUpgradeDone), "upgradeVal"), std::to_string(capacity()));
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(UpgradeTest, APartIsSoldAtTheSumThatIsShown) {
    purse(0, 100);
    PLStorageUpgradePopUp* popup = open();
    const std::string key = items->begin()->first;
    // Changes the need in the map the popup shares: 3 needed with 1 held prices 2. When that one
    // is used up, 3 are missing and the price shown is too low.
    items->setInt(key, 3);
    goods()->addItem(key, 1);
    popup->updateItems();
    const int price = std::stoi(textOf(popup, "pricelbl1_"));
    goods()->consumeItemForKey(key, 1, {});
    // The press finds another sum than the one on the button, so it takes no gems and shows the
    // higher price.
    tapOn(popup, "button1");
    EXPECT_EQ(player()->getBucks(), 100);
    EXPECT_GT(std::stoi(textOf(popup, "pricelbl1_")), price);
    const int shown = std::stoi(textOf(popup, "pricelbl1_"));
    const Point button = middleOf(popup, "button1");
    // Sent at once, without the wait in tapOn. A new price is not accepted right after it appears;
    // after a second the same tap pays it.
    tap(button.x, button.y);                          // the second tap of a quick finger did not read it
    EXPECT_EQ(player()->getBucks(), 100);
    seconds(1);
    tapOn(popup, "button1");
    EXPECT_EQ(player()->getBucks(), 100 - shown);
    // All three were bought at the second price, none of them left from before.
    EXPECT_EQ(goods()->getCountForKey(key), 3);
}

TEST_F(UpgradeTest, ABoughtPartTakesRoomInTheBarn) {
    purse(0, 100);
    PLStorageUpgradePopUp* popup = open(kStorageBarn);
    // The conversion reads the number at the front of the label and stops at the first sign that
    // is no digit.
    const int before = std::stoi(textOf(popup, "statusLeftLabel"));
    tapOn(popup, "button1");
    // The bought goods are stored in the barn itself, so the amount shown rises by the number
    // needed, at once and without reopening the popup.
    EXPECT_EQ(std::stoi(textOf(popup, "statusLeftLabel")), before + WTMap::getIntValueForKey(items, items->begin()->first, 0));
}

// Goods that left the barn while the popup was open: the button says so instead of pretending.
TEST_F(UpgradeTest, WithoutTheGoodsItStaysAsItIs) {
    PLStorageUpgradePopUp* popup = open();
    for (const auto& [key, count] : *items) goods()->addItem(key, WTMap::getIntValueForKey(items, key, 0));
    // Counted while everything was there, so the button is ready when one good is then taken away
    // unseen.
    popup->updateItems();
    const std::string key = items->begin()->first;
    const int before = capacity();
    goods()->consumeItemForKey(key, 1, {});
    // The press counts again, finds one good missing and leaves the capacity as it was. The popup
    // stays open with its button disabled.
    tapOn(popup, "confirmButton");
    EXPECT_EQ(capacity(), before);
    EXPECT_TRUE(popup->getParent());
    EXPECT_FALSE(popUp<PLUpgradeStorageConfirm>(kPopUpUpgradeDone));
    EXPECT_FALSE(static_cast<MenuItem*>(memberOf(popup, "confirmButton"))->isEnabled());
    // The goods that were there are still there: a failed upgrade takes none of them. Only the one
    // used elsewhere is at 0.
    for (const auto& [other, count] : *items) EXPECT_EQ(goods()->getCountForKey(other), other == key ? 0 : 1);
}

}
