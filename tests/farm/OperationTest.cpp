/*
 * Plays whole drags with simulated fingers on a small farm and reads off afterwards what the
 * fields, pens, storage and purse hold. Most tests take the same path: a field or pen is selected,
 * its window opens and offers cards, a finger carries one of them over the map, and time passes
 * before the result is counted. All helpers act on one controller, player and storage, so a window
 * has to be open before its cards are looked up, and most loops close it or restore the fields
 * before their next round. Two further fixtures start from other farms: one checks where the
 * window stands beside pens, the other the signs beside a decoration that was picked up.
 */
#include "FieldsWorld.h"

#include "PLAnimal.h"
#include "PLDeleteObjectConfirm.h"
#include "PLHabitant.h"
#include "PLInventoryManager.h"
#include "PLPllowPatch.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"
#include "PLToolClaim.h"
#include "PLTrees.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"
#include "PLUtil.h"
#include "PLVGCropProduct.h"
#include "PLVGHabitantProduct.h"
#include "PLVGPathPoints.h"
#include "VGCategory.h"
#include "VGLoadUtil.h"
#include "WTMapI.h"
#include "WTSqliteDbManager.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Sprite.h"
#include "popups/LayoutChecks.h"
#include "store/EventKit.h"

#include <map>
#include <optional>
#include <set>

namespace {

// The helpers return places in screen points, since that is what a finger is given. The farm, the
// clock and the finger itself come from FieldsWorld.
struct OperationTest : FieldsWorld {
    using FieldsWorld::FieldsWorld;
    // A card's position counts from its parent, the window, so it goes through the parent to
    // become a place that a finger can touch. It holds as long as neither the card nor the window
    // moves.
    static Point placeOf(const PLOperation* operation) { return operation->getParent()->convertToWorldSpace(operation->getPosition()); }
    // The cell on the ground under a screen point. What is drawn there may belong to another cell,
    // as pictures stand taller than their ground; several tests below live on that difference.
    static GridPoint cellAt(Point at) { return Settings::getTileModelPointUnderFinger(at, controller()->getBackgroundTMXLayer()); }
    // Null when the pen took none.
    static PLUIHabitant* penWithHen() {
        auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(PEN));
        // The hen is built straight from a model and put into the pen, so no coins are needed and
        // no purchase runs. AHungryHenSaysSo goes the way of a buyer instead.
        const auto hen = makeRef<PLUIAnimal>(makeRef<PLAnimal>("901", GridPoint{1, 1}, "1_4_1", kObjectAnimal), Point{});
        return pen && pen->addAnimalToHabitant(hen) ? pen : nullptr;
    }
    // From its card to the point, without touching what lies between, and a last trembling there.
    void putOn(PLOperation* operation, Point at) {
        const Point card = placeOf(operation);
        const auto jump = makeRef<Touch>(0, card);
        finger(TouchPhase::Began, card);
        // Three moves to the same point, of which the operation hears the last two. The jump away
        // from the card is not reported to it, so no way across the map can count as crossed.
        for (int i = 0; i < 3; ++i) {
            jump->moveTo(at);
            if (i > 0) operation->ccTouchMoved(jump, nullptr);
        }
        // The finger that the rest of the game knows has stayed on the card all the while. It
        // lifts there too, so the lift adds no way over other fields.
        finger(TouchPhase::Ended, card);
    }
};

// Fields overlap where they meet: the one that a tap there opens is the one that the sickle cuts.
TEST_F(OperationTest, AToolTakesTheFieldThatATapFinds) {
    // A picture that reaches over a neighbour's cell decides the matter: there the cell says one
    // field and the drawing another, and the tool has to follow the drawing.
    const std::vector<PLUIPllowPatch*> all = fields();
    int leaning = 0;
    for (PLUIPllowPatch* field : {all[0], all[3], all[5]}) {
        open(field);
        // The foremost point of its outline that lies on a neighbour's cell
        const Point foot = map()->convertToWorldSpace(field->getPosition());
        std::optional<Point> at;
        // Tries 21 by 25 points around the foot of the field, from left to right and in each
        // column from the bottom up, and stops at the first that fits. Both loops test `at`, so
        // the inner hit ends the outer loop as well.
        for (int x = -70; x <= 70 && !at; x += 7)
            for (int y = -20; y <= 100 && !at; y += 5) {
                const Point point = foot + Point{static_cast<float>(x), static_cast<float>(y)};
                // Both halves are needed: the point shows this field, and the cell below it holds
                // something else. Without the second half a plain point in the middle of the field
                // would do, and the test would show nothing.
                if (controller()->getGridController()->findObjectDrawnAt(cellAt(point), point) == field && viewAt(cellAt(point)) != field)
                    at = point;
            }
        // A field without such a point is passed over, but its window has to go before the next
        // one opens. `leaning` makes sure at the end that not all three were passed over.
        if (!at) {
            controller()->removeAttributeWindow(true);
            continue;
        }
        ++leaning;
        putOn(operation(SICKLE), *at);
        pass(1);
        for (const PLUIPllowPatch* each : all) EXPECT_EQ(each->getCropKey(), each == field ? "" : WHEAT);
        // Sows and ripens the field again, so that each round starts with wheat on all fields and
        // the check above can expect WHEAT on every other one.
        field->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT);
        field->speedUpCurrentProcess();
    }
    EXPECT_GT(leaning, 0);
}

// Who taps a card has only begun to read when the finger lifts. What was dragged, or belongs to a window that closes, is told no more.
TEST_F(OperationTest, WhatACardTellsStaysForAMomentAfterATap) {
    // Harvests without a finger, so the window that opens next offers seeds instead of the sickle.
    PLUIPllowPatch* field = fields()[0];
    field->handleCollisionOnObject(kPllowHarvest, nullptr, SICKLE);
    open(field);
    // The box counts as told when its lower edge is more than one point below the top of the
    // screen. A box that has slid out stands at or above that edge, and the one point allows for
    // rounding.
    const auto isTold = [] {
        return memberOf(PLControlLayer::sharedControlLayer(true), "boxBG")->convertToWorldSpace({}).y <
               Director::shared()->getWindowSize().height - 1;
    };
    // A tap by a hand that is not quite still: seven moves of 1.4 points, 9.8 in all, and the lift
    // at the last of these places. That must still count as a tap and not as a drag.
    const auto tapCard = [&](const PLOperation* operation) {
        const Point at = placeOf(operation);
        finger(TouchPhase::Began, at);
        for (int i = 1; i <= 7; ++i) finger(TouchPhase::Moved, at + Point{1.4f * static_cast<float>(i), 0});
        finger(TouchPhase::Ended, at + Point{9.8f, 0});
    };
    // The loop and the tap on `operations()[1]` further down need a second card.
    ASSERT_GT(operations().size(), 1U);
    for (const PLOperation* each : operations()) {    // wheat, and what a later level unlocks
        tapCard(each);
        pass(1);
        EXPECT_TRUE(isTold()) << each->getKey();
        // Together with the second before it this sets the limits: still told after 1 second, gone
        // after 1.5.
        pass(0.5f);
        EXPECT_FALSE(isTold()) << each->getKey();
    }
    // The tap alone would keep the text for more than a second, as the loop has shown. It is gone
    // after 0.2 here because the window was closed.
    tapCard(operations()[1]);
    controller()->removeAttributeWindow(true);
    pass(0.2f);
    EXPECT_FALSE(isTold()) << "without its window";
    open(field);
    swipe(operation(WHEAT), {field});
    pass(0.2f);
    EXPECT_FALSE(isTold()) << "after a drag";
}

