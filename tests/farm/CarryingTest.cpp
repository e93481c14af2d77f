// What a finger carries lies under it, and what it only rests on stays where it is; on a phone and on a large screen.
#include "FarmWorld.h"
#include "PLGridController.h"

#include <map>
#include <optional>

namespace {

// Plays out finger gestures on a built farm at two screen sizes and compares the object being
// moved, its grid cell and the map's position after each stage. A test takes its objects from
// movables(), brings them into view, then turns cells into screen points, which hold only until
// the map moves again. A gesture runs as hold, carry and lift; lifting alone can leave the object
// in the controller's hand, so putDownMovingObject() ends it before the next one begins.
struct Carrying : FarmWorld, ::testing::WithParamInterface<Size> {
    Carrying()
        : FarmWorld({.change =
                         [](WTMap& data) {
                             // The tests expect a decoration and a maker among the movable kinds,
                             // so one of each is put into the farm data.
                             build(data, "decorations", "1_1_3", {16, 22});
                             build(data, "makers", "1_6_1", {17, 27});
                         },
              .width = static_cast<int>(GetParam().width),
              .height = static_cast<int>(GetParam().height)}) {}
    // Hands over a new list with this one object under the section's key. "grid_objs" must already
    // be in the data, as its map is used without a check. The cid is made from the key, so "1_1_3"
    // becomes "1001_1_1_3".
    static void build(WTMap& data, const char* section, const char* key, GridPoint cell) {
        const auto object = makeRef<WTMap>();
        const auto list = makeRef<WTArray>();
        object->setString("cid", std::string("1001_") + key);
        object->setString("meta_id", key);
        object->setInt("pos_x", cell.x);
        object->setInt("pos_y", cell.y);
        object->setInt("started_at", static_cast<int>(START));
        list->add(object);
        static_cast<WTMap*>(data.getValueForKey("grid_objs"))->setKeyValue(section, list);
    }

