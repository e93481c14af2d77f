// The train on the map and its popups: it comes, stands and leaves by the clock, its popups follow it, and what they sell
// is paid once.
#include "WalkersWorld.h"

#include "PLResourceNeedPopUpLayer.h"
#include "PLTimerWindow.h"
#include "PLTrainCar.h"
#include "PLTrainCastConfirmPopUp.h"
#include "PLTrainEngine.h"
#include "PLTrainModel.h"
#include "PLTrainNextOrdersPopUp.h"
#include "PLTrainOrderModel.h"
#include "PLTrainOrdersManager.h"
#include "PLTrainOrdersPopUp.h"
#include "PLTrainRepairPopUp.h"
#include "PLTrainStation.h"
#include "PLTutorialStep.h"
#include "PLUITrain.h"
#include "engine/Label.h"
#include "engine/Texture.h"

#include <array>

namespace {

constexpr std::int64_t TRAIN_STAY = 172800;
// Each good serves three orders in a row, so order 3 asks for ORDERED[1].
constexpr std::array ORDERED{"3_1_1", "3_4_2", "3_2_1"};
constexpr int ORDERED_COUNT = 4, ORDER_COINS = 30;

class TrainViewTest : public WalkersWorld {
protected:
    // Its train came at that time; or the station is still to be repaired. Of the lessons from 32 on, some are still to come.
    explicit TrainViewTest(std::int64_t arrival = START - 600, bool broken = false, int lessons = 0) : WalkersWorld([=, this](WTMap& data) {
        // The flag goes in right behind the opening brace of the application's JSON text. Its
        // trailing comma needs at least one entry to follow.
        if (broken || lessons) application.insert(application.find('{') + 1, "\"is_Dunmeadow_Reskin\":true,");
        data.getValueForKey<WTMap>("user")->setInt("level", 12);
        // A set bit marks a lesson as learnt, so the lessons still to come are the bits that are
        // cleared. With 0 for `lessons` all are known.
        data.getValueForKey<WTMap>("user")->setInt("tutorial_completion_flag2", ~lessons);
        data.set("train", train(arrival, broken));
        // A station in ruins has no orders yet.
        if (!broken) data.set("train_orders", nineOrders());
    }) { purse(1000, 100); }

    // A broken station differs by an arrival of 0 and a repair status of 1, from which
    // BrokenStationTest follows it up to 4.
    static Ref<WTMap> train(std::int64_t arrival, bool broken) {
        const auto train = makeRef<WTMap>();
        train->setString("cid", "1");
        train->setLong("arrived_at", broken ? 0 : arrival);
        train->setInt("session_num", 7);
        for (const char* key : {"help_used_count", "reward_xps", "reward_vouchers"}) train->setInt(key, 2);
        train->setInt("reward_train_points", 10);
        if (broken) train->setInt("train_repair_status", 1);
        return train;
    }
    static Ref<WTArray> nineOrders() {
        const auto orders = makeRef<WTArray>();
        for (int i = 0; i < 9; ++i) {
            const auto order = makeRef<WTMap>();
            order->setString("cid", std::to_string(i));
            order->setString("meta_id", ORDERED[static_cast<std::size_t>(i / 3)]);
            order->setInt("state", 0);
            order->setInt("session_num", 7);
            order->setInt("count", ORDERED_COUNT);
            order->setInt("reward_coins", ORDER_COINS);
            order->setInt("reward_xps", 1);
            order->setInt("reward_train_points", 1);
            orders->add(order);
        }
        return orders;
    }

    static PLTrainOrdersManager* manager() { return state()->getTrainOrdersManager(); }
    // Looks the train up anew among the children of the map at each call, and gives null when
    // there is none.
    static PLUITrain* view() {
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* train = dynamic_cast<PLUITrain*>(child.get())) return train;
        return nullptr;
    }
    // Compares with the place of the cell on the map's own layer. One unit of play is allowed
    // because positions are fractions.
    static bool isAt(GridPoint cell) {
        const Point away = view()->getPosition() - Settings::getPositionAt(controller()->getBackgroundTMXLayer(), cell);
        return std::hypot(away.x, away.y) < 1;
    }
    // Asks for what belongs to the cell and waits for the popup to open. Which popup appears
    // depends on the state of train and station, so null can also mean that another one came.
    template <class T> T* openAt(GridPoint cell) {
        manager()->showTrainOrders(cell);
        seconds(0.4f);
        return open<T>();
    }
    // The cast is to a reference, so a member that is not a label throws here instead of giving an
    // empty text.
    static std::string shown(Node* popUp, const char* member) { return dynamic_cast<Label&>(*memberOf(popUp, member)).getString(); }
};

