// Pets from the ticket to the bowl: the ways they walk, who eats, what a saved pet and its bowl keep.
#include "storage/StorageWorld.h"

#include "PLAnimalAnimationUI.h"
#include "PLAttributeWindow.h"
#include "PLGameStateHandler.h"
#include "PLGridController.h"
#include "PLInventoryManager.h"
#include "PLOperation.h"
#include "PLPathFinderManager.h"
#include "PLPet.h"
#include "PLPetBowlManager.h"
#include "PLPetHouse.h"
#include "PLPetManager.h"
#include "PLPetsGridController.h"
#include "PLPoint.h"
#include "PLText.h"
#include "PLTicketsPopUp.h"
#include "PLTrainOrdersManager.h"
#include "PLUIPet.h"
#include "PLUIPetHouse.h"
#include "PLUseLastCrop.h"
#include "PLVGProduct.h"
#include "VGObject.h"
#include "engine/Label.h"
#include "engine/Touch.h"

#include <set>

namespace {

constexpr const char* MILK = "3_4_1";
constexpr const char* CAT = "1_12_1";
constexpr const char* RED_TICKET = "2_11_1";
constexpr const char *FOUNTAIN = "1_1_4", *CASTLE = "1_1_16";
// In seconds: a fed pet's energy falls from 100 to 0 in the first span, and a visit gives
// experience again only when more than the second has passed.
constexpr int ENERGY_LASTS = 3600, XP_COOLS = 7200;
// The cell by which the house is addressed. The house reaches from here towards smaller x and y,
// so (19, 39) lies inside it.
constexpr GridPoint HOUSE{20, 40};

// Makes the list if the section has none. It is fetched again for adding, since the pointer from
// before would still be null then.
void add(WTMap& data, const char* section, const char* json) {
    auto* list = data.getValueForKey<WTArray>(section);
    if (!list) data.set(section, makeRef<WTArray>());
    data.getValueForKey<WTArray>(section)->add(Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json)));
}

// On open land a house with two starved cats, a filled and an empty bowl.
GameStart catsAtHome() {
    return {.change = [](WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("level", 10);
        // Emptied so that nothing but the house can stand in the way of the cats.
        for (const char* inTheWay : {"expansions", "obstacles", "decorations"})
            data.getValueForKey<WTMap>("grid_objs")->set(inTheWay, makeRef<WTArray>());
        add(*data.getValueForKey<WTMap>("grid_objs"), "pet_houses",
            R"({"cid":"7_1","meta_id":"1_11_1","pos_x":20,"pos_y":40,"orientation":1})");
        add(data, "pets",
            R"({"cid":"7_2","meta_id":"1_12_1","pos_x":20,"pos_y":42,"habitat_id":"7_1","last_feed_time":1,"last_xp_collection_time":0})");
        // The cell at x 99 is off the farm, and no feed time is given: this cat has to be brought
        // to its house and counts as starved.
        add(data, "pets", R"({"cid":"7_3","meta_id":"1_12_1","pos_x":99,"pos_y":42,"habitat_id":"7_1"})");
        add(data, "pet_house_bowls", R"({"cid":"7_1_1","habitat_id":"7_1","state":2})");
        add(data, "pet_house_bowls", R"({"cid":"7_1_2","habitat_id":"7_1","state":1})");
    }};
}

class PetsTest : public StorageWorld {
protected:
    explicit PetsTest(const GameStart& start = catsAtHome()) : StorageWorld(start) {}
    static PLUIPetHouse* house() { return dynamic_cast<PLUIPetHouse*>(viewAt(HOUSE)); }
    static PLPetBowlManager* bowls() { return state()->getPetBowlManager(); }
    static PLPet* pet(std::size_t i) { return house()->getPetHouse()->getAnimalsArray()->getValueAtIndex<PLPet>(i); }
    // Two pets may share a cell, and the grid then gives just one of them. If that is not the
    // wanted one, it is searched by its id among those stored for the cell. Null if neither finds
    // it.
    static PLUIPet* view(std::size_t i) {
        PLPetsGridController* grid = PLPetsGridController::sharedPLPetsGridController();
        PLUIObject* found = grid->getUIObjectAtModelPoint(pet(i)->getLocation());
        if (!found || found->getobjectModel() != pet(i))
            found = grid->getAlreadyStoredObjectAtPoint(pet(i)->getLocation(), pet(i)->getClientId());
        return dynamic_cast<PLUIPet*>(found);
    }
    // Bought and set down there; false where it does not fit.
    bool put(const char* key, GridPoint cell) {
        purse(100'000, 0);
        lookAt(cell);
        controller()->createAndProposeUIObject(VGObject::getObjectForKey(key), kObjectDecoration, makeRef<Touch>(0, pointOf(cell)));
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell, false);
        controller()->setMovingObject(nullptr);
        return viewAt(cell);
    }
    // A fountain on this cell, wherever around it there is room.
    bool buildOver(GridPoint cell) {
        for (const GridPoint anchor : {cell, {cell.x + 1, cell.y}, {cell.x, cell.y + 1}, {cell.x + 1, cell.y + 1}})
            if (!viewAt(cell)) put(FOUNTAIN, anchor);
        return viewAt(cell);
    }
    static std::int64_t now() { return VGGameLoader::sharedInstance()->getServerTime(); }
    // Gives the entry as a save would hold it now, or null if the section or the id is not there.
    // The Ref keeps the entry when the rest of the saved game is dropped.
    static Ref<WTMap> savedIn(const char* section, const std::string& cid) {
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        const auto* list = game->getValueForKey<WTMap>("data")->getValueForKey<WTArray>(section);
        for (std::size_t i = 0; list && i < list->count(); ++i)
            if (auto* entry = list->getValueAtIndex<WTMap>(i); WTMap::getStringValueForKey(entry, "cid", "") == cid) return entry;
        return nullptr;
    }
};

