// Taps on the farm: what opens, what answers, what keeps still.
#include "FarmWorld.h"
#include "Game.h"
#include "PLAnimal.h"
#include "PLAttributeWindow.h"
#include "PLCentralStorageWrapper.h"
#include "PLEventBoard.h"
#include "PLGiftModel.h"
#include "PLGridController.h"
#include "PLMakerOperation.h"
#include "PLMysteryBoxModel.h"
#include "PLPllowPatch.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLTreeRevivalManager.h"
#include "PLUIAnimal.h"
#include "PLUIGiftBox.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIMysteryBox.h"
#include "PLUserState.h"
#include "VGLoadUtil.h"
#include "VGObject.h"
#include "engine/KindOf.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <sqlite3.h>
#include <stdexcept>
#include <vector>

namespace {

// Sends taps, holds and drags to several farms and checks who answers: the selection, a floating
// text, a window, or the gems that were spent. A test first moves the map with lookAt() or
// bring(), then works out the finger's point, sends the touch, and asks controller, player or
// model. The order matters, because a point on the screen is good only until the map moves. The
// fixtures differ in the farm they load and in what they add to it.
struct Taps : FarmWorld {
    explicit Taps(const GameStart& start = {}) : FarmWorld(start) {}
    // The floating text hangs in the container under tag 102. Without a container or a text the
    // answer is empty, so tests can compare it directly.
    static std::string label() {
        const Node* container = PLControlLayer::sharedControlLayer(true)->getContainerNode();
        const auto* text = container ? container->getChildByTag<Label>(102) : nullptr;
        return text ? text->getString() : "";
    }
};

TEST_F(Taps, AFieldIsSelectedAndTheNextTapForgetsIt) {
    lookAt({9, 19});
    tapCell({9, 19});
    EXPECT_EQ(controller()->getSelectedObject(), viewAt({9, 19}));
    EXPECT_EQ(viewAt({9, 19})->getObjectTouchState(), kTouchTapped);
    // Nothing stands on this cell, so the tap only takes the selection away.
    tapCell({15, 24});
    EXPECT_FALSE(controller()->getSelectedObject());
}

TEST_F(Taps, CornIsFoundByItsCobsToo) {
    lookAt({9, 19});
    // A cast to a reference throws if the model is not a field, and that fails the test at once.
    dynamic_cast<PLPllowPatch&>(*viewAt({9, 19})->getobjectModel()).setCropKey("3_2_2");
    const float tile = controller()->getBackgroundTMXLayer()->getTileSize().height;
    // Taken from the cell diagonally behind the field: with tiles 40 high the finger is 35 points
    // above that cell's point.
    const Point cobs = pointOf({8, 18}) + Point{0, tile / 2 + 15};    // behind the field's soil
    tap(cobs.x, cobs.y);
    EXPECT_EQ(controller()->getSelectedObject(), viewAt({9, 19}));
}

// The western shore is announced, and opens with a later version.
struct TapsOnLockedLand : Taps {
    TapsOnLockedLand() : Taps({.catalogue = announce}) {}
    // Returns nothing because ASSERT_EQ may stand only in a void function. It is called with a
    // store's number, and only store 1 is changed.
    static void announce(int store) {
        sqlite3* file = nullptr;
        ASSERT_EQ(sqlite3_open(VGLoadUtil::getStorePathForId(store).c_str(), &file), SQLITE_OK);
        const char* change = store == 1 ? "update store1cat10prods set unlock_level = -1 where _id = 13" : "";
        EXPECT_EQ(sqlite3_exec(file, change, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(file);
    }
};

TEST_F(TapsOnLockedLand, SayWhatItWaitsFor) {
    const auto answer = [&](GridPoint cell) {
        lookAt(cell);
        tapCell(cell);
        const std::string said = label();
        // The text is read right after the tap. Then it is given time to vanish, so that the next
        // answer is not mistaken for this one.
        seconds(4);
        return said;
    };
    EXPECT_EQ(answer({4, 32}), "Clover meadow available from level 4!");
    EXPECT_EQ(answer({4, 56}), text("MESSAGE_EXPANSION_COMING_SOON"));
    // Now the level is high enough, and the only thing missing is open land beside the plot.
    player()->setLevel(20);
    EXPECT_EQ(answer({12, 47}), text("EXPANSION_NOT_CONNECTED")) << "in the middle of locked land";
}

TEST_F(Taps, EveryObjectOfTheFarmIsFoundWhereItStands) {
    PLGridController* grid = controller()->getGridController();
    std::size_t found = 0;
    for (int x = 0; x < kFarmWidth; ++x)
        for (int y = 0; y < kFarmHeight; ++y) {
            PLUIObject* view = grid->getUIObjectAtModelPoint({x, y});
            // Only the cell that is the object's location counts, so a large object is tested
            // once.
            if (!view || !(view->getObjectLocation() == GridPoint{x, y})) continue;
            lookAt({x, y});
            // The middle of its lowest cell, where every picture has something
            const GridSize size = view->getObjectSize();
            const Point foot = pointOf({x - (size.width - 1) / 2, y - (size.height - 1) / 2});
            PLUIObject* hit = grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint({x, y}, foot);
            // A higher z lies in front, and its picture may rightly take the touch. Such an object
            // is left out of the count, and finding nothing at all still fails below.
            if (hit && hit->getZIndex() > view->getZIndex()) continue;      // something nearer covers it
            EXPECT_EQ(hit, view) << view->getobjectModel()->getStoreKey() << " at " << x << "," << y;
            ++found;
        }
    // Guards against a farm where nearly everything was skipped.
    EXPECT_GT(found, 20u);
}

TEST_F(Taps, OneFloatingLabelAtATime) {
    controller()->addStandardBubbleLabel("first", {1000, 1000});
    controller()->addStandardBubbleLabel("second", {1000, 1000});
    // The second text gave way to the one that was there. The call after this replaces it instead.
    EXPECT_EQ(label(), "first");
    controller()->addBubbleLabel("third", {100, 100}, 0, 50, true, WHITE, true);
    EXPECT_EQ(label(), "third");
    // From beyond the screen's corner it is still read whole.
    controller()->addBubbleLabel("A longer sentence that must be read", {-300, 5000}, 0, 50, true, WHITE, true);
    const auto* text = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(102);
    // The bounds of the drawn text, not of its node. If two opposite corners are on the screen, so
    // is the rest.
    const Rect drawn = text->getTextBounds();
    EXPECT_TRUE(Rect(0, 0, 960, 640).contains(text->convertToWorldSpace({drawn.minX(), drawn.minY()})));
    EXPECT_TRUE(Rect(0, 0, 960, 640).contains(text->convertToWorldSpace({drawn.maxX(), drawn.maxY()})));
    seconds(4);
    EXPECT_EQ(label(), "");
}

// What answers the player's own deed is not lost because something else was said a moment ago.
TEST_F(Taps, WhatHasToBeReadTakesThePlaceOfWhatFloats) {
    // Gives the node and not its words, so the test can tell the same label from a new one with
    // the same text.
    const auto floating = [] { return PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag(102); };
    PLAskHelpManager* help = state()->getTreeRevivalManager();
    help->setErrorMessage("news of help", {1000, 1000});
    // Each row names a case, does the deed that brings up the text, and holds the text expected.
    const struct { const char* what; std::function<void()> say; std::string text; } ANSWERS[] = {
        {"locked land", [&] { lookAt({4, 32}), tapCell({4, 32}); }, "Clover meadow available from level 4!"},
        {"help", [&] { help->showErrorMessage(); }, "news of help"},
    };
    for (const auto& [what, say, text] : ANSWERS) {
        controller()->addStandardBubbleLabel("before", {1000, 1000});
        say();
        EXPECT_EQ(label(), text) << what;
        // The Ref keeps the label alive. Otherwise a new label could get the address of the old
        // one and pass for it.
        const Ref<Node> first = floating();
        seconds(1);
        say();
        EXPECT_EQ(floating(), first) << what << ": the same text does not begin anew";
        controller()->addStandardBubbleLabel("after", {1000, 1000});
        EXPECT_EQ(label(), text) << what << ": all else waits";
        // The text has to be gone before the next row starts with its own "before".
        seconds(4);
    }
}

TEST_F(Taps, ALongPressFillsItsArrows) {
    // Sets the bar and counts the filled arrows. They are children of a child of the scene, tagged
    // 997 to 999, and a full one is known by sharing its texture with Loading_Arrow_F.png.
    const auto filled = [&](float percent) {
        controller()->updateSelectionBar(percent, {200, 200});
        int count = 0;
        for (const Ref<Node>& child : controller()->getMainScene()->getChildren())
            for (int tag = 997; tag <= 999; ++tag)
                if (auto* arrow = child->getChildByTag<Sprite>(tag))
                    count += arrow->getTexture() == Sprite::create("Loading_Arrow_F.png")->getTexture();
        return count;
    };
    // At 20 no arrow is full, at 40 one, at 60 two, and from 80 on all three.
    for (const auto& [percent, count] : {std::pair{20, 0}, {40, 1}, {60, 2}, {80, 3}, {100, 3}})
        EXPECT_EQ(filled(static_cast<float>(percent)), count) << percent;
}

TEST_F(Taps, TheMissedCellIsRememberedUntilSomethingStandsThere) {
    lookAt({15, 24});
    PLGridController* grid = controller()->getGridController();
    // This search finds nothing, and the grid keeps the cell in mind as empty.
    EXPECT_FALSE(grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint({15, 24}, pointOf({15, 24})));
    const auto model = makeRef<PLObject>("x", GridPoint{15, 24}, "1_1_1", kObjectDecoration);
    const auto view = makeRef<PLUIObject>(model, Settings::getPositionAt(controller()->getBackgroundTMXLayer(), {15, 24}), 0);
    map()->addChild(view);
    // Entering the object has to end that memory. The test does not call forgetLastSearch(), so
    // the search below shows whether it did.
    grid->updateObjectAreaGrid(view, {15, 24}, {1, 1}, controller()->getBackgroundTMXLayer());
    EXPECT_EQ(grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint({15, 24}, pointOf({15, 24})), view.get());
}

// A tap that just misses a tree leaves the next one its chance, on the same cell too.
TEST_F(Taps, AMissedTreeIsHitByTheNextTap) {
    lookAt(TREE);
    PLUIObject* tree = viewAt(TREE);
    ASSERT_TRUE(tree);
    const auto cellOf = [&](Point at) {
        return Settings::getTileModelPointOnTouch(makeRef<Touch>(0, at), controller()->getBackgroundTMXLayer());
    };
    // Taps, notes whether the tree was chosen, and then puts everything back: window closed, map
    // on the tree. The points were worked out for that position of the map and would otherwise
    // miss.
    const auto taps = [&](Point at) {
        tap(at.x, at.y);
        const bool chosen = controller()->getSelectedObject() == tree;
        controller()->removeAttributeWindow(true);
        seconds(0.5f);
        lookAt(TREE);                               // its window moved the map
        return chosen;
    };
    // Forgets the last search each time, so that one point's miss does not decide the next. The
    // real taps further down do not have this help.
    const auto find = [&](Point at) {
        controller()->getGridController()->forgetLastSearch();
        return controller()->getGridController()->findObjectInGridTouchWindowNearModelPointAndTouchPoint(cellOf(at), at);
    };
    // A point beside the tree, which sways, and one on it that share a cell
    std::map<std::pair<int, int>, Point> beside, on;
    // 26 by 26 points around the tree. Each map keeps one point for a cell, the last that was
    // found.
    for (float x = -100; x <= 100; x += 8)
        for (float y = -40; y <= 160; y += 8) {
            const Point at = pointOf(TREE) + Point{x, y};
            const GridPoint cell = cellOf(at);
            PLUIObject* hit = find(at);
            // A point counts as beside only if the cell is empty and the points 5 to its left and
            // right miss as well, since the tree may have swayed by the time of the tap.
            if (hit == tree) on[{cell.x, cell.y}] = at;
            else if (!hit && !viewAt(cell) && !find(at + Point{5, 0}) && !find(at - Point{5, 0})) beside[{cell.x, cell.y}] = at;
        }
    int tried = 0;
    for (const auto& [cell, miss] : beside) {
        // Only cells with both kinds of point are of use, and three of them are enough. The check
        // also keeps on[cell] from adding an empty entry.
        if (!on.contains(cell) || tried == 3) continue;
        ++tried;
        // First the miss, then the hit on the same cell: a remembered miss would swallow the
        // second tap.
        EXPECT_FALSE(taps(miss));
        EXPECT_TRUE(taps(on[cell])) << cell.first << "," << cell.second;
    }
    EXPECT_GT(tried, 0);
}

// Nobody hits a post that is five points wide; beside it the thumb still means the fence.
struct TapsOnThinThings : FarmWorld {
    TapsOnThinThings() : FarmWorld({.game = "../deployment/farms/level10.json"}) {}
};

TEST_F(TapsOnThinThings, AThumbBesideThemMeansThem) {
    std::map<std::string, std::pair<int, int>> taps;                 // those beside the thing, and those that found nothing
    TileLayer* tiles = controller()->getBackgroundTMXLayer();
    for (const Ref<Node>& child : map()->getChildren()) {
        const auto* thing = dynamic_cast<const PLUIObject*>(child.get());
        // Stays empty for nodes that are not objects or have no model, so below the comparison
        // thing is not null.
        const std::string key = thing && thing->getobjectModel() ? thing->getobjectModel()->getStoreKey() : "";
        if (key != "1_1_1" && key != "1_1_6") continue;              // fences and lanterns
        lookAt(thing->getObjectLocation());
        for (float x = -40; x <= 40; x += 4)
            for (float y = 0; y <= 120; y += 4) {
                const Point on = thing->convertToWorldSpace({x, y});
                // Keeps only the points where this thing itself is in front.
                if (controller()->getFrontAt(on) != thing) continue;
                for (const Point by : {Point{7, 0}, {-7, 0}, {0, 7}, {0, -7}}) {
                    const Point at = on + by;
                    // Seven points away from it nothing may be drawn that takes the tap; only such
                    // gaps are counted.
                    if (controller()->getFrontAt(at)) continue;
                    controller()->getGridController()->forgetLastSearch();
                    const GridPoint cell = Settings::getTileModelPointUnderFinger(at, tiles);
                    ++taps[key].first;
                    // A miss is a tap that finds nobody. Finding a neighbour is not counted as
                    // one.
                    taps[key].second += !controller()->getObjectUnder(cell, at, *controller()->getGridController());
                }
            }
    }
    for (const char* key : {"1_1_1", "1_1_6"}) {
        EXPECT_GT(taps[key].first, 20) << key;
        // At most one in twenty: of 100 taps beside the thing, 5 may find nothing.
        EXPECT_LE(taps[key].second * 20, taps[key].first) << key << ": " << taps[key].second << " of " << taps[key].first << " miss";
    }
}

// What is seen answers: whatever changes the screen when it goes away was drawn there.
struct TapsOnSight : FarmWorld, ::testing::WithParamInterface<const char*> {
    // Adds what the loaded farm may lack, a gift and a mystery box. The control layer is hidden
    // because it would cover part of the picture.
    TapsOnSight() : FarmWorld({.change = invite, .window = true, .game = GetParam()}) {
        const auto gift = makeRef<PLGiftModel>("g1", "2_1_1");
        gift->setLocation({19, 17});
        PLUIGiftBox::addGiftBoxToGrid(gift);
        const auto box = makeRef<PLMysteryBoxModel>();
        box->updateValues("2_1_1", 5, kMysteryBoxLocked, 1, kMysteryBoxFirst);
        box->setLocation({16, 18});
        PLUIMysteryBox::addMysteryBoxToGrid(box);
        PLControlLayer::sharedControlLayer(true)->setVisible(false);
        for (const int ground : {kTagTileMap, kTagMapScenery}) map()->getChildByTag(ground)->setVisible(false);      // all stands out
        seconds(1);
    }
    // A visitor and the peddler are there already.
    static void invite(WTMap& data) {
        // With a fixed clock the arrival times below keep their meaning: the peddler came 100
        // seconds ago.
        Clock::pin(1'800'000'000);
        const auto more = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(
            R"({"npc_visitors":[{"cid":"1","meta_id":"2_8_1","pos_x":18,"pos_y":16,"item_meta_id":"3_2_3","coins":40,"quantity":4,
                "status":1,"arrival_time":1}],
                "peddler":{"cid":"1","item_meta_id":"3_2_3","coins":40,"quantity":4,"arrival_time":1799999900}})"));
        // Keys that the farm has already are replaced by these.
        for (const auto& [key, value] : *more) data.set(key, value);
    }
    static void pass(float time) {
        for (; time > 0; time -= 0.1f) Director::shared()->stepWithoutDrawing(0.1f);
    }
    static std::vector<std::uint8_t> picture() {
        // Draws a frame without letting time pass, so two pictures differ only by what the test
        // changed between them.
        Director::shared()->step(0);                  // nothing moves meanwhile
        return Window::shared()->readPixels();
    }
    // The points of a grid on which the thing shows, and is more than a shadow.
    static std::vector<Point> pointsOf(Node* thing) {
        const std::vector<std::uint8_t> with = picture();
        const Point home = thing->getPosition();
        thing->setPosition(home + Point{100'000, 0});
        const std::vector<std::uint8_t> without = picture();
        thing->setPosition(home);
        Director::shared()->step(0);
        std::vector<Point> points;
        for (int y = 4; y < 640; y += 8)
            for (int x = 4; x < 960; x += 8) {
                // Rows of 960 pixels with 4 bytes each: x 12 in row 4 starts at byte (4 * 960 +
                // 12) * 4 = 15408. This holds only for a picture of 960 by 640.
                const std::size_t at = (static_cast<std::size_t>(y) * 960 + static_cast<std::size_t>(x)) * 4;
                int change = 0;
                for (std::size_t c = at; c < at + 3; ++c) change = std::max(change, std::abs(with[c] - without[c]));
                // A colour has to change by more than 96 of 255. Pixels count from the top and
                // touches from the bottom, so row 4 becomes y 635.5, the middle of the pixel.
                if (change > 96) points.push_back({static_cast<float>(x) + 0.5f, 640 - static_cast<float>(y) - 0.5f});
            }
        return points;
    }
    // Things of the same kind and store key share a name, and the test looks at only one of them.
    static std::string nameOf(const Node* node) {
        if (!node) return "nobody";
        const auto* view = dynamic_cast<const PLUIObject*>(node);
        return kindOf(*node) + (view && view->getobjectModel() ? " " + view->getobjectModel()->getStoreKey() : "");
    }
    // The name under which the log notes a tap: that of the model's VGObject, else an entry of the
    // table, else the kind of the node.
    static std::string logNameOf(const Node* node) {
        const auto* layer = dynamic_cast<const PLLayer*>(node);
        const PLObject* model = layer ? layer->getobjectModel() : nullptr;
        if (model && model->getVGObject()) return model->getVGObject()->getName();
        static const std::map<std::string, std::string> OTHERS{{"Node", "truck"}, {"Sprite", "raccoon"}, {"PLRacoon", "raccoon"},
            {"PLEventBoard", "event"}, {"PLEarnCurrencyBoard", "board of free gems"}};
        const auto other = OTHERS.find(kindOf(*node));
        return other == OTHERS.end() ? kindOf(*node) : other->second;
    }
    // Between two fields their outlines decide, between two plots of locked land their cells.
    static bool isMeant(Node* thing, Point at, const Node* front) {
        auto* view = dynamic_cast<PLUIObject*>(thing);
        const auto* other = dynamic_cast<const PLUIObject*>(front);
        const pl_kObjectType kind = view ? view->getObjectType() : kObjectNone;
        if (kind != kObjectCrop && kind != kObjectExpansion) return true;
        return (!other || other->getObjectType() != kind) && (kind == kObjectExpansion || view->isOutlineAt(at));
    }
};

TEST_P(TapsOnSight, WhoeverIsDrawnAnswers) {
    std::map<std::string, std::size_t> seen;
    std::map<std::string, std::pair<Ref<Node>, Point>> spots;        // a point of each on the map
    for (const Ref<Node>& thing : map()->getChildren()) {
        const std::string name = nameOf(thing);
        const bool scenery = thing->getTag() == kTagTileMap || thing->getTag() == kTagMapScenery || name.starts_with("PLUIExpansionBorder");
        if (scenery || seen.contains(name)) continue;
        SCOPED_TRACE(name);
        const TileLayer* tiles = controller()->getBackgroundTMXLayer();
        // Works the cell back from the position on the map, since not everything here is an object
        // that knows its cell.
        lookAt(Settings::getPointAt(thing->getPosition(), tiles->getTileSize(), tiles->getLayerSize()));
        // The tent is more than its place; station, train and mine lie beyond the cells and are asked when nobody else is there.
        const auto* view = dynamic_cast<const PLUIObject*>(thing.get());
        const bool beyond = thing->getZOrder() < 1000;
        // For these the right answer of getFrontAt() is nobody.
        const Node* answers = beyond ? nullptr : thing.get();
        if (view && view->getObjectType() == kObjectEventBoard) answers = controller()->getEventBoard();
        std::size_t points = 0, hits = 0;
        std::string others;
        for (const Point at : pointsOf(thing)) {
            Node* front = controller()->getFrontAt(at);
            // Points that belong to a neighbour by rule are left out of the sum altogether.
            if (front != answers && !isMeant(thing, at, front)) continue;
            ++points;
            // The point is kept in the map's own coordinates, because the map is moved before the
            // real tap. An answer of nobody is a hit too, but leaves no one to tap.
            if (front == answers && front) ++hits, spots[name] = {front, map()->convertToNodeSpace(at)};
            else if (front == answers) ++hits;
            else others += nameOf(front) + ", ";
        }
        // 190 of 200 points are enough. With no points at all this would hold too, which is why
        // the number of points is checked after the loop.
        EXPECT_GE(hits * 100, points * 95) << points << " points, but " << others << "are found";       // smoke takes no taps
        seen[name] = points;
    }
    EXPECT_GT(std::ranges::count_if(seen, [](const auto& each) { return each.second > 9; }), 30);
    // A name that was never met gives 0 here and fails. nameOf() puts a space before the store
    // key, so the box's name ends in one.
    for (const char* name : {"PLNpcVisitorUI", "PLPeddlerUI", "PLRacoon", "PLEarnCurrencyBoard", "PLUIGiftBox 2_1_1", "PLUIMysteryBox "})
        EXPECT_GT(seen[name], 9u) << name;

    // A real finger on each
    std::size_t tapped = 0;
    for (const auto& [name, spot] : spots) {
        SCOPED_TRACE(name);
        // Brings the spot to the middle of the screen. The point is worked out again afterwards,
        // in case the map did not go all the way.
        map()->setPosition(map()->getPosition() + Point{480, 320} - map()->convertToWorldSpace(spot.second));
        Director::shared()->step(0);
        const Point at = map()->convertToWorldSpace(spot.second);
        if (controller()->getFrontAt(at) != spot.first) continue;      // it has moved
        ++tapped;
        const std::string said = logNameOf(spot.first);
        // Only what is written from here on can come from this tap.
        const std::size_t before = getLog().size();
        tap(at.x, at.y);
        const std::string log = getLog().substr(before);
        EXPECT_NE(log.find(": " + said), std::string::npos) << "no tap on " << said << ", but" << log.substr(0, 200);
        pass(1);
        // What the tap opened is closed again, or it would take the next one. The limit of five
        // ends the loop even if a window keeps coming back.
        for (int i = 0; i < 5 && popUps()->shouldRemovePopUp(); ++i) popUps()->removeCurrentPopUp();
        PLControlLayer::sharedControlLayer(true)->closeShopIfOpen(false);
        controller()->removeAttributeWindow(true);
        pass(1);
    }
    EXPECT_GT(tapped * 2, spots.size()) << "most of them stay";
}

INSTANTIATE_TEST_SUITE_P(, TapsOnSight,
    ::testing::Values("SampleGameState.json", "../deployment/farms/level5.json", "../deployment/farms/level10.json",
        "../deployment/farms/level14.json"));

// A farm at work, whose objects are tapped and held wherever they are on the screen.
struct TapsAtWork : FarmWorld {
    // The constants are the keys of what bake() makes and of what it puts into storage for that.
    static constexpr const char *BREAD = "3_1_1", *WHEAT = "3_2_1";
    TapsAtWork() : FarmWorld({.game = "../deployment/farms/level14.json"}) {}

    // Where a finger is on the picture, brought as close to that place as the map can go
    Point bring(const PLUIObject* view, Point place) {
        const GridPoint cell = view->getObjectLocation();
        const GridSize size = view->getObjectSize();
        // The middle between the first and last cell of the object, raised a little.
        const auto at = [&] {
            const Point middle = (pointOf(cell) + pointOf({cell.x - size.width + 1, cell.y - size.height + 1})) * 0.5f;
            return middle + Point{0, view->getObjectType() == kObjectMaker ? 80.0f : 5.0f};      // its window covers a maker's foot
        };
        lookAt(cell);
        map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + place - at()));
        frames(1);
        return at();
    }
    // Twelve places, spread over four columns and three rows of the screen.
    static std::vector<Point> places() {
        std::vector<Point> all;
        for (const float x : {180.0f, 380.0f, 580.0f, 780.0f}) for (const float y : {250.0f, 350.0f, 450.0f}) all.push_back({x, y});
        return all;
    }
    static PLUIMaker* getBakery() {
        if (auto* bakery = dynamic_cast<PLUIMaker*>(viewAt({21, 20}))) return bakery;
        // An ASSERT cannot stand in a function that returns a value, so a missing bakery is
        // reported by throwing.
        throw std::runtime_error("no bakery is here");
    }
    // Hands the recipe to the maker directly, without a drag. Storage gets three of WHEAT before
    // each one, so that a long test does not run short.
    static void bake(PLUIMaker* bakery) {
        PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(WHEAT, 3);
        const Ref<PLMakerOperation> recipe = PLMakerOperation::spriteWithImage("base.png");
        recipe->setKey(BREAD);
        bakery->handleInputOperation(recipe);
    }
    // As long as a finger does, and rolling like one
    void tapFor(float time, Point at) {
        press(at);
        seconds(time / 2);
        move(at + Point{5, 4});
        seconds(time / 2);
        lift(at + Point{5, 4});
    }
};

TEST_F(TapsAtWork, TapsInOnePlaceEmptyAMaker) {
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    PLUIMaker* bakery = getBakery();
    for (const Point place : places()) {
        SCOPED_TRACE(::testing::Message() << place.x << ", " << place.y);
        // Fills the maker until four breads lie ready: an idle one is given work, and the work is
        // then finished at once.
        while (bakery->getMakerOutPuts()->count() < 4) {
            if (!bakery->isProcessing()) bake(bakery);
            bakery->speedUpCurrentProcess();
        }
        bake(bakery);                                       // could be finished for gems
        const Point at = bring(bakery, place);
        // Read after the maker has been filled, so whatever that cost does not enter the
        // comparison.
        const int gems = player()->getBucks();
        // One tap takes exactly one bread: the count goes 4, 3, 2, 1, and nothing is left after
        // the last.
        for (std::size_t left = bakery->getMakerOutPuts()->count(); left > 0; --left) {
            EXPECT_EQ(bakery->getMakerOutPuts()->count(), left);
            tapFor(0.12f, at);
            seconds(0.3f);
        }
        EXPECT_EQ(bakery->getMakerOutPuts()->count(), 0u);
        for (int more = 0; more < 2; ++more) {        // he goes on before he notices, and its window has opened
            tapFor(0.12f, at);
            seconds(0.3f);
        }
        // The two taps too many fell on an empty maker with a bread still in work, and must not
        // have paid for finishing it.
        EXPECT_EQ(player()->getBucks(), gems);
        // The breads leave the storage again; over the twelve places 48 would pile up there.
        storage->consumeItemForKey(BREAD, 4, {});
        controller()->removeAttributeWindow(true);
        seconds(0.5f);
    }
}

// What comes next looks the same and costs again: the next cow was fed in the same second, the next bread has the same price.
TEST_F(TapsAtWork, WhoTapsOnFinishesOneWaitAndWhoPausesTheNext) {
    auto* pen = dynamic_cast<PLUIHabitant*>(viewAt({8, 13}));
    // The pen needs three waiting animals: the round with the short pause finishes two, the other
    // round one.
    ASSERT_TRUE(pen && pen->getAnimalsArray().size() > 2);
    for (const Ref<PLUIAnimal>& cow : pen->getAnimalsArray()) {
        dynamic_cast<PLAnimal&>(*cow->getobjectModel()).setFeedTime(Clock::now());
        cow->updateFromModel();
    }
    PLUIMaker* bakery = getBakery();
    while (bakery->isProcessing()) bakery->speedUpCurrentProcess();
    while (bakery->getMakerOutPuts()->count() > 0) ASSERT_TRUE(bakery->collectOutput());
    for (int i = 0; i < 3; ++i) bake(bakery);
    for (PLUIObject* view : std::initializer_list<PLUIObject*>{pen, bakery})
        for (const float pause : {0.18f, 0.3f}) {
            SCOPED_TRACE(::testing::Message() << view->getobjectModel()->getStoreKey() << ", " << pause << " s between two taps");
            // Set anew for each round, so a payment always shows as less than 50.
            player()->setBucks(50);
            controller()->setSelectedObject(view);
            controller()->createAttributeWindow(controller()->getMainScene(), {});
            seconds(1);
            const Node* button = memberOf(controller()->getAttributeWindow(), "speedUpButton");
            // The middle of the button on the screen. The taps go there as a finger would, and the
            // button's own function is not called.
            const Point at = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
            tapFor(0.12f, at);
            const int left = player()->getBucks();
            EXPECT_LT(left, 50);
            seconds(pause);
            tapFor(0.12f, at);
            EXPECT_EQ(player()->getBucks(), left);
            // Only in the round with the short pause is there a third tap. It comes 0.6 seconds
            // later and pays for the next wait.
            if (pause < 0.3f) {
                seconds(0.6f);
                tapFor(0.12f, at);
                EXPECT_LT(player()->getBucks(), left);
            }
            controller()->removeAttributeWindow(true);
            if (view == bakery) {
                while (bakery->getMakerOutPuts()->count() > 0) ASSERT_TRUE(bakery->collectOutput());
                // Refills the queue after the one or two breads that were finished, so that the
                // next round finds waits to shorten.
                bake(bakery), bake(bakery);
            }
            seconds(1);
        }
}

// Its offer to bake faster takes the place of "Finish now".
TEST_F(TapsAtWork, WhoFinishesOneBreadAfterAnotherBuysNothingBehindTheLast) {
    PLUIMaker* bakery = getBakery();
    while (bakery->isProcessing()) bakery->speedUpCurrentProcess();
    while (bakery->getMakerOutPuts()->count() > 0) ASSERT_TRUE(bakery->collectOutput());
    for (int i = 0; i < 3; ++i) bake(bakery);
    controller()->setSelectedObject(bakery);
    controller()->createAttributeWindow(controller()->getMainScene(), {});
    seconds(1);
    const Node* button = memberOf(controller()->getAttributeWindow(), "speedUpButton");
    const Point at = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
    // Three breads are waiting, so three taps pay. The fourth falls on the same place when nothing
    // waits any more, and must be free.
    for (const bool pays : {true, true, true, false}) {
        const int gems = player()->getBucks();
        tapFor(0.12f, at);
        EXPECT_EQ(player()->getBucks() < gems, pays);
        // Longer than the pause after which a tap counts as a new decision, so it is not the pause
        // that keeps the fourth from paying.
        seconds(0.7f);
    }
}

// Then it is the same taps that fetch it too.
TEST_F(TapsAtWork, WhatGetsReadyWhileAMakerIsEmptiedOpensNothing) {
    PLUIMaker* bakery = getBakery();
    while (bakery->isProcessing()) bakery->speedUpCurrentProcess();
    bake(bakery);
    // The same point serves both taps, which works only if the map has not moved in between;
    // ground is kept to check that.
    const Point at = bring(bakery, {180, 350}), ground = map()->getPosition();
    tapFor(0.12f, at);
    const std::size_t left = bakery->getMakerOutPuts()->count();
    // Half a second at a time and without drawing, for at most one hour of game time, so a maker
    // that never finishes cannot hang the test.
    for (int i = 0; i < 7200 && bakery->isProcessing(); ++i) Director::shared()->stepWithoutDrawing(0.5f);
    seconds(0.5f);
    // The new bread has joined those left after the first tap. Neither a window nor a moved map
    // may get in the way of the next tap.
    EXPECT_EQ(bakery->getMakerOutPuts()->count(), left + 1);
    EXPECT_FALSE(controller()->isActionWindowVisible());
    EXPECT_EQ(map()->getPosition(), ground);
    tapFor(0.12f, at);
    EXPECT_EQ(bakery->getMakerOutPuts()->count(), left);
}

// He hit the wrong one, and corrects that at once.
TEST_F(TapsAtWork, ASecondTapBesideTheFirstMeansWhatLiesThere) {
    for (const float later : {0.2f, 0.4f}) {
        SCOPED_TRACE(later);
        bring(viewAt({11, 25}), {580, 350});          // with room for its window
        // The border lies halfway between two cells that touch. The taps fall 12 points to either
        // side of it, 24 apart and so close together that they could pass for one place.
        const Point border = (pointOf({11, 25}) + pointOf({12, 24})) * 0.5f, way{12, -4}, ground = map()->getPosition();
        tapFor(0.12f, border - way);
        EXPECT_EQ(controller()->getSelectedObject(), viewAt({11, 25}));
        seconds(later);
        // The second point was worked out before the first tap, so the map must still be where it
        // was.
        EXPECT_EQ(map()->getPosition(), ground);
        tapFor(0.12f, border + way);
        EXPECT_EQ(controller()->getSelectedObject(), viewAt({13, 25}));
        controller()->removeAttributeWindow(true);
        seconds(1);
    }
}

// Between her comb and her tail one sees what is behind her.
TEST_F(TapsAtWork, AFingerBetweenAHensCombAndTailMeansHer) {
    int tried = 0;
    for (const GridPoint cell : {GridPoint{13, 13}, {13, 8}}) {
        auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(cell));
        ASSERT_TRUE(pen);
        lookAt(cell);
        for (const Ref<PLUIAnimal>& hen : pen->getAnimalsArray())
            for (float x = -0.3f; x < 0.31f; x += 0.05f)
                for (float y = 0.4f; y < 1; y += 0.05f) {
                    // The points are given in parts of the hen's body: up to 0.3 of its width to
                    // either side, and from 0.4 of its height upwards.
                    const Size body = hen->getBodySize();
                    const Point at = pen->convertToWorldSpace(hen->getPosition() + Point{body.width * x, body.height * y});
                    // Only points count where no hen is drawn but one is meant all the same.
                    const PLUIAnimal* meant = pen->getAnimalDrawnAt(at) ? nullptr : pen->getAnimalMeantAt(at);
                    const auto* hit = meant ? dynamic_cast<PLUIHabitant*>(controller()->getFrontAt(at)) : nullptr;
                    // Where something other than a pen is in front, the point says nothing about
                    // hens.
                    if (!hit) continue;
                    ++tried;
                    // The pen itself may answer, or one drawn in front of it, or another pen if
                    // the point means one of its own animals.
                    EXPECT_TRUE(hit == pen || hit->getZOrder() > pen->getZOrder() || hit->getAnimalMeantAt(at)) << at.x << ", " << at.y;
                }
    }
    // Many points are skipped, so enough of them must be left to judge by.
    EXPECT_GT(tried, 20);
}