// A hen in a corner stands over the cells beside its pen.
TEST_F(OperationTest, AnAnimalThatLeansOutOfItsPenIsFed) {
    PLUIHabitant* pen = penWithHen();
    ASSERT_TRUE(pen);
    lookAt(PEN);
    // The window is made for the selected object, and no argument of `createAttributeWindow` names
    // the pen. The selection therefore has to come first.
    controller()->setSelectedObject(pen);
    controller()->createAttributeWindow(controller()->getMainScene(), {});
    pass(0.5f);
    PLUIAnimal* hen = pen->getAnimalsArray().front();
    std::optional<Point> at;
    // Moves the hen across the pen in steps of 20 until some point of its picture, 10 to 60 above
    // its feet, lies over a cell where nothing stands. Going by the cell alone, the feed would
    // find no animal there.
    for (int across = -100; across <= 100 && !at; across += 20) {
        hen->setPosition({static_cast<float>(across), 130});
        const Point foot = pen->convertToWorldSpace(hen->getPosition());
        for (int y = 10; y <= 60 && !at; y += 5)
            if (const Point point = foot + Point{0, static_cast<float>(y)}; pen->getAnimalDrawnAt(point) && !viewAt(cellAt(point)))
                at = point;
    }
    ASSERT_TRUE(at);
    // Counted just before the drag, so the difference of one is the price of this feeding and of
    // nothing else.
    const int feed = held(WHEAT);
    putOn(operation(WHEAT), *at);
    EXPECT_EQ(hen->getCurrentstate(), PLAnimal::PRODUCING);
    EXPECT_EQ(held(WHEAT), feed - 1);
}

// A whole round of farming with its sums. Six fields give 2 wheat each, so the first harvest adds
// 12 and 6 experience; sowing takes one seed per field and leaves 6 more than at the start; the
// second harvest brings that to 18.
TEST_F(OperationTest, OneSwipeHarvestsAndOneSows) {
    const std::vector<PLUIPllowPatch*> all = fields();
    ASSERT_EQ(all.size(), 6u);
    const int before = held(WHEAT), xp = player()->getExperience();
    open(all[0]);
    shot("sickle");
    // With `false` the finger stays down after the last field. That is how the state in the middle
    // of a drag can be looked at before the lift below ends it.
    swipe(operation(SICKLE), all, false);
    frames(6);
    shot("cutting");
    EXPECT_FALSE(window()->isShown()) << "nothing may hide the fields during the swipe";
    EXPECT_TRUE(state()->isPostingDisabled()) << "a half-done harvest must not be saved";
    finger(TouchPhase::Ended, middleOf(all[5]));
    EXPECT_FALSE(window());
    // The harvest needs a moment before it is in the storage. The seeds further down are counted
    // right after the lift, without such a wait.
    pass(0.6f);
    EXPECT_EQ(held(WHEAT), before + 12);
    EXPECT_EQ(player()->getExperience(), xp + 6);
    EXPECT_FALSE(state()->isPostingDisabled());

    // The same field opens again, but it is empty now and the window offers seeds. What the window
    // shows follows from the state of the field at that time.
    open(all[0]);
    shot("seeds");
    swipe(operation(WHEAT), all, false);
    shot("sowing");
    finger(TouchPhase::Ended, middleOf(all[5]));
    EXPECT_EQ(held(WHEAT), before + 6);
    for (const PLUIPllowPatch* field : all) EXPECT_EQ(field->getCropKey(), WHEAT);
    EXPECT_FALSE(state()->isPostingDisabled());

    // A window that waits for the crop offers the sickle when it is ripe.
    open(all[0]);
    shot("time");
    EXPECT_TRUE(window()->isSpeedUpOptionAvailable());
    EXPECT_TRUE(operations().empty());
    // Longer than the growth of wheat, for which SpeedUp reckons with 120 seconds. The window
    // stays open meanwhile and has to change its offer by itself.
    pass(125, 0.5f);
    shot("ripe");
    EXPECT_FALSE(window()->isSpeedUpOptionAvailable());
    swipe(operation(SICKLE), all);
    pass(1);
    EXPECT_EQ(held(WHEAT), before + 18);
}

// Two frames for the whole way: the fields between the two places of the finger count too, and those that it crosses as it lifts.
TEST_F(OperationTest, AQuickFingerMissesNoField) {
    const std::vector<PLUIPllowPatch*> all = fields();
    const int before = held(WHEAT);
    open(all[0]);
    swipe(operation(SICKLE), {all[0]}, false);
    // No move is reported between the first field and the lift on the third. Both `all[1]`, which
    // was passed over, and `all[2]`, where the finger lifts, have to be cut: three fields at 2
    // wheat make 6.
    finger(TouchPhase::Ended, middleOf(all[2]));
    pass(1);
    EXPECT_EQ(held(WHEAT), before + 6);
}

// The window covers other fields. Who only touches a seed to read about it sows none of them, however the finger trembles.
TEST_F(OperationTest, ATouchedSeedStaysOnItsCard) {
    for (PLUIPllowPatch* field : fields()) field->harvestCrop();
    pass(1);
    // Counts the cards that lie over the cell of a field. If there were none, a touched seed could
    // sow nothing anyway and the checks below would be empty.
    int covered = 0;
    for (const PLUIPllowPatch* field : fields()) {
        open(field);
        const Point card = placeOf(operation(WHEAT));
        covered += dynamic_cast<PLUIPllowPatch*>(viewAt(
                       Settings::getTileModelPointOnTouch(makeRef<Touch>(0, card), controller()->getBackgroundTMXLayer()))) != nullptr;
        finger(TouchPhase::Began, card);
        // A tremble of less than 4 points, and the lift at the same place. The window has to
        // outlast it, since the player is still reading.
        finger(TouchPhase::Moved, card + Point{3, 2});
        finger(TouchPhase::Ended, card + Point{3, 2});
        EXPECT_TRUE(window());
        controller()->removeAttributeWindow(true);
    }
    EXPECT_GT(covered, 0);
    for (const PLUIPllowPatch* field : fields()) EXPECT_EQ(field->getCropKey(), "");
}