// The cells come from the goal back to the start, with the goal in the list and the start left
// out: from (24, 44) to (24, 46) gives (24, 46), (24, 45). No way at all gives an empty list, as
// does a way to the same cell.
std::vector<GridPoint> way(GridPoint from, GridPoint to, bool relaxed = false) {
    const Ref<WTArray> path = Ref<WTArray>::adopt(PLPathFinderManager::getPathR(from, to, relaxed));
    std::vector<GridPoint> cells;
    for (std::size_t i = 0; path && i < path->count(); ++i) cells.push_back(path->getValueAtIndex<PLPoint>(i)->getGridPoint());
    return cells;
}

}

TEST_F(PetsTest, WaysLeadAroundHousesAndOutOfThem) {
    ASSERT_TRUE(house());
    EXPECT_EQ(way({24, 44}, {24, 46}), (std::vector<GridPoint>{{24, 46}, {24, 45}}));
    EXPECT_TRUE(way({24, 44}, {24, 44}).empty());
    const GridPoint inside{HOUSE.x - 1, HOUSE.y - 1};
    EXPECT_TRUE(way({24, 44}, inside).empty());
    // Even the relaxed search does not lead into a house, while a pet that is already inside finds
    // its way out.
    EXPECT_TRUE(way({24, 44}, inside, true).empty());
    EXPECT_FALSE(way(inside, {24, 44}).empty());
    const std::vector<GridPoint> around = way({HOUSE.x - 4, HOUSE.y - 1}, {HOUSE.x + 2, HOUSE.y - 1});
    // The goal is six columns away, so no way can have fewer than six steps.
    ASSERT_GE(around.size(), 6u);
    for (std::size_t i = 0; i < around.size(); ++i) {
        EXPECT_FALSE(around[i] == inside);
        // The list runs backwards, so the cell before this one is the next entry, and for the last
        // entry it is the start. Each step may go at most one cell in either direction.
        const GridPoint before = i + 1 < around.size() ? around[i + 1] : GridPoint{HOUSE.x - 4, HOUSE.y - 1};
        EXPECT_LE(std::abs(around[i].x - before.x), 1);
        EXPECT_LE(std::abs(around[i].y - before.y), 1);
    }
}

TEST_F(PetsTest, EnergyFallsWithTimeAndSurvivesAClockThatIsSetBack) {
    PLPet* cat = pet(0);
    // Half of the 3600 seconds leaves 50. Ten times the span stays at 0, and a meal 500 seconds in
    // the future counts as just eaten; the energy never leaves 0 to 100.
    const std::pair<int, int> cases[] = {{0, 100}, {ENERGY_LASTS / 2, 50}, {ENERGY_LASTS, 0}, {10 * ENERGY_LASTS, 0}, {-500, 100}};
    for (const auto& [ago, energy] : cases) {
        cat->setFeedTime(now() - ago);
        EXPECT_EQ(cat->getEnergy(), energy) << ago;
        std::set<int> does;
        // A hundred draws, so that each action of the set turns up. The sets must be equal: an
        // action that does not belong to this energy fails as well as one that is missing.
        for (int i = 0; i < 100; ++i) does.insert(cat->drawAction());
        EXPECT_EQ(does, energy == 100  ? (std::set<int>{kPetWalk, kPetRun, kPetSit})
                        : energy == 50 ? (std::set<int>{kPetWalk, kPetStand, kPetSniff})
                                       : (std::set<int>{kPetStand, kPetSleep})) << ago;
    }
    cat->setFeedTime(now() - ENERGY_LASTS * 7 / 10);   // 30: neither low, nor full
    EXPECT_FALSE(cat->isEnergyLow());
    EXPECT_TRUE(cat->canEatFood());
    // Three tenths of the time gone leaves 70, and that is too much for a meal.
    cat->setFeedTime(now() - ENERGY_LASTS * 3 / 10);
    EXPECT_FALSE(cat->canEatFood());
    cat->setFeedTime(0);
    EXPECT_EQ(cat->getEnergy(), 0);
}

