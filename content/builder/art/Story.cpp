// The story before the first farm: six pages, and what moves on them. The lowest fifth stays calm, for the caption lies there.
#include "Animals.h"
#include "Buildings.h"
#include "Figures.h"
#include "Landscape.h"
#include "People.h"
#include "Pictures.h"
#include <cmath>

namespace art {
using namespace look;

namespace {

void sea(Canvas& c, double y, double end) {
    c.fill(Path::rect(0, y, VIEW_WIDTH, end - y), Paint::down(rgb(0x4fb4e0), rgb(0x8fdcf2), y, end));
    for (int k = 0; k < 26; ++k) {
        const double x = std::fmod(k * 0.618, 1.0) * VIEW_WIDTH, down = std::fmod(k * 0.7548777, 1.0);
        c.fill(Path::round(x, y + 6 + down * (end - y - 12), 20 + down * 40, 2 + down * 1.6, 1.5), rgb(0xffffff, 0.45));
    }
}

// A front door in the morning, and the postman before it.
void letter(Canvas& c) {
    // The page is painted from back to front, sky first and the postman last. Whatever is drawn
    // later covers what is already there, so the order of the calls is the depth of the scene.
    sky(c, rgb(0x84d0f4), rgb(0xfff0cf), 420);
    sun(c, 130, 220, 44);
    cloud(c, 322, 204, 32);
    hills(c, 400, 46, 300, 60, rgb(0xa9d77c));
    // Each house is drawn around its own origin and then moved, so x and bottom say where it
    // stands, and its size changes without shifting that point.
    for (const auto& [x, bottom, size, walls, tiles] : {std::tuple{60.0, 424.0, 1.0, 0xf3d3a2u, 0xc4593au},
             std::tuple{196.0, 430.0, 0.9, 0xcfe3ecu, 0x5f7fa8u}, std::tuple{318.0, 426.0, 1.05, 0xf6e6bdu, 0xa8623fu}})
        c.in(Matrix::move(x, bottom) * Matrix::scale(size), [&] {
            // Half the width less 12 centres a window that is 24 wide, whatever the width of the
            // wall it is given. Front and side share this one function.
            const Face oneWindow = [&](double w, double) { window(c, w / 2 - 12, 18, 24, 24); };
            house(c, {0, 0},
                {0, 1.1, 0, 1.1, 74, 46, rgb(walls), rgb(tiles), rgb(0xfff6e3), true, 0.1, House::Plaster, oneWindow, oneWindow});
        });
    c.fill(Path::rect(0, 424, VIEW_WIDTH, 216), Paint::down(rgb(0xd9cdb8), rgb(0xb9a98e), 424, VIEW_HEIGHT));
    for (int row = 0; row < 6; ++row) {
        // The rows of paving grow towards the viewer: they begin at 424, 441, 468, 505, 552 and
        // 609, so the gaps widen by 10 each time. The value next is the start of the following
        // row, and the joints reach exactly down to it.
        const double y = 424 + row * row * 5 + row * 12, next = 424 + (row + 1) * (row + 1) * 5 + (row + 1) * 12;
        c.fill(Path::rect(0, y, VIEW_WIDTH, 2), rgb(0x9c8b6e, 0.5));
        for (int k = -1; k < 16; ++k) {
            // Odd rows are shifted by half a stone, as in laid paving. The joints stand 70 apart
            // in the first row and 12 more in each row after it. Seventeen of them, from k = -1
            // on, reach past both edges even in the narrowest row, from -80 to 1040.
            const double x = 480 + (k - 7 + row % 2 * 0.5) * (70 + row * 12);
            // The lower end lies seven percent further from the middle at 480 than the upper one,
            // so the joints fan out towards the viewer.
            c.stroke(Path::lines({{x, y}, {480 + (x - 480) * 1.07, next}}), rgb(0x9c8b6e, 0.5), 2);
        }
    }
    // The wall of the house, its door and window.
    const Path wall = Path::rect(470, 0, 490, 470);
    c.fill(Path::polygon({{470, 470}, {420, 500}, {960, 500}, {960, 470}}), rgb(0x6b5a44, 0.25));
    c.fill(wall, Paint::linear(rgb(0xffe9c2), rgb(0xf3cf98), {470, 0}, {960, 0}));
    // The scattered bricks may start as far right as 950 and are 34 wide, so the clip cuts them
    // off at the wall's edge. The plinth comes after them and covers those that hang below 424.
    c.clipped(wall, [&] {
        for (int k = 0; k < 30; ++k) {
            const double x = 480 + std::fmod(k * 0.618, 1.0) * 470, y = std::fmod(k * 0.7548777 + 0.1, 1.0) * 430;
            c.fill(Path::round(x, y, 34, 15, 4), rgb(0xe2b377, 0.45));
        }
        c.fill(Path::rect(470, 424, 490, 46), rgb(0xb99c7c)), c.fill(Path::rect(470, 424, 490, 4), rgb(0xd8c0a0));
        c.fill(Path::rect(470, 0, 12, 470), rgb(0xffffff, 0.35));
    });
    c.in(Matrix::move(520, 120) * Matrix::scale(2), [&] { window(c, 0, 0, 62, 72); });
    // Each colour is used for two flowers, the second a little lower and smaller. Their bushes
    // reach down to 286, and the box that is painted next, from 280 on, hides where they end.
    for (const auto& [x, petals] :
        {std::tuple{528, 0xff8fb4u}, std::tuple{560, 0xffe27au}, std::tuple{592, 0xffffffu}, std::tuple{624, 0xff8fb4u}})
        bush(c, x, 286, 42, rgb(0x5fa534)), flower(c, x, 258, 20, rgb(petals)), flower(c, x + 12, 270, 16, rgb(petals));
    c.fill(Path::round(508, 280, 148, 26, 5), rgb(0xa0572c)), c.fill(Path::round(508, 280, 148, 8, 4), rgb(0xc47a45));
    // The scale also applies to the 180: times 2.6 it is 468, the height at which the upper step
    // begins. If one of them changes, the other must follow.
    c.in(Matrix::move(740, 0) * Matrix::scale(2.6), [&] { door(c, 0, 180, 52, 108, rgb(0x2f8f86)); });
    c.in(Matrix::move(726, 140) * Matrix::scale(1), [&] { awning(c, 0, 0, 166, 40, rgb(0xe2542d)); });
    c.fill(Path::round(790, 330, 36, 9, 4), GOLD), c.stroke(Path::round(790, 330, 36, 9, 4), rgb(0xa87410), 2);
    // The second step lies 20 lower and is 16 wider on both sides. As a step is 22 high, it
    // overlaps the one above by 2 and no gap shows.
    for (int step = 0; step < 2; ++step) {
        const double out = step * 16, y = 468 + step * 20;
        c.fill(Path::round(714 - out, y, 190 + 2 * out, 22, 5), rgb(0xa08a6c)),
            c.fill(Path::round(714 - out, y, 190 + 2 * out, 12, 5), rgb(0xe7d8bd));
    }
    barrel(c, 930, 500, 56, 52, rgb(0xb5653a)), bush(c, 930, 462, 74, rgb(0x5fa534));
    standing(c, figure(postman(), false, 2.5), 610, 506, 176);
}

void farmByTheSea(Canvas& c) {
    sky(c, rgb(0x5fbef0), rgb(0xe9f8ff), 300);
    sun(c, 214, 216, 38);
    cloud(c, 430, 206, 36), cloud(c, 806, 212, 40), cloud(c, 630, 238, 22);
    // The water is painted down to 440, lower than the edge of the beach lies anywhere, so the
    // land covers the end of the sea.
    sea(c, 270, 440);
    // A headland with the light that shows the ships their way: its beach runs out into the shallows.
    const auto headland = [](double out) {
        // One outline serves for the shallows, the surf, the sand and the grass. A larger value
        // pushes the tip out to the right and the near shore down, but lifts the far shore by only
        // 0.3 of it, because that side is seen at a flatter angle.
        return Path()
            .move(-20, 290 - out * 0.3)
            .cubic(60, 254 - out * 0.3, 150, 262 - out * 0.3, 212 + out, 312)
            .cubic(236 + out * 2, 326, 190 + out, 334 + out * 0.5, 130, 334 + out * 0.6)
            .quad(50, 334 + out * 0.6, -20, 328 + out * 0.6)
            .close();
    };
    // From the widest to the narrowest, for each fill covers the middle of the one before and
    // leaves a rim of it. The three pale ones are translucent and add up, so the water looks
    // shallower towards the shore.
    for (const double out : {40.0, 33.0, 26.0}) c.fill(headland(out), rgb(0xb5ecf3, 0.35));
    c.fill(headland(20), rgb(0xffffff, 0.85)), c.fill(headland(15), rgb(0xe0c48c)), c.fill(headland(10), rgb(0xf6e0a6));
    c.fill(headland(0), Paint::down(rgb(0xa9dc6c), rgb(0x6fa944), 262, 334));
    for (const auto& [x, y, size] : {std::tuple{22, 292, 34}, std::tuple{50, 300, 26}, std::tuple{168, 306, 22}})
        bush(c, x, y, size, rgb(0x5fa04a));
    c.in(Matrix::move(108, 284) * Matrix::scale(0.46), [&] { lighthouse(c, {0, 0}); });
    // The beach, and the farm on its green.
    c.fill(Path().move(0, 420).cubic(180, 372, 380, 440, 560, 372).cubic(700, 330, 820, 340, 960, 318).line(960, 640).line(0, 640).close(),
        rgb(0xffffff, 0.7));
    // Nearly the same curve as the white one before it, but 8 to 10 lower, which leaves a thin
    // line of surf above the sand.
    c.fill(Path().move(0, 428).cubic(180, 382, 380, 450, 560, 382).cubic(700, 340, 820, 350, 960, 328).line(960, 640).line(0, 640).close(),
        rgb(0xf6e0a6));
    c.fill(Path().move(0, 474).cubic(190, 420, 390, 470, 580, 412).cubic(720, 368, 840, 376, 960, 352).line(960, 640).line(0, 640).close(),
        Paint::down(rgb(0xa4d95a), rgb(0x6fae2b), 360, VIEW_HEIGHT));
    // From the barn's door the path comes nearer and grows wider.
    const auto path = [](double grow) {
        // The value is taken from the left edge and added to the right one, so it widens the path
        // on both sides. The path is filled twice, first 5 wider in a dull green as its border.
        return Path().move(672 - grow, 424).cubic(650 - grow, 486, 470 - grow, 486, 396 - grow, 640).line(490 + grow, 640)
            .cubic(540 + grow, 510, 700 + grow, 506, 712 + grow, 434).close();
    };
    c.fill(path(5), rgb(0xb5b45a, 0.8)), c.fill(path(0), Paint::down(rgb(0xe4c490), rgb(0xd2ab74), 424, VIEW_HEIGHT));
    standing(c, silo(1, false), 560, 442, 120);
    // Painted after the path, so that the path seems to begin at the barn.
    standing(c, barn(2, false), 740, 458, 300);
    tree(c, 900, 436, 52);
    fence(c, {40, 500}, {400, 486}, 8, 34);
    fence(c, {640, 528}, {930, 508}, 6, 34);
    for (const auto& [x, y, size] : {std::tuple{470, 470, 26}, std::tuple{604, 500, 30}, std::tuple{866, 468, 30}, std::tuple{120, 540, 26},
             std::tuple{330, 520, 24}, std::tuple{820, 560, 28}})
        tuft(c, x, y, size);
    for (const auto& [x, y, petals] : {std::tuple{210, 532, 0xffffffu}, std::tuple{236, 546, 0xffd9ecu}, std::tuple{700, 552, 0xffe27au},
             std::tuple{728, 560, 0xffffffu}})
        flower(c, x, y, 20, rgb(petals));
}

// A bedroom, and a suitcase that is being filled; its front is a picture of its own.
void packing(Canvas& c) {
    c.fill(Path::rect(0, 0, VIEW_WIDTH, 430), Paint::down(rgb(0xbfdfe6), rgb(0xd8eef0), 0, 430));
    // Seventeen stripes, 60 apart, take the pattern from -10 to 976, past both edges of the page.
    for (int k = 0; k < 17; ++k) c.fill(Path::rect(k * 60 - 10, 0, 26, 430), rgb(0xffffff, 0.3));
    c.fill(Path::rect(0, 414, VIEW_WIDTH, 20), rgb(0xfff6e3)), c.fill(Path::rect(0, 432, VIEW_WIDTH, 4), rgb(0xb99468));
    c.fill(Path::rect(0, 436, VIEW_WIDTH, 204), Paint::down(rgb(0xc98f56), rgb(0xa8703c), 436, VIEW_HEIGHT));
    // The square makes the floorboards wider towards the viewer: their joints lie at 436, 461, 504
    // and 565. The fifth falls at 644, just below the page.
    for (int k = 0; k < 5; ++k) c.fill(Path::rect(0, 436 + k * k * 9 + k * 16, VIEW_WIDTH, 3), rgb(0x7f5227, 0.5));
    // Window with curtains: it is a fine day to leave.
    c.in(Matrix::move(96, 80) * Matrix::scale(2.6), [&] { window(c, 0, 0, 66, 74); });
    // The window begins at 96 and is 66 times 2.6 wide, so its middle is near 182, and the
    // curtains hang 104 to either side of that. The sign mirrors them: their hems swing 8
    // outwards.
    for (const double side : {-1.0, 1.0}) {
        const double x = 182 + side * 104;
        c.outlined(Path()
                       .move(x - 26, 58)
                       .line(x + 26, 58)
                       .quad(x + side * 4, 180, x + 26 + side * 8, 300)
                       .line(x - 26 + side * 8, 300)
                       .quad(x + side * 12, 180, x - 26, 58)
                       .close(),
            rgb(0xf2846b), rgb(0xb4503c), 4);
    }
    c.stroke(Path::lines({{44, 56}, {320, 56}}), rgb(0x7a4316), 9), c.fill(Path::circle(42, 56, 9), GOLD),
        c.fill(Path::circle(322, 56, 9), GOLD);
    // The letter that began it all hangs on the wall.
    c.in(Matrix::move(600, 244) * Matrix::turn(-5), [&] {
        c.fill(Path::round(-58, -70, 120, 146, 6), rgb(0x4a6a70, 0.25)), c.fill(Path::round(-62, -74, 120, 146, 6), WHITE);
        // The clip keeps the green hill and the barn within the little picture on the letter, as
        // both could reach over its edge.
        c.clipped(Path::rect(-52, -64, 100, 92), [&] {
            c.fill(Path::rect(-52, -64, 100, 92), rgb(0x8fd4f2)), c.fill(Path::rect(-52, -20, 100, 16), rgb(0x4fb4e0)),
                c.fill(Path::ellipse(0, 34, 80, 44), rgb(0x8fca43));
            standing(c, barn(2, false), 4, 22, 76);
        });
        // The last of the three lines of writing is shorter, 54 instead of 94, as at the end of a
        // paragraph.
        for (int k = 0; k < 3; ++k) c.fill(Path::round(-50, 38 + k * 10, k == 2 ? 54 : 94, 4, 2), rgb(0xb8a58a));
        c.fill(Path::circle(-2, -72, 8), rgb(0xd83a2b)), c.fill(Path::circle(-4, -75, 3), rgb(0xffffff, 0.7));
    });
    // The bed.
    const auto board = [&](double x, double y, double w, double h) {
        // The colours run over the board's own height, so the high headboard and the low footboard
        // are shaded alike.
        c.outlined(Path::round(x, y, w, h, 16), Paint::down(rgb(0xd39a5c), rgb(0xa8652b), y, y + h), WOOD_EDGE, 6);
    };
    // The order builds the bed: the headboard, then mattress, pillow and blanket, and last the
    // footboard, which covers the blanket's left end.
    board(884, 220, 60, 270);
    c.outlined(Path::round(650, 330, 260, 130, 26), Paint::down(rgb(0xffffff), rgb(0xe6ecf2), 330, 460), rgb(0xa7b4c2), 5);
    c.outlined(Path::round(790, 296, 110, 58, 24), rgb(0xfdf4e4), rgb(0xc9b596), 5);
    c.outlined(Path::round(636, 350, 190, 120, 22), Paint::down(rgb(0x7fc4e8), rgb(0x4f97c4), 350, 470), rgb(0x31678c), 5);
    // The remainder picks one of three columns and the whole division one of two rows, so the six
    // dots fall at 668, 726 and 784, in rows at 384 and 432.
    for (int k = 0; k < 6; ++k) c.fill(Path::circle(668 + k % 3 * 58, 384 + k / 3 * 48, 9), rgb(0xffffff, 0.7));
    board(610, 330, 40, 160);
    c.emoji("🐈", 716, 318, 84);
    // A rug, boots, and the open lid.
    c.fill(Path::ellipse(400, 528, 300, 58), rgb(0xd8553f)), c.fill(Path::ellipse(400, 526, 270, 47), rgb(0xffe3ad)),
        c.fill(Path::ellipse(400, 525, 244, 39), rgb(0xe2745a));
    c.emoji("🥾", 150, 484, 76);
    // Only the open lid belongs to the page. The front comes from suitcaseFront as a picture of
    // its own, so that things can pass between the two.
    c.outlined(Path::round(270, 316, 260, 160, 22), Paint::down(rgb(0xb5723a), rgb(0x94561f), 316, 476), rgb(0x5a3414), 6);
    c.fill(Path::round(286, 332, 228, 136, 14), rgb(0xf7dfae));
    for (int k = 0; k < 9; ++k) c.fill(Path::rect(296 + k * 25, 332, 9, 136), rgb(0xeebf7d, 0.6));
}

Canvas suitcaseFront() {
    return drawn(420, 210, [](Canvas& c) {
        // All coordinates inside are for a sheet of 280 by 140, which the scale brings to 420 by
        // 210.
        c.in(Matrix::scale(1.5), [&] {
            c.soft(140, 128, 134, 11, rgb(0x3a1d06, 0.5), 0.3);
            c.outlined(Path::round(8, 20, 264, 106, 20), Paint::down(rgb(0xc98545), rgb(0x9a5c28), 20, 126), rgb(0x5a3414), 6);
            c.fill(Path::round(8, 20, 264, 14, 7), rgb(0xe0a263));
            for (const double x : {56.0, 206.0})
                c.fill(Path::rect(x, 20, 18, 106), rgb(0x6b3d18)), c.outlined(Path::round(x - 3, 44, 24, 20, 4), GOLD, rgb(0x8a5a10), 3);
            // The handle is drawn twice along one curve, 11 wide in dark and then 6 wide in a
            // lighter brown, which leaves a dark rim of 2.5 on both sides.
            c.stroke(Path().move(112, 30).cubic(112, 62, 168, 62, 168, 30), rgb(0x5a3414), 11),
                c.stroke(Path().move(112, 30).cubic(112, 62, 168, 62, 168, 30), rgb(0x8a4f22), 6);
            // The label and the anchor are turned by the same 8 degrees around nearly the same
            // point, so the anchor seems printed on it.
            c.in(Matrix::move(112, 96) * Matrix::turn(-8), [&] { c.fill(Path::round(-20, -13, 40, 26, 4), rgb(0x9bd06a)); });
            c.emoji("🌻", 160, 94, 34, 12), c.emoji("⚓", 112, 95, 22, -8);
        });
    });
}

void road(Canvas& c) {
    sky(c, rgb(0x74c8f3), rgb(0xfff3d8), 330);
    sun(c, 790, 208, 36);
    cloud(c, 200, 210, 40), cloud(c, 540, 198, 28);
    c.fill(Path::rect(0, 250, VIEW_WIDTH, 60), Paint::down(rgb(0x4fb4e0), rgb(0x8fdcf2), 250, 310));
    hills(c, 318, 60, 420, 200, rgb(0xa9d77c));
    // The remainders by 3, 4 and 5 vary place, height and size. Together they repeat only after 60
    // trees, so this row of 15 shows no pattern.
    for (int i = 0; i < 15; ++i) pine(c, 20 + i * 68 + i % 3 * 14, 332 + i % 4 * 6, 48 + i % 5 * 8, i % 2 ? rgb(0x4d8f4a) : rgb(0x3f8043));
    hills(c, 366, 46, 560, 100, rgb(0x93ce52));
    meadow(c, 430, rgb(0x93ce46), rgb(0x6fae2b));
    // The road comes down in bends and runs along below.
    const auto bend = [](double grow) {
        // The far end is only 10 wide and the near end 130. The growth counts only 0.3 at the far
        // end, so a border of 7 shrinks to about 2 there and fits the distance.
        return Path()
            .move(596 - grow * 0.3, 312)
            .cubic(470 - grow, 330, 760 - grow, 350, 640 - grow, 376)
            .cubic(470 - grow, 404, 180 - grow, 396, 210 - grow, 446)
            .line(340 + grow, 446)
            .cubic(300 + grow, 416, 640 + grow, 420, 740 + grow, 378)
            .cubic(800 + grow, 344, 560 + grow, 334, 606 + grow * 0.3, 312)
            .close();
    };
    c.fill(bend(7), rgb(0x7aa63d)), c.fill(bend(0), rgb(0xdcb880));
    // These stand before the far end of the bend at 312 and hide where it starts, so they must
    // come after it.
    for (const auto& [x, bottom, size] :
        {std::tuple{560, 326, 54}, std::tuple{622, 324, 60}, std::tuple{588, 334, 66}}) // it comes out of a wood
        pine(c, x, bottom, size, x % 4 ? rgb(0x4d8f4a) : rgb(0x3f8043));
    // The dark band begins at 440 and covers the foot of the bend, which ends at 446. The lighter
    // road on top leaves 3 of it as an edge above and 5 below.
    c.fill(Path::rect(0, 440, VIEW_WIDTH, 88), rgb(0x8a7556)),
        c.fill(Path::rect(0, 443, VIEW_WIDTH, 80), Paint::down(rgb(0xe4c490), rgb(0xcfa871), 443, 523));
    // The dashes lie from 480 to 486, around the middle of a road that runs from 443 to 523.
    for (int k = 0; k < 14; ++k) c.fill(Path::round(k * 74 - 12, 480, 38, 6, 3), rgb(0xfff6e3, 0.75));
    for (int k = 0; k < 30; ++k)
        c.fill(Path::ellipse(std::fmod(k * 0.618, 1.0) * 960, 450 + std::fmod(k * 0.7548777, 1.0) * 66, 4 + k % 3, 2), rgb(0xa07c4c, 0.6));
    // How far still? A tablet shows the whole sign, too.
    c.fill(Path::rect(826, 330, 10, 112), rgb(0x8b5a34));
    c.outlined(Path::polygon({{770, 342}, {870, 342}, {894, 360}, {870, 378}, {770, 378}}), rgb(0xfff3d6), WOOD_EDGE, 5),
        c.emoji("🌊", 800, 360, 28), c.emoji("🚜", 844, 360, 28);
    for (const auto& [x, y, size] :
        {std::tuple{60, 428, 24}, std::tuple{430, 430, 22}, std::tuple{690, 430, 24}, std::tuple{120, 570, 28}, std::tuple{840, 560, 28}})
        tuft(c, x, y, size);
    for (const auto& [x, y, petals] : {std::tuple{240, 556, 0xffffffu}, std::tuple{270, 570, 0xffe27au}, std::tuple{610, 552, 0xffd9ecu},
             std::tuple{740, 574, 0xffffffu}})
        flower(c, x, y, 20, rgb(petals));
}

// An old country bus that has everybody's luggage on its roof; drives to the right.
Canvas bus() {
    return drawn(480, 300, [](Canvas& c) {
        // The bus is laid out on a sheet of 320 by 200 and scaled to the picture's 480 by 300.
        c.in(Matrix::scale(1.5), [&] {
            c.soft(160, 188, 150, 10, rgb(0x3a2a10, 0.5), 0.3);
            const Color red = rgb(0xe2542d), cream = rgb(0xfff1d2), edge = rgb(0x7d2313);
            // The luggage comes before the rack and the body, so that both cover its lower edge
            // and it seems to lie on the roof.
            c.emoji("🧳", 70, 30, 44), c.emoji("📦", 112, 34, 36), c.emoji("🧺", 158, 34, 40), c.emoji("🎸", 204, 26, 50, 68);
            c.stroke(Path::lines({{34, 52}, {248, 52}}), rgb(0x5b626c), 5);
            for (double x = 40; x < 250; x += 51) c.stroke(Path::lines({{x, 40}, {x, 56}}), rgb(0x5b626c), 4);
            const Path body = Path()
                                  .move(14, 170)
                                  .line(14, 78)
                                  .quad(14, 56, 40, 56)
                                  .line(252, 56)
                                  .quad(274, 56, 280, 80)
                                  .line(288, 118)
                                  .quad(308, 120, 310, 138)
                                  .line(310, 170)
                                  .close();
            c.outlined(body, Paint::down(lighter(red, 0.14), darker(red, 0.08), 56, 170), edge, 6);
            // The stripes are plain rectangles across the sheet, and the clip gives them the
            // rounded outline of the body.
            c.clipped(body, [&] { c.fill(Path::rect(0, 56, 320, 22), cream), c.fill(Path::rect(0, 128, 320, 7), cream); });
            // Four windows, 52 apart, each a dark frame that is 3 wider than its pane on every
            // side.
            for (int k = 0; k < 4; ++k) {
                const double x = 30 + k * 52;
                c.fill(Path::round(x - 3, 83, 48, 41, 7), edge),
                    c.fill(Path::round(x, 86, 42, 35, 5), Paint::down(rgb(0xbfe9fb), rgb(0x7fc4e2), 86, 121));
            }
            // The middles of the panes are at 51, 103, 155 and 207. Three have a passenger, and
            // the one at 155 stays empty. The clip has the size of a pane, so a head cannot reach
            // over the frame.
            for (const auto& [x, face] : {std::tuple{51.0, "👵"}, std::tuple{103.0, "🐕"}, std::tuple{207.0, "👨"}})
                c.clipped(Path::rect(x - 21, 86, 42, 35), [&] {
                    const Person* person = personCalled(face);
                    // A face that personCalled does not know gives null, and then the emoji itself
                    // is drawn.
                    person ? head(c, *person, x, 110, 26) : c.emoji(face, x, 108, 31);
                });
            c.fill(Path().move(240, 83).line(262, 83).quad(270, 84, 272, 94).line(278, 124).line(240, 124).close(), edge);
            c.fill(Path().move(243, 86).line(261, 86).quad(267, 87, 269, 95).line(274, 121).line(243, 121).close(), rgb(0xbfe9fb));
            c.fill(Path::circle(300, 144, 8), rgb(0xfff6b8)), c.stroke(Path::circle(300, 144, 8), edge, 3);
            c.fill(Path::round(290, 160, 28, 9, 4), rgb(0xc5ccd4));
            for (const double x : {72.0, 246.0}) {
                // A dark circle of 27 behind a tyre of 22 makes the wheel arch. The tyre sits 2
                // lower, so the gap is wider above it.
                c.fill(Path::circle(x, 168, 27), edge);
                tyre(c, x, 170, 22);
            }
        });
    });
}

// Spreads the stalks evenly over the width, each in the middle of its share, and the remainders
// then move and size them a little. The shift pushes a whole row sideways so that it does not line
// up with its neighbour. A count of 0 draws nothing.
void wheat(Canvas& c, double y, double size, int count, double shift) {
    for (int k = 0; k < count; ++k) c.standing("🌾", (k + 0.5) * VIEW_WIDTH / count + shift + k % 3 * 6, y + k % 4 * 3, size + k % 3 * 5);
}

void ripeFields(Canvas& c) {
    sky(c, rgb(0xffb56b), rgb(0xfff0c4), 330);
    sun(c, 300, 250, 62);
    cloud(c, 574, 206, 38), cloud(c, 130, 200, 30);
    hills(c, 330, 52, 400, 120, rgb(0xb4c95c));
    for (int i = 0; i < 9; ++i) pine(c, 30 + i * 52 + i % 3 * 14, 338 + i % 4 * 6, 42 + i % 5 * 8, i % 2 ? rgb(0x6a8f3e) : rgb(0x5a8038));
    hills(c, 356, 24, 700, 200, rgb(0xc9c04a));
    standing(c, barn(2, false), 720, 398, 280), standing(c, silo(1, false), 884, 396, 116);
    fence(c, {20, 392}, {560, 380}, 12, 32);
    c.fill(Path::rect(0, 392, VIEW_WIDTH, 248), Paint::down(rgb(0xe8bb3d), rgb(0xc08a26), 392, VIEW_HEIGHT));
    // These two rows stand behind the scarecrow. The others follow at the end of the page and hide
    // the foot of its pole.
    wheat(c, 430, 54, 26, 0), wheat(c, 458, 64, 22, 14);
    // Nobody but the one who always stands here.
    c.stroke(Path::lines({{418, 250}, {418, 470}}), rgb(0x7a4a24), 12), c.stroke(Path::lines({{330, 318}, {506, 306}}), rgb(0x7a4a24), 10);
    const Color shirt = rgb(0x5f8fc4);
    c.outlined(Path::polygon({{344, 300}, {492, 290}, {500, 328}, {456, 334}, {460, 400}, {378, 404}, {378, 338}, {340, 340}}),
        Paint::down(lighter(shirt, 0.1), darker(shirt, 0.1), 290, 404), darker(shirt, 0.45), 5);
    c.outlined(Path::round(396, 340, 30, 28, 3), rgb(0xf2c14a), rgb(0x8a5a10), 3),
        c.stroke(Path::lines({{420, 300}, {421, 400}}), darker(shirt, 0.35), 3);
    // Five straws fan out of each sleeve, all 26 long to the side and ending from 16 above to 16
    // below. The positions are whole numbers, and the braces of a point do not take those for
    // doubles, hence the conversion.
    for (const auto& [x, y, side] : {std::tuple{338, 320, -1}, std::tuple{500, 309, 1}})
        for (int k = -2; k <= 2; ++k) c.stroke(Path::lines({{double(x), double(y)}, {x + side * 26.0, y + k * 8.0}}), rgb(0xe9c35a), 5);
    c.outlined(Path::circle(418, 256, 37), rgb(0xf3d08e), rgb(0x9a6a2c), 5);
    c.fill(Path::circle(405, 252, 5), rgb(0x3a2417)), c.fill(Path::circle(431, 252, 5), rgb(0x3a2417)),
        c.fill(Path::polygon({{418, 256}, {424, 266}, {412, 266}}), rgb(0xff9226));
    c.stroke(Path().move(402, 272).quad(418, 284, 434, 272), rgb(0x3a2417), 3);
    // The hat is painted after the head and covers its top. The crown comes after the brim, and so
    // seems to sit on it.
    c.outlined(Path::ellipse(418, 228, 66, 12), rgb(0xb5793a), rgb(0x6b3d18), 4),
        c.outlined(Path().move(384, 226).quad(392, 178, 424, 182).quad(450, 184, 452, 226).close(), rgb(0xc98a45), rgb(0x6b3d18), 4);
    c.stroke(Path::lines({{386, 220}, {451, 220}}), rgb(0xc9402a), 9);
    // Nearer rows are lower, larger and have fewer stalks: 19 of size 76 at 492, down to 16 of
    // size 103 at 600. Every other row is shifted by 22, so that stalks fall between those of the
    // row behind.
    for (int row = 0; row < 4; ++row) wheat(c, 492 + row * 36, 76 + row * 9, 19 - row, row % 2 * 22 - 6);
}

// A strip of wheat for the foreground: it sways before the page.
Canvas wheatStrip() {
    // Made as a picture of its own, and wider than the page, so it can move without showing an
    // end. The last stalk stands at 1442 of 1500, and the tops differ by up to 24.
    return drawn(1500, 190, [](Canvas& c) {
        for (int k = 0; k < 26; ++k) c.standing("🌾", 34 + k * 56 + k % 3 * 8, 184, 128 + k % 4 * 8);
    });
}

void gate(Canvas& c) {
    sky(c, rgb(0x6cc7f2), rgb(0xe4f6ff), 360);
    sun(c, 726, 220, 44);
    cloud(c, 150, 206, 40), cloud(c, 836, 244, 24);
    hills(c, 330, 56, 360, 60, rgb(0x9bd06a));
    for (int i = 0; i < 20; ++i) pine(c, 10 + i * 50 + i % 3 * 12, 344 + i % 4 * 6, 50 + i % 5 * 8, i % 2 ? rgb(0x4d8f4a) : rgb(0x3f8043));
    meadow(c, 352, rgb(0x9ad64c), rgb(0x6fae2b));
    standing(c, barn(2, false), 200, 424, 270), standing(c, silo(1, false), 52, 418, 112), standing(c, maker(1, false), 800, 420, 230);
    c.fill(Path().move(474, 353).cubic(462, 410, 390, 470, 300, 640).line(660, 640).cubic(570, 470, 498, 410, 488, 353).close(),
        Paint::down(rgb(0xe4c490), rgb(0xd2ab74), 353, VIEW_HEIGHT));
    // The fences start 10 outside the page and stop 20 short of the middles of the posts at 338
    // and 622. The posts are painted later.
    fence(c, {-10, 470}, {318, 462}, 7, 58), fence(c, {642, 462}, {970, 470}, 7, 58);
    // Two posts, a sign that has seen better days, the gate open.
    for (const double x : {338.0, 622.0}) {
        c.soft(x + 8, 476, 34, 9, SHADE, 0.2);
        c.outlined(
            Path::round(x - 16, 180, 32, 296, 8), Paint::linear(rgb(0xc98545), rgb(0x8f5423), {x - 16, 0}, {x + 16, 0}), WOOD_EDGE, 5);
        // Five marks of grain, 52 apart, with every other one 8 further right. They end at 448, so
        // they stay on the post, which reaches 476.
        for (int k = 0; k < 5; ++k)
            c.stroke(Path().move(x - 6 + k % 2 * 8, 210 + k * 52).quad(x - 3 + k % 2 * 8, 226 + k * 52, x - 6 + k % 2 * 8, 240 + k * 52),
                rgb(0x6b3d18, 0.6), 2.4);
    }
    c.outlined(Path().move(312, 196).quad(480, 132, 648, 196).line(648, 222).quad(480, 160, 312, 222).close(), rgb(0xa8652b), WOOD_EDGE, 5);
    // The two hangers are 68 to either side of the middle. They end at 212, and the sign, painted
    // next, covers their lower ends even though it hangs a little crooked.
    for (const double x : {412.0, 548.0}) c.stroke(Path::lines({{x, 184}, {x, 212}}), rgb(0x5b626c), 4);
    c.in(Matrix::move(480, 236) * Matrix::turn(-2.5), [&] {
        c.outlined(Path::round(-104, -30, 208, 62, 12), Paint::down(rgb(0xf0c184), rgb(0xd39a5c), -30, 32), WOOD_EDGE, 5);
        c.emoji("🌻", -66, 0, 46), c.emoji("🚜", 0, 1, 50), c.emoji("🌽", 66, 0, 46);
    });
    // The wings begin at 354 and 606, the inner faces of posts that are 32 wide. They reach 44
    // towards the middle and end lower there, so they seem to swing open towards the viewer.
    for (const double side : {-1.0, 1.0}) {
        const double x = 480 + side * 126;
        c.outlined(Path::polygon({{x, 330}, {x - side * 44, 352}, {x - side * 44, 478}, {x, 452}}), rgb(0xe0b478), WOOD_EDGE, 5);
        c.stroke(Path::lines({{x - side * 4, 446}, {x - side * 40, 360}}), rgb(0xa8652b), 9);
    }
    tree(c, 936, 458, 54);
    for (const auto& [x, y, size] : {std::tuple{90, 520, 28}, std::tuple{250, 500, 26}, std::tuple{700, 508, 28}, std::tuple{900, 530, 28}})
        tuft(c, x, y, size);
    for (const auto& [x, y, petals] : {std::tuple{150, 510, 0xffffffu}, std::tuple{176, 522, 0xffd9ecu}, std::tuple{780, 510, 0xffe27au},
             std::tuple{812, 524, 0xffffffu}})
        flower(c, x, y, 22, rgb(petals));
}

Canvas gull() {
    return drawn(96, 54, [](Canvas& c) {
        c.outlined(Path()
                       .move(4, 16)
                       .quad(26, -2, 46, 24)
                       .quad(68, -4, 92, 12)
                       .quad(68, 12, 52, 38)
                       .quad(46, 44, 38, 38)
                       .quad(26, 14, 4, 16)
                       .close(),
            WHITE, rgb(0x6f8796), 3);
        c.fill(Path::polygon({{50, 36}, {60, 40}, {49, 42}}), rgb(0xffa726));
        // The dark tips start at the two ends of the outline, 4, 16 and 92, 12, so they must move
        // along if the wings change.
        c.stroke(Path::lines({{4, 16}, {14, 10}}), rgb(0x4c5a66), 4), c.stroke(Path::lines({{92, 12}, {80, 8}}), rgb(0x4c5a66), 4);
    });
}

}

// The six pages need a lambda, since their functions paint on a canvas that view provides.
// Functions that return a finished canvas are passed as they are. What moves has its own small
// picture, so it can cross a page without the page being drawn again.
void addStory(Pictures& to) {
    to.add("story_1.png", [] { return view(letter); });
    to.add("story_2.png", [] { return view(farmByTheSea); });
    to.add("story_3.png", [] { return view(packing); });
    to.add("story_4.png", [] { return view(road); });
    to.add("story_5.png", [] { return view(ripeFields); });
    to.add("story_6.png", [] { return view(gate); });
    to.add("story_letter.png", [] { return emojiSign("💌", 136, 1); });
    to.add("story_gull.png", gull);
    to.add("story_boat.png", [] { return drawn(440, 150, [](Canvas& c) { boat(c, {220, 121}, 101, "⛵", true); }); });
    to.add("story_case.png", suitcaseFront);
    to.add("story_hat.png", [] { return emojiSign("👒", 120); });
    to.add("story_jumper.png", [] { return emojiSign("👕", 120); });
    to.add("story_bear.png", [] { return emojiSign("🧸", 120); });
    to.add("story_bus.png", bus);
    to.add("story_snail.png", [] { return emojiSign("🐌", 84); });
    to.add("story_wheat.png", wheatStrip);
    to.add("story_raccoon.png", [] { return raccoon(false, 2.5); });
}

}
