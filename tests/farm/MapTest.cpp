// The map: its geometry, and what fingers do to it.
#include "FarmWorld.h"
#include "NonTransparentTapChecker.h"
#include "PLDeleteObjectConfirm.h"
#include "PLPoint.h"
#include "PLPolygon.h"
#include "PLPopUpManager.h"
#include "PLWalkCharacterUI.h"
#include "TestPictures.h"
#include "engine/KeyDispatcher.h"
#include "engine/Touch.h"

namespace {

// The first farm of a player who knows his way about.
struct Map : FarmWorld {
    // Tests start with this cell looked at; one that needs another place calls lookAt or
    // setPosition itself, as those around the field at 9,19 do.
    explicit Map(const GameStart& start = {}) : FarmWorld(start) { lookAt({15, 13}); }

    static TileLayer* tiles() { return controller()->getBackgroundTMXLayer(); }
    // The Touch is made by hand and goes straight to Settings, so asking for a cell sends no input
    // through the dispatcher and cannot pan or select anything.
    static GridPoint cellUnder(Point window) {
        const auto finger = makeRef<Touch>(0, window);
        return Settings::getTileModelPointOnTouch(finger, tiles());
    }
    // The path is cut into equal steps and the last one lands on the end point, so the lift itself
    // adds no movement. Fewer steps mean longer jumps: 200 points in 4 steps are 50 a move.
    void swipe(Point from, Point to, int steps = 8) {
        press(from);
        for (int i = 1; i <= steps; ++i) move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
        lift(to);
    }