// Who drags a seed off its card over a field that lies half under the window has meant that field too; but none that he only
// trembled on before, in this touch or the last one, without leaving the card.
TEST_F(OperationTest, AFieldBehindTheCardsIsSownOnceTheFingerHasLeftItsCard) {
    const std::vector<PLUIPllowPatch*> all = fields();
    // The same order as for a tap: first the field whose picture is at the point, then the one
    // that owns the cell. Null where neither is a field.
    const auto fieldAt = [](Point at) {
        auto* drawn = dynamic_cast<PLUIPllowPatch*>(controller()->getGridController()->findObjectDrawnAt(cellAt(at), at));
        return drawn ? drawn : dynamic_cast<PLUIPllowPatch*>(viewAt(cellAt(at)));
    };
    int behind = 0, trembledOn = 0;
    // Enough for all rounds: 2 screen sizes, 3 fields and 3 directions make 18, and none can use
    // more than six seeds.
    PLCentralStorageWrapper::sharedStorageWrapper(true)->addItem(WHEAT, 1000);
    for (const float inches : {5.5f, 6.5f}) {
        // The answer is replaced before any window of this round opens. The lambda holds its own
        // copy of `inches`, so it does not depend on the loop variable later on.
        Java::standIn(HELPER, "getScreenSizeInches", [inches](const Java::Arguments&) { return inches; });
        for (const PLUIPllowPatch* opened : {all[0], all[3], all[5]})
            for (const Point way : {Point{100, 0}, Point{-100, 0}, Point{0, -100}}) {
                for (PLUIPllowPatch* field : all) {
                    // Empties the field without a harvest, which would take time and add to the
                    // storage. Its timers are stopped first, so that none acts on the old crop;
                    // `populteCropState` comes last, when the key and the state already agree on
                    // an empty field.
                    field->unscheduleSelectors();
                    field->setCropKey("");
                    dynamic_cast<PLPllowPatch&>(*field->getobjectModel()).setCurrentState(kPatchEmpty);
                    field->populteCropState();
                }
                lookAt(opened->getObjectLocation());
                open(opened);
                const int seeds = held(WHEAT);
                // `away` lies 25 points from the card, opposite to the later way. For the way
                // {100, 0} the finger first trembles 25 points to the left and lifts, and later
                // goes 100 to the right.
                const Point card = placeOf(operation(WHEAT)), away = card - way * 0.25f;
                finger(TouchPhase::Began, card);
                finger(TouchPhase::Moved, away);
                finger(TouchPhase::Ended, away);
                // The first touch has not left its card, so nothing may be sown. The round stops
                // here otherwise, as all counts below start from empty fields.
                for (const PLUIPllowPatch* field : all) ASSERT_EQ(field->getCropKey(), "");
                finger(TouchPhase::Began, card);
                // Ten steps of 10 points each. Somewhere among them the finger leaves the card,
                // and from then on the fields under the first steps count too.
                for (int i = 1; i <= 10; ++i) finger(TouchPhase::Moved, card + way * (static_cast<float>(i) / 10));
                finger(TouchPhase::Ended, card + way);
                std::set<const PLUIPllowPatch*> crossed, later, sown;             // by the whole way, and beside the card
                // Looks at the same ten places once more and notes which field is at each. `later`
                // leaves out the first three, up to 30 points from the middle of the card. As sets
                // they hold a field once, however many steps fall on it.
                for (int i = 1; i <= 10; ++i)
                    if (const PLUIPllowPatch* field = fieldAt(card + way * (static_cast<float>(i) / 10))) {
                        crossed.insert(field);
                        if (i > 3) later.insert(field);
                    }
                for (const PLUIPllowPatch* field : all)
                    if (!field->getCropKey().empty()) sown.insert(field);
                // Equal in both directions: no crossed field was left out, and none was sown that
                // merely lay under the earlier tremble.
                EXPECT_EQ(sown, crossed) << inches << " inches, " << way.x << "," << way.y;
                EXPECT_EQ(held(WHEAT), seeds - static_cast<int>(crossed.size()));
                // Two tallies that keep the test honest: rounds in which some field lay under the
                // first three steps alone, and rounds in which the tremble was over a field that
                // the later way did not touch. Both have to occur at least once.
                behind += crossed != later;
                trembledOn += fieldAt(away) && !crossed.contains(fieldAt(away));
                controller()->removeAttributeWindow(true);
            }
    }
    EXPECT_GT(behind, 0);
    EXPECT_GT(trembledOn, 0);
}

// However a drag ends, the next one can begin, saving goes on, and what was not done stays undone.
TEST_F(OperationTest, EveryWayOutOfADrag) {
    const std::vector<PLUIPllowPatch*> all = fields();
    const int before = held(WHEAT);
    // What has to hold after each ending. `isWindowShown` is not the same question as `window()`:
    // after the cancelled drag the one is true while the other is null.
    const auto clean = [&](const char* way) {
        pass(1);
        EXPECT_FALSE(controller()->getActiveOperation()) << way;
        EXPECT_FALSE(state()->isPostingDisabled()) << way;
        EXPECT_TRUE(controller()->isWindowShown()) << way;
    };
    open(all[0]);
    swipe(operation(SICKLE), {all[0]}, false);
    // Takes the finger away without a lift. The field that the sickle had reached before stays cut
    // and is one of the two in the count at the end.
    Director::shared()->touches()->cancelAll();
    clean("cancelled");
    EXPECT_FALSE(window());

    open(all[1]);
    PLOperation* sickle = operation(SICKLE);
    finger(TouchPhase::Began, placeOf(sickle));
    // The window goes while its sickle is held and has touched no field yet. The controller must
    // not keep pointing to an operation whose window is gone.
    controller()->removeAttributeWindow(true);
    clean("the window went");
    // The finger of the lost window still has to lift. It does so over a ripe field and must not
    // cut it; that the sickle is offered for `all[1]` right below shows it.
    finger(TouchPhase::Ended, middleOf(all[1]));

    open(all[1]);
    sickle = operation(SICKLE);
    finger(TouchPhase::Began, placeOf(sickle));
    // The last argument numbers the finger: this is a second one that taps another field while the
    // first still holds the sickle.
    finger(TouchPhase::Began, middleOf(all[3]), 1);
    finger(TouchPhase::Ended, middleOf(all[3]), 1);
    EXPECT_EQ(controller()->getActiveOperation(), sickle) << "a second finger takes nothing over";
    finger(TouchPhase::Moved, middleOf(all[1]));
    // The pause comes first and the cancelled touch after it, so the drag is told twice to end.
    // The second time must neither cut again nor upset what the first has cleared.
    controller()->performGamePauseTasks();
    Director::shared()->touches()->cancelAll();
    clean("the app left the screen");
    // 2 wheat from `all[0]` in the cancelled drag and 2 from `all[1]` in this one.
    EXPECT_EQ(held(WHEAT), before + 4) << "two fields were cut, each once";
}

// A timer that ends, or a maker that finishes, fills the window anew while the finger already carries something.
TEST_F(OperationTest, ARefreshLeavesWhatIsDragged) {
    const std::vector<PLUIPllowPatch*> all = fields();
    for (PLUIPllowPatch* field : all) field->harvestCrop();
    pass(1);
    open(all[0]);
    const std::size_t offered = operations().size();
    PLOperation* seed = operation(WHEAT);
    const Point home = placeOf(seed);
    // First case: the window is refilled while the seed is held, and the finger lifts where it
    // came down. The held card has to return without standing beside a new copy of itself.
    finger(TouchPhase::Began, home);
    controller()->refreshAttributeWindow();
    finger(TouchPhase::Ended, home);
    EXPECT_EQ(operations().size(), offered) << "one of each again";

    seed = operation(WHEAT);
    // Second case: the refill comes before the finger moves. `home` dates from before the first
    // refill, so this touch also relies on wheat having kept its place.
    finger(TouchPhase::Began, home);
    controller()->refreshAttributeWindow();
    finger(TouchPhase::Moved, middleOf(all[0]));
    finger(TouchPhase::Moved, middleOf(all[1]));
    finger(TouchPhase::Ended, middleOf(all[1]));
    EXPECT_EQ(all[0]->getCropKey(), WHEAT);
    EXPECT_EQ(all[1]->getCropKey(), WHEAT);
    EXPECT_FALSE(window());
    EXPECT_FALSE(controller()->getActiveOperation());
}

