// Hens from the shop to the egg in the barn: fed once, ready in time whatever happened meanwhile, collected once.
#include "FarmWorld.h"

#include "PLAnimal.h"
#include "PLAnimalAnimationUI.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLPopUpTag.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLOperation.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"
#include "PLUseLastCrop.h"
#include "PLVGOutputInfo.h"
#include "engine/Sprite.h"

#include <optional>
#include <set>

namespace {

constexpr const char* WHEAT = "3_2_1";

constexpr const char* HEN = "1_4_1";
constexpr int PRODUCTION = 1200;

class AnimalTest : public FarmWorld {
protected:
    AnimalTest() {
        for (const char* cid : {"901", "902", "903"}) {
            const auto model = makeRef<PLAnimal>(cid, GridPoint{1, 1}, HEN, kObjectAnimal);
            EXPECT_TRUE(pen()->addAnimalToHabitant(makeRef<PLUIAnimal>(model, Point{})));
        }
    }

    static PLUIHabitant* pen() { return dynamic_cast<PLUIHabitant*>(viewAt(PEN)); }
    static PLUIAnimal* hen(std::size_t i) { return pen()->getAnimalsArray().at(i); }
    static int held(const std::string& key) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key); }
    static std::string egg() { return pen()->getOutputInfoArray()->getValueAtIndex<PLVGOutputInfo>(0)->getKey(); }
    static int feed(std::size_t i) { return hen(i)->handleCollisionOnObject(1, nullptr, WHEAT); }
    // Which thirty frames of its sheet a hen wears; they take two rows of the picture.
    static int coatOf(Node* node) {
        if (dynamic_cast<PLAnimalAnimationUI*>(node)) {
            const Rect frame = dynamic_cast<Sprite*>(node->getChildren().at(0).get())->getTextureRect();
            return frame.size.height > 0 ? static_cast<int>(frame.origin.y / (2 * frame.size.height)) : -1;
        }
        for (const Ref<Node>& child : node->getChildren())
            if (const int coat = coatOf(child.get()); coat >= 0) return coat;
        return -1;
    }
    static int collect(std::size_t i) { return hen(i)->handleCollisionOnObject(1, nullptr, PLOperation::NO_ITEM); }
};

TEST_F(AnimalTest, AHenEatsOnceLaysInTimeAndGivesOneEgg) {
    ASSERT_TRUE(pen());
    ASSERT_EQ(pen()->getAnimalsArray().size(), 3u);
    const int wheat = held(WHEAT), eggs = held(egg());
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::HUNGRY);
    EXPECT_EQ(collect(0), kResultNothing);
    EXPECT_EQ(feed(0), kResultDone);
    EXPECT_EQ(feed(0), kResultNothing);
    EXPECT_EQ(held(WHEAT), wheat - 1);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::PRODUCING);
    EXPECT_EQ(hen(1)->getCurrentstate(), PLAnimal::HUNGRY);

    Clock::advance(PRODUCTION - 1);
    EXPECT_EQ(collect(0), kResultNothing);
    Clock::advance(1);
    hen(0)->updateAnimalState();
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    EXPECT_EQ(pen()->getCurrentstate(), 2);
    EXPECT_EQ(collect(0), kResultDone);
    EXPECT_EQ(collect(0), kResultNothing);
    EXPECT_EQ(held(egg()), eggs + 1);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::HUNGRY);
}

TEST_F(AnimalTest, NeighboursInAPenWearDifferentCoatsInEachState) {
    frames(2);
    const int white = coatOf(hen(0));
    EXPECT_GE(white, 0);
    EXPECT_NE(coatOf(hen(1)), white);
    EXPECT_EQ(coatOf(hen(2)), white);
    ASSERT_EQ(feed(0), kResultDone);
    frames(2);
    EXPECT_EQ(coatOf(hen(0)), white);
    hen(0)->startCCBAnimation();                      // shown anew
    frames(2);
    EXPECT_EQ(coatOf(hen(0)), white);
}

// It floats over the fence and the ground behind it, where no cell of the pen is.
TEST_F(AnimalTest, WhoTapsAHensWishOpensHerPen) {
    lookAt(PEN);
    seconds(0.5f);
    std::optional<Point> wish;                        // the highest point that is drawn of a hen
    for (float y = 250; y > 0 && !wish; y -= 4)
        for (float x = -200; x < 200 && !wish; x += 4)
            if (const Point at = pointOf(PEN) + Point{x, y}; pen()->getAnimalDrawnAt(at)) wish = at + Point{0, -4};
    ASSERT_TRUE(wish);
    tap(wish->x, wish->y);
    EXPECT_EQ(controller()->getSelectedObject(), pen());
}

TEST_F(AnimalTest, AFullBarnLeavesTheEggInItsNest) {
    ASSERT_EQ(feed(0), kResultDone);
    hen(0)->speedUpCurrentProcess();
    ASSERT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(egg(), 1000);
    EXPECT_EQ(collect(0), kResultRefused);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    EXPECT_EQ(held(egg()), 1000);
}

TEST_F(AnimalTest, MissingFeedIsOfferedAndTheBoughtFeedIsEaten) {
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    storage->consumeItemForKey(WHEAT, held(WHEAT), {});
    EXPECT_EQ(feed(0), kResultShort);
    hen(0)->resourceNeededCallback(false, 0);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::HUNGRY);
    storage->addItem(WHEAT, 1);
    hen(0)->resourceNeededCallback(true, 1);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::PRODUCING);
    EXPECT_EQ(held(WHEAT), 0);
    storage->addItem(WHEAT, 1);
    hen(0)->resourceNeededCallback(true, 1);             // a second answer feeds nobody
    EXPECT_EQ(held(WHEAT), 1);
}

TEST_F(AnimalTest, TheLastWheatIsNotEatenUnasked) {
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    storage->consumeItemForKey(WHEAT, held(WHEAT) - 1, {});
    PLFarm* farm = state()->getFarmManager()->getCurrentFarm();
    for (int field = 0; field < 50 && farm->isCropInSeeding(WHEAT); ++field) farm->updateseedCountForCrop(WHEAT, -1);
    const auto question = [] {
        return dynamic_cast<PLUseLastCrop*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpUseLastCrop));
    };
    controller()->setWindowShown(false);              // as while feed is dragged
    EXPECT_EQ(feed(0), kResultShort);
    ASSERT_TRUE(question());
    question()->cancelButtonPressed();
    EXPECT_EQ(held(WHEAT), 1);
    EXPECT_EQ(feed(0), kResultShort);
    ASSERT_TRUE(question());
    question()->confirmButtonPressed();
    EXPECT_EQ(held(WHEAT), 0);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::PRODUCING);

    storage->addItem(WHEAT, 1);
    farm->updateseedCountForCrop(WHEAT, 1);           // more is growing
    EXPECT_EQ(feed(1), kResultDone);
}

TEST_F(AnimalTest, FedHensWanderBetweenPlacesOfTheirOwnAndHungryOnesStand) {
    feed(0);
    feed(1);
    const Point still = hen(2)->getPosition();
    const auto places = [] {
        return std::set<int>{hen(0)->getCurrentPathPointIndex(), hen(1)->getCurrentPathPointIndex(), hen(2)->getCurrentPathPointIndex()};
    };
    bool moved = false;
    const Point before = hen(0)->getPosition();
    for (int i = 0; i < 120; ++i) {
        seconds(1);
        moved = moved || (hen(0)->getPosition() - before).length() > 5;
        ASSERT_EQ(places().size(), 3u);
    }
    EXPECT_TRUE(moved);
    EXPECT_EQ(hen(2)->getPosition(), still);
}

}