    // Fingers that tell of themselves 60 times a second, on a screen that shows so many frames, and the time until all rests.
    using Way = std::function<Point(float time)>;
    // Events and frames run on separate clocks. A frame first hands over the events that are due
    // by its time, then steps once. At 25 frames a second, frame 1 brings events 1 and 2 and frame
    // 3 brings events 5 to 7; at 120 a second, every other frame brings none while the fingers are
    // down. The comparisons multiply whole numbers, so no rounding gathers over a long run.
    static void play(int framesPerSecond, float time, const std::vector<Way>& fingers, TouchPhase end = TouchPhase::Ended) {
        // The time is rounded to whole events, and 240 more ticks give four seconds to coast. 0.12
        // seconds become 7 events, so a 250 point flick of that length lifts at 7/60 of a second,
        // after about 243 points.
        const int events = static_cast<int>(std::lround(time * 60)), last = events + 4 * 60;
        int event = 0;
        for (int frame = 0; frame * 60 < last * framesPerSecond; ++frame) {
            for (; event <= events && event * framesPerSecond <= frame * 60; ++event)
                for (std::size_t i = 0; i < fingers.size(); ++i) {
                    const Point at = fingers[i](static_cast<float>(event) / 60);
                    // Event 0 is a press even if it is also the last, so the time must round to at
                    // least one event; otherwise the finger would go down and not be lifted.
                    const TouchPhase phase = event == 0 ? TouchPhase::Began : event < events ? TouchPhase::Moved : end;
                    Director::shared()->touches()->inject(phase, static_cast<int>(i), at.x, at.y);
                }
            Director::shared()->stepWithoutDrawing(1 / static_cast<float>(framesPerSecond));
        }
    }
    // From one place to another in the first part of the time; then it rests there.
    static Way way(Point from, Point to, float seconds) {
        // Captures by value, since the returned function outlives this call. The seconds must be
        // above zero: at time 0 the division would otherwise be 0 / 0 and the place not a number.
        return [=](float time) { return from + (to - from) * std::min(time / seconds, 1.0f); };
    }
};

// Geometry

TEST_F(Map, CellsAndPointsAgree) {
    // Pins the origin in numbers, 2432 and 2680, because the round trips below would still agree
    // if both directions were shifted alike.
    EXPECT_EQ(Settings::getPositionAt(tiles(), {0, 0}), (Point{64 * 38, 20 * 134}));
    // The four corners of the 38 by 68 map and two cells within it. Each goes from cell to window
    // point and back, then once more from its foot, which counts for the next cell in both
    // directions.
    for (const GridPoint cell : {GridPoint{0, 0}, {37, 0}, {0, 67}, {37, 67}, {15, 13}, {30, 44}}) {
        EXPECT_EQ(cellUnder(pointOf(cell)), cell);
        const Point foot = tiles()->convertToWorldSpace(Settings::getPositionAt(tiles(), cell));
        EXPECT_EQ(cellUnder(foot), (GridPoint{cell.x + 1, cell.y + 1})) << "the lowest corner is shared";
    }
    // The view is not looked at anew after zooming, so the conversion has to take the map's scale
    // into account by itself.
    map()->setScale(1.3f);
    EXPECT_EQ(cellUnder(pointOf({20, 9})), (GridPoint{20, 9}));
}

TEST_F(Map, PointsOffTheMapGiveCellsOffTheMap) {
    const Size tile{128, 40}, size{38, 68};
    // Below zero the expected cell is the value with its fraction cut off, less one: -0.5 gives -1
    // and -1.5 gives -2. A whole negative number therefore lands one lower than rounding down
    // would put it, -1.0 at -2. Plain cutting off would turn -0.5 into cell 0, which is on the
    // map.
    for (const auto& [value, cell] : {std::pair{-0.5f, -1}, {-1.0f, -2}, {-1.5f, -2}, {-2.5f, -3}, {0.0f, 0}, {0.9f, 0}, {5.0f, 5}}) {
        // x such that the first coordinate becomes the value while the second stays at 30.5
        const float difference = value - 30.5f, sum = value + 30.5f;
        // Turns the wanted coordinates back into a map point. For the value 5 the difference is
        // -25.5 and the sum 35.5, which gives x = 128 * 12.5 / 2 = 800 and y = 40 * (67.5 - 17.75)
        // = 1990.
        const Point point{128 * (difference + 38) / 2, 40 * (68 - 0.5f - sum / 2)};
        EXPECT_EQ(Settings::getPointAt(point, tile, size), (GridPoint{cell, 30})) << value;
    }
    for (const auto& [cell, valid] :
        {std::pair{GridPoint{0, 0}, true}, {{37, 67}, true}, {{38, 0}, false}, {{0, 68}, false}, {{-1, 5}, false}})
        EXPECT_EQ(Settings::isModelPointValid(cell, tiles()), valid);
    // The cells are picked in pairs across the border of the road: 18,16 belongs to it, while
    // 17,15 and 18,17, one step further, do not.
    for (const auto& [cell, road] : {std::pair{GridPoint{32, 0}, true}, {{37, 67}, true}, {{31, 13}, false}, {{18, 14}, true},
             {{18, 16}, true}, {{17, 15}, false}, {{18, 17}, false}})
        EXPECT_EQ(Settings::isModelPointOnRoadPath(cell), road) << cell.x << "," << cell.y;
}

// The last picture is kept for a full 100 percent; with two pictures, 99 still shows the first.
// The cases fit whole steps of 100 / (count - 1): with four pictures a step is 33, so 32 gives
// picture 1 and 33 gives picture 2. With twenty the step is 5, which would count up to 21, so the
// result has to stop at the count. A single picture leaves nothing to divide by and stays 1.
TEST_F(Map, GrowthPictures) {
    struct {
        int count;
        float percent;
        int picture;
    } cases[] = {{1, 70, 1}, {3, 100, 3}, {2, 99, 1}, {2, 100, 2}, {4, 32, 1}, {4, 33, 2}, {4, 100, 4}, {20, 100, 20}};
    for (const auto& c : cases)
        EXPECT_EQ(Settings::getImageNumberForPercentAndTotalCount(c.count, c.percent), c.picture) << c.count << " " << c.percent;
}

TEST_F(Map, Outlines) {
    const auto corners = makeRef<WTArray>();
    // A square whose upper edge is pressed in to 50,40. At x = 20 the slanting edge runs at y =
    // 76, so 20,60 is inside, while 50,80 lies above the tip of the notch although it is within
    // the square's bounds.
    for (const Point p : {Point{0, 0}, {100, 0}, {100, 100}, {50, 40}, {0, 100}}) corners->add(makeRef<PLPoint>(p.x, p.y));
    const auto outline = makeRef<PLPolygon>(corners);
    EXPECT_TRUE(outline->containsPoint(Point{20, 60}));
    EXPECT_FALSE(outline->containsPoint(Point{50, 80})) << "in the notch";
    // In this case and the next no edges cross, since one shape lies wholly within the other. A
    // check that compared only edges would miss both.
    EXPECT_TRUE(outline->intersectsRectWithPoly({10, 10, 5, 5})) << "inside";
    EXPECT_TRUE(outline->intersectsRectWithPoly({-10, -10, 200, 200})) << "around";
    EXPECT_FALSE(outline->intersectsRectWithPoly({120, 0, 30, 30}));
    // An outline without corners must answer no rather than read a first corner that is not there.
    EXPECT_FALSE(makeRef<PLPolygon>(makeRef<WTArray>())->containsPoint(Point{0, 0}));

    // The picture has to be on disk before the checker is made from its path. It is 100 by 60,
    // with the left side painted at the tested height and the right side clear.
    TestPictures::halves(100, 60).savePng((folder + "halves.png").c_str());
    const auto checker = makeRef<NonTransparentTapChecker>(folder + "halves.png");
    EXPECT_TRUE(checker->tapsOnNonTransparent({20, 30}));
    EXPECT_FALSE(checker->tapsOnNonTransparent({80, 30}));
    // 90 is beyond the picture's height of 60, so the answer must be no without a look at the
    // pixels.
    EXPECT_FALSE(checker->tapsOnNonTransparent({20, 90}));
    // A picture that cannot be loaded counts as clear, and asking about it must not fail.
    EXPECT_FALSE(makeRef<NonTransparentTapChecker>(folder + "none.png")->tapsOnNonTransparent({0, 0}));
}

// Panning and zooming

TEST_F(Map, PansAfterTheDeadZoneAndCoasts) {
    const Point before = map()->getPosition();
    press({500, 300});
    move({501, 300});
    move({535, 300});
    move({569, 300});
    EXPECT_EQ(map()->getPosition(), before) << "68 points are still a tap";
    move({599, 310});
    const Point panned = map()->getPosition();
    // Only the last step counts, from 569,300 to 599,310. The points spent in the dead zone are
    // not made up for, so the map does not jump when the pan begins.
    EXPECT_EQ(panned, before + Point(30, 10));
    lift({599, 310});
    seconds(0.1f);
    EXPECT_GT(map()->getPosition().x, panned.x + 5) << "it coasts on";
    seconds(3);
    const Point rest = map()->getPosition();
    seconds(1);
    EXPECT_EQ(map()->getPosition(), rest);
}

// The same movement does the same on a slow screen, a usual and a fast one. All begin on a field.
TEST_F(Map, AHandDoesTheSameOnEveryScreen) {
    // The field serves as a witness: whatever the fingers do, it must still stand on this cell
    // after each run.
    const GridPoint home{9, 19};
    const PLUIObject* field = viewAt(home);
    lookAt(home);
    const Point start = map()->getPosition(), at = pointOf(home);
    const auto by = [&](Point to, float seconds, Point from = {}) { return way(at + from, at + from + to, seconds); };
    // Swings up to 10 points to either side, which must still count as a finger at rest.
    const auto trembling = [&](float time) { return at + Point{std::sin(time * 40) * 10, 0}; };
    // Rests for 0.8 seconds, long enough to lift the field, then runs right at 1500 points a
    // second and stays at x = 950, where the map scrolls along under the carried field.
    const auto toTheEdge = [&](float time) { return time < 0.8f ? at : Point{std::min(at.x + (time - 0.8f) * 1500, 950.0f), at.y}; };
    // Each row gives the fingers' paths and the outcome after coasting: how far the map moved, the
    // tolerance, its scale and what the field answered. A held pan loses the dead zone, so 300
    // points of finger give about 234 of map, and the second of rest before the lift leaves no
    // throw. A flick ends far beyond its finger. Two fingers lose nothing: side by side they give
    // exactly their own path, and opening from 200 to 260 points apart gives the scale 1.3.
    const struct {
        const char* name;
        float time;
        std::vector<Way> fingers;
        Point map;                                    // how far it moves
        float near;
        float scale = 1;
        const char* answer = "";
    } movements[] = {
        {"a tap that rolls", 0.12f, {by({8, 6}, 0.1f)}, {0, 0}, 1, 1, "tapped"},
        {"a pan", 0.5f, {by({200, 50}, 0.5f)}, {220, 55}, 5},
        {"a pan held still", 1.3f, {by({300, 0}, 0.3f)}, {234, 0}, 2},
        {"a flick", 0.12f, {by({250, 0}, 0.12f)}, {520, 0}, 40},
        {"a short flick", 0.05f, {by({150, 0}, 0.05f)}, {330, 0}, 40},
        {"a slow pan", 1, {by({60, 0}, 1)}, {0, 0}, 1, 1, "tapped"},
        {"a long press", 0.8f, {trembling}, {0, 0}, 1, 1, "lifted"},
        {"carried to the edge", 2, {toTheEdge}, {-437, 0}, 10},
        {"opened by 1.3", 0.3f, {by({-30, 0}, 0.3f, {-100, 0}), by({30, 0}, 0.3f, {100, 0})}, {-394, -546}, 1, 1.3f},
        {"two side by side", 0.3f, {by({-90, 60}, 0.3f), by({-90, 60}, 0.3f, {200, 0})}, {-90, 60}, 1},
    };
    for (const auto& movement : movements)
        for (const int rate : {25, 60, 120}) {
            // The runs share one map, so scale and position are set back first; the movement below
            // is measured from this start.
            map()->setScale(1);
            map()->setPosition(start);
            const bool lost = std::string_view(movement.name) == "carried to the edge";
            // The finger that carries the field is cancelled instead of lifted. The field must
            // then be back on its own cell with nothing left in the hand, so the expected answer
            // is empty.
            play(rate, movement.time, movement.fingers, lost ? TouchPhase::Cancelled : TouchPhase::Ended);
            const Point moved = map()->getPosition() - start;
            const std::string what = std::string(movement.name) + " at " + std::to_string(rate);
            EXPECT_NEAR(moved.x, movement.map.x, movement.near) << what;
            EXPECT_NEAR(moved.y, movement.map.y, movement.near) << what;
            EXPECT_FLOAT_EQ(map()->getScale(), movement.scale) << what;
            // A lifted object is asked for first, because it takes precedence over an open action
            // window in the answer.
            const char* answer = controller()->getMovingObject() ? "lifted" : controller()->isActionWindowVisible() ? "tapped" : "";
            EXPECT_STREQ(answer, movement.answer) << what;
            EXPECT_EQ(field->getObjectLocation(), home) << what;
            // Clears away what this run may have left, a lifted field or its window, and gives
            // that some frames to finish, so that the next run starts from rest.
            controller()->putDownMovingObject();
            controller()->removeAttributeWindow(true);
            frames(30);
        }
}

struct Guests : Map {
    Guests() : Map({.change = invite, .window = true}) {}
    // Changes the farm's data before a test uses it. The clock is pinned 100 seconds after the
    // arrival time in the text, so the peddler has already come however late the tests run. Only
    // the keys named in the text are set; the rest of the data stays.
    static void invite(WTMap& data) {
        Clock::pin(1'800'000'000);
        const auto guest = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
            R"({"peddler":{"cid":"1","item_meta_id":"3_2_3","coins":40,"quantity":4,"arrival_time":1799999900}})"));
        for (const auto& [key, value] : *guest) data.set(key, value);
    }
};