// Who has taken the last egg reaches for the feed where he saw it. Beside the cards he would throw the map away.
TEST_F(OperationTest, TheFeedStaysUnderTheFingerAfterTheLastEgg) {
    PLUIHabitant* pen = penWithHen();
    ASSERT_TRUE(pen);
    PLUIAnimal* hen = pen->getAnimalsArray().front();
    // Feeds the hen without a card and ends the wait at once, so that an egg is there. The short
    // pass lets the game take notice before anything is looked up.
    const auto layEgg = [&] {
        hen->handleCollisionOnObject(1, nullptr, WHEAT);
        hen->speedUpCurrentProcess();
        pass(0.1f);
    };
    // Worked out anew at each call, because moving the map or the hen changes the place on the
    // screen. 20 points above the feet is on the body.
    const auto atHen = [&] { return pen->convertToWorldSpace(hen->getPosition()) + Point{0, 20}; };
    layEgg();
    lookAt(PEN);
    controller()->setSelectedObject(pen);
    controller()->createAttributeWindow(controller()->getMainScene(), atHen());
    pass(0.5f);
    // Both places are noted while there are still two cards. Here the SICKLE card is the basket
    // that takes the egg, and WHEAT is the feed.
    const Point basket = placeOf(operation(SICKLE)), feed = placeOf(operation(WHEAT));
    putOn(operation(SICKLE), atHen());
    pass(0.5f);
    // Without its egg the hen is hungry again and the basket has nothing left to take. One card
    // remains, and it must not slide to where a single card would otherwise stand.
    ASSERT_EQ(hen->getCurrentstate(), PLAnimal::HUNGRY);
    ASSERT_EQ(operations().size(), 1U);
    EXPECT_EQ(placeOf(operation(WHEAT)), feed);
    shot("no-egg-left");
    // A touch on the empty place of the basket. It must be caught by the window and not count as a
    // tap beside it, which would close it.
    finger(TouchPhase::Began, basket);
    finger(TouchPhase::Ended, basket);
    ASSERT_TRUE(window()) << "who reaches for the basket once more";
    controller()->refreshAttributeWindow();
    EXPECT_EQ(placeOf(operation(WHEAT)), feed) << "another refill";
    // The refill falls between the touch and the first move, and the feed that was taken must
    // still reach the hen.
    finger(TouchPhase::Began, feed);
    controller()->refreshAttributeWindow();
    finger(TouchPhase::Moved, atHen());
    finger(TouchPhase::Ended, atHen());
    EXPECT_EQ(hen->getCurrentstate(), PLAnimal::PRODUCING);
    // With the next egg the basket returns, and both cards stand at the usual places of a pair.
    hen->speedUpCurrentProcess();
    controller()->refreshAttributeWindow();
    EXPECT_EQ(operation(SICKLE)->getPosition(), (Point{290, 265})) << "the next egg";
    EXPECT_EQ(operation(WHEAT)->getPosition(), (Point{290, 365}));
}

// On each page. What went comes back to its place, and a page that has lost all its cards is none.
TEST_F(OperationTest, CardsThatStayKeepTheirPlacesOnEachPage) {
    // The level at which each full page is recorded. The lower levels are then measured against
    // it.
    constexpr int ALL = 100;
    PLUIPllowPatch* field = fields()[0];
    field->harvestCrop();
    pass(1);
    // Sorted by key and not by order in the window, so cards can be compared one by one even when
    // others between them are missing.
    const auto places = [] {
        std::map<std::string, Point> found;
        for (const PLOperation* each : operations()) found[each->getKey()] = each->getPosition();
        return found;
    };
    int shorter = 0, gone = 0;
    // Three pages with eight levels each, 1, 5, 9 and so on to 29. Each round opens the window at
    // the full level, turns to the page and only then lowers the level under the open window.
    for (int page = 0; page < 3; ++page)
        for (int level = 1; level < 30; level += 4) {
            player()->setLevel(ALL);
            open(field);
            for (int i = 0; i < page; ++i) window()->moreButtonPressed();
            const auto all = places();
            player()->setLevel(level);
            controller()->refreshAttributeWindow();
            const auto left = places();
            ASSERT_FALSE(left.empty()) << page << ", level " << level;
            // If the first card left was on the page before, the page still exists and its cards
            // may not have moved. Otherwise all its cards went and the window shows another page,
            // for which there are no old places to compare.
            if (all.contains(left.begin()->first)) {
                for (const auto& [key, place] : left) EXPECT_EQ(place, all.at(key)) << key << ", level " << level;
                shorter += left.size() < all.size();
                // Raising the level again has to bring back the very same picture, with the
                // missing cards in their old gaps.
                player()->setLevel(ALL);
                controller()->refreshAttributeWindow();
                EXPECT_EQ(places(), all);
            } else {
                ++gone;
            }
            controller()->removeAttributeWindow(true);
        }
    // Both outcomes have to occur, a page with fewer cards and one that vanished, or half of the
    // loop would have checked nothing.
    EXPECT_GT(shorter, 0);
    EXPECT_GT(gone, 0);
}

// A swipe that begins without any seeds offers them once, and sows the field that asked.
TEST_F(OperationTest, MissingSeedsAreOffered) {
    const std::vector<PLUIPllowPatch*> all = fields();
    for (PLUIPllowPatch* field : all) field->harvestCrop();
    pass(1);
    // Takes whatever the storage holds, including what the harvest above may have added, so that
    // it is exactly empty.
    PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(WHEAT, held(WHEAT), {});
    PLPopUpManager* popUps = state()->getPopUpManager();
    // Looked up afresh each time, since the popup comes and goes during the test. Null when no
    // such offer is open.
    const auto offer = [&]() {
        return dynamic_cast<PLResourceNeedPopUpLayer*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpResourceNeeded));
    };
    // Declining comes first because it has to leave everything as it was: the second round then
    // starts from the same empty fields and storage.
    for (const bool buys : {false, true}) {
        player()->setBucks(20);
        open(all[0]);
        // Three fields are crossed without a seed. The first one asks, and the other two must
        // neither ask again nor be sown later.
        swipe(operation(WHEAT), {all[0], all[1], all[2]});
        ASSERT_TRUE(offer());
        const Point button = memberOf(offer(), "buttonTextLbl_")->convertToWorldSpaceAR({0, 0});
        // After 0.1 seconds the popup is there but must not take a tap yet. The tap goes to the
        // middle of its button, and neither the gems nor the popup may change.
        pass(0.1f);
        tap(button.x, button.y);
        EXPECT_EQ(player()->getBucks(), 20) << "the next finger was meant for the fields";
        pass(0.5f);
        ASSERT_TRUE(offer());
        if (buys) shot("no-seeds");
        EXPECT_TRUE(state()->isPostingDisabled());
        if (buys) offer()->purchaseButtonPressed();
        else popUps->removeCurrentPopUp();
        pass(0.5f);
        EXPECT_FALSE(popUps->shouldRemovePopUp()) << "one offer is enough";
        EXPECT_FALSE(window());
        EXPECT_FALSE(state()->isPostingDisabled());
        // A purchase sows the field that asked and uses up what was bought, so the storage is
        // empty again. `all[1]` stays bare, although the finger crossed it.
        EXPECT_EQ(all[0]->getCropKey(), buys ? WHEAT : "");
        EXPECT_EQ(all[1]->getCropKey(), "");
        EXPECT_EQ(held(WHEAT), 0);
    }
}

