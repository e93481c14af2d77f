// Locked land: what keeps it locked, what it takes, and that it opens once.
#include "FarmWorld.h"

#include "PLCentralStorageWrapper.h"
#include "PLUIExpansion.h"
#include "PLUIExpansionBorder.h"
#include "PLVGExpansionItem.h"
#include "PLVGOperationInformation.h"
#include "engine/Sprite.h"

#include <algorithm>

namespace {

// Opens plots of locked land and checks what a refusal and an opening leave behind. A plot yields
// when the player's level is high enough, when a tap at that level has shown its price and when
// the storage holds that price. Tests therefore set the level, pay, tap with handelClickOnObject
// and then call removeExpansion. BEHIND has no link to the farm until FIRST is open. The fixture
// reads the price from the plot's own data, so no test has to name an amount.
constexpr GridPoint FIRST{7, 35}, BEHIND{7, 43};

class LandTest : public FarmWorld {
protected:
    // Empty when the cell holds no locked plot. The reference keeps the plot alive after it has
    // left the map, and the tests go on using it then.
    static Ref<PLUIExpansion> plot(GridPoint cell) { return dynamic_cast<PLUIExpansion*>(viewAt(cell)); }
    static int stones() {
        int count = 0;
        for (const Ref<Node>& child : map()->getChildren()) count += dynamic_cast<PLUIExpansionBorder*>(child.get()) != nullptr;
        return count;
    }
    static const WTArray* costOf(PLUIExpansion* land) {
        return dynamic_cast<const PLVGExpansionItem*>(land->getobjectModel()->getVGObject())->getUnlockInformation();
    }
    // Adds to what is held instead of setting it, and leaves each item short by less; 0 gives the
    // exact price.
    static void pay(PLUIExpansion* land, int less) {
        for (const auto& entry : *costOf(land)) {
            const auto* item = static_cast<const PLVGOperationInformation*>(entry.get());
            PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(item->getKey(), item->getQuantity() - less);
        }
    }
    // Looks at the first item of the price, which stands for the rest.
    static int held(PLUIExpansion* land) {
        return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(
            costOf(land)->getValueAtIndex<PLVGOperationInformation>(0)->getKey());
    }
};

TEST_F(LandTest, OpensForTheWholePriceAndIsLandThen) {
    const Ref<PLUIExpansion> land = plot(FIRST);
    ASSERT_TRUE(land);
    // Tapped below the required level, so it does not count as having seen the price: raising the
    // level afterwards is not enough.
    land->handelClickOnObject();
    EXPECT_FALSE(land->removeExpansion());               // the level is too low
    player()->setLevel(4);
    EXPECT_FALSE(land->removeExpansion());               // nobody has seen the price
    land->handelClickOnObject();
    EXPECT_FALSE(land->removeExpansion());               // nothing to pay with
    EXPECT_TRUE(plot(FIRST));

    pay(land, 0);
    const int before = stones();
    land->handelClickOnObject();
    EXPECT_TRUE(land->removeExpansion());
    EXPECT_EQ(held(land), 0);
    EXPECT_EQ(viewAt(FIRST), nullptr);
    EXPECT_EQ(unsaved(), "");
    seconds(5);
    // 33 stones go with the plot, counted after the five seconds.
    EXPECT_EQ(stones(), before - (9 + 8 + 8 + 8));
    // Paid again to show that an opened plot refuses and leaves the items alone.
    pay(land, 0);
    EXPECT_FALSE(land->removeExpansion());
    EXPECT_GT(held(land), 0);                            // paid once
}

// The wood is gone from grid and saved game while its picture still fades, under which the player builds already. Who leaves the
// farm takes the picture along.
TEST_F(LandTest, WhatStillShowsTheWoodTakesNoTaps) {
    player()->setLevel(4);
    const auto pictures = [] {
        return std::ranges::count(map()->getChildren(), kTagMapClearedWood, [](const Ref<Node>& child) { return child->getTag(); });
    };
    const auto open = [this](GridPoint cell) {
        const Ref<PLUIExpansion> land = plot(cell);
        pay(land, 0);
        land->handelClickOnObject();
        return land->removeExpansion();
    };
    // Worked out while the plot still stands, as plot finds nothing there later.
    const Point tree = map()->convertToWorldSpace(plot(FIRST)->getPosition() + Point{0, 60});
    EXPECT_EQ(controller()->getFrontAt(tree), plot(FIRST));
    ASSERT_TRUE(open(FIRST));
    EXPECT_EQ(pictures(), 1);
    EXPECT_EQ(viewAt(FIRST), nullptr);
    EXPECT_EQ(controller()->getFrontAt(tree), nullptr);
    seconds(2);
    EXPECT_EQ(pictures(), 0);

    player()->setLevel(15);
    ASSERT_TRUE(open(BEHIND));
    EXPECT_EQ(pictures(), 1);
    // Called while the fade still runs, so the picture cannot have gone by itself.
    controller()->removeFarmViews();
    EXPECT_EQ(pictures(), 0);
}

TEST_F(LandTest, LandBehindLockedLandWaits) {
    player()->setLevel(15);
    EXPECT_FALSE(plot(BEHIND)->isConnectedWithFarm());
    EXPECT_TRUE(plot(FIRST)->isConnectedWithFarm());
}

// Only what a tap would open, and only for who may open it.
TEST_F(LandTest, ASignStandsWhereLandCanBeOpened) {
    // A child with a drawing order above 0 is taken for the sign; the second before it gives the
    // plot time to put it up or take it down.
    const auto isSigned = [this](GridPoint cell) {
        seconds(1);
        return std::ranges::any_of(plot(cell)->getChildren(), [](const Ref<Node>& child) { return child->getZOrder() > 0; });
    };
    EXPECT_FALSE(isSigned(FIRST));
    player()->setLevel(15);
    EXPECT_TRUE(isSigned(FIRST));
    EXPECT_FALSE(isSigned(BEHIND));
    state()->setGameMode(kModeVisiting);
    EXPECT_FALSE(isSigned(FIRST));
    state()->setGameMode(kModeOwnFarm);
    const Ref<PLUIExpansion> land = plot(FIRST);
    pay(land, 0);
    land->handelClickOnObject();
    ASSERT_TRUE(land->removeExpansion());
    EXPECT_TRUE(isSigned(BEHIND));
}

// Trees would reach over what the player builds there.
TEST_F(LandTest, TheForestIsLowWhereOpenLandBegins) {
    const auto tallIn = [](const Node* wood) {
        // Narrow and high pieces count as tall; the width limit keeps out broad ones that are just
        // as high.
        return std::ranges::count_if(wood->getChildren(), [](const Ref<Node>& child) {
            return child->getContentSize().height > 150 && child->getContentSize().width < 300;
        });
    };
    const auto tallGroves = [&](GridPoint cell) { return tallIn(plot(cell)); };
    seconds(1);
    const auto before = tallGroves(BEHIND), opened = tallGroves(FIRST);
    EXPECT_GT(before, opened);
    player()->setLevel(4);
    const Ref<PLUIExpansion> land = plot(FIRST);
    pay(land, 0);
    land->handelClickOnObject();
    ASSERT_TRUE(land->removeExpansion());
    EXPECT_LT(tallGroves(BEHIND), before);               // at once, not when the forest looks next
    // If FIRST had 3 tall pieces and BEHIND went from 8 to 6, the fading picture must hold at
    // least 3 + 8 - 6 = 5.
    EXPECT_GE(tallIn(map()->getChildByTag(kTagMapClearedWood)), opened + before - tallGroves(BEHIND));         // and fade with the others
}

// What lies between two pictures costs a draw call for each plot.
TEST_F(LandTest, AForestIsDrawnFromOnePicture) {
    const auto* picture = dynamic_cast<Sprite*>(plot(FIRST)->getImageNode());
    ASSERT_TRUE(picture && picture->getTexture());
    for (const Ref<Node>& child : plot(BEHIND)->getChildren()) {
        const auto* piece = dynamic_cast<Sprite*>(child.get());
        EXPECT_TRUE(piece && piece->getTexture() == picture->getTexture());
    }
}

TEST_F(LandTest, NoStonesStayWhenTheFarmGoes) {
    // Without stones at the start the second count would prove nothing.
    EXPECT_GT(stones(), 0);
    controller()->removeFarmViews();
    EXPECT_EQ(stones(), 0);
}

}
