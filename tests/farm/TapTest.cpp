// Taps on the farm: what opens, what answers, what keeps still.
#include "FarmWorld.h"
#include "PLGridController.h"
#include "PLPllowPatch.h"
#include "PLText.h"
#include "PLUserState.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"

#include <map>

namespace {

struct Taps : FarmWorld {
    explicit Taps(const GameStart& start = {}) : FarmWorld(start) {}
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
    tapCell({15, 24});
    EXPECT_FALSE(controller()->getSelectedObject());
}

TEST_F(Taps, CornIsFoundByItsCobsToo) {
    lookAt({9, 19});
    dynamic_cast<PLPllowPatch&>(*viewAt({9, 19})->getobjectModel()).setCropKey("3_2_2");
    const float tile = controller()->getBackgroundTMXLayer()->getTileSize().height;
    const Point cobs = pointOf({8, 18}) + Point{0, tile / 2 + 15};    // behind the field's soil
    tap(cobs.x, cobs.y);
    EXPECT_EQ(controller()->getSelectedObject(), viewAt({9, 19}));
}

TEST_F(Taps, LockedLandSaysWhatItWaitsFor) {
    const auto answer = [&](GridPoint cell) {
        lookAt(cell);
        tapCell(cell);
        const std::string said = label();
        seconds(4);
        return said;
    };
    EXPECT_EQ(answer({4, 32}), "Clover meadow available from level 4!");
    EXPECT_EQ(answer({4, 56}), text("MESSAGE_EXPANSION_COMING_SOON"));
    player()->setLevel(20);
    EXPECT_EQ(answer({12, 47}), text("EXPANSION_NOT_CONNECTED")) << "in the middle of locked land";
}

TEST_F(Taps, EveryObjectOfTheFarmIsFoundWhereItStands) {
    PLGridController* grid = controller()->getGridController();
    std::size_t found = 0;
    for (int x = 0; x < kFarmWidth; ++x)
        for (int y = 0; y < kFarmHeight; ++y) {
            PLUIObject* view = grid->getUIObjectAtModelPoint({x, y});
            if (!view || !(view->getObjectLocation() == GridPoint{x, y})) continue;
            lookAt({x, y});
            // The middle of its lowest cell, where every picture has something
            const GridSize size = view->getObjectSize();
            const Point foot = pointOf({x - (size.width - 1) / 2, y - (size.height - 1) / 2});
            PLUIObject* hit = grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint({x, y}, foot);
            if (hit && hit->getZIndex() > view->getZIndex()) continue;      // something nearer covers it
            EXPECT_EQ(hit, view) << view->getobjectModel()->getStoreKey() << " at " << x << "," << y;
            ++found;
        }
    EXPECT_GT(found, 20u);
}

TEST_F(Taps, OneFloatingLabelAtATime) {
    controller()->addStandardBubbleLabel("first", {1000, 1000});
    controller()->addStandardBubbleLabel("second", {1000, 1000});
    EXPECT_EQ(label(), "first");
    controller()->addBubbleLabel("third", {100, 100}, 0, 50, true, WHITE, true);
    EXPECT_EQ(label(), "third");
    // From beyond the screen's corner it is still read whole.
    controller()->addBubbleLabel("A longer sentence that must be read", {-300, 5000}, 0, 50, true, WHITE, true);
    const auto* text = PLControlLayer::sharedControlLayer(true)->getContainerNode()->getChildByTag<Label>(102);
    const Rect drawn = text->getTextBounds();
    EXPECT_TRUE(Rect(0, 0, 960, 640).contains(text->convertToWorldSpace({drawn.minX(), drawn.minY()})));
    EXPECT_TRUE(Rect(0, 0, 960, 640).contains(text->convertToWorldSpace({drawn.maxX(), drawn.maxY()})));
    seconds(4);
    EXPECT_EQ(label(), "");
}

TEST_F(Taps, ALongPressFillsItsArrows) {
    const auto filled = [&](float percent) {
        controller()->updateSelectionBar(percent, {200, 200});
        int count = 0;
        for (const Ref<Node>& child : controller()->getMainScene()->getChildren())
            for (int tag = 997; tag <= 999; ++tag)
                if (auto* arrow = child->getChildByTag<Sprite>(tag))
                    count += arrow->getTexture() == Sprite::create("Loading_Arrow_F.png")->getTexture();
        return count;
    };
    for (const auto& [percent, count] : {std::pair{20, 0}, {40, 1}, {60, 2}, {80, 3}, {100, 3}})
        EXPECT_EQ(filled(static_cast<float>(percent)), count) << percent;
}

TEST_F(Taps, TheMissedCellIsRememberedUntilSomethingStandsThere) {
    lookAt({15, 24});
    PLGridController* grid = controller()->getGridController();
    EXPECT_FALSE(grid->findObjectInGridTouchWindowNearModelPointAndTouchPoint({15, 24}, pointOf({15, 24})));
    const auto model = makeRef<PLObject>("x", GridPoint{15, 24}, "1_1_1", kObjectDecoration);
    const auto view = makeRef<PLUIObject>(model, Settings::getPositionAt(controller()->getBackgroundTMXLayer(), {15, 24}), 0);
    map()->addChild(view);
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
    const auto taps = [&](Point at) {
        tap(at.x, at.y);
        const bool chosen = controller()->getSelectedObject() == tree;
        controller()->removeAttributeWindow(true);
        seconds(0.5f);
        lookAt(TREE);                               // its window moved the map
        return chosen;
    };
    // A point beside the tree and one on it that share a cell
    std::map<std::pair<int, int>, Point> beside, on;
    for (float x = -100; x <= 100; x += 8)
        for (float y = -40; y <= 160; y += 8) {
            const Point at = pointOf(TREE) + Point{x, y};
            const GridPoint cell = cellOf(at);
            controller()->getGridController()->forgetLastSearch();
            PLUIObject* hit = controller()->getGridController()->findObjectInGridTouchWindowNearModelPointAndTouchPoint(cell, at);
            if (hit == tree) on[{cell.x, cell.y}] = at;
            else if (!hit && !viewAt(cell)) beside[{cell.x, cell.y}] = at;
        }
    int tried = 0;
    for (const auto& [cell, miss] : beside) {
        if (!on.contains(cell) || tried == 3) continue;
        ++tried;
        EXPECT_FALSE(taps(miss));
        EXPECT_TRUE(taps(on[cell])) << cell.first << "," << cell.second;
    }
    EXPECT_GT(tried, 0);
}

// Currencies

TEST_F(Taps, EachCurrencyGoesToItsRecord) {
    PLUserState* record = state()->getUserStats();
    const int gems = player()->getBucks(), coins = player()->getCoins();
    controller()->updateAndLogCurrency(5, kOperationAdd, kPremiumGems, "TEST");
    EXPECT_EQ(player()->getBucks(), gems + 5);
    controller()->updateAndLogCurrency(coins + 100, kOperationSubtract, kPremiumCoins, "TEST");
    EXPECT_EQ(player()->getCoins(), 0);
    const auto points = record->getTrainPoints();
    controller()->updateAndLogCurrency(20, kOperationAdd, kPremiumTrainPoints, "TEST");
    EXPECT_EQ(record->getTrainPoints(), points + 20);
    controller()->updateAndLogCurrency(3, kOperationAdd, kPremiumStarterPack, "TEST");
    EXPECT_EQ(player()->getBucks(), gems + 5);
}

}