// Of what the level does not show yet, the next two appear; they tell about themselves and do not move.
TEST_F(OperationTest, LockedSeeds) {
    PLUIPllowPatch* field = fields()[0];
    field->harvestCrop();
    pass(1);
    open(field);
    // Wheat and the two that come next. The loop below checks for each that it is enabled exactly
    // if the player's level has reached its own.
    ASSERT_EQ(operations().size(), 3u);
    PLOperation* locked = nullptr;
    for (PLOperation* seed : operations()) {
        const auto* crop = dynamic_cast<const PLVGCropProduct*>(VGObject::getObjectForKey(seed->getKey()));
        EXPECT_EQ(seed->isEnabled(), crop->getVisibleFromLevel() <= player()->getLevel()) << seed->getKey();
        if (!seed->isEnabled()) locked = seed;
    }
    ASSERT_TRUE(operation(WHEAT)->isEnabled() && locked);
    const Point home = locked->getPosition();
    // The finger stays down over the field, so the card's place is read in the middle of the
    // attempted drag and not after a possible way back.
    swipe(locked, {field}, false);
    EXPECT_EQ(locked->getPosition(), home);
    finger(TouchPhase::Ended, middleOf(field));
    EXPECT_EQ(field->getCurrentstate(), kPatchEmpty);

    // A popup hides the window: its seeds take no finger then.
    controller()->hideAttributeWindow();
    finger(TouchPhase::Began, placeOf(operation(WHEAT)));
    EXPECT_FALSE(controller()->getActiveOperation());
    finger(TouchPhase::Ended, placeOf(operation(WHEAT)));
}

// Five to a page, by the level that shows them; three pages at most.
TEST_F(OperationTest, SeedsOnSeveralPages) {
    // Pairs in a set are sorted by level first and by key second, as text. That is the order in
    // which the window is expected to show the seeds.
    std::set<std::pair<int, std::string>> byLevel;
    for (const auto& [id, item] : *dynamic_cast<const VGCategory*>(VGObject::getCategory(3, 2))->getItems()) {
        const auto* crop = dynamic_cast<const PLVGCropProduct*>(item.get());
        byLevel.emplace(crop->getVisibleFromLevel(), crop->getKey());
    }
    std::vector<std::string> pages;
    // Builds the expected pages: a new one begins at the seeds 0, 5 and 10, and from the sixteenth
    // on they are left out. Twelve seeds would make pages of 5, 5 and 2, seventeen would make
    // three full ones.
    for (std::size_t i = 0; const auto& [level, key] : byLevel) {
        if (i % 5 == 0 && pages.size() < 3) pages.emplace_back();
        if (i++ < 15) pages.back() += key + " ";
    }
    ASSERT_GT(pages.size(), 1u);
    // The highest level that any seed asks for, so none is locked and the pages hold all of them.
    player()->setLevel(byLevel.rbegin()->first);
    PLUIPllowPatch* field = fields()[0];
    field->harvestCrop();
    pass(1);
    open(field);
    shot("pages");
    const auto keys = [] {
        std::string text;
        for (const PLOperation* each : operations()) text += each->getKey() + " ";
        return text;
    };
    EXPECT_EQ(operations()[0]->getPosition(), (Point{290, 270}));
    EXPECT_EQ(operations()[4]->getPosition(), (Point{163, 440}));
    for (const std::string& page : pages) {
        EXPECT_EQ(keys(), page);
        // A refill must stay on the page that was turned to and not go back to the first.
        controller()->refreshAttributeWindow();
        EXPECT_EQ(keys(), page);
        // Pages of two or three cards are laid out a little differently: their first card stands
        // at 265, that of other pages at 270.
        const bool few = operations().size() == 2 || operations().size() == 3;
        EXPECT_EQ(operations()[0]->getPosition(), (Point{290, few ? 265.0f : 270.0f}));
        window()->moreButtonPressed();
    }
    EXPECT_EQ(keys(), pages[0]) << "after the last page comes the first";
}

// What the window offers beside things that are no fields.
TEST_F(OperationTest, OffersByKind) {
    // Opens the window for the first thing on the map with this store key and writes down its
    // offer as text: "time " if the wait can be shortened, then the key of each card. The thing
    // stays selected afterwards, which the lines below make use of.
    const auto offered = [this](std::string_view key) {
        for (const Ref<Node>& child : map()->getChildren()) {
            auto* view = dynamic_cast<PLUIObject*>(child.get());
            if (!view || !view->getobjectModel() || view->getobjectModel()->getStoreKey() != key) continue;
            controller()->setSelectedObject(view);
            controller()->createAttributeWindow(controller()->getMainScene(), {});
            std::string keys = window()->isSpeedUpOptionAvailable() ? "time " : "";
            for (const PLOperation* each : operations()) keys += each->getKey() + " ";
            return keys;
        }
        return std::string("nothing like that on the farm");
    };
    EXPECT_EQ(offered("1_5_1"), "0_0_0 ") << "a ripe tree";
    // The selected object is still the tree from the call above. Harvested just now, it bears
    // nothing, so the refill finds no card to show; opened anew, the window offers the wait.
    dynamic_cast<PLTrees&>(*controller()->getSelectedObject()->getobjectModel()).setHarvestTime(Clock::now());
    controller()->refreshAttributeWindow();
    EXPECT_TRUE(operations().empty()) << "its last card went while the window was open";
    EXPECT_EQ(offered("1_5_1"), "time ");
    EXPECT_EQ(offered("1_8_1"), "3_5_1 ") << "dynamite for a rock";
    EXPECT_EQ(offered("1_8_2"), "3_5_2 ") << "an axe for a cactus";
    // Set after the window has offered its axe, so that the card is there but nothing remains to
    // be used when the finger comes down on it.
    state()->setConsumedAxeCount(2);
    PLOperation* axe = operation("3_5_2");
    finger(TouchPhase::Began, placeOf(axe));
    EXPECT_TRUE(controller()->isWindowShown()) << "both axes are reserved: what is missing may be offered";
    finger(TouchPhase::Ended, placeOf(axe));
}

// Dynamite goes off on the rock that the finger is on, not on one that it only leaves behind.
TEST_F(OperationTest, AToolIsSpentOnlyWhereTheFingerIs) {
    PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
    for (const auto& [kind, tool] : {std::pair{"1_8_1", "3_5_1"}, std::pair{"1_8_2", "3_5_2"}}) {
        SCOPED_TRACE(kind);
        storage->addItem(tool, 1);
        PLUIObject* thing = nullptr;
        // Goes through all children without stopping, so of several things of this kind the last
        // one is taken.
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* view = dynamic_cast<PLUIObject*>(child.get());
                view && view->getobjectModel() && view->getobjectModel()->getStoreKey() == kind) thing = view;
        ASSERT_TRUE(thing);
        lookAt(thing->getObjectLocation());
        // Two places beside the thing and then the thing itself. The hit has to come last, as it
        // claims the one tool that the other rounds must still find unclaimed.
        for (const Point beside : {Point{-60, 0}, Point{0, 85}, Point{}}) {
            tapCell(thing->getObjectLocation());
            pass(0.5f);
            // Worked out after the tap and the wait, because opening the window may have moved the
            // map.
            const Point middle = map()->convertToWorldSpace(thing->getPosition()) + Point{0, 30};
            finger(TouchPhase::Began, placeOf(operation(tool)));
            finger(TouchPhase::Moved, middle + beside);
            finger(TouchPhase::Ended, middle + beside);
            // The comparison counts as a number: 0 claimed after each miss, 1 after the hit.
            EXPECT_EQ(PLToolClaim::getClaimed(tool), beside == Point{}) << beside.x << "," << beside.y;
            controller()->removeAttributeWindow(true);
            pass(0.5f);
        }
    }
}

