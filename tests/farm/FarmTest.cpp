#include "FarmWorld.h"

namespace {

struct FirstFarm : FarmWorld {
    FirstFarm() : FarmWorld({.window = true}) {}
};

TEST_F(FirstFarm, StandsOnTheMap) {
    shot("first");
    lookAt({9, 19});
    shot("fields");
    map()->setScale(0.7f);
    lookAt({15, 30});
    shot("low");
    lookAt({15, 50});
    shot("wide");
    lookAt({5, 5});
    shot("top");
    lookAt({37, 60});
    shot("far");
    lookAt({20, 60});
    shot("locked");
    EXPECT_TRUE(viewAt({9, 19}));
}

}
