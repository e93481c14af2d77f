// What lies on the ground of each cell of the farm's map, sharp and small: a number in "final_Env.png", rows of pictures
// of 128 x 40 counted from 1, or 0 for nothing. The ground itself is painted by the scenery.
#pragma once

constexpr int TUFTS = 6, FLOWERS = 4, CLOVER = 4, PEBBLES = 4, VERGE = 4;
constexpr int TILE_PICTURES = TUFTS + FLOWERS + CLOVER + PEBBLES + VERGE;
constexpr int TILE_COLUMNS = 11, TILE_ROWS = (TILE_PICTURES + TILE_COLUMNS - 1) / TILE_COLUMNS;

constexpr unsigned mixedUp(int x, int y) {
    unsigned mixed = unsigned(x) * 0x9e3779b1u ^ unsigned(y) * 0x85ebca77u;
    mixed = (mixed ^ mixed >> 15) * 0x2c1b3c6du;
    mixed = (mixed ^ mixed >> 12) * 0x297a2d39u;
    return mixed ^ mixed >> 15;
}

constexpr int tilePicture(int x, int y) {
    const int chance = int(mixedUp(x, y) % 100), kind = int(mixedUp(x, y) / 100 % 97);
    // Where earth is painted; a road's own cells reach further, as a verge.
    const auto isEarth = [](int i, int j) {
        const int wide = i == 32 ? 1 : 0;          // where the lane meets the road
        return (i >= 33 && i <= 35) || (i >= 18 && i <= 35 && j >= 14 - wide && j <= 15 + wide);
    };
    if (isEarth(x, y)) return chance < 13 ? TUFTS + FLOWERS + CLOVER + 1 + kind % PEBBLES : 0;
    if (isEarth(x + 1, y) || isEarth(x - 1, y) || isEarth(x, y + 1) || isEarth(x, y - 1))
        return chance < 46 ? TUFTS + FLOWERS + CLOVER + PEBBLES + 1 + kind % VERGE : 0;
    if (x <= 18 && y >= 15 && y <= 22) return 0;   // the first fields and the lane along them
    // Clover and flowers grow in groups, tufts between them.
    const int group = int(mixedUp((x + kind % 3) / 5 + 40, (y + chance % 3) / 5 + 40) % 10);
    if (group < 2) return chance < 44 ? TUFTS + FLOWERS + 1 + kind % CLOVER : 0;
    if (group == 2) return chance < 30 ? TUFTS + 1 + kind % FLOWERS : 0;
    return chance < 9 ? 1 + kind % TUFTS : 0;
}