// An animal that waits has no time to run down: its state stays to be read.
TEST_F(OperationTest, AHungryHenSaysSo) {
    // The hen is bought in this test, and the purchase must not fail for want of coins.
    player()->updateCoins(kOperationAdd, 1000);
    lookAt(PEN_INSIDE);
    // The three steps of a purchase: propose the animal, move it over the cell, let go. The last
    // one returns false if the place was refused, and without the hen the rest has no meaning.
    controller()->createAndProposeUIObject(VGObject::getObjectForKey("1_4_1"), kObjectAnimal, makeRef<Touch>(0, pointOf(PEN_INSIDE)));
    controller()->applyCurrentActionOnTouchesMovedAtModelPoint(PEN_INSIDE);
    ASSERT_TRUE(controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(PEN_INSIDE, false));
    auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(PEN));
    ASSERT_TRUE(pen);
    ASSERT_EQ(pen->getAnimalCount(), 1);
    const PLUIAnimal* hen = pen->getAnimalsArray().front();
    pass(1);
    controller()->setSelectedObject(pen);
    controller()->createAttributeWindow(controller()->getMainScene(), pen->convertToWorldSpace(hen->getPosition()) + Point{0, 12});
    // The row shows the state as well as the time. It has to be there at once and still after
    // three seconds, although there is no wait to shorten.
    const Node* row = memberOf(window(), "speedUpTimerBg");
    EXPECT_TRUE(row->isShown());
    pass(3);
    shot("hungry");
    EXPECT_TRUE(row->isShown());
    EXPECT_FALSE(window()->isSpeedUpOptionAvailable());
}

// What is shown is paid, the field is ripe at once, and the window goes on to the nearest crop that still grows.
TEST_F(OperationTest, SpeedUp) {
    // Listens from the start, so that each speed-up in this test is among the events counted near
    // its end.
    const EventKit kit(application);
    const std::vector<PLUIPllowPatch*> all = fields();
    for (PLUIPllowPatch* field : all) field->harvestCrop();
    pass(1);
    for (const int i : {0, 1}) all[static_cast<std::size_t>(i)]->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT);
    pass(30);
    open(all[0]);
    EXPECT_EQ(LayoutChecks::ofTexts(window()), std::vector<std::string>());
    // The expected price for 89 of 120 seconds: 30 have passed above, and opening the window takes
    // a little more. It is worked out before the button is pressed, since the price falls with the
    // time left.
    const int gems = player()->getBucks(), price = PLUtil::getSpeedUpCost(VGObject::get<PLVGCropProduct>(WHEAT)->getSpeedUpCost(), 89, 120);
    ASSERT_GT(price, 0);
    window()->speedUpButtonPressed();
    EXPECT_EQ(player()->getBucks(), gems - price);
    EXPECT_FALSE(state()->isPostingDisabled());
    ASSERT_TRUE(window());
    EXPECT_EQ(controller()->getSelectedObject(), all[1]);
    EXPECT_TRUE(window()->isSpeedUpOptionAvailable());
    // Now the second field is ripe too and no other grows, so the window has nowhere to go on to
    // and stays with a harvest.
    window()->speedUpButtonPressed();
    EXPECT_TRUE(operation(SICKLE)) << "nothing else grows: the ripe field offers its harvest";
    // The third case: no gems at all. The window closes, nothing is taken, and the crop goes on
    // growing.
    player()->setBucks(0);
    all[2]->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT);
    open(all[2]);
    window()->speedUpButtonPressed();
    EXPECT_FALSE(window());
    EXPECT_EQ(player()->getBucks(), 0);
    pass(0.5f);
    shot("no-gems");
    // Two were paid for. The one that failed for want of gems must not be reported.
    EXPECT_EQ(std::ranges::count_if(kit.heard, [](const std::string& told) { return told.starts_with("CROPSPEEDUPUSE "); }), 2);
    ASSERT_TRUE(state()->getPopUpManager()->shouldRemovePopUp()) << "gems are offered";
    state()->getPopUpManager()->removeCurrentPopUp();
    open(all[2]);
    ASSERT_TRUE(window());
    EXPECT_TRUE(window()->isSpeedUpOptionAvailable()) << "it still grows";
}

// The shipped tables price every speed-up in gems.
void priceInCoins(const std::string& crop, int coins) {
    WTSqliteStatus status;
    // `adopt` takes over the reference that `getNewInstance` hands out, so the database is
    // released when this function ends. It is opened for reading, and the shipped file stays as it
    // is.
    const auto database = Ref<WTSqliteDbManager>::adopt(
        WTSqliteDbManager::getNewInstance(VGLoadUtil::getStorePathForId(3), WTSqliteDbManager::READ_ONLY, status));
    // In the list of columns the name `speedup_cost`, 12 characters long, gives way to a fixed
    // text: with 100 coins the query selects '2,100' in its place. If the name were not in the
    // list, `replace` would throw.
    std::string columns = VGObject::get<PLVGCropProduct>(crop)->getQueryCols();
    columns.replace(columns.find("speedup_cost"), 12, "'2," + std::to_string(coins) + "'");
    // Loads the row into the category once more, now with the changed price. The row is fixed to 1
    // and `crop` supplies the columns alone; each test here passes WHEAT and does so before it
    // plants.
    database->execSelectQuery<PLVGCropProduct>(
        "select " + columns + " from store3cat2prods where _id = 1", status, VGObject::getCategory(3, 2), nullptr);
    ASSERT_TRUE(status.isSuccess()) << status.getMessage();
}

// The price falls with the time, but not under the finger that agrees to it.
TEST_F(OperationTest, WhatTheFingerCameDownOnIsPaid) {
    priceInCoins(WHEAT, 100);
    PLUIPllowPatch* field = fields()[0];
    field->harvestCrop();
    pass(1);
    field->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT);
    player()->updateCoins(kOperationAdd, 1000);
    pass(2);
    open(field);
    // Reads the number from the label, that is, what the player sees and not what the game would
    // reckon at that moment.
    const auto shown = [] { return std::stoi(dynamic_cast<Label*>(memberOf(window(), "speedUpPriceLabel"))->getString()); };
    const Node* button = memberOf(window(), "speedUpButton");
    // The middle of the button on the screen: half of its own size, taken through its transform,
    // so the scale of the window is included.
    const Point at = button->nodeToWorld().apply(Point{button->getContentSize().width, button->getContentSize().height} * 0.5f);
    const int first = shown(), coins = player()->getCoins();
    pass(20, 0.5f);
    const int price = shown();
    EXPECT_LT(price, first);
    // From here on the price is held. Another 20 seconds go by under the finger, in which it would
    // have fallen further, and the lift pays the number that was shown at the touch.
    finger(TouchPhase::Began, at);
    pass(20, 0.5f);
    EXPECT_EQ(shown(), price);
    finger(TouchPhase::Ended, at);
    EXPECT_EQ(player()->getCoins(), coins - price);
}