// Who stands on the map keeps the taps and long presses on him; the map takes what goes on.
TEST_F(Guests, AFingerOnThemMovesTheMap) {
    const auto* popUps = state()->getPopUpManager();
    for (const char* member : {"walkMenu_", "eventBoardMenuItem_", "leaderBoardMenuItem_"}) {
        SCOPED_TRACE(member);
        Node* button = memberOf(map(), member);
        // A function rather than a value, because the button moves with the map and its place has
        // to be asked for again after each shift.
        const auto middle = [button] {
            return button->convertToWorldSpace({button->getContentSize().width / 2, button->getContentSize().height / 2});
        };
        // Shifts the map by what the button lacks to the middle of the window. The result is kept
        // within the map's limits, so the button may end up elsewhere; that is why its place is
        // read again below.
        map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + Point{480, 320} - middle()));
        frames(1);                                    // what comes into view shows itself
        const Point start = map()->getPosition(), at = middle();
        for (const int rate : {25, 60, 120}) {
            map()->setPosition(start);
            play(rate, 0.5f, {way(at, at + Point{-200, 50}, 0.5f)});
            // 200 points of finger less the 68 of the dead zone leave 132, so a pan that started
            // on the button must bring the map at least this far even without a throw.
            EXPECT_LT(map()->getPosition().x, start.x - 130) << rate;
            EXPECT_FALSE(popUps->isAnyOpen()) << rate;
        }
        map()->setPosition(start);
        // The fingers go from 150 to 230 points apart, which changes the scale; it is set back
        // before the next press.
        play(60, 0.2f, {way(at, at + Point{-40, 0}, 0.2f), way(at + Point{150, 0}, at + Point{190, 0}, 0.2f)});
        EXPECT_FALSE(popUps->isAnyOpen()) << "two fingers zoom";
        map()->setScale(1);
        map()->setPosition(start);
        // The finger hardly moves and then rests until 0.8 seconds have passed, the time that
        // lifts a field in the table above. Here it must open the popup and lift nothing.
        play(60, 0.8f, {way(at, at + Point{6, 6}, 0.1f)});
        EXPECT_EQ(map()->getPosition(), start);
        EXPECT_FALSE(controller()->getMovingObject());
        EXPECT_TRUE(popUps->isAnyOpen());
        PLControlLayer::sharedControlLayer(true)->removeAllPopups();
        frames(60);
    }
}