TEST_F(PetsTest, OnlyTheWeakestPetGetsTheBowl) {
    ASSERT_TRUE(view(0) && view(1));                  // the second one's cell was none: it is at its house
    EXPECT_EQ(pet(1)->getLocation(), HOUSE);
    // Without this the cats would go to the bowl by themselves and eat it before the calls below.
    view(0)->stopAllActions(), view(1)->stopAllActions();
    bowls()->updatePetBowlStatus(1, kPetBowlFilled, "7_1");
    pet(0)->setFeedTime(now() - ENERGY_LASTS / 2);
    pet(1)->setFeedTime(0);
    // The first cat is at 50 and the second at 0, so the first is turned away although it could
    // eat.
    EXPECT_FALSE(bowls()->checkAndApplyFeedAction("7_1", view(0)));
    // The id must match as a whole; "7" does not stand for "7_1".
    EXPECT_FALSE(bowls()->checkAndApplyFeedAction("7", view(1)));
    EXPECT_TRUE(bowls()->checkAndApplyFeedAction("7_1", view(1)));
    EXPECT_EQ(pet(1)->getEnergy(), 100);
    EXPECT_FALSE(bowls()->checkAndApplyFeedAction("7_1", view(0)));     // it would be its turn, but the bowl is empty
    EXPECT_EQ(WTMap::getIntValueForKey(savedIn("pet_house_bowls", "7_1_1"), "state", 0), kPetBowlEmpty);
    EXPECT_EQ(WTMap::getLongValueForKey(savedIn("pets", "7_3"), "last_feed_time", 0), now());
}

TEST_F(PetsTest, FoodIsTakenOnlyForAnEmptyBowl) {
    const PLVGFeedInfo* feed = house()->getFeedInfo();
    ASSERT_TRUE(feed);
    goods()->addItem(MILK, 5);
    const int milk = goods()->getCountForKey(MILK);
    ASSERT_TRUE(house()->isEmptyBowlExist());
    // One milk fills the second bowl, as the first is filled already. After that no bowl is empty.
    EXPECT_TRUE(house()->foodDragAction());
    EXPECT_EQ(goods()->getCountForKey(MILK), milk - 1);
    EXPECT_EQ(WTMap::getIntValueForKey(savedIn("pet_house_bowls", "7_1_2"), "state", 0), kPetBowlFilled);
    EXPECT_FALSE(house()->isEmptyBowlExist());
    // The drag is still answered with true when no bowl is empty, but no milk may be taken, nor by
    // the callback that follows it.
    EXPECT_TRUE(house()->foodDragAction());
    house()->resourceNeededCallback(true, 0);
    EXPECT_EQ(goods()->getCountForKey(MILK), milk - 1);
}

TEST_F(PetsTest, AStarvedPetWalksToItsBowlEatsAndIsFreeAgain) {
    // Runs until the bowl is emptied, with an end after 3600 frames so that a cat which never
    // comes fails the test and does not hang it.
    for (int i = 0; i < 60 * 60 && bowls()->getPetBowlWithFoodAvaibleForPetHouse("7_1"); ++i) frames(1);
    EXPECT_FALSE(bowls()->getPetBowlWithFoodAvaibleForPetHouse("7_1"));
    // Both cats were starved, so the one with high energy is the one that ate. The energy rises
    // when the bowl is emptied, while the eat flag stays until the meal is over; hence the two
    // loops.
    PLPet* eater = pet(0)->getEnergy() > 90 ? pet(0) : pet(1);
    EXPECT_TRUE(eater->getEatFlag());
    for (int i = 0; i < 60 * 60 && eater->getEatFlag(); ++i) frames(1);
    EXPECT_FALSE(eater->getEatFlag());
    EXPECT_EQ(eater->getLocation(), (GridPoint{HOUSE.x - 2, HOUSE.y}));  // beside the first bowl of a house that is turned
}

TEST_F(PetsTest, AStepAcrossACellTakesLonger) {
    std::vector<int> steps[2];                        // straight ones and those across, in frames
    GridPoint cell = pet(0)->getLocation();
    for (int frame = 0, began = 0, across = 0; frame < 120 * 60; ++frame) {
        // Sent off again every 600 frames, since a tired cat would stand or sleep and give no
        // steps to measure.
        if (frame % 600 == 0) view(0)->rushToHouse(false);
        frames(1);
        const GridPoint next = pet(0)->getLocation();
        if (next == cell) continue;
        // The first change of cell only starts the measuring. From then on the frames between two
        // changes are booked under the direction of the earlier one.
        if (began > 0) steps[across].push_back(frame - began);
        across = next.x != cell.x && next.y != cell.y;
        began = frame;
        cell = next;
    }
    const auto usual = [&](int kind) {                // it rests between two ways, and breaks one off
        std::ranges::sort(steps[kind]);
        // The middle value, so that the few long rests and the ways broken off do not weigh. at()
        // throws if no step of a kind was seen, where plain indexing would read past the end.
        return static_cast<float>(steps[kind].at(steps[kind].size() / 2));
    };
    // A step across takes 1.3 times as long as a straight one.
    EXPECT_NEAR(usual(1) / usual(0), 1.3f, 0.02f) << usual(0) << " frames, " << usual(1);
}