// With a thumb that comes back to where it was.
TEST_F(TapsAtWork, WhoHasMovedTheMapMeansWhatHeSees) {
    const Point at = bring(viewAt({11, 22}), {480, 350}), way{-160, 0};
    // This tap makes the object the last one tapped. Going by the place on the screen alone, the
    // tap at the end would be taken for another on it.
    tapFor(0.12f, at);
    seconds(0.2f);
    press(at);
    // Drags the map 160 points to the left in four moves of 40.
    for (int step = 1; step <= 4; ++step) move(at + way * (static_cast<float>(step) / 4));
    seconds(0.15f);                                   // so that the map does not glide on
    lift(at + way);
    seconds(0.15f);
    const Node* there = controller()->getFrontAt(at);
    ASSERT_TRUE(there);
    // If the same object were still under the finger, the test could not tell the two meanings
    // apart.
    ASSERT_NE(there, viewAt({11, 22}));
    tapFor(0.12f, at);
    EXPECT_EQ(controller()->getSelectedObject(), there);
}

// He let go too early, and its window opened, for which the map may still move. His finger follows, or comes again where it was.
TEST_F(TapsAtWork, WhoHoldsOnceMoreLifts) {
    // The pause before the second touch, and whether the finger goes along with the object when
    // the map moves.
    const struct { float later; bool follows; } AGAIN[] = {{0.05f, true}, {0.1f, true}, {0.2f, true}, {0.35f, true}, {0.5f, true},
        {0.1f, false}, {0.25f, false}};
    // Five objects at twelve places with seven ways to touch again, less the 60 that are skipped
    // for the bakery, make 360 holds.
    for (const GridPoint cell : {GridPoint{11, 22}, {5, 18}, {8, 13}, {21, 25}, {21, 20}}) {
        PLUIObject* view = viewAt(cell);
        for (const Point place : places())
            for (const auto& [later, follows] : AGAIN) {
                if (follows && view == getBakery()) continue;        // by then he sees the queue that covers it
                SCOPED_TRACE(::testing::Message() << view->getobjectModel()->getStoreKey() << " at " << place.x << ", " << place.y
                                                  << ", after " << later << " s" << (follows ? "" : ", in the same place"));
                // The place is kept on the map as well, so that a finger that follows can be put
                // on the same part of the picture after the map has moved.
                const Point at = bring(view, place), onMap = map()->convertToNodeSpace(at);
                // Too short to lift the object, but long enough to open its window.
                tapFor(0.3f, at);
                seconds(later);
                const Point again = follows ? map()->convertToWorldSpace(onMap) : at;
                press(again);
                seconds(0.7f);
                EXPECT_EQ(controller()->getMovingObject(), view);
                lift(again);
                // The object is put down and its window closed, so that the next case starts with
                // nothing held.
                controller()->putDownMovingObject();
                controller()->removeAttributeWindow(true);
                seconds(0.5f);
            }
    }
}

// Currencies

TEST_F(Taps, EachCurrencyGoesToItsRecord) {
    PLUserState* record = state()->getUserStats();
    const int gems = player()->getBucks(), coins = player()->getCoins();
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumGems, "TEST");
    EXPECT_EQ(player()->getBucks(), gems + 5);
    // More is taken than there is. With 200 coins this asks for 300, and the result is 0 and not a
    // debt.
    controller()->updateAndLogCurrency(coins + 100, kOperationSubtract, kPremiumCoins, "TEST");
    EXPECT_EQ(player()->getCoins(), 0);
    const auto points = record->getTrainPoints();
    controller()->updateAndLogCurrency(20, kOperationAdd, kPremiumTrainPoints, "TEST");
    EXPECT_EQ(record->getTrainPoints(), points + 20);
    // This kind has no part in the gems: they stay at the sum reached by the first call.
    controller()->updateAndLogCurrency(3, kOperationAdd, kPremiumStarterPack, "TEST");
    EXPECT_EQ(player()->getBucks(), gems + 5);
}

}
