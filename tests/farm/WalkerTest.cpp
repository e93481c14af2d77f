// Characters that walk onto the farm: how long it takes, where they end, when they leave.
#include "FarmWorld.h"

#include "PLNpcVisitorUI.h"
#include "PLUIFeaturedItem.h"
#include "PLVGPathPoints.h"
#include "PLWalkAnimationUI.h"
#include "PLWalkCharacterUI.h"
#include "engine/Menu.h"

namespace {

// Puts walking characters on the map of a running farm and checks where they stand, how they are
// layered and when they leave. Walker turns the callbacks of the walking code into counters, so a
// test lets some seconds pass and then reads which events came. The visitor tests take another
// road: three visitors come from JSON, a test changes a model, and loadNPCs then puts them on the
// map anew.
struct Walker : PLWalkCharacterUI {
    int steps = 0, arrived = 0, tapped = 0, left = 0;
    pl_kObjectType getObjectType() const override { return kObjectNpcVisitor; }
    void comingPathCallback() override { ++steps; }
    void goingPathCallback() override { ++steps; }
    void reachedAtdestination() override { ++arrived; setNpcVisitorState(kVisitorStanding); }
    void leavingFarmCallback() override { ++left; PLWalkCharacterUI::leavingFarmCallback(); }
    void handleTouch() override { ++tapped; }
};

// Points are grid cells in the order of walking, not pixels; at() below gives the pixel position
// of a cell.
Ref<WTArray> path(std::initializer_list<GridPoint> cells) {
    const auto points = makeRef<WTArray>();
    for (const GridPoint cell : cells) points->addValue(makeRef<PLVGPathPoints>(cell.x, cell.y));
    return points;
}

class WalkerTest : public FarmWorld {
protected:
    // The map's children keep the walker once the local reference ends, so the plain pointer holds
    // while he is on the map. Tests that look at him after he has left need a Ref of their own.
    Walker* add() {
        const auto walker = makeRef<Walker>();
        map()->addChild(walker);
        return walker;
    }
    static Point at(GridPoint cell) { return Settings::getPositionAt(controller()->getBackgroundTMXLayer(), cell); }
};

TEST_F(WalkerTest, WalksInStandsAndWalksOutPassingBehindAndBeforeThings) {
    const Ref<Walker> walker = add();
    // The second list is the way in, the first the way out: he comes from 26 by 24 to 18, and
    // later goes from 18 by 20 to 24.
    walker->setPaths(path({{20, 20}, {20, 24}}), path({{20, 24}, {20, 18}}), 600);
    walker->setPosition(at({20, 26}));
    // The time for going covers the leg between the two points of the way out and one fixed second
    // more.
    EXPECT_NEAR(walker->goingTotalTime(), 1 + walker->calculateTime(at({20, 20}), at({20, 24})), 0.001);
    const float distance = (at({20, 18}) - at({20, 26})).length();
    EXPECT_NEAR(walker->calculateRequiredTime(at({20, 18})), distance / 200, 0.001);

    walker->characterComing(0);
    // At 200 a second this is half the way, about cell 22 of the eight cells from 26 to 18. The
    // order taken here is compared with the one at the end.
    seconds(distance / 400);
    const int farther = walker->getZOrder();
    seconds(distance / 400 + 0.2f);
    EXPECT_EQ(walker->steps, 2);
    EXPECT_EQ(walker->arrived, 1);
    EXPECT_LT((walker->getPosition() - at({20, 18})).length(), 1);
    EXPECT_LT(walker->getZOrder(), farther);             // smaller y is farther away

    walker->characterGoing();
    // The way out is six cells against eight on the way in, so the same time is enough.
    seconds(distance / 200 + 0.2f);
    EXPECT_EQ(walker->left, 1);
    EXPECT_EQ(walker->getParent(), nullptr);
}

TEST_F(WalkerTest, WithoutAPathItIsThereOrGoneAtOnce) {
    const Ref<Walker> walker = add();
    walker->setWalkingSpeed(0);                          // no speed counts as the usual one
    EXPECT_NEAR(walker->calculateTime({0, 0}, {100, 0}), 1, 0.001);
    EXPECT_EQ(walker->goingTotalTime(), 1);
    // No time is played before the next check, so the arrival has to be reported within this call.
    walker->characterComing(0);
    EXPECT_EQ(walker->arrived, 1);
    walker->characterGoing();
    EXPECT_EQ(walker->getParent(), nullptr);
}

TEST_F(WalkerTest, TheFigureIdlesShowsItsWishAndLeavesAfterJoy) {
    const Ref<Walker> walker = add();
    const Ref<PLWalkAnimationUI> figure = PLWalkAnimationUI::getInstance("Peddler.ccbi", "");
    ASSERT_TRUE(figure);
    // The figure hands a press and the end of its joy to the walker, so it has to be his child
    // before either happens.
    walker->addChild(figure);
    figure->addIdleAnimation("Idle3", 0);
    figure->addIdleAnimation("Idle2", 1);
    figure->changeState("Idle1");
    figure->completedAnimationSequenceNamed("Idle1");
    EXPECT_EQ(figure->getState(), "Idle1");              // not asked to vary
    figure->enableRandomIdleAnimPlay(true);
    // Of the two additions the one given 1 must be chosen and the one given 0 passed over, or the
    // next check would depend on luck.
    figure->completedAnimationSequenceNamed("Idle1");
    EXPECT_EQ(figure->getState(), "Idle2");

    Node* bubble = memberOf(figure, "bubbleNode_");
    figure->showBubbleNode("");
    EXPECT_FALSE(bubble->isVisible());
    figure->showBubbleNode("3_1_1");
    EXPECT_TRUE(bubble->isVisible());

    figure->walkPressed();
    EXPECT_EQ(walker->tapped, 1);
    // Nobody calls characterGoing here: the end of this animation alone makes him leave.
    figure->completedAnimationSequenceNamed("Happy");
    EXPECT_EQ(walker->left, 1);
}

TEST_F(WalkerTest, TheMailboxSignPulsesUntilItIsHidden) {
    auto* mailbox = dynamic_cast<PLUIFeaturedItem*>(viewAt({30, 13}));
    ASSERT_TRUE(mailbox);
    Node* sign = mailbox->getImageNode()->getChildren().at(0);
    EXPECT_FALSE(sign->isVisible());
    mailbox->showNotificationSprite(true, "blinking_sp.png");
    // The sign has to be caught while it is large, so this moment is bound to the rhythm of the
    // pulse.
    seconds(0.4f);
    EXPECT_TRUE(sign->isVisible());
    EXPECT_GT(sign->getScaleX(), 1.1f);
    mailbox->showNotificationSprite(false, "");
    EXPECT_FALSE(sign->isVisible());
}

// Three visitors, who change places beside the road every twenty seconds.
class VisitorsTest : public FarmWorld {
protected:
    VisitorsTest() : FarmWorld({.change = withVisitors, .game = sourceFolder() + "/build/deployment/farms/level10.json"}) {}