// What was lifted is put down, as by any finger beside it: else the signs around it would stay behind.
TEST_F(Guests, AFingerOnThemPutsDownWhatWasLifted) {
    const Node* button = memberOf(map(), "walkMenu_");
    const auto middle = [button] {
        return button->convertToWorldSpace({button->getContentSize().width / 2, button->getContentSize().height / 2});
    };
    const GridPoint home{9, 19};
    // First a pan, then a tap, told apart below by the sign of x. The tap comes last because it
    // leaves a popup open that this loop does not close.
    for (const Point by : {Point{-200, 50}, Point{5, 5}}) {
        // Lifts the field by calling the controller directly, without a finger. Ending the drag
        // leaves it lifted, which the assertion makes sure of, as the rest would prove nothing
        // otherwise.
        controller()->setSelectedObject(viewAt(home));
        controller()->objectSelectTouchEventAtModelPoint(home, pointOf(home));
        controller()->endDrag();
        ASSERT_TRUE(controller()->getMovingObject());
        seconds(0.5f);
        map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + Point{480, 320} - middle()));
        frames(1);
        play(60, 0.2f, {way(middle(), middle() + by, 0.2f)});
        EXPECT_FALSE(controller()->getMovingObject());
        EXPECT_FALSE(controller()->isActionWindowVisible());
        EXPECT_EQ(state()->getPopUpManager()->isAnyOpen(), by.x > 0) << "a tap still means him";
    }
}

