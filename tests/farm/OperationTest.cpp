#include "FieldsWorld.h"

#include "engine/Sprite.h"

namespace {

struct OperationTest : FieldsWorld {};

TEST_F(OperationTest, SicklesAndSeedsOverAllFields) {
    const std::vector<PLUIPllowPatch*> all = fields();
    ASSERT_EQ(all.size(), 6u);
    const int before = held(WHEAT), xp = player()->getExperience();
    shot("1-ripe");
    open(all[0]);
    shot("2-sickle");
    swipe(operation(SICKLE), all, false);
    frames(6);
    shot("3-cutting");
    finger(TouchPhase::Ended, middleOf(all[5]));
    seconds(0.4f);
    shot("4-flight");
    seconds(3);
    shot("5-empty");
    EXPECT_EQ(held(WHEAT), before + 12);
    EXPECT_EQ(player()->getExperience(), xp + 6);
    EXPECT_FALSE(state()->isPostingDisabled());
    EXPECT_FALSE(window());

    open(all[0]);
    shot("6-seeds");
    swipe(operation(WHEAT), all, false);
    shot("7-sowing");
    finger(TouchPhase::Ended, middleOf(all[5]));
    EXPECT_EQ(held(WHEAT), before + 6);
    open(all[0]);
    shot("8-timer");
    seconds(70);
    shot("9-half");
    seconds(60);
    shot("10-ripe-again");
}

}