    static void withVisitors(WTMap& data) {
        data.set("npc_visitors", Ref<WTArray>::adopt(WTJsonUtil::createWTArrayFromString(R"([
            {"cid":"1","meta_id":"2_8_1","pos_x":18,"pos_y":15,"item_meta_id":"3_2_3","coins":40,"quantity":4,"status":1,"arrival_time":1},
            {"cid":"2","meta_id":"2_8_2","pos_x":18,"pos_y":16,"item_meta_id":"3_2_1","coins":40,"quantity":4,"status":1,"arrival_time":1},
            {"cid":"3","meta_id":"2_8_3","pos_x":17,"pos_y":15,"item_meta_id":"3_2_2","coins":40,"quantity":4,"status":1,"arrival_time":1}])")));
    }
};

TEST_F(VisitorsTest, TheyStandInTheFirstPictureWhereTheyStay) {
    PLNpcVisitorManager* manager = state()->getNPCVisitorManager();
    for (const int row : {17, 18}) {
        // In the first round this is also the cell of the third visitor, 17 and 15, so two share
        // it; the second round puts him back on 18.
        manager->getNPCVisitors()->getValueAtIndex<PLNpcVisitorModel>(0)->setLocation({row, 15});
        manager->loadNPCs();                          // as with each farm
        std::vector<std::pair<const Node*, Point>> places;
        for (const Ref<Node>& child : map()->getChildren())
            if (const auto* visitor = dynamic_cast<const PLNpcVisitorUI*>(child.get()))
                places.emplace_back(visitor->getWalkAnimation(), visitor->getWalkAnimation()->getPosition());
        // Three in the second round too: loading again must not leave the earlier visitors on the
        // map.
        ASSERT_EQ(places.size(), 3u);
        frames(2);
        for (const auto& [figure, place] : places) EXPECT_EQ(figure->getPosition(), place);
    }
}

TEST_F(VisitorsTest, WhoWasOnTheRoadWhenTheGameWasLeftIsThereAnHourLater) {
    PLNpcVisitorManager* manager = state()->getNPCVisitorManager();
    for (const int row : {17, 18}) {
        auto* model = manager->getNPCVisitors()->getValueAtIndex<PLNpcVisitorModel>(0);
        model->setLocation({row, 14});
        // He sets out a second from now, so after the five seconds below he is still on the road.
        model->setArrivalTime(Clock::now() + 1);
        manager->loadNPCs();
        seconds(5);
        const PLNpcVisitorUI* visitor = nullptr;
        for (const Ref<Node>& child : map()->getChildren())
            if (const auto* one = dynamic_cast<const PLNpcVisitorUI*>(child.get()); one && one->getVisitor() == model) visitor = one;
        ASSERT_TRUE(visitor);
        const Point road = visitor->getPosition();
        manager->renewAfterPause();                   // a second changes nothing
        EXPECT_EQ(visitor->getPosition(), road);
        EXPECT_EQ(visitor->getNpcVisitorState(), kVisitorWalking);
        // No frames are played after this, so only renewAfterPause can bring him to his place.
        Clock::advance(3600);
        manager->renewAfterPause();
        EXPECT_EQ(visitor->getNpcVisitorState(), kVisitorStanding);
        const Point place = visitor->getPosition(), figure = visitor->getWalkAnimation()->getPosition();
        EXPECT_NEAR(place.x, Settings::getPositionAt(GridPoint{row, 14}).x + 55, 0.01f);
        // The figure stands to the left of its visitor's own position in row 17, but not in row
        // 18.
        EXPECT_EQ(figure.x < 0, row == 17);
        seconds(1);                                   // nor does he walk on
        EXPECT_EQ(visitor->getPosition(), place);
        EXPECT_EQ(visitor->getWalkAnimation()->getPosition(), figure);
    }
}

TEST_F(VisitorsTest, WhoStandsBehindAnotherLooksOverHisShoulder) {
    // The figure's position is relative to its visitor, so only the sum of both can be compared
    // between visitors.
    const auto feet = [](const PLNpcVisitorUI* visitor) { return visitor->getPosition() + visitor->getWalkAnimation()->getPosition(); };
    std::size_t standing = 0;
    for (int look = 0; look < 120; ++look) {
        // 120 looks make 600 seconds, so with a change every twenty seconds each stay is seen
        // about four times.
        seconds(5);
        std::vector<const PLNpcVisitorUI*> visitors;  // as they are drawn, the hindmost first
        for (const Ref<Node>& child : map()->getChildren())
            if (const auto* visitor = dynamic_cast<const PLNpcVisitorUI*>(child.get());
                visitor && visitor->getNpcVisitorState() == kVisitorStanding)
                visitors.push_back(visitor);
        standing += visitors.size();
        for (std::size_t i = 0; i < visitors.size(); ++i)
            for (std::size_t before = i + 1; before < visitors.size(); ++before) {
                // The first of the pair is drawn earlier and so stands behind; a positive y means
                // that he is higher up.
                const Point apart = feet(visitors[i]) - feet(visitors[before]);
                EXPECT_GE(std::abs(apart.x), 30) << "look " << look;
                // Up to 60 apart sideways, the hind one must be more than 35 higher: 45 and 40
                // will do, 45 and 20 will not.
                EXPECT_TRUE(std::abs(apart.x) > 60 || apart.y > 35) << "look " << look;
            }
    }
    // Looks that find nobody standing would pass unnoticed; at most 360 can be counted, three in
    // each look.
    EXPECT_GT(standing, 200u);
}

}