struct TrainCarsTest : TrainViewTest {
    // Replaces the inherited set-up by nothing, as these tests build their train and cars by hand.
    void SetUp() override {}
};

TEST_F(TrainCarsTest, AreCoupledAlongTheTrack) {
    for (const std::array<int, 4>& types : {std::array{4, 1, 3, 5}, std::array{1, 4, 4, 5}, std::array{2, 3, 4, 5}}) {
        const auto record = makeRef<PLTrainModel>();
        for (std::size_t i = 0; i < types.size(); ++i) {
            const auto car = makeRef<WTMap>();
            car->setInt("carType", types[i]);
            record->updateTrainCar(std::to_string(i), static_cast<pl_kTrainCarsType>(types[i]), static_cast<pl_kTrainCarsColorType>(0));
        }
        const Ref<PLUITrain> train = makeRef<PLUITrain>(true, false);
        train->updateTrainCars(record);
        // Each picture ends where the next one begins, as much lower as the track falls on its length.
        const Node* before = memberOf(train, "engineSp_");
        const Node* carrier = train->getChildren().front();
        // The cars carry the tags 1 to 4, so the car at index i is found under i + 1.
        for (std::size_t i = 0; i < types.size(); ++i) {
            const Node* car = memberOf(carrier->getChildByTag(static_cast<int>(i) + 1), "carSp_");
            // The lower right corner of a picture, in world coordinates so that pictures with
            // different parents can be compared.
            const auto front = [](const Node* picture) { return picture->convertToWorldSpace({picture->getContentSize().width, 0}); };
            // A car's front has to lie 30 to 90 units inside the picture ahead of it, measured
            // from that picture's left edge. Less would show a gap and more would run them
            // together.
            EXPECT_NEAR(front(car).x, before->convertToWorldSpace({}).x + 60, 30) << i;
            const Point rise = front(car) - front(before);
            // The track's slope: a front that lies 160 units further left sits 50 higher, as 50 /
            // 160 is 0.3125.
            EXPECT_NEAR(rise.y / -rise.x, 0.3125, 0.01) << i;
            before = car;
        }
    }
}

// The pictures of what is not shown are gone then.
TEST_F(TrainCarsTest, ChangeTheirPictureAfterAMemoryWarningToo) {
    const Ref<PLTrainCar> car = PLTrainCar::getInstance();
    car->updateCarImage(PLTrainCar::ANIMALS, 1);
    const auto* shadow = dynamic_cast<Sprite*>(memberOf(car, "carShadowSp_"));
    // A copy, taken before the picture changes, to compare with afterwards.
    const Rect before = shadow->getTextureRect();
    // The pool goes first, so that nothing waiting in it still holds on to a picture when the
    // caches are emptied.
    AutoreleasePool::drain();
    Director::shared()->purgeCachedData();
    car->updateCarImage(PLTrainCar::LAST, 1);
    EXPECT_TRUE(car->getCarImage()->getTexture()->getFile().ends_with("train_sheet.png")) << car->getCarImage()->getTexture()->getFile();
    // The shadow has to change with the car, not only the car's own picture.
    EXPECT_NE(shadow->getTextureRect(), before);
}