// Not first away from it, and then with a jump.
TEST_F(PetsTest, AHungryPetLooksAtItsBowlAsSoonAsItIsThere) {
    for (const pl_kObjectOrientation turned : {kOrientation0, kOrientation1}) {
        house()->updateOrientationOnLoad(turned);
        bowls()->updatePetBowlStatus(1, kPetBowlFilled, "7_1");
        // The cat that is on its way to the bowl or eating, or null. It is kept in a Ref below,
        // since the flag goes out during the loop.
        const auto hungry = [] { return pet(0)->getEatFlag() ? view(0) : pet(1)->getEatFlag() ? view(1) : nullptr; };
        for (int i = 0; i < 60 * 60 && !hungry(); ++i) frames(1);
        const Ref<PLUIPet> eater = hungry();
        ASSERT_TRUE(eater);
        const auto* body = dynamic_cast<const PLAnimalAnimationUI*>(eater->getImageNode()->getChildren().front().get());
        ASSERT_TRUE(body);
        // Follows the side the cat faces while it stands at the bowl; the last value seen before
        // the meal ends is kept. If it never stood it stays 0, and both checks at the end fail.
        float looked = 0;
        for (int i = 0; i < 60 * 60 && eater->getPet()->getEatFlag(); ++i) {
            if (body->getState() == "Standing") looked = body->getScaleX();
            frames(1);
        }
        // The side it stood on at the bowl must be the one it has afterwards, so it did not turn
        // round for the meal. Which side that is depends on how the house is turned.
        EXPECT_EQ(looked, body->getScaleX()) << "house " << turned;
        EXPECT_EQ(looked, turned == kOrientation0 ? -1 : 1);
    }
}

TEST_F(PetsTest, OfTwoPetsBeforeTheirHouseTheNearerOneStaysInFront) {
    const GridPoint cells[] = {{HOUSE.x, HOUSE.y + 1 - house()->getObjectSize().height}, HOUSE};       // the first one at its right corner
    PLUIPet* pets[] = {view(0), view(1)};
    // The first cat is put in order once more after the second. It must not come to lie over the
    // nearer one just because it moved last.
    for (const int i : {0, 1, 0}) {                   // as they step
        pets[i]->setObjectLocation(cells[i]);
        pets[i]->reOrder(map(), kFarmZBase);
    }
    // The house comes last of all and must still be placed behind both cats.
    house()->reOrder(map(), kFarmZBase);              // lifted and put back
    const auto& drawn = map()->getChildren();
    // The position in the map's list of children. What stands later there is drawn later, and so
    // lies in front.
    const auto placeOf = [&drawn](const Node* node) { return std::ranges::find(drawn, node) - drawn.begin(); };
    EXPECT_LT(placeOf(house()), placeOf(pets[0]));
    EXPECT_LT(placeOf(pets[0]), placeOf(pets[1]));
}

// They walk over fields, and each of a field's cells lies on its soil.
struct PetsAmongFields : PetsTest {
    PetsAmongFields() : PetsTest({.change = [](WTMap& data) {
        catsAtHome().change(data);
        auto* things = data.getValueForKey<WTMap>("grid_objs");
        things->set("patches", makeRef<WTArray>());
        for (int x = 12; x <= 28; x += 2)
            for (int y = 32; y <= 48; y += 2) {
                // Leaves out fields at x 16 to 22 and y 36 to 42. Of the 9 * 9 places 4 * 4 fall
                // away, and 65 fields remain.
                if (std::abs(x - 19) <= 3 && std::abs(y - 39) <= 3) continue;          // the house
                const std::string cell = R"("pos_x":)" + std::to_string(x) + R"(,"pos_y":)" + std::to_string(y);
                // The number 100 * x + y differs for each field, such as 1232 for (12, 32), so no
                // two share an id.
                add(*things, "patches",
                    (R"({"cid":"8_)" + std::to_string(100 * x + y) + R"(","meta_id":"1_2_1","started_at":0,)" + cell + "}").c_str());
            }
    }}) {}
};

