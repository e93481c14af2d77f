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
#include "PLVGFeedInfo.h"
#include "PLVGOutputInfo.h"
#include "engine/Image.h"
#include "engine/Random.h"
#include "engine/Sprite.h"

#include <optional>
#include <set>

namespace {

constexpr const char* WHEAT = "3_2_1";

constexpr const char* HEN = "1_4_1";
// Time on the game's clock from feeding to the egg.
constexpr int PRODUCTION = 1200;

class AnimalTest : public FarmWorld {
protected:
    // Gives each test a pen with three hungry hens. All are added at the same point, so the pen
    // itself has to find them places.
    AnimalTest() {
        for (const char* cid : {"901", "902", "903"}) {
            const auto model = makeRef<PLAnimal>(cid, GridPoint{1, 1}, HEN, kObjectAnimal);
            EXPECT_TRUE(pen()->addAnimalToHabitant(makeRef<PLUIAnimal>(model, Point{})));
        }
    }

    // Looks the view up anew at each call, so no test holds on to an old one; null if something
    // other than a pen stands there.
    static PLUIHabitant* pen() { return dynamic_cast<PLUIHabitant*>(viewAt(PEN)); }
    static PLUIAnimal* hen(std::size_t i) { return pen()->getAnimalsArray().at(i); }
    static int held(const std::string& key) { return PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(key); }
    static std::string egg() { return pen()->getOutputInfoArray()->getValueAtIndex<PLVGOutputInfo>(0)->getKey(); }
    // Feeding and collecting go through the same handler, which tells them apart by the item:
    // wheat feeds, NO_ITEM in collect() takes the egg.
    static int feed(std::size_t i) { return hen(i)->handleCollisionOnObject(1, nullptr, WHEAT); }
    // Which thirty frames of its sheet a hen wears; they take two rows of the picture.
    static int coatOf(Node* node) {
        if (dynamic_cast<PLAnimalAnimationUI*>(node)) {
            const Rect frame = dynamic_cast<Sprite*>(node->getChildren().at(0).get())->getTextureRect();
            // Two rows make a coat: with frames 50 high, an origin at 150 gives 150 / 100 = 1, the
            // second coat. An empty frame gives -1 instead of a division by zero.
            return frame.size.height > 0 ? static_cast<int>(frame.origin.y / (2 * frame.size.height)) : -1;
        }
        // Goes down the tree until a branch has an animation with a frame; -1 means none here, and
        // the next child is tried.
        for (const Ref<Node>& child : node->getChildren())
            if (const int coat = coatOf(child.get()); coat >= 0) return coat;
        return -1;
    }
    static int collect(std::size_t i) { return hen(i)->handleCollisionOnObject(1, nullptr, PLOperation::NO_ITEM); }
};

TEST_F(AnimalTest, AHenEatsOnceLaysInTimeAndGivesOneEgg) {
    ASSERT_TRUE(pen());
    ASSERT_EQ(pen()->getAnimalsArray().size(), 3u);
    // The farm may have stock of its own, so only differences to these counts are checked.
    const int wheat = held(WHEAT), eggs = held(egg());
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::HUNGRY);
    EXPECT_EQ(collect(0), kResultNothing);
    EXPECT_EQ(feed(0), kResultDone);
    // She is already producing, so the second helping is not taken and only one wheat is gone.
    EXPECT_EQ(feed(0), kResultNothing);
    EXPECT_EQ(held(WHEAT), wheat - 1);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::PRODUCING);
    EXPECT_EQ(hen(1)->getCurrentstate(), PLAnimal::HUNGRY);
    EXPECT_EQ(unsaved(), "");

    Clock::advance(PRODUCTION - 1);
    // One step before the time is up there is still nothing to collect.
    EXPECT_EQ(collect(0), kResultNothing);
    Clock::advance(1);
    // Brings the state up to the clock without waiting for a frame.
    hen(0)->updateAnimalState();
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    EXPECT_EQ(pen()->getCurrentstate(), 2);
    EXPECT_EQ(collect(0), kResultDone);
    // The first collecting made her hungry again, so a second tap cannot give another egg.
    EXPECT_EQ(collect(0), kResultNothing);
    EXPECT_EQ(held(egg()), eggs + 1);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::HUNGRY);
    EXPECT_EQ(unsaved(), "");
    ASSERT_EQ(feed(0), kResultDone);
    hen(0)->speedUpCurrentProcess();
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    EXPECT_EQ(unsaved(), "");
}

