#include "FarmWorld.h"

namespace {

struct FirstFarm : FarmWorld {
    FirstFarm() : FarmWorld({.window = true}) {}
};

TEST_F(FirstFarm, StandsOnTheMap) {
    shot("first");
    EXPECT_TRUE(viewAt({9, 19}));
}

}