// From the engine's front to the last car's end, and up to the roofs, which reach far over the track.
TEST_F(TrainViewTest, HearsATapWhereverItIsSeenToStand) {
    const auto record = makeRef<PLTrainModel>();
    for (int i = 0; i < 4; ++i)
        record->updateTrainCar(std::to_string(i), static_cast<pl_kTrainCarsType>(std::array{4, 3, 1, 5}[static_cast<std::size_t>(i)]),
            static_cast<pl_kTrainCarsColorType>(0));
    view()->updateTrainCars(record);
    // Finds the highest drawn spot at the given part of the picture's width, moves the map until
    // the point 3 units below it is in the middle of the window, and taps there. Moving the map
    // keeps each tap on the screen, however far away the car is.
    const auto opens = [this](const Node* picture, float along) {
        const Size size = picture->getContentSize();
        Point top{size.width * along, size.height};
        while (top.y > 0 && !picture->isDrawnAt(picture->convertToWorldSpace(top))) --top.y;
        const Point middle{Director::shared()->getWindowSize().width / 2, Director::shared()->getWindowSize().height / 2};
        map()->setPosition(map()->getPosition() + middle - picture->convertToWorldSpace({top.x, top.y - 3}));
        seconds(0.4f);
        tap(middle.x, middle.y);
        seconds(0.4f);
        const bool opened = open<PLTrainOrdersPopUp>();
        // Clears the popup away so that it cannot catch the next tap.
        popUps()->removeCurrentPopUp();
        seconds(0.4f);
        return opened;
    };
    std::vector<const Node*> pictures{memberOf(view(), "engineSp_")};
    for (int i = 1; i <= 4; ++i) pictures.push_back(memberOf(view()->getChildren().front()->getChildByTag(i), "carSp_"));
    // Five pictures, each tapped near both ends and in the middle.
    for (std::size_t i = 0; i < pictures.size(); ++i)
        for (const float along : {0.05f, 0.5f, 0.95f}) EXPECT_TRUE(opens(pictures[i], along)) << i << ", " << along;
    // The last car is tapped again while the train drives off, when it must not open anything.
    manager()->shipTrainOrders(true);
    seconds(0.5f);
    EXPECT_FALSE(opens(pictures.back(), 0.5f)) << "it drives";
}

TEST_F(TrainViewTest, AnOrderIsFilledOnceAndTheTrainSentOff) {
    ASSERT_TRUE(view());
    EXPECT_TRUE(isAt({20, -3}));
    auto* popUp = openAt<PLTrainOrdersPopUp>({18, -3});
    ASSERT_TRUE(popUp);
    goods()->addItem(ORDERED[0], ORDERED_COUNT);
    const int had = goods()->getCountForKey(ORDERED[0]);
    // Adding first makes sure that at least four are there; taking off the surplus then leaves
    // exactly four, the edge between enough and too few.
    goods()->consumeItemForKey(ORDERED[0], had - ORDERED_COUNT, {});
    popUp->refreshViewForOrderId("0");
    EXPECT_EQ(shown(popUp, "itmInvntryCntLabel_"), std::to_string(ORDERED_COUNT));
    EXPECT_NE(dynamic_cast<Label&>(*memberOf(popUp, "itmInvntryCntLabel_")).getColor(), (Color3{255, 0, 0})) << "exactly enough";
    tapOn(popUp, "orderFillBtn_");
    popUp->orderFillButtonPressed();                  // nothing is chosen any more
    EXPECT_EQ(goods()->getCountForKey(ORDERED[0]), 0);
    EXPECT_EQ(player()->getCoins(), 1000 + ORDER_COINS);
    EXPECT_EQ(manager()->getCurrentlyFilledOrderCount(), 1);

    tapOn(popUp, "shipMenuBtn_");
    seconds(0.4f);
    ASSERT_TRUE(open<PLTrainCastConfirmPopUp>());
    // The cross leads back to the orders and leaves the train standing; only the confirm button
    // further down sends it off.
    open<PLTrainCastConfirmPopUp>()->closeByCross();
    EXPECT_TRUE(open<PLTrainOrdersPopUp>());
    EXPECT_FALSE(manager()->isTrainMoving());
    popUp->shipButtonPressed();
    open<PLTrainCastConfirmPopUp>()->confirmButtonPressed();
    EXPECT_FALSE(open<PLTrainCastConfirmPopUp>());
    EXPECT_FALSE(open<PLTrainOrdersPopUp>());
    EXPECT_TRUE(manager()->isTrainMoving());
    seconds(14);
    // The end of the track, where the train has left the station behind it.
    EXPECT_TRUE(isAt({66, -3}));
    EXPECT_GT(manager()->getTrainObject()->getTrainArrivedAt(), Clock::now());

    // The next one is called for gems.
    auto* next = openAt<PLTrainNextOrdersPopUp>({18, -3});
    ASSERT_TRUE(next);
    // The price is read from the label, so the gems taken below are held against what the player
    // was shown.
    const int cost = std::stoi(shown(next, "priceLabel"));
    EXPECT_GT(cost, 0);
    tapOn(next, "purchaseMenuItem_");
    EXPECT_EQ(player()->getBucks(), 100 - cost);
    EXPECT_FALSE(open<PLTrainNextOrdersPopUp>());
    EXPECT_EQ(unsaved(), "");
    seconds(16);
    EXPECT_TRUE(isAt({20, -3}));
    EXPECT_TRUE(openAt<PLTrainOrdersPopUp>({18, -3}));
}