TEST_F(AnimalTest, NeighboursInAPenWearDifferentCoatsInEachStateFromTheFirstPictureOn) {
    const int white = coatOf(hen(0));
    // Without this check a search that finds nothing would pass for hens 0 and 2, as -1 equals -1.
    EXPECT_GE(white, 0);
    EXPECT_NE(coatOf(hen(1)), white);
    EXPECT_EQ(coatOf(hen(2)), white);
    ASSERT_EQ(feed(0), kResultDone);
    // The fed hen changes to the picture of another state, which must keep the coat she had.
    frames(2);
    EXPECT_EQ(coatOf(hen(0)), white);
    hen(0)->startCCBAnimation();                      // shown anew
    EXPECT_EQ(coatOf(hen(0)), white);
}

// It floats over the fence and the ground behind it, where no cell of the pen is.
TEST_F(AnimalTest, WhoTapsAHensWishOpensHerPen) {
    lookAt(PEN);
    seconds(0.5f);
    std::optional<Point> wish;                        // the highest point that is drawn of a hen
    // Searches from the top down in steps of 4, so the first hit is the highest. The tap then goes
    // one step lower, off the very edge of what is drawn.
    for (float y = 250; y > 0 && !wish; y -= 4)
        for (float x = -200; x < 200 && !wish; x += 4)
            if (const Point at = pointOf(PEN) + Point{x, y}; pen()->getAnimalDrawnAt(at)) wish = at + Point{0, -4};
    ASSERT_TRUE(wish);
    tap(wish->x, wish->y);
    // A tap on the wish selects the whole pen, just as a tap on the pen would.
    EXPECT_EQ(controller()->getSelectedObject(), pen());
}

TEST_F(AnimalTest, AFullBarnLeavesTheEggInItsNest) {
    ASSERT_EQ(feed(0), kResultDone);
    hen(0)->speedUpCurrentProcess();
    ASSERT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    // Puts in more than the barn has room for, as addItem does not stop at its limit.
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(egg(), 1000);
    EXPECT_EQ(collect(0), kResultRefused);
    // A refused egg is not lost: she stays ready, and it can be collected once there is room.
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::READY);
    EXPECT_EQ(held(egg()), 1000);
}

TEST_F(AnimalTest, MissingFeedIsOfferedAndTheBoughtFeedIsEaten) {
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    storage->consumeItemForKey(WHEAT, held(WHEAT), {});
    EXPECT_EQ(feed(0), kResultShort);
    // Declining the offer leaves her hungry and takes nothing.
    hen(0)->resourceNeededCallback(false, 0);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::HUNGRY);
    storage->addItem(WHEAT, 1);
    // The bought feed is in the storage by now, and this answer makes her eat it, so the count
    // falls from 1 to 0.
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
    // The question comes only if no more of the crop is growing, so the count of seedings is
    // brought down first. The bound of 50 ends the loop even if it never gets there.
    for (int field = 0; field < 50 && farm->isCropInSeeding(WHEAT); ++field) farm->updateseedCountForCrop(WHEAT, -1);
    // Finds the pop-up by its tag at each call, so it gives null while none is shown.
    const auto question = [] {
        return dynamic_cast<PLUseLastCrop*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpUseLastCrop));
    };
    controller()->setWindowShown(false);              // as while feed is dragged
    EXPECT_EQ(feed(0), kResultShort);
    ASSERT_TRUE(question());
    question()->cancelButtonPressed();
    EXPECT_EQ(held(WHEAT), 1);
    // Cancelling is not remembered: the next try asks again.
    EXPECT_EQ(feed(0), kResultShort);
    ASSERT_TRUE(question());
    // Confirming is enough to feed her; the wheat need not be dropped on her a second time.
    question()->confirmButtonPressed();
    EXPECT_EQ(held(WHEAT), 0);
    EXPECT_EQ(hen(0)->getCurrentstate(), PLAnimal::PRODUCING);

    storage->addItem(WHEAT, 1);
    farm->updateseedCountForCrop(WHEAT, 1);           // more is growing
    // This is again the last wheat in the storage, but one is growing, so she eats without a
    // question.
    EXPECT_EQ(feed(1), kResultDone);
}

