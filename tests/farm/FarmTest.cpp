/*
 * Saves four pictures of the first farm for somebody to look at; nothing compares them.
 */
#include "FarmWorld.h"

namespace {

struct FirstFarm : FarmWorld {
    FirstFarm() : FarmWorld({.window = true}) {}
};

TEST_F(FirstFarm, LooksLikeAFarm) {
    shot("start");
    lookAt({9, 19});
    tapCell({9, 19});
    shot("tap");
    lookAt({31, 20});
    shot("road");
    lookAt({26, 9});
    shot("barn");
}

}
