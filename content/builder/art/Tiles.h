// Which picture of "final_Env.png" a cell of the farm's map shows: one row of 128 x 40, counted from 1.
#pragma once

constexpr int TILE_PICTURES = 13;

constexpr int tilePicture(int x, int y) {
    const bool across = y >= 14 && y <= 16 && x >= 18, down = x >= 32;
    if (across && x == 18) return y == 14 ? 12 : y == 16 ? 13 : 9;
    if (across && !down) return y == 14 ? 10 : y == 16 ? 11 : (x * 7 + y) % 5 ? 7 : 8;
    if (down) return x == 32 && !across ? 9 : (x * 7 + y * 3) % 6 ? 7 : 8;
    // Two greens in a checkered ground; a tuft or flowers where a fixed, uneven pattern puts them.
    const unsigned mixed = unsigned(x * 73 + y * 151 + x * y * 17) * 2654435761u >> 20;
    const int extra = mixed % 13 == 0 ? 2 : mixed % 29 == 1 ? 4 : 0;
    return 1 + extra + ((x + y) & 1);
}