    // Points of a screen 640 high
    static Point points(float x, float y) { return Point{x, y} * (GetParam().height / 640); }
    // Presses and waits without moving, long enough to count as a long press. The finger stays
    // down afterwards, so the caller has to lift it.
    void hold(Point at) {
        press(at);
        seconds(0.6f);
    }
    // Six equal steps, the last exactly on the target: over 60 points the finger moves 10 at a
    // time. The cast matters, since whole-number division would make the first five steps zero.
    // The finger is not lifted.
    void carry(Point from, Point to) {
        for (int i = 1; i <= 6; ++i) move(from + (to - from) * (static_cast<float>(i) / 6));
    }
    // An object's location is its corner with the highest x and y, so half its size is taken off.
    // A 3 by 3 object at {10, 10} has its middle at {9, 9}; with 2 by 2 the division rounds down
    // and the location itself is returned.
    static GridPoint middleOf(const PLUIObject* view) {
        const GridPoint cell = view->getObjectLocation();
        const GridSize size = view->getObjectSize();
        return {cell.x - (size.width - 1) / 2, cell.y - (size.height - 1) / 2};
    }
    // From the middle to where a finger takes hold: a bench is open below its seat.
    static Point gripOf(const PLUIObject* view) { return {0, view->getObjectType() == kObjectDecoration ? 20.0f : 8.0f}; }
    // One of each kind that can be moved, and that nothing nearer covers
    std::map<pl_kObjectType, PLUIObject*> movables() {
        // Tests look kinds up with at(), which throws when a kind was not found. The scan also
        // leaves the map at the last candidate, so a test has to call lookAt() again before it
        // uses screen points.
        std::map<pl_kObjectType, PLUIObject*> found;
        PLGridController* grid = controller()->getGridController();
        for (int x = 0; x < kFarmWidth; ++x)
            for (int y = 0; y < kFarmHeight; ++y) {
                PLUIObject* view = grid->getUIObjectAtModelPoint({x, y});
                // A kind is ticked off only once one of its objects passed the grip check below,
                // so a covered object leaves the chance to a later one of its kind.
                if (!view || !view->getIsMovable() || found.contains(view->getObjectType())) continue;
                // The map has to move first, because the screen point below depends on where it
                // lies.
                lookAt(middleOf(view));
                const Point at = pointOf(middleOf(view)) + gripOf(view);
                if (grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint(middleOf(view), at) == view)
                    found[view->getObjectType()] = view;
            }
        return found;
    }
    // A barn in front may hide what is carried, but not its marks.
    static bool isMarkedOverAll(const PLUIObject* view) {
        // The search runs over all children of the object's parent, so it tells that something
        // marked is drawn above the objects, not which object it belongs to.
        constexpr int LOWER_MARK = 5003, HIGHEST_OBJECT = 10'000;
        return std::ranges::any_of(view->getParent()->getChildren(),
            [](const Ref<Node>& child) { return child->getZOrder() > HIGHEST_OBJECT && child->getChildByTag(LOWER_MARK); });
    }
    // The nearest free place a few cells further on
    static std::optional<GridPoint> freePlaceFor(PLUIObject* view) {
        // For each distance only the two rows at y - far and y + far are tried, with x from -far
        // to far. The first try is therefore one cell less in both x and y, and a place in the
        // same row as home is not found.
        const GridPoint home = view->getObjectLocation();
        for (int far = 1; far < 12; ++far)
            for (int x = -far; x <= far; ++x)
                for (const int y : {-far, far})
                    if (controller()->getExtendedGridController()->isValidLocationToMove(
                            {home.x + x, home.y + y}, view, controller()->getBackgroundTMXLayer()))
                        return GridPoint{home.x + x, home.y + y};
        return std::nullopt;
    }
};

TEST_P(Carrying, EachKindLandsUnderTheFinger) {
    const auto kinds = movables();
    for (const pl_kObjectType kind :
        {kObjectCrop, kObjectMaker, kObjectDecoration, kObjectHabitat, kObjectBarn, kObjectSilo, kObjectTree, kObjectRoadsideShop})
        EXPECT_TRUE(kinds.contains(kind)) << kind;
    for (const auto& [kind, view] : kinds) {
        SCOPED_TRACE(view->getobjectModel()->getStoreKey());
        const GridPoint home = view->getObjectLocation();
        const auto place = freePlaceFor(view);
        ASSERT_TRUE(place);
        const GridPoint way{place->x - home.x, place->y - home.y};
        // Looking at the cell halfway brings both ends of the way close to the middle of the
        // screen.
        lookAt({home.x + way.x / 2, home.y + way.y / 2});
        const GridPoint held = middleOf(view);
        // The same grip is added at both ends, so the finger travels exactly as far as the object
        // should.
        const Point from = pointOf(held) + gripOf(view), to = pointOf({held.x + way.x, held.y + way.y}) + gripOf(view);
        hold(from);
        ASSERT_EQ(controller()->getMovingObject(), view);
        // Only four fifths of the way is done by moves; an object that ignored the point of
        // lifting would stop short of its place.
        carry(from, from + (to - from) * 0.8f);
        EXPECT_TRUE(isMarkedOverAll(view));
        lift(to);                                     // the last step comes with the end of the finger
        EXPECT_EQ(view->getObjectLocation(), *place);
        // After the finger has gone the object is still the moving one; its marks go only when it
        // is put down.
        controller()->putDownMovingObject();
        seconds(0.5f);
        EXPECT_FALSE(isMarkedOverAll(view));
    }
}

// It hangs higher now, and its window may have moved the map: wherever it was held it can be taken again.
TEST_P(Carrying, WhatWasLiftedIsGrabbedAgainWhereItWas) {
    for (const auto& [kind, view] : movables()) {
        SCOPED_TRACE(view->getobjectModel()->getStoreKey());
        lookAt(middleOf(view));
        const Point foot = map()->convertToWorldSpace(view->getPosition());
        // Kept in the map's own coordinates, so the points still fit the object after the map has
        // scrolled.
        std::vector<Point> held;                      // on the map
        // A raster of 31 by 51 points around the foot, 1581 in all, tried before the object is
        // lifted.
        for (int x = -120; x <= 120; x += 8)
            for (int y = -40; y <= 160; y += 4) {
                const Point at = foot + points(static_cast<float>(x), static_cast<float>(y));
                const GridPoint cell = Settings::getTileModelPointUnderFinger(at, controller()->getBackgroundTMXLayer());
                // Neighbouring points can fall on the same cell, so an earlier answer must not
                // stand in for this one.
                controller()->getGridController()->forgetLastSearch();
                if (controller()->getGridController()->findObjectInGridTouchWindowNearModelPointAndTouchPoint(cell, at) == view)
                    held.push_back(map()->convertToNodeSpace(at));
            }
        // Also guarantees that the middle and the first entry, used below, exist.
        ASSERT_GT(held.size(), 20u);
        const Point at = map()->convertToWorldSpace(held[held.size() / 2]);
        hold(at);
        ASSERT_EQ(controller()->getMovingObject(), view);
        // Lifted without a move, the object stays in hand, and that raised state is what the
        // points are tested against.
        lift(at);
        ASSERT_EQ(controller()->getMovingObject(), view);
        seconds(0.5f);
        std::size_t missed = 0;
        for (const Point& point : held) missed += !view->isGrippedAt(map()->convertToWorldSpace(point));
        // Whole-number division: of 450 points two may miss, of fewer than 200 none.
        EXPECT_LE(missed, held.size() / 200) << "of " << held.size();           // leaves sway at the edge
        const Point again = map()->convertToWorldSpace(held.front()), ground = map()->getPosition();
        press(again);
        // Drags 80 points to the left in ten steps. Had the press missed the object, the map would
        // have scrolled instead.
        for (int i = 1; i <= 10; ++i) move(again + points(static_cast<float>(-8 * i), 0));
        EXPECT_EQ(map()->getPosition(), ground);
        EXPECT_EQ(controller()->getMovingObject(), view);
        // Ends the touch without a lift, so that the object can be put down before the next kind
        // has its turn.
        Director::shared()->touches()->cancelAll();
        controller()->putDownMovingObject();
        seconds(0.5f);
    }
}

TEST_P(Carrying, AFingerThatTremblesLiftsAndAMoveByOneCellCounts) {
    PLUIObject* field = movables().at(kObjectCrop);
    const GridPoint home = field->getObjectLocation();
    lookAt(home);
    const Point at = pointOf(home);
    press(at);
    // The first move goes 3 points and the other 35 go 6, which makes 213, yet the finger is never
    // more than 3 from its start. A check on the length of the path would take this for a drag.
    for (int i = 0; i < 36; ++i) move(at + points(i % 2 ? 3 : -3, 0));          // more than 200 points in all
    ASSERT_EQ(controller()->getMovingObject(), field);
    lift(at);
    EXPECT_EQ(field->getObjectLocation(), home);
    EXPECT_EQ(controller()->getMovingObject(), field) << "it waits for a move or a tap";
    controller()->putDownMovingObject();

    const GridPoint beside{home.x, home.y - 1};
    hold(pointOf(home));
    carry(pointOf(home), pointOf(beside));
    // Gives the view a few frames to follow; its position is read while the finger is still down.
    frames(3);
    EXPECT_EQ(field->getPosition(), Settings::getPositionAt(beside));
    lift(pointOf(beside));
}

TEST_P(Carrying, AThingAtTheEdgeCanBePutBesideItself) {
    PLUIObject* field = movables().at(kObjectCrop);
    const GridPoint home = field->getObjectLocation(), beside{home.x, home.y - 1};
    lookAt(home);
    for (const Point edge : {points(400, 60), points(60, 320)}) {
        // Shifts the map by the distance between the field and the wanted point: a field at 480,
        // 320 that should lie at 400, 60 moves the map by -80, -260.
        map()->setPosition(map()->getPosition() + edge - pointOf(home));
        const Point ground = map()->getPosition();
        hold(pointOf(home));
        carry(pointOf(home), pointOf(beside));
        seconds(0.5f);
        // The finger stays near the edge for half a second, but one cell is too short a way to
        // start scrolling.
        EXPECT_EQ(map()->getPosition(), ground);
        lift(pointOf(beside));
        EXPECT_EQ(field->getObjectLocation(), beside);
        // Brought home again, so the second edge starts from the same cell, and after the loop the
        // field lies under points(60, 320), where the next hold expects it.
        hold(pointOf(beside));
        carry(pointOf(beside), pointOf(home));
        lift(pointOf(home));
        controller()->putDownMovingObject();
        ASSERT_EQ(field->getObjectLocation(), home);
    }
    // Carried away and back it scrolls there too.
    const Point ground = map()->getPosition(), edge = points(60, 320), middle = points(480, 320);
    hold(edge);
    carry(edge, middle);
    carry(middle, edge);
    seconds(0.5f);
    EXPECT_GT(map()->getPositionX(), ground.x + 50);
    lift(edge);
}

// The tools beside a held thing may need room; the map makes it when the finger has gone.
TEST_P(Carrying, TheGroundStaysUnderAFingerThatHolds) {
    const PLUIObject* bench = movables().at(kObjectDecoration);
    const GridPoint home = bench->getObjectLocation();
    lookAt(home);
    // Only x changes. The points taken on the next lines must come after this shift.
    map()->setPosition(map()->getPosition() + Point{points(40, 0).x - pointOf(home).x, 0});           // at the left edge
    const Point ground = map()->getPosition(), at = pointOf(home) + gripOf(bench);
    hold(at);
    ASSERT_TRUE(controller()->isActionWindowVisible());
    seconds(0.5f);
    EXPECT_EQ(map()->getPosition(), ground);
    lift(at);
    seconds(0.5f);
    // The map moves right, which brings the bench away from the left edge.
    EXPECT_GT(map()->getPositionX(), ground.x);
}

// A tap selects a pen, and the shop opens; a popup comes over an open window; a tree gets help.
TEST_P(Carrying, ALongPressLiftsWhatIsUnderItAndNothingSelectedBefore) {
    const auto kinds = movables();
    PLUIObject *field = kinds.at(kObjectCrop), *pen = kinds.at(kObjectHabitat);
    const auto holdField = [&] {
        lookAt(middleOf(field));
        const Point at = pointOf(middleOf(field));
        hold(at);
        EXPECT_EQ(controller()->getMovingObject(), field);
        lift(at);
        controller()->putDownMovingObject();
    };
    // A selection made directly, without a tap, must not decide what the long press picks up.
    controller()->setSelectedObject(pen);
    holdField();

    PLUIObject* tree = kinds.at(kObjectTree);
    lookAt(middleOf(tree));
    tapCell(middleOf(tree));
    ASSERT_TRUE(controller()->isActionWindowVisible());
    // Hides the window but keeps the tree selected, so the next hold starts with a selection that
    // has nothing on screen to show for it.
    controller()->hideAttributeWindow();              // as every popup does
    EXPECT_EQ(controller()->getSelectedObject(), tree);
    holdField();
}

// The width names each case, "960" and "1920", so two screens of equal width would clash. On the
// larger one points() multiplies by 1080 / 640 = 1.6875.
INSTANTIATE_TEST_SUITE_P(, Carrying, ::testing::Values(Size{960, 640}, Size{1920, 1080}),
                         [](const auto& screen) { return std::to_string(static_cast<int>(screen.param.width)); });

}