TEST_F(Map, SlowFramesThrowItNoFurther) {
    const Point start = map()->getPosition();
    // Drags for three seconds at 200 points a second with one event a frame, then returns how far
    // the map runs after the lift. The finger's speed is the same at any rate; only the size of
    // the steps differs, from 200 points at one frame a second to under 2 at 120.
    const auto coast = [&](int framesPerSecond) {
        map()->setPosition(start);
        const float dt = 1 / static_cast<float>(framesPerSecond);
        float x = 200;
        const auto frame = [&](TouchPhase phase) {
            Director::shared()->touches()->inject(phase, 0, x, 300);
            Director::shared()->step(dt);
        };
        frame(TouchPhase::Began);
        for (float gone = 0; gone < 3; gone += dt) {
            x += 200 * dt;
            frame(TouchPhase::Moved);
        }
        map()->setPosition(start);                    // what it coasts alone counts
        frame(TouchPhase::Ended);
        for (float gone = 0; gone < 4; gone += dt) Director::shared()->step(dt);
        const float way = map()->getPosition().x - start.x;
        seconds(0.4f);
        return way;
    };
    const float usual = coast(60);
    EXPECT_NEAR(usual, 41, 1.5f);
    // At one frame a second the whole coasting falls into a few huge steps. A slowdown applied per
    // frame instead of per time would give a different distance here.
    for (const int slow : {120, 20, 1}) EXPECT_NEAR(coast(slow), usual, 1) << slow << " frames a second";
}