TEST_F(OperationTest, ThePriceOfAWaitNeverRises) {
    // A high price, so that even a small step of the time changes the whole number in the label.
    priceInCoins(WHEAT, 10000);
    PLUIPllowPatch* field = fields()[0];
    field->harvestCrop();
    pass(1);
    field->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT);
    pass(2);
    // No time passes between this tap and the first look, so the frames in which the window is
    // still opening are checked as well.
    tapCell(field->getObjectLocation());
    ASSERT_TRUE(window());
    // `price` is the bound for the next frame: it starts at the full price and then takes the
    // number just seen. A single rise in any of the 100 frames fails the test.
    for (int frame = 0, price = 10000; frame < 100; ++frame) {
        const int now = std::stoi(dynamic_cast<Label*>(memberOf(window(), "speedUpPriceLabel"))->getString());
        ASSERT_LE(now, price) << "in frame " << frame;
        price = now;
        frames(1);
    }
}

// Short of coins: nothing is paid before the player agrees, then the coins and gems for the rest, once.
TEST_F(OperationTest, SpeedUpInCoinsGoesOnWhenTheRestIsPaidInGems) {
    priceInCoins(WHEAT, 100);
    PLUIPllowPatch* field = fields()[0];
    field->harvestCrop();
    pass(1);
    field->handleCollisionOnObject(kPllowPlant, nullptr, WHEAT);
    // Down to nothing and then up to 10, whatever the purse held before. That is short of the
    // price, so the rest has to be offered in gems.
    player()->updateCoins(kOperationSubtract, player()->getCoins());
    player()->updateCoins(kOperationAdd, 10);
    player()->setBucks(50);
    // Refusing comes first, because it must change nothing: the second round finds the same 10
    // coins, 50 gems and growing field.
    for (const bool agrees : {false, true}) {
        open(field);
        window()->speedUpButtonPressed();
        EXPECT_FALSE(window());
        auto* offer = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
        ASSERT_TRUE(offer);
        // Read before either button is pressed, as the popup may be gone afterwards.
        const int gems = offer->getTotalBucksPrice();
        EXPECT_GT(gems, 0);
        EXPECT_EQ(player()->getCoins(), 10);
        agrees ? offer->purchaseButtonPressed() : offer->closeByCross();
        EXPECT_EQ(player()->getCoins(), agrees ? 0 : 10);
        EXPECT_EQ(player()->getBucks(), agrees ? 50 - gems : 50);
        EXPECT_FALSE(state()->isPostingDisabled());
        pass(0.4f);                                   // no finger means what has just come and gone
    }
    open(field);
    EXPECT_TRUE(operation(SICKLE)) << "the field is ripe";
}

// A farm with each kind of pen, also at its edges.
struct PenWindowTest : FieldsWorld, testing::WithParamInterface<Size> {
    // The parameter is the size of the screen, so each test of this suite runs once for each size
    // listed below.
    PenWindowTest()
        : FieldsWorld({.width = static_cast<int>(GetParam().width), .height = static_cast<int>(GetParam().height),
              .game = sourceFolder() + "/build/deployment/farms/level20.json"}) {}
    // The rectangle that a node covers on the screen, with the scales of its parents included. Map
    // and window can be compared in this way although they are scaled differently.
    static Rect onScreen(const Node* node) { return node->nodeToWorld().apply(Rect({}, node->getContentSize())); }
};

// A hungry animal stands still: none may do so behind the window that feeds it, or where the screen ends.
TEST_P(PenWindowTest, TheWindowHidesNoAnimalOfThePen) {
    const Ref<WTArray> pens = Ref<WTArray>::adopt(currentFarm()->getHabitatsR());
    std::set<int> kinds;
    // Each pen is tried with three sizes of screen, three zooms and three places, 27 windows in
    // all.
    for (const float inches : {5.5f, 6.5f, 10.0f}) {
        Java::standIn(HELPER, "getScreenSizeInches", [inches](const Java::Arguments&) { return inches; });
        for (const float zoom : {map()->minScale(), 1.0f, map()->maxScale()})
            for (const Ref<WTObject>& each : *pens)
                for (const float aside : {-600.0f, 0.0f, 600.0f}) {       // where on the screen it stands when it is tapped
                    const auto& model = dynamic_cast<const PLHabitant&>(*each);
                    auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(model.getLocation()));
                    ASSERT_TRUE(pen && !pen->getAnimalsArray().empty());
                    kinds.insert(model.getMetaModel()->getAnimalType());
                    // The zoom is set before the map moves, as the same cell lies elsewhere at
                    // another scale. With a time of 0 the move is done at once and the next line
                    // can build on its position.
                    map()->setScale(zoom);
                    controller()->moveLayerToModelPoint(nullptr, model.getLocation(), 0);
                    // Shifts the pen 600 points to either side and, in those two cases, 200 down:
                    // -600 / 3. The result is brought back to where the map may stand, so at an
                    // edge the shift can turn out smaller.
                    map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + Point{aside, -std::abs(aside) / 3}));
                    controller()->setSelectedObject(pen);
                    controller()->createAttributeWindow(controller()->getMainScene(), {});
                    pass(0.5f, 0.5f);
                    SCOPED_TRACE(testing::Message()
                                 << model.getStoreKey() << " at " << model.getLocation().x << "," << model.getLocation().y << ", " << inches
                                 << " inches, zoom " << zoom << ", " << aside << " aside");
                    const Rect cards = onScreen(memberOf(window(), "smallInputWindowBg")),
                               time = onScreen(memberOf(window(), "speedUpTimerBGImg"));
                    const Size body = pen->getAnimalsArray().front()->getBodySize(), screen = Director::shared()->getWindowSize();
                    for (const Ref<WTObject>& path : *model.getMetaModel()->getPathPoints()) {
                        // Every place where an animal can come to stand is checked, not just those
                        // where one stands now. The body is set with the middle of its lower edge
                        // on the point: 40 wide at x = 100, it reaches from 80 to 120.
                        const auto& place = dynamic_cast<const PLVGPathPoints&>(*path);
                        const Point foot{static_cast<float>(place.getX()), static_cast<float>(place.getY())};
                        const Rect animal = pen->nodeToWorld().apply(Rect(foot - Point{body.width / 2, 0}, body));
                        EXPECT_FALSE(cards.intersects(animal) || time.intersects(animal)) << place.getX() << "," << place.getY();
                    }
                    // The buttons at the edge of the screen must stay free of the time, except
                    // when the map is zoomed in beyond 1.
                    for (const char* button : {"newsPanelBtn", "shopButton_", "socialButton_"})
                        EXPECT_TRUE(zoom > 1 || !time.intersects(onScreen(memberOf(PLControlLayer::sharedControlLayer(true), button))))
                            << button;
                    const Rect fence = onScreen(pen->getImageNode());             // windows stand on whole pixels
                    // The whole pen has to be in view. One point more is allowed at the right and
                    // at the top, because the window is placed on whole pixels.
                    EXPECT_TRUE(
                        fence.minX() >= 0 && fence.maxX() < screen.width + 1 && fence.minY() >= 0 && fence.maxY() < screen.height + 1)
                        << fence.minX() << " " << fence.maxX() << " " << fence.minY() << " " << fence.maxY();
                    controller()->removeAttributeWindow(true);
                }
    }
    // All five kinds have to be on the farm, as the pens differ in size and paths and a missing
    // one would go unchecked.
    EXPECT_EQ(kinds.size(), 5U);
}