TEST_F(PetsAmongFields, NeverSinkIntoTheSoil) {
    int steps = 0;
    for (int second = 0; second < 240; ++second) {
        // A touch every eight seconds keeps both cats running, for a starved one would soon lie
        // down.
        if (second % 8 == 0) for (const std::size_t i : {0, 1}) view(i)->handleSingleTouchEvent({}, {});       // off they run
        for (int frame = 0; frame < 10; ++frame) {
            Director::shared()->stepWithoutDrawing(0.1f);
            for (const std::size_t i : {0, 1}) {
                const TileLayer* tiles = PLMainController::getTiles();
                const Point feet = view(i)->getPosition();
                // Reckoned from where the picture stands and not taken from the model's cell,
                // since the order has to be right for what is seen during a step.
                const GridPoint cell = Settings::getPointAt(feet, tiles->getTileSize(), tiles->getLayerSize());
                const PLUIObject* field = viewAt(cell);
                if (!field || field->getObjectType() != kObjectCrop) continue;
                EXPECT_GT(view(i)->getZOrder(), field->getZOrder()) << cell.x << "," << cell.y;
                ++steps;
            }
        }
    }
    // Of at most 240 * 10 * 2 = 4800 looks more than 200 must fall on a field, or the check above
    // has hardly been made.
    EXPECT_GT(steps, 200);
}

// The same house and pets with other kinds: all ids, cells and bowls stay as they are for the
// cats.
struct HorsesAtHome : PetsTest {
    HorsesAtHome() : PetsTest({.change = [](WTMap& data) {
        catsAtHome().change(data);
        const auto* houses = data.getValueForKey<WTMap>("grid_objs")->getValueForKey<WTArray>("pet_houses");
        houses->getValueAtIndex<WTMap>(0)->setString("meta_id", "1_11_3");
        for (const auto& pet : *data.getValueForKey<WTArray>("pets")) static_cast<WTMap*>(pet.get())->setString("meta_id", "1_12_3");
    }}) {}
};

// Its head is high over its cell, mostly before its stable.
TEST_F(HorsesAtHome, HearAFingerOnAnyPartOfThem) {
    lookAt(HOUSE);
    int touched = 0;
    for (int step = 0; step < 20; ++step) {
        seconds(2);
        for (float x = -100; x <= 100; x += 10)
            for (float y = 0; y <= 140; y += 10) {
                const Point at = pointOf(view(0)->getObjectLocation()) + Point{x, y};
                // Counts only points where the first horse is the one to answer: it is hit, it
                // lies before the stable, and the other horse is not hit as well.
                const bool isFirst = view(0)->isMyTouch(at) && view(0)->getZOrder() > house()->getZOrder() && !view(1)->isMyTouch(at);
                if (!isFirst) continue;
                EXPECT_EQ(controller()->getFrontAt(at), view(0)) << x << "," << y << " in step " << step;
                ++touched;
            }
    }
    // Of 21 * 15 points in each of 20 steps, 6300 in all, more than 500 must have been on the
    // horse, so the test cannot pass by missing it.
    EXPECT_GT(touched, 500);
}

TEST_F(HorsesAtHome, TheLastCarrotIsGivenAfterAWarning) {
    constexpr const char* CARROT = "3_2_3";
    // Brings the stock to exactly one carrot, whatever the game started with, for the warning
    // belongs to the last one.
    if (const int carrots = goods()->getCountForKey(CARROT)) goods()->consumeItemForKey(CARROT, carrots, {});
    goods()->addItem(CARROT, 1);
    // False means that nothing was given yet. The carrot goes and the bowl is filled only when the
    // warning is confirmed.
    EXPECT_FALSE(house()->foodDragAction());
    auto* warning = popUp<PLUseLastCrop>(kPopUpUseLastCrop);
    ASSERT_TRUE(warning);
    EXPECT_EQ(dynamic_cast<const Label&>(*memberOf(warning, "descLabel")).getString(), text("MESSAGE_USE_LAST_CROP"));
    warning->confirmButtonPressed();
    EXPECT_EQ(goods()->getCountForKey(CARROT), 0);
    EXPECT_FALSE(house()->isEmptyBowlExist());
}

// The window of its house shows its bowls: it closes, but not under a hand that has just taken something from there.
TEST_F(PetsTest, AMealClosesTheWindowOfAnEmptyHandOnly) {
    for (const bool busy : {true, false}) {
        lookAt(HOUSE);
        controller()->setSelectedObject(house());
        controller()->createAttributeWindow(controller()->getMainScene(), {});
        ASSERT_TRUE(controller()->isActionWindowVisible());
        PLOperation* tool = nullptr;
        // Any tool from the window will do, as it is only needed to make the hand busy.
        for (const Ref<Node>& child : controller()->getAttributeWindow()->getChildren())
            if (auto* found = dynamic_cast<PLOperation*>(child.get())) tool = found;
        ASSERT_TRUE(tool);
        controller()->setActiveOperation(busy ? tool : nullptr);
        // Fills the bowl again in each round, as the meal of the round before has emptied it.
        bowls()->updatePetBowlStatus(1, kPetBowlFilled, "7_1");
        const auto eats = [] { return pet(0)->getEatFlag() || pet(1)->getEatFlag(); };
        for (int i = 0; i < 60 * 60 && !eats(); ++i) frames(1);
        ASSERT_TRUE(eats());
        for (int i = 0; i < 60 * 60 && eats(); ++i) frames(1);
        EXPECT_EQ(controller()->isActionWindowVisible(), busy);
        // Undone before the second round, which has to begin with an empty hand and no open
        // window.
        controller()->setActiveOperation(nullptr);
        controller()->removeAttributeWindow(true);
    }
}