TEST_F(Map, AFingerStopsTheCoasting) {
    swipe({500, 300}, {700, 300}, 4);
    // Lets the throw run for a few frames, so that the press meets a map in motion.
    frames(3);
    press({500, 300});
    const Point held = map()->getPosition();
    seconds(0.5f);
    EXPECT_EQ(map()->getPosition(), held);
    lift({500, 300});
}

// The second finger of a pinch lifts a moment later, and mostly in a hurry.
TEST_F(Map, OnlyAPanThatGoesOnAfterAPinchIsThrown) {
    // Both runs go on at the same 15 points a move after the second finger has left; only the
    // length differs, 60 points against 300. The position is read just before the last lift, so
    // any change after it is the throw alone.
    for (const int steps : {4, 20}) {
        press({400, 320});
        press({560, 320}, 1);
        move({420, 320});
        lift({560, 320}, 1);
        for (int i = 1; i <= steps; ++i) move({420 + static_cast<float>(i) * 15, 320});
        const Point left = map()->getPosition();
        lift({420 + static_cast<float>(steps) * 15, 320});
        seconds(1);
        EXPECT_EQ(map()->getPosition() == left, steps == 4) << steps;
    }
}

TEST_F(Map, PinchKeepsTheMiddleAndItsLimits) {
    press({400, 320});
    press({560, 320}, 1);
    move({399, 320});
    // Read after the first move, when the pinch is under way. The fingers then open evenly to both
    // sides, so the same spot of the map must stay between them.
    const Point middle = map()->convertToNodeSpace({480, 320});
    for (int i = 1; i <= 10; ++i) {
        move({399.0f - static_cast<float>(i) * 4, 320});
        move({560.0f + static_cast<float>(i) * 4, 320}, 1);
    }
    EXPECT_GT(map()->getScale(), 1.3f);
    EXPECT_LT(map()->convertToNodeSpace({480, 320}).distance(middle), 10);
    // The fingers end 581 points apart after starting at about 160, which would be more than three
    // times the scale; it has to stop at the upper limit.
    for (int i = 1; i <= 60; ++i) move({640.0f + static_cast<float>(i) * 5, 320}, 1);
    EXPECT_FLOAT_EQ(map()->getScale(), 1.6f);
    // A distance of zero would make the next ratio a division by zero, and a scale that is not
    // finite would spoil the position as well.
    move({359, 320}, 1);                              // both on one point
    move({359, 321}, 1);
    EXPECT_TRUE(std::isfinite(map()->getScale()) && std::isfinite(map()->getPosition().x));
    move({800, 320}, 1);
    // Closes from 441 points to 41, far more than is needed to reach the lower limit from any
    // scale allowed.
    for (int i = 1; i <= 80; ++i) move({800.0f - static_cast<float>(i) * 5, 320}, 1);
    EXPECT_FLOAT_EQ(map()->getScale(), 0.7f);
    lift({359, 320});
    lift({400, 320}, 1);
}

TEST_F(Map, ALargeScreenShowsMoreOfTheFarm) {
    for (const auto& [width, scale] : {std::pair{799.0f, 0.85f}, {800.0f, 0.75f}, {1000.0f, 0.625f}, {1300.0f, 0.6f}, {2000.0f, 0.7f}}) {
        // The size has to be set before the layer is created. The limit does not simply fall with
        // the width: it drops at 800, is lowest in this list at 1300 and is higher again at 2000.
        Director::shared()->setDesignSize(width, 640);
        EXPECT_EQ(LayerPanZoom::create()->minScale(), scale) << width;
    }
}