TEST_F(TrainViewTest, GoodsBoughtForATrainThatHasLeftDoNotFillTheNext) {
    // Held by a Ref because the popup is used again after it has been closed.
    const Ref<PLTrainOrdersPopUp> popUp = openAt<PLTrainOrdersPopUp>({18, -3});
    ASSERT_TRUE(popUp);
    popUp->refreshViewForOrderId("3");
    const int missing = ORDERED_COUNT - std::max(0, goods()->getCountForKey(ORDERED[1]));
    ASSERT_GT(missing, 0);
    EXPECT_EQ(shown(popUp, "itmReqCntLbl_"), "/" + std::to_string(ORDERED_COUNT));
    EXPECT_EQ(dynamic_cast<Label&>(*memberOf(popUp, "itmInvntryCntLabel_")).getColor(), (Color3{255, 0, 0}));
    popUp->orderFillButtonPressed();
    ASSERT_TRUE(open<PLResourceNeedPopUpLayer>());
    // The train leaves while the offer to buy is still open, so the purchase would now be for an
    // order of a train that is gone.
    manager()->shipTrainOrders(true);
    open<PLResourceNeedPopUpLayer>()->purchaseButtonPressed();
    EXPECT_EQ(player()->getBucks(), 100);
    // The answer reaches the old popup as if the goods had been bought. The next train also has an
    // order 3, which must not be filled by it.
    popUp->resourceNeededCallback(true, 0);
    EXPECT_EQ(player()->getCoins(), 1000);
    EXPECT_EQ(manager()->getCurrentlyFilledOrderCount(), 0);
    // The abandoned purchase must not leave the saving of the game switched off.
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(TrainViewTest, OrdersThatWereOpenWhenTheStayEndedInTheBackgroundGiveWayToTheNextOnes) {
    ASSERT_TRUE(openAt<PLTrainOrdersPopUp>({18, -3}));
    // A minute past the end of the stay, which began at START - 600.
    Clock::pin(static_cast<double>(START - 600 + TRAIN_STAY + 60));
    manager()->renewAfterPause();
    seconds(1);
    EXPECT_FALSE(open<PLTrainOrdersPopUp>());
    EXPECT_TRUE(open<PLTrainNextOrdersPopUp>());
    EXPECT_EQ(manager()->getTrainObject()->getTrainSessionNum(), 8);
}

// Three seconds are left when the game starts.
struct LeavingTrainTest : TrainViewTest {
    // The stay ends at START + 4, time enough to open the orders and ask for the departure before
    // it runs out.
    LeavingTrainTest() : TrainViewTest(START - TRAIN_STAY + 4) {}
};

TEST_F(LeavingTrainTest, ItsOrdersGiveWayToTheNextOnes) {
    auto* popUp = openAt<PLTrainOrdersPopUp>({18, -3});
    ASSERT_TRUE(popUp);
    popUp->shipButtonPressed();
    // The time runs out under the open question whether to leave. Both popups go, and the train
    // leaves by itself.
    seconds(6);
    EXPECT_FALSE(open<PLTrainCastConfirmPopUp>());
    EXPECT_FALSE(open<PLTrainOrdersPopUp>());
    EXPECT_TRUE(open<PLTrainNextOrdersPopUp>());
    EXPECT_TRUE(manager()->isTrainMoving());
    EXPECT_EQ(manager()->getTrainObject()->getTrainSessionNum(), 8);
    // The old train is still driving off, so the next cannot be called for gems yet.
    EXPECT_FALSE(memberOf(open<PLTrainNextOrdersPopUp>(), "purchaseMenuItem_")->isVisible());
}

struct ComingTrainTest : TrainViewTest {
    ComingTrainTest() : TrainViewTest(START + 20) {}
};

TEST_F(ComingTrainTest, OpensItsOrdersWhenItIsThere) {
    EXPECT_TRUE(isAt({-20, -3}));
    ASSERT_TRUE(openAt<PLTrainNextOrdersPopUp>({18, -3}));
    // One second past the arrival. The popup that was waiting for the train has to change to its
    // orders by itself.
    seconds(21);
    EXPECT_TRUE(isAt({20, -3}));
    EXPECT_FALSE(open<PLTrainNextOrdersPopUp>());
    EXPECT_TRUE(open<PLTrainOrdersPopUp>());
}

struct LateTrainTest : TrainViewTest {
    LateTrainTest() : TrainViewTest(START + 3600) {}
};

// The price falls while one waits, but not under the finger.
TEST_F(LateTrainTest, IsCalledForThePriceThatTheFingerCameDownOn) {
    const Ref<PLTrainNextOrdersPopUp> popUp = openAt<PLTrainNextOrdersPopUp>({18, -3});
    ASSERT_TRUE(popUp);
    const int price = std::stoi(shown(popUp, "priceLabel"));
    const Node* button = memberOf(popUp, "purchaseMenuItem_");
    // The middle of the button in world coordinates, where the finger goes down.
    const Point at = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
    press(at.x, at.y);
    // Half the waiting time passes with the finger down, then a moment for the timers to work out
    // the lower price.
    const std::int64_t half = (manager()->getTrainObject()->getTrainArrivedAt() - Clock::now()) / 2;
    Clock::advance(static_cast<double>(half));
    seconds(1.5f);
    // Makes sure that the price has really fallen; otherwise the last check would hold for either
    // price.
    ASSERT_LT(PLUtil::getSpeedUpCost(manager()->getTrainShortcutCost(), half, manager()->getTrainArrivalInterval()), price);
    lift(at.x, at.y);
    EXPECT_EQ(player()->getBucks(), 100 - price);
}

struct BrokenStationTest : TrainViewTest {
    BrokenStationTest() : TrainViewTest(0, true) {}
};

TEST_F(BrokenStationTest, IsPaidOnceRepairedInItsTimeAndCallsTheTrain) {
    const GridPoint station{20, -5};
    const Ref<PLTrainRepairPopUp> popUp = openAt<PLTrainRepairPopUp>(station);
    ASSERT_TRUE(popUp);
    const int price = std::stoi(shown(popUp, "priceLabel"));
    tapOn(popUp, "repairMenuItem_");
    seconds(0.2f);
    EXPECT_FALSE(open<PLTrainRepairPopUp>());
    // The popup has been closed by the payment, but the Ref keeps it alive to receive this second
    // answer.
    popUp->resourceNeededCallback(true, price);       // an answer that comes late
    EXPECT_EQ(player()->getCoins(), 1000 - price);
    // The status goes up step by step: 2 once it is paid, 3 after repairTrain(), and 4 when the
    // first train is on its way.
    EXPECT_EQ(manager()->getTrainRepairStatus(), 2);
    EXPECT_FALSE(openAt<PLTrainRepairPopUp>(station));
    manager()->repairTrain();
    EXPECT_EQ(manager()->getTrainRepairStatus(), 3);
    openAt<PLTrainRepairPopUp>(station);
    seconds(4);
    EXPECT_EQ(manager()->getTrainRepairStatus(), 4);
    EXPECT_TRUE(manager()->isTrainMoving());
    EXPECT_FALSE(state()->isPostingDisabled());
}

// The second tutorial flag holds the lessons from 32 on, hence the 32 taken off. The 3 covers two
// neighbouring lessons, the guide to the station and the one after it.
constexpr int RUIN_LESSONS = 3 << (kStepStationGuide - 32), FIRST_ORDERS = 1 << (kStepStationSeen - 32);

struct FirstTrainTest : TrainViewTest {
    FirstTrainTest() : TrainViewTest(START - 600, false, FIRST_ORDERS) {}
};

TEST_F(FirstTrainTest, StandsWhereItStoodUntilItHasLeft) {
    // Nine cells before the usual place at {20, -3}. The first train stands here as long as the
    // lesson on its orders is not learnt.
    constexpr GridPoint FIRST{11, -3};
    EXPECT_TRUE(isAt(FIRST));
    auto* popUp = openAt<PLTrainOrdersPopUp>(FIRST);
    ASSERT_TRUE(popUp);
    popUps()->closePopUp(popUp);
    EXPECT_TRUE(isAt(FIRST));
    manager()->shipTrainOrders(true);
    EXPECT_TRUE(isAt(FIRST)) << "it leaves from there";
    seconds(14);
    ASSERT_TRUE(openAt<PLTrainNextOrdersPopUp>({18, -3}));
    tapOn(open<PLTrainNextOrdersPopUp>(), "purchaseMenuItem_");
    seconds(16);
    // The second train is an ordinary one and stops at the usual place.
    EXPECT_TRUE(isAt({20, -3}));
}

// The other edition knows no ruin: a game that comes from there has none to learn about.
struct OtherEditionTest : TrainViewTest {
    // The lessons about the ruin are open, but the train's record has no repair status, so there
    // is no ruin that they could be about.
    OtherEditionTest() : TrainViewTest(0, false, RUIN_LESSONS | FIRST_ORDERS) {}
};

TEST_F(OtherEditionTest, LeavesTheFarmToThePlayer) {
    EXPECT_EQ(manager()->getTrainRepairStatus(), 0);
    EXPECT_TRUE(map()->getChildByTag(kTagMapDailyBonus)) << "the raccoon does not wait";
    seconds(20);
    lookAt(BARN);
    tapCell(BARN);
    seconds(0.5f);
    // No further popup can be added while one is open, which shows that the tap has reached the
    // barn.
    EXPECT_FALSE(popUps()->canAdd()) << "the barn opens";
}

struct NewRuinTest : TrainViewTest {
    NewRuinTest() : TrainViewTest(0, true, RUIN_LESSONS | FIRST_ORDERS) {}
};

TEST_F(NewRuinTest, IsAllThatHearsATap) {
    EXPECT_FALSE(map()->getChildByTag(kTagMapDailyBonus));
    lookAt(BARN);
    tapCell(BARN);
    seconds(0.5f);
    // The same tap as in OtherEditionTest opens nothing here, as the lesson about the ruin lets no
    // other building answer.
    EXPECT_TRUE(popUps()->canAdd());
    EXPECT_FALSE(openAt<PLTrainRepairPopUp>({20, -5})) << "the first tap is about the ruin";
    // The second try opens the popup, the first having been spent on the lesson.
    auto* popUp = openAt<PLTrainRepairPopUp>({20, -5});
    ASSERT_TRUE(popUp);
    EXPECT_FALSE(map()->getChildByTag(kTagMapDailyBonus));
    popUps()->removeCurrentPopUp();                   // as the back key does
    EXPECT_TRUE(map()->getChildByTag(kTagMapDailyBonus)) << "today's spin waits with him";
}

// A farm that never had a train, and whose player knows all lessons.
struct UnusedStationTest : WalkersWorld {
    // The data gets neither a train nor orders, so the game has to make both at the start. The
    // value -1 sets every bit of the flag, which means that all lessons are learnt.
    UnusedStationTest() : WalkersWorld([this](WTMap& data) {
        application.insert(application.find('{') + 1, "\"is_Dunmeadow_Reskin\":true,");
        data.getValueForKey<WTMap>("user")->setInt("level", 12);
        data.getValueForKey<WTMap>("user")->setInt("tutorial_completion_flag2", -1);
    }) {}
};

TEST_F(UnusedStationTest, IsWholeWhenItsFirstTrainComes) {
    const PLTrainOrdersManager* manager = state()->getTrainOrdersManager();
    ASSERT_TRUE(manager->isOrdersGenerated());
    EXPECT_EQ(manager->getTrainRepairStatus(), kTrainRepairDone);
    const auto* picture = dynamic_cast<const Sprite*>(memberOf(PLTrainStation::onMap(), "stationImg_"));
    const Ref<Sprite> whole = Sprite::create("station_repaired.png");
    // Sprites made from the same file share its texture, so comparing textures tells which picture
    // the station shows.
    EXPECT_EQ(picture->getTexture(), whole->getTexture());
}

}
