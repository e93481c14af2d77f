// The ground of the farm and what belongs to no catalogue row: tiles, the empty patch, border stones, marks around moved
// objects, the mine, boxes and signs.
#include "Map.h"
#include "Animals.h"
#include "Buildings.h"
#include "FarmGround.h"
#include "Tiles.h"
#include <algorithm>
#include <cmath>

namespace art {
using namespace look;

namespace {

// Each in the middle of its cell, where whatever stands on the cell hides it whole.
Canvas tiles() {
    // The loops below fill the sheet from left to right and row by row, so their order is the
    // numbering of the tiles. The five counts together must fit into TILE_COLUMNS * TILE_ROWS, or
    // the last tiles land below the canvas.
    Canvas c(128 * TILE_COLUMNS, 40 * TILE_ROWS);
    constexpr double middle = 64;
    int number = 0;
    // Draws the next tile: the body works in coordinates from 0 to 128 and 0 to 40, and the clip
    // keeps it from spilling into a neighbour's place. The number goes up only after the drawing,
    // so the first tile is 0.
    const auto picture = [&](const std::function<void()>& body) {
        const Matrix place = Matrix::move(number % TILE_COLUMNS * 128, number / TILE_COLUMNS * 40);
        c.in(place, [&] { c.clipped(Path::rect(0, 0, 128, 40), body); });
        ++number;
    };
    // Scatters without a random number, so that each build gives the same picture: the fraction of
    // k * step + 0.21 is stretched over the range. For k = 1, step 0.618 and -18 to 18 it is
    // 0.828, which gives 11.8. Calls for x and y use different steps, or the points would lie on
    // one slanting line.
    const auto spot = [](int k, double step, double from, double to) { return from + std::fmod(k * step + 0.21, 1.0) * (to - from); };
    for (int k = 0; k < TUFTS; ++k)
        picture([&] {
            const double dx = spot(k, 0.618, -18, 18), y = spot(k, 0.382, 17, 27);
            tuft(c, middle + dx, y, 9 + k % 3 * 1.5, rgb(0x74ab39)), tuft(c, middle + dx + 11, y + 3, 7, rgb(0x7fb642));
            if (k % 3 == 0) tuft(c, middle + dx - 12, y + 4, 6, rgb(0x7fb642));
        });
    for (int k = 0; k < FLOWERS; ++k)
        picture([&] {
            // One colour for each tile, read with k and no remainder: FLOWERS may be four at most
            // unless this list grows with it.
            const Color petals[] = {WHITE, rgb(0xffe98f), WHITE, rgb(0xfbd3e6)};
            const double dx = spot(k, 0.618, -14, 14);
            tuft(c, middle + dx + 3, 27, 7, rgb(0x74ab39));
            flower(c, middle + dx, 20, 8, petals[k]), flower(c, middle + dx + 12, 25, 6.5, petals[k]);
            if (k % 2) flower(c, middle + dx - 10, 25, 6, petals[k]);
        });
    for (int k = 0; k < CLOVER; ++k)
        picture([&] {
            c.soft(middle, 21, 36, 9, rgb(0x5f9f2c, 0.3), 0.7);
            for (int n = 0; n < 13; ++n) {
                // Counting on with k * 13 gives each tile leaves of its own instead of the same
                // thirteen again. The further a leaf is from the middle, the more it is pushed up
                // or down, by 2.6 at the outer end, odd ones up and even ones down.
                const double px = middle + spot(n + k * 13, 0.618, -32, 32),
                             y = spot(n + k * 13, 0.7548777, 13, 29) + std::abs(px - middle) * (n % 2 ? -0.08 : 0.08),
                             r = 2.7 + n % 3 * 0.5;
                // Three leaflets around the point, one above and two below; y grows downwards, so
                // the negative one is the upper.
                for (const auto& [dx, dy] : {std::pair{0.0, -0.62}, std::pair{-0.86, 0.3}, std::pair{0.86, 0.3}})
                    c.fill(Path::ellipse(px + dx * r, y + dy * r, r * 0.86, r * 0.62), n % 3 ? rgb(0x6cab34) : rgb(0x9dd45c));
            }
            // Tile k gets k blossoms, so the first one is leaves only.
            for (int n = 0; n < k; ++n) {   // some of it blossoms
                const double px = middle + spot(n * 5 + k, 0.445, -24, 24), y = spot(n * 5 + k, 0.618, 13, 25);
                c.fill(Path::ellipse(px, y, 2.6, 2.3), rgb(0xcf8fb0)), c.fill(Path::ellipse(px - 0.2, y - 0.7, 2, 1.5), rgb(0xf7dbe8));
            }
        });
    for (int k = 0; k < PEBBLES; ++k)
        picture([&] {
            // Two or three stones by turns. Because there are never more than three, k * 3 + n
            // gives no two stones the same number, and so no two the same place in the row.
            for (int n = 0; n < 2 + k % 2; ++n) {
                const double px = middle + spot(k * 3 + n, 0.618, -30, 30), y = spot(k * 3 + n, 0.445, 12, 28), r = 3 + (k + n) % 3;
                c.fill(Path::ellipse(px + 0.6, y + 1, r, r * 0.5), rgb(0xa98556, 0.8)),
                    c.fill(Path::ellipse(px, y, r * 0.92, r * 0.46), rgb(0xefd9b0));
            }
        });
    for (int k = 0; k < VERGE; ++k)
        picture([&] {
            // Four tufts to a tile, numbered on from tile to tile as with the clover, and growing
            // from 8 to 11 in the order they are painted.
            for (int n = 0; n < 4; ++n)
                tuft(c, middle + spot(k * 4 + n, 0.618, -34, 34), spot(k * 4 + n, 0.755, 14, 30), 8 + n,
                    n % 2 ? rgb(0x74ab39) : rgb(0x83ba43));
        });
    return c;
}

// One corner of the frame around a moved object: white, for the game colours it. Drawn for one cell, and scaled up for two; whatever is
// larger has one of its own, drawn for four cells, whose line is no thicker.
void addCorner(Pictures& to, const std::string& name, Point tip, Point a, Point b) {
    // Places grow with the number of cells, but the widths of line and rim are handed in apart
    // from them. That is how the wide corner is four times as large while its line goes only from
    // 3.8 to 9.
    const auto draw = [=](Canvas& c, double cells, double line, double rim) {
        // For "h-bottom" the tip {27, 22} lands on (33, 26) in the small picture of 60 x 32, and
        // on (132, 104) in the wide one of 240 x 128.
        const auto at = [=](Point p) { return Point{(tip.x + 6 + p.x) * cells, (tip.y + 4 + p.y) * cells}; };     // with room for the rim
        const Path path = Path::lines({at(a), at({0, 0}), at(b)});
        // The dark stroke lies below and is wider by the rim on both sides: 3.8 + 2 * 1.3 = 6.4.
        // It has to come first, or it would cover the white.
        c.stroke(path, rgb(0x3c1e0a, 0.85), line + 2 * rim);
        c.stroke(path, WHITE, line);
    };
    to.addFine(name + ".png", 60, 32, [=](Canvas& c) { draw(c, 1, 3.8, 1.3); });
    to.addSharp(name + "_wide.png", [=] {
        Canvas c(240, 128);
        draw(c, 4, 9, 2.4);
        return c;
    });
}

Canvas line(int w, int h) {
    Canvas c(w, h);
    c.fill(Path::round(0, 0, w, h, 3), rgb(0xffffff, 0.9));
    return c;
}

Canvas stone(int number) {
    // The remainders of the number by 2, 3 and 4 are mixed so that few drawings give many stones.
    // Number 5 has the third grey, a stone behind, a front one of 38 x 29 and the mushroom, but
    // neither tuft nor flower.
    Canvas c(64, 44);
    const Color greys[] = {rgb(0xa9a6a3), rgb(0xb8ada0), rgb(0x9aa2a8)};
    const Color grey = greys[number % 3];
    c.soft(33, 37, 30, 7, SHADE, 0.2);
    // A stone whose lower left corner is x, y. The whole body is filled dark, then the lit face
    // and a gleam are laid on its left, so the right stays in shade. The face reaches 2 beyond the
    // outline, which is why it needs the clip.
    const auto rock = [&](double x, double y, double w, double h, Color color) {
        const Path body = Path::blob({{x, y}, {x + w * 0.06, y - h * 0.6}, {x + w * 0.34, y - h}, {x + w * 0.72, y - h * 0.88},
            {x + w, y - h * 0.36}, {x + w * 0.94, y}});
        c.fill(body, darker(color, 0.28));
        c.clipped(body, [&] {
            c.fill(Path::blob({{x - 2, y - 4}, {x, y - h * 0.7}, {x + w * 0.34, y - h - 2}, {x + w * 0.66, y - h * 0.8},
                       {x + w * 0.58, y - h * 0.3}}),
                color);
            c.fill(Path::blob({{x + w * 0.12, y - h * 0.5}, {x + w * 0.32, y - h * 0.86}, {x + w * 0.5, y - h * 0.74},
                       {x + w * 0.3, y - h * 0.5}}),
                lighter(color, 0.3));
        });
    };
    // The smaller stone is painted before the large one, which overlaps it. Numbers 3 and 7 go
    // without.
    if (number % 4 != 3) rock(26, 38, 32, 22 + number % 3 * 3, darker(grey, 0.05));
    rock(6, 40, 34 + number % 2 * 4, 26 + number % 4 * 3, grey);
    if (number % 3 == 1) tuft(c, 50, 41, 13);
    if (number % 4 == 2) flower(c, 12, 39, 10, rgb(0xffffff));
    if (number == 5) c.emoji("🍄", 51, 33, 16);
    return c;
}

// Land that is not yet the player's: what grows low on a plot of 8 x 8 cells. The trees above it are pictures of their own,
// which the game spreads. It ends in grass and not in a line. A finger must find it on all its cells.
void undergrowth(Canvas& c) {
    // The near corner of the plot is at the middle of the lower edge. At 128 x 40 for a cell, 8 x
    // 8 cells take 1024 x 320, and the 32 left above are room for what grows on the far ones.
    const Ground g{512, 352};
    footing(c, g, 8);
    // A place along one side of the plot in cells, from 0.3 to 7.7, so that plants keep off its
    // border. For k = 0 it is 0.3 + 0.13 * 7.4 = 1.26.
    const auto spread = [](int k, double step) { return 0.3 + std::fmod(k * step + 0.13, 1.0) * 7.4; };
    std::vector<Point> places;
    for (int k = 0; k < 170; ++k) places.push_back({spread(k, 0.7548777), spread(k, 0.5698403)});
    // The larger the sum of both coordinates, the further back the place; those are painted first,
    // so that nearer plants overlap them.
    std::sort(places.begin(), places.end(), [](Point a, Point b) { return a.x + a.y > b.x + b.y; });
    // The shade of all places is laid down before the first plant, for otherwise the shade of a
    // near plant would darken those behind it.
    for (const Point place : places) c.soft(g.at(place.x, place.y).x, g.at(place.x, place.y).y, 44, 14, rgb(0x2a5a1e, 0.13), 0.8);
    for (int k = 0; k < int(places.size()); ++k) {
        const Point p = g.at(places[k].x, places[k].y);
        // After the sorting k counts from back to front, so bushes, one in five, are mixed through
        // the whole depth of the plot.
        if (k % 5 == 1) bush(c, p.x, p.y, 22 + k % 4 * 4, k % 2 ? rgb(0x78b242) : rgb(0x5c9a34));
        else tuft(c, p.x, p.y, 15 + k % 3 * 4, rgb(0x4f8c2c)), tuft(c, p.x + 13, p.y + 3, 13, rgb(0x6fae3a));
        if (k % 11 == 0) flower(c, p.x - 8, p.y - 2, 10, k % 2 ? rgb(0xf6e3ff) : rgb(0xfff3c0));
    }
}

// What stands on 2 x 2 cells of it: three of each kind, the low ones for the forest's edge.
enum Grove { PINES, MIXED, LEAFY, LOW };

void grove(Canvas& c, Grove kind, int number) {
    // Both heights leave 6 pixels below the near corner: wildLand cuts the low groves at 124 and
    // the others at 182. A change of either place needs the other one changed too.
    const Ground g{127, kind == LOW ? 118.0 : 176.0};
    const Point middle = g.at(1, 1);
    c.soft(middle.x, middle.y, 126, 42, rgb(0x2a5a1e, kind == LOW ? 0.26 : 0.4), 0.85);
    struct Plant { double i, j; int k; };
    std::vector<Plant> plants;
    // The most there can be, for places too far to the side are dropped below. The middle one of
    // the three tall groves of a kind tries eight, the others seven.
    const int count = kind == LOW ? 9 : 7 + number % 2;
    for (int k = 0; k < count; ++k) {
        // A place along one side of the 2 x 2 cells, from 0.22 to 1.78. Number and kind shift the
        // start of the row, so that each grove is spread differently; both coordinates use the
        // same start with a step of their own.
        const auto share = [&](double step) { return 0.22 + std::fmod((k + number * 5 + kind * 17) * step + 0.31, 1.0) * 1.56; };
        // Low ones keep off the far corner, or they would reach over the open land behind them.
        const double side = kind == LOW ? 0.7 : 1;
        // A large difference of i and j means the left or right corner, where the picture has the
        // least room before it is cut off, so such plants are left out. The test is made before
        // the shrinking: a low plant at 1.78 ends up at 1.25.
        if (const double i = share(0.7548777), j = share(0.5698403); std::abs(i - j) < 1.4) plants.push_back({i * side, j * side, k});
    }
    // From back to front, as in the undergrowth. Each plant keeps its k, so its kind and size do
    // not depend on its place in this order.
    std::sort(plants.begin(), plants.end(), [](const Plant& a, const Plant& b) { return a.i + a.j > b.i + b.j; });
    const Color leaves[] = {rgb(0x5f9f3a), rgb(0x74b040), rgb(0x4f8f38), rgb(0x86bd46)};
    const Color needles[] = {rgb(0x2c6a3c), rgb(0x3f8444), rgb(0x245c38), rgb(0x4f9548)};
    for (const auto& [i, j, k] : plants) {
        const Point p = g.at(i, j);
        // Decides size and colour, while k decides the kind of plant in tall groves: the seventh
        // and eighth are bushes. Of the first six, PINES has pines only, MIXED has a pine for even
        // k and a leafy tree for odd k, and LEAFY has one pine, at k = 2.
        const int look = k * 3 + number;
        shadow(c, p.x + 6, p.y, 26, 7);
        if (kind == LOW) {
            if (look % 4 == 0) pine(c, p.x, p.y, 44 + k % 3 * 5, needles[look % 2 * 2 + 1]);
            else bush(c, p.x, p.y + 2, 34 + look % 3 * 7, leaves[look % 4]);
        } else if (k > 5) {
            bush(c, p.x, p.y + 2, 40 + look % 3 * 6, leaves[(look + 1) % 4]);
        } else if (kind == LEAFY ? k != 2 : kind == MIXED && k % 2) {
            const double size = 35 + look % 3 * 4;
            // The trunk comes before the crown, which then hides its upper end. It reaches one
            // pixel below the foot, into the shadow, so that the tree does not seem to float.
            c.fill(Path::rect(p.x - 5, p.y - 40, 10, 41), rgb(0x7a5034));
            crown(c, p.x, p.y - 30 - size, size, size * 0.92, leaves[look % 4]);
        } else pine(c, p.x, p.y, 92 + look * 7 % 5 * 8, needles[look % 4]);
    }
}

// All in one picture, so that a forest takes few draw calls: below the undergrowth the groves in rows of four, each in a place of
// 254 x 182, the low ones of 254 x 124, with two pixels between them.
Canvas wildLand() {
    // The height is the undergrowth's 352, two pixels of gap, two steps of 184 and the last row's
    // 182: 904. Whoever cuts the groves out of the picture depends on these places.
    Canvas c(1024, 904);
    c.clipped(Path::rect(0, 0, 1024, 352), [&] { undergrowth(c); });
    // A row holds four groves but a kind has three, so kinds run on over the row's end: k = 3 is
    // the first MIXED one, at the end of the first row. k = 8 is the last LEAFY one and shares the
    // third row with the low ones, which is why the height of the clip depends on the kind and not
    // on the row.
    for (int k = 0; k < 12; ++k)
        c.in(Matrix::move(k % 4 * 256, 354 + k / 4 * 184),
            [&] { c.clipped(Path::rect(0, 0, 254, k / 3 == LOW ? 124 : 182), [&] { grove(c, Grove(k / 3), k % 3); }); });
    return c;
}

Canvas dust() {
    Canvas c(80, 64);
    // Four soft puffs that overlap into one cloud, each a little flatter than wide.
    for (const auto& [x, y, r] : {std::array{22, 42, 20}, std::array{56, 42, 21}, std::array{40, 28, 24}, std::array{40, 46, 18}})
        c.soft(x, y, r, r * 0.86, rgb(0xf1e3c6, 0.85), 0.45);
    return c;
}

Canvas mine() {
    Canvas c(330, 220);
    c.soft(176, 198, 150, 20, SHADE, 0.6);
    // A grassy knoll that runs out into the meadow, and the rock that was laid bare around the entrance.
    const Path hill =
        Path::blob({{10, 206}, {34, 168}, {60, 112}, {96, 50}, {150, 14}, {208, 28}, {252, 84}, {290, 152}, {322, 206}, {165, 214}});
    c.fill(hill, Paint::linear(rgb(0x9fd152), rgb(0x5f9f2f), {70, 40}, {290, 190}));
    // The clip lets light, shade and tufts be strewn over the whole rectangle; whatever falls
    // beside the knoll is not seen.
    c.clipped(hill, [&] {
        c.soft(120, 40, 92, 52, rgb(0xc5ea78, 0.6), 1), c.soft(286, 176, 70, 70, rgb(0x3f7a22, 0.4), 1);
        for (int k = 0; k < 26; ++k)
            tuft(c, 20 + std::fmod(k * 0.618, 1.0) * 290, 30 + std::fmod(k * 0.7548777, 1.0) * 170, 10 + k % 3 * 2,
                k % 2 ? rgb(0x5f9a30) : rgb(0x8ac04a));
    });
    // Kept as a list because it is used twice: as the outline of the rock, and further down as the
    // line the grass follows. Points 1 to 7 are the upper edge from left to right, the others the
    // foot. Points added or moved change the grass too.
    const std::vector<Point> bare{
        {66, 206}, {72, 160}, {86, 116}, {112, 78}, {158, 62}, {206, 76}, {234, 112}, {262, 156}, {276, 206}, {165, 210}};
    const Path rock = Path::blob(bare);
    c.fill(rock, rgb(0x5c4a38));
    // The same shape once more, lighter and shifted by 1 and 4, leaves a dark line along the upper
    // edge.
    c.in(Matrix::move(1, 4), [&] { c.fill(rock, rgb(0x8d7358)); });
    c.clipped(rock, [&] {
        for (const auto& [x, y, r, color] : {std::tuple{84, 190, 32, rgb(0xa98c6c)}, std::tuple{88, 146, 30, rgb(0xb89b7a)},
                 std::tuple{112, 104, 32, rgb(0xc4a888)}, std::tuple{160, 82, 34, rgb(0xb89b7a)}, std::tuple{210, 104, 30, rgb(0x9c8164)},
                 std::tuple{238, 142, 30, rgb(0x93795d)}, std::tuple{256, 184, 32, rgb(0x876d53)}}) {
            // x and y lie a little above the middle of the stone, and r sets its size: for 84,
            // 190, 32 the left is 52, the top 167.6, and it is 64 wide and 48 high. The stones
            // overlap each other and the outline, so the order of the list and the clip both
            // matter.
            const double left = x - r, top = y - r * 0.7, w = r * 2, h = r * 1.5;
            c.outlined(Path::polygon({{left, top + h * 0.4}, {left + w * 0.3, top}, {left + w * 0.8, top + h * 0.08},
                           {left + w, top + h * 0.6}, {left + w * 0.7, top + h}, {left + w * 0.16, top + h * 0.9}}),
                color, rgb(0x6d573f), 3);
            c.fill(Path::polygon({{left + 3, top + h * 0.4}, {left + w * 0.3, top + 2}, {left + w * 0.78, top + h * 0.1},
                       {left + w * 0.4, top + h * 0.34}}),
                lighter(color, 0.2));
        }
    });
    // Two rounds, first the dark tufts and then the green ones. In a single round the shade of a
    // tuft would fall on the green of the one before it.
    for (const bool shade : {true, false})  // grass hangs over its upper edge
        for (std::size_t n = 1; n < 7; ++n)
            for (int k = 0; k < 6; ++k) {
                // Six steps on the piece of the curve between points n and n + 1; the outer two
                // points only give it its bend. With n up to 6 the last one read is bare[8], still
                // inside the list of ten.
                const Point p = onCurve(bare[n - 1], bare[n], bare[n + 1], bare[n + 2], k / 6.0);
                // The first term lets the fringe start thin at the lower left: 1, 2, 3 and so on
                // along the first piece. Later the second term is the smaller one and varies the
                // size between 5.5 and 9.7. The other value runs from 0 on the lit left to 1 on
                // the shaded right: 0.27 at (72, 160), and held at 1 at (262, 156).
                const double r = std::min(1.0 + n * 6.0 + k - 6, 5.5 + (k * 5 + int(n) * 3) % 4 * 1.4),
                             far = std::clamp((p.x + p.y * 0.5 - 90) / 230, 0.0, 1.0);
                if (shade) c.fill(Path::ellipse(p.x + 1, p.y + 3, r, r * 0.9), rgb(0x5a4c30));
                else c.fill(Path::ellipse(p.x, p.y - 1, r, r * 0.9), mix(rgb(0x9bcf50), rgb(0x64a232), far));
            }
    // The posts stand on the two upright sides of this hole, at 108 and 208, and the beam is
    // painted after them so that it lies on their upper ends.
    const Path hole = Path().move(108, 204).line(108, 140).quad(112, 96, 158, 94).quad(204, 96, 208, 140).line(208, 204).close();
    c.fill(hole, Paint::down(rgb(0x2a1a10), rgb(0x4a301c), 94, 204));
    for (const double x : {108.0, 208.0})
        c.stroke(Path::lines({{x, 204}, {x, 122}}), WOOD_EDGE, 15), c.stroke(Path::lines({{x - 2, 204}, {x - 2, 122}}), WOOD_LIGHT, 9);
    c.stroke(Path::lines({{94, 112}, {222, 112}}), WOOD_EDGE, 17);
    c.stroke(Path::lines({{94, 110}, {222, 110}}), WOOD_LIGHT, 10);
    c.fill(Path::circle(158, 111, 14), WOOD_EDGE), c.emoji("⛏", 158, 111, 22);
    // The rails spread towards the viewer: the left one runs from 138 to 158 - 20 * 1.6 = 126, the
    // right one from 178 to 190.
    for (const double x : {138.0, 178.0}) c.stroke(Path::lines({{x, 170}, {158 + (x - 158) * 1.6, 212}}), rgb(0x7c8088), 4);
    // Sleepers widen along with the rails, half a width being 25 at y = 180 and 35 at y = 204, so
    // that they stick out on both sides. If the slope of the rails changes, 0.42 must follow.
    for (const double y : {180.0, 192.0, 204.0})
        c.stroke(Path::lines({{158 - (y - 120) * 0.42, y}, {158 + (y - 120) * 0.42, y}}), rgb(0x8a5a2c), 4);
    c.fill(Path::polygon({{226, 168}, {288, 168}, {280, 200}, {234, 200}}), Paint::down(rgb(0x8a919c), rgb(0x5c626c), 168, 200));
    // The middle heap comes last to lie over the two at its sides. The rim of the cart is drawn
    // after them and covers the line where they meet it.
    for (const double x : {240.0, 272.0, 256.0}) c.emoji("🪨", x, 162, 24), c.emoji("💎", x + 5, 155, 12);
    c.stroke(Path::lines({{224, 168}, {290, 168}}), rgb(0x4a4f58), 5);
    for (const double x : {242.0, 272.0}) c.fill(Path::circle(x, 202, 8), rgb(0x3d4048)), c.fill(Path::circle(x, 202, 3), rgb(0x9aa0aa));
    // Bushes and tufts along the foot come last, because they hide the hard lower edge where the
    // knoll meets the meadow.
    for (const auto& [x, y, size] : {std::tuple{22, 211, 34}, std::tuple{48, 214, 26}, std::tuple{308, 212, 34}})
        bush(c, x, y, size, size > 30 ? rgb(0x6fae38) : rgb(0x84bf46));
    for (const double x : {66.0, 84.0, 226.0, 290.0}) tuft(c, x, 213, 15, rgb(0x74ab39));
    return c;
}

// Its text is a label of the layout.
Canvas freeGemsBoard() {
    Canvas c(160, 176);
    c.soft(86, 166, 62, 9, SHADE, 0.2);
    for (const double x : {34.0, 126.0})
        c.stroke(Path::lines({{x, 166}, {x, 60}}), WOOD_EDGE, 13), c.stroke(Path::lines({{x - 2, 166}, {x - 2, 60}}), WOOD_LIGHT, 6);
    // Painted after the posts, so that the board covers their upper ends.
    c.fill(Path::round(8, 50, 144, 84, 14), WOOD_EDGE), c.fill(Path::round(12, 54, 136, 76, 11), WOOD);
    c.fill(Path::round(18, 60, 124, 64, 8), darker(WOOD, 0.12));
    gem(c, 80, 34, 31);
    c.fill(Path::circle(114, 46, 16), rgb(0xfff6e3)), c.fill(Path::circle(114, 46, 13), rgb(0xe5432f));
    // The corners average to about 113.7 and 46, so the triangle looks centred on its disc at 114,
    // though its box is not.
    c.fill(Path::polygon({{110, 39}, {110, 53}, {121, 46}}), rgb(0xffffff));
    return c;
}

Canvas boxOnMap() {
    Canvas c(96, 96);
    shadow(c, 52, 86, 38, 9);
    const Ground g{48, 92};
    const Color wood = rgb(0x9b62c8);
    // Shrinks to half size around (48, 92), the near corner, which therefore stays where it is.
    // Read from right to left: the corner goes to the origin, is scaled and goes back. So the top
    // at height 92 ends up 46 above the ground.
    c.in(Matrix::move(48, 92) * Matrix::scale(0.5) * Matrix::move(-48, -92), [&] {
        // The two functions paint the two visible walls, each given its wall's width and height;
        // the second uses darker gold because its wall is in shade.
        house(c, g,
            {0.05, 1.15, 0.05, 1.15, 92, 0, wood, wood, GOLD, true, 0, House::Plaster,
                [&](double w, double h) {
                    c.stroke(Path::rect(4, 4, w - 8, h - 8), GOLD, 8), c.text("?", w / 2, h * 0.78, 74, GOLD, rgb(0x5b2c85), 4);
                },
                [&](double w, double h) {
                    c.stroke(Path::rect(4, 4, w - 8, h - 8), darker(GOLD, 0.2), 8),
                        c.text("?", w / 2, h * 0.78, 74, darker(GOLD, 0.2), rgb(0x4a2170), 4);
                }});
        // The lid is an area lifted to the walls' height of 92. It uses the same four borders as
        // the house, and must change together with them.
        c.fill(g.area(0.05, 1.15, 0.05, 1.15, 92), lighter(wood, 0.25));
        c.stroke(g.area(0.05, 1.15, 0.05, 1.15, 92), GOLD, 8);
    });
    return c;
}

// The same box close by, with its lid up and light inside.
Canvas openBox() {
    Canvas c(260, 250);
    const Color wood = rgb(0x9b62c8);
    // One face of the box, closed here, so the corners are listed without repeating the first.
    // Half of the gold rim lies outside the face; faces next to each other share corners, so their
    // rims fall on one line.
    const auto plate = [&](std::initializer_list<Point> corners, const Paint& paint) {
        c.fill(Path::lines(corners).close(), paint);
        c.stroke(Path::lines(corners).close(), GOLD, 9);
    };
    shadow(c, 140, 226, 104, 20);
    plate({{30, 104}, {130, 66}, {130, 8}, {30, 42}}, Paint::down(lighter(wood, 0.3), wood, 8, 104));          // the lid
    // The opening, pale in the middle and violet outwards. It follows the lid and precedes the two
    // front walls, whose rims then lie over its near edges.
    plate({{30, 104}, {130, 66}, {230, 104}, {130, 142}}, Paint::radial(rgb(0xfff6c8), rgb(0x5b2c85), {130, 106}, 92));
    plate({{30, 104}, {130, 142}, {130, 232}, {30, 188}}, wood);
    plate({{230, 104}, {130, 142}, {130, 232}, {230, 188}}, darker(wood, 0.2));
    c.text("?", 80, 196, 66, GOLD, rgb(0x5b2c85), 4);
    c.text("?", 180, 196, 66, darker(GOLD, 0.2), rgb(0x4a2170), 4);
    return c;
}

// Laid out for 56 x 56: the white star reaches 27 from the middle and leaves one pixel free. The
// red one over it is smaller by 4 at the points and by 3 in the notches, which makes the white
// rim.
void blinkingSign(Canvas& c) {
    c.fill(Path::star(28, 28, 27, 21, 12), rgb(0xffffff, 0.9));
    c.fill(Path::star(28, 28, 23, 18, 12), rgb(0xe5432f));
    c.text("!", 28, 40, 34, WHITE, rgb(0x9c2417), 1.5);
}

// The racoon's words, high enough for the peddler to stand below them. The game stands the picture's lower left corner at
// his feet, and writes around the middle of what is not the tail: 54 % from the left, half way up.
// The game takes the letters' size and place from the picture's width.
Canvas speech() {
    // The size follows from where the game writes: the bubble spans 88 to 488 and 143 to 259, so
    // its middle is 288 / 534 = 54 % from the left and 201 / 402 = half way up. Moving the bubble
    // or trimming the empty space below the tail would shift the text off it.
    Canvas c(534, 402);
    c.fill(Path::round(90, 148, 400, 116, 40), rgb(0x3a1d06, 0.25));
    speechBubble(c, 88, 143, 400, 116, 40, 4, Path::polygon({{108, 240}, {158, 252}, {40, 300}}));
    return c;
}

}

Canvas patchPicture() {
    Canvas c(PATCH_WIDTH, PATCH_HEIGHT);
    soil(c, patchGround(), 2);
    return c;
}

// The near corner of the patch, slightly right of the middle and 6 above the lower edge. Both the
// soil and the shape for touches are built on it, so they stay on top of each other.
Ground patchGround() { return {PATCH_WIDTH * 0.51, PATCH_HEIGHT - 6.0}; }

Canvas treeShape() {
    Canvas c(176, 190);
    // The crown reaches down to 150 and the trunk begins at 130, so no gap can show between them.
    c.fill(Path::ellipse(88, 76, 80, 74), rgb(0x5ea62f));
    c.fill(Path::rect(70, 130, 36, 58), rgb(0x8a5a2c));
    return c;
}

void mole(Canvas& c, double cx, double cy, double r) {
    // Drawn in units in which the paws end 32 below the middle, then scaled so that this becomes
    // r. The icon with cy = 52 and r = 42 thus ends at 94 of its 96 pixels.
    c.in(Matrix::move(cx, cy) * Matrix::scale(r / 32), [&] {
        c.fill(Path::ellipse(0, 4, 29, 27), rgb(0x4f3a33));
        c.fill(Path::ellipse(-2, 2, 26, 24), rgb(0x6d5247));
        c.fill(Path::ellipse(0, 13, 17, 12), rgb(0xa98974));
        c.fill(Path::ellipse(0, 7, 7, 5), rgb(0xff9db0));
        c.fill(Path::ellipse(-2, 5.4, 2.4, 1.5), rgb(0xffffff, 0.8));
        for (const int s : {-1, 1}) {
            c.fill(Path::circle(s * 11, -2, 4.4), rgb(0x1d1210));
            // The glint is shifted by the same -1.3 in both eyes and not mirrored with s, for the
            // light comes from one side.
            c.fill(Path::circle(s * 11 - 1.3, -3.5, 1.6), WHITE);
            c.fill(Path::ellipse(s * 23, 26, 9, 6), rgb(0xffb3bf));
        }
        c.stroke(Path().move(-5, 16).quad(0, 20, 5, 16), rgb(0x4a2a20), 2.2);
        // The helmet goes over the finished face: shell, gleam, brim, and the lamp last. Its lower
        // edge is curved upwards to leave the eyes free.
        c.fill(Path().move(-27, -10).cubic(-26, -38, 26, -38, 27, -10).quad(0, -18, -27, -10).close(), rgb(0xe0a520));
        c.fill(Path().move(-26, -12).cubic(-24, -36, 4, -37, 8, -33).cubic(-8, -30, -14, -22, -14, -14).close(), rgb(0xffcf3e));
        c.stroke(Path().move(-28, -10).quad(0, -19, 28, -10), rgb(0xb67f10), 4);
        c.fill(Path::circle(0, -23, 8), rgb(0x8a5a2c)), c.fill(Path::circle(0, -23, 6), rgb(0xfffbd0));
    });
}

// The moles of the mine, standing, from the front and from behind with the pick at work.
Canvas standingMole(bool back) {
    Canvas c(104, 124);
    shadow(c, 54, 116, 36, 7);
    const Color fur = rgb(0x6d5247), dark = rgb(0x4f3a33);
    // Body and feet serve both views; the front view then adds its belly, pick and head and
    // returns early, and what follows is for the back only.
    c.fill(Path::ellipse(52, 84, 33, 34), dark);
    c.fill(Path::ellipse(50, 82, 30, 32), fur);
    for (const int s : {-1, 1}) c.fill(Path::ellipse(52 + s * 16, 114, 13, 6), rgb(0xffb3bf));
    if (!back) {
        c.fill(Path::ellipse(52, 90, 19, 22), rgb(0xa98974));
        // The pick comes before the head, which overlaps it.
        c.stroke(Path::lines({{86, 112}, {92, 52}}), rgb(0x5a3414), 8), c.stroke(Path::lines({{86, 112}, {92, 52}}), rgb(0xc27a38), 4);
        c.stroke(Path().move(70, 58).quad(92, 44, 102, 66), rgb(0x5d6672), 8),
            c.stroke(Path().move(70, 57).quad(92, 43, 102, 65), rgb(0xaeb9c4), 3);
        mole(c, 50, 46, 36);
        return c;
    }
    c.fill(Path::ellipse(50, 44, 32, 30), dark);
    c.fill(Path::ellipse(48, 42, 29, 27), fur);
    c.fill(Path().move(19, 40).cubic(20, 4, 80, 4, 81, 40).quad(50, 30, 19, 40).close(), rgb(0xe0a520));
    c.fill(Path().move(20, 38).cubic(22, 8, 54, 6, 60, 11).cubic(42, 14, 34, 24, 34, 34).close(), rgb(0xffcf3e));
    c.stroke(Path().move(18, 40).quad(50, 29, 82, 40), rgb(0xb67f10), 4);
    c.fill(Path::ellipse(50, 104, 7, 6), rgb(0xffb3bf));
    return c;
}

// Nailed across the entrance while the mine is closed.
Canvas minePlanks() {
    Canvas c(130, 116);
    // The type is written out because nested braces alone give the loop nothing to deduce it from.
    // Planks are painted in this order, so a later one lies over an earlier one where they cross.
    for (const auto& [from, to] :
        std::initializer_list<std::pair<Point, Point>>{{{12, 22}, {118, 50}}, {{10, 66}, {120, 46}}, {{12, 76}, {118, 98}}}) {
        c.stroke(Path::lines({from, to}), WOOD_EDGE, 22), c.stroke(Path::lines({from, to}), WOOD_LIGHT, 15);
        // Nails sit 6 inwards from the end of the plank: 12 becomes 18 and 118 becomes 112.
        for (const Point nail : {from, to}) c.fill(Path::circle(nail.x + (nail.x < 60 ? 6 : -6), nail.y, 3), rgb(0x4a3a2c));
    }
    c.emoji("🔒", 65, 54, 40);
    return c;
}

// The left post of the entrance once more, for the moles walk in behind it.
Canvas mineEdge() {
    Canvas c(16, 90);
    // Widths, colours and the shift of 2 are those of the posts in mine(), so that this piece
    // shows no seam when it lies over the post. Change both together.
    c.stroke(Path::lines({{8, 88}, {8, 4}}), WOOD_EDGE, 15), c.stroke(Path::lines({{6, 88}, {6, 4}}), WOOD_LIGHT, 9);
    return c;
}

Canvas mineTitle() {
    Canvas c(112, 46);
    c.outlined(Path::round(3, 3, 106, 40, 10), WOOD_LIGHT, WOOD_EDGE, 6);
    c.emoji("⛏", 32, 23, 28), c.emoji("💎", 80, 23, 26);
    return c;
}

// Stands before the forest on land that can be opened.
Canvas landSign() {
    Canvas c(112, 118);
    shadow(c, 58, 111, 44, 7);
    // The posts begin at 60, behind the board that reaches down to 78.
    for (const double x : {32.0, 80.0})
        c.stroke(Path::lines({{x, 110}, {x, 60}}), WOOD_EDGE, 13), c.stroke(Path::lines({{x - 1, 109}, {x - 1, 60}}), WOOD_LIGHT, 7);
    c.outlined(Path::round(6, 8, 100, 70, 12), WOOD_LIGHT, WOOD_EDGE, 6);
    // The two hills are ellipses that reach below the picture on the board; the clip cuts them to
    // its rounded frame.
    c.clipped(Path::round(14, 16, 84, 54, 7), [&] {
        c.fill(Path::rect(14, 16, 84, 54), rgb(0xbfe8fb));
        c.fill(Path::ellipse(34, 76, 52, 28), rgb(0x8fca43)), c.fill(Path::ellipse(90, 78, 46, 26), rgb(0x6fae2b));
    });
    c.outlined(Path::circle(56, 43, 21), rgb(0x6cc02c), rgb(0xfff3d6), 5);
    // Two bars that cross at (56, 43), the middle of the green disc, and make a plus.
    for (const Path& bar : {Path::round(52, 31, 8, 24, 2), Path::round(44, 39, 24, 8, 2)}) c.fill(bar, rgb(0xffffff));
    return c;
}

// Asks friends to water a withered tree.
Canvas wateringCan() {
    Canvas c(112, 112);
    const Color edge = rgb(0x1d6796), metal = rgb(0x4db5ea), light = rgb(0xa6dcf8);
    const Path handle = Path().move(88, 54).cubic(116, 46, 114, 94, 90, 90), grip = Path().move(50, 44).cubic(50, 16, 84, 16, 84, 44);
    const Path spout = Path::lines({{54, 88}, {26, 46}}), rose = Path::lines({{14, 50}, {35, 36}});
    // Each part is stroked twice, the wider one leaving an edge of 3 on both sides. The body is
    // painted afterwards and hides where handle, grip and spout begin.
    for (const auto& [part, width] : {std::pair{&handle, 8.0}, {&grip, 8.0}, {&spout, 10.0}, {&rose, 9.0}}) {
        c.stroke(*part, edge, width + 6);
        c.stroke(*part, metal, width);
    }
    const Path body = Path().move(43, 44).line(91, 44).line(95, 94).quad(95, 103, 86, 103).line(48, 103).quad(39, 103, 39, 94).close();
    c.outlined(body, Paint::linear(light, metal, {44, 60}, {92, 84}), edge, 6);
    c.outlined(Path::ellipse(67, 45, 24, 6), rgb(0x2f86b8), edge, 5);
    c.stroke(Path::lines({{51, 60}, {48, 90}}), rgb(0xffffff, 0.7), 5);
    // A drop around each point, its tip 9 above and its round end 6 below, the two halves mirrored
    // in x.
    for (const auto& [x, y] : {std::pair{8, 68}, {21, 66}, {13, 88}, {27, 84}})
        c.outlined(Path().move(x, y - 9).quad(x + 9, y + 3, x, y + 6).quad(x - 9, y + 3, x, y - 9).close(), rgb(0x7fd0f5), edge, 2.5);
    return c;
}

void addMap(Pictures& to) {
    to.add("final_Env.png", tiles);
    to.addSharp("base.png", patchPicture);
    // The same size and ground as base.png. Copies of the patch's area at heights up to 28 overlap
    // into one solid shape, which therefore also covers the space above the soil where a crop
    // stands.
    to.add("cropTouchDummy.png", [] {
        Canvas c(PATCH_WIDTH, PATCH_HEIGHT);
        const Ground g = patchGround();
        for (const double h : {0.0, 10.0, 20.0, 28.0}) c.fill(g.area(0, 2, 0, 2, h), rgb(0x9a6633));
        return c;
    });
    to.add("TreePlace.png", treeShape);
    to.addSharp("Makers_Construction State.png", buildingSite);
    to.addSharp("coinsGemsTransparentLayer.png", wildLand);
    // The arms run 20 across and 6.25 up or down, the slope of a cell of 128 x 40. The tip is the
    // end the name tells, and the arms lead from it into the picture.
    addCorner(to, "h-bottom", {27, 22}, {-20, -6.25}, {20, -6.25});
    addCorner(to, "h-top", {27, 4}, {-20, 6.25}, {20, 6.25});
    addCorner(to, "h-left", {4, 14}, {20, -6.25}, {20, 6.25});
    addCorner(to, "h-right", {44, 14}, {-20, -6.25}, {-20, 6.25});
    to.add("horizontal_line.png", [] { return line(128, 5); });
    to.add("vertical_line.png", [] { return line(5, 40); });
    // k is captured by value, so each function keeps its own number however late it is called.
    for (int k = 0; k < 8; ++k) to.add("stone_" + std::to_string(k) + ".png", [k] { return stone(k); });
    to.add("expansionDust.png", dust);
    to.add("land_sign.png", landSign);
    to.add("object_shadow.png", [] {
        Canvas c(128, 34);
        shadow(c, 64, 17, 62, 16);
        return c;
    });
    to.add("carried_shadow.png", [] {   // of one cell, scaled to what hangs over it
        Canvas c(128, 40);
        const Ground g{64, 40};
        // Seven layers, each 0.03 further in, build a soft edge: the outermost spans 0.02 to 0.98
        // of the cell, the innermost 0.2 to 0.8. One layer covers only 6.5 %, and where all seven
        // lie on each other it is about 37 %.
        for (int k = 0; k < 7; ++k)
            c.fill(plot(g, 0.02 + k * 0.03, 0.98 - k * 0.03, 0.02 + k * 0.03, 0.98 - k * 0.03, 0.3, 0), rgb(0x1f4a12, 0.065));
        return c;
    });
    for (const bool food : {false, true})
        to.add(food ? "pet_food.png" : "pet_bowl.png", [food] {
            Canvas c(40, 20);
            food ? petFood(c) : petBowl(c);
            return c;
        });
    to.add("fx_smoke.png", [] {
        Canvas c(56, 52);
        for (const auto& [x, y, r] : {std::array{18, 32, 16}, std::array{38, 32, 16}, std::array{28, 20, 17}})
            c.soft(x, y, r, r, rgb(0xffffff, 0.8), 0.5);
        return c;
    });
    to.add("fx_ripple.png", [] {
        Canvas c(64, 16);
        crest(c, {22, 9}, 19, 4, rgb(0xffffff, 0.95)), crest(c, {47, 14}, 14, 3, rgb(0xffffff, 0.8));
        return c;
    });
    to.add("fx_boom.png", [] {
        Canvas c(128, 128);
        // Three stars from large to small, so that each leaves a border of the one below it.
        c.fill(Path::star(64, 64, 62, 34, 11), rgb(0xe2542d));
        c.fill(Path::star(64, 64, 50, 28, 11, 8), rgb(0xffb52e));
        c.fill(Path::star(64, 64, 34, 20, 11), rgb(0xfff6c9));
        return c;
    });
    to.add("fx_axe.png", [] { return emojiSign("🪓", 64); });
    to.add("fx_dynamite.png", [] { return emojiSign("🧨", 56); });
    to.addSharp("mine.png", mine);
    to.add("mine_mole.png", [] { return standingMole(false); });
    to.add("mine_mole_back.png", [] { return standingMole(true); });
    to.add("mine_planks.png", minePlanks);
    to.add("mine_edge.png", mineEdge);
    to.add("mine_title.png", mineTitle);
    to.add("mine_work.png", [] { return emojiSign("⛏", 72); });
    to.add("mole_icon.png", [] {
        Canvas c(96, 96);
        mole(c, 48, 52, 42);
        return c;
    });
    to.add("freeGemsBoard.png", freeGemsBoard);
    to.add("M_Box_1.png", boxOnMap);
    to.add("M_Box_open.png", openBox);
    to.add("mock_resource_icon.png", boxOnMap);
    to.addFine("blinking_sp.png", 56, 56, blinkingSign);
    to.addFine("ex_sign.png", 56, 56, blinkingSign);
    to.add("tutorialDialogueBG.png", speech);
    to.addFine("awardIcon.png", 56, 56, blinkingSign);
    to.add("basket.png", [] { return emojiSign("🧺", 112); });
    to.add("cropCutter.png", [] {
        Canvas c(112, 112);
        // A sickle: handle and blade.
        const Path blade = Path()
                               .move(44, 70)
                               .cubic(6, 40, 24, 4, 66, 6)
                               .cubic(92, 8, 106, 30, 104, 50)
                               .cubic(92, 24, 66, 18, 52, 28)
                               .cubic(36, 40, 42, 58, 54, 66)
                               .close();
        c.stroke(blade, rgb(0x4d5866), 6);
        c.fill(blade, Paint::linear(rgb(0xf4f8fb), rgb(0x9fb0bf), {20, 10}, {80, 70}));
        c.stroke(Path().move(34, 44).cubic(30, 24, 50, 12, 72, 14), rgb(0xffffff, 0.9), 4);
        // The handle is painted after the blade and covers its root; the yellow ring goes over the
        // joint last.
        c.stroke(Path::lines({{50, 70}, {70, 100}}), rgb(0x5a3414), 21);
        c.stroke(Path::lines({{50, 70}, {70, 100}}), rgb(0xc27a38), 15);
        c.stroke(Path::lines({{47, 72}, {64, 98}}), rgb(0xe3a461), 4);
        c.stroke(Path::lines({{44, 74}, {57, 66}}), rgb(0xffcf3e), 6);
        return c;
    });
    to.add("revival_request.png", wateringCan);
}

}