// Two cats between a boat's pond and a tent, one of which a former version left in the water.
struct PetsByAPond : PetsTest {
    PetsByAPond() : PetsTest({.change = [](WTMap& data) {
        catsAtHome().change(data);
        auto* things = data.getValueForKey<WTMap>("grid_objs");
        add(*things, "decorations", R"({"cid":"7_5","meta_id":"1_1_14","pos_x":24,"pos_y":42})");
        add(*things, "decorations", R"({"cid":"7_6","meta_id":"1_1_10","pos_x":20,"pos_y":44})");
        // Now the first cat begins at (23, 42), a cell that the pond covers.
        data.getValueForKey<WTArray>("pets")->getValueAtIndex<WTMap>(0)->setInt("pos_x", 23);
        // Without bowls no cat goes to eat, so each stop they make is a rest they chose.
        data.set("pet_house_bowls", makeRef<WTArray>());
    }}) {}
};

TEST_F(PetsByAPond, RestNeitherInItNorInTheTent) {
    ASSERT_TRUE(viewAt({23, 42}) && viewAt({20, 43}));
    Point before[2];
    int rests = 0;
    for (int second = 0; second < 600; ++second) {
        for (int i = 0; i < 20; ++i) Director::shared()->stepWithoutDrawing(0.05f);
        for (const std::size_t i : {0, 1}) {
            // Fed each second, so that they keep walking and resting by turns and many places are
            // tried.
            pet(i)->setFeedTime(now());               // a tired one sleeps for hours
            // A rest is a second without any change of position. The first seconds are left out,
            // as the cat from the pond needs time to get ashore.
            const bool rest = second > 5 && view(i)->getPosition() == before[i];
            before[i] = view(i)->getPosition();
            // Crossing a decoration is allowed, resting there is not. The count at the end shows
            // that there were rests to judge.
            rests += rest;
            const PLUIObject* under = viewAt(pet(i)->getLocation());
            EXPECT_FALSE(rest && under && under->getObjectType() == kObjectDecoration) << "after " << second << " s";
        }
    }
    EXPECT_GT(rests, 100);
}

// Else the head of the one behind seems to be that of the one in front.
TEST_F(PetsTest, APetGoesToRestWhereNoOtherDoes) {
    // The other cat stays on its cell, so one comparison place serves for all hundred rounds.
    view(1)->stopAllActions();
    const GridPoint other = pet(1)->getLocation();
    for (int i = 0; i < 100; ++i) {
        view(0)->rushToHouse(false);
        frames(2);
        const GridPoint place = view(0)->getRestingPlace();
        // The greater of the two distances must be above 1, so cells that touch at a corner are
        // too near as well.
        EXPECT_GT(std::max(std::abs(place.x - other.x), std::abs(place.y - other.y)), 1) << place.x << ", " << place.y;
    }
    // Called together, neither can go by where the other stands; the two goals have to differ
    // although both are chosen in the same call.
    for (int i = 0; i < 30; ++i) {                    // both at once
        house()->performWhistleAction();
        const GridPoint a = view(0)->getRestingPlace(), b = view(1)->getRestingPlace();
        EXPECT_GT(std::max(std::abs(a.x - b.x), std::abs(a.y - b.y)), 1);
        // Ten seconds of walking, so that the next whistle finds them at other places.
        for (int step = 0; step < 200; ++step) Director::shared()->stepWithoutDrawing(0.05f);
    }
}

// A tired one sleeps for hours: nobody would find it under a fountain.
TEST_F(PetsTest, WhereSomethingIsPutASleepingPetMakesRoom) {
    // A filled bowl would draw a starved cat away from the place where it sleeps.
    bowls()->updatePetBowlStatus(1, kPetBowlEmpty, "7_1");
    seconds(20);
    const GridPoint bed = pet(0)->getLocation();
    seconds(10);
    // The same cell after ten more seconds: it sleeps and would not have left by itself.
    ASSERT_EQ(pet(0)->getLocation(), bed);
    ASSERT_TRUE(put(FOUNTAIN, bed));
    seconds(1);
    EXPECT_FALSE(pet(0)->getLocation() == bed);
}

