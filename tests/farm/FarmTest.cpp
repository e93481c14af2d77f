#include "FarmWorld.h"
#include "VGObject.h"
#include "engine/Touch.h"

namespace {

struct FirstFarm : FarmWorld {
    FirstFarm() : FarmWorld({.window = true}) {}
};

TEST_F(FirstFarm, LooksLikeAFarm) {
    lookAt({17, 22});
    const auto put = [&](const char* key, GridPoint cell) {
        const auto finger = makeRef<Touch>(0, pointOf(cell));
        controller()->createAndProposeUIObject(VGObject::getObjectForKey(key), kObjectDecoration, finger);
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
        controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell, true);
    };
    for (int x = 15; x < 21; ++x) put("1_1_1", {x, 19}), put("1_1_1", {x, 25});
    for (int y = 20; y < 25; ++y) put("1_1_1", {15, y}), put("1_1_1", {20, y});
    put("1_1_4", {18, 23});
    put("1_1_7", {25, 23});
    shot("fence");
    press(pointOf({20, 22})-Point{0,5});
    seconds(0.6f);
    move(pointOf({20, 22})-Point{0,5}+Point{2,0});
    move(pointOf({20, 22})-Point{0,5}+Point{80,0});
    move(pointOf({22, 22})-Point{0,5});
    frames(4);
    shot("fence-drag");
}

}