// Whatever gets ready meanwhile: the player reaches for a card.
TEST_P(PenWindowTest, TheWindowStaysWhereItHasOpened) {
    const Ref<WTArray> pens = Ref<WTArray>::adopt(currentFarm()->getHabitatsR());
    for (const Ref<WTObject>& each : *pens)
        for (const float higher : {-200.0f, 0.0f, 200.0f}) {
            auto* pen = dynamic_cast<PLUIHabitant*>(viewAt(static_cast<const PLObject&>(*each).getLocation()));
            ASSERT_TRUE(pen && pen->getAnimalsArray().size() > 1);
            // Sets when the first animal and all others were last fed, and has each view take that
            // over from its model. Without the second step the window would still find the old
            // states.
            const auto show = [pen](std::int64_t firstFed, std::int64_t othersFed) {
                for (const Ref<PLUIAnimal>& animal : pen->getAnimalsArray()) {
                    const bool first = animal == pen->getAnimalsArray().front();
                    dynamic_cast<PLAnimal&>(*animal->getobjectModel()).setFeedTime(first ? firstFed : othersFed);
                    animal->updateFromModel();
                }
            };
            show(0, 0);
            lookAt(pen->getObjectLocation());
            map()->setPosition(Settings::getMainLayerMovablePos(map()->getPosition() + Point{0, higher}));
            controller()->setSelectedObject(pen);
            controller()->createAttributeWindow(controller()->getMainScene(), {});
            pass(0.5f);
            // Noted while all are hungry. The states that follow change what the window offers,
            // and through all of them it must stay within one point of this place.
            const Point place = window()->getPosition();
            // Feeding times: 0 stands for not fed, and 1 lies so far before START that the product
            // has long been ready. START itself means just fed.
            constexpr std::int64_t HUNGRY = 0, READY = 1;
            for (const auto& [first, others] : {std::pair{START, START}, {READY, START}, {READY, HUNGRY}, {READY, READY}}) {
                show(first, others);
                controller()->refreshAttributeWindow();
                EXPECT_LT((window()->getPosition() - place).length(), 1) << higher << " higher, fed at " << first << " and " << others;
            }
            controller()->removeAttributeWindow(true);
        }
}

// The width names each run. Names within a suite must differ, so another size with a width already
// listed would need a different name.
INSTANTIATE_TEST_SUITE_P(, PenWindowTest, testing::Values(Size{960, 640}, Size{1334, 750}, Size{2340, 1080}),
    [](const auto& size) { return std::to_string(static_cast<int>(size.param.width)); });

struct ManipulationTest : FieldsWorld {
    static constexpr GridPoint PLACE{16, 25};
    // Puts one fountain into the farm's data before the farm is loaded, so it stands at PLACE like
    // any saved object. The cast to a reference throws if the data has no map of that name.
    ManipulationTest() : FieldsWorld({.change = [](WTMap& data) {
        const Ref<WTMap> fountain = makeRef<WTMap>();
        fountain->setString("cid", "1001_90");
        fountain->setString("meta_id", "1_1_4");
        fountain->setInt("pos_x", PLACE.x);
        fountain->setInt("pos_y", PLACE.y);
        const Ref<WTArray> decorations = makeRef<WTArray>();
        decorations->add(fountain);
        dynamic_cast<WTMap&>(*data.getValueForKey("grid_objs")).set("decorations", decorations);
    }}) {}
    // A long press picks it up; then one of the signs beside it is pressed, and the finger lifts so far beside its middle.
    void pickUpAndPress(std::size_t sign, Point beside = {}) {
        lookAt(PLACE);
        const Point at = map()->convertToWorldSpace(viewAt(PLACE)->getPosition()) + Point{0, 30};
        // Held for 1.5 seconds without moving, which picks the thing up where a short tap would
        // not.
        finger(TouchPhase::Began, at);
        pass(1.5f);
        finger(TouchPhase::Ended, at);
        pass(0.5f);
        // Of the two signs, 0 stores and 1 deletes. A failure here leaves this helper and not the
        // test that called it.
        ASSERT_EQ(operations().size(), 2u);
        const Point place = operations()[sign]->getParent()->convertToWorldSpace(operations()[sign]->getPosition());
        finger(TouchPhase::Began, place);
        // Half of the way first, so a slide off the sign is reported as a move before the finger
        // lifts.
        finger(TouchPhase::Moved, place + beside * 0.5f);
        finger(TouchPhase::Ended, place + beside);
        pass(0.5f);
    }
};

// Whoever slides off the sign has thought better of it.
TEST_F(ManipulationTest, ASignCountsOnlyWhereTheFingerLiftsOnIt) {
    // How far from its middle a sign can be pressed, at the present scale of the window. 5 points
    // beyond it must do nothing; 5 points within it, further down, must store the fountain.
    const float edge = 45 * PLAttributeWindow::getWindowScale();
    for (const std::size_t sign : {0u, 1u}) {
        for (const Point beside : {Point{edge + 5, 0}, Point{-200, 0}, Point{0, -edge - 5}}) {
            pickUpAndPress(sign, beside);
            EXPECT_TRUE(viewAt(PLACE));
            EXPECT_TRUE(controller()->getMovingObject()) << "it is still in the hand";
            EXPECT_FALSE(state()->getPopUpManager()->shouldRemovePopUp());
            // The fountain is still held after the failed press and has to be put down, or the
            // next round could not pick it up.
            controller()->putDownMovingObject();
            pass(0.5f);
        }
    }
    EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem("1_1_4"), 0);
    pickUpAndPress(0, {edge - 5, 0});
    EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem("1_1_4"), 1);
    EXPECT_FALSE(viewAt(PLACE));
}

// Pressed in the middle, the sign acts at once and without a question. Afterwards the map, the
// window and the saving must all be free of the fountain.
TEST_F(ManipulationTest, StoresADecoration) {
    pickUpAndPress(0);
    EXPECT_EQ(state()->getInventoryManager()->getInventoryCountForItem("1_1_4"), 1);
    EXPECT_FALSE(viewAt(PLACE));
    EXPECT_FALSE(window());
    EXPECT_FALSE(state()->isPostingDisabled());
}

TEST_F(ManipulationTest, DeletesADecorationAfterAQuestion) {
    // Declining first, since confirming removes the fountain that the other round needs. Either
    // way nothing may remain in the hand and saving has to go on.
    for (const bool sure : {false, true}) {
        pickUpAndPress(1);
        auto* question = dynamic_cast<PLDeleteObjectConfirm*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpDeleteObject));
        ASSERT_TRUE(question);
        EXPECT_TRUE(viewAt(PLACE));
        sure ? question->confirmButtonPressed() : question->closeByButton();
        pass(0.5f);
        EXPECT_EQ(viewAt(PLACE) == nullptr, sure);
        EXPECT_FALSE(controller()->getMovingObject());
        EXPECT_FALSE(state()->isPostingDisabled());
    }
}

// Compares the layout files with the classes that read them. Each mismatch is a failure of its own
// and the loop goes on, so one run shows them all.
TEST_F(OperationTest, LayoutsFitTheirClasses) {
    for (const char* file : {"PLAttributeWindow.ccbi", "PLUseLastCrop.ccbi"})
        for (const std::string& problem : LayoutReader().compare(file)) ADD_FAILURE() << file << ": " << problem;
}

}