// Also from the middle of a castle; and who was on the way there goes elsewhere.
TEST_F(PetsTest, NoPetIsCaughtInWhatIsPutOnIt) {
    bowls()->updatePetBowlStatus(1, kPetBowlEmpty, "7_1");
    view(0)->rushToHouse(false);
    frames(2);
    const GridPoint goal = view(0)->getRestingPlace();
    ASSERT_TRUE(buildOver(goal));
    // It must not have arrived yet, or the test would show the moving away of a resting cat and
    // not the choice of another goal.
    ASSERT_FALSE(pet(0)->getLocation() == goal) << "it is still on its way";
    for (int i = 0; i < 400; ++i) Director::shared()->stepWithoutDrawing(0.05f);
    EXPECT_FALSE(pet(0)->getLocation() == goal);

    const GridPoint bed = pet(0)->getLocation();
    // Anchors one or two cells beyond the bed, so that the cat ends up within the castle and not
    // at its near edge. The first that fits is used.
    for (const GridPoint anchor : {GridPoint{bed.x + 1, bed.y + 1}, {bed.x + 2, bed.y + 1}, {bed.x + 1, bed.y + 2}, {bed.x + 2, bed.y + 2}})
        if (!viewAt(bed)) put(CASTLE, anchor);
    ASSERT_TRUE(viewAt(bed));
    for (int i = 0; i < 400; ++i) Director::shared()->stepWithoutDrawing(0.05f);
    // Any free cell will do, but it must be out from under everything that was built.
    EXPECT_FALSE(viewAt(pet(0)->getLocation()));
}

// Castles all around leave a cat no way but over them.
struct PetShutIn : PetsTest {
    PetShutIn() : PetsTest({.change = [](WTMap& data) {
        catsAtHome().change(data);
        auto* things = data.getValueForKey<WTMap>("grid_objs");
        add(*things, "decorations", R"({"cid":"7_5","meta_id":"1_1_16","pos_x":10,"pos_y":34})");
        add(*things, "decorations", R"({"cid":"7_6","meta_id":"1_1_16","pos_x":14,"pos_y":33})");
        add(*things, "decorations", R"({"cid":"7_7","meta_id":"1_1_16","pos_x":9,"pos_y":30})");
        add(*things, "decorations", R"({"cid":"7_8","meta_id":"1_1_16","pos_x":13,"pos_y":29})");
        auto* cat = data.getValueForKey<WTArray>("pets")->getValueAtIndex<WTMap>(0);
        // Put in the midst of the four castles.
        cat->setInt("pos_x", 10);
        cat->setInt("pos_y", 30);
        // No bowls, so that hunger does not choose the goal in place of the test.
        data.set("pet_house_bowls", makeRef<WTArray>());
    }}) {}
};

TEST_F(PetShutIn, GoesElsewhereWhenItsGoalIsBuiltOver) {
    // Proves the cat is shut in: the strict search finds no way from its cell to one near the
    // house. It still has to give up its goal when something is built there.
    ASSERT_TRUE(way({10, 30}, {20, 44}).empty());
    view(0)->rushToHouse(false);
    frames(2);
    const GridPoint goal = view(0)->getRestingPlace();
    ASSERT_TRUE(buildOver(goal));
    seconds(3);
    EXPECT_FALSE(view(0)->getRestingPlace() == goal);
}

TEST_F(PetsTest, AVisitGivesExperienceOnceInAWhile) {
    const int before = player()->getExperience();
    // Gives all that was gained since the test began, not just by this visit. So the last check,
    // again 5, means that the call added nothing.
    const auto gained = [&](auto visit) {
        visit(view(0));
        return player()->getExperience() - before;
    };
    const auto tap = [](PLUIPet* cat) { cat->handleSingleTouchEvent({}, {}); };
    const auto call = [](PLUIPet* cat) { cat->rushToHouse(false); };
    EXPECT_EQ(gained(tap), 0);                        // the first one: its time begins
    EXPECT_EQ(pet(0)->getLastXpCollectionTime(), now());
    // A time in the future would block the reward for very long. The visit sets it to now and pays
    // nothing.
    pet(0)->setLastXpCollectionTime(now() + 1'000'000);       // from before the clock was set back
    EXPECT_EQ(gained(call), 0);
    EXPECT_EQ(pet(0)->getLastXpCollectionTime(), now());
    // Exactly the span is not enough; one second more is. The visit that pays also starts the span
    // anew and is saved at once.
    pet(0)->setLastXpCollectionTime(now() - XP_COOLS);
    EXPECT_EQ(gained(call), 0);
    Clock::advance(1);
    EXPECT_EQ(gained(tap), 5);
    EXPECT_EQ(WTMap::getLongValueForKey(savedIn("pets", pet(0)->getClientId()), "last_xp_collection_time", 0), now());
    EXPECT_EQ(gained(call), 5);
}