TEST_F(Map, TheWheelZoomsTheFarmAndNothingBehindAPopup) {
    const auto zooms = [this](Point mouse = {700, 320}) {
        const float before = map()->getScale();
        // Zooms out above 1 and in otherwise, so the scale swings between 1 and 1.25 and stays
        // clear of both limits. An unchanged scale then means that the wheel was not let through.
        Director::shared()->touches()->pinch(mouse, map()->getScale() > 1 ? 0.8f : 1.25f);
        frames(1);
        return map()->getScale() != before;
    };
    PLControlLayer* hud = PLControlLayer::sharedControlLayer(true);
    EXPECT_TRUE(zooms());
    hud->openShop(kShopTrees, "");
    EXPECT_FALSE(zooms());
    hud->closeShopIfOpen(true);
    EXPECT_TRUE(zooms());
    state()->getPopUpManager()->open(PLDeleteObjectConfirm::getInstance(nullptr), kPopUpDeleteObject);
    EXPECT_FALSE(zooms());
    hud->removeAllPopups();
    hud->socialClicked();
    seconds(1);
    EXPECT_TRUE(zooms({700, 450})) << "above the friends";
    EXPECT_FALSE(zooms({850, 200})) << "beside the last of them";
}

TEST_F(Map, ScrollsToACellAndTellsOnce) {
    // Counts its calls, so that a second call for the same scroll would show as well as a missing
    // one.
    struct : PLMainLayerMoveDelegate {
        int told = 0;
        void moveLayerCallback() override { ++told; }
    } delegate;
    const auto distance = [](GridPoint cell) { return pointOf(cell).distance({480, 320}); };
    for (const float scale : {1.0f, 1.3f}) {
        map()->setScale(scale);
        controller()->moveLayerToModelPoint(&delegate, {20, 20}, 0);
        EXPECT_LT(distance({20, 20}), 30) << scale;
    }
    EXPECT_EQ(delegate.told, 0) << "at once means no call";
    controller()->moveLayerToModelPoint(&delegate, {12, 12}, 0.5f);
    seconds(0.3f);
    EXPECT_EQ(delegate.told, 0);
    seconds(2);
    EXPECT_EQ(delegate.told, 1);
    EXPECT_LT(distance({12, 12}), 30);
}

TEST_F(Map, EachScrollTellsItsOwnDelegate) {
    struct Listener : PLMainLayerMoveDelegate {
        int told = 0;
        void moveLayerCallback() override { ++told; }
    } first, second;
    controller()->moveLayerToModelPoint(&first, {20, 20}, 0.5f);
    seconds(0.3f);
    // Starts while the first scroll, which takes 0.5 seconds, still has 0.2 to go. At 0.7 seconds
    // the first delegate must have been told and the second not; at 1.5 both, once each, with the
    // map at the second cell.
    controller()->moveLayerToModelPoint(&second, {12, 12}, 1);
    seconds(0.4f);
    EXPECT_EQ(first.told, 1);
    EXPECT_EQ(second.told, 0);
    seconds(0.8f);
    EXPECT_EQ(first.told, 1);
    EXPECT_EQ(second.told, 1);
    EXPECT_LT(pointOf({12, 12}).distance({480, 320}), 30);
}

// A window brings its object into view; a finger that pans meanwhile has the map to itself.
TEST_F(Map, AFingerEndsTheMapsOwnScroll) {
    const Point start = map()->getPosition();
    map()->scrollTo(start + Point{200, 0}, 0.4f);
    press({500, 300});
    move({501, 300});
    // 80 points are beyond the dead zone, so the finger has the map from here on. It then moves
    // only up and down, and any remainder of the scroll would show in x.
    move({500, 380});
    const Point taken = map()->getPosition();
    for (int i = 1; i <= 10; ++i) {
        move({500, 380.0f - static_cast<float>(i) * 5});
        EXPECT_EQ(map()->getPosition(), taken - Point(0, static_cast<float>(i) * 5));
    }
    lift({500, 330});
}

// Nobody meant what the map has brought under his finger.
TEST_F(Map, AMapThatFliesLiftsNothing) {
    constexpr GridPoint FIELD{9, 19};
    lookAt(FIELD);
    const Point there = map()->getPosition(), at = pointOf(FIELD);
    // The sign chooses the order: below zero the map sets out first and the finger follows 0.1
    // seconds later; above zero the finger has rested that long when the map sets out. In each
    // case it stays down for two seconds more, well past the end of the flight.
    for (const float later : {-0.1f, 0.1f, 0.3f}) {   // the finger comes down while it flies, or rests as it sets out
        map()->setPosition(there + Point{300, 0});
        if (later < 0) map()->scrollTo(there, 0.4f);
        press(at);
        seconds(std::abs(later));
        if (later > 0) map()->scrollTo(there, 0.4f);
        seconds(2);
        EXPECT_EQ(map()->getPosition(), there);
        EXPECT_FALSE(controller()->getMovingObject()) << later;
        lift(at);
        seconds(0.5f);
        controller()->removeAttributeWindow(true);
    }
    // The counterpart: with the map at rest the same press lifts the field, so the runs above did
    // not pass merely because it cannot be lifted.
    lookAt(FIELD);
    press(at);
    seconds(0.6f);
    EXPECT_TRUE(controller()->getMovingObject());
    lift(at);
}