TEST_F(AnimalTest, FedHensWanderBetweenPlacesOfTheirOwnAndHungryOnesStand) {
    feed(0);
    feed(1);
    const Point still = hen(2)->getPosition();
    // The set drops duplicates, so its size is 3 only while no two hens have the same path point.
    const auto places = [] {
        return std::set<int>{hen(0)->getCurrentPathPointIndex(), hen(1)->getCurrentPathPointIndex(), hen(2)->getCurrentPathPointIndex()};
    };
    bool moved = false;
    const Point before = hen(0)->getPosition();
    for (int i = 0; i < 120; ++i) {
        seconds(1);
        // Compares with the start at each second, since after two minutes she might stand there
        // again.
        moved = moved || (hen(0)->getPosition() - before).length() > 5;
        ASSERT_EQ(places().size(), 3u);
    }
    EXPECT_TRUE(moved);
    EXPECT_EQ(hen(2)->getPosition(), still);
}

// Full pens of every kind, ducks too, in which one after the other is fed, gets ready and is collected from, often while it
// walks.
class PensTest : public FarmWorld {
protected:
    PensTest() : FarmWorld({.game = sourceFolder() + "/build/deployment/farms/level20.json"}) {}

    static std::vector<PLUIHabitant*> fullPens() {
        std::vector<PLUIHabitant*> pens;
        // The order matters: the pond of the ducks comes last, and the tests know it as
        // pens.back(). A cell without a pen is left out.
        for (const GridPoint cell : {GridPoint{13, 13}, {13, 8}, {8, 13}, {8, 8}, {3, 13}, {3, 8}}) {
            auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(cell));
            while (pen && pen->getAnimalCount() < pen->getAnimalLimitCount()) {
                // Newcomers are of the kind of the first animal, so a pen must have one to begin
                // with. Their ids go on from the count: with two animals inside, "92" comes next.
                const std::string cid = "9" + std::to_string(pen->getAnimalCount()),
                                  kind = pen->getAnimalsArray().at(0)->getobjectModel()->getStoreKey();
                pen->addAnimalToHabitant(makeRef<PLUIAnimal>(makeRef<PLAnimal>(cid, GridPoint{1, 1}, kind, kObjectAnimal), Point{}));
            }
            if (pen) pens.push_back(pen);
        }
        return pens;
    }

    // Takes one animal one step further in its round from hungry to producing to ready. A
    // producing one is hurried in one case of four, otherwise it is left to walk.
    static void lookAfter(PLUIHabitant* pen, PLUIAnimal* animal) {
        PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
        const std::string feed = pen->getFeedInfoArray()->getValueAtIndex<PLVGFeedInfo>(0)->getKey(),
                          good = pen->getOutputInfoArray()->getValueAtIndex<PLVGOutputInfo>(0)->getKey();
        switch (animal->getCurrentstate()) {
        case PLAnimal::PRODUCING: return Random::below(4) == 0 ? animal->speedUpCurrentProcess() : void();
        case PLAnimal::READY:
            storage->consumeItemForKey(good, storage->getCountForKey(good), {});              // or the barn gets full
            EXPECT_EQ(animal->handleCollisionOnObject(1, nullptr, PLOperation::NO_ITEM), kResultDone);
            break;
        default:
            // Supplies the one portion that is eaten right away, so the feed does not run out
            // however long the test goes on.
            storage->addItem(feed, 1);
            EXPECT_EQ(animal->handleCollisionOnObject(1, nullptr, feed), kResultDone);
        }
    }
};