TEST_F(PetsTest, EachPetBringsABowlAlsoWhileAnotherEats) {
    house()->updateBowlForBowlId(false, 1, false);    // the eating pet's own picture has it
    // Makes room for a new cat but leaves the two bowls, so the newcomer's bowl has to get the
    // next number and not one in use.
    house()->getPetHouse()->getAnimalsArray()->deleteValueAtIndex(1);
    house()->addPetToPetHouse(makeRef<PLUIPet>(makeRef<PLPet>("7_9", GridPoint{24, 44}, CAT, kObjectPet), Point{}));
    std::vector<std::string> ids;
    for (const Ref<PLPetBowl>& bowl : bowls()->getBowlsForPetHouse("7_1")) ids.push_back(bowl->getClientId());
    EXPECT_EQ(ids, (std::vector<std::string>{"7_1_1", "7_1_2", "7_1_3"}));
}

// They are sold before there is a train, which brings the tickets.
TEST_F(PetsTest, TheirHouseNamesTheLevelOfTheFirstTickets) {
    const std::string about = VGObject::get<PLVGProduct>("1_11_1")->getDescription();
    EXPECT_NE(about.find("level " + std::to_string(state()->getTrainOrdersManager()->getTrainUnlockLevel())), about.npos) << about;
}

TEST_F(PetsTest, ANewPetNeedsAHouseWithRoomAndItsPrice) {
    // Brings a new cat to the house as a purchase would. The placement check has to agree with the
    // room that is left, and the Ref keeps the cat so that its parent can be asked for even after
    // it was refused.
    const auto bring = [this] {
        const auto model = makeRef<PLPet>("7_9", GridPoint{24, 44}, CAT, kObjectPet);
        const Ref<PLUIPet> cat = makeRef<PLUIPet>(model, Point{});
        controller()->addAndProposeObject(cat);
        EXPECT_EQ(state()->getPetManager()->checkPetAnimalPlacment(cat, {24, 44}), house()->getPetCount() < 2);
        state()->getPetManager()->checkAndAddPet(cat, {24, 44});
        controller()->setMovingObject(nullptr);
        return cat;
    };
    const int tickets = player()->getTicketsCountForMetaId(RED_TICKET);
    player()->updateTicketsByMetaId(RED_TICKET, kOperationAdd, 6);
    // The house holds two, so the cat is not put on the map and the six tickets stay.
    EXPECT_FALSE(bring()->getParent());
    EXPECT_EQ(house()->getPetCount(), 2);
    EXPECT_EQ(player()->getTicketsCountForMetaId(RED_TICKET), tickets + 6);

    house()->getPetHouse()->getAnimalsArray()->deleteValueAtIndex(1);
    EXPECT_TRUE(bring()->getParent());
    EXPECT_EQ(house()->getPetCount(), 2);
    // The price is three red tickets: six were added and three are left over.
    EXPECT_EQ(player()->getTicketsCountForMetaId(RED_TICKET), tickets + 3);
    EXPECT_EQ(WTMap::getStringValueForKey(savedIn("pets", "7_9"), "habitat_id", ""), "7_1");
    EXPECT_TRUE(savedIn("pet_house_bowls", "7_1_3"));

    state()->getInventoryManager()->addItemForKey(CAT, 1, {}, true);  // one that was won
    house()->getPetHouse()->getAnimalsArray()->deleteValueAtIndex(1);
    EXPECT_TRUE(bring()->getParent());
    EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem(CAT), 0);
    // A cat from the inventory is used up instead of a price, so the tickets do not change this
    // time.
    EXPECT_EQ(player()->getTicketsCountForMetaId(RED_TICKET), tickets + 3);
}

// It walks about by itself, and is not drawn with its house as a hen is with her pen.
TEST_F(PetsTest, APetIsSeenWhileItIsOnTheScreen) {
    lookAt(HOUSE);
    EXPECT_TRUE(view(0)->isShown());
    lookAt({15, 13});
    EXPECT_FALSE(view(0)->isShown());
}

TEST_F(PetsTest, TicketsAreSoldForGems) {
    purse(0, 5);
    player()->updateTicketsByMetaId("2_11_2", kOperationAdd, 2);
    PLTicketsPopUp* popUp = PLTicketsPopUp::getInstance();
    ASSERT_TRUE(popUp && popUps()->open(popUp, kPopUpNoTag));
    const auto shown = [popUp](const char* name) { return dynamic_cast<Label*>(memberOf(popUp, name))->getString(); };
    const int green = player()->getTicketsCountForMetaId("2_11_2");
    EXPECT_EQ(shown("ticket2Count_"), std::to_string(green));
    // Resolves the button's action by name and calls it, so the purchase runs without a touch.
    const auto buy = [popUp] { popUp->resolveMenu(popUp, "buyTicket2Pressed:").call(nullptr, 0); };
    buy();
    // A ticket costs four gems here: 5 - 4 = 1. The second purchase finds too few and must change
    // neither gems nor tickets.
    EXPECT_EQ(player()->getBucks(), 1);
    EXPECT_EQ(shown("ticket2Count_"), std::to_string(green + 1));
    buy();                                            // too dear now
    EXPECT_EQ(player()->getBucks(), 1);
    EXPECT_EQ(player()->getTicketsCountForMetaId("2_11_2"), green + 1);
}
