// What lies on the ground of each cell of the farm's map, sharp and small: a number in "final_Env.png", a row of pictures
// of 128 x 40 counted from 1, or 0 for nothing. The ground itself is painted by the scenery.
#pragma once

constexpr int TUFTS = 6, FLOWERS = 4, CLOVER = 2, PEBBLES = 4, VERGE = 4;
constexpr int TILE_PICTURES = TUFTS + FLOWERS + CLOVER + PEBBLES + VERGE;

constexpr int tilePicture(int x, int y) {
    unsigned mixed = unsigned(x) * 0x9e3779b1u ^ unsigned(y) * 0x85ebca77u;
    mixed = (mixed ^ mixed >> 15) * 0x2c1b3c6du;
    mixed = (mixed ^ mixed >> 12) * 0x297a2d39u;
    mixed ^= mixed >> 15;
    const int chance = int(mixed % 100), kind = int(mixed / 100 % 97);
    const auto isRoad = [](int i, int j) { return i >= 32 || (i >= 18 && j >= 14 && j <= 16); };
    if (isRoad(x, y)) return chance < 13 ? TUFTS + FLOWERS + CLOVER + 1 + kind % PEBBLES : 0;
    if (isRoad(x + 1, y) || isRoad(x, y + 1) || isRoad(x, y - 1)) return chance < 55 ? TUFTS + FLOWERS + CLOVER + PEBBLES + 1 + kind % VERGE : 0;
    if (x <= 18 && y >= 15 && y <= 22) return 0;   // the first fields and the lane along them
    if (chance < 13) return 1 + kind % TUFTS;
    if (chance < 16) return TUFTS + 1 + kind % FLOWERS;
    return chance < 20 ? TUFTS + FLOWERS + 1 + kind % CLOVER : 0;
}