TEST_F(PensTest, NoAnimalStandsInAnotherOrCoversItsHead) {
    const std::vector<PLUIHabitant*> pens = fullPens();
    ASSERT_EQ(pens.size(), 6u);
    const auto pond = Image::load("server_resources/1/2/6/2/1.png");
    ASSERT_TRUE(pond);
    seconds(20);                                      // who was on his way may pass one that was bought meanwhile
    constexpr int LOOKS = 120;
    int walking = 0, in = 0, covered = 0, faceless = 0;
    for (int look = 0; look < LOOKS; ++look) {
        seconds(5);
        for (PLUIHabitant* pen : pens) {
            const auto& animals = pen->getAnimalsArray();
            ASSERT_EQ(animals.size(), 5u);
            bool hidden = false, behind = false;
            for (const auto& animal : animals) {
                if (animal->getDestination() != animal->getPosition()) ++walking;
                for (const auto& other : animals) {
                    // Stops at the animal itself, so each pair is looked at once: 10 pairs among
                    // five.
                    if (animal == other) break;
                    const Point apart = animal->getPosition() - other->getPosition();
                    // Both limits must be undercut to count: 40 apart across and 10 up is standing
                    // in each other, 40 across and 20 up is not.
                    if (std::abs(apart.x) < 48 && std::abs(apart.y) < 12) ++in;         // one may walk by as near as that
                    const Point heads = animal->getHead(animal->isFacingRight()) - other->getHead(other->isFacingRight());
                    const float above = pen == pens.back() ? 30 : 60;        // by the sign over the other's too, but on the small pond
                    hidden |= std::abs(heads.x) < 25 && std::abs(heads.y) < above;
                }
                for (const auto& nearer : animals) {
                    const Point head = animal->getHead(animal->isFacingRight()) - nearer->getPosition();
                    // The distance across from the place of an animal to its head serves as a
                    // measure of its size, so one rule fits hens and cows.
                    const float body = std::abs(animal->getHead(true).x - animal->getPositionX());
                    // Counts a head in front of which another body rests. With a body of 40 the
                    // head is less than 36 above the other's place and less than 60 beside it.
                    // Walkers do not count, as they soon move on.
                    behind |= animal->getDestination() == animal->getPosition() && nearer->getDestination() == nearer->getPosition() &&
                              head.y > 0 && head.y < body * 0.9f && std::abs(head.x) < body * 1.5f;
                }
            }
            // Adds one at most for a pen and a look, however many of its animals are concerned.
            covered += hidden;
            faceless += behind;
            if (pen == pens.back())                   // the ducks rest on the water
                for (const auto& duck : animals) {
                    // Takes the place a duck is heading for, not the one it is just passing.
                    const Point at = duck->getDestination();
                    // The place is measured from the middle of the picture's lower edge upwards,
                    // while its rows count from the top: (10, 30) is column width / 2 + 10 and row
                    // height - 30.
                    const std::uint8_t* under = pond->at(pond->width / 2 + static_cast<int>(at.x), pond->height - static_cast<int>(at.y));
                    EXPECT_GT(under[2], under[0] + 40) << at.x << "," << at.y;
                }
            // Comes after the measuring, so that what it sets off is seen five seconds later.
            lookAfter(pen, animals[Random::below(5)]);
        }
    }
    EXPECT_EQ(in, 0);
    // 120 looks at 6 pens are 720, of which a twentieth, 36, is the limit.
    EXPECT_LT(covered, LOOKS * 6 / 20);
    EXPECT_LT(faceless, LOOKS * 6 / 20);              // who rests behind another looks out
    EXPECT_GT(walking, LOOKS);                        // for they do walk
}

// Half of them set off at once when a farm is shown, and would leave no room for those who come after them.
TEST_F(PensTest, WhoComesIntoAPenFindsAPlaceOfHisOwn) {
    int shared = 0, hidden = 0;
    for (PLUIHabitant* pen : fullPens()) {
        // Counts all of them as just fed, so that they are among those who walk when the pen is
        // shown.
        for (const auto& animal : pen->getAnimalsArray()) static_cast<PLAnimal*>(animal->getobjectModel())->setFeedTime(Clock::now());
        // Builds the view anew twenty times, as the places may fall differently each time.
        for (int time = 0; time < 20; ++time) {
            const auto shown = makeRef<PLUIHabitant>(pen->getobjectModel(), Point{});
            shown->populateAnimalsFromServer(PLMainController::getTiles());
            const auto& animals = shown->getAnimalsArray();
            ASSERT_EQ(animals.size(), 5u);
            for (const auto& animal : animals)
                for (const auto& other : animals) {
                    const Point apart = animal->getPosition() - other->getPosition();
                    const Size body = animal->getBodySize();
                    const float beside = std::abs(apart.x) / body.width, behind = std::abs(apart.y) / body.height;
                    // Multiplies the overlap across with that upwards, as parts of a body: 0.3
                    // apart both ways gives 0.7 * 0.7 = 0.49 and counts, 0.5 apart gives 0.25 and
                    // does not.
                    hidden += animal != other && beside < 1 && behind < 1 && (1 - beside) * (1 - behind) > 0.33f;
                }
            // Is never added to the pen; it only asks where a newcomer would be sent.
            const auto bought = makeRef<PLUIAnimal>(animals[0]->getobjectModel(), Point{});
            std::vector<Point> places{shown->getRandomTargetPointForAnimal(bought)};
            // Compares with where the others are going, since a place that is free now may soon be
            // taken. Six places make 15 pairs.
            for (const auto& animal : animals) places.push_back(animal->getDestination());
            for (std::size_t i = 0; i < places.size(); ++i)
                for (std::size_t k = 0; k < i; ++k)
                    shared += std::abs(places[i].x - places[k].x) < 60 && std::abs(places[i].y - places[k].y) < 16;
        }
    }
    EXPECT_EQ(shared, 0);
    EXPECT_EQ(hidden, 0);                             // two cows half behind each other look like one with two heads
}

}