TEST_F(Map, TheBackKeyAsksBeforeItLeaves) {
    int asked = 0;
    // Has to be in place before the key is sent. It counts the calls and answers with an empty
    // value.
    Java::standIn(CORE, "showExitDialog", [&](const Java::Arguments&) { return ++asked, Java::Value(); });
    Director::shared()->keys()->back();
    frames(2);
    EXPECT_EQ(asked, 1);
}

// Wherever the map can be dragged to, at any zoom, something is painted in every corner of the screen.
TEST_F(Map, NothingBeyondTheWorldIsSeen) {
    const auto check = [&](const std::string& at) {
        // Reaches from -1150 to 5450 across and from -110 to 3500 upwards, in the map's own
        // points. The map is not turned, so if the four corners of the window lie within it, the
        // whole window does.
        const Rect painted(-1150, -110, 6600, 3610);
        const Size window = Director::shared()->getWindowSize();
        for (const Point corner : {Point{0, 0}, {window.width, 0}, {0, window.height}, {window.width, window.height}}) {
            const Point place = map()->convertToNodeSpace(corner);
            EXPECT_TRUE(painted.contains(place)) << at << ": " << place.x << "," << place.y;
        }
    };
    for (const Size size : {Size{960, 640}, {1280, 800}, {1920, 1080}, {2340, 1080}, {1024, 600}, {800, 480}, {2560, 1440},
             {2048, 1536}, {2400, 1080}}) {
        Director::shared()->setFrameSize(size.width, size.height);
        if (size.width <= 960 || size.height == 600) Director::shared()->setDesignSize(960, 640);
        else Director::shared()->setDesignSize(size.width, size.height);
        // Made only to ask for the smallest scale at this window size; the map that is moved and
        // measured stays the same one.
        const auto layer = Ref<FarmMapLayer>(FarmMapLayer::create());
        // Begins a little below the smallest scale, which leaves some reserve at the edges.
        for (float scale = layer->minScale() - 0.05f; scale <= 1.6f; scale += 0.05f) {
            map()->setContentSize(Director::shared()->getWindowSize());
            // Calls the base class by name and so passes by whatever the map's own setScale does,
            // such as holding to its limits.
            map()->Node::setScale(scale);
            // Places far outside in each diagonal direction, so that the limiting function gives
            // the four outermost positions the map can take.
            for (const Point far : {Point{1e6f, 1e6f}, {-1e6f, 1e6f}, {1e6f, -1e6f}, {-1e6f, -1e6f}}) {
                map()->setPosition(Settings::getMainLayerMovablePos(far));
                check(std::to_string(static_cast<int>(size.width)) + " wide, scale " + std::to_string(scale));
                // Nor who appears at the end of the road, or vanishes there: the outermost keeps to its right side.
                const Point foot = Settings::getPositionAt(GridPoint{36, PLWalkCharacterUI::ROAD_END}) + Point{55, 0};
                // The point 40 to the right of the foot must still be left of the window's edge at
                // each of the four positions.
                EXPECT_LT(map()->convertToWorldSpace(foot + Point{40, 0}).x, 0) << size.width << " wide, scale " << scale;
            }
            // The last land that can be bought is used up to its western corner.
            map()->setPosition(Settings::getMainLayerMovablePos({1e6f, 0}));
            // The distance kept from the left edge grows with the zoom, 279 points at scale 1 and
            // about 446 at 1.6, so the same strip of map stays free beside the cell.
            EXPECT_GE(pointOf({0, 51}).x, 279 * scale) << size.width << " wide, scale " << scale;
        }
    }
}

}
